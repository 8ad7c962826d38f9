#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "foundation/Observable.h"
#include "match_data/Listening.h"

namespace orlax {

class BreakAnimations;
class PitchController;
class SynchroController;
class TrackingPlayer;

/// What an overlay hands over for its breaks. Without it no break is shown.
struct BreakAnimationsInitInfos {
  std::string instanceId;                          // whose players end a break when they come back onto the pitch
  std::vector<int> animatedPeriodId;               // as in `match::MatchInfosModel`, also PERIOD_ID_OTHER_BREAK
  std::function<std::int64_t()> synchroTimestamp;  // the match clock, in milliseconds; 0 while there is none
  Ref<SynchroController> synchroController;
  Ref<PitchController> pitchController;
  std::string databaseApi;  // where the period stands; empty for the live match
  int players = 22;         // of both teams, on the pitch at a time

  /// How many are there now, without referees.
  int PlayersOnPitch() const;
};

/// Tells which period the match is in.
class BreakReceiver final : public Referable {
 public:
  Observable<int> OnBreakPeriodId;

  /// A data API, or empty for the live match.
  void Init(const std::string& p_databaseId);

 private:
  void OnMatchInfosReceived(const Received<DataDocument>& p_infos);
  void OnPeriodIdChanged(const int& p_previous, const int& p_current);

  Listening _infos;
};

/// What fills the screen during one kind of break.
class BreakAnimation : public Component {
 public:
  virtual void Init(const BreakAnimationsInitInfos& p_infos, BreakAnimations& p_controller, int p_periodId);
  virtual void LaunchAnim() {}
  virtual void HideAnim() {}

 protected:
  /// Asks to leave the screen before the break is over.
  void Cancel();
  int PeriodId() const { return _breakPeriodId; }
  const BreakAnimationsInitInfos& Infos() const { return _breaksInfos; }
  /// 0 while there is no clock.
  std::int64_t MatchTime() const { return _breaksInfos.synchroTimestamp ? _breaksInfos.synchroTimestamp() : 0; }

 private:
  BreakAnimationsInitInfos _breaksInfos;
  Ref<BreakAnimations> _breakAnimationsController;
  int _breakPeriodId = 0;
};

/// Shows a break for as long as it lasts, one at a time, from its beginning.
class BreakAnimations final : public Component {
 public:
  struct BreakAnimationWithPeriod {
    int PeriodId;
    Ref<BreakAnimation> Animation;
  };
  std::vector<BreakAnimationWithPeriod> _BreakAnimations;  // set by the template

  Observable<bool> IsShown;

  void Init(std::shared_ptr<const BreakAnimationsInitInfos> p_infos);
  void HideAnim();
  /// Who has scored, while the pitch shows his goal. Where this is told, a break that begins with a goal lets people
  /// see it first.
  void OnScorerChanged(const Ref<TrackingPlayer>& p_scorer) { _isGoalShown = static_cast<bool>(p_scorer); }
  /// One that isn't shown can't leave.
  void OnAnimCancelled(const BreakAnimation& p_animation);

  void OnDestroy() override { _breakReceiver.reset(); }

 private:
  Ref<BreakAnimation> AnimationOf(int p_period) const;
  void OnBreakChanged(const int& p_previous, const int& p_current);
  void ShowAnim(BreakAnimation& p_animation);
  Task<> ShowAfterGoal(Ref<BreakAnimation> p_animation);

  std::unique_ptr<BreakReceiver> _breakReceiver;
  std::shared_ptr<const BreakAnimationsInitInfos> _breaksInfos;
  Ref<BreakAnimation> _currentBreakAnim;
  Task<> _coming;
  bool _isGoalShown = false;
};

}  // namespace orlax
