#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/render/Painter.h"
#include "engine/render/Patches.h"

namespace orlax {

class Light;

/// What things take from others: the sun, and close above the ground the light of the sky. Kept in maps, which are
/// drawn anew only where something that casts a shadow has changed.
class Shadows {
 public:
  /// Where the sun stands in this frame; null without one. Must come before the others.
  void Aim(const Light* p_sun, const Bounds& p_area, int p_size);
  /// Something that casts a shadow changed there. A box without extents is anywhere.
  void Add(const Bounds& p_caster);
  void DrawAllAnew();
  /// The part of a thing on which a shadow may have changed, when something in a box did.
  std::optional<Bounds> ReachOn(const Bounds& p_caster, const Bounds& p_thing) const;

  /// Draws into the sun's map from now on; false without a sun.
  bool Begin() const;
  /// Brings the sun's map up to date, ahead of the others.
  void DrawSun(Painter& p_painter, const std::vector<const Entry*>& p_casters);
  /// Brings the maps up to date.
  void Draw(Painter& p_painter, const std::vector<const Entry*>& p_casters);
  /// What is drawn from now on reads the maps.
  void Bind(Painter& p_painter) const;
  /// Brings what shaders need to know into their values.
  void Describe(ViewValues& p_values) const;

 private:
  struct Map {
    gl::Object<gl::Kind::Texture> texture;
    gl::Object<gl::Kind::Framebuffer> target;
    int width = 0;
    int height = 0;
    int edge = 0;  // texels that are never drawn
    Patches old;   // what has to be drawn anew
    void BindNewTexture(int p_width, int p_height);
    void MakeDepth(int p_width, int p_height, bool p_compares);
    void MakeColor(int p_width, int p_height, GLenum p_format = GL_R8);
    /// Whatever lies beyond the map sees its edge, which has this value.
    void KeepEdge(float p_value);
    void Begin() const;
    void DrawOld(Painter& p_painter, Material& p_material, GLuint p_texture);
  };

  struct Placed {
    const Entry* entry;
    Outline place;  // in the map
  };

  void MakeMaps(int p_size);
  /// Without what is higher than that with all its parts.
  void DrawDepth(Painter& p_painter, const std::vector<const Entry*>& p_casters, Map& p_map,
                 const Matrix4& p_viewProjection, float p_highest = std::numeric_limits<float>::infinity());
  void Blur(Painter& p_painter, Map& p_from, Map& p_to, float p_fromDepth, Vector2 p_step);
  void DrawGround(Painter& p_painter);

  bool _hasSun = false;
  Vector4 _sunDirection;  // toward the sun; w is the strength of its shadows
  float _softness = 0;    // of their edges
  Vector3 _sunBlur;       // metres by which shadows are wider than things
  Vector3 _contactBlur;   // the same for the shade close to the ground
  Matrix4 _sunMatrix;     // from the world to the sun's map
  Matrix4 _contactMatrix;
  Matrix4 _groundMatrix;
  Vector4 _contactPlace;
  Bounds _groundArea;
  Map _sun;
  Map _heights;  // of the lowest thing above each place on the ground
  Map _halfBlurred;
  Map _contact;
  Map _ground;                  // both of them, on level ground at height 0
  std::vector<Placed> _placed;  // what a map shows where it is old
  std::shared_ptr<Material> _blur;
  std::shared_ptr<Material> _groundLight;
};

}  // namespace orlax
