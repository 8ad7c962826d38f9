#pragma once

#include <string>
#include <string_view>

#include "engine/interface/Control.h"
#include "engine/render/Screen.h"

namespace orlax {

class Label;

/// A line of text that the user writes.
class InputField : public Control, public IPointerClickHandler {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string p_text) { Set(std::move(p_text), true); }
  void SetTextWithoutNotify(std::string p_text) { Set(std::move(p_text), false); }
  /// With each letter.
  Event<const std::string&> Changed;
  /// With the return key, and when the field loses the focus.
  Event<const std::string&> Submitted;

  void SetLabel(const Ref<Label>& p_label);
  /// Shown while the field is empty.
  void SetPlaceholder(const Ref<Label>& p_label);

  bool HasFocus() const;
  void Focus();
  void LoseFocus();

  /// What the keyboard gives to the field that has the focus.
  static void Type(std::string_view p_text);
  static void Press(Key p_key);

  void OnPointerClick(const PointerEvent& p_event) override;
  void OnDisable() override;

 private:
  void Set(std::string p_text, bool p_notify);
  void Show();

  std::string _text;
  std::size_t _caret = 0;  // in bytes
  Ref<Label> _label;
  Ref<Label> _placeholder;
};

}  // namespace orlax
