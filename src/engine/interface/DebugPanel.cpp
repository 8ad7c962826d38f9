/*
 * Builds a panel from calls repeated in every frame, while the scene objects behind them are kept
 * and used again. Begin resets the counters, each call takes the next element of its kind through
 * Next, and End hides those that no call took. Clicks and edits wait as flags in their element
 * until a later call takes it. Begin has to come first, since it makes the layers and lists that
 * Next needs.
 */
#include "engine/interface/DebugPanel.h"

#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Slider.h"

namespace orlax {

namespace {

constexpr int InFront = 32000;
// The number of values in Kind. It sizes the lists that are indexed by kind, so a new kind needs a
// higher number here.
constexpr int Kinds = 6;
constexpr float Gap = 4;
constexpr Color ControlColor = Color::Hex(0x2a3550);

Label& AddLabel(SceneObject& p_object) {
  auto& label = CreateElement<Label>("Text", &p_object);
  label.GetRectangle().Fill(6, 0, 6, 0);
  label.SetFontSize(13);
  label.SetAlignment({TextRow::Middle, TextColumn::Left});
  label.SetWrap(false);
  return label;
}

}  // namespace

void DebugPanel::Begin(Vector2 p_place) {
  if (!_back) {
    SceneObject& root = SceneObject::Create("Debug panel", &Object());
    root.AddComponent<Canvas>().SetSortingOrder(InFront);
    for (Ref<SceneObject>* layer : {&_back, &_front}) {
      Rectangle& rectangle = CreateRectangle("Layer", &root);
      rectangle.Fill();
      *layer = rectangle.Object();
    }
    _elements.resize(Kinds);
  }
  // OnDisable switches the whole canvas off; describing the panel again brings it back.
  _back->Parent()->SetActive(true);
  _used.assign(Kinds, 0);
  _start = _next = p_place;
  _isRow = false;
}

void DebugPanel::End() {
  for (std::size_t kind = 0; kind < _elements.size(); ++kind) {
    // With three buttons made and two used in this frame, only index 2 is hidden. It stays in the
    // list for a later frame.
    for (std::size_t i = _used[kind]; i < _elements[kind].size(); ++i) {
      _elements[kind][i]->rectangle->Object().SetActive(false);
    }
  }
}

void DebugPanel::OnDisable() {
  if (_back) _back->Parent()->SetActive(false);
}

DebugPanel::Element& DebugPanel::Next(Kind p_kind) {
  const auto kind = static_cast<std::size_t>(p_kind);
  auto& elements = _elements[kind];
  // Elements are matched by their order within a kind. Leaving out the first of two sliders gives
  // its element, with a waiting edit, to the second.
  const std::size_t index = _used[kind]++;
  if (index == elements.size()) {
    elements.push_back(std::make_unique<Element>());
    Make(p_kind, *elements.back());
  }
  Element& element = *elements[index];
  element.rectangle->Object().SetActive(true);
  return element;
}

void DebugPanel::Make(Kind p_kind, Element& p_element) {
  const bool isBack = p_kind == Kind::Fill || p_kind == Kind::Box;
  auto& picture = CreateElement<Picture>("Element", isBack ? _back.Get() : _front.Get());
  SceneObject& object = picture.Object();
  p_element.rectangle = picture.GetRectangle();
  picture.SetColor(ControlColor);
  // The handlers below keep this address. It stays good when the list grows, because the list
  // holds pointers and not the elements themselves.
  Element* element = &p_element;
  switch (p_kind) {
    case Kind::Fill:
      break;
    case Kind::Box:
      picture.SetColor(Color::Black().WithAlpha(0.4f));
      picture.SetBorder(1, Color::White().WithAlpha(0.5f));
      break;
    case Kind::Text:
      picture.SetEnabled(false);
      AddLabel(object);
      break;
    case Kind::Button:
      AddLabel(object).SetAlignment(TextAlignment::Centre());
      object.AddComponent<orlax::Button>().Clicked.Add(*this, [element] { element->clicked = true; });
      break;
    case Kind::Slider: {
      auto& slider = object.AddComponent<orlax::Slider>();
      auto& fill = CreateElement<Picture>("Fill", &object);
      fill.SetColor(Color::Hex(0x3d7bff));
      fill.GetRectangle().Fill();
      slider.SetFill(fill.GetRectangle());
      slider.Changed.Add(*this, [element](float) { element->edited = true; });
      break;
    }
    case Kind::TextField: {
      auto& field = object.AddComponent<InputField>();
      field.SetLabel(AddLabel(object));
      field.Changed.Add(*this, [element](const std::string&) { element->edited = true; });
      break;
    }
  }
}

void DebugPanel::Place(const Element& p_element, const Rect& p_area) {
  Rectangle& rectangle = *p_element.rectangle;
  rectangle.SetAnchors({0, 1});
  rectangle.SetPivot({0, 1});
  rectangle.SetSize(p_area.Size());
  // Areas count y downwards from the top, anchored positions upwards, so a y of 40 becomes -40.
  rectangle.SetAnchoredPosition({p_area.x, -p_area.y});
}

void DebugPanel::Place(const Element& p_element, float p_width) {
  // In a row, a width of 150 at x = 20 puts the next element at 174. In a column x stays and y
  // grows by 23, which leaves 2 pixels between lines.
  Place(p_element, {_next.x, _next.y, p_width, LineHeight - 2});
  if (_isRow) {
    _next.x += p_width + Gap;
  } else {
    _next.y += LineHeight;
  }
}

void DebugPanel::EndRow() {
  _isRow = false;
  _next = {_start.x, _next.y + LineHeight};
}

void DebugPanel::Fill(const Rect& p_area, const Color& p_color) {
  const Element& element = Next(Kind::Fill);
  element.rectangle->GetComponent<Picture>()->SetColor(p_color);
  Place(element, p_area);
}

void DebugPanel::Box(const Rect& p_area) {
  Place(Next(Kind::Box), p_area);
}

void DebugPanel::Text(const std::string& p_text, float p_width) {
  const Element& element = Next(Kind::Text);
  element.rectangle->Object().GetComponentInTree<Label>()->SetText(p_text);
  Place(element, p_width);
}

bool DebugPanel::Button(const std::string& p_text, float p_width) {
  Element& element = Next(Kind::Button);
  element.rectangle->Object().GetComponentInTree<Label>()->SetText(p_text);
  Place(element, p_width);
  return std::exchange(element.clicked, false);
}

float DebugPanel::Slider(float p_value, float p_minimum, float p_maximum, float p_width) {
  Element& element = Next(Kind::Slider);
  Place(element, p_width);
  auto& slider = *element.rectangle->GetComponent<orlax::Slider>();
  // The user's edit goes out first, as writing `p_value` now would overwrite it with the older
  // value. The caller has to pass the result in again next time, or the slider goes back.
  if (std::exchange(element.edited, false)) return slider.Value();
  slider.SetRange(p_minimum, p_maximum);
  slider.SetValueWithoutNotify(p_value);
  // Drops a flag that SetRange may have raised, since a value moved by a new range is no edit by
  // the user.
  element.edited = false;
  return p_value;
}

std::string DebugPanel::TextField(const std::string& p_text, float p_width) {
  Element& element = Next(Kind::TextField);
  Place(element, p_width);
  auto& field = *element.rectangle->GetComponent<InputField>();
  // Works as in Slider: an edited text wins for one call, after that the caller's text is written
  // into the field.
  if (std::exchange(element.edited, false)) return field.Text();
  field.SetTextWithoutNotify(p_text);
  return p_text;
}

}  // namespace orlax
