#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Quaternion.h"

namespace orlax {

/// A place in scene axes: y is the height, x and z span the court.
struct TrackingPosition {
  float x = 0, y = 0, z = 0;

  Vector3 ToVector3Simple() const { return {x, y, z}; }
  Vector3 ToVector3Skeleton(Vector3 p_scale) const { return {x * p_scale.x, y * p_scale.y, z * p_scale.z}; }
};

struct SkeletonJoint {
  std::optional<TrackingPosition> position;
  std::optional<Quaternion> rotation;
  std::optional<float> size;

  /// Zero for a joint without position, as below.
  Vector3 ToVector3Simple() const { return position ? position->ToVector3Simple() : Vector3(); }
  Vector3 ToVector3Skeleton(Vector3 p_scale) const {
    return position ? position->ToVector3Skeleton(p_scale) : Vector3();
  }
};

/// The joints of one skeleton by joint type, in the order of the stream. A type may occur twice: look-ups see the
/// first one, a walk sees both.
///
///   for (const auto& [type, joint] : skeleton.joints) ...
class JointMap {
 public:
  struct Entry {
    int type;
    SkeletonJoint joint;
  };

  void Reserve(std::size_t p_count) { _entries.reserve(p_count); }
  /// Gives back the new joint, to be filled.
  SkeletonJoint& Add(int p_type, SkeletonJoint p_joint = {});

  /// Null when no joint has the type.
  const SkeletonJoint* TryGetValue(int p_type) const;
  bool ContainsKey(int p_type) const { return TryGetValue(p_type) != nullptr; }
  /// Raises an error when no joint has the type.
  const SkeletonJoint& Item(int p_type) const;

  bool IsNullOrEmpty() const { return _entries.empty(); }
  std::size_t Count() const { return _entries.size(); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }

 private:
  std::vector<Entry> _entries;
};

struct Skeleton {
  TrackingPosition centroid;  // reference point of the body
  JointMap joints;
  std::optional<float> size;
};

}  // namespace orlax
