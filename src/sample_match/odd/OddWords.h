#pragma once

#include <string>
#include <string_view>

#include "engine/documents/Value.h"

/// How another service calls the sample's people and documents, and which kinds its values have.
namespace orlax::sample::OddWords {

/// The text itself for most.
std::string Renamed(const std::string& p_text);
/// The usual path of what clients know by this service's ids.
std::string UsualPath(std::string_view p_path);

enum class Figures { AsUsual, Swapped };
/// Renames what it finds. Swapped figures are texts where they were numbers, and numbers where they were texts.
Value Reworded(const Value& p_value, Figures p_figures);

}  // namespace orlax::sample::OddWords
