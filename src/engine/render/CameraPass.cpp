#include "engine/render/CameraPass.h"

#include <algorithm>
#include <utility>

#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

/// The lowest row of pixels in which the sky is more than its colour at the horizon. The picture's height when there is
/// none.
int HorizonIn(const ViewValues& p_values, int p_height) {
  const auto aboveEye = [&](float p_x, float p_y) {  // of what is far away there
    const Vector4 far = p_values.inverseViewProjection * Vector4{p_x, p_y, 1, 1};
    return far.y / far.w - p_values.cameraPosition.y;
  };
  float lowest = 1;
  for (const float side : {-1.0f, 1.0f}) {
    const float bottom = aboveEye(side, -1), top = aboveEye(side, 1);
    if (bottom > 0) return 0;
    if (top > 0) lowest = std::min(lowest, bottom / (bottom - top));
  }
  return lowest < 1 ? std::max(static_cast<int>(lowest * static_cast<float>(p_height)) - 1, 0) : p_height;
}

/// Whether a thing looks the same before the shadows are ready, and hides and is hidden like any solid one.
bool CanGoAhead(const Entry& p_entry) {
  return Painter::IsSolid(*p_entry.item.material) && !Painter::TakesShadows(*p_entry.item.material);
}

/// Whether a box lies behind another one for sure: on its far side along one of the axes.
bool IsBehind(const Bounds& p_box, const Bounds& p_other, Vector3 p_eye) {
  const Vector3 low = p_box.Min(), high = p_box.Max(), otherLow = p_other.Min(), otherHigh = p_other.Max();
  return std::ranges::any_of(std::initializer_list<float Vector3::*>{&Vector3::x, &Vector3::y, &Vector3::z},
                             [&](float Vector3::*p_axis) {
                               return (p_eye.*p_axis <= otherLow.*p_axis && otherHigh.*p_axis <= low.*p_axis) ||
                                      (p_eye.*p_axis >= otherHigh.*p_axis && otherLow.*p_axis >= high.*p_axis);
                             });
}

}  // namespace

void CameraPass::See(std::vector<Entry>& p_scene, const Camera& p_camera, const ViewValues& p_values,
                     const RenderTexture& p_target, bool p_isFirst) {
  _camera = &p_camera;
  _values = p_values;
  _isFirst = p_isFirst;
  _hasBegun = false;
  const int width = p_target.Width(), height = p_target.Height();
  const bool hasSky = p_camera.background == Camera::Background::Sky;
  _aboveHorizon = {0, hasSky ? HorizonIn(p_values, height) : height, width, height};
  const Patch all{0, 0, width, height};
  const Matrix4 view = p_camera.ViewMatrix();
  _chosen.clear();
  for (Entry& entry : p_scene) {
    if (!(p_camera.layers >> entry.renderer->Object().Layer() & 1u)) continue;
    entry.place = Patches::Of(entry.item.bounds, p_values.viewProjection, width, height);
    if (!entry.place.Touches(all)) continue;
    entry.distance = view.Point(entry.centre).z;
    _chosen.push_back(&entry);
  }
  std::ranges::stable_sort(_chosen, [](const Entry* a, const Entry* b) {
    const int queueA = a->item.material->state.queue, queueB = b->item.material->state.queue;
    if (queueA != queueB) return queueA < queueB;
    if (queueA < Queue::Translucent) return a->distance < b->distance;
    if (a->renderer->order != b->renderer->order) return a->renderer->order < b->renderer->order;
    return a->distance > b->distance;
  });
}

void CameraPass::Clear() const {
  using Background = Camera::Background;
  const Background background = _camera->background;
  if (!_isFirst && background == Background::KeepAll) return;
  const bool keepsColor = !_isFirst && background == Background::KeepColor;
  const Vector4& horizon = _values.skyHorizonShown;  // also what is below it
  const Color color =
      background == Background::Sky ? Color{horizon.x, horizon.y, horizon.z, 1} : _camera->backgroundColor;
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
  glStencilMask(255);
  glClearColor(color.r, color.g, color.b, color.a);
  glClear((keepsColor ? 0 : GL_COLOR_BUFFER_BIT) | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void CameraPass::DrawThing(const Entry& p_entry) {
  // Drivers collect a whole picture before they begin, which suits graphics chips. The ground takes longest to fill.
  constexpr int enough = 20'000;
  const bool isGround = p_entry.item.material->state.queue < Queue::Opaque;
  const bool endsGround = std::exchange(_isOnGround, isGround) && !isGround;
  if (!gl::HasChip() && (endsGround || _painter.triangles - _givenOn > enough)) {
    glFlush();
    _givenOn = _painter.triangles;
  }
  _painter.Draw(p_entry.item);
}

void CameraPass::DrawAhead(const Patches& p_parts) {
  _painter.SetView(_values);
  _givenOn = _painter.triangles;
  for (const Patch& part : p_parts) {
    Painter::StayWithin(part);
    _painter.ForgetState();
    Clear();
    for (const Entry* entry : _chosen) {
      if (CanGoAhead(*entry) && entry->place.Touches(part)) DrawThing(*entry);
    }
  }
  Painter::StayAnywhere();
  _hasBegun = true;
}

void CameraPass::Draw(const Patches& p_parts) {
  _painter.SetView(_values);
  _givenOn = _painter.triangles;
  // The sky comes after all solid things, since those hide most of it: where none of them needs it behind itself.
  const auto firstAfterSky = std::ranges::find_if(_chosen, [](const Entry* p_entry) {
    const DrawState& state = p_entry->item.material->state;
    if (state.queue < Queue::Opaque) return false;  // the ground is behind its marks
    return state.queue >= Queue::Translucent || state.blend != Blend::None || state.colorWrite != state.depthWrite;
  });
  for (const Patch& part : p_parts) {
    Painter::StayWithin(part);
    _painter.ForgetState();
    if (!_hasBegun) Clear();
    const auto draw = [&](auto p_first, auto p_end) {
      for (const Entry* entry : std::ranges::subrange(p_first, p_end)) {
        if (entry->place.Touches(part) && !(_hasBegun && CanGoAhead(*entry))) DrawThing(*entry);
      }
    };
    draw(_chosen.begin(), firstAfterSky);
    if (const Patch open = part.Shared(_aboveHorizon); !open.IsEmpty()) {
      if (!_sky) _sky = Material::Create("Sky");
      Painter::StayWithin(open);
      _painter.DrawBackground(*_sky);
      Painter::StayWithin(part);
    }
    draw(firstAfterSky, _chosen.end());
  }
  Painter::StayAnywhere();
  _hasBegun = false;
}

void CameraPass::ChooseRepainted(std::vector<const Entry*>& p_things, Patches& p_old) const {
  const Vector3 eye = _camera->Object().Position();
  std::erase_if(p_things, [&](const Entry* p_thing) {
    if (std::ranges::find(_chosen, p_thing) == _chosen.end()) return true;
    const bool isVeiled = std::ranges::any_of(_chosen, [&](const Entry* p_other) {
      const DrawState& state = p_other->item.material->state;  // who writes how near it is stays before the thing
      // Signs that stand in front of all things do so from anywhere.
      return state.queue >= Queue::Translucent && !state.depthWrite && p_other->place.Touches(p_thing->place.box) &&
             !(state.depthTest && IsBehind(p_other->item.bounds, p_thing->item.bounds, eye));
    });
    if (isVeiled) p_old.Add(p_thing->place.box);
    return isVeiled;
  });
}

void CameraPass::Repaint(const std::vector<const Entry*>& p_things) {
  _painter.SetView(_values);
  _painter.ForgetState();
  for (const Entry* entry : p_things) _painter.Draw(entry->item);
}

}  // namespace orlax
