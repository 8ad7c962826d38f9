#include "match_data/receivers/TwoTeamsMatchInfos.h"

#include <utility>

#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {
ProcessWide<TwoTeamsMatchInfosController> s_live;
ProcessWide<TwoTeamsStaticMatchInfosController> s_static;
}  // namespace

TwoTeamsMatchInfosController& TwoTeamsMatchInfosController::Current() {
  return *s_live;
}
TwoTeamsStaticMatchInfosController& TwoTeamsStaticMatchInfosController::Current() {
  return *s_static;
}

// Lets the getters return a reference while there are no infos.
const match::Team& TwoTeamsStaticMatchInfosController::Nobody() {
  static const match::Team nobody;
  return nobody;
}

// Replaces both names at once, an empty one included, and outlasts a change of the infos.
void TwoTeamsStaticMatchInfosController::OverrideNames(std::string p_home, std::string p_away) {
  _names = {true, std::move(p_home), std::move(p_away)};
}
void TwoTeamsStaticMatchInfosController::OverrideShortNames(std::string p_home, std::string p_away) {
  _shortNames = {true, std::move(p_home), std::move(p_away)};
}

}  // namespace orlax
