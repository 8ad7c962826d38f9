#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/core/ForEach.h"
#include "engine/core/Number.h"

// Gives the values of an enumeration their names as text, both ways. Stands once after the enumeration, in its
// namespace:
//
//   enum class PlaybackMode { Unknown, Live, Main };
//   ORLAX_ENUM_NAMES(PlaybackMode, Unknown, Live, Main)
#define ORLAX_ENUM_NAMES(Type, ...)                                                                          \
  inline std::span<const ::orlax::EnumName<Type>> EnumNamesOf(Type) {                                        \
    static constexpr ::orlax::EnumName<Type> names[] = {ORLAX_FOR_EACH(ORLAX_ENUM_NAME, Type, __VA_ARGS__)}; \
    return names;                                                                                            \
  }
#define ORLAX_ENUM_NAME(Type, value) {Type::value, #value},

namespace orlax {

template <class E>
struct EnumName {
  E value;
  std::string_view name;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E p_value) {
  EnumNamesOf(p_value);
};

/// The value's name, or its number when it has none.
template <NamedEnum E>
std::string NameOf(E p_value) {
  for (const auto& entry : EnumNamesOf(p_value)) {
    if (entry.value == p_value) return std::string(entry.name);
  }
  return std::to_string(static_cast<std::underlying_type_t<E>>(p_value));
}

/// The value of a name, or of a number as text.
template <NamedEnum E>
std::optional<E> EnumFromName(std::string_view p_text) {
  for (const auto& entry : EnumNamesOf(E())) {
    if (entry.name == p_text) return entry.value;
  }
  const auto number = NumberFromText<std::underlying_type_t<E>>(p_text);
  return number ? std::optional(static_cast<E>(*number)) : std::nullopt;
}

}  // namespace orlax
