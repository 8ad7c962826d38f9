/*
 * Turns a path or web address into a parsed asset bundle. A request goes through the shared table
 * s_bundles; what has to be loaded is looked for as a local file first, unless the path begins
 * with "http", and otherwise downloaded. A download reads the manifest, then tries the copy kept
 * on this device, and fetches the bundle itself only when that copy doesn't fit. Reading, parsing
 * and writing files run on workers, with copies of what they need. Both public functions use the
 * path as the key, so they must be given the same spelling.
 */
#include "foundation/cache/AssetBundleManager.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Hash.h"
#include "engine/core/ProcessWide.h"
#include "engine/core/Text.h"
#include "engine/files/Files.h"
#include "engine/loop/Waits.h"
#include "engine/network/Http.h"
#include "foundation/cache/SharedResources.h"

namespace orlax {

namespace {

ProcessWide<SharedResources<const AssetBundle>> s_bundles;

/// What a bundle's manifest tells.
struct Manifest {
  explicit Manifest(std::string_view p_text) {
    std::vector<std::string_view> lines;
    while (!p_text.empty()) {
      const std::size_t end = std::min(p_text.find('\n'), p_text.size());
      lines.push_back(Trimmed(p_text.substr(0, end)));
      // The last line may have no line break. For "b" alone, end is 1 and so is the size, and
      // removing end + 1 characters would go past the end.
      p_text.remove_prefix(std::min(end + 1, p_text.size()));
    }
    const bool hasEngineVersion = std::ranges::any_of(
        lines, [](std::string_view p_line) { return p_line.find("EngineVersion:") != std::string_view::npos; });
    const std::string_view sum = ValueIn(lines, hasEngineVersion ? 2 : 1, "CRC:");
    // When there are no digits, or the number is too large, from_chars leaves crc at 0, which
    // counts as not told.
    std::from_chars(sum.data(), sum.data() + sum.size(), crc);
    const std::string_view digits = ValueIn(lines, hasEngineVersion ? 7 : 5, "Hash:");
    const bool isHash =
        digits.size() == 32 && digits.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
    if (isHash && digits.find_first_not_of('0') != std::string_view::npos) hash = digits;
  }

  /// What follows the first colon of that line, up to the next one.
  static std::string_view ValueIn(const std::vector<std::string_view>& p_lines, std::size_t p_line,
                                  std::string_view p_key) {
    if (p_line >= p_lines.size() || p_lines[p_line].find(p_key) == std::string_view::npos) return {};
    const std::string_view value = p_lines[p_line].substr(p_lines[p_line].find(':') + 1);
    return Trimmed(value.substr(0, value.find(':')));
  }

  bool Fits(std::string_view p_file) const { return !p_file.empty() && (crc == 0 || Crc32(p_file) == crc); }

  std::uint32_t crc = 0;  // 0 when it isn't told
  std::string hash;       // 32 hexadecimal digits, or empty
};

/// The last download of a bundle, behind a line with its hash.
std::filesystem::path KeptPath(std::string_view p_url) {
  return Files::PersistentFolder() / "Bundles" / Md5(p_url);
}

/// What was kept, if it is what the manifest speaks of. Without a manifest anything will do. Empty otherwise.
std::string ReadKept(const std::filesystem::path& p_path, const Manifest& p_manifest) {
  std::string file = Files::ReadText(p_path).value_or("");
  const std::size_t end = std::min(file.find('\n'), file.size());
  // A manifest with a checksum but no hash refuses the kept file, as nothing tells its version. If
  // the manifest couldn't be had, both are missing and any kept bundle that isn't empty serves.
  const bool isMeant = p_manifest.hash.empty() ? p_manifest.crc == 0 : file.substr(0, end) == p_manifest.hash;
  file.erase(0, end + 1);
  return isMeant && p_manifest.Fits(file) ? file : std::string();
}

AssetBundlePtr Parse(std::string_view p_file) {
  return std::make_shared<const AssetBundle>(AssetBundle::Read(p_file));
}

Task<AssetBundlePtr> Download(std::string p_url) {
  const HttpResponse description = co_await Http::Send(p_url + ".manifest");
  const Manifest manifest(description.Succeeded() ? description.body : "");
  const std::filesystem::path path = KeptPath(p_url);
  auto read = [=]() -> AssetBundlePtr {
    const std::string file = ReadKept(path, manifest);
    return file.empty() ? nullptr : Parse(file);
  };
  AssetBundlePtr kept = co_await OnWorker(read);
  if (kept) co_return kept;

  HttpResponse answer = co_await Http::Send(p_url);
  if (answer.Succeeded() && !manifest.Fits(answer.body)) answer.error = "the checksum is wrong";
  if (!answer.error.empty()) {
    throw Error("Failed to download bundle " + p_url.substr(p_url.rfind('/') + 1) + " from URL '" + p_url + "' :\n\t" +
                answer.error);
  }
  auto parse = [=, file = std::move(answer.body)] {
    // Parsing comes before writing, so a bundle on which Parse throws is never kept.
    AssetBundlePtr bundle = Parse(file);
    try {
      Files::Write(path, manifest.hash + "\n" + file);
    } catch (const Error&) {  // a full disk: it will be downloaded again
    }
    return bundle;
  };
  co_return co_await OnWorker(parse);
}

Task<AssetBundlePtr> LoadNew(std::string p_path) {
  if (p_path.starts_with("http")) co_return co_await Download(p_path);
  auto read = [p_path]() -> AssetBundlePtr {
    const std::optional<std::string> file = Files::ReadText(p_path);
    return file ? Parse(*file) : nullptr;
  };
  AssetBundlePtr local = co_await OnWorker(read);
  if (local) co_return local;
  // What isn't found as a file is taken for an address as it stands, so a wrong local path ends in
  // the download's Error.
  co_return co_await Download(p_path);
}

}  // namespace

Task<AssetBundlePtr> AssetBundleManager::LoadAssetBundle(std::string p_path) {
  auto load = [p_path] { return LoadNew(p_path); };
  co_return co_await s_bundles->Get(p_path, std::move(load));
}

AssetBundlePtr AssetBundleManager::TryGetBundleFromPath(const std::string& p_path) {
  return s_bundles->Find(p_path);
}

}  // namespace orlax
