#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/interface/Rectangle.h"
#include "engine/maths/Color.h"

namespace orlax {

/// Tools for developers, which are described anew in every frame:
///
///   panel.Begin({20, 40});
///   panel.Fill({20, 10, 300, 20}, Color::Hex(0x3d7bff));
///   if (panel.Button("Hide", 150)) Hide();
///   gap = panel.Slider(gap, 15, 100, 200);
///   panel.End();
///
/// Places are pixels from the upper left corner of the screen. Texts and controls stand below one another, or side by
/// side between `BeginRow` and `EndRow`. What isn't described any more disappears; controls are known by their order.
class DebugPanel final : public Component {
 public:
  static constexpr float LineHeight = 23;

  /// `p_place` is where the first line stands.
  void Begin(Vector2 p_place);
  void End();

  void Fill(const Rect& p_area, const Color& p_color);
  /// An empty frame.
  void Box(const Rect& p_area);

  void BeginRow() { _isRow = true; }
  void EndRow();
  void Text(const std::string& p_text, float p_width = 600);
  /// True in the frame after a click.
  bool Button(const std::string& p_text, float p_width);
  /// Gives back the value as the user moved it.
  float Slider(float p_value, float p_minimum, float p_maximum, float p_width);
  std::string TextField(const std::string& p_text, float p_width);

  void OnDisable() override;

 private:
  enum class Kind { Fill, Box, Text, Button, Slider, TextField };
  struct Element {
    Ref<Rectangle> rectangle;
    bool clicked = false;
    bool edited = false;  // by the user, since the last frame
  };

  /// The next element of a kind, made when there is none yet.
  Element& Next(Kind p_kind);
  void Make(Kind p_kind, Element& p_element);
  /// Puts it at the end of the row or column.
  void Place(const Element& p_element, float p_width);
  void Place(const Element& p_element, const Rect& p_area);

  Ref<SceneObject> _back;
  Ref<SceneObject> _front;
  std::vector<std::vector<std::unique_ptr<Element>>> _elements;  // by kind
  std::vector<std::size_t> _used;
  Vector2 _start;
  Vector2 _next;
  bool _isRow = false;
};

}  // namespace orlax
