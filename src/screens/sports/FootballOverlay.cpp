/*
 * Builds what is drawn over a football match: player markers, the team's tactical square, pitch
 * lines, the distance to the goal, a banner for goals and the ball's trail. One controller on the
 * root gets references to these parts, and the helper functions build and wire up the larger ones.
 * The marker pool has to come before the square, the lines and the distance, because its root is
 * the ground and its labels hold the distance plate.
 */
#include "screens/sports/FootballOverlay.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/LineRenderer.h"
#include "engine/text/Font.h"
#include "multisport/football/DistanceToGoalPersistent.h"
#include "multisport/football/GoalPersistentFootball.h"
#include "multisport/football/PlayerPersistentFootball.h"
#include "multisport/football/PlayerPersistentViewFootball.h"
#include "multisport/football/StingerController.h"
#include "multisport/football/TacticalSquare.h"
#include "multisport/football/VisualizationControllerPersistentFootball.h"
#include "screens/sports/MarkerPool.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/OverlayParts.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/controls/Accessibility.h"

namespace orlax {

using namespace Kit;
using namespace OverlayParts;

namespace {

// --- A player's marker. What lies on the ground is in metres

const Template<PlayerPersistentView> s_marker("Marker", [](SceneObject& p_root) -> PlayerPersistentView& {
  auto& view = p_root.AddComponent<PlayerPersistentViewFootball>();
  Rectangle& place = CreateRectangle("Ground", &p_root);
  view._targetTransform = place.Object();
  view._CircleImage = AddRing(place.Object(), 2.1f);

  LocalSpaceTrail& trail = AddTrail(p_root, Color::White(), 0.9f, 1.3f);
  trail._MyLine->SetFlat(true);
  view._Trail = trail;
  view._GoalerTrail = AddTrail(p_root, Paint::Accent, 0.5f, 1.2f);
  view._HighSpeedColorGradient =
      Gradient({{Color::Hex(0xe8ff66), 0}, {Color::Hex(0xffb545), 0.5f}, {Color::Hex(0xff5a3c), 1}}, {{1, 0}});

  SceneObject& label = AddLabel(p_root);
  view._label = label;
  view._CanvasGroupPlayerInfos = label.AddComponent<CanvasGroup>();

  view._PlayerTip = AddTip(label, "Tip_Follow_Player");
  SceneObject& speed = AddPlate(label, 24);
  view._HighSpeedRoot = speed;
  SceneObject& inOrder = Row(speed, {.gap = 4, .keepsSides = true});
  view._ValueHighSpeedText = AddBoldText(inOrder, 17);
  AddBoldText(inOrder, 9, Paint::Soft).SetText("km/h");  // in every language

  SceneObject& tag = Row(label, {.ground = Ground::Badge, .pad = {6, 0}, .height = 15, .align = Spot::MiddleCentre});
  view._PlayerTag = tag.GetComponent<Rectangle>();
  view._PlayerTagGround = tag.GetComponent<Picture>();
  view._PlayerTagTxt = Text(tag, Type::Caps, Paint::OnAccent);

  SceneObject& infos = AddPlate(label);
  view._PlayerInfosRoot = infos;
  // A strip 3 wide and 10 high in front of the name, for the team's colour.
  auto& color = CreateElement<Picture>("Colour", &infos);
  SetSize(color, 3, 10);
  view._TeamColor = color;
  view._PlayerNameText = AddBoldText(infos, 11);
  view._StatValueText = AddBoldText(infos, 11, Paint::Accent);
  view._StatUnitText = AddBoldText(infos, 8, Paint::Soft);

  view._Arrow = AddArrow(label);
  return view;
});

// --- How the team stands

void AddTacticalSquare(VisualizationControllerPersistentFootball& p_overlay, SceneObject& p_ground) {
  // Builds a faint area and, in a rectangle of its own, a measuring line with a tick at each end
  // and a number in a gap in the middle. Resizing the width rectangle is enough to move ticks,
  // halves and text, since all are anchored to it.
  auto& square = p_overlay.Object().AddComponent<TacticalSquare>();
  auto& box = CreateElement<Picture>("Area", &p_ground);
  box.SetColor(Color::White().WithAlpha(0.1f));
  square._BoxRect = box;

  Rectangle& width = CreateRectangle("Width", &p_ground);
  // With the pivot on the upper edge, a change of height moves the lower edge only.
  width.SetPivot({0.5f, 1});
  width.SetSize({10, 5});
  square._LineDistance = width;
  // Both anchors lie at half height, so the size's y is the thickness itself, while its x is added
  // to the stretch between the two sides.
  const auto addLine = [&](float p_fromSide, float p_toSide, Vector2 p_size) -> Picture& {
    auto& line = CreateElement<Picture>("Line", &width.Object());
    line.GetRectangle().SetAnchors({p_fromSide, 0.5f}, {p_toSide, 0.5f});
    line.GetRectangle().SetSizeDelta(p_size);
    return line;
  };
  constexpr float thick = 0.25f, tick = 2, text = 11;  // metres
  // At a width of 40 metres each half is 20 - 5.5 = 14.5 long, which leaves 11 in the middle for
  // the text. Side 0 gives the anchors 0 and 0.5, side 1 gives 0.5 and 1.
  for (const float side : {0.0f, 1.0f}) {
    // Equal anchors mean no stretch, so the tick stays 0.25 by 2 at the very end.
    addLine(side, side, {thick, tick});
    Picture& half = addLine(side / 2, side / 2 + 0.5f, {-text / 2, thick});
    // With the pivot on the outer side and no offset, the shortening comes off the inner end
    // alone. Around a central pivot, the half would also draw back from its tick.
    half.GetRectangle().SetPivot({side, 0.5f});
    half.GetRectangle().SetAnchoredPosition({});
  }
  Label& label = Text(width, Type::Plain);
  label.SetFontSize(4);
  label.SetFont(Fonts::DisplayBlack);
  label.SetAlignment({TextRow::Midline, TextColumn::Centre});
  Cover(label);
  Arrange(label, [&label](bool p_isUpright) {  // which shows the pitch turned by a quarter
    label.Object().SetLocalEulerAngles({0, 0, p_isUpright ? -90.0f : 0});
  });
  square._TextSizeArea = label;
  p_overlay._TacticalSquare = square;
}

// --- How far it is to the goal

void AddDistance(VisualizationControllerPersistentFootball& p_overlay, CourtLabels& p_labels, SceneObject& p_ground) {
  // The controller sits on the overlay's object and not on the plate, so switching the plate off
  // doesn't switch the controller off with it.
  auto& distance = p_overlay.Object().AddComponent<DistanceToGoalPersistent>();
  SceneObject& plate = AddPlate(p_labels, 30);
  PlaceAt(plate, Spot::LowerCentre);
  plate.AddComponent<AccessibilityElement>();
  distance._DistanceToGoalText = AddBoldText(plate, 20);
  SceneObject& captions = Column(plate, {.align = Spot::MiddleLeft});
  Text(captions, Type::Caps, "Persistent_Distance", Paint::Soft);
  Text(captions, Type::Caps, "MS_Persistent_FromGoal", Paint::Soft);
  distance._DistanceToGoalRoot = plate;
  distance._Labels = p_labels;
  distance._Ground = p_ground;
  p_labels.Add(plate, {});
  plate.SetActive(false);
  p_overlay._DistanceToGoalPersistent = distance;
}

// --- A goal

Label& GoalText(Element p_parent) {
  // Shared by the outlines and the filled word, so that they match in font and size.
  Label& label = Text(p_parent, Type::Plain, "Stinger_GOAL");
  label.SetFont(Fonts::DisplayBlack);
  label.SetFontSize(78);
  return label;
}

// Builds a band across the screen near its lower edge, with two faint outlined words behind, one
// filled word in front, and a badge for the scorer and the time. The controller gets the two rows
// of words as separate rectangles, so each can be moved without the other.
Ref<StingerController> AddStinger(SceneObject& p_overlay) {
  constexpr int overLabels = -9;
  constexpr float height = 96, aboveEdge = 18;
  auto& stinger = p_overlay.AddComponent<StingerController>();
  SceneObject& screen = SceneObject::Create("Stinger", &p_overlay);
  ScreenOn(screen, overLabels);
  stinger._Root = screen.AddComponent<CanvasGroup>();
  auto& band = CreateElement<Picture>("Band", &screen);
  // The anchors span the whole lower edge, so a width delta of 0 means full width. At 96 high and
  // 18 up, the band covers 18 to 114.
  band.GetRectangle().SetAnchors({0, 0}, {1, 0});
  band.GetRectangle().SetPivot({0.5f, 0});
  band.GetRectangle().SetAnchoredPosition({0, aboveEdge});
  band.GetRectangle().SetSizeDelta({0, height});
  band.SetColor(Paint::Night);
  // Alpha is 0.95 throughout the middle half and falls to 0.3 at both ends.
  band.SetGradient(Gradient({{Color::White(), 0}}, {{0.3f, 0}, {0.95f, 0.25f}, {0.95f, 0.75f}, {0.3f, 1}}));
  for (const Edge edge : {Edge::Top, Edge::Bottom}) {
    auto& rim = CreateElement<Picture>("Rim", &band.Object());
    PlaceAt(rim, edge);
    SetSize(rim, 0, 1.5f);
    rim.SetGradient(Gradient({{Color::White(), 0}}, {{0, 0}, {1, 0.3f}, {1, 0.7f}, {0, 1}}));
    stinger._Rims.emplace_back(rim);
  }

  SceneObject& outlines = Row(band, {.gap = 260, .align = Spot::MiddleCentre});
  PlaceAt(outlines, Spot::MiddleCentre);
  for (int i = 0; i < 2; ++i) {
    Label& outline = GoalText(outlines);
    outline.SetColor(Paint::Night.WithAlpha(0.15f));  // so faint, it isn't read out
    outline.SetOutline(0.015f, Color::White().WithAlpha(0.35f));
  }
  stinger._PanelBackground = outlines.GetComponent<Rectangle>();

  SceneObject& information = Row(band);
  PlaceAt(information, Spot::MiddleCentre);
  GoalText(information);
  stinger._PanelInformation = information.GetComponent<Rectangle>();
  information.AddComponent<AccessibilityElement>();
  SceneObject& scorer = Row(information, {.ground = Ground::Badge, .pad = {9, 0}, .gap = 6, .height = 24});
  PlaceAt(scorer, Spot::UpperCentre, {0, -12});
  stinger._ScorerGround = scorer.GetComponent<Picture>();
  stinger._StingerOwnGoal = Text(scorer, Type::Caps, "Stinger_Own_Goal");
  stinger._StingerPlayerName = AddBoldText(scorer, 14);
  stinger._StingerTime = AddBoldText(scorer, 12);
  // Covers 46% of the way in the first 22% of the time, crawls through 8% until 78%, then runs the
  // last 46%. What it drives rushes in, lingers and rushes out.
  stinger._CircOutInCurve = Curve::Smooth({{0, 0}, {0.22f, 0.46f}, {0.5f, 0.5f}, {0.78f, 0.54f}, {1, 1}});
  screen.SetActive(false);
  return stinger;
}

}  // namespace

const Template<VisualizationController> FootballOverlay(
    "Football", [](SceneObject& p_root) -> VisualizationController& {
      auto& overlay = p_root.AddComponent<VisualizationControllerPersistentFootball>();
      overlay._BreakAnimations = AddMatchBreaks(p_root);
      auto& pool = AddMarkerPool(p_root, s_marker);
      overlay._PlayerViewPoolController = pool;
      SceneObject& ground = *pool._PlayerPersistentViewRoot;  // what lies below the markers comes first
      AddTacticalSquare(overlay, ground);
      overlay._Lines = CreateElement<PitchLines>("Lines", &ground);
      AddDistance(overlay, *pool._Labels, ground);
      overlay._PlayerPersistent = p_root.AddComponent<PlayerPersistentFootball>();
      auto& goal = p_root.AddComponent<GoalPersistentFootball>();
      goal._StingerController = AddStinger(p_root);
      overlay._GoalPersistentFootball = goal;
      auto& ball = p_root.AddComponent<BallPersistent>();
      ball._TrailRendererLocal = AddTrail(p_root, Paint::Ink, 0.2f, 0.6f);
      overlay._BallPersistent = ball;
      return overlay;
    });

}  // namespace orlax
