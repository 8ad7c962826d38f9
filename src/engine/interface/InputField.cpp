#include "engine/interface/InputField.h"

#include "engine/core/ProcessWide.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/text/TextLayout.h"

namespace orlax {

namespace {

ProcessWide<Ref<InputField>> s_focused;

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

}  // namespace

void InputField::SetLabel(const Ref<Label>& p_label) {
  _label = p_label;
  if (_label) {
    _label->SetWrap(false);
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
  _caret = std::min(_caret, _text.size());
  while (_caret > 0 && IsWithinLetter(_text, _caret)) --_caret;
  Show();
  if (isNew && p_notify) Changed.Raise(_text);
}

void InputField::Show() {
  if (_placeholder) _placeholder->SetEnabled(_text.empty());
  if (!_label) return;
  // Spaces at the end move the mark, too.
  std::string shown;
  for (const char c : _text) shown += c == ' ' ? std::string("\u00A0") : std::string(1, c);
  _label->SetText(shown);
  if (!HasFocus()) {
    if (_mark) _mark->Object().SetActive(false);
    return;
  }
  if (!_mark) {
    _mark = CreateElement<Picture>("Mark", &_label->Object());
    _mark->GetRectangle().SetPivot({0.5f, 0.5f});
    _mark->SetColor(_label->GetColor());
  }
  const auto spaces = std::count(_text.begin(), _text.begin() + static_cast<std::ptrdiff_t>(_caret), ' ');
  const float along =
      CaretPosition(_label->Shaped(), _label->Lines(), _label->Format(), _caret + static_cast<std::size_t>(spaces));
  const Rect bounds = _label->TextBounds();
  const float size = _label->FontSize();
  _mark->Object().SetActive(true);
  _mark->GetRectangle().SetAnchors(_label->GetRectangle().Pivot());
  _mark->GetRectangle().SetSize({std::max(1.5f, size * 0.06f), size * 1.15f});
  _mark->GetRectangle().SetAnchoredPosition({bounds.x + along, bounds.Centre().y});
}

bool InputField::HasFocus() const {
  return s_focused->Get() == this;
}

void InputField::Focus() {
  if (HasFocus() || !CanBeUsed()) return;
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
  Show();
  Submitted.Raise(_text);
}

void InputField::OnInput(const WindowEvent& p_event, int) {
  using Kind = WindowEvent::Kind;
  if (p_event.kind == Kind::Text) {
    std::string text = _text;
    text.insert(_caret, p_event.text);
    _caret += p_event.text.size();
    Set(std::move(text), true);
  } else if (p_event.kind == Kind::KeyDown) {
    OnKey(p_event.key);
  } else if (p_event.kind == Kind::MouseDown || p_event.kind == Kind::FingerDown) {
    const auto hits = Pointers::HitsAt(p_event.position);
    const bool isOwn =
        !hits.empty() && (hits.front().object == Ref(Object()) || hits.front().object->IsBelow(Object()));
    if (!isOwn) LoseFocus();
  }
}

void InputField::OnKey(Key p_key) {
  const auto erase = [this](std::size_t p_from, std::size_t p_to) {
    std::string text = _text;
    text.erase(p_from, p_to - p_from);
    _caret = p_from;
    Set(std::move(text), true);
  };
  switch (p_key) {
    case Key::Backspace:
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
  LoseFocus();
  Control::OnDisable();
}

}  // namespace orlax
