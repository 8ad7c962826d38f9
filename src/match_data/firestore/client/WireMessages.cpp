/*
 * Translates queries into Firestore's protobuf requests, and its answers into documents and listen
 * messages. A collection query goes through WriteQuery, for a single read as for a listener, which
 * adds conditions, orders, limit and cursors and turns them round when the last documents are
 * wanted. Answers come in through AddDocument and ReadMessage, and their fields are read
 * recursively by ReadValue. Nothing is kept between calls.
 */
#include "match_data/firestore/client/WireMessages.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace orlax::firestore {

namespace {

constexpr std::string_view DocumentsFolder = "/documents/";

/// "matches/m" of "projects/P/databases/(default)/documents/matches/m".
std::string PathOf(const std::string& p_name) {
  // The first match counts, so a collection that is itself called "documents" stays in the path:
  // ".../documents/a/documents/b" gives "a/documents/b". A name without the folder is given back
  // whole.
  const std::size_t folder = p_name.find(DocumentsFolder);
  return folder == std::string::npos ? p_name : p_name.substr(folder + DocumentsFolder.size());
}
std::string FullName(const std::string& p_database, const std::string& p_path) {
  return p_database + std::string(DocumentsFolder) + p_path;
}

Timestamp ReadTime(const google::protobuf::Timestamp& p_time) {
  // Seconds and nanoseconds are each pulled to the nearest limit, so a time out of range becomes
  // the earliest or latest one instead of failing.
  return Timestamp(std::clamp(p_time.seconds(), Timestamp::MinSeconds, Timestamp::MaxSeconds),
                   std::clamp(p_time.nanos(), 0, 999'999'999));
}

Value ReadFields(const google::protobuf::Map<std::string, wire::Value>& p_fields) {
  Value::MemberList members;
  members.reserve(p_fields.size());
  for (const auto& [name, value] : p_fields) members.emplace_back(name, ReadValue(value));
  // Without this, two readings of the same document could list their members differently.
  std::ranges::sort(members, {}, &Value::Member::first);  // the wire has no order
  return members;
}

// Compares with plain ASCII ranges, so letters with accents need quotes, whatever the locale.
// "set1" and "__name__" pass; "1set" and an empty name don't.
bool IsPlainName(std::string_view p_name) {
  const auto isLetter = [](char p_letter) {
    return (p_letter >= 'a' && p_letter <= 'z') || (p_letter >= 'A' && p_letter <= 'Z') || p_letter == '_';
  };
  const auto fits = [&](char p_letter) { return isLetter(p_letter) || (p_letter >= '0' && p_letter <= '9'); };
  return !p_name.empty() && isLetter(p_name.front()) && std::ranges::all_of(p_name, fits);
}

/// The service wants names like "2nd-set" within backquotes.
void WriteField(std::string_view p_path, wire::StructuredQuery::FieldReference& p_written) {
  std::string& written = *p_written.mutable_field_path();
  // Goes on while start equals the size, so that an empty path, or the end of "a.", still yields
  // an empty quoted name. "sets.2nd-set" gives "sets" at 0 and the quoted "2nd-set" at 5; then
  // start is 13, beyond the size of 12.
  for (std::size_t start = 0; start <= p_path.size();) {
    // For the last name find gives npos, and substr cuts the huge length down to what is left.
    const std::string_view name = p_path.substr(start, p_path.find('.', start) - start);
    if (start > 0) written += '.';
    if (IsPlainName(name)) {
      written += name;
    } else {
      written += '`';
      for (const char letter : name) {
        if (letter == '`' || letter == '\\') written += '\\';
        written += letter;
      }
      written += '`';
    }
    start += name.size() + 1;
  }
}

void WriteCondition(const Query::Condition& p_condition, wire::StructuredQuery::Filter& p_written) {
  using Unary = wire::StructuredQuery::UnaryFilter;
  const bool isEqual = p_condition.comparison == Query::Comparison::Equal;
  const bool isNotEqual = p_condition.comparison == Query::Comparison::NotEqual;
  const bool isNan = p_condition.value.GetKind() == Value::Kind::Double && std::isnan(p_condition.value.AsDouble());
  // The service has operators of their own for equality with null and NaN, which take no value.
  // Other comparisons with them go on as field filters.
  if ((isEqual || isNotEqual) && (isNan || p_condition.value.IsNull())) {
    Unary& unary = *p_written.mutable_unary_filter();
    unary.set_op(isNan ? (isEqual ? Unary::IS_NAN : Unary::IS_NOT_NAN)
                       : (isEqual ? Unary::IS_NULL : Unary::IS_NOT_NULL));
    WriteField(p_condition.field, *unary.mutable_field());
    return;
  }
  auto& filter = *p_written.mutable_field_filter();
  WriteField(p_condition.field, *filter.mutable_field());
  // Holds only while Query::Comparison has the same numbers as the wire's operators. An entry put
  // in between would silently send another comparison.
  filter.set_op(static_cast<wire::StructuredQuery::FieldFilter::Operator>(p_condition.comparison));
  WriteValue(p_condition.value, *filter.mutable_value());
}

void WriteCursor(const std::string& p_database, const Query& p_query, const Query::Cursor& p_cursor,
                 wire::Cursor& p_written) {
  // From the end, what was behind a place is before it.
  p_written.set_before(p_cursor.isBefore != p_query.isLimitToLast);
  // Each value belongs to the order at the same index, so a cursor may have fewer values than the
  // query has orders, but not more.
  for (std::size_t i = 0; i < p_cursor.values.size(); ++i) {
    // Document names are compared as references, so a text value wouldn't do here.
    if (p_query.orders[i].field == Query::Name) {
      p_written.add_values()->set_reference_value(FullName(p_database, p_cursor.values[i].AsText()));
    } else {
      WriteValue(p_cursor.values[i], *p_written.add_values());
    }
  }
}

/// The collection's name goes into the query. Gives back what it lies in.
std::string WriteQuery(const std::string& p_database, const Query& p_query, wire::StructuredQuery& p_written) {
  for (const auto& condition : p_query.conditions) {
    // Made inside the loop, so that a query without conditions has no filter at all instead of an
    // empty one.
    auto& all = *p_written.mutable_where()->mutable_composite_filter();
    all.set_op(wire::StructuredQuery::CompositeFilter::AND);
    WriteCondition(condition, *all.add_filters());
  }

  // The service only counts from the start, so for the last ones everything is turned round.
  const bool isReversed = p_query.isLimitToLast;
  // The last two of 1 to 5 ascending are the first two descending: 5 and 4. That they arrive
  // backwards is lost in Documents, which is sorted by path.
  for (const auto& order : p_query.orders) {
    auto& written = *p_written.add_order_by();
    WriteField(order.field, *written.mutable_field());
    written.set_direction(order.isDescending != isReversed ? wire::StructuredQuery::DESCENDING
                                                           : wire::StructuredQuery::ASCENDING);
  }
  if (p_query.limit) p_written.mutable_limit()->set_value(*p_query.limit);
  // In the reversed order the end comes first, so the cursors change places as well.
  const auto& start = isReversed ? p_query.end : p_query.start;
  const auto& end = isReversed ? p_query.start : p_query.end;
  if (start) WriteCursor(p_database, p_query, *start, *p_written.mutable_start_at());
  if (end) WriteCursor(p_database, p_query, *end, *p_written.mutable_end_at());

  // Splitting the full name, not the path, gives a collection at the top a parent too: "matches"
  // lies in "projects/P/databases/(default)/documents", and "matches/m/sets" in
  // ".../documents/matches/m".
  const std::string name = FullName(p_database, p_query.path);
  const std::size_t last = name.rfind('/');
  p_written.add_from()->set_collection_id(name.substr(last + 1));
  return name.substr(0, last);
}

void ReadTargets(const google::protobuf::RepeatedField<std::int32_t>& p_ids, std::vector<int>& p_read) {
  p_read.assign(p_ids.begin(), p_ids.end());
}

}  // namespace

// Collections and documents alternate along a path: "matches/m" has one slash and is a document,
// "matches/m/sets" has two and is a collection. An empty path counts as a collection.
bool Query::IsDocument() const {
  return std::ranges::count(path, '/') % 2 != 0;
}

// Not everything survives the way back: WriteValue sends a reference as plain text and a geo point
// as a map.
Value ReadValue(const wire::Value& p_value) {
  switch (p_value.value_type_case()) {
    case wire::Value::kBooleanValue:
      return p_value.boolean_value();
    case wire::Value::kIntegerValue:
      return p_value.integer_value();
    case wire::Value::kDoubleValue:
      return p_value.double_value();
    case wire::Value::kReferenceValue:
      return PathOf(p_value.reference_value());
    case wire::Value::kMapValue:
      return ReadFields(p_value.map_value().fields());
    case wire::Value::kGeoPointValue:
      return Value::Map(
          {{"latitude", p_value.geo_point_value().latitude()}, {"longitude", p_value.geo_point_value().longitude()}});
    case wire::Value::kArrayValue: {
      Value::ValueList items;
      items.reserve(p_value.array_value().values_size());
      for (const auto& item : p_value.array_value().values()) items.push_back(ReadValue(item));
      return items;
    }
    case wire::Value::kTimestampValue:
      return ReadTime(p_value.timestamp_value());
    case wire::Value::kStringValue:
      return p_value.string_value();
    case wire::Value::kBytesValue:
      return Value::ByteList(p_value.bytes_value().begin(), p_value.bytes_value().end());
    // Null, and a value whose type isn't set.
    default:
      return {};
  }
}

void WriteValue(const Value& p_value, wire::Value& p_written) {
  switch (p_value.GetKind()) {
    case Value::Kind::Null:
      p_written.set_null_value(google::protobuf::NULL_VALUE);
      break;
    case Value::Kind::Bool:
      p_written.set_boolean_value(p_value.AsBool());
      break;
    case Value::Kind::Integer:
      p_written.set_integer_value(p_value.AsInteger());
      break;
    case Value::Kind::Double:
      p_written.set_double_value(p_value.AsDouble());
      break;
    case Value::Kind::Text:
      p_written.set_string_value(p_value.AsText());
      break;
    case Value::Kind::Time:
      p_written.mutable_timestamp_value()->set_seconds(p_value.AsTime().Seconds());
      p_written.mutable_timestamp_value()->set_nanos(p_value.AsTime().Nanoseconds());
      break;
    case Value::Kind::Bytes:
      p_written.set_bytes_value(p_value.AsBytes().data(), p_value.AsBytes().size());
      break;
    case Value::Kind::List:
      // Sets the type even when there are no items; otherwise an empty list would go out as a
      // value without a type. The same holds for the map below.
      p_written.mutable_array_value();
      for (const Value& item : p_value.Items()) WriteValue(item, *p_written.mutable_array_value()->add_values());
      break;
    case Value::Kind::Map:
      p_written.mutable_map_value();
      for (const auto& [name, value] : p_value.Members()) {
        WriteValue(value, (*p_written.mutable_map_value()->mutable_fields())[name]);
      }
      break;
  }
}

// Replaces what is already there under the same path.
void AddDocument(const wire::Document& p_document, Documents& p_documents) {
  p_documents[PathOf(p_document.name())] = {ReadFields(p_document.fields()), ReadTime(p_document.update_time())};
}

ListenMessage ReadMessage(const wire::ListenResponse& p_response) {
  ListenMessage message;
  switch (p_response.response_type_case()) {
    case wire::ListenResponse::kTargetChange: {
      const auto& change = p_response.target_change();
      // The first five kinds have the numbers of the wire's target changes and must keep them.
      message.kind = static_cast<ListenMessage::Kind>(change.target_change_type());
      ReadTargets(change.target_ids(), message.targets);
      // A read time that names no target is the service's sign that all targets have reached the
      // same moment. Without a read time it remains NoChange.
      if (message.kind == ListenMessage::NoChange && message.targets.empty() && change.has_read_time()) {
        message.kind = ListenMessage::Complete;
      }
      message.resumeToken = change.resume_token();
      message.error = change.cause().message();
      break;
    }
    case wire::ListenResponse::kDocumentChange: {
      const auto& change = p_response.document_change();
      message.kind = ListenMessage::DocumentChange;
      AddDocument(change.document(), message.document);
      ReadTargets(change.target_ids(), message.targets);
      ReadTargets(change.removed_target_ids(), message.formerTargets);
      break;
    }
    case wire::ListenResponse::kDocumentDelete:
      message.kind = ListenMessage::DocumentChange;
      // Naming the key is enough: it puts in an empty document, which tells the receiver the path.
      // `targets` stays empty, as the document is gone from those listed below.
      message.document[PathOf(p_response.document_delete().document())];
      ReadTargets(p_response.document_delete().removed_target_ids(), message.formerTargets);
      break;
    case wire::ListenResponse::kDocumentRemove:
      message.kind = ListenMessage::DocumentChange;
      message.document[PathOf(p_response.document_remove().document())];
      ReadTargets(p_response.document_remove().removed_target_ids(), message.formerTargets);
      break;
    case wire::ListenResponse::kFilter:
      message.kind = ListenMessage::DocumentCount;
      message.targets = {p_response.filter().target_id()};
      // A negative count would turn into a huge one in the unsigned type.
      message.count = static_cast<std::size_t>(std::max(0, p_response.filter().count()));
      break;
    // Any other response becomes Added without targets, token or error.
    default:
      message.kind = ListenMessage::Added;
  }
  return message;
}

// Takes only the path; conditions, orders, limit and cursors have no place in this request.
wire::BatchGetDocumentsRequest MakeDocumentRequest(const std::string& p_database, const Query& p_query) {
  wire::BatchGetDocumentsRequest request;
  request.set_database(p_database);
  request.add_documents(FullName(p_database, p_query.path));
  return request;
}

wire::RunQueryRequest MakeQueryRequest(const std::string& p_database, const Query& p_query) {
  wire::RunQueryRequest request;
  // WriteQuery does two things here: it fills the query in place and returns the parent.
  request.set_parent(WriteQuery(p_database, p_query, *request.mutable_structured_query()));
  return request;
}

// Chooses the form by the path itself, so it takes both kinds of query. The target's number and
// resume token aren't set here.
wire::Target MakeTarget(const std::string& p_database, const Query& p_query) {
  wire::Target target;
  if (p_query.IsDocument()) {
    target.mutable_documents()->add_documents(FullName(p_database, p_query.path));
  } else {
    auto& query = *target.mutable_query();
    query.set_parent(WriteQuery(p_database, p_query, *query.mutable_structured_query()));
  }
  return target;
}

}  // namespace orlax::firestore
