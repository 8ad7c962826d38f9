#pragma once

#include "tracked_players/body/Athlete.h"

namespace orlax {

/// Materials, light and shadows on a plain court.
void BuildLightPage();
/// Athletes from near, in the light of the court.
void BuildFiguresPage();
/// The same under the lamps of the arena.
void BuildNightPage();
/// The tennis court, as it is seen on television.
void BuildCourtPage();
/// The pitches of the sports with two teams.
void BuildPitchesPage();
/// What stands behind the logo while they load, and behind the words that say why they don't.
void BuildGroundsPage();
/// What covers them while nobody plays, and between highlights.
void BuildMatchBreaksPage();
/// Colours, letters, icons and buttons: what all screens are made of.
void BuildStylePage();
/// A panel and a message, as the application shows them.
void BuildScreensPage();
/// The same controls in English, French and Arabic.
void BuildLanguagesPage();
/// Four scripts, tags, sizes and small print.
void BuildTextPage();
/// A list of a thousand rows.
void BuildListPage();
/// Buttons, values and pictures.
void BuildControlsPage();
/// What fingers can do beside tapping buttons, and texts that are too long.
void BuildTouchPage();
void BuildMaskPage();
/// Every ease as a line with a ball that runs along it, and what sequences can do.
void BuildMotionPage();
/// What the court says during a point: shots, bounces, match point.
void BuildMarksPage();
/// And what it says while nobody plays.
void BuildBreaksPage();
/// The older timeline over the sample match. Opens the match, with the strip as a host would place it.
void BuildStripPage();
/// Boards and names that stand on the court.
void BuildBoardsPage();

/// Stands ready, shifts the weight and swings the racket. The phase lets several of them differ.
SceneObject& AddAthlete(const AthleteLook& p_look, SceneObject* p_parent, Vector3 p_place, float p_turn, float p_phase);

}  // namespace orlax
