/*
 * Fills a page with sliders that act on one target. Init empties the page and reads the target's
 * present values as starting positions, and AddSliders makes up to three sliders for a vector;
 * each changes its own axis and writes the whole vector back.
 */
#include "app_shell/offered/DebugMenuPageMoveObject.h"

#include <utility>

#include "app_shell/debug/DebugControls.h"
#include "ui_kit/offered/ConstantPhysicalSize.h"

namespace orlax {

void DebugMenuPageMoveObject::Init(const Options& p_options) {
  while (Object().ChildCount() > 0) Object().Child(0).DestroyNow();
  _target = p_options.Target;
  _degrees = _target->LocalEulerAngles();
  AddSliders(
      "position", p_options.Pos, [this] { return _target->LocalPosition(); },
      [this](Vector3 p_position) { _target->SetLocalPosition(p_position); });
  // Reads _degrees instead of the target: angles read back could come as another triple for the
  // same rotation, and the axes that weren't moved would jump.
  AddSliders(
      "rotation", p_options.Rot, [this] { return _degrees; },
      [this](Vector3 p_degrees) {
        _degrees = p_degrees;
        _target->SetLocalEulerAngles(p_degrees);
      });
  AddSliders(
      "scale", p_options.Scale, [this] { return _target->LocalScale(); },
      [this](Vector3 p_scale) { _target->SetLocalScale(p_scale); });
  if (const auto& [isUsed, least, most] = p_options.ScaleUniform; isUsed) {
    // Keeps the size from Init, so factors don't pile up: from 2, a factor of 1.5 gives 3, and
    // then a factor of 2 gives 4. It overwrites what the scale sliders have set since.
    const auto resize = [this, size = _target->LocalScale()](float p_factor) {
      if (_target) _target->SetLocalScale(size * p_factor);
    };
    AddDebugSlider(Object(), "scale", least, most, 1, {*this, resize});
  }
  if (const auto& [isUsed, least, most] = p_options.ConstantPhyscialSizeOptions; isUsed) {
    const auto& size = p_options.ConstantPhysicalSizeComponent;
    AddDebugSlider(Object(), "height on the screen", least, most, size->GetFinalHeight(),
                   {*size, &ConstantPhysicalSize::SetFinalHeight});
  }
}

// UseY with 0 to 5 for the position gives one slider, "position y". UseAll shows all three axes,
// but each still takes its own least and most.
void DebugMenuPageMoveObject::AddSliders(const std::string& p_name, const Vector3Options& p_options,
                                         std::function<Vector3()> p_get, std::function<void(Vector3)> p_set) {
  const struct {
    const char* name;
    bool isUsed;
    float least, most;
    float Vector3::*value;
  } axes[] = {{" x", p_options.UseX, p_options.MinX, p_options.MaxX, &Vector3::x},
              {" y", p_options.UseY, p_options.MinY, p_options.MaxY, &Vector3::y},
              {" z", p_options.UseZ, p_options.MinZ, p_options.MaxZ, &Vector3::z}};
  for (const auto& [name, isUsed, least, most, value] : axes) {
    if (!isUsed && !p_options.UseAll) continue;
    const auto set = [this, p_get, p_set, axis = value](float p_now) {
      if (!_target) return;  // it may have gone with its scene
      Vector3 all = p_get();
      all.*axis = p_now;
      p_set(all);
    };
    AddDebugSlider(Object(), p_name + name, least, most, p_get().*value, {*this, set});
  }
}

}  // namespace orlax
