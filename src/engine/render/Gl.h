#pragma once

#include <epoxy/gl.h>

#include <cstdint>
#include <utility>

// The graphics library, for the sources of this folder only.

namespace orlax::gl {

/// Number of the present drawing context, 0 without one. What belongs to an older context went with it.
int Context();
void SetContext(int p_number);
/// False where the processor draws, beside the main thread.
bool HasChip();

/// What textures hold now, and what was sent to the graphics memory since the start.
struct Memory {
  int textures = 0;
  std::int64_t textureBytes = 0;
  std::int64_t uploadedBytes = 0;
};
Memory& MemoryInUse();

enum class Kind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

/// One object of the graphics library, freed with its owner.
template <Kind K>
class Object {
 public:
  Object() = default;
  Object(Object&& p_other) noexcept
      : _name(std::exchange(p_other._name, 0)), _context(std::exchange(p_other._context, 0)) {}
  Object& operator=(Object&& p_other) noexcept {
    std::swap(_name, p_other._name);
    std::swap(_context, p_other._context);
    return *this;
  }
  ~Object() { Free(); }

  bool Exists() const { return _name != 0 && _context == Context(); }
  GLuint Name() const { return _name; }

  void Make() {
    Free();
    if constexpr (K == Kind::Texture) glGenTextures(1, &_name);
    if constexpr (K == Kind::Buffer) glGenBuffers(1, &_name);
    if constexpr (K == Kind::VertexArray) glGenVertexArrays(1, &_name);
    if constexpr (K == Kind::Framebuffer) glGenFramebuffers(1, &_name);
    if constexpr (K == Kind::Renderbuffer) glGenRenderbuffers(1, &_name);
    if constexpr (K == Kind::Program) _name = glCreateProgram();
    _context = Context();
  }

  void Free() {
    if (Exists()) {
      if constexpr (K == Kind::Texture) glDeleteTextures(1, &_name);
      if constexpr (K == Kind::Buffer) glDeleteBuffers(1, &_name);
      if constexpr (K == Kind::VertexArray) glDeleteVertexArrays(1, &_name);
      if constexpr (K == Kind::Framebuffer) glDeleteFramebuffers(1, &_name);
      if constexpr (K == Kind::Renderbuffer) glDeleteRenderbuffers(1, &_name);
      if constexpr (K == Kind::Program) glDeleteProgram(_name);
    }
    _name = 0;
  }

 private:
  GLuint _name = 0;
  int _context = 0;
};

}  // namespace orlax::gl
