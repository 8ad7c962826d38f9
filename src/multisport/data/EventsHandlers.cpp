/*
 * Brings events from three kinds of source to the same two callbacks, NewMatchEventEvent and
 * RemoveMatchEvent; MakeEventsHandler picks the source. The handler for filed events passes them
 * on from MatchEventsManager, and the single fetch reads the whole collection once. The one along
 * the index keeps an entry for each wanted event in _eventsById: Track and Forget follow the
 * index, ReadWhatIsNear asks for documents as the clock nears them, and ReadEvent reports what
 * they hold. It may report the same id again, which stands for a correction.
 */
#include "multisport/data/EventsHandlers.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <utility>

#include "engine/core/Hash.h"
#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "match_data/Listening.h"
#include "match_data/receivers/MatchEventsManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "multisport/data/EventRules.h"
#include "multisport/data/TimestampedDataRetriever.h"
#include "tracked_players/DatabaseSynchroManager.h"
#include "tracked_players/SynchroController.h"

namespace orlax {

using match::MatchEvent;
using match::TimestampedMatchEvent;

template <class T>
MatchEventPtr ReadMatchEvent(const DataDocument& p_document) {
  if (EventRules::WasTakenBack(p_document)) return {};
  auto event = p_document.ConvertTo<T>();
  if (!event || event->timestamp == Timestamp()) {
    Log::Warning("FilteredListenEFHandlerError : No timestamp or trackingTimestamp in matchEvent");
    return {};
  }
  event->id = p_document.Id;  // as the index names it
  return std::make_shared<const T>(std::move(*event));
}
// The header declares these as extern, so a new kind of event needs a line in both places.
template MatchEventPtr ReadMatchEvent<match::MatchEvent>(const DataDocument&);
template MatchEventPtr ReadMatchEvent<match::FootBallMatchEvent>(const DataDocument&);
template MatchEventPtr ReadMatchEvent<match::HockeyMatchEvent>(const DataDocument&);

namespace {

bool IsListed(const std::vector<int>& p_types, int p_type) {
  return p_types.empty() || std::ranges::find(p_types, p_type) != p_types.end();
}

// --- Those that a sport files

class MatchEventsManagerEFHandler final : public IEFHandler {
 public:
  void Init(const EventsFollowerController::InitInfos& p_infos) override {
    _eventTypes = p_infos.eventTypes;
    MatchEventsManager::RegisterToRemoveMatchEvent({*this, &MatchEventsManagerEFHandler::OnRemoved});
    MatchEventsManager::RegisterToNewMatchEvent({*this, &MatchEventsManagerEFHandler::OnNew}, true);
  }

 private:
  void OnNew(const MatchEvent& p_event) {
    if (!IsListed(_eventTypes, p_event.type.id)) return;
    // The callback takes a shared pointer, so the event is looked up by its id. An unknown id
    // would throw here: the manager must have filed the event before it tells of it.
    NewMatchEventEvent(MatchEventsManager::MatchEventsForPlayer().at(p_event.id));
  }
  // The type needs no check, as the follower ignores an id that it doesn't hold.
  void OnRemoved(const MatchEvent& p_event) { RemoveMatchEvent(p_event.id); }

  std::vector<int> _eventTypes;
};

// --- All at once

class SingleFetchEFHandler final : public IEFHandler {
 public:
  void Init(const EventsFollowerController::InitInfos& p_infos) override {
    Fetch(p_infos.eventTypes, p_infos.readEvent);
  }

 private:
  Task<> Fetch(std::vector<int> p_eventTypes, EventReader p_readEvent) {
    const auto events = co_await Read<DataCollection>("events");
    // Without a result no events come, and the read isn't tried again.
    if (!events) co_return;
    // The worker gets copies, so it touches neither this handler nor the coroutine's locals.
    const auto convert = [documents = events->Documents, p_eventTypes, p_readEvent] {
      std::vector<MatchEventPtr> read;
      for (const DataDocument& document : documents) {
        const auto type = document.TryGetValue<int>("type.id");
        // A document without a type is skipped even when the list is empty. The reader may give
        // null, which is left out below.
        if (type && IsListed(p_eventTypes, *type)) read.push_back(p_readEvent(document));
      }
      return read;
    };
    for (const MatchEventPtr& event : co_await OnWorker(convert)) {
      if (event) NewMatchEventEvent(event);
    }
  }
};

// --- Along the match's index of events

class TimestampedDataEFHandler final : public IEFHandler {
 public:
  ~TimestampedDataEFHandler() override {
    if (_index) {
      _index->UnregisterToNewData(_callbackId);
      _index->UnregisterToUpdateData(_callbackId);
      _index->UnregisterToRemoveData(_callbackId);
      _index->UnregisterToComingData(_callbackId);
    }
    Builder<Index>::Destroy(_callbackId);
  }

  void Init(const EventsFollowerController::InitInfos& p_infos) override {
    _infos = p_infos;
    const auto options = std::make_shared<TimestampedDataRetrieverOptions>();
    options->collectionId = "timeline";
    options->documentId = "events";
    options->synchroController = p_infos.synchroController;
    options->timestampController = p_infos.timestampController;
    if (!options->timestampController && p_infos.synchroController) {
      options->timestampController = p_infos.synchroController->MainTimestampController();
    }
    if (!options->timestampController) {
      throw ArgumentError(
          "TimestampedDataEFHandler.Init: TimestampedDataRetriever is null & timestampController is null");
    }
    options->isLive = !StaticMatchInfosController::IsMatchOver();
    _index = Builder<Index>::Build(_callbackId, options);
    _index->RegisterToUpdateData(_callbackId, {*this, &TimestampedDataEFHandler::OnUpdateData});
    _index->RegisterToRemoveData(_callbackId, {*this, &TimestampedDataEFHandler::OnRemoveData});
    _index->RegisterToNewData(_callbackId, {*this, &TimestampedDataEFHandler::OnNewData}, true);
    if (!_infos.getFollowingTimestamp) return;  // each is read as soon as the index's clock has come to it
    _index->RegisterToComingData(_callbackId, {*this, &TimestampedDataEFHandler::OnComingData},
                                 {*this, &TimestampedDataEFHandler::OnRemoveData});
    ReadWhatIsNear();
  }

 private:
  using Entries = EquatableList<TimestampedMatchEvent>;
  using Index = TimestampedDataRetriever<Entries>;

  /// An event of the index, and what has become of its document.
  struct TimestampEventData {
    TimestampedMatchEvent TimestampedEvent;
    // Stays true once set, so a later change of the entry is read again at once.
    bool IsAskedFor = false;
    bool IsFired = false;  // the controller knows of it
    Task<> Reading;
  };

  bool IsEventValid(const TimestampedMatchEvent& p_event) const {
    return _infos.eventFilter ? _infos.eventFilter(p_event) : IsListed(_infos.eventTypes, p_event.type.id);
  }

  void OnNewData(const Entries& p_entries) {
    for (const TimestampedMatchEvent& event : p_entries) Track(event);
  }
  void OnUpdateData(const Entries& p_old, const Entries& p_new) {
    // When a, b becomes b, c, a is forgotten, while b and c go through Track, which passes over b
    // if its entry is the same.
    for (const TimestampedMatchEvent& event : p_old) {
      if (std::ranges::find(p_new, event.id, &TimestampedMatchEvent::id) == p_new.end()) Forget(event.id);
    }
    OnNewData(p_new);
  }
  void OnRemoveData(const Entries& p_entries) {
    for (const TimestampedMatchEvent& event : p_entries) Forget(event.id);
  }
  /// An event shows before it happens. What becomes of one that is known already counts from its time.
  void OnComingData(const Entries& p_entries) {
    for (const TimestampedMatchEvent& event : p_entries) {
      if (!_eventsById.contains(event.id)) Track(event);
    }
  }

  void Track(const TimestampedMatchEvent& p_event) {
    // A correction can take an event out of the filter; it is then withdrawn if it had been
    // delivered.
    if (!IsEventValid(p_event)) return Forget(p_event.id);
    TimestampEventData& data = _eventsById[p_event.id];
    const bool isChanged = std::exchange(data.TimestampedEvent, p_event) != p_event;
    // With a clock, an entry not yet asked for is just stored, and ReadWhatIsNear finds it by its
    // new start. Without one nothing else would ask, so it is read here.
    if (isChanged && (data.IsAskedFor || !_infos.getFollowingTimestamp)) Ask(data);
  }
  void Forget(const std::string& p_id) {
    // The extracted entry has left the map but lives on here, so its reading can be cancelled and
    // IsFired looked at before it goes.
    const auto forgotten = _eventsById.extract(p_id);
    if (!forgotten) return;
    forgotten.mapped().Reading.Cancel();
    if (forgotten.mapped().IsFired) RemoveMatchEvent(p_id);
  }

  Task<> ReadWhatIsNear() {
    constexpr std::int64_t near = 30'000;
    while (true) {
      co_await NextFrame();
      // The index has its own time, so the offset is taken off the match time: 500,000 with an
      // offset of 20,000 gives 480,000, and an entry at 505,000 is 25,000 away and gets read. Keep
      // offsetBefore under 30,000, or a window begins before its event is asked for.
      const std::int64_t now = _infos.getFollowingTimestamp() - TimestampedDataToMatchTime(_infos.synchroController);
      for (auto& [id, data] : _eventsById) {
        if (!data.IsAskedFor && std::abs(data.TimestampedEvent.start - now) <= near) Ask(data);
      }
    }
  }
  void Ask(TimestampEventData& p_data) {
    p_data.IsAskedFor = true;
    // Otherwise an older document could arrive after the newer one and win.
    p_data.Reading.Cancel();
    p_data.Reading = ReadEvent(p_data.TimestampedEvent.id);
  }
  // The id is taken by value because the coroutine outlives the call. Its loop ends with an answer
  // free of errors, or by a Cancel from Forget or a new Ask.
  Task<> ReadEvent(std::string p_id) {
    constexpr float untilNextTry = 2;  // seconds
    const ReadOptions document{.documentId = p_id};
    auto received = co_await Read<DataDocument>("events", document);
    while (!received.error.empty()) {  // or a goal would be lost for good
      co_await Seconds(untilNextTry);
      received = co_await Read<DataDocument>("events", document);
    }
    const MatchEventPtr event = received ? _infos.readEvent(*received) : nullptr;
    // Without one that is all until the index changes.
    const bool wasFired = std::exchange(_eventsById.at(p_id).IsFired, event != nullptr);
    // A goal taken back after its delivery gives no event while wasFired is true, so it is
    // withdrawn; one that was not reported before needs nothing.
    if (event) {
      NewMatchEventEvent(event);
    } else if (wasFired) {
      RemoveMatchEvent(p_id);
    }
  }

  EventsFollowerController::InitInfos _infos;
  std::string _callbackId = "TimestampedDataEFHandler" + NewGuid();
  Ref<Index> _index;
  std::map<std::string, TimestampEventData> _eventsById;
};

}  // namespace

std::unique_ptr<IEFHandler> MakeEventsHandler(EFHandlerType p_type) {
  switch (p_type) {
    case EFHandlerType::MatchEventsManager:
      return std::make_unique<MatchEventsManagerEFHandler>();
    case EFHandlerType::TimestampedDataRetriever:
      return std::make_unique<TimestampedDataEFHandler>();
    case EFHandlerType::OneGetEFHandler:
      return std::make_unique<SingleFetchEFHandler>();
  }
  // Reached just by a value outside the enum, such as a number cast to it.
  throw ArgumentError("EventsFollowerController: No handler found");
}

}  // namespace orlax
