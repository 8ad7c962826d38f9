#pragma once

#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

enum class Sport;

/// The application's texts are those of tennis and football. What a sport calls otherwise.
TranslationsApiManager::Replacements WordsOf(Sport p_sport);

}  // namespace orlax
