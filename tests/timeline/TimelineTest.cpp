/*
 * Plays sample matches into a database and checks what the timeline panel then shows and which
 * points it leads to. The fixture turns a moment of a match into documents, writes them with GoTo
 * and reads the panel back as text, which is compared with the same text built from the match's
 * own points, or with a panel opened afresh. Tests that need an unusual state take a document,
 * change parts of it and store it again. Taps, scrolling and fades need time, so the clock is
 * advanced by hand, and how far it goes decides whether a test sees a change halfway or finished.
 */
#include <algorithm>
#include <optional>
#include <ranges>
#include <regex>
#include <string>
#include <utility>
#include <vector>

#include "app_shell/MatchData.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/MatchInfosController.h"
#include "sample_match/MatchDocuments.h"
#include "screens/TimelineTemplates.h"
#include "support/Eye.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "timeline/GameCardController.h"
#include "timeline/PointController.h"
#include "timeline/TimelineController.h"
#include "timeline/TimelineSetSelectorController.h"
#include "timeline/TimelineView.h"
#include "timeline/offered/TimelineInfosReceptionDebugger.h"
#include "tracking_api/FinishedRecording.h"
#include "tracking_api/StreamFiles.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {
namespace {

/// The sample match in a database in memory, as somebody sees it who follows it in the timeline.
class TimelineTest : public DatabaseWorld {
 public:
  // The order matters: tests find texts by their English wording, so the translations are awaited
  // before Open builds the panel. The synchro controller is also there before the panel, and tests
  // later reach it through Instance().
  TimelineTest() {
    Screen::Current().SetSize(812, 375);
    TranslationsTemplate.Make();
    TranslationsApiManager::SetTranslationsConfig({"English", {"English", "Arabic"}});
    TranslationsApiManager::BuildApi({TranslationsApiManager::FileLocationType::Relative_To_Streaming_Assets});
    EXPECT_TRUE(AdvanceUntil([] { return TranslationsApiManager::AreTranslationsReady(true, true); }));
    MatchInfosController::StartReception({});
    // Index 4 is the fifth point, so a test starts early in the first set unless it goes
    // elsewhere.
    GoToPoint(4);
    SceneObject::Create("Synchro").AddComponent<KrondoSynchroController>();
    Open();
  }

  // Replaces the panel by a new one that knows only what the database holds now. The old tree is
  // destroyed first, so whatever a test took from it, rows and cards included, must not be used
  // after this call; text has to be read before it.
  void Open() {
    if (screen) screen->DestroyNow();
    screen = SceneObject::Create("Screen");
    timeline = AddTimeline(Kit::ScreenOn(screen, 1));
    timeline->Init();
  }

  /// The documents as they stand at a time.
  void GoTo(std::int64_t p_time) { GoTo(p_time, documents); }
  // A document that doesn't exist yet at p_time is skipped, not removed. Going back in time
  // therefore leaves later documents in the database, and tests that use this go forwards or
  // replace documents on purpose.
  void GoTo(std::int64_t p_time, const sample::MatchDocuments& p_documents) {
    const auto set = [&](const std::string& p_path) {
      if (const auto document = p_documents.Document(p_path, p_time)) database->Set(At("/" + p_path), *document);
    };
    set("matchInfo/live");
    // Asking for five sets is harmless in a shorter match, because sets without a document are
    // passed over.
    for (int i = 1; i <= 5; ++i) set("pointByPoint/sets/" + std::to_string(i) + "/live");
  }
  /// Right after a point of the match.
  void GoToPoint(std::size_t p_index) { GoTo(played.Points()[p_index].end + 1); }
  // Relies on the points being in the order of play and on each index being the position in
  // Points(), since callers use the result to look up a point. A set without points gives 0, which
  // can't be told from the match's first point.
  std::size_t LastPointOfSet(int p_set) const {
    std::size_t last = 0;
    for (const SamplePoint& point : played.Points()) {
      if (point.set == p_set) last = static_cast<std::size_t>(point.index);
    }
    return last;
  }

  // Goes by way of the current set, even if p_set is shown already, and lets time pass after both
  // steps, so that a caller may read the panel at once. p_set is the bare number: "2" taps "Set2".
  void ShowSet(const std::string& p_set) {
    timeline->SelectCurrentSet();
    Advance(0.7);
    Hand::Tap("Set" + p_set);
    Advance(1);
  }

  /// Everything that can be read on the panel, from the top down, with its place.
  static std::string Seen(const Ref<TimelineController>& p_timeline) {
    std::string seen;
    for (const Ref<Label>& label : p_timeline->Object().GetComponentsInTree<Label>()) {
      const Vector3 place = p_timeline->Object().ToLocal(label->Object().Position());
      // Places are relative to the panel and rounded to whole units. The 0.2 moves the border of
      // rounding away from the half, where tiny differences would tip it: 10.49 and 10.5 would
      // give 10 and 11, but become 10.69 and 10.7 and both give 11.
      seen += label->Text() + " @" + std::to_string(std::lround(place.x)) + "," +
              std::to_string(std::lround(place.y + 0.2f)) + "\n";
    }
    return seen;
  }
  // Gives the first label whose text contains p_text, so a part of a sentence is enough. Without a
  // match the reference is empty, which is what lets tests use the result as a condition.
  Ref<Label> Find(const std::string& p_text) const {
    for (const Ref<Label>& label : timeline->Object().GetComponentsInTree<Label>()) {
      if (label->Text().find(p_text) != std::string::npos) return label;
    }
    return {};
  }

  /// A point's score, wherever it stands in a text: the server's side first, in a tie-break the one on the left.
  static std::string PointsIn(const std::string& p_text) {
    // The pattern wants an en dash between spaces, so a count of games such as "6 - 4", written
    // with a hyphen, isn't taken for a score. Only the first match counts, and a text without one
    // gives an empty string.
    std::smatch found;
    return std::regex_search(p_text, found, std::regex(R"(\w+ – \w+)")) ? found.str() : "";
  }
  static std::string PointsOf(const SamplePoint& p_point) {
    // The score before the point is kept as side A, then side B. With B serving at A 15 and B 40
    // this gives "40 – 15"; in a tie-break the same figures stay "15 – 40", whoever serves.
    const auto& [a, b] = p_point.before.points;
    return p_point.before.isTiebreak || p_point.server == 0 ? a + " – " + b : b + " – " + a;
  }
  /// The list as a person reads it from the top down, a line for each card: how the set ended; the games after each
  /// one, with who served it on his side, or both players of a tie-break, and its points.
  std::string ReadSet() const {
    const SceneObject& panel = timeline->Object();
    std::string read;
    // A set that is still being played has no such card, and the text then begins with a line
    // break.
    for (const auto& card : panel.GetComponentsInTree<EndOfSetCard>()) read += Eye::Lines(card->Object()).front().text;
    auto cards = panel.GetComponentsInTree<GameCardController>();
    // Height grows upwards, so the greatest y is the card at the top. SetAsPlayed walks backwards
    // through the points to arrive at the same order, newest game first.
    std::ranges::sort(cards, std::greater(), [](const auto& p_card) { return p_card->Object().Position().y; });
    for (const auto& card : cards) {
      read += "\n";
      for (const auto& [text, place, width, height] : Eye::Words(*card->_Head)) {
        // Keeps only the words of the head that SetAsPlayed can tell too: a player's exact name,
        // or games joined by a hyphen. Anything else on the head is dropped and can't make the
        // comparison fail.
        if (std::ranges::count(s_players, text) > 0 || text.find(" - ") != std::string::npos) read += text + " ";
      }
      read += ":";
      for (const auto& line : Eye::Lines(*card->_PointsRoot)) read += " " + PointsIn(line.text);
    }
    return read;
  }
  /// The same as the match knows it.
  std::string SetAsPlayed(int p_set) const {
    const auto gamesAfter = [&](const SamplePoint& p_point) {
      // The sets count from 1 but their games are stored from 0, hence the minus one; at() throws
      // if the score has no such set.
      const auto games = played.ScoreAt(p_point.end).games.at(static_cast<std::size_t>(p_set - 1));
      return std::to_string(games[0]) + " - " + std::to_string(games[1]);
    };
    const SamplePoint& last = played.Points()[LastPointOfSet(p_set)];
    // The third entry assumes that a third set decides the match, so p_set has to be 1, 2 or 3.
    static constexpr const char* ends[] = {" wins the 1st set ", " wins the 2nd set ", " wins the match "};
    std::string told = s_players[last.winner] + std::string(ends[p_set - 1]) + gamesAfter(last);
    int game = 0;
    for (const SamplePoint& point : std::views::reverse(played.Points())) {
      if (point.set != p_set) continue;
      // Writes a head whenever the game changes. Walking backwards, the first point met of a game
      // is its last one, so gamesAfter gives the games as they stood when that game was over. The
      // count starts at 0, which is no game's number, so the newest game gets its head too.
      if (std::exchange(game, point.game) != point.game) {
        // Side A is named before the games and side B after them. If B serves, hasA is false and
        // the line reads like "3 - 2 Matteo Rinaldi :"; in a tie-break both are true and both
        // names stand there.
        const bool hasA = point.before.isTiebreak || point.server == 0, hasB = point.before.isTiebreak || !hasA;
        told += (hasA ? "\nAnders Holmqvist " : "\n") + gamesAfter(point) + (hasB ? " Matteo Rinaldi :" : " :");
      }
      told += " " + PointsOf(point);
    }
    return told;
  }

  // Indexed by the number of a side, 0 for A and 1 for B, as the points give their server and
  // winner.
  static constexpr const char* s_players[] = {"Anders Holmqvist", "Matteo Rinaldi"};
  // Has to stay above documents: members are initialised in the order of their declaration, and
  // documents is built from this match's plan.
  const SampleMatch played;
  const sample::MatchDocuments documents{played.Plan(), {{"7", "", ""}, {"1001", "1002"}}};
  Ref<SceneObject> screen;
  Ref<TimelineController> timeline;
};

TEST_F(TimelineTest, TellsEachSetAsItWasPlayed) {
  GoTo(played.End() + 1);
  for (const char* set : {"1", "2", "3"}) {
    ShowSet(set);
    // The digit's character minus '0' gives the number, so "2" becomes 2.
    EXPECT_EQ(ReadSet(), SetAsPlayed(set[0] - '0'));
  }
}

TEST_F(TimelineTest, OffersTheSetsThatHaveBegun) {
  const auto offered = [&] {
    Frame();
    return Eye::Lines(timeline->_TimelineSetSelectorController->Object()).front().text;
  };
  const std::size_t last = LastPointOfSet(1);
  // One point before the end of the first set, so that its last point can be followed through its
  // stages: being played, known to the set alone, known to the match.
  GoToPoint(last - 1);
  ShowSet("1");
  EXPECT_EQ(offered(), "1");
  const std::string before = ReadSet();
  GoTo(played.Points()[last].start + 3000);
  Frame();
  EXPECT_EQ(ReadSet(), before) << "a point that is being played has no line yet";
  // The set's own document may be the first to know that it is over.
  database->Set(At("/pointByPoint/sets/1/live"),
                *documents.Document("pointByPoint/sets/1/live", played.Points()[last].end + 1));
  Frame();
  EXPECT_TRUE(Find("wins the 1st set"));
  // So far only the first set's document has moved past the last point, while matchInfo still
  // stands in the middle of it. This brings the others level, and the second set is offered.
  GoToPoint(last);
  EXPECT_EQ(offered(), "1 2");
  GoToPoint(LastPointOfSet(2));
  EXPECT_EQ(offered(), "1 2 3");
}

TEST_F(TimelineTest, APanelThatGrewWithTheMatchEqualsOneOpenedAfresh) {
  ShowSet("1");
  const std::size_t end = LastPointOfSet(2) + 5;
  for (std::size_t point = 5; point < end; ++point) {
    GoToPoint(point);
    Frame();
    // Taps at points 5, 14, 23 and so on. Up to point 59 they choose the first set again; after
    // that odd points do so and even ones, such as 68, switch the filter, so the list also grows
    // while filtered.
    if (point % 9 != 5) continue;
    Hand::Tap(point % 2 || point < 60 ? "Set1" : "Key points");
    Advance(point % 4 ? 0.9 : 0.4);
    // The wait comes to 0.9 seconds in either case, but at points divisible by 4, such as 32 or
    // 68, it is made in two steps, so the panel is also tried with a different division of time.
    if (point % 4 == 0) Advance(0.5);
  }
  // The number of taps on the filter depends on the length of the match, so it may still be on
  // here, and a fresh panel would then show more than this one.
  if (timeline->IsKeyPointsFilterOn()) Hand::Tap("Key points");
  Advance(1);
  for (const char* set : {"1", "2"}) {
    ShowSet(set);
    // Has to be read before Open, which destroys the panel that grew.
    const std::string grown = Seen(timeline);
    Open();
    ShowSet(set);
    EXPECT_EQ(grown, Seen(timeline)) << "set " << set;
  }
}

TEST_F(TimelineTest, WhatIsReadKeepsItsPlaceWhilePointsArrive) {
  GoToPoint(60);
  ShowSet("1");
  const auto heightOf = [&](const Ref<SceneObject>& p_row) { return p_row->Position().y; };
  Hand::Drag({0.8f, 0.8f}, {0.8f, 0.3f});
  Advance(6);
  Ref<SceneObject> read;
  for (const Hand::Target& target : Hand::Targets()) {
    // Keeps the last row that fits, in the upper part of a screen 375 high. The row must remain
    // the same object while points arrive, because its height is asked for again at the end.
    if (target.object->Name() == "Point" && target.place.y > 150) read = target.object;
  }
  ASSERT_TRUE(read);
  const float before = heightOf(read);
  // Fourteen points, 61 to 74, arrive above or around the row that was picked, each with a moment
  // to move the list before the next.
  for (std::size_t point = 61; point < 75; ++point) {
    GoToPoint(point);
    Advance(0.1);
  }
  EXPECT_NEAR(heightOf(read), before, 1);
}

TEST_F(TimelineTest, ASetThatIsChosenAgainBeginsAtItsNewestGame) {
  GoToPoint(60);
  ShowSet("1");
  const std::string newest = Seen(timeline);
  Hand::Drag({0.8f, 0.8f}, {0.8f, 0.3f});
  Advance(6);
  // Makes sure that the drag has moved the list; otherwise the last check would also pass for a
  // list that never scrolled.
  EXPECT_NE(Seen(timeline), newest);
  Hand::Tap("Set1");
  Advance(1);
  EXPECT_EQ(Seen(timeline), newest);
}

TEST_F(TimelineTest, TheChosenSetIsShownThoughAnotherAnswersLater) {
  // Three points into the third set, so that is the current one, and its document is the one that
  // changes while the panel is on its way to the first set.
  GoToPoint(LastPointOfSet(2) + 3);
  timeline->SelectCurrentSet();
  Advance(0.7);
  Hand::Tap("Set1");
  // Shorter than the second that ShowSet grants after a tap, so the other set's document arrives
  // in the middle of the change.
  Advance(0.35);
  database->Set(At("/pointByPoint/sets/3/live"), *documents.Document("pointByPoint/sets/3/live", played.End()));
  Advance(1);
  EXPECT_TRUE(Find("wins the 1st set"));
}

TEST_F(TimelineTest, ATieBreakHasSideAOnTheLeftInAllLanguages) {
  for (const char* language : {"English", "Arabic"}) {
    MivoLocalization::SetCurrentLanguage(language);
    GoToPoint(LastPointOfSet(1));
    ShowSet("1");
    int points = 0;
    for (const auto& row : timeline->Object().GetComponentsInTree<PointController>()) {
      // An icon that can be seen tells who serves. In a tie-break one of the two is visible in
      // each row; in other games neither is, and those rows are skipped.
      const bool isAServing = row->_ServerServingIcon->GetColor().a > 0;
      if (!isAServing && row->_ReceiverServingIcon->GetColor().a == 0) continue;  // of another game
      ++points;
      EXPECT_EQ(isAServing, row->GamePoint().server.team == "A") << language;
      EXPECT_EQ(row->_ServerScore->Text(), row->GamePoint().score.contestantA) << language;
      // Both comparisons of places hold for Arabic as well: side A's icon, its score and side B's
      // score run from left to right and aren't mirrored with the language.
      EXPECT_LT(row->_ServerServingIcon->Object().Position().x, row->_ServerScore->Object().Position().x) << language;
      EXPECT_LT(row->_ServerScore->Object().Position().x, row->_ReceiverScore->Object().Position().x) << language;
    }
    // A tie-break can't be won with fewer than seven points, so a smaller count means that rows
    // were passed over and the checks above didn't run for them.
    EXPECT_GT(points, 6) << language;
  }
}

TEST_F(TimelineTest, WhatAPointMayDecideLeavesItsScoreToBeRead) {
  GoTo(played.End() + 1);
  for (const char* language : {"English", "Arabic"}) {
    MivoLocalization::SetCurrentLanguage(language);
    int chances = 0;
    for (const char* set : {"1", "2", "3"}) {
      ShowSet(set);
      for (const auto& row : timeline->Object().GetComponentsInTree<PointController>()) {
        const auto words = Eye::Words(row->Object());
        if (words.size() < 4) continue;  // the score alone
        ++chances;
        const auto gapBefore = [&](std::size_t p_word) {
          const Eye::Text &left = words[p_word - 1], &right = words[p_word];
          // A place is the middle of a word, so half of both widths is taken off the distance.
          // Middles at 10 and 40 with widths 12 and 20 leave 40 - 10 - 16 = 14.
          return right.place.x - left.place.x - (left.width + right.width) / 2;
        };
        constexpr float ground = 6;  // around the badge's letters
        // The badge may stand before the score or after it, so the gap that parts them lies before
        // word 1 or before word 3. The other one is a gap within the score, and the larger of the
        // two has to exceed the badge's ground.
        EXPECT_GT(std::max(gapBefore(1), gapBefore(3)), ground)
            << language << ": " << Eye::Lines(row->Object())[0].text;
      }
    }
    EXPECT_GT(chances, 6) << language;
  }
}

TEST_F(TimelineTest, APartnerServesForHisPair) {
  match::GamePoint point;
  // Nothing but the team ties this player to a side, as the first argument of ScoreOf is left
  // empty. B's 40 must come first because the server's team is B.
  point.server = {"1006", "B"};
  point.score = {"15", "40"};
  EXPECT_EQ(PointController::ScoreOf({}, point), "40 - 15");
}

TEST_F(TimelineTest, NamesBothOfAPairAndWhoeverOfThemServes) {
  const SampleMatch doubles(1, SampleMatch::DefaultStart, SampleMatch::Event::Doubles);
  // Writes the documents of another match over those of the fixture, so played and SetAsPlayed
  // don't describe what the panel shows from here on.
  GoTo(doubles.End() + 1, {doubles.Plan(), {{"7", "", ""}, {"1001", "1002"}, {"1005", "1006"}}});
  ShowSet("1");
  const std::string a = "Anders Holmqvist / Tom van der Laan", b = "Matteo Rinaldi / Kwame Adjei";
  EXPECT_TRUE(Find(a + " win the 1st set"));
  auto cards = timeline->Object().GetComponentsInTree<GameCardController>();
  // Sorted from the bottom up, the reverse of ReadSet, so that index 0 is the first game of the
  // set.
  std::ranges::sort(cards, {}, [](const auto& p_card) { return p_card->Object().Position().y; });
  // Twelve games and a tie-break; the loop below and cards[12] depend on this count, so it is
  // asserted before they are used.
  ASSERT_EQ(cards.size(), 13u);
  const char* servers[] = {"Anders Holmqvist", "Matteo Rinaldi", "Tom van der Laan", "Kwame Adjei"};
  const auto tells = [](const GameCardController& p_card, const std::string& p_name) {
    const auto words = Eye::Words(*p_card._Head);
    return std::ranges::any_of(words, [&](const Eye::Text& p_word) { return p_word.text == p_name; });
  };
  // The four players take turns in a fixed order: game index 5 gives 5 % 4 = 1, Matteo Rinaldi,
  // and index 6 gives Tom van der Laan.
  for (std::size_t game = 0; game < 12; ++game) EXPECT_TRUE(tells(*cards[game], servers[game % 4])) << "game " << game;
  EXPECT_TRUE(tells(*cards[12], a) && tells(*cards[12], b)) << "in the tie-break";
}

TEST_F(TimelineTest, ALongFamilysNameStaysWhole) {
  const std::size_t last = LastPointOfSet(1);
  GoToPoint(last);
  Value infos = *documents.Document("matchInfo/live", played.Points()[last].end + 1);
  Value side = infos["contestantB"], player = side["player1"];
  player.Set("name", "Konstantin von Hohenlichtenberg");
  // What was changed is put back from the inside out, player into side and side into infos, before
  // the whole document is stored.
  side.Set("player1", player);
  infos.Set("contestantB", side);
  database->Set(At("/matchInfo/live"), infos);
  ShowSet("1");
  int names = 0;
  for (const Ref<Label>& label : timeline->Object().GetComponentsInTree<Label>()) {
    if (label->Text().find("Hohenlichtenberg") == std::string::npos) continue;
    ++names;
    // The word is measured at the format's largest size and scaled to the size in use: 200 wide at
    // 20 becomes 200 * 15 / 20 = 150 at 15. If even this one word is wider than the label, it
    // would have to be broken.
    const float word = label->PreferredSizeOf("Hohenlichtenberg").x * label->FontSize() / label->Format().maxSize;
    EXPECT_LE(word, label->GetRectangle().Width() + 0.1f);
    EXPECT_LE(label->TextBounds().height, label->GetRectangle().Height() + 0.1f);
  }
  // In twelve games he serves six, and his name stands in the tie-break as well, which makes
  // seven.
  EXPECT_GE(names, 7) << "on his side of each game that he served, and of the tie-break";
}

TEST_F(TimelineTest, WhoGivesUpDoesNotWinTheMatchWithHisLastSet) {
  const std::size_t last = LastPointOfSet(1);
  const int winner = played.Points()[last].winner;
  GoToPoint(last);
  Value infos = *documents.Document("matchInfo/live", played.Points()[last].end + 1);
  Value current = infos["current"];
  // The match is told to be in its first set, so that this set counts as its last one.
  current.Set("set", "1");
  infos.Set("current", current);
  for (const bool hasGivenUp : {true, false}) {
    // If the winner of the set has given up, the match goes to the other side. With winner 0 and
    // hasGivenUp true the two sides of the comparison are equal, which gives "B"; with hasGivenUp
    // false it gives "A".
    infos.Set("winner", (winner == 0) == hasGivenUp ? "B" : "A");
    database->Set(At("/matchInfo/live"), infos);
    ShowSet("1");
    EXPECT_TRUE(Find(s_players[winner] + std::string(hasGivenUp ? " wins the 1st set" : " wins the match")));
  }
}

/// The set still names the game as the one in progress.
TEST_F(TimelineTest, NobodyPlaysTheGameOnInWhichSomebodyHasGivenUp) {
  ShowSet("1");
  ASSERT_TRUE(Eye::IsSeen("Game in progress"));
  Value infos = *documents.Document("matchInfo/live", played.Points()[4].end + 1);
  // Only the end is taken from the finished match. The rest of matchInfo stays at the fifth point
  // and the set's document isn't touched, so the end alone has to make the label go.
  infos.Set("end", (*documents.Document("matchInfo/live", played.End()))["end"]);
  database->Set(At("/matchInfo/live"), infos);
  Advance(1);
  EXPECT_FALSE(Eye::IsSeen("Game in progress"));
}

TEST_F(TimelineTest, GamesThatBeginUnderTheFilterAreOpenAfterIt) {
  const auto firstOf = [&](int p_game) {
    const auto isOfGame = [&](const SamplePoint& p_point) { return p_point.set == 1 && p_point.game == p_game; };
    return static_cast<std::size_t>(std::ranges::find_if(played.Points(), isOfGame) - played.Points().begin());
  };
  // The point before the eighth game's first, so that game begins only after the filter has been
  // switched on.
  GoToPoint(firstOf(8) - 1);
  ShowSet("1");
  Hand::Tap("Key points");
  Advance(1);
  for (std::size_t point = firstOf(8); point < firstOf(9); ++point) {
    // Writes each point twice, just after its start and just after its end, so the panel also
    // passes through the state in which the game has begun but the point has no line yet.
    GoTo(played.Points()[point].start + 1);
    GoToPoint(point);
    Advance(0.1);
  }
  Hand::Tap("Key points");
  Advance(1);
  const std::string grown = ReadSet();
  Open();
  ShowSet("1");
  EXPECT_EQ(grown, ReadSet());
}

TEST_F(TimelineTest, AClosedCardClosesAfterTheFilterBeforeItsOtherPointsComeBack) {
  GoToPoint(LastPointOfSet(1));
  ShowSet("1");
  const auto cards = timeline->Object().GetComponentsInTree<GameCardController>();
  const Ref<GameCardController> card =
      *std::ranges::find_if(cards, [](const auto& p_card) { return p_card->HasKeyPoints(); });
  const auto listed = [&] {
    // Asks for inactive objects as well, and counts rows by their own switch. That is why the
    // number can still be told when the card is closed and the root above the rows is inactive.
    return std::ranges::count_if(card->_PointsRoot->GetComponentsInTree<PointController>(true),
                                 [](const auto& p_row) { return p_row->Object().IsActiveSelf(); });
  };
  const auto all = listed();
  // Closes the card before the filter is switched on, so that it has to be closed again once the
  // filter is off.
  card->OnExpandBtnClicked();
  Advance(1);
  Hand::Tap("Key points");
  Advance(1);
  const auto keyPoints = listed();
  ASSERT_LT(keyPoints, all);
  Hand::Tap("Key points");
  Advance(0.1);
  // A tenth of a second after the filter went off the list still holds the key points alone. If
  // the other rows came back now, they would be seen in a card that is about to close.
  EXPECT_EQ(listed(), keyPoints);
  EXPECT_TRUE(card->_KeyMomentsRoot->IsActive()) << "they fade meanwhile";
  Advance(1);
  EXPECT_EQ(listed(), all);
  EXPECT_FALSE(card->_PointsRoot->IsActive());
  EXPECT_FALSE(card->_KeyMomentsRoot->IsActive());
}

TEST_F(TimelineTest, KeyMomentsFadeWhileTheOtherPointsComeBack) {
  GoToPoint(LastPointOfSet(1));
  ShowSet("1");
  Hand::Tap("Key points");
  Advance(1);
  Hand::Tap("Key points");
  Advance(0.1);
  // Looks in the middle of the fade; the second that follows is enough for it to end.
  EXPECT_TRUE(Eye::IsSeen("Key moment"));
  Advance(1);
  EXPECT_FALSE(Eye::IsSeen("Key moment"));
}

TEST_F(TimelineTest, KeyMomentsOfBothSidesHaveRoom) {
  const SampleMatch match(2);  // with key points of both sides in its first tie-break
  GoTo(match.End() + 1, {match.Plan(), {{"7", "", ""}, {"1001", "1002"}}});
  ShowSet("1");
  Hand::Tap("Key points");
  Advance(1);
  int besideOthers = 0;
  for (const Ref<Label>& label : timeline->Object().GetComponentsInTree<Label>()) {
    if (label->Text() != "Key moment") continue;
    // Adds 1 for a label narrower than half of the timeline, which is one that shares its line
    // with the other side. The four expected below belong to this sample match and change with it.
    besideOthers += label->GetRectangle().Width() < TimelineWidth / 2;
    EXPECT_LE(label->PreferredWidth(), label->GetRectangle().Width() + 0.1f);
  }
  EXPECT_EQ(besideOthers, 4);
}

TEST_F(TimelineTest, ASetWithoutKeyPointsSaysSoUntilItHasOne) {
  GoToPoint(LastPointOfSet(1));
  ShowSet("1");
  Hand::Tap("Key points");
  Advance(1);
  const std::string nothing = "No key points in this set";
  EXPECT_FALSE(Eye::IsSeen(nothing));
  // The index after the first set's last point is the second set's first one, so that set holds a
  // single point when it is chosen with the filter still on.
  const std::size_t first = LastPointOfSet(1) + 1;
  GoToPoint(first);
  Hand::Tap("Set2");
  Advance(1);
  EXPECT_TRUE(Eye::IsSeen(nothing));
  const auto isKeyPoint = [](const SamplePoint& p_point) { return p_point.before.isBreakPoint; };
  // Searches from the second set on, because break points of the first set would be found
  // otherwise. The documents are then taken from just after that point's end, when it is listed.
  const auto next =
      std::find_if(played.Points().begin() + static_cast<std::ptrdiff_t>(first), played.Points().end(), isKeyPoint);
  GoTo(next->end + 1);
  Advance(1);
  EXPECT_FALSE(Eye::IsSeen(nothing));
}

TEST_F(TimelineTest, KeyPointsFollowEachOtherThoughTheFirstSetHasNone) {
  GoTo(played.End() + 1);
  Value set = *documents.Document("pointByPoint/sets/1/live", played.End() + 1), games = set["games"];
  // Takes the mark of a hot point from all points of the first set, so the walk has to begin in
  // the second one. Each changed point goes back into its game, and each game into the set.
  for (const auto& [number, told] : set["games"].Members()) {
    Value game = told, points = told["points"];
    for (const auto& [id, point] : told["points"].Members()) {
      Value plain = point;
      plain.Set("isHotPoint", false);
      points.Set(id, plain);
    }
    game.Set("points", points);
    games.Set(number, game);
  }
  set.Set("games", games);
  database->Set(At("/pointByPoint/sets/1/live"), set);
  // Chosen before the panel opens, so that the first point is looked for among the key points.
  MatchData::Current().PointsReplayModeId = "KeyPoints";
  Open();
  std::optional<PointInfos> point;
  timeline->GetFirstPointOfMatch({*timeline, [&](const std::optional<PointInfos>& p_first) { point = p_first; }});
  // The first point is handed to a callback, which may be called some frames later, so the clock
  // runs until it has come.
  ASSERT_TRUE(AdvanceUntil([&] { return point.has_value(); }));
  int seen = 0;
  // Ends with the second set, since GetNextPoint gives nothing after a set's last point; that is
  // why the same set is expected throughout.
  for (; point; point = timeline->GetNextPoint(*point), ++seen) {
    EXPECT_EQ(point->SetId, "2");
    EXPECT_NE(point->GamePoint.insight, "") << "nothing happened in game " << point->GameId;
  }
  EXPECT_GT(seen, 2);
}

TEST_F(TimelineTest, EachPointLeadsToTheNextAndBackWithinItsSet) {
  GoTo(played.End() + 1);
  Open();
  for (const int number : {1, 2, 3}) {
    const std::string set = std::to_string(number);
    ShowSet(set);
    std::vector<std::int64_t> all, onwards, back;
    for (const SamplePoint& point : played.Points()) {
      if (point.set == number) all.push_back(point.start);
    }
    const auto add = [](std::vector<std::int64_t>& p_starts, const PointInfos& p_point) {
      p_starts.push_back(p_point.GamePoint.start.timestamp.ToMilliseconds());
    };
    auto point = timeline->_TimelineInfosReception->GetFirstPoint(set, false);
    PointInfos last = point.value();
    // Keeps the point it has just added in last, so that after the loop last is the final point of
    // the set and the way back can start there.
    for (; point; point = timeline->GetNextPoint(*point)) add(onwards, last = *point);
    EXPECT_EQ(onwards, all);
    EXPECT_TRUE(timeline->IsLastOfSet(last));
    for (point = last; point; point = timeline->GetPreviousPoint(*point)) add(back, *point);
    std::ranges::reverse(all);
    EXPECT_EQ(back, all);
  }
}

/// Who types may type a point twice.
TEST_F(TimelineTest, PointsThatStartTogetherAreAllListedAndMarked) {
  GoTo(played.End() + 1);
  Value set = *documents.Document("pointByPoint/sets/1/live", played.End() + 1), games = set["games"];
  Value game = games["1"], points = game["points"];
  // Points are keyed by their number from 1 without gaps, so their count is also the last key.
  // With five points the copy of "5" becomes "6".
  const std::string last = std::to_string(points.Members().size()), next = std::to_string(points.Members().size() + 1);
  Value again = points[last];
  again.Set("id", next);
  points.Set(next, again);
  game.Set("points", points);
  games.Set("1", game);
  set.Set("games", games);
  database->Set(At("/pointByPoint/sets/1/live"), set);
  ShowSet("1");
  const auto marked = [&] {
    std::string ids;
    for (const auto& row : timeline->Object().GetComponentsInTree<PointController>()) {
      if (row->_PlayingRoot->IsActive()) ids += row->GamePoint().id + " ";
    }
    return ids;
  };
  // The point that is replayed carries the new id, yet both rows are expected to be marked,
  // because the copy has the same start.
  KrondoSynchroController::Instance()->StartReplayPoint(ReadRecord<match::GamePoint>(again));
  EXPECT_EQ(marked(), last + " " + next + " ");
}

/// Somebody gives up in a point, or a service doesn't tell who has won it.
TEST_F(TimelineTest, APointWithoutAWinnerIsListedOnceItHasEnded) {
  const SamplePoint& last = played.Points()[3];
  const std::string number = std::to_string(last.game);
  // One millisecond before the point's end and one after it, with the winner missing both times;
  // only the end may make the difference.
  for (const std::int64_t time : {last.end - 1, last.end + 1}) {
    Value set = *documents.Document("pointByPoint/sets/1/live", time), games = set["games"];
    Value game = games[number], points = game["points"];
    for (auto& [id, point] : points.ChangeMembers()) {
      point.Remove("winner");
      // Marked as hot so that only the missing winner can keep the points from being key points.
      point.Set("isHotPoint", true);
    }
    game.Set("points", points);
    games.Set(number, game);
    set.Set("games", games);
    database->Set(At("/pointByPoint/sets/1/live"), set);
    Open();
    ShowSet("1");
    // Compares two truths: the score has to be listed exactly when the point is over.
    EXPECT_EQ(ReadSet().find(PointsOf(last)) != std::string::npos, time > last.end) << ReadSet();
    EXPECT_FALSE(timeline->_TimelineInfosReception->HasAnyKeyPoint()) << "nobody has won it";
  }
}

TEST_F(TimelineTest, TheGamesTellWhoHasWonASet) {
  const std::size_t last = LastPointOfSet(1);
  // The finished set comes second, because the check after the loop reads the panel as the last
  // round left it.
  for (const std::size_t shown : {last - 1, last}) {
    const std::int64_t time = played.Points()[shown].end + 1;
    Value infos = *documents.Document("matchInfo/live", time);
    for (const char* side : {"contestantA", "contestantB"}) {
      Value contestant = infos[side], score = contestant["score"], sets = score["set"];
      // Both documents lose their word about the winner, the match's here and the set's below, so
      // the games are all that is left to tell it.
      for (Value& set : sets.ChangeItems()) set.Remove("isWinner");
      score.Set("set", sets);
      contestant.Set("score", score);
      infos.Set(side, contestant);
    }
    database->Set(At("/matchInfo/live"), infos);
    Value set = *documents.Document("pointByPoint/sets/1/live", time);
    set.Remove("winner");
    database->Set(At("/pointByPoint/sets/1/live"), set);
    ShowSet("1");
    EXPECT_EQ(Find("wins the 1st set") != nullptr, shown == last);
  }
  EXPECT_EQ(ReadSet(), SetAsPlayed(1));
}

TEST_F(TimelineTest, ATieBreakTellsOfServesOnceThereAreFigures) {
  const auto isTieBreak = [](const SamplePoint& p_point) { return p_point.set == 1 && p_point.before.isTiebreak; };
  const auto first =
      static_cast<std::size_t>(std::ranges::find_if(played.Points(), isTieBreak) - played.Points().begin());
  // Two points of the tie-break are over here, and six at the next step.
  GoToPoint(first + 1);
  ShowSet("1");
  EXPECT_FALSE(Eye::IsSeen("Points won on serve"));
  GoToPoint(first + 5);
  Advance(1);
  EXPECT_TRUE(Eye::IsSeen("Points won on serve"));
}

TEST_F(TimelineTest, HowLongAGameLastsIsShownOnceItIsTold) {
  const std::int64_t time = played.Points()[LastPointOfSet(1)].end + 1;
  GoTo(time);
  ShowSet("1");
  const auto lengths = [&] {
    return std::ranges::count_if(timeline->Object().GetComponentsInTree<Label>(), [](const Ref<Label>& p_label) {
      // Labels out of use are left out by asking whether they are active, so a length that is
      // hidden counts as gone.
      return p_label->Object().IsActive() && p_label->Text().ends_with(" min");
    });
  };
  const auto all = lengths();
  Value set = *documents.Document("pointByPoint/sets/1/live", time), games = set["games"], game = games["2"];
  // One game loses its length, so exactly one label has to disappear while the others stay.
  game.Set("duration", "");
  games.Set("2", game);
  set.Set("games", games);
  database->Set(At("/pointByPoint/sets/1/live"), set);
  Advance(1);
  EXPECT_EQ(lengths(), all - 1);
}

TEST_F(TimelineTest, WhatNobodyHasMeasuredReadsZero) {
  const std::int64_t time = played.Points()[LastPointOfSet(1)].end + 1;
  GoTo(time);
  Value set = *documents.Document("pointByPoint/sets/1/live", time), games = set["games"];
  // Takes the figures from all games, the tie-break among them, so a zero that is seen can't have
  // been measured.
  for (auto& [number, game] : games.ChangeMembers()) {
    for (const char* figure : {"fastestServe", "servePointWon"}) game.Remove(figure);
  }
  set.Set("games", games);
  database->Set(At("/pointByPoint/sets/1/live"), set);
  ShowSet("1");
  EXPECT_TRUE(Eye::IsSeen("0 mph"));
  const auto tieBreak = timeline->Object().GetComponentInTree<GameCardControllerTiebreak>();
  EXPECT_EQ(Eye::Lines(*tieBreak->_StatsLine).front().text, "0 Points won on serve 0");
}

TEST_F(TimelineTest, OnlyWhatWasRecordedCanBeReplayed) {
  /// The cameras ran from the sixth point to the tenth.
  class Files final : public IStreamFiles {
   public:
    // Filled in from outside, since a class within a function can't reach the fixture's played
    // through the test's own object.
    std::string manifest;

   private:
    Task<std::optional<std::string>> ReadManifest(std::string) override {
      // Answers one frame late, so whoever asks has to cope with a recording that isn't known at
      // once.
      co_await NextFrame();
      co_return manifest;
    }
    Task<ChunkFile> ReadChunk(std::string, int, bool) override { co_return ChunkFile(); }
    void ForgetChunk(const std::string&) override {}
    Task<bool> Exists(std::string) override { co_return false; }
  } files;
  // Runs from the start of index 5 to the end of index 9, so the first and the last of the five
  // points lie wholly within it.
  files.manifest = "version: 3\nlive: false\nchunk: 6000\nstart: " + std::to_string(played.Points()[5].start) +
                   "\nend: " + std::to_string(played.Points()[9].end) + "\n";
  UseStreamFiles(files);
  GoTo(played.End() + 1);
  Open();
  ConnectionInfos connection;
  connection.SetPath("http://test/manifest.yaml");
  FinishedRecording recording(connection);
  timeline->_TimelineInfosReception->SetRecording(recording);
  std::vector<std::int64_t> starts;
  // The answer may come after this call has returned. The points are gathered in the callback, and
  // starts is compared only after ShowSet has let time pass.
  timeline->GetFirstPointOfMatch({*timeline, [&](std::optional<PointInfos> p_point) {
                                    for (; p_point; p_point = timeline->GetNextPoint(*p_point)) {
                                      starts.push_back(p_point->GamePoint.start.timestamp.ToMilliseconds());
                                    }
                                  }});
  ShowSet("1");
  std::vector<std::int64_t> recorded;
  for (std::size_t i = 5; i < 10; ++i) recorded.push_back(played.Points()[i].start);
  EXPECT_EQ(starts, recorded);
  const auto rows = timeline->Object().GetComponentsInTree<PointController>();
  // A row at alpha 1 is fully opaque; only the five recorded points may be.
  EXPECT_EQ(std::ranges::count_if(rows, [](const auto& p_row) { return p_row->_CanvasGroup->Alpha() == 1; }), 5);
}

TEST_F(TimelineTest, ADebuggerWritesWhatASetHolds) {
  auto& object = SceneObject::Create("Debugger");
  auto& debugger = object.AddComponent<TimelineInfosReceptionDebugger>();
  // The reception and the set are given before the first frame passes, and the log is read after
  // it.
  debugger.TimelineInfosReception = object.AddComponent<TimelineInfosReception>();
  debugger.Set = SetToListen::Set1;
  Advance(0.1);
  EXPECT_EQ(CountLog(R"("gameInProgress":")"), 1);
}

TEST_F(TimelineTest, ATimelineThatIsSwitchedOffCanBeClosed) {
  ShowSet("1");
  timeline->_View->SetDeactivated(true);
  Frame();
  EXPECT_TRUE(Find("is taking a break"));
  EXPECT_NO_THROW(Hand::Find("Close timeline"));
}

TEST_F(TimelineTest, OpensAtThePointThatIsReplayedInAnotherSet) {
  GoTo(played.End() + 1);
  ShowSet("2");
  // Taken while the second set is shown; the panel then changes to the first, so the replayed
  // point isn't in the list when the panel is hidden.
  const auto replayed = timeline->_TimelineInfosReception->GetFirstPoint("2", false);
  ShowSet("1");
  KrondoSynchroController::Instance()->StartReplayPoint(replayed.value().GamePoint);
  timeline->Hide(true, false, {});
  Advance(1);
  timeline->Show(true, true, {});
  // The scroll is asked for before the point's set is chosen, so the wish has to outlast the
  // change of set.
  timeline->ScrollToPlayedPoint();
  timeline->SelectSet("2");
  Advance(1.5);
  EXPECT_TRUE(std::ranges::any_of(Hand::Targets(), [](const Hand::Target& p_target) {
    const auto row = p_target.object->FindComponent<PointController>();
    return row && row->IsCurrentReplayPoint();
  })) << "it is out of sight";
}

TEST_F(TimelineTest, OnlyThePointThatIsReplayedIsMarkedWhileTheNextArrives) {
  GoTo(played.Points()[10].start + 3000);  // there is no recording of it yet
  ShowSet("1");
  const auto marked = [&] {
    std::string marks;
    for (const auto& row : timeline->Object().GetComponentsInTree<PointController>())
      if (row->_PlayingRoot->IsActive()) marks += PointsIn(Eye::Lines(row->Object()).front().text);
    return marks;
  };
  const auto first = timeline->_TimelineInfosReception->GetFirstPoint("1", false);
  PointInfos newest = *first;
  // Nine steps from index 0 lead to index 9. Index 10 has begun but isn't over, so nothing follows
  // yet.
  for (int i = 0; i < 9; ++i) newest = timeline->GetNextPoint(newest).value();
  EXPECT_FALSE(timeline->GetNextPoint(newest));
  KrondoSynchroController::Instance()->StartReplayPoint(newest.GamePoint);
  EXPECT_EQ(marked(), PointsOf(played.Points()[9]));
  GoToPoint(10);
  Advance(0.5);
  // The scores of all marked rows are joined, so a mark on the new point besides the old one would
  // make the text longer and fail here.
  EXPECT_EQ(marked(), PointsOf(played.Points()[9]));
  const auto next = timeline->GetNextPoint(newest);
  ASSERT_TRUE(next);
  KrondoSynchroController::Instance()->StartReplayPoint(next->GamePoint);
  EXPECT_EQ(marked(), PointsOf(played.Points()[10]));
  KrondoSynchroController::Instance()->GoToLive();
  EXPECT_EQ(marked(), "");
}

}  // namespace
}  // namespace orlax
