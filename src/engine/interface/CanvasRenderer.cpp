/*
 * Turns the elements below a canvas into batches of quads, and remakes only what has changed.
 * `List` walks the tree and writes down elements, groups and masks, and `Divide` cuts the elements
 * into chunks that are drawn in one go each. In every frame `Draw` brings the list, the pixel
 * size, the groups and the masks up to date, in this order, before it touches the chunks, because
 * `Remake` compares each element with them by version numbers and values. Indices into
 * `_elements`, `_groups` and `_clips` hold only until the next `List`.
 */
#include "engine/interface/CanvasRenderer.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <unordered_map>

#include "engine/core/ProcessWide.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Quads.h"
#include "engine/render/Camera.h"
#include "engine/render/SceneParts.h"
#include "engine/render/Screen.h"
#include "engine/text/GlyphAtlas.h"

namespace orlax {

namespace {

/// Elements in a chunk. A change sends one chunk to the graphics memory.
constexpr std::size_t FewestElements = 16;
constexpr std::size_t MostElements = 64;
/// Letters may reach so far beyond their rectangle, in units.
constexpr float Overhang = 64;

// Canvases in the scene use `world`, which is tested against depth. Those on the screen or marked
// as in front use `screen`.
struct Materials {
  explicit Materials(std::string_view p_shader)
      : screen(Material::Create(p_shader)), world(Material::Create(p_shader)) {
    world->state.depthTest = true;
    world->state.queue = Queue::Translucent;
  }
  const std::shared_ptr<Material>& For(const Canvas* p_canvas, bool p_onScreen) const {
    return p_onScreen || (p_canvas && p_canvas->IsInFront()) ? screen : world;
  }
  std::shared_ptr<Material> screen, world;
};
struct AllMaterials {
  Materials whole{"Interface"}, masked{"MaskedInterface"};  // the second for what a mask cuts
};
ProcessWide<AllMaterials> s_materials;

// Areas that don't meet give a size of 0, never a negative one.
Rect Intersection(const Rect& p_a, const Rect& p_b) {
  const Vector2 low{std::max(p_a.x, p_b.x), std::max(p_a.y, p_b.y)};
  const Vector2 high{std::min(p_a.Max().x, p_b.Max().x), std::min(p_a.Max().y, p_b.Max().y)};
  return {low.x, low.y, std::max(0.0f, high.x - low.x), std::max(0.0f, high.y - low.y)};
}

/// What a rectangle covers in another space.
Rect Cover(const Rect& p_area, const Matrix4& p_place) {
  Vector2 low{1e9f, 1e9f};
  Vector2 high{-1e9f, -1e9f};
  for (const Vector2 corner :
       {p_area.Min(), p_area.Max(), Vector2{p_area.x, p_area.Max().y}, Vector2{p_area.Max().x, p_area.y}}) {
    const Vector3 point = p_place.Point({corner.x, corner.y, 0});
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The length of the first axis stands for the scale in all directions.
float ScaleOf(const Matrix4& p_matrix) {
  return std::sqrt(p_matrix.m[0] * p_matrix.m[0] + p_matrix.m[1] * p_matrix.m[1] + p_matrix.m[2] * p_matrix.m[2]);
}

/// Widens a box to hold what quads show; at first it is empty. Quads without a size show nothing.
void Include(Bounds& p_box, std::span<const BatchVertex> p_quads) {
  for (std::size_t i = 0; i + 3 < p_quads.size(); i += 4) {
    // Corners 0 and 2 lie across from each other, so equal ones mean a quad without a size. Such
    // quads fill up spare room in a batch and must not widen the box.
    if (p_quads[i].position == p_quads[i + 2].position) continue;
    // Starts at the first corner, as a box around the origin would reach too far.
    if (p_box.extents == Vector3()) p_box = {p_quads[i].position, {}};
    for (std::size_t corner = i; corner < i + 4; ++corner) p_box.Include(p_quads[corner].position);
  }
}

/// Ends a chunk at the same elements even when others come or go before them, so that most chunks stay as they are.
bool EndsBefore(std::int64_t p_id, std::size_t p_count) {
  // The answer hangs on the id alone: of mixed numbers about one in 16 has its top four bits at
  // zero. From 16 elements on such an id begins a new chunk, and at 64 any does. An element put in
  // near the front so shifts the borders only up to the next such id.
  const auto mixed = static_cast<std::uint64_t>(p_id) * 0x9E3779B97F4A7C15ull;
  return p_count >= MostElements || (p_count >= FewestElements && mixed >> 60 == 0);
}

}  // namespace

CanvasRenderer::CanvasRenderer() {
  castsShadow = false;
}

// --- The list of elements

const std::vector<CanvasRenderer::Element>& CanvasRenderer::Elements() {
  if (_isListOld) List();
  return _elements;
}

const std::vector<CanvasRenderer::Clip>& CanvasRenderer::Clips() {
  if (_isListOld) List();
  return _clips;
}

void CanvasRenderer::List() {
  _isListOld = false;
  // The old elements stay at hand, because `Divide` reads the old chunks' ids and versions from
  // them.
  std::swap(_elements, _elementsBefore);
  _elements.clear();
  _places.clear();
  const auto clipsBefore = std::exchange(_clips, {});
  _groups.clear();
  Visit(Object(), -1, -1, Canvas::IsMirroredAt(Object()));
  // A mask that was there before keeps its values and version, so that a new list alone doesn't
  // remake what it cuts.
  for (Clip& clip : _clips) {
    const auto known = std::ranges::find(clipsBefore, clip.id, &Clip::id);
    if (known == clipsBefore.end()) continue;
    clip.toMask = known->toMask;
    clip.bounds = known->bounds;
    clip.radii = known->radii;
    clip.fade = known->fade;
    clip.version = known->version;
  }
  Divide();
}

// Goes down in drawing order and hands each child the group, mask and mirroring that hold for it.
// Parents enter `_groups` and `_clips` before their children, which the refreshing of both relies
// on.
void CanvasRenderer::Visit(SceneObject& p_object, int p_group, int p_clip, bool p_isMirrored) {
  int group = p_group;
  int clip = p_clip;
  bool isMirrored = p_isMirrored;
  if (Rectangle* rectangle = p_object.FindComponent<Rectangle>()) {
    const Rectangle::PartList& parts = rectangle->Parts();
    if (parts.canvas && parts.canvas->IsEnabled() && &p_object != &Object()) return;  // draws its elements itself
    isMirrored &= !parts.keepsSides;
    if (parts.group && parts.group->IsEnabled()) {
      _groups.push_back({parts.group, p_group});
      group = static_cast<int>(_groups.size()) - 1;
    }
    const bool hasMask = parts.mask && parts.mask->IsEnabled();
    const bool isHidden = hasMask && !parts.mask->ShowsPicture();
    for (const Rectangle::Part& part : parts) {
      if (!part.graphic || !part.graphic->IsEnabled()) continue;
      // Takes `p_clip` and not `clip`: a mask's own picture is cut by the masks above, not by
      // itself. A mask that doesn't show its picture still lists it, as hidden.
      _elements.push_back({part.graphic, part.graphic->InstanceId(), rectangle, group, p_clip, isHidden, isMirrored});
    }
    if (hasMask) {
      _clips.push_back({parts.mask, parts.mask->InstanceId(), rectangle, p_clip, {}, {}});
      clip = static_cast<int>(_clips.size()) - 1;
    }
  }
  for (int i = 0; i < p_object.ChildCount(); ++i) {
    SceneObject& child = p_object.Child(i);
    if (child.IsActiveSelf()) Visit(child, group, clip, isMirrored);
  }
}

/// Cuts the list into chunks, and keeps those whose elements are the same as before.
void CanvasRenderer::Divide() {
  std::vector<Chunk> before = std::exchange(_chunks, {});
  std::unordered_map<std::int64_t, std::size_t> chunkOfFirst;
  // Chunks are found again by their first element's id, so one that only slid along the list is
  // still known.
  for (std::size_t i = 0; i < before.size(); ++i) chunkOfFirst[_elementsBefore[before[i].first].id] = i;

  for (std::size_t first = 0; first < _elements.size();) {
    Chunk chunk;
    chunk.first = first;
    chunk.clip = _elements[first].clip;
    chunk.cutOut = _elements[first].graphic->IsCutOut();
    chunk.material = _elements[first].graphic->GetMaterial();
    for (; first < _elements.size(); ++first, ++chunk.count) {
      const Element& element = _elements[first];
      const Graphic& graphic = *element.graphic;
      const auto& texture = graphic.DrawnTexture();
      // Elements share a chunk if mask, cutting and material agree and there is at most one
      // texture. Plain ones fit with any: plain, A, plain, A is one chunk, and a B after that
      // begins the next. The first element always fits, so each round moves on by at least one.
      const bool fits = element.clip == chunk.clip && graphic.IsCutOut() == chunk.cutOut &&
                        graphic.GetMaterial() == chunk.material &&
                        (!texture || !chunk.texture || texture == chunk.texture);
      if (!fits || (chunk.count > 0 && EndsBefore(element.id, chunk.count))) break;
      if (texture && !chunk.texture) chunk.texture = texture;
    }

    const auto sameFirst = chunkOfFirst.find(_elements[chunk.first].id);
    if (sameFirst != chunkOfFirst.end()) {
      Chunk& old = before[sameFirst->second];
      const Element* oldElements = _elementsBefore.data() + old.first;
      // Count and ids must agree in order. A batch that was already handed on is null and isn't
      // taken twice.
      const bool isSame = old.batch && old.count == chunk.count &&
                          std::equal(oldElements, oldElements + old.count, _elements.data() + chunk.first,
                                     [](const Element& p_a, const Element& p_b) { return p_a.id == p_b.id; });
      if (isSame) {
        // The vertices move over with the batch, and the versions below tell `Remake` that they
        // still hold. Elements of a new chunk start without room and are made from scratch.
        chunk.batch = std::move(old.batch);
        for (std::size_t i = 0; i < chunk.count; ++i) {
          Element& element = _elements[chunk.first + i];
          const Element& known = oldElements[i];
          // 0 marks the element as out of date. Hiding and mirroring don't show in the graphic's
          // own version, so a change of either has to force it.
          element.graphicVersion =
              element.isHidden == known.isHidden && element.isMirrored == known.isMirrored ? known.graphicVersion : 0;
          element.clipVersion = known.clipVersion;
          element.sizeVersion = known.sizeVersion;
          element.placeVersion = known.placeVersion;
          element.alpha = known.alpha;
          element.firstVertex = known.firstVertex;
          element.room = known.room;
        }
      }
    }
    if (!chunk.batch) chunk.batch = std::make_unique<Batch>();
    _chunks.push_back(std::move(chunk));
  }
}

// --- What changed since the last frame

void CanvasRenderer::RefreshGroups() {
  // Starts above the canvas's object, since a group on the object itself is in `_groups` and would
  // count twice.
  _alphaAbove = Object().Parent() ? CanvasGroup::Over(*Object().Parent()).alpha : 1;
  for (Group& group : _groups) {  // those above come first
    float above = group.parent < 0 ? _alphaAbove : _groups[static_cast<std::size_t>(group.parent)].alpha;
    if (group.group->IgnoresParentGroups()) above = 1;
    group.alpha = group.group->Alpha() * above;
  }
}

void CanvasRenderer::RefreshClips() {
  for (Clip& clip : _clips) {
    const Matrix4 place = PlaceOf(clip.rectangle->Object());
    Rect bounds = Cover(clip.rectangle->Area(), place);
    // The parent's bounds are already cut by its own parents, so this one step takes in the whole
    // chain.
    if (clip.parent >= 0) bounds = Intersection(bounds, _clips[static_cast<std::size_t>(clip.parent)].bounds);
    std::array<float, 4> radii{};
    if (const auto* picture = clip.mask->Object().FindComponent<Picture>()) radii = picture->CornerRadii();
    const Matrix4 toMask = place.Inverse();
    const Vector2 fade = clip.mask->Fade();
    // Version 0 means never worked out. An unchanged mask keeps its number, and the elements that
    // it cuts are left alone.
    if (clip.version != 0 && bounds == clip.bounds && radii == clip.radii && fade == clip.fade &&
        toMask.m == clip.toMask.m) {
      continue;
    }
    clip.fade = fade;
    clip.bounds = bounds;
    clip.radii = radii;
    clip.toMask = toMask;
    // One counter serves all masks of the canvas, so an element that comes under another mask sees
    // another number.
    clip.version = ++_clipVersion;
  }
}

/// Finds out how large a unit is on the screen, in steps, so that a slow flight doesn't make all letters anew.
void CanvasRenderer::RefreshPixels() {
  // Stays at 1 on the screen, where an element's place already holds the canvas's scale.
  float pixels = 1;
  if (!onScreen) {
    const Camera* camera = SeenBy();
    if (!camera) return;
    // Keeps off zero when the camera is at the canvas itself. With 1000 pixels for 10 metres and a
    // scale of 0.01, a unit takes 1 pixel.
    const float distance = std::max(0.1f, Distance(camera->Object().Position(), Object().Position()));
    pixels =
        static_cast<float>(camera->PixelHeight()) / camera->HeightSeenAt(distance) * ScaleOf(Object().LocalToWorld());
  }
  // Made for 1 pixel to a unit, letters stay until it takes 1.6 or more, or 0.6 or less. Then the
  // new size becomes the one to compare with.
  const float ratio = pixels / _pixels;
  if (ratio > 0.6f && ratio < 1.6f) return;
  _pixels = pixels;
  for (Element& element : _elements) element.graphicVersion = 0;
}

/// The main camera, if it sees the canvas's layer, else the first that does: one that draws into a texture.
const Camera* CanvasRenderer::SeenBy() const {
  const auto sees = [&](const Camera& p_camera) {
    return p_camera.IsActiveAndEnabled() && (p_camera.layers >> Object().Layer() & 1) != 0;
  };
  const Ref<Camera> main = Camera::Main();
  if (main && sees(*main)) return main.Get();
  const auto& cameras = SceneParts::Current().cameras;
  const auto other = std::ranges::find_if(cameras, [&](const Camera* p_camera) { return sees(*p_camera); });
  return other == cameras.end() ? nullptr : *other;
}

/// In the scene from the steps between them alone, so that a canvas that moves or turns leaves its elements as they
/// are, to the last digit.
Matrix4 CanvasRenderer::PlaceOf(const SceneObject& p_object) const {
  // On the screen vertices are in pixels of the world. In the scene they are relative to the
  // canvas, whose own place `Draw` adds as the item's transform; the two have to go together.
  if (onScreen) return p_object.LocalToWorld();
  Matrix4 place;
  for (const SceneObject* object = &p_object; object && object != &Object(); object = object->Parent()) {
    place = Matrix4::Placement(object->LocalPosition(), object->LocalRotation(), object->LocalScale()) * place;
  }
  return place;
}

// The version is a quick first test. On the screen a new one is enough, but in the scene the
// places are compared as well. Noting version and place uses up the answer: a second call in the
// same frame says no.
bool CanvasRenderer::HasMoved(Element& p_element) {
  const SceneObject& object = p_element.rectangle->Object();
  const std::uint32_t version = object.PlaceVersion();
  if (p_element.placeVersion == version) return false;
  p_element.placeVersion = version;
  if (onScreen) return true;
  if (_places.empty()) _places.resize(_elements.size(), Matrix4::Placement({}, {}, {}));  // that nothing has
  // The position in `_elements` serves as the index, so the element must be one of that list and
  // not a copy.
  Matrix4& known = _places[static_cast<std::size_t>(&p_element - _elements.data())];
  const Matrix4 place = PlaceOf(object);
  const bool hasMoved = place.m != known.m;
  known = place;
  return hasMoved;
}

// False means that the old vertices still hold. True with an empty `p_vertices` means that the
// element now shows nothing, and its old quads have to go.
bool CanvasRenderer::Remake(Element& p_element, std::vector<BatchVertex>& p_vertices) {
  const SceneObject& object = p_element.rectangle->Object();
  const std::uint32_t sizeVersion = p_element.rectangle->SizeVersion();
  const float alpha = p_element.group < 0 ? _alphaAbove : _groups[static_cast<std::size_t>(p_element.group)].alpha;
  const Clip* clip = p_element.clip < 0 ? nullptr : &_clips[static_cast<std::size_t>(p_element.clip)];
  const std::uint32_t clipVersion = clip ? clip->version : 0;
  // Asked ahead of the comparison, so that it always notes the new place. Skipped there, it would
  // report the same move again in the next frame.
  const bool hasMoved = HasMoved(p_element);
  if (p_element.graphicVersion == p_element.graphic->Version() && !hasMoved && p_element.sizeVersion == sizeVersion &&
      p_element.alpha == alpha && p_element.clipVersion == clipVersion) {
    return false;
  }
  // Noted before the early returns below, so that an element out of sight isn't tried again until
  // something changes.
  p_element.graphicVersion = p_element.graphic->Version();
  p_element.sizeVersion = sizeVersion;
  p_element.alpha = alpha;
  p_element.clipVersion = clipVersion;

  p_vertices.clear();
  if (p_element.isHidden || alpha <= 0) return true;
  const Matrix4 place = PlaceOf(object);
  const float scale = ScaleOf(place);
  // What is cut out of a mask is seen around it, as far as the masks above let it.
  const int window = clip && p_element.graphic->IsCutOut() ? clip->parent : p_element.clip;
  if (window >= 0) {
    Rect area = Cover(p_element.rectangle->Area(), place);
    // The margin is in the element's units and has to grow with its scale, like the letters that
    // reach into it.
    const float margin = Overhang * scale;
    area = {area.x - margin, area.y - margin, area.width + 2 * margin, area.height + 2 * margin};
    const Rect seen = Intersection(area, _clips[static_cast<std::size_t>(window)].bounds);
    if (seen.width <= 0 || seen.height <= 0) return true;
  }
  Quads quads(place, alpha, _pixels * scale, onScreen, p_element.isMirrored);
  // Lends the caller's memory to the quads and takes it back after drawing, which saves making a
  // new buffer for each element.
  quads.vertices = std::move(p_vertices);
  p_element.graphic->Draw(quads);
  p_vertices = std::move(quads.vertices);
  return true;
}

// Writes elements that fit their room straight into the batch. If one has outgrown its room, all
// later vertices shift, so a second pass builds the chunk's vertices and indices anew.
void CanvasRenderer::RefreshChunk(Chunk& p_chunk) {
  Batch& batch = *p_chunk.batch;
  std::vector<std::pair<std::size_t, std::vector<BatchVertex>>> grown;
  static thread_local std::vector<BatchVertex> made;
  Bounds grownWithin;
  for (std::size_t i = p_chunk.first; i < p_chunk.first + p_chunk.count; ++i) {
    Element& element = _elements[i];
    if (!Remake(element, made)) continue;
    const std::span old = std::span(batch.vertices).subspan(element.firstVertex, element.room);
    if (made.size() > element.room) {
      // The box takes in the old quads as well as the new ones, so that it also covers the spot
      // that an element has left.
      Include(grownWithin, old);
      Include(grownWithin, made);
      grown.emplace_back(i, made);
      continue;
    }
    if (element.room == 0) continue;
    // Fills the rest of the room with empty vertices, which also wipes out what a shorter text or
    // a hidden element showed before.
    made.resize(element.room);  // quads without a size draw nothing
    Bounds within;
    Include(within, old);
    Include(within, made);
    std::ranges::copy(made, old.begin());
    batch.VerticesChanged(element.firstVertex, element.room, within);
  }
  if (grown.empty()) return;

  std::vector<BatchVertex> vertices;
  vertices.reserve(batch.vertices.size() + 64);
  // `grown` was filled in the order of the elements, so one step forward at a time finds them all.
  auto next = grown.begin();
  for (std::size_t i = p_chunk.first; i < p_chunk.first + p_chunk.count; ++i) {
    Element& element = _elements[i];
    const auto first = static_cast<std::uint32_t>(vertices.size());
    if (next != grown.end() && next->first == i) {
      vertices.insert(vertices.end(), next->second.begin(), next->second.end());
      // A text that changes once will change again: room for some more letters.
      const std::size_t quads = next->second.size() / 4;
      // Five quads become eight, which is 32 vertices; exactly four stay at four. Up to two, as
      // for a plain picture, get no spare room.
      element.room = static_cast<std::uint32_t>(quads > 2 ? (quads + 3) / 4 * 16 : quads * 4);
      vertices.resize(first + element.room);
      ++next;
    } else {
      // Copies the whole room, with what the first pass wrote into it. It needs the old
      // `firstVertex`, which is only replaced after this.
      const auto old = batch.vertices.begin() + element.firstVertex;
      vertices.insert(vertices.end(), old, old + element.room);
    }
    element.firstVertex = first;
  }
  batch.vertices = std::move(vertices);
  const std::size_t quads = batch.vertices.size() / 4;
  batch.indices.clear();
  batch.indices.reserve(quads * 6);
  for (std::uint32_t corner = 0; corner < quads * 4; corner += 4) {
    for (const std::uint32_t offset : {0, 1, 2, 0, 2, 3}) batch.indices.push_back(corner + offset);
  }
  batch.Changed(grownWithin);
}

// Sets the values for the shader only when the mask's version differs from the one last used. A
// chunk without a mask goes by 0, and so gets its textures once.
void CanvasRenderer::SetValues(Chunk& p_chunk) {
  const Clip* clip = p_chunk.clip < 0 ? nullptr : &_clips[static_cast<std::size_t>(p_chunk.clip)];
  const std::uint32_t version = clip ? clip->version : 0;
  if (p_chunk.clipVersion == version) return;
  p_chunk.clipVersion = version;
  PropertyValues& values = p_chunk.values;
  values.SetTexture("_Glyphs", GlyphAtlas::Current().GetTexture());
  if (p_chunk.texture) values.SetTexture("_Picture", p_chunk.texture);
  if (!clip) return;
  const Rect area = clip->rectangle->Area();
  const auto setPlace = [&](const Clip& p_clip, std::string_view p_axes, std::string_view p_box) {
    const Rect own = p_clip.rectangle->Area();
    const auto& m = p_clip.toMask.m;
    // The box is given as an offset to its middle and half its size, so a point lies inside if
    // neither coordinate is further from zero than the half.
    const Vector2 centre = own.Centre();
    values.SetVector(p_axes, {m[0], m[1], m[4], m[5]});
    values.SetVector(p_box, {m[12] - centre.x, m[13] - centre.y, own.width / 2, own.height / 2});
  };
  values.SetFloat("_MaskMode", p_chunk.cutOut ? 2 : 1);
  setPlace(*clip, "_MaskAxes", "_MaskBox");
  // On a mask of 100 by 40 no corner gets a radius over 20, or two of them would overlap.
  const float half = std::min(area.width, area.height) / 2;
  const auto radius = [&](std::size_t p_index) { return std::min(clip->radii[p_index], half); };
  values.SetVector("_MaskRadii", {radius(0), radius(1), radius(2), radius(3)});
  values.SetVector("_MaskFade", {clip->fade.x, clip->fade.y, 0, 0});
  const bool hasOuter = clip->parent >= 0;
  if (hasOuter) setPlace(_clips[static_cast<std::size_t>(clip->parent)], "_OuterAxes", "_OuterBox");
  // Only the next mask above is given with its turned shape; those further up count through its
  // bounds. Without one the window reaches a million units each way.
  const Rect window = hasOuter ? _clips[static_cast<std::size_t>(clip->parent)].bounds : Rect{-1e6f, -1e6f, 2e6f, 2e6f};
  values.SetVector("_Window", {window.x, window.y, window.Max().x, window.Max().y});
}

/// Only the middle: elements may stand beyond the canvas.
Bounds CanvasRenderer::LocalBounds() const {
  const auto* rectangle = Object().FindComponent<Rectangle>();
  if (!rectangle) return {};
  const Vector2 centre = rectangle->Area().Centre();
  return {{centre.x, centre.y, 0}, {}};
}

void CanvasRenderer::Draw(DrawList& p_list) {
  if (_isListOld) List();
  // A new generation makes the places of letters in the atlas out of date, so all elements are
  // drawn anew, and the chunks get a version that makes `SetValues` set the textures again.
  const int generation = GlyphAtlas::Current().Generation();
  if (_atlasGeneration != generation) {
    _atlasGeneration = generation;
    for (Element& element : _elements) element.graphicVersion = 0;
    for (Chunk& chunk : _chunks) chunk.clipVersion = ~0u;
  }
  RefreshPixels();
  RefreshGroups();
  RefreshClips();
  for (Chunk& chunk : _chunks) {
    RefreshChunk(chunk);
    // Worked out from all vertices and only after a change, so the box can also shrink again.
    if (chunk.boundsVersion != chunk.batch->Version()) {
      chunk.boundsVersion = chunk.batch->Version();
      chunk.bounds = {};
      Include(chunk.bounds, chunk.batch->vertices);
    }
    if (chunk.bounds.extents == Vector3()) continue;  // nothing to see
    SetValues(chunk);
    DrawItem item;
    item.drawable = chunk.batch.get();
    const Materials& usual = chunk.clip < 0 ? s_materials->whole : s_materials->masked;
    // An element's own material goes before the usual ones, also under a mask.
    item.material = chunk.material ? chunk.material.get() : usual.For(Object().FindComponent<Canvas>(), onScreen).get();
    // The item only points to the chunk's batch and values. The chunk owns both and has to stay in
    // place while the item is in use.
    item.values = &chunk.values;
    if (!onScreen) item.transform = Object().LocalToWorld();
    item.bounds = item.transform.Box(chunk.bounds);
    p_list.Add(item);
  }
}

}  // namespace orlax
