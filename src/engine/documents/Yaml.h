#pragma once

#include <string_view>
#include <vector>

#include "engine/documents/Value.h"

namespace orlax {

/// All documents of a stream. Plain scalars become null, bool, integer or double where they read as such, else text;
/// quoted ones stay text. Raises FormatError with line and column. Costs several frames on a long text: use a worker.
std::vector<Value> ParseYaml(std::string_view p_text);

}  // namespace orlax
