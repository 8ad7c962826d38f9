/*
 * Fits the drawn pitch, its goals and its spots to a field size, and plays the goal animation on
 * the boards. The controller's Init applies the size, if the options give one, and then prepares
 * mesh and boards. ShowGoalBorder starts the animation in a team's colour; the animator's callback
 * raises GoalAnimCompleted, which hides the boards again.
 */
#include "multisport/pitches/FootballPitch.h"

#include <cmath>

#include "engine/interface/Label.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "foundation/Extensions.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/styles/UIStyleColor.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

// --- The goals

void GoalPostPositionSetter::UpdateGoalPostPositions() {
  if (!_CubeTerrainRenderer || !_LeftGoalPost || !_RightGoalPost) return;
  const auto& material = _CubeTerrainRenderer->SharedMaterial();
  if (!material || !material->Has(PLAYABLE_AREA_LENGTH_PROPERTY)) return;
  const float length = material->GetFloat(PLAYABLE_AREA_LENGTH_PROPERTY);
  // Nothing moves until the length in the material changes.
  if (Approximately(length, _cachedPlayableAreaLength)) return;
  _cachedPlayableAreaLength = length;
  // With a length of 105 and an offset of 0.5 the posts stand at -52 and 52.
  SetLocalX(*_LeftGoalPost, _VisualOffset - length / 2);
  SetLocalX(*_RightGoalPost, length / 2 - _VisualOffset);
}

void GoalPostPositionSetter::SetLocalX(SceneObject& p_object, float p_x) {
  const Vector3 place = p_object.LocalPosition();
  if (!Approximately(place.x, p_x)) p_object.SetLocalPosition(ChangeX(place, p_x));
}

// --- The pitch

void FootballPitchData::SetFieldSize(Vector2 p_size) {
  if (PitchType == PitchType::Stadium) {
    PitchData::SetFieldSize(p_size);
    return;
  }
  for (const auto& renderer : {_PitchRenderer, _MarksRenderer}) {
    if (!renderer) continue;
    renderer->SharedMaterial()->SetFloat(_PlayableAreaLength, p_size.x);
    renderer->SharedMaterial()->SetFloat(_PlayableAreaWidth, p_size.y);
  }
  fieldLimitsRenderer = nullptr;  // players are placed by the size that is drawn
  fieldSize = p_size;
  // Comes after the materials are set, because the goals take their place from a material's length
  // and not from p_size.
  _GoalPostPositionSetter->UpdateGoalPostPositions();
  for (const auto& spots : {_Corners, _MiddlePoints}) {
    for (const auto& spot : spots) {
      const Vector3 place = spot->LocalPosition();
      // The sign keeps each spot on its side: on 105 by 68, a corner at x -50, z 30 moves to
      // -52.5, 34. Middle points have x 0 and stay on the halfway line.
      const float x = place.x == 0 ? 0 : std::copysign(p_size.x / 2, place.x);
      spot->SetLocalPosition({x, place.y, std::copysign(p_size.y / 2, place.z)});
    }
  }
}

void FootballPitchData::SetMeshDimensions() {
  const Material& material = *_PitchRenderer->SharedMaterial();
  const Vector3 size{material.GetFloat(_FieldLength), material.GetFloat(_FieldHeight), material.GetFloat(_FieldWidth)};
  // Bounds are given by centre and half the size, so a length of 120 becomes 60.
  _PitchMeshFilter->SetBounds({_PitchMeshFilter->GetBounds().centre, size * 0.5f});
}

// --- The boards

void FootballPitchData::InitBorderAnim() {
  if (!_Border) return;
  _textPrimary = UIStyleColor("Graphictext-primary", *this).Color();
  _textInverse = UIStyleColor("Graphictext-inverse", *this).Color();
  SetTextColor(_textPrimary);
  for (const auto& text : _GoalAnimTexts) Write(*text, Translate("Persistent_Label_Goal"));
  _Border->Init();
  _GoalAnimator->CallbackDefaultState("GoalAnim", {*this, [this] { GoalAnimCompleted.Raise(); }});
}

void FootballPitchData::SetGoalData() {
  // Reads the background, so that must have the team's colour already.
  SetTextColor(IsColorTooBright(_GoalAnimBackground->GetColor()) ? _textInverse : _textPrimary);
}

void FootballPitchData::SetTextColor(const Color& p_color) {
  for (const auto& text : _GoalAnimTexts) text->SetColor(p_color);
}

void FootballPitchData::ActivateGoalAnim() {
  _Border->Film(_GoalAnimRoot);
}

void FootballPitchData::ShowBorder() {
  _Border->Show();
}

void FootballPitchData::HideBorder(Callback<> p_onComplete) {
  if (_Border) _Border->Hide(std::move(p_onComplete));
}

// --- Its service

void FootballPitchController::Init(const Options* p_options) {
  PitchController::Init(p_options);
  const auto data = GetPitchData().As<FootballPitchData>();
  // Other kinds of pitch data get just the setup of the base class.
  if (!data) return;
  if (const auto& size = OptionsAs<PitchOptions>(p_options).PitchSize) data->SetFieldSize(*size);
  data->SetMeshDimensions();
  data->InitBorderAnim();
  data->GoalAnimCompleted.Add(*this, &FootballPitchController::HideBorderAnim);
}

void FootballPitchController::ShowGoalBorder(const Color& p_teamColor) {
  const auto data = GetPitchData().As<FootballPitchData>();
  // The colour comes first, as SetGoalData picks the text colour by its brightness.
  data->_GoalAnimBackground->SetColor(p_teamColor);
  data->SetGoalData();
  data->ActivateGoalAnim();
  data->ShowBorder();
}

void FootballPitchController::HideBorderAnim() {
  GetPitchData().As<FootballPitchData>()->HideBorder();
}

}  // namespace orlax
