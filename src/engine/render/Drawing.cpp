#include "engine/render/Drawing.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraPass.h"
#include "engine/render/Changes.h"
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
  /// What a camera drew last, and which parts of that are old by now.
  struct Shot {
    std::int64_t camera;
    ViewValues values;  // but for the time
    Camera::Background background = Camera::Background::Sky;
    Color backgroundColor{};
    std::uint32_t layers = 0;
    const RenderTexture* target = nullptr;
    std::uint32_t targetVersion = 0;
    bool moves = false;  // sees the scene in another way than in the frame before
    Patches old{};
  };

  /// Makes the graphics library ready for the first picture.
  void Open();
  /// Begins a frame: finds all that there is to draw.
  void Begin();
  /// Follows the light.
  void Aim(int p_shadowSize);
  /// Lets the graphics library make what new kinds of things need. Stops when it is that late, and is false then.
  bool MakeReady(std::initializer_list<Painter::Pass> p_passes, double p_until);
  /// Finds what has changed in the scene, and tells all shots and the shadows.
  void Refresh();
  void NoteChange(const Bounds& p_bounds, int p_layer, std::int64_t p_exceptCamera = 0);
  /// Whether things of the scene can be drawn over themselves: one camera sees it, and the driver keeps what it drew.
  bool CanRepaint() const;
  /// What the camera drew last; all of it is old when the camera sees the scene in another way now.
  Shot& ShotBy(const Camera& p_camera, const RenderTexture& p_target);
  void DrawIntoTexture(Camera& p_camera, int p_samples);
  /// Whether a moving camera should draw rough edges, once they are ready.
  bool IsRoughBetter(InMotion p_inMotion) const;
  /// Brings what the cameras of the screen see up to date, and tells which parts of it are new.
  Patches DrawScene(const std::vector<Camera*>& p_cameras, InMotion p_inMotion);
  /// Aims the pass at what the camera sees now.
  void See(const Camera& p_camera, const RenderTexture& p_target, bool p_isFirst);
  /// All that follows is drawn into the picture.
  void BeginPicture();
  /// Brings the picture up to date, after these parts of the scene have changed.
  void Compose(const Patches& p_parts);
  ViewValues ValuesFor(const Matrix4& p_viewProjection, Vector3 p_position, const RenderTexture& p_target) const;

  bool started = false, isOpen = false;
  bool isLost = false;  // with the graphics driver
  Painter painter;
  Statistics statistics;
  std::shared_ptr<RenderTexture> scene = std::make_shared<RenderTexture>(1, 1);  // what the cameras see
  // With all that stands on the screen. Unused where the window itself keeps it.
  std::shared_ptr<RenderTexture> picture = std::make_shared<RenderTexture>(1, 1);
  bool isInWindow = false;

  DrawList list;
  std::vector<Entry> inScene;
  std::vector<Entry> onScreen;
  std::vector<DrawItem*> skinned;
  std::vector<const Entry*> casters, takers;  // of shadows
  CameraPass pass{painter};
  std::vector<const Entry*> repainted;
  bool isDrawingScene = false;  // and not a camera that somebody asked for

  Changes sceneChanges;
  Changes screenChanges;
  std::vector<Shot> shots;
  std::vector<std::int64_t> screenCameras;  // of the last frame, in their order
  int frames = 0;                           // up to 4
  bool isReadyToMove = true;
  bool isRough = false;   // the scene was drawn with one sample a pixel
  double smoothTime = 0;  // seconds that a whole smooth picture takes
  Patches oldOnScreen;
  ViewValues screenValues;
  std::uint32_t pictureVersion = 0;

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
  _parts->Open();
  FrameLoop::Current().During(FramePhase::Draw).Add(*this, &Drawing::DrawFrame);
}

void Drawing::Parts::Open() {
  if (std::exchange(isOpen, true)) return;
  Screen::Current().StartDrawing();
  isInWindow = Screen::Current().KeepsPicture();
}

bool Drawing::HasStarted() const {
  return _parts->started;
}

void Drawing::Parts::Begin() {
  inScene.clear();
  onScreen.clear();
  skinned.clear();
  casters.clear();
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
    if (list.items.empty()) continue;
    const Bounds bounds = renderer->WorldBounds();
    for (DrawItem& item : list.items) {
      if (item.bounds.extents == Vector3()) item.bounds = bounds;
      (renderer->onScreen ? onScreen : inScene).push_back({item, renderer, bounds.centre});
    }
  }
  for (Entry& entry : inScene) {
    if (!entry.item.bones.empty()) skinned.push_back(&entry.item);
    if (entry.renderer->castsShadow && entry.item.material->state.queue == Queue::Opaque) casters.push_back(&entry);
  }
  std::ranges::stable_sort(onScreen, {}, [](const Entry& p_entry) { return p_entry.renderer->order; });
  painter.BeginFrame(skinned);
}

void Drawing::Parts::Aim(int p_shadowSize) {
  const auto& all = SceneParts::Current();
  const auto found = std::ranges::find_if(all.lights, [](const Light* p_light) {
    return p_light->kind == Light::Kind::Sun && p_light->IsActiveAndEnabled();
  });
  sun = found == all.lights.end() ? nullptr : *found;
  shadows.Aim(sun, sun ? sun->shadowArea : Bounds{{0, 2, 0}, {22, 4, 13}}, p_shadowSize);
  std::erase_if(shots, [&](const Shot& p_shot) {
    return std::ranges::find(all.cameras, p_shot.camera, &Camera::InstanceId) == all.cameras.end();
  });
}

bool Drawing::Parts::MakeReady(std::initializer_list<Painter::Pass> p_passes, double p_until) {
  using enum Painter::Pass;
  for (const Painter::Pass pass : p_passes) {
    if (pass != Shadow) {
      shadows.Bind(painter);  // drivers make programs for the kinds of textures that they find there
      scene->Begin(pass == Rough ? RenderTexture::Edges::Rough : RenderTexture::Edges::Smooth);
    } else if (!shadows.Begin()) {
      continue;
    }
    for (const Entry& entry : inScene) {
      if ((pass == Shadow && !entry.renderer->castsShadow) || !painter.IsNew(entry.item, pass)) continue;
      Painter::StayWithin({});  // touches no pixel
      painter.ForgetState();
      painter.Draw(entry.item, pass == Shadow);
      Painter::StayAnywhere();
      if (Time::RealSinceStart() >= p_until) return false;
    }
  }
  return true;
}

// --- What changed

void Drawing::Parts::NoteChange(const Bounds& p_bounds, int p_layer, std::int64_t p_exceptCamera) {
  for (Shot& shot : shots) {
    if (shot.camera == p_exceptCamera || shot.old.IsAll()) continue;
    if (shot.layers >> p_layer & 1u) shot.old.Add(p_bounds, shot.values.viewProjection);
  }
}

bool Drawing::Parts::CanRepaint() const {
  return isDrawingScene && !gl::HasChip() && !isRough && screenCameras.size() == 1;
}

void Drawing::Parts::Refresh() {
  std::uint32_t kept = 0;  // layers that some picture still shows in part
  for (const Shot& shot : shots) {
    if (!shot.old.IsAll()) kept |= shot.layers;
  }
  takers.clear();
  for (const Entry& entry : inScene) {
    const bool isKept = kept >> entry.renderer->Object().Layer() & 1u;
    if (isKept && Painter::TakesShadows(*entry.item.material)) takers.push_back(&entry);
  }
  for (const Changes::Change& change : sceneChanges.Find(inScene)) {
    const bool isRepainted = change.repainted && CanRepaint();
    if (isRepainted) repainted.push_back(change.repainted);
    NoteChange(change.bounds, change.layer, isRepainted ? screenCameras.front() : 0);
    if (!change.castsShadow || change.repainted) continue;
    shadows.Add(change.bounds);
    for (const Entry* taker : takers) {
      if (const auto part = shadows.ReachOn(change.bounds, taker->item.bounds)) {
        NoteChange(*part, taker->renderer->Object().Layer());
      }
    }
  }
}

Drawing::Parts::Shot& Drawing::Parts::ShotBy(const Camera& p_camera, const RenderTexture& p_target) {
  const auto known = std::ranges::find(shots, p_camera.InstanceId(), &Shot::camera);
  Shot& shot = known == shots.end() ? shots.emplace_back(Shot{p_camera.InstanceId(), {}}) : *known;
  shot.old.SetSize(p_target.Width(), p_target.Height());
  ViewValues values =
      ValuesFor(p_camera.ProjectionMatrix() * p_camera.ViewMatrix(), p_camera.Object().Position(), p_target);
  values.time.x = 0;
  const bool seesSame = std::memcmp(&values, &shot.values, sizeof(values)) == 0;
  shot.moves = !seesSame && shot.target;
  const bool isSame = seesSame && shot.layers == p_camera.layers && shot.background == p_camera.background &&
                      shot.backgroundColor == p_camera.backgroundColor && shot.target == &p_target &&
                      shot.targetVersion == p_target.Version();
  if (isSame) return shot;
  shot.values = values;
  shot.background = p_camera.background;
  shot.backgroundColor = p_camera.backgroundColor;
  shot.layers = p_camera.layers;
  shot.target = &p_target;
  shot.old.AddAll();
  return shot;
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

void Drawing::Parts::See(const Camera& p_camera, const RenderTexture& p_target, bool p_isFirst) {
  const Matrix4 viewProjection = p_camera.ProjectionMatrix() * p_camera.ViewMatrix();
  pass.See(inScene, p_camera, ValuesFor(viewProjection, p_camera.Object().Position(), p_target), p_target, p_isFirst);
}

void Drawing::Parts::DrawIntoTexture(Camera& p_camera, int p_samples) {
  RenderTexture& target = *p_camera.target;
  target.Prepare(p_samples);
  Shot& shot = ShotBy(p_camera, target);
  // Whoever adds to a picture finds it as another camera or the frame before left it.
  const auto drawsThere = [&](const Camera* p_other) { return p_other->target == p_camera.target; };
  if (p_camera.background >= Camera::Background::KeepColor ||
      std::ranges::count_if(SceneParts::Current().cameras, drawsThere) > 1) {
    shot.old.AddAll();
  }
  if (shot.old.IsEmpty()) return;
  shadows.Draw(painter, casters);
  target.Begin();
  See(p_camera, target, false);
  pass.Draw(shot.old);
  target.Finish(shot.old);
  shot.old.Clear();
  shot.targetVersion = target.Version();
  Refresh();  // others may show the texture
}

bool Drawing::Parts::IsRoughBetter(InMotion p_inMotion) const {
  constexpr double slow = 0.025;
  return p_inMotion == InMotion::Rough || (p_inMotion == InMotion::AsNeeded && smoothTime > slow);
}

Patches Drawing::Parts::DrawScene(const std::vector<Camera*>& p_cameras, InMotion p_inMotion) {
  Patches old;
  old.SetSize(scene->Width(), scene->Height());
  old.Clear();
  bool moves = false;
  std::vector<std::int64_t> cameras;
  for (const Camera* camera : p_cameras) {
    const Shot& shot = *std::ranges::find(shots, camera->InstanceId(), &Shot::camera);
    moves |= shot.moves;
    old.Add(shot.old);
    cameras.push_back(camera->InstanceId());
  }
  const bool beRough = moves && isReadyToMove && IsRoughBetter(p_inMotion);
  if (std::exchange(screenCameras, cameras) != cameras || (isRough && !beRough)) old.AddAll();
  if (old.IsAll()) repainted.clear();
  if (old.IsEmpty() && repainted.empty()) return old;
  isRough = beRough;

  const auto edges = isRough ? RenderTexture::Edges::Rough : RenderTexture::Edges::Smooth;
  if (!gl::HasChip() && old.IsAll() && !p_cameras.empty()) {
    See(*p_cameras.front(), *scene, true);
    // Bodies read this map. The driver keeps a list of its work and takes a texture for unfinished until the place of
    // that work is used again, which is certain for the first place alone. Until then each body waits for all pixels.
    shadows.DrawSun(painter, casters);
    scene->Begin(edges);
    pass.DrawAhead(old);
  }
  shadows.Draw(painter, casters);
  scene->Begin(edges);
  for (const Camera* camera : p_cameras) {
    if (!pass.IsAheadOf(*camera)) See(*camera, *scene, camera == p_cameras.front());
    pass.ChooseRepainted(repainted, old);
    pass.Draw(old);
    pass.Repaint(repainted);
  }
  for (const Entry* thing : repainted) old.Add(thing->place.box);
  repainted.clear();
  if (p_cameras.empty()) {
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  scene->Finish(old, gl::HasChip() ? RenderTexture::Samples::Forget : RenderTexture::Samples::Keep);
  for (const Camera* camera : p_cameras) {
    Shot& shot = *std::ranges::find(shots, camera->InstanceId(), &Shot::camera);
    shot.old.Clear();
    shot.targetVersion = scene->Version();
  }
  return old;
}

void Drawing::Parts::BeginPicture() {
  if (isInWindow) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, scene->Width(), scene->Height());
  } else {
    picture->Begin();
  }
}

void Drawing::Parts::Compose(const Patches& p_parts) {
  const int width = scene->Width(), height = scene->Height();
  if (!isInWindow) {
    picture->Resize(width, height);
    picture->Prepare(1);
  }
  oldOnScreen.SetSize(width, height);
  const Matrix4 place =
      Matrix4::Orthographic(0, static_cast<float>(width), 0, static_cast<float>(height), -10'000, 10'000);
  ViewValues values = ValuesFor(place, {}, *scene);
  const float time = std::exchange(values.time.x, 0.0f);
  if (std::memcmp(&values, &screenValues, sizeof(values)) != 0 || picture->Version() != pictureVersion) {
    oldOnScreen.AddAll();
  }
  screenValues = values;
  pictureVersion = picture->Version();
  for (const Changes::Change& change : screenChanges.Find(onScreen)) oldOnScreen.Add(change.bounds, place);
  oldOnScreen.Add(p_parts);
  if (oldOnScreen.IsEmpty()) return;

  BeginPicture();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, scene->_target->plain.Name());
  for (const Patch& part : oldOnScreen) {
    if (!scene->_target->plain.Exists()) break;  // not yet
    glBlitFramebuffer(part.left, part.bottom, part.right, part.top, part.left, part.bottom, part.right, part.top,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
  }
  if (!onScreen.empty()) {
    BeginPicture();
    values.time.x = time;
    painter.SetView(values);
    for (Entry& entry : onScreen) entry.place = Patches::Of(entry.item.bounds, place, width, height);
    for (const Patch& part : oldOnScreen) {
      Painter::StayWithin(part);
      painter.ForgetState();
      glDepthMask(GL_TRUE);
      glStencilMask(255);
      glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
      for (const Entry& entry : onScreen) {
        if (entry.place.Touches(part)) painter.Draw(entry.item);
      }
    }
    Painter::StayAnywhere();
  }
  oldOnScreen.Clear();
}

// --- Frames

Patches Drawing::DrawScene() {
  Parts& parts = *_parts;
  auto cameras = SceneParts::Current().cameras;
  std::erase_if(cameras, [](const Camera* p_camera) { return !p_camera->IsActiveAndEnabled(); });
  std::ranges::stable_sort(cameras, {}, &Camera::order);
  for (const Camera* camera : cameras) {  // who has moved doesn't need to know what else has changed
    if (!camera->target) parts.ShotBy(*camera, *parts.scene);
  }
  parts.isDrawingScene = true;
  parts.Refresh();
  for (Camera* camera : cameras) {  // textures first: the screen may show them
    if (camera->target) parts.DrawIntoTexture(*camera, samples);
  }
  std::erase_if(cameras, [](const Camera* p_camera) { return p_camera->target != nullptr; });
  const Patches changed = parts.DrawScene(cameras, edgesInMotion);
  parts.isDrawingScene = false;
  return changed;
}

void Drawing::DrawFrame() {
  using Pass = Painter::Pass;
  Parts& parts = *_parts;
  Screen& screen = Screen::Current();
  if (parts.isLost || !screen.HasFocus()) return;  // nobody sees it, and phones end who draws in the background
  const double start = Time::RealSinceStart();
  const std::int64_t uploaded = gl::MemoryInUse().uploadedBytes;
  parts.Begin();
  parts.scene->Resize(std::max(screen.Width(), 1), std::max(screen.Height(), 1));
  // The first frame shows the interface alone: somebody waits for it. The next three make room for the scene.
  const bool mayWait = patience != Endless;
  const int frame = mayWait ? parts.frames : 4;
  parts.frames = std::min(parts.frames + 1, 4);
  if (frame > 0) parts.Aim(shadowSize);
  if (frame > 1) parts.scene->Prepare(samples);
  if (frame == 3) parts.shadows.Draw(parts.painter, {});  // of nothing yet
  const bool showedScene = _showsScene;
  _showsScene = frame > 3 && (!mayWait || parts.MakeReady({Pass::Shadow, Pass::Smooth}, start + patience));
  const Patches changed = _showsScene ? DrawScene() : Patches();
  parts.Compose(changed);
  parts.isReadyToMove = !mayWait || (_showsScene && showedScene && parts.IsRoughBetter(edgesInMotion) &&
                                     parts.MakeReady({Pass::Rough}, start + patience));

  if (screen.HasWindow()) {
    if (!parts.isInWindow) {
      const RenderTexture& picture = *parts.picture;
      glBindFramebuffer(GL_READ_FRAMEBUFFER, picture._target->plain.Name());
      glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
      glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), 0, 0, picture.Width(), picture.Height(),
                        GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    screen.Present();
  } else {
    glFlush();
  }
  if (changed.IsAll() && !parts.isRough) parts.smoothTime = Time::RealSinceStart() - start;

  const gl::Memory& memory = gl::MemoryInUse();
  parts.statistics = {parts.painter.draws, parts.painter.triangles, changed.Pixels(), memory.uploadedBytes - uploaded,
                      memory.textures,     memory.textureBytes};
  const GLenum error = glGetError();
  if (error == GL_CONTEXT_LOST) {
    // Textures keep no copy of what they sent over, so that nothing could be drawn anew.
    Log::Error("The graphics driver has restarted and forgotten the whole picture. The application closes");
    parts.isLost = true;
    gl::SetContext(0);  // nobody frees what is gone
    screen.Quit();
  } else if (error) {
    Log::Error("The graphics library reports error " + std::to_string(error));
  }
}

void Drawing::DrawCamera(Camera& p_camera) {
  _parts->Open();
  if (!p_camera.target) throw InvalidOperation("only a camera with a texture can draw at any time");
  if (_parts->isLost) return;
  _parts->Begin();
  _parts->Aim(shadowSize);
  _parts->Refresh();
  _parts->DrawIntoTexture(p_camera, samples);
}

void Drawing::DrawAllAnew() {
  for (Parts::Shot& shot : _parts->shots) shot.old.AddAll();
  _parts->oldOnScreen.AddAll();
  _parts->shadows.DrawAllAnew();
}

Image Drawing::Capture() {
  if (_parts->isLost) throw Error("there is no picture: the graphics driver has restarted");
  if (_parts->isInWindow) throw InvalidOperation("only a picture without a window can be read");
  return _parts->picture->Read();
}

}  // namespace orlax
