#include "screens/sports/SportCameras.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "app_shell/config/RemoteConfig.h"
#include "court/angles/AngleViews.h"
#include "court/angles/BroadcastCameraAngle.h"
#include "court/angles/InteractibleOrbitCamera.h"
#include "court/angles/MultiAngleCameraInteractionHandler.h"
#include "court/angles/MultiAnglesController.h"
#include "court/angles/PersonCameraAngles.h"
#include "court/angles/PlayerCameraRigs.h"
#include "engine/animation/Animated.h"
#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/Screen.h"
#include "foundation/touch/TouchInputManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "screens/CourtCameras.h"
#include "screens/sports/OverlayParts.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

constexpr const char* s_eyes = "1st Person";  // the angle

/// Where a camera stands while the game is in the middle of the field, and how far it opens its lens.
struct Station {
  Vector3 from;
  float narrowest, widest;  // degrees
  Vector2 goesAlong;        // with the game, along x and z: 0 only turns to it, 1 keeps beside it
  float beyond = 0;         // metres that it looks past a game right below it, and not at the dark there
};
/// An upright screen shows the field turned by a quarter, from behind a goal.
struct Stations {
  Station lying, upright;
};
struct Places {
  Stations television, above;
  float boards;              // metres from the middle of the field to those behind a goal
  bool turnsAround = false;  // a drag goes around the pitch
};

const Places& PlacesOf(Sport p_sport) {
  static constexpr Places football{
      .television = {.lying = {{0, 17, -58}, 11, 18, {0.35f, 0}},
                     .upright = {{-36, 30, 0}, 9, 13.5f, {0.85f, 0.75f}, 8}},
      .above = {.lying = {{0, 64, -66}, 41, 41, {}}, .upright = {{-38, 108, 0}, 26, 26, {}}},
      .boards = 59,
      .turnsAround = true};
  static constexpr Places usFootball{
      .television = {.lying = {{0, 17, -50}, 9, 13, {0.5f, 0}}, .upright = {{-32, 25, 0}, 11, 15, {0.8f, 0.7f}, 10}},
      .above = {.lying = {{0, 62, -62}, 23, 23, {1, 0}}, .upright = {{-38, 108, 0}, 24, 24, {}}},
      .boards = 59.9f,
      .turnsAround = true};
  static constexpr Places basketball{
      .television = {.lying = {{0, 6.4f, -20}, 21, 26, {1, 0}}, .upright = {{-15, 11, 0}, 15, 18, {0.7f, 0.5f}, 6}},
      .above = {.lying = {{0, 17, -20.5f}, 36, 36, {}}, .upright = {{-12, 29, 0}, 25, 25, {}}},
      .boards = 17.4f};
  static constexpr Places hockey{
      .television = {.lying = {{0, 10.6f, -27}, 17, 26, {1, 0}}, .upright = {{-23, 18, 0}, 12, 15, {0.7f, 0.6f}, 3.5f}},
      .above = {.lying = {{0, 34, -34}, 40, 40, {}}, .upright = {{-24, 60, 0}, 24, 24, {}}},
      .boards = 30};
  switch (p_sport) {
    case Sport::USFootball:
      return usFootball;
    case Sport::Basketball:
      return basketball;
    case Sport::Hockey:
      return hockey;
    case Sport::Football:
    case Sport::Tennis:
      break;
  }
  return football;
}

template <class T>
T& MakeAngle(MultiAnglesController& p_controller, const char* p_name, TextKey p_key) {
  SceneObject& object = SceneObject::Create(p_name, &p_controller.Object());
  auto& angle = object.AddComponent<T>();
  angle.VirtualCameraBase = SceneObject::Create("Place", &object).AddComponent<VirtualCamera>();
  p_controller._VirtualCameras.push_back({p_name, angle, std::string(p_key.Key())});
  return angle;
}

/// Calls with the one of both stations that fits the screen, now and whenever a phone is turned.
void Take(VirtualCamera& p_camera, const Stations& p_stations, std::function<void(const Station&)> p_take) {
  Kit::Arrange(p_camera, [&p_camera, &p_stations, take = std::move(p_take)](bool p_isUpright) {
    const Station& station = p_isUpright ? p_stations.upright : p_stations.lying;
    p_camera.Object().SetPositionAndRotation(station.from, Quaternion::LookRotation(-station.from));
    p_camera.fieldOfView = station.widest;
    take(station);
  });
}

/// Moves a camera with the game.
class GoesAlong final : public CameraExtension {
 public:
  Vector2 Share;  // of the game's way, along x and z

  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override {
    const auto game = GetVirtualCamera()->lookAt;
    if (p_stage != CameraStage::Body || !game) return;
    constexpr float halfTime = 0.35f;  // seconds in which it covers half of the way
    const Vector3 place = game->Position();
    _place = Lerp(_place.value_or(place), place, 1 - std::exp2(-p_deltaTime / halfTime));
    p_state.position += {_place->x * Share.x, 0, _place->z * Share.y};
  }
  void OnEnable() override { _place.reset(); }

 private:
  std::optional<Vector3> _place;
};

/// Looks up a little where the picture would end behind the boards of the near goal, in the dark there.
class EndsAtBoards final : public CameraExtension {
 public:
  EndsAtBoards(float p_boards, float p_leastAspect) : _boards(p_boards), _leastAspect(p_leastAspect) {}

  void AfterStage(CameraStage p_stage, CameraState& p_state, float) override {
    const Vector3 place = p_state.position, way = p_state.rotation.Forward();
    const float behind = std::abs(place.x) - _boards;
    if (p_stage != CameraStage::Noise || behind <= 0 || place.x * way.x >= 0) return;
    const Screen& screen = Screen::Current();
    const float aspect = static_cast<float>(screen.Width()) / static_cast<float>(screen.Height());
    // Half of what is seen a metre away.
    const float high = std::tan(p_state.fieldOfView / 2 * DegreesToRadians) * std::max(_leastAspect / aspect, 1.0f);
    const float wide = high * aspect;
    // The lower corners look at the boards' upper edge when along * cos(down) - across * sin(down) = aside.
    constexpr float edge = 1.2f;
    const float height = place.y - edge, level = std::hypot(way.x, way.z), straight = std::abs(way.x) / level;
    const float along = height * straight - behind * high, across = height * straight * high + behind;
    const float aside = height * wide * std::abs(way.z) / level;
    const float down = std::acos(std::min(aside / std::hypot(along, across), 1.0f)) - std::atan2(across, along);
    if (std::atan2(-way.y, level) <= down) return;
    p_state.rotation = Quaternion::LookRotation({way.x, -std::tan(down) * level, way.z});
  }

 private:
  float _boards, _leastAspect;
};

/// Shows the whole field, in place of a piece of it, while nobody is there whom the camera could frame.
class OpensWhenEmpty final : public CameraExtension {
 public:
  float View = 0;  // degrees

  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override {
    if (p_stage != CameraStage::Noise) return;
    constexpr float seconds = 0.8f;
    const auto target = GetVirtualCamera()->lookAt;
    const bool isEmpty = target && !target->GetComponent<TargetGroup>();
    _share = Clamp01(_share + (isEmpty ? p_deltaTime : -p_deltaTime) / seconds);
    p_state.fieldOfView = SmoothStep(p_state.fieldOfView, std::max(View, p_state.fieldOfView), _share);
  }
  void OnEnable() override { _share = 0; }

 private:
  float _share = 0;
};

/// With the game: closer the nearer it is to a goal, or the farther away.
BroadcastCameraAngle& AddTelevision(MultiAnglesController& p_controller, const Places& p_places) {
  auto& angle = MakeAngle<BroadcastCameraAngle>(p_controller, "Broadcast", "Angle_Broadcast");
  angle._XDistInfluenceOnGoals = Curve::Line({0, 1}, {0.5f, 0});
  angle._BallIsOnAttackInfluenceOnGroupFrame = Curve::Line({0.5f, 0}, {0.9f, 1});
  angle._TargetGroup = SceneObject::Create("Group", &angle.Object()).AddComponent<TargetGroup>();

  VirtualCamera& camera = *angle.VirtualCameraBase;
  auto& framing = camera.Object().AddComponent<GroupFraming>();
  framing.zoomHalfTime = 0.5f;
  Ref<InteractibleOrbitCamera> orbit;
  if (p_places.turnsAround) orbit = camera.Object().AddComponent<InteractibleOrbitCamera>();
  angle._InteractibleCamera = orbit;
  auto& along = camera.Object().AddComponent<GoesAlong>();
  auto& empty = camera.Object().AddComponent<OpensWhenEmpty>();
  auto& end = camera.Object().AddComponent<EndsAtBoards>(p_places.boards, p_controller._GlobalConfig.LeastAspect);
  Take(camera, p_places.television, [&angle, &along, &framing, &empty, &end, orbit](const Station& p_station) {
    along.Share = p_station.goesAlong;
    framing.narrowestView = p_station.narrowest;
    framing.widestView = p_station.widest;
    const bool isBehindGoal = p_station.from.x != 0;
    end.SetEnabled(isBehindGoal);
    empty.View = isBehindGoal ? 26 : 42;
    framing.farthest = isBehindGoal ? Vector2{1, 2} : Vector2{1.3f, 0.5f};  // upright there is room below
    // Who is far from the ball hardly counts, and in a narrow picture nobody else does.
    angle._XDistInfluenceOnPlayerWeight = Curve::Line({0, isBehindGoal ? 0.1f : 0.3f}, {0.4f, 0});
    angle._GoalsMult = isBehindGoal ? 0.1f : 0.5f;
    angle._GroupFrameBase = isBehindGoal ? 0.1f : 0.2f;
    angle._BallXInfluenceOnOffset =
        isBehindGoal ? Curve::Line({-1, p_station.beyond}, {1, 0.2f * p_station.from.x}) : Curve();
    angle._BallZInfluenceOnOffset = isBehindGoal ? Curve() : Curve::Line({-1, -0.02f * p_station.from.z}, {0, 0});
    angle._BallZInfluenceOnGroupFrame = isBehindGoal ? Curve() : Curve::Line({-1, 0}, {1, 0.8f});
    if (!orbit) return;
    const float distance = std::hypot(p_station.from.x, p_station.from.z), height = p_station.from.y;
    orbit->_EllipseMax = Vector2{isBehindGoal ? 1 : 1.35f, 1} * distance;
    orbit->_SensitivityRot = 120;
    orbit->_SensitivityHeight = height * 2;
    orbit->_AdjusterHeightMin = height * 0.5f;
    orbit->_AdjusterHeightMax = height * 2.5f;
    orbit->_WidestView = isBehindGoal ? 70 : 42;  // wider ones would show the empty stand below
    orbit->SetFirst({.Rot = isBehindGoal ? 270.0f : 180.0f, .Height = height});
  });
  return angle;
}

/// `p_game`: where the game is.
void AddTactical(MultiAnglesController& p_controller, const Places& p_places, SceneObject& p_game) {
  auto& above = MakeAngle<UpCameraAngle>(p_controller, "Tactical", "Angle_Tactical");
  VirtualCamera& camera = *above.VirtualCameraBase;
  camera.lookAt = p_game;
  auto& along = camera.Object().AddComponent<GoesAlong>();
  auto& rig = camera.Object().AddComponent<TacticalCameraRig>();
  Take(camera, p_places.above, [&camera, &along, &rig](const Station& p_station) {
    along.Share = p_station.goesAlong;
    rig._DefaultRotation = camera.Object().EulerAngles();
  });
}

/// The whole stadium, while nobody plays. An upright screen shows the pitch from above, which would be a strip there.
void AddOffTimeCamera(MultiAnglesController& p_controller, const Places& p_places, BaseCameraAngle& p_angle) {
  static constexpr Vector3 lying{0, 34, -92};
  constexpr float seconds = 40;
  SceneObject& pivot = SceneObject::Create("Off-time", &p_controller.Object());
  Tween::Run(pivot, -1, 1, seconds,
             [&pivot](float p_share) {
               const bool isUpright = Screen::Current().Height() > Screen::Current().Width();
               pivot.SetLocalEulerAngles({0, p_share * (isUpright ? 5.0f : 30.0f), 0});
             })
      .With(Ease::InOutSine)
      .BackAndForth();
  SceneObject& object = SceneObject::Create("Place", &pivot);
  auto& camera = object.AddComponent<VirtualCamera>();
  Kit::Arrange(camera, [&camera, &upright = p_places.above.upright](bool p_isUpright) {
    const Vector3 place = p_isUpright ? upright.from : lying;
    camera.Object().SetLocalPosition(place);
    camera.Object().SetLocalRotation(Quaternion::LookRotation(-place));
    camera.fieldOfView = p_isUpright ? upright.widest + 4 : 38;
  });
  camera.priority = 9;  // statistics have their own
  object.SetActive(false);
  p_angle.UseOffTimeCameraOverBaseConfig = p_angle.GoToOffTimeInPausePeriod = true;
  p_angle.OffTimeCameraBase = camera;
}

/// For lying and for upright screens, which would show half of the sky.
void OpenLens(VirtualCamera& p_camera, float p_lying, float p_upright) {
  Kit::Arrange(p_camera,
               [=, &p_camera](bool p_isUpright) { p_camera.fieldOfView = p_isUpright ? p_upright : p_lying; });
}

void AddPersons(MultiAnglesController& p_controller, Sport p_sport) {
  constexpr Vector3 whileNobodyPlays{0, 2, -8};  // looks over the middle; in a break all may be out of sight
  auto& third = MakeAngle<ThirdPersonCameraAngle>(p_controller, "3rd Person", "Angle_ThirdPerson");
  third.VirtualCameraBase->Object().SetPosition(whileNobodyPlays);
  OpenLens(*third.VirtualCameraBase, 45, 24);
  auto& shoulder = third.VirtualCameraBase->Object().AddComponent<ThirdPersonCameraRig>();
  shoulder._CamDistance = 6.5f;
  shoulder._CamHeight = 2.8f;
  if (p_sport == Sport::USFootball) {
    // The ball begins each play behind its line, which goes on looking ahead.
    shoulder._ThreshDist1 = 12;
    shoulder._ThreshDist2 = 25;
  }
  shoulder._Duration = 0.6f;
  shoulder._Curve = Curve::EaseInOut();
  third._Rig = shoulder;
  if (RemoteConfig::Current().LifeSaverOptions.trackingOptions.playerPrefabId == "ConeWithImage") return;  // no eyes
  auto& first = MakeAngle<FirstPersonCameraAngle>(p_controller, s_eyes, "Angle_FirstPerson");
  first.VirtualCameraBase->Object().SetPosition(whileNobodyPlays);
  OpenLens(*first.VirtualCameraBase, 60, 30);
  first._Rig = first.VirtualCameraBase->Object().AddComponent<FirstPersonCameraRig>();
  first._Rig->_ClampXRotMax = 25;  // who has the ball in his hands still sees the game
  first._Rig->_Ahead = p_sport == Sport::Hockey ? 0.27f : 0.17f;
}

/// While nobody is selected, each angle of one player takes whoever is nearest to the ball; one from his eyes, of those
/// with a body.
class FollowsSomebody final : public Component {
 public:
  explicit FollowsSomebody(MultiAnglesController& p_controller) : _controller(p_controller) {
    for (const AngleVirtualCamera& angle : p_controller._VirtualCameras) {
      const auto ofPlayer = angle.VirtualCamera.As<PlayerCameraAngle>();
      if (ofPlayer) _angles.push_back({ofPlayer, angle.Name == s_eyes, {}});
    }
  }

  void OnStep() override {
    const auto isShown = [](const auto& p_angle) { return p_angle.angle->VirtualCameraBase->Object().IsActive(); };
    const bool isPlaying = static_cast<float>(TwoTeamsMatchInfosController::Current().PeriodId.Value()) <
                           match::MatchInfosModel::PERIOD_ID_LIVE_THRESHOLD;
    const bool begins = !std::exchange(_wasPlaying, isPlaying) && isPlaying;
    // Before a match and after breaks they were only the first to come.
    const bool keeps = !begins && std::ranges::any_of(_angles, isShown);
    const Ref<TrackingPlayer> selected = PlayerSelection::SelectedObject();
    bool hasEyes = !selected || HasEyes(selected);
    for (auto& [angle, needsEyes, followed] : _angles) {
      Ref<TrackingPlayer> player;
      if (!selected) player = keeps && followed && followed->IsOnPitch() ? followed : NearestToGame(needsEyes);
      if (needsEyes && !selected) hasEyes = player || !NearestToGame(false);
      if (std::exchange(followed, player) != player) angle->SetPlayerToFollow(player);
    }
    if (std::exchange(_hasEyes, hasEyes) != hasEyes) _controller->SetAngleUsable(s_eyes, hasEyes);
  }

 private:
  struct Angle {
    Ref<PlayerCameraAngle> angle;
    bool needsEyes;
    Ref<TrackingPlayer> followed;
  };

  /// Signs and capsules have none.
  static bool HasEyes(const Ref<TrackingPlayer>& p_player) { return p_player.As<TrackingPlayerSkeleton>() != nullptr; }
  static Ref<TrackingPlayer> NearestToGame(bool p_needsEyes) {
    const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
    if (!players) return {};
    const auto known = players->FindGame();
    const Vector3 game = known ? known->Position() : Vector3();  // in the middle, while nobody has seen a ball
    Ref<TrackingPlayer> nearest;
    float least = 0;
    for (const auto& player : players->PlayersOnPitch) {
      const float distance = Distance(player->Object().Position(), game);
      const bool plays = player->GetEntityType() != EntityType::Referee && player->IsWithinLines();
      if (!plays || (p_needsEyes && !HasEyes(player)) || (nearest && distance > least)) continue;
      nearest = player;
      least = distance;
    }
    return nearest;
  }

  Ref<MultiAnglesController> _controller;
  std::vector<Angle> _angles;
  bool _wasPlaying = false;
  bool _hasEyes = true;
};

/// Beside the buttons, above the name that comes and goes there; on an upright screen below it.
void AddTip(MultipleButtonsMultiAngleView& p_view) {
  SceneObject& texts = *p_view._Angles.front().AngleName.CanvasGroup->Object().Parent();
  SceneObject& tip = OverlayParts::AddBubble(texts, "MS_MultiAngles_Tip");
  Kit::Arrange(tip, [&tip](bool p_isUpright) { tip.SetSiblingIndex(p_isUpright ? 1 : 0); });
  p_view._TipCanvasGroup = tip.AddComponent<CanvasGroup>();
}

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
  controller._GlobalConfig.BaseCameraFOV = places.television.lying.widest;
  controller._HasPlayerAngleView = true;
  BroadcastCameraAngle& television = AddTelevision(controller, places);
  if (p_sport == Sport::Football || p_sport == Sport::USFootball) AddOffTimeCamera(controller, places, television);
  AddTactical(controller, places, television._TargetGroup->Object());
  AddPersons(controller, p_sport);
  AddTip(AddAngleButtons(SceneObject::Create("Angle buttons", p_buttons), controller, s_icons));
  root.AddComponent<FollowsSomebody>(controller);
  return controller;
}

}  // namespace orlax
