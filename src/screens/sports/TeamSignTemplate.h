#pragma once

#include "multisport/TeamSign.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

/// A crest on its team's colour.
struct TeamCrest {
  Picture &ground, &crest;
};
TeamCrest AddTeamCrest(Kit::Element p_row, float p_size);

extern const Template<TeamSign> TeamSignTemplate;

}  // namespace orlax
