/*
 * Handles answers and receivers without the caller having to know whether a document or a
 * collection is meant. Which alternative a variant holds decides the kind: Give unpacks the answer
 * for the callback, Nothing builds an empty answer of the same kind, and InItsPlace wraps a
 * general callback so that it passes as either. A mismatch between answer and receiver makes
 * std::get throw.
 */
#include "match_data/DataRequest.h"

namespace orlax {

const std::string& ErrorOf(const DataAnswer& p_answer) {
  return std::visit([](const auto& p_data) -> const std::string& { return p_data.Error; }, p_answer);
}

bool IsEmpty(const DataAnswer& p_answer) {
  const auto* document = std::get_if<DataDocument>(&p_answer);
  return document ? !document->Exists : std::get<DataCollection>(p_answer).Documents.empty();
}

void DataReceiver::Give(const DataAnswer& p_answer) const {
  if (WantsDocument()) {
    ForDocument()(std::get<DataDocument>(p_answer));
  } else {
    std::get<CollectionCallback>(_callback)(std::get<DataCollection>(p_answer));
  }
}

DataAnswer DataReceiver::Nothing(const std::string& p_error) const {
  // The declared return type matters: both branches below must yield a DataAnswer, or the
  // conditional would have two unrelated types.
  const auto fail = [&](auto p_data) -> DataAnswer {
    p_data.Error = p_error;
    return p_data;
  };
  return WantsDocument() ? fail(DataDocument()) : fail(DataCollection());
}

DataReceiver DataReceiver::InItsPlace(const Callback<const DataAnswer&>& p_callback) const {
  // Captures the callback by value, because the new receiver may be called after this function has
  // returned.
  const auto give = [p_callback](const auto& p_data) { p_callback(p_data); };
  return WantsDocument() ? DataReceiver(DocumentCallback(give)) : DataReceiver(CollectionCallback(give));
}

// Filters and onlyChanges are not compared. A stop therefore needs only the filter id, and two
// listens with different filters under one filter id count as the same.
bool DataRequest::IsSameListen(const DataRequest& p_other) const {
  return key == p_other.key && documentId == p_other.documentId && filterId == p_other.filterId &&
         match == p_other.match && callbackId == p_other.callbackId &&
         receiver.WantsDocument() == p_other.receiver.WantsDocument();
}

DataRequest DataRequest::WithSuffix(const std::string& p_suffix) const {
  DataRequest renamed = *this;
  renamed.callbackId += p_suffix;
  return renamed;
}

}  // namespace orlax
