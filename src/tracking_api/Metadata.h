#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace orlax {

/// A value that travels with a frame or an entity, of the kind that the stream declared; none when that is unknown.
using MetadataValue = std::variant<std::monostate, std::int32_t, std::string, bool, float, double, std::int64_t>;

/// The value as another kind: halves round to even, text is read as a number, and what can't be converted gives 0,
/// false or an empty text. `T` is one of the kinds above.
template <class T>
T ConvertMetadata(const MetadataValue& p_value);

/// Few entries, each under a text of its own.
class Metadata {
 public:
  using Entry = std::pair<std::string, MetadataValue>;

  void Reserve(std::size_t p_count) { _entries.reserve(p_count); }
  /// Replaces what the key had.
  void Set(std::string_view p_key, MetadataValue p_value);
  /// Null when there is no such key.
  const MetadataValue* Find(std::string_view p_key) const;

  std::size_t Size() const { return _entries.size(); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }

 private:
  std::vector<Entry> _entries;
};

}  // namespace orlax
