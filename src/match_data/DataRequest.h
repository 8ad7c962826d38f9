#pragma once

#include <optional>
#include <string>
#include <utility>
#include <variant>

#include "engine/core/Ref.h"
#include "match_data/DataDocument.h"
#include "match_data/DataFilter.h"
#include "match_data/MatchConfig.h"

// How a question goes through the layers between the facade and the backend: as one value, with which every layer does
// the same three things.
//
//   const DataRequest score{
//       .key = "matchInfos", .callbackId = "Board", .receiver = DocumentCallback(*this, &Board::Show)};
//   api.Get(score);     // answers once
//   api.Listen(score);  // answers now and after every change...
//   api.Stop(score);    // ...until here
//
// From the top:
//
//   DataApiManager        the facade, which leads to one of the data APIs
//   DatabaseApi           remembers who listens, and takes them along to another match or mode
//   DatabaseApiV1Live     looks up the path of the key, or
//   DatabaseApiV1Catchup  leads to the key's DatabaseDataManager, which goes by the time that is shown
//   DatabaseManager       the backend, which knows paths only
//
// Trap: the receiver tells whether one document is meant or a collection. To stop, it may be empty but must be of the
// same kind: `.receiver = CollectionCallback()`.

namespace orlax {

/// One document, or a collection.
using DataAnswer = std::variant<DataDocument, DataCollection>;

/// Why it could not be read; empty when the database answered.
const std::string& ErrorOf(const DataAnswer& p_answer);
/// Whether there is no such document, or none in the collection.
bool IsEmpty(const DataAnswer& p_answer);

/// Who gets the answer.
class DataReceiver {
 public:
  DataReceiver() = default;
  DataReceiver(DocumentCallback p_callback) : _callback(std::move(p_callback)) {}
  DataReceiver(CollectionCallback p_callback) : _callback(std::move(p_callback)) {}

  bool WantsDocument() const { return std::holds_alternative<DocumentCallback>(_callback); }
  const DocumentCallback& ForDocument() const { return std::get<DocumentCallback>(_callback); }

  /// The answer has to be of the receiver's kind.
  void Give(const DataAnswer& p_answer) const;
  /// A document that doesn't exist, or an empty collection.
  DataAnswer Nothing(const std::string& p_error) const;
  void GiveNothing(const std::string& p_error = {}) const { Give(Nothing(p_error)); }
  /// A receiver of the same kind, for a function that takes both.
  DataReceiver InItsPlace(const Callback<const DataAnswer&>& p_callback) const;

 private:
  std::variant<DocumentCallback, CollectionCallback> _callback;
};

struct DataRequest {
  std::string key = {};                   // an info key; see MatchKeys.h
  std::string documentId = {};            // one document of a key that has many
  std::string filterId = {};              // names the filters of a listen: who uses the same ones shares a subscription
  DataFilters filters = {};               // for collections
  std::optional<MatchConfig> match = {};  // another one than the current match, in live mode only
  std::string callbackId = {};            // by which a listen is stopped
  bool onlyChanges = false;               // of a collection; see DatabaseManager.h
  DataReceiver receiver = {};

  /// Whether stopping one of them ends the other.
  bool IsSameListen(const DataRequest& p_other) const;
  /// The same with a longer callback id, for a layer whose listens must not meet those of another one.
  DataRequest WithSuffix(const std::string& p_suffix) const;
};

/// A layer between the facade and the backend.
class IDataLayer : public Referable {
 public:
  /// Answers within the call or later, and always: with nothing, when the request leads nowhere.
  virtual void Get(const DataRequest& p_request) = 0;
  /// Gives the present state first, maybe within the call. A request that leads nowhere gets no answer.
  virtual void Listen(const DataRequest& p_request) = 0;
  /// From here on the receiver isn't called any more. Harmless when nobody listens.
  virtual void Stop(const DataRequest& p_request) = 0;
};

}  // namespace orlax
