/*
 * Turns the safe area of the screen into corners and hands them to the subclasses through `Apply`.
 * Starting and each change of the screen restart one waiting routine, which ends in that call. One
 * subclass publishes the corners in a process-wide observable, the other fits a rectangle and the
 * panels around it.
 */
#include "ui_kit/offered/SafeAreaController.h"

#include "engine/core/ProcessWide.h"
#include "engine/interface/Rectangle.h"
#include "engine/loop/Waits.h"
#include "engine/render/Screen.h"

namespace orlax {

void SafeAreaFollower::OnStart() {
  Screen::Current().Changed.Add(*this, &SafeAreaFollower::Restart);
  Restart();
}

void SafeAreaFollower::Restart() {
  // Without this an earlier wait would go on beside the new one, and both would reach `Apply`.
  _safeAreaRoutine.Cancel();
  _safeAreaRoutine = UpdateSafeArea();
}

Task<> SafeAreaFollower::UpdateSafeArea() {
  const auto isUpright = [] {
    const Rect area = Screen::Current().SafeArea();
    return area.height > area.width;
  };
  // A screen that is already wide is applied at once; one still upright after ten checks is
  // applied as it is.
  for (int tries = 0; tries < 10 && isUpright(); ++tries) co_await Seconds(1);
  Apply(SafeCorners::OfScreen());
}

SafeCorners SafeAreaFollower::Applied(const SafeCorners& p_safeArea) const {
  return {{_sides.left ? p_safeArea.min.x : 0, _sides.down ? p_safeArea.min.y : 0},
          {_sides.right ? p_safeArea.max.x : 1, _sides.up ? p_safeArea.max.y : 1}};
}

Observable<SafeCorners>& SafeAreaController::OnSafeAreaChanged() {
  static ProcessWide<Observable<SafeCorners>> s_safeArea;
  return *s_safeArea;
}

void SafeAreaController::Apply(const SafeCorners& p_safeArea) {
  OnSafeAreaChanged().SetValue(Applied(p_safeArea));
}

void SafeArea::Apply(const SafeCorners& p_safeArea) {
  if (!_SafeArea) _SafeArea = GetComponent<Rectangle>();
  FitToSafeArea(*_SafeArea, Applied(p_safeArea));
  // The panels take the corners before `Applied` changes them: with min.x at 0.05 the left one
  // spans x from 0 to 0.05.
  const auto& [min, max] = p_safeArea;
  const struct {
    const Ref<Rectangle>& panel;
    bool isUsed;
    SafeCorners place;
  } panels[] = {{_OutsideSafeAreaLeft, Sides().left, {{0, 0}, {min.x, 1}}},
                {_OutsideSafeAreaRight, Sides().right, {{max.x, 0}, {1, 1}}},
                {_OutsideSafeAreaDown, Sides().down, {{0, 0}, {1, min.y}}},
                {_OutsideSafeAreaUp, Sides().up, {{0, max.y}, {1, 1}}}};
  for (const auto& [panel, isUsed, place] : panels) {
    if (!panel) continue;
    FitToSafeArea(*panel, place);
    if (!isUsed) panel->Object().SetActive(false);
  }
}

}  // namespace orlax
