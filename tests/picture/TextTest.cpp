/*
 * Checks the way from a string to glyphs in a rectangle. ShapeText turns the string into clusters
 * that remember their byte positions, BreakLines picks lines and font size, and PlaceGlyphs and
 * BoundsOf put the result into a room. The fixture's helpers run these steps in that order and
 * reduce the outcome to strings, widths or glyph numbers that are easy to compare. RichText is
 * tested by itself, as parsing tags comes down to a plain text and spans over its bytes.
 */
#include <gmock/gmock.h>

#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using testing::ElementsAre;

class TextTest : public TestWorld {
 public:
  /// The texts of the lines that a text breaks into.
  static std::vector<std::string> LinesOf(const std::string& p_text, const TextFormat& p_format, float p_width,
                                          float p_height = NoLimit) {
    // Lines hold cluster numbers and clusters hold byte offsets, so a line is cut out of the
    // original string. The end is exclusive; for the last line it refers to a closing cluster
    // behind the text. Trailing spaces and line breaks belong to the line and are taken off here,
    // and an ellipsis is added by hand because it isn't in the string.
    const ShapedText shaped = ShapeText(p_text, p_format);
    std::vector<std::string> texts;
    for (const TextLines::Line& line : BreakLines(shaped, p_format, p_width, p_height).lines) {
      std::string text = p_text.substr(shaped.clusters[static_cast<std::size_t>(line.first)].byte,
                                       shaped.clusters[static_cast<std::size_t>(line.end)].byte -
                                           shaped.clusters[static_cast<std::size_t>(line.first)].byte);
      while (!text.empty() && (text.back() == ' ' || text.back() == '\n')) text.pop_back();
      texts.push_back(text + (line.hasEllipsis ? "…" : ""));
    }
    return texts;
  }
  static float WidthOf(const std::string& p_text, const TextFormat& p_format = {}) {
    return BreakLines(ShapeText(p_text, p_format), p_format).width;
  }
  /// Glyphs from left to right.
  static std::vector<std::uint32_t> GlyphsOf(const std::string& p_text, const TextFormat& p_format = {}) {
    const ShapedText shaped = ShapeText(p_text, p_format);
    auto placed = PlaceGlyphs(shaped, BreakLines(shaped, p_format), p_format, {0, 0, 1000, 100});
    // Glyphs needn't be placed in visual order, so they are sorted by x; the sort is stable to
    // keep those at the same x in their order.
    std::ranges::stable_sort(placed, {}, [](const PlacedGlyph& p_glyph) { return p_glyph.position.x; });
    std::vector<std::uint32_t> glyphs;
    for (const PlacedGlyph& glyph : placed) glyphs.push_back(glyph.index);
    return glyphs;
  }
};

TEST_F(TextTest, WidthGrowsWithSizeAndSpacing) {
  TextFormat format;
  format.size = 100;
  const float width = WidthOf("Championships", format);
  EXPECT_GT(width, 500);
  EXPECT_LT(width, 900);
  format.size = 10;
  EXPECT_NEAR(WidthOf("Championships", format), width / 10, 0.01f);
  // At size 10 this adds 1 to each of the 12 gaps.
  format.characterSpacing = 10;  // between 13 letters, none behind the last
  EXPECT_NEAR(WidthOf("Championships", format), width / 10 + 12, 0.01f);
  EXPECT_EQ(WidthOf("6-4  ", format), WidthOf("6-4", format)) << "spaces at the end take no room";
}

TEST_F(TextTest, ScoresDontJumpWhenTheirDigitsChange) {
  // Figures must all be equally wide, or a score would shift with every point.
  EXPECT_NEAR(WidthOf("11:11"), WidthOf("48:30"), 0.05f);
}

TEST_F(TextTest, BreaksLines) {
  TextFormat format;
  format.size = 20;
  // One more than the two words need, so that rounding can't push the second one down.
  const float width = WidthOf("Matteo Rinaldi", format) + 1;
  struct Case {
    const char* text;
    std::vector<std::string> lines;
  };
  // A hyphen between digits is no place to break, but one between words is, and it stays on the
  // upper line. A slash or exclamation mark that doesn't fit takes the word before it along rather
  // than beginning a line. A final line break opens an empty last line, and an empty text still
  // has one line.
  const Case cases[] = {
      {"Matteo Rinaldi wins", {"Matteo Rinaldi", "wins"}},
      {"Matteo\nRinaldi\n", {"Matteo", "Rinaldi", ""}},
      {"set points 6-4 6-3 7-5 on", {"set points 6-4", "6-3 7-5 on"}},
      {"نقاط الفوز ٦-٤ ٦-٣", {"نقاط الفوز ٦-٤", "٦-٣"}},
      {"Holmqvist-Østberg", {"Holmqvist-", "Østberg"}},
      {"Matteo Rinaldi / Adjei", {"Matteo", "Rinaldi / Adjei"}},
      {"Matteo Rinaldi !", {"Matteo", "Rinaldi !"}},
      {"", {""}},
  };
  for (const Case& item : cases) EXPECT_EQ(LinesOf(item.text, format, width), item.lines) << item.text;

  // Words that are too long break, and so do Chinese texts, but no line begins with a full stop.
  EXPECT_GT(LinesOf("Donaudampfschifffahrtsgesellschaft", format, width).size(), 1u);
  // Four characters fit into 90 at size 20, five don't. The full stop would begin the second line,
  // so the character before it moves down with it and the first line keeps three.
  EXPECT_EQ(LinesOf("网球比赛。网球比赛", format, 90), (std::vector<std::string>{"网球比", "赛。网球", "比赛"}));
  // The width leaves out the spacing behind the last letter. If breaking counted it, a text
  // wouldn't fit into its own width.
  format.characterSpacing = 20;
  EXPECT_EQ(LinesOf("MP", format, WidthOf("MP", format)).size(), 1u) << "has all the room that it asks for";
  format.wrap = false;
  EXPECT_EQ(LinesOf("Matteo Rinaldi wins", format, width).size(), 1u);
}

TEST_F(TextTest, CutsWhatHasNoRoom) {
  TextFormat format;
  format.size = 20;
  format.wrap = false;
  format.overflow = TextOverflow::Ellipsis;
  const float width = WidthOf("Hermione…", format) + 1;
  EXPECT_THAT(LinesOf("Hermione Holmqvist", format, width), ElementsAre("Hermione…"));
  // An ellipsis appears only where something is cut.
  EXPECT_THAT(LinesOf("Hermione", format, width), ElementsAre("Hermione"));
  format.wrap = true;
  // Two lines fit into a height of 50. The second has to show that a word is missing, and as it is
  // only 1 wider than its own word, letters make way for the ellipsis.
  EXPECT_THAT(LinesOf("Hermione Holmqvist Adjei", format, WidthOf("Holmqvist", format) + 1, 50),
              ElementsAre("Hermione", "Holmqvi…"));
}

TEST_F(TextTest, FindsTheLargestSizeThatFits) {
  TextFormat format;
  format.autoSize = true;
  format.minSize = 5;
  format.maxSize = 100;
  format.wrap = false;
  TextFormat at100;
  at100.size = 100;
  // Shaped once for all sizes: BreakLines chooses the size and reports it as fontSize.
  const ShapedText shaped = ShapeText("CHANGEOVER", format);
  const float width = WidthOf("CHANGEOVER", at100);
  EXPECT_FLOAT_EQ(BreakLines(shaped, format, width + 1, 500).fontSize, 100);
  EXPECT_NEAR(BreakLines(shaped, format, width / 2, 500).fontSize, 50, 0.1f);
  // Here the height is the limit. LineHeight is for size 1, so 60 divided by it is the largest
  // size for one line.
  EXPECT_NEAR(BreakLines(shaped, format, width, 60).fontSize, 60 / Font::Default().LineHeight(), 0.1f);
  // The smallest size is kept even when the text doesn't fit.
  EXPECT_FLOAT_EQ(BreakLines(shaped, format, 1, 500).fontSize, 5);
  format.wrap = true;
  // With wrapping on, a larger size would fit by breaking the word over several lines; the size
  // must shrink instead.
  EXPECT_LE(BreakLines(shaped, format, width / 2, 500).fontSize, 50.1f) << "words stay whole";
}

TEST_F(TextTest, ArabicLettersJoinAndRunFromTheRight) {
  const auto word = GlyphsOf("محمد");
  ASSERT_EQ(word.size(), 4u);
  const auto alone = GlyphsOf("م");
  EXPECT_EQ(std::ranges::count(word, alone.front()), 0) << "within a word every letter has another form";
  // Glyphs run from left to right but the word from the right, so word[3] is its first letter and
  // word[1] its third, which are the same letter in the string.
  EXPECT_NE(word[1], word[3]) << "the first and the third letter differ in form";

  // In a Latin text the word keeps its own direction; in an Arabic one the Latin word stands on the left.
  const auto latinFirst = GlyphsOf("Ab محمد");
  EXPECT_EQ(latinFirst.front(), GlyphsOf("A").front());
  // Both texts look alike, with the Latin on the left and the Arabic word as the last four glyphs,
  // though their strings have the opposite order.
  EXPECT_TRUE(std::equal(word.begin(), word.end(), latinFirst.end() - 4));
  TextFormat rightToLeft;
  rightToLeft.rightToLeft = true;
  const auto arabicFirst = GlyphsOf("محمد Ab", rightToLeft);
  EXPECT_EQ(arabicFirst.front(), GlyphsOf("A").front());
  EXPECT_TRUE(std::equal(word.begin(), word.end(), arabicFirst.end() - 4));

  EXPECT_TRUE(HasRightToLeftLetters("Leïla الورداني"));
  EXPECT_TRUE(HasRightToLeftLetters("שלום"));
  EXPECT_FALSE(HasRightToLeftLetters("Solène 欧阳 6-4"));
}

TEST_F(TextTest, EveryScriptHasGlyphs) {
  for (const char* text :
       {"Śliwiąk", "Ελένη Μαυράκη", "Драганова", "ليلى الورداني", "欧阳若溪", "中村はな", "한서준", "נועה"}) {
    for (const char* font : {"Inter Regular", "Inter Bold"}) {
      TextFormat format;
      format.font = Font::Find(font);
      // Glyph 0 is what a font shows for a character that it lacks.
      EXPECT_EQ(std::ranges::count(GlyphsOf(text, format), 0u), 0) << text << " in " << font;
    }
  }
  EXPECT_FALSE(Font::Find("Comic Sans"));
}

TEST_F(TextTest, LeavesOutSymbolsThatNoFontHas) {
  EXPECT_EQ(GlyphsOf("A\U0001F3BEB"), GlyphsOf("AB"));
  // The symbol takes one of its two spaces along, so no double gap stays behind.
  EXPECT_EQ(GlyphsOf("A \U0001F3BE B"), GlyphsOf("A B"));
}

TEST_F(TextTest, ReadsTags) {
  struct Case {
    const char* tagged;
    const char* text;
  };
  const Case cases[] = {
      {"12<size=0.5>km/h</size>", "12km/h"},
      {"<color=#11223344>a<color=red>b</color></color>c", "abc"},
      {"a<br>b", "a\nb"},
      {"<b><i>x</i></b>", "x"},
      // What is no tag is text.
      {"3 < 4 > 2", "3 < 4 > 2"},
      {"<size=big>", "<size=big>"},
      {"<size=-3>", "<size=-3>"},
      {"<player>", "<player>"},
      {"<size=3", "<size=3"},
  };
  for (const Case& item : cases) EXPECT_EQ(RichText::Parse(item.tagged).text, item.text) << item.tagged;

  // The inner size closes while the colour opened after it is still open, so tags may overlap: c
  // has the outer size and still the colour, d only the outer size, e neither.
  const auto parsed = RichText::Parse("<size=13.3>a<size=7><color=#11223344>b</size>c</color>d</size>e");
  ASSERT_EQ(parsed.text, "abcde");
  // Finds the last span that starts at or before a byte by walking back from the end. This needs
  // spans sorted by start and a first one at byte 0, or the walk would leave the list.
  const auto at = [&](std::size_t p_byte) {
    auto span = parsed.spans.end();
    while ((--span)->start > p_byte) {
    }
    return *span;
  };
  EXPECT_EQ(at(0).size, 13.3f);
  EXPECT_EQ(at(1).size, 7.0f);
  EXPECT_EQ(at(1).color, Color::Hex(0x112233, 0x44 / 255.0f));
  EXPECT_EQ(at(2).size, 13.3f);
  EXPECT_TRUE(at(2).color);
  EXPECT_FALSE(at(3).color);
  EXPECT_FALSE(at(4).size);
}

TEST_F(TextTest, NamesCantCarryTags) {
  const std::string name = "<size=999>Bobby</size>";
  // Escape is applied to the name alone; on the joined text it would disarm the colour tag as
  // well.
  const auto parsed = RichText::Parse("<color=red>" + RichText::Escape(name) + "</color> serves");
  EXPECT_EQ(std::ranges::count_if(parsed.spans, [](const auto& p_span) { return p_span.size.has_value(); }), 0);
  EXPECT_THAT(parsed.text, testing::HasSubstr("Bobby"));
}

TEST_F(TextTest, BrokenBytesDontHurt) {
  // None of these is valid UTF-8. The comparison also fails for a width that is not a number.
  for (const char* text : {"\xff", "a\xc3", "\xe4\xbd", "\xf0\x9f\x98", "\xed\xa0\x80"}) EXPECT_GE(WidthOf(text), 0);
}

TEST_F(TextTest, AlignsLines) {
  TextFormat format;
  format.size = 20;
  const ShapedText shaped = ShapeText("one two", format);
  const TextLines lines = BreakLines(shaped, format);
  // The room reaches from 10 to 310 in x and from 20 to 120 in y, with y pointing up, so the top
  // is at 120 and the middle at (160, 70).
  const Rect room{10, 20, 300, 100};
  struct Case {
    TextAlignment alignment;
    float x, y;  // of the bounds' lower left corner
  };
  const Case cases[] = {
      {{TextRow::Top, TextColumn::Left}, 10, 120 - lines.height},
      {{TextRow::Bottom, TextColumn::Right}, 310 - lines.width, 20},
      {{TextRow::Middle, TextColumn::Centre}, 160 - lines.width / 2, 70 - lines.height / 2},
      {{TextRow::Middle, TextColumn::Justified}, 10, 70 - lines.height / 2},
  };
  for (const Case& item : cases) {
    // Alignment plays no part in breaking, so the same lines serve every case. Justified leaves
    // this only line unstretched at the left, while Flush below stretches it to the full 300.
    format.alignment = item.alignment;
    const Rect bounds = BoundsOf(lines, format, room);
    EXPECT_NEAR(bounds.x, item.x, 0.01f);
    EXPECT_NEAR(bounds.y, item.y, 0.01f);
  }
  format.alignment = {TextRow::Middle, TextColumn::Flush};
  EXPECT_NEAR(BoundsOf(lines, format, room).width, 300, 0.01f);
}

}  // namespace
}  // namespace orlax
