#pragma once

#include <string>
#include <vector>

#include "engine/interface/Button.h"

namespace orlax {

class Label;

/// Chooses one of several texts from a list that opens on a click.
class Dropdown : public Control, public IPointerClickHandler {
 public:
  const std::vector<std::string>& Options() const { return _options; }
  void SetOptions(std::vector<std::string> p_options);

  int Value() const { return _value; }
  void SetValue(int p_value) { Set(p_value, true); }
  void SetValueWithoutNotify(int p_value) { Set(p_value, false); }
  Event<int> Changed;

  /// Shows the chosen text.
  void SetCaption(const Ref<Label>& p_caption);
  bool IsOpen() const { return static_cast<bool>(_list); }
  void Open();
  void Close();

  void OnPointerClick(const PointerEvent& p_event) override;
  void OnDisable() override;

 private:
  void Set(int p_value, bool p_notify);

  std::vector<std::string> _options;
  int _value = 0;
  Ref<Label> _caption;
  Ref<SceneObject> _list;
};

}  // namespace orlax
