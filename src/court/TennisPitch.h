#pragma once

#include <memory>
#include <string>

#include "court/PitchController.h"
#include "engine/core/Event.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "ui_kit/AnimatorHelper.h"

namespace orlax {

/// Shows the props around the court when the scene opens.
class TennisPitchGraphicsController final : public Component {
 public:
  Ref<AnimatorHelper> PropsAnim;
  Event<> PitchRevealAnimDone;

  void LaunchPropsRevealAnim();
};

/// The parts of a tennis court, and its dark look.
class TennisPitchData final : public PitchData {
 public:
  Ref<SceneObject> ReplayPointTrackingRoot;  // of the players and the ball of a replayed point
  Ref<SceneObject> SponsorPointByPointRoot;
  Ref<SceneObject> Sponsor3DStatsRoot;
  Ref<SceneObject> ObjectsRoot;  // what the 3D statistics hide
  Ref<orlax::TennisPitchGraphicsController> TennisPitchGraphicsController;
  Ref<AnimatorHelper> CourtDarkAnimator;
  Ref<AnimatorHelper> PropsDarkAnimator;
  std::string CourtDarkAnimationOn, CourtDarkAnimationOff, PropsDarkAnimationOn, PropsDarkAnimationOff;
  std::shared_ptr<Material> PitchMaterialShader;  // of the surface
  std::shared_ptr<Mesh> PitchMeshFilter;          // of the surface
  std::string FieldMarkingLenghtVarName = "_Field_Marking_Length_if_manual_ON";
  std::string FieldMarkingWidhtVarName = "_Field_Marking_Width_if_manual_ON";
  std::string FieldLength = "_Surface_Mesh_Length";
  std::string FieldWidth = "_Surface_Mesh_Width";
  std::string FieldHeight = "_Surface_Mesh_Height";

  /// Draws the lines for a field of that size, and gives the surface's mesh the size that its shader stretches it to.
  void SetMeshDimensions(float p_length, float p_width);

  /// Before the court has been revealed the last request waits for it.
  void SetToDarkAnimOn(bool p_withAnim) { RequestDark(true, p_withAnim); }
  void SetToDarkAnimOff(bool p_withAnim) { RequestDark(false, p_withAnim); }

  void OnStart() override;

 private:
  void RequestDark(bool p_dark, bool p_withAnim);
  void ShowDark(bool p_dark, bool p_withAnim);
  void OnRevealAnimDone();

  bool _isPitchCurrentlyDark = false;
  bool _revealAnimDone = false;
  Callback<> _callbackRevealAnimDone;
};

class TennisPitchController final : public PitchController {
 public:
  /// What a recording says of its court's size, if it does. All courts are alike, so that a size in metres only tells
  /// what positions are shares of: some services name the singles court or the ground around it, and some the shorter
  /// side first. Any other size is that of the court in a unit of the service's own, such as feet.
  static void SetRecordedSize(PitchOptions& p_options, const std::optional<Vector2>& p_told);

  void Init(const Options* p_options) override;

  Ref<TennisPitchData> TennisData() const { return GetPitchData().As<TennisPitchData>(); }
  Ref<SceneObject> ReplayPointTrackingRoot() const { return TennisData()->ReplayPointTrackingRoot; }
  Ref<SceneObject> SponsorPointByPointRoot() const { return TennisData()->SponsorPointByPointRoot; }
  Ref<SceneObject> Sponsor3DStatsRoot() const { return TennisData()->Sponsor3DStatsRoot; }
};

}  // namespace orlax
