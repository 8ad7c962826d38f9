#pragma once

#include <array>
#include <memory>
#include <vector>

#include "match_data/Listening.h"
#include "stats3d/KrondoVisu.h"
#include "tennis_experience/IThreeDStatsController.h"

namespace orlax {

/// Owns the statistics that are drawn on the court: one for each that the menu offers.
class KrondoVisusController final : public Component, public IVisusController {
 public:
  // Set by the scene
  std::vector<Ref<KrondoVisu>> Visus;
  std::shared_ptr<IStatisticsChoices> Choices;

  void Init() override;
  void Show() override;
  void Hide() override;

 private:
  Ref<SceneObject> _root;
  std::array<Listening, 2> _playerStats;  // while shown
};

}  // namespace orlax
