/*
 * Ties a fixed set of buttons to the words on offer. A click raises Chosen with the indices of
 * group and word and changes nothing here: the owner answers by calling Show with the new choice.
 */
#include "multisport/host/FilterRow.h"

#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void FilterRow::OnWake() {
  for (std::size_t group = 0; group < Groups.size(); ++group) {
    for (std::size_t i = 0; i < Groups[group].Choices.size(); ++i) {
      Groups[group].Choices[i].Button->Clicked.Add(
          *this, [this, group, i] { Chosen.Raise(static_cast<int>(group), static_cast<int>(i)); });
    }
  }
  Show({}, {});
}

void FilterRow::Show(const std::vector<Offer>& p_offers, const std::string& p_person) {
  Write(*Person, p_person);
  Person->Object().Parent()->SetActive(!p_person.empty());
  for (std::size_t group = 0; group < Groups.size(); ++group) {
    // A group without an offer gets an empty one and is hidden. With two names, `chosen` 1 and
    // three buttons, the third is hidden and the second selected.
    const Offer offer = group < p_offers.size() ? p_offers[group] : Offer();
    Groups[group].Root->SetActive(!offer.names.empty());
    for (std::size_t i = 0; i < Groups[group].Choices.size(); ++i) {
      const auto& [button, text] = Groups[group].Choices[i];
      button->Object().SetActive(i < offer.names.size());
      if (i < offer.names.size()) Write(*text, offer.names[i]);
      button->SetSelectedManually(static_cast<int>(i) == offer.chosen);
    }
  }
}

}  // namespace orlax
