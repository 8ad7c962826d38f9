#include "tracking_api/StreamFiles.h"

#include <utility>

#include "engine/core/ProcessWide.h"
#include "engine/network/Http.h"
#include "foundation/cache/TextLoader.h"

namespace orlax {

namespace {

constexpr int LongestSilence = 4;                         // seconds
constexpr std::size_t LargestManifest = 8 * 1024 * 1024;  // lists a day in chunks of two seconds

class WebFiles final : public IStreamFiles {
 public:
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override {
    // A match can't be opened without it, so one lost request must not decide.
    for (const double pause : {0.25, 0.5, 1.0, 0.0}) {
      HttpRequest request(p_url);
      request.longestSilence = LongestSilence;
      request.mostBytes = LargestManifest;
      HttpResponse answer = co_await Http::Send(std::move(request));
      if (answer.Succeeded()) co_return std::move(answer.body);
      const bool isRefused = answer.status >= 400 && answer.status < 500;
      if (isRefused || pause == 0) break;
      co_await RealSeconds(pause);
    }
    co_return std::nullopt;
  }

  Task<ChunkFile> ReadChunk(std::string p_url, int p_longestSilence) override {
    LoadOptions options;
    options.longestSilence = p_longestSilence;
    const LoadResult loaded = co_await TextLoader::Load(std::move(p_url), options);
    ChunkFile chunk;
    chunk.data = loaded.text;
    chunk.isMissing = loaded.isMissing;
    co_return chunk;
  }

  void ForgetChunk(const std::string& p_url) override { TextLoader::Forget(p_url); }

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
  IStreamFiles* files = &web;
};
ProcessWide<Source> s_source;

}  // namespace

IStreamFiles& StreamFiles() {
  return *s_source->files;
}

void UseStreamFiles(IStreamFiles& p_files) {
  s_source->files = &p_files;
}

}  // namespace orlax
