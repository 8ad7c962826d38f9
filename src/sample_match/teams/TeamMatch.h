#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sample_match/SampleMatch.h"
#include "sample_match/SampleService.h"
#include "sample_match/teams/TeamBody.h"
#include "sample_match/teams/TeamMinutes.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

/// When a match between teams is played.
struct TeamTimes {
  std::int64_t start = SampleMatch::DefaultStart;  // of the minute
  std::optional<int> minute = {};                  // from the kick-off to it; none for the usual one of the sport
  int rounds = 1;                                  // how often what happens in the minute happens in the match
};

/// One minute of a match between teams, which comes again and again. It is taken from the middle of a match, or from
/// where a break begins.
class TeamMatch final : public ITrackedMatch {
 public:
  using Moment = SampleService::Moment;

  /// In minutes.
  struct Course {
    int period;    // how long each lasts
    int pause;     // between two of them
    int halfTime;  // the longer one in the middle
    int periods;
    int minute;                // from the kick-off to the sample's minute, pauses included
    std::array<int, 2> score;  // before the period in which that comes, or in the pause
    int clock;                 // seconds that the arena's clock shows then; 0 where it counts up
    int length;                // minutes of that clock in a period
  };
  /// Seconds into the minute at which a break begins.
  static constexpr double Whistle = 8;

  explicit TeamMatch(TeamSport p_sport, Moment p_moment = Moment::Play, const TeamTimes& p_times = {});
  ~TeamMatch() override;

  std::int64_t Start() const override { return _start; }
  /// The stream goes on for a while, so that whoever starts the minute anew isn't left without players meanwhile.
  std::int64_t End() const override { return MinuteEnd() + 30'000; }
  std::int64_t TimeOfWhistle() const { return Start() + static_cast<std::int64_t>(Whistle * 1000); }
  std::int64_t MinuteEnd() const { return Start() + static_cast<std::int64_t>(TeamPlay::Length * 1000); }
  Vector2 FieldSize() const override { return _minute.play.field; }
  std::string EncodedFrame(std::int64_t p_time) const override;
  SampleFrame FrameAt(std::int64_t p_time) const override;

  /// Moments that only tennis has count as `Play`.
  Moment OpenedAt() const { return _moment; }
  const Course& CourseOfMatch() const { return _course; }
  std::int64_t Kickoff() const;
  /// How many periods come before half time: one of two or three, two of four.
  int PeriodsToHalfTime() const { return std::max(_course.periods / 2, 1); }
  /// The first is 1.
  std::int64_t StartOf(int p_period) const { return Kickoff() + MinutesBefore(p_period) * 60'000; }
  std::int64_t EndOf(int p_period) const { return StartOf(p_period) + _course.period * 60'000; }
  std::int64_t FinalWhistle() const { return EndOf(_course.periods); }
  /// Whether the teams go in after a period.
  bool IsLongPause(int p_after) const { return _course.periods < 4 || p_after == PeriodsToHalfTime(); }
  /// Whether a period is under way and nothing stops it.
  bool IsPlayed(std::int64_t p_time) const;
  /// Whether teams attack the other goals than in the minute. They change ends after each period, in basketball at half
  /// time.
  bool AreEndsChanged(int p_period) const;
  /// As football counts them: the first is 1, and pauses don't count.
  int MinuteOfPlay(std::int64_t p_time) const;
  /// The first is 1; between two it's still the former.
  int PeriodAt(std::int64_t p_time) const;
  /// What the arena's clock shows while the match goes on from end to end. Empty before it.
  std::string WholeClockAt(std::int64_t p_time) const;
  /// When the sample's minute begins, as the arena's clock counts them.
  int MinutesPlayed() const;

  const TeamSheet& Sheet() const { return _sheet; }
  const TeamMinute& Minute() const { return _minute; }
  /// By the index in the play.
  const TeamMember& Member(int p_player) const;
  std::int64_t TimeOf(const TeamEvent& p_event) const {
    return _start + static_cast<std::int64_t>(p_event.time * 1000);
  }
  /// What an event brings, and to which team; 0 when it doesn't change the score.
  int PointsOf(const TeamEvent& p_event) const;
  int SideOf(const TeamEvent& p_event) const;

 private:
  /// From the kick-off to the start of a period, with all pauses.
  int MinutesBefore(int p_period) const;
  /// From the start of the period at a time, and no more than it lasts.
  std::int64_t MillisecondsInPeriod(std::int64_t p_time) const;
  std::string ClockAt(double p_time) const;

  std::int64_t _start;
  Moment _moment;
  Course _course;
  TeamMinute _minute;
  const TeamSheet& _sheet;
  std::vector<TeamBody> _bodies;
};

}  // namespace orlax::sample
