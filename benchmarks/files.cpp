/*
 * Compares downloads through TextLoader with the same downloads through libcurl alone, and
 * measures how much faster files load a second time and how much heap stays in use after a
 * download. A child process serves the files over local HTTP, with the delay and size written in
 * each address. The server hands out new names for each batch, so that the loader's first request
 * for a file can't be met by what it kept earlier. Settle runs between measurements, so that
 * background work of one doesn't fall into the next.
 */
#include "engine/files/Files.h"

#include <curl/curl.h>
#include <malloc.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "Figures.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/network/socket_io/SocketIoServer.h"
#include "foundation/cache/TextLoader.h"

using namespace orlax;

namespace {

// Sets the number of handles in LoadBare and goes to the loader's Init too, so that both sides
// work with the same number.
constexpr int AtOnce = 10;

/// Answers "/<milliseconds to wait>/<bytes>/<any name>", in a process of its own: its work isn't ours.
class FileServer {
 public:
  // The child sends the port of its server through the pipe. The parent blocks in read until then,
  // so that addresses can be made as soon as the constructor is done.
  FileServer() {
    int ends[2];
    if (pipe(ends) != 0) std::abort();
    _process = fork();
    // Doesn't return, so the child never goes on into the benchmarks.
    if (_process == 0) Serve(ends[1]);
    if (read(ends[0], &_port, sizeof _port) != sizeof _port) std::abort();
    close(ends[0]);
    close(ends[1]);
  }
  // The object owns the child process: with a copy, two destructors would kill and await the same
  // one.
  FileServer(const FileServer&) = delete;
  FileServer& operator=(const FileServer&) = delete;
  ~FileServer() {
    kill(_process, SIGKILL);
    // Collects the killed child, which would otherwise stay as a zombie until this process ends.
    waitpid(_process, nullptr, 0);
  }

  /// Addresses that nobody has asked for before.
  std::vector<std::string> NewFiles(int p_count, int p_milliseconds, int p_bytes) {
    const std::string start = "http://127.0.0.1:" + std::to_string(_port) + "/" + std::to_string(p_milliseconds) + "/" +
                              std::to_string(p_bytes) + "/";
    std::vector<std::string> urls;
    // _files counts on over all calls, so that no name comes twice in a run. The first file of
    // 4,000 bytes after 20 ms ends in "/20/4000/1.bin".
    for (int i = 0; i < p_count; ++i) urls.push_back(start + std::to_string(++_files) + ".bin");
    return urls;
  }

 private:
  [[noreturn]] static void Serve(int p_pipe) {
    // Ends the server with its parent even if that aborts and runs no destructor.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const SocketIoServer server({.http = [](const HttpServerRequest& p_request, const auto& p_answer) {
      // For "/20/4000/7.bin" the second slash is at 3, so bytes is 4. The conversions stop at the
      // next slash and give 4000 bytes and 20 ms, which is a delay of 0.02 s.
      const std::size_t bytes = p_request.target.find('/', 1) + 1;
      p_answer({.headers = {{"ETag", "\"1\""}, {"Cache-Control", "max-age=3600"}},
                .body = std::string(std::stoul(p_request.target.substr(bytes)), 'x'),
                .delay = std::stoi(p_request.target.substr(1)) / 1000.0});
    }});
    const int port = server.Port();
    if (write(p_pipe, &port, sizeof port) != sizeof port) std::abort();
    while (true) pause();
  }

  pid_t _process = 0;
  int _port = 0;
  int _files = 0;
};

struct BareAnswer {
  std::string headers;
  std::string body;
};

// Serves for headers and bodies. libcurl passes an element size of 1, so p_count is the number of
// bytes; returning any other number would make it break off the transfer.
std::size_t Append(const char* p_data, std::size_t, std::size_t p_count, void* p_text) {
  static_cast<std::string*>(p_text)->append(p_data, p_count);
  return p_count;
}

/// The same requests with libcurl alone: compressed or moved files, time limits, and the headers that a cache needs.
void LoadBare(const std::vector<std::string>& p_urls) {
  CURLM* const multi = curl_multi_init();
  // Has its full size from the start, since the handles keep pointers to its elements while they
  // download.
  std::vector<BareAnswer> answers(p_urls.size());
  std::vector<CURL*> free;
  for (int i = 0; i < AtOnce; ++i) {
    CURL* const download = curl_easy_init();
    curl_easy_setopt(download, CURLOPT_PROXY, "");
    curl_easy_setopt(download, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(download, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(download, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(download, CURLOPT_TIMEOUT, 300L);
    curl_easy_setopt(download, CURLOPT_HEADERFUNCTION, Append);
    curl_easy_setopt(download, CURLOPT_WRITEFUNCTION, Append);
    free.push_back(download);
  }
  std::size_t begun = 0;
  for (std::size_t ended = 0; ended < p_urls.size();) {
    // Gives each free handle the next file: of 25 files, 10 begin in the first pass and the others
    // as handles come back.
    for (; begun < p_urls.size() && !free.empty(); ++begun, free.pop_back()) {
      CURL* const download = free.back();
      curl_easy_setopt(download, CURLOPT_URL, p_urls[begun].c_str());
      curl_easy_setopt(download, CURLOPT_HEADERDATA, &answers[begun].headers);
      curl_easy_setopt(download, CURLOPT_WRITEDATA, &answers[begun].body);
      curl_multi_add_handle(multi, download);
    }
    int count = 0;
    curl_multi_perform(multi, &count);
    while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
      if (message->data.result != CURLE_OK) std::abort();
      // Read before the handle is removed, since the message is no longer valid after that.
      CURL* const download = message->easy_handle;
      curl_multi_remove_handle(multi, download);
      free.push_back(download);
      ++ended;
    }
    // Waits up to a second for the network, but just while all handles are busy.
    if (free.empty()) curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
  }
  // As many downloads have ended as were begun, so all handles are back in this list.
  for (CURL* const download : free) curl_easy_cleanup(download);
  curl_multi_cleanup(multi);
}

/// In an application of 120 frames a second.
void Load(const std::vector<std::string>& p_urls) {
  std::vector<Task<LoadResult>> loads;
  // Asks for all files at once and leaves it to the loader how many run together.
  for (const std::string& url : p_urls) loads.push_back(TextLoader::Load(url));
  for (const Task<LoadResult>& load : loads) {
    // Awaits the loads in order; those that ended during an earlier wait cost no further frame.
    while (load.IsRunning()) {
      std::this_thread::sleep_for(std::chrono::duration<double>(1.0 / 120));
      FrameLoop::Current().Step();
    }
    if (!load.Result().text) std::abort();
  }
}

/// Until all that was loaded is on the disk.
void Settle() {
  // Takes turns because a frame may hand new work to the workers after they have finished.
  for (int i = 0; i < 10; ++i) {
    Workers::Finish();
    FrameLoop::Current().Step();
  }
}

/// Of the middle round: each compares two neighbours, since the machine is slower at some times than at others.
double MeasureDownloads(FileServer& p_server, int p_rounds, int p_count, int p_milliseconds, int p_bytes) {
  std::vector<double> ratios;
  for (int round = 0; round < p_rounds; ++round) {
    const std::vector<std::string> urls = p_server.NewFiles(p_count, p_milliseconds, p_bytes);
    const double bare = MedianMilliseconds(1, [&] { LoadBare(urls); });
    ratios.push_back(MedianMilliseconds(1, [&] { Load(urls); }) / bare);
    Settle();
  }
  std::ranges::sort(ratios);
  // With an even number of rounds this is the upper of the middle two: of 2 rounds the larger
  // ratio, of 20 the one at index 10.
  return ratios[ratios.size() / 2];
}

double MeasureKeptFiles(FileServer& p_server) {
  const std::vector<std::string> urls = p_server.NewFiles(1000, 20, 4'000);
  // Measured once, since a second load would already find the files kept.
  const double fromServer = MedianMilliseconds(1, [&] { Load(urls); });
  Settle();
  return fromServer / MedianMilliseconds(9, [&] { Load(urls); });
}

/// Bytes that stay in use after a download.
double MeasureMemory(FileServer& p_server) {
  const auto used = [] {
    const struct mallinfo2 memory = mallinfo2();
    // Adds the blocks that malloc maps separately to those in its arenas, so that large buffers
    // count too.
    return static_cast<double>(memory.uordblks + memory.hblkhd);
  };
  constexpr int count = 2000;
  const double before = used();
  // The addresses and results are gone after this statement. If the loader kept all contents in
  // memory, the figure would be about 50,000 instead of below 1,000.
  Load(p_server.NewFiles(count, 0, 50'000));
  Settle();
  return (used() - before) / count;
}

}  // namespace

int main() {
  FileServer server;                                       // first, while this process has one thread
  // mkdtemp writes the final name into this string, which remove_all needs at the end.
  std::string folder = "/dev/shm/orlax-benchmark-XXXXXX";  // in memory, since the disk isn't ours to measure
  Files::SetPersistentFolder(mkdtemp(folder.data()));
  SceneObject::Create("Loader").AddComponent<TextLoader>().Init(1000, 500, 10, AtOnce, 0);
  // Not measured, so that what is set up on first use doesn't count.
  Load(server.NewFiles(100, 0, 100));

  Figures figures;
  const auto measure = [&](const char* p_name, int p_rounds, int p_count, int p_milliseconds, int p_bytes) {
    figures.AtMost(p_name, MeasureDownloads(server, p_rounds, p_count, p_milliseconds, p_bytes), "x", 1.2);
  };
  measure("1,000 new files after 20 ms each, against bare libcurl", 2, 1000, 20, 4'000);
  // Enough of them that the frame or two until the last one is seen don't count.
  measure("10,000 new files at once, against bare libcurl", 20, 10'000, 0, 4'000);
  measure("200 new chunks of 500 kB, against bare libcurl", 10, 200, 0, 500'000);
  figures.AtLeast("1,000 kept files, against a server that takes 20 ms", MeasureKeptFiles(server), "x", 10);
  figures.AtMost("memory that stays in use for a new file of 50 kB", MeasureMemory(server), "bytes", 1000);

  ResetProcessWideState();
  std::filesystem::remove_all(folder);
  return figures.Result();
}
