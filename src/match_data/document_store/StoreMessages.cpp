/*
 * Translates between the data API's requests and answers and the service's JSON messages, without
 * keeping any state. MakeRequest builds what goes out. For what comes in, ErrorOf decides on
 * success and ReadAnswer then makes a document or a collection of the data. Later changes go
 * through ReadChangedDocument, for collections by way of ApplyChange, which relies on the
 * documents standing in the same places as at the service.
 */
#include "match_data/document_store/StoreMessages.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/core/Log.h"

namespace orlax::document_store {

namespace {

// Empty for conditions that compare nothing; QueryOf then looks whether they are an order.
std::string_view OperatorOf(DataFilter::FilterCondition p_condition) {
  switch (p_condition) {
    case DataFilter::EqualTo:
      return "eq";
    case DataFilter::NotEqualTo:
      return "ne";
    case DataFilter::LessThan:
      return "lt";
    case DataFilter::LessThanOrEqualTo:
      return "lte";
    case DataFilter::GreaterThan:
      return "gt";
    case DataFilter::GreaterThanOrEqualTo:
      return "gte";
    case DataFilter::In:
      return "in";
    case DataFilter::NotIn:
      return "nin";
    default:
      return {};
  }
}

Value QueryOf(const DataFilters& p_filters) {
  if (p_filters.empty()) return {};
  // Comparisons and orders go into separate lists, each in the order given. "start" greater than
  // 10, ordered by "start", becomes the filter {start, gt, 10} and the sort {start, asc}.
  Value filters;
  Value sort;
  for (const DataFilter& filter : p_filters) {
    const std::string_view comparison = OperatorOf(filter.Condition);
    if (!comparison.empty()) {
      const bool hasList = filter.Condition == DataFilter::In || filter.Condition == DataFilter::NotIn;
      // The list conditions take their list from Values only when the single Value is null.
      const Value value = filter.Value.IsNull() && hasList ? Value(filter.Values) : filter.Value;
      filters.Append(Value::Map({{"field", filter.Name}, {"operator", comparison}, {"value", value}}));
    } else if (filter.Condition == DataFilter::OrderBy || filter.Condition == DataFilter::OrderByDescending) {
      const char* direction = filter.Condition == DataFilter::OrderBy ? "asc" : "desc";
      sort.Append(Value::Map({{"field", filter.Name}, {"direction", direction}}));
    } else {
      Log::Warning("filter " + NameOf(filter.Condition) + " is not supported when using MongoDB");
    }
  }
  return Value::Map({{"filters", filters}, {"sort", sort}});
}

DataChangeType ChangeTypeOf(const Value& p_change) {
  const Value& type = p_change["type"];
  if (type == Value("add")) return DataChangeType::Added;
  if (type == Value("change")) return DataChangeType::Modified;
  if (type == Value("remove")) return DataChangeType::Removed;
  // ApplyChange and OnChannelReceived refuse this type as not fitting.
  return DataChangeType::Unknown;
}

/// A place in a list of that size.
std::optional<std::ptrdiff_t> ReadPlace(const Value& p_offset, std::size_t p_size) {
  // A missing offset isn't an integer either, so it counts as no place. With a size of 3, the
  // places 0 to 2 are accepted.
  if (p_offset.GetKind() != Value::Kind::Integer) return std::nullopt;
  const std::int64_t place = p_offset.AsInteger();
  if (place < 0 || place >= static_cast<std::int64_t>(p_size)) return std::nullopt;
  return static_cast<std::ptrdiff_t>(place);
}

/// Where the collection has the document that a change speaks of.
std::optional<std::ptrdiff_t> ReadOldPlace(const Value& p_change, const DataCollection& p_collection) {
  const auto place = ReadPlace(p_change["oldOffset"], p_collection.Documents.size());
  const Value& id = p_change["_id"];
  // The id shows whether both sides still have the same order. When a change comes without one,
  // the offset alone decides.
  if (!place || (id.IsText() && p_collection.Documents[static_cast<std::size_t>(*place)].Id != id.AsText())) {
    return std::nullopt;
  }
  return place;
}

}  // namespace

Value MakeRequest(const std::string& p_path, const DataRequest& p_request) {
  if (!p_request.receiver.WantsDocument()) {
    return Value::Map(
        {{"type", "collection"}, {"table", p_path}, {"query", QueryOf(p_request.filters)}, {"id", nullptr}});
  }
  // The last slash divides table and id: "matches/42/events/7" gives the table "matches/42/events"
  // and the id "7". Without a slash the table is empty and the whole path is the id.
  const auto slash = p_path.rfind('/');
  std::string table = slash == std::string::npos ? std::string() : p_path.substr(0, slash);
  std::ranges::replace(table, '\\', '/');
  return Value::Map({{"type", "doc"},
                     {"table", std::move(table)},
                     {"query", nullptr},
                     {"id", p_path.substr(slash == std::string::npos ? 0 : slash + 1)}});
}

std::string ErrorOf(const Value& p_answer) {
  const Value& status = p_answer["status"];
  // An answer without a readable status counts as failed, so the result is empty for "success"
  // alone.
  if (!status.IsText() || status.AsText().empty()) return "without a reason";
  return status.AsText() == "success" ? "" : status.AsText();
}

DataDocument ReadDocument(const Value& p_data, const std::string& p_error) {
  DataDocument document;
  if (p_error.empty() && p_data["_id"].IsText() && p_data["content"].IsMap()) {
    document = DataDocument(p_data["_id"].AsText(), p_data["content"]);
  }
  document.Error = p_error;
  return document;
}

DataCollection ReadCollection(const Value& p_data, const std::string& p_error) {
  DataCollection collection;
  collection.Error = p_error;
  if (!p_error.empty() || !p_data.IsList()) return collection;
  collection.Documents.reserve(p_data.Size());
  // An item that can't be read stays in the list as a document that doesn't exist. Leaving it out
  // would shift the places that later offsets refer to.
  for (const Value& item : p_data.Items()) collection.Documents.push_back(ReadDocument(item));
  return collection;
}

DataAnswer ReadAnswer(bool p_isDocument, const Value& p_data, const std::string& p_error) {
  if (p_isDocument) return ReadDocument(p_data, p_error);
  return ReadCollection(p_data, p_error);
}

DataDocument ReadChangedDocument(const Value& p_change) {
  DataDocument document;
  const DataChangeType type = ChangeTypeOf(p_change);
  // A removal gives a document without content, even if the message has some.
  if (type != DataChangeType::Removed && p_change["_id"].IsText() && p_change["newVal"].IsMap()) {
    document = DataDocument(p_change["_id"].AsText(), p_change["newVal"]);
  }
  document.ChangeType = type;
  return document;
}

bool ApplyChange(const Value& p_change, DataCollection& p_collection) {
  auto& documents = p_collection.Documents;
  const DataChangeType type = ChangeTypeOf(p_change);
  const auto oldPlace = ReadOldPlace(p_change, p_collection);
  if (type == DataChangeType::Removed) {
    if (oldPlace) documents.erase(documents.begin() + *oldPlace);
    return oldPlace.has_value();
  }

  DataDocument document = ReadChangedDocument(p_change);
  // Inside a collection the document is plain state, so the type of the change isn't kept with it.
  document.ChangeType = DataChangeType::Unknown;
  if (!document.Exists) return false;
  if (type == DataChangeType::Modified && oldPlace) {
    // Checked before anything is erased, as a refused change must leave the collection as it was.
    // The new place counts after the removal: moving A from 0 to 2 in A, B, C gives B, C and then
    // B, C, A.
    const auto newPlace = ReadPlace(p_change["newOffset"], documents.size());
    if (!newPlace) return false;
    documents.erase(documents.begin() + *oldPlace);
    documents.insert(documents.begin() + *newPlace, std::move(document));
    return true;
  }
  if (type == DataChangeType::Added) {
    // One more place than there are documents, so that an added one may go to the end: with 3
    // documents, 3 is valid.
    const auto newPlace = ReadPlace(p_change["newOffset"], documents.size() + 1);
    const bool isThere = std::ranges::any_of(
        documents, [&](const DataDocument& p_other) { return p_other.Exists && p_other.Id == document.Id; });
    // An id that is there already means that the two sides differ, and inserting it would make a
    // duplicate.
    if (!newPlace || isThere) return false;
    documents.insert(documents.begin() + *newPlace, std::move(document));
    return true;
  }
  // Left for unknown types and for modifications whose old place wasn't found.
  return false;
}

}  // namespace orlax::document_store
