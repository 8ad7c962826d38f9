#include "multisport/data/EventRules.h"

#include "match_data/DataDocument.h"

namespace orlax {

bool EventRules::WasTakenBack(const DataDocument& p_event) {
  return p_event.GetClassValueOrSetDefault<bool>("shot.disallowedAfterReview");
}

bool EventRules::Counts(const DataDocument& p_event) {
  return !WasTakenBack(p_event);
}

}  // namespace orlax
