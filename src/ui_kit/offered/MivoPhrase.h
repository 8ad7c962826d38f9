#pragma once

#include <map>
#include <string>

#include "ui_kit/translations/MivoSource.h"
#include "ui_kit/translations/MivoTranslation.h"

namespace orlax {

/// One text, picture, font or material for each language, under the name of its object:
///
///   const auto flag = MivoPhrase::AddPhrase("Flag");
///   flag->AddEntry("English", Sprite{english});
///   flag->AddEntry("French", Sprite{french});
class MivoPhrase final : public MivoSource {
 public:
  /// A new one below the translation service; none without a name or a service.
  static Ref<MivoPhrase> AddPhrase(const std::string& p_name);

  /// Takes the place of what the language had.
  void AddEntry(const std::string& p_language, MivoTranslation::Content p_content);
  void RemoveTranslation(const std::string& p_language);

  void Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) override;

 private:
  std::map<std::string, MivoTranslation::Content> _Entries;
};

}  // namespace orlax
