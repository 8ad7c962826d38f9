#pragma once

#include "engine/scene/Template.h"
#include "multisport/TipsController.h"

namespace orlax {

/// Hidden until the tips are shown.
extern const Template<TipsController> TipsTemplate;

}  // namespace orlax
