/*
 * Shows the states of one player as a ring, a label and trails. OnStateCame and OnStateWent start
 * and stop the animations, while UpdatePlayerViewUI sets what is visible from the present states
 * and _tag. The tag of a goal runs its own course in ShowTag, so whoever ends it early must cancel
 * _tagRoutine before EndTag. During a fast run OnLateStep renews the speed and the colour of the
 * trail.
 */
#include "multisport/football/PlayerPersistentViewFootball.h"

#include <cmath>
#include <string>

#include "court/angles/MultiAnglesController.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pictogram.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "multisport/TeamPlayers.h"
#include "multisport/football/FootballPlayer.h"
#include "tracked_players/TrackingPlayer.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using Marker = PlayerPersistentViewFootball;

namespace {

using enum PlayerViewState;

constexpr float s_tagSeconds = 0.5f;

}  // namespace

// --- How large it is

void Marker::OnWake() {
  MultiAnglesController::CameraAngleChangedEvent().Add(*this, &Marker::OnCameraAngleChanged);
  // The event tells only of changes, so the present angle is read once here.
  _currentAngleId = AngleNames::FromNameToId(MultiAnglesController::CurrentAngleName());
}

void Marker::OnCameraAngleChanged(const AngleVirtualCamera& p_angle) {
  _currentAngleId = AngleNames::FromNameToId(p_angle.Name);
  UpdateInfosRootSizeScaleFactor(0.4f);
}

void Marker::UpdateInfosRootSizeScaleFactor(float p_seconds) {
  const bool followsPlayer = _currentAngleId == AngleId::ThirdPerson || _currentAngleId == AngleId::FirstPerson;
  float scale = _currentAngleId == AngleId::Tactical ? TACTICAL_INFO_ROOT_SIZE_SCALE : 1;
  if (followsPlayer && Has(Selected)) scale = THIRD_PERSON_SELECTED_PLAYER_INFOS_ROOT_SIZE_SCALE;
  // A running tween would overwrite the new scale. OnStateCame and OnStateWent pass 0 seconds,
  // which sets it at once; a change of angle lets it glide.
  _scaleTween.Kill();
  if (p_seconds == 0) return _label->SetLocalScale({scale, scale, 1});
  _scaleTween = Tween::To(*_label, Animated::LocalScale, {scale, scale, 1}, p_seconds);
}

// --- What his states say

void Marker::OnPlayerChanged() {
  const auto lineup = CurrentPlayer() ? TeamPlayers::TryGetLineup(*CurrentPlayer()) : nullptr;
  Write(*_PlayerNameText, lineup ? lineup->ShortName() : "");
  _label->GetComponent<AccessibilityElement>()->_Hint = _PlayerNameText->Text();  // who sees his speed sees him
  _teamColor = lineup ? TeamPlayers::ShirtColor(lineup->teamId) : Color::White();
  _TeamColor->SetColor(_teamColor);
  for (const auto& trail : {_Trail, _GoalerTrail}) {
    if (CurrentPlayer()) trail->SetObjToFollow(CurrentPlayer()->Object(), 0.02f);
  }
}

bool Marker::IsNamedAnyway() const {
  // Selection decides alone: with ShowNameInPlayerSelectedState off, having the ball doesn't bring
  // the name back.
  return Has(Selected) ? Infos(Selected).ShowNameInPlayerSelectedState : Has(OwningBall);
}

Color Marker::CircleColor() const {
  if (Has(Selected) || Has(Scorer)) return Paint::Accent;
  if (Has(Pressure)) return Paint::Live;
  return Has(Linked) ? _teamColor : Color::White();
}

void Marker::UpdatePlayerViewUI() {
  const bool isNameShown = _tag != None || IsNamedAnyway();
  // The tag takes the place of the speed as long as it is shown.
  const bool isFast = Has(HighSpeed) && _tag == None;
  const bool hasCircle = Has(OwningBall) || Has(Scorer) || Has(Linked) || Has(Pressure) || Has(Selected);
  _CircleImage->Object().SetActive(hasCircle);
  _CircleImage->SetBorder(0.15f, CircleColor());
  _CircleImage->SetColor(CircleColor().WithAlpha(0.12f));

  _PlayerInfosRoot->SetActive(isNameShown && !_PlayerNameText->Text().empty());  // cameras see him before they know him
  _PlayerTag->Object().SetActive(_tag != None);
  _HighSpeedRoot->SetActive(isFast);
  _PlayerTip->SetActive(Has(Tip));

  // Only one set of infos is shown: the scorer's goes before the selected player's, and that
  // before the ball holder's.
  const auto& infos = Infos<FootballAdditionalInfos>(Has(Scorer) ? Scorer : Has(Selected) ? Selected : OwningBall);
  _StatValueText->Object().SetActive(!infos.StatValue.empty());
  _StatUnitText->Object().SetActive(!infos.StatValue.empty());
  Write(*_StatValueText, infos.StatValue);
  Write(*_StatUnitText, infos.StatUnit);
  _Arrow->Object().SetActive(infos.ArrowEnabled && (IsNamedAnyway() || _tag == Assist));
  _Arrow->SetColor(hasCircle ? CircleColor() : Color::White());
}

void Marker::ClearPlayerViewUI() {
  // The routine goes first, as it could otherwise set _tag again after its wait.
  _tagRoutine.Cancel();
  EndTag();
  for (Tween* tween : {&_trailTween, &_goalerTrailTween}) tween->Kill();
  for (const auto& trail : {_Trail, _GoalerTrail}) trail->Hide();
  UpdatePlayerViewUI();
}

void Marker::OnStateCame(PlayerViewState p_state) {
  UpdateInfosRootSizeScaleFactor(0);
  if (p_state == HighSpeed) {
    // ShowSpeed counts up from this moment, so it has to be set before the call.
    _highSpeedSince = Time::Now();
    ShowSpeed();
    Tween::To(*_HighSpeedRoot, Animated::LocalScale, Vector3::One(), 0.25f)
        .From(Vector3::One() * 0.6f)
        .With(Ease::OutBack);
    // A fade left from the last run would go on narrowing the new trail.
    _trailTween.Kill();
    _Trail->SetWidth(1);
    _Trail->ResetTrail();
    _Trail->Show();
  } else if (p_state == Scorer || p_state == Assist) {
    _tagRoutine.Cancel();
    _tagRoutine = ShowTag(p_state, p_state == Scorer ? 5 : 3);
    if (p_state == Scorer) ShowGoalerTrail();
  }
}

void Marker::OnStateWent(PlayerViewState p_state) {
  UpdateInfosRootSizeScaleFactor(0);
  if (p_state == HighSpeed) {
    // Takes TRAIL_LEAVES, the same time that SecondsToLeave gives to the base class.
    _trailTween = Tween::Run(*this, 1, 0, TRAIL_LEAVES, [this](float p_width) { _Trail->SetWidth(p_width); });
    _trailTween.OnDone(*this, [this] { _Trail->Hide(); });
  }
  if (p_state != Scorer && p_state != Assist) return;
  _tagRoutine.Cancel();
  EndTag();
  if (p_state != Scorer) return;
  _goalerTrailTween.Kill();
  _GoalerTrail->Hide();
}

// --- What he did for a goal

/// While he turns away.
void Marker::ShowGoalerTrail() {
  _GoalerTrail->ResetTrail();
  _GoalerTrail->Show();
  const auto fade = [this](float p_alpha) {
    _GoalerTrail->SetColorGradient(Gradient(Paint::Accent.WithAlpha(0), Paint::Accent.WithAlpha(p_alpha)));
  };
  _goalerTrailTween = Tween::Run(*this, 1, 0, 1, fade).With(Ease::OutCubic);
  _goalerTrailTween.OnDone(*this, [this] { _GoalerTrail->Hide(); });
}

// With 5 seconds for a scorer, the tag appears at 1, has its full size at 1.5, shrinks from 6 and
// is gone at 6.5. The growing isn't awaited, so it is part of the 5 seconds.
Task<> Marker::ShowTag(PlayerViewState p_state, float p_seconds) {
  co_await Seconds(1);
  _tag = p_state;
  Write(*_PlayerTagTxt, Translate(p_state == Scorer ? "PersistentScorer" : "PersistentAssist"));
  _PlayerTagGround->SetColor(p_state == Scorer ? Color(Paint::Accent) : Color::White());
  UpdatePlayerViewUI();
  _tagTween = Tween::Run(*this, 0, 1, s_tagSeconds, &Marker::GrowTag).With(Ease::OutCubic);
  co_await Seconds(p_seconds);
  _tagTween = Tween::Run(*this, 1, 0, s_tagSeconds, &Marker::GrowTag).With(Ease::OutCubic);
  co_await _tagTween;
  EndTag();
  UpdatePlayerViewUI();
}

void Marker::GrowTag(float p_share) {
  _PlayerTag->Object().SetLocalScale({p_share, p_share, 1});
  // A name that is there only for the tag fades with it; one that is shown anyway stays opaque.
  _CanvasGroupPlayerInfos->SetAlpha(IsNamedAnyway() ? 1 : p_share);
}

void Marker::EndTag() {
  _tagTween.Kill();
  _tag = None;
  // After shrinking, the share is 0. It goes back to 1, or the infos would stay transparent when
  // they are next shown.
  GrowTag(1);
}

// --- How fast he runs

void Marker::OnLateStep() {
  PlayerPersistentView::OnLateStep();
  if (Has(HighSpeed) && CurrentPlayer()) ShowSpeed();
}

void Marker::ShowSpeed() {
  const float speed = CurrentPlayer()->PlayerSpeed() * 3.6f;  // km/h
  // Counts up during the first second. At 8.5 m/s, which is 30.6 km/h, half a second gives 0.875
  // of it and the label says 27; after the full second it says 31.
  const float counted = Eased(Ease::OutCubic, Clamp01(static_cast<float>(Time::Now() - _highSpeedSince)));
  const auto shown = static_cast<int>(std::nearbyint(speed * counted));
  _ValueHighSpeedText->SetText(std::to_string(shown));
  // Takes the real speed, not the counted one: 30 km/h is the middle of the gradient, below 28 the
  // first colour holds and above 32 the last.
  const Color color = _HighSpeedColorGradient.At(Clamp01((speed - MIN_SPEED) / (MAX_SPEED - MIN_SPEED)));
  _Trail->SetColorGradient(Gradient(color.WithAlpha(0), color.WithAlpha(0.85f)));
}

}  // namespace orlax
