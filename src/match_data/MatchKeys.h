#pragma once

#include "match_data/Data.h"

namespace orlax {

/// Every info key of the match database and where its data lies. A new document needs a line in MatchKeys.cpp and a
/// record; `Listen` (Listening.h) then follows it by its key. What lies somewhere else in each match, such as the
/// manifest of a tracking stream, is added while the application runs: `DataApiManager::AddDataToRetrieve`.
namespace MatchKeys {

/// The keys of the main data API.
DataTable Main();
/// Those of the data API that replays a single point.
DataTable Replay();

}  // namespace MatchKeys

}  // namespace orlax
