/*
 * Translates a document in place by a fixed table whose English column is the key. Translate walks
 * through lists and maps and hands the texts of certain fields to Translated, which looks them up
 * with their number cut out and then puts the number back. Texts that the table doesn't hold stay
 * as they are.
 */
#include "sample_match/DocumentWords.h"

#include <algorithm>
#include <iterator>

namespace orlax::sample {

namespace {

struct Words {
  std::string_view english, french, arabic;

  std::string_view In(std::string_view p_language) const {
    // A language other than these falls back to English.
    return p_language == "French" ? french : p_language == "Arabic" ? arabic : english;
  }
};

// An entry with "#" has it in all three languages, or the number would be lost in one of them.
constexpr Words s_names[] = {
    {"First half", "Première mi-temps", "الشوط الأول"},
    {"Second half", "Seconde mi-temps", "الشوط الثاني"},
    {"Last # minutes", "# dernières minutes", "آخر # دقائق"},
    {"First quarter", "Premier quart-temps", "الربع الأول"},
    {"Second quarter", "Deuxième quart-temps", "الربع الثاني"},
    {"Third quarter", "Troisième quart-temps", "الربع الثالث"},
    {"Fourth quarter", "Quatrième quart-temps", "الربع الرابع"},
    {"End of quarter #", "Fin du quart-temps #", "نهاية الربع #"},
    {"Rushing yards", "Yards à la course", "ياردات الركض"},
    {"Game, set and match", "Jeu, set et match", "شوط ومجموعة ومباراة"},
    {"Match point saved", "Balle de match sauvée", "إنقاذ نقطة المباراة"},
    {"Wins the set", "Remporte le set", "الفوز بالمجموعة"},
    {"Set point saved", "Balle de set sauvée", "إنقاذ نقطة المجموعة"},
    {"Break of serve", "Break", "كسر الإرسال"},
    {"#-shot rally", "Échange de # coups", "عدد ضربات التبادل: #"},
    {"Ace at # mph under pressure", "Ace à # mph sous pression", "إرسال ساحق تحت الضغط بسرعة # ميل/س"}};

/// In the language, when it is known. The number that it may hold stands as "#" in the words.
std::string Translated(const std::string& p_text, std::string_view p_language) {
  constexpr std::string_view digits = "0123456789";
  // Only the first run of digits is taken out. "Last 15 minutes" becomes "Last # minutes", is
  // found, and gives "# dernières minutes" and then "15 dernières minutes". Without digits both
  // positions are the text's length and the number is empty.
  const std::size_t first = std::min(p_text.find_first_of(digits), p_text.size());
  const std::size_t end = std::min(p_text.find_first_not_of(digits, first), p_text.size());
  const std::string number = p_text.substr(first, end - first);
  const std::string words = number.empty() ? p_text : p_text.substr(0, first) + "#" + p_text.substr(end);
  const auto known = std::ranges::find(s_names, words, &Words::english);
  if (known == std::end(s_names)) return p_text;
  std::string text(known->In(p_language));
  if (const std::size_t place = text.find('#'); place != std::string::npos) text.replace(place, 1, number);
  return text;
}

}  // namespace

void DocumentWords::Translate(Value& p_document, std::string_view p_language) {
  if (p_document.IsList()) {
    for (Value& item : p_document.ChangeItems()) Translate(item, p_language);
  } else if (p_document.IsMap()) {
    for (auto& [name, value] : p_document.ChangeMembers()) {
      // Such a field may also hold a map or a list; then it is no text to translate, but is
      // searched like any other value.
      const bool isName = value.IsText() && (name == "name" || name == "label" || name == "insight");
      if (isName) value = Translated(value.AsText(), p_language);
      Translate(value, p_language);
    }
  }
}

}  // namespace orlax::sample
