#pragma once

#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "engine/documents/Record.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "match_data/Listening.h"

// Follows a document whose entries carry times, along the match's clock:
//
//   auto options = std::make_shared<TimestampedDataRetrieverOptions>();
//   options->collectionId = "timeline";
//   options->documentId = "events";
//   options->timestampController = clock;
//   options->synchroController = synchro;
//   _goals = Builder<TimestampedDataRetriever<Goal>>::Build(_id, options);
//   _goals->RegisterToNewData(_id, {*this, &Board::Add}, true);    // the clock has come to an entry
//   _goals->RegisterToRemoveData(_id, {*this, &Board::Remove});    // it went back, or the document dropped the entry
//   // It will come to one within half a minute.
//   _goals->RegisterToComingData(_id, {*this, &Board::Prepare}, {*this, &Board::Remove});
//
// Without a clock it reads the document only when it is asked: `_goals->GetData({*this, &Board::Draw}, time, true)`.
//
// Give each user an id of its own: who asks with equal options shares one retriever, which ends with the last of them.

namespace orlax {

class SynchroController;
class TimestampController;

struct TimestampedDataRetrieverOptions final : Options {
  std::string collectionId;  // info key of the match database
  std::string documentId;
  std::string databaseId;  // empty for the main one
  Ref<TimestampController> timestampController;
  Ref<SynchroController> synchroController;  // has the time of the document's kickoff
  bool isLive = false;                       // entries may change after they were delivered

  bool Equals(const Options* p_other) const override;
};

/// Milliseconds to add to a time of such a document; 0 without a controller that knows.
std::int64_t TimestampedDataToMatchTime(const Ref<SynchroController>& p_synchroController);

/// The entries of one time.
template <class T>
using EquatableList = std::vector<T>;

/// All of a retriever but the type of its entries.
class TimestampedDocument : public IBuildable {
 public:
  void Init(const Options* p_options) override;

  /// None when it doesn't follow a clock.
  const Ref<orlax::TimestampController>& TimestampController() const { return _options.timestampController; }

 protected:
  using Entry = std::shared_ptr<const void>;
  struct EntryType {
    Entry (*read)(const Value& p_value);  // called on a worker
    bool (*areEqual)(const void* p_a, const void* p_b);
  };

  /// Each has an id.
  template <class... Args>
  class Listeners {
   public:
    explicit Listeners(const char* p_name) : _name(p_name) {}
    /// False, with a warning, when there is one with this id.
    bool Add(const std::string& p_id, Callback<Args...> p_callback) {
      if (!_byId.emplace(p_id, p_callback).second) {
        WarnOfSecond(_name, p_id);
        return false;
      }
      _event.Add(std::move(p_callback));
      return true;
    }
    void Remove(const std::string& p_id) {
      if (const auto removed = _byId.extract(p_id)) _event.Remove(removed.mapped());
    }
    void Raise(Args... p_args) const { _event.Raise(p_args...); }

   private:
    const char* _name;
    std::map<std::string, Callback<Args...>> _byId;
    Event<Args...> _event;
  };

  explicit TimestampedDocument(EntryType p_type) : _type(p_type) {}

  void Ask(Callback<const void*> p_callback, std::optional<std::int64_t> p_timestamp, bool p_makeNewRequest);
  void TellWhatHasPassed(const Callback<const void*>& p_callback) const;
  void TellWhatComes(const Callback<const void*>& p_callback) const;

  Listeners<const void*> _newData{"AddData"}, _removedData{"RemoveData"}, _comingData{"ComingData"};
  Listeners<const void*> _replacedComingData{"ReplacedComingData"};
  Listeners<const void*, const void*> _updatedData{"UpdateData"};

 private:
  using Entries = std::map<std::int64_t, Entry>;  // by match time

  static constexpr std::int64_t s_ahead = 30'000;  // milliseconds from the clock within which an entry is coming

  static void WarnOfSecond(const char* p_what, const std::string& p_id);
  static Entries ReadEntries(const DataDocument& p_document, std::int64_t p_toMatchTime, EntryType p_type);

  void SetTimestamp(std::int64_t p_timestamp, float p_speed);
  std::int64_t OwnTime() const;
  Task<> FollowClock();
  void MoveTo(std::int64_t p_timestamp);

  void OnDocumentReceived(const Received<DataDocument>& p_document);
  Task<> Merge(Received<DataDocument> p_document, bool p_changesEntries);
  Task<> ReadAndAnswer(Callback<const void*> p_callback, std::optional<std::int64_t> p_timestamp);
  void Answer(const Callback<const void*>& p_callback, std::optional<std::int64_t> p_timestamp) const;

  EntryType _type;
  TimestampedDataRetrieverOptions _options;
  Listening _listening;
  Semaphore _merging{1};  // documents count in the order in which they came

  Entries _dataByTimestamps;
  /// The listeners know of all entries up to here.
  std::int64_t _currentTimestamp = std::numeric_limits<std::int64_t>::min();
  std::int64_t _startTimestamp = 0;  // where the clock was...
  double _startRealTime = 0;         // ...at this real time
  float _speed = -1;                 // not known yet
};

/// `T` is a record, or a list of records.
template <class T>
class TimestampedDataRetriever final : public TimestampedDocument {
 public:
  TimestampedDataRetriever() : TimestampedDocument({&ReadEntry, &AreEqual}) {}

  /// Answers with the latest entry at a time, by default the clock's; null when there is none so early. Without a new
  /// request there is no answer while no entries are known.
  void GetData(const Callback<const T*>& p_callback, std::optional<std::int64_t> p_timestamp, bool p_makeNewRequest) {
    const auto answer = [p_callback](const void* p_entry) { p_callback(static_cast<const T*>(p_entry)); };
    Ask(answer, p_timestamp, p_makeNewRequest);
  }

  /// `p_refreshImmediatly` tells the new listener at once of the entries that the clock has passed.
  void RegisterToNewData(const std::string& p_id, const Callback<const T&>& p_callback, bool p_refreshImmediatly) {
    const Callback<const void*> callback = Untyped(p_callback);
    if (_newData.Add(p_id, callback) && p_refreshImmediatly) TellWhatHasPassed(callback);
  }
  /// Gets the old entry and the new one, when the clock has passed them.
  void RegisterToUpdateData(const std::string& p_id, const Callback<const T&, const T&>& p_callback) {
    const auto callback = [p_callback](const void* p_old, const void* p_new) {
      p_callback(*static_cast<const T*>(p_old), *static_cast<const T*>(p_new));
    };
    _updatedData.Add(p_id, callback);
  }
  void RegisterToRemoveData(const std::string& p_id, const Callback<const T&>& p_callback) {
    _removedData.Add(p_id, Untyped(p_callback));
  }
  /// An entry that is coming may be told of several times, and is removed like one that has come. At once of those that
  /// are coming now. The second one hears of those that the document replaces before the clock has come to them, which
  /// concerns nobody else.
  void RegisterToComingData(const std::string& p_id, const Callback<const T&>& p_callback,
                            const Callback<const T&>& p_replaced) {
    const Callback<const void*> callback = Untyped(p_callback);
    if (!_comingData.Add(p_id, callback)) return;
    _replacedComingData.Add(p_id, Untyped(p_replaced));
    TellWhatComes(callback);
  }
  void UnregisterToNewData(const std::string& p_id) { _newData.Remove(p_id); }
  void UnregisterToUpdateData(const std::string& p_id) { _updatedData.Remove(p_id); }
  void UnregisterToRemoveData(const std::string& p_id) { _removedData.Remove(p_id); }
  void UnregisterToComingData(const std::string& p_id) {
    _comingData.Remove(p_id);
    _replacedComingData.Remove(p_id);
  }

 private:
  static Callback<const void*> Untyped(const Callback<const T&>& p_callback) {
    return [p_callback](const void* p_entry) { p_callback(*static_cast<const T*>(p_entry)); };
  }
  static Entry ReadEntry(const Value& p_value) {
    return std::make_shared<const T>(ReadRecord<T>(p_value, Reading::Lenient, /*p_anyCase=*/true));
  }
  static bool AreEqual(const void* p_a, const void* p_b) {
    return *static_cast<const T*>(p_a) == *static_cast<const T*>(p_b);
  }
};

}  // namespace orlax
