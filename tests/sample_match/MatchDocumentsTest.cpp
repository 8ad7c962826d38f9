/*
 * Asks MatchDocuments for documents at chosen times and checks them against the SampleMatch that
 * they are made from. Read() fetches a document by path and time, and ReadRecord() turns it into
 * the type that the application uses. At the end of the match the whole play must be told; during
 * a point or between sets only what had happened by then, and a document that doesn't exist is an
 * expected answer, too. Expected counts are worked out anew from the points and shots.
 */
#include <gmock/gmock.h>

#include <functional>
#include <set>

#include "match_data/models/LineupModels.h"
#include "match_data/models/MatchInfosModels.h"
#include "match_data/models/PointModels.h"
#include "match_data/models/ShotModels.h"
#include "sample_match/MatchDocuments.h"
#include "sample_match/SampleMatch.h"

using namespace orlax;

/// The documents, read as the application reads them, against the points and shots that were played.
class MatchDocumentsTest : public testing::Test {
 public:
  // Built on first use and then shared by the tests. It has to outlive each fixture, because
  // points refers into it.
  static const SampleMatch& Match() {
    static const SampleMatch match;
    return match;
  }
  // A document that isn't there is reported as a failure with its path, and the test goes on with
  // an empty value. Where absence is expected, the tests ask documents directly.
  Value Read(const std::string& p_path, std::int64_t p_time) const {
    const auto document = documents.Document(p_path, p_time);
    EXPECT_TRUE(document) << p_path;
    return document.value_or(Value());
  }

  // The order of the ids counts: player 0 of the match is 1001 and player 1 is 1002.
  sample::MatchDocuments documents{
      Match().Plan(), {{.id = "final", .service = "http://here", .tracking = "http://here/t"}, {"1001", "1002"}}};
  const std::vector<SamplePoint>& points = Match().Points();
  const std::int64_t end = Match().End();
};

TEST_F(MatchDocumentsTest, HasEveryFieldOfTheApplicationsRecords) {
  // Members that a record has and its document lacks, by their paths.
  std::set<std::string> missing;
  // Walks through the record and its document side by side. It is a std::function because it calls
  // itself for nested members.
  const std::function<void(const std::string&, const Value&, const Value&)> compare =
      [&](const std::string& p_path, const Value& p_record, const Value& p_document) {
        if (p_record.IsList()) {
          for (std::size_t i = 0; i < p_record.Size(); ++i) compare(p_path + "[]", p_record.At(i), p_document.At(i));
        }
        if (!p_record.IsMap()) return;
        for (const auto& [name, member] : p_record.Members()) {
          const Value* found = p_document.Find(name);
          // Numbers as names are the keys of games and points. They become N, so that
          // set.games.3.points.2.end and its many siblings are one entry,
          // set.games.N.points.N.end.
          const bool isNumber = name.find_first_not_of("0123456789") == std::string::npos;
          const std::string path = p_path + "." + (isNumber ? "N" : name);
          if (found) {
            compare(path, member, *found);
          } else {
            // A missing member is noted once by its own path, and nothing below it is visited:
            // live.site stands for whatever a site contains.
            missing.insert(path);
          }
        }
      };
  // The document is read into a record and written back, which yields the members that the type
  // knows, even those that the document didn't set. T appears in no parameter, so callers must
  // name it with operator().
  const auto read = [&]<class T>(const std::string& p_name, const std::string& p_path, std::int64_t p_time) {
    const Value document = Read(p_path, p_time);
    compare(p_name, WriteValue(ReadRecord<T>(document, Reading::Strict)), document);
  };
  // Once during a point and once after the match. A member that is missing at either time ends up
  // in the set, such as the end of a match that is still being played.
  for (const std::int64_t time : {points[100].start + 500, end}) {
    read.operator()<match::TennisMatchInfosModel>("live", "matchInfo/live", time);
    read.operator()<match::TennisMatchInfosModel>("static", "", time);
    read.operator()<match::TennisLineup>("player", "players/1001", time);
    read.operator()<match::Set>("set", "pointByPoint/sets/1/live", time);
    read.operator()<match::Set>("set", "pointByPoint/sets/2/live", time);
    read.operator()<match::Point>("point", "points/0017", time);
    read.operator()<match::HeatmapRootModel>("heatmap", "heatmaps/live", time);
  }
  // The live document leaves out what doesn't change, a match or a point under way has no end, a kickoff and periods
  // belong to teams, and the rest is for applications with other avatars or paying users.
  EXPECT_THAT(missing, testing::UnorderedElementsAre("live.accessibility", "live.schedule", "live.site", "live.end",
                                                     "live.kickoff", "live.period", "static.kickoff", "static.period",
                                                     "static.end", "set.games.N.points.N.end", "player.skeletonAssets",
                                                     "static.accessibility.isPremium"));
}

TEST_F(MatchDocumentsTest, TellsEverySetPointByPoint) {
  // Runs on through all three sets, so the games and points of the documents must come in the
  // order of play, without gaps or repeats.
  std::size_t index = 0;
  for (int number = 1; number <= 3; ++number) {
    const auto set = ReadRecord<match::Set>(Read("pointByPoint/sets/" + std::to_string(number) + "/live", end));
    EXPECT_EQ(set.id, std::to_string(number));
    std::array<int, 2> games{};
    for (const auto& [key, game] : set.games) {
      EXPECT_EQ(game.id, std::to_string(key));
      float fastest = 0;
      for (const auto& [pointKey, point] : game.points) {
        const SamplePoint& played = points[index++];
        EXPECT_EQ(point.id, std::to_string(pointKey));
        EXPECT_EQ(point.winner, played.winner == 0 ? "A" : "B");
        // The score of a point is the one before it was played, not the one it led to.
        EXPECT_EQ(point.score.contestantA, played.before.points[0]);
        EXPECT_EQ(point.start.timestamp.ToMilliseconds(), played.start);
        EXPECT_TRUE(point.ReplayAvailable());
        // A contestant with an opportunity is named exactly when the point is a break point or a
        // set point.
        EXPECT_EQ(point.isBreakPoint || point.isSetPoint, !point.opportunityContestant.empty());
        fastest = std::max(fastest, point.serveSpeed);
      }
      // Whoever wins the last point of a game wins the game. The index has already moved past that
      // point, hence the 1 taken off.
      ++games[points[index - 1].winner];
      // The score of a game includes the game itself: if A wins the first one, it reads 1 - 0.
      EXPECT_EQ(game.FormattedScore(), std::to_string(games[0]) + " - " + std::to_string(games[1]));
      EXPECT_EQ(game.fastestServe, fastest);
      // A tie-break is the thirteenth game of a set and can't be won with fewer than 7 points.
      EXPECT_EQ(game.isTiebreak, game.points.size() >= 7 && key == 13);
    }
    EXPECT_EQ(set.score.FormattedScore(), std::to_string(games[0]) + " - " + std::to_string(games[1]));
    EXPECT_EQ(set.winner, games[0] > games[1] ? "A" : "B");
  }
  // No point was left over after the third set, and a fourth set has no document.
  EXPECT_EQ(index, points.size());
  EXPECT_FALSE(documents.Document("pointByPoint/sets/4/live", end));
}

TEST_F(MatchDocumentsTest, KnowsNothingOfWhatIsToCome) {
  const auto second = std::ranges::find_if(points, [](const SamplePoint& p) { return p.set == 2; });
  // The eleventh point of the second set, looked at half a second after its start. Its game and
  // the point itself are the last entries of their maps.
  const SamplePoint& played = *(second + 10);
  const std::int64_t now = played.start + 500;
  const auto set = ReadRecord<match::Set>(Read("pointByPoint/sets/2/live", now));
  const match::Game& game = set.games.rbegin()->second;
  EXPECT_EQ(set.gameInProgress, game.id);
  EXPECT_EQ(set.winner, "");
  EXPECT_EQ(game.id, std::to_string(played.game));
  const match::GamePoint& point = game.points.rbegin()->second;
  EXPECT_EQ(point.id, std::to_string(played.point));
  // The point is listed while it is played, but with neither a winner nor a replay.
  EXPECT_EQ(point.winner, "");
  EXPECT_FALSE(point.ReplayAvailable());
  EXPECT_FALSE(documents.Document("pointByPoint/sets/3/live", now));
  // This collection holds finished points only, so its size is the index of the point being
  // played.
  EXPECT_EQ(documents.Collection("points", now)->size(), static_cast<std::size_t>(played.index));
  // Between two sets, the next one has no document at first, then one without games.
  EXPECT_EQ(Read("matchInfo/live", (second - 1)->end)["current"]["set"], Value("2"));
  EXPECT_FALSE(documents.Document("pointByPoint/sets/2/live", (second - 1)->end));
  EXPECT_EQ(Read("pointByPoint/sets/2/live", (second - 1)->end + 5000)["games"].Size(), 0u);
}

TEST_F(MatchDocumentsTest, CountsWhatWasPlayed) {
  // 0 stands for the whole match, the other numbers for a single set.
  for (const int set : {0, 1, 2, 3}) {
    for (const int player : {0, 1}) {
      SCOPED_TRACE("set " + std::to_string(set) + ", player " + std::to_string(player));
      int aces = 0, doubleFaults = 0, winners = 0, won = 0, firstIn = 0, fastest = 0;
      for (const SamplePoint& point : points) {
        if (set != 0 && point.set != set) continue;
        won += point.winner == player;
        // The shots of a point lie next to each other in the list of the match, from firstShot on.
        for (int i = point.firstShot; i < point.firstShot + point.shotCount; ++i) {
          const SampleShot& shot = Match().Shots()[i];
          // Shots are counted for whoever hit them, so a double fault goes to the server although
          // the other player wins the point.
          if (shot.player != player) continue;
          aces += shot.result == SampleShot::Result::Ace;
          doubleFaults += shot.result == SampleShot::Result::DoubleFault;
          winners += shot.result == SampleShot::Result::Winner;
          // A serve counts as in if it is neither a let nor a fault. The fastest serve is taken
          // from first and second serves, the number of shots below from first serves only.
          const bool isIn = shot.serve > 0 && !shot.isLet && shot.result != SampleShot::Result::Fault &&
                            shot.result != SampleShot::Result::DoubleFault;
          firstIn += isIn && shot.serve == 1;
          if (isIn) fastest = std::max(fastest, shot.MilesPerHour());
        }
      }
      // Find() takes a path with dots, so set.2 leads to the member 2 of set.
      const std::string id = player == 0 ? "1001" : "1002", scope = set == 0 ? "global" : "set." + std::to_string(set);
      const Value all = Read("playerStats/live/items/" + id, end);
      const Value& counted = *all.Find(scope);
      EXPECT_EQ(counted["aces"], Value(aces));
      EXPECT_EQ(counted["doubleFaults"], Value(doubleFaults));
      EXPECT_EQ(counted["winners"], Value(winners));
      EXPECT_EQ(counted["pointsWon"], Value(won));
      EXPECT_EQ(counted["fastestServe"], Value(fastest));
      // The text has 18 * 14 = 252 characters, for one set as well as for the whole match.
      EXPECT_EQ(Read("heatmaps/live/items/" + id, end).Find(scope + ".heatmap")->AsText().size(), 18u * 14u);

      const std::string path = std::string(player == 0 ? "contestantA" : "contestantB") + ".player1." + scope;
      const Value serves = Read("3DVisus/firstServe", end);
      const Value& shots = *serves.Find(path + ".shots");
      EXPECT_EQ(shots.Size(), static_cast<std::size_t>(firstIn));
      const auto id_ = serves.Find(path + ".stats.serve.first.fastest.id");
      ASSERT_TRUE(id_);
      // The fastest serve is named by its id, which must be one of the shots listed in the same
      // scope.
      EXPECT_TRUE(std::ranges::any_of(shots.Items(), [&](const Value& p_shot) { return p_shot["id"] == *id_; }));
      for (const char* court : {"advantage", "deuce"}) {
        std::int64_t sum = 0;
        for (const Value& zone : serves.Find(path + ".stats.serve.first.zone." + court)->Items())
          sum += zone["value"].AsInteger();
        // The shares are whole numbers and must still add up to 100. Three equal zones rounded one
        // by one would give 33 each, and only 99 together.
        EXPECT_EQ(sum, 100) << path << " " << court;
      }
      for (const Value& shot : shots.Items()) {
        const Value& bounce = shot["coordinates"]["bounce"];
        // The sign of x depends on the player alone, in whichever set the serve was hit.
        EXPECT_EQ(bounce["x"].AsDouble() < 0, player == 0);
        EXPECT_LT(std::abs(bounce["x"].AsDouble()), 0.28);
      }
    }
  }
}

TEST_F(MatchDocumentsTest, KeepsCopiesForTheReplayClock) {
  const Value times = Read("matchInfo/synchro", end)["timestamps"];
  ASSERT_GT(times.Size(), points.size());
  // The search below relies on this order: it keeps the last time that fits, which is the latest
  // one only in a sorted list.
  EXPECT_TRUE(std::ranges::is_sorted(times.Items(),
                                     [](const Value& a, const Value& b) { return a.AsInteger() < b.AsInteger(); }));
  for (const int index : {3, 77, 150}) {
    // The copy that is shown when a point's replay begins, has the score at which it was played.
    const SamplePoint& point = points[index];
    std::int64_t last = 0;
    // Looks for the newest copy that is at least a second older than the start of the point.
    for (const Value& time : times.Items())
      if (time.AsInteger() <= point.start - 1000) last = time.AsInteger();
    const auto infos =
        ReadRecord<match::TennisMatchInfosModel>(Read("matchInfo/synchro/data/" + std::to_string(last), end));
    EXPECT_EQ(infos.contestantA.score.point, point.before.points[0]);
    EXPECT_EQ(infos.contestantB.score.point, point.before.points[1]);
    EXPECT_EQ(infos.current.set, std::to_string(point.set));
    EXPECT_EQ(infos.current.serverId, point.server == 0 ? "1001" : "1002");
    EXPECT_FALSE(infos.IsMatchOver());
  }
  // A copy from the end of point 20 can't be had yet by somebody who asks at the end of point 10.
  EXPECT_FALSE(documents.Document("matchInfo/synchro/data/" + std::to_string(points[20].end), points[10].end));
  const auto infos = ReadRecord<match::TennisMatchInfosModel>(Read("matchInfo/live", end));
  EXPECT_TRUE(infos.IsMatchOver() && infos.IsOver());
  EXPECT_EQ(infos.winner, "A");
}
