#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace orlax {

/// The 32 layers of scene objects: who is drawn by which camera, and who can be touched.
namespace Layers {

inline constexpr int Default = 0;
inline constexpr int IgnoreRaycast = 2;  // interface hits here never block a touch
inline constexpr int Interface = 5;
inline constexpr int Interactable = 6;  // clickable, like the players
inline constexpr int Players = 11;
inline constexpr int Slide = 12;
inline constexpr int Swipe = 13;

/// -1 for an unknown name.
int FromName(std::string_view p_name);
std::uint32_t Mask(std::initializer_list<std::string_view> p_names);
inline std::uint32_t AllBut(std::initializer_list<std::string_view> p_names) {
  return ~Mask(p_names);
}

}  // namespace Layers

}  // namespace orlax
