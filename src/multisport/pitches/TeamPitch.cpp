/*
 * Guards the size of pitches that the rules fix, and fades the boards around a pitch in and out.
 * The border's camera is enabled by Show and disabled once a fade to dark is done. Film only
 * chooses the root and lights nothing, so it goes together with Show.
 */
#include "multisport/pitches/TeamPitch.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace orlax {

void RulesSizePitchData::SetFieldSize(Vector2 p_size) {
  if (PitchType == PitchType::Stadium) {
    PitchData::SetFieldSize(p_size);
  } else {
    Log::Error(LogCannotSetSizeError, *this);
  }
}

// --- The boards

constexpr const char* s_showAnim = "_Show_Anim";

void PitchBorder::Init() {
  BorderMaterial->SetFloat(s_showAnim, 0);
  TurnOff();
}

void PitchBorder::Show() {
  if (_isBorderVisible) return;
  _isBorderVisible = true;
  _BorderCamera->SetEnabled(true);
  Fade(1, BORDER_SHOW_DURATION);
}

void PitchBorder::Hide(Callback<> p_onComplete) {
  // Film may have activated a root without a Show, so the roots are switched off here too.
  if (!_isBorderVisible) {
    for (const auto& root : AnimRoots) root->SetActive(false);
    p_onComplete();
    return;
  }
  // Cleared before the fade and not after it, or a Show in the meantime would return early.
  _isBorderVisible = false;
  Fade(0, BORDER_HIDE_DURATION).OnDone(*this, [this, p_onComplete] {
    TurnOff();
    p_onComplete();
  });
}

void PitchBorder::Film(const Ref<SceneObject>& p_root) {
  for (const auto& root : AnimRoots) root->SetActive(false);
  p_root->SetActive(true);
}

void PitchBorder::TurnOff() {
  _BorderCamera->SetEnabled(false);
  for (const auto& root : AnimRoots) root->SetActive(false);
}

Tween PitchBorder::Fade(float p_to, float p_seconds) {
  // Otherwise an older fade would go on writing the same value against the new one.
  Tween::KillAllOf(*BorderMaterial);
  constexpr Property shown{[](Material& p_material) { return p_material.GetFloat(s_showAnim); },
                           [](Material& p_material, float p_value) { p_material.SetFloat(s_showAnim, p_value); }};
  Tween fade = Tween::To(*BorderMaterial, shown, p_to, p_seconds);
  return fade.OwnedBy(*this);
}

}  // namespace orlax
