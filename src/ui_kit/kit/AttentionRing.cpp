#include "ui_kit/kit/AttentionRing.h"

#include <utility>

#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {
constexpr float s_seconds = 1.1f;  // on the way, and as long at rest
constexpr float s_way = 13;
}  // namespace

void AttentionRing::OnWake() {
  _ring = Kit::Contour(*this);
  _ring->Object().SetActive(_isOn);
}

void AttentionRing::SetOn(bool p_on) {
  if (std::exchange(_isOn, p_on) == p_on) return;
  _pulse.Kill();
  if (_ring) _ring->Object().SetActive(p_on);
  if (!p_on) return;
  _pulse = Tween::Run(*this, 0, 2, 2 * s_seconds, [this](float p_share) { Show(std::min(p_share, 1.0f)); });
  _pulse.With(Ease::Linear).Loop();
}

void AttentionRing::Show(float p_share) {
  if (!_ring) return;
  const float way = s_way * p_share;
  _ring->GetRectangle().Fill(-way, -way, -way, -way);
  _ring->SetCornerRadius(1000);  // as round as it can be
  _ring->SetBorder(2, Paint::Accent.WithAlpha(1 - p_share));
}

}  // namespace orlax
