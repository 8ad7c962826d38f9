#pragma once

#include <memory>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/interface/Rectangle.h"

namespace orlax {

class Camera;
class Graphic;

enum class CanvasSpace : std::uint8_t {
  Screen,  // lies over the picture; world positions are pixels, from the lower left corner
  World,   // stands in the scene, in metres times the object's scale
};
ORLAX_ENUM_NAMES(CanvasSpace, Screen, World)

/// Draws the elements below it, in order of hierarchy: later ones in front.
class Canvas final : public Component {
 public:
  Canvas();
  ~Canvas() override;

  CanvasSpace Space() const { return _space; }
  void SetSpace(CanvasSpace p_space);
  /// Canvases with higher numbers lie in front.
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int p_order);
  /// Pixels of one unit, on the screen.
  float ScaleFactor() const { return _scaleFactor; }
  void SetScaleFactor(float p_factor);
  /// The camera that touches in the scene are seen from; none means the main camera.
  Ref<Camera> EventCamera() const;
  void SetEventCamera(const Ref<Camera>& p_camera);

  /// The canvas that an object is drawn by, or null.
  static Canvas* Of(const SceneObject& p_object);

  void OnEnable() override;
  void OnDisable() override;

  struct Batches;
  Batches& GetBatches() const { return *_batches; }

 private:
  CanvasSpace _space = CanvasSpace::Screen;
  int _sortingOrder = 0;
  float _scaleFactor = 1;
  std::unique_ptr<Batches> _batches;
};

enum class CanvasScaling : std::uint8_t { ConstantPixelSize, ScaleWithScreen, ConstantPhysicalSize };
ORLAX_ENUM_NAMES(CanvasScaling, ConstantPixelSize, ScaleWithScreen, ConstantPhysicalSize)

/// Sets the scale of a screen canvas, so that it looks alike on all devices.
class CanvasScaler final : public Component {
 public:
  CanvasScaling Scaling() const { return _scaling; }
  void SetScaling(CanvasScaling p_scaling);
  /// The size in units that a screen has for which the canvas was drawn.
  Vector2 ReferenceResolution() const { return _reference; }
  void SetReferenceResolution(Vector2 p_size);
  /// 0 goes by the width, 1 by the height.
  float MatchHeight() const { return _matchHeight; }
  void SetMatchHeight(float p_share);

  void OnEnable() override;
  void OnDisable() override;
  /// Also runs by itself whenever the screen changes.
  void Apply();

 private:
  CanvasScaling _scaling = CanvasScaling::ScaleWithScreen;
  Vector2 _reference{1920, 1080};
  float _matchHeight = 0.5f;
};

}  // namespace orlax
