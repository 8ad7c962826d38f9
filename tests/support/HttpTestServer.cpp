/*
 * Serves HTTP over plain sockets, with one thread that accepts and one more for each connection. A
 * connection's thread takes a request, looks up its reply, waits out the delay and sends, until
 * either side ends it. Replies, records, sockets and the ending flag are shared under `_mutex`.
 * The destructor wakes whatever blocks, joins the threads, and only then closes the sockets.
 */
#include "support/HttpTestServer.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "engine/core/Text.h"

namespace orlax {

namespace {

// `send` may take only a part, hence the loop. MSG_NOSIGNAL turns a connection that the client has
// closed into a plain failure; otherwise SIGPIPE could end the whole test program.
bool SendAll(int p_socket, std::string_view p_data) {
  while (!p_data.empty()) {
    const ssize_t sent = send(p_socket, p_data.data(), p_data.size(), MSG_NOSIGNAL);
    if (sent <= 0) return false;
    p_data.remove_prefix(static_cast<std::size_t>(sent));
  }
  return true;
}

/// Receives until the buffer holds so many bytes.
bool Receive(int p_socket, std::string& p_buffer, std::size_t p_size) {
  char data[16384];
  while (p_buffer.size() < p_size) {
    const ssize_t received = recv(p_socket, data, sizeof data, 0);
    if (received <= 0) return false;
    p_buffer.append(data, static_cast<std::size_t>(received));
  }
  return true;
}

/// Takes the next request from a connection; nothing once the other side has hung up.
std::optional<HttpTestServer::Request> ReceiveRequest(int p_socket, std::string& p_buffer) {
  std::size_t end = std::string::npos;
  while ((end = p_buffer.find("\r\n\r\n")) == std::string::npos) {
    // One byte more than it holds makes it receive at least once. What comes beyond this request
    // stays in the buffer for the next one.
    if (!Receive(p_socket, p_buffer, p_buffer.size() + 1)) return std::nullopt;
  }
  HttpTestServer::Request request;
  // Keeps the line break of the last header, so that the loop below finds an end for every line.
  const std::string head = p_buffer.substr(0, end + 2);
  p_buffer.erase(0, end + 4);
  std::size_t start = head.find("\r\n") + 2;
  request.method = head.substr(0, head.find(' '));
  // What stands between the first two blanks: in "GET /photo?a=1 HTTP/1.1", 10 characters from
  // position 4.
  request.path =
      head.substr(request.method.size() + 1, head.find(' ', request.method.size() + 1) - request.method.size() - 1);
  while (start < head.size()) {
    const std::size_t lineEnd = head.find("\r\n", start);
    const std::string_view line = std::string_view(head).substr(start, lineEnd - start);
    const std::size_t colon = line.find(':');
    request.headers.emplace_back(line.substr(0, colon), Trimmed(line.substr(colon + 1)));
    start = lineEnd + 2;
  }
  // Only this header announces a body; without it the body stays empty.
  if (const std::string length(request.Header("Content-Length")); !length.empty()) {
    const std::size_t size = std::stoul(length);
    if (!Receive(p_socket, p_buffer, size)) return std::nullopt;
    request.body = p_buffer.substr(0, size);
    p_buffer.erase(0, size);
  }
  return request;
}

}  // namespace

std::string_view HttpTestServer::Request::Header(std::string_view p_name) const {
  const auto found =
      std::ranges::find_if(headers, [&](const auto& p_header) { return EqualInAnyCase(p_header.first, p_name); });
  return found == headers.end() ? std::string_view() : found->second;
}

HttpTestServer::HttpTestServer() : _listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* const general = reinterpret_cast<sockaddr*>(&address);
  // The port is left at 0, so the system picks a free one, and `getsockname` tells which.
  if (bind(_listener, general, size) != 0 || listen(_listener, 128) != 0 ||
      getsockname(_listener, general, &size) != 0) {
    throw std::runtime_error("the test server gets no port");
  }
  _port = ntohs(address.sin_port);
  // Started last, when the port is known and the other members are ready.
  _threads.emplace_back([this] { Accept(); });
}

HttpTestServer::~HttpTestServer() {
  {
    // Set under the lock, so that a thread in `Wait()` can't miss it between its check and its
    // sleep. The shutdown wakes those that are blocked in sending or receiving.
    const std::scoped_lock lock(_mutex);
    _isEnding = true;
    for (const int socket : _sockets) shutdown(socket, SHUT_RDWR);
  }
  _ending.notify_all();
  // Makes the blocked `accept4` fail, which ends the first thread.
  shutdown(_listener, SHUT_RDWR);
  _threads.front().join();  // from here on, no thread is added
  for (std::size_t i = 1; i < _threads.size(); ++i) _threads[i].join();
  // Closed only after the joins: a number closed earlier could be given to another file while a
  // thread still uses it.
  for (const int socket : _sockets) close(socket);
  close(_listener);
}

void HttpTestServer::Answer(const std::string& p_path, Reply p_reply) {
  Answer(p_path, [reply = std::move(p_reply)](const Request&) { return reply; });
}

void HttpTestServer::Answer(const std::string& p_path, std::function<Reply(const Request&)> p_reply) {
  const std::scoped_lock lock(_mutex);
  _replies[p_path] = std::move(p_reply);
}

std::string HttpTestServer::Url(std::string_view p_path) const {
  return "http://127.0.0.1:" + std::to_string(_port) + std::string(p_path);
}

std::vector<HttpTestServer::Request> HttpTestServer::Requests() const {
  const std::scoped_lock lock(_mutex);
  return _requests;
}

int HttpTestServer::MostAtOnce() const {
  const std::scoped_lock lock(_mutex);
  return _mostAtOnce;
}

void HttpTestServer::Accept() {
  while (true) {
    const int socket = accept4(_listener, nullptr, nullptr, SOCK_CLOEXEC);
    if (socket < 0) return;
    const int atOnce = 1;  // small answers mustn't wait for more to send
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
    const std::scoped_lock lock(_mutex);
    // Listed even when the server is ending, so that the destructor closes it, but then it gets no
    // thread.
    _sockets.push_back(socket);
    if (_isEnding) return;
    _threads.emplace_back([this, socket] { Serve(socket); });
  }
}

void HttpTestServer::Serve(int p_socket) {
  std::string buffer;
  while (const std::optional<Request> request = ReceiveRequest(p_socket, buffer)) {
    const Reply reply = FindReply(*request);
    const bool goesOn = Wait(reply.delaySeconds);
    {
      const std::scoped_lock lock(_mutex);
      // Counted up in `FindReply()` and down before anything is sent. A client that sends its next
      // request on getting the answer therefore doesn't count as two at once.
      --_atOnce;
    }
    if (!goesOn) return;
    std::string answer = "HTTP/1.1 " + std::to_string(reply.status) + " Answer\r\n";
    for (const auto& [name, value] : reply.headers) answer += name + ": " + value + "\r\n";
    if (reply.status != 304) answer += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
    answer += "\r\n";
    std::string_view body = reply.body;
    // The length above still tells the size of the full body.
    if (request->method == "HEAD") body = {};
    // The announced length isn't shortened: with "abcdef" and a cut after 4, the client is
    // promised 6 bytes, gets "abcd", and then the connection ends.
    body = body.substr(0, reply.cutAfter.value_or(body.size()));
    // The head goes out with the first half, rounded down: 3 bytes of 7, then the other 4 after
    // the pause.
    if (reply.pauseSeconds > 0) {
      answer += body.substr(0, body.size() / 2);
      body.remove_prefix(body.size() / 2);
      if (!SendAll(p_socket, answer) || !Wait(reply.pauseSeconds)) break;
      answer.clear();
    }
    answer += body;
    if (!SendAll(p_socket, answer) || reply.cutAfter) break;
  }
  // Not closed here, since the socket is still in `_sockets` and the destructor closes it.
  shutdown(p_socket, SHUT_RDWR);
}

HttpTestServer::Reply HttpTestServer::FindReply(const Request& p_request) {
  std::function<Reply(const Request&)> reply;
  {
    const std::scoped_lock lock(_mutex);
    _requests.push_back(p_request);
    // Requests that end in a 404 count too, as `Serve()` counts every one down again.
    _mostAtOnce = std::max(_mostAtOnce, ++_atOnce);
    const auto found = _replies.find(std::string_view(p_request.path).substr(0, p_request.path.find('?')));
    if (found == _replies.end()) return {.status = 404, .body = "nothing here"};
    reply = found->second;
  }
  // Called on a copy and without the lock, so a slow function holds up nobody else, and it may
  // itself call `Requests()` or `Answer()`.
  return reply(p_request);
}

bool HttpTestServer::Wait(double p_seconds) {
  std::unique_lock lock(_mutex);
  // `wait_for` gives the flag's value, so a delay of 0 returns at once, and `Never` lasts until
  // the server ends.
  return !_ending.wait_for(lock, std::chrono::duration<double>(p_seconds), [this] { return _isEnding; });
}

}  // namespace orlax
