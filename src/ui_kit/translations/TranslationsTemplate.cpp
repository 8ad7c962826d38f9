#include "ui_kit/translations/TranslationsTemplate.h"

#include "ui_kit/translations/MivoLanguageJSON.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

const Template<TranslationsApiManager> TranslationsTemplate(
    "Translations", [](SceneObject& p_root) -> TranslationsApiManager& {
      p_root.AddComponent<MivoLocalization>();
      const auto add = [&](const char* p_name, bool p_isReverseLanguage, std::vector<std::string> p_cultures) {
        SceneObject::Create(p_name, &p_root).AddComponent<MivoLanguageJSON>(p_name, p_isReverseLanguage);
        MivoLocalization::AddLanguage(p_name, std::move(p_cultures));
      };
      add("English", false, {"en-US", "en-GB"});
      add("French", false, {"fr-FR", "fr-BE", "fr-CA", "fr-CH"});
      add("Arabic", true, {"ar-AE", "ar-EG", "ar-MA", "ar-SA"});
      return p_root.AddComponent<TranslationsApiManager>();
    });

}  // namespace orlax
