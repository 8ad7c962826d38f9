#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"

namespace orlax {

/// The application that this one is a part of, if any: what it handed over at the start, and the calls back to it.
/// Whoever joins the two listens to `Called`. Without a listener the calls go to the log.
class HostApplication {
 public:
  static HostApplication& Current();

  /// By name: "ORLAX_SDK_MATCH_ID", "ORLAX_SDK_COUNTRY_CODE". A host may set them late; what counts is there when it is
  /// needed.
  std::map<std::string, std::string, std::less<>> LaunchParameters;
  /// Empty when there is no such one.
  std::string LaunchParameter(std::string_view p_name) const;

  /// The method's name, and its arguments.
  Event<const std::string&, const std::vector<std::string>&> Called;
  void Call(const std::string& p_method, const std::vector<std::string>& p_arguments) const;
};

}  // namespace orlax
