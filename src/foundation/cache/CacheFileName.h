#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace orlax {

/// What the name of a cached file tells:
///
///   <key of the address>__2024-05-01 13$$45$$30Z--<seconds that it stays fresh>_$<ETag>.jpg
struct CacheFileName {
  /// Without time and ETag.
  static CacheFileName ForUrl(std::string_view p_url);
  /// Nothing when it isn't such a name.
  static std::optional<CacheFileName> Parse(std::string_view p_fileName);

  std::string ToText() const;

  std::string key;
  std::string extension;
  std::int64_t savedAt = 0;  // Unix seconds
  int maxAge = 0;
  std::string token;  // the ETag without quotes, empty when there was none
};

}  // namespace orlax
