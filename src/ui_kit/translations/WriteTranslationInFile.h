#pragma once

#include <string_view>

namespace orlax {

/// Lists the keys that the application asks for, for translators. The list is Translations.txt in the persistent
/// folder, a JSON object with an empty text for each key. Off unless the file WriteTranslations.dat stands there when
/// the translation service starts.
namespace WriteTranslationInFile {

bool IsEnabled();
/// Starts with an empty list.
void Enable();
/// Only keys that a person wrote: no numbers, and no names of players.
void WriteInFile(std::string_view p_key);
/// Writes the file, if there are new keys.
void Write();

}  // namespace WriteTranslationInFile

}  // namespace orlax
