#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/loop/Task.h"
#include "foundation/cache/CacheAccessTracker.h"

namespace orlax {

/// Text or bytes that several may hold, also on workers.
using SharedText = std::shared_ptr<const std::string>;

/// Answers of web servers, kept as files in one folder, with names that tell all about them (see CacheFileName).
///
/// What is saved can be read at once; it reaches the disk a little later. Should the application end meanwhile, it is
/// missing the next time, but never wrong.
class Cache final : public Referable {
 public:
  static constexpr int DEFAULT_CACHE_CONTROL = 7200;  // seconds, when the server says nothing

  struct Content {
    Content(SharedText p_data, std::string p_token) : data(std::move(p_data)), token(std::move(p_token)) {}
    SharedText data;
    std::string token;  // the ETag that came with it, or empty
  };

  /// A folder inside the persistent one. Nothing is saved before limits are set.
  explicit Cache(const std::string& p_cacheDirectory);
  ~Cache() override;

  /// Megabytes that the folder may take, megabytes that a clean-up leaves, and minutes between two looks at its size.
  void SetLimits(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck);

  /// The ETag of what is kept for an address, empty when it came without one; nothing when nothing is kept.
  std::optional<std::string> HasData(std::string_view p_url) const;
  /// Whether it is still fresh, so that the server needn't be asked.
  bool IsDataValid(std::string_view p_url) const;
  /// Nothing when it is missing or can't be read; it is forgotten then.
  Task<std::optional<Content>> LoadFromCache(std::string p_url);

  /// `p_cacheControl` is how many seconds it stays fresh; 0 and less stand for the default.
  void SaveInCache(std::string_view p_url, SharedText p_data, int p_cacheControl, std::string p_token);
  /// The server says that what goes with this ETag is still current.
  void UpdateValidTime(std::string_view p_url, int p_cacheControl, std::string_view p_token);
  void Remove(std::string_view p_url);

 private:
  struct Entry;
  using EntryPtr = std::shared_ptr<Entry>;

  EntryPtr Find(const std::string& p_key) const;
  std::filesystem::path PathOf(const Entry& p_entry) const;
  void Forget(const EntryPtr& p_entry);
  void SetFresh(const EntryPtr& p_entry, int p_cacheControl);
  Task<> WriteChanges();
  Task<> RemoveOldFiles(std::uintmax_t p_newBytes);

  std::filesystem::path _cachePath;
  CacheAccessTracker _cacheAccessTracker;
  std::uintmax_t _cacheMaxSize = 0;
  std::uintmax_t _cacheAdmissibleSize = 0;
  double _timeBetweenCacheSizeCheck = 0;
  std::optional<double> _lastTimeCacheSizeCheck;
  std::unordered_map<std::string, EntryPtr> _entries;  // by key
  std::vector<EntryPtr> _changed;                      // not yet so on the disk
  Task<> _writing;
};

}  // namespace orlax
