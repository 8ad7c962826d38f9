#pragma once

#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "foundation/Observable.h"
#include "ui_kit/controls/SafeCorners.h"

namespace orlax {

class Rectangle;

/// The sides of the screen on which controls keep away from notches, round corners and system bars.
struct SafeSides {
  bool left = true, right = true, down = true, up = true;
};

/// Follows the safe part of the screen, for applications that lie on their side: a phone that is still held upright
/// gets ten seconds to be turned before its measures are taken.
class SafeAreaFollower : public Component {
 public:
  explicit SafeAreaFollower(SafeSides p_sides = {}) : _sides(p_sides) {}

  void OnStart() override;

 protected:
  virtual void Apply(const SafeCorners& p_safeArea) = 0;
  /// The corners, but for the sides that don't count.
  SafeCorners Applied(const SafeCorners& p_safeArea) const;
  const SafeSides& Sides() const { return _sides; }

 private:
  void Restart();
  Task<> UpdateSafeArea();

  SafeSides _sides;
  Task<> _safeAreaRoutine;
};

/// Tells the whole application about the safe part of the screen:
///
///   SafeAreaController::OnSafeAreaChanged().OnValueChanged.AddListener(*this, &Panel::Fit, true);
///
/// Left and right are those of the screen. On a mirrored canvas whoever applies them exchanges the two, see
/// `FitToSafeArea`.
class SafeAreaController final : public SafeAreaFollower {
 public:
  using SafeAreaFollower::SafeAreaFollower;

  static Observable<SafeCorners>& OnSafeAreaChanged();

 private:
  void Apply(const SafeCorners& p_safeArea) override;
};

/// Keeps one element within the safe part, and stretches panels over what lies outside. Any panel may be missing; those
/// of sides that don't count are switched off.
class SafeArea final : public SafeAreaFollower {
 public:
  using SafeAreaFollower::SafeAreaFollower;

  Ref<Rectangle> _SafeArea;  // none means the component's own element
  Ref<Rectangle> _OutsideSafeAreaLeft;
  Ref<Rectangle> _OutsideSafeAreaRight;
  Ref<Rectangle> _OutsideSafeAreaDown;
  Ref<Rectangle> _OutsideSafeAreaUp;

 private:
  void Apply(const SafeCorners& p_safeArea) override;
};

}  // namespace orlax
