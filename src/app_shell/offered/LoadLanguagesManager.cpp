/*
 * Sets up translations when the scene wakes: the configuration first, then the texts of the
 * current language from a URL, and last the styles for its alphabet.
 */
#include "app_shell/offered/LoadLanguagesManager.h"

#include <algorithm>

#include "app_shell/config/OrlaxConfigManager.h"
#include "ui_kit/styles/UIStylesAppliedConfiguration.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

void LoadLanguagesManager::OnWake() {
  using Translations = TranslationsApiManager;
  Translations::SetTranslationsConfig(OrlaxConfigManager::TranslationsInfos());
  const std::string language = Translations::CurrentLanguage();
  Translations::BuildApi(
      {Translations::FileLocationType::Url, OrlaxConfigManager::BuildTranslationPathFromLanguage(language)});
  Translations::CheckSecurityLanguage();
  Translations::SetOtherAlphabetLanguages(OtherAlphabetLanguages);
  // Needs an exact match: with "ja" in the list, the language "ja" gives "OtherAlphabet", and one
  // that isn't listed gives "European".
  const bool isOther = std::ranges::count(OtherAlphabetLanguages, language) > 0;
  UIStylesAppliedConfiguration::SetPlatformAndLanguage("Android", isOther ? "OtherAlphabet" : "European");
}

}  // namespace orlax
