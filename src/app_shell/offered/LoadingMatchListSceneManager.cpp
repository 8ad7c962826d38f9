/*
 * Loads the next scene by build index on top of this one, 2 from 1, and unloads this one on the
 * first loading event. It subscribes before the load starts, so that the event can't be missed.
 */
#include "app_shell/offered/LoadingMatchListSceneManager.h"

#include "app_shell/splash/MatchListSceneManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/scene/Scenes.h"

namespace orlax {

void LoadingMatchListSceneManager::OnWake() {
  if (!PreloadSceneManager::CheckIsReady()) return;
  MatchListSceneManager::FirstLoadingDoneEvent().Add(*this, &LoadingMatchListSceneManager::OnFirstLoadingDone);
  Scenes::Current().LoadAsync(Object().GetScene().BuildIndex() + 1, SceneLoad::Add);
}

void LoadingMatchListSceneManager::OnFirstLoadingDone() {
  MatchListSceneManager::FirstLoadingDoneEvent().Remove(*this, &LoadingMatchListSceneManager::OnFirstLoadingDone);
  Scenes::Current().UnloadAsync(ThisScene);
}

}  // namespace orlax
