#pragma once

#include <vector>

#include "app_shell/views/ITipsable.h"
#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class CustomHoverButton;
class TrackingPlayer;
class TrackingPlayersController;
class ViewController;

/// Tells once how the live view is used: everything that has a tip shows it, and one player on the pitch carries
/// another one. After some seconds, or when a person has read them, they are gone for good.
///
///   tips.Init(Instances::Match, views, 10);
///   tips.ShowTips();
class TipsController final : public QuillmarSingleton<TipsController> {
 public:
  static constexpr float ANIMATION_DURATION = 0.2f;

  Ref<CustomHoverButton> _HideTipsButton;  // set by the template, hidden

  /// Who carries the tip from now on.
  static Event<const Ref<TrackingPlayer>&>& PlayerSelectedTipEvent();
  /// And who no longer does. The end of all tips isn't told here but by `ITipsable::HideTip`.
  static Event<const Ref<TrackingPlayer>&>& HidePlayerBubbleEvent();

  /// The views that have tips are registered.
  void Init(const std::string& p_defaultInstanceId, const std::vector<Ref<ViewController>>& p_views, int p_tipsSeconds);
  void RegisterTipsable(const Ref<ITipsable>& p_tipsable);
  void UnregisterTipsable(const Ref<ITipsable>& p_tipsable) { std::erase(_tipsableObjects, p_tipsable); }

  void ShowTips();
  void HideTips();

  void OnDestroy() override;

 private:
  Task<> HideTipsLater();
  Task<> ChooseRandomPlayer();
  void HidePlayerTip(TrackingPlayer& p_player, bool p_isOut);
  void LetPlayerGo();

  std::vector<Ref<ITipsable>> _tipsableObjects;
  Ref<TrackingPlayersController> _players;
  Ref<TrackingPlayer> _chosenPlayer;
  int _tipsSeconds = 0;
  bool _wereTipsShown = false;
  Task<> _hideTipsRoutine, _choosePlayerRoutine;
};

}  // namespace orlax
