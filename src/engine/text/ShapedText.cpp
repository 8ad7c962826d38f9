/*
 * Turns text into glyph clusters measured in shares of the font size, so that one result serves
 * many sizes. ShapeText decodes the text into a list of characters, and each pass then completes
 * or thins that list: directions, font files and scripts, removal of symbols without a glyph, bold
 * files. It then cuts the list into runs, and ShapeRun appends the glyphs and clusters of each
 * run. Every cluster keeps its byte offset in the text as given, and the "…" is shaped last.
 */
#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <memory>

#include "engine/text/FontData.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Unicode.h"

namespace orlax {

namespace {

// Read sets code, byte and span, FindLevels the level, FindFontsAndScripts the script and file.
// Until that pass file is null, so nothing may look into it earlier.
struct Character {
  char32_t code;
  std::uint32_t byte;
  std::uint16_t span;
  std::uint8_t level;
  const FontFile* file;
  hb_script_t script;
};

bool IsLineEnd(char32_t p_code) {
  return p_code == '\n' || p_code == 0x2028 || p_code == 0x2029;
}

// Bytes count in the text as given: a carriage return is dropped but still counted, so "a\r\nb"
// gives characters at bytes 0, 2 and 3. Spans must be sorted by start; of several with the same
// start, the last one holds.
std::vector<Character> Read(std::string_view p_text, const std::vector<RichText::Span>& p_spans) {
  std::vector<Character> characters;
  characters.reserve(p_text.size());
  std::size_t span = 0;
  for (std::size_t at = 0; at < p_text.size();) {
    while (span + 1 < p_spans.size() && p_spans[span + 1].start <= at) ++span;
    const auto byte = static_cast<std::uint32_t>(at);
    const char32_t code = Unicode::Next(p_text, at);
    if (code == '\r') continue;
    characters.push_back({code == '\t' ? ' ' : code, byte, static_cast<std::uint16_t>(span), 0, nullptr, {}});
  }
  return characters;
}

/// Gives each character its direction, paragraph by paragraph.
void FindLevels(std::vector<Character>& p_characters, bool p_rightToLeft) {
  const auto isLeftToRight = [](const Character& p_character) { return p_character.code < 0x0590; };
  // No letter below 0x0590 runs from right to left, so such a text keeps the level 0 from Read.
  if (!p_rightToLeft && std::ranges::all_of(p_characters, isLeftToRight)) return;
  for (std::size_t first = 0; first < p_characters.size();) {
    std::size_t end = first;
    while (end < p_characters.size() && !IsLineEnd(p_characters[end].code)) ++end;
    const auto count = static_cast<FriBidiStrIndex>(end - first);
    std::vector<FriBidiChar> codes;
    for (std::size_t i = first; i < end; ++i) codes.push_back(p_characters[i].code);
    std::vector<FriBidiCharType> types(codes.size());
    std::vector<FriBidiBracketType> brackets(codes.size());
    std::vector<FriBidiLevel> levels(codes.size());
    fribidi_get_bidi_types(codes.data(), count, types.data());
    fribidi_get_bracket_types(codes.data(), count, types.data(), brackets.data());
    FriBidiParType direction = p_rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    // An empty line has nothing to hand over and counts as done. FriBidi returns zero on failure;
    // the line then takes the base direction throughout.
    const bool isDone = count == 0 || fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count,
                                                                          &direction, levels.data()) != 0;
    if (!isDone) std::ranges::fill(levels, static_cast<FriBidiLevel>(p_rightToLeft));
    for (std::size_t i = first; i < end; ++i) p_characters[i].level = static_cast<std::uint8_t>(levels[i - first]);
    first = end + 1;
  }
}

void FindFontsAndScripts(std::vector<Character>& p_characters, Font::Data& p_font) {
  hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
  const Character* before = nullptr;
  for (Character& character : p_characters) {
    character.script = hb_unicode_script(unicode, character.code);
    const bool isNeutral = character.script == HB_SCRIPT_COMMON || character.script == HB_SCRIPT_INHERITED;
    // Spaces, digits and punctuation have no script of their own. Taking over the one before keeps
    // "abc, def" from falling into several runs.
    if (isNeutral && before) character.script = before->script;
    // Marks and signs stay with the letters before them.
    const bool isInvisible = Unicode::IsInvisible(character.code);
    // Staying in the same file avoids needless runs, but a visible sign may stay only if that file
    // has it. Spaces are always looked up afresh.
    const bool staysWithBefore =
        isNeutral && before && character.code != ' ' && (isInvisible || before->file->Has(character.code));
    character.file = staysWithBefore ? before->file
                     : isInvisible   ? p_font.files.front().get()
                                     : &p_font.FileFor(character.code);
    // A line's first mark must not take its font or script from the line above.
    before = IsLineEnd(character.code) ? nullptr : &character;
  }
}

/// A symbol that no font has, such as a new emoji in a name, looks like a fault. A letter must be missed.
bool IsMissingSymbol(const Character& p_character) {
  return !IsLineEnd(p_character.code) && !Unicode::IsInvisible(p_character.code) &&
         !p_character.file->Has(p_character.code) &&
         hb_unicode_general_category(hb_unicode_funcs_get_default(), p_character.code) ==
             HB_UNICODE_GENERAL_CATEGORY_OTHER_SYMBOL;
}

/// With the spaces before them.
void LeaveOutMissingSymbols(std::vector<Character>& p_characters) {
  for (auto next = p_characters.begin(); next != p_characters.end();) {
    if (!IsMissingSymbol(*next)) {
      ++next;
      continue;
    }
    // A symbol takes one space with it, so "Ann ☺ B" keeps a single gap. The character after the
    // erased ones is tested next.
    const bool hasSpace = next != p_characters.begin() && (next - 1)->code == ' ';
    next = p_characters.erase(hasSpace ? next - 1 : next, next + 1);
  }
}

/// Shapes characters of one font, script and direction.
void ShapeRun(const std::vector<Character>& p_characters, std::size_t p_first, std::size_t p_end, hb_buffer_t* p_buffer,
              const Font::Data& p_font, ShapedText& p_shaped) {
  static const hb_feature_t sameWidthDigits{HB_TAG('t', 'n', 'u', 'm'), 1, 0, static_cast<unsigned>(-1)};
  const Character& start = p_characters[p_first];
  const bool isRightToLeft = start.level & 1;
  hb_buffer_clear_contents(p_buffer);
  for (std::size_t i = p_first; i < p_end; ++i) {
    // The cluster value is the index into p_characters, so each glyph leads back to its character.
    // Glyphs of merged characters share the lowest index.
    hb_buffer_add(p_buffer, p_characters[i].code, static_cast<unsigned>(i));
  }
  // Clearing the buffer also resets direction, script and language, and adding single code points
  // sets no content type, so all four are set for each run.
  hb_buffer_set_content_type(p_buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
  hb_buffer_set_direction(p_buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_set_script(p_buffer, start.script);
  hb_buffer_set_language(p_buffer, hb_language_get_default());
  hb_shape(start.file->Shaper(), p_buffer, &sameWidthDigits, p_font.hasEvenDigits ? 1 : 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(p_buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(p_buffer, &count);
  // With 1000 units per size, an advance of 500 becomes 0.5, which is 12 at size 24.
  const float scale = 1.0f / start.file->UnitsPerSize();
  const auto firstCluster = static_cast<std::ptrdiff_t>(p_shaped.clusters.size());
  for (unsigned i = 0; i < count;) {  // glyphs stand from left to right, whatever the direction
    const unsigned cluster = infos[i].cluster;
    const Character& character = p_characters[cluster];
    ShapedText::Cluster made;
    made.byte = character.byte;
    made.span = character.span;
    made.level = character.level;
    made.firstGlyph = static_cast<std::uint32_t>(p_shaped.glyphs.size());
    made.isSpace = character.code == ' ' || character.code == 0x3000;
    made.isJoining = Unicode::IsJoining(character.code);
    for (; i < count && infos[i].cluster == cluster; ++i) {
      const hb_glyph_position_t& position = positions[i];
      const Vector2 offset{static_cast<float>(position.x_offset) * scale,
                           static_cast<float>(position.y_offset) * scale};
      p_shaped.glyphs.push_back({start.file, infos[i].codepoint, Vector2{made.advance, 0} + offset});
      made.advance += static_cast<float>(position.x_advance) * scale;
      ++made.glyphCount;
    }
    // Added once per cluster, so marks don't widen it. A gap would tear joined letters apart.
    if (!made.isJoining) made.advance += p_font.tracking;
    p_shaped.clusters.push_back(made);
  }
  const auto run = p_shaped.clusters.begin() + firstCluster;
  // Brings the clusters into reading order. Their glyphs stay where they are, so firstGlyph
  // remains right.
  if (isRightToLeft) std::reverse(run, p_shaped.clusters.end());

  // A line may end after a cluster if it may after the cluster's last character.
  for (auto cluster = run; cluster != p_shaped.clusters.end(); ++cluster) {
    const auto next = cluster + 1 != p_shaped.clusters.end() ? (cluster + 1)->byte : ~0u;
    // Bytes rise through the list, so a binary search finds the cluster's first character. For a
    // ligature "fi" at byte 3 with the next cluster at 5, last then moves to the "i" at 4.
    auto last = std::ranges::lower_bound(p_characters, cluster->byte, {}, &Character::byte);
    while (last + 1 != p_characters.end() && last + 1 != p_characters.begin() + static_cast<std::ptrdiff_t>(p_end) &&
           (last + 1)->byte < next) {
      ++last;
    }
    cluster->mayBreakAfter = last + 1 != p_characters.end() && Unicode::MayBreakBetween(last->code, (last + 1)->code);
  }
}

struct BufferEnd {
  void operator()(hb_buffer_t* p_buffer) const { hb_buffer_destroy(p_buffer); }
};

}  // namespace

ShapedText ShapeText(std::string_view p_text, const TextFormat& p_format, std::vector<RichText::Span> p_spans) {
  const Ref<Font> chosen = p_format.font ? p_format.font : Ref<Font>(Font::Default());
  ShapedText shaped;
  shaped.spans = std::move(p_spans);
  shaped.level = p_format.rightToLeft ? 1 : 0;

  std::vector<Character> characters = Read(p_text, shaped.spans);
  FindLevels(characters, p_format.rightToLeft);
  Ref<Font> bold;  // of this text's bold parts
  const bool hasBold = std::ranges::any_of(shaped.spans, &RichText::Span::bold);
  FindFontsAndScripts(characters, chosen->GetData());
  LeaveOutMissingSymbols(characters);
  if (hasBold) {
    // Bold files are looked up for all characters, since a mark's file depends on what stands
    // before it. Missing symbols are gone by now, so both lists have the same indexes.
    std::vector<Character> copy = characters;
    FindFontsAndScripts(copy, Font::Find(Fonts::Bold)->GetData());
    for (std::size_t i = 0; i < characters.size(); ++i) {
      if (shaped.spans[characters[i].span].bold) characters[i].file = copy[i].file;
    }
  }

  static thread_local const std::unique_ptr<hb_buffer_t, BufferEnd> buffer(hb_buffer_create());
  shaped.glyphs.reserve(characters.size());
  shaped.clusters.reserve(characters.size() + 1);
  for (std::size_t first = 0; first < characters.size();) {
    const Character& start = characters[first];
    if (IsLineEnd(start.code)) {
      ShapedText::Cluster lineEnd;
      lineEnd.byte = start.byte;
      lineEnd.span = start.span;
      lineEnd.level = shaped.level;
      lineEnd.isLineEnd = true;
      shaped.clusters.push_back(lineEnd);
      ++first;
      continue;
    }
    // A new span ends the run even if only its colour differs, because a cluster can hold just one
    // span.
    std::size_t end = first + 1;
    while (end < characters.size() && !IsLineEnd(characters[end].code) && characters[end].file == start.file &&
           characters[end].level == start.level && characters[end].script == start.script &&
           characters[end].span == start.span) {
      ++end;
    }
    ShapeRun(characters, first, end, buffer.get(), chosen->GetData(), shaped);
    first = end;
  }

  const std::vector<Character> ellipsis{{U'…', static_cast<std::uint32_t>(p_text.size()), 0, shaped.level,
                                         &chosen->GetData().FileFor(U'…'), HB_SCRIPT_LATIN}};
  ShapeRun(ellipsis, 0, 1, buffer.get(), chosen->GetData(), shaped);
  // The "…" takes its size and style from the text's last cluster, wherever a line is cut later.
  // In an empty text it keeps span 0, so p_spans needs at least one entry.
  if (shaped.clusters.size() > 1) shaped.clusters.back().span = shaped.clusters[shaped.clusters.size() - 2].span;
  return shaped;
}

}  // namespace orlax
