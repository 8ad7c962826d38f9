/*
 * Runs the popup's two pages and holds the choice until it is applied. Texts and ChosenRow
 * describe a page's rows by their index, and Choose turns a clicked row back into a filter, so the
 * three have to agree on the order. ShowChosen redraws the summaries and check marks after each
 * change. Init has to come before OnApplyFilters, which calls the callback stored there; hiding
 * the popup without applying keeps the choice for the next time it opens.
 */
#include "timeline/older/TimelineFiltersControllerUI.h"

#include <algorithm>

#include "match_data/receivers/MatchInfosController.h"
#include "timeline/TimelineSetSelectorController.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

/// In the order of the page's rows.
constexpr TypePointFilter s_types[] = {
    TypePointFilter::All,           TypePointFilter::BreakPoints,  TypePointFilter::SetPoints,   TypePointFilter::Aces,
    TypePointFilter::WinningPoints, TypePointFilter::DirectFaults, TypePointFilter::DoubleFaults};

}  // namespace

void TimelineFiltersControllerUI::Init(Callback<const TimelineFilters&> p_apply) {
  _apply = std::move(p_apply);
  // This writes to the labels and buttons, so the template's references have to be set by now.
  BackToMainPage();
  ShowHideFiltersPopup(false);
}

void TimelineFiltersControllerUI::ShowHideFiltersPopup(bool p_show) {
  Object().SetActive(p_show);
  if (p_show) BackToMainPage();
}

// Gives one text for each row, with the row that filters nothing first. Without match infos the
// names come from an empty model, and the sets end at the first.
std::vector<std::string> TimelineFiltersControllerUI::Texts(Page p_page) const {
  if (p_page == Page::Point) {
    // Has to keep the order of s_types, as Choose takes the type from there by row.
    return {"All points", "Break points", "Set points", "Aces", "Winning points", "Direct faults", "Double faults"};
  }
  if (p_page == Page::Player) {
    const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
    const match::TennisMatchInfosModel none;
    const match::TennisMatchInfosModel& match = infos ? *infos : none;
    return {"Both", match.contestantA.player1.name, match.contestantB.player1.name};
  }
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  const int current = infos ? std::max(1, TimelineSetSelectorController::NumberOf(infos->GetCurrentSetNumber())) : 1;
  // With current at 2 and set 3 still chosen, last is 3: the list has four rows, and ShowChosen
  // still finds a text at row 3.
  const int last = std::max(current, static_cast<int>(_selectedFilters.Set));  // a correction may take a set away
  std::vector<std::string> sets{"All sets"};
  for (int set = 1; set <= last; ++set) sets.push_back("Set " + std::to_string(set));
  return sets;
}

// Player and set use their enum value as the row, so those values have to follow the order of
// Texts. The point type is searched for instead: Aces is 1 in its enum but stands in row 3.
int TimelineFiltersControllerUI::ChosenRow(Page p_page) const {
  if (p_page == Page::Player) return static_cast<int>(_selectedFilters.Player);
  if (p_page == Page::Set) return static_cast<int>(_selectedFilters.Set);
  return static_cast<int>(std::ranges::find(s_types, _selectedFilters.TypePoint) - std::begin(s_types));
}

void TimelineFiltersControllerUI::OpenSpecificFiltersPopup(Page p_page) {
  constexpr const char* titles[] = {"Player points", "Sets", "Points type"};
  _page = p_page;
  _PageTitle->SetText(titles[static_cast<int>(p_page)]);
  const auto texts = Texts(p_page);
  for (std::size_t row = 0; row < _Choices.size(); ++row) {
    // The pages share the seven buttons; the player page has three texts, so rows 3 to 6 are
    // switched off.
    _Choices[row].button->Object().SetActive(row < texts.size());
    if (row < texts.size()) Write(*_Choices[row].text, texts[row]);
  }
  _MainPage->SetActive(false);
  _ButtonsParent->SetActive(false);
  _SpecificFiltersPage->SetActive(true);
  _BackToMainPage->SetActive(true);
  ShowChosen();
}

void TimelineFiltersControllerUI::BackToMainPage() {
  _PageTitle->SetText("Filter by");
  _MainPage->SetActive(true);
  _ButtonsParent->SetActive(true);
  _SpecificFiltersPage->SetActive(false);
  _BackToMainPage->SetActive(false);
  ShowChosen();
}

void TimelineFiltersControllerUI::Choose(int p_row) {
  if (_page == Page::Player) _selectedFilters.Player = static_cast<PlayerSelected>(p_row);
  if (_page == Page::Set) _selectedFilters.Set = static_cast<FilterSetId>(p_row);
  if (_page == Page::Point) _selectedFilters.TypePoint = s_types[p_row];
  ShowChosen();
}

void TimelineFiltersControllerUI::ShowChosen() {
  for (int i = 0; i < Pages; ++i) {
    const int row = ChosenRow(static_cast<Page>(i));
    Label& text = *_SelectedTexts[static_cast<std::size_t>(i)];
    Write(text, Texts(static_cast<Page>(i)).at(static_cast<std::size_t>(row)));
    // Row 0 means no filter, so its summary is dimmed.
    text.SetAlpha(row == 0 ? 0.4f : 1);
  }
  for (int row = 0; row < Rows; ++row) {
    const bool isChosen = row == ChosenRow(_page);
    _Choices[static_cast<std::size_t>(row)].checkmark->SetActive(isChosen);
    _Choices[static_cast<std::size_t>(row)].button->SetSelectedManually(isChosen);
  }
}

void TimelineFiltersControllerUI::ClearAllFilters() {
  // Clears the choice in the popup only; the strip keeps its filters until OnApplyFilters.
  _selectedFilters = {};
  ShowChosen();
}

void TimelineFiltersControllerUI::OnApplyFilters() {
  ShowHideFiltersPopup(false);
  _apply(_selectedFilters);
}

}  // namespace orlax
