#pragma once

#include <string>
#include <string_view>

namespace orlax {

/// A number as people write it: "53.7" is "53,7" in French.
std::string TranslateNumber(std::string_view p_number);

}  // namespace orlax
