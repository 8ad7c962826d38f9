#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace orlax::sample {

/// Draws the pictures that the documents name, as PNG files: "players/1001-head-medium.png",
/// "players/1001-hero-big.png", "flags/SWE-small.png", "broadcasters/GB.png". None for anything else.
std::optional<std::string> DrawPicture(std::string_view p_name);

}  // namespace orlax::sample
