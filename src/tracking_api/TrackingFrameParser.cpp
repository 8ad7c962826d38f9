/*
 * Decodes one binary protobuf message into a TrackingFrame, for two versions of the schema.
 * GetParserFromFormat picks the mode, the mode picks the message type, and the same templates then
 * read both versions, with overloads of ReadJoint and ReadVersion3 where they differ. What breaks
 * a limit or lacks a required part raises FormatError and costs the whole frame. An entity with a
 * position that isn't finite is left out alone, and the rest of the frame stays.
 */
#include "tracking_api/TrackingFrameParser.h"

#include <google/protobuf/arena.h>

#include <cmath>

#include "foundation/Extensions.h"
#include "tracking_schema/orlaxtracking-v2-generic.pb.h"
#include "tracking_schema/orlaxtracking-v3-generic.pb.h"

namespace orlax {

namespace {

namespace v2 = tracking::generic_v2;
namespace v3 = tracking::generic_v3;

// More than any recording has. A few bytes could stand for a thousand times as much memory.
constexpr std::size_t MostBytes = 1'000'000;
constexpr int MostItems = 1000;
constexpr int MostJoints = 200;  // of one skeleton
// Holds for the frame's own entries and again for those of each entity.
constexpr std::size_t MostMetadata = 1000;

// What isn't a finite number would stay in all that is worked out from it, so it counts as missing.

template <class Encoded>
std::optional<TrackingPosition> ReadPosition(const Encoded& p_position) {
  // Encoded positions have their height in the third component.
  const TrackingPosition position{p_position.x(), p_position.z(), p_position.y()};
  // One bad component makes the whole position unknown. An encoded (1, 2, 3) is read as {1, 3, 2}.
  const bool isKnown = std::isfinite(position.x) && std::isfinite(position.y) && std::isfinite(position.z);
  return isKnown ? std::optional(position) : std::nullopt;
}

std::optional<Quaternion> Known(Quaternion p_rotation) {
  const bool isKnown = std::isfinite(p_rotation.x) && std::isfinite(p_rotation.y) && std::isfinite(p_rotation.z) &&
                       std::isfinite(p_rotation.w);
  return isKnown ? std::optional(p_rotation) : std::nullopt;
}
std::optional<float> Known(float p_number) {
  return std::isfinite(p_number) ? std::optional(p_number) : std::nullopt;
}

// Joints and equipment turn their rotations in two different ways.
std::optional<Quaternion> ReadJointRotation(const v3::Quaternion& p_rotation) {
  // An encoded (0.1, 0.2, 0.3, 0.9) becomes {0.1, -0.3, 0.2, 0.9}.
  return Known(Quaternion{p_rotation.x(), -p_rotation.z(), p_rotation.y(), p_rotation.w()});
}
std::optional<Quaternion> ReadEquipmentRotation(const v3::Quaternion& p_rotation) {
  // The same (0.1, 0.2, 0.3, 0.9) becomes {0.1, 0.3, 0.2, -0.9} here: the third component keeps
  // its sign and w changes it.
  return Known(Quaternion{p_rotation.x(), p_rotation.z(), p_rotation.y(), -p_rotation.w()});
}

template <class Number>
MetadataValue ReadMeasured(Number p_number) {
  // An empty value stands for a missing one; a zero would pass for a measurement.
  return std::isfinite(p_number) ? MetadataValue(p_number) : MetadataValue();
}

template <class Encoded>
MetadataValue ReadValue(const Encoded& p_value) {
  // The cast lets the names of version 3 serve for both schemas, which therefore have to number
  // their value types alike.
  switch (static_cast<int>(p_value.type())) {
    case v3::INT:
      return p_value.valueint();
    case v3::STRING:
      return p_value.valuestring();
    case v3::BOOLEAN:
      return p_value.valuebool();
    case v3::FLOAT:
      return ReadMeasured(p_value.valuefloat());
    case v3::DOUBLE:
      return ReadMeasured(p_value.valuedouble());
    case v3::LONG:
      // Whatever integer type the generated accessor returns, the value is stored as a
      // std::int64_t, the type a reader has to ask for.
      return static_cast<std::int64_t>(p_value.valuelong());
    default:
      return {};
  }
}

template <class EncodedMap>
void ReadMetadata(const EncodedMap& p_entries, Metadata& p_metadata) {
  // Checked before the reservation, so an oversized map takes up no memory in the frame.
  if (p_entries.size() > MostMetadata) throw FormatError("A tracking frame has too much metadata");
  p_metadata.Reserve(p_entries.size());
  for (const auto& [key, value] : p_entries) p_metadata.Set(key, ReadValue(value));
}

/// False where the skeleton can't do without what is missing.
bool ReadJoint(const v2::Joint& p_joint, SkeletonJoint& p_read) {
  // A position that is absent makes the frame malformed; one that is there but not finite only
  // leaves out this entity.
  if (!p_joint.has_position()) throw FormatError("A joint of a tracking frame has no position");
  p_read.position = ReadPosition(p_joint.position());
  return p_read.position.has_value();
}
bool ReadJoint(const v3::Joint& p_joint, SkeletonJoint& p_read) {
  // In version 3 each part of a joint may be missing. The joint is kept, and GetJointPosition
  // gives no value when the position is what is missing.
  if (p_joint.has_position()) p_read.position = ReadPosition(p_joint.position());
  if (p_joint.has_rotation()) p_read.rotation = ReadJointRotation(p_joint.rotation());
  if (p_joint.has_size()) p_read.size = Known(p_joint.size());
  return true;
}

// Does nothing, so that ReadPacket can make the same call for both versions.
void ReadVersion3(const v2::TrackingEntity&, TrackingPacket&) {}
void ReadVersion3(const v3::TrackingEntity& p_entity, TrackingPacket& p_packet) {
  // Protobuf returns a default message for a skeleton that isn't set, so asking it for a size is
  // allowed and finds none.
  if (p_entity.skeleton().has_size()) p_packet.skeleton.size = Known(p_entity.skeleton().size());
  if (!p_entity.has_equipment()) return;
  const v3::Equipment& encoded = p_entity.equipment();
  Equipment& equipment = p_packet.equipment;
  equipment.hand = static_cast<HeldIn>(encoded.hand());
  // An offset that isn't finite counts as absent: the flag stays false and the offset 0, so the
  // two agree.
  equipment.hasOffsetLeftHand = encoded.has_offsetlefthand() && std::isfinite(encoded.offsetlefthand());
  equipment.hasOffsetRightHand = encoded.has_offsetrighthand() && std::isfinite(encoded.offsetrighthand());
  if (equipment.hasOffsetLeftHand) equipment.offsetLeftHand = encoded.offsetlefthand();
  if (equipment.hasOffsetRightHand) equipment.offsetRightHand = encoded.offsetrighthand();
  if (encoded.has_rotation()) equipment.rotation = ReadEquipmentRotation(encoded.rotation());
}

// Weighs a frame by the encoded message, so entities that are left out later count too. Two
// entries of the frame and one entity with 20 joints and 3 entries give 2 + 4 + 20 + 3 = 29.
template <class Encoded>
std::size_t CountParts(const Encoded& p_frame) {
  std::size_t parts = p_frame.metadata().size();
  for (const auto& entity : p_frame.items()) parts += 4 + entity.skeleton().joints_size() + entity.metadata().size();
  return parts;
}

/// False when it isn't known where the entity stands: then the frame goes without it.
template <class Encoded>
bool ReadPacket(const Encoded& p_entity, TrackingPacket& p_packet) {
  bool isKnown = true;
  // One unknown value settles the result for good, but reading goes on, so errors further down in
  // the entity are still raised.
  const auto keep = [&isKnown](const auto& p_read, auto& p_target) {
    isKnown = isKnown && p_read;
    if (p_read) p_target = *p_read;
  };
  p_packet.id = p_entity.id();
  p_packet.type = p_entity.type();
  if (p_entity.has_position()) keep(ReadPosition(p_entity.position()), p_packet.position);
  if (p_entity.has_skeleton()) {
    const auto& skeleton = p_entity.skeleton();
    if (!skeleton.has_centroid()) throw FormatError("A skeleton of a tracking frame has no centroid");
    if (skeleton.joints_size() > MostJoints) throw FormatError("A skeleton of a tracking frame has too many joints");
    keep(ReadPosition(skeleton.centroid()), p_packet.skeleton.centroid);
    p_packet.skeleton.joints.Reserve(skeleton.joints_size());
    for (const auto& joint : skeleton.joints()) {
      // With &= each joint is read even when the result is already false; && would skip the rest
      // and miss a malformed one.
      isKnown &= ReadJoint(joint, p_packet.skeleton.joints.Add(joint.type()));
    }
  }
  ReadVersion3(p_entity, p_packet);
  ReadMetadata(p_entity.metadata(), p_packet.metadata);
  return isKnown;
}

template <class Encoded>
ChunkFramePtr ReadFrame(std::string_view p_data) {
  // Declared before the arena, which uses it as its first block, so it is destroyed after it. A
  // larger message makes the arena allocate more.
  char firstBlock[16 * 1024];  // enough for most frames
  google::protobuf::ArenaOptions options;
  options.initial_block = firstBlock;
  options.initial_block_size = sizeof(firstBlock);
  google::protobuf::Arena arena(options);
  // The arena owns the message and frees it on return, so the frame has to hold copies of what it
  // keeps.
  auto& encoded = *google::protobuf::Arena::CreateMessage<Encoded>(&arena);
  // The size is compared first, which also keeps the cast to int within range. Exactly 1'000'000
  // bytes are still accepted.
  if (p_data.size() > MostBytes || !encoded.ParseFromArray(p_data.data(), static_cast<int>(p_data.size()))) {
    throw FormatError("Not a tracking frame: " + std::to_string(p_data.size()) + " bytes that don't fit the schema");
  }

  if (encoded.items_size() > MostItems) throw FormatError("A tracking frame has too many entities");

  const auto frame = std::make_shared<TrackingFrame>();
  frame->time = encoded.time();
  frame->parts = CountParts(encoded);
  ReadMetadata(encoded.metadata(), frame->metadata);
  frame->items.reserve(encoded.items_size());
  for (const auto& entity : encoded.items()) {
    // Read in place at the end of the list and taken off again when unknown, so the others keep
    // their order.
    if (!ReadPacket(entity, frame->items.emplace_back())) frame->items.pop_back();
  }
  return frame;
}

}  // namespace

std::string TrackingFrameParser::GetMode() const {
  return _mode == Mode::Generic_V3 ? "Generic_V3" : "Generic_V2";
}

ChunkFramePtr TrackingFrameParser::ParseFrameFromBinary(std::string_view p_binaryData) const {
  return _mode == Mode::Generic_V3 ? ReadFrame<v3::TrackingFrame>(p_binaryData)
                                   : ReadFrame<v2::TrackingFrame>(p_binaryData);
}

// Frames come as binary data only; a text raises InvalidOperation whatever it holds.
ChunkFramePtr TrackingFrameParser::ParseFrameFromString(std::string_view) const {
  throw InvalidOperation("LiveTrackingParser failed to initialize parsing strategy");
}

// Null when the format isn't Generic or the version is neither 2 nor 3, so the result has to be
// checked before use.
std::shared_ptr<const IFrameParser> GetParserFromFormat(std::string_view p_format, int p_version) {
  const auto format = EnumFromName<TrackingFormat>(FirstLetterBetweenUnderscoreToUpperCase(p_format, '_'));
  if (format != TrackingFormat::Generic) return nullptr;
  if (p_version == 2) return std::make_shared<TrackingFrameParser>(TrackingFrameParser::Mode::Generic_V2);
  if (p_version == 3) return std::make_shared<TrackingFrameParser>(TrackingFrameParser::Mode::Generic_V3);
  return nullptr;
}

}  // namespace orlax
