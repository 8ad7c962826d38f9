#pragma once

#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {

class Label;

/// One row of a drop-down list.
struct CustomDropdownItem final : Component {
  Ref<CustomHoverButton> Button;
  Ref<orlax::Label> Label;
  // Shown for the present choice only; either may be missing
  Ref<SceneObject> Checkmark;
  Ref<SceneObject> SelectedBackground;
};

/// Chooses one of several texts from a list that unfolds below a button.
///
///   dropdown.AddOptions({"All sets", "Set 1", "Set 2"});
///   dropdown.onValueChanged.Add(*this, &Statistics::ShowSet);
///
/// Whoever fills it anew restores the choice with `SetValueWithoutNotify`.
class CustomDropdown final : public Component {
 public:
  // --- Its parts, set by whoever builds it

  Ref<CustomHoverButton> _Trigger;
  Ref<Label> _Caption;      // shows the present choice
  Ref<SceneObject> _Panel;  // with a canvas of its own, so that it lies over what comes after it
  Ref<Rectangle> _Content;  // a column in the panel, hung on its upper edge; needs a canvas group
  Template<CustomDropdownItem> _ItemTemplate;
  Ref<Button> _ClickOutsideToCloseBtn;  // covers the screen behind the panel; may be missing
  /// Whether the present choice can be chosen again.
  bool _DisableSelectedOption = true;

  // --- Its use

  const std::vector<std::string>& Options() const { return _Options; }
  void AddOptions(const std::vector<std::string>& p_options);
  void ClearOptions();

  int Value() const { return ClampedValue(_value); }
  void SetValue(int p_value) { SetValueInternal(p_value, true); }
  void SetValueWithoutNotify(int p_value) { SetValueInternal(p_value, false); }
  Event<int> onValueChanged;

  bool IsOpen() const { return _isOpen; }
  void Toggle();
  void Show();
  void Hide();
  static void HideAll();

  void OnWake() override;
  void OnDisable() override;

 private:
  int ClampedValue(int p_value) const;
  void SetValueInternal(int p_value, bool p_notify);
  void RefreshShownValue();
  void BuildItems();
  void OnItemClicked(int p_index);
  void Unfold(float p_height, float p_alpha, float p_fadeSeconds);

  std::vector<std::string> _Options;
  int _value = 0;
  std::vector<Ref<CustomDropdownItem>> _items;  // those that aren't needed are inactive
  float _preferredHeight = -1;                  // of the whole list
  bool _isOpen = false;
  Tween _sequencePanel;
};

}  // namespace orlax
