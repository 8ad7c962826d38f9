#include "engine/render/Drawing.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Painter.h"
#include "engine/render/SceneParts.h"
#include "engine/render/Screen.h"
#include "engine/render/Shadows.h"
#include "engine/render/TextureParts.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {

ProcessWide<Drawing> s_drawing;

/// What designers see to what light does.
Vector4 Linear(const Color& p_color, float p_factor, float p_w) {
  const auto linear = [&](float p_value) { return p_value * p_value * p_factor; };
  return {linear(p_color.r), linear(p_color.g), linear(p_color.b), p_w};
}

Vector4 Plain(const Color& p_color) {
  return {p_color.r, p_color.g, p_color.b, p_color.a};
}
Vector4 Plain(Vector3 p_vector, float p_w) {
  return {p_vector.x, p_vector.y, p_vector.z, p_w};
}

template <class T>
T* FirstActive(const std::vector<T*>& p_parts) {
  const auto found = std::ranges::find_if(p_parts, [](const T* p_part) { return p_part->IsActiveAndEnabled(); });
  return found == p_parts.end() ? nullptr : *found;
}

}  // namespace

struct Drawing::Parts {
  struct Entry {
    DrawItem item;
    Renderer* renderer;
    float distance;  // along the view
  };

  void Collect();
  void DrawShadows(int p_size);
  void DrawCamera(Camera& p_camera, RenderTexture& p_target, bool p_first);
  void DrawOnScreen(RenderTexture& p_target);
  ViewValues ValuesFor(const Matrix4& p_viewProjection, Vector3 p_position, const RenderTexture& p_target) const;

  bool started = false;
  Painter painter;
  Statistics statistics;
  std::shared_ptr<RenderTexture> picture;  // of the screen
  std::shared_ptr<Material> sky;

  DrawList list;
  std::vector<Entry> inScene;
  std::vector<Entry> onScreen;
  std::vector<Entry*> chosen;
  std::vector<DrawItem*> skinned;

  std::vector<const DrawItem*> casters;
  Shadows shadows;
  const Light* sun = nullptr;
};

Drawing& Drawing::Current() {
  return *s_drawing;
}

Drawing::Drawing() : _parts(std::make_unique<Parts>()) {}

Drawing::~Drawing() = default;

const Drawing::Statistics& Drawing::LastFrame() const {
  return _parts->statistics;
}

void Drawing::Start() {
  if (_parts->started) return;
  _parts->started = true;
  Screen::Current().StartDrawing();
  FrameLoop::Current().During(FramePhase::Draw).Add(*this, &Drawing::DrawFrame);
}

void Drawing::Parts::Collect() {
  inScene.clear();
  onScreen.clear();
  skinned.clear();
  const auto& renderers = SceneParts::Current().renderers;
  for (std::size_t i = 0; i < renderers.size(); ++i) {  // drawing may bring in new ones
    Renderer* renderer = renderers[i];
    if (!renderer->IsActiveAndEnabled()) continue;
    list.items.clear();
    try {
      renderer->Draw(list);
    } catch (...) {
      Log::Exception(ClassNameOf(*renderer) + ".Draw", std::current_exception(), *renderer);
      continue;
    }
    auto& entries = renderer->onScreen ? onScreen : inScene;
    for (const DrawItem& item : list.items) entries.push_back({item, renderer, 0});
  }
  for (Entry& entry : inScene) {
    if (!entry.item.bones.empty()) skinned.push_back(&entry.item);
  }
}

void Drawing::Parts::DrawShadows(int p_size) {
  Bounds area{{0, 2, 0}, {22, 4, 13}};
  sun = nullptr;
  for (const Light* light : SceneParts::Current().lights) {
    if (sun || light->kind != Light::Kind::Sun || !light->IsActiveAndEnabled()) continue;
    sun = light;
    area = light->shadowArea;
  }
  casters.clear();
  for (const Entry& entry : inScene) {
    if (entry.renderer->castsShadow && entry.item.material->state.queue == Queue::Opaque) {
      casters.push_back(&entry.item);
    }
  }
  shadows.Draw(painter, casters, sun, area, p_size);
}

// --- Cameras

ViewValues Drawing::Parts::ValuesFor(const Matrix4& p_viewProjection, Vector3 p_position,
                                     const RenderTexture& p_target) const {
  ViewValues values;
  values.viewProjection = p_viewProjection;
  values.inverseViewProjection = p_viewProjection.Inverse();
  shadows.Describe(values);
  values.cameraPosition = Plain(p_position, 1);
  const auto width = static_cast<float>(p_target.Width());
  const auto height = static_cast<float>(p_target.Height());
  values.screenSize = {width, height, 1 / width, 1 / height};
  if (sun) {
    values.sunDirection = Plain(-sun->Object().Forward(), sun->shadows ? sun->shadowStrength : 0);
    values.sunColor = Linear(sun->color, sun->intensity, sun->shadowSoftness);
  }
  const Color grey{0.55f, 0.58f, 0.62f, 1};
  values.skyTop = values.skyHorizon = values.skyGround = Linear(grey, 1, 1);
  values.skyTopShown = values.skyHorizonShown = Plain(grey);
  if (const Sky* found = FirstActive(SceneParts::Current().skies)) {
    values.skyTop = Linear(found->top, found->intensity, found->exposure);
    values.skyHorizon = Linear(found->horizon, found->intensity, 0);
    values.skyGround = Linear(found->ground, found->intensity, 0);
    values.skyTopShown = Plain(found->top);
    values.skyHorizonShown = Plain(found->horizon);
  }
  int lamps = 0;
  for (const Light* light : SceneParts::Current().lights) {
    if (lamps == 4 || light->kind != Light::Kind::Lamp || !light->IsActiveAndEnabled()) continue;
    values.lampPositions[lamps] = Plain(light->Object().Position(), 1);
    values.lampColors[lamps++] = Linear(light->color, light->intensity, 1);
  }
  values.time = {static_cast<float>(std::fmod(Time::Now(), 3600.0)), static_cast<float>(lamps), 0, 0};
  return values;
}

void Drawing::Parts::DrawCamera(Camera& p_camera, RenderTexture& p_target, bool p_first) {
  const Matrix4 view = p_camera.ViewMatrix();
  const Matrix4 viewProjection = p_camera.ProjectionMatrix() * view;
  p_target.Begin();
  painter.ForgetState();
  painter.SetView(ValuesFor(viewProjection, p_camera.Object().Position(), p_target));

  using Background = Camera::Background;
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
  glStencilMask(255);
  const Color& color = p_camera.backgroundColor;
  glClearColor(color.r, color.g, color.b, color.a);
  const bool keepsColor = !p_first && p_camera.background >= Background::KeepColor;
  if (p_first || p_camera.background != Background::KeepAll) {
    glClear((keepsColor ? 0 : GL_COLOR_BUFFER_BIT) | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  }
  if (p_camera.background == Background::Sky) {
    if (!sky) sky = Material::Create("Sky");
    painter.DrawBackground(*sky);
  }

  // Outside of the picture by a plane: nothing of it can be seen.
  const auto isSeen = [&](const Bounds& p_bounds) {
    if (p_bounds.extents == Vector3()) return true;  // unknown
    const auto& m = viewProjection.m;
    for (int side = 0; side < 4; ++side) {
      const int row = side / 2;
      const float sign = side % 2 ? -1.0f : 1.0f;
      const Vector3 normal{m[3] + sign * m[row], m[7] + sign * m[row + 4], m[11] + sign * m[row + 8]};
      const float reach = std::abs(normal.x) * p_bounds.extents.x + std::abs(normal.y) * p_bounds.extents.y +
                          std::abs(normal.z) * p_bounds.extents.z;
      if (Dot(normal, p_bounds.centre) + m[15] + sign * m[row + 12] + reach < 0) return false;
    }
    return true;
  };
  chosen.clear();
  const Renderer* last = nullptr;
  bool seen = false;
  float distance = 0;
  for (Entry& entry : inScene) {
    if (!(p_camera.layers >> entry.renderer->Object().Layer() & 1u)) continue;
    if (entry.renderer != last) {
      last = entry.renderer;
      const Bounds bounds = last->WorldBounds();
      seen = isSeen(bounds);
      distance = view.Point(bounds.centre).z;
    }
    if (!seen) continue;
    entry.distance = distance;
    chosen.push_back(&entry);
  }
  std::ranges::stable_sort(chosen, [](const Entry* a, const Entry* b) {
    const int queueA = a->item.material->state.queue, queueB = b->item.material->state.queue;
    if (queueA != queueB) return queueA < queueB;
    if (queueA < Queue::Translucent) return a->distance < b->distance;
    if (a->renderer->order != b->renderer->order) return a->renderer->order < b->renderer->order;
    return a->distance > b->distance;
  });
  for (const Entry* entry : chosen) painter.Draw(entry->item);
}

void Drawing::Parts::DrawOnScreen(RenderTexture& p_target) {
  const auto width = static_cast<float>(p_target.Width());
  const auto height = static_cast<float>(p_target.Height());
  painter.ForgetState();
  painter.SetView(ValuesFor(Matrix4::Orthographic(0, width, 0, height, -10'000, 10'000), {}, p_target));
  glDepthMask(GL_TRUE);
  glStencilMask(255);
  glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  std::ranges::stable_sort(onScreen, {}, [](const Entry& p_entry) { return p_entry.renderer->order; });
  for (const Entry& entry : onScreen) painter.Draw(entry.item);
}

// --- Frames

void Drawing::DrawFrame() {
  Parts& parts = *_parts;
  Screen& screen = Screen::Current();
  if (!screen.HasFocus()) return;  // nobody sees it, and phones end who draws in the background
  const std::int64_t uploaded = gl::MemoryInUse().uploadedBytes;
  if (!parts.picture) parts.picture = std::make_shared<RenderTexture>(screen.Width(), screen.Height());
  RenderTexture& picture = *parts.picture;
  picture.Resize(std::max(screen.Width(), 1), std::max(screen.Height(), 1));
  picture.Prepare(samples);

  parts.Collect();
  parts.painter.BeginFrame(parts.skinned);
  parts.DrawShadows(shadowSize);

  auto cameras = SceneParts::Current().cameras;
  std::erase_if(cameras, [](const Camera* p_camera) { return !p_camera->IsActiveAndEnabled(); });
  std::ranges::stable_sort(cameras, {}, &Camera::order);
  for (Camera* camera : cameras) {  // textures first: the screen may show them
    if (!camera->target) continue;
    camera->target->Prepare(samples);
    parts.DrawCamera(*camera, *camera->target, false);
    camera->target->Finish();
  }
  bool first = true;
  for (Camera* camera : cameras) {
    if (camera->target) continue;
    parts.DrawCamera(*camera, picture, first);
    first = false;
  }
  if (first) {
    picture.Begin();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  picture.Finish(RenderTexture::Samples::Forget);
  parts.DrawOnScreen(picture);

  if (screen.HasWindow()) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture._target->plain.Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), 0, 0, picture.Width(), picture.Height(),
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    screen.Present();
  } else {
    glFlush();
  }

  const gl::Memory& memory = gl::MemoryInUse();
  parts.statistics = {parts.painter.draws, parts.painter.triangles, memory.uploadedBytes - uploaded, memory.textures,
                      memory.textureBytes};
  if (const GLenum error = glGetError()) Log::Error("The graphics library reports error " + std::to_string(error));
}

void Drawing::DrawCamera(Camera& p_camera) {
  Start();
  if (!p_camera.target) throw InvalidOperation("only a camera with a texture can draw at any time");
  Parts& parts = *_parts;
  if (!parts.picture) parts.picture = std::make_shared<RenderTexture>(1, 1);
  parts.Collect();
  parts.painter.BeginFrame(parts.skinned);
  parts.DrawShadows(shadowSize);
  p_camera.target->Prepare(samples);
  parts.DrawCamera(p_camera, *p_camera.target, false);
  p_camera.target->Finish();
}

Image Drawing::Capture() {
  return _parts->picture ? _parts->picture->Read() : Image();
}

}  // namespace orlax
