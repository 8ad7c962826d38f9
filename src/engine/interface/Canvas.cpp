/*
 * Keeps the canvases that are enabled, fits those on the screen to its size, and finds out which
 * canvas an object belongs to by walking up its parents. Changes below a canvas are passed to its
 * `CanvasRenderer`, which does the drawing. `OnWake` has to come before `OnEnable`, as it makes
 * the renderer; setters called earlier only store their value. `CanvasScaler` works out a scale
 * factor from the screen and hands it to the canvas beside it.
 */
#include "engine/interface/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/core/ProcessWide.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Pointers.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"

namespace orlax {

namespace {
ProcessWide<std::vector<Canvas*>> s_canvases;
}

// Begins with the object itself, so a canvas's own object gives that canvas. Disabled ones are
// passed over in favour of those further up.
Canvas* Canvas::Of(const SceneObject& p_object) {
  for (const SceneObject* object = &p_object; object; object = object->Parent()) {
    Canvas* canvas = object->FindComponent<Canvas>();
    if (canvas && canvas->IsEnabled()) return canvas;
  }
  return nullptr;
}

// Sorts the shared list in place at each call. Screen canvases come before those in the scene,
// then the higher order, then the higher instance number.
const std::vector<Canvas*>& Canvas::All() {
  std::ranges::sort(*s_canvases, [](const Canvas* p_a, const Canvas* p_b) {
    if (p_a->_space != p_b->_space) return p_a->_space == CanvasSpace::Screen;
    if (p_a->_sortingOrder != p_b->_sortingOrder) return p_a->_sortingOrder > p_b->_sortingOrder;
    return p_a->_renderer->InstanceId() > p_b->_renderer->InstanceId();  // of equals, the newest is drawn last
  });
  return *s_canvases;
}

void Canvas::NoteChange(const SceneObject& p_object) {
  const Canvas* canvas = Of(p_object);
  if (canvas && canvas->_renderer) canvas->_renderer->NoteChange();
}

CanvasRenderer& Canvas::GetRenderer() const {
  return *_renderer;
}

Rectangle& Canvas::GetRectangle() const {
  return Object().GetOrAddComponent<Rectangle>();
}

bool Canvas::IsRoot() const {
  return !Object().Parent() || !Of(*Object().Parent());
}

void Canvas::SetSpace(CanvasSpace p_space) {
  _space = p_space;
  if (_renderer) OnTreeChange();
}

void Canvas::SetSortingOrder(int p_order) {
  _sortingOrder = p_order;
  if (_renderer) _renderer->order = p_order;
}

// A canvas within another has no say: the outermost enabled one gives the factor.
float Canvas::ScaleFactor() const {
  const Canvas* above = Object().Parent() ? Of(*Object().Parent()) : nullptr;
  return above ? above->ScaleFactor() : _scaleFactor;
}

// Zero, negative, infinite and NaN become 1, because `FillScreen` divides by the factor.
void Canvas::SetScaleFactor(float p_factor) {
  _scaleFactor = p_factor > 0 && std::isfinite(p_factor) ? p_factor : 1.0f;
  FillScreen();
}

void Canvas::SetMirrored(bool p_mirrored) {
  if (_mirrored == p_mirrored) return;
  _mirrored = p_mirrored;
  FillScreen();
  // Runs after `_mirrored` is set, since `KeepsSides` asks for it to choose the sign of its scale.
  Object().ForEachComponentInTree(true, [](Component& p_component) {
    if (auto* sides = dynamic_cast<KeepsSides*>(&p_component)) sides->OnTreeChange();
    if (auto* canvas = dynamic_cast<Canvas*>(&p_component)) NoteChange(canvas->Object());
  });
}

// Each enabled canvas on the way up overrides the one before, so the outermost decides. A
// `KeepsSides` on the way ends the search, as it has already turned things back.
bool Canvas::IsMirroredAt(const SceneObject& p_object) {
  bool isMirrored = false;
  for (const SceneObject* object = &p_object; object; object = object->Parent()) {
    if (object->FindComponent<KeepsSides>()) return false;
    const Canvas* canvas = object->FindComponent<Canvas>();
    if (canvas && canvas->IsEnabled()) isMirrored = canvas->_mirrored && canvas->_space == CanvasSpace::Screen;
  }
  return isMirrored;
}

// Asks from the parent on, because the search would stop at this very component. The sign is put
// on the absolute value, so that a second call doesn't turn it round again.
void KeepsSides::OnTreeChange() {
  const bool isMirrored = Object().Parent() && Canvas::IsMirroredAt(*Object().Parent());
  const Vector3 scale = Object().LocalScale();
  Object().SetLocalScale({isMirrored ? -std::abs(scale.x) : std::abs(scale.x), scale.y, scale.z});
}

// Where a camera of 1000 pixels sees 10 metres, a pixel is 0.01; with 2 pixels to a unit and a
// scale of 1.5 that makes 0.03. Dividing by the parent's scale takes out what the parent would
// add. Behind the camera the last scale stays.
void SteadySize::FollowCamera(const Camera& p_camera) {
  const float distance = Dot(Object().Position() - p_camera.Object().Position(), p_camera.Object().Forward());
  if (distance <= 0) return;
  const float pixel = p_camera.HeightSeenAt(distance) / static_cast<float>(p_camera.PixelHeight());
  const float scale = pixel * _pixelsOfAUnit() * _scale;
  const Vector3 above = Object().Parent() ? Object().Parent()->WorldScale() : Vector3::One();
  Object().SetLocalScale({scale / above.x, scale / above.y, scale / above.z});
}

Ref<Camera> Canvas::EventCamera() const {
  return _eventCamera ? _eventCamera : Camera::Main();
}

/// The canvas's units become pixels by its object's scale.
void Canvas::FillScreen() {
  // Canvases in the scene or within another keep the size they were given.
  if (_space != CanvasSpace::Screen || !_renderer || !IsRoot()) return;
  const Screen& screen = Screen::Current();
  const Vector2 size{static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
  Rectangle& rectangle = GetRectangle();
  rectangle.SetPivot({0.5f, 0.5f});
  // Mirroring is a negative width scale about the middle pivot, so the picture turns over in its
  // place. On 1920 by 1080 with factor 2 the middle lies at 960, 540 and the size is 960 by 540
  // units.
  Object().SetLocalScale({_mirrored ? -_scaleFactor : _scaleFactor, _scaleFactor, _scaleFactor});
  rectangle.SetAnchoredPosition(size * 0.5f);
  rectangle.SetSize(size / _scaleFactor);
}

void Canvas::OnWake() {
  GetRectangle();
  _renderer = Object().GetOrAddComponent<CanvasRenderer>();
  _renderer->order = _sortingOrder;
  Screen::Current().Changed.Add(*this, &Canvas::FillScreen);
  Pointers::Start();
}

void Canvas::OnEnable() {
  s_canvases->push_back(this);
  _renderer->SetEnabled(true);
  OnTreeChange();
}

void Canvas::OnDisable() {
  std::erase(*s_canvases, this);
  _renderer->SetEnabled(false);
  // If only the canvas goes and its object stays, its elements fall to the canvas above, which
  // must list them anew.
  if (Object().Parent()) NoteChange(*Object().Parent());
}

void Canvas::OnTreeChange() {
  if (!_renderer) return;
  // A canvas within another one is drawn like that one.
  const Canvas* root = this;
  // Goes all the way up, so the space of the outermost enabled canvas counts for the whole tree.
  for (const SceneObject* object = Object().Parent(); object; object = object->Parent()) {
    const Canvas* above = object->FindComponent<Canvas>();
    if (above && above->IsEnabled()) root = above;
  }
  _renderer->onScreen = root->_space == CanvasSpace::Screen;
  _renderer->NoteChange();
  if (Object().Parent()) NoteChange(*Object().Parent());
  FillScreen();
}

// --- CanvasScaler

void CanvasScaler::SetReferenceResolution(Vector2 p_size) {
  _reference = p_size;
  Apply();
}

void CanvasScaler::SetMatchHeight(float p_share) {
  _matchHeight = p_share;
  Apply();
}

void CanvasScaler::SetKeepsPhysicalSize(bool p_keeps) {
  _keepsPhysicalSize = p_keeps;
  Apply();
}

// A screen of 3840 by 1080 against 1920 by 1080 gives 1 for the width and 0 for the height;
// halfway is 0.5, and the factor is about 1.41. While disabled, the canvas keeps its last factor.
void CanvasScaler::Apply() {
  auto* canvas = IsActiveAndEnabled() ? Object().FindComponent<Canvas>() : nullptr;
  if (!canvas) return;
  const Screen& screen = Screen::Current();
  constexpr float usualDensity = 96;
  if (_keepsPhysicalSize) {
    // A density of 192 gives 2; an unknown one gives 1.
    return canvas->SetScaleFactor(screen.Density() > 0 ? screen.Density() / usualDensity : 1);
  }
  // Halfway between twice and half the size is the size itself.
  const float width = std::log2(static_cast<float>(screen.Width()) / _reference.x);
  const float height = std::log2(static_cast<float>(screen.Height()) / _reference.y);
  canvas->SetScaleFactor(std::exp2(Lerp(width, height, _matchHeight)));
}

void CanvasScaler::OnEnable() {
  Screen::Current().Changed.Add(*this, &CanvasScaler::Apply);
  // Catches up with screen changes that came while this was disabled.
  Apply();
}

void CanvasScaler::OnDisable() {
  Screen::Current().Changed.Remove(*this, &CanvasScaler::Apply);
}

}  // namespace orlax
