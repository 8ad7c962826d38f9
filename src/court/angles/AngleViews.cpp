/*
 * Tells a person which angle is on screen and passes clicks on as events; nothing here moves a
 * camera. Each view follows the same path: `Init` connects its buttons, a click only raises an
 * event, and the picture of the buttons changes when `ShowAngle` is called with the new angle.
 * `DestroyAngleView` takes the click listeners off again. Names go through `PassingName`, which
 * fades them in and out by itself, and tips fade through helpers that do nothing if the scene has
 * no tip.
 */
#include "court/angles/AngleViews.h"

#include "court/angles/PlayerCameraAngle.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "tracked_players/TrackingPlayer.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

constexpr float ANIM_DURATION = 0.5f;
constexpr float TIME_NAME_APPEARANCE = 3;

std::string NameOf(const AngleVirtualCamera& p_angle) {
  // An angle without a key of its own still gets a text, that of the fallback key.
  return Translate(p_angle.TranslationKey.empty() ? "Angle_Not_Found" : p_angle.TranslationKey);
}

void FadeTip(const Ref<CanvasGroup>& p_group, float p_alpha, float p_seconds) {
  if (p_group) Tween::To(*p_group, Animated::Alpha, p_alpha, p_seconds);
}

void WriteTip(const Ref<Label>& p_label) {
  if (p_label) Write(*p_label, Translate("MS_MultiAngles_Tip"));
}

}  // namespace

// A name is on screen for 4 seconds in all: 0.5 to fade in, 3 to be read and 0.5 to fade out. With
// a text set, the canvas group must be set too, as it isn't checked.
void PassingName::Show(std::string_view p_name) {
  if (!Text) return;
  Write(*Text, p_name);
  // Without this, the fade-out of an earlier name would go on and hide the new one too soon.
  _animation.Kill();
  _animation = Sequence()
                   .Append(Tween::To(*CanvasGroup, Animated::Alpha, 1, ANIM_DURATION).With(Ease::OutSine))
                   .Wait(TIME_NAME_APPEARANCE)
                   .Append(Tween::To(*CanvasGroup, Animated::Alpha, 0, ANIM_DURATION).With(Ease::InSine));
}

void PassingName::Clear() {
  if (!Text) return;
  // Killed before the alpha is set, or a running fade would make the group visible again.
  _animation.Kill();
  Write(*Text, "");
  CanvasGroup->SetAlpha(0);
}

// --- One button for each angle

void MultipleButtonsMultiAngleView::Init() {
  for (const AngleInfos& angle : _Angles) {
    // The id is copied into the callback, which outlives the loop variable. Each entry needs a
    // button here and in `Mark`.
    angle.AngleButton->Clicked.Add(*this, [this, id = angle.AngleId] { OnAngleClicked.Raise(id); });
  }
  ResetUI();
  WriteTip(_TipMultiAngleText);
  HideTip(0);
}

void MultipleButtonsMultiAngleView::DestroyAngleView() {
  for (const AngleInfos& angle : _Angles) {
    if (angle.AngleButton) angle.AngleButton->Clicked.Clear();
  }
}

void MultipleButtonsMultiAngleView::ShowAngle(const AngleVirtualCamera& p_newAngle) {
  // The same angle again leaves its name alone, so that it doesn't start its seconds anew.
  // `ResetUI` doesn't forget the current angle, so this holds after a reset too.
  if (_currentAngle == p_newAngle.Name) return;
  ResetUI();
  _currentAngle = p_newAngle.Name;
  Mark();
  for (AngleInfos& angle : _Angles) {
    if (angle.AngleId == _currentAngle) angle.AngleName.Show(NameOf(p_newAngle));
  }
}

void MultipleButtonsMultiAngleView::ResetUI() {
  for (AngleInfos& angle : _Angles) angle.AngleName.Clear();
}

// Only the flag of that angle changes; `Mark` then works out all buttons anew from the flags and
// the current angle. An unknown id changes nothing.
void MultipleButtonsMultiAngleView::SetAngleUsable(std::string_view p_angleId, bool p_usable) {
  for (AngleInfos& angle : _Angles) {
    if (angle.AngleId == p_angleId) angle.IsUsable = p_usable;
  }
  Mark();
}

void MultipleButtonsMultiAngleView::Mark() {
  for (const AngleInfos& angle : _Angles) {
    const bool isCurrent = angle.AngleId == _currentAngle;
    angle.AngleButton->SetSelectedManually(isCurrent);
    // The current angle keeps its button enabled even if it has become unusable. It is disabled
    // once another angle is shown, since `ShowAngle` marks all buttons again.
    if (isCurrent || angle.IsUsable) {
      angle.AngleButton->EnableButton();
    } else {
      angle.AngleButton->DisableButton();
    }
  }
}

void MultipleButtonsMultiAngleView::ShowTip(float p_animationTime) {
  FadeTip(_TipCanvasGroup, 1, p_animationTime);
}
void MultipleButtonsMultiAngleView::HideTip(float p_animationTime) {
  FadeTip(_TipCanvasGroup, 0, p_animationTime);
}

// --- One button that goes to the next angle

void SingleButtonMultiAngleView::Init() {
  _MultiAngleButton->Clicked.Add(*this, [this] { OnMultiAngleButtonClicked.Raise(); });
  if (_PlayerAngleButton) _PlayerAngleButton->Clicked.Add(*this, [this] { OnPlayerAngleButtonClicked.Raise(); });
  _AngleName.Clear();
  _PlayerName.Clear();
  // Must be measured while the button still has its normal size. `ShowAngle` doubles this value:
  // from 40 it goes to 80, but measured in the grown state it would go to 160.
  if (_ButtonRoot) _baseBackgroundHeight = _ButtonRoot->Height();
}

void SingleButtonMultiAngleView::DestroyAngleView() {
  if (_MultiAngleButton) _MultiAngleButton->Clicked.Clear();
  if (_PlayerAngleButton) _PlayerAngleButton->Clicked.Clear();
}

void SingleButtonMultiAngleView::ShowAngle(const AngleVirtualCamera& p_newAngle) {
  // With a player button in the scene, its background group and the button root must be there as
  // well. The height is worked out from the stored base and not from the present height, so that
  // going from one player's angle to another doesn't make the button grow further.
  if (_PlayerAngleButton) {
    const bool isOfPlayer = p_newAngle.VirtualCamera.As<PlayerCameraAngle>() != nullptr;
    const Ease ease = isOfPlayer ? Ease::OutQuart : Ease::InQuart;
    const Vector2 size{_ButtonRoot->Width(), _baseBackgroundHeight * (isOfPlayer ? 2.0f : 1.0f)};
    Tween::To(*_PlayerBackgroundCanvasGroup, Animated::Alpha, isOfPlayer ? 1.0f : 0.0f, ANIM_DURATION).With(ease);
    Tween::To(*_ButtonRoot, Animated::Size, size, ANIM_DURATION).With(ease);
    if (isOfPlayer) _PlayerName.Show(_player);
  }
  WriteTip(_TipMultiAngleText);
  _AngleName.Show(NameOf(p_newAngle));
}

// Goes from the tracked player to his statistics id, and from there to his entry in the lineups.
// If a step finds nothing, `_player` stays empty and the name is cleared.
void SingleButtonMultiAngleView::SetPlayerSelected(const Ref<TrackingPlayer>& p_player) {
  if (!_PlayerAngleButton) return;
  _player.clear();
  const auto id = p_player ? PlayerIdsManager::TryGetStatId(p_player->PlayerId()) : std::nullopt;
  const auto lineup = LineupsCoreController::Lineups().find(id.value_or(""));
  if (lineup != LineupsCoreController::Lineups().end()) {
    const auto* player = dynamic_cast<const match::TwoTeamsLineup*>(lineup->second.get());
    const std::string number = player ? player->SignedShirtNumber() : "";
    // Shirt number 10 gives "10 " and the short name; without a number the short name stands
    // alone.
    if (player) _player = (number.empty() ? "" : number + " ") + player->ShortName();
  }
  if (_player.empty()) {
    _PlayerName.Clear();
  } else {
    _PlayerName.Show(_player);
  }
}

// Goes back to the small button at once, without a fade. `_player` is kept, so that the next
// player's angle can still name the selected player.
void SingleButtonMultiAngleView::ResetUI() {
  _AngleName.Clear();
  if (!_PlayerAngleButton) return;
  _PlayerName.Clear();
  _PlayerBackgroundCanvasGroup->SetAlpha(0);
  _ButtonRoot->SetSize({_ButtonRoot->Width(), _baseBackgroundHeight});
}

void SingleButtonMultiAngleView::ShowTip(float p_animationTime) {
  FadeTip(_TipCanvasGroup, 1, p_animationTime);
}
void SingleButtonMultiAngleView::HideTip(float p_animationTime) {
  FadeTip(_TipCanvasGroup, 0, p_animationTime);
}

// --- One button that leads back

void SingleButtonResetAngleView::Init() {
  _ResetAngleButton->Clicked.Add(*this, [this] { OnResetAngleButtonClicked.Raise(); });
  ResetUI();
}

void SingleButtonResetAngleView::DestroyAngleView() {
  if (_ResetAngleButton) _ResetAngleButton->Clicked.Clear();
}

// While an angle is on screen there is nothing to go back to, so the button is disabled.
// `CurrentCameraNoLongerUsed` enables it, until the next `ShowAngle` or `ResetUI`.
void SingleButtonResetAngleView::ShowAngle(const AngleVirtualCamera&) {
  ResetUI();
}
void SingleButtonResetAngleView::ResetUI() {
  _ResetAngleButton->DisableButton();
}
void SingleButtonResetAngleView::CurrentCameraNoLongerUsed() {
  _ResetAngleButton->EnableButton();
}

}  // namespace orlax
