#pragma once

#include <functional>
#include <string>

namespace orlax {

/// For whom a match's videos are chosen.
struct Viewer {
  std::string language;     // "English"
  std::string countryCode;  // "FR"; empty while nobody knows
};

/// The application tells where to ask, once it has translations and has looked up the region.
void SetViewer(std::function<Viewer()> p_source);
Viewer CurrentViewer();

}  // namespace orlax
