#pragma once

namespace orlax {

/// Materials, light and shadows on a plain court.
void BuildLightPage();

}  // namespace orlax
