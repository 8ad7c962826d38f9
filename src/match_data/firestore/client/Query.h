#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/documents/Value.h"

namespace orlax::firestore {

/// A document as the database holds it.
struct Document {
  Value content;
  Timestamp updateTime;  // another one with each change
};

/// By path: "matches/m/sets/1".
using Documents = std::map<std::string, Document>;

/// One document, when the path leads to one; else those documents of a collection that meet all conditions.
struct Query {
  /// As a field, the document's own name. In cursors its value is the document's path.
  static constexpr const char* Name = "__name__";

  enum class Comparison {
    LessThan = 1,
    LessThanOrEqual,
    GreaterThan,
    GreaterThanOrEqual,
    Equal,
    NotEqual,
    ArrayContains,
    In,
    ArrayContainsAny,
    NotIn
  };
  struct Condition {
    std::string field;  // with dots between nested ones
    Comparison comparison;
    Value value;
  };
  struct Order {
    std::string field;
    bool isDescending = false;
  };
  /// A place between documents, by the values of their order.
  struct Cursor {
    std::vector<Value> values;
    bool isBefore;  // the document with these values, or behind it
  };

  std::string path;
  std::vector<Condition> conditions = {};
  std::vector<Order> orders = {};
  std::optional<int> limit = {};
  bool isLimitToLast = false;  // counted from the end
  std::optional<Cursor> start = {};
  std::optional<Cursor> end = {};

  bool IsDocument() const;
};

}  // namespace orlax::firestore
