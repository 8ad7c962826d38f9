#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

#include "engine/core/Text.h"

namespace orlax {

/// Statistics documents hold their numbers as texts: "12", "54.3". None for anything else.
inline std::optional<float> DocumentNumber(std::string_view p_text) {
  const std::string_view text = Trimmed(p_text);
  float number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return std::nullopt;
  return number;
}

}  // namespace orlax
