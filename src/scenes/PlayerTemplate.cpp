/*
 * Makes tracked players that carry a sign with a flag and a name, turned to the camera. The name
 * template is kept inside the player template, which makes a sign for each player from the
 * player's own root.
 */
#include "scenes/PlayerTemplate.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/players/TrackingPlayerSkeletonKrondo.h"
#include "ui_kit/FaceCameraInAllRotations.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

Template<TrackingPlayer> NamedPlayerTemplate() {
  const Template<SkeletonNameView> name("Name", [](SceneObject& p_root, SkeletonNameView& p_view) {
    auto& canvas = p_root.AddComponent<Canvas>(CanvasSpace::World);
    canvas.SetInFront(true);
    // With no size of its own the canvas is a single point, and the sign is placed from there.
    canvas.GetRectangle().SetSize({0, 0});
    p_root.AddComponent<SteadySize>();
    p_root.AddComponent<FaceCameraInAllRotations>().Activate();
    p_view.CanvasGroup = p_root.AddComponent<CanvasGroup>();
    p_view.CanvasGroup->SetBlocksTouches(false);
    SceneObject& sign =
        Row(p_root, {.ground = Ground::Night, .pad = {5, 0}, .gap = 4, .height = 14, .align = Spot::MiddleCentre});
    PlaceAt(sign, Spot::UpperCentre);
    p_view.BgRt = sign.GetComponent<Rectangle>();
    p_view.Flag = Photo(sign, 9);
    p_view.Name = Text(sign, Type::Small);
    p_view.Name->SetFontSize(9);
  });
  // Captures the name template by value, since the local one is gone when players are made.
  return {"Player", [name](SceneObject& p_root) -> TrackingPlayer& {
            auto& player = p_root.AddComponent<TrackingPlayerSkeletonKrondo>();
            player.SkeletonNameView = name(p_root);
            // The sign is off until other code enables it.
            player.SkeletonNameView->Disable();
            return player;
          }};
}

}  // namespace orlax
