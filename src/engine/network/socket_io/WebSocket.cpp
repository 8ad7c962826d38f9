/*
 * Carries WebSocket messages over Boost.Beast, for the client's side and the server's. One
 * coroutine per socket, Run, opens the connection, reads until it ends, and then reports closed
 * with the failure, or with an empty text. Writing goes by a queue with one write under way at a
 * time: Send adds to it and starts a write when it was empty, and a finished write starts the
 * next. Nothing here is locked, so calls belong on the network thread.
 */
#include "engine/network/socket_io/WebSocket.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>
#include <limits>

#include "engine/network/socket_io/ByteStream.h"
#include "engine/network/socket_io/NetworkThread.h"
#include "engine/network/socket_io/WebSocketAccept.h"

namespace orlax {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using beast::error_code;

class BeastWebSocket final : public WebSocket, public std::enable_shared_from_this<BeastWebSocket> {
 public:
  BeastWebSocket(ByteStream p_stream, std::size_t p_mostBytes, std::size_t p_mostUnsentBytes)
      : _stream(std::move(p_stream)), _mostUnsentBytes(p_mostUnsentBytes) {
    _stream.read_message_max(p_mostBytes);
    _stream.write_buffer_bytes(64 * 1024);
    _stream.auto_fragment(false);
    // Pings, pongs and close frames don't come out of the reading as messages, so they are
    // reported here.
    _stream.control_callback([this](beast::websocket::frame_type, beast::string_view) { Call(_events.heard); });
  }

  void StartAsClient(Target p_target, Events p_events) {
    _events = std::move(p_events);
    Start(OpenAsClient(std::move(p_target)));
  }
  void StartAsServer(HttpMessage p_request, Events p_events) {
    _events = std::move(p_events);
    Start(OpenAsServer(std::move(p_request)));
  }

  void SendText(std::string p_text) override { Send({std::move(p_text), Value()}); }
  void SendBytes(Value p_bytes) override { Send({std::string(), std::move(p_bytes)}); }

  void Ping() override {
    // Beast allows one ping at a time, so a second is left out until the first has been written.
    if (!_isOpen || _closing || std::exchange(_isPinging, true)) return;
    _stream.async_ping({}, [self = shared_from_this()](const error_code&) { self->_isPinging = false; });
  }

  void Close() override {
    // No handler is called from here on, not even closed. What waits is still sent, and the last
    // write then calls SendClose. Before the handshake is done there is nobody to say goodbye to,
    // so the line is cut.
    _events = {};
    _closing = true;
    if (!_isOpen) {
      Drop();
    } else if (_waiting.empty()) {
      SendClose();
    }
  }

  void Drop() override {
    _events = {};
    // Makes the pending read fail, which ends Run; closed isn't called, as the events are gone.
    _stream.next_layer().Close();
  }

 private:
  struct Message {
    std::string text;
    Value bytes;  // sent in place of the text when there are some

    std::size_t Size() const { return bytes.IsNull() ? text.size() : bytes.AsBytes().size(); }
  };

  /// Opens the connection and reads until it ends.
  void Start(asio::awaitable<void> p_open) {
    // Run holds a shared pointer, so the socket lives while it runs, even when its owner lets go.
    // p_open is lazy and starts when Run awaits it.
    asio::co_spawn(_stream.get_executor(), Run(shared_from_this(), std::move(p_open)), asio::detached);
  }

  static asio::awaitable<void> Run(std::shared_ptr<BeastWebSocket> p_self, asio::awaitable<void> p_open) {
    std::string failure;
    try {
      co_await std::move(p_open);
      p_self->_isOpen = true;
      Call(p_self->_events.opened);
      co_await p_self->ReadAll();
    } catch (const boost::system::system_error& error) {
      // An orderly close isn't a failure: closed then gets an empty text.
      if (error.code() != beast::websocket::error::closed) failure = error.code().message();
    } catch (const std::exception& error) {  // what was read isn't what it should be
      failure = error.what();
    }
    p_self->_isOpen = false;
    p_self->_stream.next_layer().Close();
    // The handlers are taken out first, so that closed comes once and nothing follows it.
    Call(std::exchange(p_self->_events, {}).closed, failure);
  }

  asio::awaitable<void> OpenAsClient(Target p_target) {
    StreamTarget place{p_target.host, p_target.port, p_target.encrypted, p_target.certificateFile};
    co_await _stream.next_layer().Connect(std::move(place));
    _stream.set_option(beast::websocket::stream_base::decorator([&](beast::websocket::request_type& p_request) {
      for (const auto& [name, value] : p_target.headers) p_request.set(name, value);
    }));
    // The port is left out when it is the usual one: localhost with 8080 gives localhost:8080,
    // with 443 and encryption just localhost.
    const bool isUsualPort = p_target.port == (p_target.encrypted ? "443" : "80");
    const std::string host = isUsualPort ? p_target.host : p_target.host + ":" + p_target.port;
    beast::websocket::response_type answer;
    try {
      co_await _stream.async_handshake(answer, host, p_target.path, asio::use_awaitable);
    } catch (const boost::system::system_error& error) {
      if (error.code() != beast::websocket::error::upgrade_declined) throw;
      throw std::runtime_error("the server answered with status " + std::to_string(answer.result_int()));
    }
  }

  asio::awaitable<void> OpenAsServer(HttpMessage p_request) {
    co_await _stream.async_accept(p_request, asio::use_awaitable);
  }

  asio::awaitable<void> ReadAll() {
    beast::flat_buffer buffer;
    for (;;) {
      // Reports the pieces as they come, so that a long message shows life before it is complete.
      // The outer loop is left by an exception, when the connection ends.
      do {
        co_await _stream.async_read_some(buffer, 0, asio::use_awaitable);
        Call(_events.heard);
      } while (!_stream.is_message_done());
      const auto* data = static_cast<const char*>(buffer.data().data());
      if (_stream.got_text()) {
        Call(_events.text, std::string(data, buffer.size()));
      } else {
        Call(_events.bytes, Value::ByteList(data, data + buffer.size()));
      }
      buffer.consume(buffer.size());
    }
  }

  /// Over a copy: a handler may close this socket, which drops its handlers.
  template <class... Args>
  static void Call(const std::function<void(Args...)>& p_event, std::type_identity_t<Args>... p_args) {
    const auto event = p_event;
    if (event) event(std::move(p_args)...);
  }

  void Send(Message p_message) {
    if (!_isOpen || _closing) return;
    // Counts what waits and what is being written. With a limit of 100 and 80 unsent, a message of
    // 30 bytes makes 110 and cuts the connection.
    _unsentBytes += p_message.Size();
    if (_unsentBytes > _mostUnsentBytes) {
      _stream.next_layer().Close();  // the reading side tells of it
      return;
    }
    _waiting.push_back(std::move(p_message));
    // More than one means that a write is under way, whose completion takes this message in its
    // turn.
    if (_waiting.size() == 1) WriteNext();
  }

  void WriteNext() {
    // The message stays in the queue until it is written, since the buffer points into it;
    // push_back on a deque leaves references to its elements valid.
    const Message& message = _waiting.front();
    const bool isText = message.bytes.IsNull();
    _stream.text(isText);
    const asio::const_buffer buffer = isText ? asio::buffer(message.text) : asio::buffer(message.bytes.AsBytes());
    _stream.async_write(buffer, [self = shared_from_this()](const error_code& p_error, std::size_t) {
      if (p_error) {  // the reading side tells of it
        self->_waiting.clear();
        return;
      }
      self->_unsentBytes -= self->_waiting.front().Size();
      self->_waiting.pop_front();
      if (!self->_waiting.empty()) {
        self->WriteNext();
      } else if (self->_closing) {
        self->SendClose();
      }
    });
  }

  void SendClose() {
    _stream.async_close(beast::websocket::close_code::normal,
                        [self = shared_from_this()](const error_code&) { self->_stream.next_layer().Close(); });
  }

  beast::websocket::stream<ByteStream, false> _stream;
  Events _events;
  std::deque<Message> _waiting;  // the first one is on its way
  std::size_t _unsentBytes = 0;
  std::size_t _mostUnsentBytes;
  bool _isOpen = false;
  bool _closing = false;
  bool _isPinging = false;
};

}  // namespace

std::shared_ptr<WebSocket> WebSocket::Open(NetworkThread& p_thread, Target p_target, Events p_events) {
  const auto socket = std::make_shared<BeastWebSocket>(ByteStream(p_thread.Context()), p_target.mostBytes,
                                                       std::numeric_limits<std::size_t>::max());
  socket->StartAsClient(std::move(p_target), std::move(p_events));
  return socket;
}

void AcceptWebSocket(ByteStream p_stream, HttpMessage p_request, std::size_t p_mostBytes, std::size_t p_mostUnsentBytes,
                     const std::function<WebSocket::Events(std::shared_ptr<WebSocket>)>& p_makeEvents) {
  const auto socket = std::make_shared<BeastWebSocket>(std::move(p_stream), p_mostBytes, p_mostUnsentBytes);
  // The events are made before the handshake starts, with the socket at hand. What is sent before
  // opened is dropped, since _isOpen is still false.
  socket->StartAsServer(std::move(p_request), p_makeEvents(socket));
}

}  // namespace orlax
