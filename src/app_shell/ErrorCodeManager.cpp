/*
 * Logs a status error code, then keeps it for the fail screen.
 */
#include "app_shell/ErrorCodeManager.h"

namespace orlax {

void ErrorCodeManager::SetStatusErrorCode(const std::string& p_code) {
  Log::Info("ORLAX_LOGS: Setting status error code to " + p_code);
  _currentStatusErrorCode = p_code;
}

}  // namespace orlax
