/*
 * Builds the template that shows a team's formation: heat tiles and the digits of the line-up flat
 * on the pitch, and above them a screen with a fixed stock of player chips. The builder makes the
 * objects and hands them to the fields of the controller. Chips start transparent and the root
 * inactive, so nothing is seen until the visualisation is switched on. What lies on the pitch is
 * measured in metres, chips and placeholder in units of their screen.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "multisport/statistics/HeatMapTiles.h"
#include "multisport/statistics/PlayerChipController.h"
#include "multisport/statistics/VisualizationControllerTeamHeatMap.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr int s_chips = 32;  // two teams with their substitutes, one of which is just leaving
constexpr float s_chipSize = 40, s_photoSize = 34;

/// At the left end of a card, with room for its edge.
void PlaceAtLeft(Rectangle& p_element, float p_distance) {
  p_element.SetPivot({0, 0.5f});
  p_element.SetAnchors({0, 0.5f});
  p_element.SetAnchoredPosition({p_distance, 0});
}

// The parts hang on a root of 40 by 40: a pin with a foot, and a card that holds photo, number and
// texts. The texts have a canvas group of their own, so that they can fade while the card stays.
const Template<PlayerChipController> s_chip("Chip", [](SceneObject& p_root, PlayerChipController& p_view) {
  p_root.AddComponent<Rectangle>().SetSize(Vector2{s_chipSize, s_chipSize});
  p_view._ChipCanvasGroup = p_root.AddComponent<CanvasGroup>();
  p_view._ChipCanvasGroup->SetAlpha(0);

  auto& pin = CreateElement<Picture>("Pin", &p_root);
  pin.SetColor(Paint::Accent);
  pin.GetRectangle().SetPivot({0.5f, 0});
  // The height starts at 0. With the pivot at the lower end the pin grows upwards from where it
  // stands, and the foot is anchored to that same end.
  pin.GetRectangle().SetSize(Vector2{2, 0});
  p_view._PinRt = pin.GetRectangle();
  auto& foot = CreateElement<Picture>("Foot", &pin.Object());
  foot.SetColor(Paint::Accent);
  foot.SetCornerRadius(3.5f);
  foot.GetRectangle().SetAnchors({0.5f, 0});
  foot.GetRectangle().SetSize(Vector2{7, 7});

  auto& card = CreateElement<Picture>("Card", &p_root);
  card.SetColor(Paint::Night);
  // Half the chip's size turns a square card into a circle, and gives a wider one round ends.
  card.SetCornerRadius(s_chipSize / 2);
  card.SetShadow(8, Color::Black().WithAlpha(0.45f), {0, -3});
  p_view._ContainerRt = card.GetRectangle();
  OnTap(card, p_view, &PlayerChipController::Click);

  SceneObject& texts = CreateRectangle("Texts", &card.Object()).Object();
  Cover(texts);
  p_view._TextCanvasGroup = texts.AddComponent<CanvasGroup>();
  SceneObject& names = Column(texts, {.align = Spot::MiddleLeft});
  // Starts 6 past the 40 that the round end with the photo takes up.
  PlaceAt(names, Spot::MiddleLeft, {46, 0});
  p_view._PlayerName = Text(names, Type::Strong);
  // Has to come after the name is made, as the label spoken for the card is that very object.
  card.Object().AddComponent<AccessibilityElement>()._LabelOverride = p_view._PlayerName;
  Label& position = Text(names, Type::Small, Paint::Soft);
  p_view._PlayerPosition = position.Object().AddComponent<MivoLocalizedRichText>();
  auto& flag = CreateElement<Picture>("Team", &texts);
  flag.SetKeepsAspect(true);
  PlaceAt(flag, Spot::MiddleRight, {12, 0});
  SetSize(flag, 20, 20);
  p_view._TeamFlag = flag;

  p_view._Stroke = Contour(card);
  auto& photo = CreateElement<Picture>("Photo", &card.Object());
  photo.SetCornerRadius(s_photoSize / 2);
  photo.GetRectangle().SetSize(Vector2{s_photoSize, s_photoSize});
  // (40 - 34) / 2 leaves an edge of 3 around the photo.
  PlaceAtLeft(photo.GetRectangle(), (s_chipSize - s_photoSize) / 2);
  p_view._PlayerPortrait = photo;
  SceneObject& number = Row(photo, {.pad = {5, 0}, .height = 14});
  auto& ground = number.AddComponent<Picture>();
  ground.SetColor(Paint::Night);
  ground.SetCornerRadius(7);
  PlaceAt(number, Spot::LowerCentre, {0, -8});
  p_view._PlayerNumber = Text(number, Type::Strong);
  p_view._PlayerNumber->SetFontSize(11);
});

/// Flat on the pitch, with its top to the far side. A unit is a metre.
Label& AddGroundText(SceneObject& p_parent) {
  constexpr float height = 26;
  auto& canvas = SceneObject::Create("Formation", &p_parent).AddComponent<Canvas>(CanvasSpace::World);
  canvas.Object().SetLocalPosition({0, 0.1f, 0});
  canvas.Object().SetLocalEulerAngles({90, 0, 0});
  canvas.Object().AddComponent<AccessibilityElement>("SportStats_Formation");
  auto& text = CreateElement<Label>("Text", &canvas.Object());
  text.GetRectangle().Fill();
  text.SetFont(Fonts::DisplayBlack);
  // Capitals take 0.73 of the font size, so 26 m of height need 26 / 0.73, about 35.6, as the
  // largest size. A longer formation shrinks from there, down to 10 at the least.
  text.SetAutoSize(10, height / 0.73f);  // of its capitals
  text.SetWrap(false);
  text.SetAlignment(TextAlignment::Centre());
  text.SetColor(Color::Hex(0x6fd0b4));
  // For an upright screen the camera looks along x, so the text is turned by a quarter about its
  // middle. It then has to fit across the pitch, hence 60 instead of 94; as the height is 60 too,
  // the turned field covers the same square.
  Arrange(text, [&text, &canvas](bool p_isUpright) {
    text.Object().SetLocalEulerAngles({0, 0, p_isUpright ? -90.0f : 0});
    canvas.GetRectangle().SetSize(Vector2{p_isUpright ? 60.0f : 94.0f, 60});  // "4-4-1-1" fits in, too
  });
  return text;
}

}  // namespace

Template<VisualizationController> TeamFormationTemplate() {
  return {"Formation", [](SceneObject& p_root) -> VisualizationController& {
            // Off first, so that the controller is not active while its fields are still empty.
            p_root.SetActive(false);
            auto& visu = p_root.AddComponent<VisualizationControllerTeamHeatMap>();
            auto& ground = SceneObject::Create("Heat map", &p_root).AddComponent<MeshRenderer>();
            ground.Object().SetLocalPosition({0, 0.1f, 0});
            ground.mesh = Shapes::Plane(1, 1);
            ground.castsShadow = false;
            ground.SetMaterial(Material::Create("HeatTiles"));
            visu._Tiles = ground.Object().AddComponent<HeatMapTiles>();
            visu._FormationText = AddGroundText(p_root);

            constexpr int behindPanels = -10;
            SceneObject& screen = ScreenOn(SceneObject::Create("Chips", &p_root), behindPanels);
            for (int i = 0; i < s_chips; ++i) visu._PlayerChips.emplace_back(s_chip(screen));
            AddPlaceholder(visu);
            // AddPlaceholder puts the sign in the middle of the screen and this moves it to the
            // upper edge, so it has to come afterwards. The callback keeps a copy of the reference
            // to the sign, without the controller.
            Arrange(*visu._Placeholder, [sign = visu._Placeholder](bool p_isUpright) {
              PlaceAt(*sign, Spot::UpperCentre, {0, p_isUpright ? 52.0f : 0});  // clear of the players
            });
            // The menu lies below.
            AddView(p_root, {{0, 150, -178}, {0, 0, -11}, 19.5f}, {{-75, 190, 0}, {-10, 0, 0}, 14.5f});
            return visu;
          }};
}

}  // namespace orlax
