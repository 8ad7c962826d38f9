#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "match_data/models/CommonModels.h"

namespace orlax::match {

struct GameScore {
  std::string contestantA, contestantB;
  ORLAX_RECORD(GameScore, contestantA, contestantB)

  /// "40 - 15"; an empty side reads "0".
  std::string FormattedScore() const;
};

struct Server {
  std::string id;    // of the player
  std::string team;  // "A" or "B"
  ORLAX_RECORD(Server, id, team)
};

/// Badges of the timeline.
enum class OpportunityStatus { None, MatchPoint, BreakPoint, HotPoint, SetPoint };

/// The stretch of the recorded match that shows a point, in Unix milliseconds.
struct ReplayWindow {
  std::int64_t start = 0;
  std::int64_t end = 0;

  std::int64_t Duration() const { return end - start; }
  bool IsAvailable() const { return start != 0 && end != 0; }
};

struct GamePoint {
  std::string id;  // equal to its key among the points
  Date start, end;
  float serveSpeed = 0;
  GameScore score;
  bool isMatchPoint = false, isSetPoint = false, isBreakPoint = false, isHotPoint = false;
  Server server;
  std::string winner;
  std::string opportunityContestant;  // who holds the match, set or break chance
  std::string insight;
  ORLAX_RECORD(GamePoint, id, start, end, serveSpeed, score, isMatchPoint, isSetPoint, isBreakPoint, isHotPoint, server,
               winner, opportunityContestant, insight)

  bool isRecorded = true;  // no document tells; the timeline asks the recording

  /// From a second before the point until a second and a half after it.
  ReplayWindow Replay() const;
  std::int64_t StartTimestampWithOffset() const { return Replay().start; }
  std::int64_t EndTimestampWithOffset() const { return Replay().end; }
  std::int64_t DurationWithOffsets() const { return Replay().Duration(); }
  bool ReplayAvailable() const { return isRecorded && Replay().IsAvailable(); }
  /// A point may end without a winner: somebody gives up in it, or nobody tells who won.
  bool IsOver() const { return !winner.empty() || Replay().IsAvailable(); }
};

struct Game {
  std::string id;
  Server server;
  float fastestServe = 0;
  std::string duration;
  bool isTiebreak = false, hasMatchPoint = false, hasSetPoint = false, hasBreakPoint = false, hasHotPoint = false;
  GameScore score;
  GameScore servePointWon;
  std::map<int, GamePoint> points;  // in order of their numbers
  ORLAX_RECORD(Game, id, server, fastestServe, duration, isTiebreak, hasMatchPoint, hasSetPoint, hasBreakPoint,
               hasHotPoint, score, servePointWon, points)

  std::string FormattedScore() const { return score.FormattedScore(); }
};

/// The games of a set, and the points of the game that is being played.
struct ScoreInSet {
  GameScore games{.contestantA = "0", .contestantB = "0"};
  GameScore points{.contestantA = "0", .contestantB = "0"};
};

/// The point-by-point document of one set.
struct Set {
  std::string id;
  std::string winner;
  GameScore score;
  std::string gameInProgress;
  std::map<int, Game> games;  // in order of their numbers
  ORLAX_RECORD(Set, id, winner, score, gameInProgress, games)

  /// All points in order of play, each with the id of its game.
  std::vector<std::pair<std::string, const GamePoint*>> SortedPoints() const;
  /// When one of its points began. Some services tell a point's score as it was after it.
  ScoreInSet ScoreBefore(std::string_view p_gameId, std::string_view p_pointId) const;
};

// --- The older list of points

struct ContestantScores {
  Score contestantA, contestantB;
  ORLAX_RECORD(ContestantScores, contestantA, contestantB)
};

struct PointScore {
  ContestantScores before, after;
  ORLAX_RECORD(PointScore, before, after)
};

struct Point {
  bool isTiebreak = false;
  std::optional<bool> isMatchPoint, isBreakPoint, isSetPoint;
  Server server;
  int set = 0;
  std::optional<Date> start, end;
  std::string winner;
  PointScore score;
  int game = 0;
  std::string id;
  int point = 0;
  bool lastOfGame = false, lastOfSet = false, lastOfMatch = false;
  IdName result;
  ORLAX_RECORD(Point, isTiebreak, isMatchPoint, isBreakPoint, isSetPoint, server, set, start, end, winner, score, game,
               id, point, lastOfGame, lastOfSet, lastOfMatch, result)

  bool IsBreakPoint() const { return isBreakPoint.value_or(false); }
  bool IsSetPoint() const { return isSetPoint.value_or(false); }
  bool IsMatchPoint() const { return isMatchPoint.value_or(false); }
  ReplayWindow Replay() const;
};

struct Points {
  std::vector<Point> points;
  ORLAX_RECORD(Points, points)
};

}  // namespace orlax::match
