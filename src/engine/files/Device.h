#pragma once

#include <functional>
#include <string>

namespace orlax {

/// What the device tells about itself. A test or the host application may set any of it.
struct DeviceInfo {
  std::string country;               // of the locale, "FR"; empty when unknown
  std::string language = "English";  // English name of the system's language
  std::string culture = "en-US";
  std::function<float()> battery;  // its level at present: 0 to 1, or -1 when the device doesn't say
  std::string platform = "Linux";
  std::string version = "1.0.0";  // of the application
};

/// Read from the system at first use.
DeviceInfo& Device();

}  // namespace orlax
