#pragma once

#include <vector>

namespace orlax {

class Camera;
class Light;
class Renderer;
class Sky;

/// All that matters to the picture, in order of making; its parts put themselves in and out.
struct SceneParts {
  static SceneParts& Current();

  std::vector<Renderer*> renderers;
  std::vector<Camera*> cameras;
  std::vector<Light*> lights;
  std::vector<Sky*> skies;
};

}  // namespace orlax
