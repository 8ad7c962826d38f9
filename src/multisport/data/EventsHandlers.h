#pragma once

#include "multisport/data/EventsFollowerController.h"

namespace orlax {

/// Brings the events of a match to the controller that follows them.
class IEFHandler : public Referable {
 public:
  /// An event that is new, or that takes the place of one with the same id.
  Callback<const MatchEventPtr&> NewMatchEventEvent;
  /// By id.
  Callback<const std::string&> RemoveMatchEvent;

  /// Begins; may tell of events within the call.
  virtual void Init(const EventsFollowerController::InitInfos& p_infos) = 0;
};

std::unique_ptr<IEFHandler> MakeEventsHandler(EFHandlerType p_type);

}  // namespace orlax
