/*
 * Finds a stadium's options by id, in a list that may be missing.
 */
#include "match_data/models/DependantInfosModels.h"

#include <algorithm>

namespace orlax {

const InvXZOptions* StadiumDependantInfos::TryGetInvXZOptions(std::string_view p_id) const {
  if (!invOptionsList) return nullptr;
  const auto& options = invOptionsList->invOptions;
  const auto found = std::ranges::find(options, p_id, &InvXZOptions::invId);
  // Points into the list, so it mustn't outlive it.
  return found == options.end() ? nullptr : &*found;
}

}  // namespace orlax
