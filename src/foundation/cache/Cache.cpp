/*
 * Keeps web answers in a folder, with an index in memory that is built from the file names alone.
 * Saving changes the index at once and puts the entry on a list; a single writing task takes that
 * list in batches and has a worker bring the disk up to date, after making room if needed. Loading
 * prefers text that isn't written yet and otherwise reads the file on a worker. Workers get only
 * copies of names and paths and the shared texts, so the index and the lists need no lock. After
 * each wait the index may have changed, which is why entries are looked up or compared again.
 */
#include "foundation/cache/Cache.h"

#include <algorithm>
#include <utility>

#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "foundation/cache/CacheFileName.h"

namespace orlax {

namespace fs = std::filesystem;

namespace {

constexpr std::uintmax_t s_megabyte = 1024 * 1024;

std::int64_t Now() {
  return Time::UtcNow() / 1000;
}

/// What a worker does to one file of a cache's folder.
struct FileChange {
  std::string from;  // its name; empty for a new one
  std::string to;
  SharedText data;  // null when only the name changes
  bool isDone = false;
  bool isTouched = false;

  // New data replaces the old file; without data the file is only renamed, since its name holds
  // the time and the age. If writing fails, the old file is already gone and isDone stays false,
  // which makes WriteChanges drop the entry unless newer text waits.
  void Apply(const fs::path& p_folder) {
    const fs::path path = p_folder / to;
    std::error_code fault;
    if (data) {
      if (!from.empty()) fs::remove(p_folder / from, fault);  // first, or the end of the program could leave both
      try {
        Files::Write(path, *data);
      } catch (const Error&) {  // a full disk: it isn't kept
        return;
      }
    } else {
      fs::rename(p_folder / from, path, fault);
    }
    isDone = !fault;
    isTouched = CacheAccessTracker::TouchFile(path);
  }
};

struct StoredFile {
  fs::path path;
  std::uintmax_t size = 0;
};

std::vector<StoredFile> Measure(const fs::path& p_folder) {
  std::vector<StoredFile> files;
  for (const fs::path& path : Files::List(p_folder)) {
    std::error_code fault;
    const std::uintmax_t size = fs::file_size(path, fault);
    if (!fault) files.push_back({path, size});
  }
  return files;
}

}  // namespace

// The inherited fields tell what the name should be, while `file` is the name last written. The
// two differ as long as a change waits in _changed.
struct Cache::Entry : CacheFileName {
  std::string file;    // its name on the disk; empty while it isn't there
  SharedText unsaved;  // what the disk doesn't have yet
};

Cache::Cache(const std::string& p_cacheDirectory)
    : _cachePath(Files::PersistentFolder() / p_cacheDirectory), _cacheAccessTracker(p_cacheDirectory) {
  std::error_code ignored;
  // One file is left for each key. If 100 is known and 160 turns up, the file of 100 is removed;
  // with equal times the first one met stays. Files whose names can't be parsed are removed too,
  // so nothing else may live in this folder.
  for (const fs::path& path : Files::List(_cachePath)) {
    const std::optional<CacheFileName> name = CacheFileName::Parse(path.filename().native());
    const EntryPtr known = name ? Find(name->key) : nullptr;
    if (!name || (known && known->savedAt >= name->savedAt)) {
      fs::remove(path, ignored);
      continue;
    }
    if (known) fs::remove(PathOf(*known), ignored);
    _entries[name->key] = std::make_shared<Entry>(Entry{*name, path.filename(), nullptr});
  }
}

Cache::~Cache() {
  EndReferences();
}

void Cache::SetLimits(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck) {
  _cacheMaxSize = static_cast<std::uintmax_t>(std::max(p_cacheMaxSize, 0)) * s_megabyte;
  _cacheAdmissibleSize = static_cast<std::uintmax_t>(std::max(p_cacheAdmissibleSize, 0)) * s_megabyte;
  _timeBetweenCacheSizeCheck = p_timeBetweenCacheSizeCheck * 60.0;
}

Cache::EntryPtr Cache::Find(const std::string& p_key) const {
  const auto found = _entries.find(p_key);
  return found == _entries.end() ? nullptr : found->second;
}

fs::path Cache::PathOf(const Entry& p_entry) const {
  // Joining an empty name would give the folder itself, and Forget would then try to remove that.
  return p_entry.file.empty() ? fs::path() : _cachePath / p_entry.file;
}

std::optional<std::string> Cache::HasData(std::string_view p_url) const {
  const EntryPtr entry = Find(CacheFileName::ForUrl(p_url).key);
  return entry ? std::optional(entry->token) : std::nullopt;
}

bool Cache::IsDataValid(std::string_view p_url) const {
  // Saved at 1000 for 7200 seconds, it is fresh up to 8199 and stale from 8200 on.
  const EntryPtr entry = Find(CacheFileName::ForUrl(p_url).key);
  const std::int64_t now = Now();
  // What was stored while the clock stood in the future would be fresh until then.
  return entry && entry->savedAt <= now && now < entry->savedAt + entry->maxAge;
}

Task<std::optional<Cache::Content>> Cache::LoadFromCache(std::string p_url) {
  struct Reading {
    SharedText data;
    bool isTouched;
  };
  const std::string key = CacheFileName::ForUrl(p_url).key;
  // Each round looks the entry up anew. Holding it also raises its use count, which keeps
  // RemoveOldFiles away from the file during the reading.
  while (const EntryPtr entry = Find(key)) {
    if (entry->unsaved) co_return Content(entry->unsaved, entry->token);
    // Copied before the wait, because SaveInCache may give the entry another ETag meanwhile, which
    // wouldn't belong to the text being read.
    const std::string token = entry->token;
    const fs::path path = PathOf(*entry);
    auto read = [path] {
      std::optional<std::string> data = Files::ReadText(path);
      return Reading{data ? std::make_shared<const std::string>(std::move(*data)) : nullptr,
                     CacheAccessTracker::TouchFile(path)};
    };
    Reading reading = co_await OnWorker(read);
    if (reading.data) {
      // This changes the tracker's map, which has no lock, so it is done here and not in the
      // worker.
      if (!reading.isTouched) _cacheAccessTracker.Touch(path);
      co_return Content(reading.data, token);
    }
    // It may just have got another name or other content.
    if (_writing.IsRunning()) {
      co_await _writing;
    } else if (PathOf(*entry) == path) {
      Forget(entry);
    }
  }
  co_return std::nullopt;
}

void Cache::SaveInCache(std::string_view p_url, SharedText p_data, int p_cacheControl, std::string p_token) {
  // With the limit still at 0, this refuses every text. What was kept for the address before stays
  // as it is.
  if (p_url.empty() || !p_data || p_data->empty() || p_data->size() > _cacheMaxSize) return;
  const CacheFileName name = CacheFileName::ForUrl(p_url);
  EntryPtr& entry = _entries[name.key];
  if (!entry) entry = std::make_shared<Entry>(Entry{name, "", nullptr});
  entry->unsaved = std::move(p_data);
  entry->token = std::move(p_token);
  SetFresh(entry, p_cacheControl);
}

void Cache::UpdateValidTime(std::string_view p_url, int p_cacheControl, std::string_view p_token) {
  const EntryPtr entry = Find(CacheFileName::ForUrl(p_url).key);
  // With another ETag the server's word is about other content than what is kept here, so its time
  // isn't renewed.
  if (entry && entry->token == p_token) SetFresh(entry, p_cacheControl);
}

void Cache::SetFresh(const EntryPtr& p_entry, int p_cacheControl) {
  p_entry->savedAt = Now();
  p_entry->maxAge = p_cacheControl > 0 ? p_cacheControl : DEFAULT_CACHE_CONTROL;
  if (std::ranges::find(_changed, p_entry) == _changed.end()) _changed.push_back(p_entry);
  // A running writer finds the entry in its next round. A second one could work on the same file
  // at the same time.
  if (!_writing.IsRunning()) _writing = WriteChanges();
}

void Cache::Remove(std::string_view p_url) {
  if (const EntryPtr entry = Find(CacheFileName::ForUrl(p_url).key)) Forget(entry);
}

void Cache::Forget(const EntryPtr& p_entry) {
  std::error_code ignored;
  fs::remove(PathOf(*p_entry), ignored);
  // Also takes back a change that still waits. The key is freed only if it still belongs to this
  // entry, as a newer one may have taken it.
  std::erase(_changed, p_entry);
  if (Find(p_entry->key) == p_entry) _entries.erase(p_entry->key);
}

Task<> Cache::WriteChanges() {
  co_await NextFrame();  // what comes in one frame is written together
  while (!_changed.empty()) {
    // What is saved during the waits below goes into the emptied list and gets a round of its own.
    const std::vector<EntryPtr> entries = std::exchange(_changed, {});
    std::vector<FileChange> changes;
    std::uintmax_t newBytes = 0;
    for (const EntryPtr& entry : entries) {
      changes.push_back({entry->file, entry->ToText(), entry->unsaved});
      // A file about to be replaced is still counted in the folder as well, so the sum is rather
      // too high than too low.
      if (entry->unsaved) newBytes += entry->unsaved->size();
    }
    if (newBytes > 0) co_await RemoveOldFiles(newBytes);
    auto apply = [changes = std::move(changes), folder = _cachePath](const std::stop_token& p_stop) mutable {
      for (FileChange& change : changes) {
        // A stop takes effect between two files, so a change that has begun is carried through.
        if (!p_stop.stop_requested()) change.Apply(folder);
      }
      return std::move(changes);
    };
    changes = co_await OnWorker(apply);
    for (std::size_t i = 0; i < entries.size(); ++i) {
      const EntryPtr& entry = entries[i];
      const FileChange& change = changes[i];
      entry->file = change.isDone ? change.to : "";
      if (change.isDone && !change.isTouched) _cacheAccessTracker.Touch(PathOf(*entry));
      // If SaveInCache brought another text during the writing, the pointers differ and the new
      // one stays for the next round.
      if (entry->unsaved == change.data) entry->unsaved = nullptr;
      const bool isGone = !change.isDone && !entry->unsaved;
      // An entry removed during the writing is no longer in the index, yet the worker may have
      // written its file. Its name was set above, so Forget can delete it now.
      if (isGone || Find(entry->key) != entry) Forget(entry);
    }
  }
}

/// Once in a while, when the folder has grown too large: what was not used for the longest time goes.
Task<> Cache::RemoveOldFiles(std::uintmax_t p_newBytes) {
  const double now = Time::RealSinceStart();
  if (_lastTimeCacheSizeCheck && now - *_lastTimeCacheSizeCheck <= _timeBetweenCacheSizeCheck) co_return;
  _lastTimeCacheSizeCheck = now;

  auto measure = [folder = _cachePath] { return Measure(folder); };
  const std::vector<StoredFile> files = co_await OnWorker(measure);
  std::uintmax_t size = p_newBytes;
  for (const StoredFile& file : files) size += file.size;
  // With 100 MB allowed and 80 to be left, 95 in the folder and 10 new make 105. If the oldest
  // files have 20 each, two go: 85 is still too much, 65 is enough.
  if (size <= _cacheMaxSize) co_return;

  std::vector<std::pair<std::int64_t, const StoredFile*>> byAge;
  for (const StoredFile& file : files) byAge.emplace_back(_cacheAccessTracker.GetLastAccess(file.path), &file);
  std::ranges::sort(byAge);
  std::vector<fs::path> old;
  for (const auto& [lastAccess, file] : byAge) {
    if (size <= _cacheAdmissibleSize) break;
    const std::optional<CacheFileName> name = CacheFileName::Parse(file->path.filename().native());
    const auto entry = name ? _entries.find(name->key) : _entries.end();
    if (entry != _entries.end()) {
      // The index holds one reference itself; a second one belongs to a loading, a waiting change
      // or the batch now being written.
      if (entry->second.use_count() > 1) continue;  // being read or written
      // Leaves the index before the file is deleted, so that no new loading starts on it.
      // WriteChanges waits for this task, so text saved again under the key is written after the
      // deletion.
      _entries.erase(entry);
    }
    old.push_back(file->path);
    size -= file->size;
  }
  auto remove = [old] {
    std::error_code ignored;
    for (const fs::path& path : old) fs::remove(path, ignored);
  };
  co_await OnWorker(remove);
}

}  // namespace orlax
