/*
 * Turns a path and the match database's filters into a query for the cloud database, and the
 * documents that come back into collections. MakeQuery gathers conditions, orders and the limit,
 * has CompleteOrders spell out the orders that the service implies, and only then builds cursors
 * from them. MakeCollection and MakeChanges get documents by path, so they sort them here by the
 * same completed orders, with Compare following the service's order of values.
 */
#include "match_data/firestore/Queries.h"

#include <algorithm>
#include <cmath>
#include <compare>
#include <set>
#include <utility>

#include "engine/core/Error.h"

namespace orlax::firestore {

namespace {

using Comparison = Query::Comparison;

std::optional<Comparison> ComparisonOf(DataFilter::FilterCondition p_condition) {
  switch (p_condition) {
    case DataFilter::EqualTo:
      return Comparison::Equal;
    case DataFilter::NotEqualTo:
      return Comparison::NotEqual;
    case DataFilter::LessThan:
      return Comparison::LessThan;
    case DataFilter::LessThanOrEqualTo:
      return Comparison::LessThanOrEqual;
    case DataFilter::GreaterThan:
      return Comparison::GreaterThan;
    case DataFilter::GreaterThanOrEqualTo:
      return Comparison::GreaterThanOrEqual;
    case DataFilter::ArrayContains:
      return Comparison::ArrayContains;
    case DataFilter::ArrayContainsAny:
      return Comparison::ArrayContainsAny;
    case DataFilter::In:
      return Comparison::In;
    case DataFilter::NotIn:
      return Comparison::NotIn;
    default:
      return std::nullopt;
  }
}

// The first test goes by the enum's declaration order: whatever is declared up to
// GreaterThanOrEqual counts, so a new enumerator put there becomes an inequality too.
bool IsInequality(Comparison p_comparison) {
  return p_comparison <= Comparison::GreaterThanOrEqual || p_comparison == Comparison::NotEqual ||
         p_comparison == Comparison::NotIn;
}

/// The service orders by the fields of inequalities and by name too. A cursor and a reversed order need that in words.
void CompleteOrders(Query& p_query) {
  // Read before anything is appended: added orders take the direction of the last order that was
  // asked for, ascending if there is none.
  const bool isDescending = !p_query.orders.empty() && p_query.orders.back().isDescending;
  std::set<std::string> fields;
  for (const auto& condition : p_query.conditions) {
    if (IsInequality(condition.comparison)) fields.insert(condition.field);
  }
  fields.insert(Query::Name);
  for (const auto& order : p_query.orders) fields.erase(order.field);
  // The name leaves the set so that it comes last, where it settles ties. With the condition score
  // > 5 and no order, the result is score, then name; a query that orders by name itself gets no
  // second one.
  const bool needsName = fields.erase(Query::Name) > 0;
  for (const std::string& field : fields) p_query.orders.push_back({field, isDescending});
  if (needsName) p_query.orders.push_back({Query::Name, isDescending});
}

// Gives one value for each order, in their sequence. As a start, a cursor before the document
// includes it; as an end, it leaves it out.
Query::Cursor MakeCursor(const Query& p_query, const DataDocument& p_document, bool p_isBefore) {
  Query::Cursor cursor{{}, p_isBefore};
  for (const auto& order : p_query.orders) {
    if (order.field == Query::Name) {
      // Names are whole paths here: document d7 of the collection sets becomes "sets/d7".
      cursor.values.push_back(p_query.path + "/" + p_document.Id);
    } else if (p_document.ContainsField(order.field)) {
      cursor.values.push_back(*p_document.Content().Find(order.field));
    } else {
      throw ArgumentError("the query of " + p_query.path + " can't go on from document \"" + p_document.Id +
                          "\", which has no field " + order.field);
    }
  }
  return cursor;
}

// --- The service's order of values

/// Kinds come one after the other, and numbers count as one kind.
int RankOf(const Value& p_value) {
  switch (p_value.GetKind()) {
    case Value::Kind::Null:
      return 0;
    case Value::Kind::Bool:
      return 1;
    case Value::Kind::Integer:
    case Value::Kind::Double:
      return 2;
    case Value::Kind::Time:
      return 3;
    case Value::Kind::Text:
      return 4;
    case Value::Kind::Bytes:
      return 5;
    case Value::Kind::List:
      return 6;
    case Value::Kind::Map:
      return 7;
  }
  return 8;
}

// Two integers are compared as such because a double can't hold all of them: 9007199254740993
// would become 9007199254740992 and tie with it. A mixed pair, such as 2 and 2.5, goes by doubles.
std::weak_ordering CompareNumbers(const Value& p_a, const Value& p_b) {
  if (p_a.GetKind() == Value::Kind::Integer && p_b.GetKind() == Value::Kind::Integer) {
    return p_a.AsInteger() <=> p_b.AsInteger();
  }
  const double a = p_a.AsDouble();
  const double b = p_b.AsDouble();
  // With a NaN on the left only, this is false <=> true, hence less; two NaNs tie. The comparisons
  // below would make NaN equal to every number, which is no valid order for sorting.
  if (std::isnan(a) || std::isnan(b)) return std::isnan(b) <=> std::isnan(a);  // before all others
  return a < b ? std::weak_ordering::less : a > b ? std::weak_ordering::greater : std::weak_ordering::equivalent;
}

std::weak_ordering Compare(const Value& p_a, const Value& p_b);

std::weak_ordering CompareMembers(const Value::Member& p_a, const Value::Member& p_b) {
  const std::weak_ordering byName = p_a.first <=> p_b.first;
  return byName != 0 ? byName : Compare(p_a.second, p_b.second);
}

// Different ranks decide at once, so below both values are of one kind, or both are numbers. Lists
// and maps go item by item, and a shorter one that matches so far comes first: [1, 2] before [1,
// 2, 0].
std::weak_ordering Compare(const Value& p_a, const Value& p_b) {
  const int rank = RankOf(p_a);
  if (rank != RankOf(p_b)) return rank <=> RankOf(p_b);
  switch (p_a.GetKind()) {
    case Value::Kind::Null:
      return std::weak_ordering::equivalent;
    case Value::Kind::Bool:
      return p_a.AsBool() <=> p_b.AsBool();
    case Value::Kind::Integer:
    case Value::Kind::Double:
      return CompareNumbers(p_a, p_b);
    case Value::Kind::Time:
      return p_a.AsTime() <=> p_b.AsTime();
    case Value::Kind::Text:
      return p_a.AsText() <=> p_b.AsText();
    case Value::Kind::Bytes:
      return p_a.AsBytes() <=> p_b.AsBytes();
    case Value::Kind::List:
      return std::lexicographical_compare_three_way(p_a.Items().begin(), p_a.Items().end(), p_b.Items().begin(),
                                                    p_b.Items().end(), Compare);
    case Value::Kind::Map:  // the client sorts the members by name
      return std::lexicographical_compare_three_way(p_a.Members().begin(), p_a.Members().end(), p_b.Members().begin(),
                                                    p_b.Members().end(), CompareMembers);
  }
  return std::weak_ordering::equivalent;
}

void Sort(const Query& p_query, std::vector<DataDocument>& p_documents) {
  const auto isBefore = [&](const DataDocument& p_a, const DataDocument& p_b) {
    for (const auto& order : p_query.orders) {
      // A field that is absent reads as this default value, so two documents without it tie and
      // the next order decides. It is static because read returns a reference.
      static const Value missing;
      const auto read = [&](const DataDocument& p_document) -> const Value& {
        const Value* value = p_document.Content().Find(order.field);
        return value ? *value : missing;
      };
      const std::weak_ordering compared =
          order.field == Query::Name ? std::weak_ordering(p_a.Id <=> p_b.Id) : Compare(read(p_a), read(p_b));
      // Ties must not get here: in a descending order each document would come before the other,
      // which std::sort doesn't allow. With 3 and 7, ascending gives true and descending false.
      if (compared != 0) return (compared < 0) != order.isDescending;
    }
    return false;
  };
  std::ranges::sort(p_documents, isBefore);
}

// Cuts the id out of the path: "sets/d7" gives "d7", and a path without a slash stays whole, as
// npos + 1 is 0.
DataDocument MakeDocument(const std::string& p_path, const Document& p_document, DataChangeType p_change) {
  DataDocument document(p_path.substr(p_path.rfind('/') + 1), p_document.content);
  document.ChangeType = p_change;
  return document;
}

}  // namespace

Query MakeQuery(const std::string& p_path, const DataFilters& p_filters) {
  Query query{.path = p_path};
  for (const DataFilter& filter : p_filters) {
    if (const auto comparison = ComparisonOf(filter.Condition)) {
      // These compare with a list, which the filter keeps in Values instead of Value.
      const bool takesList = *comparison == Comparison::In || *comparison == Comparison::NotIn ||
                             *comparison == Comparison::ArrayContainsAny;
      query.conditions.push_back({filter.Name, *comparison, takesList ? Value(filter.Values) : filter.Value});
    } else if (filter.Condition == DataFilter::OrderBy || filter.Condition == DataFilter::OrderByDescending) {
      query.orders.push_back({filter.Name, filter.Condition == DataFilter::OrderByDescending});
    } else if (filter.Condition == DataFilter::Limit || filter.Condition == DataFilter::LimitToLast) {
      // There is one limit, so the last limit filter wins, count and direction together.
      query.limit = filter.Count;
      query.isLimitToLast = filter.Condition == DataFilter::LimitToLast;
    }
  }
  if (!query.IsDocument()) CompleteOrders(query);
  for (const DataFilter& filter : p_filters) {  // they need all orders
    const bool isBefore = filter.Condition == DataFilter::StartAt || filter.Condition == DataFilter::EndBefore;
    if (filter.Condition == DataFilter::StartAt || filter.Condition == DataFilter::StartAfter) {
      query.start = MakeCursor(query, filter.Cursor, isBefore);
    } else if (filter.Condition == DataFilter::EndBefore || filter.Condition == DataFilter::EndAt) {
      query.end = MakeCursor(query, filter.Cursor, isBefore);
    }
  }
  return query;
}

DataCollection MakeCollection(const Query& p_query, const Documents& p_documents) {
  DataCollection all;
  for (const auto& [path, document] : p_documents) {
    all.Documents.push_back(MakeDocument(path, document, DataChangeType::Unknown));
  }
  Sort(p_query, all.Documents);
  return all;
}

// Compares two whole states. Before {a, b} and now {b, c}, with a new update time for b, give a
// removed, c added and b modified. An empty p_before makes every document an added one. The
// query's order holds within each group, not across them.
DataCollection MakeChanges(const Query& p_query, const Documents& p_before, const Documents& p_now) {
  std::vector<DataDocument> removed, added, modified;
  for (const auto& [path, document] : p_before) {
    if (!p_now.contains(path)) removed.push_back(MakeDocument(path, document, DataChangeType::Removed));
  }
  for (const auto& [path, document] : p_now) {
    const auto before = p_before.find(path);
    if (before == p_before.end()) {
      added.push_back(MakeDocument(path, document, DataChangeType::Added));
    } else if (before->second.updateTime != document.updateTime) {
      modified.push_back(MakeDocument(path, document, DataChangeType::Modified));
    }
  }
  DataCollection changes;
  for (auto* some : {&removed, &added, &modified}) {
    Sort(p_query, *some);
    std::ranges::move(*some, std::back_inserter(changes.Documents));
  }
  return changes;
}

}  // namespace orlax::firestore
