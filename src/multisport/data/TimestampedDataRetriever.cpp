/*
 * Keeps the entries of one document in a map by match time and raises events as a clock of its own
 * passes them or comes within 30 seconds of them. Two paths feed the listeners: `MoveTo` compares
 * the last time with the new one each frame, and `Merge` compares a received document with the
 * map. Both rely on `_currentTimestamp` to tell passed entries from coming ones. Requests read the
 * document on demand, merge it the same way and then answer from the map.
 */
#include "multisport/data/TimestampedDataRetriever.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/loop/Clock.h"
#include "tracked_players/DatabaseSynchroManager.h"
#include "tracked_players/SynchroController.h"

namespace orlax {

bool TimestampedDataRetrieverOptions::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const TimestampedDataRetrieverOptions*>(p_other);
  // A null or another kind of options fails the cast and counts as different.
  return other && other->collectionId == collectionId && other->documentId == documentId &&
         other->databaseId == databaseId && other->timestampController == timestampController &&
         other->synchroController == synchroController && other->isLive == isLive;
}

std::int64_t TimestampedDataToMatchTime(const Ref<SynchroController>& p_synchroController) {
  if (!p_synchroController || !p_synchroController->Database()) return 0;
  // The match time of the document's zero is the offset, which `ReadEntries` adds to each entry's
  // time.
  return p_synchroController->Database()->FromTimestampedDataTimestampToMatchTimestamp(0);
}

void TimestampedDocument::WarnOfSecond(const char* p_what, const std::string& p_id) {
  Log::Warning("Callback " + std::string(p_what) + " with id " + p_id + " is already set. Unregister first !");
}

void TimestampedDocument::Init(const Options* p_options) {
  _options = OptionsAs<TimestampedDataRetrieverOptions>(p_options);
  // Without both controllers nothing is listened to and no clock runs; entries then arrive only
  // through `Ask` with a new request.
  if (!_options.timestampController || !_options.synchroController) return;
  _options.timestampController->RegisterToTimestampChanged({*this, &TimestampedDocument::SetTimestamp}, true);
  const ReadOptions document{.documentId = _options.documentId, .dataApiId = _options.databaseId};
  _listening = Listen<DataDocument>(_options.collectionId, {*this, &TimestampedDocument::OnDocumentReceived}, document);
  FollowClock();
}

// --- Its own clock, which smaller corrections of the match's clock don't move

void TimestampedDocument::SetTimestamp(std::int64_t p_timestamp, float p_speed) {
  constexpr std::int64_t MIN_TIMESTAMP_BEFORE_FORCE_UPDATE = 1000;
  // With the own clock at 60000 and an unchanged speed, a report of 60400 is ignored, while 61000
  // restarts the clock from there. A change of speed is taken over however small the difference,
  // since `OwnTime` extrapolates with it.
  if (p_speed == _speed && std::abs(p_timestamp - OwnTime()) < MIN_TIMESTAMP_BEFORE_FORCE_UPDATE) return;
  _startTimestamp = p_timestamp;
  _startRealTime = Time::RealSinceStart();
  _speed = p_speed;
}

std::int64_t TimestampedDocument::OwnTime() const {
  const double elapsed = (Time::RealSinceStart() - _startRealTime) * 1000;
  return _startTimestamp + static_cast<std::int64_t>(elapsed * static_cast<double>(_speed));
}

Task<> TimestampedDocument::FollowClock() {
  while (true) {
    MoveTo(OwnTime());
    co_await EndOfFrame();
  }
}

void TimestampedDocument::MoveTo(std::int64_t p_timestamp) {
  // The new time is stored before listeners are told, so one that asks without a time of its own
  // gets the answer for the new time.
  const std::int64_t previous = std::exchange(_currentTimestamp, p_timestamp);
  if (previous < p_timestamp) {
    const auto end = _dataByTimestamps.upper_bound(p_timestamp);
    for (auto it = _dataByTimestamps.upper_bound(previous); it != end; ++it) _newData.Raise(it->second.get());
    const auto endOfComing = _dataByTimestamps.upper_bound(p_timestamp + s_ahead);
    // From 10000 to 10020 only entries after 40000 and up to 40020 are told as coming, as the
    // earlier ones were already within reach. After a jump to 70000 the range starts at 70000
    // instead, because what was skipped has just been raised as new.
    auto coming = _dataByTimestamps.upper_bound(std::max(previous + s_ahead, p_timestamp));
    for (; coming != endOfComing; ++coming) _comingData.Raise(coming->second.get());
  } else if (previous > p_timestamp) {
    const auto end = _dataByTimestamps.upper_bound(p_timestamp);
    // Walks backwards, so the latest entry is removed first. Going from 50000 to 20000 takes back
    // entries after 20000 and up to 50000; one at exactly 20000 stays. The whole window ahead is
    // then told again.
    for (auto it = _dataByTimestamps.upper_bound(previous); it != end;) _removedData.Raise((--it)->second.get());
    TellWhatComes([this](const void* p_entry) { _comingData.Raise(p_entry); });
  }
}

// --- The document

void TimestampedDocument::OnDocumentReceived(const Received<DataDocument>& p_document) {
  Merge(p_document, _options.isLive);
}

TimestampedDocument::Entries TimestampedDocument::ReadEntries(const DataDocument& p_document,
                                                              std::int64_t p_toMatchTime, EntryType p_type) {
  Entries entries;
  if (!p_document.Content().IsMap()) return entries;
  for (const auto& [name, value] : p_document.Content().Members()) {
    if (name == "id") continue;
    const auto timestamp = NumberFromText<std::int64_t>(name);
    if (!timestamp) {
      // A name that isn't a number costs only its own entry; the others are still read.
      Log::Error("TimestampedDataRetriever: Timestamp is not a long: \"" + name + "\" in the document " +
                 p_document.Id);
      continue;
    }
    entries.emplace(*timestamp + p_toMatchTime, p_type.read(value));
  }
  return entries;
}

Task<> TimestampedDocument::Merge(Received<DataDocument> p_document, bool p_changesEntries) {
  // Held until the end of the merge, across the wait for the worker. Otherwise a later document
  // could be merged first and then be overwritten by an older one.
  const auto turn = co_await _merging.Acquire();
  const bool hasFields = p_document && p_document->Content().IsMap() && !p_document->Content().Members().empty();
  if (!hasFields) co_return;  // what is known stays
  const std::int64_t toMatchTime = TimestampedDataToMatchTime(_options.synchroController);
  const auto read = [document = *p_document, toMatchTime, type = _type] {
    return ReadEntries(document, toMatchTime, type);
  };
  const Entries received = co_await OnWorker(read);

  // Entries missing from the document are dropped whether or not the clock has reached them. Each
  // is erased before its listeners hear of it, and `removed` keeps it alive for the call.
  for (auto it = _dataByTimestamps.begin(); it != _dataByTimestamps.end();) {
    if (received.contains(it->first)) {
      ++it;
      continue;
    }
    const Entry removed = it->second;
    it = _dataByTimestamps.erase(it);
    _removedData.Raise(removed.get());
  }
  Entries added;
  for (const auto& [timestamp, entry] : received) {
    const auto [known, isNew] = _dataByTimestamps.emplace(timestamp, entry);
    if (isNew) {
      added.emplace(timestamp, entry);
    } else if (p_changesEntries && !_type.areEqual(known->second.get(), entry.get())) {
      const Entry old = std::exchange(known->second, entry);
      if (timestamp <= _currentTimestamp) {
        _updatedData.Raise(old.get(), entry.get());
      } else if (timestamp <= _currentTimestamp + s_ahead) {
        _replacedComingData.Raise(old.get());
        added.emplace(timestamp, entry);
      }
    }
  }
  // Last, since what is new in one entry may have moved there from another.
  for (const auto& [timestamp, entry] : added) {
    // The map is ordered by time, so all the rest lie further ahead. `MoveTo` tells of them when
    // the clock gets near.
    if (timestamp > _currentTimestamp + s_ahead) break;
    (timestamp <= _currentTimestamp ? _newData : _comingData).Raise(entry.get());
  }
}

// --- Questions

void TimestampedDocument::Ask(Callback<const void*> p_callback, std::optional<std::int64_t> p_timestamp,
                              bool p_makeNewRequest) {
  if (p_makeNewRequest) {
    ReadAndAnswer(std::move(p_callback), p_timestamp);
  } else {
    Answer(p_callback, p_timestamp);
  }
}

Task<> TimestampedDocument::ReadAndAnswer(Callback<const void*> p_callback, std::optional<std::int64_t> p_timestamp) {
  const ReadOptions document{.documentId = _options.documentId, .dataApiId = _options.databaseId};
  auto received = co_await Read<DataDocument>(_options.collectionId, document);
  if (!received.error.empty()) {
    // The callback may therefore be called twice: now with known entries, and again once the read
    // succeeds.
    Answer(p_callback, p_timestamp);  // from what is known
    received = co_await ReadUntilAnswered<DataDocument>(_options.collectionId, document);
  }
  co_await Merge(received, false);
  // `Answer` stays silent on an empty map, so a request that found nothing gets its null here, and
  // just once.
  if (_dataByTimestamps.empty()) p_callback(nullptr);
  Answer(p_callback, p_timestamp);
}

void TimestampedDocument::Answer(const Callback<const void*>& p_callback,
                                 std::optional<std::int64_t> p_timestamp) const {
  if (_dataByTimestamps.empty()) return;
  // The entry before the first later one is the latest so far. With entries at 1000 and 5000,
  // asking for 4999 gives the first, 5000 the second, and 999 null.
  const auto next = _dataByTimestamps.upper_bound(p_timestamp.value_or(_currentTimestamp));
  p_callback(next == _dataByTimestamps.begin() ? nullptr : std::prev(next)->second.get());
}

void TimestampedDocument::TellWhatHasPassed(const Callback<const void*>& p_callback) const {
  for (const auto& [timestamp, entry] : _dataByTimestamps) {
    if (timestamp > _currentTimestamp) break;
    p_callback(entry.get());
  }
}

void TimestampedDocument::TellWhatComes(const Callback<const void*>& p_callback) const {
  const auto end = _dataByTimestamps.upper_bound(_currentTimestamp + s_ahead);
  for (auto it = _dataByTimestamps.upper_bound(_currentTimestamp); it != end; ++it) p_callback(it->second.get());
}

}  // namespace orlax
