/*
 * Drives the player card, the player page and the page's list of players through taps and drags,
 * and checks the labels that can be seen afterwards. The fixture fills a fake database with
 * lineups, stats and events, sets the match clock and places the tracked players; a test then
 * selects a player, lets time advance and goes from his card to his page. Football and hockey have
 * a fixture each, since their position ids and figures differ. The clock and the cards are both
 * built for the key "3D", the clock first.
 */
#include <algorithm>

#include "app_shell/analytics/KrondoAnalyticsHandler.h"
#include "app_shell/host/HostApplication.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Drawing.h"
#include "engine/render/Texture.h"
#include "multisport/TeamColors.h"
#include "multisport/TeamMatchWorld.h"
#include "multisport/football/FootballPositions.h"
#include "multisport/pitches/HockeyPitch.h"
#include "multisport/player/PlayerPageView.h"
#include "multisport/player/PlayerPreview.h"
#include "screens/sports/PlayerCardsTemplate.h"
#include "support/Eye.h"
#include "tracked_players/TimestampController.h"

namespace orlax {
namespace {

// A controller that does no more than set up its timestamp controller, which is what the tests
// need to move the match time by hand. The options are ignored.
struct MatchClock final : SynchroController {
  void Init(const Options*) override { InitTimestampController(); }
};

/// The cards over a match with one tracked player, "H7".
class PlayerCardsTest : public TeamMatchWorld<match::FootballLineup> {
 public:
  // Each lineup gets position 2, which the page shows as Position_Midfielder, so that nobody is a
  // goalkeeper by his lineup.
  PlayerCardsTest()
      : TeamMatchWorld(Sport::Football, 9, [](match::FootballLineup& p_player) { p_player.position.id = 2; }) {
    database->Set(At("/playerStats/live/items/H7"),
                  Json("{'global': {'minutesPlayed': 38, 'pass': {'success': 21, 'total': 26, 'pct': 80.769},"
                       " 'shot': {'success': 1, 'total': 3}, 'distance': 4.6123}}"));
    // The clock stands at 100 seconds, given in milliseconds, while the events below carry
    // seconds: those at 90 have happened, the one at 130 hasn't.
    Builder<SynchroController>::Build<MatchClock>("3D")->MainTimestampController()->SetTimestamp(100'000, 1);
    DataCollection events;
    const auto add = [&](const char* p_player, int p_type, int p_second = 90, Value p_shot = {}, int p_period = 1) {
      // The number of documents so far serves as id, so each event gets its own: "0", "1" and so
      // on.
      const std::string id = std::to_string(events.Count());
      events.Documents.emplace_back(id, Value::Map({{"playerId", p_player},
                                                    {"type", Value::Map({{"id", p_type}})},
                                                    {"period", Value::Map({{"id", p_period}})},
                                                    {"shot", std::move(p_shot)},
                                                    {"timestamp", Timestamp(p_second, 0)}}));
    };
    // Type 5 is counted as a goal. Two of these count at once; the one disallowed, the one in the
    // shootout and the one by A9 must not, and the one at second 130 has to wait for the clock.
    for (const int type : {5, 4, 8, 5}) add("H7", type);
    add("H7", 5, 90, Json("{'disallowedAfterReview': true}"));
    constexpr int shootout = 5;
    add("H7", 5, 90, {}, shootout);
    add("H7", 10, 90, {}, shootout);
    add("H7", 5, 130);  // nobody has seen this one yet
    add("A9", 5);
    database->SetCollection(At("/events"), events);

    cards = AddPlayerCards(SceneObject::Create("Screen"), 40);
    cards->Init("3D", PlayerPageOf(Sport::Football));
    const Vector2 place = places["H7"];
    // Replacing the whole map leaves H7 as the one tracked player, while the lineups still know
    // the others. Tests that need more players on the pitch add them to places and play on.
    places = {{"H7", place}};
    Play(0.1);
  }

  // The whole text must match, so "2" isn't found within "21/26". A label in a canvas group faded
  // to zero doesn't count, although its object still exists.
  static bool IsSeen(const std::string& p_text) {
    return std::ranges::any_of(Scenes::Current().FindAll<Label>(), [&](const Ref<Label>& p_label) {
      return p_label->Text() == p_text && CanvasGroup::Over(p_label->Object()).alpha > 0;
    });
  }
  // Rewrites one field of one lineup and publishes the whole collection again, as a service would
  // with a correction. An unknown id changes nothing but still publishes. The short advance lets
  // the views take it in.
  void Correct(const std::string& p_player, const std::string& p_field, const Value& p_value) {
    DataCollection lineups = database->collections[At("/players")];
    for (DataDocument& player : lineups.Documents) {
      Value lineup = player.Content();
      if (player.Id == p_player) lineup.Set(p_field, p_value);
      player = DataDocument(player.Id, lineup);
    }
    database->SetCollection(At("/players"), lineups);
    Advance(0.1);
  }
  static std::size_t ShownEvents() { return Scenes::Current().FindAll<EventItem>().size(); }

  Ref<PlayerCards> cards;
};

// His stats hold a save, but his position is still 2. The choice of figures must not follow from
// which stats happen to be there.
TEST_F(PlayerCardsTest, WhoeverClearsOffTheLineIsNoGoalkeeper) {
  database->Set(At("/playerStats/live/items/H7"), Json("{'global': {'save': {'success': 1, 'total': 1}}}"));
  Advance(0.1);
  Tracked("H7")->OnClickAction();
  Advance(1);
  Hand::Tap("NameH7");
  Advance(1);
  EXPECT_TRUE(IsSeen("Player_Stat_Duels"));
  EXPECT_FALSE(IsSeen("Player_Stat_Saves"));
}

TEST_F(PlayerCardsTest, ATapOnAPlayerLeadsToHisPageAndOnToOthers) {
  Advance(0.1);
  // A selection by goal replay must show nothing that can be tapped; a click on the same player,
  // already selected, must then still open his card.
  PlayerSelection::SelectObject(Tracked("H7"), PlayerSelectionInfo(SelectionMethod::GoalReplay));
  Advance(1);
  EXPECT_TRUE(Hand::Targets().empty()) << "that he is going to score";
  Tracked("H7")->OnClickAction();
  Advance(1);
  EXPECT_TRUE(IsSeen("7 | HOM"));
  // The finger moves by 0.03 of the screen, and the card must neither open the page nor go away.
  Hand::Drag({0.85f, 0.2f}, {0.85f, 0.17f});
  Advance(1);
  EXPECT_TRUE(IsSeen("7 | HOM")) << "who drags the card a little doesn't tap it";

  Hand::Tap("NameH7");
  Advance(1);
  EXPECT_FALSE(IsSeen("7 | HOM"));
  // These come from the stats in the fixture: 21 of 26 passes with their percentage, and 1 of 3
  // shots, whose missing percentage becomes a dash while the rest is still shown.
  for (const char* text : {"38", "21/26 (80.769%)", "1/3 (-%)", "4.6123 km"}) EXPECT_TRUE(IsSeen(text)) << text;
  for (const char* text : {"-/- (-%)", "- km/h"}) EXPECT_TRUE(IsSeen(text)) << text << ", which the service lacks";
  EXPECT_EQ(ShownEvents(), 3) << "goals and both cards; a shot has no icon";
  EXPECT_TRUE(IsSeen("2")) << "goals, without the one that was taken back and that of the shootout";
  // One second past the goal at 130, which takes the count from 2 to 3 without the page being
  // opened anew.
  Builder<SynchroController>::GetInstance("3D")->MainTimestampController()->SetTimestamp(131'000, 1);
  Advance(0.5);
  EXPECT_TRUE(IsSeen("3")) << "he has scored again";

  // H6 isn't tracked, but the list is made from the lineups, so he can be chosen. He has neither
  // stats nor events, so nothing of H7 may linger.
  Hand::Tap("6 | NameH6");
  Advance(1);
  EXPECT_TRUE(IsSeen("NameH6"));
  EXPECT_FALSE(IsSeen("38")) << "of the player before";
  EXPECT_EQ(ShownEvents(), 0);

  // Leaving the page keeps the selection and brings the card back; Close on the card is what ends
  // the selection.
  Hand::Tap(Vector2(0.1f, 0.5f));  // beside the page
  Advance(1);
  EXPECT_TRUE(IsSeen("7 | HOM")) << "he is still the selected one";
  Hand::Tap("Close");
  Advance(1);
  EXPECT_TRUE(Hand::Targets().empty());
  EXPECT_FALSE(PlayerSelection::SelectedObject());
}

TEST_F(PlayerCardsTest, WhomTheLineupsDontKnowHasNoCardOfSomebodyElse) {
  // He has a tracking id and a place but no lineup. The card of H7 is opened first, so that a
  // stale one would be noticed.
  trackingIds["somebody"] = "track-105";
  places["somebody"] = {0, 5};
  Play(0.1);
  Tracked("H7")->OnClickAction();
  Advance(1);
  EXPECT_TRUE(IsSeen("7 | HOM"));
  Tracked("somebody")->OnClickAction();
  Advance(1);
  EXPECT_FALSE(IsSeen("7 | HOM"));
}

TEST_F(PlayerCardsTest, CardAndPageAreCorrectedWithTheLineups) {
  Tracked("H7")->OnClickAction();
  Advance(1);
  Correct("H7", "shirtNumber", 17);
  EXPECT_TRUE(IsSeen("17 | HOM"));
  // The name is written straight into the model, so the event is raised by hand to tell the views.
  const auto rename = [this](const char* p_name) {
    teams->model.home.shortName = p_name;
    TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Raise();
  };
  rename("HOME");
  EXPECT_TRUE(IsSeen("17 | HOME"));

  Hand::Tap("NameH7");
  Advance(1);
  Picture& photo = *Scenes::Current().Find<PlayerPageView>()->_PlayerImage;
  // Serves as a marker: if a correction loaded the photo again, the picture would no longer hold
  // this very texture.
  const auto texture = Texture::FromColor(Color::White());
  photo.SetTexture(texture);
  // The reference turns false once its object is destroyed, so it shows whether the rows are
  // updated in place or built anew.
  const Ref<PlayerItem> row = Scenes::Current().FindAll<PlayerItem>().front();
  Correct("H7", "shirtNumber", 18);
  EXPECT_TRUE(IsSeen("18 | Position_Midfielder | HOME"));
  rename("HOM");
  EXPECT_TRUE(IsSeen("18 | Position_Midfielder | HOM"));
  EXPECT_TRUE(IsSeen("18 | NameH7")) << "in the list";
  EXPECT_EQ(photo.GetTexture(), texture) << "his photo doesn't blink";
  EXPECT_TRUE(row) << "a finger may be on it";
  Correct("H6", "teamId", "");
  EXPECT_FALSE(IsSeen("6 | NameH6")) << "he plays for nobody here";
}

TEST_F(PlayerCardsTest, TheHostHearsWhichListIsScrolled) {
  Analytics::Init({AnalyticsMode::HostApp, {}, {}}, std::make_unique<BaseAnalyticsHandler>());
  std::string reports;
  HostApplication::Current().Called.Add([&](const std::string&, const std::vector<std::string>& p_arguments) {
    // Four characters from the second argument are enough to tell the lists apart. They are
    // appended, so the final "Stat Play " also proves the order and that each drag was reported
    // once.
    if (p_arguments[0] == "Scroll_player_page") reports += p_arguments[1].substr(11, 4) + " ";
  });
  Tracked("H7")->OnClickAction();
  Advance(1);
  Hand::Tap("NameH7");
  Advance(1);
  Hand::Drag({0.8f, 0.6f}, {0.8f, 0.5f});
  Advance(1);
  EXPECT_EQ(reports, "Stat ");
  Hand::Drag({0.9f, 0.93f}, {0.7f, 0.93f});
  Advance(1);
  EXPECT_EQ(reports, "Stat Play ");
}

TEST_F(PlayerCardsTest, CanBeReadOnAnyTeamsColour) {
  Drawing::Current().Start();
  const auto card = Scenes::Current().Find<PlayerPreviewView>();
  for (const unsigned color : TeamColors) {
    TwoTeamsStaticMatchInfosController::Current().Home.team = Color::Hex(color);
    Tracked("H7")->OnClickAction();
    // Contrast is measured on what was drawn, hence Frame instead of Advance. Three frames of half
    // a second give the card time to appear, and after Close to go before the next colour.
    for (int i = 0; i < 3; ++i) Frame(0.5);  // each one is drawn
    for (const auto& text : {card->_PlayerNameText, card->_PlayerPosText}) {
      EXPECT_GT(Eye::Contrast(*text), 3.5f) << std::hex << color << " " << text->Text();
    }
    Hand::Tap("Close");
    for (int i = 0; i < 3; ++i) Frame(0.5);
  }
}

TEST_F(PlayerCardsTest, AScorerMeanwhileLeavesNoCardBehind) {
  places["H5"] = {3, 3};
  Play(0.1);
  Tracked("H7")->OnClickAction();
  Advance(1);
  Hand::Tap("NameH7");
  Advance(1);
  // The replay selects H5 while the page of H7 is open. Going back would normally return to the
  // card of H7, but he is no longer the selected one.
  PlayerSelection::SelectObject(Tracked("H5"), PlayerSelectionInfo(SelectionMethod::GoalReplay));
  Hand::Tap(Vector2(0.1f, 0.5f));  // beside the page
  Advance(1);
  EXPECT_FALSE(IsSeen("7 | HOM"));
}

TEST_F(PlayerCardsTest, WhoCameOnAsAGoalkeeperHasTheFiguresOfOne) {
  constexpr const char* saves = "Player_Stat_Saves";
  const auto positions = std::make_shared<FootballPositionsOptions>();
  positions->Players = tracked;
  Builder<FootballPositions>::Build("3D", positions);
  // H7 stands far back at x = -50 and the others between 1 and 9. Thirty steps of play let the
  // positions be worked out from that; his lineup still says 2, so the saves can't come from
  // there.
  for (int i = 1; i <= 9; ++i) places["H" + std::to_string(i)] = {i == 7 ? -50.0f : static_cast<float>(i), 0};
  for (time = 0; time < 3000; time += 100) Play(0.01);
  Tracked("H7")->OnClickAction();
  Advance(1);
  Hand::Tap("NameH7");
  Advance(1);
  EXPECT_TRUE(IsSeen(saves));
  Hand::Tap("6 | NameH6");
  Advance(1);
  EXPECT_FALSE(IsSeen(saves));
}

/// Services count positions in their own way.
class HockeyCardsTest : public TeamMatchWorld<match::HockeyLineup, HockeyPitchController> {
 public:
  HockeyCardsTest()
      : TeamMatchWorld(Sport::Hockey, 6, [](match::HockeyLineup& p_player) {
          // Shirt number as position id gives each player a different one. H2 is made a goalkeeper
          // by name, whatever his id says.
          p_player.position.id = p_player.shirtNumber;
          if (p_player.shirtNumber == 2) p_player.position.name = "Goaltender";
        }) {}
};

TEST_F(HockeyCardsTest, EverybodyHasTheFiguresOfWhatHeDoes) {
  database->Set(At("/playerStats/live/items/H1"), Json("{'global': {'save': {'success': 22, 'total': 24}}}"));
  for (const char* skater : {"H3", "H4", "H5", "H6"}) {
    database->Set(At(std::string("/playerStats/live/items/") + skater), Json("{'global': {'goals': 1}}"));
  }
  Builder<SynchroController>::Build<MatchClock>("3D");
  PlayerCards& cards = AddPlayerCards(SceneObject::Create("Screen"), 40);
  cards.Init("3D", PlayerPageOf(Sport::Hockey));
  Play(0.1);
  // H2 has no stats at all, yet the label for saves must appear: the position chooses the figures,
  // the stats merely fill them.
  for (const auto& [id, figure] : {std::pair("H1", "Player_Stat_Saves"),
                                   {"H2", "Player_Stat_Saves"},
                                   {"H3", "Player_Stat_Goals"},
                                   {"H4", "Player_Stat_Goals"},
                                   {"H5", "Player_Stat_Goals"}}) {
    Tracked(id)->OnClickAction();
    Advance(1);
    Hand::Tap(std::string("Name") + id);
    Advance(1);
    EXPECT_TRUE(Eye::IsSeen(figure)) << id;
    Hand::Tap(Vector2(0.1f, 0.5f));  // beside the page
    Advance(1);
  }
  // Checked before H6 is opened, so that the single message counted below must be his. He has a
  // goal in his stats, but position 6 has no figures to show it in.
  EXPECT_EQ(CountLog("No stats found"), 0);
  Tracked("H6")->OnClickAction();
  Advance(1);
  Hand::Tap("NameH6");
  Advance(1);
  EXPECT_FALSE(Eye::IsSeen("Player_Stat_Goals"));
  EXPECT_EQ(CountLog("No stats found for player position 6"), 1);
}

TEST_F(HockeyCardsTest, ThePageAlsoListsWhoseLineupsComeLateOrAreCorrected) {
  Builder<SynchroController>::Build<MatchClock>("3D");
  PlayerCards& cards = AddPlayerCards(SceneObject::Create("Screen"), 40);
  cards.Init("3D", PlayerPageOf(Sport::Hockey));
  Play(0.1);
  Tracked("H3")->OnClickAction();
  Advance(1);
  Hand::Tap("NameH3");
  Advance(1);
  match::HockeyLineup late;
  late.id = "H7";
  late.teamId = "H";
  late.lastName = "NameH7";
  late.position.id = 1;
  // The first round is a lineup that arrives while the page is open, the second a correction of
  // the same id: the row must read "8 | NameH7", then "9 | NameH7", and lead to his page both
  // times.
  for (const int number : {8, 9}) {
    late.shirtNumber = number;
    DataCollection written;
    written.Documents.emplace_back(late.id, WriteValue(late));
    database->SetCollection(At("/players"), written);
    Advance(0.1);
    Hand::Tap(late.GetShirtNumber() + " | NameH7");
    Advance(1);
    EXPECT_TRUE(Eye::IsSeen(late.GetShirtNumber() + " | HOM"));
  }
}

}  // namespace
}  // namespace orlax
