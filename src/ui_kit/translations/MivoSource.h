#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace orlax {

/// Something that texts come from: the file of a language, a phrase, a token. Counts while it is enabled.
class MivoSource : public Component {
 public:
  /// Adds what it has to the tables of MivoLocalization. Texts of the primary language win over the secondary one's.
  virtual void Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) = 0;
  /// What it has loaded is out of date.
  virtual void ClearLoadedTranslations() {}

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace orlax
