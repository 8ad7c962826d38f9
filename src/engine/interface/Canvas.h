#pragma once

#include <memory>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/interface/Rectangle.h"
#include "engine/render/CameraFollower.h"

namespace orlax {

class CanvasRenderer;

enum class CanvasSpace : std::uint8_t {
  Screen,  // lies over the picture; world positions are pixels, from the lower left corner
  World,   // stands in the scene, in metres times the object's scale
};
ORLAX_ENUM_NAMES(CanvasSpace, Screen, World)

/// Draws the elements below it, in order of hierarchy: later ones in front. A canvas below another one keeps its place
/// there, and has a sorting order of its own.
class Canvas final : public Component {
 public:
  explicit Canvas(CanvasSpace p_space = CanvasSpace::Screen) : _space(p_space) {}

  CanvasSpace Space() const { return _space; }
  void SetSpace(CanvasSpace p_space);
  /// Canvases with higher numbers lie in front.
  void SetSortingOrder(int p_order);
  /// Drawn over everything in the scene that would hide it; only in the scene.
  bool IsInFront() const { return _inFront; }
  void SetInFront(bool p_inFront) { _inFront = p_inFront; }
  /// Pixels of one unit, on the screen.
  float ScaleFactor() const;
  void SetScaleFactor(float p_factor);
  /// Shows a screen canvas with left and right exchanged, for languages that are written from right to left: whatever
  /// is placed, moved or scrolled to the left then goes to the right. Texts, pictures and icons are turned back where
  /// they stand, and what belongs to a side by itself has a `KeepsSides`.
  bool IsMirrored() const { return _mirrored; }
  void SetMirrored(bool p_mirrored);
  /// Whether left and right are exchanged at an object.
  static bool IsMirroredAt(const SceneObject& p_object);
  /// The camera that touches in the scene are seen from; none means the main camera.
  Ref<Camera> EventCamera() const;
  void SetEventCamera(const Ref<Camera>& p_camera) { _eventCamera = p_camera; }

  /// Added to the object when it has none. On the screen the canvas sets its size, in the scene whoever made it.
  Rectangle& GetRectangle() const;

  /// The canvas that an object is drawn by, or null.
  static Canvas* Of(const SceneObject& p_object);
  /// All active ones, those in front first. To be read at once: the list changes with them.
  static const std::vector<Canvas*>& All();

  /// Elements came or went, or changed their order, their mask or their material.
  static void NoteChange(const SceneObject& p_object);

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnTreeChange() override;

  CanvasRenderer& GetRenderer() const;

 private:
  /// Not below another canvas.
  bool IsRoot() const;
  void FillScreen();

  CanvasSpace _space;
  int _sortingOrder = 0;
  float _scaleFactor = 1;
  bool _mirrored = false;
  bool _inFront = false;
  Ref<Camera> _eventCamera;
  Ref<CanvasRenderer> _renderer;
};

/// Keeps left and right as they are, with all below, also on a mirrored canvas. The element's pivot has to be in its
/// middle.
class KeepsSides final : public Component {
 public:
  void OnEnable() override { OnTreeChange(); }  // it may have come to another canvas with an object above it
  void OnTreeChange() override;
};

/// Gives a canvas in the scene the same size on the screen, however far the main camera is. A unit of it takes as many
/// pixels as is said, times a scale.
class SteadySize final : public CameraFollower {
 public:
  explicit SteadySize(float (*p_pixelsOfAUnit)(), float p_scale = 1)
      : _pixelsOfAUnit(p_pixelsOfAUnit), _scale(p_scale) {}

 private:
  void FollowCamera(const Camera& p_camera) override;

  float (*_pixelsOfAUnit)();
  float _scale;
};

/// Sets the scale of a screen canvas, so that it looks alike on all devices.
class CanvasScaler final : public Component {
 public:
  /// The size in units of the screen that the canvas was drawn for.
  Vector2 ReferenceResolution() const { return _reference; }
  void SetReferenceResolution(Vector2 p_size);
  /// 0 goes by the width, 1 by the height.
  void SetMatchHeight(float p_share);
  /// Everything has the same size in centimetres on all screens, whatever the reference is.
  void SetKeepsPhysicalSize(bool p_keeps);

  void OnEnable() override;
  void OnDisable() override;
  /// Also runs by itself whenever the screen changes.
  void Apply();

 private:
  Vector2 _reference{1920, 1080};
  float _matchHeight = 0.5f;
  bool _keepsPhysicalSize = false;
};

}  // namespace orlax
