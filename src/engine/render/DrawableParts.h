#pragma once

#include <vector>

#include "engine/render/Gl.h"
#include "engine/render/Mesh.h"

namespace orlax {

/// Where the attributes of a vertex stand in every shader; see assets/shaders/Common.glsl.
enum Attribute : GLuint {
  PositionAttribute,
  NormalAttribute,
  UvAttribute,
  ColorAttribute,
  BonesAttribute,
  WeightsAttribute,
  Extra0Attribute,
  Extra1Attribute,
  Extra2Attribute,
};

struct Drawable::Handle {
  struct Range {
    std::size_t first;  // bytes into the indices
    GLsizei count;
  };

  /// True when there was nothing yet, or it went with an older context.
  bool Make();

  gl::Object<gl::Kind::VertexArray> array;
  gl::Object<gl::Kind::Buffer> positions;  // of a mesh
  gl::Object<gl::Kind::Buffer> vertices;
  gl::Object<gl::Kind::Buffer> indices;
  std::vector<Range> ranges;  // one for each submesh
};

}  // namespace orlax
