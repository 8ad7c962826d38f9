#pragma once

#include "app_shell/views/ViewController.h"
#include "engine/core/Event.h"
#include "match_data/models/LineupModels.h"
#include "tracked_players/PlayerSelection.h"

namespace orlax {

struct AngleVirtualCamera;
class Label;
class Picture;
class SlidingCard;

/// The card of the selected player, which slides in from above.
class PlayerPreviewView final : public UIView {
 public:
  // Set by the template
  Ref<SlidingCard> _Card;
  Ref<SceneObject> _CloseButtonUIRoot;
  Ref<Picture> _TeamColorImage, _PlayerImage;
  Ref<Label> _PlayerNameText, _PlayerPosText;

  Event<UnselectionMethod> CloseClickedEvent;
  Event<> PlayerPageClickedEvent;
  void DoClose(UnselectionMethod p_method) { CloseClickedEvent.Raise(p_method); }
  void OpenPage() { PlayerPageClickedEvent.Raise(); }

  void SetPlayer(const match::Lineup& p_player);
  /// All but his photo, which follows the lineups by itself.
  void WriteNames(const match::Lineup& p_player);
  /// Whether it can be closed.
  void TooglePreviewInteraction(bool p_canInteract);

  void OnWake() override;
};

/// Tells who the selected player is. A tap on the card asks for his page, closing it unselects him.
class PlayerPreviewController final : public ViewController {
 public:
  // `View`, set by the template, has to be a `PlayerPreviewView`.

  /// The owner is to hide the card, or to show the page of `PlayerPageController::CurrentPlayer`.
  Event<> HidePreviewEvent, ShowPlayerPageEvent;

  void Initialize(const IViewOptions& p_options) override;
  void DestroyView() override;
  /// Without a player it only asks to be hidden.
  void Show(bool p_anim, Callback<> p_callbackDone = {}) override;
  void Hide(bool p_anim, Callback<> p_callbackDone = {}) override;
  bool IsHiddenDuringClearMode() const override { return false; }
  /// Whether the card tells of this player.
  bool IsOf(const TrackingPlayer& p_player) const;
  void OnWake() override;
  void OnDestroy() override { DestroyView(); }

 private:
  PlayerPreviewView& PreviewView() const;
  void OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void OnPlayerUnselected(const Ref<TrackingPlayer>& p_player, const UnselectionInfo& p_info);
  void OnLineupsUpdated();
  void OnTeamsChanged();
  void OnCloseClicked(UnselectionMethod p_method);
  void OnPlayerPageClicked();
  void OnCameraAngleChanged(const AngleVirtualCamera& p_angle);

  match::LineupPtr _currentPlayer;
};

}  // namespace orlax
