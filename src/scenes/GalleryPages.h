#pragma once

namespace orlax {

/// Materials, light and shadows on a plain court.
void BuildLightPage();
/// The tennis court, as it is seen on television.
void BuildCourtPage();

}  // namespace orlax
