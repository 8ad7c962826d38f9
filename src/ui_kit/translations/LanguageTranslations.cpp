/*
 * Gives the name of one language as it is written in another, from a fixed nine by nine table.
 * Both names are searched in the same list, and their positions there become the row and the
 * column.
 */
#include "ui_kit/translations/LanguageTranslations.h"

#include <algorithm>
#include <array>

namespace orlax {

namespace {

// Both rows and columns are in this order.
constexpr std::array<std::string_view, 9> s_languages{"English", "French",  "Arabic",     "German",    "Spanish",
                                                      "Chinese", "Italian", "Portuguese", "Indonesian"};
// The row is the language that is named, the column the one it is written in. A language added to
// s_languages needs a row and a column here at the same position.
constexpr std::string_view s_names[9][9] = {
    {"English", "Anglais", "إنجليزي", "Englisch", "Inglés", "英语", "Inglese", "Inglês", "Bahasa inggris"},
    {"French", "Français", "فرنسي", "Französisch", "Francés", "法语", "Francese", "Francês", "Perancis"},
    {"Arabic", "Arabe", "عربي", "Arabisch", "Arábica", "阿拉伯", "Arabo", "Árabe", "Arab"},
    {"German", "Allemand", "ألمانية", "Deutsch", "Alemán", "德语", "Tedesco", "Alemão", "Jerman"},
    {"Spanish", "Espagnol", "الأسبانية", "Spanisch", "Español", "西班牙语", "Spagnolo", "Espanhol", "Orang Spanyol"},
    {"Chinese", "Chinois", "صينى", "Chinesisch", "Chino", "中国人", "Cinese", "Chinês", "Cina"},
    {"Italian", "Italien", "ايطالي", "Italienisch", "Italiano", "意大利语", "Italiano", "Italiano", "Italia"},
    {"Portuguese", "Portugais", "البرتغالية", "Portugiesisch", "Portugués", "葡萄牙语", "Portoghese", "Português",
     "Portugis"},
    {"Indonesian", "Indonésien", "الاندونيسية", "Indonesisch", "Indonesio", "印度尼西亚", "Indonesiano", "Indonésio",
     "Bahasa Indonesia"}};

}  // namespace

std::string_view LanguageTranslations::TranslateLanguage(std::string_view p_language, std::string_view p_writtenIn) {
  const auto row = std::ranges::find(s_languages, p_language);
  const auto column = std::ranges::find(s_languages, p_writtenIn);
  // The match is exact, so "french" ends here.
  if (row == s_languages.end() || column == s_languages.end()) return {};
  // French written in German is row 1, column 3: "Französisch".
  return s_names[row - s_languages.begin()][column - s_languages.begin()];
}

}  // namespace orlax
