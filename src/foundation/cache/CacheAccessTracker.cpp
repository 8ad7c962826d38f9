/*
 * Tells when a file was last used from two sources: the access time in the file system and a map
 * for files whose time can't be set. The map is read from the preferences at the beginning and
 * written back only in the destructor, so a run that ends without it loses its entries.
 */
#include "foundation/cache/CacheAccessTracker.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <algorithm>
#include <vector>

#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Clock.h"

namespace orlax {

namespace {

/// How the preferences hold it: two lists, side by side.
struct CacheAccessIndex {
  std::vector<std::string> FilePaths;
  std::vector<std::int64_t> LastAccessTimes;
  ORLAX_RECORD(CacheAccessIndex, FilePaths, LastAccessTimes)
};

std::int64_t Now() {
  return Time::UtcNow() / 1000;
}

}  // namespace

CacheAccessTracker::CacheAccessTracker(const std::string& p_cacheName)
    : _preferenceKey("CACHE_LAST_ACCESS_TRACKER_" + p_cacheName) {
  if (!Preferences::Has(_preferenceKey)) return;
  try {
    const auto index = ReadRecord<CacheAccessIndex>(ParseJson(Preferences::GetText(_preferenceKey)));
    for (std::size_t i = 0; i < std::min(index.FilePaths.size(), index.LastAccessTimes.size()); ++i) {
      std::error_code ignored;
      // Paths of files that are gone are dropped here. A renamed file leaves its old path in the
      // map until then.
      if (std::filesystem::exists(index.FilePaths[i], ignored)) {
        _cacheIndex[index.FilePaths[i]] = index.LastAccessTimes[i];
      }
    }
  } catch (const FormatError&) {  // begins anew; only the order of cleaning up suffers
  }
}

CacheAccessTracker::~CacheAccessTracker() {
  if (_cacheIndex.empty()) return;
  CacheAccessIndex index;
  for (const auto& [path, time] : _cacheIndex) {
    index.FilePaths.push_back(path);
    index.LastAccessTimes.push_back(time);
  }
  Preferences::Set(_preferenceKey, WriteJson(WriteValue(index)));
  Preferences::Save();
}

bool CacheAccessTracker::TouchFile(const std::filesystem::path& p_path) {
  // The first time is the last access, set to now; UTIME_OMIT leaves the time of modification
  // alone.
  const timespec times[2] = {{Now(), 0}, {0, UTIME_OMIT}};
  return utimensat(AT_FDCWD, p_path.c_str(), times, 0) == 0;
}

void CacheAccessTracker::Touch(const std::filesystem::path& p_path) {
  _cacheIndex[p_path] = Now();
}

std::int64_t CacheAccessTracker::GetLastAccess(const std::filesystem::path& p_path) const {
  struct stat facts {};
  const std::int64_t byFile = stat(p_path.c_str(), &facts) == 0 ? facts.st_atime : 0;
  const auto known = _cacheIndex.find(p_path);
  // The later one counts: with 500 from the file and 900 from the map it is 900. A file that can't
  // be examined gives 0 and so sorts as the oldest.
  return known == _cacheIndex.end() ? byFile : std::max(byFile, known->second);
}

}  // namespace orlax
