#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/documents/Value.h"

namespace orlax {

/// One message of the socket.io protocol, in the default namespace.
struct SocketIoPacket {
  enum Type { Connect = 0, Disconnect = 1, Event = 2, Answer = 3, ConnectError = 4, BinaryEvent = 5, BinaryAnswer = 6 };

  Type type = Event;
  std::optional<std::uint64_t> id = {};  // of the question that an event asks or an answer answers
  Value data = {};                       // a list for events and answers; may be null otherwise
};

/// As it goes over the line: a text, and the attachments that follow it as messages of their own.
struct SocketIoFrames {
  std::string text;
  std::vector<Value> attachments;  // bytes
};
/// Takes care of the binary types by itself.
SocketIoFrames WriteSocketIoPacket(const SocketIoPacket& p_packet);

/// Puts packets together from the messages of one connection. Raises FormatError for what isn't one.
class SocketIoPacketReader {
 public:
  /// The attachments of one packet may have so many bytes together.
  explicit SocketIoPacketReader(std::size_t p_mostBytes) : _mostBytes(p_mostBytes) {}

  /// The packet, or none while attachments are missing or when it is for another namespace.
  std::optional<SocketIoPacket> TakeText(std::string_view p_text);
  std::optional<SocketIoPacket> TakeBytes(Value::ByteList p_bytes);

 private:
  std::size_t _mostBytes;
  std::optional<SocketIoPacket> _unfinished;  // none while the attachments belong to another namespace
  std::vector<Value> _attachments;
  std::size_t _attachedBytes = 0;
  std::size_t _missing = 0;
};

}  // namespace orlax
