#pragma once

#include <algorithm>
#include <string_view>

namespace orlax {

/// Names a text of the translations. One that the English file lacks doesn't compile; add it there, and to the other
/// languages.
///
///   Text(panel, Type::Title, "Retry_Btn");
///
/// Keys that are only known while the program runs are for the translations themselves.
class TextKey {
 public:
  template <std::size_t Size>
  consteval TextKey(const char (&p_key)[Size]) : _key(p_key, Size - 1) {
    if (!std::ranges::binary_search(All, _key))
      throw "this key is missing in assets/Translations/EnglishTranslations.txt";
  }

  constexpr std::string_view Key() const { return _key; }

  static constexpr std::string_view All[] = {
#include "ui_kit/kit/TextKeys.inc"
  };

 private:
  std::string_view _key;
};

}  // namespace orlax
