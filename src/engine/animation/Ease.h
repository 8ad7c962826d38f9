#pragma once

#include <cstdint>

#include "engine/core/EnumNames.h"

namespace orlax {

/// How a change is spread over its time. `In` starts gently, `Out` ends gently, `InOut` does both.
enum class Ease : std::uint8_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,  // goes a little too far
  OutBack,
  InOutBack,
  InFlash,  // flickers on its way
  OutFlash,
  InOutFlash,
  Default = OutQuad
};
ORLAX_ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
                 InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc,
                 OutCirc, InOutCirc, InBack, OutBack, InOutBack, InFlash, OutFlash, InOutFlash)

/// The share of the way that is done after a share of the time. Exactly 0 at 0 and 1 at 1.
float Eased(Ease p_ease, float p_share);

}  // namespace orlax
