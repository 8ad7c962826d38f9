/*
 * Keeps one receiver per match, under the match's unique id, in a store shared by the whole
 * process. Build empties that store before it adds its match, whereas Init adds to what is there.
 * The store owns the receivers; callers get a Ref, to be tested before use because an unknown
 * match yields null.
 */
#include "match_data/receivers/MatchAccessibilityReceiverController.h"

#include <map>
#include <memory>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

struct Receivers {
  std::map<std::string, std::unique_ptr<MatchAccessibilityReceiver>> byMatch;
  std::string current;  // the match that is meant when none is named
};
ProcessWide<Receivers> s_receivers;

}  // namespace

void MatchAccessibilityReceiverController::Build(const MatchConfig& p_match, const AppAccessOptions& p_options,
                                                 const AdditionalInfos& p_infos, Callback<> p_ready) {
  Destroy();
  Init(p_match, p_options, p_infos, std::move(p_ready));
}

// A match that already has a receiver keeps it, so the options and infos of a later call have no
// effect; the callback runs at once or joins those waiting for the first document.
void MatchAccessibilityReceiverController::Init(const MatchConfig& p_match, const AppAccessOptions& p_options,
                                                const AdditionalInfos& p_infos, Callback<> p_ready) {
  auto& receiver = s_receivers->byMatch[p_match.UniqueId()];
  if (receiver && receiver->IsReady()) {
    p_ready();
  } else if (receiver) {
    receiver->EverythingReadyEvent.Add(std::move(p_ready));
  } else {
    // Set before Start, since p_ready may run inside it and ask for the accessibility without
    // naming a match.
    s_receivers->current = p_match.UniqueId();
    receiver = std::make_unique<MatchAccessibilityReceiver>(p_match, p_options, p_infos);
    receiver->EverythingReadyEvent.Add(std::move(p_ready));
    receiver->Start();
  }
}

Ref<MatchAccessibilityReceiver> MatchAccessibilityReceiverController::GetAccessibility(const MatchConfig* p_match) {
  const std::string id = p_match ? p_match->UniqueId() : s_receivers->current;
  const auto found = s_receivers->byMatch.find(id);
  if (found != s_receivers->byMatch.end()) return found->second.get();
  Log::Warning(id.empty() ? "ORLAX_LOGS - Accessibility - could not get empty match config since default match has not "
                            "been set yet"
                          : "ORLAX_LOGS - Accessibility - could not get match config since it was not init before");
  return nullptr;
}

void MatchAccessibilityReceiverController::Destroy() {
  // Moved out first, so the store is already empty while the receivers are being destroyed.
  const auto ended = std::exchange(*s_receivers, {});
}

}  // namespace orlax
