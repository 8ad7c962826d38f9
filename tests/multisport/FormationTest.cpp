/*
 * Checks how heat map values become an image, and how a team's formation is shown by chips on a
 * pitch. The fixture fills a database with formations and heat maps, opens a visualisation on it
 * and chooses team H. Tests then replace documents, tap or switch, let time pass with Advance and
 * look at the opacity, place and text of the chips. The waiting matters, because chips come, move
 * and fade over time.
 */
#include <random>
#include <set>

#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "multisport/TeamMatchWorld.h"
#include "multisport/statistics/HeatMapTiles.h"
#include "multisport/statistics/PlayerChipController.h"
#include "multisport/statistics/VisualizationControllerTeamHeatMap.h"
#include "screens/View.h"
#include "screens/sports/TeamStatisticsTemplates.h"

namespace orlax {
namespace {

TEST(HeatMapImageTest, EachTeamAttacksItsOwnGoal) {
  using Pixels = std::vector<std::uint8_t>;
  const auto pixels = [](const std::string& p_values, int p_columns, int p_rows, bool p_isHome = true) {
    const auto image = match::HeatMapImage(p_values, {p_columns, p_rows}, p_isHome);
    return image ? image->pixels : Pixels();
  };
  // Values from 0 to 9 are scaled to 255 * v / 9 and rounded: 2 gives 56.7, so 57. For the away
  // team the order is reversed, which is half a turn of the picture.
  EXPECT_EQ(pixels("1,2,3,4,5,6", 3, 2), (Pixels{28, 57, 85, 113, 142, 170}));
  EXPECT_EQ(pixels("1,2,3,4,5,6", 3, 2, false), (Pixels{170, 142, 113, 85, 57, 28}));
  // 12 is cut to the brightest value and -3 to 0. A letter and an empty field count as 0, and a
  // space before a number doesn't matter.
  EXPECT_EQ(pixels("12,-3,x,, 9", 5, 1), (Pixels{255, 0, 0, 0, 255}));
  // Too few values for the grid give no image at all, rather than one that is filled up.
  EXPECT_EQ(pixels("1,2", 3, 1), Pixels());
  EXPECT_EQ(pixels("", 1, 1), Pixels());
  // The product is 2^32, which becomes 0 in 32 unsigned bits, so a size kept in such a type would
  // look empty instead of huge.
  EXPECT_EQ(pixels("1", 65536, 65536), Pixels());
}

TEST(HeatMapImageTest, LargeGridsAreMadeSmaller) {
  std::string values = "9";
  // Makes 9,0,9,0 and so on. Two neighbours become one pixel, (255 + 0) / 2 = 127.5, rounded to
  // 128, and 1800 columns become 900.
  for (int i = 1; i < 1800; ++i) values += i % 2 == 0 ? ",9" : ",0";
  const auto image = match::HeatMapImage(values, {1800, 1}, true);
  ASSERT_TRUE(image);
  EXPECT_EQ(image->pixels, std::vector<std::uint8_t>(900, 128));
}

/// The formations of two teams, "H" with substitutes and "A" without.
class FormationTest : public TeamWorld<match::FootballLineup> {
 public:
  FormationTest() : TeamWorld(14) {
    database->tellsOfEmpty = true;
    // AddTeam fills both collections, so it has to run before they are handed to the database. The
    // grid of 3 by 2 set below fits the six values of each heat map.
    for (const char* team : {"H", "A"}) AddTeam(team);
    database->SetCollection(At("/teamFormation"), formations);
    database->Set(At("/heatmaps/live"), Json("{'column': 3, 'row': 2}"));
    database->SetCollection(At("/heatmaps/live/items"), heatmaps);
    Look(*Camera::Main(), {{0, 150, -178}, {0, 0, -3}, 17});
    Open();
    Choose("H");
  }

  /// Eleven players and three substitutes, who all stand elsewhere without the ball.
  void AddTeam(const std::string& p_team) {
    // Fractions of the pitch, for a team that attacks towards larger x. The first eleven start,
    // and the last three are the substitutes.
    const Vector2 places[] = {{0.09f, 0.5f},  {0.36f, 0.14f}, {0.28f, 0.4f},  {0.27f, 0.64f}, {0.38f, 0.88f},
                              {0.47f, 0.5f},  {0.6f, 0.34f},  {0.62f, 0.7f},  {0.8f, 0.16f},  {0.84f, 0.52f},
                              {0.76f, 0.86f}, {0.78f, 0.14f}, {0.61f, 0.36f}, {0.45f, 0.54f}};
    const auto lineup = [&](bool p_withSubs, float p_back, const char* p_name) {
      match::HeatMapFormationPossession possession{p_name, {}};
      for (int i = 0; i < (p_withSubs ? players : 11); ++i) {
        const Vector2 place = places[i];
        // Without the ball a team stands p_back closer to its own goal. The goalkeeper's 0.09 with
        // 0.08 back gives 0.01 for H and 0.99 for A, while y is the same for both.
        const float x = p_team == "H" ? place.x - p_back : 1 - place.x + p_back;
        possession.players.push_back({p_team + std::to_string(i + 1), {x, place.y}});
      }
      possession.players.push_back({"nobody", {0.5f, 0.5f}});  // the lineups don't know him
      return possession;
    };
    match::HeatMapFormationData formation;
    // The lineup with the ball comes first, the one without it second. Only H gets lineups with
    // substitutes, so hasSubs is expected to be true for H and false for A.
    formation.starter = {lineup(false, 0, "4-3-3"), lineup(false, 0.08f, "4-5-1")};
    if (p_team == "H") formation.withSubs = {lineup(true, 0, "4-2-4"), lineup(true, 0.08f, "5-4-1")};
    formations.Documents.emplace_back(p_team, WriteValue(formation));
    for (int i = 0; i < players; ++i) {
      if (i == 3) continue;  // he has none
      const auto heat = [&](int p_first) {
        // The first value tells the maps with and without the ball apart, and i % 10 keeps the
        // second within 0 to 9.
        return match::HeatMapHeatmapPossession{std::to_string(p_first) + "," + std::to_string(i % 10) + ",5,0,9,3"};
      };
      match::HeatMapPlayerData map{p_team + std::to_string(i + 1), p_team, match::HeatMapHeatmapData{heat(1), heat(7)}};
      heatmaps.Documents.emplace_back(map.id, WriteValue(map));
    }
  }

  void Choose(const std::string& p_team) {
    match::Team team;
    team.id = p_team;
    visu->ChangeTeamSelected(team);
  }
  // The first flag picks the switch, true for the substitutes and false for the ball. The second
  // is its new state.
  void Switch(bool p_isSub, bool p_isOn) { visu->OnDataReceived(Stats3DSelectionTypeHeatMapData{p_isSub, p_isOn}); }

  /// Makes one that nobody has touched so far.
  void Open() {
    // The one from before is destroyed at once, so that it can't be tapped or drawn beside the new
    // one.
    if (visu) visu->Object().DestroyNow();
    visu = static_cast<VisualizationControllerTeamHeatMap&>(TeamFormationTemplate().Make());
    VisualizationsController::TeamInitInfos init;
    // The data must hold a bool, otherwise any_cast throws.
    init.visuInfos.SendBackData = [this](const std::any& p_data) { hasSubs = std::any_cast<bool>(p_data); };
    visu->Init("3D", init);
    visu->SetPitchInfos({{105, 68}});
  }
  // Gives a null reference when no chip has this player, which tests use to see that somebody is
  // gone.
  Ref<PlayerChipController> Chip(const std::string& p_player) const {
    const auto found = std::ranges::find(visu->_PlayerChips, p_player, &PlayerChipController::PlayerId);
    return found == visu->_PlayerChips.end() ? Ref<PlayerChipController>() : *found;
  }
  /// The numbers of all players who can be seen.
  std::set<std::string> Seen() const {
    std::set<std::string> seen;
    for (const auto& chip : visu->_PlayerChips) {
      if (chip->Opacity() == 0) continue;
      EXPECT_TRUE(seen.insert(chip->_PlayerName->Text()).second) << "he is there twice";
    }
    return seen;
  }

  DataCollection formations, heatmaps;
  Ref<VisualizationControllerTeamHeatMap> visu;
  bool hasSubs = false;
};

TEST_F(FormationTest, TellsWhoStandsWhereAndWhereHeWas) {
  visu->Show();
  Advance(0.5);
  EXPECT_EQ(Seen().size(), 5u) << "they come one after the other";
  Advance(0.5);
  EXPECT_EQ(Seen().size(), 11u);
  EXPECT_TRUE(hasSubs);
  EXPECT_EQ(visu->_FormationText->Text(), "4-5-1");
  const Vector2 keeper = Chip("H1")->Place();
  // The middle of the pitch is 0, so 0.01 becomes -0.49 * 105 = -51.45. This is his place without
  // the ball, which is shown at first.
  EXPECT_NEAR(keeper.x, (0.01f - 0.5f) * 105, 0.01f);
  EXPECT_NEAR(keeper.y, 0, 0.01f);

  Advance(2);  // one opens by itself
  EXPECT_EQ(visu->_FormationText->GetColor().a, 0);
  // H11 is the one who has opened. He keeps his full opacity, while the others fall to a half.
  EXPECT_EQ(Chip("H11")->Opacity(), 1);
  EXPECT_EQ(Chip("H10")->Opacity(), 0.5f);
  const auto& tiles = *visu->_Tiles->GetComponent<MeshRenderer>();
  EXPECT_TRUE(tiles.IsEnabled());
  Hand::Tap("4");  // nobody knows where he was
  Advance(0.5);
  EXPECT_FALSE(tiles.IsEnabled());
  EXPECT_TRUE(visu->_Placeholder->IsActive());
  Hand::Tap("NameH4");  // once more closes it
  Advance(0.5);
  EXPECT_EQ(Chip("H10")->Opacity(), 1);
  EXPECT_FALSE(visu->_Placeholder->IsActive());

  Switch(true, true);
  Advance(0.5);
  EXPECT_EQ(Seen().size(), 14u);
  Choose("A");
  Advance(1.5);
  EXPECT_FALSE(hasSubs);
  EXPECT_EQ(Seen().size(), 11u);
  EXPECT_FALSE(Chip("H1"));
  Choose("unknown");
  Advance(0.5);
  EXPECT_TRUE(Seen().empty());
  EXPECT_TRUE(visu->_Placeholder->IsActive());
}

TEST_F(FormationTest, WhoeverWaitsForTheFirstFiguresSeesThem) {
  // Empties the documents and keeps the root of the heat maps for later. The visualisation from
  // the constructor was opened on a full database, so a new one is made on the empty one.
  const Value root = std::exchange(database->documents, {})[At("/heatmaps/live")];
  database->collections.clear();
  Open();
  Choose("H");
  visu->Show();
  Advance(2);
  EXPECT_TRUE(Seen().empty());
  EXPECT_TRUE(visu->_Placeholder->IsActive());
  database->SetCollection(At("/teamFormation"), formations);
  Advance(2);
  EXPECT_EQ(Seen().size(), 11u);
  const auto& tiles = *visu->_Tiles->GetComponent<MeshRenderer>();
  EXPECT_FALSE(tiles.IsEnabled());  // one is open, and nobody knows where he was
  // A map needs both parts, the size of the grid from the root and the values from the items.
  database->Set(At("/heatmaps/live"), root);
  database->SetCollection(At("/heatmaps/live/items"), heatmaps);
  Advance(1);
  EXPECT_TRUE(tiles.IsEnabled());
  EXPECT_FALSE(visu->_Placeholder->IsActive());

  // The match goes on, and whoever is open stays so.
  Hand::Tap("NameH10");
  Advance(0.5);
  const Vector2 before = Chip("H10")->Place();
  auto moved = formations.Documents.front().ConvertTo<match::HeatMapFormationData>().value();
  // 0.05 of 105 m is 5.25 m, well over the 1 m that is asked for once he has moved.
  for (auto& player : moved.starter.outOfPossession.players) player.coordinates.x += 0.05f;
  formations.Documents.front() = DataDocument("H", WriteValue(moved));
  database->SetCollection(At("/teamFormation"), formations);
  Advance(0.2);
  const PropertyValues& values = visu->_Tiles->GetComponent<MeshRenderer>()->Values();
  EXPECT_EQ(values.Find("_Opacity")->value.x, 0.9f) << "his map doesn't blink";
  Advance(1.8);
  EXPECT_GT(Chip("H10")->Place().x, before.x + 1);
  EXPECT_EQ(Chip("H10")->Opacity(), 1);
  EXPECT_EQ(Chip("H11")->Opacity(), 0.5f);
  EXPECT_TRUE(tiles.IsEnabled());
}

TEST_F(FormationTest, ACorrectedNameLeavesWhoIsOpen) {
  PlayerIdsManager::Init("StatsId");
  visu->Show();
  Advance(3);
  Hand::Tap("9");
  Advance(1);
  // The whole collection is written again, though only H7 differs, so the chip that is open must
  // survive news about all players.
  DataCollection lineups = database->collections[At("/players")];
  for (DataDocument& player : lineups.Documents) {
    Value lineup = player.Content();
    if (player.Id == "H7") lineup.Set("shirtName", "Okafor");
    player = DataDocument(player.Id, lineup);
  }
  database->SetCollection(At("/players"), lineups);
  Advance(2);
  EXPECT_EQ(Chip("H7")->_PlayerName->Text(), "Okafor");
  EXPECT_EQ(Chip("H9")->Opacity(), 1) << "though the lineups still don't know everybody";
  EXPECT_EQ(Chip("H11")->Opacity(), 0.5f);
}

/// On a phone that is held upright, the wings play beside the edges of the screen.
TEST_F(FormationTest, LongNamesStayOnTheScreen) {
  PlayerIdsManager::Init("StatsId");
  DataCollection lineups = database->collections[At("/players")];
  for (DataDocument& player : lineups.Documents) {
    Value lineup = player.Content();
    lineup.Set("shirtName", "Kessler-Hohenlichtenberg");
    player = DataDocument(player.Id, lineup);
  }
  database->SetCollection(At("/players"), lineups);
  constexpr float width = 390;
  Screen::Current().SetSize(static_cast<int>(width), 844);
  // The camera looks along the length of the pitch, so its width lies across the narrow screen.
  Look(*Camera::Main(), {{-75, 190, 0}, {-10, 0, 0}, 34});
  visu->Show();
  Advance(3);
  for (const char* player : {"H11", "H9", "H10"}) {
    // A second click would close a chip, and one of them has opened by itself.
    if (Chip(player)->Opacity() < 1) Chip(player)->Click();
    Advance(1);
    for (const Vector3& corner : Chip(player)->_ContainerRt->WorldCorners()) {
      EXPECT_GT(corner.x, 0) << player;
      EXPECT_LT(corner.x, width) << player;
    }
  }
}

TEST_F(FormationTest, OneOpensThoughTheLineupsComeInParts) {
  // The controller is initialised again after the lineups were taken away, so it starts without
  // them. Formations alone show nobody.
  const DataCollection lineups = std::exchange(database->collections[At("/players")], {});
  LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::FootballLineup>);
  PlayerIdsManager::Init("StatsId");
  visu->Show();
  Advance(3);
  EXPECT_TRUE(Seen().empty());
  DataCollection first = lineups;
  // Five players come first and the whole lineup half a second later. One chip must still open by
  // itself at the end, and it is H11 as usual.
  first.Documents.resize(5);
  database->SetCollection(At("/players"), first);
  Advance(0.5);
  database->SetCollection(At("/players"), lineups);
  Advance(3);
  EXPECT_EQ(Seen().size(), 11u);
  EXPECT_EQ(Chip("H11")->Opacity(), 1);
  EXPECT_EQ(Chip("H9")->Opacity(), 0.5f);
}

/// Each team defends its own goal, whether its places are told as the pitch lies or as it attacks.
TEST_F(FormationTest, AGoalkeeperStandsInHisOwnGoal) {
  DataCollection lineups = database->collections[At("/players")];
  for (DataDocument& player : lineups.Documents) {
    Value lineup = player.Content();
    // Only H1 and A1 get position 0. H11 ends with 1 too, hence the check for two characters.
    lineup.Set("position", Value::Map({{"id", player.Id.ends_with("1") && player.Id.size() == 2 ? 0 : 2}}));
    player = DataDocument(player.Id, lineup);
  }
  database->SetCollection(At("/players"), lineups);
  visu->Show();
  Advance(0.5);
  const float homeGoal = Chip("H1")->Place().x;
  Choose("A");
  Advance(0.5);
  const Vector2 keeper = Chip("A1")->Place(), attacker = Chip("A9")->Place();
  EXPECT_GT(keeper.x, 40);
  EXPECT_LT(homeGoal, -40);
  // Both coordinates are turned, so A1 goes from 0.99 to 0.01 and would stand in the other goal if
  // that were taken literally. The places on the pitch must stay as they were, for H as well.
  for (DataDocument& team : formations.Documents) {
    auto turned = team.ConvertTo<match::HeatMapFormationData>().value();
    for (auto& player : turned.starter.outOfPossession.players) {
      player.coordinates = {1 - player.coordinates.x, 1 - player.coordinates.y};
    }
    team = DataDocument(team.Id, WriteValue(turned));
  }
  database->SetCollection(At("/teamFormation"), formations);
  Advance(1);
  EXPECT_LT(Distance(Chip("A1")->Place(), keeper), 0.1f);
  EXPECT_LT(Distance(Chip("A9")->Place(), attacker), 0.1f);
  Choose("H");
  Advance(1);
  EXPECT_NEAR(Chip("H1")->Place().x, homeGoal, 0.1f);
}

/// Somebody taps on everything, faster than the chips can follow. Afterwards the picture is the one that a new
/// visualisation shows.
TEST_F(FormationTest, TheLastChoiceIsWhatIsSeen) {
  Screen::Current().SetSize(406, 188);
  std::mt19937 dice(7);  // NOLINT: the same taps each time
  const auto roll = [&](int p_sides) { return static_cast<int>(dice() % static_cast<unsigned>(p_sides)); };
  for (int round = 0; round < 4; ++round) {
    SCOPED_TRACE(round);
    visu->Show();
    for (int tap = 0; tap < 25; ++tap) {
      // Of eight results one chooses a team, three move a switch, one hides and shows again, and
      // three click on a chip. The pauses of 0.05 to 0.6 s can cut an animation short.
      const int what = roll(8);
      if (what == 0) {
        Choose(roll(2) == 0 ? "H" : "A");
      } else if (what < 4) {
        Switch(roll(2) == 0, roll(2) == 0);
      } else if (what == 4) {
        visu->Hide();
        visu->Show();
      } else {
        visu->_PlayerChips[dice() % visu->_PlayerChips.size()]->Click();
      }
      Advance(0.05 + 0.05 * roll(12));
    }
    const std::string team = roll(2) == 0 ? "H" : "A";
    const std::string player = team == "H" ? "NameH8" : "NameA8";
    // For team A the && skips a roll, so the generator gives one number fewer in such a round.
    const bool withSubs = team == "H" && roll(2) == 0, withBall = roll(2) == 0, opens = round % 2 == 0;
    const auto choose = [&] {
      Choose(team);
      Switch(true, withSubs);
      // However the switch stood before, the second of these two calls changes it.
      Switch(false, !withBall);  // closes whoever is open
      Switch(false, withBall);
      Advance(2);
      for (const auto& chip : visu->_PlayerChips) {
        // Chips without a player are passed over, even if their text still matches.
        if (opens && chip->_PlayerName->Text() == player && !chip->PlayerId().empty()) chip->Click();
      }
      Advance(1);
      return Drawing::Current().Capture();
    };
    Drawing::Current().Start();
    const Image seen = choose();
    // choose works on the member visu, so after Open the same steps run on the new visualisation.
    Open();
    visu->Show();
    const Image expected = choose();
    // Compared inside EXPECT_TRUE, so that a failure doesn't print the pixels.
    EXPECT_TRUE(seen.pixels == expected.pixels);
  }
}

}  // namespace
}  // namespace orlax
