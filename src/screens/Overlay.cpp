#include "screens/Overlay.h"

#include "engine/interface/CanvasGroup.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

CanvasGroup& AddOverlay(const char* p_name, const SceneObject& p_room, float p_atTop) {
  constexpr int order = -1;  // below all else on the screen
  SceneObject& overlay = SceneObject::Create(p_name, p_room.Parent()->Parent());
  Kit::ScreenOn(overlay, order, Paint::Night);
  overlay.GetComponent<Picture>()->SetGradient(
      Gradient({{Color::White(), 0}}, {{0.55f, 0}, {0, 0.3f}, {0, 0.75f}, {p_atTop, 1}}), 90);
  auto& group = overlay.AddComponent<CanvasGroup>();
  group.SetBlocksTouches(false);  // the court behind it can be turned
  return group;
}

}  // namespace orlax
