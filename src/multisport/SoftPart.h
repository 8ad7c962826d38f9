#pragma once

#include "engine/animation/Tween.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

/// An element that comes and goes softly. Told again what it does already, it just goes on with it, so that it may be
/// told at every redraw.
class SoftPart final : public Component {
 public:
  // Set by the template
  Vector3 HiddenScale = Vector3::One();  // from where it grows
  float Duration = 0.5f;

  void SetShown(bool p_isShown);
  /// At once. The template does so first.
  void Hide();
  bool IsShown() const { return _isShown; }

 private:
  void Grow(float p_share);
  void OnGone() { Object().SetActive(_isShown); }

  bool _isShown = false;
  float _share = 0;
  Tween _change;
};

}  // namespace orlax
