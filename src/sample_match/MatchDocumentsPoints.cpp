/*
 * Turns the planned points into the documents of a set, its games and their points, as they stand
 * at a given time. Set finds the range of points of each game that has begun and passes it to
 * Game, which builds its points with GamePoint and sums up their flags and speeds. Outcomes are
 * held back until a point, game or set has ended. ListedPoint takes no time and describes a point
 * with its full outcome. The code relies on points being in order of play, since a score after a
 * point is read from the next point's score before it.
 */
#include <algorithm>

#include "sample_match/DocumentParts.h"
#include "sample_match/MatchDocuments.h"

namespace orlax::sample {

namespace {

/// Why somebody would want to see a point again; empty for most.
std::string Insight(const SamplePoint& p_point, const SampleShot& p_last, int p_strokes) {
  // The order of the tests decides which text wins: match point, set point, long rally, then break
  // point. A break point won after 12 strokes is therefore a "12-shot rally" and not a "Break of
  // serve".
  const SampleScore& score = p_point.before;
  // The chance belongs to one side, and it is taken when that side wins the point.
  const bool isTaken = p_point.winner == score.chance;
  if (score.isMatchPoint) return isTaken ? "Game, set and match" : "Match point saved";
  if (score.isSetPoint) return isTaken ? "Wins the set" : "Set point saved";
  if (p_strokes >= 9) return std::to_string(p_strokes) + "-shot rally";
  if (!score.isBreakPoint) return {};
  if (p_last.result == SampleShot::Result::Ace)
    return "Ace at " + std::to_string(p_last.MilesPerHour()) + " mph under pressure";
  // A break point saved without an ace or a long rally gets no text.
  return isTaken ? "Break of serve" : "";
}

}  // namespace

Value MatchDocuments::GamePoint(const SamplePoint& p_point, std::int64_t p_time) const {
  const bool isOver = p_point.end <= p_time;
  const SampleScore& score = p_point.before;
  const int end = p_point.firstShot + p_point.shotCount;
  int serveSpeed = 0, strokes = 0;
  for (int i = p_point.firstShot; i < end; ++i) {
    // A later serve overwrites an earlier one, so after a missed first serve the speed is that of
    // the second. Serves are not counted as strokes of the rally.
    if (_match.shots[i].serve > 0) serveSpeed = _match.shots[i].MilesPerHour();
    if (_match.shots[i].serve == 0) ++strokes;
  }
  // The insight gives the winner away, so it stays empty until the point is over. The last shot is
  // read at end - 1, which needs a point with at least one shot.
  const std::string insight = isOver ? Insight(p_point, _match.shots[end - 1], strokes) : "";
  // Match and set points are hot from their start; other points become so only when they end with
  // an insight.
  const bool isDecisive = score.isMatchPoint || score.isSetPoint;

  Value point =
      Value::Map({{"id", std::to_string(p_point.point)},
                  {"start", Date(p_point.start)},
                  {"serveSpeed", isOver ? serveSpeed : 0},
                  {"score", Pair(score.points[0], score.points[1])},
                  {"isMatchPoint", score.isMatchPoint},
                  {"isSetPoint", score.isSetPoint},
                  {"isBreakPoint", score.isBreakPoint},
                  {"isHotPoint", isDecisive || !insight.empty()},
                  {"server", Value::Map({{"id", PlayerOf(p_point, p_point.server)}, {"team", Sides[p_point.server]}})},
                  {"winner", isOver ? Sides[p_point.winner] : ""},
                  {"opportunityContestant", score.chance >= 0 ? Sides[score.chance] : ""},
                  {"insight", insight}});
  if (isOver) point.Set("end", Date(p_point.end));
  return point;
}

// The points from p_first up to but not including p_end must be one whole, non-empty game, even if
// some of them are still to be played.
Value MatchDocuments::Game(std::size_t p_first, std::size_t p_end, std::int64_t p_time) const {
  const SamplePoint& first = _match.points[p_first];
  Value points = Value::Map();
  std::array<int, 2> serveWon{};
  int fastest = 0;
  std::array<bool, 4> has{};  // match, set, break and hot points
  std::int64_t until = first.start;
  for (std::size_t i = p_first; i < p_end && _match.points[i].start <= p_time; ++i) {
    const SamplePoint& played = _match.points[i];
    Value point = GamePoint(played, p_time);
    // The flags are read back from the finished point, so that the game cannot disagree with the
    // points it contains.
    has[0] |= point["isMatchPoint"].AsBool();
    has[1] |= point["isSetPoint"].AsBool();
    has[2] |= point["isBreakPoint"].AsBool();
    has[3] |= point["isHotPoint"].AsBool();
    fastest = std::max(fastest, static_cast<int>(point["serveSpeed"].AsInteger()));
    if (played.end <= p_time && played.winner == played.server) ++serveWon[played.winner];
    // The duration runs to the end of the last point begun, or to now while that point is being
    // played.
    until = std::min(played.end, p_time);
    points.Set(std::to_string(played.point), std::move(point));
  }
  // The set's games once this one is over.
  const bool isOver = _match.points[p_end - 1].end <= p_time;
  // The score before the next point already includes this game; after the match's last point, the
  // final score does. At 3-2 a running game shows 3-2, and 4-2 once the first side has won it.
  // Reading the games by first.set keeps this right when the next point opens a new set.
  const std::size_t after = isOver ? p_end : p_first;
  const SampleScore& score = after < _match.points.size() ? _match.points[after].before : _match.finalScore;
  const auto& games = score.games[first.set - 1];
  // The duration is rounded to whole minutes, but is at least 1: 100 seconds give 130'000 /
  // 60'000, so "2", and 20 seconds give 0, raised to "1".
  return Value::Map({{"id", std::to_string(first.game)},
                     {"server", Value::Map({{"id", PlayerOf(first, first.server)}, {"team", Sides[first.server]}})},
                     {"fastestServe", fastest},
                     {"duration", std::to_string(std::max<std::int64_t>((until - first.start + 30'000) / 60'000, 1))},
                     {"isTiebreak", first.before.isTiebreak},
                     {"hasMatchPoint", has[0]},
                     {"hasSetPoint", has[1]},
                     {"hasBreakPoint", has[2]},
                     {"hasHotPoint", has[3]},
                     {"score", Pair(std::to_string(games[0]), std::to_string(games[1]))},
                     {"servePointWon", Pair(std::to_string(serveWon[0]), std::to_string(serveWon[1]))},
                     {"points", std::move(points)}});
}

std::optional<Value> MatchDocuments::Set(int p_set, std::int64_t p_time) const {
  const auto& points = _match.points;
  const auto isOfSet = [&](const SamplePoint& p_point) { return p_point.set == p_set; };
  const auto first = static_cast<std::size_t>(std::find_if(points.begin(), points.end(), isOfSet) - points.begin());
  if (first == points.size()) return std::nullopt;
  // A set's document appears soon after the one before is over, and waits for its first game.
  if (p_time < (first == 0 ? _match.start : points[first - 1].end + BreakBegins)) return std::nullopt;

  Value games = Value::Map();
  std::string inProgress;
  std::size_t index = first;
  // Goes from game to game and stops at the first that has not begun.
  while (index < points.size() && points[index].set == p_set && points[index].start <= p_time) {
    std::size_t end = index;
    while (end < points.size() && points[end].set == p_set && points[end].game == points[index].game) ++end;
    // The range also covers points not yet started, because Game needs the last one to tell
    // whether the game is over.
    games.Set(std::to_string(points[index].game), Game(index, end, p_time));
    // A game stays in progress during the pauses between its points, until its last point ends.
    if (points[end - 1].end > p_time) inProgress = std::to_string(points[index].game);
    index = end;
  }
  // Finds the first point of a later set, or the end of the list for the last set, so the point
  // before it is the last of this set.
  const auto afterSet =
      static_cast<std::size_t>(std::find_if(points.begin() + static_cast<std::ptrdiff_t>(first), points.end(),
                                            [&](const SamplePoint& p) { return p.set > p_set; }) -
                               points.begin());
  const bool isOver = points[afterSet - 1].end <= p_time;
  // The first point not yet over holds the current score before it. If it belongs to a later set,
  // the games of this set can still be read from it.
  const auto next = std::find_if(points.begin(), points.end(), [&](const SamplePoint& p) { return p.end > p_time; });
  const auto& score = (next == points.end() ? _match.finalScore : next->before).games[p_set - 1];
  return Value::Map({{"id", std::to_string(p_set)},
                     {"winner", isOver ? Sides[score[0] > score[1] ? 0 : 1] : ""},
                     {"score", Pair(std::to_string(score[0]), std::to_string(score[1]))},
                     {"gameInProgress", inProgress},
                     {"games", std::move(games)}});
}

Value MatchDocuments::ListedPoint(const SamplePoint& p_point) const {
  const auto index = static_cast<std::size_t>(p_point.index);
  const bool isLast = index + 1 == _match.points.size();
  const SamplePoint* next = isLast ? nullptr : &_match.points[index + 1];
  // The set is compared as well, so that equal game numbers in two sets do not pass for the same
  // game.
  const bool isLastOfGame = isLast || next->game != p_point.game || next->set != p_point.set;
  const auto scores = [&](const SampleScore& p_score, std::int64_t p_time, bool p_hasPoints) {
    Value a = Contestant(0, p_score, p_time)["score"], b = Contestant(1, p_score, p_time)["score"];
    // After the last point of a game, the next score already belongs to a new game, so the points
    // are left blank instead of showing its start.
    if (!p_hasPoints) {
      a.Set("point", "");
      b.Set("point", "");
    }
    return Value::Map({{"contestantA", std::move(a)}, {"contestantB", std::move(b)}});
  };
  const SampleShot& shot = _match.shots[p_point.firstShot + p_point.shotCount - 1];
  // Indexed by the number of SampleShot::Result, so the order must follow that type; results
  // without a name have an empty text.
  static constexpr const char* Results[] = {"", "ace", "winner", "fault", "", "doubleFault"};
  const int result = static_cast<int>(shot.result);
  // The id counts from one and is filled up to four digits: index 11 gives "0012". The min keeps
  // the number of zeros from wrapping below zero for longer numbers.
  return Value::Map(
      {{"id",
        std::string(4 - std::min<std::size_t>(std::to_string(index + 1).size(), 4), '0') + std::to_string(index + 1)},
       {"timestamp", Timestamp::FromMilliseconds(p_point.end + _setup.clocks.timestamped)},
       {"set", p_point.set},
       {"game", p_point.game},
       {"point", p_point.point},
       {"start", Date(p_point.start)},
       {"end", Date(p_point.end)},
       {"winner", Sides[p_point.winner]},
       {"server", Value::Map({{"id", PlayerOf(p_point, p_point.server)}, {"team", Sides[p_point.server]}})},
       {"isTiebreak", p_point.before.isTiebreak},
       {"isBreakPoint", p_point.before.isBreakPoint},
       {"isSetPoint", p_point.before.isSetPoint},
       {"isMatchPoint", p_point.before.isMatchPoint},
       {"lastOfGame", isLastOfGame},
       {"lastOfSet", isLast || next->set != p_point.set},
       {"lastOfMatch", isLast},
       {"score", Value::Map({{"before", scores(p_point.before, p_point.start, true)},
                             {"after", scores(next ? next->before : _match.finalScore, p_point.end, !isLastOfGame)}})},
       {"result", Named(result, Results[result])}});
}

}  // namespace orlax::sample
