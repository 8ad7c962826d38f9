/*
 * Edits one line of UTF-8 text and shows it through a label. Focus subscribes the field to the
 * input's events and LoseFocus ends that; in between, OnInput turns events into edits. Edits pass
 * through Set, which keeps the caret valid, redraws and then raises Changed. Show builds the
 * label's text from the written and the composed parts, and ShowMark places the mark and scrolls a
 * long text by shifting the label's margins.
 */
#include "engine/interface/InputField.h"

#include "engine/core/ProcessWide.h"
#include "engine/interface/Label.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/text/TextLayout.h"

namespace orlax {

namespace {

// One for the whole process, so at most one field has the focus.
ProcessWide<Ref<InputField>> s_focused;

// In UTF-8 the bytes after a letter's first have the top bits 10. Before and After step over them,
// so the caret stays on letter boundaries: in a two-byte letter, Before goes from 2 past 1 to 0.
// The end of the text counts as a boundary.
bool IsWithinLetter(const std::string& p_text, std::size_t p_at) {
  return p_at < p_text.size() && (static_cast<unsigned char>(p_text[p_at]) & 0xC0) == 0x80;
}
std::size_t Before(const std::string& p_text, std::size_t p_at) {
  if (p_at > 0) --p_at;
  while (p_at > 0 && IsWithinLetter(p_text, p_at)) --p_at;
  return p_at;
}
std::size_t After(const std::string& p_text, std::size_t p_at) {
  if (p_at < p_text.size()) ++p_at;
  while (IsWithinLetter(p_text, p_at)) ++p_at;
  return p_at;
}

/// Spaces at the end of a line take no room, and here they have to move the mark.
std::string Visible(std::string_view p_text) {
  std::string shown;
  for (const char c : p_text) shown += c == ' ' ? std::string("\u00A0") : std::string(1, c);
  return shown;
}

}  // namespace

void InputField::SetLabel(const Ref<Label>& p_label) {
  _label = p_label;
  if (_label) {
    _label->SetWrap(false);
    // Kept as the base, because ShowMark writes shifted margins into the label.
    _margins = _label->Format().margins;
    Object().GetOrAddComponent<Mask>();
    _text = _label->Text();
    _caret = _text.size();
  }
  Show();
}

void InputField::SetPlaceholder(const Ref<Label>& p_label) {
  _placeholder = p_label;
  Show();
}

void InputField::Set(std::string p_text, bool p_notify) {
  const bool isNew = _text != p_text;
  _text = std::move(p_text);
  // The new text may be shorter, or have a letter across the old caret. With the caret at 1 and a
  // new text of one two-byte letter, it moves back to 0.
  _caret = std::min(_caret, _text.size());
  while (_caret > 0 && IsWithinLetter(_text, _caret)) --_caret;
  Show();
  if (isNew && p_notify) Changed.Raise(_text);
}

void InputField::Show() {
  if (_placeholder) _placeholder->SetEnabled(_text.empty() && _composed.empty());
  if (!_label) return;
  // The mark's place is counted in the shown text, not in _text: a space is one byte, its
  // replacement two. For "a b" with the caret at 2, before.size() is 3.
  const std::string before = Visible(_text.substr(0, _caret) + _composed);
  _label->SetText(before + Visible(_text.substr(_caret)));
  TextFormat format = _label->Format();
  // Back to the unshifted margins before ShowMark measures, or the last shift would count twice.
  // Without the focus this also brings a scrolled text back to its start.
  format.margins = _margins;
  format.overflow = HasFocus() ? TextOverflow::Overflow : TextOverflow::Ellipsis;
  _label->SetFormat(format);
  if (HasFocus()) {
    ShowMark(before.size());
  } else if (_mark) {
    _mark->Object().SetActive(false);
  }
}

void InputField::ShowMark(std::size_t p_caret) {
  if (!_mark) {
    _mark = CreateElement<Picture>("Mark", &_label->Object());
    _mark->GetRectangle().SetPivot({0.5f, 0.5f});
    _mark->SetColor(_label->GetColor());
  }
  const Rect bounds = _label->TextBounds();
  const float place = bounds.x + CaretPosition(_label->Shaped(), _label->Lines(), _label->Format(), p_caret);
  const Rect room = _label->Room();
  if (bounds.width <= room.width) {
    _shift = 0;
  } else {
    // As little as needed: no gap at either end, and the mark within the field.
    _shift = std::clamp(_shift, room.Max().x - bounds.Max().x, room.x - bounds.x);
    // With a room from 0 to 100, a text from 0 to 150 and the caret at its end, a shift of 0
    // passes the first clamp (-50 to 0), and the second (-150 to -50) makes it -50. Moving the
    // caret back to 120 then leaves it at -50. The first clamp's limits are in order only because
    // the text is wider than the room here.
    _shift = std::clamp(_shift, room.x - place, room.Max().x - place);
  }
  TextMargins margins = _margins;
  // What one side gains the other loses, so the room keeps its width.
  margins.left += _shift;
  margins.right -= _shift;
  _label->SetMargins(margins);

  const float size = _label->FontSize();
  _mark->Object().SetActive(true);
  _mark->GetRectangle().SetAnchors(_label->GetRectangle().Pivot());
  _mark->GetRectangle().SetSize({std::max(1.5f, size * 0.06f), size * 1.15f});
  _mark->GetRectangle().SetAnchoredPosition({place + _shift, bounds.Centre().y});
}

bool InputField::HasFocus() const {
  return s_focused->Get() == this;
}

void InputField::Focus() {
  if (HasFocus() || !CanBeUsed()) return;
  // The other field has to finish first: its LoseFocus stops the screen's text input, which would
  // otherwise end the one started below.
  if (*s_focused) (*s_focused)->LoseFocus();
  *s_focused = this;
  _caret = _text.size();
  Input::Current().Handled.Add(*this, &InputField::OnInput);
  const auto corners = Object().GetOrAddComponent<Rectangle>().WorldCorners();
  Screen::Current().StartTextInput(
      {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y});
  Show();
}

void InputField::LoseFocus() {
  if (!HasFocus()) return;
  *s_focused = {};
  Input::Current().Handled.Remove(*this, &InputField::OnInput);
  Screen::Current().StopTextInput();
  _composed.clear();
  Show();
  // Raised last, when the focus is already gone, so a listener that calls LoseFocus again does
  // nothing. Text still being composed is dropped, not submitted.
  Submitted.Raise(_text);
}

void InputField::Insert(const std::string& p_text) {
  std::string text = _text;
  text.insert(_caret, p_text);
  // Moved before Set, which draws the mark at the caret.
  _caret += p_text.size();
  Set(std::move(text), true);
}

void InputField::OnInput(const WindowEvent& p_event, int) {
  using Kind = WindowEvent::Kind;
  if (p_event.kind == Kind::Text) {
    _composed.clear();
    Insert(p_event.text);
  } else if (p_event.kind == Kind::Composition) {
    // Only shown at the caret; it enters _text, and raises Changed, when a Text event brings the
    // final letters.
    _composed = p_event.text;
    Show();
  } else if (p_event.kind == Kind::KeyDown) {
    OnKey(p_event);
  } else if (p_event.kind == Kind::MouseDown || p_event.kind == Kind::FingerDown) {
    const auto hits = Pointers::HitsAt(p_event.position);
    // A touch on the field or anything below it keeps the focus; one that hits nothing ends it.
    const bool isOwn =
        !hits.empty() && (hits.front().object == Ref(Object()) || hits.front().object->IsBelow(Object()));
    if (!isOwn) LoseFocus();
  }
}

void InputField::OnKey(const WindowEvent& p_event) {
  if (!_composed.empty()) return;  // the input method's own keys
  if (p_event.control && p_event.key == static_cast<Key>('V')) {
    std::string text = Screen::Current().Clipboard();
    // The cast keeps the bytes of letters beyond ASCII, which are negative where char is signed
    // and would count as control characters.
    std::erase_if(text, [](char p_letter) { return static_cast<unsigned char>(p_letter) < ' '; });  // it is one line
    Insert(text);
    return;
  }
  const auto erase = [this](std::size_t p_from, std::size_t p_to) {
    std::string text = _text;
    text.erase(p_from, p_to - p_from);
    _caret = p_from;
    Set(std::move(text), true);
  };
  switch (p_event.key) {
    case Key::Backspace:
      // At the start of the text the range is empty, so the text stays the same and Changed isn't
      // raised.
      erase(Before(_text, _caret), _caret);
      break;
    case Key::Delete:
      erase(_caret, After(_text, _caret));
      break;
    case Key::Left:
      _caret = Before(_text, _caret);
      break;
    case Key::Right:
      _caret = After(_text, _caret);
      break;
    case Key::Home:
      _caret = 0;
      break;
    case Key::End:
      _caret = _text.size();
      break;
    case Key::Enter:
    case Key::Escape:
      LoseFocus();
      return;
    default:
      return;
  }
  Show();
}

void InputField::OnPointerClick(const PointerEvent& p_event) {
  if (p_event.button == MouseButton::Left) Focus();
}

void InputField::OnDisable() {
  // Ends the subscription to the input too, so a disabled field gets no more keys.
  LoseFocus();
  Control::OnDisable();
}

}  // namespace orlax
