#pragma once

#include "engine/scene/Template.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

/// The translation service, with the languages that the application knows: English, French and Arabic.
extern const Template<TranslationsApiManager> TranslationsTemplate;

}  // namespace orlax
