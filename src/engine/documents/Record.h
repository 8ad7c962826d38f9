#pragma once

#include <concepts>
#include <limits>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/ForEach.h"
#include "engine/documents/Value.h"

// A record lists its members once, and can then be read from a document by field name, written, and compared:
//
//   struct PlayerImage {
//     std::string url;
//     int size = 0;
//     ORLAX_RECORD(PlayerImage, url, size)
//   };
//
//   const auto image = ReadRecord<PlayerImage>(value);            // lenient
//   const Value written = WriteValue(image);
//
// Members may be bool, numbers, text, Timestamp, Value, named enumerations, records, and vectors, optionals and maps of
// these; map keys are text or whole numbers. A record with a base lists it: ORLAX_RECORD_FROM(Derived, Base, extra).
#define ORLAX_RECORD(Self, ...) ORLAX_RECORD_MEMBERS(Self, nullptr __VA_OPT__(, ) __VA_ARGS__)
#define ORLAX_RECORD_FROM(Self, Base, ...) ORLAX_RECORD_MEMBERS(Self, &Base::RecordMembers() __VA_OPT__(, ) __VA_ARGS__)

#define ORLAX_RECORD_MEMBERS(Self, base, ...)                                                                \
  static const ::orlax::RecordInfo& RecordMembers() {                                                        \
    static const ::orlax::MemberInfo members[] = {ORLAX_FOR_EACH(ORLAX_RECORD_MEMBER, Self, __VA_ARGS__){}}; \
    static const ::orlax::RecordInfo info{#Self, base, std::span(members, std::size(members) - 1)};          \
    return info;                                                                                             \
  }                                                                                                          \
  friend bool operator==(const Self& p_a, const Self& p_b) {                                                 \
    return ::orlax::detail::RecordsEqual(RecordMembers(), &p_a, &p_b);                                       \
  }
#define ORLAX_RECORD_MEMBER(Self, member)                                                  \
  {#member, [](void* p_record) -> void* { return &static_cast<Self*>(p_record)->member; }, \
   &::orlax::detail::MemberTypeOf<decltype(Self::member)>},

namespace orlax {

enum class Reading {
  Lenient,  // a member that doesn't fit keeps its default
  Strict    // the first member that doesn't fit raises FormatError
};

namespace detail {

struct ReadState {
  Reading manner;
  bool anyCase;
  std::string path;  // of the member being read, for messages
};

/// How members of one type are read, written and compared.
struct MemberType {
  void (*read)(const Value& p_value, void* p_member, ReadState& p_state);  // raises FormatError
  Value (*write)(const void* p_member);
  bool (*equal)(const void* p_a, const void* p_b);
};

}  // namespace detail

struct MemberInfo {
  std::string_view name;
  void* (*in)(void* p_record) = nullptr;
  const detail::MemberType* type = nullptr;
};

struct RecordInfo {
  std::string_view name;
  const RecordInfo* base;  // its members come first
  std::span<const MemberInfo> members;
};

template <class T>
concept IsRecord = requires {
  { T::RecordMembers() } -> std::same_as<const RecordInfo&>;
};

namespace detail {

void ReadRecordMembers(const RecordInfo& p_info, const Value& p_value, void* p_record, ReadState& p_state);
Value WriteRecordMembers(const RecordInfo& p_info, const void* p_record);
bool RecordsEqual(const RecordInfo& p_info, const void* p_a, const void* p_b);

/// Reads one item; a lenient reader leaves the target as it is when the item doesn't fit.
void ReadItem(const MemberType& p_type, const Value& p_value, void* p_item, ReadState& p_state,
              std::string_view p_name);

// Conversions of single values, with the usual allowances: numbers as text and the other way round.
bool ReadBool(const Value& p_value);
std::int64_t ReadInteger(const Value& p_value, std::int64_t p_min, std::int64_t p_max);
double ReadDouble(const Value& p_value);
std::string ReadText(const Value& p_value);
Timestamp ReadTime(const Value& p_value);
[[noreturn]] void ThrowUnknownName(std::string_view p_name);

template <class T>
struct TypeCode;

template <class T>
const MemberType MemberTypeOf = {
    [](const Value& p_value, void* p_member, ReadState& p_state) {
      TypeCode<T>::Read(p_value, *static_cast<T*>(p_member), p_state);
    },
    [](const void* p_member) { return TypeCode<T>::Write(*static_cast<const T*>(p_member)); },
    [](const void* p_a, const void* p_b) { return *static_cast<const T*>(p_a) == *static_cast<const T*>(p_b); }};

template <class T>
struct TypeCode {
  static void Read(const Value& p_value, T& p_target, ReadState& p_state) {
    if constexpr (std::is_same_v<T, bool>) {
      p_target = ReadBool(p_value);
    } else if constexpr (std::is_integral_v<T>) {
      constexpr auto max = std::numeric_limits<T>::max();
      p_target = static_cast<T>(ReadInteger(p_value, static_cast<std::int64_t>(std::numeric_limits<T>::min()),
                                            sizeof(T) == 8 ? INT64_MAX : static_cast<std::int64_t>(max)));
    } else if constexpr (std::is_floating_point_v<T>) {
      p_target = static_cast<T>(ReadDouble(p_value));
    } else if constexpr (std::is_same_v<T, std::string>) {
      p_target = ReadText(p_value);
    } else if constexpr (std::is_same_v<T, Timestamp>) {
      p_target = ReadTime(p_value);
    } else if constexpr (std::is_same_v<T, Value>) {
      p_target = p_value;
    } else if constexpr (std::is_enum_v<T>) {
      if (p_value.IsText()) {
        const auto found = EnumFromName<T>(p_value.AsText());
        if (!found) ThrowUnknownName(p_value.AsText());
        p_target = *found;
      } else {
        p_target = static_cast<T>(ReadInteger(p_value, INT32_MIN, INT32_MAX));
      }
    } else {
      static_assert(IsRecord<T>, "a member of this type can't be read from a document");
      ReadRecordMembers(T::RecordMembers(), p_value, &p_target, p_state);
    }
  }
  static Value Write(const T& p_member) {
    if constexpr (std::is_enum_v<T>) {
      return Value(static_cast<std::int64_t>(p_member));
    } else if constexpr (IsRecord<T>) {
      return WriteRecordMembers(T::RecordMembers(), &p_member);
    } else {
      return Value(p_member);
    }
  }
};

template <class T>
struct TypeCode<std::vector<T>> {
  static void Read(const Value& p_value, std::vector<T>& p_target, ReadState& p_state) {
    std::vector<T> read;
    if (!p_value.IsNull()) {
      read.reserve(p_value.Items().size());
      for (const Value& item : p_value.Items()) {
        T element{};
        ReadItem(MemberTypeOf<T>, item, &element, p_state, std::to_string(read.size()));
        read.push_back(std::move(element));
      }
    }
    p_target = std::move(read);
  }
  static Value Write(const std::vector<T>& p_member) {
    Value::ValueList items;
    for (const T& item : p_member) items.push_back(TypeCode<T>::Write(item));
    return items;
  }
};

template <class T>
struct TypeCode<std::optional<T>> {
  static void Read(const Value& p_value, std::optional<T>& p_target, ReadState& p_state) {
    if (p_value.IsNull()) {
      p_target.reset();
    } else {
      T read{};
      TypeCode<T>::Read(p_value, read, p_state);
      p_target = std::move(read);
    }
  }
  static Value Write(const std::optional<T>& p_member) { return p_member ? TypeCode<T>::Write(*p_member) : Value(); }
};

template <class K, class T>
struct TypeCode<std::map<K, T>> {
  static void Read(const Value& p_value, std::map<K, T>& p_target, ReadState& p_state) {
    std::map<K, T> read;
    if (!p_value.IsNull()) {
      for (const auto& [name, item] : p_value.Members()) {
        K key{};
        ReadItem(MemberTypeOf<K>, Value(name), &key, p_state, name);
        T element{};
        ReadItem(MemberTypeOf<T>, item, &element, p_state, name);
        read.insert_or_assign(std::move(key), std::move(element));
      }
    }
    p_target = std::move(read);
  }
  static Value Write(const std::map<K, T>& p_member) {
    Value::MemberList members;
    for (const auto& [key, item] : p_member) {
      if constexpr (std::is_same_v<K, std::string>) {
        members.emplace_back(key, TypeCode<T>::Write(item));
      } else {
        members.emplace_back(std::to_string(key), TypeCode<T>::Write(item));
      }
    }
    return members;
  }
};

}  // namespace detail

/// Reads a value into any type that a member may have. Members that the document lacks keep what the target has;
/// surplus ones are ignored. `p_anyCase` matches names without regard to case.
template <class T>
void ReadInto(const Value& p_value, T& p_target, Reading p_manner = Reading::Lenient, bool p_anyCase = false) {
  detail::ReadState state{p_manner, p_anyCase, {}};
  detail::TypeCode<T>::Read(p_value, p_target, state);
}
template <class T>
T ReadRecord(const Value& p_value, Reading p_manner = Reading::Lenient, bool p_anyCase = false) {
  T record{};
  ReadInto(p_value, record, p_manner, p_anyCase);
  return record;
}

template <class T>
Value WriteValue(const T& p_value) {
  return detail::TypeCode<T>::Write(p_value);
}

}  // namespace orlax
