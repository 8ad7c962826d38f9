#pragma once

#include "engine/scene/Component.h"

namespace orlax {

class Label;
class Picture;

/// Says which team it is where there are both: its crest on its colour, and its code, since not every service has
/// crests.
class TeamSign final : public Component {
 public:
  Ref<Picture> _TeamColor, _TeamLogo;  // set by the template
  Ref<Label> _TeamCode;                // likewise

  void Show(bool p_isHome);
};

}  // namespace orlax
