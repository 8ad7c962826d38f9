/*
 * Stores and finds joints by walking a plain list, without sorting or an index.
 */
#include "tracking_api/Skeleton.h"

#include <algorithm>
#include <string>

#include "engine/core/Error.h"

namespace orlax {

// The reference points into the vector: another joint may move the entries, so fill this one
// before adding the next.
SkeletonJoint& JointMap::Add(int p_type, SkeletonJoint p_joint) {
  return _entries.emplace_back(p_type, p_joint).joint;
}

const SkeletonJoint* JointMap::TryGetValue(int p_type) const {
  const auto found = std::find_if(_entries.begin(), _entries.end(), [&](const Entry& e) { return e.type == p_type; });
  return found == _entries.end() ? nullptr : &found->joint;
}

const SkeletonJoint& JointMap::Item(int p_type) const {
  if (const SkeletonJoint* joint = TryGetValue(p_type)) return *joint;
  throw ArgumentError("Joint type " + std::to_string(p_type) + " not found");
}

}  // namespace orlax
