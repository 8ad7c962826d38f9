#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>

#include "foundation/cache/Cache.h"
#include "foundation/cache/SharedTasks.h"

namespace orlax {

class HttpCall;
struct HttpRequest;
struct HttpResponse;

struct LoadOptions {
  LoadOptions() = default;
  explicit LoadOptions(std::string p_token, bool p_returnCacheIfCouldNotLoadOnline = false)
      : token(std::move(p_token)), returnCacheIfCouldNotLoadOnline(p_returnCacheIfCouldNotLoadOnline) {}

  std::string token;                             // the ETag of the copy that the caller has already
  bool returnCacheIfCouldNotLoadOnline = false;  // even when it is no longer fresh
  int longestSilence = 0;                        // see HttpRequest
  bool isReadOnce = false;                       // nobody asks for it again, so that it needn't be kept

  auto operator<=>(const LoadOptions&) const = default;
};

struct LoadResult {
  SharedText text;            // text or bytes, as they came; null after a failure, and when nothing has changed
  bool tokenChanged = true;   // false: the copy that the caller has is current
  bool isMissing = false;     // the server says that there is no such thing
  bool mayComeLater = false;  // it failed for a reason that says nothing of the thing; see HttpResponse
  std::string token;          // the ETag that goes with the text; empty when the server gave none
};

/// Loads files of the web through a cache, a few at a time. What is fresh comes from the cache; for what is not, the
/// server is asked whether it has changed. Requests for the same thing at the same time share one download.
class CachedDownloads final : public Referable {
 public:
  /// Whether answers are kept although the server says "no-cache".
  enum class NoCache { Obey, Ignore };

  /// Downloads of the same name take turns.
  CachedDownloads(std::string p_name, Cache& p_cache, NoCache p_noCache)
      : _name(std::move(p_name)), _cache(p_cache), _noCache(p_noCache) {}
  ~CachedDownloads() override { EndReferences(); }

  Task<LoadResult> Load(std::string p_url, LoadOptions p_options = {});

  /// The request for it that is on the network, or none. Only those with a longest silence are known, and by it: who
  /// asks twice tells his requests apart.
  const HttpCall* UnderWay(const std::string& p_url, int p_longestSilence) const;

  /// What was kept from there is of no use.
  void Forget(std::string_view p_url) { _cache.Remove(p_url); }

  /// Numbers below 1 are ignored.
  void SetMaxLoadCount(int p_count) { _maxLoadCount = p_count > 0 ? p_count : _maxLoadCount; }
  /// Seconds for each download, or 0.
  void SetTimeout(int p_timeout) { _timeout = p_timeout; }

 private:
  Task<LoadResult> Download(std::string p_url, LoadOptions p_options);
  /// Nothing when the file that the cache should have had is lost. The cache knows that afterwards.
  Task<std::optional<LoadResult>> TryLoad(std::string p_url, LoadOptions p_options);
  Task<std::optional<LoadResult>> LoadFromCache(std::string p_url);
  /// Meanwhile `UnderWay` knows the request. That takes longer, which many small files would notice.
  Task<HttpResponse> Receive(HttpRequest p_request);

  std::string _name;
  Cache& _cache;
  NoCache _noCache;
  int _timeout = 0;
  int _maxLoadCount = 10;
  std::multimap<std::pair<std::string, int>, const HttpCall*> _calls;  // by address and longest silence
  SharedTasks<std::pair<std::string, LoadOptions>, LoadResult> _running;
};

}  // namespace orlax
