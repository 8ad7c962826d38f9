#pragma once

namespace orlax {

/// Materials, light and shadows on a plain court.
void BuildLightPage();
/// The tennis court, as it is seen on television.
void BuildCourtPage();
/// Four scripts, tags, sizes and small print.
void BuildTextPage();
/// A list of a thousand rows.
void BuildListPage();
/// Buttons, values and pictures.
void BuildControlsPage();
void BuildMaskPage();
/// Every ease as a line with a ball that runs along it, and what sequences can do.
void BuildMotionPage();
/// Boards and names that stand on the court.
void BuildBoardsPage();

}  // namespace orlax
