#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/documents/Timestamp.h"

namespace orlax {

/// Any document or part of one, whatever it came from: JSON, YAML, BSON, the cloud database. Copies are cheap: lists
/// and maps are shared until one side changes them, and may be read on several threads.
class Value {
 public:
  enum class Kind : std::uint8_t { Null, Bool, Integer, Double, Text, Time, Bytes, List, Map };
  using ByteList = std::vector<std::uint8_t>;
  using ValueList = std::vector<Value>;
  using Member = std::pair<std::string, Value>;
  using MemberList = std::vector<Member>;  // in order of the document

  /// Readers refuse documents that are nested deeper, so that nobody who walks a document runs out of stack.
  static constexpr std::size_t MostDepth = 256;

  Value() = default;
  Value(std::nullptr_t) {}
  template <std::same_as<bool> B>  // a pointer doesn't count
  Value(B p_value) : _data(p_value) {}
  template <class I>
  requires(std::is_integral_v<I> && !std::is_same_v<I, bool>) Value(I p_value)
      : _data(static_cast<std::int64_t>(p_value)) {}
  template <class F>
  requires std::is_floating_point_v<F> Value(F p_value) : _data(static_cast<double>(p_value)) {}
  Value(std::string p_value) : _data(std::move(p_value)) {}
  Value(std::string_view p_value) : _data(std::string(p_value)) {}
  Value(const char* p_value) : _data(std::string(p_value)) {}
  Value(Timestamp p_value) : _data(p_value) {}
  Value(ByteList p_value) : _data(std::make_shared<const ByteList>(std::move(p_value))) {}
  Value(ValueList p_value) : _data(std::make_shared<ValueList>(std::move(p_value))) {}
  Value(MemberList p_value) : _data(std::make_shared<MemberList>(std::move(p_value))) {}

  /// Value::Map({{"id", 7}, {"name", "Ann"}}) and Value::List({1, 2})
  static Value Map(std::initializer_list<Member> p_members = {}) { return Value(MemberList(p_members)); }
  static Value List(std::initializer_list<Value> p_items = {}) { return Value(ValueList(p_items)); }

  Kind GetKind() const { return static_cast<Kind>(_data.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsNumber() const { return GetKind() == Kind::Integer || GetKind() == Kind::Double; }
  bool IsText() const { return GetKind() == Kind::Text; }
  bool IsList() const { return GetKind() == Kind::List; }
  bool IsMap() const { return GetKind() == Kind::Map; }

  // --- What it holds. Another kind raises FormatError that names both.

  bool AsBool() const;
  std::int64_t AsInteger() const;  // a double without fraction counts
  double AsDouble() const;         // an integer counts
  const std::string& AsText() const;
  Timestamp AsTime() const;
  const ByteList& AsBytes() const;
  const ValueList& Items() const;
  const MemberList& Members() const;

  // --- Looking in. All of them take any kind, and give a null value where there is nothing.

  /// A member of a map.
  const Value& operator[](std::string_view p_name) const;
  const Value& operator[](const char* p_name) const { return (*this)[std::string_view(p_name)]; }
  /// An item of a list.
  const Value& At(std::size_t p_index) const;
  /// By a path with dots, "kickoff.timestamp"; a number is a place in a list. Null pointer when the path leads nowhere.
  const Value* Find(std::string_view p_path) const;
  /// Items or members; 0 for anything else.
  std::size_t Size() const;

  // --- Changing. A null value becomes a map or a list.

  void Set(std::string_view p_name, Value p_value);
  void Remove(std::string_view p_name);
  void Append(Value p_value);
  ValueList& ChangeItems();
  MemberList& ChangeMembers();

  /// The same kind and content; the order of a map's members doesn't matter.
  bool operator==(const Value& p_other) const;

 private:
  std::variant<std::monostate, bool, std::int64_t, double, std::string, Timestamp, std::shared_ptr<const ByteList>,
               std::shared_ptr<ValueList>, std::shared_ptr<MemberList>>
      _data;
};

/// For messages: "a text", "a list".
std::string_view NameOf(Value::Kind p_kind);

}  // namespace orlax
