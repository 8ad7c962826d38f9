#pragma once

#include <memory>
#include <vector>

#include "engine/interface/Canvas.h"
#include "engine/render/Renderer.h"

namespace orlax {

class Camera;
class CanvasGroup;
class Graphic;
class Mask;

/// Turns the elements of a canvas into batches, and keeps them as long as nothing changes. Elements are compared by
/// version numbers, so that nobody has to report a move or a new size.
class CanvasRenderer final : public Renderer {
 public:
  CanvasRenderer();

  /// Elements, groups or masks came or went.
  void NoteChange() { _isListOld = true; }

  /// An element as it is drawn. Pointers are good while the list is up to date.
  struct Element {
    Graphic* graphic;
    std::int64_t id;  // the graphic's
    Rectangle* rectangle;
    int group;      // -1 for none
    int clip;       // -1 for none
    bool isHidden;  // a mask's own picture
    bool isMirrored;

    // What its vertices were made from.
    std::uint32_t graphicVersion = 0;
    std::uint32_t clipVersion = 0;
    std::uint32_t sizeVersion = 0;
    std::uint32_t placeVersion = 0;
    float alpha = -1;
    std::uint32_t firstVertex = 0;  // in its chunk
    std::uint32_t room = 0;         // vertices
  };
  struct Group {
    const CanvasGroup* group;
    int parent;
    float alpha = 1;  // with all above
  };
  struct Clip {
    const Mask* mask;
    std::int64_t id;  // the mask's
    const Rectangle* rectangle;
    int parent;
    Matrix4 toMask;  // from the canvas to the mask
    Rect bounds;     // in the space of the canvas, within all masks above
    std::array<float, 4> radii{};
    Vector2 fade = {};
    std::uint32_t version = 0;  // grows with each change of these
  };

  /// The elements in order of drawing; up to date within the call.
  const std::vector<Element>& Elements();
  /// The masks; for their rectangles and their order only.
  const std::vector<Clip>& Clips();

  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  /// Elements in a row that are drawn at once.
  struct Chunk {
    std::size_t first = 0;
    std::size_t count = 0;
    int clip = -1;
    bool cutOut = false;
    std::shared_ptr<Material> material;
    std::shared_ptr<Texture> texture;
    std::unique_ptr<Batch> batch;
    PropertyValues values;
    std::uint32_t clipVersion = ~0u;
    Bounds bounds{};  // in the batch's axes, of this version of it
    std::uint32_t boundsVersion = 0;
  };

  void List();
  void Visit(SceneObject& p_object, int p_group, int p_clip, bool p_isMirrored);
  void Divide();
  void RefreshGroups();
  void RefreshClips();
  void RefreshPixels();
  const Camera* SeenBy() const;
  /// Where an element stands on the canvas; on the screen, in pixels.
  Matrix4 PlaceOf(const SceneObject& p_object) const;
  void RefreshChunk(Chunk& p_chunk);
  /// Makes an element's vertices anew. False when nothing about it has changed.
  bool Remake(Element& p_element, std::vector<BatchVertex>& p_vertices);
  /// Whether it moved on the canvas, not just together with it.
  bool HasMoved(Element& p_element);
  void SetValues(Chunk& p_chunk);

  bool _isListOld = true;
  std::vector<Element> _elements;
  std::vector<Element> _elementsBefore;  // of the list before; keeps its memory
  std::vector<Matrix4> _places;          // theirs, on a canvas in the scene; empty until somebody moves
  std::vector<Group> _groups;
  std::vector<Clip> _clips;
  std::vector<Chunk> _chunks;
  float _alphaAbove = 1;  // of the groups that hold the canvas
  std::uint32_t _clipVersion = 0;
  int _atlasGeneration = 0;
  float _pixels = 1;  // of a unit of the canvas
};

}  // namespace orlax
