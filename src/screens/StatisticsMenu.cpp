/*
 * Builds the menu of the 3D statistics: the way back, the button that resets the angle, and a bar
 * with the players, the filters and the list of statistics. AddMenu creates the parts, hands each
 * to the main controller and wakes the menu at the end. Tennis and team sports share this code and
 * differ by one flag: teams get no overlay, no filters and no comparison of both sides. The bar is
 * laid out anew when the screen is turned, as the filters then move above it.
 */
#include <algorithm>
#include <utility>

#include "screens/Overlay.h"
#include "screens/StatisticsTemplates.h"
#include "stats3d/ThreeDStatsController.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/MaxValueLayoutGroup.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_height = 44;  // of all that is tapped

}  // namespace

CustomHoverButton& MenuChoice(SceneObject& p_row, Label& p_text) {
  return ChoiceOn(p_row, p_text, Paint::Clear, Paint::Raised);
}

// A scrolling strip that is as wide as its words where there is room and narrower where there
// isn't. The words' parent is the window through which they are seen, so the limits are set on
// that one.
SceneObject& FilterStrip(SceneObject& p_parent) {
  SceneObject& words = Strip(p_parent, {.ground = Ground::Night, .pad = 4, .gap = 2, .height = s_height});
  auto& place = *words.FindComponent<Rectangle>();
  auto& window = words.Parent()->GetOrAddComponent<LayoutElement>();
  window.SetFlexibleWidth(0);
  place.Resized.Add(window, [&window, &place] {
    constexpr float least = 120;
    // Words 300 wide may be squeezed to 120 and scrolled; words only 80 wide keep their 80, so no
    // empty ground appears.
    window.SetMinWidth(std::min(least, place.Width()));
    window.SetPreferredWidth(place.Width());
  });
  return words;
}

namespace {

SceneObject& ChoiceRow(SceneObject& p_parent, const char* p_name, const Room& p_room) {
  // A copy, so that the ground can be set whatever the caller has asked for.
  Room room = p_room;
  room.ground = Ground::Raised;
  SceneObject& row = Row(p_parent, room);
  row.SetName(p_name);
  return row;
}

/// Gives the chosen statistic's text the width of the longest one that it may show, so that it stays when another one
/// is chosen. Where the row is narrow, the letters get smaller.
class WidestName final : public Component, public ILayoutElement {
 public:
  explicit WidestName(std::vector<Ref<Label>> p_names) : _names(std::move(p_names)) {}

  LayoutSize GetLayoutSize(Axis p_axis) const override {
    // The height is left to the label itself.
    if (p_axis == Axis::Vertical) return {};
    constexpr float least = 90;
    // The invitation to choose stands in the same place as the chosen name, so it takes part in
    // the comparison.
    float width = GetComponent<Label>()->PreferredSizeOf(Translate("ThreeDStats_Choose_Stat")).x;
    for (const Ref<Label>& name : _names) width = std::max(width, name->PreferredWidth());
    // With a longest name of 140 the text wishes for 140 and may shrink to 90. If the longest has
    // 70, both values are 70.
    return {std::min(width, least), width, -1};
  }
  int LayoutPriority() const override { return 1; }

 private:
  std::vector<Ref<Label>> _names;
};

// Builds the button with the chosen statistic and, above it, the list that it opens. The list
// comes first in the column and therefore opens upwards.
ThreeDStatSelectionController& AddStatistics(SceneObject& p_menu, const std::vector<MenuStatistic>& p_statistics,
                                             bool p_areTeams) {
  SceneObject& place = Column(p_menu);
  place.GetOrAddComponent<LayoutElement>().SetFlexibleWidth(0);  // no wider than its names
  Arrange(place, [&group = *place.GetComponent<VerticalGroup>(), p_areTeams](bool p_isUpright) {
    // Upright the filters lie between 52 and 96 above the bottom. The button's 44 and a spacing of
    // 58 let the list begin at 102, which is 6 above them. Teams have no filters and keep the 6 in
    // both positions.
    group.SetSpacing(p_isUpright && !p_areTeams ? s_height + 14 : 6);  // the list opens above the filters
  });
  auto& selection = place.AddComponent<ThreeDStatSelectionController>();

  SceneObject& list = Column(place, {.ground = Ground::Night, .pad = 4, .gap = 0});
  list.FindComponent<Picture>()->SetColor(Paint::Night.WithAlpha(1));  // upright there are buttons behind it
  selection.RootStatsList = list.AddComponent<CanvasGroup>();
  std::vector<Ref<Label>> names;
  for (const MenuStatistic& statistic : p_statistics) {
    SceneObject& row = ChoiceRow(list, statistic.id, {.pad = {12, 0}, .height = 36});
    Label& text = Text(row, Type::Strong, statistic.name);
    // The list's own labels are measured for the button's width, so the width follows their font
    // and language.
    names.emplace_back(text);
    selection.Stats.push_back({statistic.id, std::string(statistic.name.Key()), MenuChoice(row, text)});
  }

  SceneObject& chosen = Row(place, {.ground = Ground::Night, .pad = {16, 0}, .gap = 8, .height = s_height});
  chosen.SetName("Statistic");
  selection.ChosenStat = Text(chosen, Type::Strong);
  Shrink(*selection.ChosenStat);
  selection.ChosenStat->Object().AddComponent<WidestName>(std::move(names));
  selection.ChooseAStat = Text(selection.ChosenStat, Type::Strong, "ThreeDStats_Choose_Stat");
  Shrink(*selection.ChooseAStat);
  // The invitation is a child of the chosen text and covers it, so both share the width that
  // WidestName asks for.
  Cover(selection.ChooseAStat);
  selection.ChooseStatsExpandIcon = Icon(chosen, Icons::ChevronDown, 16).Object();
  selection.ChosenStatButton = ButtonOn(chosen);
  return selection;
}

// The first filter is for the whole match, the others for one set each, and their index is also
// the set's number.
Filter3DStatsController& AddFilters(SceneObject& p_menu) {
  SceneObject& row = FilterStrip(p_menu);
  auto& filters = row.AddComponent<Filter3DStatsController>();
  for (std::size_t i = 0; i < filters.Filters.size(); ++i) {
    const std::string number = std::to_string(i);
    // The strip's 44 less its pad of 4 at the top and the bottom leaves 36.
    SceneObject& filter = ChoiceRow(row, i == 0 ? "All" : ("Set" + number).c_str(),
                                    {.pad = {i == 0 ? 14.0f : 9.0f, 0}, .gap = 3, .height = s_height - 8});
    Label& text = i == 0 ? Text(filter, Type::Strong, "ThreeDStats_Filter_All")
                         : Text(filter, Type::Strong, "ThreeDStats_Filter_Set");
    CustomHoverButton& button = MenuChoice(filter, text);
    if (i > 0) {
      // The words start with the first set, so they are one behind the filters: the filter of set
      // 3 has its word at index 2.
      filters.SetWords[i - 1] = text.Object();
      filter.AddComponent<AccessibilityElement>("ThreeDStats_Filter_Set");  // the word isn't there without room
      // The number is a label of its own and stays when the word is hidden for lack of room.
      Label& figure = Text(filter, Type::Strong);
      figure.SetText(number);
      // The button knows only the word so far. Without this entry the number would keep its colour
      // when the filter is chosen.
      button.entries.push_back(
          {.targetGraphicToColor = figure, .normalColor = Paint::Ink, .selectedColor = Paint::OnAccent});
    }
    filters.Filters[i] = button;
  }
  return filters;
}

ChoosePlayerButtons& AddPlayers(SceneObject& p_menu, bool p_areTeams) {
  // A pad of 3 on both sides fills the 44 up again; half of the 38 then makes the buttons round.
  constexpr float size = s_height - 6;
  SceneObject& row = Row(p_menu, {.ground = Ground::Night, .pad = 3, .gap = 4, .height = s_height, .keepsSides = true});
  auto& players = row.AddComponent<ChoosePlayerButtons>();
  for (const PlayerSelected player : {PlayerSelected::PlayerA, PlayerSelected::VS, PlayerSelected::PlayerB}) {
    if (player == PlayerSelected::VS && p_areTeams) continue;
    // The place in the list comes from the enumerator and not from the order of creation. For
    // teams the entry of VS is left as it was, without a button.
    auto& choice = players.Choices[static_cast<std::size_t>(player)];
    SceneObject& button = Row(row, {.ground = Ground::Raised, .align = Spot::MiddleCentre});
    button.SetName(std::string(NameOf(player)));
    SetSize(button, size, size);
    button.GetComponent<Picture>()->SetCornerRadius(size / 2);
    CustomHoverButton& tapped = ButtonOn(button);
    if (player == PlayerSelected::VS) {
      Label& text = Text(button, Type::Strong);
      text.SetText("VS");
      MenuChoice(button, text);
      players.ImageVS = text.Object().AddComponent<CanvasGroup>();
    } else {
      Picture& photo = Photo(button, size);
      choice.Photo = photo;
    }
    choice.Button = tapped;
    choice.Contour = Contour(button);
  }
  return players;
}

// Everything is created while the menu is inactive, so the controllers start with all their fields
// set. A new part has to be added before the last activation.
ThreeDStatsController& AddMenu(SceneObject& p_room, std::shared_ptr<IStatisticsChoices> p_choices,
                               const std::vector<MenuStatistic>& p_statistics, bool p_areTeams) {
  Rectangle& root = CreateRectangle("Statistics menu", &p_room);
  Cover(root);
  SceneObject& menu = root.Object();
  menu.SetActive(false);  // wakes when it is complete
  auto& controller = menu.AddComponent<ThreeDStatsController>();
  controller.Choices = std::move(p_choices);
  controller.RootCanvasGroup = menu.AddComponent<CanvasGroup>();

  // Added to the room and not to the menu, so the menu's canvas group doesn't fade it.
  if (!p_areTeams) controller.RootOverlay = AddOverlay("Statistics overlay", p_room);
  SceneObject& back = Row(menu, {.ground = Ground::Night, .pad = {10, 0}, .gap = 6, .height = s_height - 4});
  back.SetName("ThreeDStats_BackLive_Button");
  PlaceAt(back, Spot::UpperLeft);
  Picture& live = Photo(back, 8);
  live.SetColor(Paint::Live);
  controller.LiveMark = live.Object();
  controller.ButtonText = Text(back, Type::Strong);
  Shrink(*controller.ButtonText);
  // Long translations break into lines at the widest width below instead of growing sideways.
  controller.ButtonText->SetWrap(true);
  constexpr float widest = 84;  // the players' figures begin beside it, in all languages
  controller.ButtonText->Object().AddComponent<MaxValueLayoutGroup>(Axis::Horizontal, widest);
  controller.Button = ButtonOn(back);
  controller.ButtonCanvasGroup = back.AddComponent<CanvasGroup>();

  CustomHoverButton& angle = IconButton(menu, Press::Quiet, Icons::Replay, "ThreeDStats_Reset_Angle");
  angle.Object().SetName("Reset angle");
  PlaceAt(angle, Spot::UpperRight);
  for (GraphicEntrie& entry : angle.entries) entry.disabledColor.reset();  // all of it fades
  controller.PovCanvasGroup = angle.Object().AddComponent<CanvasGroup>();
  controller.PovButton = angle;

  // The parts are made from the players to the statistics but stand the other way round. The
  // statistics come last so that they are drawn on top.
  SceneObject& bar = Row(menu, {.gap = 8, .align = Spot::LowerLeft});
  bar.GetComponent<LinearGroup>()->SetReversed(true);  // the list of statistics opens over the others
  PlaceAt(bar, Edge::Bottom);
  controller.ChoosePlayerButtons = AddPlayers(bar, p_areTeams);
  // This space and the one after the filters share the spare width, which keeps the filters
  // between the two outer parts.
  Space(bar);
  SceneObject& filters = Row(bar);
  Arrange(filters, [&filters](bool p_isUpright) {
    if (p_isUpright) {
      // Out of the row, the filters stand 44 + 8 = 52 above the bottom, just over the bar.
      // AddStatistics counts on this distance for its list.
      PlaceAt(filters, Spot::LowerCentre, {0, s_height + 8});
    } else {
      PlaceInRow(filters);
    }
  });
  // Set for teams too, where the row stays empty.
  controller.FilterRoom = filters;
  if (!p_areTeams) controller.Filter3DStatsController = AddFilters(filters);
  Space(bar);
  controller.ThreeDStatSelectionController = AddStatistics(bar, p_statistics, p_areTeams);
  menu.SetActive(true);
  return controller;
}

}  // namespace

ThreeDStatsController& AddStatisticsMenu(SceneObject& p_room, std::shared_ptr<IStatisticsChoices> p_choices) {
  return AddMenu(p_room, std::move(p_choices), TennisStatistics(), false);
}

ThreeDStatsController& AddTeamStatisticsMenu(SceneObject& p_room, std::shared_ptr<IStatisticsChoices> p_choices,
                                             const std::vector<MenuStatistic>& p_statistics) {
  return AddMenu(p_room, std::move(p_choices), p_statistics, true);
}

}  // namespace orlax
