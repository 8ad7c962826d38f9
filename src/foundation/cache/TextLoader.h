#pragma once

#include <optional>
#include <string>

#include "engine/loop/Task.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

struct LoadOptions {
  LoadOptions() = default;
  explicit LoadOptions(std::string p_token, bool p_returnCacheIfCouldNotLoadOnline = false)
      : token(std::move(p_token)), returnCacheIfCouldNotLoadOnline(p_returnCacheIfCouldNotLoadOnline) {}

  std::string token;                             // the ETag of the copy that the caller has already
  bool returnCacheIfCouldNotLoadOnline = false;  // even when it is no longer fresh

  bool operator==(const LoadOptions&) const = default;
};

struct LoadResult {
  std::optional<std::string> text;  // text or bytes, as they came; none after a failure, and when nothing has changed
  bool tokenChanged = true;         // false: the copy that the caller has is current
  std::string token;                // the ETag that goes with the text; empty when the server gave none
};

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

  /// How many downloads run at once. Numbers below 1 are ignored.
  static void SetMaxLoadCount(int p_count);
  /// Seconds for one download; 0 for no limit of our own.
  static void SetTimeout(int p_timeout);

  /// Megabytes that the cache may take, megabytes that are left after a clean-up, and minutes between two looks at its
  /// size.
  void Init(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck, int p_defaultMaxLoadCount,
            int p_defaultTimeout);
};

}  // namespace orlax
