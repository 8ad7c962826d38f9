#pragma once

#include <type_traits>
#include <utility>

#include "engine/maths/Color.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Something of an object that changes over time: how it is read and how it is written. Tweens and animators work on
/// any such pair of operations. Classes that are often animated have theirs in the namespace `Animated`.
template <class Get, class Set>
struct Property {
  Get get;
  Set set;
};
template <class Get, class Set>
Property(Get, Set) -> Property<Get, Set>;

template <class T, class Get>
using PropertyValue = std::remove_cvref_t<std::invoke_result_t<const Get&, T&>>;

/// The value between two others; the share may leave [0, 1].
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
/// The short way round.
inline Quaternion Between(const Quaternion& p_from, const Quaternion& p_to, float p_share) {
  return Slerp(p_from, p_to, p_share);
}

namespace Animated {

inline constexpr Property Position{&SceneObject::Position, &SceneObject::SetPosition};
inline constexpr Property Rotation{&SceneObject::Rotation, &SceneObject::SetRotation};
inline constexpr Property LocalPosition{&SceneObject::LocalPosition, &SceneObject::SetLocalPosition};
inline constexpr Property LocalRotation{&SceneObject::LocalRotation, &SceneObject::SetLocalRotation};
inline constexpr Property LocalScale{&SceneObject::LocalScale, &SceneObject::SetLocalScale};

}  // namespace Animated

}  // namespace orlax
