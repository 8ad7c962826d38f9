#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Shows the elements below only inside this one's rectangle, and lets touches reach them only there. When the object
/// has a picture with round corners, these clip as well.
class Mask final : public Component {
 public:
  /// Whether the element's own picture is drawn too.
  bool ShowsPicture() const { return _showsPicture; }
  void SetShowsPicture(bool p_shows);

  /// Lets what is within fade out toward the sides and toward top and bottom, over these lengths.
  Vector2 Fade() const { return _fade; }
  void SetFade(Vector2 p_lengths) { _fade = p_lengths; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  bool _showsPicture = true;
  Vector2 _fade;
};

}  // namespace orlax
