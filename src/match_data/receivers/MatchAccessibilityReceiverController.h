#pragma once

#include "match_data/receivers/MatchAccessibilityReceiver.h"

namespace orlax {

/// Who may enter which match: a receiver for each.
///
///   namespace Access = MatchAccessibilityReceiverController;
///   Access::Build(match, options, {.StatusHandler = handler}, {*this, &Loader::OnReady});
///   const bool isBlocked = Access::GetAccessibility()->IsMatchBlocked();
namespace MatchAccessibilityReceiverController {

using AdditionalInfos = MatchAccessibilityReceiver::AdditionalInfos;

/// Starts anew, with this match.
void Build(const MatchConfig& p_match, const AppAccessOptions& p_options, const AdditionalInfos& p_infos,
           Callback<> p_ready);
/// One more match, which becomes the one that is meant when none is named. Calls back once what may be seen of it is
/// known, be it at once.
void Init(const MatchConfig& p_match, const AppAccessOptions& p_options, const AdditionalInfos& p_infos,
          Callback<> p_ready);
/// None, with a warning, for a match that nobody has asked for. Without a match, the latest one.
Ref<MatchAccessibilityReceiver> GetAccessibility(const MatchConfig* p_match = nullptr);
void Destroy();

}  // namespace MatchAccessibilityReceiverController

}  // namespace orlax
