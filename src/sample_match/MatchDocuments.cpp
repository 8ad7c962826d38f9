/*
 * Answers for the documents of one match at a given time by computing them from the match plan, so
 * nothing has to be updated as time passes. Timed serves the keys of which copies are kept, while
 * OtherDocument and OtherCollection serve further paths. Changes lists the moments at which the
 * match's state moves on; both the list of copies and NextChange rest on it. Whatever Infos or
 * StaticInfos switch on by the clock must therefore appear there too, or clients wouldn't hear of
 * it in time.
 */
#include "sample_match/MatchDocuments.h"

#include <algorithm>

#include "sample_match/DocumentParts.h"
#include "sample_match/MatchStatistics.h"
#include "sample_match/SamplePeople.h"

namespace orlax::sample {

namespace {

/// The breaks in which the players sit, with the number that the documents give them.
int BreakNumber(Break p_break) {
  // Breaks of other kinds give 0, which callers take as no break at all.
  return p_break == Break::Changeover ? 1 : p_break == Break::SetBreak ? 2 : 0;
}

// In milliseconds, like all times here. Changes and Infos both use it, so that the announced
// moment is the one at which the document differs.
constexpr std::int64_t BreakEnds = 6000;    // before the next point's start
constexpr std::int64_t Opens = 5 * 60'000;  // before the match's start

constexpr std::string_view s_copied[] = {"matchInfo",           "playerStats",         "heatmaps",
                                         "pointByPoint/sets/1", "pointByPoint/sets/2", "pointByPoint/sets/3",
                                         "pointByPoint/sets/4", "pointByPoint/sets/5"};

}  // namespace

MatchDocuments::MatchDocuments(const MatchPlan& p_match, Setup p_setup)
    : CommonDocuments(s_copied), _match(p_match), _setup(std::move(p_setup)) {}

// The times must come out ascending, because NextChange searches them by halves. That holds as
// long as points are in order and each break is longer than its delayed beginning and early end
// together.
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
    // A break after the last point is left out, as there is no next point to end it.
    if (BreakNumber(_match.plans[i].after) != 0 && i + 1 < _match.points.size()) {
      add(_match.points[i].end + BreakBegins);
      add(_match.points[i + 1].start - BreakEnds);
    }
  }
  return changes;
}

std::optional<std::int64_t> MatchDocuments::NextChange(std::int64_t p_after) const {
  const std::vector<std::int64_t> all = Changes(_match.end);
  // Finds the first time strictly after the given one, so passing the last answer back moves on,
  // even where two changes fall on the same moment.
  const auto next = std::upper_bound(all.begin(), all.end(), p_after);
  return next == all.end() ? std::nullopt : std::optional(*next);
}

// Looks at the first player of each side and not at partners, so statistics and heatmaps can't be
// had by a partner's id.
int MatchDocuments::PlayerIndex(std::string_view p_id) const {
  for (int side : {0, 1})
    if (_setup.players[side] == p_id) return side;
  return -1;
}

// In doubles the plan says for each side whether the partner acts in this point. Server and shots
// take their ids from here, so they agree with each other.
const std::string& MatchDocuments::PlayerOf(const SamplePoint& p_point, int p_side) const {
  return (_match.plans[p_point.index].arePartners[p_side] ? _setup.partners : _setup.players)[p_side];
}

// --- The match and its people

std::string MatchDocuments::LastName(const Person& p_person) const {
  const std::string name(p_person.lastName);
  if (!_setup.hasOddNames) return name;
  // The first side's player gets a character beyond the basic plane, everyone else angle brackets,
  // so that names test both encoding and escaping.
  return p_person.id == _setup.players[0] ? name + " \U0001F3BE" : "<" + name + ">";
}

Value MatchDocuments::PlayerName(const std::string& p_id) const {
  const Person* person = FindPerson(p_id);
  // An unknown id, such as the empty one of a missing partner, still gives a map with the same
  // keys.
  if (!person) return Value::Map({{"id", ""}, {"name", ""}, {"images", Value::List()}});
  return Value::Map({{"id", p_id},
                     {"name", std::string(person->firstName) + " " + LastName(*person)},
                     {"images", Player(p_id)["images"]}});
}

Value MatchDocuments::Player(const std::string& p_id) const {
  // The id must be a known one, since the result isn't tested for null. PlayerName looks the
  // person up beforehand, and the list of players skips empty ids.
  const Person& person = *FindPerson(p_id);
  const std::string pictures = _setup.service + "/pictures/", own = pictures + "players/" + p_id;
  // Whoever doesn't look at the types takes the first for the photo and the second for the flag.
  Value::ValueList images{Picture(1, "head", own + "-head"),
                          Picture(2, "flag", pictures + "flags/" + std::string(person.country)),
                          Picture(0, "hero", own + "-hero")};
  return Value::Map({{"id", p_id},
                     {"firstName", person.firstName},
                     {"lastName", LastName(person)},
                     {"fullName", std::string(person.firstName) + " " + LastName(person)},
                     {"shirtName", LastName(person)},
                     {"shirtNumber", 0},
                     {"birthDate", person.birthDate},
                     {"gender", person.isWoman ? "female" : "male"},
                     {"HasBeenTranslated", false},
                     {"skinColor", person.skinColor},
                     {"images", std::move(images)}});
}

// One side's view of the score. Games, tiebreaks and sets won are read at this side's index, and
// the other side's is 1 minus it.
Value MatchDocuments::Contestant(int p_side, const SampleScore& p_score, std::int64_t p_time) const {
  const Person* person = FindPerson(_setup.players[p_side]);
  Value::ValueList sets;
  // The score's set counts from 1, so it is also the number of sets begun. Before the match starts
  // the list stays empty, although the score may already name the first set.
  const int begun = p_time < _match.start ? 0 : p_score.set;
  for (int set = 0; set < begun; ++set) {
    const auto& games = p_score.games[set];
    // A set is over once a later one has begun or the match is won. With set 2 being played, set 1
    // passes as 1 < 2, while set 2 needs a winner of the match.
    const bool isOver = set + 1 < p_score.set || p_score.winner >= 0;
    // At 0:0 a tiebreak can't be told from none, so its text stays empty until the first point in
    // it.
    const bool hadTiebreak = p_score.tiebreaks[set][0] + p_score.tiebreaks[set][1] > 0;
    sets.push_back(Value::Map({{"id", std::to_string(set + 1)},
                               {"games", std::to_string(games[p_side])},
                               {"tiebreak", hadTiebreak ? std::to_string(p_score.tiebreaks[set][p_side]) : ""},
                               {"isWinner", isOver && games[p_side] > games[1 - p_side]}}));
  }
  // The sides' halves of the court come from the plan at this time, so they follow each change of
  // ends.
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

// The match as it stands at one moment: status, score, running break and server all derive from
// the first point that isn't over yet.
Value MatchDocuments::Infos(std::int64_t p_time) const {
  // During a point this is the point itself, between two points the coming one. A point that ends
  // exactly now already counts as over.
  const auto next = std::find_if(_match.points.begin(), _match.points.end(),
                                 [&](const SamplePoint& p_point) { return p_point.end > p_time; });
  const bool isOver = next == _match.points.end(), hasBegun = p_time >= _match.start;
  // Taking the score before that point means that a point's outcome shows from its end on, not
  // while it is played.
  const SampleScore& score = isOver ? _match.finalScore : next->before;

  int pause = 0;
  bool isSuspended = false;
  if (!isOver && next != _match.points.begin()) {
    // The step back is allowed because the first point was ruled out above.
    const SamplePoint& last = *(next - 1);
    // The same two limits that Changes lists. If the next point starts at 90000, the break is
    // shown up to, but not including, 84000.
    if (p_time >= last.end + BreakBegins && p_time < next->start - BreakEnds)
      pause = BreakNumber(_match.plans[last.index].after);
    // The special moment takes the place of an ordinary break before the chosen point. It needs a
    // changeover or set break there; otherwise it has no effect. A suspension alters the status
    // and keeps the break's number, while delay and medical timeout replace the number.
    if (pause != 0 && next->index == _setup.pausedBefore) {
      using Moment = SampleService::Moment;
      isSuspended = _setup.moment == Moment::Suspension;
      if (_setup.moment == Moment::Delay) pause = 3;
      if (_setup.moment == Moment::Medical) pause = 4;
    }
  }
  // Indexed by the pause number, so the order must agree with BreakNumber and with the 3 and 4 set
  // above.
  static constexpr const char* Pauses[] = {"none", "changeover", "endOfSet", "delay", "medicalTimeout"};

  // The first player's entry decides the category for the whole match. The id must be known, as
  // null isn't tested.
  const bool isWomens = FindPerson(_setup.players[0])->isWoman;
  Value infos = Value::Map(
      {{"id", _setup.id},
       {"competitionStage", Named(7, "Final")},
       {"category", isWomens ? Named(2, "Women") : Named(1, "Men")},
       {"type", _setup.partners[0].empty() ? Named(1, "Singles") : Named(2, "Doubles")},
       {"status", !hasBegun     ? Named(1, "Scheduled")
                  : isOver      ? Named(4, "Finished")
                  : isSuspended ? Named(6, "Suspended")
                                : Named(3, "In progress")},
       {"winner", score.winner >= 0 ? Sides[score.winner] : ""},
       {"contestantA", Contestant(0, score, p_time)},
       {"contestantB", Contestant(1, score, p_time)},
       {"start", Date(_match.start)},
       {"videoHighlights",
        Value::Map({{"thumbnailUrl", ""}, {"videoId", ""}, {"disabledIOS", false}, {"disabledAndroid", false}})}});
  // Before the start there is no "current" at all. After the end it stays, with an empty server
  // id, as there is no next point to ask.
  if (hasBegun) {
    infos.Set("current", Value::Map({{"set", std::to_string(score.set)},
                                     {"isTiebreak", score.isTiebreak},
                                     {"isMatchPoint", score.isMatchPoint},
                                     {"isSetPoint", score.isSetPoint},
                                     {"isBreakPoint", score.isBreakPoint},
                                     {"serverId", isOver ? "" : PlayerOf(*next, score.server)},
                                     {"timeoutType", Named(pause, Pauses[pause])}}));
  }
  // The end of the last point, which is also when the status turns to finished.
  if (isOver) infos.Set("end", Date(_match.points.back().end));
  return infos;
}

// Extends Infos by what a schedule needs, so score and status are the same in both for the same
// time.
Value MatchDocuments::StaticInfos(std::int64_t p_time) const {
  Value infos = Infos(p_time);
  const std::string day = Timestamp::FromMilliseconds(_match.start).ToIso();
  // Three stages: upcoming until five minutes before the start, then live, and a replay from the
  // end of the last point.
  const bool isOver = p_time >= _match.points.back().end, isOpen = p_time >= _match.start - Opens;
  const char* status = isOver ? "replay-open-no-audio" : isOpen ? "live-open-no-audio" : "live-upcoming";
  // Date and time are cut from the ISO text by position: ten characters for the day, then five for
  // hours and minutes after the separator.
  infos.Set("schedule",
            Value::Map({{"date", day.substr(0, 10)},
                        {"timeType", "Match_Start_At"},
                        {"time", day.substr(11, 5)},
                        {"session", Value::Map({{"id", "1"}, {"name", "Day"}, {"order", "1"}, {"time", "11:00"}})}}));
  infos.Set("site", Value::Map({{"id", 1}, {"name", "Centre Court"}, {"priority", 1}}));
  Value accessibility = Accessibility(status);
  accessibility.Set("hasKeyMoments", isOver);
  infos.Set("accessibility", std::move(accessibility));
  return infos;
}

// --- Paths

std::optional<Value> MatchDocuments::Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const {
  if (p_key == "matchInfo") return Infos(p_time);
  // The set's number is the key's last digit, which suffices as the keys go from 1 to 5.
  if (p_key.starts_with("pointByPoint/sets/")) return Set(p_key.back() - '0', p_time);
  // Without an item the heatmaps' own document is meant: it describes the grid and is the same at
  // any time.
  if (p_key == "heatmaps" && p_item.empty())
    return Value::Map(
        {{"column", Heatmap::Columns}, {"row", Heatmap::Rows}, {"width", Heatmap::Columns}, {"height", Heatmap::Rows}});
  const int player = PlayerIndex(p_item);
  // Players have no statistics or heatmaps until the first point is over. An empty or foreign id
  // ends here as well.
  if (player < 0 || p_time < _match.points.front().end) return std::nullopt;
  return p_key == "heatmaps" ? Heatmaps(player, p_time) : Statistics(player, p_time);
}

std::optional<std::vector<std::int64_t>> MatchDocuments::CopiesOf(std::string_view p_key, std::int64_t p_until) const {
  const bool isSet = p_key.starts_with("pointByPoint");
  // Copies are dated by the match's changes up to now, not by whether this key's content differed
  // at each of them.
  return isSet && !Timed(p_key, {}, p_until) ? std::nullopt : std::optional(Changes(p_until));  // it may not have begun
}

std::optional<Value> MatchDocuments::OtherDocument(std::string_view p_path, std::int64_t p_now) const {
  constexpr std::string_view visualisations = "3DVisus/";
  // The prefix is cut off, so Visualisation gets a path below its own folder.
  if (p_path.starts_with(visualisations)) return Visualisation(p_path.substr(visualisations.size()), p_now);
  if (p_path != "externalData/config/demo/infos") return std::nullopt;
  return Value::Map(
      {{"startVideoTime", 0.0}, {"startTrackingDate", Timestamp::FromMilliseconds(_match.start).ToIso()}});
}

// An empty list and none differ: "points" gives an empty list before the first point is over,
// whereas an unknown path gives none.
std::optional<Value::ValueList> MatchDocuments::OtherCollection(std::string_view p_path, std::int64_t p_now) const {
  Value::ValueList items;
  if (p_path == "players") {
    // Sides without a partner have an empty id there, which is passed over.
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
  if (p_path == "points") {
    for (const SamplePoint& point : _match.points) {
      // Stops at the first point still to finish, which relies on the points being in order of
      // time.
      if (point.end > p_now) break;
      const Value listed = ListedPoint(point);
      // The item takes its id from the document itself, so the two can't drift apart.
      items.push_back(Item(listed["id"].AsText(), listed));
    }
    return items;
  }
  if (p_path == "shots") {
    // A shot is listed once its whole point is over, so all shots of a point appear together.
    // Stopping at the first that doesn't qualify needs shots sorted by point.
    for (std::size_t i = 0; i < _match.shots.size() && _match.points[_match.shots[i].point].end <= p_now; ++i) {
      // The shot's index in the whole match serves as its id, so ids stay the same as the list
      // grows. The timestamp is shifted by the configured clock offset, but the test above uses
      // the unshifted end of the point.
      const SampleShot& shot = _match.shots[i];
      items.push_back(
          Item(std::to_string(i),
               Value::Map({{"id", std::to_string(i)},
                           {"timestamp", Timestamp::FromMilliseconds(shot.time + _setup.clocks.timestamped)},
                           {"playerId", PlayerOf(_match.points[shot.point], shot.player)},
                           {"serve", shot.serve},
                           {"speed", shot.MilesPerHour()},
                           {"result", Value::Map({{"id", static_cast<int>(shot.result)}})}})));
    }
    return items;
  }
  return std::nullopt;
}

}  // namespace orlax::sample
