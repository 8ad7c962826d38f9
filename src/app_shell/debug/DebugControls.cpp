/*
 * Builds the small controls that debug pages are made of. The slider is the one with moving parts:
 * its `Slider` component holds the value and both ends, and three text fields only mirror it.
 * Dragging and typing both go through the slider, and the fields are then written again from what
 * it holds. A choice keeps no index of its own; the chosen place lives in the buttons' selected
 * marks and goes to the caller on each click.
 */
#include "app_shell/debug/DebugControls.h"

#include <charconv>
#include <cmath>
#include <iterator>
#include <utility>

#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Slider.h"

namespace orlax {

using namespace Kit;

namespace {

/// With two decimals at most.
std::string FigureOf(float p_value) {
  // Rounds to hundredths, then lets `to_chars` write the shortest text that reads back as the same
  // float, so no zeros trail: 1.236 becomes 124 hundredths and "1.24", while 2.5 stays "2.5".
  char text[64];
  const double rounded = std::nearbyint(static_cast<double>(p_value) * 100) / 100;
  return std::string(text, std::to_chars(text, std::end(text), static_cast<float>(rounded)).ptr);
}

Label& Caption(Element p_row, const std::string& p_text, Paint p_paint) {
  Label& label = Text(p_row, Type::Plain, p_paint);
  label.SetText(p_text);
  return label;
}

}  // namespace

void AddDebugSlider(Element p_page, const std::string& p_name, float p_minimum, float p_maximum, float p_value,
                    Callback<float> p_changed) {
  constexpr float height = 36;
  SceneObject& column = Column(p_page, {.gap = 4});
  // `AddDebugField` gives each field its own height of 40; the size set here replaces it, so that
  // the fields fit this row of 36.
  const auto addField = [](SceneObject& p_row, float p_width) -> InputField& {
    InputField& field = AddDebugField(p_row);
    SetSize(field, p_width, height);
    return field;
  };
  SceneObject& head = Row(column, {.gap = 8});
  Share(Caption(head, p_name, Paint::Soft));
  InputField& figure = addField(head, 84);
  SceneObject& row = Row(column, {.gap = 10, .height = height});
  InputField& least = addField(row, 64);
  Picture& room = CreateElement<Picture>("Slider", &row);  // all of it takes touches: the track is too thin
  room.SetColor(Color::Clear());
  SetSize(room, 0, height);
  Share(room);
  Picture& track = CreateElement<Picture>("Track", &room.Object());
  track.SetColor(Paint::Raised);
  track.SetCornerRadius(3);
  // Anchored to both sides at half height, the track is as wide as the room and 6 high, and
  // follows when the room changes its width.
  track.GetRectangle().SetAnchors({0, 0.5f}, {1, 0.5f});
  track.GetRectangle().SetSizeDelta({0, 6});
  Picture& fill = CreateElement<Picture>("Fill", &track.Object());
  fill.SetColor(Paint::Accent);
  fill.SetCornerRadius(3);
  fill.GetRectangle().Fill();
  InputField& most = addField(row, 64);

  auto& slider = room.Object().AddComponent<Slider>();
  slider.SetFill(fill.GetRectangle());
  slider.SetRange(p_minimum, p_maximum);
  // Set without notifying, so building the page doesn't report the starting value as a change.
  slider.SetValueWithoutNotify(p_value);
  // The fields are written without notifying as well. The captures refer to the components, not to
  // locals of this function, so they still hold when the callbacks run later.
  const auto show = [&figure, &least, &most, &slider] {
    figure.SetTextWithoutNotify(FigureOf(slider.Value()));
    least.SetTextWithoutNotify(FigureOf(slider.Minimum()));
    most.SetTextWithoutNotify(FigureOf(slider.Maximum()));
  };
  show();
  slider.Changed.Add(slider, [show, changed = std::move(p_changed)](float p_now) {
    show();
    changed(p_now);
  });
  // Each field hands a finite number to its own `p_take`. Text that isn't a number, or is
  // infinite, changes nothing and is overwritten with the current figure.
  const auto onTyped = [&slider, show](InputField& p_field, auto p_take) {
    p_field.Submitted.Add(slider, [show, p_take](const std::string& p_text) {
      const auto number = NumberFromText<float>(Trimmed(p_text));
      if (number && std::isfinite(*number)) p_take(*number);
      show();  // what holds, in place of what can't
    });
  };
  onTyped(figure, [&slider](float p_typed) { slider.SetValue(p_typed); });
  // Typing one end passes the other along unchanged, since the range is set as a pair.
  onTyped(least, [&slider](float p_typed) { slider.SetRange(p_typed, slider.Maximum()); });
  onTyped(most, [&slider](float p_typed) { slider.SetRange(slider.Minimum(), p_typed); });
}

// Marks `p_chosen` without calling `p_changed`; a place outside the list, such as -1, leaves no
// button marked. Two words stand side by side, three or more below one another.
void AddDebugChoice(Element p_page, const std::string& p_name, const std::vector<std::string>& p_words, int p_chosen,
                    Callback<int> p_changed) {
  SceneObject& choice = Column(p_page, {.gap = 6});
  Caption(choice, p_name, Paint::Soft).SetWrap(true);
  const bool hasRoom = p_words.size() < 3;  // also on a phone that is held upright
  SceneObject& row = hasRoom ? Row(choice, {.gap = 6}) : Column(choice, {.gap = 6, .align = Spot::UpperLeft});
  std::vector<Ref<CustomHoverButton>> buttons;
  for (const std::string& word : p_words) buttons.emplace_back(AddDebugButton(row, word));
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i) {
    buttons[static_cast<std::size_t>(i)]->SetSelectedManually(i == p_chosen);
    // Each handler keeps its own copy of the list, because the local one ends with this function.
    // The marks move before the caller hears of it, and a click on the word already chosen is
    // reported again.
    buttons[static_cast<std::size_t>(i)]->Clicked.Add(row, [buttons, i, p_changed] {
      for (const auto& button : buttons) button->SetSelectedManually(button == buttons[static_cast<std::size_t>(i)]);
      p_changed(i);
    });
  }
}

Label& AddDebugText(Element p_page, const std::string& p_text) {
  Label& label = Text(p_page, Type::Note, Paint::Soft);
  label.SetText(p_text);
  return label;
}

InputField& AddDebugField(Element p_page) {
  constexpr float height = 40, margin = 14;
  Picture& frame = CreateElement<Picture>("Field", &p_page.Object());
  frame.SetColor(Paint::Raised);
  frame.SetCornerRadius(8);
  SetSize(frame, 0, height);
  auto& field = frame.Object().AddComponent<InputField>();
  Label& typed = Caption(frame, "", Paint::Ink);
  // The text keeps 14 from the left and right edges and uses the full height of the frame.
  typed.GetRectangle().Fill(margin, 0, margin, 0);
  field.SetLabel(typed);
  return field;
}

CustomHoverButton& AddDebugButton(Element p_parent, const std::string& p_text) {
  SceneObject& row =
      Row(p_parent, {.ground = Ground::Raised, .pad = {14, 0}, .height = 36, .align = Spot::MiddleCentre});
  row.SetName(p_text);
  Label& text = Caption(row, p_text, Paint::Ink);
  CustomHoverButton& button = ChoiceOn(row, text, Paint::Raised, Paint::KeyPoint);
  button.UpdateColor();
  return button;
}

}  // namespace orlax
