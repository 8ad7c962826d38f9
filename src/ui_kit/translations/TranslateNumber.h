#pragma once

#include <string>
#include <string_view>

namespace orlax {

class Label;

/// A number as people write it: "53.7" is "53,7" in French.
std::string TranslateNumber(std::string_view p_number);

/// What a number counts, as the person reads it: " km" is " كم" in Arabic. Signs such as "%" are the same for all.
std::string TranslateUnit(std::string_view p_unit);

/// Shows a unit that has a text of its own, in a row that keeps its sides and holds nothing else but the number. Arabic
/// letters stand left of it, as they are read after it.
void WriteUnit(Label& p_label, std::string_view p_unit);

}  // namespace orlax
