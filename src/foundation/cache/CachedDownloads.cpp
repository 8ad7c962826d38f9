/*
 * Answers a request from the cache while the copy there is valid, and otherwise asks the server,
 * with the known ETag if there is one. Load joins callers with equal address and options into one
 * run of Download, which repeats TryLoad until that gives a result. TryLoad chooses between the
 * cache, a 304, a failure and a new body. Requests with a longest silence go through Receive,
 * which lists them in _calls for UnderWay; others go straight to Http::Send.
 */
#include "foundation/cache/CachedDownloads.h"

#include <charconv>
#include <string_view>

#include "engine/core/Text.h"
#include "engine/network/Http.h"

namespace orlax {

namespace {

/// What "cache-control" says.
struct CacheControl {
  // Cuts the header at its commas and each directive at its equals sign: "public, max-age=60"
  // gives maxAge 60 and leaves both flags false. An empty header leaves the defaults.
  explicit CacheControl(std::string_view p_header) {
    while (!p_header.empty()) {
      const std::size_t end = std::min(p_header.find(','), p_header.size());
      const std::string_view directive = Trimmed(p_header.substr(0, end));
      // The last directive has no comma after it, so end + 1 would be beyond the size, which
      // remove_prefix doesn't allow.
      p_header.remove_prefix(std::min(end + 1, p_header.size()));
      const std::size_t equals = std::min(directive.find('='), directive.size());
      const std::string_view name = Trimmed(directive.substr(0, equals));
      if (EqualInAnyCase(name, "no-store")) isForbidden = true;
      if (EqualInAnyCase(name, "no-cache")) isAskedEachTime = true;
      if (EqualInAnyCase(name, "max-age") && equals < directive.size()) {
        const std::string_view number = Trimmed(directive.substr(equals + 1));
        // Without a readable number maxAge keeps its -1; "max-age=0" counts as "no-cache" below.
        std::from_chars(number.data(), number.data() + number.size(), maxAge);
        isAskedEachTime |= maxAge == 0;
      }
    }
  }

  int maxAge = -1;  // seconds; -1 when it isn't said
  bool isAskedEachTime = false;
  bool isForbidden = false;
};

/// What stands between the quotes, if there are any; W/"abc" is abc.
std::string WithoutQuotes(std::string_view p_token) {
  // For W/"abc" first is 2 and last is 6, so three characters from 3 on are taken. Without quotes
  // both are npos, and with a single one they are equal too: then the text stays whole.
  const std::size_t first = p_token.find('"');
  const std::size_t last = p_token.rfind('"');
  return std::string(first == last ? p_token : p_token.substr(first + 1, last - first - 1));
}

LoadResult Unchanged(std::string p_token) {
  LoadResult result;
  result.tokenChanged = false;
  result.token = std::move(p_token);
  return result;
}

LoadResult Loaded(SharedText p_text, std::string p_token) {
  LoadResult result;
  result.text = std::move(p_text);
  result.token = std::move(p_token);
  return result;
}

}  // namespace

Task<LoadResult> CachedDownloads::Load(std::string p_url, LoadOptions p_options) {
  if (p_url.empty()) co_return Unchanged("");
  auto download = [this, p_url, p_options] { return Download(p_url, p_options); };
  // The options belong to the key because the answer depends on them: a caller whose token is
  // current gets no text, another one needs it.
  co_return co_await _running.Join({p_url, p_options}, std::move(download));
}

Task<LoadResult> CachedDownloads::Download(std::string p_url, LoadOptions p_options) {
  while (true) {
    // Nothing comes back only when the cached file turned out to be lost. The next round then
    // finds no cached token and asks the server for the whole.
    std::optional<LoadResult> result = co_await TryLoad(p_url, p_options);
    if (result) co_return std::move(*result);
  }
}

Task<std::optional<LoadResult>> CachedDownloads::TryLoad(std::string p_url, LoadOptions p_options) {
  // Empty both when nothing is cached and when the copy has no ETag, so such a copy is never
  // confirmed by a 304.
  const std::string cachedToken = _cache.HasData(p_url).value_or("");
  const bool isCallerCurrent = !cachedToken.empty() && cachedToken == p_options.token;
  if (_cache.IsDataValid(p_url)) {
    if (isCallerCurrent) co_return Unchanged(cachedToken);
    co_return co_await LoadFromCache(p_url);
  }

  HttpRequest request(p_url, _timeout);
  request.queue = _name;
  request.mostAtOnce = _maxLoadCount;
  request.longestSilence = p_options.longestSilence;
  // The cached token goes first, so that a 304 vouches for the cached copy, which can serve a
  // caller with an older one. The caller's token is sent only when the cache has none.
  const std::string& knownToken = cachedToken.empty() ? p_options.token : cachedToken;
  if (!knownToken.empty()) request.headers.emplace_back("If-None-Match", '"' + knownToken + '"');
  HttpResponse answer;
  if (request.longestSilence > 0) {
    answer = co_await Receive(std::move(request));
  } else {
    answer = co_await Http::Send(std::move(request));
  }
  const CacheControl control(answer.Header("cache-control"));

  if (answer.status == 304) {
    // Only the caller's token can have been sent here, so it is his copy that is current.
    if (cachedToken.empty()) co_return Unchanged(p_options.token);
    if (!control.isAskedEachTime) _cache.UpdateValidTime(p_url, control.maxAge, cachedToken);
    if (isCallerCurrent) co_return Unchanged(cachedToken);
    co_return co_await LoadFromCache(p_url);
  }
  if (!answer.Succeeded()) {
    // An old copy stands in for the failed answer only if the caller allowed it and the copy has
    // an ETag. Otherwise the result has no text, and its flags tell the kind of failure.
    if (!p_options.returnCacheIfCouldNotLoadOnline || cachedToken.empty()) {
      LoadResult failed;
      failed.isMissing = answer.status == 404 || answer.status == 410;
      failed.mayComeLater = answer.MayComeLater();
      co_return failed;
    }
    if (isCallerCurrent) co_return Unchanged(cachedToken);
    co_return co_await LoadFromCache(p_url);
  }
  const std::string token = WithoutQuotes(answer.Header("ETag"));
  // Shared, so that the same body serves the cache and the result.
  const auto text = std::make_shared<const std::string>(std::move(answer.body));
  if (!p_options.isReadOnce && !control.isForbidden && (!control.isAskedEachTime || _noCache == NoCache::Ignore)) {
    _cache.SaveInCache(p_url, text, control.maxAge, token);
  }
  co_return Loaded(text, token);
}

Task<HttpResponse> CachedDownloads::Receive(HttpRequest p_request) {
  struct Listing {
    ~Listing() { calls.erase(place); }
    decltype(_calls)& calls;
    decltype(_calls)::iterator place;
  };
  const std::pair key(p_request.url, p_request.longestSilence);
  HttpCall call = Http::Send(std::move(p_request));
  // Declared after the call, so it ends first: the pointer leaves the map before the call is gone,
  // even when the task is cancelled.
  const Listing listing{_calls, _calls.emplace(key, &call)};
  // The call stays in its place until it is done, since UnderWay gives out its address; only then
  // is it moved from.
  co_await Until([&] { return call.IsDone(); });
  co_return co_await std::move(call);
}

const HttpCall* CachedDownloads::UnderWay(const std::string& p_url, int p_longestSilence) const {
  // Requests that differ only in their other options can share this key; any one of them is given
  // then.
  const auto call = _calls.find({p_url, p_longestSilence});
  return call == _calls.end() ? nullptr : call->second;
}

Task<std::optional<LoadResult>> CachedDownloads::LoadFromCache(std::string p_url) {
  std::optional<Cache::Content> content = co_await _cache.LoadFromCache(std::move(p_url));
  if (!content) co_return std::nullopt;
  co_return Loaded(std::move(content->data), std::move(content->token));
}

}  // namespace orlax
