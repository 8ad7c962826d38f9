#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Shows the elements below only inside this one's rectangle, and lets touches reach them only there. When the object
/// has a picture with round corners, these clip as well.
class Mask final : public Component {
 public:
  /// Whether the element's own picture is drawn too.
  bool ShowsPicture() const { return _showsPicture; }
  void SetShowsPicture(bool p_shows);

  void OnEnable() override;
  void OnDisable() override;

 private:
  bool _showsPicture = true;
};

}  // namespace orlax
