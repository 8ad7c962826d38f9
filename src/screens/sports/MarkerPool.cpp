/*
 * Adds a pool of markers to an overlay and gives it what it works with: a flat canvas on the
 * ground, a screen for the labels and the template of one marker.
 */
#include "screens/sports/MarkerPool.h"

#include "engine/interface/Canvas.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

PlayerPersistentViewPoolController& AddMarkerPool(SceneObject& p_overlay, Template<PlayerPersistentView> p_marker) {
  constexpr float aboveGrass = 0.02f;  // lower ones flicker
  auto& pool = p_overlay.AddComponent<PlayerPersistentViewPoolController>();
  auto& ground = SceneObject::Create("Markers", &p_overlay).AddComponent<Canvas>(CanvasSpace::World);
  ground.Object().SetLocalPosition({0, aboveGrass, 0});
  ground.Object().SetLocalEulerAngles({90, 0, 0});
  pool._PlayerPersistentViewRoot = ground.Object();

  constexpr int behindPanels = -10;
  SceneObject& labels = Kit::ScreenOn(SceneObject::Create("Labels", &p_overlay), behindPanels);
  pool._Labels = labels.AddComponent<CourtLabels>();
  // The template is moved into the pool, so p_marker must not be read after this.
  pool._PlayerPersistentTemplate = std::move(p_marker);
  return pool;
}

}  // namespace orlax
