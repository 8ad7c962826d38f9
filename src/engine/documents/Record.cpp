/*
 * Carries data between `Value` trees and plain records by means of tables that hold the name,
 * offset and type of each member. `MemberNotes` fills such a table from a sample record; reading,
 * writing and comparing then add the offset to a record's address and call the functions of the
 * member's type. The `Read` functions convert between kinds where that makes sense. What doesn't
 * fit ends in `ReadState::Misfit`, which returns false in lenient reading and otherwise throws
 * with the path to the value.
 */
#include "engine/documents/Record.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Error.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace orlax::detail {

namespace {

template <class Number>
bool ParseNumber(std::string_view p_text, Number& p_target) {
  std::string_view text = Trimmed(p_text);
  // `from_chars` knows no plus sign, so "+5" is read as "5". "+-5" keeps its plus and fails, where
  // it would otherwise pass as -5.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  const auto number = NumberFromText<Number>(text);
  // A text that is no number leaves the target as it was, which the callers rely on in lenient
  // reading.
  if (number) p_target = *number;
  return number.has_value();
}

template <class Number>
std::string TextOf(Number p_number) {
  char text[32];
  return std::string(text, std::to_chars(text, text + sizeof text, p_number).ptr);
}

/// What came instead, for messages.
std::string Describe(const Value& p_value) {
  switch (p_value.GetKind()) {
    case Value::Kind::Bool:
      return p_value.AsBool() ? "true" : "false";
    case Value::Kind::Integer:
      return TextOf(p_value.AsInteger());
    case Value::Kind::Double:
      return TextOf(p_value.AsDouble());
    case Value::Kind::Text: {
      constexpr std::size_t longest = 40;
      const std::string& text = p_value.AsText();
      return "\"" + text.substr(0, longest) + (text.size() > longest ? "...\"" : "\"");
    }
    default:
      return std::string(NameOf(p_value.GetKind()));
  }
}

/// The place of the member with that name, or the number of members. Documents mostly keep the order of the record, so
/// the search begins where the last one ended.
std::size_t FindMember(const std::vector<MemberInfo>& p_members, std::string_view p_name, std::size_t p_start,
                       bool p_anyCase) {
  const std::size_t count = p_members.size();
  // Goes round once: of four members and from place 2, it tries 2, 3, 0 and 1. A start just past
  // the last member wraps to 0 at once.
  for (std::size_t i = 0, place = p_start; i < count; ++i, ++place) {
    if (place >= count) place = 0;
    if (p_members[place].name == p_name) return place;
  }
  // Other spellings count only after the whole round, so an exact name wins wherever it stands. If
  // this search fails too, its end iterator gives the number of members.
  if (!p_anyCase) return count;
  const auto found = std::find_if(p_members.begin(), p_members.end(),
                                  [&](const MemberInfo& p_member) { return EqualInAnyCase(p_member.name, p_name); });
  return static_cast<std::size_t>(found - p_members.begin());
}

const void* MemberOf(const void* p_record, const MemberInfo& p_member) {
  return static_cast<const char*>(p_record) + p_member.offset;
}

}  // namespace

void MemberNotes::AddOne(std::string_view& p_names, const void* p_member, const MemberType* p_type) {
  // Each call takes one name off the front: "id, name" gives "id" and leaves " name", which is
  // trimmed in the next call. The last name has no comma and reaches to the end.
  const std::size_t comma = std::min(p_names.find(','), p_names.size());
  // The member has to lie within the sample; its distance from the start then holds for every
  // record of that type.
  const auto offset = static_cast<const char*>(p_member) - static_cast<const char*>(_sample);
  _info.members.push_back({Trimmed(p_names.substr(0, comma)), static_cast<std::size_t>(offset), p_type});
  p_names.remove_prefix(std::min(comma + 1, p_names.size()));
}

bool ReadState::Misfit(std::string_view p_expected, const Value& p_value) const {
  // The false tells the caller that the value was not taken, so a `Read` can return this result
  // directly.
  if (_manner == Reading::Lenient) return false;
  throw FormatError(Place() + ": expected " + std::string(p_expected) + ", found " + Describe(p_value));
}

std::string ReadState::Place() const {
  std::string place;
  // Runs from the innermost step outwards and so puts each part in front: "name", then "[2].name",
  // then "items[2].name". Steps without a name are list items, and no dot goes before a bracket.
  for (const Step* step = _last; step; step = step->_before) {
    const std::string part = step->_name.empty() ? "[" + std::to_string(step->_index) + "]" : std::string(step->_name);
    place = part + (place.empty() || place[0] == '[' ? "" : ".") + place;
  }
  return place.empty() ? "document" : place;
}

bool Read(const Value& p_value, bool& p_target, ReadState& p_state) {
  switch (p_value.GetKind()) {
    case Value::Kind::Null:
      return true;
    case Value::Kind::Bool:
      p_target = p_value.AsBool();
      return true;
    case Value::Kind::Integer:
    case Value::Kind::Double:
      // Any number but zero is true. Texts are held to the four words below, so the number 1 is
      // true while the text "1" is a misfit.
      p_target = p_value.AsDouble() != 0;
      return true;
    case Value::Kind::Text: {
      const std::string_view text = Trimmed(p_value.AsText());
      const bool isTrue = EqualInAnyCase(text, "true") || EqualInAnyCase(text, "yes");  // as older YAML has it, too
      if (!isTrue && !EqualInAnyCase(text, "false") && !EqualInAnyCase(text, "no")) break;
      p_target = isTrue;
      return true;
    }
    default:
      break;
  }
  return p_state.Misfit("true or false", p_value);
}

bool Read(const Value& p_value, double& p_target, ReadState& p_state) {
  if (p_value.IsNull()) return true;
  if (p_value.IsNumber()) {
    p_target = p_value.AsDouble();
    return true;
  }
  return (p_value.IsText() && ParseNumber(p_value.AsText(), p_target)) || p_state.Misfit("a number", p_value);
}

bool Read(const Value& p_value, float& p_target, ReadState& p_state) {
  // Starts from the present value, so that null, which leaves `number` alone, also leaves the
  // target unchanged.
  double number = p_target;
  if (!Read(p_value, number, p_state)) return false;
  // Checked before the cast, since 1e39 is a fine double but beyond any float. Infinity and NaN
  // have counterparts in a float and pass.
  if (std::isfinite(number) && std::abs(number) > std::numeric_limits<float>::max()) {
    return p_state.Misfit("a number of single precision", p_value);
  }
  p_target = static_cast<float>(number);
  return true;
}

bool Read(const Value& p_value, std::string& p_target, ReadState& p_state) {
  switch (p_value.GetKind()) {
    case Value::Kind::Null:
      // Null empties a text, whereas the other `Read` functions here keep the old value.
      p_target.clear();
      return true;
    case Value::Kind::Text:
      p_target = p_value.AsText();
      return true;
    case Value::Kind::Bool:
    case Value::Kind::Integer:
    case Value::Kind::Double:
      // Numbers appear in their shortest form, so the double 2.0 becomes "2". Texts are handled
      // apart because `Describe` would quote and shorten them.
      p_target = Describe(p_value);
      return true;
    case Value::Kind::Time:
      p_target = p_value.AsTime().ToIso();
      return true;
    default:
      return p_state.Misfit("a text", p_value);
  }
}

bool Read(const Value& p_value, Timestamp& p_target, ReadState& p_state) {
  if (p_value.GetKind() == Value::Kind::Time) {
    p_target = p_value.AsTime();
    return true;
  }
  if (p_value.IsText()) {
    if (const std::optional<Timestamp> time = Timestamp::Parse(p_value.AsText())) {
      p_target = *time;
      return true;
    }
  }
  std::int64_t milliseconds = p_target.ToMilliseconds();
  // Null ends here, since setting the time from `milliseconds` would lose anything finer that the
  // target holds.
  if (p_value.IsNull()) return true;
  // Everything else counts as milliseconds, including a text of digits that `Timestamp::Parse`
  // turned down.
  if (!ReadInteger(p_value, milliseconds, Timestamp::MinSeconds * 1000, Timestamp::MaxSeconds * 1000, p_state)) {
    return false;
  }
  p_target = Timestamp::FromMilliseconds(milliseconds);
  return true;
}

bool ReadInteger(const Value& p_value, std::int64_t& p_target, std::int64_t p_min, std::int64_t p_max,
                 ReadState& p_state) {
  std::int64_t number = 0;
  switch (p_value.GetKind()) {
    case Value::Kind::Null:
      return true;
    case Value::Kind::Integer:
      number = p_value.AsInteger();
      break;
    case Value::Kind::Double: {
      const double value = p_value.AsDouble();
      // NaN fails the first test, as it equals nothing, and infinity the second. The bound also
      // keeps the cast defined, which it isn't for values outside 64 bits.
      if (std::trunc(value) != value || std::abs(value) >= 0x1p63) return p_state.Misfit("a whole number", p_value);
      number = static_cast<std::int64_t>(value);
      break;
    }
    case Value::Kind::Text:
      if (!ParseNumber(p_value.AsText(), number)) return p_state.Misfit("a whole number", p_value);
      break;
    default:
      return p_state.Misfit("a whole number", p_value);
  }
  // Both bounds are allowed values. The target is set only after this test, so a misfit never
  // leaves a number out of range in it.
  if (number < p_min || number > p_max) {
    return p_state.Misfit("a whole number from " + std::to_string(p_min) + " to " + std::to_string(p_max), p_value);
  }
  p_target = number;
  return true;
}

bool ReadRecordMembers(const RecordInfo& p_info, const Value& p_value, void* p_record, ReadState& p_state) {
  if (p_value.IsNull()) return true;
  if (!p_value.IsMap()) return p_state.Misfit("a map", p_value);
  std::size_t next = 0;
  for (const auto& [name, value] : p_value.Members()) {
    const std::size_t place = FindMember(p_info.members, name, next, p_state.anyCase);
    // Names that the record doesn't know are skipped without moving `next`, and members that the
    // document lacks keep their values.
    if (place == p_info.members.size()) continue;
    const MemberInfo& member = p_info.members[place];
    // Puts the member's name on the path that `Place` reports, so it has to live while the member
    // is read.
    const ReadState::Step step(p_state, member.name);
    // The result is ignored on purpose of the lenient manner: one misfit leaves that member alone
    // and the rest are still read. In the strict manner the exception ends the loop.
    member.type->read(value, static_cast<char*>(p_record) + member.offset, p_state);
    next = place + 1;
  }
  return true;
}

Value WriteRecordMembers(const RecordInfo& p_info, const void* p_record) {
  Value::MemberList members;
  members.reserve(p_info.members.size());
  // Every member is written, in the order of the table, so reading the result back finds each name
  // at the first try.
  for (const MemberInfo& member : p_info.members) {
    members.emplace_back(member.name, member.type->write(MemberOf(p_record, member)));
  }
  return members;
}

bool RecordsEqual(const RecordInfo& p_info, const void* p_a, const void* p_b) {
  // Stops at the first difference; a type without members makes any two records equal.
  return std::all_of(p_info.members.begin(), p_info.members.end(), [&](const MemberInfo& p_member) {
    return p_member.type->equal(MemberOf(p_a, p_member), MemberOf(p_b, p_member));
  });
}

}  // namespace orlax::detail
