#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "engine/documents/Value.h"

namespace orlax::sample {

/// The documents of one match as they stand at any time. Paths are below the match's own: "matchInfo/live",
/// "players/1001", or an empty one for the match's document.
class IMatchDocuments {
 public:
  virtual ~IMatchDocuments() = default;

  virtual std::optional<Value> Document(std::string_view p_path, std::int64_t p_now) const = 0;
  /// In order; each item is a map with "_id" and "content". None when it isn't a collection of this match.
  virtual std::optional<Value::ValueList> Collection(std::string_view p_path, std::int64_t p_now) const = 0;
  /// When something of the match changes next; none after its end.
  virtual std::optional<std::int64_t> NextChange(std::int64_t p_after) const = 0;
};

/// A path of a key of which copies are kept for the replay clock: "<key>/live", "<key>/live/items/<id>",
/// "<key>/synchro", "<key>/synchro/data/<time>" or "<key>/synchro/data/<time>/items/<id>".
struct TimedPath {
  std::string_view key;
  bool isListOfTimes = false;
  std::optional<std::int64_t> time = {};  // none for the live one
  std::string_view item = {};             // empty for the key's own document

  /// None when the path belongs to no such key. One that leads nowhere has an empty key.
  static std::optional<TimedPath> Read(std::string_view p_path, std::span<const std::string_view> p_keys);
};

}  // namespace orlax::sample
