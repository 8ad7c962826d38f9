/*
 * Replaces texts in documents with the words of a sport or a language. Adapt overwrites entries of
 * a text table by key, so that ice hockey, basketball and American football get their own terms,
 * while any other match keeps what it has. Translate walks through a whole document and exchanges
 * known English names and labels in place. Both read constant tables through the same choice of
 * language.
 */
#include "sample_match/teams/SportWords.h"

#include <algorithm>
#include <iterator>

namespace orlax::sample {

namespace {

struct Words {
  std::string_view key, english, french, arabic;

  // Any language other than these two gets English, also an unknown or empty one.
  std::string_view In(std::string_view p_language) const {
    return p_language == "French" ? french : p_language == "Arabic" ? arabic : english;
  }
};

// The left and right halves belong together and must join to the full word, as OVER and TIME or
// PROLON and GATION do.
constexpr Words s_notFootball[] = {{"FullTime", "Final", "Fin du match", "نهاية المباراة"},
                                   {"FullTime_Full", "Final", "Fin du match", "نهاية المباراة"},
                                   {"Animations_EndPanel_FullTime", "Final", "Fin du match", "نهاية المباراة"},
                                   {"ExtraTime_Full", "Overtime", "Prolongation", "الوقت الإضافي"},
                                   {"Animations_ExtraTime_Truncated_Left", "OVER", "PROLON", "الوقت"},
                                   {"Animations_ExtraTime_Truncated_Right", "TIME", "GATION", "الإضافي"}};
constexpr Words s_hockey[] = {{"HalfTime", "Intermission", "Entracte", "استراحة"},
                              {"HalfTime_Full", "Intermission", "Entracte", "وقت الاستراحة"},
                              {"Animations_HalfTime_Truncated_Left", "INTER", "ENTR", "وقت"},
                              {"Animations_HalfTime_Truncated_Right", "MISSION", "ACTE", "الاستراحة"},
                              {"Penalties_Full", "Shootout", "Fusillade", "رميات الترجيح"},
                              {"Animations_Penalties_Truncated_Left", "SHOOT", "FUSIL", "رميات"},
                              {"Animations_Penalties_Truncated_Right", "OUT", "LADE", "الترجيح"}};
// These are looked up by their English text, so that column must match the documents letter by
// letter. The key isn't read.
constexpr Words s_names[] = {{{}, "First half", "Première mi-temps", "الشوط الأول"},
                             {{}, "Second half", "Seconde mi-temps", "الشوط الثاني"},
                             {{}, "Last 10 minutes", "10 dernières minutes", "آخر 10 دقائق"},
                             {{}, "First quarter", "Premier quart-temps", "الربع الأول"},
                             {{}, "Second quarter", "Deuxième quart-temps", "الربع الثاني"},
                             {{}, "Third quarter", "Troisième quart-temps", "الربع الثالث"},
                             {{}, "Fourth quarter", "Quatrième quart-temps", "الربع الرابع"},
                             {{}, "Rushing yards", "Yards à la course", "ياردات الركض"}};

}  // namespace

void SportWords::Adapt(Value& p_texts, std::string_view p_match, std::string_view p_language) {
  // Takes any of the tables, whatever its length.
  const auto take = [&](const auto& p_words) {
    for (const Words& words : p_words) p_texts.Set(words.key, words.In(p_language));
  };
  if (p_match == "ice-hockey") take(s_hockey);
  // Ice hockey takes both tables. They share no key, so their order doesn't matter.
  if (p_match == "ice-hockey" || p_match == "basketball" || p_match == "american-football") take(s_notFootball);
}

// Goes down through lists and maps to any depth. The document must still be in English: once a
// name is in French, a second call for Arabic no longer finds it.
void SportWords::Translate(Value& p_document, std::string_view p_language) {
  if (p_document.IsList()) {
    for (Value& item : p_document.ChangeItems()) Translate(item, p_language);
  } else if (p_document.IsMap()) {
    for (auto& [name, value] : p_document.ChangeMembers()) {
      // Only texts directly under these two names are exchanged, so the same words elsewhere, such
      // as in a plain list, stay as they are.
      const bool isName = value.IsText() && (name == "name" || name == "label");
      const auto known = isName ? std::ranges::find(s_names, value.AsText(), &Words::english) : std::end(s_names);
      // An unknown text is left alone.
      if (known != std::end(s_names)) value = known->In(p_language);
      Translate(value, p_language);
    }
  }
}

}  // namespace orlax::sample
