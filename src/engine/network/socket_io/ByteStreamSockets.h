#pragma once

// Only for the few sources that speak to Asio.

#include <algorithm>
#include <boost/asio/basic_waitable_timer.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <chrono>
#include <cstddef>
#include <memory>
#include <optional>
#include <utility>

#include "engine/network/socket_io/ByteStream.h"

namespace orlax {

/// What several connections share to send on, as those of a phone behind a slow network do. They take turns, a packet
/// each, so that something comes steadily on all of them.
class SlowLine {
 public:
  using Clock = std::chrono::steady_clock;
  static constexpr std::size_t Packet = 1400;  // bytes, at most

  explicit SlowLine(double p_bytesPerSecond) : _bytesPerSecond(p_bytesPerSecond) {}

  /// When a packet has gone out, after all before it.
  Clock::time_point Send(std::size_t p_bytes) {
    constexpr std::chrono::milliseconds latest(20);  // a busy machine wakes nobody in time: they catch up
    const std::chrono::duration<double> duration(static_cast<double>(p_bytes) / _bytesPerSecond);
    _isFreeAt = std::max(_isFreeAt, Clock::now() - latest) + std::chrono::duration_cast<Clock::duration>(duration);
    return _isFreeAt;
  }

 private:
  double _bytesPerSecond;
  Clock::time_point _isFreeAt;
};

struct ByteStream::Sockets {
  using Tcp = boost::asio::basic_stream_socket<boost::asio::ip::tcp, executor_type>;

  using Timer =
      boost::asio::basic_waitable_timer<SlowLine::Clock, boost::asio::wait_traits<SlowLine::Clock>, executor_type>;

  explicit Sockets(Tcp p_tcp, std::shared_ptr<SlowLine> p_line = nullptr)
      : executor(p_tcp.get_executor()), tcp(std::move(p_tcp)), line(std::move(p_line)), turn(executor) {}

  executor_type executor;
  Tcp tcp;
  std::optional<boost::asio::ssl::stream<Tcp&>> tls;
  bool closed = false;
  std::shared_ptr<SlowLine> line;  // none for one as fast as the network; not with TLS
  Timer turn;
};

}  // namespace orlax
