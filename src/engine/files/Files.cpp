#include "engine/files/Files.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <charconv>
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
    if (const char* home = std::getenv("HOME"); home && *home) return fs::path(home) / ".local/share/orlax";
    return fs::temp_directory_path() / "orlax";
  }
};
ProcessWide<Folders> s_folders;

/// New content grows in a file with this prefix, the number of the writing process, and a count.
constexpr std::string_view s_unfinished = ".unfinished-";

bool IsUnfinished(const fs::path& p_path) {
  return p_path.filename().native().starts_with(s_unfinished);
}

/// Whether the process that began an unfinished file is no more.
bool IsAbandoned(const fs::path& p_path) {
  const std::string name = p_path.filename();
  pid_t writer = 0;
  std::from_chars(name.data() + s_unfinished.size(), name.data() + name.size(), writer);
  return writer <= 0 || (kill(writer, 0) != 0 && errno == ESRCH);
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

template <class Content>
std::optional<Content> Read(const fs::path& p_path) {
  const Descriptor file(p_path, O_RDONLY);
  if (!file.IsOpen() && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
  struct stat facts {};
  if (file.IsOpen() && fstat(file.Number(), &facts) == 0) {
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
  static std::atomic<unsigned> s_count = 0;
  const fs::path folder = p_path.has_parent_path() ? p_path.parent_path() : ".";
  const fs::path unfinished =
      folder / (std::string(s_unfinished) + std::to_string(getpid()) + "-" + std::to_string(++s_count));

  std::error_code ignored;  // opening the file tells more
  fs::create_directories(folder, ignored);
  bool isStored = false;
  {
    const Descriptor file(unfinished, O_WRONLY | O_CREAT | O_TRUNC);
    isStored = file.IsOpen() && file.WriteAll(p_content) && fsync(file.Number()) == 0;
  }
  if (!isStored || rename(unfinished.c_str(), p_path.c_str()) != 0) {
    const std::string fault = LastFault();
    unlink(unfinished.c_str());
    throw Error(p_path.string() + " can't be written: " + fault);
  }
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
    } else if (IsAbandoned(entry->path())) {
      fs::remove(entry->path(), ignored);
    }
  }
  return files;
}

}  // namespace Files

}  // namespace orlax
