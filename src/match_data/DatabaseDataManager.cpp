/*
 * Writes the warning about stopping an unset callback, named by callback id and filter id run
 * together.
 */
#include "match_data/DatabaseDataManager.h"

#include "engine/core/Log.h"

namespace orlax {

void DatabaseDataManager::WarnOfUnset(const DataRequest& p_request) {
  Log::Warning("Warning in Orlax Database Api : you're trying to stop listening with an unset callback " +
               p_request.callbackId + p_request.filterId);
}

}  // namespace orlax
