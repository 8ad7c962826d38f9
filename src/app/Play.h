#pragma once

namespace orlax {

struct Arguments;

/// Shows a match in a window until the person closes it.
void PlayInWindow(const Arguments& p_arguments);

/// Writes the picture that the arguments ask for, and what a screen reader would say of it.
void TakePicture(const Arguments& p_arguments);

}  // namespace orlax
