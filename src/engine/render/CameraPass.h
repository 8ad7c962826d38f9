#pragma once

#include <memory>
#include <vector>

#include "engine/render/Changes.h"
#include "engine/render/Painter.h"
#include "engine/render/Patches.h"

namespace orlax {

class Camera;
class RenderTexture;

/// Draws what one camera sees into the target at hand, which must be that of its picture.
///
///   pass.See(scene, camera, values, target, true);
///   pass.Draw(parts);
///
/// Without a graphics chip, threads of the driver fill the pixels, and have nothing to do while the main thread
/// prepares the shadows. `DrawAhead` gives them what no shadow falls on; `Draw` goes on from there, and the picture is
/// the same. `Draw` begins with the ground, which they fill while the main thread prepares the bodies.
class CameraPass {
 public:
  explicit CameraPass(Painter& p_painter) : _painter(p_painter) {}

  /// Chooses what the camera sees, and in which order it is drawn. The first camera of a picture finds nothing in it
  /// that it could keep.
  void See(std::vector<Entry>& p_scene, const Camera& p_camera, const ViewValues& p_values,
           const RenderTexture& p_target, bool p_isFirst);
  void DrawAhead(const Patches& p_parts);
  bool IsAheadOf(const Camera& p_camera) const { return _hasBegun && _camera == &p_camera; }
  void Draw(const Patches& p_parts);

  /// Of things that could be drawn over themselves, keeps those that are seen and have nothing before them that lets
  /// them through. The places of the latter are old.
  void ChooseRepainted(std::vector<const Entry*>& p_things, Patches& p_old) const;
  /// Draws things over themselves that only have other colours than before. The target must still know how near
  /// everything in it is.
  void Repaint(const std::vector<const Entry*>& p_things);

 private:
  void Clear() const;
  void DrawThing(const Entry& p_entry);

  Painter& _painter;
  std::shared_ptr<Material> _sky;
  const Camera* _camera = nullptr;
  ViewValues _values;
  std::vector<Entry*> _chosen;
  Patch _aboveHorizon;
  bool _isFirst = false;
  bool _hasBegun = false;    // ahead of the shadows
  int _givenOn = 0;          // triangles that the driver was told to draw
  bool _isOnGround = false;  // the last thing was a part of it
};

}  // namespace orlax
