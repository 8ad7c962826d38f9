/*
 * Splits a path into its key, time and item by cutting known pieces off its front, one after
 * another. The result holds views into the path and the keys, so both must outlive it.
 */
#include "sample_match/IMatchDocuments.h"

#include <charconv>

namespace orlax::sample {

std::optional<TimedPath> TimedPath::Read(std::string_view p_path, std::span<const std::string_view> p_keys) {
  for (const std::string_view key : p_keys) {
    // The slash must follow directly, so a key doesn't match a longer name that merely starts with
    // it.
    if (!p_path.starts_with(key) || p_path.size() <= key.size() || p_path[key.size()] != '/') continue;
    std::string_view rest = p_path.substr(key.size() + 1);
    TimedPath path{.key = key};
    constexpr std::string_view copies = "synchro/data/", live = "live", items = "/items/";
    if (rest == "synchro") {
      path.isListOfTimes = true;
      return path;
    }
    if (rest.starts_with(copies)) {
      rest.remove_prefix(copies.size());
      std::int64_t time = 0;
      const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), time);
      // Without a number, or with one too large for 64 bits, the path leads nowhere.
      if (error != std::errc()) return TimedPath();
      path.time = time;
      rest.remove_prefix(static_cast<std::size_t>(end - rest.data()));
    } else if (rest.starts_with(live)) {
      rest.remove_prefix(live.size());
    } else {
      return TimedPath();
    }
    if (rest.empty()) return path;
    // Also catches leftovers after the time: "synchro/data/12x" leaves "x" here.
    if (!rest.starts_with(items)) return TimedPath();
    path.item = rest.substr(items.size());
    return path;
  }
  return std::nullopt;
}

}  // namespace orlax::sample
