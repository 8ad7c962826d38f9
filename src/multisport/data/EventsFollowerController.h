#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/loop/Task.h"
#include "foundation/Observable.h"
#include "match_data/models/MatchEventModels.h"

// Tells an overlay when to show which event of the match:
//
//   EventsFollowerController::InitInfos infos;
//   infos.matchEventRecepetionMethod = EFHandlerType::TimestampedDataRetriever;
//   infos.readEvent = &ReadMatchEvent<match::HockeyMatchEvent>;
//   infos.eventTypes = {GOAL};
//   infos.synchroController = synchro;
//   infos.getFollowingTimestamp = [this] { return SynchroTimestamp(); };
//   infos.offsetBefore = 5000;
//   infos.offsetAfter = 10000;
//   infos.matchEventShow = {*this, &HockeyOverlay::OnGoalShown};
//   infos.matchEventHide = {*this, &HockeyOverlay::OnGoalHidden};
//   _goals.Init(infos);
//
// An event shows within a window around its time; of several, the nearest one. Whatever was shown is hidden again: by
// the clock, by a seek, or because the event was withdrawn. Only `Disable` and `OnDestroy` just forget it.

namespace orlax {

class DataDocument;
class IEFHandler;
class SynchroController;
class TimestampController;

using MatchEventPtr = std::shared_ptr<const match::MatchEvent>;

/// As the kind of event that a sport has. None for a goal that was taken back and, with a warning, when the document
/// doesn't tell its time.
template <class T = match::MatchEvent>
MatchEventPtr ReadMatchEvent(const DataDocument& p_document);
extern template MatchEventPtr ReadMatchEvent<match::MatchEvent>(const DataDocument&);
extern template MatchEventPtr ReadMatchEvent<match::FootBallMatchEvent>(const DataDocument&);
extern template MatchEventPtr ReadMatchEvent<match::HockeyMatchEvent>(const DataDocument&);
using EventReader = MatchEventPtr (*)(const DataDocument& p_document);

/// Where events come from.
enum class EFHandlerType : std::uint8_t {
  MatchEventsManager = 0,        // from those that a sport files there
  TimestampedDataRetriever = 1,  // from the match's index of events; each is read when its time is near
  OneGetEFHandler = 2            // all at once, as they are now
};

class EventsFollowerController final : public Referable {
 public:
  struct InitInfos {
    EFHandlerType matchEventRecepetionMethod = EFHandlerType::MatchEventsManager;
    EventReader readEvent = &ReadMatchEvent<>;
    std::vector<int> eventTypes;  // ids; empty for all
    /// Chooses entries of the index in place of `eventTypes`.
    std::function<bool(const match::TimestampedMatchEvent&)> eventFilter;
    Ref<SynchroController> synchroController;
    /// Which clock brings the index; the synchronisation's own when none is set.
    Ref<TimestampController> timestampController;
    std::function<std::int64_t()> getFollowingTimestamp;  // the owner's match time; without it nothing is shown
    int updateRate = 2;                                   // looks each so many frames
    std::int64_t offsetBefore = 0, offsetAfter = 0;       // milliseconds that an event shows before and after its time
    Callback<const match::MatchEvent&> matchEventShow;    // its window begins
    Callback<const match::MatchEvent&> onMatchEvent;      // it happens
    Callback<> matchEventHide;                            // its window is over...
    Callback<const match::MatchEvent&> matchEventHided;   // ...and which one it was
  };

  EventsFollowerController();
  ~EventsFollowerController() override;

  void Init(InitInfos p_infos);
  void OnDestroy();

  void Enable() { _isEnabled = true; }
  /// Forgets the event that shows, without hiding it.
  void Disable();

  /// How far the clock is in the window of the event that shows, from 0 to 1.
  Observable<float> CurrentPlayProgression;

 private:
  Task<> Follow();
  void UpdateTimestamp(std::int64_t p_timestamp);
  MatchEventPtr FindNearest(std::int64_t p_timestamp) const;
  std::int64_t TimeOf(const match::MatchEvent& p_event) const;
  void HideCurrentEvent();

  void OnMatchEvent(const MatchEventPtr& p_event);
  void OnRemoveMatchEvent(const std::string& p_id);
  void UpdateAvailableEvents();

  InitInfos _infos;
  std::unique_ptr<IEFHandler> _handler;
  Task<> _following;
  std::vector<MatchEventPtr> _knownMatchEvents;      // by time
  std::vector<MatchEventPtr> _availableMatchEvents;  // without shots that led to more
  MatchEventPtr _currentEvent;
  bool _hasEventHappened = false;
  bool _isEnabled = false;
};

}  // namespace orlax
