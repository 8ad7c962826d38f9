#pragma once

#include <optional>
#include <string>

#include "engine/documents/Record.h"

namespace orlax {

/// What a geolocation service on the web says of this device's address.
struct IpApiModel {
  std::string countryCode;  // "FR"
  ORLAX_RECORD(IpApiModel, countryCode)
};

/// The country that such a service has found, for hosts that don't name one. Nothing here asks it: who does, keeps the
/// answer here. Where a match's videos go by the country, `SetViewer` can then tell it.
///
///   GeolocationManager::LastGeolocationReceived() = ReadRecord<IpApiModel>(ParseJson(answer.body));
namespace GeolocationManager {

/// None before the first answer.
std::optional<IpApiModel>& LastGeolocationReceived();

}  // namespace GeolocationManager

}  // namespace orlax
