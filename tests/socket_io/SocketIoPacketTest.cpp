/*
 * Feeds a packet reader with texts and attachments and checks when it hands over a packet, when it
 * gives back nothing and when it throws. A text that announces attachments yields its packet only
 * with the last of them, so the order of calls on one reader matters.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/network/socket_io/SocketIoPacket.h"

using namespace orlax;

TEST(SocketIoPacketTest, PutsAttachmentsWhereTheyBelong) {
  SocketIoPacketReader reader(10);
  // Type 5, two attachments, namespace "/", id 7. The placeholders stand in reverse, which shows
  // that they are filled by number and not by order.
  EXPECT_FALSE(reader.TakeText(R"(52-/,7["e",{"b":{"_placeholder":true,"num":1}},{"_placeholder":true,"num":0}])"));
  EXPECT_FALSE(reader.TakeBytes({1}));
  const auto packet = reader.TakeBytes({2, 2});
  ASSERT_TRUE(packet);
  EXPECT_EQ(packet->type, SocketIoPacket::Event);
  EXPECT_EQ(packet->id, 7u);
  EXPECT_EQ(packet->data.At(1)["b"].AsBytes(), (Value::ByteList{2, 2}));
  EXPECT_EQ(packet->data.At(2).AsBytes(), Value::ByteList{1});
}

TEST(SocketIoPacketTest, LeavesOtherNamespacesAlone) {
  SocketIoPacketReader reader(10);
  EXPECT_FALSE(reader.TakeText(R"(2/admin,["e"])"));
  EXPECT_FALSE(reader.TakeText(R"(51-/admin,["e",{"_placeholder":true,"num":0}])"));
  // The attachment of a packet that is passed over is still taken, or the next text would be
  // refused.
  EXPECT_FALSE(reader.TakeBytes({1}));
  EXPECT_TRUE(reader.TakeText(R"(2["e"])"));
}

TEST(SocketIoPacketTest, LeavesOutWhatItCantRead) {
  SocketIoPacketReader reader(10);
  const std::string tooDeep = "2[\"e\"," + std::string(300, '[') + std::string(300, ']') + "]";
  for (const std::string& text : {std::string("2"), std::string("2{}"), std::string("2["), tooDeep}) {
    EXPECT_FALSE(reader.TakeText(text)) << text.substr(0, 10);
  }
  EXPECT_FALSE(reader.TakeText(R"(51-["e")"));
  EXPECT_FALSE(reader.TakeBytes({1}));
  // Half a surrogate pair becomes the replacement character, and the rest of the text survives.
  EXPECT_EQ(reader.TakeText(R"(2["e","Ann \ud83c..."])")->data.At(1), Value("Ann \uFFFD..."));
}

TEST(SocketIoPacketTest, RefusesWhatIsNoPacket) {
  for (const char* text : {"", "9", "x", "0[", "5[\"e\"]", "5-[\"e\"]", "599999999999-[\"e\"]"}) {
    EXPECT_THROW(SocketIoPacketReader(10).TakeText(text), FormatError) << text;
  }
  EXPECT_THROW(SocketIoPacketReader(10).TakeBytes({1}), FormatError);

  // With one attachment only number 0 exists. The error comes with the bytes, not with the text.
  for (const char* number : {"1", "-1", "\"a\""}) {
    SocketIoPacketReader reader(10);
    reader.TakeText(std::string(R"(51-["e",{"_placeholder":true,"num":)") + number + "}]");
    EXPECT_THROW(reader.TakeBytes({1}), FormatError) << number;
  }
  SocketIoPacketReader reader(10);
  reader.TakeText(R"(51-["e",{"_placeholder":true,"num":0}])");
  EXPECT_THROW(reader.TakeText(R"(2["e"])"), FormatError);

  SocketIoPacketReader flooded(10);
  flooded.TakeText(R"(53-["e"])");
  flooded.TakeBytes(Value::ByteList(6));
  // The limit of 10 holds for all attachments of a packet together: 6 fit, 12 do not.
  EXPECT_THROW(flooded.TakeBytes(Value::ByteList(6)), FormatError);
}
