#pragma once

#include <string>

#include "app_shell/LoadingWatchdog.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "match_data/Listening.h"

namespace orlax {

class PostGameSceneController;

/// Shows the summary of a finished match before it is opened. Opens any other match at once.
class PostGameSceneManager final : public Component {
 public:
  // Set by the scene
  Ref<orlax::PostGameSceneController> PostGameSceneController;
  std::string NextSceneName3D = "MainScene";

  void StartMatchInfosReception();

  void OnWake() override;
  void OnStart() override;

 private:
  Task<> ReceiveMatch();
  /// All points of the match are replayed there, or only the key points.
  void OpenMatch(const char* p_pointsReplayMode);
  Task<> LoadNextScene();
  void Fail(const char* p_code);

  LoadingWatchdog _watchdog;
  Task<> _reception, _leaving;
  Listening _recordings;
};

}  // namespace orlax
