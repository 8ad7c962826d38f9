#pragma once

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "stats3d/IStatisticsChoices.h"
#include "tennis_experience/IThreeDStatsController.h"

namespace orlax {

class CustomHoverButton;

/// The name of the chosen statistic; a tap opens the list of all, which closes again by itself after a while.
class ThreeDStatSelectionController final : public Component {
 public:
  struct ThreeDStat {
    std::string StatId;
    std::string TranslationKey;
    Ref<CustomHoverButton> Button;
  };
  static constexpr double SecondsOpen = 7;

  // Set by the scene
  std::vector<ThreeDStat> Stats;
  Ref<CustomHoverButton> ChosenStatButton;
  Ref<CanvasGroup> RootStatsList;
  // One takes the other's place while the list is open
  Ref<Label> ChosenStat, ChooseAStat;
  Ref<SceneObject> ChooseStatsExpandIcon;

  void Init(const std::shared_ptr<IStatisticsChoices>& p_choices);
  bool IsExpanded() const { return _isExpanded; }
  void Collapse();

 private:
  void OnAllStatsClicked();
  void Expand();
  void ShowExpanded(bool p_expanded);
  void ShowChosen();
  Task<> CloseAfterAWhile();

  std::shared_ptr<IStatisticsChoices> _choices;
  Task<> _closing;
  Tween _listFade;
  bool _isExpanded = false;
};

/// The choice of all sets or one of those that have begun.
class Filter3DStatsController final : public Component {
 public:
  // Set by the scene, in the order of `FilterSetId`
  std::array<Ref<CustomHoverButton>, 6> Filters;
  std::array<Ref<SceneObject>, 5> SetWords;  // "Set" before each figure; from four sets on there is no room for it

  void Init(const std::shared_ptr<IStatisticsChoices>& p_choices);
  void ShowFilters(int p_currentSet);

 private:
  void OnMatchInfosChanged();
};

/// The choice of both players or one of them; in sports with teams, of one of the teams.
class ChoosePlayerButtons final : public Component {
 public:
  // Set by the scene, in the order of `PlayerSelected`
  struct Choice {  // without a button where one can't choose both
    Ref<CustomHoverButton> Button;
    Ref<Picture> Contour;
    Ref<Picture> Photo;  // none for both players
  };
  std::array<Choice, 3> Choices;
  Ref<CanvasGroup> ImageVS;  // faint while one of the players is chosen

  void Init(const std::shared_ptr<IStatisticsChoices>& p_choices, const std::string& p_visuName);

 private:
  void SelectPlayer(PlayerSelected p_player, const std::string& p_visuName);
};

/// The menu of the 3D statistics. It draws none of them: every choice goes to the `IStatisticsChoices` of its sport.
class ThreeDStatsController final : public Component, public IThreeDStatsController {
 public:
  // Set by the scene
  std::shared_ptr<IStatisticsChoices> Choices;
  Ref<CanvasGroup> RootCanvasGroup;
  Ref<CanvasGroup> RootOverlay;   // over the whole picture, behind the menu and the figures; may be missing
  Ref<CustomHoverButton> Button;  // back to the match
  Ref<CanvasGroup> ButtonCanvasGroup;
  Ref<Label> ButtonText;
  Ref<SceneObject> LiveMark;  // on the button, while it leads to the live match
  Ref<CanvasGroup> PovCanvasGroup;
  Ref<CustomHoverButton> PovButton;                             // back to the first angle, usable with the free camera
  Ref<orlax::Filter3DStatsController> Filter3DStatsController;  // none without sets
  Ref<SceneObject> FilterRoom;                                  // beside the other choices, also for those of a sport
  Ref<orlax::ThreeDStatSelectionController> ThreeDStatSelectionController;
  Ref<orlax::ChoosePlayerButtons> ChoosePlayerButtons;

  void Init() override;
  void ShowWithAnim(Callback<> p_callback) override;
  void HideWithAnim(Callback<> p_callback) override;
  void EnableLiveModeButton(bool p_enable) override;
  void ShowWayBack(bool p_isLive) override;
  std::string GetCurrentStatName() const override;

  void OnWake() override { RootCanvasGroup->SetAlpha(0); }

 private:
  void Fade(float p_alpha, float p_seconds, Callback<> p_callback);
  void OnResetAngleClicked();

  Tween _fade, _fadeOverlay;
};

}  // namespace orlax
