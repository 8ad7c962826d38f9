/*
 * Reads JSON into `Value` trees. Both entry points go through `Parse`, which lets simdjson build
 * its own tree and has `ToValue` copy that recursively. Only a text that fails there is looked at
 * again: once with broken surrogates mended, if a string was at fault, and then with the slower
 * on-demand parser, to name line and column in the `FormatError`. For extended JSON, `ToValue`
 * offers maps to `TypedValue` on the way back up, so inner maps are typed before outer ones.
 */
#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/core/Error.h"
#include "engine/core/Hash.h"
#include "engine/core/Number.h"
#include "engine/documents/Json.h"

namespace orlax {

namespace {

template <class Number>
Value NumberOf(const std::string& p_text) {
  const auto number = NumberFromText<Number>(p_text);
  return number ? Value(*number) : Value();
}

/// What extended JSON writes as a map with one special member, like {"$date": "2024-05-06T14:30:00Z"}. Null when the
/// member isn't special, or its content makes no sense.
Value TypedValue(std::string_view p_name, const Value& p_content) {
  // The content is converted already, so {"$date": {"$numberLong": "1000"}} arrives here as the
  // integer 1000.
  if (p_name == "$date" && p_content.GetKind() == Value::Kind::Integer) {
    const std::int64_t milliseconds = p_content.AsInteger();
    const std::int64_t seconds = milliseconds / 1000;
    // The division rounds toward zero, so a time up to 999 milliseconds before `MinSeconds` would
    // still give `MinSeconds`. Hence the lower bound itself is turned down, while the upper one is
    // let through.
    if (seconds <= Timestamp::MinSeconds || seconds > Timestamp::MaxSeconds) return {};
    return Timestamp::FromMilliseconds(milliseconds);
  }
  if (p_name == "$binary") {
    // Takes both {"$binary": {"base64": "..."}} and {"$binary": "..."}.
    const Value& content = p_content.IsMap() ? p_content["base64"] : p_content;
    if (!content.IsText()) return {};
    const std::string bytes = FromBase64(content.AsText());
    return Value::ByteList(bytes.begin(), bytes.end());
  }
  if (!p_content.IsText()) return {};
  const std::string& text = p_content.AsText();
  if (p_name == "$oid") return text;
  if (p_name == "$date") {
    const std::optional<Timestamp> time = Timestamp::Parse(text);
    return time ? Value(*time) : Value();
  }
  if (p_name == "$numberInt" || p_name == "$numberLong") return NumberOf<std::int64_t>(text);
  if (p_name == "$numberDouble" || p_name == "$numberDecimal") return NumberOf<double>(text);
  return {};
}

Value ToValue(const simdjson::dom::element& p_element, bool p_isExtended) {
  using Type = simdjson::dom::element_type;
  switch (p_element.type()) {
    case Type::ARRAY: {
      const simdjson::dom::array array = p_element;
      Value::ValueList items;
      items.reserve(array.size());
      for (const auto item : array) items.push_back(ToValue(item, p_isExtended));
      return items;
    }
    case Type::OBJECT: {
      const simdjson::dom::object object = p_element;
      Value::MemberList members;
      members.reserve(object.size());
      for (const auto& [name, item] : object) members.emplace_back(name, ToValue(item, p_isExtended));
      // The first member alone decides, and the others are dropped once it gives a typed value.
      // When it gives none, as with {"$numberLong": "abc"}, the map stays an ordinary map.
      if (p_isExtended && !members.empty() && members.front().first.starts_with('$')) {
        Value typed = TypedValue(members.front().first, members.front().second);
        if (!typed.IsNull()) return typed;
      }
      return members;
    }
    case Type::STRING:
      return std::string_view(p_element);
    case Type::INT64:
      return std::int64_t(p_element);
    // simdjson reports this type only for integers beyond the signed 64 bits. As a double they
    // keep their size, but not every digit.
    case Type::UINT64:
      return static_cast<double>(std::uint64_t(p_element));
    case Type::DOUBLE:
      return double(p_element);
    case Type::BOOL:
      return bool(p_element);
    default:
      return {};
  }
}

/// Raises simdjson_error where something is wrong.
void Check(simdjson::ondemand::value p_value, std::size_t p_depth = 1) {
  if (p_depth > Value::MostDepth) throw simdjson::simdjson_error(simdjson::DEPTH_ERROR);
  using Type = simdjson::ondemand::json_type;
  // The on-demand parser checks a value only when it is read, so each one is read as its kind and
  // the result thrown away.
  switch (Type(p_value.type())) {
    case Type::array:
      for (auto item : p_value.get_array()) Check(item.value(), p_depth + 1);
      break;
    case Type::object:
      for (auto member : p_value.get_object()) {
        member.unescaped_key().value();
        Check(member.value(), p_depth + 1);
      }
      break;
    case Type::number:
      p_value.get_number().value();
      break;
    case Type::string:
      p_value.get_string().value();
      break;
    case Type::boolean:
      p_value.get_bool().value();
      break;
    case Type::null:
      if (!p_value.is_null().value()) throw simdjson::simdjson_error(simdjson::N_ATOM_ERROR);
      break;
  }
}

/// " in line 3, column 7", found by reading the text once more; empty when the fault has no single place.
std::string PlaceOfFault(std::string_view p_text) {
  simdjson::ondemand::parser parser;
  const simdjson::padded_string text(p_text);
  simdjson::ondemand::document document;
  if (parser.iterate(text).get(document)) return {};
  try {
    simdjson::ondemand::value value;
    if (!document.get_value().get(value)) Check(value);
  } catch (const simdjson::simdjson_error&) {  // the place is what we came for
  }
  const char* place = nullptr;
  if (document.current_location().get(place)) return {};
  // `place` points into the padded copy, so the offset is taken from there and applied to the
  // original.
  const std::string_view before = p_text.substr(0, static_cast<std::size_t>(place - text.data()));
  const std::size_t lineStart = before.rfind('\n') + 1;  // 0 in the first line
  return " in line " + std::to_string(std::count(before.begin(), before.end(), '\n') + 1) + ", column " +
         std::to_string(before.size() - lineStart + 1);
}

/// Half a character of two halves, as servers leave it when they shorten a text, becomes U+FFFD.
std::string MendSurrogates(std::string p_text) {
  const auto codeAt = [&](std::size_t p_place) {
    unsigned code = 0;
    if (p_text.compare(p_place, 2, "\\u") == 0 && p_place + 6 <= p_text.size()) {
      std::from_chars(p_text.data() + p_place + 2, p_text.data() + p_place + 6, code, 16);
    }
    return code;
  };
  for (std::size_t i = p_text.find('\\'); i != std::string::npos && i + 1 < p_text.size(); i = p_text.find('\\', i)) {
    const unsigned code = codeAt(i);
    const bool isFirstHalf = code >= 0xD800 && code < 0xDC00, isSecondHalf = code >= 0xDC00 && code < 0xE000;
    // A first half was read from six characters, so `i + 6` is at most the size; `compare` would
    // throw beyond that.
    const unsigned next = isFirstHalf ? codeAt(i + 6) : 0;
    if (isFirstHalf && next >= 0xDC00 && next < 0xE000) {
      i += 12;
    } else if (isFirstHalf || isSecondHalf) {
      p_text.replace(i + 2, 4, "FFFD");
      i += 6;
    } else {
      i += 2;
    }
  }
  return p_text;
}

Value Parse(std::string_view p_text, bool p_isExtended) {
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  if (p_text.starts_with(byteOrderMark)) p_text.remove_prefix(byteOrderMark.size());

  // The elements point into the parser's memory, so it has to live until `ToValue` is done.
  simdjson::dom::parser parser;
  // The depth limit makes nesting that is too deep fail in the parser, before `ToValue` recurses
  // into it.
  simdjson::error_code error = parser.allocate(p_text.size(), Value::MostDepth);
  simdjson::dom::element root;
  if (!error) error = parser.parse(p_text.data(), p_text.size()).get(root);
  if (error == simdjson::STRING_ERROR) error = parser.parse(MendSurrogates(std::string(p_text))).get(root);
  if (error) {
    const std::string place = error == simdjson::DEPTH_ERROR ? "" : PlaceOfFault(p_text);
    throw FormatError("JSON can't be read" + place + ": " + simdjson::error_message(error));
  }
  return ToValue(root, p_isExtended);
}

}  // namespace

Value ParseJson(std::string_view p_text) {
  return Parse(p_text, false);
}

Value ParseExtendedJson(std::string_view p_text) {
  return Parse(p_text, true);
}

}  // namespace orlax
