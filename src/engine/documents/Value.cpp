/*
 * Gives access to a document tree whose lists and maps are shared between copies until one is
 * changed. Reading goes straight to the shared content, while each change passes through
 * ChangeItems or ChangeMembers, which first make that content the value's own. The typed getters
 * raise FormatError on a wrong kind; lookups by name, index or path answer with a null value or a
 * null pointer instead. Maps are plain lists of members in document order, so finding a name is a
 * linear search from the back.
 */
#include "engine/documents/Value.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Error.h"
#include "engine/core/Number.h"

namespace orlax {

namespace {

// Lookups return references, so a miss needs an object that outlives the call. It also lets
// lookups be chained through levels that don't exist.
const Value s_nothing;

[[noreturn]] void ThrowKind(Value::Kind p_expected, const Value& p_value) {
  throw FormatError("expected " + std::string(NameOf(p_expected)) + ", found " +
                    std::string(NameOf(p_value.GetKind())));
}

/// The content of a shared list or map, for one value alone.
template <class Content>
Content& Own(std::shared_ptr<Content>& p_content) {
  // Only this level is copied. Lists and maps inside stay shared and are separated when they are
  // changed themselves. A reference obtained here must not be written through after the value has
  // been copied, as the copy would change with it.
  if (p_content.use_count() > 1) {
    p_content = std::make_shared<Content>(*p_content);
  } else {
    // The last other user may have been on another thread. Taking and dropping a share puts its reads before our
    // change.
    const std::shared_ptr<Content> share = p_content;
  }
  return *p_content;
}

/// The last one counts when a document gives a name twice.
template <class Members>
auto FindLast(Members& p_members, std::string_view p_name) {
  return std::find_if(p_members.rbegin(), p_members.rend(),
                      [&](const Value::Member& p_member) { return p_member.first == p_name; });
}

}  // namespace

std::string_view NameOf(Value::Kind p_kind) {
  // Has to keep the order of Kind, which in turn follows the order of the variant's types:
  // Kind::Text is 4 and picks "a text".
  static constexpr std::string_view names[] = {"nothing", "true or false", "a whole number", "a number", "a text",
                                               "a time",  "bytes",         "a list",         "a map"};
  return names[static_cast<std::size_t>(p_kind)];
}

bool Value::AsBool() const {
  if (const bool* value = std::get_if<bool>(&_data)) return *value;
  ThrowKind(Kind::Bool, *this);
}

std::int64_t Value::AsInteger() const {
  if (const std::int64_t* value = std::get_if<std::int64_t>(&_data)) return *value;
  if (const double* value = std::get_if<double>(&_data)) {
    // 2^63 itself is the first double that doesn't fit.
    if (std::trunc(*value) == *value && *value >= -0x1p63 && *value < 0x1p63) return static_cast<std::int64_t>(*value);
  }
  ThrowKind(Kind::Integer, *this);
}

double Value::AsDouble() const {
  if (const double* value = std::get_if<double>(&_data)) return *value;
  // Whole numbers beyond 2^53 may be rounded here.
  if (const std::int64_t* value = std::get_if<std::int64_t>(&_data)) return static_cast<double>(*value);
  ThrowKind(Kind::Double, *this);
}

const std::string& Value::AsText() const {
  if (const std::string* value = std::get_if<std::string>(&_data)) return *value;
  ThrowKind(Kind::Text, *this);
}

Timestamp Value::AsTime() const {
  if (const Timestamp* value = std::get_if<Timestamp>(&_data)) return *value;
  ThrowKind(Kind::Time, *this);
}

const Value::ByteList& Value::AsBytes() const {
  if (const auto* value = std::get_if<std::shared_ptr<const ByteList>>(&_data)) return **value;
  ThrowKind(Kind::Bytes, *this);
}

const Value::ValueList& Value::Items() const {
  if (const auto* value = std::get_if<std::shared_ptr<ValueList>>(&_data)) return **value;
  ThrowKind(Kind::List, *this);
}

const Value::MemberList& Value::Members() const {
  if (const auto* value = std::get_if<std::shared_ptr<MemberList>>(&_data)) return **value;
  ThrowKind(Kind::Map, *this);
}

const Value& Value::operator[](std::string_view p_name) const {
  if (!IsMap()) return s_nothing;
  const auto found = FindLast(Members(), p_name);
  return found == Members().rend() ? s_nothing : found->second;
}

const Value& Value::At(std::size_t p_index) const {
  return IsList() && p_index < Items().size() ? Items()[p_index] : s_nothing;
}

// Takes one name per round: "rows.1.id" looks up "rows", then item 1, then "id". In a map a number
// is an ordinary name, and a member whose own name contains a dot can't be reached.
const Value* Value::Find(std::string_view p_path) const {
  const Value* place = this;
  while (true) {
    const std::size_t dot = p_path.find('.');
    const std::string_view name = p_path.substr(0, dot);
    if (place->IsMap()) {
      const MemberList& members = place->Members();
      const auto found = FindLast(members, name);
      if (found == members.rend()) return nullptr;
      place = &found->second;
    } else {
      const auto index = NumberFromText<std::size_t>(name);
      if (!index || !place->IsList() || *index >= place->Items().size()) return nullptr;
      place = &place->Items()[*index];
    }
    if (dot == std::string_view::npos) return place;
    p_path.remove_prefix(dot + 1);
  }
}

std::size_t Value::Size() const {
  if (IsList()) return Items().size();
  return IsMap() ? Members().size() : 0;
}

Value::ValueList& Value::ChangeItems() {
  // Null has no content to share, so it gets an empty list first; other kinds fall through to the
  // error.
  if (IsNull()) _data = std::make_shared<ValueList>();
  if (auto* items = std::get_if<std::shared_ptr<ValueList>>(&_data)) return Own(*items);
  ThrowKind(Kind::List, *this);
}

Value::MemberList& Value::ChangeMembers() {
  if (IsNull()) _data = std::make_shared<MemberList>();
  if (auto* members = std::get_if<std::shared_ptr<MemberList>>(&_data)) return Own(*members);
  ThrowKind(Kind::Map, *this);
}

// The new value is held by the parameter before the members are made this value's own. Setting a
// map as a member of itself therefore stores the earlier state and creates no cycle.
void Value::Set(std::string_view p_name, Value p_value) {
  MemberList& members = ChangeMembers();
  // Of several members with this name, the one that lookups see is replaced, and it keeps its
  // place in the order.
  const auto found = FindLast(members, p_name);
  if (found != members.rend()) {
    found->second = std::move(p_value);
  } else {
    members.emplace_back(p_name, std::move(p_value));
  }
}

void Value::Remove(std::string_view p_name) {
  // Removes all members of this name; taking only the last would bring an earlier one back into
  // view.
  std::erase_if(ChangeMembers(), [&](const Member& p_member) { return p_member.first == p_name; });
}

void Value::Append(Value p_value) {
  ChangeItems().push_back(std::move(p_value));
}

bool Value::operator==(const Value& p_other) const {
  // An integer 1 and a double 1.0 are thus unequal, though both can be read as either.
  if (GetKind() != p_other.GetKind()) return false;
  switch (GetKind()) {
    case Kind::Bytes:
      // The variant's own comparison would compare the pointers, not the bytes; lists and maps
      // need their own cases for the same reason.
      return AsBytes() == p_other.AsBytes();
    case Kind::List:
      // Shared content is equal without a walk through it. This holds even with a NaN inside,
      // which would make two separate lists unequal.
      return &Items() == &p_other.Items() || Items() == p_other.Items();
    case Kind::Map: {
      const MemberList& mine = Members();
      const MemberList& others = p_other.Members();
      if (&mine == &others) return true;
      return mine.size() == others.size() && std::all_of(mine.begin(), mine.end(), [&](const Member& p_member) {
               // The position comes from the address, so the lambda has to take the member by
               // reference. Maps in the same order are compared pair by pair this way, and a
               // search is needed only where the names differ.
               const Member& opposite = others[static_cast<std::size_t>(&p_member - mine.data())];
               if (opposite.first == p_member.first) return opposite.second == p_member.second;
               const auto found = FindLast(others, p_member.first);
               return found != others.rend() && found->second == p_member.second;
             });
    }
    default:
      return _data == p_other._data;
  }
}

}  // namespace orlax
