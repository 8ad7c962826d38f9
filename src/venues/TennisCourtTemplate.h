#pragma once

#include <memory>

#include "court/PitchController.h"

namespace orlax {

/// The courts of the tennis application: one, in an arena in the late afternoon.
std::shared_ptr<const PitchTemplatesAsset> TennisPitchTemplates();

}  // namespace orlax
