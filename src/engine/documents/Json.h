#pragma once

#include <string>
#include <string_view>

#include "engine/documents/Value.h"

namespace orlax {

/// Raises FormatError with the place of the fault.
Value ParseJson(std::string_view p_text);
/// Like ParseJson, and members as {"$date": ...}, {"$numberLong": "..."} and {"$binary": ...} give typed values.
Value ParseExtendedJson(std::string_view p_text);

enum class JsonStyle { Compact, Indented };
/// Members in their order, absent values as null, times as ISO 8601 texts.
std::string WriteJson(const Value& p_value, JsonStyle p_style = JsonStyle::Compact);
/// Times as {"$date": "..."}, which the document store understands.
std::string WriteExtendedJson(const Value& p_value);

}  // namespace orlax
