/*
 * Converts metadata values from one kind to another and keeps them as a list of keys and values.
 * ConvertMetadata visits the variant with a Converter for the wanted kind, which reads text,
 * converts numbers or writes them as text, and a conversion without a result ends as T(). Set and
 * Find go through the entries from the front, which suits short lists, and entries stay in the
 * order in which their keys were first set.
 */
#include "tracking_api/Metadata.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>
#include <type_traits>

#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace orlax {

namespace {

template <class T>
std::optional<T> ReadNumber(std::string_view p_text) {
  std::string text(Trimmed(p_text));
  if (text.starts_with('+')) text.erase(0, 1);
  // " +1,234.5 " is read as 1234.5 for a floating-point kind. For an integer kind the comma stays
  // in the text that NumberFromText gets.
  if constexpr (std::is_floating_point_v<T>) std::erase(text, ',');  // groups of thousands
  return NumberFromText<T>(text);
}

std::optional<bool> ReadBool(std::string_view p_text) {
  std::string text(Trimmed(p_text));
  // Folds just A to Z, independent of the locale. "TRUE" is read as true, while "1" is neither
  // word and gives no value.
  std::transform(text.begin(), text.end(), text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
  if (text == "true") return true;
  if (text == "false") return false;
  return std::nullopt;
}

template <class T>
std::string WriteNumber(T p_number) {
  // Wide enough for the shortest form of a double and for the 20 characters of the smallest 64-bit
  // integer.
  char text[64];
  return std::string(text, std::to_chars(text, text + sizeof(text), p_number).ptr);
}

template <class T, class From>
std::optional<T> ConvertNumber(From p_number) {
  if constexpr (std::is_same_v<T, bool>) {
    // Comes before the rounding below, so that 0.4 is true and isn't rounded to 0 first.
    return p_number != 0;
  } else if constexpr (std::is_floating_point_v<T> || std::is_same_v<From, bool>) {
    return static_cast<T>(p_number);
  } else if constexpr (std::is_floating_point_v<From>) {
    // In the default rounding mode 2.5 becomes 2 and 3.5 becomes 4.
    const double rounded = std::nearbyint(static_cast<double>(p_number));
    // The upper limit itself is a power of two, so it has an exact double.
    const double limit = -static_cast<double>(std::numeric_limits<T>::min());
    // For 32 bits the limit is 2147483648: 2147483647.4 rounds to a value below it and passes,
    // 2147483647.6 rounds onto it and gives nothing. Written as a negation because NaN fails both
    // comparisons and has to end here too.
    if (!(rounded >= -limit && rounded < limit)) return std::nullopt;
    return static_cast<T>(rounded);
  } else {
    // A bool has been handled above; std::in_range doesn't accept that type. 3000000000 gives
    // nothing for a 32-bit kind.
    if (!std::in_range<T>(p_number)) return std::nullopt;
    return static_cast<T>(p_number);
  }
}

// One overload per family of source kinds: nothing, text, and a template that takes the numbers
// and bool.
template <class T>
struct Converter {
  std::optional<T> operator()(std::monostate) const { return std::nullopt; }
  std::optional<T> operator()(const std::string& p_text) const {
    if constexpr (std::is_same_v<T, std::string>) {
      return p_text;
    } else if constexpr (std::is_same_v<T, bool>) {
      return ReadBool(p_text);
    } else {
      return ReadNumber<T>(p_text);
    }
  }
  template <class From>
  std::optional<T> operator()(From p_number) const {
    if constexpr (!std::is_same_v<T, std::string>) {
      return ConvertNumber<T>(p_number);
    } else if constexpr (std::is_same_v<From, bool>) {
      return p_number ? "True" : "False";
    } else {
      return WriteNumber(p_number);
    }
  }
};

}  // namespace

template <class T>
T ConvertMetadata(const MetadataValue& p_value) {
  // A failed conversion can't be told from a real 0, false or empty text here.
  return std::visit(Converter<T>(), p_value).value_or(T());
}

// The template's body is visible in this file alone, so a kind that callers convert to needs its
// line here or the program won't link.
template std::int32_t ConvertMetadata(const MetadataValue&);
template std::int64_t ConvertMetadata(const MetadataValue&);
template float ConvertMetadata(const MetadataValue&);
template double ConvertMetadata(const MetadataValue&);
template bool ConvertMetadata(const MetadataValue&);
template std::string ConvertMetadata(const MetadataValue&);

void Metadata::Set(std::string_view p_key, MetadataValue p_value) {
  for (Entry& entry : _entries) {
    if (entry.first != p_key) continue;
    // Replaced in place, so the key keeps its position.
    entry.second = std::move(p_value);
    return;
  }
  _entries.emplace_back(p_key, std::move(p_value));
}

const MetadataValue* Metadata::Find(std::string_view p_key) const {
  const auto found = std::find_if(_entries.begin(), _entries.end(), [&](const Entry& e) { return e.first == p_key; });
  // Points into the vector: a later Set with a new key may move the entries and leave the pointer
  // dangling.
  return found == _entries.end() ? nullptr : &found->second;
}

}  // namespace orlax
