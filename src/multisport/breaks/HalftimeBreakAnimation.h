#pragma once

#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "multisport/breaks/BreakAnimations.h"

namespace orlax {

class AnimatorHelper;
class Label;
class LayoutGroupsHelper;
class Picture;

/// What people call it: "Half-time", or else as the match names its present one. Empty when it doesn't.
std::string PeriodName(int p_periodId);

/// How a shootout stands: "Penalties 4 : 3". Empty when there is none.
std::string ShootoutScore();

/// The title of a break, in a row that goes on beyond both edges of the screen.
class MainBreakAnimController final : public Component {
 public:
  // Set by the template
  std::vector<Ref<Label>> _TruncatedLeft, _TruncatedRight;  // the first and the second part of the title
  std::vector<Ref<Label>> _Texts;

  void SetTexts(const std::string& p_text) const;
  void SetTruncatedText(const std::string& p_left, const std::string& p_right) const;
};

/// Any break but the one before the match: its title, the teams and the score; at half time a clock that runs down. It
/// leaves when the players come back.
class HalftimeBreakAnimation final : public BreakAnimation {
 public:
  static constexpr const char* ANIM_NAME_HALF_TIME = "Stinger";
  static constexpr const char* ANIM_NAME_END = "HideAnim";
  static constexpr const char* ANIMATIONS_GAME_WILL_START_SOON_TRANSLATION = "Animations_Game_Will_Start_Soon";

  // Set by the template
  Ref<MainBreakAnimController> _MainBreakAnimController;
  Ref<Picture> _HomeLogo, _AwayLogo;
  Ref<Picture> _GlowHome, _GlowAway;  // in the teams' colours
  Ref<Label> _HomeName, _AwayName, _Score;
  Ref<LayoutGroupsHelper> _LayoutGroupsHelper;
  Ref<AnimatorHelper> _AnimatorHelperHalfTime;
  Ref<SceneObject> _TimerRoot;  // may be missing
  Ref<Label> _Timer;
  Ref<SceneObject> _RestartSoonRoot;
  Ref<Label> _RestartSoon;

  void Init(const BreakAnimationsInitInfos& p_infos, BreakAnimations& p_controller, int p_periodId) override;
  void LaunchAnim() override;
  void HideAnim() override;

 private:
  static constexpr std::int64_t s_unknown = std::numeric_limits<std::int64_t>::max();

  void ShowTeams();
  void ShowTitle();
  /// When the present break began, in match time; none when the match doesn't tell.
  Task<std::optional<std::int64_t>> ReadStart();
  Task<> CountDown();
  Task<> LeaveAfter(float p_seconds);
  void ShowTimeLeft();
  bool AreNearlyAllThere() const;
  bool MayLeave() const;
  void OnPlayersOnPitchChanged();
  void OnScoreChanged(const int& p_previous, const int& p_current);

  Task<> _countDownRoutine;
  std::int64_t _timeLeft = s_unknown;  // milliseconds
  bool _animLaunched = false;
  bool _checkPlayersOnPitch = true;
};

}  // namespace orlax
