/*
 * Keeps one content for each language and, when compiled, writes the fitting one into the
 * translation registered under the object's name. Changes to the entries ask the service for a
 * delayed update.
 */
#include "ui_kit/offered/MivoPhrase.h"

#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

Ref<MivoPhrase> MivoPhrase::AddPhrase(const std::string& p_name) {
  const auto core = MivoLocalization::Instance();
  if (!core || p_name.empty()) return {};
  return SceneObject::Create(p_name, &core->Object()).AddComponent<MivoPhrase>();
}

void MivoPhrase::AddEntry(const std::string& p_language, MivoTranslation::Content p_content) {
  _Entries[p_language] = std::move(p_content);
  MivoLocalization::DelayUpdateTranslations();
}

void MivoPhrase::RemoveTranslation(const std::string& p_language) {
  _Entries.erase(p_language);
  MivoLocalization::DelayUpdateTranslations();
}

void MivoPhrase::Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) {
  MivoTranslation* place = MivoLocalization::RegisterTranslation(Name());
  if (!place) return;
  // An entry in the primary language replaces whatever is there and marks it as primary.
  if (const auto entry = _Entries.find(p_primaryLanguage); entry != _Entries.end()) {
    *place = {entry->second, true};
  } else if (const auto other = _Entries.find(p_secondaryLanguage); other != _Entries.end() && !place->Primary) {
    // The second language only fills in while nothing primary is there, and leaves the mark unset,
    // so a primary entry can still replace it.
    place->Data = other->second;
  }
}

}  // namespace orlax
