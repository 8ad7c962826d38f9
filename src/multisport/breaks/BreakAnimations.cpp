/*
 * Follows the match period and puts the matching break animation on screen, one at a time. The
 * receiver takes the period from a data API or from the live match and publishes it as one
 * observable value. Each change first removes what is shown or still waiting, then looks for an
 * animation and starts it once a goal on display has had its time. An animation that wants to
 * leave early asks the controller, so ending it runs through the same HideAnim as a change of
 * period.
 */
#include "multisport/breaks/BreakAnimations.h"

#include <algorithm>
#include <utility>

#include "court/PitchController.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

// --- The period

void BreakReceiver::Init(const std::string& p_databaseId) {
  if (!p_databaseId.empty()) {
    _infos =
        Listen<DataDocument>("matchInfos", {*this, &BreakReceiver::OnMatchInfosReceived}, {.dataApiId = p_databaseId});
    return;
  }
  auto& period = TwoTeamsMatchInfosController::Current().PeriodId;
  period.OnValueChanged.AddListener(*this, &BreakReceiver::OnPeriodIdChanged);
  // Adding a listener doesn't report the present value, so it is passed on by hand; the previous
  // one is ignored.
  OnPeriodIdChanged(0, period.Value());
}

void BreakReceiver::OnMatchInfosReceived(const Received<DataDocument>& p_infos) {
  // A failed read counts as period 0, which is dropped below, so the last known period stays.
  const int period = p_infos ? p_infos->GetValueOrSetDefault<int>("period.id") : 0;
  if (period != 0) OnPeriodIdChanged(0, period);
}

void BreakReceiver::OnPeriodIdChanged(const int&, const int& p_current) {
  if (p_current != OnBreakPeriodId.Value()) OnBreakPeriodId.SetValue(p_current);
}

// --- One break

int BreakAnimationsInitInfos::PlayersOnPitch() const {
  const auto tracked = Builder<TrackingPlayersController>::GetInstance(instanceId);
  // No tracking means nobody is there, so a break waiting for players goes on waiting.
  if (!tracked) return 0;
  return static_cast<int>(std::ranges::count_if(tracked->PlayersOnPitch, [](const Ref<TrackingPlayer>& p_player) {
    return p_player->GetEntityType() == EntityType::Player;
  }));
}

void BreakAnimation::Init(const BreakAnimationsInitInfos& p_infos, BreakAnimations& p_controller, int p_periodId) {
  _breaksInfos = p_infos;
  _breakAnimationsController = p_controller;
  _breakPeriodId = p_periodId;
}

void BreakAnimation::Cancel() {
  if (_breakAnimationsController) _breakAnimationsController->OnAnimCancelled(*this);
}

// --- All of them

void BreakAnimations::Init(std::shared_ptr<const BreakAnimationsInitInfos> p_infos) {
  _breaksInfos = std::move(p_infos);
  // Without infos no receiver is made and the period is never followed.
  if (!_breaksInfos) return;
  _breakReceiver = std::make_unique<BreakReceiver>();
  _breakReceiver->Init(_breaksInfos->databaseApi);
  for (const BreakAnimationWithPeriod& entry : _BreakAnimations) {
    entry.Animation->Init(*_breaksInfos, *this, entry.PeriodId);
  }
  _breakReceiver->OnBreakPeriodId.OnValueChanged.AddListener(*this, &BreakAnimations::OnBreakChanged);
  // For the live match the receiver already took its period in its own Init, before this listener
  // was added. This call makes up for that.
  OnBreakChanged(0, _breakReceiver->OnBreakPeriodId.Value());
}

Ref<BreakAnimation> BreakAnimations::AnimationOf(int p_period) const {
  // A period needs both an entry in the overlay's list and an animation from the template.
  if (std::ranges::count(_breaksInfos->animatedPeriodId, p_period) == 0) return {};
  const auto found = std::ranges::find(_BreakAnimations, p_period, &BreakAnimationWithPeriod::PeriodId);
  return found == _BreakAnimations.end() ? Ref<BreakAnimation>() : found->Animation;
}

void BreakAnimations::OnBreakChanged(const int&, const int& p_current) {
  using Period = match::MatchInfosModel;
  HideAnim();
  Ref<BreakAnimation> animation = AnimationOf(p_current);
  const bool isBreak = static_cast<float>(p_current) > Period::PERIOD_ID_LIVE_THRESHOLD;
  // A break without an animation of its own borrows the general one, which the overlay must have
  // listed too. Periods at or below the threshold get no substitute.
  if (!animation && isBreak) animation = AnimationOf(Period::PERIOD_ID_OTHER_BREAK);
  if (animation) _coming = ShowAfterGoal(animation);
}

Task<> BreakAnimations::ShowAfterGoal(Ref<BreakAnimation> p_animation) {
  constexpr double longest = 8;  // seconds
  const double latest = Time::Now() + longest;
  // Waits while a goal is on display, but no more than eight seconds: a break that comes at 100
  // starts by about 108 even if the scorer is never cleared.
  co_await Until([this, latest] { return !_isGoalShown || Time::Now() >= latest; });
  ShowAnim(*p_animation);
}

void BreakAnimations::ShowAnim(BreakAnimation& p_animation) {
  _currentBreakAnim = p_animation;
  p_animation.LaunchAnim();
  IsShown.SetValue(true);
}

void BreakAnimations::HideAnim() {
  _coming.Cancel();
  // The current animation is forgotten before it is told to hide, so a Cancel from inside its
  // HideAnim finds nothing to end and can't loop.
  if (const Ref<BreakAnimation> shown = std::exchange(_currentBreakAnim, {})) shown->HideAnim();
  IsShown.SetValue(false);
}

void BreakAnimations::OnAnimCancelled(const BreakAnimation& p_animation) {
  // A late request from an animation that has already been replaced must not end its successor.
  if (_currentBreakAnim.Get() == &p_animation) HideAnim();
}

}  // namespace orlax
