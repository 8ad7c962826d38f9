#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "court/PitchData.h"
#include "engine/render/Material.h"

namespace orlax {

enum class ArenaLight { Day, Hall };
/// Stands, light and ground around a field. The boards stand `p_half` from the middle, and so far from the lines; see
/// `BuildArena` for the shelf behind them.
void AddArena(PitchData& p_data, Vector2 p_half, ArenaLight p_light, float p_toLine = 5, float p_shelf = 0.85f);

/// Under lamps, while the stands fall back into the night: what statistics draw on the pitch stands out.
class PitchNight final : public Component {
 public:
  void Show(bool p_isNight);

  // Set by the template
  Ref<SceneObject> Lamps;
  std::vector<std::pair<std::shared_ptr<Material>, Color>> Around;  // with their colours in full light
  std::shared_ptr<Material> Turf;                                   // where there is grass
};

}  // namespace orlax
