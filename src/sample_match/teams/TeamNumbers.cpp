/*
 * Makes up the charts, figures and further events that go with a team match. TeamVisualisation
 * chooses a chart by sport and name; all but the runs go through ByTime, which builds the same
 * entry twice, with a smaller and with the full share. Tables hold counts for a match, half or
 * quarter and are scaled by the minutes played. Runs and shots are drawn from generators built
 * with constants, so a draw added or dropped shifts the later ones. OtherEvents collects pauses
 * and shots, and TeamNumbers gives a team's passes. No state is kept between calls.
 */
#include "sample_match/teams/TeamNumbers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "sample_match/DocumentParts.h"
#include "sample_match/Random.h"

namespace orlax::sample {

namespace {

constexpr std::int64_t Minute = 60'000;

std::string Percent(float p_share) {
  return std::to_string(static_cast<int>(std::lround(p_share * 100)));
}

Value BothSides(Value p_home, Value p_away) {
  return Value::Map({{"home", std::move(p_home)}, {"away", std::move(p_away)}});
}

/// The same entry at half time and now; what was known before counts a little less than half.
template <class F>
Value ByTime(const TeamMatch& p_match, const F& p_entry) {
  // The keys are milliseconds as text, 40 minutes and one minute before the sample's minute, so
  // both entries are already there when it begins.
  return Value::Map({{std::to_string(p_match.Start() - 40 * Minute), p_entry(p_match, 0.45f)},
                     {std::to_string(p_match.Start() - Minute), p_entry(p_match, 1.0f)}});
}

int Part(int p_count, float p_share) {
  return static_cast<int>(std::lround(static_cast<float>(p_count) * p_share));
}

// --- Football: the lanes of the attacks, and the breaks through the last line

constexpr int s_lanes = 5;
using Lanes = std::array<int, s_lanes>;

Value LanesOf(const Lanes& p_counts, float p_share) {
  int all = 0;
  for (const int count : p_counts) all += count;
  Value::ValueList lanes;
  for (int i = 0; i < s_lanes; ++i) {
    const int count = p_counts[static_cast<std::size_t>(i)];
    // From the unscaled counts, so the percentage is the same at both times while the count
    // shrinks: 9 of 29 is 31 per cent, shown with a count of 9 or, at 0.45, of 4. Without any
    // attacks the divisor is 1 and each lane gets 0.
    const float part = static_cast<float>(count) / static_cast<float>(std::max(all, 1));
    lanes.push_back(Value::Map({{"ymin", i * 100 / s_lanes},
                                {"ymax", (i + 1) * 100 / s_lanes},
                                {"pct", Percent(part)},
                                {"count", std::to_string(Part(count, p_share))}}));
  }
  return lanes;
}

struct Period {
  int id;  // 0 for the whole match
  const char* name;
  Lanes home, away;
  std::array<int, 2> seconds;                // with the ball
  std::array<std::array<int, 3>, 2> breaks;  // around, over, through
};
/// As they would be at the end of each.
constexpr Period s_halves[] = {
    {1, "First half", {9, 4, 5, 3, 8}, {5, 6, 3, 2, 7}, {918, 706}, {{{6, 1, 4}, {2, 5, 1}}}},
    {2, "Second half", {9, 7, 8, 6, 17}, {8, 9, 6, 2, 7}, {930, 690}, {{{9, 7, 4}, {8, 5, 2}}}}};

/// The whole match, and each half that has begun, as far as it was played.
std::vector<Period> PeriodsOf(const TeamMatch& p_match) {
  std::vector<Period> periods{{0, "", {}, {}, {}, {}}};
  const int length = p_match.CourseOfMatch().length;
  for (const Period& whole : s_halves) {
    // Minutes of this half that are over. With 51 played, the first half gives 45 and counts in
    // full, the second 6, a share of 6 / 45. At half time the second has 0 and is left out.
    const int minutes = std::min(p_match.MinutesPlayed() - (whole.id - 1) * length, length);
    if (minutes <= 0) break;
    const float share = static_cast<float>(minutes) / static_cast<float>(length);
    Period period = whole;
    const auto count = [&](auto& p_counts, auto& p_sums) {
      // The scaled count is stored first and then added, so the whole match is the sum of the
      // rounded halves: 17 in the fifth lane shrink to 2 after 6 minutes, and 8 + 2 = 10.
      for (std::size_t i = 0; i < p_counts.size(); ++i) p_sums[i] += p_counts[i] = Part(p_counts[i], share);
    };
    count(period.home, periods[0].home);
    count(period.away, periods[0].away);
    count(period.seconds, periods[0].seconds);
    for (const std::size_t side : {0, 1}) count(period.breaks[side], periods[0].breaks[side]);
    // Only after the sums, since growing the vector may move entry 0.
    periods.push_back(period);
  }
  return periods;
}

template <class F>
Value ByPeriod(const TeamMatch& p_match, const F& p_model) {
  Value::ValueList models;
  for (const Period& period : PeriodsOf(p_match)) {
    Value model = p_model(period);
    if (period.id != 0) model.Set("period", Named(period.id, period.name));
    models.push_back(std::move(model));
  }
  return models;
}

Value AttackingZone(const TeamMatch& p_match, float p_share) {
  const std::vector<Period> periods = PeriodsOf(p_match);
  const auto model = [&](const Period& p_period) {
    return BothSides(LanesOf(p_period.home, p_share), LanesOf(p_period.away, p_share));
  };
  // The window is the latest half that has begun, or the whole match again if none has.
  return Value::Map(
      {{"label", "Last 10 minutes"}, {"global", model(periods.front())}, {"window", model(periods.back())}});
}

Value AttackingZonePeriods(const TeamMatch& p_match, float p_share) {
  return ByPeriod(p_match, [&](const Period& p_period) {
    Value model = BothSides(LanesOf(p_period.home, p_share), LanesOf(p_period.away, p_share));
    const int all = std::max(p_period.seconds[0] + p_period.seconds[1], 1);
    std::array<Value, 2> spent, entries;
    for (const std::size_t side : {0, 1}) {
      const int seconds = p_period.seconds[side];
      const float part = static_cast<float>(seconds) / static_cast<float>(all);
      spent[side] = Value::Map({{"duration", std::to_string(Part(seconds, p_share))}, {"pct", Percent(part)}});
      int total = 0;
      // Added up from the rounded lanes, to agree with the counts shown beside it: 1, 1, 1, 1 and
      // 2 at a share of 0.45 become 0, 0, 0, 0 and 1, a total of 1, where scaling the sum of 6
      // would give 3.
      for (const int count : side == 0 ? p_period.home : p_period.away) total += Part(count, p_share);
      entries[side] = std::to_string(total);
    }
    model.Set("stats", Value::Map({{"timeSpent", BothSides(spent[0], spent[1])},
                                   {"totalEntries", BothSides(entries[0], entries[1])}}));
    return model;
  });
}

Value LineBreakPeriods(const TeamMatch& p_match, float p_share) {
  const auto side = [&](const Period& p_period, std::size_t p_side) {
    Value ways = Value::Map();
    static constexpr const char* names[] = {"around", "over", "through"};
    for (std::size_t i = 0; i < std::size(names); ++i) {
      // Attempts are taken as twice the successes. Each is rounded by itself, so a single success
      // at 0.45 shows as 0 of 1.
      const int count = p_period.breaks[p_side][i];
      ways.Set(names[i], Value::Map({{"success", Value::Map({{"count", std::to_string(Part(count, p_share))},
                                                             {"total", std::to_string(Part(count * 2, p_share))}})}}));
    }
    return ways;
  };
  return ByPeriod(p_match, [&](const Period& p_period) { return BothSides(side(p_period, 0), side(p_period, 1)); });
}

// --- American football

Value Depths(const std::array<std::array<int, 2>, 4>& p_passes, float p_share) {
  static constexpr const char* names[] = {"passBehindLOS", "passShort", "passIntermediate", "passDeep"};
  Value depths = Value::Map();
  for (std::size_t i = 0; i < std::size(names); ++i) {
    // The percentage comes from the rounded numbers, unlike the lanes': 19 passes with 15 caught
    // at a share of 0.35 are 7 and 5, hence 71 per cent. A depth without passes gets 0 instead of
    // a division by zero.
    const int total = Part(p_passes[i][0], p_share), caught = std::min(Part(p_passes[i][1], p_share), total);
    const float part = total == 0 ? 0 : static_cast<float>(caught) / static_cast<float>(total);
    depths.Set(names[i],
               Value::Map({{"total", std::to_string(total)},
                           {"success", Value::Map({{"count", std::to_string(caught)}, {"pct", Percent(part)}})}}));
  }
  return depths;
}

constexpr const char* s_quarters[] = {"First quarter", "Second quarter", "Third quarter", "Fourth quarter"};

/// Counted as for a whole match, or quarter.
Value PassingDepth(const TeamMatch& p_match, float p_share) {
  const TeamMatch::Course& course = p_match.CourseOfMatch();
  const int quarter = p_match.PeriodAt(p_match.Start()), minutes = p_match.MinutesPlayed();
  const auto part = [&](int p_minutes, int p_of) {
    return p_share * static_cast<float>(p_minutes) / static_cast<float>(p_of);
  };
  const float played = part(minutes, course.length * course.periods);
  // Measured against the present quarter alone. With 21 minutes played and quarters of 15, the
  // match has a share of 21 / 60 = 0.35 and the second quarter one of 6 / 15 = 0.4.
  const float current = part(minutes - (quarter - 1) * course.length, course.length);
  const Value all = BothSides(Depths({{{6, 5}, {19, 15}, {13, 8}, {7, 3}}}, played),
                              Depths({{{5, 4}, {22, 15}, {10, 5}, {9, 4}}}, played));
  const Value last = BothSides(Depths({{{2, 1}, {6, 5}, {4, 3}, {2, 1}}}, current),
                               Depths({{{2, 2}, {6, 4}, {3, 2}, {3, 1}}}, current));
  return Value::Map({{"label", s_quarters[quarter - 1]}, {"global", all}, {"window", last}});
}

constexpr int s_runner = 6;  // the running back, in the order of the team

Value Leaders(const TeamMatch& p_match) {
  const auto leader = [&](std::size_t p_side) {
    // The id given here is the one that TeamVisualisation expects after leaders/rushing/ in a
    // name.
    return Value::Map({{"rushing", p_match.Sheet().clubs[p_side].members[s_runner].id}});
  };
  const Value both = BothSides(leader(0), leader(1));
  return Value::Map({{"label", "Rushing yards"}, {"global", both}, {"window", both}});
}

/// One in two minutes, and ten at most. In the second quarter one reaches the end zone, as the score says.
Value Rushes(const TeamMatch& p_match, int p_side) {
  const float way = p_side == 0 ? 1.0f : -1.0f, goalLine = p_match.FieldSize().x / 2 - 9.14f;
  Random random(23, static_cast<std::uint64_t>(p_side));
  Value::ValueList actions;
  constexpr int most = 10;
  const int count = std::min(p_match.MinutesPlayed() / 2, most);
  for (int run = 0; run < count; ++run) {
    // The ninth run, so it takes 18 minutes played to appear. In the second quarter it is counted
    // to that one: 1 + 8 * 2 / 10 = 2.
    const bool scores = run == 8;
    const float length = scores ? random.Between(14, 27) : random.Between(3, 21);
    // The scoring run ends 2 metres past the goal line and the others at least 8 short of it, so
    // that the outcome fits the path.
    const float start = scores ? goalLine + 2 - length : random.Between(-34, goalLine - 8 - length);
    const float lane = random.Between(-3, 3), aside = random.Between(-15, 15);
    const float swerve = random.Between(-2.5f, 2.5f);
    // Cut to a whole number. Even the shortest run of 3 metres has 18 steps, so the division below
    // never meets zero.
    const int steps = static_cast<int>(length / 0.16f);  // as far as he gets in a frame
    Value::ValueList tracking;
    for (int i = 0; i <= steps; ++i) {
      const float t = static_cast<float>(i) / static_cast<float>(steps);
      const float x = start + length * t;
      const float z = lane + aside * SmoothStep(0, 1, t * 1.2f) + swerve * std::sin(t * 9);
      // Both axes are turned for the second team, half a circle in all, so that it runs the other
      // way without being mirrored.
      tracking.push_back(Value::Map({{"offset", i}, {"x", way * x}, {"y", way * z}}));
    }
    actions.push_back(Value::Map({{"outcome", scores ? Named(2, "Touchdown") : Named(1, "Run")},
                                  {"quarter", std::to_string(1 + run * p_match.PeriodAt(p_match.Start()) / most)},
                                  {"tracking", std::move(tracking)}}));
  }
  return Value::Map({{"actions", std::move(actions)}});
}

// --- Events

Value Event(const TeamMatch& p_match, int p_side, const TeamMember& p_player, std::int64_t p_time, int p_type,
            Vector2 p_place) {
  // Both timestamps are the same, and the minute leaves pauses out. The place is passed on as it
  // comes: football gives shares from 0 to 1, basketball shares counted from the middle.
  return Value::Map({{"type", Named(p_type, "")},
                     {"minute", p_match.MinuteOfPlay(p_time)},
                     {"teamId", p_match.Sheet().clubs[static_cast<std::size_t>(p_side)].id},
                     {"playerId", p_player.id},
                     {"timestamp", Timestamp::FromMilliseconds(p_time)},
                     {"trackingTimestamp", Timestamp::FromMilliseconds(p_time)},
                     {"coordinates", Value::Map({{"x", p_place.x}, {"y", p_place.y}})}});
}

void Add(Value::ValueList& p_events, const std::string& p_id, Value p_event) {
  p_event.Set("id", p_id);
  p_events.push_back(Item(p_id, std::move(p_event)));
}

/// Fifteen shots of each team with every outcome; x runs from a team's own goal to the other one.
void AddFootballShots(const TeamMatch& p_match, Value::ValueList& p_events) {
  // Minutes below are real ones from the kick-off, pause included: the first team's twelfth shot
  // has 3 + 11 * 7 / 2 = 41, its thirteenth 61, past the pause from 45 to 60. The second team
  // shoots a minute after the first.
  constexpr int shot = 4, goal = 5;
  static constexpr int outcomes[] = {3, 1, 5, 2, 3, 1, 3, 5, 99, 1, 3, 2, 3, 1, 3};
  for (const int side : {0, 1}) {
    Random random(31, static_cast<std::uint64_t>(side));
    for (int i = 0; i < 15; ++i) {
      // The only goal, to match football's score of 1:0. Its minute is 3 + 4 * 7 / 2 = 17, less 20
      // seconds, so it falls in the first half.
      const bool isGoal = side == 0 ? i == 4 : false;
      const int outcome = outcomes[(i + side * 4) % 15];
      const float x = 1 - random.Between(0.07f, 0.27f), y = 0.5f + random.Spread() * 0.13f;
      // Half time lies between the first dozen and the others.
      const std::int64_t minute = (i < 12 ? 3 + i * 7 / 2 : 61 + i - 12) + side;
      const auto& members = p_match.Sheet().clubs[static_cast<std::size_t>(side)].members;
      const TeamMember& player = members[static_cast<std::size_t>(5 + random.Below(6))];
      Value event = Event(p_match, side, player, p_match.Kickoff() + minute * Minute - 20'000, isGoal ? goal : shot,
                          {x, std::clamp(y, 0.15f, 0.85f)});
      // A goal or outcome 3 lies within 0 to 1 both ways; any other goes past the side, at -0.18
      // or 1.2.
      const bool isIn = isGoal || outcome == 3;
      const float aside = isIn ? random.Between(0.08f, 0.92f) : random.Happens(0.5f) ? -0.18f : 1.2f;
      const float high = isIn ? random.Between(0.08f, 0.9f) : random.Between(0.2f, 1.35f);
      event.Set("shot", Value::Map({{"outcome", Named(isGoal ? 3 : outcome, "")},
                                    {"expectedGoal", "0." + std::to_string(4 + random.Below(40))},
                                    {"goalmouthPosition", Value::Map({{"x", aside}, {"y", high}})}}));
      Add(p_events, "shot-" + std::to_string(side) + "-" + std::to_string(i + 1), std::move(event));
    }
  }
}

/// Two in a minute; places are shares of the field from its middle, at the hoop where they were taken. They bring the
/// score before the minute, but for some free throws.
void AddBasketballShots(const TeamMatch& p_match, Value::ValueList& p_events) {
  constexpr int shot = 1, freeThrows = 4;
  // One less than the minutes that are over, so the last shots come before the sample. In the
  // usual minute, the 55th of play, that leaves 53 minutes and 106 shots; in the first two minutes
  // there are none.
  const int played = p_match.MinuteOfPlay(p_match.Start()) - 2, length = p_match.CourseOfMatch().period;
  constexpr float hoop = 12.43f, arc = 7.0f;  // metres from the middle, and from the hoop to the line of three points
  const Vector2 field = p_match.FieldSize();
  Random random(41);
  std::array<int, 2> points{};
  for (int i = 0; i < 2 * played; ++i) {
    const int side = i % 2;
    // Counted without pauses; StartOf puts them back below. For i = 100 it is 50 minutes, which is
    // the start of the third quarter and real minute 68.
    const std::int64_t since = i * Minute / 2;
    const int quarter = static_cast<int>(since / (length * Minute)) + 1;
    const bool isFar = random.Happens(0.38f), isSecondHalf = quarter > p_match.PeriodsToHalfTime();
    const float angle = random.Between(-82, 82) * DegreesToRadians;
    // Multiplying two shares gathers the near shots around the hoop; at 0.7 + 5.6 = 6.3 metres at
    // most, they stay inside the arc of 7.
    const float distance =
        isFar ? random.Between(arc + 0.2f, arc + 1.6f) : 0.7f + 5.6f * random.Share() * random.Share();
    Vector2 place{hoop - std::cos(angle) * distance, std::sin(angle) * distance};
    place.y = std::clamp(place.y, -field.y / 2 + 0.3f, field.y / 2 - 0.3f);
    // Teams change ends at half time.
    const bool isLeft = (side == 0) == !isSecondHalf;
    if (isLeft) place = -place;
    int& scored = points[static_cast<std::size_t>(side)];
    const int worth = isFar ? 3 : 2, left = p_match.CourseOfMatch().score[static_cast<std::size_t>(side)] - scored;
    // Drawn first, so that the score doesn't alter how many numbers are used up. A basket counts
    // only if 4 points of the score remain after it, so a team with 51 gets no more than 47 from
    // the field.
    const bool isMade = random.Happens(isFar ? 0.36f : 0.54f) && left - worth >= freeThrows;
    if (isMade) scored += worth;
    const auto& members = p_match.Sheet().clubs[static_cast<std::size_t>(side)].members;
    const TeamMember& player = members[static_cast<std::size_t>(random.Below(static_cast<int>(members.size())))];
    const std::int64_t time = p_match.StartOf(quarter) + since % (length * Minute);
    Value event = Event(p_match, side, player, time, shot, {place.x / field.x, place.y / field.y});
    event.Set("result", isMade ? Named(1, "Made") : Named(2, "Missed"));
    event.Set("onLeftHoop", isLeft);
    event.Set("fieldGoal", Value::Map({{"isThreePoint", isFar}}));
    Add(p_events, "shot-" + std::to_string(i + 1), std::move(event));
  }
}

}  // namespace

std::optional<Value> TeamVisualisation(const TeamMatch& p_match, std::string_view p_name) {
  if (p_match.Sheet().sport == TeamSport::Football) {
    if (p_name == "attackingZone") return ByTime(p_match, &AttackingZone);
    if (p_name == "attackingZonePeriod") return ByTime(p_match, &AttackingZonePeriods);
    if (p_name == "defensiveLineBreakPeriod") return ByTime(p_match, &LineBreakPeriods);
  } else if (p_match.Sheet().sport == TeamSport::AmericanFootball) {
    if (p_name == "passingDepth") return ByTime(p_match, &PassingDepth);
    if (p_name == "leaders") return ByTime(p_match, [](const TeamMatch& p_of, float) { return Leaders(p_of); });
    constexpr std::string_view rushing = "leaders/rushing/";
    for (const int side : {0, 1}) {
      const std::string& runner = p_match.Sheet().clubs[static_cast<std::size_t>(side)].members[s_runner].id;
      // The check of the beginning has to come first, as substr throws when the name is shorter
      // than the prefix. Runs are returned without entries by time.
      if (p_name.starts_with(rushing) && p_name.substr(rushing.size()) == runner) return Rushes(p_match, side);
    }
  }
  return std::nullopt;
}

Value::ValueList OtherEvents(const TeamMatch& p_match) {
  Value::ValueList events;
  for (int period = 1; period < p_match.CourseOfMatch().periods; ++period) {
    // Ice hockey, with fewer than four periods, gets a pause after the first and the second;
    // basketball only the one after its second quarter.
    if (!p_match.IsLongPause(period)) continue;
    // The clock of the break counts from this one.
    constexpr int halfTime = 10;
    const Timestamp pause = Timestamp::FromMilliseconds(p_match.EndOf(period));
    Add(events, "pause-" + std::to_string(period),
        Value::Map({{"type", Named(17, "")},
                    {"period", Named(halfTime, "")},
                    {"timestamp", pause},
                    {"trackingTimestamp", pause}}));
  }
  if (p_match.Sheet().sport == TeamSport::Football) AddFootballShots(p_match, events);
  if (p_match.Sheet().sport == TeamSport::Basketball) AddBasketballShots(p_match, events);
  return events;
}

Value TeamNumbers(const TeamMatch& p_match, int p_side) {
  // Made up to differ by sport, with 84 more for the first team.
  const int passes = 180 + 57 * static_cast<int>(p_match.Sheet().sport) + 84 * (1 - p_side);
  return Value::Map({{"teamId", p_match.Sheet().clubs[static_cast<std::size_t>(p_side)].id},
                     {"global", Value::Map({{"pass", Value::Map({{"total", passes}})}})}});
}

}  // namespace orlax::sample
