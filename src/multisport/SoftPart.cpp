/*
 * Fades and scales an element in or out by one share from 0 to 1, and deactivates its object once
 * it is gone.
 */
#include "multisport/SoftPart.h"

#include "engine/interface/CanvasGroup.h"

namespace orlax {

void SoftPart::SetShown(bool p_isShown) {
  if (_isShown == p_isShown) return;
  _isShown = p_isShown;
  Object().SetActive(true);
  _change.Kill();
  // Starts from the present share: turned round at 0.4, it goes back from 0.4 without a jump.
  _change = Tween::Run(*this, _share, p_isShown ? 1.0f : 0.0f, Duration, &SoftPart::Grow)
                .With(p_isShown ? Ease::OutCubic : Ease::InCubic)
                .OnDone(*this, &SoftPart::OnGone);
}

void SoftPart::Hide() {
  _change.Kill();
  _isShown = false;
  Grow(0);
  Object().SetActive(false);
}

void SoftPart::Grow(float p_share) {
  _share = p_share;
  Object().GetOrAddComponent<CanvasGroup>().SetAlpha(p_share);
  Object().SetLocalScale(Lerp(HiddenScale, Vector3::One(), p_share));
}

}  // namespace orlax
