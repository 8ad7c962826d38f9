#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/interface/Label.h"
#include "timeline/older/TimelineFilters.h"

namespace orlax {

class CustomHoverButton;

/// The popup that chooses what the strip shows: a page with the three filters, and one with the choices of each. What
/// is chosen counts once it is applied.
class TimelineFiltersControllerUI final : public Component {
 public:
  enum class Page { Player, Set, Point };
  static constexpr int Pages = 3, Rows = 7;

  struct Choice {
    Ref<CustomHoverButton> button;
    Ref<Label> text;
    Ref<SceneObject> checkmark;
  };

  // Set by the template
  Ref<Label> _PageTitle;
  Ref<SceneObject> _MainPage, _SpecificFiltersPage, _ButtonsParent, _BackToMainPage;
  std::array<Ref<Label>, Pages> _SelectedTexts;
  std::array<Choice, Rows> _Choices;

  void Init(Callback<const TimelineFilters&> p_apply);
  void ShowHideFiltersPopup(bool p_show);
  void OpenSpecificFiltersPopup(Page p_page);
  void BackToMainPage();
  void Choose(int p_row);
  void ClearAllFilters();
  void OnApplyFilters();

 private:
  std::vector<std::string> Texts(Page p_page) const;
  int ChosenRow(Page p_page) const;
  void ShowChosen();

  Callback<const TimelineFilters&> _apply;
  TimelineFilters _selectedFilters;
  Page _page = Page::Player;
};

}  // namespace orlax
