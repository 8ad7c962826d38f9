#pragma once

#include <string>

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"

namespace orlax {

/// What the application asks of the device that it runs on. The host application and tests hear of each call; a device
/// without a window or without the means does nothing else.
class DeviceCalls {
 public:
  static DeviceCalls& Current();

  /// Shows a web page in the person's browser. Raises ArgumentError for anything but http and https addresses.
  void OpenAddress(const std::string& p_address);
  Event<const std::string&> AddressOpened;

  /// A buzz for the hand that holds it. Strength from 0 to 1.
  void Vibrate(float p_strength, float p_seconds);
  Event<float, float> Vibrated;
};

enum class ScreenOrientation : std::uint8_t { Portrait, LandscapeLeft, LandscapeRight };
ORLAX_ENUM_NAMES(ScreenOrientation, Portrait, LandscapeLeft, LandscapeRight)
/// How the picture stands. A screen that lies has its notch at the left, unless its safe area says otherwise.
ScreenOrientation GetScreenOrientation();

}  // namespace orlax
