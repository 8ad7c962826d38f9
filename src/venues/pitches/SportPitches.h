#pragma once

#include <memory>

#include "court/PitchController.h"

namespace orlax {

/// The pitches of all team sports, each in its arena. Football and ice hockey have a controller of their own:
///
///   options->Sport = Sport::Football;
///   options->PitchSize = FieldSizeOf(Sport::Football);
///   options->Templates = SportPitchTemplates();
///   Builder<IPitchController>::Build<FootballPitchController>(Instances::Match, options)->SetActive(true);
std::shared_ptr<const PitchTemplatesAsset> SportPitchTemplates();

/// From line to line in metres: along x, along z. American football with its end zones.
Vector2 FieldSizeOf(Sport p_sport);

/// Lets the arena fall back into the night, so that what statistics draw on the pitch stands out.
void ShowPitchAtNight(PitchData& p_pitch, bool p_isNight);

// One for each sport
PitchData& BuildFootballPitch(SceneObject& p_root);
PitchData& BuildUSFootballPitch(SceneObject& p_root);
PitchData& BuildBasketballCourt(SceneObject& p_root);
PitchData& BuildRink(SceneObject& p_root);

}  // namespace orlax
