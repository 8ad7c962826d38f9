/*
 * Keeps the sun's shadows and the shade near the ground in textures, and redraws only the patches
 * where something changed. Aim sets up matrices, sizes and blur widths and has to run first,
 * because Add and ReachOn calculate with them. Add marks patches in the list of old places that
 * each map carries. Draw then works through those lists in a fixed order: depth from the sun,
 * heights above the ground, two blurs, and last the ground's map, which reads the results before
 * it. Drawing a map empties its list, so a frame without changes costs next to nothing.
 */
#include "engine/render/Shadows.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/Light.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

// Acts on whatever texture is bound to the active unit, so BindNewTexture has to come before it.
// Clamping makes a lookup beyond the map return the outermost texel, and KeepEdge relies on that.
void SetFilter(GLint p_filter) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, p_filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, p_filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

}  // namespace

// --- Maps

void Shadows::Map::BindNewTexture(int p_width, int p_height) {
  // A new texture has no content yet, so all of it counts as old. It stays bound afterwards,
  // because the callers go on to set its storage and filters.
  width = p_width;
  height = p_height;
  old.SetSize(p_width, p_height);
  old.AddAll();
  texture.Make();
  glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, texture.Name());
}

void Shadows::Map::MakeDepth(int p_width, int p_height, bool p_compares) {
  BindNewTexture(p_width, p_height);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, p_width, p_height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  // With comparison on, a lookup returns how far the test passes, and linear filtering can blend
  // neighbouring results. Without it the shader reads plain depths, which must not be mixed across
  // the edge of a thing.
  SetFilter(p_compares ? GL_LINEAR : GL_NEAREST);
  if (p_compares) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  }
  target.Make();
  glBindFramebuffer(GL_FRAMEBUFFER, target.Name());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Name(), 0);
  // Only depth is attached, so the framebuffer must not expect a colour to be written.
  const GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
}

// Knows two layouts only: any format but GL_R8 is handed over as two channels.
void Shadows::Map::MakeColor(int p_width, int p_height, GLenum p_format) {
  BindNewTexture(p_width, p_height);
  glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(p_format), p_width, p_height, 0, p_format == GL_R8 ? GL_RED : GL_RG,
               GL_UNSIGNED_BYTE, nullptr);
  SetFilter(GL_LINEAR);
  target.Make();
  glBindFramebuffer(GL_FRAMEBUFFER, target.Name());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Name(), 0);
}

void Shadows::Map::Begin() const {
  glBindFramebuffer(GL_FRAMEBUFFER, target.Name());
  glViewport(0, 0, width, height);
}

// Fills the whole map once. From then on DrawOld leaves out the outermost texels, so they hold
// this value for as long as the texture lives.
void Shadows::Map::KeepEdge(float p_value) {
  edge = 1;
  Begin();
  // glClear obeys the colour mask, and an earlier draw may have left it closed.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glClearColor(p_value, p_value, p_value, p_value);
  glClear(GL_COLOR_BUFFER_BIT);
}

// Draws the material over the full map once for each old patch, cut to that patch and to the
// inside of the edge. With an edge of 1, a patch from 0 to 512 in a map of 512 texels shrinks to 1
// to 511.
void Shadows::Map::DrawOld(Painter& p_painter, Material& p_material, GLuint p_texture) {
  Begin();
  for (const Patch& patch : old) {
    Painter::StayWithin({std::max(patch.left, edge), std::max(patch.bottom, edge), std::min(patch.right, width - edge),
                         std::min(patch.top, height - edge)});
    p_painter.DrawBackground(p_material, p_texture);
  }
  Painter::StayAnywhere();
  old.Clear();
}

void Shadows::MakeMaps(int p_size) {
  // The sun's map is made again when its size changes. The three maps below have fixed sizes and
  // are made together, so looking at one of them is enough.
  if (!_sun.texture.Exists() || _sun.width != p_size) _sun.MakeDepth(p_size, p_size, true);
  if (!_contact.texture.Exists()) {
    _heights.MakeDepth(1024, 512, false);
    _halfBlurred.MakeColor(512, 512);
    _contact.MakeColor(512, 256);
    _contact.KeepEdge(0);
  }
}

// --- What changed

void Shadows::Aim(const Light* p_sun, const Bounds& p_area, int p_size) {
  MakeMaps(p_size);
  const Vector3 low = p_area.Min(), high = p_area.Max(), size = p_area.Size();
  // Seen from below the ground, the nearest thing is the lowest one. The ground itself is cut off.
  constexpr float ground = 0.012f, highest = 0.9f;
  // Swaps y and z: the map's second axis runs along the world's z, and height becomes depth.
  const Matrix4 upward{{1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1}};
  const Matrix4 contact = Matrix4::Orthographic(low.x, high.x, low.z, high.z, ground, highest) * upward;
  // Everything in this block follows from the area alone, so an unchanged matrix means that the
  // maps still fit.
  if (contact.m != _contactMatrix.m) {
    _contactMatrix = contact;
    // Scale first, then offset, from world x and z to 0..1. With low.x = -5 and a width of 10 that
    // is 0.1 and 0.5, so x = -5 gives 0 and x = 5 gives 1.
    _contactPlace = {1 / size.x, 1 / size.z, -low.x / size.x, -low.z / size.z};
    // Nine texels of the map of heights, in metres: an area 20 m wide gives 20 * 9 / 1024, about
    // 0.18 m. ReachOn widens casters by this.
    _contactBlur = {size.x * 9 / static_cast<float>(_heights.width), 0,
                    size.z * 9 / static_cast<float>(_heights.height)};
    _groundMatrix = Matrix4::Orthographic(low.x, high.x, low.z, high.z, -1, 1) * upward;
    _groundArea = {{p_area.centre.x, 0, p_area.centre.z}, {p_area.extents.x, 0, p_area.extents.z}};
    _heights.old.AddAll();
    _ground.old.AddAll();
  }
  // All that lies on it is soft: 3 cm are enough.
  constexpr float finest = 0.03f;
  // The coarsest of the three wins, so neither side gets more than p_size texels. An area of 40 m
  // at 2048 would have texels of 0.02 m; 0.03 is used instead, which makes 1333 texels.
  const float texel = std::max({size.x / static_cast<float>(p_size), size.z / static_cast<float>(p_size), finest});
  const int along = std::max(RoundToInt(size.x / texel), 1), across = std::max(RoundToInt(size.z / texel), 1);
  if (!_ground.texture.Exists() || _ground.width != along || _ground.height != across) {
    _ground.MakeColor(along, across, GL_RG8);
    _ground.KeepEdge(1);
  }

  // Without a sun, Add leaves the sun's map alone, so its content goes stale. The former value is
  // kept to have the map drawn in full when the sun returns.
  const bool hadSun = std::exchange(_hasSun, p_sun && p_sun->shadows);
  const Vector3 toSun = p_sun ? -p_sun->Object().Forward() : Vector3::Up();
  const Vector4 direction{toSun.x, toSun.y, toSun.z, _hasSun ? p_sun->shadowStrength : 0};
  const float softness = p_sun ? p_sun->shadowSoftness : 0;
  // Strength and softness matter to the ground's map only. The sun's map holds depths, and its own
  // matrix tells below whether it is old.
  if (direction != _sunDirection || softness != _softness) _ground.old.AddAll();
  _sunDirection = direction;
  _softness = softness;
  if (!_hasSun) return;
  // Fits the whole area: what lies outside of the map is lit.
  const Quaternion turn = p_sun->Object().Rotation().Inverse();
  // Starts as a point and grows around the eight corners, turned into the light's space. The bits
  // of the number choose the sides: corner 5 is binary 101, so +x, -y, +z.
  Bounds inLight{turn * p_area.centre, {}};
  for (int corner = 0; corner < 8; ++corner) {
    const Vector3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    inLight.Include(turn * (p_area.centre + p_area.extents * side));
  }
  const Vector3 lowest = inLight.Min(), farthest = inLight.Max();
  constexpr float before = 20;  // metres: things outside of the area throw shadows into it
  const Matrix4 matrix =
      Matrix4::Orthographic(lowest.x, farthest.x, lowest.y, farthest.y, lowest.z - before, farthest.z + 1) *
      Matrix4::Placement({}, turn, Vector3::One());
  if (matrix.m != _sunMatrix.m || !hadSun) {
    _sunMatrix = matrix;
    _sun.old.AddAll();
  }
  // The wider side decides, for the map is square. With 0.02 m per texel and a softness of 1 or
  // less, the margin is 0.02 * 5 + 0.08 = 0.18 m.
  const float sunTexel = std::max(inLight.Size().x, inLight.Size().y) / static_cast<float>(p_size);
  _sunBlur = Vector3::One() * (sunTexel * (3 * std::max(p_sun->shadowSoftness, 1.0f) + 2) + 0.08f);
}

void Shadows::Add(const Bounds& p_caster) {
  if (_hasSun) _sun.old.Add(p_caster, _sunMatrix);
  _heights.old.Add(p_caster, _contactMatrix);
  // A box without extents makes ReachOn return the whole ground, so all of that map is drawn
  // again.
  if (const auto shaded = ReachOn(p_caster, _groundArea)) _ground.old.Add(*shaded, _groundMatrix);
}

// The two blurred maps need no mark here: Draw derives their patches from those of the heights.
void Shadows::DrawAllAnew() {
  _sun.old.AddAll();
  _heights.old.AddAll();
  _ground.old.AddAll();
}

// Joins two boxes, each cut to the thing: the surroundings of the caster near the ground, and the
// way its box takes along the light. Empty when neither meets the thing. If the place of either is
// unknown, the whole thing is returned.
std::optional<Bounds> Shadows::ReachOn(const Bounds& p_caster, const Bounds& p_thing) const {
  if (p_caster.extents == Vector3() || p_thing.extents == Vector3()) return p_thing;
  const Vector3 thingLow = p_thing.Min(), thingHigh = p_thing.Max();
  std::optional<Bounds> reached;
  const auto add = [&](Vector3 p_low, Vector3 p_high) {
    const Vector3 low{std::max(p_low.x, thingLow.x), std::max(p_low.y, thingLow.y), std::max(p_low.z, thingLow.z)};
    const Vector3 high{std::min(p_high.x, thingHigh.x), std::min(p_high.y, thingHigh.y),
                       std::min(p_high.z, thingHigh.z)};
    if (low.x > high.x || low.y > high.y || low.z > high.z) return;
    constexpr Vector3 least{0.001f, 0.001f, 0.001f};  // flat things have a size too
    const Bounds part = Bounds::FromCorners(low - least, high + least);
    if (reached) {
      reached->Include(part);
    } else {
      reached = part;
    }
  };

  // Close to the ground, to all sides and down.
  constexpr float highest = 0.25f;
  const Vector3 nearLow = p_caster.Min() - _contactBlur, nearHigh = p_caster.Max() + _contactBlur;
  // What starts above 0.9 m lies outside the depth range of the contact matrix and can't shade the
  // ground this way.
  if (nearLow.y < 0.9f) add({nearLow.x, thingLow.y, nearLow.z}, {nearHigh.x, highest, nearHigh.z});

  if (!_hasSun) return reached;
  const Vector3 sunWay{-_sunDirection.x, -_sunDirection.y, -_sunDirection.z};
  // From when to when the box meets the thing, as it moves on with the light.
  const Vector3 low = p_caster.Min() - _sunBlur, high = p_caster.Max() + _sunBlur;
  // Distances along the light. Starting at 0 leaves out things on the sunward side of the caster.
  // Each axis narrows the span: with a way of -0.8 in y, a box from 1 to 2 meets ground at 0
  // between 1.25 and 2.5.
  float first = 0, last = 1000;
  for (float Vector3::*const axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
    const float way = sunWay.*axis, until = thingHigh.*axis - low.*axis, from = thingLow.*axis - high.*axis;
    // Along this axis the box hardly moves, and dividing by the way would be useless. Either the
    // two overlap here already or they never meet.
    if (std::abs(way) < 1e-5f) {
      if (until < 0 || from > 0) return reached;
      continue;
    }
    first = std::max(first, std::min(from / way, until / way));
    last = std::min(last, std::max(from / way, until / way));
  }
  if (first > last) return reached;
  // The box moves in a straight line, so a box around its first and last place covers all places
  // between.
  Bounds swept = Bounds::FromCorners(low + sunWay * first, high + sunWay * first);
  swept.Include(Bounds::FromCorners(low + sunWay * last, high + sunWay * last));
  add(swept.Min(), swept.Max());
  return reached;
}

// --- Drawing

bool Shadows::Begin() const {
  if (_hasSun) _sun.Begin();
  return _hasSun;
}

// May run ahead of Draw in the same frame: the list is empty by then, and the call inside Draw
// returns at once.
void Shadows::DrawSun(Painter& p_painter, const std::vector<const Entry*>& p_casters) {
  if (!_hasSun || _sun.old.IsEmpty()) return;
  p_painter.SetShadowMaps(0, 0, 0);  // nothing reads the maps while they are drawn
  DrawDepth(p_painter, p_casters, _sun, _sunMatrix);
}

void Shadows::Draw(Painter& p_painter, const std::vector<const Entry*>& p_casters) {
  DrawSun(p_painter, p_casters);
  if (!_heights.old.IsEmpty()) {
    p_painter.SetShadowMaps(0, 0, 0);
    // A copy, since DrawDepth empties the list and the blurs still need to know the places.
    const Patches changed = _heights.old;
    constexpr float highest = 0.7f;  // what hangs above it takes less than a twentieth of the sky
    DrawDepth(p_painter, p_casters, _heights, _contactMatrix, highest);
    constexpr int reach = 5;  // texels of the map of heights
    // Widens each patch by the blur's reach and converts it to the smaller maps. Left 100 and
    // right 120 become 47 to 63 in the half blurred map, which is halved in width only, and 46 to
    // 64 in the final one, which is halved both ways.
    for (const Patch& patch : changed) {
      _halfBlurred.old.Add({(patch.left - reach) / 2, patch.bottom, (patch.right + reach) / 2 + 1, patch.top});
      _contact.old.Add({(patch.left - reach) / 2 - 1, (patch.bottom - reach) / 2 - 1, (patch.right + reach) / 2 + 2,
                        (patch.top + reach) / 2 + 2});
    }
    Blur(p_painter, _heights, _halfBlurred, 1, {1.0f / static_cast<float>(_heights.width), 0});
    Blur(p_painter, _halfBlurred, _contact, 0, {0, 1.0f / static_cast<float>(_halfBlurred.height)});
  }
  // Has to come last, as it reads both the sun's map and the finished contact map.
  if (!_ground.old.IsEmpty()) DrawGround(p_painter);
  Bind(p_painter);
}

void Shadows::Bind(Painter& p_painter) const {
  p_painter.SetShadowMaps(_sun.texture.Name(), _contact.texture.Name(), _ground.texture.Name());
}

void Shadows::DrawDepth(Painter& p_painter, const std::vector<const Entry*>& p_casters, Map& p_map,
                        const Matrix4& p_viewProjection, float p_highest) {
  // One list serves all depth maps and is filled anew in each call. Sorting out the casters once
  // spares testing all of them again for each patch.
  _placed.clear();
  for (const Entry* entry : p_casters) {
    const Bounds& box = entry->item.bounds;
    // A box without extents may be anywhere, so its height says nothing and it is kept.
    if (box.extents != Vector3() && box.Min().y > p_highest) continue;
    const Outline place = Patches::Of(box, p_viewProjection, p_map.width, p_map.height);
    if (std::ranges::any_of(p_map.old, [&](const Patch& p_patch) { return place.Touches(p_patch); })) {
      _placed.push_back({entry, place});
    }
  }
  p_map.Begin();
  ViewValues values;
  values.viewProjection = p_viewProjection;
  p_painter.SetView(values);
  for (const Patch& patch : p_map.old) {
    p_painter.ForgetState();
    Painter::StayWithin(patch);
    // Clearing leaves the depth untouched while its mask is closed.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    for (const Placed& caster : _placed) {
      if (caster.place.Touches(patch)) p_painter.Draw(caster.entry->item, true);
    }
  }
  Painter::StayAnywhere();
  p_map.old.Clear();
}

// Both passes share one material, so its values have to be set before each of them.
void Shadows::Blur(Painter& p_painter, Map& p_from, Map& p_to, float p_fromDepth, Vector2 p_step) {
  if (!_blur) _blur = Material::Create("Contact");
  _blur->SetFloat("_FromDepth", p_fromDepth);
  _blur->SetVector("_Step", {p_step.x, p_step.y, 0, 0});
  p_to.DrawOld(p_painter, *_blur, p_from.texture.Name());
}

void Shadows::DrawGround(Painter& p_painter) {
  // The ground's map is the target here, so it must not be bound for reading at the same time.
  p_painter.SetShadowMaps(_sun.texture.Name(), _contact.texture.Name(), 0);
  ViewValues values;
  Describe(values);
  values.sunDirection = _sunDirection;
  // The strength travels in the direction's w, the softness in this one.
  values.sunColor.w = _softness;
  p_painter.SetView(values);
  if (!_groundLight) _groundLight = Material::Create("GroundLight");
  _ground.DrawOld(p_painter, *_groundLight, 0);
}

void Shadows::Describe(ViewValues& p_values) const {
  // From -1..1 to the map's 0..1.
  const Matrix4 toMap = Matrix4::Placement({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f});
  // Without a sun this remains the last sun's matrix, because Aim returns before it sets a new
  // one.
  p_values.shadowMatrix = toMap * _sunMatrix;
  p_values.contactPlace = _contactPlace;
}

}  // namespace orlax
