#pragma once

#include <string>

#include "ui_kit/translations/MivoSource.h"

namespace orlax {

/// A value with a name, which texts hold between braces: "{player} serves". Its name is that of its object.
class MivoToken final : public MivoSource {
 public:
  const std::string& Value() const { return _value; }
  /// All texts on the screen that are translated show it at once.
  void SetConstantValue(std::string p_value);
  /// The value is the text of that key, in whatever language is shown.
  void SetDynamicValue(std::string p_key);
  /// Reads the text of its key again.
  void UpdateTranslation();

  void Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) override;

 private:
  std::string _value;
  std::string _currentKey;  // empty for a constant value
};

}  // namespace orlax
