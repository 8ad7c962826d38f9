#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui_kit/kit/TextKey.h"

namespace orlax {

class CustomHoverButton;
class IStatisticsChoices;
class KrondoVisusController;
class Label;
class SceneObject;
class ThreeDStatsController;

struct MenuStatistic {
  const char* id;
  TextKey name;
};
/// Those of a tennis match, in their order. A new one is a line in the table of CourtStatistics.cpp.
std::vector<MenuStatistic> TennisStatistics();
/// Whether all that one of them shows lies within the court.
bool IsOfServes(const std::string& p_statistic);

/// The menu of the 3D statistics, on a screen's room.
ThreeDStatsController& AddStatisticsMenu(SceneObject& p_room, std::shared_ptr<IStatisticsChoices> p_choices);
/// The same for a sport with teams. Their statistics have filters of their own.
ThreeDStatsController& AddTeamStatisticsMenu(SceneObject& p_room, std::shared_ptr<IStatisticsChoices> p_choices,
                                             const std::vector<MenuStatistic>& p_statistics);
/// Turns a row with a text into one of the menu's choices, bright while it is chosen.
CustomHoverButton& MenuChoice(SceneObject& p_row, Label& p_text);
/// A row for filters, as wide as they are. Where the rest of the menu leaves it less room, it scrolls. Its parent is
/// what can be hidden.
SceneObject& FilterStrip(SceneObject& p_parent);

/// What `TennisStatistics` look like on the court, each with its figures over the picture.
KrondoVisusController& AddCourtStatistics(SceneObject& p_object, std::shared_ptr<IStatisticsChoices> p_choices);

}  // namespace orlax
