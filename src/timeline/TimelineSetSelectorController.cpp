/*
 * Turns the row of set buttons into a choice of set. Match news decides how many buttons are
 * shown; a click is logged and raised as SetSelected, without marking the button itself. The mark
 * changes through SetSelectedSet.
 */
#include "timeline/TimelineSetSelectorController.h"

#include "app_shell/analytics/Analytics.h"
#include "match_data/receivers/MatchInfosController.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {

int TimelineSetSelectorController::NumberOf(const std::string& p_setId) {
  // Exactly one character passes, and '1' + 5 is the bound left out: "3" gives 3, while "6", "12"
  // and an empty text give 0.
  return p_setId.size() == 1 && p_setId[0] >= '1' && p_setId[0] < '1' + Sets ? p_setId[0] - '0' : 0;
}

void TimelineSetSelectorController::Init() {
  for (int i = 0; i < Sets; ++i) {
    _Buttons[static_cast<std::size_t>(i)]->Clicked.Add(*this, [this, i] { OnButtonClicked(i + 1); });
  }
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const auto&) { OnMatchInfosChanged(); });
  OnMatchInfosChanged();
}

void TimelineSetSelectorController::OnMatchInfosChanged() {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // The first button stays even before the match is known or when its set number can't be read.
  // With "3", the buttons at 0, 1 and 2 are shown.
  const int current = infos ? std::max(1, NumberOf(infos->GetCurrentSetNumber())) : 1;
  for (int i = 0; i < Sets; ++i) _Buttons[static_cast<std::size_t>(i)]->Object().SetActive(i < current);
}

void TimelineSetSelectorController::OnButtonClicked(int p_number) {
  Analytics::LogEvent("Quillmar_Set_Selection");
  SetSelected.Raise(std::to_string(p_number));
}

void TimelineSetSelectorController::SetSelectedSet(const std::string& p_setId) {
  const int number = NumberOf(p_setId);
  if (number == 0) return;
  for (int i = 0; i < Sets; ++i) _Buttons[static_cast<std::size_t>(i)]->SetSelectedManually(i + 1 == number);
}

}  // namespace orlax
