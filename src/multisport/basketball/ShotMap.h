#pragma once

#include <set>
#include <string>

#include "engine/core/EnumNames.h"
#include "engine/maths/Color.h"
#include "match_data/Listening.h"
#include "multisport/Visualization.h"

namespace orlax {

class CourtLabels;
class ShotFlights;
class TeamSign;

/// What all pins of the shot map look like.
struct ShotpinInfosBasketballAsset {
  Color ColorSuccess, ColorMissed;
  float DistForTrajectory = 0;  // metres to the hoop; made shots from farther away are seen flying
};

/// One shot, as its document tells. The home team's shots are shown on the right, whichever hoop they were taken at.
struct ShotpinControllerBasketball {
  ShotpinControllerBasketball(const DataDocument& p_document, Vector2 p_pitchSize);

  bool IsShown = false;  // not every document says where
  bool IsHomePin = false, IsOnLeftHoop = false, IsMade = false;
  Vector3 Position;
};

/// Every shot of a basketball match on its court. The page sends "All", "TwoPoints" or "ThreePoints".
class VisualizationControllerTeamShotmapBasketball final : public VisualizationControllerTeam {
 public:
  enum class Filter : std::uint8_t { All, TwoPoints, ThreePoints };

  // Set by the template
  Ref<ShotFlights> _shotPinRoot;
  ShotpinInfosBasketballAsset _ShotpinInfosAsset;
  Ref<CourtLabels> _Labels;
  Ref<TeamSign> _HomeSign, _AwaySign;  // on the labels' canvas; stand behind the hoop that the team plays at

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Show() override;
  void Hide() override;
  void ChangeTeamSelected(const match::Team&) override {}
  void OnDataReceived(const std::any& p_data) override;

 private:
  void FollowShots();
  void ShowShots(const Received<DataCollection>& p_shots);

  Vector3 _leftHoop{-8.58f, 0, 0}, _rightHoop{8.58f, 0, 0};  // until the page says where
  Filter _filter = Filter::All;
  Listening _shots;
  std::set<std::string> _shownIds;
};
ORLAX_ENUM_NAMES(VisualizationControllerTeamShotmapBasketball::Filter, All, TwoPoints, ThreePoints)

}  // namespace orlax
