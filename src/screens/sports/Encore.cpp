/*
 * On each frame step, sets a finished match's clock back by one minute once it has run a minute
 * past its start, so that a short recording plays in a loop. Recordings of 15 minutes or more are
 * left alone.
 */
#include "screens/sports/Encore.h"

#include "app_shell/config/RemoteConfig.h"
#include "engine/loop/FrameLoop.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tracked_players/SynchroController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

/// Some of the sample's matches are recorded as a whole.
bool IsMinuteAll() {
  const auto tracking = TrackingApiManager::Instance();
  const bool isReady = tracking && tracking->TrackingIdExistsAndIsReady(Instances::Match);
  if (!isReady || !StaticMatchInfosController::IsMatchOver()) return false;
  constexpr std::int64_t shortestMatch = 15 * 60'000;
  const auto recorded = tracking->GetTimeRange(Instances::Match);
  return recorded && recorded->endTimestamp - recorded->startTimestamp < shortestMatch;
}

}  // namespace

Encore::Encore() {
  FrameLoop::Current().During(FramePhase::Step).Add(*this, &Encore::OnStep);
}

void Encore::OnStep() {
  if (!IsMinuteAll()) return;
  constexpr std::int64_t minute = 60'000;
  const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match);
  const std::int64_t begin = RemoteConfig::Current().SynchroSettings.startTimestampWhenMatchOver;
  // At 60,040 ms after begin, past is 40 and the clock goes to begin + 40, so the overshoot is
  // kept. Without a synchro, -1 skips the jump, which would use the null reference.
  const std::int64_t past = synchro ? synchro->GetMainTimestamp() - begin - minute : -1;
  if (past >= 0) synchro->SetMainTimestamp(begin + past, 1);
}

}  // namespace orlax
