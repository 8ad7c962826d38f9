/*
 * Answers for a match's documents out of one list of states, which the constructor builds in order
 * of time. StateAt picks the state for a moment and so decides period, score and winner in the
 * infos; CopiesOf and NextChange read the same list for the times at which something is new.
 * Events and timeline entries go another way: they are held back until their own time has come and
 * are then told with the clocks' offset added.
 */
#include "sample_match/teams/TeamDocuments.h"

#include <algorithm>

#include "engine/core/Number.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/teams/FootballStatistics.h"
#include "sample_match/teams/PlayerFigures.h"
#include "sample_match/teams/TeamEvents.h"
#include "sample_match/teams/TeamNumbers.h"

namespace orlax::sample {

namespace {

constexpr std::int64_t Minute = 60'000;
// Periods in play count from 1. EndOfQuarter is only a base: the pause after quarter 1 gets 20 + 1
// = 21.
constexpr int BeforeExtraTime = 11, BeforePenalties = 13, FullTime = 14, EndOfQuarter = 20;

/// Only of those that clients don't know by their ids.
const char* PeriodName(int p_id) {
  // Ids 21 to 23 find their names at 0 to 2. A further pause of this kind needs a name here too.
  static constexpr const char* quarters[] = {"End of quarter 1", "End of quarter 2", "End of quarter 3"};
  return p_id > EndOfQuarter ? quarters[p_id - EndOfQuarter - 1] : "";
}

constexpr std::string_view s_copied[] = {"matchInfo", "playerStats", "teamStats", "heatmaps"};

}  // namespace

// Appends a state wherever period, score or exceptional status changes. The score stays 0:0 up to
// the period or pause in which the sample's minute starts, then jumps to the course's score, and
// the minute's events carry it on. StateAt searches by halves, so whatever is added must keep the
// order of time.
TeamDocuments::TeamDocuments(const TeamMatch& p_match, Setup p_setup)
    : CommonDocuments(s_copied), _match(p_match), _setup(std::move(p_setup)) {
  constexpr int preGame = 16, halfTime = 10;
  const TeamMatch::Course& course = _match.CourseOfMatch();
  _states.push_back({_match.Kickoff() - 60 * Minute, preGame, {0, 0}});
  std::array<int, 2> score{0, 0};
  for (int period = 1; period <= course.periods; ++period) {
    const std::int64_t time = _match.StartOf(period), end = _match.EndOf(period);
    const bool isPresent = _match.Start() >= time && _match.Start() < end;
    if (isPresent) score = course.score;
    _states.push_back({time, period, score});
    // Event times are seconds from the start of the minute: 12.5 becomes 12500 ms after it.
    const auto change = [&](double p_time, const TeamEvent& p_event, int p_points) {
      score[static_cast<std::size_t>(_match.SideOf(p_event))] += p_points;
      _states.push_back({_match.Start() + static_cast<std::int64_t>(p_time * 1000), period, score});
    };
    for (const TeamEvent& event : _match.Minute().events) {
      const int points = _match.PointsOf(event);
      // Each period goes through all the minute's events, so those of other periods must be left
      // out or they would count again.
      if (points == 0 || _match.TimeOf(event) < time || _match.TimeOf(event) >= end) continue;
      change(event.time, event, points);
      // One point at 20 s, withdrawn at 35 s, gives 1:0 and then 0:0 again. Zero stands for not
      // withdrawn.
      if (event.withdrawn > 0) change(event.withdrawn, event, -points);
    }
    if (isPresent && _match.OpenedAt() == TeamMatch::Moment::Suspension) {
      _states.push_back({_match.TimeOfWhistle(), period, score, "SUSPENDED"});
      _states.push_back({_match.MinuteEnd(), period, score});
    }
    if (period == course.periods) break;
    // A minute that starts in the pause has no present period, so the score is taken up here.
    // Otherwise the pause and all after it would still say 0:0.
    if (_match.Start() >= end && _match.Start() < _match.StartOf(period + 1)) score = course.score;
    _states.push_back({end, _match.IsLongPause(period) ? halfTime : EndOfQuarter + period, score});
  }
  const std::int64_t end = _match.FinalWhistle();
  if (_match.OpenedAt() == TeamMatch::Moment::ExtraTime) _states.push_back({end, BeforeExtraTime, score});
  if (_match.OpenedAt() == TeamMatch::Moment::Penalties) _states.push_back({end, BeforePenalties, score});
  // Of two states with the same time StateAt finds only the later one. Full time would hide the
  // wait for extra time or penalties, so it then comes an hour after the whistle.
  _states.push_back({_states.back().since == end ? end + 60 * Minute : end, FullTime, score});
}

const TeamDocuments::State& TeamDocuments::StateAt(std::int64_t p_time) const {
  // Steps back from the first state that begins later, so a state holds from its very millisecond
  // on. With states since 1000 and 5000, 4999 gives the first and 5000 the second; 500 gives the
  // first as well.
  const auto next = std::ranges::upper_bound(_states, p_time, {}, &State::since);
  return next == _states.begin() ? _states.front() : *(next - 1);
}

// --- The match and its people

Value TeamDocuments::Team(int p_side, const State& p_state) const {
  const Club& club = _match.Sheet().clubs[static_cast<std::size_t>(p_side)];
  Value::ValueList directions;
  for (int period = 1; period <= 5; ++period) {
    // The first club plays left to right while the ends are unchanged, the second once they are
    // changed, so the two are opposite in each period.
    directions.push_back(Value::Map({{"leftToRight", _match.AreEndsChanged(period) == (p_side == 1)},
                                     {"period", Named(period, "")},
                                     {"extraOvertime", 0}}));
  }
  const std::string pictures = _setup.service + "/pictures/clubs/" + std::string(club.id);
  return Value::Map(
      {{"id", club.id},
       {"name", club.name},
       {"officialName", club.name},
       {"shortName", club.shortName},
       {"code", club.code},
       {"city", club.city},
       {"color", club.color},
       {"colorSecondary", club.secondColor},
       {"formation", ""},
       {"score", p_state.score[static_cast<std::size_t>(p_side)]},
       {"images", Value::List({Picture(0, "logo", pictures + "-logo"), Picture(1, "flag", pictures + "-flag")})},
       {"directionOfPlay", std::move(directions)}});
}

Value TeamDocuments::Infos(const State& p_state) const {
  const bool isOver = p_state.period == FullTime;
  // At 1:3 the lead is -2 and picks the second club. The winner stays empty after a draw and until
  // full time.
  const int lead = p_state.score[0] - p_state.score[1];
  return Value::Map({{"id", _setup.id},
                     {"calendarId", "2025"},
                     {"competitionStage", Named(7, "Final")},
                     {"home", Team(0, p_state)},
                     {"away", Team(1, p_state)},
                     {"period", Named(p_state.period, PeriodName(p_state.period))},
                     {"exceptionalStatus", p_state.exceptionalStatus},
                     {"kickoff", Date(_match.Kickoff())},
                     {"winner", isOver && lead != 0 ? _match.Sheet().clubs[lead > 0 ? 0 : 1].id : ""}});
}

Value TeamDocuments::StaticInfos(std::int64_t p_now) const {
  Value infos = Infos(StateAt(p_now));
  infos.Set("accessibility", Accessibility(p_now >= End() ? "replay-open-no-audio" : "live-open-no-audio"));
  return infos;
}

Value TeamDocuments::Player(int p_side, const TeamMember& p_member) const {
  const std::string pictures = _setup.service + "/pictures/members/" + p_member.id;
  return Value::Map(
      {{"id", p_member.id},
       {"teamId", _match.Sheet().clubs[static_cast<std::size_t>(p_side)].id},
       {"firstName", p_member.firstName},
       {"lastName", p_member.lastName},
       {"fullName", p_member.firstName + " " + p_member.lastName},
       {"shirtName", p_member.lastName},
       {"shirtNumber", p_member.number},
       {"position", Named(p_member.position, "")},
       {"starter", !p_member.trackingId.empty()},
       {"gender", "male"},
       {"images", Value::List({Picture(1, "head", pictures + "-head"), Picture(0, "hero", pictures + "-hero")})}});
}

// --- Paths

std::optional<Value> TeamDocuments::Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const {
  // Only the infos depend on the time asked for; the statistics below are the same at each.
  if (p_key == "matchInfo" && p_item.empty()) return Infos(StateAt(p_time));
  const TeamSheet& sheet = _match.Sheet();
  if (p_key == "teamStats") {
    for (const int side : {0, 1}) {
      if (p_item == sheet.clubs[static_cast<std::size_t>(side)].id) return TeamNumbers(_match, side);
    }
  }
  if (sheet.sport == TeamSport::Football) {
    if (p_key == "heatmaps" && p_item.empty()) return FootballStatistics::HeatmapRoot();
    // Comes after the root, which is there even if nothing has been played.
    if (p_key == "heatmaps" && _match.MinutesPlayed() == 0) return std::nullopt;
    if (p_key == "heatmaps") return FootballStatistics::Heatmap(sheet, p_item);
    if (p_key == "playerStats") return FootballStatistics::PlayerStats(sheet, p_item, _match.MinutesPlayed());
  }
  return p_key == "playerStats" ? PlayerFigures(sheet, p_item, _match.MinutesPlayed()) : std::nullopt;
}

// The key makes no difference: there is a copy for each state up to and including p_until, even
// where the content stays the same.
std::optional<std::vector<std::int64_t>> TeamDocuments::CopiesOf(std::string_view, std::int64_t p_until) const {
  std::vector<std::int64_t> times;
  for (const State& state : _states) {
    if (state.since <= p_until) times.push_back(state.since);
  }
  return times;
}

std::vector<std::string> TeamDocuments::People() const {
  std::vector<std::string> people;
  for (const Club& club : _match.Sheet().clubs) {
    for (const TeamMember& member : club.members) people.push_back(member.id);
  }
  return people;
}

// Strictly after, so that whoever passes the last answer moves on. States and events are not in
// one common order, so the smallest time is sought among both.
std::optional<std::int64_t> TeamDocuments::NextChange(std::int64_t p_after) const {
  std::optional<std::int64_t> next;
  const auto consider = [&](std::int64_t p_time) {
    if (p_time > p_after && (!next || p_time < *next)) next = p_time;
  };
  for (const State& state : _states) consider(state.since);
  for (const TeamEvent& event : _match.Minute().events) consider(_match.TimeOf(event));
  return next;
}

// Times are compared before the offset is added: with an offset of 200, entry 1000 comes at 1000
// but is then named 1200. Each name must be a number.
Value TeamDocuments::Come(Value p_entries, std::int64_t p_now) const {
  const std::int64_t ahead = _setup.clocks.timestamped;
  Value::MemberList come;
  for (auto& [name, entry] : p_entries.ChangeMembers()) {
    const std::int64_t time = NumberFromText<std::int64_t>(name).value();
    if (time > p_now) continue;
    if (entry.IsList()) {
      for (Value& event : entry.ChangeItems()) {
        // Moves along with the timestamps of the events' own documents, or the two would disagree.
        if (event.Find("start")) event.Set("start", event["start"].AsInteger() + ahead);
      }
    }
    come.emplace_back(std::to_string(time + ahead), entry);
  }
  return come;
}

std::optional<Value> TeamDocuments::OtherDocument(std::string_view p_path, std::int64_t p_now) const {
  if (p_path == "timeline/events") return Come(TeamEvents::Index(_match), p_now);
  constexpr std::string_view visualisations = "arVisus/";
  if (!p_path.starts_with(visualisations)) return std::nullopt;
  auto visualisation = TeamVisualisation(_match, p_path.substr(visualisations.size()));
  // Runs are listed, and don't change.
  if (visualisation && !visualisation->Find("actions")) visualisation = Come(std::move(*visualisation), p_now);
  return visualisation;
}

std::optional<Value::ValueList> TeamDocuments::OtherCollection(std::string_view p_path, std::int64_t p_now) const {
  Value::ValueList items;
  if (p_path == "players") {
    // Whoever gives tracked players the lineups' ids in their order finds the right ones: first all who play.
    for (const bool isWaiting : {false, true}) {
      for (const int side : {0, 1}) {
        for (const TeamMember& member : _match.Sheet().clubs[static_cast<std::size_t>(side)].members) {
          // Each member fits just one of the two passes, so nobody is listed twice or left out.
          if (member.trackingId.empty() == isWaiting) items.push_back(Item(member.id, Player(side, member)));
        }
      }
    }
    return items;
  }
  if (p_path == "teamFormation" && _match.Sheet().sport == TeamSport::Football) {
    return FootballStatistics::Formations(_match.Sheet());
  }
  if (p_path == "events") {
    for (const Value::ValueList& events : {OtherEvents(_match), TeamEvents::Documents(_match)}) {
      for (const Value& event : events) {
        Value content = event["content"];
        const std::int64_t time = content["timestamp"].AsTime().ToMilliseconds();
        // Judged before the offset, as in Come, so that an event's document and its timeline entry
        // appear together.
        if (time > p_now) continue;
        const Timestamp told = Timestamp::FromMilliseconds(time + _setup.clocks.timestamped);
        for (const char* field : {"timestamp", "trackingTimestamp"}) content.Set(field, told);
        items.push_back(Item(event["_id"].AsText(), std::move(content)));
      }
    }
    return items;
  }
  // An unknown path gives nullopt, whereas "events" gives an empty list while none has come.
  return std::nullopt;
}

}  // namespace orlax::sample
