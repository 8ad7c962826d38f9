/*
 * Accepts connections on a port of the loopback address and speaks HTTP on them, passing ordinary
 * requests to one handler and WebSocket upgrades to another. One coroutine accepts and starts a
 * second for each connection, which reads requests one after the other until the connection ends
 * or becomes a WebSocket. The request handler may answer from another thread or later: its answer
 * is posted to the network thread, where it wakes the waiting coroutine by cancelling a timer. The
 * coroutines share a State with the acceptor, the handlers and the optional slow line, and keep it
 * alive.
 */
#include "engine/network/socket_io/HttpListener.h"

#include <boost/asio/basic_socket_acceptor.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/write.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <chrono>
#include <cmath>
#include <optional>

#include "engine/core/Error.h"
#include "engine/network/socket_io/ByteStreamSockets.h"
#include "engine/network/socket_io/NetworkThread.h"
#include "engine/network/socket_io/WebSocketAccept.h"

namespace orlax {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;

struct HttpListener::State {
  using Executor = ByteStream::executor_type;
  using Timer =
      asio::basic_waitable_timer<std::chrono::steady_clock, asio::wait_traits<std::chrono::steady_clock>, Executor>;

  /// An answer on its way from another thread, or from a later moment.
  struct PendingAnswer {
    // Set to a time that never comes: the timer serves as a signal, and cancelling it is what
    // wakes the waiter.
    explicit PendingAnswer(const Executor& p_executor) : arrived(p_executor, Timer::time_point::max()) {}
    Timer arrived;  // cancelled by the arrival
    std::optional<HttpServerAnswer> answer;
  };

  /// Ends a connection that is still at the same thing when the time is up, so that silent ones shut out nobody.
  class Deadline {
   public:
    // The shared pointer is a sign of life. Once the Deadline is gone, the weak one in the
    // callback finds nothing, even if the timer had run out already and its callback was only
    // waiting to be called.
    Deadline(ByteStream& p_stream, double p_seconds)
        : _stream(std::make_shared<ByteStream*>(&p_stream)), _timer(p_stream.get_executor()) {
      _timer.expires_after(std::chrono::milliseconds(std::llround(p_seconds * 1000)));
      _timer.async_wait([watch = std::weak_ptr(_stream)](const boost::system::error_code& p_cancelled) {
        const auto stream = watch.lock();
        if (stream && !p_cancelled) (*stream)->Close();
      });
    }

   private:
    std::shared_ptr<ByteStream*> _stream;
    Timer _timer;
  };

  State(NetworkThread& p_thread, Handlers p_handlers)
      : thread(p_thread), handlers(std::move(p_handlers)), acceptor(p_thread.Context().get_executor()) {
    // One line for all accepted connections, so they share the rate; without a positive rate there
    // is none, and writes aren't held back.
    if (handlers.bytesPerSecond > 0) line = std::make_shared<SlowLine>(handlers.bytesPerSecond);
  }

  static asio::awaitable<void> Accept(std::shared_ptr<State> p_self) {
    for (;;) {
      ByteStream::Sockets::Tcp socket(p_self->acceptor.get_executor());
      boost::system::error_code error;
      co_await p_self->acceptor.async_accept(socket, asio::redirect_error(asio::use_awaitable, error));
      if (error == asio::error::operation_aborted) co_return;
      if (error) {  // that client has gone already, or there are too many: then the next attempt fails as well
        Timer pause(p_self->acceptor.get_executor());
        pause.expires_after(std::chrono::milliseconds(20));
        co_await pause.async_wait(asio::redirect_error(asio::use_awaitable, error));
        continue;
      }
      socket.set_option(tcp::no_delay(true), error);
      // Detached, so that the next client is accepted while this one is served.
      asio::co_spawn(p_self->acceptor.get_executor(),
                     Serve(p_self, ByteStream(std::make_unique<ByteStream::Sockets>(std::move(socket), p_self->line))),
                     asio::detached);
    }
  }

  // The catch at the end covers the whole body: a failed read or write, a request over the size
  // limit and a connection closed by its Deadline all end here without a word.
  static asio::awaitable<void> Serve(std::shared_ptr<State> p_self, ByteStream p_stream) try {
    // Outlives the single request: a read may bring the first bytes of the next one, which have to
    // be there for the next parser.
    beast::flat_buffer buffer;
    for (bool goesOn = true; goesOn;) {
      http::request_parser<http::string_body> parser;
      parser.body_limit(p_self->handlers.mostBytes);
      {
        // Also limits how long a kept connection may stay idle, because the wait for the next
        // request happens in this read.
        const Deadline deadline(p_stream, p_self->handlers.requestTime);
        co_await http::async_read(p_stream, buffer, parser, asio::use_awaitable);
      }
      HttpMessage message = parser.release();
      // Only pages of the web tell where they come from. Any that is open in a browser could get in here.
      if (message.find(http::field::origin) != message.end()) {
        http::response<http::empty_body> refusal(http::status::forbidden, message.version());
        refusal.prepare_payload();
        co_await http::async_write(p_stream, refusal, asio::use_awaitable);
        break;
      }
      const HttpServerRequest request = Read(message);
      // "/a?b=1" gives "/a"; without a question mark, find returns npos and the whole target is
      // taken.
      const std::string path = request.target.substr(0, request.target.find('?'));
      // An upgrade for another path goes on below as an ordinary request.
      if (beast::websocket::is_upgrade(message) && path == p_self->handlers.webSocketPath) {
        AcceptWebSocket(std::move(p_stream), std::move(message), p_self->handlers.mostBytes,
                        p_self->handlers.mostUnsentBytes, [&](std::shared_ptr<WebSocket> p_socket) {
                          return p_self->handlers.webSocket(std::move(p_socket), request);
                        });
        // The stream has been handed over, so this must not reach the Close at the end.
        co_return;
      }

      // No Deadline runs here: the handler may take longer than requestTime, which counts for the
      // read and the write separately.
      const HttpServerAnswer answer = co_await WaitFor(p_self->Ask(request));
      // The handler wants the connection to break: it is closed without a response.
      if (answer.cut) break;
      http::response<http::string_body> response(static_cast<http::status>(answer.status), message.version());
      for (const auto& [name, value] : answer.headers) response.insert(name, value);
      response.keep_alive(message.keep_alive());
      if (message.method() == http::verb::head) {
        // An answer to HEAD names the length that the body would have, but must not carry the body
        // itself.
        response.content_length(answer.body.size());
      } else {
        response.body() = answer.body;
        response.prepare_payload();
      }
      const Deadline deadline(p_stream, p_self->handlers.requestTime);
      co_await http::async_write(p_stream, response, asio::use_awaitable);
      goesOn = response.keep_alive();
    }
    p_stream.Close();
  } catch (const boost::system::system_error&) {  // the client hung up
  }

  static HttpServerRequest Read(const HttpMessage& p_message) {
    HttpServerRequest request{std::string(p_message.method_string()), std::string(p_message.target()), {}, {}};
    for (const auto& field : p_message) {
      request.headers.emplace_back(std::string(field.name_string()), std::string(field.value()));
    }
    request.body = p_message.body();
    return request;
  }

  std::shared_ptr<PendingAnswer> Ask(const HttpServerRequest& p_request) {
    // Only the waiting coroutine keeps it. When that is gone, a late answer finds the weak pointer
    // empty and is ignored.
    const auto pending = std::make_shared<PendingAnswer>(acceptor.get_executor());
    // Runs once: by whoever answers, else when the last copy of the function is dropped.
    const auto arrive = [mailbox = thread.GetMailbox(), watch = std::weak_ptr(pending)](HttpServerAnswer p_answer) {
      // Through the mailbox, because the answer and its timer are only touched on the network
      // thread, while the handler may answer from any other.
      mailbox.Post([watch, answer = std::move(p_answer)] {
        const auto state = watch.lock();
        // After a proper answer, dropping the function still posts its 500; the first to arrive
        // counts.
        if (!state || state->answer) return;
        state->answer = answer;
        state->arrived.cancel();
      });
    };
    // A shared pointer calls its deleter even when it holds null. So a handler that drops every
    // copy of the function without answering leaves the client a 500 in place of an endless wait.
    const std::shared_ptr<void> whenDropped(nullptr, [arrive](void*) { arrive({.status = 500}); });
    handlers.request(p_request, [arrive, whenDropped](HttpServerAnswer p_answer) { arrive(std::move(p_answer)); });
    return pending;
  }

  static asio::awaitable<HttpServerAnswer> WaitFor(std::shared_ptr<PendingAnswer> p_pending) {
    boost::system::error_code cancelled;
    // Looked at before waiting, because a cancel that came before the wait would wake nobody.
    while (!p_pending->answer) {
      co_await p_pending->arrived.async_wait(asio::redirect_error(asio::use_awaitable, cancelled));
    }
    if (p_pending->answer->delay > 0) {
      // The same timer now measures the delay: 0.25 becomes 250 milliseconds. A second arrival
      // can't cut it short, as it returns before the cancel.
      p_pending->arrived.expires_after(std::chrono::milliseconds(std::llround(p_pending->answer->delay * 1000)));
      co_await p_pending->arrived.async_wait(asio::redirect_error(asio::use_awaitable, cancelled));
    }
    co_return std::move(*p_pending->answer);
  }

  // Not owned: the thread has to outlive this State.
  NetworkThread& thread;
  Handlers handlers;
  asio::basic_socket_acceptor<tcp, Executor> acceptor;
  std::shared_ptr<SlowLine> line;
};

HttpListener::HttpListener(NetworkThread& p_thread, int p_port, Handlers p_handlers)
    : _state(std::make_shared<State>(p_thread, std::move(p_handlers))) {
  try {
    // Only programs on this machine can connect.
    const tcp::endpoint place(asio::ip::address_v4::loopback(), static_cast<unsigned short>(p_port));
    _state->acceptor.open(place.protocol());
    // Lets the port be bound again while old connections to it are still in TIME_WAIT.
    _state->acceptor.set_option(asio::socket_base::reuse_address(true));
    _state->acceptor.bind(place);
    _state->acceptor.listen();
  } catch (const boost::system::system_error& error) {
    throw Error("can't listen on port " + std::to_string(p_port) + ": " + error.code().message());
  }
  // Started last, so that a port that can't be had raises the error before any coroutine holds the
  // State.
  asio::co_spawn(_state->acceptor.get_executor(), State::Accept(_state), asio::detached);
}

HttpListener::~HttpListener() = default;

int HttpListener::Port() const {
  // Asks the socket, since for port 0 the system chooses a free one.
  return _state->acceptor.local_endpoint().port();
}

}  // namespace orlax
