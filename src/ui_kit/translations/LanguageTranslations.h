#pragma once

#include <string_view>

namespace orlax::LanguageTranslations {

/// The name of a language in another one, both given by their English names; empty when we don't know.
std::string_view TranslateLanguage(std::string_view p_language, std::string_view p_writtenIn);

}  // namespace orlax::LanguageTranslations
