#include "engine/files/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <random>
#include <system_error>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

namespace fs = std::filesystem;

struct Folders {
  fs::path persistent = DefaultPersistentFolder();
  fs::path assets = "assets";

  static fs::path DefaultPersistentFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / "orlax";
    const char* home = std::getenv("HOME");
    const passwd* account = home && *home ? nullptr : getpwuid(getuid());
    if (account) home = account->pw_dir;
    // Never in a folder that others may write to: they could put a link there.
    return fs::path(home && *home ? home : "/nonexistent") / ".local/share/orlax";
  }
};
ProcessWide<Folders> s_folders;

/// New content grows in a file with this prefix and a name of its own. Its writer keeps it locked: process numbers
/// wouldn't do, since programs in several containers may share a folder.
constexpr std::string_view s_unfinished = ".unfinished-";

bool IsUnfinished(const fs::path& p_path) {
  return p_path.filename().native().starts_with(s_unfinished);
}

std::string LastFault() {
  return std::generic_category().message(errno);
}

/// An open file or folder.
class Descriptor {
 public:
  Descriptor(const fs::path& p_path, int p_flags) : _number(open(p_path.c_str(), p_flags | O_CLOEXEC, 0644)) {}
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  ~Descriptor() {
    if (IsOpen()) close(_number);
  }

  bool IsOpen() const { return _number >= 0; }
  int Number() const { return _number; }
  /// Whether it still has a name in some folder.
  bool HasName() const {
    struct stat facts {};
    return fstat(_number, &facts) == 0 && facts.st_nlink > 0;
  }

  /// False with the reason in `errno`.
  bool WriteAll(std::string_view p_content) const {
    while (!p_content.empty()) {
      const ssize_t written = write(_number, p_content.data(), p_content.size());
      if (written < 0 && errno != EINTR) return false;
      if (written > 0) p_content.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
  }

 private:
  int _number;
};

/// Writes to a new file, which takes its name once it is complete. False with the reason in `errno`.
bool Store(const fs::path& p_path, std::string_view p_content) {
  std::random_device random;
  const std::string name = std::to_string(random()) + "-" + std::to_string(random());
  const fs::path unfinished = p_path.parent_path() / (std::string(s_unfinished) + name);
  const Descriptor file(unfinished, O_WRONLY | O_CREAT | O_EXCL);
  if (!file.IsOpen()) return false;
  flock(file.Number(), LOCK_EX);
  // Somebody may have taken it for an abandoned one in the moment before it was locked.
  if (!file.HasName()) return Store(p_path, p_content);
  if (file.WriteAll(p_content) && fsync(file.Number()) == 0 && rename(unfinished.c_str(), p_path.c_str()) == 0) {
    return true;
  }
  const int fault = errno;
  unlink(unfinished.c_str());
  errno = fault;
  return false;
}

/// Removes an unfinished file unless somebody still works on it.
void RemoveAbandoned(const fs::path& p_path) {
  const Descriptor file(p_path, O_RDONLY);
  if (file.IsOpen() && flock(file.Number(), LOCK_EX | LOCK_NB) == 0) unlink(p_path.c_str());
}

template <class Content>
std::optional<Content> Read(const fs::path& p_path) {
  const Descriptor file(p_path, O_RDONLY | O_NONBLOCK);  // opening a pipe would wait for who writes to it
  if (!file.IsOpen() && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
  struct stat facts {};
  if (file.IsOpen() && fstat(file.Number(), &facts) == 0) {
    if (!S_ISREG(facts.st_mode)) {  // a pipe or a device may have no end
      Log::Warning(p_path.string() + " can't be read: it isn't an ordinary file");
      return std::nullopt;
    }
    Content content(static_cast<std::size_t>(facts.st_size) + 1, 0);  // one more byte shows the end
    std::size_t length = 0;
    while (true) {
      if (length == content.size()) content.resize(length + 4096);  // it may have grown meanwhile
      const ssize_t count = read(file.Number(), content.data() + length, content.size() - length);
      if (count == 0) {
        content.resize(length);
        return content;
      }
      if (count < 0 && errno != EINTR) break;
      if (count > 0) length += static_cast<std::size_t>(count);
    }
  }
  Log::Warning(p_path.string() + " can't be read: " + LastFault());
  return std::nullopt;
}

}  // namespace

namespace Files {

const fs::path& PersistentFolder() {
  return s_folders->persistent;
}

void SetPersistentFolder(fs::path p_folder) {
  s_folders->persistent = std::move(p_folder);
}

const fs::path& AssetFolder() {
  return s_folders->assets;
}

void SetAssetFolder(fs::path p_folder) {
  s_folders->assets = std::move(p_folder);
}

std::optional<std::string> ReadText(const fs::path& p_path) {
  return Read<std::string>(p_path);
}

std::optional<std::vector<std::uint8_t>> ReadBytes(const fs::path& p_path) {
  return Read<std::vector<std::uint8_t>>(p_path);
}

void Write(const fs::path& p_path, std::string_view p_content) {
  const fs::path folder = p_path.has_parent_path() ? p_path.parent_path() : ".";
  std::error_code ignored;  // opening the file tells more
  fs::create_directories(folder, ignored);
  if (!Store(p_path, p_content)) throw Error(p_path.string() + " can't be written: " + LastFault());
  const Descriptor names(folder, O_RDONLY | O_DIRECTORY);
  if (names.IsOpen()) fsync(names.Number());  // the new name must outlast a power cut, too
}

void Write(const fs::path& p_path, const std::vector<std::uint8_t>& p_content) {
  Write(p_path, std::string_view(reinterpret_cast<const char*>(p_content.data()), p_content.size()));
}

std::vector<fs::path> List(const fs::path& p_folder) {
  std::vector<fs::path> files;
  std::error_code fault;
  for (fs::directory_iterator entry(p_folder, fault), end; !fault && entry != end; entry.increment(fault)) {
    std::error_code ignored;  // files may vanish while we look
    if (!entry->is_regular_file(ignored)) continue;
    if (!IsUnfinished(entry->path())) {
      files.push_back(entry->path());
    } else {
      RemoveAbandoned(entry->path());
    }
  }
  return files;
}

}  // namespace Files

}  // namespace orlax
