/*
 * Builds two recipes for a tennis player's scene object: an avatar moved by a skeleton, with a
 * name tag from a nested template, and a flat sign made of a coloured spot, a photo and a name.
 * Both hang their words on a world canvas without size that faces the camera, takes its scale from
 * one function and keeps clear with the same rank. The recipes create the parts and put them into
 * the controller's fields; names, photos and colours are filled in later through those fields.
 */
#include "screens/PlayerTemplate.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/players/KrondoTrackingPlayer.h"
#include "tennis_experience/players/TrackingPlayerSkeletonKrondo.h"
#include "ui_kit/FaceCameraInAllRotations.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/in_scene/SignRoom.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr int s_nameRank = 3;  // the shots' signs can stand elsewhere, a name can't

/// Names have the smallest letters of all, and a television shows them no nearer than the rest.
float PixelsOfAUnitOfNames() {
  // Where a unit is 2 pixels, names get 2 as well, but 3.2 on a television.
  constexpr float larger = 1.6f;
  return ScreenFrame::PixelsOfAUnit() * (ScreenFrame::IsTelevision() ? larger : 1);
}

}  // namespace

// The tag's template is captured by value, so the returned recipe still has it when it runs after
// this function has ended.
Template<TrackingPlayer> NamedPlayerTemplate() {
  const Template<SkeletonNameView> name("Name", [](SceneObject& p_root, SkeletonNameView& p_view) {
    auto& canvas = p_root.AddComponent<Canvas>(CanvasSpace::World);
    canvas.SetInFront(true);
    canvas.GetRectangle().SetSize({0, 0});
    p_root.AddComponent<SteadySize>(&PixelsOfAUnitOfNames);
    p_root.AddComponent<FaceCameraInAllRotations>().Activate();
    p_view.CanvasGroup = p_root.AddComponent<CanvasGroup>();
    // The tag lies in front of the scene and would otherwise take touches meant for what is behind
    // it.
    p_view.CanvasGroup->SetBlocksTouches(false);
    Rectangle& place = CreateRectangle("Place", &p_root);
    place.SetSize({0, 0});
    SceneObject& sign =
        Row(place, {.ground = Ground::Night, .pad = {5, 0}, .gap = 4, .height = 14, .align = Spot::MiddleCentre});
    // The place is a mere point, so the row hangs down from it and stays centred however long the
    // name is.
    PlaceAt(sign, Spot::UpperCentre);
    sign.AddComponent<AccessibilityElement>();
    p_view.BgRt = sign.GetComponent<Rectangle>();
    // The row's rectangle is passed along because the place itself has no extent that could be
    // compared with other signs.
    place.Object().AddComponent<KeepsClear>(*p_view.BgRt, s_nameRank);
    p_view.Flag = Photo(sign, 9);
    p_view.Name = Text(sign, Type::Small);
    p_view.Name->SetFontSize(9);
  });
  return {"Player", [name](SceneObject& p_root) -> TrackingPlayer& {
            auto& player = p_root.AddComponent<TrackingPlayerSkeletonKrondo>();
            player.SkeletonNameView = name(p_root);
            // A new avatar shows no tag until the view is enabled.
            player.SkeletonNameView->Disable();
            return player;
          }};
}

Template<TrackingPlayer> PlayerSignTemplate() {
  return {"Player", [](SceneObject& p_root) -> TrackingPlayer& {
            auto& player = p_root.AddComponent<KrondoTrackingPlayer>();
            SceneObject& ground = SceneObject::Create("Spot", &p_root);
            // Slightly above the ground, so that the two surfaces don't flicker through each
            // other.
            ground.SetLocalPosition({0, 0.02f, 0});
            ground.SetLocalEulerAngles({90, 0, 0});
            ground.AddComponent<Canvas>(CanvasSpace::World).GetRectangle().SetSize({1, 1});
            auto& spot = ground.AddComponent<Picture>();
            // Half of the canvas's side of 1, which makes the square a circle.
            spot.SetCornerRadius(0.5f);
            player.ColoredImage1 = spot;

            SceneObject& sign = SceneObject::Create("Sign", &p_root);
            sign.SetLocalPosition({0, 0.6f, 0});
            auto& canvas = sign.AddComponent<Canvas>(CanvasSpace::World);
            canvas.SetInFront(true);
            canvas.GetRectangle().SetSize({0, 0});
            sign.AddComponent<SteadySize>(&PixelsOfAUnitOfNames);
            sign.AddComponent<FaceCameraInAllRotations>().Activate();
            Rectangle& place = CreateRectangle("Place", &sign);
            place.SetSize({0, 0});
            SceneObject& column = Column(place, {.gap = 3, .align = Spot::UpperCentre});
            // Unlike the avatar's tag, this one stands on its point and grows upwards.
            PlaceAt(column, Spot::LowerCentre);
            place.Object().AddComponent<KeepsClear>(*column.GetComponent<Rectangle>(), s_nameRank);
            SceneObject& face = Row(column, {.pad = 2});
            auto& ring = face.AddComponent<Picture>();
            // The photo's 32 and a pad of 2 on both sides make 36, and half of that gives a round
            // ring.
            ring.SetCornerRadius(18);
            player.ColoredImage2 = ring;
            player.PlayerImage = Photo(face, 32);
            SceneObject& name =
                Row(column, {.ground = Ground::Night, .pad = {5, 0}, .height = 14, .align = Spot::MiddleCentre});
            player.Score = Text(name, Type::Small);
            player.Score->SetFontSize(9);
            name.AddComponent<AccessibilityElement>();
            // Hidden at first, or an empty dark plate would show before there is a text.
            name.SetActive(false);
            return player;
          }};
}

}  // namespace orlax
