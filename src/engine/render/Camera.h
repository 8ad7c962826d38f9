#pragma once

#include <cstdint>
#include <memory>

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Matrix4.h"
#include "engine/scene/Component.h"

namespace orlax {

class RenderTexture;

/// Sees the scene from its object's place, along +z. Cameras draw in the order of `order`.
class Camera final : public Component {
 public:
  Camera();
  ~Camera() override;

  /// The active camera tagged "MainCamera"; remembered until it ends.
  static Ref<Camera> Main();
  static void SetMain(const Ref<Camera>& p_camera);

  float fieldOfView = 60;  // vertical, in degrees
  float nearPlane = 0.1f;
  float farPlane = 500;
  bool orthographic = false;
  float orthographicSize = 5;  // half the height of what it sees

  /// What is in the picture before the camera draws.
  enum class Background { Sky, Color, KeepColor, KeepAll };
  Background background = Background::Sky;
  Color backgroundColor = Color::Black();

  std::uint32_t layers = ~0u;  // one bit for each layer that it sees
  int order = 0;
  /// Where it draws; none is the screen.
  std::shared_ptr<RenderTexture> target;

  // --- From the world to the picture and back. Pixels from the lower left corner; z is the distance along the view.

  int PixelWidth() const;
  int PixelHeight() const;
  Vector3 WorldToScreen(Vector3 p_point) const;
  Vector3 ScreenToWorld(Vector3 p_point) const;
  Ray ScreenRay(Vector2 p_point) const;
  /// Metres from the picture's lower edge to its upper one, at a distance along the view.
  float HeightSeenAt(float p_distance) const;

  Matrix4 ViewMatrix() const;
  Matrix4 ProjectionMatrix() const;

  /// Draws now, into its texture, also while it is disabled.
  void Render();
};

}  // namespace orlax
