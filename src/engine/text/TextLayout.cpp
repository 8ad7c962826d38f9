/*
 * Breaks shaped text into lines at a font size and places its glyphs in a rectangle. BreakLines
 * comes first: it settles the size, fills line after line and, if the format asks for it, cuts
 * what has no room. PlaceGlyphs, BoundsOf and CaretPosition work from its result and need the same
 * shaped text and format, as lines hold only indexes into the clusters. Breaking and placing both
 * take their widths from Measure, so they agree. The y axis points up, so lines follow each other
 * by subtraction.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <numeric>

#include "engine/text/Font.h"
#include "engine/text/FontFile.h"

namespace orlax {

namespace {

/// The sizes of a text's parts at one font size.
class Measure {
 public:
  Measure(const ShapedText& p_text, const TextFormat& p_format, float p_size)
      : _text(p_text), _format(p_format), _size(p_size) {}

  // A size set by a tag wins over the size being tried, so such parts don't shrink or grow with
  // automatic sizing.
  float SizeOf(const ShapedText::Cluster& p_cluster) const { return _text.spans[p_cluster.span].size.value_or(_size); }
  float Advance(const ShapedText::Cluster& p_cluster) const {
    float advance = p_cluster.advance;
    // Spacing is in hundredths and advances are shares, so both add up before the size is applied:
    // an advance of 0.5 with spacing 10 at size 24 gives 14.4.
    if (!p_cluster.isJoining) advance += _format.characterSpacing * 0.01f;
    if (p_cluster.isSpace) advance += _format.wordSpacing * 0.01f;
    return advance * SizeOf(p_cluster);
  }

 private:
  const ShapedText& _text;
  const TextFormat& _format;
  float _size;
};

const Font& FontOf(const TextFormat& p_format) {
  return p_format.font ? *p_format.font : Font::Default();
}

/// Shortens a line until the "…" has room behind it.
void AddEllipsis(const ShapedText& p_text, const Measure& p_measure, float p_width, TextLines::Line& p_line) {
  const float ellipsis = p_measure.Advance(p_text.clusters.back());
  p_line.hasEllipsis = true;
  const auto last = [&]() -> const ShapedText::Cluster& {
    return p_text.clusters[static_cast<std::size_t>(p_line.end - 1)];
  };
  // Summed anew because the line's own width leaves out the spaces at its end, which the loop
  // below takes off one by one.
  float width = 0;
  for (int i = p_line.first; i < p_line.end; ++i)
    width += p_measure.Advance(p_text.clusters[static_cast<std::size_t>(i)]);
  // With ten letters of 10, a "…" of 12 and room for 100, two letters go and the width becomes 92.
  // Spaces go too, so that the "…" follows a letter. If even the "…" is too wide, it stands alone.
  while (p_line.end > p_line.first && (width + ellipsis > p_width || last().isSpace || last().isLineEnd)) {
    width -= p_measure.Advance(last());
    --p_line.end;
  }
  p_line.width = width + ellipsis;
}

void CutToRoom(const ShapedText& p_text, const TextFormat& p_format, const Measure& p_measure, float p_width,
               float p_height, TextLines& p_lines) {
  std::size_t kept = 0;
  float height = 0;
  for (const TextLines::Line& line : p_lines.lines) {
    height += line.spaceBefore + line.ascent + line.descent;
    // The first line stays even if it is too high, so something is always shown. Lines of 40 in a
    // height of 100 leave two, as the third would reach 120.
    if (kept > 0 && height > p_height * 1.001f) break;
    ++kept;
  }
  const bool someLeftOut = kept < p_lines.lines.size();
  p_lines.lines.resize(kept);
  for (TextLines::Line& line : p_lines.lines) {
    const bool isTooWide = line.width > p_width * 1.001f;
    // The last line kept is handled even if it fits, since its "…" has to show that lines below it
    // were left out.
    if (!isTooWide && !(someLeftOut && &line == &p_lines.lines.back())) continue;
    if (p_format.overflow == TextOverflow::Ellipsis) {
      AddEllipsis(p_text, p_measure, p_width, line);
    } else {
      while (line.end > line.first && line.width > p_width) {
        line.width -= p_measure.Advance(p_text.clusters[static_cast<std::size_t>(--line.end)]);
      }
    }
  }
}

/// The line that begins there: up to a line feed, or as many words as have room. A word that is wider than that is
/// broken.
TextLines::Line FillLine(const ShapedText& p_text, const Measure& p_measure, int p_first, float p_limit,
                         bool& p_brokeWord) {
  TextLines::Line line;
  line.first = p_first;
  line.end = p_text.Count();
  float advance = 0;  // with the spaces at the end
  int breakEnd = -1;  // the last place where the line may end
  float breakWidth = 0;
  // With clusters of 10, "aa bb" and a limit of 35, the space at 30 records a break after cluster
  // 3 with width 20. The second word's first letter would reach 40, so the line ends there.
  for (int i = p_first; i < p_text.Count(); ++i) {
    const ShapedText::Cluster& cluster = p_text.clusters[static_cast<std::size_t>(i)];
    if (cluster.isLineEnd) {
      line.end = i + 1;
      line.endsParagraph = true;
      return line;
    }
    const float next = advance + p_measure.Advance(cluster);
    if (!cluster.isSpace) {
      // Spaces never end a line, as they may hang over the limit. The line's first cluster is
      // taken however wide it is; otherwise BreakAt would never get on.
      if (next > p_limit && i > p_first) {
        if (breakEnd > 0) {
          line.width = breakWidth;
        } else {
          p_brokeWord = true;
        }
        line.end = breakEnd > 0 ? breakEnd : i;
        return line;
      }
      line.width = next;
    }
    advance = next;
    if (cluster.mayBreakAfter) {
      breakEnd = i + 1;
      breakWidth = line.width;
    }
  }
  line.endsParagraph = true;
  return line;
}

TextLines BreakAt(const ShapedText& p_text, const TextFormat& p_format, float p_size, float p_width, float p_height) {
  const Measure measure(p_text, p_format, p_size);
  const Font& font = FontOf(p_format);
  TextLines result;
  result.fontSize = p_size;

  // The space behind the last letter needs no room, and is no part of the line.
  const float spaceBehind = p_format.characterSpacing * 0.01f;
  // The small surplus keeps rounding from wrapping a text whose room is exactly its measured
  // width. The spacing behind the last letter is allowed for, as it is taken off the width later.
  const float limit = p_format.wrap ? p_width * 1.0001f + 0.001f + spaceBehind * p_size : NoLimit;
  const int count = p_text.Count();
  int first = 0;
  bool afterParagraph = false;
  // Runs at least once, so an empty text still has one line with a height, and TopOf can rely on a
  // first line.
  do {
    TextLines::Line line = FillLine(p_text, measure, first, limit, result.brokeWord);
    // Starts from 0 so that a line wholly in a smaller size is also lower. Only a line without
    // clusters falls back to the text's size.
    float largest = line.first == line.end ? p_size : 0;
    for (int i = line.first; i < line.end; ++i) {
      largest = std::max(largest, measure.SizeOf(p_text.clusters[static_cast<std::size_t>(i)]));
    }
    if (line.width > 0) line.width -= spaceBehind * largest;
    line.ascent = font.Ascent() * largest;
    line.descent = font.Descent() * largest;
    if (!result.lines.empty()) {
      line.spaceBefore = (p_format.lineSpacing + (afterParagraph ? p_format.paragraphSpacing : 0)) * 0.01f * largest;
    }
    // Asks for a real line feed, since endsParagraph is also true for the text's last line.
    afterParagraph = line.end > first && p_text.clusters[static_cast<std::size_t>(line.end - 1)].isLineEnd;
    first = line.end;
    result.lines.push_back(line);
    if (first >= count && afterParagraph) {  // an empty line follows a line feed at the end
      TextLines::Line last = line;
      last.first = last.end = count;
      last.width = 0;
      last.spaceBefore = p_format.lineSpacing * 0.01f * p_size;
      last.ascent = font.Ascent() * p_size;
      last.descent = font.Descent() * p_size;
      result.lines.push_back(last);
    }
  } while (first < count);

  // Cutting comes before the sums, so width and height describe only what is left.
  if (p_format.overflow != TextOverflow::Overflow) CutToRoom(p_text, p_format, measure, p_width, p_height, result);
  for (const TextLines::Line& line : result.lines) {
    result.width = std::max(result.width, line.width);
    result.height += line.spaceBefore + line.ascent + line.descent;
  }
  return result;
}

TextLines FindSize(const ShapedText& p_text, const TextFormat& p_format, float p_width, float p_height) {
  TextFormat format = p_format;
  // Lines already cut to the room would seem to fit at nearly any size, so the trials run without
  // cutting.
  format.overflow = TextOverflow::Overflow;
  const auto fits = [&](float p_size) {
    const TextLines lines = BreakAt(p_text, format, p_size, p_width, p_height);
    return lines.width <= p_width * 1.0005f && lines.height <= p_height * 1.0005f && !lines.brokeWord;
  };
  float low = p_format.minSize;
  float high = std::max(p_format.maxSize, low);
  if (fits(high)) {
    low = high;
  } else {
    // Low moves up only to sizes that fit. Twelve halvings narrow limits of 10 and 72 to about
    // 0.015. The smallest size itself is never tried, and is the result if nothing larger fits;
    // the real overflow then applies.
    for (int i = 0; i < 12; ++i) {
      const float middle = (low + high) / 2;
      (fits(middle) ? low : high) = middle;
    }
  }
  return BreakAt(p_text, p_format, low, p_width, p_height);
}

/// Where the first line's top stands.
float TopOf(const TextLines& p_lines, const TextFormat& p_format, const Rect& p_room) {
  constexpr float SmallLetterHeight = 0.75f;  // share of a capital letter
  const Font& font = FontOf(p_format);
  const float middle = p_room.y + p_room.height / 2;
  const float capHeight = font.CapHeight() * p_lines.fontSize;
  const float firstAscent = p_lines.lines.front().ascent;
  switch (p_format.alignment.row) {
    case TextRow::Top:
      return p_room.y + p_room.height;
    case TextRow::Middle:
      return middle + p_lines.height / 2;
    case TextRow::Bottom:
      return p_room.y + p_lines.height;
    case TextRow::Baseline:
      // PlaceGlyphs takes the first ascent off again, so the first baseline lands exactly on the
      // middle.
      return middle + firstAscent;
    case TextRow::Midline:
      // With capitals 16 high, small letters count as 12, so the baseline stands 6 below the
      // middle; for capline it is 8.
      return middle - capHeight * SmallLetterHeight / 2 + firstAscent;
    case TextRow::Capline:
      return middle - capHeight / 2 + firstAscent;
  }
  return middle;
}

// A justified paragraph's last line keeps its natural width; flush stretches that one too.
bool IsStretched(const TextLines::Line& p_line, const TextFormat& p_format) {
  const TextColumn column = p_format.alignment.column;
  return column == TextColumn::Flush || (column == TextColumn::Justified && !p_line.endsParagraph);
}

float LeftOf(const TextLines::Line& p_line, const TextFormat& p_format, const Rect& p_room) {
  TextColumn column = p_format.alignment.column;
  if (column == TextColumn::Justified || column == TextColumn::Flush) {
    column = p_format.rightToLeft ? TextColumn::Right : TextColumn::Left;
  }
  if (column == TextColumn::Left) return p_room.x;
  // Negative for a line wider than the room: 120 in 100 hangs over by 10 on both sides when
  // centred, and by 20 at the left when set right.
  const float free = p_room.width - p_line.width;
  return p_room.x + (column == TextColumn::Centre ? free / 2 : free);
}

/// The clusters of a line from left to right.
std::vector<int> VisualOrder(const ShapedText& p_text, const TextLines::Line& p_line) {
  std::vector<int> order(static_cast<std::size_t>(p_line.end - p_line.first));
  std::iota(order.begin(), order.end(), p_line.first);
  if (p_line.hasEllipsis) order.push_back(p_text.Count());
  // Spaces at the end stand where the line ends, not within a run of the other direction.
  std::vector<std::uint8_t> levels;
  for (const int i : order) levels.push_back(p_text.clusters[static_cast<std::size_t>(i)].level);
  for (std::size_t i = order.size(); i-- > 0;) {
    const ShapedText::Cluster& cluster = p_text.clusters[static_cast<std::size_t>(order[i])];
    if (!cluster.isSpace && !cluster.isLineEnd) break;
    levels[i] = p_text.level;
  }
  const std::uint8_t highest = levels.empty() ? 0 : *std::ranges::max_element(levels);
  // Turns round each stretch at this level or above, from the highest down. Four clusters with
  // levels 1, 1, 2, 2, such as two Hebrew letters and a number, go from 0 1 2 3 to 0 1 3 2 and
  // then to 2 3 1 0, so the number still reads from left to right.
  for (int level = highest; level > 0; --level) {
    for (std::size_t i = 0; i < order.size();) {
      std::size_t end = i;
      while (end < order.size() && levels[end] >= level) ++end;
      const auto from = static_cast<std::ptrdiff_t>(i), to = static_cast<std::ptrdiff_t>(end);
      std::reverse(order.begin() + from, order.begin() + to);
      std::reverse(levels.begin() + from, levels.begin() + to);
      i = end + 1;
    }
  }
  return order;
}

/// Calls back for each cluster of a line, with the place of its left end.
template <class F>
void ForEachPlaced(const ShapedText& p_text, const TextLines& p_lines, const TextLines::Line& p_line,
                   const TextFormat& p_format, float p_roomWidth, F p_visit) {
  // The size comes from the lines, not the format, since automatic sizing may have chosen another
  // one.
  const Measure measure(p_text, p_format, p_lines.fontSize);
  const std::vector<int> order = VisualOrder(p_text, p_line);
  const auto isBlank = [&](int p_index) {
    const ShapedText::Cluster& cluster = p_text.clusters[static_cast<std::size_t>(p_index)];
    return cluster.isSpace || cluster.isLineEnd;
  };
  // Spaces that hang at the line's end take no room.
  const auto inkFirst = std::ranges::find_if_not(order, isBlank);
  auto inkEnd = order.end();
  while (inkEnd != inkFirst && isBlank(*(inkEnd - 1))) --inkEnd;
  // Hanging spaces stand at the right in a text from left to right, and at the left in the other
  // direction. Only that side is skipped; spaces at the line's beginning keep their width.
  const bool startsAtLeft = p_text.level == 0;
  const auto first = startsAtLeft ? order.begin() : inkFirst;
  const auto end = startsAtLeft ? inkEnd : order.end();

  float stretch = 0;
  if (IsStretched(p_line, p_format)) {
    const auto spaces = std::count_if(inkFirst, inkEnd, isBlank);
    // A line of 170 in a room of 200 with three inner spaces widens each by 10. Without spaces it
    // stays as it is.
    if (spaces > 0) stretch = std::max(0.0f, p_roomWidth - p_line.width) / static_cast<float>(spaces);
  }
  float x = 0;
  for (auto at = first; at != end; ++at) {
    const ShapedText::Cluster& cluster = p_text.clusters[static_cast<std::size_t>(*at)];
    const float size = measure.SizeOf(cluster);
    const float advance = measure.Advance(cluster) + (cluster.isSpace ? stretch : 0);
    p_visit(cluster, x, size, advance);
    x += advance;
  }
}

}  // namespace

TextLines BreakLines(const ShapedText& p_text, const TextFormat& p_format, float p_width, float p_height) {
  if (p_format.autoSize) return FindSize(p_text, p_format, p_width, p_height);
  return BreakAt(p_text, p_format, p_format.size, p_width, p_height);
}

std::vector<PlacedGlyph> PlaceGlyphs(const ShapedText& p_text, const TextLines& p_lines, const TextFormat& p_format,
                                     const Rect& p_room) {
  std::vector<PlacedGlyph> placed;
  placed.reserve(p_text.glyphs.size());
  float top = TopOf(p_lines, p_format, p_room);
  for (const TextLines::Line& line : p_lines.lines) {
    // With the top at 80, an ascent of 20 and a descent of 5, the baseline is at 60 and the next
    // line's top at 55.
    const float baseline = top - line.spaceBefore - line.ascent;
    const float left = LeftOf(line, p_format, p_room);
    ForEachPlaced(p_text, p_lines, line, p_format, p_room.width,
                  [&](const ShapedText::Cluster& p_cluster, float p_x, float p_size, float) {
                    for (std::uint32_t i = 0; i < p_cluster.glyphCount; ++i) {
                      const ShapedText::Glyph& glyph = p_text.glyphs[p_cluster.firstGlyph + i];
                      placed.push_back({glyph.file, glyph.index, p_cluster.span, p_text.spans[p_cluster.span].italic,
                                        p_size, Vector2{left + p_x, baseline} + glyph.offset * p_size});
                    }
                  });
    top = baseline - line.descent;
  }
  return placed;
}

Rect BoundsOf(const TextLines& p_lines, const TextFormat& p_format, const Rect& p_room) {
  float left = NoLimit;
  float right = -NoLimit;
  for (const TextLines::Line& line : p_lines.lines) {
    const float start = LeftOf(line, p_format, p_room);
    left = std::min(left, start);
    // A stretched line counts as filling the room, though its own width is still the one before
    // stretching.
    right = std::max(right, start + (IsStretched(line, p_format) ? std::max(line.width, p_room.width) : line.width));
  }
  const float top = TopOf(p_lines, p_format, p_room);
  return {left, top - p_lines.height, right - left, p_lines.height};
}

float CaretPosition(const ShapedText& p_text, const TextLines& p_lines, const TextFormat& p_format,
                    std::size_t p_byte) {
  // Stands for a place before all clusters: the right end if the text runs from right to left,
  // else the left.
  float position = p_text.level & 1 ? p_lines.lines.front().width : 0;
  // A room width of 0 leaves nothing to spread, so justified text is measured with its natural
  // spaces.
  ForEachPlaced(p_text, p_lines, p_lines.lines.front(), p_format, 0,
                [&](const ShapedText::Cluster& p_cluster, float p_x, float, float p_advance) {
                  const bool isRightToLeft = p_cluster.level & 1;
                  if (p_cluster.byte < p_byte) position = isRightToLeft ? p_x : p_x + p_advance;
                });
  return position;
}

}  // namespace orlax
