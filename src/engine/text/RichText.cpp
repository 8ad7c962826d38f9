/*
 * Splits tagged text into plain text and spans, each of which holds a style from its byte offset
 * up to the next span. Parse walks the text and hands whatever stands between "<" and ">" to
 * Apply, which changes the current style and notes what to restore in a list of open tags. What
 * Apply refuses stays in the text as it was written. Beside this, Escape guards plain text against
 * being read as tags, and a search looks for letters of scripts written from right to left.
 */
#include "engine/text/RichText.h"

#include "engine/core/Number.h"
#include "engine/text/Unicode.h"

namespace orlax {

namespace {

/// Keeps a "<" from beginning a tag, and takes no room.
constexpr std::string_view WordJoiner = "\u2060";

std::string_view WithoutQuotes(std::string_view p_value) {
  if (p_value.size() >= 2 && p_value.front() == '"' && p_value.back() == '"')
    return p_value.substr(1, p_value.size() - 2);
  return p_value;
}

std::optional<float> PositiveNumber(std::string_view p_text) {
  const auto number = NumberFromText<float>(p_text);
  // NaN fails the comparisons too, and so counts as no number.
  return number && *number > 0 && *number <= 10000 ? number : std::nullopt;
}

enum class TagKind { Size, Color, Bold, Italic };
struct OpenTag {
  TagKind kind;
  RichText::Span before;  // what holds again after the tag's end
};

/// Reads one tag, without its brackets. False when it is none, and so a part of the text.
bool Apply(std::string_view p_tag, RichText::Parsed& p_parsed, RichText::Span& p_now, std::vector<OpenTag>& p_open) {
  const auto begin = [&](TagKind p_kind) -> RichText::Span& {
    // The style is saved before the caller changes it through the reference.
    p_open.push_back({p_kind, p_now});
    return p_now;
  };
  // Ends the innermost open tag of its kind and restores that one property, so tags may overlap:
  // after "<b><i></b>" the text is still italic. An end without a beginning changes nothing, but
  // still vanishes from the text.
  const auto end = [&](TagKind p_kind) {
    for (std::size_t i = p_open.size(); i-- > 0;) {
      if (p_open[i].kind != p_kind) continue;
      const RichText::Span& before = p_open[i].before;
      if (p_kind == TagKind::Size) p_now.size = before.size;
      if (p_kind == TagKind::Color) p_now.color = before.color;
      if (p_kind == TagKind::Bold) p_now.bold = before.bold;
      if (p_kind == TagKind::Italic) p_now.italic = before.italic;
      p_open.erase(p_open.begin() + static_cast<std::ptrdiff_t>(i));
      break;
    }
    return true;
  };

  // Names must match exactly, so "<B>" remains text.
  if (p_tag == "b") return begin(TagKind::Bold).bold = true;
  if (p_tag == "i") return begin(TagKind::Italic).italic = true;
  if (p_tag == "/b") return end(TagKind::Bold);
  if (p_tag == "/i") return end(TagKind::Italic);
  if (p_tag == "/size") return end(TagKind::Size);
  if (p_tag == "/color") return end(TagKind::Color);
  if (p_tag == "br") {
    // Added before Parse notes where the next span starts, so that span begins after the break.
    p_parsed.text += '\n';
    return true;
  }
  if (p_tag.starts_with("size=")) {
    const auto size = PositiveNumber(WithoutQuotes(p_tag.substr(5)));
    // A bad value opens nothing, and the tag stays visible as text.
    if (size) begin(TagKind::Size).size = size;
    return size.has_value();
  }
  if (p_tag.starts_with("color=")) {
    const auto color = Color::FromHtml(WithoutQuotes(p_tag.substr(6)));
    if (color) begin(TagKind::Color).color = color;
    return color.has_value();
  }
  return false;
}

}  // namespace

RichText::Parsed RichText::Parse(std::string_view p_tagged) {
  Parsed parsed;
  // Covers the text before the first tag, so there is a span even for empty input.
  parsed.spans.emplace_back();
  Span now;
  std::vector<OpenTag> open;
  for (std::size_t i = 0; i < p_tagged.size();) {
    const std::size_t end = p_tagged[i] == '<' ? p_tagged.find('>', i) : std::string_view::npos;
    if (end == std::string_view::npos || !Apply(p_tagged.substr(i + 1, end - i - 1), parsed, now, open)) {
      // Only the "<" is taken as text, and reading goes on right behind it. In "1 < 2 <b>x" the
      // first "<" finds the far ">" and is refused, yet "<b>" still works.
      parsed.text += p_tagged[i++];
      continue;
    }
    i = end + 1;
    now.start = parsed.text.size();
    // Tags without text between them leave one span: "<b><i>x" gives a single one at 0, bold and
    // italic. So the starts strictly increase.
    if (parsed.spans.back().start == now.start) parsed.spans.pop_back();
    parsed.spans.push_back(now);
  }
  return parsed;
}

std::string RichText::Escape(std::string_view p_plain) {
  std::string escaped;
  for (const char c : p_plain) {
    escaped += c;
    // The joiner becomes the first character inside the brackets, so no tag name matches: "<b>"
    // stays readable as text.
    if (c == '<') escaped += WordJoiner;
  }
  return escaped;
}

bool HasRightToLeftLetters(std::string_view p_text) {
  for (std::size_t at = 0; at < p_text.size();) {
    const char32_t c = Unicode::Next(p_text, at);
    // Whole blocks count, so digits and marks in them do as well. The third range ends before
    // U+FEFF, the byte order mark, which says nothing about direction.
    if ((c >= 0x0590 && c <= 0x08FF) || (c >= 0xFB1D && c <= 0xFDFF) || (c >= 0xFE70 && c <= 0xFEFC) ||
        (c >= 0x10800 && c <= 0x10FFF) || (c >= 0x1E800 && c <= 0x1EFFF)) {
      return true;
    }
  }
  return false;
}

}  // namespace orlax
