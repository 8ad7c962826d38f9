/*
 * Opens the statistics over a tennis court and compares what can be seen there, such as labels,
 * balls and hills, with figures counted directly from the sample match. A test changes the choices
 * or the documents in the database, advances time so that answers and transitions get through, and
 * reads the court's tree by way of Seen, FigureOf or Shots. SeenAfresh builds the statistics anew
 * with the same choices, which gives a yardstick for whether earlier choices have left traces.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/render/Renderer.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/MatchStatistics.h"
#include "sample_match/Random.h"
#include "stats3d/CourtShotsVisu.h"
#include "stats3d/HeatmapController.h"
#include "stats3d/StatisticsMarks.h"
#include "stats3d/StatisticsWorld.h"
#include "stats3d/offered/SmoothHeatmapMesh.h"
#include "stats3d/offered/TemplateActivationQueue.h"
#include "stats3d/offered/TestVisuStats.h"
#include "support/Eye.h"

namespace orlax {
namespace {

// The readers look up the court and its parts on each call and keep nothing, so they also work
// after OpenAfresh has replaced the statistics.
class StatisticsTest : public StatisticsWorld {
 public:
  /// Everything that the court tells at the moment.
  static std::string Seen() {
    std::string seen;
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    for (const auto& label : court->VisualizationsRoot()->GetComponentsInTree<Label>()) {
      // A label that is still fading out counts as seen, so leftovers of an earlier choice show up
      // in the text.
      if (CanvasGroup::Over(label->Object()).alpha > 0) seen += label->Text() + " ";
    }
    for (const auto& marks : court->VisualizationsRoot()->GetComponentsInTree<StatisticsMarks>()) {
      seen += std::to_string(marks->Balls().size()) + " balls ";
    }
    for (const auto& relief : court->VisualizationsRoot()->GetComponentsInTree<HeatmapController>()) {
      // Three places across one half stand for the whole relief. Rounding to centimetres keeps
      // tiny differences out of the comparison of texts.
      for (const float across : {-3.0f, 0.0f, 3.0f}) {
        seen += std::to_string(std::lround(relief->HeightAt({-13, across}) * 100)) + " cm ";
      }
    }
    return seen;
  }
  /// The figure that stands with a player's name, on its side of the sign between both; empty without the name.
  static std::string FigureOf(const std::string& p_name) {
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    const auto header = court->VisualizationsRoot()->GetComponentInTree<VisuTopStat>();
    const auto words = Eye::Words(header->Object());
    const auto name = std::ranges::find(words, p_name, &Eye::Text::text);
    if (name == words.end()) return {};
    const auto sign = std::ranges::find(words, "VS", &Eye::Text::text);
    // Without the sign only one player is shown, and every word is his. Otherwise a word belongs
    // to the name if both lie on the same side of the sign.
    const auto isBeside = [&](const Eye::Text& p_word) {
      return sign == words.end() || (p_word.place.x < sign->place.x) == (name->place.x < sign->place.x);
    };
    std::string figures;
    for (const Eye::Text& word : words) {
      // Takes only words made of digits, so units, dashes and names drop out: "64" beside "%"
      // gives "64".
      if (isBeside(word) && word.text.find_first_not_of("0123456789") == std::string::npos) figures += word.text;
    }
    return figures;
  }
  /// How many shots lie in the left half of the court, and how many in the right one.
  static std::array<std::size_t, 2> Shots() {
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    std::array<std::size_t, 2> shots{};
    for (const auto& marks : court->VisualizationsRoot()->GetComponentsInTree<StatisticsMarks>()) {
      // A ball exactly above the net line, at 0, counts for the right half.
      for (const Vector3& ball : marks->Balls()) ++shots[ball.x < 0 ? 0 : 1];
    }
    return shots;
  }
  /// The same choices in statistics that have shown nothing else.
  std::string SeenAfresh() {
    OpenAfresh();
    return Seen();
  }
  void OpenAfresh() {
    // The old statistics have to be gone at once, not at the end of the frame, or the readers
    // would find both the old and the new ones.
    visus->Hide();
    visus->Object().DestroyNow();
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    // This branch hangs under the court and not under the statistics' own object, so it has to be
    // removed separately.
    court->VisualizationsRoot()->FindChild("3DStats")->DestroyNow();
    // The choices are shared with the old statistics, so the new ones begin with what was chosen
    // last.
    visus = AddCourtStatistics(SceneObject::Create("Statistics"), choices);
    visus->Init();
    visus->Show();
    Advance(1);
  }
};

TEST_F(StatisticsTest, EachPlayerHasHisOwnFigureAndShots) {
  Open();
  using Counted = sample::PlayerStatistics;
  const auto percent = [](int p_part, int p_all) { return std::lround(100.0 * p_part / p_all); };
  // Ground strokes are kept as indices into the match's shots. Those that ended as a fault are not
  // expected among the balls.
  const auto landed = [&](const Counted& p_counted) {
    return static_cast<std::size_t>(std::ranges::count_if(p_counted.groundStrokes, [&](int p_shot) {
      return played.Shots()[static_cast<std::size_t>(p_shot)].result != SampleShot::Result::Fault;
    }));
  };
  // For each statistic, the figure in the header and the number of balls on the court, both worked
  // out from the counted match. The first statistic shows no balls.
  const struct {
    const char* statistic;
    std::function<long(const Counted&)> figure;
    std::function<std::size_t(const Counted&)> shots;
  } cases[] = {
      {"Stat1", [](const Counted& p) { return std::lround(p.distance); }, [](const Counted&) { return 0; }},
      {"Stat2", [&](const Counted& p) { return percent(p.firstServesIn, p.firstServes); },
       [](const Counted& p) { return p.firstServeShots.size(); }},
      {"Stat3", [&](const Counted& p) { return percent(p.secondServePointsWon, p.secondServes); },
       [](const Counted& p) { return p.secondServeShots.size(); }},
      {"Stat4", [](const Counted& p) { return p.winners; }, landed},
      {"Stat5", [](const Counted& p) { return p.errors; }, landed},
      {"Stat6", [](const Counted& p) { return p.pointsWon; }, [](const Counted& p) { return p.returns.size(); }}};
  for (const auto& [statistic, figure, shots] : cases) {
    choices->ChooseStatistic(statistic);
    // The same number goes to the filter and to the count that it is compared with.
    for (const int set : {0, 2, 5}) {  // there was no fifth one
      choices->ChooseFilter(static_cast<FilterSetId>(set));
      for (const PlayerSelected player : {PlayerSelected::VS, PlayerSelected::PlayerA, PlayerSelected::PlayerB}) {
        choices->ChoosePlayer(player);
        Advance(1);
        const auto place = testing::Message() << statistic << ", set " << set << ", " << NameOf(player);
        std::array<std::size_t, 2> expected{};
        for (const int side : {0, 1}) {
          const Counted counted = sample::CountStatistics(played.Plan(), side, set, played.End());
          // A side is hidden only when the other player is chosen, so the comparison of both shows
          // the two of them.
          const bool isShown = player != (side == 0 ? PlayerSelected::PlayerB : PlayerSelected::PlayerA);
          EXPECT_EQ(FigureOf(side == 0 ? "Holmqvist" : "Rinaldi"),
                    isShown && set < 5 ? std::to_string(figure(counted)) : "")
              << place;
          if (isShown) expected[static_cast<std::size_t>(side)] = shots(counted);
        }
        EXPECT_EQ(Shots(), expected) << place;
      }
    }
  }
}

TEST_F(StatisticsTest, WhoeverTapsQuicklySeesWhatHeChoseLast) {
  Open();
  // A fixed seed, so that a failure comes back with the same choices.
  sample::Random random(7);
  for (int choice = 1; choice <= 120; ++choice) {
    const int kind = random.Below(3);
    if (kind == 0) choices->ChooseStatistic("Stat" + std::to_string(1 + random.Below(6)));
    if (kind == 1) choices->ChooseFilter(static_cast<FilterSetId>(random.Below(4)));
    if (kind == 2) choices->ChoosePlayer(static_cast<PlayerSelected>(random.Below(3)));
    // Some answers come late, and then all at once.
    database->holdsAnswers = random.Happens(0.3f);
    if (!database->holdsAnswers) {
      // The list is emptied before the calls, so an answer that leads to a new question can't
      // change the list that is being walked through.
      for (const auto& answer : std::exchange(database->held, {})) answer();
    }
    // Waits of 0, 0.09 or 0.18 seconds: often the next choice comes while the last one is still on
    // its way in.
    Advance(random.Below(3) * 0.09);
    // Every twelfth choice is followed by a comparison, ten in all.
    if (choice % 12 != 0) continue;
    database->holdsAnswers = false;
    for (const auto& answer : std::exchange(database->held, {})) answer();
    Advance(1);
    // Has to be read first, since SeenAfresh destroys what is on the court. The choices after it
    // go on with the fresh statistics.
    const std::string seen = Seen();
    ASSERT_EQ(seen, SeenAfresh()) << choices->statistic << ", " << NameOf(choices->filter) << ", "
                                  << NameOf(choices->player) << " after " << choice;
  }
  EXPECT_EQ(CountLog("failed", LogLevel::Error), 0) << "while other statistics took the place of those that ended";
}

TEST_F(StatisticsTest, ChoicesAreShownSoonAndNothingOfTheLastOneStays) {
  Open();
  Advance(1);
  choices->ChooseStatistic("Stat4");
  Advance(1);
  const std::string all = Seen();
  EXPECT_NE(all.find("Winners"), std::string::npos);
  database->holdsAnswers = true;
  choices->ChooseFilter(FilterSetId::Set2);
  // No time has passed and no answer has come, yet the balls of the last choice are gone. The
  // blank before the nought keeps "10 balls" from matching.
  EXPECT_NE(Seen().find(" 0 balls"), std::string::npos);
  database->holdsAnswers = false;
  for (const auto& answer : std::exchange(database->held, {})) answer();
  Advance(0.4);
  const std::string set = Seen();
  EXPECT_NE(set, all);
  Advance(2);
  // What was there after 0.4 seconds was already final: nothing fades or arrives later.
  EXPECT_EQ(Seen(), set);
}

TEST_F(StatisticsTest, WhatNobodyHasCountedIsNoughtOrADash) {
  Open();
  const auto count = [](const std::string& p_word) {
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    return std::ranges::count(Eye::Words(*court->VisualizationsRoot()), p_word, &Eye::Text::text);
  };
  choices->ChooseFilter(FilterSetId::Set5);
  Advance(2);
  // One dash and one unit for each of the two players.
  EXPECT_EQ(count("-"), 2);
  EXPECT_EQ(count("m"), 2);
  // The number beside each statistic says how many noughts the whole court must show, one for each
  // zone.
  for (const auto& [statistic, zones] : {std::pair("Stat2", 12), std::pair("Stat5", 6)}) {
    choices->ChooseStatistic(statistic);
    Advance(2);
    EXPECT_EQ(count("0"), zones) << statistic;
  }
}

TEST_F(StatisticsTest, ShotsComeWithTheMatchWhileOneLooks) {
  const std::string shots = "3DVisus/firstServe";
  // First serves of both players up to a moment, in the order in which Shots gives the halves.
  const auto served = [&](std::int64_t p_time) {
    const auto count = [&](int p_player) {
      return sample::CountStatistics(played.Plan(), p_player, 0, p_time).firstServeShots.size();
    };
    return std::array{count(0), count(1)};
  };
  // Has to happen before opening, so that the statistics start without any document.
  database->documents.erase(At("/" + shots));
  choices->ChooseStatistic("Stat2");
  Open();
  Advance(1);
  EXPECT_EQ(Shots(), (std::array<std::size_t, 2>{})) << "before there is a document";
  // Two points in a row and one much later: the balls must follow a small step as well as a large
  // one.
  for (const std::size_t point : {20u, 21u, 90u}) {
    const std::int64_t time = played.Points()[point].end;
    Put(shots, time);
    // The refusal follows right after the new document, and the balls must still be those of that
    // document.
    database->Refuse(At("/" + shots));
    Advance(1);
    EXPECT_EQ(Shots(), served(time));
    // Away and back without a frame in between. The next round shows whether the statistics still
    // follow the document after that.
    choices->ChooseFilter(FilterSetId::Set1);
    choices->ChooseFilter(FilterSetId::All);
  }
  Advance(1);
  EXPECT_EQ(Seen(), SeenAfresh());
}

TEST_F(StatisticsTest, ShotsLieInTheirPlayersHalfWhereverTheyAreTold) {
  const std::string path = "3DVisus/firstServe";
  const Value told = *documents.Document(path, played.End());
  // The original stays untouched, so the second exchange doesn't read what the first one has just
  // written.
  Value exchanged = told;
  exchanged.Set("contestantA", told["contestantB"]);
  exchanged.Set("contestantB", told["contestantA"]);
  database->Set(At("/" + path), exchanged);
  choices->ChooseStatistic("Stat2");
  Open();
  Advance(1);
  const auto served = [&](int p_player) {
    return sample::CountStatistics(played.Plan(), p_player, 0, played.End()).firstServeShots.size();
  };
  // The left half now shows the serves of player 1, because the sides follow the document's
  // contestants.
  EXPECT_EQ(Shots(), (std::array{served(1), served(0)}));
}

/// Whichever it was, from where the application looks at serves.
TEST_F(StatisticsTest, TheFastestServeIsToldWhereItCameDown) {
  Open();
  // A wide screen and a tall one, each with its own view: position, the point looked at and the
  // angle.
  const struct {
    int width, height;
    View view;
  } screens[] = {{844, 390, {{0, 27.5f, -23}, {0, 0, 0.6f}, 34}}, {390, 844, {{-6.5f, 28, 0}, {-2.5f, 0, 0}, 70}}};
  const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
  const Camera& camera = *Camera::Main();
  const std::string fields[] = {"contestantA.player1.global.", "contestantB.player1.global."};
  for (const auto& [width, height, view] : screens) {
    Screen::Current().SetSize(width, height);
    Look(*Camera::Main(), view);
    for (const auto& [statistic, name] : {std::pair("Stat2", "first"), std::pair("Stat3", "second")}) {
      choices->ChooseStatistic(statistic);
      const std::string path = "3DVisus/" + std::string(name) + "Serve";
      Value told = *documents.Document(path, played.End());
      for (std::size_t serve = 0; serve < 10; ++serve) {
        std::vector<Vector3> places;
        for (const std::string& field : fields) {
          const Value shots = *told.Find(field + "shots");
          // Starts over when a player has fewer than ten shots: with seven, serve 8 takes shot 1.
          const Value& shot = shots.At(serve % shots.Items().size());
          // Only the id of the fastest serve changes, so the place must be found by looking that
          // shot up.
          sample::SetField(told, field + "stats.serve." + name + ".fastest.id", shot["id"]);
          const Value& bounce = shot["coordinates"]["bounce"];
          // The document gives places as parts of the court, 23.77 m long and 10.97 m wide,
          // measured from its centre. An x of 0.25 lies about 5.94 m from the net.
          places.push_back(camera.WorldToScreen({static_cast<float>(bounce["x"].AsDouble()) * 23.77f, 0.1f,
                                                 static_cast<float>(bounce["y"].AsDouble()) * 10.97f}));
        }
        database->Set(At("/" + path), told);
        Advance(1);
        std::size_t player = 0;
        for (const auto& chip : court->VisualizationsRoot()->GetComponentsInTree<CourtChip>()) {
          if (chip->DottedLine.empty()) continue;  // a zone's
          const Vector3 foot = chip->Object().Position();
          // Measured in pixels on the screen. The chips are expected in the order of the
          // contestants, as the places were collected.
          const Vector2 away{foot.x - places[player].x, foot.y - places[player].y};
          EXPECT_LT(away.Length(), 2) << name << " serve " << serve << " on a screen " << width << " wide";
          ++player;
        }
        // Without this the loop would also pass if no chip had been found.
        EXPECT_EQ(player, 2u);
      }
    }
  }
}

TEST_F(StatisticsTest, FiguresWithDecimalsAreRounded) {
  const std::string path = "playerStats/live/items/1001";
  Value figures = *documents.Document(path, played.End());
  Value all = figures["global"];
  // The nested map is changed as a copy and then put back, so the other figures stay as they were.
  all.Set("distance", 2345.6);
  figures.Set("global", all);
  database->Set(At("/" + path), figures);
  Open();
  Advance(1);
  // A figure with a decimal point wouldn't consist of digits alone, and FigureOf would leave it
  // out.
  EXPECT_EQ(FigureOf("Holmqvist"), "2346");
}

TEST_F(StatisticsTest, EachPlayerHasHisOwnHillsHoweverTheCourtLiesOnTheMap) {
  Open();
  Advance(1);
  const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
  // Each relief has its own place and direction, so the point is turned into its space first. The
  // highest one counts, as only one player's relief rises there.
  const auto heightAt = [&](const Vector3& p_place) {
    float height = 0;
    for (const auto& relief : court->VisualizationsRoot()->GetComponentsInTree<HeatmapController>()) {
      const Vector3 local = relief->Object().ToLocal(p_place);
      height = std::max(height, relief->HeightAt({local.x, local.z}));
    }
    return height;
  };
  constexpr std::size_t columns = sample::Heatmap::Columns, rows = sample::Heatmap::Rows;
  const auto mapOf = [&](int p_player) {
    return sample::HeatmapOf(sample::CountStatistics(played.Plan(), p_player, 0, played.End()));
  };
  // Counts the cells whose height doesn't fit their digit. Only the ends are exact: a 9 must reach
  // the top and a 0 must be flat, while the digits between must be neither.
  const auto countWrong = [&](int p_player) {
    const std::string map = mapOf(p_player);
    const float side = p_player == 0 ? 1 : -1;
    int wrong = 0;
    for (std::size_t i = 0; i < map.size(); ++i) {
      const auto column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
      // The middle of the cell, in metres. Cell 0 of player 0 lies at -17.5 and -6.5, at the far
      // left; the factor of -1 gives player 1 the same map turned by half a circle.
      const float height = heightAt(Vector3{column - 17.5f, 0, row - 6.5f} * side);
      const bool isTop = height > HeatmapController::Highest - 0.01f, isFlat = height < 0.01f;
      wrong += isTop != (map[i] == '9') || isFlat != (map[i] == '0');
    }
    return wrong;
  };
  for (const int player : {0, 1}) EXPECT_EQ(countWrong(player), 0) << player;

  const auto tell = [&](int p_player, const std::string& p_map) {
    const std::string path = "/heatmaps/live/items/" + std::to_string(1001 + p_player);
    database->Set(At(path), Value::Map({{"global", Value::Map({{"heatmap", p_map}})}}));
  };
  // As the player sees his half: the net at the top, his left on the left.
  database->Set(At("/heatmaps/live"), Json("{'column': 14, 'row': 18, 'width': 14, 'height': 18}"));
  for (const int player : {0, 1}) {
    const std::string lying = mapOf(player);
    std::string upright(lying.size(), '0');
    for (std::size_t i = 0; i < lying.size(); ++i) {
      // Turns the map so that columns become rows. Cell 0, behind the base line, goes to 17 * 14 +
      // 13 = 251, the last character at the bottom right; cell 17, beside the net, goes to 13, the
      // end of the top row.
      upright[(columns - 1 - i % columns) * rows + rows - 1 - i / columns] = lying[i];
    }
    tell(player, upright);
  }
  // Opened anew so that the statistics start with the changed layout and maps.
  OpenAfresh();
  for (const int player : {0, 1}) EXPECT_EQ(countWrong(player), 0) << player << " from behind";

  // The whole court with one end at the top. Players change ends, so that each was on both.
  database->Set(At("/heatmaps/live"), Json("{'column': 14, 'row': 36, 'width': 14, 'height': 36}"));
  for (const int player : {0, 1}) {
    const std::string half = mapOf(player);
    std::string whole(2 * half.size(), '0');
    for (std::size_t i = 0; i < half.size(); ++i) {
      // The lower half of the upright court: cell 0 goes to 35 * 14 = 490, in the last row.
      const std::size_t atBottom = (2 * columns - 1 - i % columns) * rows + i / columns;
      // Every third cell stays at the bottom and the others go to the opposite end, turned by half
      // a circle: cell 1 moves from 476 to 503 - 476 = 27. Folded together, both ends must give
      // the player's one half again.
      whole[i % 3 == 0 ? atBottom : whole.size() - 1 - atBottom] = half[i];
    }
    tell(player, whole);
  }
  OpenAfresh();
  for (const int player : {0, 1}) EXPECT_EQ(countWrong(player), 0) << player << " from above";
}

TEST_F(StatisticsTest, HillsStandWhereThePlayerWas) {
  HeatmapController& relief = SceneObject::Create("Relief").AddComponent<HeatmapController>();
  relief.SetHeatmapSize({18, 14});
  std::string digits(18 * 14, '0');
  // Index 58, whose middle lies at 4 - 17.5 = -13.5 along the court and 3 - 6.5 = -3.5 across it.
  digits[3 * 18 + 4] = '9';  // the fifth metre from behind, the fourth from his right
  relief.DrawHeatmap(HeatGrid::Parse(digits, 18, 14));
  EXPECT_NEAR(relief.HeightAt({-13.5f, -3.5f}), HeatmapController::Highest, 0.001f);
  // The next cell and the mirrored one stay flat, so the hill neither spreads nor lies on the
  // wrong side.
  EXPECT_NEAR(relief.HeightAt({-12.5f, -3.5f}), 0, 0.001f);
  EXPECT_NEAR(relief.HeightAt({-13.5f, 3.5f}), 0, 0.001f);

  const HeatGrid damaged = HeatGrid::Parse("12a4", 3, 2);
  // The letter counts as 0, and so do the two cells for which the text is too short.
  EXPECT_EQ(damaged.cells, (std::vector<std::uint8_t>{1, 2, 0, 4, 0, 0}));
}

TEST_F(StatisticsTest, AMeshIsRaisedToItsGrid) {
  SceneObject& hills = SceneObject::Create("Hills");
  auto& renderer = hills.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Plane(20, 17, 40, 34);
  auto& grid = hills.AddComponent<SmoothHeatmapMesh>();
  Frame();
  // Extents are half the size, so twice their height is the distance from the lowest to the
  // highest point.
  EXPECT_NEAR(renderer.LocalBounds().extents.y * 2, 1.8f, 0.001f);
  // With every cell at the highest digit the mesh has no height of its own left and lies at the
  // top as a whole.
  std::ranges::fill(grid.heatData.cells, 9);
  Frame();
  EXPECT_NEAR(renderer.LocalBounds().extents.y, 0, 0.001f) << "level, as high as can be";
  EXPECT_NEAR(renderer.LocalBounds().centre.y, 1.8f, 0.001f);
}

TEST_F(StatisticsTest, AQueueWorksAFewCallsAFrame) {
  auto& queue = SceneObject::Create("Queue").AddComponent<TemplateActivationQueue>();
  int done = 0;
  for (int i = 0; i < 7; ++i) queue.EnqueueAction(Callback<>([&done] { ++done; }));
  // Three calls a frame: 3, then 6, then the one that is left. The fourth frame finds the queue
  // empty and must do nothing.
  for (const int expected : {3, 6, 7, 7}) {
    Frame();
    EXPECT_EQ(done, expected);
  }
}

TEST_F(StatisticsTest, TheMenuHandsOverWhatIsTapped) {
  Open();
  Advance(1);
  Hand::Tap("Statistic");
  Advance(0.5);
  Hand::Tap("Return positions");
  Advance(0.5);
  EXPECT_EQ(choices->statistic, "Stat6");
  // Choosing an entry also closes the list.
  EXPECT_FALSE(menu->ThreeDStatSelectionController->IsExpanded());
  Hand::Tap("Set2");
  Advance(0.1);
  EXPECT_EQ(choices->filter, FilterSetId::Set2);
  Hand::Tap("PlayerB");
  Advance(0.1);
  EXPECT_EQ(choices->player, PlayerSelected::PlayerB);

  Hand::Tap("Statistic");
  // Looks half a second before and half a second after the moment when the list closes by itself.
  Advance(ThreeDStatSelectionController::SecondsOpen - 0.5);
  EXPECT_TRUE(menu->ThreeDStatSelectionController->IsExpanded());
  Advance(1);
  EXPECT_FALSE(menu->ThreeDStatSelectionController->IsExpanded());

  menu->EnableLiveModeButton(false);
  // Tapped by its place instead of its words, as the button is switched off; the tap must not get
  // through to it.
  Hand::Tap(Vector2{0.08f, 0.08f});
  Advance(0.1);
  EXPECT_FALSE(choices->hasLeft);
  menu->EnableLiveModeButton(true);
  Hand::Tap("Back to live");
  Advance(0.1);
  EXPECT_TRUE(choices->hasLeft);
  // A record with a time for its end says that the match is over. The button has to go, although
  // it was switched on just before.
  match::TennisMatchInfosModel end;
  end.end.timestamp = Timestamp::FromMilliseconds(1'750'000'000'000);
  TennisMatchInfosController::OnMatchInfosReceived({.record = end});
  Advance(0.1);
  EXPECT_FALSE(Eye::IsSeen("Back to live")) << "the match has ended behind them";
}

TEST_F(StatisticsTest, AChoiceMeansSetsAndPlayers) {
  SceneObject& court = SceneObject::Create("Court");
  auto& visu = court.AddComponent<TestVisuStat1>();
  visu.StatId = choices->statistic;
  visu.TopStatTemplate = visus->Visus.front()->TopStatTemplate;
  // The template hands back the bare object that it is given, so a marker is nothing but a name
  // and a place.
  visu.MarkerTemplate = {"Marker", [](SceneObject& p_root) -> SceneObject& { return p_root; }};
  visu.Init(court, choices, {24, 10});
  visu.OnParentRootShown();
  const auto seen = [&] {
    std::vector<Vector3> places;
    SceneObject& root = *court.FindChild(visu.StatId);
    for (int i = 0; i < root.ChildCount(); ++i) {
      const SceneObject& child = root.Child(i);
      // Markers that are switched off are passed over, as only those in use say what is chosen.
      if (child.Name() == "Marker" && child.IsActive()) places.push_back(child.Position());
    }
    return places;
  };
  // Five sets for each of two players.
  EXPECT_EQ(seen().size(), 10u);
  choices->ChooseFilter(FilterSetId::Set2);
  // The player decides the side, -6 or 6, and the set the depth, two metres apart: the second set
  // lies at -2 and the third at 0.
  EXPECT_EQ(seen(), (std::vector<Vector3>{{-6, 0.5f, -2}, {6, 0.5f, -2}}));
  choices->ChoosePlayer(PlayerSelected::PlayerB);
  choices->ChooseFilter(FilterSetId::Set3);
  EXPECT_EQ(seen(), (std::vector<Vector3>{{6, 0.5f, 0}}));
}

}  // namespace
}  // namespace orlax
