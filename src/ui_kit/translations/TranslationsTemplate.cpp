/*
 * Builds the translation service as a small tree: MivoLocalization and the manager on the root,
 * and below it one child for each language, named after it. The template and SetTranslationsConfig
 * both add languages through AddLanguageFile, so a late one is set up like a delivered one.
 */
#include "ui_kit/translations/TranslationsTemplate.h"

#include <algorithm>

#include "ui_kit/translations/MivoLanguageJSON.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

namespace {

constexpr std::string_view s_rightToLeft[] = {"Arabic", "Hebrew", "Persian", "Urdu"};

}  // namespace

void AddLanguageFile(SceneObject& p_service, const std::string& p_language, std::vector<std::string> p_cultures) {
  // Compared letter by letter with the English name; a language missing from the table counts as
  // left to right.
  const bool isReverse = std::ranges::count(s_rightToLeft, p_language) > 0;
  SceneObject::Create(p_language, &p_service).AddComponent<MivoLanguageJSON>(p_language, isReverse);
  MivoLocalization::AddLanguage(p_language, std::move(p_cultures));
}

const Template<TranslationsApiManager> TranslationsTemplate(
    "Translations", [](SceneObject& p_root) -> TranslationsApiManager& {
      // Stands there before AddLanguageFile tells it of the first language.
      p_root.AddComponent<MivoLocalization>();
      AddLanguageFile(p_root, "English", {"en-US", "en-GB"});
      AddLanguageFile(p_root, "French", {"fr-FR", "fr-BE", "fr-CA", "fr-CH"});
      AddLanguageFile(p_root, "Arabic", {"ar-AE", "ar-EG", "ar-MA", "ar-SA"});
      return p_root.AddComponent<TranslationsApiManager>();
    });

}  // namespace orlax
