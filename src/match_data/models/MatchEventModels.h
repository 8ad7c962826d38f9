/*
 * Holds the events of a two-team match as plain records: a common base that football and hockey
 * extend with a shot of their own, and a separate index entry for when an event starts. The choice
 * between the two clocks is made in the base, so both sports share it. The index entry derives
 * from nothing and is compared by content.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "match_data/models/CommonModels.h"

/// What happens in the matches of sports with teams.
namespace orlax::match {

struct Coordinates {
  float x = 0, y = 0;
  ORLAX_RECORD(Coordinates, x, y)
};

struct MatchEvent {
  std::string id;
  IdName type;
  int minute = 0;
  IdName period;
  std::string teamId, playerId;
  // The tracking's time counts from 1 millisecond upwards: with 0 there and 5000 in `timestamp`,
  // `GetTimestamp` gives 5000.
  Timestamp timestamp, trackingTimestamp;
  Coordinates coordinates;
  std::string playerIdAssist;
  ORLAX_RECORD(MatchEvent, id, type, minute, period, teamId, playerId, timestamp, trackingTimestamp, coordinates,
               playerIdAssist)

  virtual ~MatchEvent() = default;
  /// When the tracking shows it, if that is known.
  Timestamp GetTimestamp() const { return trackingTimestamp.ToMilliseconds() >= 1 ? trackingTimestamp : timestamp; }
};

struct Shot {
  std::string assistId;
  bool disallowedAfterReview = false;
  IdName bodyPart;
  std::string distance, expectedGoal;
  IdName outcome, source;
  Coordinates goalmouthPosition;
  ORLAX_RECORD(Shot, assistId, disallowedAfterReview, bodyPart, distance, expectedGoal, outcome, source,
               goalmouthPosition)
};

struct FootBallMatchEvent final : MatchEvent {
  Shot shot;
  ORLAX_RECORD_FROM(FootBallMatchEvent, MatchEvent, shot)
};

struct HockeyShot {
  float speed = 0;
  ORLAX_RECORD(HockeyShot, speed)
};

struct HockeyMatchEvent final : MatchEvent {
  std::string playerAssistAssist;
  Given<HockeyShot> shot;
  ORLAX_RECORD_FROM(HockeyMatchEvent, MatchEvent, playerAssistAssist, shot)
};

/// An entry of a match's index of events.
struct TimestampedMatchEvent {
  std::string id;
  std::int64_t start = 0;  // Unix milliseconds
  // Unset is a third state, which `Equals` tells apart from false.
  std::optional<bool> home;
  IdName period, type;
  std::string minute, timer;
  std::optional<bool> shotOnGoal;
  ORLAX_RECORD(TimestampedMatchEvent, id, start, home, period, type, minute, timer, shotOnGoal)

  /// Whether both say the same, be it of two ids.
  bool Equals(const TimestampedMatchEvent& p_other) const {
    // Period and type are compared by id alone, so another name makes no difference; `minute` is
    // compared as text, so "5" and "05" differ.
    return start == p_other.start && home == p_other.home && shotOnGoal == p_other.shotOnGoal &&
           type.id == p_other.type.id && minute == p_other.minute && timer == p_other.timer &&
           period.id == p_other.period.id;
  }
};

}  // namespace orlax::match
