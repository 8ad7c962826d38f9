#pragma once

#include "sample_match/SampleMatch.h"

namespace orlax::sample {

/// A match as cameras see it that lose sight of things: a racket for a second, an arm for a moment, the umpire for
/// good. Some frames are empty, and some bear a time that is long past or yet to come.
class OddFrames final : public ITrackedMatch {
 public:
  /// The match must live on.
  explicit OddFrames(const SampleMatch& p_match) : _match(p_match) {}

  std::int64_t Start() const override { return _match.Start(); }
  std::int64_t End() const override { return _match.End(); }
  Vector2 FieldSize() const override { return _match.FieldSize(); }
  SampleFrame FrameAt(std::int64_t p_time) const override;
  std::string EncodedFrame(std::int64_t p_time) const override;

 private:
  const SampleMatch& _match;
};

}  // namespace orlax::sample
