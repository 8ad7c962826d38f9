#pragma once

#include <unordered_set>
#include <vector>

#include "engine/render/Changes.h"
#include "engine/render/Gl.h"
#include "engine/render/Patches.h"
#include "engine/render/ShaderParts.h"

namespace orlax {

/// What all shaders know while one camera draws; the same as `View` in assets/shaders/Common.glsl.
struct ViewValues {
  Matrix4 viewProjection;
  Matrix4 inverseViewProjection;
  Matrix4 shadowMatrix;  // from the world to the shadow map
  Vector4 contactPlace;  // from the world's x and z to the contact map
  Vector4 cameraPosition;
  Vector4 screenSize;    // width, height, and one over them
  Vector4 sunDirection;  // toward the sun; w is the strength of its shadows
  Vector4 sunColor;      // w is the softness of its shadows
  Vector4 skyTop;        // w is the exposure
  Vector4 skyHorizon;
  Vector4 skyGround;
  Vector4 skyTopShown, skyHorizonShown;  // the background's display colours
  Vector4 lampPositions[4];
  Vector4 lampColors[4];
  Vector4 time;  // seconds
};

/// Speaks to the graphics library, and changes only what differs from the last draw.
class Painter {
 public:
  /// Must stand before the first draw of a frame: brings all bones over at once.
  void BeginFrame(const std::vector<DrawItem*>& p_skinned);
  void SetView(const ViewValues& p_values);
  void SetShadowMaps(GLuint p_sun, GLuint p_contact, GLuint p_ground);
  /// Something else has spoken to the graphics library.
  void ForgetState();

  void Draw(const DrawItem& p_item, bool p_forShadow = false);
  /// Covers the whole picture. A texture given here is the material's first one.
  void DrawBackground(Material& p_material, GLuint p_texture = 0);
  /// All that follows touches only these pixels.
  static void StayWithin(const Patch& p_patch);
  static void StayAnywhere();

  /// Numbers that are others when anything about an item would be drawn differently, but for the drawable's own
  /// content: where it is, and how it looks there.
  static std::uint64_t PlaceOf(const DrawItem& p_item);
  static std::uint64_t LookOf(const DrawItem& p_item);
  /// Whether a thing hides all that is behind it, and nothing else.
  static bool IsSolid(const Material& p_material) { return p_material.state == DrawState(); }
  /// Whether a thing that has another look than before, at the same place, can be drawn over itself.
  static bool CanBeRepainted(const Material& p_material) {
    return IsSolid(p_material) && p_material._shader->_program->keepsShape;
  }
  enum class Pass { Shadow, Smooth, Rough };
  /// Whether the graphics library has much to do before it can draw such a thing in this way. Says so once.
  bool IsNew(const DrawItem& p_item, Pass p_pass);
  /// Whether others may throw shadows on it.
  static bool TakesShadows(const Material& p_material) { return p_material._shader->_program->takesShadows; }

  GLuint NameOf(Texture& p_texture);

  int draws = 0;
  int triangles = 0;

 private:
  Shader::Program::Variant& Use(Shader& p_shader, int p_flags);
  void Apply(const DrawState& p_state, bool p_mirrored);
  void ApplyValues(const Material& p_material, const PropertyValues* p_values, Shader::Program::Variant& p_variant);
  const std::shared_ptr<Texture>& ReadyMade(const std::string& p_name);

  gl::Object<gl::Kind::Buffer> _view;
  gl::Object<gl::Kind::Buffer> _bones;
  gl::Object<gl::Kind::VertexArray> _nothing;
  std::vector<Matrix4> _bonePoses;
  std::vector<std::pair<const Matrix4*, std::size_t>> _boneOffsets;  // bytes, by the first matrix of an item
  std::unordered_set<std::uint64_t> _known;                          // kinds of things, and large textures
  std::shared_ptr<Texture> _white, _black, _grey, _normal, _clear;

  const Shader::Program::Variant* _variant = nullptr;
  DrawState _state;
  bool _mirrored = false;
  bool _stateKnown = false;
};

}  // namespace orlax
