#pragma once

#include <string>
#include <vector>

#include "match_data/DataDocument.h"

namespace orlax {

/// One condition of a query. A list of them applies in its order.
///
///   const DataFilters lastAces{{.Condition = DataFilter::EqualTo, .Name = "type", .Value = "ace"},
///                              {.Condition = DataFilter::OrderByDescending, .Name = "timestamp"},
///                              {.Condition = DataFilter::Limit, .Count = 5}};
struct DataFilter {
  enum FilterCondition {
    EqualTo = 0,  // the first seven compare the field `Name` with `Value`
    NotEqualTo = 1,
    LessThan = 2,
    LessThanOrEqualTo = 3,
    GreaterThan = 4,
    GreaterThanOrEqualTo = 5,
    ArrayContains = 6,
    ArrayContainsAny = 7,  // these three with `Values`
    In = 8,
    NotIn = 9,
    OrderBy = 10,  // by the field `Name`
    OrderByDescending = 11,
    Limit = 12,  // the first `Count` documents
    LimitToLast = 13,
    StartAt = 14,  // these four at the document `Cursor`
    StartAfter = 15,
    EndBefore = 16,
    EndAt = 17
  };

  FilterCondition Condition = EqualTo;
  std::string Name = {};
  orlax::Value Value = {};
  std::vector<orlax::Value> Values = {};
  int Count = 0;
  DataDocument Cursor = {};  // a document of the same collection
};
ORLAX_ENUM_NAMES(DataFilter::FilterCondition, EqualTo, NotEqualTo, LessThan, LessThanOrEqualTo, GreaterThan,
                 GreaterThanOrEqualTo, ArrayContains, ArrayContainsAny, In, NotIn, OrderBy, OrderByDescending, Limit,
                 LimitToLast, StartAt, StartAfter, EndBefore, EndAt)

using DataFilters = std::vector<DataFilter>;

}  // namespace orlax
