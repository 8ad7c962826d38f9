#pragma once

#include <cstdint>

#include "sample_match/SampleMatch.h"
#include "sample_match/SampleService.h"

/// Where in a tennis match the moments are at which it can be opened.
namespace orlax::sample {

/// How many milliseconds before a match its doors open at the moment `BeforeMatch`, in any sport. Who comes then has to
/// wait for it, and for its recording.
inline constexpr std::int64_t UntilMatch = 70'000;

/// The point that comes soon after the moment.
const SamplePoint& PointOf(const SampleMatch& p_match, SampleService::Moment p_moment);
/// Milliseconds from the match's start to the moment; below 0 before it.
std::int64_t LiveOffset(const SampleMatch& p_match, SampleService::Moment p_moment = SampleService::Moment::Play);

}  // namespace orlax::sample
