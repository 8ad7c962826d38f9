/*
 * Builds a page that shows masks, a cut-out and group transparency, mostly over one picture of the
 * court. A component renders the court into a texture once, and the same texture is handed to the
 * cards as their photo. The cards then differ only in how they cut or cover it, while the last one
 * fades coloured chips instead.
 */
#include <string>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Mask.h"
#include "engine/render/Camera.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "venues/TennisCourtTemplate.h"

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
    // The camera is switched off so that it draws only when Render is called below, after its
    // target, place and angle are set.
    camera.SetEnabled(false);
    camera.fieldOfView = 40;
    camera.target = _texture;
    Object().SetPosition({-17, 11, -9});
    Object().LookAt({-2, 0, 0.5f});
    camera.Render();
    // Hidden only after the drawing; any earlier and the photo would lack the court.
    _court->SetActive(false);
  }

 private:
  Ref<SceneObject> _court;
  std::shared_ptr<RenderTexture> _texture;
};

/// Fills a window with the photo, whatever shape it has.
void AddPhoto(Picture& p_window, const std::shared_ptr<Texture>& p_photo) {
  Picture& photo = AddPanel(p_window.Object(), Color::White());
  photo.SetTexture(p_photo);
  auto& fitter = photo.Object().AddComponent<AspectFitter>();
  // Cast before dividing, as whole numbers would turn 1024 / 768 into 1 instead of 1.33.
  fitter.SetRatio(static_cast<float>(p_photo->Width()) / static_cast<float>(p_photo->Height()));
  // The photo covers the window and keeps its shape. In a window of 200 by 180 it becomes 240 by
  // 180, and the mask below cuts off the 40 units that stick out.
  fitter.SetMode(AspectMode::EnvelopeParent);
  p_window.Object().AddComponent<Mask>().SetShowsPicture(false);
}

void AddShapes(SceneObject& p_cards, const std::shared_ptr<Texture>& p_photo) {
  constexpr float Whole = 500;  // a radius beyond any side
  const struct {
    const char* name;
    std::array<float, 4> radii;
  } shapes[] = {{"Square", {}},
                {"Round corners", {40, 40, 40, 40}},
                {"Circle", {Whole, Whole, Whole, Whole}},
                {"Leaf", {Whole, 0, Whole, 0}}};
  for (const auto& shape : shapes) {
    Picture& window = AddPanel(AddSpecimen(p_cards, shape.name, {205, 180}), Color::White());
    window.SetCornerRadii(shape.radii);
    window.Object().AddComponent<AspectFitter>();
    AddPhoto(window, p_photo);
  }
}

void AddHole(SceneObject& p_cards, const std::shared_ptr<Texture>& p_photo) {
  SceneObject& card = AddCard(p_cards, "Cut out of a cover", 300);
  Picture& window = AddPanel(card, Color::White());
  SetSize(window, 0, 170);
  Share(window);
  AddPhoto(window, p_photo);
  Picture& hole = AddPanel(window.Object(), Color::White(), 50);
  hole.GetRectangle().SetAnchors({0.5f, 0.5f});
  hole.GetRectangle().SetSize({210, 100});
  hole.Object().AddComponent<Mask>().SetShowsPicture(false);
  Picture& cover = AddPanel(hole.Object(), Paint::Night.WithAlpha(0.82f));
  // Far larger than the hole, so that the cover reaches past the window's edges, where the
  // window's own mask ends it.
  cover.GetRectangle().SetSize({1400, 900});
  // Turns the hole's mask round: the cover is drawn outside the hole and left out within it.
  cover.SetCutOut(true);
}

void AddGroups(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Groups fade as one", 300);
  SceneObject& row = Row(card, {.gap = 12});
  row.GetComponent<HorizontalGroup>()->SetStretchesChildren(true, true);
  row.AddComponent<LayoutElement>().SetFlexibleHeight(1);
  for (const int percent : {100, 70, 40, 15}) {
    Picture& chip = AddPanel(row, Paint::SetPoint, 16);
    SetSize(chip, 0, 170);
    // The group's alpha covers the chip and its caption together. The cast matters here too: 40 /
    // 100 in whole numbers would be 0.
    chip.Object().AddComponent<CanvasGroup>().SetAlpha(static_cast<float>(percent) / 100);
    AddCaption(chip, "", 26, Paint::Ink, Fonts::DisplayBold)
        .SetRichText(std::to_string(percent) + "<size=14> %</size>");
  }
}

}  // namespace

void BuildMaskPage() {
  const auto photo = std::make_shared<RenderTexture>(1024, 768);
  SceneObject& court = SceneObject::Create("Court");
  // Made under one parent, so that the photographer can hide the whole court with a single call.
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make(&court);
  SceneObject::Create("Photographer").AddComponent<CourtPhotographer>(court, photo);
  SceneObject& page = AddScrollingPage();
  AddShapes(AddCards(page, true), photo);
  SceneObject& cards = AddCards(page, true);
  AddHole(cards, photo);
  AddGroups(cards);
}

}  // namespace orlax
