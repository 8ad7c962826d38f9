/*
 * Shows masks and fading groups on cards, with a picture of the tennis court as the thing that is
 * masked. BuildMaskPage makes the court and one RenderTexture, which the photographer fills in
 * OnStart. The cards share that same texture object, so they can be built before or after it is
 * drawn. AddShapes and AddHole clip it with Mask, while AddGroups does without it.
 */
#include <string>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Mask.h"
#include "engine/render/Camera.h"
#include "scenes/GalleryPages.h"
#include "scenes/GalleryParts.h"
#include "scenes/TennisCourtTemplate.h"

namespace orlax {

using namespace Gallery;

namespace {

/// Draws the court once, into a texture, and is done with it.
class CourtPhotographer final : public Component {
 public:
  CourtPhotographer(SceneObject& p_court, std::shared_ptr<RenderTexture> p_texture)
      : _court(p_court), _texture(std::move(p_texture)) {}

  void OnStart() override {
    auto& camera = Object().AddComponent<Camera>();
    // The camera is switched off and drawn by hand through Render(), which needs the target, the
    // lens and the place to be set first.
    camera.SetEnabled(false);
    camera.fieldOfView = 40;
    camera.target = _texture;
    Object().SetPosition({-17, 11, -9});
    Object().LookAt({-2, 0, 0.5f});
    camera.Render();
    // Comes after Render(), since a court that is not active would be missing from the picture.
    _court->SetActive(false);
  }

 private:
  Ref<SceneObject> _court;
  std::shared_ptr<RenderTexture> _texture;
};

/// A square that is as large as its card leaves it.
Picture& AddSquare(SceneObject& p_card) {
  Picture& room = AddPanel(p_card, Color::Clear());
  // A width of 0 leaves the width to the card. SetWish also adds the LayoutElement that the next
  // line fetches, so it has to come first.
  SetWish(room, {0, 165});
  room.Object().GetComponent<LayoutElement>()->SetFlexibleHeight(1);
  Picture& square = AddPanel(room.Object(), Color::White());
  square.Object().AddComponent<AspectFitter>();
  return square;
}

void AddShapes(SceneObject& p_cards, const std::shared_ptr<Texture>& p_photo) {
  const struct {
    const char* name;
    std::array<float, 4> radii;
  } shapes[] = {{"Square", {}},
                {"Round corners", {40, 40, 40, 40}},
                {"Circle", {500, 500, 500, 500}},
                {"Leaf", {90, 0, 90, 0}}};
  for (const auto& shape : shapes) {
    Picture& window = AddSquare(AddCard(p_cards, shape.name, 205));
    window.SetCornerRadii(shape.radii);
    window.Object().AddComponent<Mask>();
    Picture& photo = AddPanel(window.Object(), Color::White());
    photo.SetTexture(p_photo);
    // The photo covers the whole window and keeps 4:3, the shape of its 1024 by 768 texture; the
    // mask cuts off what sticks out.
    photo.Object().AddComponent<AspectFitter>().SetMode(AspectMode::EnvelopeParent);
    photo.GetComponent<AspectFitter>()->SetRatio(4.0f / 3);
  }
}

void AddHole(SceneObject& p_cards, const std::shared_ptr<Texture>& p_photo) {
  SceneObject& card = AddCard(p_cards, "Cut out of a cover", 300);
  Picture& window = AddPanel(card, Color::White(), 14);
  SetWish(window, {0, 170});
  window.GetComponent<LayoutElement>()->SetFlexibleHeight(1);
  window.Object().AddComponent<Mask>();
  Picture& photo = AddPanel(window.Object(), Color::White());
  photo.SetTexture(p_photo);
  photo.Object().AddComponent<AspectFitter>().SetMode(AspectMode::EnvelopeParent);
  photo.GetComponent<AspectFitter>()->SetRatio(4.0f / 3);
  // The radius of 50 is half the height of 100, which gives the hole round ends.
  Picture& hole = AddPanel(window.Object(), Color::White(), 50);
  hole.GetRectangle().SetAnchors({0.5f, 0.5f});
  hole.GetRectangle().SetSize({210, 100});
  hole.Object().AddComponent<Mask>().SetShowsPicture(false);
  Picture& cover = AddPanel(hole.Object(), Night.WithAlpha(0.82f));
  // Larger than the window, so that the cover reaches past its edges and the outer mask trims it.
  // The cut-out turns the inner mask round: the cover shows outside the hole.
  cover.GetRectangle().SetSize({1400, 900});
  cover.SetCutOut(true);
}

void AddGroups(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Groups fade as one", 300);
  SceneObject& row = AddRow(card, 12);
  row.GetComponent<HorizontalGroup>()->SetStretchesChildren(true, true);
  row.AddComponent<LayoutElement>().SetFlexibleHeight(1);
  for (const int percent : {100, 70, 40, 15}) {
    Picture& chip = AddPanel(row, Blue, 16);
    SetWish(chip, {0, 170});
    // The group's alpha covers chip and caption together, and 40 becomes 0.4. The percentage
    // itself stays a whole number, because std::to_string would write a float with six decimals.
    chip.Object().AddComponent<CanvasGroup>().SetAlpha(static_cast<float>(percent) / 100);
    AddCaption(chip, "", 26, Ink, Fonts::DisplayBold)
        .SetRichText(std::to_string(percent) + "<size=14> %</size>");
  }
}

}  // namespace

void BuildMaskPage() {
  const auto photo = std::make_shared<RenderTexture>(1024, 768);
  SceneObject& court = SceneObject::Create("Court");
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make(&court);
  SceneObject::Create("Photographer").AddComponent<CourtPhotographer>(court, photo);
  SceneObject& cards = AddCards();
  AddShapes(cards, photo);
  AddHole(cards, photo);
  AddGroups(cards);
}

}  // namespace orlax
