#pragma once

#include "engine/maths/Color.h"
#include "engine/scene/SceneObject.h"

// What the statistics of a team have in common.
namespace orlax {

class Canvas3DStatsController;
class GrowingLine;
class MeshRenderer;
class PitchLanes;
class StatisticsView;
class VisualizationControllerTeam;

struct Sight {
  Vector3 from, to;
  float lens;  // degrees
};
/// From where a statistic is seen, while it is shown. An upright screen has room for a pitch that is turned by a
/// quarter.
StatisticsView& AddView(SceneObject& p_visualization, const Sight& p_lying, const Sight& p_upright);
/// One that is put where it is needed, and stays there when the screen is turned.
StatisticsView& AddView(SceneObject& p_visualization, float p_lens);
/// All of a football pitch.
StatisticsView& AddPitchView(SceneObject& p_visualization);
/// "No data", in the middle of the screen.
void AddPlaceholder(VisualizationControllerTeam& p_visualization);
/// Hidden at first.
Canvas3DStatsController& AddStatsPanel(SceneObject& p_visualization);

/// A field of colour on the grass, between two places along the pitch.
MeshRenderer& AddGround(SceneObject& p_parent, float p_start, float p_end, float p_width, const Color& p_startColor,
                        const Color& p_endColor);

/// A line of colour on the grass or through the air, which comes from its start.
GrowingLine& AddGrowingLine(SceneObject& p_parent, float p_startWidth, float p_endWidth);
/// With a shadow below.
void AddShadow(GrowingLine& p_line, float p_width);
/// That makes it an arrow.
void AddHead(GrowingLine& p_line, float p_width, float p_length);
/// What stands at its end, as an element of a screen canvas.
SceneObject& AddTip(GrowingLine& p_line, SceneObject& p_screen, float p_size);

/// The ball of American football on a dark disc that fills an element, with an edge of a colour.
void AddBall(SceneObject& p_element, const Color& p_edge);

/// Where an arrow begins and its number stands, in metres from the middle of the pitch to the goal that is attacked.
struct LaneShape {
  float arrow, number;
  float shaft, head, headLength;  // widths, and how long the head is
  float chevrons = 0;             // how strong its pattern is
  float letters;                  // height of the digits
};
PitchLanes& AddLanes(SceneObject& p_visualization, const LaneShape& p_shape);

}  // namespace orlax
