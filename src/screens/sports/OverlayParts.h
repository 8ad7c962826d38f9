#pragma once

#include "ui_kit/in_scene/LocalSpaceTrail.h"
#include "ui_kit/kit/Kit.h"

// What the live overlays of all sports are built from.
namespace orlax::OverlayParts {

/// Below a player, in metres. The marker gives it its colours.
Picture& AddRing(SceneObject& p_ground, float p_diameter);
/// Stands on the place that `CourtLabels` gives it, and grows upwards.
SceneObject& AddLabel(SceneObject& p_marker);
/// The dark ground of a name or a value.
SceneObject& AddPlate(Kit::Element, float p_height = 20);
Label& AddBoldText(Kit::Element, float p_size = 11, Paint = Paint::Ink);
/// Points down at the player.
Pictogram& AddArrow(Kit::Element);
/// What a person can do, in a bubble.
SceneObject& AddBubble(Kit::Element, TextKey);
/// The same over a player.
SceneObject& AddTip(Kit::Element, TextKey);

/// The way that somebody or something took in the last seconds; hidden at first.
LocalSpaceTrail& AddTrail(SceneObject& p_parent, const Color&, float p_width, float p_seconds);

}  // namespace orlax::OverlayParts
