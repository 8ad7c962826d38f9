#pragma once

#include "engine/scene/Template.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

/// The translation service, with the languages that the application is delivered in: English, French and Arabic. Those
/// that a client has besides are added when it is configured.
extern const Template<TranslationsApiManager> TranslationsTemplate;

/// Lets the service load one more language, by its English name.
void AddLanguageFile(SceneObject& p_service, const std::string& p_language, std::vector<std::string> p_cultures);

}  // namespace orlax
