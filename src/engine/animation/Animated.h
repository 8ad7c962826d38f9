#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "engine/maths/Color.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Something of an object that can change over time: how it is read and how it is written. Tweens and animators work on
/// any such pair. What is often animated has a name in the namespace `Animated`.
template <class Get, class Set>
struct Property {
  Get get;
  Set set;
};
template <class Get, class Set>
Property(Get, Set) -> Property<Get, Set>;

template <class T, class Get>
using PropertyValue = std::remove_cvref_t<std::invoke_result_t<const Get&, T&>>;

/// The value between two others, or beyond them when the share leaves [0, 1].
constexpr float Between(float p_from, float p_to, float p_share) {
  return LerpUnclamped(p_from, p_to, p_share);
}
constexpr Vector2 Between(Vector2 p_from, Vector2 p_to, float p_share) {
  return LerpUnclamped(p_from, p_to, p_share);
}
constexpr Vector3 Between(Vector3 p_from, Vector3 p_to, float p_share) {
  return LerpUnclamped(p_from, p_to, p_share);
}
constexpr Color Between(const Color& p_from, const Color& p_to, float p_share) {
  return LerpUnclamped(p_from, p_to, p_share);
}
/// The short way round, and never beyond.
inline Quaternion Between(const Quaternion& p_from, const Quaternion& p_to, float p_share) {
  return Slerp(p_from, p_to, p_share);
}

namespace detail {
/// Components stand for their object.
template <class T>
SceneObject& ObjectOf(T& p_part) {
  if constexpr (std::is_same_v<T, SceneObject>) {
    return p_part;
  } else {
    return p_part.Object();
  }
}
}  // namespace detail

/// Each name works with every class that has such operations.
namespace Animated {

#define ORLAX_ANIMATED(Name)                                                 \
  inline constexpr Property Name{[](auto& p_part) { return p_part.Name(); }, \
                                 [](auto& p_part, const auto& p_value) { p_part.Set##Name(p_value); }};
#define ORLAX_ANIMATED_PLACE(Name)                                  \
  inline constexpr Property Name{                                   \
      [](auto& p_part) { return detail::ObjectOf(p_part).Name(); }, \
      [](auto& p_part, const auto& p_value) { detail::ObjectOf(p_part).Set##Name(p_value); }};

// Scene objects; components stand for theirs
ORLAX_ANIMATED_PLACE(Position)
ORLAX_ANIMATED_PLACE(Rotation)
ORLAX_ANIMATED_PLACE(LocalPosition)
ORLAX_ANIMATED_PLACE(LocalRotation)
ORLAX_ANIMATED_PLACE(LocalScale)

// Rectangles of the interface
ORLAX_ANIMATED(AnchoredPosition)
ORLAX_ANIMATED(AnchorMin)
ORLAX_ANIMATED(AnchorMax)
ORLAX_ANIMATED(OffsetMin)
ORLAX_ANIMATED(OffsetMax)
ORLAX_ANIMATED(Pivot)
ORLAX_ANIMATED(SizeDelta)
ORLAX_ANIMATED(Size)
inline constexpr Property Width{[](auto& p_part) { return p_part.Width(); },
                                [](auto& p_part, float p_value) {
                                  p_part.SetSize(Vector2{p_value, p_part.Height()});
                                }};
inline constexpr Property Height{[](auto& p_part) { return p_part.Height(); },
                                 [](auto& p_part, float p_value) {
                                   p_part.SetSize(Vector2{p_part.Width(), p_value});
                                 }};

// What they show
ORLAX_ANIMATED(FillAmount)
ORLAX_ANIMATED(Spacing)
inline constexpr Property Color{[](auto& p_part) { return p_part.GetColor(); },
                                [](auto& p_part, const orlax::Color& p_value) { p_part.SetColor(p_value); }};
/// Of a canvas group or a graphic.
inline constexpr Property Alpha{[](auto& p_part) {
                                  if constexpr (requires { p_part.Alpha(); }) {
                                    return p_part.Alpha();
                                  } else {
                                    return p_part.GetColor().a;
                                  }
                                },
                                [](auto& p_part, float p_value) { p_part.SetAlpha(p_value); }};

#undef ORLAX_ANIMATED
#undef ORLAX_ANIMATED_PLACE

}  // namespace Animated

}  // namespace orlax
