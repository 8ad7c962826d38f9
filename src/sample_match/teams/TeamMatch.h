#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "sample_match/SampleMatch.h"
#include "sample_match/teams/TeamBody.h"
#include "sample_match/teams/TeamMinutes.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

/// One minute of a match between teams, which comes again and again. It is taken from the middle of a finished match.
class TeamMatch final : public ITrackedMatch {
 public:
  explicit TeamMatch(TeamSport p_sport);
  ~TeamMatch() override;

  std::int64_t Start() const override { return SampleMatch::DefaultStart; }
  /// The stream goes on for a while, so that whoever starts the minute anew isn't left without players meanwhile.
  std::int64_t End() const override { return MinuteEnd() + 30'000; }
  std::int64_t MinuteEnd() const { return Start() + static_cast<std::int64_t>(TeamPlay::Length * 1000); }
  Vector2 FieldSize() const override { return _minute.play.field; }
  std::string EncodedFrame(std::int64_t p_time) const override;
  SampleFrame FrameAt(std::int64_t p_time) const override;

  const TeamSheet& Sheet() const { return _sheet; }
  const TeamMinute& Minute() const { return _minute; }
  /// By the index in the play.
  const TeamMember& Member(int p_player) const;
  /// What an event brings, and to which team; 0 when it doesn't change the score.
  int PointsOf(const TeamEvent& p_event) const;
  int SideOf(const TeamEvent& p_event) const;

 private:
  TeamMinute _minute;
  const TeamSheet& _sheet;
  std::vector<TeamBody> _bodies;
};

}  // namespace orlax::sample
