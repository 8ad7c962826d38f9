#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Marks the object that belongs to the view of a replayed point, for scenes that look for it.
class ReplayPointView final : public Component {};

}  // namespace orlax
