#pragma once

#include <concepts>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/EnumNames.h"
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
// Members may be bool, numbers, text, Timestamp, Value, enumerations, records, and vectors, optionals and maps of
// these; map keys are text or whole numbers. A record with a base names it: ORLAX_RECORD_FROM(Derived, Base, extra).
//
// What fits: a number as text and a text as number, a whole number written as 12.0, true as text or as 1, an
// enumeration by name or number. A null clears texts, vectors, maps and optionals, and leaves everything else as it is.
#define ORLAX_RECORD(Self, ...)                                         \
  void NoteRecordMembers(::orlax::detail::MemberNotes& p_notes) const { \
    p_notes.Add(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);               \
  }                                                                     \
  ORLAX_RECORD_INFO(Self)
#define ORLAX_RECORD_FROM(Self, Base, ...)                              \
  void NoteRecordMembers(::orlax::detail::MemberNotes& p_notes) const { \
    Base::NoteRecordMembers(p_notes);                                   \
    p_notes.Add(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);               \
  }                                                                     \
  ORLAX_RECORD_INFO(Self)

#define ORLAX_RECORD_INFO(Self)                                                     \
  static const ::orlax::RecordInfo& RecordMembers() {                               \
    static const ::orlax::RecordInfo info = ::orlax::detail::Describe<Self>(#Self); \
    return info;                                                                    \
  }                                                                                 \
  friend bool operator==(const Self& p_a, const Self& p_b) {                        \
    return ::orlax::detail::RecordsEqual(RecordMembers(), &p_a, &p_b);              \
  }

namespace orlax {

enum class Reading {
  Lenient,  // a member that doesn't fit keeps its default, and an item that doesn't fit is left out
  Strict    // the first one that doesn't fit raises FormatError
};

namespace detail {

class ReadState;

/// How members of one type are read, written and compared.
struct MemberType {
  bool (*read)(const Value& p_value, void* p_member, ReadState& p_state);  // false when the value doesn't fit
  Value (*write)(const void* p_member);
  bool (*equal)(const void* p_a, const void* p_b);
};

}  // namespace detail

struct MemberInfo {
  std::string_view name;
  std::size_t offset;
  const detail::MemberType* type;
};

struct RecordInfo {
  std::string_view name;
  std::vector<MemberInfo> members;  // those of a base come first
};

template <class T>
concept IsRecord = requires {
  { T::RecordMembers() } -> std::same_as<const RecordInfo&>;
};

namespace detail {

/// One reading under way: its manner, and the place that it has reached.
class ReadState {
 public:
  /// Goes into a member or an item, for as long as it lives.
  class Step {
   public:
    Step(ReadState& p_state, std::string_view p_name) : Step(p_state, p_name, 0) {}
    Step(ReadState& p_state, std::size_t p_index) : Step(p_state, {}, p_index) {}
    Step(const Step&) = delete;
    Step& operator=(const Step&) = delete;
    ~Step() { _state._last = _before; }

   private:
    friend class ReadState;
    Step(ReadState& p_state, std::string_view p_name, std::size_t p_index)
        : _state(p_state), _before(p_state._last), _name(p_name), _index(p_index) {
      p_state._last = this;
    }

    ReadState& _state;
    const Step* _before;
    std::string_view _name;  // without a name, an item of a list
    std::size_t _index;
  };

  ReadState(Reading p_manner, bool p_anyCase) : anyCase(p_anyCase), _manner(p_manner) {}

  /// False, or an error that names the place when reading is strict.
  bool Misfit(std::string_view p_expected, const Value& p_value) const;

  const bool anyCase;

 private:
  std::string Place() const;

  Reading _manner;
  const Step* _last = nullptr;
};

// All of these leave the target as it is when the value doesn't fit, and give false.
bool Read(const Value& p_value, bool& p_target, ReadState& p_state);
bool Read(const Value& p_value, double& p_target, ReadState& p_state);
bool Read(const Value& p_value, float& p_target, ReadState& p_state);
bool Read(const Value& p_value, std::string& p_target, ReadState& p_state);
bool Read(const Value& p_value, Timestamp& p_target, ReadState& p_state);
bool ReadInteger(const Value& p_value, std::int64_t& p_target, std::int64_t p_min, std::int64_t p_max,
                 ReadState& p_state);
bool ReadRecordMembers(const RecordInfo& p_info, const Value& p_value, void* p_record, ReadState& p_state);

Value WriteRecordMembers(const RecordInfo& p_info, const void* p_record);
bool RecordsEqual(const RecordInfo& p_info, const void* p_a, const void* p_b);

template <class T>
struct TypeCode {
  static bool Read(const Value& p_value, T& p_target, ReadState& p_state) {
    if constexpr (std::is_same_v<T, Value>) {
      p_target = p_value;
      return true;
    } else if constexpr (IsRecord<T>) {
      return ReadRecordMembers(T::RecordMembers(), p_value, &p_target, p_state);
    } else if constexpr (std::is_enum_v<T>) {
      if constexpr (NamedEnum<T>) {
        if (p_value.IsText()) {
          const std::optional<T> found = EnumFromName<T>(p_value.AsText());
          if (found) p_target = *found;
          return found || p_state.Misfit("the name of a known value", p_value);
        }
      }
      auto number = static_cast<std::underlying_type_t<T>>(p_target);
      if (!TypeCode<std::underlying_type_t<T>>::Read(p_value, number, p_state)) return false;
      p_target = static_cast<T>(number);
      return true;
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
      using Limits = std::numeric_limits<T>;
      constexpr auto max = std::in_range<std::int64_t>(Limits::max()) ? static_cast<std::int64_t>(Limits::max())
                                                                      : std::numeric_limits<std::int64_t>::max();
      auto number = static_cast<std::int64_t>(p_target);
      if (!ReadInteger(p_value, number, static_cast<std::int64_t>(Limits::min()), max, p_state)) return false;
      p_target = static_cast<T>(number);
      return true;
    } else {
      return detail::Read(p_value, p_target, p_state);
    }
  }
  static Value Write(const T& p_member) {
    if constexpr (IsRecord<T>) {
      return WriteRecordMembers(T::RecordMembers(), &p_member);
    } else if constexpr (std::is_enum_v<T>) {
      return static_cast<std::int64_t>(p_member);
    } else {
      return p_member;
    }
  }
};

template <class T>
struct TypeCode<std::vector<T>> {
  static bool Read(const Value& p_value, std::vector<T>& p_target, ReadState& p_state) {
    if (!p_value.IsNull() && !p_value.IsList()) return p_state.Misfit("a list", p_value);
    std::vector<T> read;
    read.reserve(p_value.Size());
    for (std::size_t i = 0; i < p_value.Size(); ++i) {
      const ReadState::Step step(p_state, i);
      T item{};
      if (TypeCode<T>::Read(p_value.At(i), item, p_state)) read.push_back(std::move(item));
    }
    p_target = std::move(read);
    return true;
  }
  static Value Write(const std::vector<T>& p_member) {
    Value::ValueList items;
    items.reserve(p_member.size());
    for (const T& item : p_member) items.push_back(TypeCode<T>::Write(item));
    return items;
  }
};

template <class T>
struct TypeCode<std::optional<T>> {
  static bool Read(const Value& p_value, std::optional<T>& p_target, ReadState& p_state) {
    if (p_value.IsNull()) {
      p_target.reset();
      return true;
    }
    T read{};
    if (!TypeCode<T>::Read(p_value, read, p_state)) return false;
    p_target = std::move(read);
    return true;
  }
  static Value Write(const std::optional<T>& p_member) { return p_member ? TypeCode<T>::Write(*p_member) : Value(); }
};

template <class K, class T>
struct TypeCode<std::map<K, T>> {
  static bool Read(const Value& p_value, std::map<K, T>& p_target, ReadState& p_state) {
    if (!p_value.IsNull() && !p_value.IsMap()) return p_state.Misfit("a map", p_value);
    std::map<K, T> read;
    if (p_value.IsMap()) {
      for (const auto& [name, item] : p_value.Members()) {
        const ReadState::Step step(p_state, name);
        K key{};
        T element{};
        if (TypeCode<K>::Read(name, key, p_state) && TypeCode<T>::Read(item, element, p_state)) {
          read.insert_or_assign(std::move(key), std::move(element));
        }
      }
    }
    p_target = std::move(read);
    return true;
  }
  static Value Write(const std::map<K, T>& p_member) {
    Value::MemberList members;
    members.reserve(p_member.size());
    for (const auto& [key, item] : p_member) {
      if constexpr (std::is_integral_v<K>) {
        members.emplace_back(std::to_string(key), TypeCode<T>::Write(item));
      } else {
        members.emplace_back(key, TypeCode<T>::Write(item));
      }
    }
    return members;
  }
};

template <class T>
constexpr MemberType MemberTypeOf = {
    [](const Value& p_value, void* p_member, ReadState& p_state) {
      return TypeCode<T>::Read(p_value, *static_cast<T*>(p_member), p_state);
    },
    [](const void* p_member) { return TypeCode<T>::Write(*static_cast<const T*>(p_member)); },
    [](const void* p_a, const void* p_b) { return *static_cast<const T*>(p_a) == *static_cast<const T*>(p_b); }};

/// Collects the members of one sample of a record.
class MemberNotes {
 public:
  MemberNotes(const void* p_sample, RecordInfo& p_info) : _sample(p_sample), _info(p_info) {}

  /// Takes the names as the macro got them: "url, size".
  template <class... Members>
  void Add(std::string_view p_names, const Members&... p_members) {
    (AddOne(p_names, &p_members, &MemberTypeOf<Members>), ...);
  }

 private:
  void AddOne(std::string_view& p_names, const void* p_member, const MemberType* p_type);

  const void* _sample;
  RecordInfo& _info;
};

template <class T>
RecordInfo Describe(std::string_view p_name) {
  const T sample{};
  RecordInfo info{p_name, {}};
  MemberNotes notes(&sample, info);
  sample.NoteRecordMembers(notes);
  return info;
}

}  // namespace detail

/// Reads a value into any type that a member may have. Members that the document lacks keep what the target has;
/// surplus ones are ignored. `p_anyCase` matches names without regard to case.
template <class T>
void ReadInto(const Value& p_value, T& p_target, Reading p_manner = Reading::Lenient, bool p_anyCase = false) {
  detail::ReadState state(p_manner, p_anyCase);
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
