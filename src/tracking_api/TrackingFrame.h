#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"
#include "tracking_api/Metadata.h"
#include "tracking_api/Skeleton.h"

namespace orlax {

class SceneObject;

/// One instant of a recorded stream. Nothing changes a frame once it is decoded; its listeners share it.
struct ChunkFrame {
  virtual ~ChunkFrame() = default;

  std::int64_t time = 0;  // milliseconds, on the clock of the manifest
  Metadata metadata;
  std::size_t parts = 0;  // how many joints and entries of metadata it holds; an entity weighs as much as four

  /// No value when there is no such entry. An entry of another kind than `T` raises `TypeMismatch`: it isn't converted.
  template <class T>
  std::optional<T> GetStructMetadata(std::string_view p_key) const {
    const MetadataValue* value = metadata.Find(p_key);
    if (!value || std::holds_alternative<std::monostate>(*value)) return std::nullopt;
    if (const T* found = std::get_if<T>(value)) return *found;
    ThrowOtherKind(p_key);
  }

 private:
  [[noreturn]] static void ThrowOtherKind(std::string_view p_key);
};

enum class HeldIn : std::int32_t { None, Left, Right, Both };

/// What an entity holds in its hand.
struct Equipment {
  HeldIn hand = HeldIn::None;
  bool hasOffsetLeftHand = false;
  bool hasOffsetRightHand = false;
  float offsetLeftHand = 0;
  float offsetRightHand = 0;
  std::optional<Quaternion> rotation;
};

/// One tracked entity in one frame: a player, the ball or a referee.
struct TrackingPacket {
  std::string id;         // the same in all frames
  std::int32_t type = 0;  // 1 player, 2 ball, 3 referee; others pass through
  TrackingPosition position;
  Skeleton skeleton;
  Equipment equipment;
  Metadata metadata;

  bool IsValid() const { return !id.empty() && type != 0; }

  /// World position of a joint of a skeleton that stands at a scene node, whose own scale doesn't count. No value when
  /// there is no such joint, or it isn't known where it is.
  std::optional<Vector3> GetJointPosition(int p_type, Vector3 p_scaleValue, const SceneObject& p_localSpace) const;

  /// Converted when it is of another kind; 0, false or an empty text when it is missing or can't be.
  template <class T>
  T GetMetadata(std::string_view p_key) const {
    const MetadataValue* value = metadata.Find(p_key);
    return value ? ConvertMetadata<T>(*value) : T();
  }
};

struct TrackingFrame final : ChunkFrame {
  std::vector<TrackingPacket> items;  // in the order of the stream
};

using ChunkFramePtr = std::shared_ptr<const ChunkFrame>;
using TrackingFramePtr = std::shared_ptr<const TrackingFrame>;

}  // namespace orlax
