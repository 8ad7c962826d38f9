/*
 * Puts together what lies over a basketball court: match breaks, player markers and the ball's
 * trail. The overlay's controller sits on the root and gets references to the parts, which are
 * built on or under the same root. NameMarker makes the template that the marker pool receives,
 * and takes the size of its ring from the caller.
 */
#include "multisport/basketball/PlayerPersistentViewBasketball.h"
#include "multisport/basketball/VisualizationControllerPersistentBasketball.h"
#include "screens/sports/BasketballTemplates.h"
#include "screens/sports/MarkerPool.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/OverlayParts.h"

namespace orlax {

using namespace OverlayParts;

Template<PlayerPersistentView> NameMarker(float p_ring) {
  // The ring's size is captured by value, since the returned template outlives this call.
  return {"Marker", [p_ring](SceneObject& p_root) -> PlayerPersistentView& {
            auto& view = p_root.AddComponent<PlayerPersistentViewBasketball>();
            SceneObject& ground = CreateRectangle("Ground", &p_root).Object();
            view._targetTransform = ground;
            view._Circle = AddRing(ground, p_ring);

            // Tip, plate and arrow go into the label in this order, and within the plate
            // _PlayerPosText comes before the name.
            SceneObject& label = AddLabel(p_root);
            view._label = label;
            view._PlayerTip = AddTip(label, "Tip_Follow_Player");
            SceneObject& infos = AddPlate(label);
            view._PlayerInfos = infos;
            view._PlayerPosText = AddBoldText(infos);
            view._PlayerNameText = AddBoldText(infos);
            view._Arrow = AddArrow(label);
            view._ColorPlayerUnselected = Color::White();
            view._ColorPlayerSelected = Paint::Accent;
            return view;
          }};
}

const Template<VisualizationController> BasketballOverlay(
    "Basketball", [](SceneObject& p_root) -> VisualizationController& {
      auto& overlay = p_root.AddComponent<VisualizationControllerPersistentBasketball>();
      overlay._BreakAnimations = AddMatchBreaks(p_root);
      overlay._PlayerViewPoolController = AddMarkerPool(p_root, NameMarker(1.6f));
      overlay._PlayerPersistent = p_root.AddComponent<PlayerPersistent>();
      auto& ball = p_root.AddComponent<BallPersistent>();
      ball._TrailRendererLocal = AddTrail(p_root, Paint::Accent, 0.22f, 0.5f);
      overlay._BallPersistent = ball;
      return overlay;
    });

}  // namespace orlax
