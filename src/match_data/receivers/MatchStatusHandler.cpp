/*
 * Translates a status word into flags by looking it up in a fixed table. The comparison is exact,
 * including upper and lower case, and a word outside the table is logged and forbids the match.
 */
#include "match_data/receivers/MatchStatusHandler.h"

#include <algorithm>
#include <string_view>

#include "engine/core/Log.h"

namespace orlax {

namespace {

struct Word {
  std::string_view status;
  MatchStatusResult result;
};
// Flags that an entry leaves out are false, so each entry is the whole meaning of its word. They
// must be named in the order in which MatchStatusResult declares them, as C++ demands of
// designated initializers.
constexpr Word s_words[] = {
    {"live-open-audio", {.IsLiveAvailable = true, .IsLiveVideoOn = true}},
    {"live-open-no-audio", {.IsTrackingOnly = true, .IsLiveAvailable = true}},
    {"live-open-stats", {.IsLiveAvailable = true}},
    {"live-upcoming", {.IsWaitingForLive = true}},
    {"replay-upcoming", {.IsWaitingForCatchup = true}},
    {"replay-only", {.IsWaitingForCatchup = true}},
    {"replay-open", {.IsReplayOpen = true}},
    {"replay-open-audio", {.IsCatchupAvailable = true, .IsCatchupVideoOn = true}},
    {"replay-open-no-audio", {.IsTrackingOnly = true, .IsCatchupAvailable = true}},
    {"replay-open-stats", {.IsReplayStats = true}},
    {"replay-open-video", {.IsReplayStatsVideo = true}},
    {"blocked", {.IsMatchBlocked = true}},
    {"not-covered", {.IsMatchForbidden = true}},
};

}  // namespace

MatchStatusResult DefaultMatchStatusHandler::HandleStatus(const std::string& p_status) const {
  const auto* word = std::ranges::find(s_words, p_status, &Word::status);
  if (word != std::end(s_words)) return word->result;
  Log::Warning("[Accessibility] Unknown match status: " + p_status);
  return {.IsMatchForbidden = true};
}

}  // namespace orlax
