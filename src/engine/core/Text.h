#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace orlax {

/// Without the blanks and line ends around it.
inline std::string_view Trimmed(std::string_view p_text) {
  constexpr std::string_view blanks = " \t\r\n";
  const std::size_t start = p_text.find_first_not_of(blanks);
  if (start == std::string_view::npos) return {};
  return p_text.substr(start, p_text.find_last_not_of(blanks) - start + 1);
}

/// Whether two texts differ at most in the case of their letters a to z.
inline bool EqualInAnyCase(std::string_view p_a, std::string_view p_b) {
  const auto lower = [](char p_letter) {
    return p_letter >= 'A' && p_letter <= 'Z' ? static_cast<char>(p_letter + 'a' - 'A') : p_letter;
  };
  return std::equal(p_a.begin(), p_a.end(), p_b.begin(), p_b.end(),
                    [&](char p_first, char p_second) { return lower(p_first) == lower(p_second); });
}

/// In capital letters, of whatever script has them.
std::string ToUpperCase(std::string_view p_text);

}  // namespace orlax
