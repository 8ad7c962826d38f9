#pragma once

#include <string>

#include "app_shell/views/ViewController.h"
#include "engine/core/Event.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class Label;
class Picture;
class PlayerItem;
class ScrollViewHelper;
class SlidingCard;

/// The panel of the player page, which slides in from the right.
class PlayerPageView final : public UIView {
 public:
  // Set by the template
  Ref<SlidingCard> _Card;
  Ref<SceneObject> _ClickOutsideButton;
  Ref<Picture> _TeamColorImage, _ClubImage, _PlayerImage;
  Ref<Label> _PlayerForeNameText, _PlayerLastNameText, _PlayerInfosText;
  Ref<Label> _PlayerStatTitleText;
  Ref<SceneObject> _EventItemsRoot, _PlayerStatItemRoot, _ScrollViewPlayersRoot;
  Ref<ScrollViewHelper> _ScrollViewHelper;

  Event<> CloseClickedEvent;
  void Close() { CloseClickedEvent.Raise(); }

  void Show(bool p_withAnim, Callback<> p_callback = {});
  void Hide(bool p_withAnim, Callback<> p_callback = {});
  void SetPlayer(const match::Lineup& p_player);
  /// All but his photo, which follows the lineups by itself.
  void WriteNames(const match::Lineup& p_player);
  void CenterScrollView(const PlayerItem& p_item);

  void OnWake() override;
};

}  // namespace orlax
