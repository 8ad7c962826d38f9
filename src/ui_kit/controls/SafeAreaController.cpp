/*
 * Fits elements to the safe part of the screen, given in shares from 0 to 1. At the start and on
 * each screen change a follower begins a routine that waits for an area that isn't upright and
 * then hands the corners to `Apply`. There the controller publishes them as a shared value, while
 * `SafeArea` anchors its own rectangle and the panels for the strips outside.
 */
#include "ui_kit/controls/SafeAreaController.h"

#include "engine/core/ProcessWide.h"
#include "engine/interface/Canvas.h"
#include "engine/loop/Waits.h"
#include "engine/render/Screen.h"

namespace orlax {

SafeCorners SafeCorners::OfScreen() {
  const Screen& screen = Screen::Current();
  const Rect area = screen.SafeArea();
  const auto share = [&](Vector2 p_pixels) {
    return Vector2(p_pixels.x / static_cast<float>(screen.Width()), p_pixels.y / static_cast<float>(screen.Height()));
  };
  return {share(area.Min()), share(area.Max())};
}

void FitToSafeArea(Rectangle& p_element, const SafeCorners& p_safeArea) {
  const auto& [min, max] = p_safeArea;
  if (Canvas::IsMirroredAt(p_element.Object())) {
    // Mirroring swaps the sides: 0.05 to 1 becomes 0 to 0.95.
    p_element.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
  } else {
    p_element.SetAnchors(min, max);
  }
}

void SafeAreaFollower::OnStart() {
  Screen::Current().Changed.Add(*this, &SafeAreaFollower::Restart);
  Restart();
}

void SafeAreaFollower::Restart() {
  // A wait that is still running is dropped, so that only the latest one applies its corners.
  _safeAreaRoutine.Cancel();
  _safeAreaRoutine = UpdateSafeArea();
}

Task<> SafeAreaFollower::UpdateSafeArea() {
  const auto isUpright = [] {
    const Rect area = Screen::Current().SafeArea();
    return area.height > area.width;
  };
  // Looks once a second; after ten waits the corners are applied even if the area is still
  // upright.
  for (int tries = 0; tries < 10 && isUpright(); ++tries) co_await Seconds(1);
  Apply(SafeCorners::OfScreen());
}

SafeCorners SafeAreaFollower::Applied(const SafeCorners& p_safeArea) const {
  // A side that isn't followed reaches the screen's edge, at 0 or 1.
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
    // The element itself covers the strip of an unused side, so the panel there is switched off.
    if (!isUsed) panel->Object().SetActive(false);
  }
}

}  // namespace orlax
