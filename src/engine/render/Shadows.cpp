#include "engine/render/Shadows.h"

#include "engine/render/Light.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

void SetFilter(GLint p_filter) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, p_filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, p_filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

}  // namespace

// --- Maps

void Shadows::Map::MakeDepth(int p_width, int p_height, bool p_compares) {
  width = p_width;
  height = p_height;
  texture.Make();
  glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, texture.Name());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, p_width, p_height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  SetFilter(p_compares ? GL_LINEAR : GL_NEAREST);
  if (p_compares) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  }
  target.Make();
  glBindFramebuffer(GL_FRAMEBUFFER, target.Name());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Name(), 0);
  const GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
}

void Shadows::Map::MakeColor(int p_width, int p_height) {
  width = p_width;
  height = p_height;
  texture.Make();
  glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, texture.Name());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, p_width, p_height, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
  SetFilter(GL_LINEAR);
  target.Make();
  glBindFramebuffer(GL_FRAMEBUFFER, target.Name());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Name(), 0);
}

void Shadows::Map::Begin() const {
  glBindFramebuffer(GL_FRAMEBUFFER, target.Name());
  glViewport(0, 0, width, height);
}

void Shadows::MakeMaps(int p_size) {
  if (!_sun.texture.Exists() || _sun.width != p_size) _sun.MakeDepth(p_size, p_size, true);
  if (!_contact.texture.Exists()) {
    _heights.MakeDepth(1024, 512, false);
    _halfBlurred.MakeColor(512, 512);
    _contact.MakeColor(512, 256);
  }
}

// --- Drawing

void Shadows::Draw(Painter& p_painter, const std::vector<const DrawItem*>& p_casters, const Light* p_sun,
                   const Bounds& p_area, int p_size) {
  MakeMaps(p_size);
  p_painter.SetShadowMaps(0, 0);  // nothing reads the maps while they are drawn
  if (p_sun && p_sun->shadows) DrawSun(p_painter, p_casters, *p_sun, p_area);
  DrawContact(p_painter, p_casters, p_area);
  p_painter.SetShadowMaps(_sun.texture.Name(), _contact.texture.Name());
}

void Shadows::DrawSun(Painter& p_painter, const std::vector<const DrawItem*>& p_casters, const Light& p_sun,
                      const Bounds& p_area) {
  _sun.Begin();
  p_painter.ClearDepth();
  // Fits the whole area: what lies outside of the map is lit.
  const Quaternion turn = p_sun.Object().Rotation().Inverse();
  Bounds inLight{turn * p_area.centre, {}};
  for (int corner = 0; corner < 8; ++corner) {
    const Vector3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    inLight.Include(turn * (p_area.centre + p_area.extents * side));
  }
  const Vector3 low = inLight.Min(), high = inLight.Max();
  constexpr float before = 20;  // metres: things outside of the area throw shadows into it
  _sunMatrix = Matrix4::Orthographic(low.x, high.x, low.y, high.y, low.z - before, high.z + 1) *
               Matrix4::Placement({}, turn, Vector3::One());
  p_painter.DrawShadows(p_casters, _sunMatrix);
}

void Shadows::DrawContact(Painter& p_painter, const std::vector<const DrawItem*>& p_casters, const Bounds& p_area) {
  // Seen from below the ground, the nearest thing is the lowest one. The ground itself is cut off.
  constexpr float ground = 0.012f, highest = 0.9f;
  const Vector3 low = p_area.Min(), high = p_area.Max();
  const Matrix4 upward{{1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1}};
  _heights.Begin();
  p_painter.ClearDepth();
  p_painter.DrawShadows(p_casters, Matrix4::Orthographic(low.x, high.x, low.z, high.z, ground, highest) * upward);

  const Vector3 size = p_area.Size();
  _contactPlace = {1 / size.x, 1 / size.z, -low.x / size.x, -low.z / size.z};
  if (!_blur) _blur = Material::Create("Contact");
  _halfBlurred.Begin();
  _blur->SetFloat("_FromDepth", 1);
  _blur->SetVector("_Step", {1.0f / static_cast<float>(_heights.width), 0, 0, 0});
  p_painter.DrawBackground(*_blur, _heights.texture.Name());
  _contact.Begin();
  _blur->SetFloat("_FromDepth", 0);
  _blur->SetVector("_Step", {0, 1.0f / static_cast<float>(_halfBlurred.height), 0, 0});
  p_painter.DrawBackground(*_blur, _halfBlurred.texture.Name());
}

void Shadows::Describe(ViewValues& p_values) const {
  // From -1..1 to the map's 0..1.
  const Matrix4 toMap = Matrix4::Placement({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f});
  p_values.shadowMatrix = toMap * _sunMatrix;
  p_values.contactPlace = _contactPlace;
}

}  // namespace orlax
