#pragma once

#include "foundation/QuillmarSingleton.h"
#include "foundation/cache/CachedDownloads.h"

namespace orlax {

/// Loads texts and files from the web. What came once is kept on the disk: it is taken from there while it is fresh,
/// and later the server is only asked whether it has changed.
///
///   const LoadResult chunk = co_await TextLoader::Load(url);
///   if (chunk.text) Parse(*chunk.text);
///
/// A failure is an answer without text, never an error. Requests for the same thing at the same time share one
/// download; it is given up when all of them are cancelled.
class TextLoader final : public QuillmarSingleton<TextLoader> {
 public:
  static Task<LoadResult> Load(std::string p_path, LoadOptions p_options = {});
  /// The request for it that is on the network, or none; see `CachedDownloads`.
  static const HttpCall* UnderWay(const std::string& p_path, int p_longestSilence) {
    return Instance()->_downloads.UnderWay(p_path, p_longestSilence);
  }
  /// Whoever finds that what came from there is damaged says so, and gets it anew the next time.
  static void Forget(std::string_view p_path) { Instance()->_downloads.Forget(p_path); }

  /// How many downloads run at once. Numbers below 1 are ignored.
  static void SetMaxLoadCount(int p_count) { Instance()->_downloads.SetMaxLoadCount(p_count); }
  /// Seconds for one download; 0 for no limit of our own.
  static void SetTimeout(int p_timeout) { Instance()->_downloads.SetTimeout(p_timeout); }

  /// For the first three see Cache::SetLimits. Nothing is kept before this.
  void Init(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck, int p_defaultMaxLoadCount,
            int p_defaultTimeout);

 private:
  Cache _cache{"TextsCache"};
  CachedDownloads _downloads{"texts", _cache, CachedDownloads::NoCache::Obey};
};

}  // namespace orlax
