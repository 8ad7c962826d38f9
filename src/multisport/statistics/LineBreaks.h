#pragma once

#include <string>
#include <vector>

#include "multisport/statistics/PeriodsVisualization.h"

namespace orlax {

class Canvas3DStatsController;
class CourtLabels;
class GrowingLine;
class Label;
class Picture;

struct LineBreakSuccessData {
  std::string count;
  std::string total;
  ORLAX_RECORD(LineBreakSuccessData, count, total)
};
struct LineBreakTypeData {
  LineBreakSuccessData success;
  ORLAX_RECORD(LineBreakTypeData, success)
};
/// How often a team got past the other one's last line.
struct LineBreakData {
  LineBreakTypeData around, over, through;
  ORLAX_RECORD(LineBreakData, around, over, through)
};

/// The three ways past a defence: an arrow and a count for each.
class VisualizationControllerLineBreaks final : public VisualizationControllerTeamPeriods<LineBreakData> {
 public:
  struct Way {
    Ref<GrowingLine> Arrow;
    std::vector<Vector3> Points;
    Ref<SceneObject> Sign;  // over its end
    Ref<Label> Count;
  };

  // Set by the template
  Ref<SceneObject> _Root;  // runs to the goal at +x
  Ref<CourtLabels> _Signs;
  Way _Over, _Through, _Around;
  std::vector<Ref<Picture>> _Defenders;
  Ref<Canvas3DStatsController> _CanvasStatsController;

 private:
  const char* DocumentId() const override { return "defensiveLineBreakPeriod"; }
  void OnTeamChanged(const match::Team& p_team) override;
  bool Draw(const Model* p_model, bool p_isHome) override;
};

}  // namespace orlax
