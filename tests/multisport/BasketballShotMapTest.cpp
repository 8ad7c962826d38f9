/*
 * Checks the basketball shot map from a single pin to the drawn picture. Pins are built directly
 * from shot documents to test where they land; the whole map is then fed through the database to
 * test filters, refusals and hiding. The last test captures the screen to see whether a pin added
 * late is drawn, and drawn again when its parent returns.
 */
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/basketball/ShotFlights.h"
#include "multisport/basketball/ShotMap.h"
#include "screens/sports/BasketballTemplates.h"
#include "support/Eye.h"

namespace orlax {
namespace {

class BasketballShotMapTest : public DatabaseWorld {
 public:
  BasketballShotMapTest() {
    SceneObject::Create("Pictures").AddComponent<ImageLoader>();
    struct Infos final : ITwoTeamsMatchInfosController {
      Infos() {
        // Only the home team gets an id, so the shots of "away" match no id in these infos.
        infos.home.id = "home";
        infos.home.code = "HOM";
        infos.away.code = "AWY";
      }
      const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &infos; }
      match::TwoTeamsMatchInfosModel infos;
    };
    TwoTeamsStaticMatchInfosController::Current().SetChildModelController(std::make_shared<Infos>());
  }

  static DataDocument Shot(const std::string& p_team, bool p_onLeftHoop, int p_result, const std::string& p_place,
                           const std::string& p_rest = "") {
    // The document id is made of team, place and rest. Shots that differ only in hoop or result
    // would share an id, so those in one collection need another place or another rest.
    return {p_team + p_place + p_rest,
            Json("{'type': {'id': 1}, 'teamId': '" + p_team + "', 'onLeftHoop': " + (p_onLeftHoop ? "true" : "false") +
                 ", 'result': {'id': " + std::to_string(p_result) + "}, 'coordinates': " + p_place + p_rest + "}")};
  }
};

TEST_F(BasketballShotMapTest, TheHomeTeamIsShownOnTheRightWhereverItPlayed) {
  // Places are shares of the pitch: 0.3 of 28 is 8.4 and 0.1 of 15 is 1.5. Where a shot has to
  // change sides both signs turn, which is a half turn about the middle and not a mirror image.
  const struct {
    const char* team;
    bool onLeftHoop;
    Vector3 place;
  } cases[] = {
      {"home", true, {8.4f, 0, -1.5f}},
      {"away", true, {-8.4f, 0, 1.5f}},
      {"home", false, {-8.4f, 0, 1.5f}},
      {"away", false, {8.4f, 0, -1.5f}},
  };
  for (const auto& expected : cases) {
    const ShotpinControllerBasketball pin(Shot(expected.team, expected.onLeftHoop, 1, "{'x': -0.3, 'y': 0.1}"),
                                          {28, 15});
    EXPECT_TRUE(pin.IsShown);
    EXPECT_LT(Distance(pin.Position, expected.place), 0.001f) << expected.team << " " << expected.onLeftHoop;
  }
  // A shot at exactly 0, 0 is treated like one without coordinates: neither gets a pin.
  EXPECT_FALSE(ShotpinControllerBasketball(Shot("home", true, 1, "{'x': 0, 'y': 0}"), {28, 15}).IsShown);
  EXPECT_FALSE(ShotpinControllerBasketball({"", Json("{'teamId': 'home'}")}, {28, 15}).IsShown);
}

TEST_F(BasketballShotMapTest, ShowsEveryShotOfTheFilter) {
  const std::string three = ", 'fieldGoal': {'isThreePoint': true}", two = ", 'fieldGoal': {'isThreePoint': false}";
  const auto at = [](const char* p_time) { return ", 'timestamp': '1970-01-01T00:" + std::string(p_time) + "Z'"; };
  const std::string events = At("/events");
  DataCollection shots;
  shots.Documents = {
      Shot("home", false, 1, "{'x': 0.2, 'y': 0.1}", three + at("02:00")),
      Shot("home", false, 1, "{'x': 0.1, 'y': 0.1}", three),
      Shot("home", false, 2, "{'x': 0.1, 'y': 0.2}", three),
      Shot("home", false, 1, "{'x': 0.44, 'y': 0}", two),
      Shot("away", true, 2, "{'x': -0.1, 'y': 0}", two),
      Shot("away", true, 2, "{'x': -0.4, 'y': 0.1}", two + at("00:50")),
      {"", Json("{'type': {'id': 2}, 'onLeftHoop': true, 'result': {'id': 1}, 'coordinates': {'x': 0.1, 'y': 0.1}}")},
  };
  database->tellsOfEmpty = true;
  auto& map = dynamic_cast<VisualizationControllerTeamShotmapBasketball&>(BasketballShotMap.Make());
  VisualizationsController::TeamInitInfos infos;
  // The time is 00:01:00 in the terms of the shots, so the one at 02:00 lies ahead of it and the
  // one at 00:50 behind. Both must get a pin.
  infos.getSynchroTimestamp = [] { return 60'000; };  // it may have been played since
  SceneObject& right = SceneObject::Create("Basket");
  right.SetPosition({12.4f, 3.05f, 0});
  infos.visuInfos.RightGoalPos = right;
  map.Init("3D", infos);
  const auto shown = [&] {
    Advance(0.1);
    return std::pair(map._shotPinRoot->PinCount(), map._shotPinRoot->FlightCount());
  };
  const auto choose = [&](const char* p_filter) {
    map.OnDataReceived(std::string(p_filter));
    return shown();
  };
  map.Show();
  // Without a pitch size shares can't become places, so the map complains. It is hidden and shown
  // again once the size is known.
  EXPECT_EQ(CountLog("[SHOTMAP_BASKET] Pitch size is not set"), 1);
  map.Hide();
  map.SetPitchInfos({{28, 15}});
  map.Show();
  EXPECT_EQ(shown(), std::pair(0, 0));
  EXPECT_TRUE(map._Placeholder->IsActive());
  EXPECT_TRUE(Eye::IsSeen("HOM") && Eye::IsSeen("AWY")) << "neither has a crest";
  database->SetCollection(events, shots);
  // Six of the seven documents are shots; the last has type 2. The flights belong to the two
  // three-pointers with result 1, so "TwoPoints" has none.
  EXPECT_EQ(shown(), std::pair(6, 2));
  EXPECT_FALSE(map._Placeholder->IsActive());
  EXPECT_EQ(choose("ThreePoints"), std::pair(3, 2));
  // Names are matched with their case. An unknown one is logged and leaves the current filter as
  // it was.
  EXPECT_EQ(choose("threepoints"), std::pair(3, 2));
  EXPECT_EQ(CountLog("[SHOTMAP_BASKET] Filter not found: threepoints"), 1);

  // A refusal takes no pins away, and the map must get the next collection all the same: the new
  // three-pointer makes four.
  database->Refuse(events);
  EXPECT_EQ(shown(), std::pair(3, 2));
  shots.Documents.push_back(Shot("away", true, 2, "{'x': -0.3, 'y': 0}", three + at("01:50")));
  database->SetCollection(events, shots);
  EXPECT_EQ(shown(), std::pair(4, 2));
  EXPECT_EQ(choose("TwoPoints"), std::pair(3, 0));
  map.Hide();
  // A hidden map doesn't follow the collection, so its three pins outlast the emptied one.
  database->SetCollection(events, {});
  EXPECT_EQ(shown(), std::pair(3, 0)) << "nobody looks";
}

TEST_F(BasketballShotMapTest, AShotThatCameLateIsStillSeenWhenTheCourtComesBack) {
  Screen::Current().SetSize(100, 100);
  auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.Object().SetPositionAndRotation({0, 3, 0}, Quaternion::Euler(90, 0, 0));
  camera.background = Camera::Background::Color;
  camera.backgroundColor = Color::Black();
  Drawing::Current().Start();
  SceneObject& court = SceneObject::Create("Court");
  auto& shots = SceneObject::Create("Shots", &court).AddComponent<ShotFlights>();
  // The camera looks straight down on the origin, where the pin is, so the middle pixel is bright
  // only while the pin is drawn.
  const auto isSeen = [&] {
    Advance(0.5);
    return Drawing::Current().Capture().ColorAt(50, 50).g > 0.5f;
  };
  shots.Start();
  // A minute passes before the pin is added, so its start time is far from zero when the court is
  // switched off and on.
  Advance(60);
  EXPECT_FALSE(isSeen());
  shots.AddPin({}, Color::White(), /*p_isFull=*/true, /*p_isNew=*/true);
  EXPECT_TRUE(isSeen());
  court.SetActive(false);
  EXPECT_FALSE(isSeen());
  court.SetActive(true);
  EXPECT_TRUE(isSeen());
}

}  // namespace
}  // namespace orlax
