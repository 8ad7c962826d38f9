#pragma once

#include <cstdint>
#include <string_view>

#include "engine/documents/Value.h"
#include "sample_match/ITrackedMatch.h"
#include "sample_match/SampleMatch.h"
#include "sample_match/teams/TeamSheet.h"

/// What another service tells of a match between teams.
namespace orlax::sample::OddTeams {

/// Changes a document below the match's own path: "players/2001".
void Retell(std::string_view p_path, Value& p_document);

/// Changes the index of a live match's events as it stands some milliseconds after all times in it: somebody has to
/// write down what happens, and may have to look at the pictures again. Then the event moves to where it belongs.
void Delay(Value& p_index, std::int64_t p_now);
/// So long after an event something may change in the index.
inline constexpr std::int64_t Delays[] = {3'000, 7'000, 14'000};

/// The frames of a match by cameras that know who is who and nothing else: no clock, nobody who has the ball, and not
/// how large the field is.
class Frames final : public ITrackedMatch {
 public:
  /// The match must live on.
  Frames(const ITrackedMatch& p_match, const TeamSheet& p_sheet) : _match(p_match), _sheet(p_sheet) {}

  std::int64_t Start() const override { return _match.Start(); }
  std::int64_t End() const override { return _match.End(); }
  Vector2 FieldSize() const override { return {}; }
  SampleFrame FrameAt(std::int64_t p_time) const override;
  std::string EncodedFrame(std::int64_t p_time) const override;

 private:
  const ITrackedMatch& _match;
  const TeamSheet& _sheet;
};

}  // namespace orlax::sample::OddTeams
