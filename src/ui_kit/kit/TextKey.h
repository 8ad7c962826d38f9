#pragma once

#include <algorithm>
#include <span>
#include <string_view>

namespace orlax {

/// Names a text of the translations. One that the English file lacks doesn't compile; add it there, and to the other
/// languages.
///
///   Text(panel, Type::Title, "Retry_Btn");
///
/// Keys that are only known while the program runs are for the translations themselves, or `Unchecked`.
class TextKey {
 public:
  template <std::size_t Size>
  consteval TextKey(const char (&p_key)[Size]) : _key(p_key, Size - 1) {
    if (!IsKnown(_key)) throw "this key is missing in assets/Translations/EnglishTranslations.txt";
  }

  /// One that a configuration names, or English words for testers. They have to outlive it.
  static constexpr TextKey Unchecked(std::string_view p_key) { return TextKey(p_key); }

  constexpr std::string_view Key() const { return _key; }

  static std::span<const std::string_view> All();

 private:
  explicit constexpr TextKey(std::string_view p_key) : _key(p_key) {}

  static consteval bool IsKnown(std::string_view p_key) {
    constexpr std::string_view all[] = {ORLAX_TEXT_KEYS};  // see cmake/KnownNames.cmake
    return std::ranges::binary_search(all, p_key);
  }

  std::string_view _key;
};

}  // namespace orlax
