#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Keeps a scene's place for whatever hands on messages of the database. It does nothing itself.
class DatabaseDispatcher final : public Component {};

}  // namespace orlax
