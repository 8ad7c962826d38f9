/*
 * Measures what the sample service costs: the cores it keeps busy while 100 clients follow a live
 * match, and the time to make a match, to open a live one from a new service and to cut chunks.
 * For the first figure the service runs in a forked child, so that its processor time can be told
 * apart from that of the clients, which stay in this process. The child sends its addresses and
 * start time through a pipe, then idles until it is killed. Too few messages or bytes abort the
 * run, so that a low figure can't come from a service that had little to do.
 */
#include <arpa/inet.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <memory>
#include <sstream>
#include <thread>
#include <vector>

#include "Figures.h"
#include "engine/network/socket_io/SocketIoClient.h"
#include "sample_match/SampleService.h"
#include "sample_match/TrackingFiles.h"

using namespace orlax;
using namespace std::chrono_literals;

namespace {

constexpr int Clients = 100;
constexpr auto Watched = 15s;

// Wall-clock milliseconds, not steady ones, because they are compared with a match's start time,
// which may come from another process.
std::int64_t Now() {
  return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
      .count();
}

/// The length of the answer, 0 without one.
std::size_t Download(int p_port, const std::string& p_path) {
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<std::uint16_t>(p_port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  std::size_t length = 0;
  // "Connection: close" matters: the server then ends the stream after its answer, which brings
  // recv to 0 and ends the loop below.
  const std::string request = "GET " + p_path + " HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\n\r\n";
  // MSG_NOSIGNAL turns sending on a closed connection into an error instead of a SIGPIPE, which
  // would end the whole process.
  if (connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
      send(socket, request.data(), request.size(), MSG_NOSIGNAL) > 0) {
    char bytes[65'536];
    // The status line and headers count towards the length as well as the body.
    for (ssize_t read; (read = recv(socket, bytes, sizeof bytes, 0)) > 0;) length += static_cast<std::size_t>(read);
  }
  close(socket);
  return length;
}

/// What the application listens to while it shows a match.
void Subscribe(SocketIoClient& p_client, const std::string& p_match, int p_number) {
  // Pairs of table and id. The second splits the match's own path at its last slash:
  // "competitions/orlax-open/calendars/2025/matches/final" gives the table up to "matches" and the
  // id "final".
  const std::pair<std::string, const char*> documents[] = {{p_match + "/matchInfo", "live"},
                                                           {p_match.substr(0, p_match.rfind('/')), "final"},
                                                           {p_match + "/pointByPoint/sets/1", "live"},
                                                           {p_match + "/pointByPoint/sets/2", "live"},
                                                           {p_match + "/playerStats/live/items", "1001"},
                                                           {p_match + "/playerStats/live/items", "1002"},
                                                           {p_match + "/externalData", "config"},
                                                           {p_match + "/internalData", "config"}};
  // Together with the client's number this makes ids that differ across all clients: the third
  // request of client 7 is "7-2".
  int request = 0;
  for (const auto& [table, id] : documents) {
    p_client.Emit(
        "subscribe",
        Value::Map({{"requestId", std::to_string(p_number) + "-" + std::to_string(request++)},
                    {"request", Value::Map({{"type", "doc"}, {"table", table}, {"query", nullptr}, {"id", id}})}}));
  }
}

/// Cores that the service keeps busy while so many clients follow its live match: documents, and each new chunk.
double FollowLiveMatch() {
  const SampleMatch match;
  // A point ends while they watch.
  const SamplePoint& point = match.Points()[80];
  // The live match begins 7 s before this point's end, in seconds from its start. The end, and the
  // score change with it, thus falls within the 15 s of watching as long as connecting takes less
  // than those 7 s.
  const double played = static_cast<double>(point.end - match.Start() - 7000) * 0.001;
  int pipe[2];
  if (::pipe(pipe) != 0) std::abort();
  const pid_t child = fork();
  if (child == 0) {
    const SampleService service({.face = SampleService::Face::Live, .liveSeconds = played});
    // Three values parted by spaces, to be read back with >> in the same order. The last is when
    // chunk 0 begins, which is earlier than the match by the lead.
    const std::string facts = service.Url() + " " + service.StreamUrl("3D") + " " +
                              std::to_string(service.Match().Start() - sample::TrackingFiles::Lead);
    if (write(pipe[1], facts.data(), facts.size()) < 0) std::abort();
    for (;;) pause();
  }
  // Zeroed and read one byte short, so that the text always ends in a zero. One read suffices,
  // since a pipe passes on such a short write in one piece.
  char facts[500]{};
  if (read(pipe[0], facts, sizeof facts - 1) <= 0) std::abort();
  std::string url, stream;
  std::int64_t begun = 0;
  std::istringstream(facts) >> url >> stream >> begun;
  const int port = std::stoi(url.substr(url.rfind(':') + 1));
  // What the stream's address has beyond the service's own, so the stream's must begin with it.
  // Download takes only a path.
  const std::string folder = stream.substr(url.size());

  std::atomic<int> messages = 0;
  std::vector<std::unique_ptr<SocketIoClient>> clients;
  std::vector<Task<>> connecting;
  const std::string path = "competitions/orlax-open/calendars/2025/matches/final";
  for (int i = 0; i < Clients; ++i) {
    auto client = std::make_unique<SocketIoClient>(
        url, SocketIoOptions{.authentication = Value::Map({{"x-api-key", "key"}}), .thread = SocketIoThread::Network});
    SocketIoClient& own = *client;
    // The answer to each subscription names the channel on which its document will arrive, so the
    // counting handler can be added only here. Both handlers are set before Connect, so that no
    // early event is missed.
    client->On("subscribe", [&](const SocketIoEvent& p_event) {
      own.On(p_event.Argument()["watchChannel"].AsText(), [&](const SocketIoEvent&) { ++messages; });
    });
    client->OnChange([&own, &path, i](const SocketIoChange& p_change) {
      if (p_change.kind == SocketIoChange::Connected) Subscribe(own, path, i);
    });
    connecting.push_back(client->Connect());
    clients.push_back(std::move(client));
  }

  std::atomic<std::size_t> bytes = 0;
  std::atomic<bool> isOver = false;
  std::vector<std::jthread> downloads;
  for (int i = 0; i < Clients; ++i) {
    downloads.emplace_back([&] {
      // Starts with the newest complete chunk. At 20 s after the beginning, 20000 / 6000 - 1 = 2,
      // which covers 12 s to 18 s and is fetched at once; chunk 3 waits until 24.05 s. In 15 s
      // each client thus comes to three requests if answers are quick.
      for (std::int64_t chunk = (Now() - begun) / 6000 - 1; !isOver; ++chunk) {
        while (!isOver && Now() < begun + (chunk + 1) * 6000 + 50) std::this_thread::sleep_for(20ms);
        bytes += Download(port, folder + "/chunks/" + std::to_string(chunk) + ".bin");
      }
    });
  }
  const auto since = std::chrono::steady_clock::now();
  std::this_thread::sleep_for(Watched);
  // The order matters: the flag lets the download loops end, clearing the vector joins their
  // threads, and the clients go while the service still runs. Only then is the child killed.
  isOver = true;
  const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - since).count();
  downloads.clear();
  clients.clear();
  kill(child, SIGKILL);
  // RUSAGE_CHILDREN covers only children that have been waited for, so this has to come before
  // getrusage.
  waitpid(child, nullptr, 0);
  rusage used{};
  getrusage(RUSAGE_CHILDREN, &used);
  // Each client sees the score change, and gets two chunks or more.
  if (messages < Clients * 3 || bytes < std::size_t{Clients} * 2 * 500'000) std::abort();
  const auto time = [](timeval p_time) {
    return static_cast<double>(p_time.tv_sec) + static_cast<double>(p_time.tv_usec) * 1e-6;
  };
  // User and system time over the time watched: 6 s and 1.5 s in 15 s make 0.5 cores. The child's
  // work before the watch, such as making the match, is included.
  return (time(used.ru_utime) + time(used.ru_stime)) / seconds;
}

/// From nothing to the newest part of a live match, as a first picture needs it.
void OpenLiveMatch() {
  const SampleService service({.face = SampleService::Face::Live});
  // The newest complete chunk, numbered as in FollowLiveMatch from the match's start less the
  // lead.
  const std::int64_t chunk = (Now() - service.Match().Start() + sample::TrackingFiles::Lead) / 6000 - 1;
  const std::string folder = service.StreamUrl("3D").substr(service.Url().size());
  if (Download(service.Port(), folder + "/manifest.yaml") == 0 ||
      Download(service.Port(), folder + "/chunks/" + std::to_string(chunk) + ".bin") < 300'000)
    std::abort();
}

}  // namespace

int main() {
  Figures figures;
  // First, while this process has no other threads.
  figures.AtMost("live match with 100 clients", FollowLiveMatch(), "cores", 1);

  figures.AtMost("sample match from a seed", MedianMilliseconds(5, [] { SampleMatch(3); }), "ms", 400);
  figures.AtMost("first chunk of a live match from a new service", MedianMilliseconds(5, OpenLiveMatch), "ms", 500);
  const SampleMatch match;
  std::int64_t time = match.Start();
  figures.AtMost("chunk of 6 s at 50 frames a second",
                 MedianMilliseconds(100,
                                    [&] {
                                      if (match.Chunk(time, time + 6000).size() < 300'000) std::abort();
                                      // Moves on by a minute, so that each run cuts a stretch that
                                      // no earlier run has asked for.
                                      time += 60'000;
                                    }),
                 "ms", 20);
  return figures.Result();
}
