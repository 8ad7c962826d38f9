#pragma once

#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace orlax {

/// A small HTTP server on a free port of this machine. It answers 404 where no answer is set.
///
///   HttpTestServer server;
///   server.Answer("/photo", {.headers = {{"ETag", "\"1\""}}, .body = "abc"});
///   server.Answer("/slow", {.delaySeconds = 0.2});
///   const auto call = Http::Send(server.Url("/photo"));
///   ASSERT_TRUE(AdvanceUntil([&] { return call.IsDone(); }));
class HttpTestServer {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;

  struct Request {
    std::string method;
    std::string path;  // with what follows a question mark
    Headers headers;
    std::string body;

    /// By name, any case; empty when it wasn't sent.
    std::string_view Header(std::string_view p_name) const;
  };

  struct Reply {
    int status = 200;
    Headers headers = {};
    std::string body = {};
    double delaySeconds = 0;                   // of real time, before the first byte
    double pauseSeconds = 0;                   // in the middle of the body
    std::optional<std::size_t> cutAfter = {};  // hangs up after so many bytes of the body
  };
  static constexpr double Never = 1e6;  // as a delay

  HttpTestServer();
  HttpTestServer(const HttpTestServer&) = delete;
  HttpTestServer& operator=(const HttpTestServer&) = delete;
  ~HttpTestServer();

  /// Takes the place of an earlier answer. Paths are compared without what follows a question mark.
  void Answer(const std::string& p_path, Reply p_reply);
  /// The function runs on threads of the server.
  void Answer(const std::string& p_path, std::function<Reply(const Request&)> p_reply);

  /// "http://127.0.0.1:<port><path>"
  std::string Url(std::string_view p_path) const;

  /// All requests so far, in order of arrival.
  std::vector<Request> Requests() const;
  /// The most that were being answered at the same time.
  int MostAtOnce() const;

 private:
  void Accept();
  void Serve(int p_socket);
  Reply FindReply(const Request& p_request);
  /// False when the server ends meanwhile.
  bool Wait(double p_seconds);

  int _listener;
  int _port = 0;
  mutable std::mutex _mutex;
  std::condition_variable _ending;
  bool _isEnding = false;
  std::map<std::string, std::function<Reply(const Request&)>, std::less<>> _replies;
  std::vector<Request> _requests;
  int _atOnce = 0;
  int _mostAtOnce = 0;
  std::vector<int> _sockets;
  std::vector<std::thread> _threads;  // the first accepts, each other one serves a connection
};

}  // namespace orlax
