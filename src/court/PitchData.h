#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/maths/Vector.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "ui_kit/AnimatorHelper.h"

namespace orlax {

enum class Sport { Football, USFootball, Basketball, Tennis, Hockey };
ORLAX_ENUM_NAMES(Sport, Football, USFootball, Basketball, Tennis, Hockey)
/// As services and the command line call them.
inline constexpr std::pair<std::string_view, Sport> TeamSportIds[] = {{"football", Sport::Football},
                                                                      {"ice-hockey", Sport::Hockey},
                                                                      {"basketball", Sport::Basketball},
                                                                      {"american-football", Sport::USFootball}};
enum class PitchType { Home, Stadium };
ORLAX_ENUM_NAMES(PitchType, Home, Stadium)
enum class Style { Default, NoLines, StadiumWithDebugLines };
ORLAX_ENUM_NAMES(Style, Default, NoLines, StadiumWithDebugLines)

/// What a court is made of. Stands on the root of every court template, which fills it.
class PitchData : public Component {
 public:
  struct PitchStyle {
    orlax::Style Style = orlax::Style::Default;
    Ref<SceneObject> StyleObject;
    Ref<SceneObject> Overlay;
  };

  static constexpr const char* LogCannotSetSizeError =
      "Setting size is forbidden for the current pitch. Given size will be ignored";

  Ref<SceneObject> PitchRoot;
  Ref<SceneObject> VisualisationsRoot;
  Ref<SceneObject> TrackingRoot;
  Ref<SceneObject> StylesRoot;
  std::vector<PitchStyle> Styles;
  /// Its bounds give the field's size, when there is one.
  Ref<Renderer> fieldLimitsRenderer;
  Vector2 fieldSize;  // along x and z, in the template's units
  Ref<AnimatorHelper> Animator;
  std::string AnimName;
  orlax::PitchType PitchType = orlax::PitchType::Home;
  Sport PitchSport = Sport::Football;

  virtual void SetFieldSize(Vector2 p_size);
  // Places that only some courts have; the others say so and give none.
  virtual std::pair<Ref<SceneObject>, Ref<SceneObject>> GetGoalTransforms() const { return {}; }
  virtual Ref<SceneObject> GetPitchRootTarget() const { return NotAvailable(); }
  virtual Ref<SceneObject> GetRotate180Root() const { return NotAvailable(); }
  virtual Ref<SceneObject> GetRotate180RootTarget() const { return NotAvailable(); }
  virtual std::vector<Ref<SceneObject>> GetCorners() const;
  virtual std::vector<Ref<SceneObject>> GetMiddlePoints() const;

  bool IsActive() const { return PitchRoot->IsActive(); }
  Ref<SceneObject> Center() const { return GetRotate180RootTarget(); }
  Vector2 FieldSizeScaled() const;
  Vector2 FieldSizeUnScaled() const;

 private:
  Ref<SceneObject> NotAvailable() const;
};

}  // namespace orlax
