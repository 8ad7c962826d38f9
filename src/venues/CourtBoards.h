#pragma once

namespace orlax {

class SceneObject;

/// The scoreboard of the stadium, on the wall under its roof, always at the end that the camera looks to. It shows the
/// match that is open, and hangs so high that no usual view has it beside the score on the screen.
void AddScoreboard3D(SceneObject& p_parent, float p_wallX);

/// Lets a message run around the court while nobody plays: in front of the stands, above the boards.
void AddRibbon(SceneObject& p_parent, float p_wallX, float p_wallZ);

}  // namespace orlax
