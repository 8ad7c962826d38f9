#pragma once

#include "court/PitchData.h"
#include "ui_kit/kit/TextKey.h"

namespace orlax {

class CanvasGroup;
class CustomHoverButton;
class SportStatistics;

/// In the corner below the match where each sport's figures are to be found, also in breaks.
CustomHoverButton& AddStatisticsButton(CanvasGroup& p_live, TextKey p_text);

/// The statistics of a sport, the menu to choose from them, and the button that opens it. None for a sport that has no
/// statistics. The button goes below `p_live`, which fades while they are open.
SportStatistics* AddSportStatistics(SceneObject& p_screen, CanvasGroup& p_live, Sport p_sport);

}  // namespace orlax
