/*
 * Turns keys into texts and puts texts on labels in the right direction. Translate asks
 * MivoLocalization and falls back on what it was given; Write and WriteRich then judge the
 * direction by the letters of the text itself, and by the current language only when scripts are
 * mixed. Names and figures that never were keys can therefore be written the same way.
 */
#include "ui_kit/translations/TranslationsExtensions.h"

#include "engine/interface/Label.h"
#include "engine/text/RichText.h"
#include "foundation/Extensions.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

std::string Translate(std::string_view p_key, std::string_view p_fallback, bool p_firstLetterUpperCase,
                      bool p_useSecurityLanguage) {
  const std::string_view fallback = p_fallback.empty() ? p_key : p_fallback;
  std::string text = p_useSecurityLanguage ? MivoLocalization::GetSecurityLanguageTranslationText(p_key, fallback, true)
                                           : MivoLocalization::GetTranslationText(p_key, fallback, true);
  // Also covers a text that was found but is empty, so the result is empty only if key and
  // fallback both are.
  if (text.empty()) text = fallback;
  // The first letter is left alone when the current language runs from right to left, even if the
  // text is a Latin fallback.
  return p_firstLetterUpperCase && !MivoLocalization::CurrentLanguageIsRTL() ? FirstLetterToUpperCase(text) : text;
}

std::string WithNames(std::string_view p_text, const std::string& p_first, const std::string& p_second) {
  const std::size_t first = p_text.find('#');
  if (first == std::string_view::npos) {
    // Without a "#" the text goes between the names: "defeats" with "Ann" and "Bea" gives "Ann
    // defeats Bea". An empty second name leaves no space at the end.
    return p_first + " " + std::string(p_text) + (p_second.empty() ? "" : " " + p_second);
  }
  std::string sentence(p_text);
  if (const std::size_t second = p_text.find('#', first + 1); second != std::string_view::npos) {
    // The later place is filled first, so that the position of the earlier one still holds
    // whatever the length of the name.
    sentence.replace(second, 1, p_second);
  }
  return sentence.replace(first, 1, p_first);
}

namespace {

bool IsDigit(char p_letter) {
  return p_letter >= '0' && p_letter <= '9';
}

/// Length of what may stand between the two figures of a score, a time or a date: "-", " - ", "–", ":", "/".
std::size_t SeparatorAt(std::string_view p_text) {
  const std::size_t before = p_text.starts_with(' ') ? 1 : 0;
  for (const std::string_view sign : {"-", "–", ":", "/"}) {
    if (!p_text.substr(before).starts_with(sign)) continue;
    const std::size_t length = before + sign.size();
    // The length is in bytes, so "–" counts for more than one. At most one space on each side
    // belongs to the separator: " - " gives 3, and a space without a sign gives 0.
    return length + (p_text.substr(length).starts_with(' ') ? 1 : 0);
  }
  return 0;
}

/// Scores and times keep their order within a text from right to left.
std::string KeepFiguresInOrder(std::string_view p_text) {
  // Unicode's left-to-right isolate and the mark that ends it: what stands between them keeps its
  // own order and doesn't disturb the text around it.
  constexpr std::string_view start = "\u2066", end = "\u2069";
  std::string result;
  for (std::size_t at = 0; at < p_text.size();) {
    std::size_t length = 0;
    int figures = 0;
    // Gathers figures joined by separators, from the present place on. In "6-4 7-5" it takes "6",
    // "-" and "4", then stops, as a space alone is no separator; "7-5" becomes a run of its own.
    while (at + length < p_text.size() && IsDigit(p_text[at + length])) {
      while (at + length < p_text.size() && IsDigit(p_text[at + length])) ++length;
      ++figures;
      const std::size_t separator = SeparatorAt(p_text.substr(at + length));
      const std::size_t next = at + length + separator;
      // A separator counts only with a digit after it, so the hyphen in "6-a" stays outside the
      // run.
      if (separator == 0 || next >= p_text.size() || !IsDigit(p_text[next])) break;
      length += separator;
    }
    if (figures > 1) {
      result.append(start).append(p_text.substr(at, length)).append(end);
    } else {
      // A lone figure such as "12" is copied whole and unmarked. Anything else goes on by one
      // byte, without which the loop would never end; letters of several bytes come out whole, as
      // their bytes follow each other.
      length = std::max<std::size_t>(length, 1);
      result += p_text.substr(at, length);
    }
    at += length;
  }
  return result;
}

/// A text of one script goes its way; one of both goes the way of the language.
bool IsFromRightToLeft(std::string_view p_text) {
  if (!HasRightToLeftLetters(p_text)) return false;
  // Only unaccented letters are looked for; digits and signs don't make a text mixed.
  const bool hasLatin = std::ranges::any_of(p_text, [](char p_letter) {
    return (p_letter >= 'A' && p_letter <= 'Z') || (p_letter >= 'a' && p_letter <= 'z');
  });
  return !hasLatin || MivoLocalization::CurrentLanguageIsRTL();
}

}  // namespace

void Write(Label& p_label, std::string_view p_text) {
  const bool isRightToLeft = IsFromRightToLeft(p_text);
  p_label.SetRightToLeft(isRightToLeft);
  p_label.SetText(isRightToLeft ? KeepFiguresInOrder(p_text) : std::string(p_text));
}

void WriteRich(Label& p_label, std::string_view p_text) {
  // Judged without the tags, whose Latin letters would make a purely Arabic text look mixed.
  p_label.SetRightToLeft(IsFromRightToLeft(RichText::Parse(p_text).text));
  p_label.SetRichText(std::string(p_text));
}

}  // namespace orlax
