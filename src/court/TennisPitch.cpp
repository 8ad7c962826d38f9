/*
 * Readies a tennis court's graphics and holds back darkening until the reveal of the props is
 * over. A request made before that is stored, and the event at the end of the reveal runs it;
 * later ones act at once. The controller chooses the recorded size before `Init`, which then
 * passes the field's size on to the material.
 */
#include "court/TennisPitch.h"

#include <algorithm>
#include <utility>

namespace orlax {

void TennisPitchGraphicsController::LaunchPropsRevealAnim() {
  const Callback<> done(*this, [this] { PitchRevealAnimDone.Raise(); });
  if (PropsAnim->Object().IsActive()) {
    // It goes on when the court is hidden meanwhile and shown again, and so does the wait for its end.
    PropsAnim->SetAnimatorBehaviourOnDisable(true);
    // Registered before the animation starts, so that its end can't be missed.
    PropsAnim->CallbackDefaultState("Anim_PropsReveal", done);
    PropsAnim->Play("Anim_PropsReveal");
  } else {  // nobody sees it, so it is over at once
    PropsAnim->SetToNewAnimState("Anim_PropsReveal");
    done();
  }
}

void TennisPitchData::SetMeshDimensions(float p_length, float p_width) {
  PitchMaterialShader->SetFloat(FieldMarkingLenghtVarName, p_length);
  PitchMaterialShader->SetFloat(FieldMarkingWidhtVarName, p_width);
  const Vector3 size{PitchMaterialShader->GetFloat(FieldLength), PitchMaterialShader->GetFloat(FieldHeight),
                     PitchMaterialShader->GetFloat(FieldWidth)};
  // Bounds are given as half sizes around the centre, which stays: a length of 24 becomes 12 to
  // each side.
  PitchMeshFilter->SetBounds({PitchMeshFilter->GetBounds().centre, size * 0.5f});
}

void TennisPitchData::OnStart() {
  // A court that is hidden while it is dark is still dark when it is shown again.
  for (const Ref<AnimatorHelper>& animator : {CourtDarkAnimator, PropsDarkAnimator}) {
    if (animator) animator->SetAnimatorBehaviourOnDisable(true);
  }
  if (TennisPitchGraphicsController) {
    TennisPitchGraphicsController->PitchRevealAnimDone.Add(*this, &TennisPitchData::OnRevealAnimDone);
  }
}

void TennisPitchData::OnRevealAnimDone() {
  // Set before the stored request runs, so that a request made from within it acts directly
  // instead of waiting for an event that is no longer listened to.
  _revealAnimDone = true;
  if (TennisPitchGraphicsController) {
    TennisPitchGraphicsController->PitchRevealAnimDone.Remove(*this, &TennisPitchData::OnRevealAnimDone);
  }
  const Callback<> pending = std::exchange(_callbackRevealAnimDone, {});
  pending();
}

void TennisPitchData::RequestDark(bool p_dark, bool p_withAnim) {
  if (_revealAnimDone) {
    ShowDark(p_dark, p_withAnim);
  } else {
    // Replaces an earlier waiting request: dark and then light before the end leaves only light to
    // run.
    _callbackRevealAnimDone = Callback<>(*this, [=, this] { ShowDark(p_dark, p_withAnim); });
  }
}

void TennisPitchData::ShowDark(bool p_dark, bool p_withAnim) {
  // Asking for the present state again doesn't restart the animations.
  if (_isPitchCurrentlyDark == p_dark) return;
  _isPitchCurrentlyDark = p_dark;
  const std::string& court = p_dark ? CourtDarkAnimationOn : CourtDarkAnimationOff;
  const std::string& props = p_dark ? PropsDarkAnimationOn : PropsDarkAnimationOff;
  if (p_withAnim) {
    CourtDarkAnimator->Play(court, true);
    PropsDarkAnimator->Play(props, true);
  } else {
    CourtDarkAnimator->SetToNewAnimState(court);
    PropsDarkAnimator->SetToNewAnimState(props);
  }
}

void TennisPitchController::SetRecordedSize(PitchOptions& p_options, const std::optional<Vector2>& p_told) {
  constexpr Vector2 court{23.77f, 10.97f};
  p_options.PitchSize = court;
  if (!p_told) return;
  // The longer side goes along x, whichever way round the two were told.
  const Vector2 told{std::max(p_told->x, p_told->y), std::min(p_told->x, p_told->y)};
  const bool isInMetres = told.x > 20 && told.x < 50;
  if (isInMetres) {
    // Told 25 by 12, the court keeps its size and the shares become about 1.05 and 1.09.
    p_options.TrackedShare = {told.x / court.x, told.y / court.y};
  } else {
    // Other units, such as 2 by 1, become the size themselves and leave the share as it was.
    p_options.PitchSize = told;
  }
}

void TennisPitchController::Init(const Options* p_options) {
  // Has to run first, since it makes the court whose data is read next.
  PitchController::Init(p_options);
  const Ref<TennisPitchData> data = TennisData();
  if (!data) return;
  const Vector2 size = data->FieldSizeUnScaled();
  data->SetMeshDimensions(size.x, size.y);
}

}  // namespace orlax
