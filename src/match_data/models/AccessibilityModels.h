#pragma once

#include "engine/documents/Record.h"

namespace orlax {

/// When a match may be entered, as the remote configuration says. The switches count only for matches whose document
/// doesn't state its accessibility in one word.
struct AppAccessOptions {
  int nbMinutesBeforeClosingMatch = 0;  // after the end; never when negative
  int nbMinutesBeforeOpeningMatch = 0;  // before the kickoff
  bool overrideTooEarlyOK = false;
  bool overrideTooLateOK = false;
  bool overrideMatchBlockedOK = false;
  bool overrideMatchForbiddenOK = false;
  bool overrideLiveVideoOK = false;
  bool overrideCatchupVideoOK = false;
  bool overrideCatalogOK = false;
  bool overrideWaitingForLiveOK = false;
  bool overrideWaitingForCatchupOK = false;
  ORLAX_RECORD(AppAccessOptions, nbMinutesBeforeClosingMatch, nbMinutesBeforeOpeningMatch, overrideTooEarlyOK,
               overrideTooLateOK, overrideMatchBlockedOK, overrideMatchForbiddenOK, overrideLiveVideoOK,
               overrideCatchupVideoOK, overrideCatalogOK, overrideWaitingForLiveOK, overrideWaitingForCatchupOK)
};

}  // namespace orlax
