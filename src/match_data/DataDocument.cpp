/*
 * Looks up fields of a delivered document; a document that doesn't exist has none, and date-times
 * stored as another kind count as missing.
 */
#include "match_data/DataDocument.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace orlax {

const Value* DataDocument::FindField(std::string_view p_path) const {
  return Exists ? _content.Find(p_path) : nullptr;
}

// The field and document id go to the log only; the exception's text is general. `orlax::Error` is
// qualified because the member `Error` hides the type.
void DataDocument::ThrowMissing(std::string_view p_path) const {
  Log::Info((Exists ? "The document " + Id : "A document that doesn't exist") + " was asked for its " +
            std::string(p_path));
  throw orlax::Error("Error in Data document method");
}

void DataDocument::ExpectList(const Value& p_value, std::string_view p_elementType) {
  if (p_value.IsList()) return;
  // Indexed by the number of the value's kind, so the order must match `Value::Kind`. Text read as
  // a list of `int` gives "Cannot convert String to List<Int32>."
  static constexpr std::string_view names[] = {"Null",     "Boolean", "Int64", "Double",  "String",
                                               "DateTime", "Binary",  "Array", "Document"};
  throw FormatError("Cannot convert " + std::string(names[static_cast<std::size_t>(p_value.GetKind())]) + " to List<" +
                    std::string(p_elementType) + ">.");
}

Timestamp DataDocument::GetTimestamp(std::string_view p_path) const {
  const auto time = TryGetTimestamp(p_path);
  if (!time) ThrowMissing(p_path);
  return *time;
}

Timestamp DataDocument::GetTimestampOrSetDefault(std::string_view p_path) const {
  return TryGetTimestamp(p_path).value_or(Timestamp());
}

std::optional<Timestamp> DataDocument::TryGetTimestamp(std::string_view p_path) const {
  const Value* value = FindField(p_path);
  if (!value || value->GetKind() != Value::Kind::Time) return std::nullopt;
  return value->AsTime();
}

}  // namespace orlax
