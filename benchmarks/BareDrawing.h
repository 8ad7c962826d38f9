#pragma once

#include <epoxy/gl.h>

#include <string>
#include <vector>

#include "engine/files/Files.h"
#include "engine/render/Mesh.h"
#include "engine/render/Painter.h"

namespace orlax {

/// The least that a picture takes: the same shaders, triangles and passes as the engine's, by plain calls in a fixed
/// order, with everything prepared.
class BareDrawing {
 public:
  struct Thing {
    GLuint program = 0, shadowProgram = 0, array = 0;
    GLsizei count = 0;
    Vector4 color{1, 1, 1, 1};
    Matrix4 transform;
    std::vector<Matrix4> bones;
    bool castsShadow = true;
    // Sent anew in each frame.
    const Batch* batch = nullptr;
    GLuint vertices = 0, indices = 0;
  };

  BareDrawing(int p_width, int p_height, const Matrix4& p_viewProjection, const Matrix4& p_sun, ViewValues p_view);

  static GLuint MakeProgram(const std::string& p_shader, const std::string& p_defines = "");
  static Thing MakeThing(const Mesh& p_mesh);
  static Thing MakeThing(const Batch& p_batch);

  void Draw();

  std::vector<Thing> inScene;
  std::vector<Thing> onScreen;

 private:
  void DrawAll(const std::vector<Thing>& p_things, const Matrix4& p_viewProjection, bool p_forShadow);
  void Blur(GLuint p_target, int p_width, int p_height, GLuint p_texture, float p_fromDepth, Vector2 p_step);

  int _width, _height;
  Matrix4 _viewProjection, _sun, _fromBelow;
  ViewValues _view;
  GLuint _viewBuffer = 0, _boneBuffer = 0, _white = 0, _blur = 0, _nothing = 0;
  GLuint _sunTarget = 0, _sunMap = 0, _heightTarget = 0, _heightMap = 0;
  GLuint _halfTarget = 0, _halfMap = 0, _contactTarget = 0, _contactMap = 0;
  GLuint _sharp = 0, _plain = 0;
};

}  // namespace orlax
