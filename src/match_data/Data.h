#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/core/EnumNames.h"
#include "match_data/MatchConfig.h"

namespace orlax {

/// How a key is read on the replay clock.
enum class DataType {
  catchup = 0,      // stored copies, one for each time of a list
  timestamped = 1,  // a collection whose documents carry a "timestamp", cut at the clock
  noCatchup = 2     // as it is now
};
ORLAX_ENUM_NAMES(DataType, catchup, timestamped, noCatchup)

/// Where the data of one info key lies.
struct Data {
  DataType infosType = DataType::catchup;
  std::string path = {};   // with placeholders such as "{matchId}"
  bool hasItems = true;    // it is a collection, and not one document
  bool hasUpdate = false;  // the times of the stored copies are in the document itself, which has no live sub-path

  /// The path for a match, without any live or replay part; empty when there is no match.
  /// Raises `ArgumentError` for an id that leads elsewhere.
  std::string PathFor(const MatchConfig* p_match) const;

  /// Below that path: where the latest state lies, when copies of earlier ones lie beside it.
  std::string LivePart() const {
    if (infosType != DataType::catchup || hasUpdate) return {};
    return hasItems ? "/live/items" : "/live";
  }

  /// Whether one document is read, or a collection. `p_id` chooses a document of a collection.
  bool IsDocument(const std::string& p_id = {}) const { return !hasItems || !p_id.empty(); }

  bool operator==(const Data&) const = default;
};

/// Info keys and where their data lies. One table is shared by its data API and all that belongs to it, since keys are
/// added while they run.
using DataTable = std::map<std::string, Data>;
using DataTablePtr = std::shared_ptr<DataTable>;

}  // namespace orlax
