#pragma once

#include <memory>

#include "tracked_players/skeleton/SkeletonRenderers.h"

namespace orlax {

/// Gives the built-in avatar his team's colours. A goalkeeper wears others than his team, and no two players need have
/// the same skin.
class TeamSkeletonRenderer final : public DefaultSkeletonRenderer {
 private:
  void SetCurrentRendering() override;
};

}  // namespace orlax
