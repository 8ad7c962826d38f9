#pragma once

#include <cmath>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace orlax {

/// Statistics documents hold their numbers as texts: "12", "54.3". None for anything else.
inline std::optional<float> DocumentNumber(std::string_view p_text) {
  const auto number = NumberFromText<float>(Trimmed(p_text));
  return number && std::isfinite(*number) ? number : std::nullopt;
}

}  // namespace orlax
