#include "app_shell/debug/DebugControls.h"

#include <cmath>
#include <cstdio>
#include <utility>

#include "engine/interface/InputField.h"
#include "engine/interface/Slider.h"

namespace orlax {

using namespace Kit;

namespace {

/// With two decimals at most.
std::string FigureOf(float p_value) {
  char text[32];
  std::snprintf(text, sizeof text, "%g", std::nearbyint(static_cast<double>(p_value) * 100) / 100);
  return text;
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
  SceneObject& row = Row(p_page, {.gap = 12, .height = height});
  SetSize(Caption(row, p_name, Paint::Soft), 110, 0);
  Picture& room = CreateElement<Picture>("Slider", &row);  // all of it takes touches: the track is too thin
  room.SetColor(Color::Clear());
  SetSize(room, 0, height);
  Share(room);
  Picture& track = CreateElement<Picture>("Track", &room.Object());
  track.SetColor(Paint::Raised);
  track.SetCornerRadius(3);
  track.GetRectangle().SetAnchors({0, 0.5f}, {1, 0.5f});
  track.GetRectangle().SetSizeDelta({0, 6});
  Picture& fill = CreateElement<Picture>("Fill", &track.Object());
  fill.SetColor(Paint::Accent);
  fill.SetCornerRadius(3);
  fill.GetRectangle().Fill();
  Label& figure = Caption(row, FigureOf(p_value), Paint::Ink);
  SetSize(figure, 52, 0);
  auto& slider = room.Object().AddComponent<Slider>();
  slider.SetFill(fill.GetRectangle());
  slider.SetRange(p_minimum, p_maximum);
  slider.SetValueWithoutNotify(p_value);
  slider.Changed.Add(figure, [&figure, changed = std::move(p_changed)](float p_now) {
    figure.SetText(FigureOf(p_now));
    changed(p_now);
  });
}

void AddDebugChoice(Element p_page, const std::string& p_name, const std::vector<std::string>& p_words, int p_chosen,
                    Callback<int> p_changed) {
  SceneObject& choice = Column(p_page, {.gap = 6});
  Caption(choice, p_name, Paint::Soft);
  SceneObject& row = Row(choice, {.gap = 6});
  std::vector<Ref<CustomHoverButton>> buttons;
  for (const std::string& word : p_words) buttons.emplace_back(AddDebugButton(row, word));
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i) {
    buttons[static_cast<std::size_t>(i)]->SetSelectedManually(i == p_chosen);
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
