#pragma once

#include "engine/loop/Task.h"

namespace orlax {

/// Makes the letters of all texts ready, and digits, names' letters and icons, a few in each frame: the first showing
/// of a screen would wait for them. Runs during the start, once the texts of the language are there.
Task<> WarmUpScreens();

}  // namespace orlax
