/*
 * Translates layer names into numbers and bit masks through one fixed table, compared letter by
 * letter.
 */
#include "engine/scene/Layers.h"

#include <array>
#include <utility>

namespace orlax {

namespace {
constexpr std::array<std::pair<std::string_view, int>, 7> s_names{{
    {"Default", Layers::Default},
    {"Ignore Raycast", Layers::IgnoreRaycast},
    {"UI", Layers::Interface},
    {"Interactable", Layers::Interactable},
    {"Players", Layers::Players},
    {"Slide", Layers::Slide},
    {"Swipe", Layers::Swipe},
}};
}

int Layers::FromName(std::string_view p_name) {
  for (const auto& [name, layer] : s_names) {
    if (name == p_name) return layer;
  }
  return -1;
}

std::uint32_t Layers::Mask(std::initializer_list<std::string_view> p_names) {
  std::uint32_t mask = 0;
  for (const std::string_view name : p_names) {
    // Unknown names are left out, which also avoids shifting by -1. "Default" and "UI" give 1 | 32
    // = 33.
    if (const int layer = FromName(name); layer >= 0) mask |= 1u << layer;
  }
  return mask;
}

}  // namespace orlax
