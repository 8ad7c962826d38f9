#pragma once

#include <map>
#include <vector>

#include "engine/render/Gl.h"
#include "engine/render/Shader.h"

// What shaders are inside, for the sources of this folder only.

namespace orlax {

/// One shader for each way of drawing: with bones or without, into the picture or the shadow map.
struct Shader::Program {
  struct Variant {
    gl::Object<gl::Kind::Program> program;
    std::vector<GLint> locations;  // of the properties, in their order
    GLint model = -1;
    GLint normalMatrix = -1;
  };
  enum Flag : int { Skinned = 1, Shadow = 2 };

  Variant variants[4];
  bool usesTime = false;      // looks different in each frame
  bool takesShadows = false;  // looks different when something near it moves
  bool keepsShape = false;    // covers the same pixels, whatever its properties are
};

/// Texture units: those that all shaders have come first, properties follow.
inline constexpr int ShadowMapUnit = 0;
inline constexpr int ContactMapUnit = 1;
inline constexpr int GroundMapUnit = 2;
inline constexpr int FirstPropertyUnit = 3;
inline constexpr GLuint ViewBlock = 0;
inline constexpr GLuint BonesBlock = 1;

}  // namespace orlax
