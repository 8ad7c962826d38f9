#pragma once

#include "sample_match/SampleMatch.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// A match between teams as it is tracked from before the kick-off until after its end, on a clock of its own. All play
/// is that of the minute, toward the other goals once the teams have changed ends. In breaks nobody is there.
class WholeTeamMatch final : public ITrackedMatch {
 public:
  /// The match must live on. Its clock is ahead of that of the match by some milliseconds.
  WholeTeamMatch(const TeamMatch& p_match, std::int64_t p_ahead)
      : _match(p_match), _play(p_match.Sheet().sport), _ahead(p_ahead) {}

  std::int64_t Start() const override { return _match.Kickoff() - Around + _ahead; }
  std::int64_t End() const override { return _match.FinalWhistle() + Around + _ahead; }
  Vector2 FieldSize() const override { return _match.FieldSize(); }
  SampleFrame FrameAt(std::int64_t p_time) const override;
  std::string EncodedFrame(std::int64_t p_time) const override;

 private:
  static constexpr std::int64_t Around = 60 * 60'000;

  const TeamMatch& _match;
  TeamMatch _play;  // the same without a break in it
  std::int64_t _ahead;
};

}  // namespace orlax::sample
