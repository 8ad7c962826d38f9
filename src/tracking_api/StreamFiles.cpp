#include "tracking_api/StreamFiles.h"

#include <map>
#include <utility>

#include "engine/core/ProcessWide.h"
#include "engine/network/Http.h"

namespace orlax {

namespace {

Task<std::optional<std::string>> Download(std::string p_url) {
  HttpRequest request;
  request.url = std::move(p_url);
  HttpResponse answer = co_await Http::Send(std::move(request));
  if (!answer.Succeeded()) co_return std::nullopt;
  co_return std::move(answer.body);
}

class WebFiles final : public IStreamFiles {
 public:
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override { return Download(std::move(p_url)); }

  Task<std::optional<std::string>> ReadChunk(std::string p_url) override { return Download(std::move(p_url)); }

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
