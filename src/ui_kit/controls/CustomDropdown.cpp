/*
 * Keeps a list of texts with one chosen index, and unfolds rows for them on demand. A change of
 * options or choice clamps the index and rewrites the caption; the rows are only brought up to
 * date in Show, before the list unfolds. Hide fades the list out but leaves the panel active, so
 * _isOpen, not the panel, tells whether a click counts.
 */
#include "ui_kit/controls/CustomDropdown.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Layout.h"
#include "engine/scene/Scenes.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void CustomDropdown::OnWake() {
  _Panel->SetActive(false);
  _Content->GetComponent<CanvasGroup>()->SetAlpha(0);
  _Trigger->Clicked.Add(*this, &CustomDropdown::Toggle);
  if (_ClickOutsideToCloseBtn) {
    _ClickOutsideToCloseBtn->Object().SetActive(false);
    _ClickOutsideToCloseBtn->Clicked.Add(*this, &CustomDropdown::Hide);
  }
  RefreshShownValue();
}

void CustomDropdown::OnDisable() {
  Hide();
}

// --- Options and choice

void CustomDropdown::AddOptions(const std::vector<std::string>& p_options) {
  _Options.insert(_Options.end(), p_options.begin(), p_options.end());
  RefreshShownValue();
}

void CustomDropdown::ClearOptions() {
  Hide();
  _Options.clear();
  _value = 0;
  RefreshShownValue();
}

int CustomDropdown::ClampedValue(int p_value) const {
  // The size becomes an int before 1 is taken off, and the inner max lifts the -1 of an empty list
  // to 0, since clamp needs an upper bound that isn't below the lower one.
  return std::clamp(p_value, 0, std::max(0, static_cast<int>(_Options.size()) - 1));
}

void CustomDropdown::SetValueInternal(int p_value, bool p_notify) {
  // With three options, 7 is stored as 2, and listeners hear of it only if 2 wasn't chosen before.
  const int before = std::exchange(_value, ClampedValue(p_value));
  RefreshShownValue();
  if (_value != before && p_notify) onValueChanged.Raise(_value);
}

void CustomDropdown::RefreshShownValue() {
  _value = ClampedValue(_value);
  if (_Caption) Write(*_Caption, _Options.empty() ? "" : _Options[static_cast<std::size_t>(_value)]);
}

// --- The list

void CustomDropdown::BuildItems() {
  // Rows are never removed or reordered, so the index that each click handler captures stays
  // right; surplus ones are switched off below.
  while (_items.size() < _Options.size()) {
    const int index = static_cast<int>(_items.size());
    CustomDropdownItem& item = _ItemTemplate.Make(&_Content->Object());
    item.Object().SetName("Option " + std::to_string(index));
    item.Button->Clicked.Add(*this, [this, index] { OnItemClicked(index); });
    _items.emplace_back(item);
  }
  for (std::size_t i = 0; i < _items.size(); ++i) {
    CustomDropdownItem& item = *_items[i];
    item.Object().SetActive(i < _Options.size());
    if (i >= _Options.size()) continue;
    const bool isSelected = static_cast<int>(i) == _value;
    Write(*item.Label, _Options[i]);
    if (item.Checkmark) item.Checkmark->SetActive(isSelected);
    if (item.SelectedBackground) item.SelectedBackground->SetActive(isSelected);
    if (isSelected && _DisableSelectedOption) {
      item.Button->DisableButton();
    } else {
      item.Button->EnableButton();
    }
  }
  // Needs at least one row, which Show ensures by returning when there are no options.
  const float itemHeight = LayoutSizeOf(*_items.front()->GetComponent<Rectangle>(), Axis::Vertical).preferred;
  const float height = itemHeight * static_cast<float>(_Options.size());
  if (height == _preferredHeight) return;
  _preferredHeight = height;
  // A new height starts the list at half, as Hide leaves it: three rows of 40 unfold from 60 to
  // 120.
  _Content->SetSize(Axis::Vertical, height / 2);
}

void CustomDropdown::OnItemClicked(int p_index) {
  if (!_isOpen || (_DisableSelectedOption && p_index == Value())) return;
  // Closed before the event is raised, so a listener finds IsOpen false.
  Hide();
  SetValueInternal(p_index, true);
}

void CustomDropdown::Toggle() {
  if (_isOpen) {
    Hide();
  } else {
    Show();
  }
}

void CustomDropdown::Show() {
  if (_isOpen || _Options.empty()) return;
  _isOpen = true;
  _Panel->SetActive(true);
  BuildItems();
  if (_ClickOutsideToCloseBtn) _ClickOutsideToCloseBtn->Object().SetActive(true);
  Unfold(_preferredHeight, 1, 0.5f);
}

void CustomDropdown::Hide() {
  if (!_isOpen) return;
  _isOpen = false;
  if (_ClickOutsideToCloseBtn) _ClickOutsideToCloseBtn->Object().SetActive(false);
  Unfold(_preferredHeight / 2, 0, 0.2f);
}

void CustomDropdown::Unfold(float p_height, float p_alpha, float p_fadeSeconds) {
  // Stops a movement still under way, which would pull at the same height and alpha.
  _sequencePanel.Kill();
  CanvasGroup& group = *_Content->GetComponent<CanvasGroup>();
  _sequencePanel = Sequence()
                       .Append(Tween::To(*_Content, Animated::Height, p_height, 0.5f).With(Ease::OutBack))
                       .Join(Tween::To(group, Animated::Alpha, p_alpha, p_fadeSeconds));
}

void CustomDropdown::HideAll() {
  for (const auto& dropdown : Scenes::Current().FindAll<CustomDropdown>()) dropdown->Hide();
}

}  // namespace orlax
