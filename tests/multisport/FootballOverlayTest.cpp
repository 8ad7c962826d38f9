#include <map>
#include <set>

#include "court/angles/MultiAngleView.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TimelineWorld.h"
#include "multisport/football/PlayerPersistentViewFootball.h"
#include "multisport/football/TacticalSquare.h"
#include "multisport/football/VisualizationControllerPersistentFootball.h"
#include "multisport/pitches/FootballPitch.h"
#include "scenes/View.h"
#include "scenes/sports/FootballOverlay.h"
#include "scenes/sports/SportPitches.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"

namespace orlax {
namespace {

struct Infos final : ITwoTeamsMatchInfosController {
  const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &model; }
  match::TwoTeamsMatchInfosModel model;
};

struct Figure final : TrackingPlayerClassic {
  void OnFirstPacketReceived(const TrackingPacket&) override {}
  float GetPosY() const override { return 0; }
};

/// Two teams of eleven, "H0" to "H10" and "A0" to "A10", who stand where the test says.
class FootballOverlayTest : public TimelineWorld {
 public:
  FootballOverlayTest() {
    Screen::Current().SetSize(812, 375);
    teams->model.home.id = "H";
    teams->model.away.id = "A";
    auto& infos = TwoTeamsStaticMatchInfosController::Current();
    infos.SetChildModelController(teams);
    infos.Home.team = Color::Hex(0xff6b4a);
    infos.Away.team = Color::Hex(0x5a9bff);
    DataCollection players;
    for (const std::string team : {"H", "A"}) {
      for (int i = 0; i < 11; ++i) {
        match::FootballLineup player;
        player.id = team + std::to_string(i);
        player.shirtName = "Player " + player.id;
        player.teamId = team;
        player.position.id = i == 0 ? 0 : i < 5 ? 1 : i < 8 ? 2 : 3;
        players.Documents.emplace_back(player.id, WriteValue(player));
        const bool isHome = team == "H";
        const float x = i == 0 ? -50 : i < 5 ? -25 : i < 8 ? -8 : 12;
        const float z = i == 0 ? 0 : i < 5 ? -30 + 12 * i : i < 8 ? -72 + 12 * i : -108 + 12 * i;
        places[player.id] = {isHome ? x : -x - 3, isHome ? z : -z + 2};
      }
    }
    database->SetCollection(At("/players"), players);
    LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::FootballLineup>);
    PlayerIdsManager::Init("StatsId");
    MakePitch();
    MakePlayers();

    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetTag("MainCamera");
    Look(camera.AddComponent<Camera>(), {{0, 17, -58}, {0, 0, 0}, 21});
    overlay = static_cast<VisualizationControllerPersistentFootball&>(FootballOverlay(pitch->VisualizationsRoot()));
    VisualizationsController::PersistentInitInfos init;
    init.getSynchroTimestamp = [this] { return playback->CurrentTimestamp(); };
    init.synchroController = synchro;
    init.offsetBeforeGoal = 5000;
    init.offsetAfterGoal = 10'000;
    init.stingerEnable = true;
    auto& shown = init.visuInfos;
    shown.showPasses = shown.showPlayerOwningBall = shown.showDistanceToGoal = shown.showHighSpeed = true;
    shown.showGoalPersistent = shown.showTacticalSquare = shown.showPlayerLinkage = true;
    shown.maxSpeedThreshold = 25;
    overlay->Init("3D", init);
    overlay->Show();
  }

  void MakePitch() {
    const auto options = std::make_shared<PitchOptions>();
    options->Sport = Sport::Football;
    options->PitchSize = FieldSizeOf(Sport::Football);
    options->Templates = SportPitchTemplates();
    pitch = Builder<IPitchController>::Build<FootballPitchController>("3D", options);
    pitch->SetActive(true);
  }
  void MakePlayers() {
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    const auto templates = std::make_shared<TrackingTemplatesAsset>();
    const Template<TrackingPlayer> figure("Figure", [](SceneObject& p_root) -> TrackingPlayer& {
      auto& body = SceneObject::Create("Body", &p_root).AddComponent<MeshRenderer>();
      body.mesh = Shapes::Cylinder(0.25f, 1.8f);
      body.Object().SetLocalPosition({0, 0.9f, 0});
      return p_root.AddComponent<Figure>();
    });
    const Template<TrackingBall> ball(
        "Ball", [](SceneObject& p_root) -> TrackingBall& { return p_root.AddComponent<TrackingBallFootball>(); });
    templates->PlayerTemplates = {{PlayerType::Capsule, true, figure}};
    templates->BallTemplates = {{BallType::Tennis, ball}};
    const auto options = std::make_shared<TrackingPlayersOptions>();
    options->TrackingInstanceId = options->PitchInstanceId = "3D";
    options->Root = pitch->TrackingRoot();
    options->TrackingTemplates = templates;
    options->PlayerTemplateId = "capsule";
    options->BallTemplateId = "Tennis";
    options->GenericOptions = GenericOptions();
    tracked = Builder<TrackingPlayersController>::Build("3D", options);
  }

  /// Some frames of the match as it stands.
  void Play(double p_seconds) {
    for (double past = 0; past < p_seconds - 1e-6; past += 1.0 / 60) {
      const auto frame = std::make_shared<TrackingFrame>();
      const auto add = [&](const std::string& p_id, EntityType p_type, Vector2 p_place, float p_speed) {
        TrackingPacket packet;
        packet.id = p_id;
        packet.type = static_cast<int>(p_type);
        packet.position = {p_place.x / 105, 0, p_place.y / 68};
        packet.metadata.Set("speed", p_speed);
        frame->items.push_back(std::move(packet));
      };
      for (const auto& [id, place] : places) add(id, EntityType::Player, place, speeds[id]);
      add("ball", EntityType::Ball, ball, 0);
      tracked->OnPacketReceived(frame);
      Frame();
    }
  }

  /// All texts over the match, and how many lines and rings lie on the pitch.
  std::string Seen() const {
    std::set<std::string> texts;
    for (const auto& label : overlay->Object().GetComponentsInTree<Label>()) {
      if (!label->Text().empty() && CanvasGroup::Over(label->Object()).alpha > 0) texts.insert(label->Text());
    }
    std::string seen;
    for (const std::string& text : texts) seen += text + ", ";
    std::size_t rings = 0, trails = 0;
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>()) {
      rings += marker->_CircleImage->Object().IsActive() ? 1 : 0;
      trails += marker->_Trail->GetObjToFollow() && marker->_Trail->_MyLine->Object().IsActive() ? 1 : 0;
    }
    return seen + std::to_string(overlay->_Lines->Lines().size()) + " lines, " + std::to_string(rings) + " rings, " +
           std::to_string(trails) + " trails";
  }

  const std::shared_ptr<Infos> teams = std::make_shared<Infos>();
  Ref<FootballPitchController> pitch;
  Ref<TrackingPlayersController> tracked;
  Ref<VisualizationControllerPersistentFootball> overlay;
  std::map<std::string, Vector2> places;  // by player, in metres
  std::map<std::string, float> speeds;    // metres a second
  Vector2 ball;
};

constexpr const char* nothing = "0 lines, 0 rings, 0 trails";

TEST_F(FootballOverlayTest, WhoHasTheBallIsMarkedInEachFrame) {
  Play(0.05);
  EXPECT_EQ(Seen(), nothing);
  places["H7"] = places["H6"] + Vector2{8, 3};
  places["A7"] = places["H6"] + Vector2{3, 3};
  overlay->ChangePlayerOwningBall("H6");
  for (int i = 0; i < 60; ++i) {
    places["H6"].x += 0.05f;
    Play(1.0 / 60);
    ASSERT_EQ(Seen(), "Player H6, 2 lines, 1 rings, 0 trails") << i;
  }
  places["A7"] = places["H6"] + Vector2{1.5f, 1};
  Play(0.05);
  EXPECT_EQ(Seen(), "Player H6, 2 lines, 2 rings, 0 trails") << "an opponent presses him";
  overlay->ChangePlayerOwningBall("H7");
  Play(0.05);
  EXPECT_EQ(Seen(), "Player H7, 2 lines, 1 rings, 0 trails");
  PlayerSelection::SelectObject(tracked->TryGetPlayer("H7"), PlayerSelectionInfo(SelectionMethod::Tracking));
  Play(0.05);
  EXPECT_EQ(Seen(), "Player H7, 2 lines, 1 rings, 0 trails") << "one marker for both";
  places.erase("H7");
  Play(1);
  EXPECT_EQ(Seen(), nothing) << "he has left the pitch";
}

TEST_F(FootballOverlayTest, GoalsLeaveNothingBehind) {
  const auto goal = [](const char* p_id, int p_second) {
    return "{'id': '" + std::string(p_id) + "', 'type': {'id': 5}, 'start': " + std::to_string(p_second) + "000}";
  };
  const auto writeIndex = [&](const std::string& p_entries) {
    database->Set(At("/timeline/events"), Json("{'90000': [" + p_entries + "]}"));
  };
  const auto writeEvent = [&](const std::string& p_id, int p_second, const std::string& p_rest) {
    Value event = Json("{'type': {'id': 5}, 'minute': 62, " + p_rest + "}");
    event.Set("timestamp", Timestamp(p_second, 0));
    database->documents[At("/events/" + p_id)] = event;
  };
  writeEvent("first", 106, "'playerId': 'H9', 'playerIdAssist': 'H7'");
  writeEvent("second", 114, "'playerId': 'A9'");
  database->documents[At("/playerStats/live/items/H9")] = Json("{'global': {'expectedGoal': '0.62'}}");
  Play(0.05);
  writeIndex(goal("first", 106) + ", " + goal("second", 114));
  Play(2);
  EXPECT_EQ(Seen(), "Player H9, 3 lines, 5 rings, 0 trails") << "the beaten defenders are joined";

  Play(4.5);
  auto& score = TwoTeamsMatchInfosController::Current();
  score.ScoreHome.SetValue(1);
  Play(2);
  EXPECT_EQ(Seen(), "0.62, PersistentAssist, PersistentScorer, Player H7, Player H9, xG, 3 lines, 5 rings, 0 trails");
  Play(2);  // the second goal is nearer now
  EXPECT_EQ(Seen(), "Player A9, 3 lines, 5 rings, 0 trails");
  writeIndex("");
  Play(1);
  EXPECT_EQ(Seen(), nothing) << "both were withdrawn";

  score.ScoreHome.SetValue(2);
  writeIndex(goal("first", 106));
  Play(2);
  EXPECT_NE(Seen().find("PersistentScorer"), std::string::npos) << "the event came later than the score";
  overlay->Hide();
  Play(0.1);
  EXPECT_FALSE(PlayerSelection::SelectedObject());
  overlay->Show();
  Play(0.1);
  EXPECT_EQ(Seen(), "0.62, Player H9, xG, 3 lines, 5 rings, 0 trails") << "it still lasts";
  Seek(92'000);
  Play(0.5);
  EXPECT_EQ(Seen(), nothing) << "before the goal";
}

TEST_F(FootballOverlayTest, FastPlayersAreMarkedEachForHimself) {
  Play(0.05);
  speeds["H8"] = speeds["H9"] = 8;
  Play(1.1);
  EXPECT_EQ(Seen(), "29, km/h, 0 lines, 0 rings, 2 trails");
  speeds["H8"] = 3;
  speeds["H9"] = 6.5f;  // below the limit, but not by much
  Play(0.4);
  EXPECT_EQ(Seen(), "23, km/h, 0 lines, 0 rings, 1 trails") << "he isn't counted up again";
  speeds["H9"] = 6;
  Play(0.4);
  EXPECT_EQ(Seen(), nothing);
}

TEST_F(FootballOverlayTest, FromAboveOneTeamsOrderIsShown) {
  Play(0.05);
  overlay->UpdateAngleId(AngleId::Tactical);
  overlay->ChangePlayerOwningBall("H6");
  Play(2);
  EXPECT_EQ(Seen(), "37 m, Player H6, 7 lines, 10 rings, 0 trails");
  for (int i = 0; i < 5; ++i) {  // they fight for the ball
    overlay->ChangePlayerOwningBall("A7");
    Play(0.8);
    overlay->ChangePlayerOwningBall("H6");
    Play(0.2);
  }
  EXPECT_EQ(Seen(), "37 m, Player H6, 7 lines, 10 rings, 0 trails");
  places["A10"].x = -30;
  overlay->ChangePlayerOwningBall("A7");
  Play(3);
  EXPECT_EQ(Seen(), "52 m, Player A7, 7 lines, 10 rings, 0 trails");
  overlay->UpdateAngleId(AngleId::Broadcast);
  Play(0.05);
  EXPECT_EQ(Seen(), "Player A7, 1 lines, 1 rings, 0 trails");
}

}  // namespace
}  // namespace orlax
