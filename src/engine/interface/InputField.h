#pragma once

#include <string>
#include <string_view>

#include "engine/interface/Control.h"
#include "engine/render/Screen.h"
#include "engine/text/TextFormat.h"

namespace orlax {

class Label;
class Picture;

/// A line of text that the user writes. A long one moves along, so that the mark stays in the field.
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
  /// Typed letters go here from now on, until a touch elsewhere.
  void Focus();
  void LoseFocus();

  void OnPointerClick(const PointerEvent& p_event) override;
  void OnDisable() override;

 private:
  void Set(std::string p_text, bool p_notify);
  void Show();
  void ShowMark(std::size_t p_caret);
  void Insert(const std::string& p_text);
  void OnInput(const WindowEvent& p_event, int p_finger);
  void OnKey(const WindowEvent& p_event);

  std::string _text;
  std::size_t _caret = 0;  // in bytes
  std::string _composed;   // that an input method still works on
  Ref<Label> _label;
  Ref<Label> _placeholder;
  Ref<Picture> _mark;    // where the next letter goes
  TextMargins _margins;  // of the label
  float _shift = 0;      // of a text that is longer than the field
};

}  // namespace orlax
