/*
 * Turns packets into messages of a WebSocket, and pairs answers with the questions they belong to.
 * Emit files a reply handler under the next number before it sends, and TakeQuestion gives that
 * handler away once, when an answer brings the number back. Table and counter have no lock, so
 * calls belong on the network thread.
 */
#include "engine/network/socket_io/SocketIoLink.h"

namespace orlax {

void SocketIoLink::Send(const SocketIoPacket& p_packet) {
  SocketIoFrames frames = WriteSocketIoPacket(p_packet);
  _socket->SendText("4" + frames.text);
  for (Value& attachment : frames.attachments) _socket->SendBytes(std::move(attachment));
}

void SocketIoLink::Emit(std::string p_name, Value p_argument, ReplyHandler p_onReply) {
  SocketIoPacket packet{.data = Value::List({std::move(p_name), std::move(p_argument)})};
  if (p_onReply) {
    packet.id = _nextQuestion++;
    _questions.emplace(*packet.id, std::move(p_onReply));
  }
  Send(packet);
}

SocketIoEvent SocketIoLink::ToEvent(SocketIoPacket p_packet) {
  SocketIoEvent event;
  const auto& items = p_packet.data.Items();
  if (!items.empty() && items[0].IsText()) event.name = items[0].AsText();
  if (items.size() > 1) event.arguments.assign(items.begin() + 1, items.end());
  if (p_packet.id) {
    // A reply may come from another thread, so it goes through the mailbox. The weak pointer lets
    // the link end while a reply is still held; the answer is then dropped.
    event.reply = [mailbox = _mailbox, watch = weak_from_this(), id = *p_packet.id](Value p_answer) {
      mailbox.Post([watch, id, answer = std::move(p_answer)] {
        const auto link = watch.lock();
        if (link) link->Send({.type = SocketIoPacket::Answer, .id = id, .data = Value::List({answer})});
      });
    };
  }
  return event;
}

SocketIoLink::ReplyHandler SocketIoLink::TakeQuestion(const SocketIoPacket& p_answer) {
  const auto found = p_answer.id ? _questions.find(*p_answer.id) : _questions.end();
  if (found == _questions.end()) return nullptr;
  ReplyHandler handler = std::move(found->second);
  _questions.erase(found);
  return handler;
}

void SocketIoLink::Close() {
  Send({.type = SocketIoPacket::Disconnect});
  _socket->Close();
}

}  // namespace orlax
