#pragma once

// Only for the few sources that speak to Asio.

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <optional>
#include <utility>

#include "engine/network/socket_io/ByteStream.h"

namespace orlax {

struct ByteStream::Sockets {
  using Tcp = boost::asio::basic_stream_socket<boost::asio::ip::tcp, executor_type>;

  explicit Sockets(Tcp p_tcp) : executor(p_tcp.get_executor()), tcp(std::move(p_tcp)) {}

  executor_type executor;
  Tcp tcp;
  std::optional<boost::asio::ssl::stream<Tcp&>> tls;
  bool closed = false;
};

}  // namespace orlax
