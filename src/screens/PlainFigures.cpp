#include "screens/PlainFigures.h"

#include "engine/interface/Canvas.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Collider.h"
#include "tracked_players/TrackingPlayerCapsule.h"
#include "tracked_players/TrackingPlayerConeWithImage.h"
#include "ui_kit/FaceCameraInAllRotations.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"
#include "venues/MeshSketch.h"

namespace orlax {

namespace {

const Color s_white = Color::Hex(0xf5f8fc);
const Color s_grey = Color::Hex(0x8d9299);

/// As wide as that of avatars, for fingers.
void MakeTouchable(SceneObject& p_player) {
  auto& collider = p_player.AddComponent<CapsuleCollider>();
  collider.radius = 1;
  collider.height = 4;
}

/// Two units high, so that its scale is the height of its middle above the ground.
TrackingPlayer& MakeCapsule(SceneObject& p_root) {
  // The mesh is 2 high and 0.3 in radius, so with this scale the figure is 1.8 metres tall and
  // 0.27 in radius.
  constexpr float halfHeight = 0.9f;  // metres
  p_root.SetLocalScale(Vector3::One() * halfHeight);
  auto& renderer = p_root.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Capsule(0.3f, 2);
  renderer.OwnMaterial().SetColor("_Color", s_white);
  MakeTouchable(p_root);
  return p_root.AddComponent<TrackingPlayerCapsule>();
}

std::shared_ptr<Texture> Disc() {
  constexpr int size = 64;
  Image image(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const Vector2 place{static_cast<float>(x) + 0.5f - size / 2, static_cast<float>(y) + 0.5f - size / 2};
      // How far the pixel's middle lies inside the edge, cut to 0 to 1, which makes the edge one
      // pixel soft. At (0, 32) the distance from the centre is 31.504, so inside is 0.496 and
      // alpha 126. In the corner it is far below zero and becomes 0.
      const float inside = Clamp01(size / 2 - place.Length());
      // White even where alpha is 0, so that smoothing between pixels doesn't draw a dark rim
      // round the disc.
      std::fill_n(image.At(x, y), 3, std::uint8_t{255});
      image.At(x, y)[3] = static_cast<std::uint8_t>(inside * 255);
    }
  }
  return std::make_shared<Texture>(std::move(image));
}

}  // namespace

std::vector<TrackingTemplatesAsset::TrackingPlayerTemplate> WithPlainFigures(Template<TrackingPlayer> p_avatar,
                                                                             Template<TrackingPlayer> p_sign) {
  const Template<TrackingPlayer> capsule("Player", &MakeCapsule);
  // Has the same component as the capsule but neither mesh nor collider, so the player is tracked
  // but can't be seen or touched.
  const Template<TrackingPlayer> nothing(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerCapsule>(); });
  return {{PlayerType::SkeletonPlayer, true, std::move(p_avatar)},
          {PlayerType::ConeWithImage, false, std::move(p_sign)},
          {PlayerType::Capsule, true, capsule},
          {PlayerType::CapsuleStadium, true, capsule},
          {PlayerType::InvisibleStadium, true, nothing}};
}

Template<TrackingPlayer> PawnTemplate() {
  constexpr float height = 1.5f;  // metres, without the photo
  MeshSketch cone;
  cone.AddPole({0, 0, 0}, height, 0.32f, 0.06f, s_white, 24);
  // 64 pixels at 64 per unit make the disc one unit wide.
  const Sprite disc{.texture = Disc(), .pixelsPerUnit = 64};
  // Mesh and disc are captured, so all players of this template share them. The objects below are
  // made anew for each.
  return {"Player", [mesh = cone.Finish(), disc](SceneObject& p_root) -> TrackingPlayer& {
            MakeTouchable(p_root);
            auto& player = p_root.AddComponent<TrackingPlayerConeWithImage>();
            player.PlayerPlaceholder = ImageLoaderHelper::GetPlayerPlaceholder();
            player._Cone = AddMesh(p_root, "Cone", mesh, Painted(0.6f));
            player._Cone->SharedMaterial()->SetColor("_Color", s_grey);  // white is a team's
            SceneObject& circle = SceneObject::Create("Circle", &p_root);
            // Lies flat, 2 centimetres above the ground, as two surfaces at the same height would
            // flicker.
            circle.SetLocalPosition({0, 0.02f, 0});
            circle.SetLocalEulerAngles({90, 0, 0});
            player._BottomCircle = circle.AddComponent<SpriteRenderer>();
            player._BottomCircle->SetSprite(disc);
            player._BottomCircle->SetColor(s_grey.WithAlpha(0.5f));

            SceneObject& pin = SceneObject::Create("Pin", &p_root);
            pin.SetLocalPosition({0, height, 0});
            player._PinCanvas = pin.AddComponent<Canvas>(CanvasSpace::World);
            player._PinCanvas->SetInFront(true);
            // The canvas is a mere point at the tip of the cone. The photo is placed by its lower
            // centre, so it stands on the tip and grows upward from there.
            player._PinCanvas->GetRectangle().SetSize({0, 0});
            pin.AddComponent<SteadySize>(&ScreenFrame::PixelsOfAUnit);
            player._FaceCamera = pin.AddComponent<FaceCameraInAllRotations>();
            player._Image = Kit::Photo(pin, 20);
            Kit::PlaceAt(player._Image, Kit::Spot::LowerCentre);
            return player;
          }};
}

}  // namespace orlax
