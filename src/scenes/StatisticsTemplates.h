#pragma once

#include <memory>

namespace orlax {

class IStatisticsChoices;
class KrondoVisusController;
class SceneObject;
class ThreeDStatsController;

/// The menu of the 3D statistics, on a screen's room.
ThreeDStatsController& AddStatisticsMenu(SceneObject& p_room, std::shared_ptr<IStatisticsChoices> p_choices);

/// What the menu's statistics look like on the court, each with its figures over the picture.
KrondoVisusController& AddCourtStatistics(SceneObject& p_object, std::shared_ptr<IStatisticsChoices> p_choices);

}  // namespace orlax
