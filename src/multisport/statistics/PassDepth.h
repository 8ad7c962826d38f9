#pragma once

#include <string>

#include "multisport/statistics/TimedVisualization.h"

namespace orlax {

class CourtLabels;
class GrowingLine;
class StatisticsView;
class TagController;

struct CountPct {
  int count = 0;
  std::string pct;
  ORLAX_RECORD(CountPct, count, pct)
};
struct Depth {
  int total = 0;
  CountPct success;
  ORLAX_RECORD(Depth, total, success)
};
/// A team's passes by how far they went beyond the line of scrimmage.
struct PassingDepthData {
  Depth passBehindLOS, passShort, passIntermediate, passDeep;
  ORLAX_RECORD(PassingDepthData, passBehindLOS, passShort, passIntermediate, passDeep)
};

/// Where a team's passes go, and how many of them arrive.
class VisualizationControllerTeamPassDepth final : public VisualizationControllerTeamTimed<PassingDepthData> {
 public:
  struct Class {
    Ref<TagController> Tag;
    Vector3 TagPlace;
    Ref<GrowingLine> Flight;  // none behind the line
    Vector3 Target;
    float Height = 0;  // of the flight
  };

  // Set by the template. Places are those of the home team, which plays to +x.
  Ref<SceneObject> _Field;  // what lies on the grass
  Ref<CourtLabels> _Tags;
  Class _BehindLos, _Short, _Intermediate, _Deep;
  Vector3 _AnimStartPoint;
  float _animDuration = 0.5f;
  Ref<StatisticsView> _View;

  void Show() override;
  void ChangeTeamSelected(const match::Team& p_team) override;

 private:
  const char* DocumentId() const override { return "passingDepth"; }
  void OnInfosReceived(const std::string& p_label, const PassingDepthData* p_data) override;
  void LaunchAnimation();
  Vector3 ForTeam(Vector3 p_place) const { return {IsHomeTeam() ? p_place.x : -p_place.x, p_place.y, p_place.z}; }
};

}  // namespace orlax
