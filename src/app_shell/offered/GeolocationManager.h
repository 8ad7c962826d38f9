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
/// answer here, and may choose a match's videos by it:
///
///   GeolocationManager::LastGeolocationReceived() = ReadRecord<IpApiModel>(ParseJson(answer.body));
///   SetViewer([] { return Viewer{language, GeolocationManager::LastGeolocationReceived()->countryCode}; });
namespace GeolocationManager {

/// None before the first answer.
std::optional<IpApiModel>& LastGeolocationReceived();

}  // namespace GeolocationManager

}  // namespace orlax
