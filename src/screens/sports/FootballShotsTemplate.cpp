/*
 * Builds the football shot map: a main view and one of the whole pitch, a statistics panel, a
 * template for the shots' pins, marks for the goalmouth and a growing line. Pins and goalmouth
 * marks are objects in the scene, while their icons live on one shared screen, and a ScreenSign on
 * the scene object ties the two together. That screen has to exist before the pin template and the
 * goalmouth are made.
 */
#include "engine/interface/CanvasGroup.h"
#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/GoalmouthPositionController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/ScreenSign.h"
#include "multisport/statistics/ShotPinControllerFootball.h"
#include "multisport/statistics/StatisticsView.h"
#include "multisport/statistics/VisualizationControllerTeamShotmapFootball.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr IconShape s_ball{
    "M12 7.5L16 10.4L14.5 15.2L9.5 15.2L8 10.4ZM12 7.5L12 2.5M16 10.4L21 8.6M14.5 15.2L17.6 19.6M9.5 15.2L6.4 19.6M8 "
    "10.4L3 8.6"};
constexpr float s_pinSize = 17, s_goalSize = 26;
const Color s_dark = Color::Hex(0x0a101c);

/// A disc in the middle of its parent.
Picture& Disc(Element p_parent, float p_size, const Color& p_color, float p_border = 0,
              const Color& p_borderColor = {}) {
  auto& disc = CreateElement<Picture>("Disc", &p_parent.Object());
  disc.GetRectangle().SetSize(Vector2{p_size, p_size});
  disc.SetCornerRadius(p_size / 2);
  disc.SetColor(p_color);
  if (p_border > 0) disc.SetBorder(p_border, p_borderColor);
  return disc;
}

// The accent disc of 26 shows as a rim 3 wide around a white disc of 20, on which the ball is
// drawn.
SceneObject& GoalIcon(Element p_parent) {
  Picture& ring = Disc(p_parent, s_goalSize, Paint::Accent);
  ring.SetShadow(9, Paint::Accent.WithAlpha(0.45f));
  Disc(ring, s_goalSize - 6, Color::White());
  Icon(ring, s_ball, s_goalSize - 6).SetColor(s_dark);
  return ring.Object();
}
// Of the colour that their picture gets.
Picture& OnTargetIcon(Element p_parent) {
  // Returns the inner disc of 13, not the edge of 17, so a tint colours the middle and the white
  // rim, 2 wide, stays. The whole icon is therefore the parent of what is returned.
  Picture& edge = Disc(p_parent, s_pinSize, Color::White());
  edge.SetShadow(3, Color::Black().WithAlpha(0.5f));
  return Disc(edge, s_pinSize - 4, Color::White());
}
Picture& OffTargetIcon(Element p_parent) {
  // Here the edge itself is returned, so a tint colours the rim, 2.5 wide, and the inside stays
  // dark.
  Picture& edge = Disc(p_parent, s_pinSize, Color::White());
  edge.SetShadow(3, Color::Black().WithAlpha(0.5f));
  Disc(edge, s_pinSize - 5, s_dark);
  return edge;
}

void AddInfos(SceneObject& p_sign, ShotPinControllerFootball& p_pin) {
  Rectangle& place = CreateRectangle("Place", &p_sign);
  // A point without size to hang the box on: the offset moves the point, and the spot decides how
  // the box lies against it.
  place.SetSize({0, 0});
  SceneObject& box = Row(place, {.ground = Ground::Night, .pad = {5, 4, 10, 4}, .gap = 8, .align = Spot::MiddleLeft});
  // Beside the shot, or below it where long names have no room there.
  Arrange(box, [&place, &box](bool p_isUpright) {
    place.SetAnchoredPosition(p_isUpright ? Vector2{0, -36} : Vector2{24, 0});
    PlaceAt(box, p_isUpright ? Spot::MiddleCentre : Spot::MiddleLeft);
  });
  p_pin._EventInfosRoot = box.GetComponent<Rectangle>();
  p_pin._EventInfosCanvasGroup = box.AddComponent<CanvasGroup>();
  SceneObject& minute = Row(box, {.ground = Ground::Accent, .pad = {7, 0}, .height = 24, .align = Spot::MiddleCentre});
  minute.FindComponent<Picture>()->SetCornerRadius(8);
  p_pin._MinuteText = Text(minute, Type::Strong, Paint::OnAccent);
  SceneObject& texts = Column(box, {.align = Spot::MiddleLeft});
  p_pin._PlayerName = Text(texts, Type::Strong);
  p_pin._EventTypeName = Text(texts, Type::Small, Paint::Soft);
}

Template<ShotPinControllerFootball> PinTemplate(const Ref<SceneObject>& p_screen) {
  // The reference to the screen is captured by value, because the template is kept and run after
  // this function has returned.
  return {"Shot", [p_screen](SceneObject& p_root, ShotPinControllerFootball& p_pin) {
            // The sign is a child of the shared screen, not of p_root; the ScreenSign below links
            // it to the pin.
            SceneObject& sign = CreateRectangle("Shot", p_screen.Get()).Object();
            sign.FindComponent<Rectangle>()->SetSize(Vector2{s_goalSize, s_goalSize});
            SceneObject& icon = CreateRectangle("Icon", &sign).Object();
            Cover(icon);
            p_pin._IconGroup = icon.AddComponent<CanvasGroup>();
            p_pin._GoalRoot = GoalIcon(icon);
            // The order matters: index 0 is the icon on target and index 1 the one off target, as
            // the next two lines expect.
            p_pin._TeamColored = {OnTargetIcon(icon), OffTargetIcon(icon)};
            // The on-target picture is an inner disc, so its base is the parent, while the
            // off-target picture is its own base.
            p_pin._OnTargetBase = p_pin._TeamColored[0]->Object().Parent();
            p_pin._OffTargetBase = p_pin._TeamColored[1]->Object();
            AddInfos(sign, p_pin);
            OnTap(icon, p_pin, &ShotPinControllerFootball::OnClickAction);
            p_pin._Spoken = icon.AddComponent<AccessibilityElement>();
            // The icon has no words of its own, so its spoken label is taken from the player's
            // name.
            p_pin._Spoken->_LabelOverride = p_pin._PlayerName;
            p_root.AddComponent<ScreenSign>()._Element = sign;

            StatisticsView& view = AddView(p_root, 28);
            view._ReturnsAfterTouch = true;
            p_pin._VirtualCamera = view.GetComponent<VirtualCamera>();
            p_pin._VirtualCamera->priority = 20;
          }};
}

GoalmouthPositionController& AddGoalmouth(SceneObject& p_root, SceneObject& p_screen) {
  auto& goalmouth = SceneObject::Create("Goalmouth", &p_root).AddComponent<GoalmouthPositionController>();
  SceneObject& place = SceneObject::Create("Place", &goalmouth.Object());
  goalmouth._PositionRoot = place;
  // Ties an icon on the screen to an empty mark in the scene, with both switched off at first. The
  // controller gets the mark, not the icon.
  const auto add = [&](SceneObject& p_icon) {
    SceneObject& mark = SceneObject::Create("Mark", &place);
    mark.SetActive(false);
    p_icon.SetActive(false);
    mark.AddComponent<ScreenSign>()._Element = p_icon;
    return Ref<SceneObject>(mark);
  };
  goalmouth._GoalObject = add(GoalIcon(p_screen));
  goalmouth._OnTargetObject = add(*OnTargetIcon(p_screen).Object().Parent());
  goalmouth._OffTargetObject = add(OffTargetIcon(p_screen).Object());
  return goalmouth;
}

}  // namespace

Template<VisualizationController> FootballShotsTemplate() {
  return {"FootballShots", [](SceneObject& p_root) -> VisualizationController& {
            auto& visu = p_root.AddComponent<VisualizationControllerTeamShotmapFootball>();
            visu._GoalColor = Paint::Accent;
            visu._ShotPinsRoot = SceneObject::Create("Shots", &p_root);
            visu._MainView = AddView(*visu._ShotPinsRoot, {{-4, 38, 0}, {34, 0, 0}, 32}, {{5, 66, 0}, {26, 0, 0}, 22});
            visu._WholeView = AddPitchView(p_root);
            visu._WholeView->GetComponent<VirtualCamera>()->priority = 13;
            // The callback drops its argument and leaves the choice between the views to the
            // controller.
            Arrange(visu, [&visu](bool) { visu.ChooseView(); });
            AddPlaceholder(visu);
            visu._StatsPanel = AddStatsPanel(p_root);

            constexpr int behindPanels = -10;
            SceneObject& screen = ScreenOn(SceneObject::Create("Signs", &p_root), behindPanels);
            visu._PinTemplate = PinTemplate(screen);
            visu._GoalmouthPosition = AddGoalmouth(p_root, screen);
            visu._Trail = AddGrowingLine(p_root, 0.07f, 0.2f);
            p_root.SetActive(false);  // until it is shown
            return visu;
          }};
}

}  // namespace orlax
