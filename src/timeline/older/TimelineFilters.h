#pragma once

#include "engine/core/EnumNames.h"
#include "tennis_experience/Modes.h"

namespace orlax {

enum class TypePointFilter { All, Aces, WinningPoints, DirectFaults, DoubleFaults, BreakPoints, SetPoints };
ORLAX_ENUM_NAMES(TypePointFilter, All, Aces, WinningPoints, DirectFaults, DoubleFaults, BreakPoints, SetPoints)

/// Which points of the strip are to be seen.
struct TimelineFilters {
  FilterSetId Set = FilterSetId::All;
  PlayerSelected Player = PlayerSelected::VS;  // who has won them; VS for both
  TypePointFilter TypePoint = TypePointFilter::All;

  bool operator==(const TimelineFilters&) const = default;
  int GetNbFiltersOn() const {
    return (Set != FilterSetId::All) + (Player != PlayerSelected::VS) + (TypePoint != TypePointFilter::All);
  }
};

}  // namespace orlax
