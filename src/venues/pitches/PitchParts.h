#pragma once

#include <memory>
#include <vector>

#include "multisport/pitches/TeamPitch.h"
#include "venues/MeshSketch.h"

// What the pitches of all sports are made of.
namespace orlax {

/// The roots that every pitch has, below its own object.
void AddRoots(PitchData& p_data);
/// An empty object that marks a place on the pitch.
Ref<SceneObject> AddSpot(PitchData& p_data, const char* p_name, Vector3 p_place);
/// The corners and the middles of the touchlines.
void AddLandmarks(TeamPitchData& p_data, Vector2 p_field);
/// Where who turns a pitch round takes hold of it. A rink has none.
void AddTurningRoots(TeamPitchData& p_data);

/// Words in white letters on whatever is there.
class PitchWords {
 public:
  explicit PitchWords(const std::vector<const char*>& p_words);
  /// Each fits into a box four times as wide as high. The ways lead from its middle to its right and upper edge.
  void Add(int p_word, Vector3 p_middle, Vector3 p_right, Vector3 p_up, const Color& p_color);
  void Finish(SceneObject& p_parent);

 private:
  int _count;
  std::shared_ptr<Material> _paint;
  MeshSketch _sketch;
};

/// Fades a part for a camera that looks at the field from behind it: whole before the first place along the field,
/// hardly there from the second one on. Higher than `p_over` a camera sees over it.
void GiveViewFromBehind(MeshRenderer& p_part, float p_begins, float p_ends, float p_over = 1000);

/// Hangs between a goal's upper edge, which runs to `p_corner` and as far to the other side, and its frame behind.
/// Squares of so many metres.
MeshRenderer& AddGoalNet(SceneObject& p_goal, Vector3 p_corner, float p_backAbove, float p_backBelow, float p_square);

}  // namespace orlax
