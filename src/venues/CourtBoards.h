#pragma once

namespace orlax {

class SceneObject;

/// The scoreboard above the boards behind a baseline, always at the end that the camera looks to. It shows the match
/// that is open.
void AddScoreboard3D(SceneObject& p_parent, float p_wallX, float p_wallZ);

/// Lets a message run around the court while nobody plays: in front of the stands, above the boards.
void AddRibbon(SceneObject& p_parent, float p_wallX, float p_wallZ);

}  // namespace orlax
