/*
 * Holds the launch parameters of the host and passes calls on to it through an event, or writes
 * them to the log as one line.
 */
#include "app_shell/host/HostApplication.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

HostApplication& HostApplication::Current() {
  static ProcessWide<HostApplication> s_current;
  return *s_current;
}

std::string HostApplication::LaunchParameter(std::string_view p_name) const {
  const auto found = LaunchParameters.find(p_name);
  return found == LaunchParameters.end() ? std::string() : found->second;
}

void HostApplication::Call(const std::string& p_method, const std::vector<std::string>& p_arguments) const {
  if (Called.HasListeners()) {
    Called.Raise(p_method, p_arguments);
    return;
  }
  // "setVideo" with the argument "42" gives "For the host application: setVideo 42".
  std::string text = "For the host application: " + p_method;
  for (const std::string& argument : p_arguments) text += " " + argument;
  Log::Info(text);
}

}  // namespace orlax
