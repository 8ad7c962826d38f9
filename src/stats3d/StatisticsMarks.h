#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// Hundreds of balls on the court, the sticks that they stand on and the ground that they count for, in two draw calls.
/// What is added comes within the next moments, one after the other, and costs nothing once it is there:
///
///   marks.Clear();
///   marks.AddGround({-3.2f, 0, 2}, {6.4f, 1.3f}, Color::Hex(0x38e08c));
///   for (const Vector3& bounce : bounces) marks.AddBall(bounce, yellow);
///   marks.Come();
///
/// When there is more to show later, `Renew` in place of `Clear` lets only the new ones come.
class StatisticsMarks final : public Renderer {
 public:
  static constexpr float Radius = 0.14f;  // of a ball; a real one could not be seen from the stands

  StatisticsMarks();

  void Clear();
  /// Clears, too, but balls that are added at their old places before the next `Come`, and all ground, are there at
  /// once.
  void Renew();
  /// A rectangle with a bright edge. The size is along x and along z.
  void AddGround(Vector3 p_centre, Vector2 p_size, const Color& p_color);
  /// Falls to where it lies.
  void AddBall(Vector3 p_place, const Color& p_color);
  /// Rises to the height of its place, on a stick.
  void AddPin(Vector3 p_place, const Color& p_color);
  /// Shows what has been added.
  void Come();

  /// Where they lie, or end their sticks.
  const std::vector<Vector3>& Balls() const { return _balls; }

  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  enum class Kind { Ground, Shadow, Stick, Ball };
  void Add(Batch& p_batch, Kind p_kind, Vector3 p_place, const Color& p_color, const Vector4& p_size);
  void AddStick(Vector3 p_foot, float p_height, float p_width, const Color& p_color);
  /// One more ball, which sets when it and its stick come.
  void Count(Vector3 p_ball);

  Batch _ground, _standing;
  Tween _coming;
  std::vector<Vector3> _balls, _ballsBefore;
  int _newBalls = 0;
  float _delay = 0;  // of what belongs to the last ball
};

}  // namespace orlax
