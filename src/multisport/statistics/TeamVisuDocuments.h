#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Hash.h"
#include "match_data/models/CommonModels.h"
#include "multisport/data/TimestampedDataRetriever.h"

// What the statistics of both teams are read from: documents with an entry for each time at which something changed.
//
//   using Retriever = TwoTeamsTimestampedVisuInfosRetriever<PassingDepthData>;
//   _infosRetriever.emplace("arVisus", Retriever::OneTeam(*this, &PassDepth::OnInfosReceived), "passingDepth",
//                           databaseId);
//   _infosRetriever->Show({*this, &PassDepth::Ask});  // asks again once there may be something
//   _infosRetriever->GetVisuInfos(now, isHome, /*p_global=*/true, /*p_makeNewRequest=*/true);
//
// With a new request the document is read again; without one the answer comes within the call, from what was read
// before. A document without entries answers a new request with nothing.

namespace orlax {

template <class T>
struct TeamTimestampedVisuModel {
  T home{}, away{};
  ORLAX_RECORD(TeamTimestampedVisuModel, home, away)

  const T& Of(bool p_isHome) const { return p_isHome ? home : away; }
};

template <class T>
struct TwoTeamsTimestampedVisuModel {
  using Sides = match::Given<TeamTimestampedVisuModel<T>>;

  std::string label;
  Sides global;  // the match so far
  Sides window;  // its last minutes
  ORLAX_RECORD(TwoTeamsTimestampedVisuModel, label, global, window)
};

struct ThirdEntryTeamDuration {
  std::string duration;  // seconds
  std::string pct;       // of the possession
  ORLAX_RECORD(ThirdEntryTeamDuration, duration, pct)
};
struct ThirdEntryStats {
  TeamTimestampedVisuModel<ThirdEntryTeamDuration> timeSpent;
  TeamTimestampedVisuModel<std::string> totalEntries;
  ORLAX_RECORD(ThirdEntryStats, timeSpent, totalEntries)
};

/// A period of the match, or all of it.
template <class T>
struct TwoTeamsTimestampedVisuInfosFullGameHalfModel {
  T home{}, away{};
  match::Given<match::IdName> period;  // none for the whole match
  match::Given<ThirdEntryStats> stats;
  ORLAX_RECORD(TwoTeamsTimestampedVisuInfosFullGameHalfModel, home, away, period, stats)

  const T& Of(bool p_isHome) const { return p_isHome ? home : away; }
};

/// Asks one document for its entry at a time.
template <class Entry>
class VisuInfosRetriever : public Referable {
 public:
  /// A match that has just begun has no figures yet. Once they may have come, the callback is to ask for them anew.
  void Show(Callback<> p_askAgain) {
    if (_timestampedDataRetriever) return;
    auto options = std::make_shared<TimestampedDataRetrieverOptions>();
    options->collectionId = _visuId;
    options->documentId = _documentId;
    options->databaseId = _databaseId;
    _timestampedDataRetriever = Builder<TimestampedDataRetriever<Entry>>::Build(_userId, options);
    const Callback<const Received<DataDocument>&> changed(*this, [this, p_askAgain](const auto& p_document) {
      if (p_document && std::exchange(_isWaiting, false)) p_askAgain();
    });
    _changes = Listen<DataDocument>(_visuId, changed, {.documentId = _documentId, .dataApiId = _databaseId});
  }
  void Destroy() {
    _changes.Stop();
    Builder<TimestampedDataRetriever<Entry>>::Destroy(_userId);
    _timestampedDataRetriever = nullptr;
  }

 protected:
  VisuInfosRetriever(std::string p_visuId, std::string p_documentId, std::string p_databaseId)
      : _visuId(std::move(p_visuId)), _documentId(std::move(p_documentId)), _databaseId(std::move(p_databaseId)) {}
  ~VisuInfosRetriever() override { Destroy(); }

  void Ask(std::optional<std::int64_t> p_timestamp, bool p_makeNewRequest) {
    if (!_timestampedDataRetriever) return;
    _timestamp = p_timestamp;
    if (!p_makeNewRequest) {
      Answer();
      return;
    }
    // Somebody may ask for another time while the document is read.
    const Callback<const Entry*> read(*this, [this](const Entry* p_entry) {
      _isWaiting = !p_entry;
      if (!p_entry) SendAppropriateDataFromDict(nullptr);  // there may be none at all
      Answer();
    });
    _timestampedDataRetriever->GetData(read, p_timestamp, true);
  }
  virtual void SendAppropriateDataFromDict(const Entry* p_entry) = 0;

 private:
  void Answer() {
    const Callback<const Entry*> answer(*this, [this](const Entry* p_entry) { SendAppropriateDataFromDict(p_entry); });
    _timestampedDataRetriever->GetData(answer, _timestamp, false);
  }

  std::optional<std::int64_t> _timestamp;
  std::string _visuId, _documentId, _databaseId;
  std::string _userId = NewGuid();  // the document is shared with others who read it
  Ref<TimestampedDataRetriever<Entry>> _timestampedDataRetriever;
  bool _isWaiting = false;  // for the first figures
  Listening _changes;
};

/// Gives one team's figures, or those of both.
template <class T>
class TwoTeamsTimestampedVisuInfosRetriever final : public VisuInfosRetriever<TwoTeamsTimestampedVisuModel<T>> {
 public:
  /// With the entry's label; null when there is no entry so early.
  using OneTeam = Callback<const std::string&, const T*>;
  using TwoTeams = Callback<const std::string&, const TeamTimestampedVisuModel<T>*>;

  TwoTeamsTimestampedVisuInfosRetriever(std::string p_visuId, OneTeam p_callback, std::string p_documentId,
                                        std::string p_databaseId)
      : Base(std::move(p_visuId), std::move(p_documentId), std::move(p_databaseId)), _callback(std::move(p_callback)) {}
  TwoTeamsTimestampedVisuInfosRetriever(std::string p_visuId, TwoTeams p_callback, std::string p_documentId,
                                        std::string p_databaseId)
      : Base(std::move(p_visuId), std::move(p_documentId), std::move(p_databaseId)),
        _callbackTwoTeams(std::move(p_callback)) {}

  void GetVisuInfos(std::optional<std::int64_t> p_timestamp, bool p_home, bool p_global, bool p_makeNewRequest) {
    _lastRequestWasHome = p_home;
    _lastRequestWasGlobal = p_global;
    this->Ask(p_timestamp, p_makeNewRequest);
  }

 private:
  using Model = TwoTeamsTimestampedVisuModel<T>;
  using Base = VisuInfosRetriever<Model>;

  void SendAppropriateDataFromDict(const Model* p_entry) override {
    const typename Model::Sides* sides = nullptr;
    if (p_entry) sides = _lastRequestWasGlobal ? &p_entry->global : &p_entry->window;
    if (sides && !*sides) sides = nullptr;
    const std::string label = p_entry ? p_entry->label : std::string();
    _callbackTwoTeams(label, sides);
    _callback(label, sides ? &sides->Of(_lastRequestWasHome) : nullptr);
  }

  OneTeam _callback;
  TwoTeams _callbackTwoTeams;
  bool _lastRequestWasHome = false, _lastRequestWasGlobal = false;
};

/// Gives the figures of all periods.
template <class T>
class TwoTeamsTimestampedVisuInfosFullGameHalfRetriever final
    : public VisuInfosRetriever<EquatableList<TwoTeamsTimestampedVisuInfosFullGameHalfModel<T>>> {
 public:
  using Models = EquatableList<TwoTeamsTimestampedVisuInfosFullGameHalfModel<T>>;

  TwoTeamsTimestampedVisuInfosFullGameHalfRetriever(std::string p_visuId, Callback<const Models*> p_callback,
                                                    std::string p_documentId, std::string p_databaseId)
      : VisuInfosRetriever<Models>(std::move(p_visuId), std::move(p_documentId), std::move(p_databaseId)),
        _callbackTwoTeams(std::move(p_callback)) {}

  void GetVisuInfos(std::optional<std::int64_t> p_timestamp, bool p_makeNewRequest) {
    this->Ask(p_timestamp, p_makeNewRequest);
  }

 private:
  void SendAppropriateDataFromDict(const Models* p_entry) override { _callbackTwoTeams(p_entry); }

  Callback<const Models*> _callbackTwoTeams;
};

}  // namespace orlax
