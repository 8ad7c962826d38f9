/*
 * Sets one repeating minute of team play into a whole match and answers what is seen, shown and
 * scored at a given time. The constructor takes the sport's course and play, cuts the play at the
 * whistle if a break is wanted, and keeps the events that fall while a period runs; the other
 * methods only read. The start is fixed, Kickoff is reckoned back from it, and periods, pauses and
 * clocks are counted from there. FrameAt asks the play for the ball and its holder, and the bodies
 * for the people.
 */
#include "sample_match/teams/TeamMatch.h"

#include <algorithm>
#include <cmath>

#include "sample_match/FrameEncoder.h"

namespace orlax::sample {

namespace {

using Moment = TeamMatch::Moment;

constexpr std::int64_t s_minute = 60'000;

bool IsBreak(Moment p_moment) {
  return p_moment == Moment::HalfTime || p_moment == Moment::ExtraTime || p_moment == Moment::Penalties ||
         p_moment == Moment::Suspension || p_moment == Moment::End;
}

/// The one that a sport has.
Moment MomentOf(TeamSport p_sport, Moment p_moment) {
  // A suspension is kept for football alone, and a moment that IsBreak doesn't know becomes Play,
  // so the rest of the class meets no others.
  return IsBreak(p_moment) && (p_moment != Moment::Suspension || p_sport == TeamSport::Football) ? p_moment
                                                                                                 : Moment::Play;
}

// Times are real minutes, but for clock and length, which are the arena's. For Play the minute has
// to lie within a period: in basketball the third quarter starts at 25 + 3 + 25 + 15 = 68, so 72
// is four minutes into it.
TeamMatch::Course CourseOf(TeamSport p_sport) {
  switch (p_sport) {
    case TeamSport::IceHockey:
      return {35, 18, 18, 3, 60, {2, 1}, 13 * 60 + 24, 20};
    case TeamSport::Basketball:
      return {25, 3, 15, 4, 72, {51, 48}, 7 * 60 + 41, 12};
    case TeamSport::AmericanFootball:
      return {40, 5, 15, 4, 55, {7, 10}, 9 * 60 + 5, 15};
    case TeamSport::Football:
      break;
  }
  return {45, 15, 15, 2, 66, {1, 0}, 0, 45};
}

TeamMinute WholeMinute(TeamSport p_sport) {
  switch (p_sport) {
    case TeamSport::IceHockey:
      return IceHockeyMinute();
    case TeamSport::Basketball:
      return BasketballMinute();
    case TeamSport::AmericanFootball:
      return AmericanFootballMinute();
    case TeamSport::Football:
      break;
  }
  return FootballMinute();
}

TeamMinute MinuteOf(TeamSport p_sport, Moment p_moment) {
  TeamMinute minute = WholeMinute(p_sport);
  TeamPlay& play = minute.play;
  if (IsBreak(p_moment)) {
    play.Stop(TeamMatch::Whistle);
    std::erase_if(minute.events, [](const TeamEvent& p_event) { return p_event.time >= TeamMatch::Whistle; });
  }
  // For extra time and penalties the players stay on the field. Finish comes last, when the stop
  // and the leaving are entered.
  const bool goIn = p_moment == Moment::HalfTime || p_moment == Moment::Suspension || p_moment == Moment::End;
  for (int i = 0; i < static_cast<int>(play.players.size()); ++i) {
    if (goIn) play.Leave(i, TeamMatch::Whistle + 6, TeamPlay::Length);
  }
  play.Finish();
  return minute;
}

std::string Clock(int p_seconds) {
  const std::string seconds = std::to_string(p_seconds % 60);
  return std::to_string(p_seconds / 60) + (seconds.size() < 2 ? ":0" : ":") + seconds;
}

}  // namespace

TeamMatch::TeamMatch(TeamSport p_sport, Moment p_moment, const TeamTimes& p_times)
    : _start(p_times.start),
      _moment(MomentOf(p_sport, p_moment)),
      _course(CourseOf(p_sport)),
      _minute(MinuteOf(p_sport, _moment)),
      _sheet(TeamSheetOf(p_sport)) {
  const bool isDrawn = _moment == Moment::ExtraTime || _moment == Moment::Penalties;
  // Both come after a draw, so football's 1:0 becomes 1:1.
  if (isDrawn) _course.score[1] = _course.score[0];
  if (p_times.minute) {
    // As much as in the usual minute's periods before is scored in each.
    const auto ended = [&] { return PeriodAt(_start) - (_start < EndOf(PeriodAt(_start)) ? 1 : 0); };
    // Taken before the minute is replaced, since ended() depends on it through Kickoff. Basketball
    // at minute 30 instead of 72 has one quarter behind it, not two, so 51:48 becomes 25:24. At
    // least 1, as it divides.
    const int usual = std::max(ended(), 1);
    _course.minute = *p_times.minute;
    for (int& points : _course.score) points = points * ended() / usual;
  }
  // A copy, because the loop below appends to the list it would otherwise be walking through.
  const std::vector<TeamEvent> events = _minute.events;
  for (int round = 1; round < p_times.rounds; ++round) {
    for (TeamEvent event : events) {
      event.time += round * TeamPlay::Length;
      if (event.withdrawn > 0) event.withdrawn += round * TeamPlay::Length;
      _minute.events.push_back(event);
    }
  }
  std::erase_if(_minute.events, [&](const TeamEvent& p_event) { return !IsPlayed(TimeOf(p_event)); });
  for (int i = 0; i < static_cast<int>(_minute.play.players.size()); ++i) {
    _minute.play.players[static_cast<std::size_t>(i)].body.id = Member(i).trackingId;
    _bodies.emplace_back(_minute.play, i);
  }
}

TeamMatch::~TeamMatch() = default;

// --- When it is played

std::int64_t TeamMatch::Kickoff() const {
  if (_moment == Moment::Play || _moment == Moment::Suspension) return Start() - _course.minute * s_minute;
  // A break ties the whistle to the end of a period, and the kick-off follows from that: at
  // football's half time it is 45 minutes before the whistle, at the end 60 + 45 = 105.
  const int played = _moment == Moment::HalfTime ? PeriodsToHalfTime() : _course.periods;
  return TimeOfWhistle() - (MinutesBefore(played) + _course.period) * s_minute;
}

int TeamMatch::MinutesBefore(int p_period) const {
  // One of the ordinary pauses is the long one, so only the difference is added, and once.
  const int longer = p_period > PeriodsToHalfTime() ? _course.halfTime - _course.pause : 0;
  return (p_period - 1) * (_course.period + _course.pause) + longer;
}

std::int64_t TeamMatch::MillisecondsInPeriod(std::int64_t p_time) const {
  return std::min(p_time - StartOf(PeriodAt(p_time)), _course.period * s_minute);
}

int TeamMatch::MinuteOfPlay(std::int64_t p_time) const {
  const auto minute = static_cast<int>(MillisecondsInPeriod(p_time) / s_minute);
  // Capped at the period's last minute, so the pause after football's first half still gives 45,
  // not 46.
  return (PeriodAt(p_time) - 1) * _course.period + std::min(minute, _course.period - 1) + 1;
}

int TeamMatch::PeriodAt(std::int64_t p_time) const {
  // Yields 1 before the kick-off too, which is why IsPlayed and WholeClockAt compare with Kickoff
  // themselves.
  int period = 1;
  while (period < _course.periods && p_time >= StartOf(period + 1)) ++period;
  return period;
}

int TeamMatch::MinutesPlayed() const {
  if (_moment != Moment::Play && _moment != Moment::Suspension) return PeriodAt(Start()) * _course.length;
  if (_course.clock == 0) return MinuteOfPlay(Start()) - 1;
  return PeriodAt(Start()) * _course.length - _course.clock / 60;
}

bool TeamMatch::IsPlayed(std::int64_t p_time) const {
  const bool isSuspended = _moment == Moment::Suspension && p_time >= TimeOfWhistle() && p_time < MinuteEnd();
  if (isSuspended) return false;
  return p_time >= Kickoff() && p_time < EndOf(PeriodAt(p_time));
}

bool TeamMatch::AreEndsChanged(int p_period) const {
  const int present = PeriodAt(_start), half = PeriodsToHalfTime();
  if (_sheet.sport == TeamSport::Basketball) return (p_period > half) != (present > half);
  // Compared with 0 and not with 1, because the difference may be negative, and -1 % 2 is -1.
  return (p_period - present) % 2 != 0;
}

std::string TeamMatch::ClockAt(double p_time) const {
  const double played = _minute.play.PlayedUntil(p_time);
  if (_course.clock > 0) {
    // In a break the clock runs out exactly at the whistle, whatever the course says. Rounding up
    // keeps 0:00 for when nothing is left.
    const double left = (IsBreak(_moment) ? _minute.play.PlayedUntil(Whistle) : _course.clock) - played;
    return Clock(static_cast<int>(std::ceil(std::max(left, 0.0))));
  }
  const double time = IsBreak(_moment) ? std::min(p_time, Whistle) : p_time;
  const std::int64_t now = Start() + static_cast<std::int64_t>(time) * 1000;
  return Clock((PeriodAt(now) - 1) * _course.period * 60 + static_cast<int>(MillisecondsInPeriod(now) / 1000));
}

std::string TeamMatch::WholeClockAt(std::int64_t p_time) const {
  if (p_time < Kickoff()) return {};
  const std::int64_t time = MillisecondsInPeriod(p_time);
  if (_course.clock == 0) return Clock((PeriodAt(p_time) - 1) * _course.period * 60 + static_cast<int>(time / 1000));
  // It stands still with the play, and as long in each minute.
  const TeamPlay& play = _minute.play;
  constexpr double almostAll = TeamPlay::Length - 0.001;
  const double played = static_cast<double>(time / s_minute) * play.PlayedUntil(almostAll) +
                        play.PlayedUntil(static_cast<double>(time % s_minute) * 0.001);
  // Basketball spreads 12 minutes of clock over 25 real ones; once 720 seconds are played, it
  // stays at 0:00.
  return Clock(static_cast<int>(std::ceil(std::max(_course.length * 60 - played, 0.0))));
}

// --- Who does what

const TeamMember& TeamMatch::Member(int p_player) const {
  // The first half of the players belongs to club 0: of 22, player 13 is member 2 of club 1.
  const std::size_t half = _minute.play.players.size() / 2, player = static_cast<std::size_t>(p_player);
  return _sheet.clubs[player / half].members[player % half];
}

int TeamMatch::PointsOf(const TeamEvent& p_event) const {
  if (_sheet.sport == TeamSport::Basketball) return p_event.points;
  constexpr int goal = 5, ownGoal = 13;
  return p_event.type == goal || p_event.type == ownGoal ? 1 : 0;
}

int TeamMatch::SideOf(const TeamEvent& p_event) const {
  constexpr int ownGoal = 13;
  // Has to come before the player is used as an index. The 0 is also the first team's number.
  if (p_event.player < 0) return 0;  // it is nobody's
  const int side = _minute.play.players[static_cast<std::size_t>(p_event.player)].side;
  return p_event.type == ownGoal ? 1 - side : side;
}

SampleFrame TeamMatch::FrameAt(std::int64_t p_time) const {
  const TeamPlay& play = _minute.play;
  const double time = static_cast<double>(p_time - Start()) * 0.001;
  SampleFrame frame;
  frame.time = p_time;
  frame.field = play.field;
  frame.hasBall = play.HasBall(time);
  frame.ball = play.BallAt(time);
  constexpr double step = 0.02;
  // Speed from the way in the next 0.02 seconds: 0.5 metres give 25 metres per second.
  frame.ballSpeed = Distance(play.BallAt(time + step), frame.ball) / static_cast<float>(step);
  if (_sheet.sport == TeamSport::AmericanFootball) frame.ballUnit = 0.005f;
  frame.ballAlive = play.IsAlive(time);
  frame.matchClock = ClockAt(TeamPlay::Within(time));
  if (_sheet.sport == TeamSport::Basketball) {
    constexpr double longest = 24;
    frame.shotClock = std::to_string(static_cast<int>(std::ceil(std::max(longest - play.PossessionAt(time), 0.0))));
  }
  if (const int holder = play.HolderAt(time); holder >= 0) {
    frame.ballHolder = Member(holder).trackingId;
    if (_sheet.sport == TeamSport::IceHockey) frame.playerHasPuck = Member(holder).id;
  }
  if (_sheet.sport == TeamSport::IceHockey) frame.iceTiltLineX = play.TiltAt(time);
  // Bodies stand in the order of the players, so one index serves both. The ball must be set by
  // now, as they are given it.
  for (std::size_t i = 0; i < _bodies.size(); ++i) {
    if (play.IsOnField(static_cast<int>(i), time)) frame.people.push_back(_bodies[i].At(time, frame.ball));
  }
  return frame;
}

std::string TeamMatch::EncodedFrame(std::int64_t p_time) const {
  return EncodeFrame(FrameAt(p_time), {});
}

}  // namespace orlax::sample
