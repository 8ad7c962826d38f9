#include "stats3d/CourtLabels.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Rectangle.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"

namespace orlax {

void CourtLabels::Add(SceneObject& p_element, Vector3 p_place) {
  _labels.push_back({p_element, p_place});
}

void CourtLabels::Move(const SceneObject& p_element, Vector3 p_place) {
  for (Entry& label : _labels) {
    if (label.element.Get() == &p_element) label.place = p_place;
  }
}

void CourtLabels::OnEnable() {
  FrameLoop::Current().During(FramePhase::Layout).Add(*this, &CourtLabels::Place);  // the camera has its place by then
}

void CourtLabels::OnDisable() {
  FrameLoop::Current().During(FramePhase::Layout).Remove(*this, &CourtLabels::Place);
}

void CourtLabels::Place() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  std::vector<Rect> taken;
  for (const Entry& label : _labels) {
    SceneObject& element = *label.element;
    if (!element.IsActive()) continue;
    Vector3 place = camera->WorldToScreen(label.place);
    if (place.z <= 0) place = {-10000, -10000, 0};  // behind the camera
    const auto corners = element.FindComponent<Rectangle>()->WorldCorners();
    const Vector3 pivot = element.Position();
    Rect area{place.x + std::min(corners[0].x, corners[2].x) - pivot.x, place.y + corners[0].y - pivot.y,
              std::abs(corners[2].x - corners[0].x), corners[2].y - corners[0].y};
    for (bool moved = true; moved;) {
      moved = false;
      for (const Rect& other : taken) {
        const bool isApart = area.x >= other.x + other.width || other.x >= area.x + area.width ||
                             area.y >= other.y + other.height || other.y >= area.y + area.height;
        if (isApart) continue;
        place.y += other.y + other.height - area.y;
        area.y = other.y + other.height;
        moved = true;
      }
    }
    taken.push_back(area);
    const Vector3 shown{std::round(place.x), std::round(place.y), 0};
    if (Distance(shown, pivot) > 0.5f) element.SetPosition(shown);  // an equal position would count as a move
  }
}

}  // namespace orlax
