#include "screens/sports/SportCameras.h"

#include <algorithm>
#include <array>
#include <vector>

#include "court/angles/BroadcastCameraAngle.h"
#include "court/angles/CameraConfiners.h"
#include "court/angles/InteractibleOrbitCamera.h"
#include "court/angles/MultiAngleCameraInteractionHandler.h"
#include "court/angles/MultiAnglesController.h"
#include "court/angles/PersonCameraAngles.h"
#include "court/angles/PlayerCameraRigs.h"
#include "engine/animation/Animated.h"
#include "engine/animation/Tween.h"
#include "foundation/touch/TouchInputManager.h"
#include "screens/CourtCameras.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

constexpr float s_closer = 0.65f;  // an upright screen shows less to both sides of the game

/// Where the cameras stand.
struct Places {
  Vector3 television;  // above the middle line
  float televisionLens;
  Vector3 above;
  float aboveLens;
  bool travels = false;  // along the field, which is small; else television's camera turns
};

const Places& PlacesOf(Sport p_sport) {
  static constexpr Places football{{0, 17, -58}, 21, {0, 64, -66}, 41};
  static constexpr Places usFootball{{0, 17, -50}, 26, {0, 62, -62}, 42};
  static constexpr Places basketball{{0, 6.4f, -20}, 26, {0, 17, -20.5f}, 36, true};
  static constexpr Places hockey{{0, 10.6f, -27}, 26, {0, 34, -34}, 40, true};
  switch (p_sport) {
    case Sport::USFootball:
      return usFootball;
    case Sport::Basketball:
      return basketball;
    case Sport::Hockey:
      return hockey;
    default:
      return football;
  }
}

template <class T>
T& MakeAngle(MultiAnglesController& p_controller, const char* p_name, const char* p_key, Vector3 p_place,
             float p_lens) {
  SceneObject& object = SceneObject::Create(p_name, &p_controller.Object());
  auto& angle = object.AddComponent<T>();
  SceneObject& place = SceneObject::Create("Place", &object);
  place.SetPositionAndRotation(p_place, Quaternion::LookRotation(Vector3{0, 0, 0} - p_place));
  auto& camera = place.AddComponent<VirtualCamera>();
  camera.fieldOfView = p_lens;
  angle.VirtualCameraBase = camera;
  p_controller._VirtualCameras.push_back({p_name, angle, p_key});
  return angle;
}

/// From beside the field, with the game. Where it turns and zooms, a drag goes around the pitch.
BroadcastCameraAngle& AddTelevision(MultiAnglesController& p_controller, const Places& p_places) {
  auto& angle = MakeAngle<BroadcastCameraAngle>(p_controller, "Broadcast", "Angle_Broadcast", p_places.television,
                                                p_places.televisionLens);
  // Who is far from the ball hardly counts.
  angle._XDistInfluenceOnPlayerWeight = Curve::Line({0, 0.5f}, {0.4f, 0});
  angle._XDistInfluenceOnGoals = Curve::Line({0, 1}, {0.5f, 0});
  angle._GoalsMult = 0.5f;
  angle._TargetGroup = SceneObject::Create("Group", &angle.Object()).AddComponent<TargetGroup>();
  SceneObject& place = angle.VirtualCameraBase->Object();
  Kit::Arrange(place, [&camera = *angle.VirtualCameraBase, lens = p_places.televisionLens](bool p_isUpright) {
    camera.fieldOfView = lens * (p_isUpright ? s_closer : 1);
  });
  if (p_places.travels) {
    place.AddComponent<TravellingCameraRig>().halfTime = 0.35f;
    return angle;
  }
  auto& framing = place.AddComponent<GroupFraming>();
  Kit::Arrange(place, [&framing, lens = p_places.televisionLens](bool p_isUpright) {
    const float usual = lens * (p_isUpright ? s_closer : 1);
    framing.narrowestView = usual * 0.85f;
    framing.widestView = usual * 1.15f;
  });
  auto& orbit = place.AddComponent<InteractibleOrbitCamera>();
  orbit._Adjuster.Height = p_places.television.y;
  orbit._EllipseMax = Vector2{1.35f, 1} * -p_places.television.z;
  orbit._SensitivityRot = 120;
  orbit._SensitivityHeight = p_places.television.y * 2;
  orbit._AdjusterHeightMin = p_places.television.y * 0.5f;
  orbit._AdjusterHeightMax = p_places.television.y * 2.5f;
  angle._InteractibleCamera = orbit;
  return angle;
}

/// The whole stadium, while nobody plays.
void AddOffTimeCamera(MultiAnglesController& p_controller, BaseCameraAngle& p_angle) {
  constexpr Vector3 place{0, 34, -92};
  constexpr float seconds = 40;
  SceneObject& pivot = SceneObject::Create("Off-time", &p_controller.Object());
  Tween::To(pivot, Animated::LocalRotation, Quaternion::Euler({0, 30, 0}), seconds)
      .From(Quaternion::Euler({0, -30, 0}))
      .With(Ease::InOutSine)
      .BackAndForth();
  SceneObject& object = SceneObject::Create("Place", &pivot);
  object.SetPositionAndRotation(place, Quaternion::LookRotation(-place));
  auto& camera = object.AddComponent<VirtualCamera>();
  camera.fieldOfView = 38;
  camera.priority = 9;  // statistics have their own
  object.SetActive(false);
  p_angle.UseOffTimeCameraOverBaseConfig = p_angle.GoToOffTimeInPausePeriod = true;
  p_angle.OffTimeCameraBase = camera;
}

void AddPersons(MultiAnglesController& p_controller) {
  auto& third = MakeAngle<ThirdPersonCameraAngle>(p_controller, "3rd Person", "Angle_ThirdPerson", {0, 3, 0}, 45);
  auto& shoulder = third.VirtualCameraBase->Object().AddComponent<ThirdPersonCameraRig>();
  shoulder._CamDistance = 6.5f;
  shoulder._CamHeight = 2.8f;
  shoulder._Duration = 0.6f;
  shoulder._Curve = Curve::EaseInOut();
  third._Rig = shoulder;
  auto& first = MakeAngle<FirstPersonCameraAngle>(p_controller, "1st Person", "Angle_FirstPerson", {0, 1.7f, 0}, 60);
  first._Rig = first.VirtualCameraBase->Object().AddComponent<FirstPersonCameraRig>();
}

/// While nobody is selected, the angles of one player take the one who is nearest to the ball.
class FollowsSomebody final : public Component {
 public:
  explicit FollowsSomebody(MultiAnglesController& p_controller) {
    for (const AngleVirtualCamera& angle : p_controller._VirtualCameras) {
      if (const auto ofPlayer = angle.VirtualCamera.As<PlayerCameraAngle>()) _angles.push_back(ofPlayer);
    }
  }

  void OnStep() override {
    const auto isShown = [](const auto& p_angle) { return p_angle->VirtualCameraBase->Object().IsActive(); };
    Ref<TrackingPlayer> player;
    if (!PlayerSelection::SelectedObject()) {
      const bool keeps = _player && _player->IsOnPitch() && std::ranges::any_of(_angles, isShown);
      player = keeps ? _player : NearestToBall();
    }
    if (player == _player) return;
    _player = player;
    for (const auto& angle : _angles) angle->SetPlayerToFollow(player);
  }

 private:
  static Ref<TrackingPlayer> NearestToBall() {
    const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
    const auto ball = players ? players->TryGetCurrentBall() : nullptr;
    if (!ball) return {};
    Ref<TrackingPlayer> nearest;
    float least = 0;
    for (const auto& player : players->PlayersOnPitch) {
      const float distance = Distance(player->Object().Position(), ball->Object().Position());
      if (player->GetEntityType() == EntityType::Referee || (nearest && distance > least)) continue;
      nearest = player;
      least = distance;
    }
    return nearest;
  }

  std::vector<Ref<PlayerCameraAngle>> _angles;
  Ref<TrackingPlayer> _player;
};

constexpr std::array<IconShape, 4> s_icons{{
    {"M3 5h18v12h-18ZM8 21h8"},                                                                   // a television
    {"M3 5h18v14h-18ZM12 5v14M9 12a3 3 0 1 0 6 0a3 3 0 1 0 -6 0Z"},                               // the pitch
    {"M20 21v-2a4 4 0 0 0 -4 -4H8a4 4 0 0 0 -4 4v2M8 7a4 4 0 1 0 8 0a4 4 0 1 0 -8 0Z"},           // a player
    {"M1 12s4 -8 11 -8 11 8 11 8 -4 8 -11 8 -11 -8 -11 -8ZM9 12a3 3 0 1 0 6 0a3 3 0 1 0 -6 0Z"},  // his eye
}};

}  // namespace

MultiAnglesController& MakeSportCameras(Sport p_sport, SceneObject* p_buttons) {
  TouchInputManager::WithAllGestures().Make();
  SceneObject& root = SceneObject::Create("Cameras");
  root.AddComponent<MultiAngleCameraInteractionHandler>();
  auto& controller = root.AddComponent<MultiAnglesController>();
  const Places& places = PlacesOf(p_sport);
  controller._GlobalConfig.BaseCameraFOV = places.televisionLens;
  controller._HasPlayerAngleView = true;
  BaseCameraAngle& television = AddTelevision(controller, places);
  if (p_sport == Sport::Football) AddOffTimeCamera(controller, television);
  auto& above = MakeAngle<UpCameraAngle>(controller, "Tactical", "Angle_Tactical", places.above, places.aboveLens);
  above.VirtualCameraBase->Object().AddComponent<TacticalCameraRig>()._DefaultRotation =
      above.VirtualCameraBase->Object().EulerAngles();
  AddPersons(controller);
  AddAngleButtons(SceneObject::Create("Angle buttons", p_buttons), controller, s_icons);
  root.AddComponent<FollowsSomebody>(controller);
  return controller;
}

}  // namespace orlax
