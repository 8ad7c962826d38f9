/*
 * Turns a text into placed glyphs in stages: shaping, breaking into lines, placing. The first two
 * are cached and made when a measure or Draw asks for them. The setters of text and format end in
 * Reshape, which drops everything, or Relayout, which keeps the shaped text. Relayout then
 * compares the old measures with the new ones and marks the layout only if they differ, so that
 * small changes stay cheap for the elements around.
 */
#include "engine/interface/Label.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/interface/Quads.h"
#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"

namespace orlax {

namespace {

/// Gives the lines of a text in the middle about the same length, so that no word is left alone below.
void Balance(TextLines& p_lines, const ShapedText& p_text, TextFormat p_format, float p_width) {
  constexpr std::size_t most = 4;  // more are a text to read
  const std::size_t count = p_lines.lines.size();
  const bool breaks = p_format.wrap && p_format.overflow == TextOverflow::Overflow && !p_lines.brokeWord;
  if (!breaks || count < 2 || count > most) return;
  // Fixes the size already found, so that each trial below breaks the same letters and none
  // shrinks them to fit.
  p_format.size = p_lines.fontSize;
  p_format.autoSize = false;
  float tooNarrow = 0, width = p_width;
  // Halves the range between a width known to be too narrow and one that works, until the gap is
  // at most a quarter of the font size. From a width of 400 at size 40 that takes six trials, down
  // to a gap of 6.25.
  while (width - tooNarrow > p_format.size / 4) {
    const float middle = (tooNarrow + width) / 2;
    TextLines lines = BreakLines(p_text, p_format, middle);
    // A trial fails if it needs more lines, breaks a word or comes out wider than allowed. Only
    // good trials replace p_lines, so the first result stays if none is better.
    if (lines.lines.size() > count || lines.brokeWord || lines.width > middle) {
      tooNarrow = middle;
    } else {
      width = middle;
      p_lines = std::move(lines);
    }
  }
}

/// A document may hold a book in place of a name, which would take seconds to lay out.
std::string_view WithinLimit(std::string_view p_text) {
  // Counted in bytes, so the cut may fall within a letter. If a three-byte letter starts at 998,
  // the end goes from 1000 back to 998, and the letter is left out whole.
  std::size_t end = std::min<std::size_t>(p_text.size(), 1000);
  const auto isWithinLetter = [&] { return end > 0 && end < p_text.size() && (p_text[end] & 0xC0) == 0x80; };
  while (isWithinLetter()) --end;
  return p_text.substr(0, end);
}

}  // namespace

/// What was made of the text. Each part is made again when it is asked for after a change.
struct Label::Cache {
  std::optional<ShapedText> shaped;
  std::optional<float> preferredWidth;
  std::optional<TextLines> lines;
  Vector2 room;  // that the lines were broken for
};

Label::Label() : _cache(std::make_unique<Cache>()) {}

// Defined here, where Cache is complete, as deleting it requires.
Label::~Label() = default;

// --- Text and format

void Label::SetText(std::string p_text) {
  p_text.resize(WithinLimit(p_text).size());
  Set(std::move(p_text), false);
}

void Label::SetRichText(std::string p_text) {
  Set(std::move(p_text), true);
}

void Label::Set(std::string p_text, bool p_rich) {
  if (_text == p_text && _rich == p_rich) return;
  _text = std::move(p_text);
  _rich = p_rich;
  Reshape();
}

void Label::SetFormat(const TextFormat& p_format) {
  if (_format == p_format) return;
  // Shaping is repeated only for a new font or direction; for any other change the shaped text is
  // kept and only the lines are made again.
  const bool isReshaped = _format.font != p_format.font || _format.rightToLeft != p_format.rightToLeft;
  _format = p_format;
  if (isReshaped) {
    Reshape();
  } else {
    Relayout();
  }
}

void Label::SetFont(const Ref<Font>& p_font) {
  TextFormat format = _format;
  format.font = p_font;
  SetFormat(format);
}

void Label::SetFont(std::string_view p_name) {
  const Ref<Font> font = Font::Find(p_name);
  if (!font) throw ArgumentError("there is no font called " + std::string(p_name));
  SetFont(font);
}

void Label::SetFontSize(float p_size) {
  TextFormat format = _format;
  format.size = p_size;
  // A fixed size ends automatic sizing, which would otherwise go on choosing its own.
  format.autoSize = false;
  SetFormat(format);
}

void Label::SetAutoSize(float p_minimum, float p_maximum) {
  TextFormat format = _format;
  format.autoSize = true;
  format.minSize = p_minimum;
  format.maxSize = p_maximum;
  SetFormat(format);
}

void Label::SetAlignment(TextAlignment p_alignment) {
  TextFormat format = _format;
  format.alignment = p_alignment;
  SetFormat(format);
}

void Label::SetWrap(bool p_wrap) {
  TextFormat format = _format;
  format.wrap = p_wrap;
  SetFormat(format);
}

void Label::SetRightToLeft(bool p_rightToLeft) {
  TextFormat format = _format;
  format.rightToLeft = p_rightToLeft;
  SetFormat(format);
}

void Label::SetMargins(const TextMargins& p_margins) {
  TextFormat format = _format;
  format.margins = p_margins;
  SetFormat(format);
}

void Label::SetOutline(float p_width, const Color& p_color) {
  if (_outline == p_width && _outlineColor == p_color) return;
  _outline = p_width;
  _outlineColor = p_color;
  Redraw();
}

void Label::Reshape() {
  _cache->shaped.reset();
  Relayout();
}

void Label::Relayout() {
  // Taken before the reset, as the comparison below needs the old values. If either had not been
  // measured yet, the change counts as one that moves things.
  const std::optional<float> widthBefore = _cache->preferredWidth;
  const std::optional<TextLines> linesBefore = std::move(_cache->lines);
  _cache->preferredWidth.reset();
  _cache->lines.reset();
  Redraw();
  // A score that only changes its digits moves nothing around it.
  const bool isSame =
      widthBefore && linesBefore && PreferredWidth() == *widthBefore && Lines().height == linesBefore->height;
  if (!isSame) Layout::Mark(GetRectangle());
}

// --- Measures

Rect Label::Room() const {
  const Rect area = GetRectangle().Area();
  const TextMargins& margins = _format.margins;
  // Margins larger than the area leave a room of size 0, not a negative one.
  return {area.x + margins.left, area.y + margins.bottom, std::max(0.0f, area.width - margins.left - margins.right),
          std::max(0.0f, area.height - margins.top - margins.bottom)};
}

const ShapedText& Label::Shaped() const {
  if (!_cache->shaped) {
    if (_rich) {
      RichText::Parsed parsed = RichText::Parse(_text);
      _cache->shaped = ShapeText(parsed.text, _format, std::move(parsed.spans));
    } else {
      _cache->shaped = ShapeText(_text, _format);
    }
  }
  return *_cache->shaped;
}

const TextLines& Label::Lines() const {
  const Vector2 room = Room().Size();
  // Only the size of the room matters to the breaks, so a label that merely moves keeps its lines.
  // A resized one needs no call to Relayout: the difference is noticed here.
  if (!_cache->lines || _cache->room.x != room.x || _cache->room.y != room.y) {
    _cache->lines = BreakLines(Shaped(), _format, room.x, room.y);
    // Done before the lines are stored for this room, so TextBounds and Draw see the balanced ones
    // as well.
    if (_format.alignment.column == TextColumn::Centre) Balance(*_cache->lines, Shaped(), _format, room.x);
    _cache->room = room;
  }
  return *_cache->lines;
}

float Label::FontSize() const {
  return _format.autoSize ? Lines().fontSize : _format.size;
}

float Label::PreferredWidth() const {
  if (!_cache->preferredWidth) {
    TextFormat format = _format;
    // With automatic sizing the wish is for the largest letters. Taking the size now chosen would
    // make the wish depend on the room that it is meant to decide.
    format.size = format.autoSize ? format.maxSize : format.size;
    format.autoSize = false;
    _cache->preferredWidth = BreakLines(Shaped(), format).width + format.margins.left + format.margins.right;
  }
  return *_cache->preferredWidth;
}

float Label::PreferredHeight() const {
  const float margins = _format.margins.top + _format.margins.bottom;
  if (_text.empty()) return margins;
  // The cached lines serve only if nothing was shrunk or cut to fit the room. Otherwise the text
  // is broken anew at its largest size with overflow, which tells the height it would like at the
  // present width.
  if (!_format.autoSize && _format.overflow == TextOverflow::Overflow) return Lines().height + margins;
  TextFormat format = _format;
  format.size = format.autoSize ? format.maxSize : format.size;
  format.autoSize = false;
  format.overflow = TextOverflow::Overflow;
  return BreakLines(Shaped(), format, Room().width).height + margins;
}

Vector2 Label::PreferredSizeOf(std::string_view p_text, float p_width) const {
  TextFormat format = _format;
  format.size = format.autoSize ? format.maxSize : format.size;
  format.autoSize = false;
  format.overflow = TextOverflow::Overflow;
  const TextMargins& margins = _format.margins;
  const TextLines lines =
      BreakLines(ShapeText(WithinLimit(p_text), format), format, p_width - margins.left - margins.right);
  return {lines.width + margins.left + margins.right, lines.height + margins.top + margins.bottom};
}

Rect Label::TextBounds() const {
  return BoundsOf(Lines(), _format, Room());
}

int Label::LineCount() const {
  return _text.empty() ? 0 : static_cast<int>(Lines().lines.size());
}

float Label::FirstLineHeight() const {
  const TextLines::Line& line = Lines().lines.front();
  return line.ascent + line.descent;
}

LayoutSize Label::GetLayoutSize(Axis p_axis) const {
  if (p_axis == Axis::Vertical) return {-1, PreferredHeight(), -1};
  // What can neither break nor end early needs its whole width, if only that of its smallest letters.
  const bool isFixed = !_format.wrap && _format.overflow == TextOverflow::Overflow;
  // The preferred width is measured at the largest size, so this share scales it down to the
  // smallest: with sizes from 20 to 40, a preferred 300 gives a minimum of 150.
  const float least = _format.autoSize ? _format.minSize / _format.maxSize : 1;
  return {isFixed ? PreferredWidth() * least : -1, PreferredWidth(), -1};
}

// --- Drawing

void Label::Draw(Quads& p_quads) {
  const ShapedText& shaped = Shaped();
  const Color color = ShownColor();
  Rect room = Room();
  TextFormat format = _format;
  if (p_quads.IsMirrored()) {
    // Swaps the margins' sides. With 10 on the left and 30 on the right, the room starts 30 from
    // the area's edge in place of 10, at the same width.
    room.x += _format.margins.right - _format.margins.left;
    format.alignment = format.alignment.Mirrored();
    p_quads.TurnBack(GetRectangle().Area().Centre().x);
  }
  for (const PlacedGlyph& glyph : PlaceGlyphs(shaped, Lines(), format, room)) {
    const std::optional<Color>& own = shaped.spans[glyph.span].color;
    // A span's own colour replaces the label's but still fades with it: an alpha of 0.8 in a label
    // at 0.5 is drawn at 0.4.
    const Color shown = own ? own->WithAlpha(own->a * color.a) : color;
    p_quads.Add(glyph, shown, _outline, _outlineColor);
  }
}

}  // namespace orlax
