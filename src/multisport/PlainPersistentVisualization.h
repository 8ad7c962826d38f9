#pragma once

#include "multisport/PersistentVisualization.h"

namespace orlax {

/// The live overlay of sports of which only the selected player is marked.
class VisualizationControllerPersistentPlain final : public VisualizationControllerPersistent {
 public:
  // Set by the template
  Ref<PlayerPersistentViewPoolController> _PlayerViewPoolController;
  Ref<PlayerPersistent> _PlayerPersistent;

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override {
    VisualizationControllerPersistent::Init(p_instanceId, p_infos);
    _PlayerViewPoolController->InitPool(Players());
    _PlayerPersistent->Init(p_instanceId, _PlayerViewPoolController);
  }
  void Release() override {
    VisualizationControllerPersistent::Release();
    _PlayerViewPoolController->DestroyPool();
  }
  void OnLateStep() override { _PlayerPersistent->UpdatePlayersPersitentUI(PersistentStatusType::Classic); }
};

}  // namespace orlax
