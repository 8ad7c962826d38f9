#pragma once

#include <optional>
#include <string_view>

#include "engine/documents/Value.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

/// The document of a player in "playerStats", in ice hockey, basketball and American football. None for a stranger.
std::optional<Value> PlayerFigures(const TeamSheet& p_sheet, std::string_view p_player, int p_minutes);

}  // namespace orlax::sample
