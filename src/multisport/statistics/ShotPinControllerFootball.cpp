/*
 * Marks one shot on the pitch and, when selected, turns on a camera behind it and slides in its
 * details. UpdateValues fills the pin and leaves it unselected, Show fades the mark in, and Select
 * and UnSelect switch between the two states. Two tweens are at work: _appearing drives the mark's
 * opacity, _selecting its scale and lift and then the details. Since UnSelect ends in SetFaded,
 * which kills _appearing, UpdateValues has to run before Show or the fade-in is cut short.
 */
#include "multisport/statistics/ShotPinControllerFootball.h"

#include "engine/cameras/VirtualCamera.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Rectangle.h"
#include "match_data/receivers/LineupsController.h"
#include "multisport/statistics/FootballShots.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

std::string ShotTypeText(ShotOutcome p_outcome) {
  switch (p_outcome) {
    case ShotOutcome::OnTarget:
      return Translate("3DStats_Shotmap_OnTarget");
    case ShotOutcome::Blocked:
      return Translate("3DStats_Shotmap_Blocked");
    case ShotOutcome::OffTarget:
      return Translate("3DStats_Shotmap_OffTarget");
    // A goal has no text here; the empty string makes UpdateValues hide the label.
    default:
      return {};
  }
}

}  // namespace

/// Lineups may come after the shots, and be corrected.
void ShotPinControllerFootball::OnWake() {
  LineupsCoreController::LineupPlayersChangedEvent().Add(*this, &ShotPinControllerFootball::WritePlayer);
}

void ShotPinControllerFootball::UpdateValues(const match::FootBallMatchEvent& p_event, const Color& p_team) {
  _currentMatchEvent = p_event;
  const ShotOutcome outcome = OutcomeOf(p_event);
  const bool isOnTarget = outcome == ShotOutcome::OnTarget || outcome == ShotOutcome::Blocked;
  _GoalRoot->SetActive(outcome == ShotOutcome::Goal);
  _OnTargetBase->SetActive(isOnTarget);
  _OffTargetBase->SetActive(!isOnTarget && outcome != ShotOutcome::Goal);
  for (const Ref<Picture>& picture : _TeamColored) picture->SetColor(p_team);
  _MinuteText->SetText(std::to_string(p_event.minute) + "'");
  const std::string type = ShotTypeText(outcome);
  Write(*_EventTypeName, type);
  _EventTypeName->Object().SetActive(!type.empty());
  // A goal has no written type, so the spoken hint needs a word of its own; minute 23 without any
  // word gives just 23'.
  const std::string spokenType = outcome == ShotOutcome::Goal ? Translate("Persistent_Label_Goal") : type;
  _Spoken->_Hint = _MinuteText->Text() + (spokenType.empty() ? "" : ", " + spokenType);
  // After the type label is switched, because WritePlayer reads whether it is active.
  WritePlayer();
  UnSelect();
}

void ShotPinControllerFootball::WritePlayer() {
  const auto player = TwoTeamsLineupsCoreController::TryGetLineupPlayer(_currentMatchEvent.playerId);
  Write(*_PlayerName, player ? player->ShortName() : "");
  _PlayerName->Object().SetActive(player != nullptr);
  const bool isSomethingSaid = player || _EventTypeName->Object().IsActiveSelf();
  _PlayerName->Object().Parent()->SetActive(isSomethingSaid);  // else it would leave a gap beside the minute
}

void ShotPinControllerFootball::Show(float p_delay) {
  Object().SetActive(true);
  _appearing.Kill();
  _appearing =
      Tween::To(*_IconGroup, Animated::Alpha, 1, _AppearFadeDuration).From(0).With(Ease::OutCubic).After(p_delay);
}

void ShotPinControllerFootball::Hide() {
  _appearing.Kill();
  UnSelect();
  Object().SetActive(false);
}

void ShotPinControllerFootball::Select(Vector3 p_goal, float p_delay) {
  const Vector3 pin = Object().Position();
  // Level direction of length 1: the height is dropped, so the tilt below is the same from any
  // distance.
  const Vector3 toGoal = Vector3{p_goal.x - pin.x, 0, p_goal.z - pin.z}.Normalised();
  // The shot stands near the lower edge of the picture then, and the goal above its middle.
  constexpr float down = 0.095f;
  SceneObject& camera = _VirtualCamera->Object();
  // With a distance of 10, a pin at x = 40 and the goal at x = 52 on the same z put the camera at
  // x = 30.
  const Vector3 behind = pin - toGoal * _CameraBehindDistance;
  camera.SetPosition({behind.x, _CameraHeight, behind.z});
  camera.SetRotation(Quaternion::LookRotation(toGoal - Vector3::Up() * down));
  camera.SetActive(true);

  SetFaded(false);
  _selecting.Kill();
  _EventInfosRoot->Object().SetActive(true);
  _EventInfosCanvasGroup->SetAlpha(0);
  // Only x is kept, so a slide broken off halfway can't shift where the next one ends.
  const Vector2 place = _EventInfosRoot->AnchoredPosition();
  auto& icon = *_IconGroup->GetComponent<Rectangle>();
  // With the default durations and a delay of 1 second, the mark grows and lifts from 1 to 1.3 s,
  // and the details fade and slide in from 1.3 to 1.55 s.
  _selecting =
      Sequence()
          .Wait(p_delay)
          .Append(Tween::To(*_IconGroup, Animated::LocalScale, Vector3::One() * _IconScaleMultiplier, _IconAnimDuration)
                      .With(Ease::OutBack))
          .Join(Tween::To(icon, Animated::AnchoredPosition, {0, _IconLiftDistance}, _IconAnimDuration)
                    .With(Ease::OutBack))
          .Append(Tween::To(*_EventInfosCanvasGroup, Animated::Alpha, 1, _InfosFadeInDuration).With(Ease::OutCubic))
          .Join(Tween::To(*_EventInfosRoot, Animated::AnchoredPosition, {place.x, 0}, _InfosFadeInDuration)
                    .From({place.x, -_InfosSlideDistance})
                    .With(Ease::OutCubic));
}

void ShotPinControllerFootball::UnSelect() {
  // Comes first, or the sequence would go on changing what is reset below.
  _selecting.Kill();
  _VirtualCamera->Object().SetActive(false);
  _IconGroup->Object().SetLocalScale(Vector3::One());
  _IconGroup->GetComponent<Rectangle>()->SetAnchoredPosition({});
  _EventInfosRoot->Object().SetActive(false);
  SetFaded(false);
}

void ShotPinControllerFootball::SetFaded(bool p_isFaded) {
  constexpr float faded = 0.35f;
  // A fade-in still running would overwrite the opacity set here.
  _appearing.Kill();
  _IconGroup->SetAlpha(p_isFaded ? faded : 1);
}

}  // namespace orlax
