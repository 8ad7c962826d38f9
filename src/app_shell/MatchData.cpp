/*
 * Hands out one shared instance of each match record, kept in a function-local static.
 */
#include "app_shell/MatchData.h"

#include "engine/core/ProcessWide.h"

namespace orlax {

MatchListData& MatchListData::Current() {
  static ProcessWide<MatchListData> s_current;
  return *s_current;
}

MatchData& MatchData::Current() {
  static ProcessWide<MatchData> s_current;
  return *s_current;
}

}  // namespace orlax
