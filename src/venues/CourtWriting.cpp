/*
 * Places writing on and around the court. ReadFromCamera picks the end by the side on which the
 * camera stands, and small helpers lay things flat and widen spaces. FilmedLabel checks its label
 * in each layout phase while enabled and films it only when text or size differ.
 */
#include "venues/CourtWriting.h"

#include <cmath>

#include "engine/interface/Label.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace orlax {

// --- Turned to who reads it

void ReadFromCamera::FollowCamera(const Camera& p_camera) {
  constexpr float clear = 3;  // who walks along the net doesn't turn it back and forth
  const float place = p_camera.Object().Position().x;
  // Within 3 m of the net the last side stays.
  if (std::abs(place) > clear) _side = place < 0 ? -1.0f : 1.0f;
  Turn();
}

void ReadFromCamera::Turn() {
  // A negative distance puts the object across the net from the camera.
  Object().SetLocalPosition({_side * _distance, 0, 0});
  Object().SetLocalRotation(Quaternion::LookRotation({-_side, 0, 0}));
}

void LayOnCourt(SceneObject& p_object) {
  constexpr float height = 0.012f;  // the surface would cut through it
  p_object.SetLocalPosition({0, height, 0});
  p_object.SetLocalEulerAngles({90, 0, 0});
}

void SetWordsApart(Label& p_text) {
  TextFormat format = p_text.Format();
  format.wordSpacing = 25;
  p_text.SetFormat(format);
}

// --- Filmed

void FilmedLabel::OnEnable() {
  FrameLoop::Current().During(FramePhase::Layout).Add(*this, &FilmedLabel::Refresh);
}

void FilmedLabel::OnDisable() {
  FrameLoop::Current().During(FramePhase::Layout).Remove(*this, &FilmedLabel::Refresh);
}

void FilmedLabel::Refresh() {
  if (const Ref<Camera> camera = Camera::Main()) camera->layers &= ~(1u << Layer);
  const float alpha = Text->GetColor().a;
  Field->Values().SetColor("_Color", Color::White().WithAlpha(alpha));
  if (_filmedText == Text->Text() && _filmedSize == Text->FontSize()) return;
  _filmedText = Text->Text();
  _filmedSize = Text->FontSize();
  constexpr float ballSize = 0.3f;
  for (const auto& ball : Balls) ball->SetSize(Vector2{1, 1} * (_filmedSize * ballSize));
  // Filmed at full opacity, since the field's material already carries alpha and it would count
  // twice.
  Text->SetAlpha(1);
  Film->SetEnabled(true);
  Film->Render();
  Film->SetEnabled(false);
  Text->SetAlpha(alpha);
}

}  // namespace orlax
