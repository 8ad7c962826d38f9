#pragma once

#include <memory>

#include "tracked_players/body/Athlete.h"

namespace orlax {
class Material;
}

namespace orlax::athlete {

enum class Garment { Top, Bottom };

/// Lets a garment's material show folds, seams, buttons and a crest. They are kept as slopes, seen from the front and
/// from behind, so that light falls on them as on the cloth itself.
void AddFolds(Material& p_material, const AthleteLook& p_look, Garment p_garment);
/// Begins to draw them on a worker.
void StartToFold(const AthleteLook& p_look, Garment p_garment);

}  // namespace orlax::athlete
