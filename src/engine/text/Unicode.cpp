/*
 * Decodes UTF-8 and sorts characters for shaping and line breaking, by fixed ranges or HarfBuzz's
 * tables. The functions keep no state; Next alone changes something, its caller's position.
 */
#include "engine/text/Unicode.h"

#include <hb.h>

namespace orlax::Unicode {

namespace {

/// Of any script.
bool IsLetter(char32_t p_character) {
  const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), p_character);
  // Relies on HarfBuzz listing its five letter categories one after another, from lowercase to
  // uppercase.
  return kind >= HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER && kind <= HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER;
}

}  // namespace

// p_at must lie within the text, and moves on by at least one byte even for broken input, so loops
// end. E2 80 A6 gives 0x2026. If a sequence breaks off, the byte that doesn't belong is left for
// the next call.
char32_t Next(std::string_view p_text, std::size_t& p_at) {
  constexpr char32_t Invalid = 0xFFFD;
  const auto first = static_cast<unsigned char>(p_text[p_at++]);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 && first < 0xF5   ? 3
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xC2 && first < 0xE0 ? 1
                                                   : 0;
  if (more == 0) return Invalid;
  char32_t character = first & (0x3Fu >> more);
  for (int i = 0; i < more; ++i) {
    if (p_at >= p_text.size() || (static_cast<unsigned char>(p_text[p_at]) & 0xC0) != 0x80) return Invalid;
    character = character << 6 | (static_cast<unsigned char>(p_text[p_at++]) & 0x3F);
  }
  constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000};
  // Rejects overlong forms, surrogates and values beyond Unicode; the whole sequence then counts
  // as one invalid character.
  if (character < Least[more] || (character >= 0xD800 && character < 0xE000) || character > 0x10FFFF) return Invalid;
  return character;
}

bool IsIdeographic(char32_t p_character) {
  return (p_character >= 0x2E80 && p_character <= 0xA4CF) || (p_character >= 0xAC00 && p_character <= 0xD7FF) ||
         (p_character >= 0xF900 && p_character <= 0xFAFF) || (p_character >= 0xFF00 && p_character <= 0xFFEF) ||
         (p_character >= 0x20000 && p_character <= 0x3FFFF);
}

bool MayBreakBetween(char32_t p_first, char32_t p_second) {
  constexpr std::u32string_view Opening = U"([{（［｛「『【〈《〔“‘";
  constexpr std::u32string_view Closing =
      U")]}）］｝」』】〉》〕”’、。，．：；！？!?,.:;%ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
  constexpr std::u32string_view NeverFirst = U"/!?:;";  // not even after a space: between names, or as French sets them
  constexpr char32_t ZeroWidthSpace = 0x200B;
  const auto isSpace = [](char32_t c) { return c == ' ' || c == '\t' || c == ZeroWidthSpace || c == 0x3000; };
  if (isSpace(p_second)) return false;  // spaces hang at the end of the line that they follow
  // In "A / B" the line can't end before the slash, only after the space behind it.
  if (isSpace(p_first)) return NeverFirst.find(p_second) == NeverFirst.npos;
  // "well-known" may part after its hyphen, "3-1" may not.
  if (p_first == '-' || p_first == 0x2013 || p_first == 0x2014) return IsLetter(p_second);  // but not within a score
  if (!IsIdeographic(p_first) && !IsIdeographic(p_second)) return false;
  // One ideographic neighbour is enough for a break, unless it would leave an opening bracket at a
  // line's end or put a closing sign at a line's start.
  return Opening.find(p_first) == Opening.npos && Closing.find(p_second) == Closing.npos;
}

bool IsInvisible(char32_t p_character) {
  return p_character < 0x20 || (p_character >= 0x200B && p_character <= 0x200F) ||
         (p_character >= 0x202A && p_character <= 0x202E) || (p_character >= 0x2060 && p_character <= 0x2069) ||
         (p_character >= 0xFE00 && p_character <= 0xFE0F) || p_character == 0xFEFF || p_character == 0xAD;
}

bool IsJoining(char32_t p_character) {
  return (p_character >= 0x0600 && p_character <= 0x08FF) || (p_character >= 0xFB50 && p_character <= 0xFEFC);
}

}  // namespace orlax::Unicode
