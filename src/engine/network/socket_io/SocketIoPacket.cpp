/*
 * Translates between packets and their messages on the line, where bytes travel apart from the
 * JSON. Writing swaps the bytes in the data for numbered placeholders and hands them over
 * separately; reading counts the binary messages that must follow a text, and puts them back once
 * the last is in. The reader thus carries state between calls: TakeText starts a packet, and while
 * attachments are missing, TakeBytes has to follow.
 */
#include "engine/network/socket_io/SocketIoPacket.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"

namespace orlax {

namespace {

constexpr std::size_t MostAttachments = 10'000;

bool HoldsBytes(const Value& p_value) {
  switch (p_value.GetKind()) {
    case Value::Kind::Bytes:
      return true;
    case Value::Kind::List:
      return std::ranges::any_of(p_value.Items(), HoldsBytes);
    case Value::Kind::Map:
      return std::ranges::any_of(p_value.Members(), [](const auto& p_member) { return HoldsBytes(p_member.second); });
    default:
      return false;
  }
}

/// Puts a placeholder for each attachment.
void TakeOut(Value& p_value, std::vector<Value>& p_attachments) {
  if (p_value.GetKind() == Value::Kind::Bytes) {
    // Taken before the push, so it is the attachment's own index: the first gets 0, the second 1.
    const auto number = p_attachments.size();
    p_attachments.push_back(std::move(p_value));
    p_value = Value::Map({{"_placeholder", true}, {"num", number}});
  } else if (HoldsBytes(p_value)) {
    // HoldsBytes was true and the value isn't bytes itself, so what isn't a list here is a map.
    if (p_value.IsList()) {
      for (Value& item : p_value.ChangeItems()) TakeOut(item, p_attachments);
    } else {
      for (auto& [name, member] : p_value.ChangeMembers()) TakeOut(member, p_attachments);
    }
  }
}

bool HoldsPlaceholder(const Value& p_value) {
  if (p_value.IsList()) return std::ranges::any_of(p_value.Items(), HoldsPlaceholder);
  if (!p_value.IsMap()) return false;
  if (!p_value["_placeholder"].IsNull()) return true;
  return std::ranges::any_of(p_value.Members(), [](const auto& p_member) { return HoldsPlaceholder(p_member.second); });
}

// Goes down into branches with placeholders and leaves the rest untouched. A map whose
// _placeholder is something other than true counts as a plain map, and its members are searched.
void PutBack(Value& p_value, const std::vector<Value>& p_attachments) {
  if (!HoldsPlaceholder(p_value)) return;
  if (p_value.IsList()) {
    for (Value& item : p_value.ChangeItems()) PutBack(item, p_attachments);
  } else if (p_value["_placeholder"] == Value(true)) {
    const std::int64_t number = p_value["num"].AsInteger();
    if (number < 0 || number >= static_cast<std::int64_t>(p_attachments.size())) {
      throw FormatError("a socket.io event speaks of attachment " + std::to_string(number) + ", but " +
                        std::to_string(p_attachments.size()) + " came");
    }
    // Copied, not moved: several placeholders may name the same attachment.
    p_value = Value(p_attachments[static_cast<std::size_t>(number)]);
  } else {
    for (auto& [name, member] : p_value.ChangeMembers()) PutBack(member, p_attachments);
  }
}

/// Cuts a number off the beginning.
std::optional<std::uint64_t> TakeNumber(std::string_view& p_text) {
  std::uint64_t number = 0;
  const auto [end, error] = std::from_chars(p_text.data(), p_text.data() + p_text.size(), number);
  // No digit at the beginning, or a number beyond 64 bits: the text then stays as it was.
  if (error != std::errc()) return std::nullopt;
  p_text.remove_prefix(static_cast<std::size_t>(end - p_text.data()));
  return number;
}

}  // namespace

SocketIoFrames WriteSocketIoPacket(const SocketIoPacket& p_packet) {
  SocketIoFrames frames;
  // A copy, since TakeOut rewrites what it is given.
  Value data = p_packet.data;
  TakeOut(data, frames.attachments);
  int type = p_packet.type;
  if (!frames.attachments.empty()) {
    type = p_packet.type == SocketIoPacket::Event ? SocketIoPacket::BinaryEvent : SocketIoPacket::BinaryAnswer;
  }
  frames.text = std::to_string(type);
  if (!frames.attachments.empty()) frames.text += std::to_string(frames.attachments.size()) + "-";
  if (p_packet.id) frames.text += std::to_string(*p_packet.id);
  // With id 7 and one attachment, an event is written as 51-7 followed by its list; without
  // attachments, as 27 and the list.
  if (!data.IsNull()) frames.text += WriteExtendedJson(data);
  return frames;
}

std::optional<SocketIoPacket> SocketIoPacketReader::TakeText(std::string_view p_text) {
  if (_missing > 0) throw FormatError("a socket.io packet came in place of an attachment");
  if (p_text.empty() || p_text[0] < '0' || p_text[0] > '6') {
    throw FormatError("no socket.io packet: \"" + std::string(p_text.substr(0, 40)) + "\"");
  }
  SocketIoPacket packet;
  packet.type = static_cast<SocketIoPacket::Type>(p_text[0] - '0');
  p_text.remove_prefix(1);

  const bool isBinary = packet.type == SocketIoPacket::BinaryEvent || packet.type == SocketIoPacket::BinaryAnswer;
  std::size_t attachments = 0;
  if (isBinary) {
    const auto count = TakeNumber(p_text);
    if (!count || *count > MostAttachments || !p_text.starts_with('-')) {
      throw FormatError("a binary socket.io packet has no usable number of attachments");
    }
    p_text.remove_prefix(1);
    attachments = static_cast<std::size_t>(*count);
    packet.type = packet.type == SocketIoPacket::BinaryEvent ? SocketIoPacket::Event : SocketIoPacket::Answer;
  }
  // A text for another namespace can be dropped at once. A binary packet goes on, because its
  // attachments still follow and have to be counted off, or TakeBytes would take them for strays.
  const bool isOtherNamespace = p_text.starts_with('/') && !p_text.starts_with("/,");
  if (isOtherNamespace && !isBinary) return std::nullopt;
  // Cuts through the comma: /chat,12[] leaves 12[]. Without a comma find gives npos, the minimum
  // is the last index, and the whole text goes.
  if (p_text.starts_with('/')) p_text.remove_prefix(std::min(p_text.find(','), p_text.size() - 1) + 1);
  packet.id = TakeNumber(p_text);
  const bool needsList = packet.type == SocketIoPacket::Event || packet.type == SocketIoPacket::Answer;
  bool isUsed = !isOtherNamespace;
  try {
    if (!p_text.empty()) packet.data = ParseExtendedJson(p_text);
    if (needsList && !packet.data.IsList()) throw FormatError("it has no list of arguments");
  } catch (const FormatError& error) {
    if (!needsList) throw;
    // One odd document must not cost the connection, on which it would only come again.
    Log::Error("A socket.io event was left out: " + std::string(error.what()));
    isUsed = false;
  }

  if (attachments == 0) return isUsed ? std::optional(std::move(packet)) : std::nullopt;
  // When it isn't used, the attachments are still awaited, and TakeBytes returns none after the
  // last.
  if (isUsed) _unfinished = std::move(packet);
  _attachedBytes = 0;
  _missing = attachments;
  return std::nullopt;
}

std::optional<SocketIoPacket> SocketIoPacketReader::TakeBytes(Value::ByteList p_bytes) {
  if (_missing == 0) throw FormatError("a socket.io attachment came without its event");
  _attachedBytes += p_bytes.size();
  if (_attachedBytes > _mostBytes) throw FormatError("the attachments of a socket.io event are too long");
  _attachments.emplace_back(std::move(p_bytes));
  if (--_missing > 0) return std::nullopt;
  // The reader is emptied before PutBack, which may throw, so that no leftovers reach the next
  // packet.
  const std::vector<Value> attachments = std::exchange(_attachments, {});
  std::optional<SocketIoPacket> packet = std::exchange(_unfinished, std::nullopt);
  if (packet) PutBack(packet->data, attachments);
  return packet;
}

}  // namespace orlax
