/*
 * Draws the shots of a basketball match as pins on its court, with a flight path for made shots
 * from far enough away. Show, or another filter while the map is visible, starts a new
 * subscription to the shot events, and each usable answer clears the pins and builds them afresh.
 * A document first becomes a small value that settles whether and where its shot appears. Home
 * shots stand at the right hoop and away shots at the left; signs, pins and flights share that
 * rule and have to change together.
 */
#include "multisport/basketball/ShotMap.h"

#include <utility>

#include "engine/core/Log.h"
#include "match_data/models/MatchEventModels.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamSign.h"
#include "multisport/basketball/ShotFlights.h"
#include "stats3d/CourtLabels.h"

namespace orlax {

ShotpinControllerBasketball::ShotpinControllerBasketball(const DataDocument& p_document, Vector2 p_pitchSize) {
  const auto result = p_document.TryGetValue<int>("result.id");
  const auto onLeftHoop = p_document.TryGetValue<bool>("onLeftHoop");
  const auto place = p_document.TryGetClassValue<match::Coordinates>("coordinates");
  // A place of exactly 0, 0 counts as missing, so such a document leaves IsShown false, like one
  // without a result or a hoop.
  if (!result || !onLeftHoop || !place || (place->x == 0 && place->y == 0)) return;
  constexpr int made = 1;
  IsShown = true;
  IsMade = *result == made;
  IsOnLeftHoop = *onLeftHoop;
  IsHomePin =
      TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_document.GetValueOrSetDefault<std::string>("teamId"));
  // Equal flags mean a home shot at the left hoop or an away shot at the right one, and both must
  // change ends. Negating x and z together turns the place about the centre instead of mirroring
  // it. On a court 28 long, a home shot at x -0.4 moves from -11.2 to 11.2.
  const float turn = IsOnLeftHoop == IsHomePin ? -1.0f : 1.0f;  // by half a circle
  Position = Vector3{place->x * p_pitchSize.x, 0, place->y * p_pitchSize.y} * turn;
}

void VisualizationControllerTeamShotmapBasketball::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  VisualizationControllerTeam::Init(p_instanceId, p_infos);
  if (Infos().LeftGoalPos) _leftHoop = Infos().LeftGoalPos->LocalPosition();
  if (Infos().RightGoalPos) _rightHoop = Infos().RightGoalPos->LocalPosition();
  _HomeSign->Show(true);
  _AwaySign->Show(false);
  // On the ground behind the boards: nobody shoots from there, and every picture of the court still shows it.
  constexpr float out = 1.3f;
  _Labels->Add(_HomeSign->Object(), {out * _rightHoop.x, 0, _rightHoop.z});
  _Labels->Add(_AwaySign->Object(), {out * _leftHoop.x, 0, _leftHoop.z});
}

void VisualizationControllerTeamShotmapBasketball::Show() {
  VisualizationControllerTeam::Show();
  FollowShots();
}

void VisualizationControllerTeamShotmapBasketball::Hide() {
  _shots.Stop();
  VisualizationControllerTeam::Hide();
}

void VisualizationControllerTeamShotmapBasketball::OnDataReceived(const std::any& p_data) {
  const auto* name = std::any_cast<std::string>(&p_data);
  if (!name) return;
  const auto filter = EnumFromName<Filter>(*name);
  if (!filter) return Log::Warning("[SHOTMAP_BASKET] Filter not found: " + *name);
  // A hidden map just keeps the new filter, and the next Show reads with it.
  if (std::exchange(_filter, *filter) != *filter && Object().IsActive()) FollowShots();
}

void VisualizationControllerTeamShotmapBasketball::FollowShots() {
  _shotPinRoot->Start();
  // With the ids forgotten, the pins of the next answer count as new again; later answers flag
  // just the ids not seen since.
  _shownIds.clear();
  constexpr int shot = 1;
  ReadOptions options{.dataApiId = Infos().databaseId, .filters = {{.Name = "type.id", .Value = shot}}};
  if (_filter != Filter::All) {
    options.filters.push_back({.Name = "fieldGoal.isThreePoint", .Value = _filter == Filter::ThreePoints});
  }
  _shots = Listen<DataCollection>("events", {*this, &VisualizationControllerTeamShotmapBasketball::ShowShots}, options);
}

void VisualizationControllerTeamShotmapBasketball::ShowShots(const Received<DataCollection>& p_shots) {
  if (!p_shots) return;  // what was told stays
  if (Pitch().PitchSize == Vector2()) return Log::Warning("[SHOTMAP_BASKET] Pitch size is not set");
  _shotPinRoot->Clear();
  for (const DataDocument& document : p_shots->Documents) {
    const ShotpinControllerBasketball pin(document, Pitch().PitchSize);
    if (!pin.IsShown) continue;
    const Color& color = pin.IsMade ? _ShotpinInfosAsset.ColorSuccess : _ShotpinInfosAsset.ColorMissed;
    _shotPinRoot->AddPin(pin.Position, color, pin.IsMade, _shownIds.insert(document.Id).second);
    const Vector3 hoop = pin.IsHomePin ? _rightHoop : _leftHoop;
    // Measured along the ground: pins lie at height 0, so the hoop's height is left out here,
    // though the flight ends at it.
    if (pin.IsMade && Distance(pin.Position, {hoop.x, 0, hoop.z}) > _ShotpinInfosAsset.DistForTrajectory) {
      _shotPinRoot->AddFlight(pin.Position, hoop, color);
    }
  }
  _Placeholder->SetActive(_shotPinRoot->PinCount() == 0);
}

}  // namespace orlax
