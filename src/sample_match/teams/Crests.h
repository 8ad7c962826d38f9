#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace orlax::sample {

/// A club's crest as a PNG file, transparent around its shield. None for an unknown club.
std::optional<std::string> DrawCrest(std::string_view p_club, int p_size);

}  // namespace orlax::sample
