#pragma once

#include <string>
#include <vector>

namespace orlax {

/// What would trouble a person on the screen as it stands, a line for each: texts that are cut, covered, in mirror
/// writing, too small to read or outside, keys in place of texts, controls that run into each other or can't be tapped,
/// strips that cover far more than they hold, and invisible things that take a tap; and numbers that a screen reader
/// says without a word.
///
///   for (const std::string& fault : ScreenFaults()) ADD_FAILURE() << fault;
///
/// It sees what lies over the picture, and not what stands in the scene. To be asked when everything has come to rest.
std::vector<std::string> ScreenFaults();

}  // namespace orlax
