#pragma once

#include "multisport/TeamSign.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

/// A crest on its team's colour.
struct TeamCrest {
  Picture &ground, &crest;
};
TeamCrest AddTeamCrest(Kit::Element p_row, float p_size);
/// Room for a short one. Where a service tells none, the name takes two lines and smaller letters.
Label& AddTeamName(Kit::Element p_row);

extern const Template<TeamSign> TeamSignTemplate;

}  // namespace orlax
