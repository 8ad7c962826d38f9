/*
 * Builds protobuf messages in memory, serializes them and checks what the parser makes of the
 * bytes: axes, absent fields, values that aren't numbers, size limits and metadata. Decode picks
 * the parser mode from the message type, so a builder such as UmpireAndServer can serve both
 * versions of the format. The ChunkTest cases go one level up and hand ParseChunk several records
 * or lines at once, where a broken piece is counted in the log while the readable ones before it
 * still become frames. The last case turns a joint's own position into one in the scene.
 */
#include <gmock/gmock.h>

#include "TestStream.h"
#include "support/TestWorld.h"
#include "tracking_api/ChunkParser.h"
#include "tracking_api/TrackingFrameParser.h"
#include "tracking_schema/orlaxtracking-v2-generic.pb.h"
#include "tracking_schema/orlaxtracking-v3-generic.pb.h"

namespace orlax {
namespace {

namespace v2 = tracking::generic_v2;
namespace v3 = tracking::generic_v3;

// Any message type but the v2 frame selects Generic_V3. The cast gives null when the parser
// returns a frame of another class, and the tests dereference the result without asking.
template <class Encoded>
TrackingFramePtr Decode(const Encoded& p_frame) {
  const auto mode = std::is_same_v<Encoded, v2::TrackingFrame> ? TrackingFrameParser::Mode::Generic_V2
                                                               : TrackingFrameParser::Mode::Generic_V3;
  return std::dynamic_pointer_cast<const TrackingFrame>(
      TrackingFrameParser(mode).ParseFrameFromBinary(p_frame.SerializeAsString()));
}

template <class P>
void Set(P& p_position, float p_x, float p_y, float p_z) {
  p_position.set_x(p_x);
  p_position.set_y(p_y);
  p_position.set_z(p_z);
}
// Four different values make a swapped or negated component show. They aren't normalized (their
// squares add up to 0.95), so the exact comparisons below also require that the decoder leaves the
// length alone.
void Set(v3::Quaternion& p_rotation) {
  p_rotation.set_x(0.1f);
  p_rotation.set_y(0.2f);
  p_rotation.set_z(0.3f);
  p_rotation.set_w(0.9f);
}

// As an array, the components can be compared in order by ElementsAre, which also prints them when
// one differs.
std::array<float, 3> Parts(const TrackingPosition& p) {
  return {p.x, p.y, p.z};
}
std::array<float, 4> Parts(const Quaternion& q) {
  return {q.x, q.y, q.z, q.w};
}
using testing::ElementsAre;

TEST(Decoder, TurnsTheEncodedAxesIntoThoseOfTheScene) {
  v3::TrackingFrame encoded;
  encoded.set_time(1'700'000'000'123);
  auto& player = *encoded.add_items();
  player.set_id("12");
  player.set_type(1);
  Set(*player.mutable_position(), 1, 2, 3);
  Set(*player.mutable_skeleton()->mutable_centroid(), 4, 5, 6);
  player.mutable_skeleton()->set_size(1.8f);
  // Both joints have type 4 and differ in x, which tells later which of them a lookup by type
  // finds.
  for (const float x : {7.0f, 8.0f}) {
    auto& joint = *player.mutable_skeleton()->add_joints();
    joint.set_type(4);
    Set(*joint.mutable_position(), x, 1, 2);
    Set(*joint.mutable_rotation());
  }
  Set(*player.mutable_equipment()->mutable_rotation());
  player.mutable_equipment()->set_hand(static_cast<v3::enHand>(7));
  // The right offset stays unset, because the decoder has to report it as absent and not as an
  // offset of 0.
  player.mutable_equipment()->set_offsetlefthand(0.5f);

  const TrackingFramePtr frame = Decode(encoded);
  EXPECT_EQ(frame->time, 1'700'000'000'123);
  const TrackingPacket& packet = frame->items.at(0);
  EXPECT_TRUE(packet.IsValid());
  // y and z change places: (1, 2, 3) becomes (1, 3, 2). The centroid and the joints follow the
  // same rule.
  EXPECT_THAT(Parts(packet.position), ElementsAre(1, 3, 2));
  EXPECT_THAT(Parts(packet.skeleton.centroid), ElementsAre(4, 6, 5));
  EXPECT_EQ(packet.skeleton.size, 1.8f);
  EXPECT_EQ(packet.skeleton.joints.Count(), 2u);
  const SkeletonJoint& joint = packet.skeleton.joints.Item(4);
  EXPECT_THAT(Parts(*joint.position), ElementsAre(7, 2, 1)) << "the first of two";
  // Encoded as (0.1, 0.2, 0.3, 0.9): x and w stay, y becomes the negated old z, and z becomes the
  // old y.
  EXPECT_THAT(Parts(*joint.rotation), ElementsAre(0.1f, -0.3f, 0.2f, 0.9f));
  // The same input under another rule: y and z change places and w is negated. Sharing one
  // conversion between joints and equipment would break one of these two expectations.
  EXPECT_THAT(Parts(*packet.equipment.rotation), ElementsAre(0.1f, 0.3f, 0.2f, -0.9f));
  EXPECT_EQ(static_cast<int>(packet.equipment.hand), 7);
  EXPECT_TRUE(packet.equipment.hasOffsetLeftHand);
  EXPECT_FALSE(packet.equipment.hasOffsetRightHand);
}

TEST(Decoder, TakesAFrameWholeOrNotAtAll) {
  EXPECT_TRUE(Decode(v3::TrackingFrame())->items.empty());

  // An item without any field stays in the frame. It isn't valid and its position reads as zeros,
  // so users of a packet have to ask IsValid before they trust the place.
  v3::TrackingFrame bare;
  bare.add_items();
  const TrackingPacket packet = Decode(bare)->items.at(0);
  EXPECT_FALSE(packet.IsValid());
  EXPECT_THAT(Parts(packet.position), ElementsAre(0, 0, 0));
  EXPECT_TRUE(packet.skeleton.joints.IsNullOrEmpty());

  // A skeleton may be absent, but one that is there needs its centroid. One such item makes the
  // whole frame fail.
  v3::TrackingFrame noCentroid = bare;
  noCentroid.mutable_items(0)->mutable_skeleton();
  EXPECT_THROW(Decode(noCentroid), FormatError);

  // In v2, too, an item may lack its position. A joint may not: adding one without a position
  // turns the same frame into an error.
  v2::TrackingFrame noPosition;
  noPosition.add_items()->mutable_skeleton()->mutable_centroid();
  EXPECT_EQ(Decode(noPosition)->items.size(), 1u);
  noPosition.mutable_items(0)->mutable_skeleton()->add_joints();
  EXPECT_THROW(Decode(noPosition), FormatError);

  const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
  // Unreadable bytes are an error of the data, while text given to a binary parser is an error of
  // the caller, hence the two exception types.
  EXPECT_THROW(parser.ParseFrameFromBinary("\xff\xff\xff"), FormatError);
  EXPECT_THROW(parser.ParseFrameFromString("any"), InvalidOperation);
}

/// The umpire sits, and the server stands with one joint.
template <class Encoded>
Encoded UmpireAndServer() {
  Encoded frame;
  for (const char* id : {"umpire", "server"}) {
    auto& person = *frame.add_items();
    person.set_id(id);
    Set(*person.mutable_position(), 1, 2, 3);
    Set(*person.mutable_skeleton()->mutable_centroid(), 1, 2, 3);
    // The joint's type is left at its default, which is why the tests find it with Item(0).
    Set(*person.mutable_skeleton()->add_joints()->mutable_position(), 1, 2, 3);
  }
  return frame;
}

TEST(Decoder, ANumberThatIsNoneCostsOnlyWhatItBelongsTo) {
  constexpr float none = std::numeric_limits<float>::quiet_NaN();
  // Decodes the frame and lists who is left in it, in order. A person missing from the list was
  // dropped while the rest of the frame survived.
  const auto ids = [](const auto& p_frame) {
    std::vector<std::string> found;
    const TrackingFramePtr frame = Decode(p_frame);
    for (const TrackingPacket& packet : frame->items) found.push_back(packet.id);
    return found;
  };
  auto joint = UmpireAndServer<v3::TrackingFrame>();
  // In v3 the joint loses its position but stays in the list, and the umpire stays in the frame.
  joint.mutable_items(0)->mutable_skeleton()->mutable_joints(0)->mutable_position()->set_y(none);
  EXPECT_THAT(ids(joint), ElementsAre("umpire", "server"));
  EXPECT_FALSE(Decode(joint)->items[0].skeleton.joints.Item(0).position);
  EXPECT_TRUE(Decode(joint)->items[1].skeleton.joints.Item(0).position);

  // The same broken joint in v2 costs the whole person.
  auto olderJoint = UmpireAndServer<v2::TrackingFrame>();
  olderJoint.mutable_items(0)->mutable_skeleton()->mutable_joints(0)->mutable_position()->set_y(none);
  EXPECT_THAT(ids(olderJoint), ElementsAre("server"));
  // A position or centroid that isn't a number takes the person along in v3 as well, but not the
  // other one in the frame.
  auto place = UmpireAndServer<v3::TrackingFrame>();
  place.mutable_items(0)->mutable_position()->set_x(none);
  EXPECT_THAT(ids(place), ElementsAre("server"));
  auto centroid = UmpireAndServer<v3::TrackingFrame>();
  centroid.mutable_items(1)->mutable_skeleton()->mutable_centroid()->set_z(none);
  EXPECT_THAT(ids(centroid), ElementsAre("umpire"));
}

TEST(Decoder, RefusesWhatTakesAThousandTimesItsSize) {
  v3::TrackingFrame crowded, limbs;
  // One item more than the 1000 that a frame may have. The 201 joints below are too many for one
  // skeleton in the same way.
  for (int i = 0; i < 1001; ++i) crowded.add_items();
  EXPECT_THROW(Decode(crowded), FormatError);
  // The centroid has to be there, or its absence alone would explain the exception.
  limbs.add_items()->mutable_skeleton()->mutable_centroid();
  for (int i = 0; i < 201; ++i) limbs.mutable_items(0)->mutable_skeleton()->add_joints();
  EXPECT_THROW(Decode(limbs), FormatError);

  // Each of its frames may be, but not all of them.
  std::string chunk;
  crowded.mutable_items()->RemoveLast();
  const std::string frame = crowded.SerializeAsString();
  // A record is its length in four bytes, the lowest first, followed by the frame. Two of the
  // bytes are filled in here, so the frame has to stay below 65,536 bytes.
  for (int i = 0; i < 2000; ++i)
    chunk.append({static_cast<char>(frame.size()), static_cast<char>(frame.size() >> 8), 0, 0}).append(frame);
  const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
  // Of 2000 acceptable frames at most 1000 may come out. With 1000 items in each, that already
  // makes a million packets.
  EXPECT_LE(ParseChunk(chunk, parser).frames.size(), 1000u);
}

TEST(Decoder, GivesMetadataTheKindThatWasDeclared) {
  v3::TrackingFrame encoded;
  encoded.add_items();
  // Stores the same value in the frame and in its item, since the two are read by different rules
  // below. The type is passed as a number so that an undeclared one can be tried too.
  const auto add = [&](const char* p_key, int p_type, auto p_set) {
    v3::Metadata value;
    value.set_type(static_cast<v3::enTypeMetadata>(p_type));
    p_set(value);
    encoded.mutable_metadata()->insert({p_key, value});
    encoded.mutable_items(0)->mutable_metadata()->insert({p_key, value});
  };
  add("speed", v3::FLOAT, [](auto& p_value) { p_value.set_valuefloat(2.5f); });
  add("no number", v3::FLOAT, [](auto& p_value) { p_value.set_valuefloat(NAN); });
  // The declared type decides which field is read. The integer field was never set, so the result
  // is 0 and not a rounded 2.5.
  add("int from float", v3::INT, [](auto& p_value) { p_value.set_valuefloat(2.5f); });
  add("keyFrame", v3::BOOLEAN, [](auto& p_value) { p_value.set_valuebool(true); });
  // Beyond the 2,147,483,647 that 32 bits can hold, so asking for an std::int32_t gives 0 instead
  // of a cut-off number.
  add("long", v3::LONG, [](auto& p_value) { p_value.set_valuelong(5'000'000'000); });
  add("text", v3::STRING, [](auto& p_value) { p_value.set_valuestring("7.5"); });
  add("word", v3::STRING, [](auto& p_value) { p_value.set_valuestring("fast"); });
  add("unknown", 9, [](auto& p_value) { p_value.set_valueint(3); });

  const TrackingFramePtr frame = Decode(encoded);
  EXPECT_EQ(frame->GetStructMetadata<bool>("keyFrame"), true);
  EXPECT_EQ(frame->GetStructMetadata<std::int32_t>("int from float"), 0);
  EXPECT_EQ(frame->GetStructMetadata<std::int32_t>("unknown"), std::nullopt);
  EXPECT_EQ(frame->GetStructMetadata<bool>("missing"), std::nullopt);
  // A frame tells a missing key (nullopt) from a wrong type (an exception). An item converts where
  // it can and otherwise gives the default of the requested type.
  EXPECT_THROW(frame->GetStructMetadata<bool>("speed"), TypeMismatch) << "a frame's metadata isn't converted";

  const TrackingPacket& packet = frame->items.at(0);  // an entity's is
  EXPECT_EQ(packet.GetMetadata<float>("speed"), 2.5f);
  EXPECT_EQ(packet.GetMetadata<float>("no number"), 0);
  EXPECT_EQ(packet.GetMetadata<std::int32_t>("speed"), 2) << "halves go to the even neighbour";
  EXPECT_EQ(packet.GetMetadata<float>("keyFrame"), 1);
  EXPECT_EQ(packet.GetMetadata<std::int32_t>("long"), 0) << "out of range";
  EXPECT_EQ(packet.GetMetadata<float>("text"), 7.5f);
  EXPECT_EQ(packet.GetMetadata<float>("word"), 0);
  EXPECT_EQ(packet.GetMetadata<std::string>("word"), "fast");
  EXPECT_EQ(packet.GetMetadata<bool>("unknown"), false);
}

// The version is a number of its own and not part of the name. An unknown pair gives null, not an
// exception, so callers have to check.
TEST(Decoder, KnowsTwoVersionsOfOneFormat) {
  EXPECT_EQ(GetParserFromFormat("generic", 3)->GetMode(), "Generic_V3");
  EXPECT_EQ(GetParserFromFormat("Generic", 2)->GetMode(), "Generic_V2");
  EXPECT_EQ(GetParserFromFormat("generic", 4), nullptr);
  EXPECT_EQ(GetParserFromFormat("generic_v3", 3), nullptr);
  EXPECT_EQ(GetParserFromFormat("", 3), nullptr);
}

class ChunkTest : public TestWorld {};

TEST_F(ChunkTest, LeavesOutWhatCantBeDecoded) {
  const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
  const std::string good = TestStream::Chunk(0, 60);  // three frames
  // The strings are built with explicit lengths because a plain literal would end at its first
  // zero byte. A broken record is skipped by its length, so what follows it is still read. A
  // length that can't be right ends the reading: in the last case the second half is lost, leaving
  // 3 frames and not 6.
  const struct {
    std::string data;
    std::size_t frames;
    int failures;
  } cases[] = {{"", 0, 0},
               {"abc", 0, 0},
               {good, 3, 0},
               {std::string("\2\0\0\0\xff\xff", 6) + good, 3, 1},  // a broken record
               {std::string(4, '\0') + good, 4, 0},                // an empty one is a frame without anything
               {good + "xyz", 3, 1},
               {good + std::string("\xff\0\0\0..", 6), 3, 1},              // longer than the file
               {good + std::string("\xff\xff\xff\xff", 4) + good, 3, 1}};  // a length below 0
  for (const auto& [data, frames, failures] : cases) {
    log.clear();
    EXPECT_EQ(ParseChunk(data, parser).frames.size(), frames) << data.size();
    EXPECT_EQ(CountLog("Couldn't parse 1 frames"), failures) << data.size();
  }
  // The log was cleared before each case, so this line speaks of the last one: a negative length
  // is reported like one that is too long.
  EXPECT_EQ(CountLog("a record ends beyond the file"), 1) << "whoever made it wants to know why";
}

TEST_F(ChunkTest, ReadsTextLineByLine) {
  // Because IsBinary is false, ParseChunk cuts the data at line ends and calls
  // ParseFrameFromString. The time of a frame is the length of its line, which shows what the
  // parser was given.
  struct LineParser final : IFrameParser {
    std::string GetMode() const override { return "lines"; }
    bool IsBinary() const override { return false; }
    ChunkFramePtr ParseFrameFromBinary(std::string_view) const override { return nullptr; }
    ChunkFramePtr ParseFrameFromString(std::string_view p_frame) const override {
      if (p_frame.empty()) throw FormatError("empty");
      const auto frame = std::make_shared<ChunkFrame>();
      frame->time = static_cast<std::int64_t>(p_frame.size());
      return frame;
    }
  };
  // Four lines, of which the empty one fails: "a", "bcd" and "ef" remain. The last needs no line
  // end, and frames[1] is "bcd" with the time 3.
  const ChunkFrames frames = ParseChunk("a\r\n\nbcd\nef", LineParser()).frames;
  ASSERT_EQ(frames.size(), 3u);
  EXPECT_EQ(frames[1]->time, 3);
  EXPECT_EQ(CountLog("couldn't parse 1"), 1);
}

TEST_F(ChunkTest, JointsStandWhereTheirSkeletonStands) {
  SceneObject& node = SceneObject::Create("Player");
  node.SetPositionAndRotation({10, 0, 0}, Quaternion::Euler(0, 90, 0));
  node.SetLocalScale({5, 5, 5});
  TrackingPacket packet;
  packet.skeleton.joints.Add(7, {TrackingPosition{1, 1, 1}, {}, {}});
  packet.skeleton.joints.Add(8);
  // (1, 1, 1) times the given scale is (2, 1, 0.5), a quarter turn about y makes it (0.5, 1, -2),
  // and the node's position adds 10 to x. The node's own scale of 5 has no part in it.
  EXPECT_EQ(packet.GetJointPosition(7, {2, 1, 0.5f}, node), (Vector3{10.5f, 1, -2}));
  EXPECT_EQ(packet.GetJointPosition(8, Vector3::One(), node), std::nullopt) << "it has no place";
  EXPECT_EQ(packet.GetJointPosition(9, Vector3::One(), node), std::nullopt);
}

}  // namespace
}  // namespace orlax
