#include "tracking_api/StreamFiles.h"

#include <utility>

#include "engine/core/ProcessWide.h"
#include "engine/network/Http.h"
#include "foundation/cache/TextLoader.h"

namespace orlax {

namespace {

class WebFiles final : public IStreamFiles {
 public:
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override {
    HttpRequest request;
    request.url = std::move(p_url);
    HttpResponse answer = co_await Http::Send(std::move(request));
    if (!answer.Succeeded()) co_return std::nullopt;
    co_return std::move(answer.body);
  }

  Task<std::optional<std::string>> ReadChunk(std::string p_url) override {
    const LoadResult chunk = co_await TextLoader::Load(std::move(p_url));
    if (!chunk.text) co_return std::nullopt;
    co_return *chunk.text;
  }

  Task<bool> Exists(std::string p_url) override {
    HttpRequest request;
    request.url = std::move(p_url);
    request.method = "HEAD";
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
