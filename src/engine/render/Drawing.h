#pragma once

#include <cstdint>
#include <limits>
#include <memory>

#include "engine/core/Ref.h"
#include "engine/render/Image.h"

namespace orlax {

class Camera;
class Patches;

/// Draws the frame: shadows, then each camera, then what stands on the screen. Nothing is drawn before `Start`, so that
/// tests of behaviour need no graphics.
///
/// Of each picture only the parts are drawn in which something looks different than in the frame before, its shadow
/// included; the result is the same to the byte. What that asks of others stands in Renderer.h.
class Drawing final : public Referable {
 public:
  static Drawing& Current();

  Drawing();
  ~Drawing() override;

  /// Draws in every frame from now on.
  void Start();
  bool HasStarted() const;

  /// Smooth edges: 4 samples a pixel, or 1 for slow devices.
  int samples = 4;
  int shadowSize = 2048;

  /// What happens to edges while a camera of the screen moves. Pictures at rest are always smooth.
  enum class InMotion {
    Smooth,
    Rough,    // one sample a pixel: half the work where no graphics chip helps
    AsNeeded  // rough in a window, where a whole smooth picture takes longer than 25 ms
  };
  InMotion edgesInMotion = InMotion::AsNeeded;

  /// How many seconds a frame may take to make things ready that the scene has never shown. While some are left, the
  /// scene keeps its last picture, and the interface goes on. Captures need all at once.
  static constexpr double Endless = std::numeric_limits<double>::infinity(), WhilePeopleWatch = 0.03;
  double patience = Endless;
  /// Whether the last frame showed the scene as it is.
  bool ShowsScene() const { return _showsScene; }

  /// The picture of the last frame, where there is no window.
  Image Capture();
  /// The next frame keeps nothing of the last one.
  void DrawAllAnew();
  /// Draws one camera now, and no frames because of it.
  void DrawCamera(Camera& p_camera);

  struct Statistics {
    int draws = 0;
    int triangles = 0;
    int pixels = 0;                  // of the screen that cameras drew anew
    std::int64_t uploadedBytes = 0;  // of vertices and textures in the last frame
    int textures = 0;                // that hold graphics memory now
    std::int64_t textureBytes = 0;
  };
  const Statistics& LastFrame() const;

 private:
  void DrawFrame();
  Patches DrawScene();

  struct Parts;
  std::unique_ptr<Parts> _parts;
  bool _showsScene = true;
};

}  // namespace orlax
