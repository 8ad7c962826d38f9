#pragma once

#include "engine/interface/Rectangle.h"

namespace orlax {

/// Keeps a canvas as all screens of the application are drawn for: its units, the room that no notch covers, and the
/// direction of writing. `Kit::ScreenOn` adds it.
class ScreenFrame final : public Component {
 public:
  static constexpr Vector2 Least{680, 375};  // units, on a screen that lies
  static constexpr float Margin = 12;
  /// Reached on a screen 27 cm wide. On larger ones buttons stay as large as that, and the court gets the room.
  static constexpr float InchesOfLargestUnit = 27.1f / 2.54f / Least.x;
  /// A screen that wide is a television. It is looked at from a sofa, where a unit has to be this share of what would
  /// fill the screen.
  static constexpr float InchesOfTelevision = 32, ShareOnTelevision = 0.6f;

  static bool IsTelevision();
  /// What a unit of the screens takes on the present screen.
  static float PixelsOfAUnit();
  /// The room for controls on the present screen, in units.
  static Vector2 Room();

  explicit ScreenFrame(const Ref<Rectangle>& p_safeArea) : _safeArea(p_safeArea) {}

  void OnWake() override;

 private:
  void Fit();
  void FollowLanguage();

  Ref<Rectangle> _safeArea;
};

}  // namespace orlax
