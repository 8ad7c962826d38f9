#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <system_error>

namespace orlax {

/// The number that a whole text stands for. None when it holds anything else, be it a blank, or when the number doesn't
/// fit. Doubles may come out as infinite or as no number: "inf" and "nan" are texts of theirs.
///
///   NumberFromText<int>("12")          12
///   NumberFromText<int>("12 m")        none
///   NumberFromText<unsigned>("ff", 16) 255
template <class Number, class... Format>
std::optional<Number> NumberFromText(std::string_view p_text, Format... p_format) {
  Number number{};
  const char* const end = p_text.data() + p_text.size();
  const std::from_chars_result read = std::from_chars(p_text.data(), end, number, p_format...);
  return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

}  // namespace orlax
