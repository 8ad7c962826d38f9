/*
 * Fetches manifests and chunk files over HTTP behind an interface that can be exchanged. Manifests
 * use several overlapping requests of their own, while chunks go through the text loader, which
 * can also tell how far a load has come. Callers get the web version until another one is put in
 * its place.
 */
#include "tracking_api/StreamFiles.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/network/Http.h"
#include "foundation/cache/TextLoader.h"

namespace orlax {

namespace {

constexpr int LongestSilence = 4;                         // seconds
constexpr std::size_t LargestManifest = 8 * 1024 * 1024;  // lists a day in chunks of two seconds

class WebFiles final : public IStreamFiles {
 public:
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override {
    // A match can't be opened without it, so neither a lost request nor a slow server must decide: who asks again goes
    // on waiting for the earlier answers. When nothing comes at all, the requests end together.
    constexpr int mostRequests = 4;
    std::vector<HttpCall> calls;
    std::size_t received = 0;
    double nextRequest = 0;
    // Goes on until four requests have been sent and none is left open, or an answer settles it.
    for (int asked = 0; asked < mostRequests || !calls.empty();) {
      const double now = Time::RealSinceStart();
      if (asked < mostRequests && now >= nextRequest) {
        HttpRequest request(p_url);
        // The limits shrink by 4 seconds per request: 16, 12, 8, 4. Sent at 0, 4, 8 and 12 seconds
        // of silence, they all run out at 16.
        request.longestSilence = LongestSilence * (mostRequests - asked++);
        request.mostBytes = LargestManifest;
        calls.push_back(Http::Send(std::move(request)));
        nextRequest = now + LongestSilence;
      }
      co_await NextFrame();
      std::size_t receivedNow = 0;
      for (const HttpCall& call : calls) receivedNow += call.ReceivedBytes();
      // While bytes still arrive, the next request is put off by another 4 seconds.
      if (std::exchange(received, receivedNow) != receivedNow) nextRequest = now + LongestSilence;
      const auto done = std::ranges::find_if(calls, &HttpCall::IsDone);
      if (done == calls.end()) continue;
      HttpResponse answer = done->Response();
      // The answer was taken out beforehand, as erasing ends the iterator. Other finished calls
      // get their turn in the next rounds.
      calls.erase(done);
      if (answer.Succeeded()) co_return std::move(answer.body);
      if (!answer.MayComeLater()) break;
      // A failure brings the next request forward: 0.25 seconds after the first, then 0.5, then 1,
      // as the count has already grown.
      nextRequest = std::min(nextRequest, now + 0.125 * (1 << asked));
    }
    co_return std::nullopt;
  }

  Task<ChunkFile> ReadChunk(std::string p_url, int p_longestSilence, bool p_isPart) override {
    LoadOptions options;
    options.longestSilence = p_longestSilence;
    options.isReadOnce = p_isPart;
    const LoadResult loaded = co_await TextLoader::Load(std::move(p_url), options);
    ChunkFile chunk;
    chunk.data = loaded.text;
    chunk.isMissing = loaded.isMissing;
    co_return chunk;
  }

  // The load is looked up by address and limit together. A 0 may mean that nothing has arrived yet
  // or that no such load is under way.
  std::size_t ReceivedBytes(const std::string& p_url, int p_longestSilence) const override {
    const HttpCall* call = TextLoader::UnderWay(p_url, p_longestSilence);
    return call ? call->ReceivedBytes() : 0;
  }
  std::string ReceivedBeyond(const std::string& p_url, int p_longestSilence, std::size_t p_bytes) const override {
    const HttpCall* call = TextLoader::UnderWay(p_url, p_longestSilence);
    return call ? call->ReceivedBeyond(p_bytes) : std::string();
  }

  void ForgetChunk(const std::string& p_url) override { TextLoader::Forget(p_url); }

  // False also when the request itself fails, so it doesn't prove that the file is absent.
  Task<bool> Exists(std::string p_url) override {
    HttpRequest request(std::move(p_url));
    request.method = "HEAD";
    request.longestSilence = LongestSilence;
    const HttpResponse answer = co_await Http::Send(std::move(request));
    co_return answer.Succeeded();
  }
};

struct Source {
  WebFiles web;
  // Points into its own object, so a copy would still refer to the first one's member.
  IStreamFiles* files = &web;
};
ProcessWide<Source> s_source;

}  // namespace

IStreamFiles& StreamFiles() {
  return *s_source->files;
}

// Only the address is kept: the object must live as long as anyone may read through it.
void UseStreamFiles(IStreamFiles& p_files) {
  s_source->files = &p_files;
}

}  // namespace orlax
