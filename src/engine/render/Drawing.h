#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Ref.h"
#include "engine/render/Image.h"

namespace orlax {

class Camera;

/// Draws the frame: shadows, then each camera, then what stands on the screen. Nothing is drawn before `Start`, so that
/// tests of behaviour need no graphics.
class Drawing final : public Referable {
 public:
  static Drawing& Current();

  Drawing();
  ~Drawing() override;

  /// Draws in every frame from now on.
  void Start();

  /// Smooth edges: 4 samples a pixel, or 1 for slow devices.
  int samples = 4;
  int shadowSize = 2048;

  /// The picture of the last frame.
  Image Capture();
  /// Draws one camera now.
  void DrawCamera(Camera& p_camera);

  struct Statistics {
    int draws = 0;
    int triangles = 0;
    std::int64_t uploadedBytes = 0;  // of vertices and textures in the last frame
    int textures = 0;                // that hold graphics memory now
    std::int64_t textureBytes = 0;
  };
  const Statistics& LastFrame() const;

 private:
  void DrawFrame();

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace orlax
