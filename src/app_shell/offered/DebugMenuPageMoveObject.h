#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace orlax {

class ConstantPhysicalSize;

/// A page of the tools for test devices with sliders that move, turn and size an object:
///
///   menu.AddMenuItem("Board", [board](SceneObject& p_page) {
///     p_page.AddComponent<DebugMenuPageMoveObject>().Init(
///         {.Target = board, .Pos = {.UseY = true, .MinY = 0, .MaxY = 5}, .ScaleUniform = {true, 0.5f, 2}});
///   });
class DebugMenuPageMoveObject final : public Component {
 public:
  struct Vector3Options {
    bool UseAll = false, UseX = false, UseY = false, UseZ = false;
    float MinX = 0, MaxX = 0, MinY = 0, MaxY = 0, MinZ = 0, MaxZ = 0;
  };
  struct FloatOptions {
    bool Use = false;
    float Min = 0, Max = 0;
  };
  /// What has no slider needs no line.
  struct Options {
    Ref<SceneObject> Target;
    Ref<ConstantPhysicalSize> ConstantPhysicalSizeComponent = {};  // of the target, for the last slider
    Vector3Options Pos = {}, Rot = {}, Scale = {};                 // as its parent sees it; in degrees
    FloatOptions ScaleUniform = {};                                // times the size that it has now
    FloatOptions ConstantPhyscialSizeOptions = {};
  };

  /// Again for another object, whose sliders then take the place of these.
  void Init(const Options& p_options);

 private:
  void AddSliders(const std::string& p_name, const Vector3Options& p_options, std::function<Vector3()> p_get,
                  std::function<void(Vector3)> p_set);

  Ref<SceneObject> _target;
  Vector3 _degrees;  // as they were set: an object only knows its rotation, which can be told in several ways
};

}  // namespace orlax
