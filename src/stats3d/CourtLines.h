#pragma once

namespace orlax::CourtLines {

// From the middle of the court, in metres.
inline constexpr float ServiceLine = 6.40f;
inline constexpr float Baseline = 11.885f;
inline constexpr float Sideline = 4.115f;

}  // namespace orlax::CourtLines
