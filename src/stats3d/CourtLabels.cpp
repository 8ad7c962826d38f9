#include "stats3d/CourtLabels.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Rectangle.h"
#include "engine/render/Camera.h"

namespace orlax {

void CourtLabels::Add(SceneObject& p_element, Vector3 p_place, bool p_isFlag) {
  _labels.push_back({p_element, p_place, p_isFlag, {}});
}

void CourtLabels::Move(const SceneObject& p_element, Vector3 p_place) {
  for (Entry& label : _labels) {
    if (label.element.Get() == &p_element) label.place = p_place;
  }
}

void CourtLabels::FollowCamera(const Camera& p_camera) {
  for (Entry& label : _labels) label.onScreen = p_camera.WorldToScreen(label.place);
  // The lowest first, so that each moves as little as possible.
  std::ranges::stable_sort(_labels, {}, [](const Entry& p_label) { return p_label.onScreen.y; });
  const float middle = static_cast<float>(p_camera.PixelWidth()) / 2;
  std::vector<Rect> taken;
  for (const Entry& label : _labels) {
    SceneObject& element = *label.element;
    if (!element.IsActive()) continue;
    auto& rectangle = *element.FindComponent<Rectangle>();
    const Vector3 scale = element.WorldScale();
    const Vector2 size{rectangle.Width() * std::abs(scale.x), rectangle.Height() * std::abs(scale.y)};
    Vector3 place = label.onScreen;
    if (place.z <= 0) place.x = -10 * middle;  // behind the camera
    if (label.isFlag) place.x += place.x < middle ? -size.x / 2 : size.x / 2;
    const Vector2 pivot{rectangle.Pivot().x * size.x, rectangle.Pivot().y * size.y};
    Rect area{place.x - pivot.x, place.y - pivot.y, size.x, size.y};
    for (const Rect& other : taken) {  // from below, so that nobody moves onto one that he has passed
      const bool isApart = area.x >= other.x + other.width || other.x >= area.x + area.width ||
                           area.y >= other.y + other.height || other.y >= area.y + area.height;
      if (!isApart) area.y = other.y + other.height;
    }
    const auto above = std::ranges::upper_bound(taken, area.y, {}, &Rect::y);
    taken.insert(above, area);
    const Vector3 shown{std::round(area.x + pivot.x), std::round(area.y + pivot.y), 0};
    if (Distance(shown, element.Position()) > 0.5f) element.SetPosition(shown);  // an equal one would count as a move
  }
}

}  // namespace orlax
