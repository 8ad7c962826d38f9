#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

namespace orlax {

/// When each file of a cache was last used. The files say so themselves. Where a device doesn't let us write that, it
/// stands in the preferences.
class CacheAccessTracker {
 public:
  /// Each cache has a name of its own.
  explicit CacheAccessTracker(const std::string& p_cacheName);
  CacheAccessTracker(const CacheAccessTracker&) = delete;
  CacheAccessTracker& operator=(const CacheAccessTracker&) = delete;
  ~CacheAccessTracker();

  /// Writes into the file that it is used now; from any thread. False where that isn't possible: use `Touch` then.
  static bool TouchFile(const std::filesystem::path& p_path);
  void Touch(const std::filesystem::path& p_path);
  /// Seconds since the Unix epoch; 0 when unknown.
  std::int64_t GetLastAccess(const std::filesystem::path& p_path) const;

 private:
  std::string _preferenceKey;
  std::map<std::string, std::int64_t> _cacheIndex;
};

}  // namespace orlax
