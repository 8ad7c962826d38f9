#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace orlax {

/// A scene that is seen until the match list has loaded for the first time. The match list's scene is the next one; it
/// opens on top of this one, which ends itself.
class LoadingMatchListSceneManager final : public Component {
 public:
  std::string ThisScene;  // its own name; set by the scene

  void OnWake() override;

 private:
  void OnFirstLoadingDone();
};

}  // namespace orlax
