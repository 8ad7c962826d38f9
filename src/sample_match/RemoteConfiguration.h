#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/documents/Value.h"
#include "sample_match/teams/TeamSheet.h"

/// What the service tells the application before any match: how to behave, and which match to open.
namespace orlax::sample {

struct RemoteSetup {
  std::string service;             // "http://127.0.0.1:1234"
  std::optional<TeamSport> sport;  // of the match to open; none for tennis
  std::int64_t shownAfterEnd = 0;  // the time that its court shows once it is over
  bool isTestDevice = false;
};

using DocumentsById = std::vector<std::pair<std::string_view, Value>>;

/// The collection "orlaxConfig/tennis/config".
DocumentsById RemoteConfiguration(const RemoteSetup& p_setup);

/// The documents below "orlaxConfig/tennis/matches". Each names matches in another form.
DocumentsById MatchSelections(std::string_view p_current);

}  // namespace orlax::sample
