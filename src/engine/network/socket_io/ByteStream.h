#pragma once

// Only for the few sources that speak to Asio.

#include <array>
#include <boost/asio/async_result.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/beast/core/role.hpp>
#include <boost/system/error_code.hpp>
#include <cstddef>
#include <memory>
#include <string>
#include <utility>

namespace orlax {

/// What happens after a read or a write, whatever the type of its handler.
class StreamCompletion {
 public:
  template <class Handler>
  explicit StreamCompletion(Handler p_handler) : _body(std::make_unique<Body<Handler>>(std::move(p_handler))) {}

  void operator()(const boost::system::error_code& p_error, std::size_t p_count) {
    const auto body = std::move(_body);
    body->Call(p_error, p_count);
  }

 private:
  struct Base {
    virtual ~Base() = default;
    virtual void Call(const boost::system::error_code& p_error, std::size_t p_count) = 0;
  };
  template <class Handler>
  struct Body final : Base {
    explicit Body(Handler p_handler) : handler(std::move(p_handler)) {}
    void Call(const boost::system::error_code& p_error, std::size_t p_count) override {
      std::move(handler)(p_error, p_count);
    }
    Handler handler;
  };
  std::unique_ptr<Base> _body;
};

struct StreamTarget {
  std::string host;
  std::string port;
  bool encrypted = false;
  std::string certificateFile;  // roots to trust in place of the system's
};

/// A TCP connection, plain or with TLS. One type for both, so that the code for HTTP and WebSocket is compiled once.
class ByteStream {
 public:
  struct Sockets;
  using executor_type = boost::asio::io_context::executor_type;

  explicit ByteStream(boost::asio::io_context& p_context);
  explicit ByteStream(std::unique_ptr<Sockets> p_sockets);
  ByteStream(ByteStream&&) noexcept;
  ByteStream& operator=(ByteStream&&) noexcept;
  ~ByteStream();

  executor_type get_executor() const noexcept;

  /// Raises a system error when it fails, or when `Close` was called meanwhile. With TLS, the other side has to prove
  /// that it is the host.
  boost::asio::awaitable<void> Connect(StreamTarget p_target);

  template <class Buffers, class Token>
  auto async_read_some(const Buffers& p_buffers, Token&& p_token) {
    return boost::asio::async_initiate<Token, void(boost::system::error_code, std::size_t)>(
        [this](auto p_handler, boost::asio::mutable_buffer p_buffer) {
          Read(p_buffer, StreamCompletion(std::move(p_handler)));
        },
        p_token, FirstOf<boost::asio::mutable_buffer>(p_buffers));
  }

  template <class Buffers, class Token>
  auto async_write_some(const Buffers& p_buffers, Token&& p_token) {
    return boost::asio::async_initiate<Token, void(boost::system::error_code, std::size_t)>(
        [this](auto p_handler, const WriteBuffers& p_some) { Write(p_some, StreamCompletion(std::move(p_handler))); },
        p_token, SomeOf(p_buffers));
  }

  /// Ends the connection at once; what waits on it fails.
  void Close();

 private:
  /// Enough for a header and a body; what is beyond goes with the next write.
  using WriteBuffers = std::array<boost::asio::const_buffer, 4>;

  template <class Buffer, class Buffers>
  static Buffer FirstOf(const Buffers& p_buffers) {
    const auto end = boost::asio::buffer_sequence_end(p_buffers);
    for (auto place = boost::asio::buffer_sequence_begin(p_buffers); place != end; ++place) {
      const Buffer buffer(*place);
      if (buffer.size() > 0) return buffer;
    }
    return Buffer();
  }
  template <class Buffers>
  static WriteBuffers SomeOf(const Buffers& p_buffers) {
    WriteBuffers some;
    std::size_t count = 0;
    const auto end = boost::asio::buffer_sequence_end(p_buffers);
    for (auto place = boost::asio::buffer_sequence_begin(p_buffers); place != end && count < some.size(); ++place) {
      const boost::asio::const_buffer buffer(*place);
      if (buffer.size() > 0) some[count++] = buffer;
    }
    return some;
  }

  void Read(boost::asio::mutable_buffer p_buffer, StreamCompletion p_completion);
  void Write(const WriteBuffers& p_buffers, StreamCompletion p_completion);

  std::unique_ptr<Sockets> _sockets;
};

// How Beast ends a stream, at once and after the closing messages of a WebSocket.

void beast_close_socket(ByteStream& p_stream);
void teardown(boost::beast::role_type, ByteStream& p_stream, boost::system::error_code& p_error);
template <class Handler>
void async_teardown(boost::beast::role_type, ByteStream& p_stream, Handler&& p_handler) {
  p_stream.Close();
  boost::asio::post(p_stream.get_executor(),
                    [handler = std::forward<Handler>(p_handler)]() mutable { handler(boost::system::error_code()); });
}

}  // namespace orlax
