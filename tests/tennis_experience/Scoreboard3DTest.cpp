/*
 * Feeds made-up match records to the receivers and reads back what the boards show. The board on
 * the court is turned into one line of text, with pale figures and marks spelled out, so that a
 * whole state is compared at once. Names come through the static receiver and the running score
 * through the other, and the tests fill both before they build a board. Two tests also look at the
 * score on the screen, which has to follow the same records.
 */
#include "engine/documents/Json.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "match_data/receivers/MatchInfosController.h"
#include "screens/ScoreTemplate.h"
#include "support/TestWorld.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/ScoreboardController.h"
#include "tennis_experience/board/Scoreboard3DController.h"
#include "ui_kit/kit/Kit.h"
#include "venues/CourtBoards.h"

namespace orlax {
namespace {

class Scoreboard3DTest : public TestWorld {
 public:
  // The text so far ends in a comma, so `p_rest` has to bring at least one member and no comma at
  // its end. Side A has won the first set by 6 to 3 and is behind by 4 to 5 in the second.
  static match::TennisMatchInfosModel Match(const std::string& p_rest) {
    const std::string text =
        R"({"contestantA": {"player1": {"id": "a", "name": "Ada"}, "seed": "2", "entryStatus": "WC",
        "score": {"point": "40", "set": [{"id": "1", "games": "6", "isWinner": true}, {"id": "2", "games": "4"}]}},
      "contestantB": {"player1": {"id": "b", "name": "Bo"}, "entryStatus": "Q",
        "score": {"point": "15", "set": [{"id": "1", "games": "3"}, {"id": "2", "games": "5"}]}},)";
    return ReadRecord<match::TennisMatchInfosModel>(ParseJson(text + p_rest + "}"));
  }
  static void Receive(const match::TennisMatchInfosModel& p_infos) {
    TennisMatchInfosController::OnMatchInfosReceived({.record = p_infos});
  }

  /// Everything that can be read, pale figures in brackets, and who is marked: "a" or "b" for the service, "A" or "B"
  /// for the match.
  static std::string Read(const Scoreboard3DController& p_board) {
    std::string read;
    for (const Ref<Label>& label : p_board.Object().GetComponentsInTree<Label>()) {
      // Labels that are switched off or fully faded out are skipped, as nobody could read them.
      if (!label->Object().IsActive() || CanvasGroup::Over(label->Object()).alpha == 0) continue;
      const bool isPale = label->GetColor().a < 1;
      read += (isPale ? "(" : "") + label->Text() + (isPale ? ") " : " ");
    }
    const auto mark = [&](const Ref<SceneObject>& p_mark, const char* p_name) {
      if (p_mark->IsActive()) read += p_name;
    };
    mark(p_board.LeftPlayerBall, "a");
    mark(p_board.RightPlayerBall, "b");
    mark(p_board.PlayerACheckMark, "A");
    mark(p_board.PlayerBCheckMark, "B");
    mark(p_board.LiveState, " live");
    mark(p_board.SuspendedState, " suspended");
    mark(p_board.EndState, " over");
    return read;
  }
};

TEST_F(Scoreboard3DTest, FollowsTheMatch) {
  const auto start = Match(R"("current": {"set": "2", "serverId": "b"}, "status": {"id": 3})");
  TennisStaticMatchInfosController::OnMatchInfosReceived({.record = start});
  Receive(start);
  SceneObject& court = SceneObject::Create("Court");
  AddScoreboard3D(court, 19);
  Advance(0.5);
  const auto board = court.GetComponentInTree<Scoreboard3DController>();
  // A seed goes before an entry status: Ada shows 2 and not WC, while Bo has no seed and shows Q.
  // The second set's games appear only once that set is the current one, and the points go when
  // the match is over.
  const struct {
    const char* infos;
    const char* expected;
  } cases[] = {
      {R"("current": {"set": "2", "serverId": "b"}, "status": {"id": 3})", "Ada [2] Bo [Q] 6 (3) 4 5 40 15 b live"},
      {R"("current": {"set": "1", "serverId": "a"}, "status": {"id": 3})", "Ada [2] Bo [Q] 6 (3) 40 15 a live"},
      {R"("current": {"set": "2", "serverId": "a"}, "status": {"id": 6})",
       "Ada [2] Bo [Q] 6 (3) 4 5 40 15 a suspended"},
      {R"("current": {"set": "2"}, "status": {"id": 4}, "winner": "B", "end": {"timestamp": 1750000000000})",
       "Ada [2] Bo [Q] 6 (3) 4 5 B over"},
  };
  // One board goes through all cases, so marks that the case before has left behind would show up
  // in the text.
  for (const auto& item : cases) {
    Receive(Match(item.infos));
    EXPECT_EQ(Read(*board), item.expected);
  }
  auto corrected = start;
  corrected.contestantB.player1.name = "Bob";
  // Only the static receiver hears of the new name; the score and the winner have to stay as the
  // last case left them.
  TennisStaticMatchInfosController::OnMatchInfosReceived({.record = corrected});
  EXPECT_EQ(Read(*board), "Ada [2] Bob [Q] 6 (3) 4 5 B over");
}

TEST_F(Scoreboard3DTest, HasNoEmptyPlaceForPointsThatNobodyTells) {
  auto match = Match(R"("current": {"set": "2", "serverId": "a"}, "status": {"id": 3})");
  TennisStaticMatchInfosController::OnMatchInfosReceived({.record = match});
  Receive(match);
  SceneObject& court = SceneObject::Create("Court");
  AddScoreboard3D(court, 19);
  auto& score = AddScore(Kit::ScreenOn(SceneObject::Create("Screen"), 1));
  score.Init();
  Advance(0.5);
  const auto board = court.GetComponentInTree<Scoreboard3DController>();
  // The place has to come back too, hence the third step. A "0" is a score that is told, an empty
  // text is not.
  for (const bool areTold : {true, false, true}) {
    match.contestantA.score.point = areTold ? "15" : "";
    match.contestantB.score.point = areTold ? "0" : "";
    Receive(match);
    Advance(0.5);
    EXPECT_EQ(board->CurrentScoreObject->Object().IsActive(), areTold);
    EXPECT_EQ(score._ContestantARow->_ScoreObj.Box->IsActive(), areTold);
  }
}

TEST_F(Scoreboard3DTest, TheGamesTellWhoHasLostASet) {
  auto match = Match(R"("current": {"set": "2", "serverId": "a"}, "status": {"id": 3})");
  // No winner is flagged in the first set, so only 7 against 6 can tell which side is shown pale.
  match.contestantA.score.set[0] = {"1", "7", "", false};
  match.contestantB.score.set[0] = {"1", "6", "", false};
  TennisStaticMatchInfosController::OnMatchInfosReceived({.record = match});
  Receive(match);
  auto& score = AddScore(Kit::ScreenOn(SceneObject::Create("Screen"), 1));
  score.Init();
  const auto read = [&] {
    std::string seen;
    for (const std::size_t set : {0u, 1u}) {
      for (const auto& row : {score._ContestantARow, score._ContestantBRow}) {
        const Label& games = *row->_Sets[set].TextValue;
        // On the screen, any colour other than the normal ink counts as pale; the court's board is
        // read by transparency instead.
        const bool isPale = games.GetColor() != Color(Paint::Ink);
        seen += (isPale ? "(" : "") + games.Text() + (isPale ? ") " : " ");
      }
    }
    return seen;
  };
  // While the second set runs, nobody has lost it, even at 1 to 6. Once the match is over, the
  // loser's games turn pale only if the set was really won: 7 to 6 and 12 to 10 are, whereas 5 to
  // 2 and 6 to 5 were broken off and leave both in ink.
  const struct {
    const char *a, *b;  // games of the second set
    bool isOver;
    const char* expected;
  } cases[] = {
      {"1", "6", false, "7 (6) 1 6 "},      {"1", "6", true, "7 (6) (1) 6 "}, {"7", "6", true, "7 (6) 7 (6) "},
      {"10", "12", true, "7 (6) (10) 12 "}, {"5", "2", true, "7 (6) 5 2 "},  // somebody gave up
      {"6", "5", true, "7 (6) 6 5 "},
  };
  for (const auto& [a, b, isOver, expected] : cases) {
    match.contestantA.score.set[1].games = a;
    match.contestantB.score.set[1].games = b;
    // The same games are judged differently by the status alone: 4 is a match that is over, 3 one
    // that runs.
    match.status.id = isOver ? 4 : 3;
    Receive(match);
    Advance(0.5);
    EXPECT_EQ(read(), expected);
  }
}

TEST_F(Scoreboard3DTest, NamesBothOfAPair) {
  // The server is the second player of side B, and the ball still has to be found at that side.
  auto match = Match(R"("current": {"set": "2", "serverId": "d"}, "status": {"id": 3})");
  match.contestantB.player2.id = "d";
  match.contestantB.player2.name = "Di";
  TennisStaticMatchInfosController::OnMatchInfosReceived({.record = match});
  Receive(match);
  SceneObject& court = SceneObject::Create("Court");
  AddScoreboard3D(court, 19);
  Advance(0.5);
  EXPECT_EQ(Read(*court.GetComponentInTree<Scoreboard3DController>()), "Ada [2] Bo / Di [Q] 6 (3) 4 5 40 15 b live");
}

}  // namespace
}  // namespace orlax
