/*
 * Looks up the viewport once at the start, then compares the element's rectangle with it in each
 * frame and switches the collider and the listed objects to match.
 */
#include "ui_kit/offered/HiddenContentHelper.h"

#include "engine/interface/Rectangle.h"
#include "engine/scene/Collider.h"

namespace orlax {

void HiddenContentHelper::OnStart() {
  for (SceneObject* object = Object().Parent(); object && !_viewport; object = object->Parent()) {
    if (object->Name() == "Viewport") _viewport = object;
  }
}

void HiddenContentHelper::OnStep() {
  if (!_viewport) return;
  const Rect view = _viewport->FindComponent<Rectangle>()->Area();
  const Matrix4 toView = _viewport->LocalToWorld().Inverse();
  const auto corners = Object().FindComponent<Rectangle>()->WorldCorners();
  // Two opposite corners are enough once they are in the viewport's own space, where its area is
  // given.
  const Vector3 a = toView.Point(corners[0]), b = toView.Point(corners[2]);
  // Either corner may be the greater one, hence min and max. An element that just touches the edge
  // counts as seen.
  const bool isSeen = std::max(a.x, b.x) >= view.x && std::min(a.x, b.x) <= view.Max().x &&
                      std::max(a.y, b.y) >= view.y && std::min(a.y, b.y) <= view.Max().y;
  if (const auto collider = GetComponent<BoxCollider>()) collider->SetEnabled(isSeen);
  for (const Ref<SceneObject>& object : _ObjsToHide) {
    if (object) object->SetActive(isSeen);
  }
}

}  // namespace orlax
