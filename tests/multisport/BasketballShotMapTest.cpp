#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/basketball/ShotFlights.h"
#include "multisport/basketball/ShotMap.h"
#include "screens/sports/BasketballTemplates.h"

namespace orlax {
namespace {

class BasketballShotMapTest : public DatabaseWorld {
 public:
  BasketballShotMapTest() {
    SceneObject::Create("Pictures").AddComponent<ImageLoader>();
    struct Infos final : ITwoTeamsMatchInfosController {
      Infos() { infos.home.id = "home"; }
      const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &infos; }
      match::TwoTeamsMatchInfosModel infos;
    };
    TwoTeamsStaticMatchInfosController::Current().SetChildModelController(std::make_shared<Infos>());
  }

  static DataDocument Shot(const std::string& p_team, bool p_onLeftHoop, int p_result, const std::string& p_place,
                           const std::string& p_rest = "") {
    return {"",
            Json("{'type': {'id': 1}, 'teamId': '" + p_team + "', 'onLeftHoop': " + (p_onLeftHoop ? "true" : "false") +
                 ", 'result': {'id': " + std::to_string(p_result) + "}, 'coordinates': " + p_place + p_rest + "}")};
  }
};

TEST_F(BasketballShotMapTest, TheHomeTeamIsShownOnTheRightWhereverItPlayed) {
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
  EXPECT_FALSE(ShotpinControllerBasketball(Shot("home", true, 1, "{'x': 0, 'y': 0}"), {28, 15}).IsShown);
  EXPECT_FALSE(ShotpinControllerBasketball({"", Json("{'teamId': 'home'}")}, {28, 15}).IsShown);
}

TEST_F(BasketballShotMapTest, OnlyTheLastFilterIsShown) {
  const std::string three = ", 'fieldGoal': {'isThreePoint': true}", two = ", 'fieldGoal': {'isThreePoint': false}";
  DataCollection events;
  events.Documents = {
      Shot("home", false, 1, "{'x': 0.1, 'y': 0.1}", three),  // the only one that flies
      Shot("home", false, 2, "{'x': 0.1, 'y': 0.2}", three),
      Shot("home", false, 1, "{'x': 0.44, 'y': 0}", two),
      Shot("away", true, 2, "{'x': -0.1, 'y': 0}", two),
      Shot("away", true, 2, "{'x': -0.4, 'y': 0.1}", two),
      {"", Json("{'type': {'id': 2}, 'onLeftHoop': true, 'result': {'id': 1}, 'coordinates': {'x': 0.1, 'y': 0.1}}")},
      // The picture is a minute behind.
      Shot("home", false, 1, "{'x': 0.2, 'y': 0.1}", three + ", 'timestamp': '1970-01-01T00:02:00Z'"),
  };
  database->SetCollection(At("/events"), events);
  auto& map = dynamic_cast<VisualizationControllerTeamShotmapBasketball&>(BasketballShotMap.Make());
  VisualizationsController::TeamInitInfos infos;
  infos.getSynchroTimestamp = [] { return std::int64_t{60'000}; };
  SceneObject& right = SceneObject::Create("Basket");
  right.SetPosition({12.4f, 3.05f, 0});
  infos.visuInfos.RightGoalPos = right;
  map.Init("3D", infos);
  map.Show();
  const auto choose = [&](const char* p_filter) {
    map.OnDataReceived(std::string(p_filter));
    Advance(0.1);
    return std::pair(map._shotPinRoot->PinCount(), map._shotPinRoot->FlightCount());
  };
  EXPECT_EQ(choose("All"), std::pair(0, 0)) << "without a pitch nobody knows where they belong";
  EXPECT_EQ(CountLog("[SHOTMAP_BASKET] Pitch size is not set"), 1);
  map.SetPitchInfos({{28, 15}});
  EXPECT_EQ(choose("All"), std::pair(5, 1));
  EXPECT_EQ(choose("ThreePoints"), std::pair(2, 1));
  EXPECT_EQ(choose("threepoints"), std::pair(2, 1));
  EXPECT_EQ(CountLog("[SHOTMAP_BASKET] Filter not found: threepoints"), 1);

  database->error = "no connection";
  EXPECT_EQ(choose("All"), std::pair(0, 0));
  database->error.clear();
  Advance(3);
  EXPECT_EQ(map._shotPinRoot->PinCount(), 5) << "asked again";

  database->holdsAnswers = true;
  EXPECT_EQ(choose("All"), std::pair(0, 0));
  choose("TwoPoints");
  for (const auto& answer : std::exchange(database->held, {})) answer();
  Advance(0.1);
  EXPECT_EQ(map._shotPinRoot->PinCount(), 3);
}

}  // namespace
}  // namespace orlax
