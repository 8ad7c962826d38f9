#pragma once

#include <memory>
#include <string>

#include "engine/interface/Graphic.h"
#include "engine/interface/Layout.h"
#include "engine/text/TextFormat.h"

namespace orlax {

struct ShapedText;
struct TextLines;

/// A text on a canvas. All measures are up to date in the line after a change, also on inactive objects.
class Label : public Graphic, public ILayoutElement {
 public:
  Label();
  ~Label() override;

  /// As it was set, with its tags.
  const std::string& Text() const { return _text; }
  /// A plain text: angle brackets are shown. For everything that comes from documents, so it ends after 1000 bytes.
  void SetText(std::string p_text);
  /// A text of our own, with the tags of `RichText`.
  void SetRichText(std::string p_text);

  const TextFormat& Format() const { return _format; }
  void SetFormat(const TextFormat& p_format);
  // The parts of the format that change most.
  void SetFont(const Ref<Font>& p_font);
  void SetFont(std::string_view p_name);
  void SetFontSize(float p_size);
  void SetAutoSize(float p_minimum, float p_maximum);
  void SetAlignment(TextAlignment p_alignment);
  void SetWrap(bool p_wrap);
  void SetRightToLeft(bool p_rightToLeft);

  void SetMargins(const TextMargins& p_margins);

  /// The font size in use, which automatic sizing may have chosen.
  float FontSize() const;

  /// A line around the letters, in shares of the font size; up to 0.1 is good.
  void SetOutline(float p_width, const Color& p_color);

  // --- Measures, in units of the rectangle

  /// Of the text on as few lines as it has by itself.
  float PreferredWidth() const;
  /// Of the text as it breaks in the present width.
  float PreferredHeight() const;
  /// What another plain text would take at the present format.
  Vector2 PreferredSizeOf(std::string_view p_text, float p_width = 1e9f) const;
  /// What the letters' lines cover, in the space of the rectangle.
  Rect TextBounds() const;
  int LineCount() const;
  float FirstLineHeight() const;

  LayoutSize GetLayoutSize(Axis p_axis) const override;
  void Draw(Quads& p_quads) override;

 private:
  friend class InputField;
  struct Cache;

  void Set(std::string p_text, bool p_rich);
  /// What changes with the letters, and what only with their size and place.
  void Reshape();
  void Relayout();
  Rect Room() const;
  const ShapedText& Shaped() const;
  const TextLines& Lines() const;

  std::string _text;
  bool _rich = false;
  TextFormat _format;
  float _outline = 0;
  Color _outlineColor = Color::Black();
  std::unique_ptr<Cache> _cache;
};

}  // namespace orlax
