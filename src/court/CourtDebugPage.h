#pragma once

namespace orlax {

class DebugOptionsController;

/// A page of the tools for test devices: what else can be drawn on a court that stands in a real stadium, and sliders
/// that move, turn and size the match's court.
void AddCourtDebugPage(DebugOptionsController& p_tools);

}  // namespace orlax
