/*
 * Decides whether a match gets a summary or is opened at once, and gathers what the summary needs.
 * ReceiveMatch reads the static infos, then the lineups, and the live infos only to fill gaps,
 * while a watchdog limits the whole wait. It ends in the summary, in a fail screen or in
 * OpenMatch. The buttons of the summary lead to OpenMatch too, which loads the next scene.
 */
#include "tennis_experience/summary/PostGameSceneManager.h"

#include <algorithm>
#include <vector>

#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingView.h"
#include "app_shell/MatchData.h"
#include "app_shell/splash/MatchListSceneManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Scenes.h"
#include "match_data/Listening.h"
#include "match_data/models/LineupModels.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/summary/PostGameSceneController.h"

namespace orlax {

namespace {

constexpr int s_finished = 4;
constexpr const char* s_hasKeyMoments = "accessibility.hasKeyMoments";

}  // namespace

void PostGameSceneManager::OnWake() {
  PreloadSceneManager::CheckIsReady();
}

void PostGameSceneManager::OnStart() {
  PostGameSceneController->Init();
  PostGameSceneController->OnAllPointsClicked.Add(*this, [this] { OpenMatch("AllPoints"); });
  PostGameSceneController->OnKeyPointsClicked.Add(*this, [this] { OpenMatch("KeyPoints"); });
  StartMatchInfosReception();
}

// Also runs as the retry of the fail screen, so it starts from a clean state: the old error is
// reset and an earlier reception cancelled, lest two of them fill the same summary.
void PostGameSceneManager::StartMatchInfosReception() {
  ErrorCodeManager::Instance()->Reset();
  LoadingView::Instance()->ShowLoading();
  _reception.Cancel();
  _watchdog.Start({*this, [this] {
                     // Cancelled before the failure is shown, so that a late answer can't open the
                     // summary behind the fail screen.
                     _reception.Cancel();
                     Fail("NET-003");
                   }});
  _reception = ReceiveMatch();
}

Task<> PostGameSceneManager::ReceiveMatch() {
  MatchListSceneManager::ChooseMatch();
  const auto document = co_await Read<DataDocument>("matchInfosStatic");
  // An error while reading can be tried again through Fail. A document that isn't there gets a
  // screen of its own, without a retry.
  if (!document.error.empty()) {
    Fail("DATABASE-003");
    co_return;
  }
  if (!document) {
    _watchdog.Stop();
    LoadingView::Instance()->ShowFailScreen(FailReason::MatchIdNotFound);
    co_return;
  }
  auto infos = document->ConvertTo<match::TennisMatchInfosModel>();
  // Any other status, or a side that is missing, skips the summary and goes straight to the match.
  if (infos->status.id != s_finished || !infos->contestantA || !infos->contestantB) {
    OpenMatch("AllPoints");
    co_return;
  }
  // Without lineups the infos have names, too.
  const auto lineups = co_await Read<std::vector<match::TennisLineup>>("playerLineup");
  // Failed or missing lineups become an empty list. Then find answers null for every id, and the
  // looks have to come from the infos.
  const auto players = lineups.record.value_or(std::vector<match::TennisLineup>());
  const bool hasScore = !infos->contestantA.score.set.empty();
  if (!hasScore || infos->winner.empty()) {  // the live infos alone may tell it
    if (const auto live = co_await Read<match::TennisMatchInfosModel>("matchInfos")) {
      // Static values win, and each gap is filled by itself: with a static winner but no sets, the
      // winner stays while both scores and the current state come from the live infos.
      if (infos->winner.empty()) infos->winner = live->winner;
      if (!hasScore) {
        infos->contestantA.score = live->contestantA.score;
        infos->contestantB.score = live->contestantB.score;
        infos->current = live->current;
      }
    }
  }
  // All reading is done, so the time limit must not strike once the summary is up.
  _watchdog.Stop();
  const auto find = [&players](const std::string& p_id) -> const match::Lineup* {
    const auto player = std::ranges::find(players, p_id, &match::TennisLineup::id);
    // The pointer leads into players, which lives only as long as this coroutine.
    return player == players.end() ? nullptr : &*player;
  };
  PostGameSceneController->SetPlayersAndScore(*infos, LooksOf(infos->contestantA, find),
                                              LooksOf(infos->contestantB, find));
  PostGameSceneController->Show(document->GetValueOrSetDefault<bool>(s_hasKeyMoments));
  const auto offer = [this](const Received<DataCollection>& p_recordings) {
    // An answer without a record changes nothing; an empty collection turns both buttons off.
    if (p_recordings) PostGameSceneController->SetRecorded(!p_recordings->Documents.empty());
  };
  // Listening starts after Show, because Show itself sets the match as recorded and would
  // overwrite an earlier answer.
  _recordings = Listen<DataCollection>("matchDependantInfosChunk", {*this, offer});
  LoadingView::Instance()->HideLoading();
}

void PostGameSceneManager::Fail(const char* p_code) {
  // Stopped first, or the watchdog could replace this code with its own later.
  _watchdog.Stop();
  ErrorCodeManager::Instance()->SetStatusErrorCode(p_code);
  LoadingView::Instance()->ShowFailScreen(FailReason::OtherIssue,
                                          {*this, &PostGameSceneManager::StartMatchInfosReception});
}

void PostGameSceneManager::OpenMatch(const char* p_pointsReplayMode) {
  if (_leaving.IsRunning()) return;  // the first press counts
  _watchdog.Stop();
  MatchData::Current().PointsReplayModeId = p_pointsReplayMode;
  _leaving = LoadNextScene();
}

Task<> PostGameSceneManager::LoadNextScene() {
  const auto view = LoadingView::Instance();
  // Coming from ReceiveMatch the loading view is already up and there is no wait. After a press on
  // the summary it has to fade in first.
  if (!view->IsLoading()) {
    view->ShowLoading();
    co_await Seconds(LoadingView::FadeSeconds);  // so that nobody sees the match before it is loaded
  }
  co_await Scenes::Current().LoadAsync(NextSceneName3D);
}

}  // namespace orlax
