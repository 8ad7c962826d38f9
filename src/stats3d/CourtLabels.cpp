/*
 * Keeps screen elements at places on the court while the camera moves. For each picture, places
 * are projected, names of hidden people are sent away, labels are ordered, heads take their room
 * and then the labels get theirs in turn. The order, the ways and the two flags of an entry last
 * from one call to the next, which keeps labels from jumping.
 */
#include "stats3d/CourtLabels.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/interface/Rectangle.h"
#include "engine/render/Camera.h"

namespace orlax {

void CourtLabels::Add(SceneObject& p_element, Vector3 p_place, const Option& p_option) {
  _labels.push_back({.element = p_element, .place = p_place, .option = p_option, .onScreen = {}, .way = {}});
}

// Compares the identity of the element, so one that was not added changes nothing. The new place
// counts from the next FollowCamera.
void CourtLabels::Move(const SceneObject& p_element, Vector3 p_place) {
  for (Entry& label : _labels) {
    if (label.element.Get() == &p_element) label.place = p_place;
  }
}

void CourtLabels::OnDisable() {
  CameraFollower::OnDisable();
  _room.Leave();
}

void CourtLabels::FollowCamera(const Camera& p_camera) {
  const auto isShown = [](const Entry& p_label) { return p_label.element->IsActive(); };
  if (std::ranges::none_of(_labels, isShown)) return _room.Leave();
  _room.Begin(p_camera);
  for (Entry& label : _labels) {
    label.onScreen = p_camera.WorldToScreen(label.place);
    if (!label.option.isName) continue;
    constexpr Vector3 toChest{0, -0.8f, 0};
    const Vector3 chest = p_camera.WorldToScreen(label.place + toChest);
    // Who goes along an edge would come and go.
    const float untilBack = label.isNobodySeen ? 0.02f * static_cast<float>(p_camera.PixelHeight()) : 0;
    label.isNobodySeen = chest.z <= 0 || _room.IsHidden({chest.x, chest.y}, untilBack);
    // FindPlace treats a depth of 0 as behind the camera and puts the area far to the left, where
    // the edge test below sends the label away.
    if (label.isNobodySeen) label.onScreen.z = 0;
  }
  // From below, so that each moves as little as possible. Those of one row take turns from its end, whatever small
  // fractions lie between their heights. People who stand side by side also sway: their names keep their order until
  // one of them is clearly lower.
  const float sways = 0.03f * static_cast<float>(p_camera.PixelHeight());
  const auto isBefore = [&](const Entry& p_a, const Entry& p_b) {
    if (p_a.option.isFirst != p_b.option.isFirst) return p_a.option.isFirst;
    const float atLeast = p_a.option.isName && p_b.option.isName ? sways : 0;
    return std::round(p_a.onScreen.y) + atLeast < std::round(p_b.onScreen.y);
  };
  // Names within the sway margin count as equal, so the order is not transitive: with a margin of
  // 30, heights of 0 and 20 are equal, 20 and 40 too, but not 0 and 40. std::sort must not be
  // given such a comparison. Exchanging neighbours copes with it and leaves equals as they were
  // last time.
  for (std::size_t i = 1; i < _labels.size(); ++i) {
    for (std::size_t k = i; k > 0 && isBefore(_labels[k], _labels[k - 1]); --k) std::swap(_labels[k], _labels[k - 1]);
  }
  for (const Vector3& feet : _feet) {
    const Vector3 chin = p_camera.WorldToScreen(feet + Vector3{0, 1.5f, 0});
    const Vector3 top = p_camera.WorldToScreen(feet + Vector3{0, 2, 0});
    // The half metre from chin to top, in pixels, is the side of a square for the head. It has to
    // be taken before the labels are placed.
    const float size = top.y - chin.y;
    if (chin.z > 0) _room.Take({chin.x - size / 2, chin.y, size, size});
  }
  const Rect picture(0, 0, static_cast<float>(p_camera.PixelWidth()), static_cast<float>(p_camera.PixelHeight()));
  for (Entry& label : _labels) {
    SceneObject& element = *label.element;
    if (!isShown(label)) {
      label.way = {};
      continue;
    }
    auto& rectangle = *element.FindComponent<Rectangle>();
    const Vector3 scale = element.WorldScale();
    const Vector2 size{rectangle.Width() * std::abs(scale.x), rectangle.Height() * std::abs(scale.y)};
    // Leads from the lower left corner of the area to the position of the element: for a width of
    // 200 and a pivot of 0.5, 100 to the right.
    const Vector2 pivot{rectangle.Pivot().x * size.x, rectangle.Pivot().y * size.y};
    const Rect wished = FindPlace(p_camera, label, size, pivot);
    const Rect area = _room.Place(wished, label.way);
    Vector3 shown{std::round(area.x + pivot.x), std::round(area.y + pivot.y), 0};
    if (label.option.isName) {
      // A name pushed down by more than 0.35 of its height goes, and returns at 0.1 or less: for
      // 40 pixels, 14 and 4. The gap between both prevents flicker.
      label.isOverFace = -label.way.shift.y > (label.isOverFace ? 0.1f : 0.35f) * size.y;
    }
    const bool isBeyondEdge = !picture.Contains(wished.Centre());
    if (isBeyondEdge) label.way = {};  // it comes back whole
    // Moved out of the picture rather than switched off, since an inactive label is skipped above
    // and would not come back by itself.
    if (isBeyondEdge || label.isOverFace) shown.x = -picture.width;
    if (Distance(shown, element.Position()) > 0.5f) element.SetPosition(shown);  // an equal one would count as a move
  }
}

Rect CourtLabels::FindPlace(const Camera& p_camera, const Entry& p_label, Vector2 p_size, Vector2 p_pivot) const {
  const auto areaAt = [&](Vector3 p_place) -> Rect {
    if (p_place.z <= 0) p_place.x = -10.0f * static_cast<float>(p_camera.PixelWidth());  // behind the camera
    return {p_place.x - p_pivot.x, p_place.y - p_pivot.y, p_size.x, p_size.y};
  };
  const Rect wished = areaAt(p_label.onScreen);
  if (p_label.option.along == Vector3() || _room.IsFree(wished)) return wished;
  // Tries 24 equal steps along the allowed way, in the scene rather than on the screen, and takes
  // the first free area. If there is none, the wished one is returned and left to Place.
  constexpr int steps = 24;
  for (int i = 1; i <= steps; ++i) {
    const Vector3 place = p_label.place + p_label.option.along * (static_cast<float>(i) / steps);
    const Rect area = areaAt(p_camera.WorldToScreen(place));
    if (_room.IsFree(area)) return area;
  }
  return wished;
}

}  // namespace orlax
