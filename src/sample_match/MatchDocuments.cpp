#include "sample_match/MatchDocuments.h"

#include <algorithm>
#include <charconv>

#include "sample_match/Court.h"
#include "sample_match/MatchStatistics.h"
#include "sample_match/SamplePeople.h"

namespace orlax::sample {

namespace {

constexpr const char* Sides[] = {"A", "B"};

Value Date(std::int64_t p_time) {
  const Timestamp time = Timestamp::FromMilliseconds(p_time);
  const std::string iso = time.ToIso();
  return Value::Map({{"timestamp", time}, {"dateTime", iso}, {"time", iso.substr(11, 5)}});
}

Value Named(int p_id, const char* p_name) {
  return Value::Map({{"id", p_id}, {"name", p_name}});
}

Value Pair(const std::string& p_a, const std::string& p_b) {
  return Value::Map({{"contestantA", p_a}, {"contestantB", p_b}});
}

Value Item(std::string p_id, Value p_content) {
  return Value::Map({{"_id", std::move(p_id)}, {"content", std::move(p_content)}});
}

int Percent(int p_part, int p_whole) {
  return p_whole == 0 ? 0 : static_cast<int>(std::lround(100.0 * p_part / p_whole));
}

/// The breaks in which the players sit, with the number that the documents give them.
int BreakNumber(Break p_break) {
  return p_break == Break::Changeover ? 1 : p_break == Break::SetBreak ? 2 : 0;
}

constexpr std::int64_t BreakBegins = 3000;  // after a point's end
constexpr std::int64_t BreakEnds = 6000;    // before the next point's start
constexpr std::int64_t Opens = 5 * 60'000;  // before the match's start

/// Why somebody would want to see a point again; empty for most.
std::string Insight(const SamplePoint& p_point, const SampleShot& p_last, int p_strokes) {
  const SampleScore& score = p_point.before;
  const bool isTaken = p_point.winner == score.chance;
  if (score.isMatchPoint) return isTaken ? "Game, set and match" : "Match point saved";
  if (score.isSetPoint) return isTaken ? "Wins the set" : "Set point saved";
  if (p_strokes >= 12) return std::to_string(p_strokes) + "-shot rally";
  if (!score.isBreakPoint) return {};
  if (p_last.result == SampleShot::Result::Ace)
    return "Ace at " + std::to_string(p_last.MilesPerHour()) + " mph under pressure";
  return isTaken ? "Break of serve" : "";
}

}  // namespace

std::vector<std::int64_t> MatchDocuments::Changes(std::int64_t p_until) const {
  std::vector<std::int64_t> changes;
  const auto add = [&](std::int64_t p_time) {
    if (p_time <= p_until) changes.push_back(p_time);
  };
  add(_match.start - Opens);
  add(_match.start);
  for (std::size_t i = 0; i < _match.points.size() && _match.points[i].start <= p_until; ++i) {
    add(_match.points[i].start);
    add(_match.points[i].end);
    if (BreakNumber(_match.plans[i].after) != 0 && i + 1 < _match.points.size()) {
      add(_match.points[i].end + BreakBegins);
      add(_match.points[i + 1].start - BreakEnds);
    }
  }
  return changes;
}

std::optional<std::int64_t> MatchDocuments::NextChange(std::int64_t p_after) const {
  const std::vector<std::int64_t> all = Changes(_match.end);
  const auto next = std::upper_bound(all.begin(), all.end(), p_after);
  return next == all.end() ? std::nullopt : std::optional(*next);
}

int MatchDocuments::PlayerIndex(std::string_view p_id) const {
  for (int side : {0, 1})
    if (_setup.players[side] == p_id) return side;
  return -1;
}

// --- The match and its people

Value MatchDocuments::PlayerName(const std::string& p_id) const {
  const Person* person = FindPerson(p_id);
  if (!person) return Value::Map({{"id", ""}, {"name", ""}, {"images", Value::List()}});
  return Value::Map({{"id", p_id},
                     {"name", std::string(person->firstName) + " " + std::string(person->lastName)},
                     {"images", Player(p_id)["images"]}});
}

Value MatchDocuments::Player(const std::string& p_id) const {
  const Person& person = *FindPerson(p_id);
  Value::ValueList images;
  struct Kind {
    int id;
    const char* name;
  };
  // Whoever doesn't look at the types takes the first for the photo and the second for the flag.
  static constexpr Kind Types[] = {{1, "head"}, {2, "flag"}, {0, "hero"}};
  static constexpr Kind Sizes[] = {{1, "small"}, {2, "medium"}, {3, "big"}};
  for (const auto& type : Types) {
    Value::ValueList resources;
    for (const auto& size : Sizes) {
      const std::string name =
          type.id == 2 ? "flags/" + std::string(person.country) : "players/" + p_id + "-" + type.name;
      resources.push_back(Value::Map({{"size", Named(size.id, size.name)},
                                      {"url", _setup.service + "/pictures/" + name + "-" + size.name + ".png"}}));
    }
    images.push_back(Value::Map({{"type", Named(type.id, type.name)}, {"resources", std::move(resources)}}));
  }
  return Value::Map({{"id", p_id},
                     {"firstName", person.firstName},
                     {"lastName", person.lastName},
                     {"fullName", std::string(person.firstName) + " " + std::string(person.lastName)},
                     {"shirtName", person.lastName},
                     {"shirtNumber", 0},
                     {"birthDate", person.birthDate},
                     {"gender", person.isWoman ? "female" : "male"},
                     {"HasBeenTranslated", false},
                     {"skinColor", person.skinColor},
                     {"images", std::move(images)}});
}

Value MatchDocuments::Contestant(int p_side, const SampleScore& p_score, std::int64_t p_time) const {
  const Person* person = FindPerson(_setup.players[p_side]);
  Value::ValueList sets;
  const int begun = p_time < _match.start ? 0 : p_score.set;
  for (int set = 0; set < begun; ++set) {
    const auto& games = p_score.games[set];
    const bool isOver = set + 1 < p_score.set || p_score.winner >= 0;
    const bool hadTiebreak = p_score.tiebreaks[set][0] + p_score.tiebreaks[set][1] > 0;
    sets.push_back(Value::Map({{"id", std::to_string(set + 1)},
                               {"games", std::to_string(games[p_side])},
                               {"tiebreak", hadTiebreak ? std::to_string(p_score.tiebreaks[set][p_side]) : ""},
                               {"isWinner", isOver && games[p_side] > games[1 - p_side]}}));
  }
  const std::size_t plan = _match.PlanAt(p_time);
  return Value::Map({{"player1", PlayerName(_setup.players[p_side])},
                     {"player2", PlayerName(_setup.partners[p_side])},
                     {"score", Value::Map({{"point", p_score.winner >= 0 ? "" : p_score.points[p_side]},
                                           {"set", std::move(sets)},
                                           {"nbSetWon", std::to_string(p_score.setsWon[p_side])}})},
                     {"leftToRight", _match.plans[plan].halves[p_side] < 0},
                     {"seed", person ? person->seed : ""},
                     {"entryStatus", person ? person->entryStatus : ""}});
}

Value MatchDocuments::Infos(std::int64_t p_time) const {
  const auto next = std::find_if(_match.points.begin(), _match.points.end(),
                                 [&](const SamplePoint& p_point) { return p_point.end > p_time; });
  const bool isOver = next == _match.points.end(), hasBegun = p_time >= _match.start;
  const SampleScore& score = isOver ? _match.finalScore : next->before;

  int pause = 0;
  if (!isOver && next != _match.points.begin()) {
    const SamplePoint& last = *(next - 1);
    if (p_time >= last.end + BreakBegins && p_time < next->start - BreakEnds)
      pause = BreakNumber(_match.plans[last.index].after);
  }
  static constexpr const char* Pauses[] = {"none", "changeover", "endOfSet"};

  const bool isWomens = FindPerson(_setup.players[0])->isWoman;
  Value infos = Value::Map(
      {{"id", _setup.id},
       {"competitionStage", Named(7, "Final")},
       {"category", isWomens ? Named(2, "Women") : Named(1, "Men")},
       {"type", _setup.partners[0].empty() ? Named(1, "Singles") : Named(2, "Doubles")},
       {"status", !hasBegun ? Named(1, "Scheduled")
                  : isOver  ? Named(4, "Finished")
                            : Named(3, "In progress")},
       {"winner", score.winner >= 0 ? Sides[score.winner] : ""},
       {"contestantA", Contestant(0, score, p_time)},
       {"contestantB", Contestant(1, score, p_time)},
       {"start", Date(_match.start)},
       {"videoHighlights",
        Value::Map({{"thumbnailUrl", ""}, {"videoId", ""}, {"disabledIOS", false}, {"disabledAndroid", false}})}});
  if (hasBegun) {
    infos.Set("current", Value::Map({{"set", std::to_string(score.set)},
                                     {"isTiebreak", score.isTiebreak},
                                     {"isMatchPoint", score.isMatchPoint},
                                     {"isSetPoint", score.isSetPoint},
                                     {"isBreakPoint", score.isBreakPoint},
                                     {"serverId", isOver ? "" : _setup.players[score.server]},
                                     {"timeoutType", Named(pause, Pauses[pause])}}));
  }
  if (isOver) infos.Set("end", Date(_match.points.back().end));
  return infos;
}

Value MatchDocuments::StaticInfos(std::int64_t p_time) const {
  Value infos = Infos(p_time);
  const std::string day = Timestamp::FromMilliseconds(_match.start).ToIso();
  const bool isOver = p_time >= _match.points.back().end, isOpen = p_time >= _match.start - Opens;
  const char* status = isOver ? "replay-open-no-audio" : isOpen ? "live-open-no-audio" : "live-upcoming";
  infos.Set("schedule",
            Value::Map({{"date", day.substr(0, 10)},
                        {"timeType", "Match_Start_At"},
                        {"time", day.substr(11, 5)},
                        {"session", Value::Map({{"id", "1"}, {"name", "Day"}, {"order", "1"}, {"time", "11:00"}})}}));
  infos.Set("site", Value::Map({{"id", 1}, {"name", "Centre Court"}, {"priority", 1}}));
  infos.Set("accessibility", Value::Map({{"accessBlocked", false},
                                         {"accessForbidden", false},
                                         {"lineupsAvailable", true},
                                         {"vodAvailable", false},
                                         {"vod360Available", false},
                                         {"video180Available", false},
                                         {"trackingAvailable", true},
                                         {"hasKeyMoments", isOver},
                                         {"videos", Value::List()},
                                         {"videosAvailable", Value::Map()},
                                         {"status", Value::Map({{"default", status}})}}));
  return infos;
}

// --- Point by point

Value MatchDocuments::GamePoint(const SamplePoint& p_point, std::int64_t p_time) const {
  const bool isOver = p_point.end <= p_time;
  const SampleScore& score = p_point.before;
  const int end = p_point.firstShot + p_point.shotCount;
  int serveSpeed = 0, strokes = 0;
  for (int i = p_point.firstShot; i < end; ++i) {
    if (_match.shots[i].serve > 0) serveSpeed = _match.shots[i].MilesPerHour();
    if (_match.shots[i].serve == 0) ++strokes;
  }
  const std::string insight = isOver ? Insight(p_point, _match.shots[end - 1], strokes) : "";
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
                  {"server", Value::Map({{"id", _setup.players[p_point.server]}, {"team", Sides[p_point.server]}})},
                  {"winner", isOver ? Sides[p_point.winner] : ""},
                  {"opportunityContestant", score.chance >= 0 ? Sides[score.chance] : ""},
                  {"insight", insight}});
  if (isOver) point.Set("end", Date(p_point.end));
  return point;
}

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
    has[0] |= point["isMatchPoint"].AsBool();
    has[1] |= point["isSetPoint"].AsBool();
    has[2] |= point["isBreakPoint"].AsBool();
    has[3] |= point["isHotPoint"].AsBool();
    fastest = std::max(fastest, static_cast<int>(point["serveSpeed"].AsInteger()));
    if (played.end <= p_time && played.winner == played.server) ++serveWon[played.winner];
    until = std::min(played.end, p_time);
    points.Set(std::to_string(played.point), std::move(point));
  }
  // The set's games once this one is over.
  const bool isOver = _match.points[p_end - 1].end <= p_time;
  const std::size_t after = isOver ? p_end : p_first;
  const SampleScore& score = after < _match.points.size() ? _match.points[after].before : _match.finalScore;
  const auto& games = score.games[first.set - 1];
  return Value::Map({{"id", std::to_string(first.game)},
                     {"server", Value::Map({{"id", _setup.players[first.server]}, {"team", Sides[first.server]}})},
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
  while (index < points.size() && points[index].set == p_set && points[index].start <= p_time) {
    std::size_t end = index;
    while (end < points.size() && points[end].set == p_set && points[end].game == points[index].game) ++end;
    games.Set(std::to_string(points[index].game), Game(index, end, p_time));
    if (points[end - 1].end > p_time) inProgress = std::to_string(points[index].game);
    index = end;
  }
  const auto afterSet =
      static_cast<std::size_t>(std::find_if(points.begin() + static_cast<std::ptrdiff_t>(first), points.end(),
                                            [&](const SamplePoint& p) { return p.set > p_set; }) -
                               points.begin());
  const bool isOver = points[afterSet - 1].end <= p_time;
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
  const auto scores = [&](const SampleScore& p_score, std::int64_t p_time) {
    return Value::Map({{"contestantA", Contestant(0, p_score, p_time)["score"]},
                       {"contestantB", Contestant(1, p_score, p_time)["score"]}});
  };
  const SampleShot& shot = _match.shots[p_point.firstShot + p_point.shotCount - 1];
  static constexpr const char* Results[] = {"", "ace", "winner", "fault", "", "doubleFault"};
  const int result = static_cast<int>(shot.result);
  return Value::Map({{"id", std::string(4 - std::min<std::size_t>(std::to_string(index + 1).size(), 4), '0') +
                                std::to_string(index + 1)},
                     {"timestamp", Timestamp::FromMilliseconds(p_point.end)},
                     {"set", p_point.set},
                     {"game", p_point.game},
                     {"point", p_point.point},
                     {"start", Date(p_point.start)},
                     {"end", Date(p_point.end)},
                     {"winner", Sides[p_point.winner]},
                     {"server", Value::Map({{"id", _setup.players[p_point.server]}, {"team", Sides[p_point.server]}})},
                     {"isTiebreak", p_point.before.isTiebreak},
                     {"isBreakPoint", p_point.before.isBreakPoint},
                     {"isSetPoint", p_point.before.isSetPoint},
                     {"isMatchPoint", p_point.before.isMatchPoint},
                     {"lastOfGame", isLast || next->game != p_point.game || next->set != p_point.set},
                     {"lastOfSet", isLast || next->set != p_point.set},
                     {"lastOfMatch", isLast},
                     {"score", Value::Map({{"before", scores(p_point.before, p_point.start)},
                                           {"after", scores(next ? next->before : _match.finalScore, p_point.end)}})},
                     {"result", Named(result, Results[result])}});
}

// --- Statistics

Value MatchDocuments::Statistics(int p_player, std::int64_t p_time) const {
  const auto count = [&](int p_set) {
    const PlayerStatistics s = CountStatistics(_match, p_player, p_set, p_time);
    const auto speed = [&](int p_shot) { return p_shot < 0 ? 0 : _match.shots[p_shot].MilesPerHour(); };
    const auto percent = [](int p_part, int p_whole) { return std::to_string(Percent(p_part, p_whole)); };
    const auto share = [](int p_part, int p_whole) { return std::to_string(p_part) + "/" + std::to_string(p_whole); };
    return Value::Map({{"aces", s.aces},
                       {"doubleFaults", s.doubleFaults},
                       {"winners", s.winners},
                       {"unforcedErrors", s.errors},
                       {"pointsWon", s.pointsWon},
                       {"fastestServe", std::max(speed(s.fastestFirstServe), speed(s.fastestSecondServe))},
                       {"averageFirstServe",
                        s.firstServes == 0 ? 0 : std::lround(s.serveSpeedSum / static_cast<float>(s.firstServes))},
                       {"breakPointsWon", s.breakPointsWon},
                       {"distance", std::lround(s.distance)},
                       {"firstServeIn", percent(s.firstServesIn, s.firstServes)},
                       {"firstServePointsWon", percent(s.firstServePointsWon, s.firstServesIn)},
                       {"secondServePointsWon", percent(s.secondServePointsWon, s.secondServes)},
                       {"breakPoints", share(s.breakPointsWon, s.breakPoints)},
                       {"netPoints", share(s.netPointsWon, s.netPoints)}});
  };
  Value sets = Value::Map();
  for (int set = 1; set <= 5; ++set) {
    const auto begins =
        std::find_if(_match.points.begin(), _match.points.end(), [&](const SamplePoint& p) { return p.set == set; });
    if (begins != _match.points.end() && begins->end <= p_time) sets.Set(std::to_string(set), count(set));
  }
  return Value::Map({{"global", count(0)}, {"set", std::move(sets)}});
}

Value MatchDocuments::Heatmaps(int p_player, std::int64_t p_time) const {
  const auto draw = [&](int p_set) {
    return Value::Map({{"heatmap", HeatmapOf(CountStatistics(_match, p_player, p_set, p_time))}});
  };
  Value sets = Value::Map();
  for (int set = 1; set <= 5; ++set) {
    const auto begins =
        std::find_if(_match.points.begin(), _match.points.end(), [&](const SamplePoint& p) { return p.set == set; });
    if (begins != _match.points.end() && begins->end <= p_time) sets.Set(std::to_string(set), draw(set));
  }
  return Value::Map({{"global", draw(0)}, {"set", std::move(sets)}});
}

std::optional<Value> MatchDocuments::Visualisation(std::string_view p_name, std::int64_t p_time) const {
  const bool first = p_name == "firstServe", second = p_name == "secondServe", returns = p_name == "returnHit";
  if (!first && !second && !returns && p_name != "shotPlacement") return std::nullopt;

  // Fractions of the court, turned so that each contestant has his half.
  const auto place = [](Vector3 p_position, int p_player) {
    const float turn = p_position.x * (p_player == 0 ? -1.0f : 1.0f) >= 0 ? 1.0f : -1.0f;
    return Value::Map({{"x", turn * p_position.x / (2 * Court::Baseline)},
                       {"y", turn * p_position.z / (2 * Court::DoublesSideline)},
                       {"z", p_position.y}});
  };
  const auto listed = [&](const std::vector<int>& p_shots, int p_player, bool p_withBounce) {
    Value::ValueList list;
    for (const int index : p_shots) {
      const SampleShot& shot = _match.shots[index];
      Value coordinates = Value::Map({{"hit", place(shot.hit, p_player)}});
      if (p_withBounce) coordinates.Set("bounce", place(shot.bounce, p_player));
      const int serve = returns ? _match.shots[index - 1].serve : shot.serve;
      list.push_back(Value::Map({{"id", std::to_string(index)},
                                 {"serve", serve},
                                 {"result", Value::Map({{"id", static_cast<int>(shot.result)}})},
                                 {"coordinates", std::move(coordinates)}}));
    }
    return list;
  };
  const auto zones = [](std::initializer_list<std::pair<int, const char*>> p_zones,
                        const std::array<int, 3>& p_counts) {
    const int sum = p_counts[0] + p_counts[1] + p_counts[2];
    Value::ValueList list;
    std::size_t i = 0;
    for (const auto& [id, name] : p_zones)
      list.push_back(Value::Map({{"value", Percent(p_counts[i++], sum)}, {"id", Named(id, name)}}));
    return list;
  };

  const auto visualise = [&](int p_player, int p_set) {
    const PlayerStatistics counted = CountStatistics(_match, p_player, p_set, p_time);
    if (first || second) {
      const auto& shots = first ? counted.firstServeShots : counted.secondServeShots;
      std::array<int, 3> advantage{}, deuce{};
      for (const int index : shots) {
        const SampleShot& shot = _match.shots[index];
        const float width = std::abs(shot.bounce.z) / Court::Sideline;
        const bool isDeuce = _match.plans[shot.point].isDeuceSide;
        // From the outside to the middle for the advantage court, and on to the outside for the other.
        const int fromMiddle = std::min(static_cast<int>(width * 3), 2);
        ++(isDeuce ? deuce : advantage)[isDeuce ? fromMiddle : 2 - fromMiddle];
      }
      Value serve =
          Value::Map({{"zone", Value::Map({{"advantage", zones({{1, "wide"}, {2, "body"}, {3, "T"}}, advantage)},
                                           {"deuce", zones({{4, "T"}, {5, "body"}, {6, "wide"}}, deuce)}})}});
      const int fastest = first ? counted.fastestFirstServe : counted.fastestSecondServe;
      if (fastest >= 0)
        serve.Set("fastest",
                  Value::Map({{"speed", _match.shots[fastest].MilesPerHour()}, {"id", std::to_string(fastest)}}));
      return Value::Map(
          {{"shots", listed(shots, p_player, true)},
           {"stats", Value::Map({{"serve", Value::Map({{first ? "first" : "second", std::move(serve)}})}})}});
    }
    if (returns) {
      Value stats = Value::Map();
      for (const int serve : {1, 2}) {
        float sum = 0;
        int hits = 0;
        for (const int index : counted.returns) {
          if (_match.shots[index - 1].serve != serve) continue;
          sum += std::abs(_match.shots[index].hit.x);
          ++hits;
        }
        if (hits == 0) continue;
        const float average = sum / static_cast<float>(hits);
        // Shown in feet behind the baseline.
        const float feet = (average - Court::Baseline) * 3.28084f;
        std::string text = std::to_string(std::lround(feet * 10));
        if (text.size() < (feet < 0 ? 3u : 2u)) text.insert(feet < 0 ? 1 : 0, "0");
        text.insert(text.size() - 1, ".");
        stats.Set(
            serve == 1 ? "first" : "second",
            Value::Map(
                {{"hitPositionAvg",
                  Value::Map({{"x", Value::Map({{"pos", (p_player == 0 ? -1 : 1) * average / (2 * Court::Baseline)},
                                                {"value", text}})}})}}));
      }
      return Value::Map(
          {{"shots", listed(counted.returns, p_player, false)}, {"stats", Value::Map({{"return", std::move(stats)}})}});
    }
    std::vector<int> in;
    std::array<int, 3> depth{}, width{};
    for (const int index : counted.groundStrokes) {
      const SampleShot& shot = _match.shots[index];
      if (shot.result == SampleShot::Result::Fault) continue;
      in.push_back(index);
      const float far = std::abs(shot.bounce.x);
      ++depth[far < Court::ServiceLine ? 0 : far < (Court::ServiceLine + Court::Baseline) / 2 ? 1 : 2];
      // Left to right as the one who hit it sees them.
      const float right = shot.bounce.z * (shot.bounce.x > 0 ? -1.0f : 1.0f);
      ++width[right < -Court::Sideline / 3 ? 0 : right < Court::Sideline / 3 ? 1 : 2];
    }
    return Value::Map(
        {{"shots", listed(in, p_player, true)},
         {"stats",
          Value::Map(
              {{"groundStroke",
                Value::Map({{"zone", Value::Map({{"depth", zones({{7, "short"}, {8, "middle"}, {9, "deep"}}, depth)},
                                                 {"width", zones({{10, "left"}, {11, "middle"}, {12, "right"}},
                                                                 width)}})}})}})}});
  };

  Value document = Value::Map();
  for (int player : {0, 1}) {
    Value sets = Value::Map();
    for (int set = 1; set <= _match.finalScore.set; ++set) sets.Set(std::to_string(set), visualise(player, set));
    document.Set(player == 0 ? "contestantA" : "contestantB",
                 Value::Map({{"player1", Value::Map({{"global", visualise(player, 0)}, {"set", std::move(sets)}})}}));
  }
  return document;
}

// --- Paths

Value MatchDocuments::Streams(std::string_view p_id) const {
  const std::string name = p_id == "streamRally" ? "Rally" : "3D";
  return Value::Map({{"id", p_id},
                     {"kickoffDate", Timestamp::FromMilliseconds(_match.start).ToIso()},
                     {"offset", 0},
                     {"url", _setup.tracking + "/" + name + "/manifest.yaml"}});
}

std::optional<Value> MatchDocuments::Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const {
  if (p_key == "matchInfo") return Infos(p_time);
  if (p_key.starts_with("pointByPoint/sets/")) return Set(p_key.back() - '0', p_time);
  if (p_key == "heatmaps" && p_item.empty())
    return Value::Map(
        {{"column", Heatmap::Columns}, {"row", Heatmap::Rows}, {"width", Heatmap::Columns}, {"height", Heatmap::Rows}});
  const int player = PlayerIndex(p_item);
  if (player < 0 || p_time < _match.points.front().end) return std::nullopt;
  return p_key == "heatmaps" ? Heatmaps(player, p_time) : Statistics(player, p_time);
}

std::optional<Value> MatchDocuments::Document(std::string_view p_path, std::int64_t p_now) const {
  if (p_path.empty()) return StaticInfos(p_now);
  const std::size_t slash = p_path.rfind('/');
  const std::string_view parent = p_path.substr(0, slash == std::string_view::npos ? 0 : slash);
  const std::string_view id = p_path.substr(slash == std::string_view::npos ? 0 : slash + 1);

  // --- Keys with copies: "<key>/live", "<key>/live/items/<id>", "<key>/synchro/data/<time>[/items/<id>]"
  for (const std::string_view key :
       {"matchInfo", "playerStats", "heatmaps", "pointByPoint/sets/1", "pointByPoint/sets/2", "pointByPoint/sets/3",
        "pointByPoint/sets/4", "pointByPoint/sets/5"}) {
    if (!p_path.starts_with(key) || p_path.size() <= key.size() || p_path[key.size()] != '/') continue;
    std::string_view rest = p_path.substr(key.size() + 1);
    if (rest == "synchro") {
      Value::ValueList times;
      for (const std::int64_t time : Changes(p_now)) times.emplace_back(time);
      return Value::Map({{"timestamps", std::move(times)}});
    }
    std::int64_t time = p_now;
    constexpr std::string_view Copies = "synchro/data/";
    if (rest.starts_with(Copies)) {
      rest.remove_prefix(Copies.size());
      const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), time);
      if (error != std::errc() || time > p_now) return std::nullopt;
      rest.remove_prefix(static_cast<std::size_t>(end - rest.data()));
    } else if (rest.starts_with("live")) {
      rest.remove_prefix(4);
    } else {
      return std::nullopt;
    }
    constexpr std::string_view Items = "/items/";
    if (rest.empty()) return Timed(key, {}, time);
    return rest.starts_with(Items) ? Timed(key, rest.substr(Items.size()), time) : std::nullopt;
  }

  if (parent == "3DVisus") return Visualisation(id, p_now);
  if (p_path == "externalData/config") {
    const std::string start = Timestamp::FromMilliseconds(_match.start).ToIso();
    return Value::Map({{"dataKickoffDate", start},
                       {"synchroKickoffDate", start},
                       {"dataOffset", 0},
                       {"synchroOffset", 0},
                       {"trackingStreams", Value::Map({{"3D", "stream3D"}, {"Rally", "streamRally"}})}});
  }
  if (p_path == "externalData/config/demo/infos")
    return Value::Map(
        {{"startVideoTime", 0.0}, {"startTrackingDate", Timestamp::FromMilliseconds(_match.start).ToIso()}});
  if (p_path == "internalData/config" || p_path == "internalData/configTest")
    return Value::Map({{"disabledFeatures", Value::List()}});

  // Everything else is part of a collection.
  if (const auto items = Collection(parent, p_now))
    for (const Value& item : *items)
      if (item["_id"].AsText() == id) return item["content"];
  return std::nullopt;
}

std::optional<Value::ValueList> MatchDocuments::Collection(std::string_view p_path, std::int64_t p_now) const {
  Value::ValueList items;
  if (p_path == "players") {
    for (const auto& side : {_setup.players, _setup.partners})
      for (const std::string& id : side)
        if (!id.empty()) items.push_back(Item(id, Player(id)));
    return items;
  }
  if (p_path == "broadcasters") {
    for (const Broadcaster& broadcaster : Broadcasters) {
      const std::string country(broadcaster.country);
      const Value entry = Value::Map({{"name", broadcaster.name},
                                      {"color", broadcaster.color},
                                      {"logo", _setup.service + "/pictures/broadcasters/" + country + ".png"},
                                      {"url", _setup.service + "/broadcasters/" + country}});
      items.push_back(Item(country, Value::Map({{"broadcasters", Value::List({entry})}})));
    }
    return items;
  }
  if (p_path == "externalData/config/trackingStreams") {
    for (const char* id : {"default", "stream3D", "streamRally"}) items.push_back(Item(id, Streams(id)));
    return items;
  }
  if (p_path == "points") {
    for (const SamplePoint& point : _match.points) {
      if (point.end > p_now) break;
      const Value listed = ListedPoint(point);
      items.push_back(Item(listed["id"].AsText(), listed));
    }
    return items;
  }
  if (p_path == "shots") {
    for (std::size_t i = 0; i < _match.shots.size() && _match.points[_match.shots[i].point].end <= p_now; ++i) {
      const SampleShot& shot = _match.shots[i];
      items.push_back(
          Item(std::to_string(i), Value::Map({{"id", std::to_string(i)},
                                              {"timestamp", Timestamp::FromMilliseconds(shot.time)},
                                              {"playerId", _setup.players[shot.player]},
                                              {"serve", shot.serve},
                                              {"speed", shot.MilesPerHour()},
                                              {"result", Value::Map({{"id", static_cast<int>(shot.result)}})}})));
    }
    return items;
  }
  // "playerStats/live/items", "heatmaps/synchro/data/<time>/items"
  constexpr std::string_view Items = "/items";
  if (p_path.ends_with(Items) && (p_path.starts_with("playerStats/") || p_path.starts_with("heatmaps/"))) {
    for (const std::string& id : _setup.players)
      if (auto content = Document(std::string(p_path) + "/" + id, p_now))
        items.push_back(Item(id, std::move(*content)));
    return items;
  }
  return std::nullopt;
}

}  // namespace orlax::sample
