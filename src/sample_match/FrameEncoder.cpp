/*
 * Turns one frame of the match into the bytes of a protobuf message. Nested parts are built first
 * as messages of their own and then copied into their parent, since the length has to stand before
 * the bytes. People and the ball share one repeated field; details of play follow as named entries
 * in another, and just when the frame has metadata. Shot details are looked up by the frame's
 * index into the shot list, so that list must be the one the index was made for.
 */
#include "sample_match/FrameEncoder.h"

#include <cstring>

namespace orlax::sample {

namespace {

/// Protocol Buffers' wire format, as far as frames need it. Values that are their type's default are left out, as every
/// encoder does.
class Message {
 public:
  // A negative value becomes a huge unsigned one and takes ten bytes, as the format wants for
  // plain integers.
  void Whole(int p_field, std::int64_t p_value) {
    if (p_value == 0) return;
    Tag(p_field, 0);
    Varint(static_cast<std::uint64_t>(p_value));
  }
  // Copies the float's memory as it is, which matches the wire on little-endian machines.
  void Float(int p_field, float p_value) {
    if (p_value == 0) return;
    Tag(p_field, 5);
    char bytes[4];
    std::memcpy(bytes, &p_value, 4);
    _bytes.append(bytes, 4);
  }
  // Unlike the numbers, an empty text is still written, with length 0.
  void Text(int p_field, std::string_view p_value) {
    Tag(p_field, 2);
    Varint(p_value.size());
    _bytes += p_value;
  }
  // Nested messages and texts look the same on the wire: tag, length, bytes. The part must be
  // complete by now, as its bytes are copied.
  void Part(int p_field, const Message& p_part) { Text(p_field, p_part._bytes); }

  /// Height is the third number on the wire.
  static Message Position(Vector3 p_position) {
    Message position;
    position.Float(1, p_position.x);
    position.Float(2, p_position.z);
    position.Float(3, p_position.y);
    return position;
  }
  void Reserve(std::size_t p_size) { _bytes.reserve(p_size); }
  // Moves the bytes out, so the message shouldn't be used afterwards.
  std::string Take() { return std::move(_bytes); }

 private:
  // The low three bits hold the kind and the rest the field: field 2 of kind 2 gives 2 * 8 + 2 =
  // 18.
  void Tag(int p_field, int p_kind) { Varint(static_cast<std::uint64_t>(p_field << 3 | p_kind)); }
  void Varint(std::uint64_t p_value) {
    // Seven bits at a time, lowest first, with the top bit set while more follow. 300 becomes
    // 0xAC, then 0x02; the cast drops whatever lies above the low byte.
    for (; p_value >= 128; p_value >>= 7) _bytes.push_back(static_cast<char>(p_value | 128));
    _bytes.push_back(static_cast<char>(p_value));
  }

  std::string _bytes;
};

enum class Metadata { Int = 0, Text = 1, Bool = 2, Float = 3 };

/// An entry of a map from names to values.
Message Entry(std::string_view p_name, const Message& p_value) {
  Message entry;
  entry.Text(1, p_name);
  entry.Part(2, p_value);
  return entry;
}

Message Entry(std::string_view p_name, Metadata p_kind, float p_value) {
  Message value;
  value.Whole(2, static_cast<int>(p_kind));
  // Members of a "oneof" are written even when they are zero.
  switch (p_kind) {
    case Metadata::Int:
      value.Whole(4, static_cast<int>(p_value));
      break;
    case Metadata::Bool:
      value.Whole(5, p_value != 0);
      break;
    default:
      value.Float(6, p_value);
      break;
  }
  return Entry(p_name, value);
}

Message Entry(std::string_view p_name, std::string_view p_text) {
  Message value;
  value.Whole(2, static_cast<int>(Metadata::Text));
  value.Text(3, p_text);
  return Entry(p_name, value);
}

/// As shares of the field, from its centre.
Message Place(Vector3 p_place, Vector2 p_field) {
  // Divides just the ground coordinates; the height passes through unchanged. The field's y is its
  // length along z. On a field 20 wide, x = 5 becomes 0.25.
  return Message::Position({p_place.x / p_field.x, p_place.y, p_place.z / p_field.y});
}

Message Person(const SampleFrame::Person& p_person, Vector2 p_field) {
  Message skeleton;
  // Reserving saves regrowing the buffer for each joint; a larger skeleton still fits.
  skeleton.Reserve(900);
  skeleton.Part(1, Message::Position(p_person.centroid));
  for (const SampleFrame::Joint& joint : p_person.joints) {
    Message encoded;
    encoded.Whole(1, joint.type);
    encoded.Part(2, Message::Position(joint.position));
    skeleton.Part(2, encoded);
  }
  Message entity;
  entity.Reserve(960);
  entity.Text(1, p_person.id);
  entity.Whole(2, p_person.isReferee ? 3 : 1);
  // The entity's place lies on the ground, with height 0 and in shares of the field. The skeleton
  // keeps the centroid's height and the joints in their own unscaled coordinates.
  entity.Part(3, Place({p_person.centroid.x, 0, p_person.centroid.z}, p_field));
  if (p_person.speed > 0) entity.Part(4, Entry("speed", Metadata::Float, p_person.speed));
  entity.Part(5, skeleton);
  return entity;
}

}  // namespace

std::string EncodeFrame(const SampleFrame& p_frame, const std::vector<SampleShot>& p_shots) {
  Message frame;
  frame.Reserve(3200);
  frame.Whole(1, p_frame.time);
  for (const SampleFrame::Person& person : p_frame.people) frame.Part(2, Person(person, p_frame.field));
  if (p_frame.hasBall) {
    Message ball;
    ball.Text(1, "ball");
    ball.Whole(2, 2);
    // Place leaves heights alone, so the ball's is converted to its own unit beforehand.
    ball.Part(3, Place({p_frame.ball.x, p_frame.ball.y / p_frame.ballUnit, p_frame.ball.z}, p_frame.field));
    ball.Part(4, Entry("speed", Metadata::Float, p_frame.ballSpeed));
    frame.Part(2, ball);
  }
  if (!p_frame.hasMetadata) return frame.Take();

  // Whole numbers travel through a float on their way to the entry, which is exact up to 16777216.
  const auto number = [&](std::string_view p_name, int p_value) {
    frame.Part(3, Entry(p_name, Metadata::Int, static_cast<float>(p_value)));
  };
  const auto flag = [&](std::string_view p_name, bool p_value) {
    frame.Part(3, Entry(p_name, Metadata::Bool, p_value ? 1.0f : 0.0f));
  };
  flag("ballAlive", p_frame.ballAlive);
  flag("playPlaying", p_frame.ballAlive);
  if (p_frame.ballEvent != SampleFrame::BallEvent::None) {
    flag("keyFrame", true);
    number("ballEvent", static_cast<int>(p_frame.ballEvent));
  }
  if (p_frame.shot >= 0) {
    const SampleShot& shot = p_shots[static_cast<std::size_t>(p_frame.shot)];
    // A shot is the last of its point when the list ends with it or the next shot belongs to
    // another point. The size is tested first, so the index after it is never read past the end.
    const bool isLast = static_cast<std::size_t>(p_frame.shot) + 1 == p_shots.size() ||
                        p_shots[static_cast<std::size_t>(p_frame.shot) + 1].point != shot.point;
    if (shot.serve > 0) number("shotType", shot.serve == 1 ? 4 : 5);
    number("shotSpeed", shot.MilesPerHour());
    if (shot.result != SampleShot::Result::InPlay) number("shotResult", static_cast<int>(shot.result));
    if (shot.spin != SampleShot::Spin::None) number("shotSpinType", static_cast<int>(shot.spin));
    // First and second serves have shot types 4 and 5, and no stroke type; other shots have a
    // stroke type instead.
    if (shot.serve == 0) number("strokeType", shot.isForehand ? 1 : 2);
    // The winner is told relative to whoever hit the last shot: 2 after a fault, else 1.
    if (isLast) number("rallyWinner", shot.result == SampleShot::Result::Fault ? 2 : 1);
  }
  const auto text = [&](std::string_view p_name, const std::string& p_text) {
    if (!p_text.empty()) frame.Part(3, Entry(p_name, p_text));
  };
  text("ballHolder", p_frame.ballHolder);
  text("matchClock", p_frame.matchClock);
  text("shotClock", p_frame.shotClock);
  text("playerHasPuck", p_frame.playerHasPuck);
  if (p_frame.iceTiltLineX) frame.Part(3, Entry("iceTiltLineX", Metadata::Float, *p_frame.iceTiltLineX));
  return frame.Take();
}

}  // namespace orlax::sample
