#include "sample_match/teams/TeamDocuments.h"

#include <algorithm>

#include "sample_match/DocumentParts.h"
#include "sample_match/teams/FootballStatistics.h"
#include "sample_match/teams/PlayerFigures.h"
#include "sample_match/teams/TeamEvents.h"
#include "sample_match/teams/TeamNumbers.h"

namespace orlax::sample {

namespace {

constexpr std::int64_t Minute = 60'000;
constexpr int BeforeExtraTime = 11, BeforePenalties = 13, FullTime = 14;

Value Images(const std::string& p_address, std::initializer_list<std::pair<int, const char*>> p_types) {
  static constexpr std::pair<int, const char*> sizes[] = {{3, "big"}, {2, "medium"}, {1, "small"}};
  Value::ValueList images;
  for (const auto& [type, name] : p_types) {
    Value::ValueList resources;
    for (const auto& [size, sizeName] : sizes) {
      const std::string url = p_address + "-" + name + "-" + sizeName + ".png";
      resources.push_back(Value::Map({{"size", Named(size, sizeName)}, {"url", url}}));
    }
    images.push_back(Value::Map({{"type", Named(type, name)}, {"resources", std::move(resources)}}));
  }
  return images;
}

}  // namespace

TeamDocuments::TeamDocuments(const TeamMatch& p_match, Setup p_setup) : _match(p_match), _setup(std::move(p_setup)) {
  constexpr int preGame = 16, halfTime = 10;
  const TeamMatch::Course& course = _match.CourseOfMatch();
  _states.push_back({_match.Kickoff() - 60 * Minute, preGame, {0, 0}});
  std::array<int, 2> score{0, 0};
  std::int64_t time = _match.Kickoff();
  for (int period = 1; period <= course.periods; ++period) {
    const std::int64_t end = time + course.period * Minute;
    const bool isPresent = _match.Start() >= time && _match.Start() < end;
    if (isPresent) score = course.score;
    _states.push_back({time, period, score});
    if (isPresent) {
      const auto change = [&](double p_time, const TeamEvent& p_event, int p_points) {
        score[static_cast<std::size_t>(_match.SideOf(p_event))] += p_points;
        _states.push_back({_match.Start() + static_cast<std::int64_t>(p_time * 1000), period, score});
      };
      for (const TeamEvent& event : _match.Minute().events) {
        const int points = _match.PointsOf(event);
        if (points == 0) continue;
        change(event.time, event, points);
        if (event.withdrawn > 0) change(event.withdrawn, event, -points);
      }
    }
    if (isPresent && _match.OpenedAt() == TeamMatch::Moment::Suspension) {
      _states.push_back(
          {_match.Start() + static_cast<std::int64_t>(TeamMatch::Whistle * 1000), period, score, "SUSPENDED"});
    }
    // Between two quarters nobody goes in.
    const bool isLongPause = course.periods < 4 || period == _match.PeriodsToHalfTime();
    if (period < course.periods && isLongPause) _states.push_back({end, halfTime, score});
    time = end + course.pause * Minute;
  }
  const std::int64_t end = time - course.pause * Minute;
  if (_match.OpenedAt() == TeamMatch::Moment::ExtraTime) _states.push_back({end, BeforeExtraTime, score});
  if (_match.OpenedAt() == TeamMatch::Moment::Penalties) _states.push_back({end, BeforePenalties, score});
  _states.push_back({_states.back().since == end ? end + 60 * Minute : end, FullTime, score});
}

const TeamDocuments::State& TeamDocuments::StateAt(std::int64_t p_time) const {
  const auto next = std::ranges::upper_bound(_states, p_time, {}, &State::since);
  return next == _states.begin() ? _states.front() : *(next - 1);
}

// --- The match and its people

Value TeamDocuments::Team(int p_side, const State& p_state) const {
  const Club& club = _match.Sheet().clubs[static_cast<std::size_t>(p_side)];
  Value::ValueList directions;
  const int present = StateAt(_match.Start()).period;
  for (int period = 1; period <= 5; ++period) {
    const bool isSame = (period - present) % 2 == 0;
    directions.push_back(
        Value::Map({{"leftToRight", isSame == (p_side == 0)}, {"period", Named(period, "")}, {"extraOvertime", 0}}));
  }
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
       {"images", Images(_setup.service + "/pictures/clubs/" + std::string(club.id), {{0, "logo"}, {1, "flag"}})},
       {"directionOfPlay", std::move(directions)}});
}

Value TeamDocuments::Infos(const State& p_state) const {
  // The side that a team attacks is told for its contestant, as in every sport.
  const auto contestant = [&](int p_side) {
    const Club& club = _match.Sheet().clubs[static_cast<std::size_t>(p_side)];
    return Value::Map({{"player1", Value::Map({{"id", club.id}, {"name", club.name}})}, {"leftToRight", p_side == 0}});
  };
  const bool isOver = p_state.period == FullTime;
  const int lead = p_state.score[0] - p_state.score[1];
  return Value::Map({{"id", _setup.id},
                     {"calendarId", "2025"},
                     {"competitionStage", Named(7, "Final")},
                     {"home", Team(0, p_state)},
                     {"away", Team(1, p_state)},
                     {"period", Named(p_state.period, "")},
                     {"exceptionalStatus", p_state.exceptionalStatus},
                     {"kickoff", Date(_match.Kickoff())},
                     {"start", Date(_match.Kickoff())},
                     {"winner", isOver && lead != 0 ? _match.Sheet().clubs[lead > 0 ? 0 : 1].id : ""},
                     {"contestantA", contestant(0)},
                     {"contestantB", contestant(1)}});
}

Value TeamDocuments::StaticInfos() const {
  Value infos = Infos(_states.back());
  infos.Set("end", Date(_states.back().since));
  infos.Set("accessibility", Value::Map({{"accessBlocked", false},
                                         {"accessForbidden", false},
                                         {"lineupsAvailable", true},
                                         {"trackingAvailable", true},
                                         {"videos", Value::List()},
                                         {"videosAvailable", Value::Map()},
                                         {"status", Value::Map({{"default", "replay-open-no-audio"}})}}));
  return infos;
}

Value TeamDocuments::Player(int p_side, const TeamMember& p_member) const {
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
       {"images", Images(_setup.service + "/pictures/members/" + p_member.id, {{1, "head"}, {0, "hero"}})}});
}

// --- Paths

std::optional<Value> TeamDocuments::Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const {
  if (p_key == "matchInfo" && p_item.empty()) return Infos(StateAt(p_time));
  const TeamSheet& sheet = _match.Sheet();
  if (p_key == "teamStats") {
    for (const int side : {0, 1}) {
      if (p_item == sheet.clubs[static_cast<std::size_t>(side)].id) return TeamNumbers(_match, side);
    }
  }
  if (sheet.sport == TeamSport::Football) {
    if (p_key == "heatmaps" && p_item.empty()) return FootballStatistics::HeatmapRoot();
    if (p_key == "heatmaps") return FootballStatistics::Heatmap(sheet, p_item);
    if (p_key == "playerStats") return FootballStatistics::PlayerStats(sheet, p_item, _match.MinutesPlayed());
  }
  return p_key == "playerStats" ? PlayerFigures(sheet, p_item, _match.MinutesPlayed()) : std::nullopt;
}

std::optional<Value> TeamDocuments::Document(std::string_view p_path, std::int64_t p_now) const {
  if (p_path.empty()) return StaticInfos();
  static constexpr std::string_view copied[] = {"matchInfo", "playerStats", "teamStats", "heatmaps"};
  if (const auto path = TimedPath::Read(p_path, copied)) {
    if (path->key.empty()) return std::nullopt;
    if (!path->isListOfTimes) return Timed(path->key, path->item, path->time.value_or(p_now));
    Value::ValueList times;
    for (const State& state : _states) times.emplace_back(state.since);
    return Value::Map({{"timestamps", std::move(times)}});
  }
  if (p_path == "externalData/config") {
    const std::string kickoff = Timestamp::FromMilliseconds(_match.Kickoff()).ToIso();
    return Value::Map({{"dataKickoffDate", kickoff},
                       {"synchroKickoffDate", kickoff},
                       {"dataOffset", 0},
                       {"synchroOffset", 0},
                       {"trackingStreams", Value::Map({{"3D", "stream3D"}, {"Rally", "streamRally"}})}});
  }
  if (p_path == "internalData/config" || p_path == "internalData/configTest") {
    return Value::Map({{"disabledFeatures", Value::List()}});
  }
  if (p_path == "timeline/events") return TeamEvents::Index(_match);
  constexpr std::string_view visualisations = "arVisus/";
  if (p_path.starts_with(visualisations)) return TeamVisualisation(_match, p_path.substr(visualisations.size()));
  // Everything else is part of a collection.
  const std::size_t slash = p_path.rfind('/');
  if (slash == std::string_view::npos) return std::nullopt;
  if (const auto items = Collection(p_path.substr(0, slash), p_now)) {
    for (const Value& item : *items) {
      if (item["_id"].AsText() == p_path.substr(slash + 1)) return item["content"];
    }
  }
  return std::nullopt;
}

std::optional<Value::ValueList> TeamDocuments::Collection(std::string_view p_path, std::int64_t p_now) const {
  Value::ValueList items;
  if (p_path == "players") {
    // Whoever gives tracked players the lineups' ids in their order finds the right ones: first all who play.
    for (const bool isWaiting : {false, true}) {
      for (const int side : {0, 1}) {
        for (const TeamMember& member : _match.Sheet().clubs[static_cast<std::size_t>(side)].members) {
          if (member.trackingId.empty() == isWaiting) items.push_back(Item(member.id, Player(side, member)));
        }
      }
    }
    return items;
  }
  if (p_path == "teamFormation" && _match.Sheet().sport == TeamSport::Football) {
    return FootballStatistics::Formations(_match.Sheet());
  }
  // "playerStats/live/items", "heatmaps/synchro/data/<time>/items"
  if (p_path.ends_with("/items") && (p_path.starts_with("playerStats/") || p_path.starts_with("heatmaps/"))) {
    for (const Club& club : _match.Sheet().clubs) {
      for (const TeamMember& member : club.members) {
        auto content = Document(std::string(p_path) + "/" + member.id, p_now);
        if (content) items.push_back(Item(member.id, std::move(*content)));
      }
    }
    return items;
  }
  if (p_path == "events") {
    items = OtherEvents(_match);
    for (Value& event : TeamEvents::Documents(_match)) items.push_back(std::move(event));
    return items;
  }
  if (p_path == "externalData/config/trackingStreams") {
    const std::string kickoff = Timestamp::FromMilliseconds(_match.Kickoff()).ToIso();
    for (const char* id : {"default", "stream3D", "streamRally"}) {
      const std::string stream = std::string_view(id) == "streamRally" ? "/Rally" : "/3D";
      items.push_back(Item(id, Value::Map({{"id", id},
                                           {"kickoffDate", kickoff},
                                           {"offset", 0},
                                           {"url", _setup.tracking + stream + "/manifest.yaml"}})));
    }
    return items;
  }
  return std::nullopt;
}

}  // namespace orlax::sample
