/*
 * Decides from an event's document whether it counts towards the match, which neither shootout
 * kicks nor goals taken back do.
 */
#include "multisport/data/EventRules.h"

#include "match_data/DataDocument.h"
#include "match_data/models/MatchEventModels.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

bool EventRules::WasTakenBack(const DataDocument& p_event) {
  return p_event.GetClassValueOrSetDefault<bool>("shot.disallowedAfterReview");
}

bool EventRules::Counts(const DataDocument& p_event) {
  constexpr int shot = 4, goal = 5;
  const auto idOf = [&](const char* p_field) { return p_event.GetClassValueOrSetDefault<match::IdName>(p_field).id; };
  const int type = idOf("type");
  // Both conditions are needed: a shot in normal play counts, and so does an event of another type
  // during the shootout.
  const bool isKick =
      (type == shot || type == goal) && idOf("period") == match::MatchInfosModel::PERIOD_ID_PENALTY_SHOOTOUT;
  return !isKick && !WasTakenBack(p_event);
}

}  // namespace orlax
