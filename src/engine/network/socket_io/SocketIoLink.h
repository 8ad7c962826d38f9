#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/network/socket_io/NetworkThread.h"
#include "engine/network/socket_io/SocketIoEvent.h"
#include "engine/network/socket_io/SocketIoPacket.h"
#include "engine/network/socket_io/WebSocket.h"

namespace orlax {

/// What both ends of a socket.io connection do alike. Lives on the network thread.
class SocketIoLink : public std::enable_shared_from_this<SocketIoLink> {
 public:
  using ReplyHandler = std::function<void(const Value&)>;

  SocketIoLink(std::shared_ptr<WebSocket> p_socket, NetworkThread::Mailbox p_mailbox, std::size_t p_mostBytes)
      : _socket(std::move(p_socket)), _mailbox(std::move(p_mailbox)), _reader(p_mostBytes) {}

  /// One message of the transport below: its type and content.
  void SendRaw(std::string p_text) { _socket->SendText(std::move(p_text)); }
  void Send(const SocketIoPacket& p_packet);
  void Emit(std::string p_name, Value p_argument, ReplyHandler p_onReply);
  void Ping() { _socket->Ping(); }

  SocketIoPacketReader& Reader() { return _reader; }
  SocketIoEvent ToEvent(SocketIoPacket p_packet);
  /// The handler that waits for this answer; empty when there is none.
  ReplyHandler TakeQuestion(const SocketIoPacket& p_answer);

  /// Says goodbye, and ends the connection when that has gone out.
  void Close();
  void Drop() { _socket->Drop(); }

 private:
  std::shared_ptr<WebSocket> _socket;
  NetworkThread::Mailbox _mailbox;
  SocketIoPacketReader _reader;
  std::map<std::uint64_t, ReplyHandler> _questions;
  std::uint64_t _nextQuestion = 0;
};

}  // namespace orlax
