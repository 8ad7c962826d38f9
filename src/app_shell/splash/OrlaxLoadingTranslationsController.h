#pragma once

#include <string>
#include <vector>

#include "app_shell/splash/SplashLoadingSteps.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

/// Gets the texts of the person's language, from where the remote configuration says, else from the client's folder.
class OrlaxLoadingTranslationsController final : public LoadingTranslationsController {
 public:
  /// Those that aren't written in Latin letters. Set by the scene.
  std::vector<std::string> OtherAlphabetLanguages;
  TranslationsApiManager::Replacements Replacements;  // likewise

  void LoadStreamingAssetsTranslations() override;
  Task<std::string> LoadTranslations() override;
};

}  // namespace orlax
