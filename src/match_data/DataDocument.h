#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Error.h"
#include "engine/documents/Record.h"
#include "engine/documents/Value.h"

namespace orlax {

enum class DataChangeType { Unknown = 0, Added = 1, Modified = 2, Removed = 3 };
ORLAX_ENUM_NAMES(DataChangeType, Unknown, Added, Modified, Removed)

/// A document of the match database, whichever backend it came from. Never changes once it was delivered; copies are
/// cheap. Paths name a field, with dots between the names of nested ones: "kickoff.timestamp".
class DataDocument {
 public:
  /// One that doesn't exist.
  DataDocument() = default;
  /// One that does.
  DataDocument(std::string p_id, Value p_content) : Id(std::move(p_id)), Exists(true), _content(std::move(p_content)) {}

  std::string Id;       // the last segment of its path
  bool Exists = false;  // a missing document is delivered too
  std::string Error;    // why it could not be read; empty when the database answered
  /// Set when it comes from a collection that is followed by changes only.
  DataChangeType ChangeType = DataChangeType::Unknown;

  const Value& Content() const { return _content; }

  /// The whole document as a record, by field name in any case; none when it doesn't exist. A member that doesn't fit
  /// keeps its default. Takes a millisecond for 200 kB, which a worker should spend: see `ListenOnWorker`.
  template <class T>
  std::optional<T> ConvertTo() const {
    if (!Exists) return std::nullopt;
    return Convert<T>(_content, Reading::Lenient);
  }

  /// Whether there is a field, be it null.
  bool ContainsField(std::string_view p_path) const { return FindField(p_path) != nullptr; }

  // --- Single values: bool, numbers, text, Timestamp, Value, and lists of these.

  /// Raises `Error` when the field or the document is missing, and `FormatError` for a value of another kind.
  template <class T>
  T GetValue(std::string_view p_path) const {
    const Value* value = FindField(p_path);
    if (!value) ThrowMissing(p_path);
    if constexpr (ListOf<T>::value) ExpectList(*value, TypeNameOf<typename ListOf<T>::Element>());
    return Convert<T>(*value, Reading::Strict);
  }
  /// One of another kind counts as missing.
  template <class T>
  std::optional<T> TryGetValue(std::string_view p_path) const {
    if (!ContainsField(p_path)) return std::nullopt;
    try {
      return GetValue<T>(p_path);
    } catch (const FormatError&) {
      return std::nullopt;
    }
  }
  template <class T>
  T GetValueOrSetDefault(std::string_view p_path, T p_default = T()) const {
    return TryGetValue<T>(p_path).value_or(std::move(p_default));
  }

  // --- Records within the document. A field that holds null counts as missing.

  template <class T>
  std::optional<T> TryGetClassValue(std::string_view p_path) const {
    const Value* value = FindField(p_path);
    if (!value || value->IsNull()) return std::nullopt;
    return Convert<T>(*value, Reading::Lenient);
  }
  template <class T>
  T GetClassValueOrSetDefault(std::string_view p_path, T p_default = T()) const {
    auto value = TryGetClassValue<T>(p_path);
    return value ? std::move(*value) : std::move(p_default);
  }

  // --- Date-times. A value of another kind counts as missing.

  /// Raises `Error` when it is missing.
  Timestamp GetTimestamp(std::string_view p_path) const;
  Timestamp GetTimestampOrSetDefault(std::string_view p_path) const;
  std::optional<Timestamp> TryGetTimestamp(std::string_view p_path) const;

 private:
  const Value* FindField(std::string_view p_path) const;
  [[noreturn]] void ThrowMissing(std::string_view p_path) const;
  static void ExpectList(const Value& p_value, std::string_view p_elementType);

  template <class T>
  struct ListOf {
    static constexpr bool value = false;
  };
  template <class E>
  struct ListOf<std::vector<E>> {
    static constexpr bool value = true;
    using Element = E;
  };
  template <class T>
  static constexpr std::string_view TypeNameOf() {
    if constexpr (std::is_same_v<T, bool>) return "Boolean";
    if constexpr (std::is_same_v<T, std::string>) return "String";
    if constexpr (std::is_same_v<T, Timestamp>) return "DateTime";
    if constexpr (std::is_same_v<T, float>) return "Single";
    if constexpr (std::is_same_v<T, double>) return "Double";
    if constexpr (std::is_integral_v<T>) return sizeof(T) == 8 ? "Int64" : "Int32";
    return "Object";
  }

  template <class T>
  static T Convert(const Value& p_value, Reading p_manner) {
    return ReadRecord<T>(p_value, p_manner, /*p_anyCase=*/true);
  }

  Value _content;
};

/// An ordered list of documents.
struct DataCollection {
  std::vector<DataDocument> Documents;
  std::string Error;  // as for documents

  int Count() const { return static_cast<int>(Documents.size()); }
  /// Null when there is none.
  const DataDocument* Last() const { return Documents.empty() ? nullptr : &Documents.back(); }
  const DataDocument* SecondToLast() const { return Documents.size() < 2 ? nullptr : &Documents.end()[-2]; }
};

/// What readers and listeners give. The document or collection is theirs for the call; who needs it longer copies it.
using DocumentCallback = Callback<const DataDocument&>;
using CollectionCallback = Callback<const DataCollection&>;

}  // namespace orlax
