#pragma once

#include "sample_match/ITrackedMatch.h"
#include "sample_match/SampleMatch.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

/// A match as other cameras see it. The table at the end of OddFrames.cpp tells what they see otherwise; a row there is
/// all that one more thing needs. They run from shortly before the match.
class OddFrames final : public ITrackedMatch {
 public:
  /// The match must live on. The kickoff is on its clock; there are no teams in tennis.
  OddFrames(const ITrackedMatch& p_match, std::int64_t p_kickoff, const TeamSheet* p_teams);

  std::int64_t Start() const override;
  std::int64_t End() const override { return _match.End(); }
  Vector2 FieldSize() const override { return {}; }
  SampleFrame FrameAt(std::int64_t p_time) const override;
  std::string EncodedFrame(std::int64_t p_time) const override;

 private:
  const ITrackedMatch& _match;
  const SampleMatch* _tennis;  // none in other sports
  std::int64_t _kickoff;
  const TeamSheet* _teams;
};

}  // namespace orlax::sample
