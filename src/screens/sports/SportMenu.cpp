/*
 * Sets up a sport's statistics: the button in the live view, the menu and the rows of filters, all
 * tied to one SportStatistics component. AddSportStatistics pairs the sport's templates with the
 * titles listed here, and returns before it builds anything if none match. The menu and the
 * component share one SportChoices object. Opening and closing then drive the rest, fading the
 * live view and hiding the exit button.
 */
#include "screens/sports/SportMenu.h"

#include <algorithm>

#include "app_shell/host/ExitAppButton.h"
#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "multisport/host/SportChoices.h"
#include "multisport/host/SportStatistics.h"
#include "screens/StatisticsTemplates.h"
#include "screens/sports/SportVisualizations.h"
#include "stats3d/ThreeDStatsController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_height = 44;

// An id has to equal the VisuId of a template in VisualizationsOf, and a template without an entry
// here is left out of the menu. The order of this list has no effect, as the menu follows the
// templates.
const std::vector<MenuStatistic> s_names = {
    {"teamFormation", "SportStats_Formation"},
    {"attackingZone", "SportStats_AttackingZones"},
    {"attackingZonePeriod", "SportStats_AttackingZonesPeriod"},
    {"thirdEntries", "3DStats_ThirdEntries"},
    {"shots", "3DStats_Shotmap_Title"},
    {"lineBreaks", "3DStats_LineBreaks"},
    {"passDepth", "SportStats_PassDepth"},
    {"rushingLeaders", "SportStats_RushingLeaders"},
    {"shotmap", "3DStats_Shotmap_Title"},
};

FilterRow& AddFilterRow(SceneObject& p_room) {
  // The rows get all their choices in advance, 2 x 6 = 12, whichever statistic is shown later.
  constexpr int groups = 2, most = 6;
  SceneObject& place = Column(p_room, {.gap = 6, .align = Spot::LowerCentre});
  place.SetActive(false);  // wakes when it is complete
  auto& filters = place.AddComponent<FilterRow>();
  filters.Person = Text(Row(place, {.height = s_height, .align = Spot::MiddleCentre}), Type::Title);
  filters.Person->SetOutline(0.08f, Paint::Night);  // it stands on the pitch, and isn't to be tapped
  for (int group = 0; group < groups; ++group) {
    SceneObject& row = FilterStrip(place);
    // Used only within this turn of the loop, since the next emplace_back may move the groups.
    FilterRow::Group& made = filters.Groups.emplace_back();
    made.Root = row.Parent();
    for (int i = 0; i < most; ++i) {
      SceneObject& choice = Row(row, {.ground = Ground::Raised, .pad = {12, 0}, .height = s_height - 8});
      Label& text = Text(choice, Type::Strong);
      made.Choices.push_back({MenuChoice(choice, text), text});
    }
  }
  place.SetActive(true);
  return filters;
}

}  // namespace

CustomHoverButton& AddStatisticsButton(CanvasGroup& p_live, TextKey p_text) {
  // MakeRoomForPictures finds this object by its name and fades it while a goal's picture is
  // shown.
  SceneObject& buttons = ScreenOn(SceneObject::Create("Statistics button", &p_live.Object()), 10);
  CustomHoverButton& button = TextButton(buttons, Press::Quiet, p_text, Icons::Statistics);
  PlaceAt(button, Spot::LowerRight);
  return button;
}

SportStatistics* AddSportStatistics(SceneObject& p_screen, CanvasGroup& p_live, Sport p_sport) {
  const auto& templates = VisualizationsOf(p_sport).TeamVisuTemplates;
  std::vector<MenuStatistic> offered;
  for (const auto& entry : templates) {
    const auto name =
        std::ranges::find_if(s_names, [&](const MenuStatistic& p_name) { return entry.VisuId == p_name.id; });
    if (name != s_names.end()) offered.push_back(*name);
  }
  // Hockey ends here, as it has no team templates. The check also makes front() below valid.
  if (offered.empty()) return nullptr;

  auto& statistics = p_screen.AddComponent<SportStatistics>();
  statistics.Templates = templates;
  // The first statistic offered is the one chosen at the start, for American football passDepth.
  statistics.Choices = std::make_shared<SportChoices>(offered.front().id);
  SceneObject& room = ScreenOn(SceneObject::Create("Statistics menu", &p_screen), 15);
  statistics.Menu = AddTeamStatisticsMenu(room, statistics.Choices, offered);
  // Its map shows the shots of both teams.
  if (p_sport == Sport::Basketball) statistics.Menu->ChoosePlayerButtons->Object().SetActive(false);
  // The rows go into a room of the menu, so the menu has to be made first.
  statistics.Filters = AddFilterRow(*statistics.Menu->FilterRoom);

  AddStatisticsButton(p_live, "MainView_3DStats_Button").Clicked.Add(statistics, &SportStatistics::Open);
  statistics.OpenedChanged.Add(p_live, [&p_live](bool p_isOpen) {
    // Still a control during this very tap, which would select the player behind the button otherwise.
    Tween::To(p_live, Animated::Alpha, p_isOpen ? 0.0f : 1.0f, 0.2f);
    if (const auto exit = ExitAppButton::Instance()) exit->Show(!p_isOpen);  // the menu has a button there
  });
  return &statistics;
}

}  // namespace orlax
