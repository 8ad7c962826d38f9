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

/// What isn't a number would stay in all that is worked out from it.
float ReadNumber(float p_number) {
  if (!std::isfinite(p_number)) throw FormatError("A place or a size in a tracking frame isn't a finite number");
  return p_number;
}

// Encoded positions have their height in the third component.
template <class Encoded>
TrackingPosition ReadPosition(const Encoded& p_position) {
  return {ReadNumber(p_position.x()), ReadNumber(p_position.z()), ReadNumber(p_position.y())};
}

// Joints and equipment turn their rotations in two different ways.
Quaternion ReadJointRotation(const v3::Quaternion& p_rotation) {
  return {ReadNumber(p_rotation.x()), -ReadNumber(p_rotation.z()), ReadNumber(p_rotation.y()),
          ReadNumber(p_rotation.w())};
}
Quaternion ReadEquipmentRotation(const v3::Quaternion& p_rotation) {
  return {ReadNumber(p_rotation.x()), ReadNumber(p_rotation.z()), ReadNumber(p_rotation.y()),
          -ReadNumber(p_rotation.w())};
}

/// Counts as missing when it isn't a number.
template <class Number>
MetadataValue ReadMeasured(Number p_number) {
  return std::isfinite(p_number) ? MetadataValue(p_number) : MetadataValue();
}

template <class Encoded>
MetadataValue ReadValue(const Encoded& p_value) {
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
      return static_cast<std::int64_t>(p_value.valuelong());
    default:
      return {};
  }
}

template <class EncodedMap>
void ReadMetadata(const EncodedMap& p_entries, Metadata& p_metadata) {
  p_metadata.Reserve(p_entries.size());
  for (const auto& [key, value] : p_entries) p_metadata.Set(key, ReadValue(value));
}

SkeletonJoint ReadJoint(const v2::Joint& p_joint) {
  if (!p_joint.has_position()) throw FormatError("A joint of a tracking frame has no position");
  return {ReadPosition(p_joint.position()), {}, {}};
}
SkeletonJoint ReadJoint(const v3::Joint& p_joint) {
  SkeletonJoint joint;
  if (p_joint.has_position()) joint.position = ReadPosition(p_joint.position());
  if (p_joint.has_rotation()) joint.rotation = ReadJointRotation(p_joint.rotation());
  if (p_joint.has_size()) joint.size = ReadNumber(p_joint.size());
  return joint;
}

void ReadVersion3(const v2::TrackingEntity&, TrackingPacket&) {}
void ReadVersion3(const v3::TrackingEntity& p_entity, TrackingPacket& p_packet) {
  if (p_entity.skeleton().has_size()) p_packet.skeleton.size = ReadNumber(p_entity.skeleton().size());
  if (!p_entity.has_equipment()) return;
  const v3::Equipment& encoded = p_entity.equipment();
  Equipment& equipment = p_packet.equipment;
  equipment.hand = static_cast<HeldIn>(encoded.hand());
  equipment.hasOffsetLeftHand = encoded.has_offsetlefthand();
  equipment.hasOffsetRightHand = encoded.has_offsetrighthand();
  equipment.offsetLeftHand = ReadNumber(encoded.offsetlefthand());
  equipment.offsetRightHand = ReadNumber(encoded.offsetrighthand());
  if (encoded.has_rotation()) equipment.rotation = ReadEquipmentRotation(encoded.rotation());
}

template <class Encoded>
void ReadPacket(const Encoded& p_entity, TrackingPacket& p_packet) {
  p_packet.id = p_entity.id();
  p_packet.type = p_entity.type();
  if (p_entity.has_position()) p_packet.position = ReadPosition(p_entity.position());
  if (p_entity.has_skeleton()) {
    const auto& skeleton = p_entity.skeleton();
    if (!skeleton.has_centroid()) throw FormatError("A skeleton of a tracking frame has no centroid");
    p_packet.skeleton.centroid = ReadPosition(skeleton.centroid());
    p_packet.skeleton.joints.Reserve(skeleton.joints_size());
    for (const auto& joint : skeleton.joints()) p_packet.skeleton.joints.Add(joint.type(), ReadJoint(joint));
  }
  ReadVersion3(p_entity, p_packet);
  ReadMetadata(p_entity.metadata(), p_packet.metadata);
}

template <class Encoded>
ChunkFramePtr ReadFrame(std::string_view p_data) {
  char firstBlock[16 * 1024];  // enough for most frames
  google::protobuf::ArenaOptions options;
  options.initial_block = firstBlock;
  options.initial_block_size = sizeof(firstBlock);
  google::protobuf::Arena arena(options);
  auto& encoded = *google::protobuf::Arena::CreateMessage<Encoded>(&arena);
  if (p_data.size() > INT32_MAX || !encoded.ParseFromArray(p_data.data(), static_cast<int>(p_data.size()))) {
    throw FormatError("Not a tracking frame: " + std::to_string(p_data.size()) + " bytes that don't fit the schema");
  }

  const auto frame = std::make_shared<TrackingFrame>();
  frame->time = encoded.time();
  ReadMetadata(encoded.metadata(), frame->metadata);
  frame->items.resize(encoded.items_size());
  for (int i = 0; i < encoded.items_size(); ++i) ReadPacket(encoded.items(i), frame->items[i]);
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

ChunkFramePtr TrackingFrameParser::ParseFrameFromString(std::string_view) const {
  throw InvalidOperation("LiveTrackingParser failed to initialize parsing strategy");
}

std::shared_ptr<const IFrameParser> GetParserFromFormat(std::string_view p_format, int p_version) {
  const auto format = EnumFromName<TrackingFormat>(FirstLetterBetweenUnderscoreToUpperCase(p_format, '_'));
  if (format != TrackingFormat::Generic) return nullptr;
  if (p_version == 2) return std::make_shared<TrackingFrameParser>(TrackingFrameParser::Mode::Generic_V2);
  if (p_version == 3) return std::make_shared<TrackingFrameParser>(TrackingFrameParser::Mode::Generic_V3);
  return nullptr;
}

}  // namespace orlax
