#pragma once

#include <string>
#include <vector>

#include "engine/documents/Record.h"
#include "engine/maths/Color.h"

namespace orlax {

/// Who shows the match on television.
struct BreakBroadcasterInfos {
  std::string color;  // as in HTML
  std::string logo;   // address of the picture
  std::string name;
  std::string url;  // of the match's page
  ORLAX_RECORD(BreakBroadcasterInfos, color, logo, name, url)

  /// White when it can't be read.
  Color GetColor() const;
};

/// Those of one country; the first counts.
struct CountryBroadcasters {
  std::vector<BreakBroadcasterInfos> broadcasters;
  ORLAX_RECORD(CountryBroadcasters, broadcasters)
};

}  // namespace orlax
