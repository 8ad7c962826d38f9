#include <algorithm>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "multisport/FootballWorld.h"
#include "multisport/player/PlayerPreview.h"
#include "scenes/sports/PlayerCardsTemplate.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

/// The cards over a match with one tracked player, "home7".
class PlayerCardsTest : public FootballWorld {
 public:
  PlayerCardsTest() {
    database->Set(At("/playerStats/live/items/home7"),
                  Json("{'global': {'minutesPlayed': 38, 'pass': {'success': 21, 'total': 26, 'pct': 81},"
                       " 'distance': 4.6}}"));
    DataCollection events;
    const auto add = [&](const char* p_player, int p_type) {
      const std::string id = std::to_string(events.Count());
      events.Documents.emplace_back(id, Value::Map({{"playerId", p_player}, {"type", Value::Map({{"id", p_type}})}}));
    };
    for (const int type : {5, 4, 8, 5}) add("home7", type);
    add("away9", 5);
    database->SetCollection(At("/events"), events);

    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    const auto templates = std::make_shared<TrackingTemplatesAsset>();
    const Template<TrackingPlayer> figure(
        "Figure", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayer>(); });
    templates->PlayerTemplates = {{PlayerType::Capsule, true, figure}};
    const Template<TrackingBall> ball(
        "Ball", [](SceneObject& p_root) -> TrackingBall& { return p_root.AddComponent<TrackingBallTennis>(); });
    templates->BallTemplates = {{BallType::Tennis, ball}};
    const auto options = std::make_shared<TrackingPlayersOptions>();
    options->BallTemplateId = "Tennis";
    options->TrackingInstanceId = "3D";
    options->Root = SceneObject::Create("Root");
    options->TrackingTemplates = templates;
    options->PlayerTemplateId = "capsule";
    players = Builder<TrackingPlayersController>::Build("3D", options);
    cards = AddPlayerCards(SceneObject::Create("Screen"), 40);
    cards->Init("3D", PlayerPageOf(Sport::Football));
    const auto frame = std::make_shared<TrackingFrame>();
    TrackingPacket packet;
    packet.id = "home7";
    packet.type = static_cast<int>(EntityType::Player);
    frame->items = {packet};
    players->OnPacketReceived(frame);
  }

  static bool IsSeen(const std::string& p_text) {
    return std::ranges::any_of(Scenes::Current().FindAll<Label>(), [&](const Ref<Label>& p_label) {
      return p_label->Text() == p_text && CanvasGroup::Over(p_label->Object()).alpha > 0;
    });
  }
  static std::size_t ShownEvents() { return Scenes::Current().FindAll<EventItem>().size(); }

  Ref<TrackingPlayersController> players;
  Ref<PlayerCards> cards;
};

TEST_F(PlayerCardsTest, ATapOnAPlayerLeadsToHisPageAndOnToOthers) {
  Advance(0.1);
  PlayerSelection::SelectObject(players->TryGetPlayer("home7"), PlayerSelectionInfo(SelectionMethod::GoalReplay));
  Advance(1);
  EXPECT_TRUE(Hand::Targets().empty()) << "that he is going to score";
  players->TryGetPlayer("home7")->OnClickAction();
  Advance(1);
  EXPECT_TRUE(IsSeen("7 | OST"));

  Hand::Tap("Galdor 7");
  Advance(1);
  EXPECT_FALSE(IsSeen("7 | OST"));
  for (const char* text : {"38", "21/26 (81%)", "0/0 (0%)", "4.6 km", "0 km/h"}) EXPECT_TRUE(IsSeen(text)) << text;
  EXPECT_EQ(ShownEvents(), 2) << "goals and a card; a shot has no icon";
  EXPECT_TRUE(IsSeen("2")) << "goals";

  Hand::Tap("6 | Galdor 6");
  Advance(1);
  EXPECT_TRUE(IsSeen("Galdor 6"));
  EXPECT_FALSE(IsSeen("38")) << "of the player before";
  EXPECT_EQ(ShownEvents(), 0);

  Hand::Tap(Vector2(0.1f, 0.5f));  // beside the page
  Advance(1);
  EXPECT_TRUE(IsSeen("7 | OST")) << "he is still the selected one";
  Hand::Tap("Close");
  Advance(1);
  EXPECT_TRUE(Hand::Targets().empty());
  EXPECT_FALSE(PlayerSelection::SelectedObject());
}

}  // namespace
}  // namespace orlax
