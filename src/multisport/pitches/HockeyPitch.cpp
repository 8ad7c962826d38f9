/*
 * Lets the boards of an ice rink show one message at a time, a goal or the speed of a shot. The
 * controller keeps the turn in its state, and one shot can wait behind a goal. Both messages take
 * the same way: texts and colours are written, the border films that animation's root, then the
 * boards light up. The end of an animation comes back through the data's events, and the
 * controller either plays the waiting shot or raises BorderAnimCompleted. It doesn't hide the
 * boards by itself, that takes a call of HideBorderAnim.
 */
#include "multisport/pitches/HockeyPitch.h"

#include <utility>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/maths/ColorSight.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

void WriteAll(const std::vector<Ref<Label>>& p_labels, const std::string& p_text) {
  for (const auto& label : p_labels) Write(*label, p_text);
}

void PaintAll(const std::vector<Ref<Label>>& p_labels, const Color& p_color) {
  // Only the hue changes: a label that the template made half transparent stays so.
  for (const auto& label : p_labels) label->SetColor(p_color.WithAlpha(label->GetColor().a));
}

}  // namespace

// --- The rink

const std::shared_ptr<Material>& HockeyPitchData::RinkMaterial() const {
  return _RinkMesh->SharedMaterial();
}

void HockeyPitchData::InitBorderAnim() {
  WriteAll(_GoalAnimTexts, Translate("Persistent_Label_Goal"));
  WriteAll(_ShotSpeedAnimShotSpeedText, Translate("Persistent_Label_ShotSpeed"));
  _Border->Init();
  _GoalAnimator->CallbackDefaultState("GoalAnim", {*this, [this] { GoalAnimCompleted.Raise(); }});
  _ShotSpeedAnimator->CallbackDefaultState("ShotSpeedAnim", {*this, [this] { ShotSpeedAnimCompleted.Raise(); }});
}

void HockeyPitchData::SetGoalData(const Color& p_teamColor, bool p_isHomeGoal) {
  _GoalAnimBackground->SetColor(p_teamColor);
  PaintAll(_GoalAnimTexts, InkOn(p_teamColor));
  for (const auto& logo : _GoalAnimTeamLogos) ImageLoaderHelper::CreateClubImage(*logo, p_isHomeGoal);
}

void HockeyPitchData::SetShotSpeedData(const ShotSpeedInfos& p_infos) {
  _ShotSpeedAnimBackground->SetColor(p_infos.TeamColor);
  for (const auto* labels : {&_ShotSpeedAnimNumberText, &_ShotSpeedAnimPlayerNameText, &_ShotSpeedAnimShotSpeedText}) {
    PaintAll(*labels, InkOn(p_infos.TeamColor));
  }
  // The speed chooses among three paints, so it can stand out from the other texts, which all have
  // the ink for this team colour.
  PaintAll(_ShotSpeedAnimShotSpeedValueText,
           ReadableOn(p_infos.TeamColor, {Paint::Accent, Paint::Ink, Paint::OnAccent}));
  WriteAll(_ShotSpeedAnimNumberText, p_infos.PlayerNumber);
  WriteAll(_ShotSpeedAnimPlayerNameText, p_infos.PlayerName);
  for (const auto& value : _ShotSpeedAnimShotSpeedValueText) WriteRich(*value, p_infos.Speed);
}

// --- Its service

void HockeyPitchController::Init(const Options* p_options) {
  PitchController::Init(p_options);
  _hockeyPitchData = GetPitchData().As<HockeyPitchData>();
  // The methods that show or hide use this reference without a test, so they may only be called on
  // a pitch whose data is a rink's.
  if (!_hockeyPitchData) return;
  _hockeyPitchData->InitBorderAnim();
  _hockeyPitchData->GoalAnimCompleted.Add(*this, &HockeyPitchController::OnGoalAnimCompleted);
  _hockeyPitchData->ShotSpeedAnimCompleted.Add(*this, &HockeyPitchController::OnShotSpeedAnimCompleted);
  Material& ice = *_hockeyPitchData->RinkMaterial();
  if (ice.Has(COLOR_MULTIPLIER_PROPERTY_NAME)) ice.SetFloat(COLOR_MULTIPLIER_PROPERTY_NAME, 1.1f);
}

void HockeyPitchController::ShowGoalBorder(const Color& p_teamColor, bool p_isHomeGoal) {
  // A shot that waited belongs to the goal before, and mustn't follow this one.
  _pendingShotSpeed.reset();
  _currentState = BorderState::Goal;
  _hockeyPitchData->SetGoalData(p_teamColor, p_isHomeGoal);
  _hockeyPitchData->ActivateGoalAnim();
  _hockeyPitchData->ShowBorder();
}

void HockeyPitchController::ShowShotSpeedBorder(ShotSpeedInfos p_infos) {
  if (_currentState == BorderState::Goal) {
    // There is one place to wait, so of two shots during a goal only the later is told. The state
    // stays Goal until the waiting shot plays or HideBorderAnim is called.
    _pendingShotSpeed = std::move(p_infos);
  } else {
    PlayShotSpeedBorder(p_infos);
  }
}

void HockeyPitchController::PlayShotSpeedBorder(const ShotSpeedInfos& p_infos) {
  _currentState = BorderState::ShotSpeed;
  _hockeyPitchData->SetShotSpeedData(p_infos);
  _hockeyPitchData->ActivateShotSpeedAnim();
  _hockeyPitchData->ShowBorder();
}

void HockeyPitchController::HideBorderAnim() {
  _pendingShotSpeed.reset();
  _currentState = BorderState::None;
  _hockeyPitchData->HideBorder();
}

void HockeyPitchController::OnGoalAnimCompleted() {
  GoalAnimCompleted.Raise();
  if (!_pendingShotSpeed) {
    BorderAnimCompleted.Raise();
    return;
  }
  // Taken out before the reset, as PlayShotSpeedBorder only gets a reference, and the reset
  // destroys what the optional holds.
  const ShotSpeedInfos pending = std::move(*_pendingShotSpeed);
  _pendingShotSpeed.reset();
  PlayShotSpeedBorder(pending);
}

void HockeyPitchController::OnShotSpeedAnimCompleted() {
  // A goal may have taken the boards while the shot's animation ran. They are the goal's then, and
  // a listener that hides them on this event would cut it short.
  if (_currentState != BorderState::Goal) BorderAnimCompleted.Raise();
}

}  // namespace orlax
