/*
 * Opens TCP connections, with TLS when asked, and moves bytes over them through one stream type
 * that Asio and Beast can use. Connect resolves the host, tries its addresses in turn, sets the
 * socket options and, if encrypted, does the handshake. Reads and writes then go through the TLS
 * layer once it exists, else over the bare socket, where a shared slow line may hold writes back.
 * Close can come while Connect is suspended, so it leaves a flag that Connect looks at after
 * resolving and after each attempt.
 */
#include "engine/network/socket_io/ByteStream.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <optional>

#include "engine/network/socket_io/ByteStreamSockets.h"

namespace orlax {

namespace asio = boost::asio;
using asio::ip::tcp;

namespace {

/// When the network changes, nobody tells the connections that went over the old one. So the other side's system is
/// asked for a sign after some silence, and has to confirm what was sent. On a slow line that takes seconds, too.
void NoticeLoss(tcp::socket::native_handle_type p_socket) {
  constexpr int yes = 1, silence = 3, pause = 2;  // seconds
  constexpr unsigned longest = 10'000;            // milliseconds without a confirmation
  setsockopt(p_socket, SOL_SOCKET, SO_KEEPALIVE, &yes, sizeof(yes));
  setsockopt(p_socket, IPPROTO_TCP, TCP_KEEPIDLE, &silence, sizeof(silence));
  // No count of probes is set: with TCP_USER_TIMEOUT, the time without a confirmation decides when
  // the connection is given up.
  setsockopt(p_socket, IPPROTO_TCP, TCP_KEEPINTVL, &pause, sizeof(pause));
  setsockopt(p_socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &longest, sizeof(longest));
}

/// One place after the other, until one answers. Without a network that takes minutes if the system decides, and an
/// attempt that began on the network before never gets an answer.
asio::awaitable<void> ConnectToAny(ByteStream::Sockets& p_sockets, tcp::resolver::results_type p_places) {
  // The first packet goes out at 0, 1 and 3 seconds, and the last wait is 4 seconds: 1 + 2 + 4 =
  // 7.
  constexpr int repetitions = 2;  // of the first packet: gives up after 7 seconds
  // Stays as the result when the list of places is empty.
  boost::system::error_code error = asio::error::host_not_found;
  for (const auto& place : p_places) {
    // Each attempt needs a fresh socket, since the next place may be of the other address family.
    p_sockets.tcp.close(error);
    p_sockets.tcp.open(place.endpoint().protocol());
    setsockopt(p_sockets.tcp.native_handle(), IPPROTO_TCP, TCP_SYNCNT, &repetitions, sizeof(repetitions));
    co_await p_sockets.tcp.async_connect(place.endpoint(), asio::redirect_error(asio::use_awaitable, error));
    // Without this, a Close during the attempt would look like a place that failed, and the loop
    // would open a socket again for the next one.
    if (p_sockets.closed) error = asio::error::operation_aborted;
    if (!error || p_sockets.closed) break;
  }
  if (error) throw boost::system::system_error(error);
}

}  // namespace

ByteStream::ByteStream(asio::io_context& p_context)
    : _sockets(std::make_unique<Sockets>(Sockets::Tcp(p_context.get_executor()))) {}
ByteStream::ByteStream(std::unique_ptr<Sockets> p_sockets) : _sockets(std::move(p_sockets)) {}
ByteStream::ByteStream(ByteStream&&) noexcept = default;
ByteStream& ByteStream::operator=(ByteStream&&) noexcept = default;
ByteStream::~ByteStream() = default;

ByteStream::executor_type ByteStream::get_executor() const noexcept {
  return _sockets->executor;
}

asio::awaitable<void> ByteStream::Connect(StreamTarget p_target) {
  tcp::resolver resolver(get_executor());
  const auto places = co_await resolver.async_resolve(p_target.host, p_target.port, asio::use_awaitable);
  // There is no open socket yet while the name is resolved, so the flag is the only trace of a
  // Close in that time.
  if (_sockets->closed) throw boost::system::system_error(asio::error::operation_aborted);
  co_await ConnectToAny(*_sockets, places);
  _sockets->tcp.set_option(tcp::no_delay(true));
  NoticeLoss(_sockets->tcp.native_handle());
  if (!p_target.encrypted) co_return;

  asio::ssl::context context(asio::ssl::context::tls_client);
  if (p_target.certificateFile.empty()) {
    context.set_default_verify_paths();
  } else {
    context.load_verify_file(p_target.certificateFile);
  }
  context.set_verify_mode(asio::ssl::verify_peer);
  // The TLS layer refers to the socket beside it and doesn't own it. From here on, Read and Write
  // choose it.
  auto& tls = _sockets->tls.emplace(_sockets->tcp, context);
  tls.set_verify_callback(asio::ssl::host_name_verification(p_target.host));
  // Tells the server which host is meant, so that one with several names can choose the fitting
  // certificate before the handshake ends.
  SSL_set_tlsext_host_name(tls.native_handle(), p_target.host.c_str());
  co_await tls.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
}

void ByteStream::Read(asio::mutable_buffer p_buffer, StreamCompletion p_completion) {
  if (_sockets->tls) {
    _sockets->tls->async_read_some(p_buffer, std::move(p_completion));
  } else {
    _sockets->tcp.async_read_some(p_buffer, std::move(p_completion));
  }
}

void ByteStream::Write(const WriteBuffers& p_buffers, StreamCompletion p_completion) {
  if (_sockets->tls) {
    _sockets->tls->async_write_some(p_buffers, std::move(p_completion));
  } else if (_sockets->line) {
    // Cuts the buffers to one packet in all: of 10 and 2000 bytes, 10 and 1390 go now. The
    // completion reports what was written, and the caller comes back for the rest.
    WriteBuffers packet;
    std::size_t size = 0;
    for (std::size_t i = 0; i < packet.size(); ++i) {
      packet[i] = asio::buffer(p_buffers[i], SlowLine::Packet - size);
      size += packet[i].size();
    }
    // Send books the place in line at once, so a later writer on the same line gets a later time
    // even though nothing has been written yet.
    _sockets->turn.expires_at(_sockets->line->Send(size));
    _sockets->turn.async_wait([sockets = _sockets.get(), packet, completion = std::move(p_completion)](
                                  const boost::system::error_code& p_cancelled) mutable {
      if (p_cancelled) {
        completion(p_cancelled, 0);
      } else {
        sockets->tcp.async_write_some(packet, std::move(completion));
      }
    });
  } else {
    _sockets->tcp.async_write_some(p_buffers, std::move(p_completion));
  }
}

void ByteStream::Close() {
  // Before the socket is closed, so that a suspended Connect finds it set when it resumes.
  _sockets->closed = true;
  boost::system::error_code ignored;
  _sockets->tcp.shutdown(tcp::socket::shutdown_both, ignored);
  _sockets->tcp.close(ignored);
}

void teardown(boost::beast::role_type, ByteStream& p_stream, boost::system::error_code& p_error) {
  p_stream.Close();
  p_error = {};
}
void beast_close_socket(ByteStream& p_stream) {
  p_stream.Close();
}

}  // namespace orlax
