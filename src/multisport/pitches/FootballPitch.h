#pragma once

#include <memory>
#include <string>

#include "court/PitchController.h"
#include "multisport/pitches/TeamPitch.h"

namespace orlax {

class AnimatorHelper;
class Graphic;
class Label;
class Mesh;

/// Keeps the goals on the goal lines, which the pitch's material draws.
class GoalPostPositionSetter final : public Component {
 public:
  static constexpr const char* PLAYABLE_AREA_LENGTH_PROPERTY = "_Playable_Area_Length";

  // Set by the template
  Ref<Renderer> _CubeTerrainRenderer;
  Ref<SceneObject> _LeftGoalPost, _RightGoalPost;
  float _VisualOffset = 0.07f;  // the posts stand on the line, not behind it

  void UpdateGoalPostPositions();

 private:
  static void SetLocalX(SceneObject& p_object, float p_x);

  float _cachedPlayableAreaLength = -1;
};

/// A football pitch. Its material draws the lines, so that they keep their measures on a field of any size.
class FootballPitchData final : public TeamPitchData {
 public:
  // Set by the template
  float _GoalsWidth = 7;
  Ref<Renderer> _PitchRenderer;  // of the grass
  Ref<Renderer> _MarksRenderer;  // of the lines on it
  std::shared_ptr<Mesh> _PitchMeshFilter;
  std::string _FieldLength = "_Surface_Mesh_Length", _FieldWidth = "_Surface_Mesh_Width",
              _FieldHeight = "_Surface_Mesh_Height";
  std::string _PlayableAreaWidth = "_Playable_Area_Width", _PlayableAreaLength = "_Playable_Area_Length";
  Ref<GoalPostPositionSetter> _GoalPostPositionSetter;
  Ref<PitchBorder> _Border;  // may be missing
  Ref<SceneObject> _GoalAnimRoot;
  Ref<AnimatorHelper> _GoalAnimator;
  Ref<Graphic> _GoalAnimBackground;
  std::vector<Ref<Label>> _GoalAnimTexts;

  Event<> GoalAnimCompleted;

  float GetGoalsWidth() const { return _GoalsWidth; }
  void SetFieldSize(Vector2 p_size) override;
  /// Gives the surface's mesh the size that its shader stretches it to.
  void SetMeshDimensions();

  // --- The boards say "goal". To be called in this order, after the background got the team's colour.

  void InitBorderAnim();
  /// Letters that can be read on the background.
  void SetGoalData();
  void ActivateGoalAnim();
  void ShowBorder();
  void HideBorder(Callback<> p_onComplete = {});

 private:
  void SetTextColor(const Color& p_color);

  Color _textPrimary, _textInverse;
};

/// A football pitch of the size that the options name.
class FootballPitchController final : public PitchController {
 public:
  void Init(const Options* p_options) override;
  /// Lets the boards say "goal" in a team's colour, for some seconds.
  void ShowGoalBorder(const Color& p_teamColor);
  void HideBorderAnim();
};

}  // namespace orlax
