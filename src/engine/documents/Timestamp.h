#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace orlax {

/// An instant of a database document: seconds since the Unix epoch, and nanoseconds within the second.
class Timestamp {
 public:
  static constexpr std::int64_t MinSeconds = -62135596800;  // 0001-01-01T00:00:00Z
  static constexpr std::int64_t MaxSeconds = 253402300799;  // 9999-12-31T23:59:59Z

  constexpr Timestamp() = default;
  /// Raises `ArgumentError` outside the range.
  Timestamp(std::int64_t p_seconds, std::int32_t p_nanoseconds);
  static Timestamp FromMilliseconds(std::int64_t p_unixMilliseconds);
  /// ISO 8601 and the common forms of dates; a text without a zone is read as UTC.
  static std::optional<Timestamp> Parse(std::string_view p_text);

  std::int64_t Seconds() const { return _seconds; }
  std::int32_t Nanoseconds() const { return _nanoseconds; }
  /// Unix time; what is finer is cut off.
  std::int64_t ToMilliseconds() const { return _seconds * 1000 + _nanoseconds / 1'000'000; }
  /// "2024-05-06T14:30:00.250Z"
  std::string ToIso() const;
  /// "Timestamp: 2024-05-06T14:30:00.250Z"
  std::string ToString() const { return "Timestamp: " + ToIso(); }

  constexpr auto operator<=>(const Timestamp&) const = default;

 private:
  std::int64_t _seconds = 0;
  std::int32_t _nanoseconds = 0;
};

}  // namespace orlax
