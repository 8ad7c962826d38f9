/*
 * Sets up the statistics drawn on the court and the figures of both players over the picture. One
 * table joins a statistic's menu entry, its figure and the function that adds its drawing.
 * AddCourtStatistics walks it to fill a controller, while TennisStatistics and IsOfServes read the
 * same rows, so that the ids agree in the menu, in the drawings and in the choice of the camera.
 * The templates before the table give the drawings their shared looks: panels, chips and the key
 * to the colours. PanelPlaces keeps the panels in line with the camera afterwards.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/interface/Canvas.h"
#include "engine/interface/Mask.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "screens/StatisticsTemplates.h"
#include "stats3d/KrondoVisusController.h"
#include "stats3d/ServicePlacementsVisu.h"
#include "stats3d/VisuHeatmap.h"
#include "stats3d/VisuServeReturnPosition.h"
#include "stats3d/VisuShotPlacement.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/in_scene/SignRoom.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslateNumber.h"

namespace orlax {

using namespace Kit;

namespace {

// Each player has one colour everywhere: amber on the left, blue on the right.
const Color s_players[] = {Color::Hex(0xf59a2a), Color::Hex(0x35b4ff)};

// --- The figures over the picture

constexpr float s_signWidth = 40, s_panelWidth = 188, s_panelHeight = 44;

/// Keeps each player's panel on the side of his half of the court, from wherever that is seen. On an upright screen the
/// halves lie over each other, and so do the panels; the lower one makes room when the menu opens its list.
class PanelPlaces final : public CameraFollower {
 public:
  PanelPlaces(std::array<Ref<SceneObject>, 2> p_panels, SceneObject& p_sign) : _panels(p_panels), _sign(p_sign) {}

 private:
  void FollowCamera(const Camera& p_camera) override {
    constexpr float clear = 0.15f;  // who looks along the line between the halves doesn't turn them to and fro
    const bool isUpright = Screen::Current().Height() > Screen::Current().Width();
    const SceneObject& eye = p_camera.Object();
    // Positive when the half of player 1, towards positive x, lies to the right or, on an upright
    // screen, farther up. Up and forward are added because a camera looking straight down has x
    // only in its up, and a level one only in its forward. Within 0.15 of zero the last answer
    // stays: 0.1 changes nothing, -0.2 turns.
    const float toB = isUpright ? eye.Up().x + eye.Forward().x : eye.Right().x;  // to the right, or up
    const bool isTurned = std::abs(toB) > clear ? toB < 0 : _isTurned;
    // On a lying screen the places below don't depend on the turn; mirroring the canvas is what
    // changes the sides.
    GetComponent<Canvas>()->SetMirrored(isTurned && !isUpright);
    // The panels are placed anew only after a change. _isUpright is empty at first and equals
    // neither value, so the first call always gets through.
    if (std::exchange(_isTurned, isTurned) == isTurned && _isUpright == isUpright) return;
    _isUpright = isUpright;
    _sign->SetActive(!isUpright);
    for (const auto& panel : _panels) panel->GetComponentInTree<KeepsClear>(true)->SetEnabled(isUpright);
    // Half a panel and half the sign make 114: a panel then spans 20 to 208 from the middle and
    // touches the sign, which takes 20 on either side.
    constexpr float fromMiddle = (s_panelWidth + s_signWidth) / 2, belowButtons = 52, aboveMenu = 130;
    for (const std::size_t player : {0u, 1u}) {
      if (!isUpright) {
        // Player 1 is above unless the view is turned, then player 0 is.
        PlaceAt(_panels[player], Spot::UpperCentre, {player == 0 ? -fromMiddle : fromMiddle, 0});
      } else if ((player == 1) != isTurned) {
        PlaceAt(_panels[player], Spot::UpperCentre, {0, belowButtons});
      } else {
        PlaceAt(_panels[player], Spot::LowerCentre, {0, aboveMenu});
      }
    }
  }

  std::array<Ref<SceneObject>, 2> _panels;
  Ref<SceneObject> _sign;
  bool _isTurned = false;
  std::optional<bool> _isUpright;
};

/// From the middle of the screen to its side: the figure, the name, an edge in the player's colour.
Ref<SceneObject> BuildPanel(SceneObject& p_screen, VisuTopStat::Panel& p_view, int p_player) {
  const bool isLeft = p_player == 0;
  SceneObject& place = Row(p_screen);
  // Three objects lie in each other: PanelPlaces moves this place, KeepsClear works on the window,
  // and the panel inside is what slides. The caller gets the place, while the view's Root is the
  // window.
  SetSize(place, s_panelWidth, s_panelHeight);
  Rectangle& window = CreateRectangle("Window", &place);
  Cover(window);
  window.Object().AddComponent<Mask>();
  window.Object().AddComponent<KeepsClear>(window, 1);
  p_view.Root = window.Object();
  // One full width towards the middle: 188 for the left panel, -188 for the right. The window
  // stays where it is and its mask cuts off what has slid out, so nothing of the panel is left to
  // see.
  p_view.HiddenX = isLeft ? s_panelWidth : -s_panelWidth;

  SceneObject& panel = Row(window, {.gap = 4});
  panel.AddComponent<AccessibilityElement>();
  // The parts are added from the middle outwards, which suits the right panel. The left one is
  // reversed, so that its coloured edge is on the outside too.
  panel.GetComponent<LinearGroup>()->SetReversed(isLeft);
  Rectangle& slid = *panel.FindComponent<Rectangle>();
  slid.Fill();
  p_view.RootForAnim = slid;
  Picture& ground = panel.AddComponent<Picture>();
  const Color night = Color(Paint::Night).WithAlpha(0.92f);
  // The alpha is set again after mixing, so that both ends of the gradient let the same amount of
  // the court through. The tinted end is the outer one.
  const Color tint = Lerp(night, s_players[p_player], 0.42f).WithAlpha(0.92f);
  ground.SetGradient(isLeft ? Gradient(tint, night) : Gradient(night, tint));
  ground.SetCornerRadii(isLeft ? std::array{8.0f, 0.0f, 0.0f, 8.0f} : std::array{0.0f, 8.0f, 8.0f, 0.0f});

  SetSize(CreateRectangle("End", &panel), 4, 1);
  SceneObject& value = Row(panel, {.gap = 2, .keepsSides = true});
  p_view.Value = Text(value, Type::Score);
  p_view.Unit = Text(value, Type::Small, Paint::Soft);

  SceneObject& names = Column(panel, {.pad = {0, 0, 0, 5}});  // has what the figures leave
  SetSize(names, 60, 0);
  Share(names);
  const TextAlignment alignment{TextRow::Middle, isLeft ? TextColumn::Left : TextColumn::Right};
  p_view.Name = Text(names, Type::Strong);
  p_view.Name->SetAutoSize(9, 14);
  p_view.Name->SetWrap(true);
  p_view.Name->SetAlignment(alignment);
  SetSize(p_view.Name, 0, 24);  // two lines of small letters
  p_view.Description = Text(names, Type::Small, Paint::Soft);
  p_view.Description->SetAutoSize(8.6f, 11);
  p_view.Description->SetAlignment(alignment);
  SetSize(p_view.Description, 0, 13);

  auto& edge = CreateElement<Picture>("Edge", &panel);
  edge.SetColor(s_players[p_player]);
  SetSize(edge, 4, s_panelHeight);
  return place;
}

const Template<VisuTopStat> s_figures("Figures", [](SceneObject& p_root, VisuTopStat& p_view) {
  SceneObject& screen = ScreenOn(p_root, 4);
  // The position in this array is the player's number, by which PanelPlaces tells the two apart.
  const std::array places{BuildPanel(screen, p_view.Panels[0], 0), BuildPanel(screen, p_view.Panels[1], 1)};
  SceneObject& sign = CreateRectangle("Sign", &screen).Object();
  PlaceAt(sign, Spot::UpperCentre);
  SetSize(sign, s_signWidth, s_panelHeight);
  auto& ground = CreateElement<Picture>("Ground", &sign);
  ground.SetColor(Paint::Ink);
  p_view.VSBackground = ground.GetRectangle();
  p_view.VSBackground->SetSize({s_signWidth, s_panelHeight});
  Label& letters = Text(sign, Type::Score, Paint::Night);
  letters.SetText("VS");
  PlaceAt(letters, Spot::MiddleCentre);
  p_view.VSImage = letters.Object().AddComponent<CanvasGroup>();
  p_root.AddComponent<PanelPlaces>(places, sign);
});

// --- Signs on the court

const Template<SceneObject> s_signs("Signs", [](SceneObject& p_root) -> SceneObject& { return ScreenOn(p_root, 2); });

// Centred on its root, so the middle of the chip lies on the point it is put at. It also serves as
// the base of the chip for serves, which relies on the group and the value made here.
void BuildShare(SceneObject& p_root, CourtChip& p_view) {
  RowOn(p_root, {.ground = Ground::Night, .pad = {5, 0}, .gap = 1, .height = 15, .keepsSides = true});
  p_view.Ground = p_root.GetComponent<Picture>();
  p_view.Ground->SetCornerRadius(5);
  p_view.Value = Text(p_root, Type::Strong);
  p_view.Value->SetFontSize(12);
  p_view.Unit = Text(p_root, Type::Caps, Paint::Soft);
  p_view.Unit->SetText("%");
  PlaceAt(p_root, Spot::MiddleCentre);
}

const Template<CourtChip> s_share("Share", BuildShare);

/// Of serves: six zones lie side by side, on the width of a phone that is held upright.
const Template<CourtChip> s_shareOfServes("Share", [](SceneObject& p_root, CourtChip& p_view) {
  BuildShare(p_root, p_view);
  Arrange(p_root, [&row = *p_root.GetComponent<LinearGroup>(), &value = *p_view.Value](bool p_isUpright) {
    // Half the padding saves 5 units a chip, 30 for six in a row, before the smaller digits are
    // counted.
    row.SetPadding({p_isUpright ? 2.5f : 5, 0});
    value.SetFontSize(p_isUpright ? 11 : 12);
  });
});

/// Stands on the ball.
const Template<CourtChip> s_fastestServe("Fastest serve", [](SceneObject& p_root, CourtChip& p_view) {
  ColumnOn(p_root, {.gap = 2, .align = Spot::MiddleCentre});
  SceneObject& panel = Column(p_root, {.ground = Ground::Night, .pad = {10, 4}, .align = Spot::MiddleCentre});
  p_view.Ground = panel.GetComponent<Picture>();
  p_view.Ground->SetCornerRadius(6);
  SceneObject& speed = Row(panel, {.gap = 3, .keepsSides = true});
  p_view.Value = Text(speed, Type::Score);
  p_view.Unit = Text(speed, Type::Small, Paint::Soft);
  p_view.Unit->SetText("Mph");
  Text(panel, Type::Small, "Fastest_Serve");
  // The dots follow the panel in the column, and the root is placed by its lower edge. Four dots
  // of 3 and four gaps of 2 hold the panel 20 units above the ball.
  for (int dot = 0; dot < 4; ++dot) p_view.DottedLine.emplace_back(Photo(p_root, 3));
  PlaceAt(p_root, Spot::LowerCentre);
});

/// What the colours of the balls mean, over the menu.
Template<SceneObject> Legend(TextKey p_yellow, TextKey p_pink) {
  return Template<SceneObject>("Key", [p_yellow, p_pink](SceneObject& p_root) -> SceneObject& {
    Rectangle& place = CreateRectangle("Place", &ScreenOn(p_root, 3));
    place.SetAnchors({0.5f, 0});
    place.SetSize({0, 0});
    Arrange(place, [&place](bool p_isUpright) { place.SetAnchoredPosition({0, p_isUpright ? 102.0f : 50}); });
    // Arrange sets the position of the place, so KeepsClear gets an object of its own below it; on
    // the same one they would work against each other.
    Rectangle& holder = CreateRectangle("Holder", &place.Object());
    holder.SetSize({0, 0});
    SceneObject& row = Row(holder, {.ground = Ground::Night, .pad = {12, 4}, .gap = 6});
    PlaceAt(row, Spot::LowerCentre);
    holder.Object().AddComponent<KeepsClear>(*row.FindComponent<Rectangle>());
    Photo(row, 9).SetColor(CourtShotsVisu::Yellow);
    Text(row, Type::Small, p_yellow);
    SetSize(CreateRectangle("Gap", &row), 6, 1);
    Photo(row, 9).SetColor(CourtShotsVisu::Pink);
    Text(row, Type::Small, p_pink);
    return p_root;
  });
}

// --- The statistics

std::shared_ptr<Material> Relief(std::initializer_list<std::uint32_t> p_colors) {
  auto material = Material::Create("HeatRelief");
  // The colours are matched to these names by order, from the foot to the peak. There may be five
  // at most, as the loop moves through the names without a check of its own.
  constexpr const char* names[] = {"_Foot", "_Low", "_Middle", "_High", "_Peak"};
  const char* const* name = names;
  for (const std::uint32_t color : p_colors) material->SetColor(*name++, Color::Hex(color));
  return material;
}

KrondoVisu& AddHeatmap(SceneObject& p_object) {
  auto& visu = p_object.AddComponent<VisuHeatmap>();
  // In the order of s_players: amber tones first, then blue ones.
  visu.ReliefMaterials = {Relief({0x8a3010, 0xd0561a, 0xf58a1f, 0xffc23c, 0xfff3c0}),
                          Relief({0x1a3fb0, 0x1a6fe0, 0x22a8fa, 0x5fdcff, 0xe4fbff})};
  return visu;
}

// T has to be a KrondoVisu with a ChipTemplate and a BottomKeyTemplate. Whatever a caller wants to
// be different, it sets after this call.
template <class T>
T& AddShots(SceneObject& p_object, const Template<SceneObject>& p_legend) {
  auto& visu = p_object.AddComponent<T>();
  visu.ChipTemplate = s_share;
  visu.BottomKeyTemplate = p_legend;
  return visu;
}

// The choice is a template argument because the table holds plain functions that take nothing but
// the object. It also gives first and second serves a function each, which IsOfServes can
// recognise.
template <bool IsFirst>
KrondoVisu& AddServes(SceneObject& p_object) {
  auto& visu = AddShots<ServicePlacementsVisu>(p_object, Legend("Stat_Key_Other", "Stat_Key_Ace"));
  visu.IsItFirstServeVisu = IsFirst;
  // Replaces the chip that AddShots has just set, so it must come after it.
  visu.ChipTemplate = s_shareOfServes;
  visu.FastestServeTemplate = s_fastestServe;
  return visu;
}

template <bool IsDepth>
KrondoVisu& AddPlacement(SceneObject& p_object) {
  auto& visu = AddShots<VisuShotPlacement>(p_object, Legend("Stat_Key_Rally", "Stat_Key_Winner"));
  visu.IsVisuDepth = IsDepth;
  return visu;
}

KrondoVisu& AddReturns(SceneObject& p_object) {
  return AddShots<VisuServeReturnPosition>(p_object, Legend("Stat_Key_First", "Stat_Key_Second"));
}

// For figures that are whole numbers. The two rows with percentages leave the type at its default.
constexpr auto Count = VisuTopStat::AvailableVariableTypes::Int;

/// A statistic's place in the menu, the figure of both players that goes with it, and what is drawn on the court.
const struct {
  // The order of the rows is the order in the menu. An id must be there only once, since a search
  // stops at the first row that has it.
  MenuStatistic entry;
  VisuTopStat::InitInfos figure;
  KrondoVisu& (*add)(SceneObject&);
} s_statistics[] = {
    {{"Stat1", "Stat_Heatmap"}, {"Stat_Distance", "m", "distance", Count}, AddHeatmap},
    {{"Stat2", "Stat_First_Serves"}, {"Stat_First_Serve_In", "%", "firstServeIn"}, AddServes<true>},
    {{"Stat3", "Stat_Second_Serves"}, {"Stat_Second_Serve_Won", "%", "secondServePointsWon"}, AddServes<false>},
    {{"Stat4", "Stat_Shot_Depth"}, {"Stat_Winners", "", "winners", Count}, AddPlacement<true>},
    {{"Stat5", "Stat_Shot_Width"}, {"Stat_Errors", "", "unforcedErrors", Count}, AddPlacement<false>},
    {{"Stat6", "Stat_Returns"}, {"Stat_Points_Won", "", "pointsWon", Count}, AddReturns},
};

}  // namespace

std::vector<MenuStatistic> TennisStatistics() {
  std::vector<MenuStatistic> entries;
  for (const auto& statistic : s_statistics) entries.push_back(statistic.entry);
  return entries;
}

// Goes by the function that adds the drawing, not by the id, so a renamed row is still recognised:
// "Stat2" and "Stat3" give true, "Stat4" false. CourtCameras chooses its place for serves with it.
bool IsOfServes(const std::string& p_statistic) {
  const auto found = std::ranges::find(s_statistics, p_statistic, [](const auto& p_row) { return p_row.entry.id; });
  // An unknown id ends at the first check, before the row is read.
  return found != std::end(s_statistics) && (found->add == AddServes<true> || found->add == AddServes<false>);
}

KrondoVisusController& AddCourtStatistics(SceneObject& p_object, std::shared_ptr<IStatisticsChoices> p_choices) {
  auto& controller = p_object.AddComponent<KrondoVisusController>();
  controller.Choices = std::move(p_choices);
  for (const auto& statistic : s_statistics) {
    KrondoVisu& visu = statistic.add(p_object);
    // The same id that the menu entry carries, so a choice made there can be matched to this
    // drawing. The figures and signs are shared templates; what differs is the figure's
    // description from the row.
    visu.StatId = statistic.entry.id;
    visu.TopStatTemplate = s_figures;
    visu.TopStatInitInfos = statistic.figure;
    visu.LabelCanvas = s_signs;
    controller.Visus.emplace_back(visu);
  }
  return controller;
}

}  // namespace orlax
