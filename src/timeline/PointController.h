#pragma once

#include <optional>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "tennis_experience/Modes.h"
#include "ui_kit/kit/BadgeView.h"

namespace orlax {

/// A row of a game's card: one point. A tap on it plays the point again.
///
/// The score begins with the server's, in a tie-break with side A's. A chance for match, set or break stands with who
/// has it.
class PointController final : public Component {
 public:
  // Set by the template
  Ref<CanvasGroup> _CanvasGroup;
  Ref<Picture> _Background;
  Ref<Picture> _Gradient;  // of a chance, from its holder's side
  Ref<Label> _ServerScore, _ReceiverScore, _Dash;
  Ref<BadgeView> _ServerBadgeController, _ReceiverBadgeController;
  Ref<Picture> _ServerServingIcon, _ReceiverServingIcon;  // in a tie-break
  Ref<SceneObject> _KeyPointIcon;
  Ref<SceneObject> _PlayingRoot, _NotPlayingRoot;

  /// "40 - 15", in the order of the rows; empty when it isn't told.
  static std::string ScoreOf(const match::Game& p_game, const match::GamePoint& p_point);

  void UpdatePoint(const std::string& p_setId, const match::Game& p_game, const match::GamePoint& p_point);
  void OnClick();
  const match::GamePoint& GamePoint() const { return _pointInfos.GamePoint; }
  /// Whether it is the one that is being replayed.
  bool IsCurrentReplayPoint() const;

  /// Whether the match still has this point. Shown unless the key points' filter takes it away.
  void SetActive(bool p_active);
  bool IsDataActive() const { return _activeFromData; }
  void SetFilteredOut(bool p_filteredOut);
  /// The same with a fade.
  void FadeOutAndFilter(float p_seconds);
  void ShowAndFadeIn(float p_seconds);

  void OnWake() override;

 private:
  void RefreshActiveState() { Object().SetActive(_activeFromData && !_filteredOut); }
  void ShowChance(const match::Game& p_game);
  void ShowPlaying();
  float InteractibilityAlpha() const { return GamePoint().ReplayAvailable() ? 1 : 0.4f; }

  PointInfos _pointInfos;
  bool _activeFromData = true;
  bool _filteredOut = false;
  Tween _fade;
};

}  // namespace orlax
