/*
 * Reads the stream names of the match once and keeps them process-wide, so that lookups answer
 * without waiting. Before `Init` has finished, a lookup gives its default.
 */
#include "match_data/receivers/TrackingStreams.h"

#include <optional>

#include "engine/core/ProcessWide.h"
#include "engine/loop/Waits.h"
#include "match_data/Listening.h"

namespace orlax {

namespace {
using StreamsByName = std::map<std::string, std::string>;
ProcessWide<std::optional<StreamsByName>> s_streams;
}  // namespace

Task<> TrackingStreams::Init() {
  while (!IsInit()) {
    const auto match = co_await Read<DataDocument>("externalData");
    // An answer without an error ends the loop, even if there is no such document: an empty map
    // counts as known. After an error it asks again a second later.
    if (match.error.empty()) {
      *s_streams = match ? match->GetClassValueOrSetDefault<StreamsByName>("trackingStreams") : StreamsByName();
    } else {
      co_await RealSeconds(1);
    }
  }
}
bool TrackingStreams::IsInit() {
  return s_streams->has_value();
}
void TrackingStreams::Destroy() {
  s_streams->reset();
}

std::string TrackingStreams::GetTrackingStream(const std::string& p_name) {
  return GetTrackingStream(p_name, p_name);
}
std::string TrackingStreams::GetTrackingStream(const std::string& p_name, const std::string& p_default) {
  if (!IsInit()) return p_default;
  const auto found = (*s_streams)->find(p_name);
  return found == (*s_streams)->end() ? p_default : found->second;
}

}  // namespace orlax
