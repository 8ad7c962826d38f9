/*
 * Makes the first match of the list the current one, then loads the scene with the next build
 * index on top of this one. The scene's index is kept process-wide, so that the static UnLoad can
 * end the scene without having the component.
 */
#include "app_shell/splash/MatchListSceneManager.h"

#include "app_shell/MatchData.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/core/ProcessWide.h"
#include "engine/scene/Scenes.h"
#include "foundation/SequenceLogger.h"
#include "match_data/DataApiManager.h"

namespace orlax {

namespace {
struct MatchListScene {
  // Stays -1 until a match list scene has started, which makes UnLoad do nothing.
  int index = -1;
  Event<> firstLoadingDone;
};
ProcessWide<MatchListScene> s_scene;
}  // namespace

Event<>& MatchListSceneManager::FirstLoadingDoneEvent() {
  return s_scene->firstLoadingDone;
}

void MatchListSceneManager::OnWake() {
  PreloadSceneManager::CheckIsReady();
}

void MatchListSceneManager::ChooseMatch() {
  const MatchConfig match = MatchListData::Current().MatchList.at(0);
  MatchData::Current().MatchConfig = match;
  if (!match.matchId.empty()) DataApiManager::Instance()->SetCurrentMatchConfig(match);
  SequenceLogger::LogInformation("Choose match : " + match.matchId, match.matchId);
}

void MatchListSceneManager::OnStart() {
  FirstLoadingDoneEvent().Raise();
  ChooseMatch();
  // Stored before the load begins, because the scene that opens calls UnLoad, which needs it.
  s_scene->index = Object().GetScene().BuildIndex();
  // Ends with this scene: the host may take the application away in this very frame.
  StartTask(*this, [next = s_scene->index + 1] { return Scenes::Current().LoadAsync(next, SceneLoad::Add); });
}

void MatchListSceneManager::UnLoad() {
  if (s_scene->index != -1) Scenes::Current().UnloadAsync(s_scene->index);
}

}  // namespace orlax
