/*
 * Holds a token's value, either a constant or the text of a key, and has MivoLocalization update
 * its handlers after it is set.
 */
#include "ui_kit/translations/MivoToken.h"

#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

void MivoToken::SetConstantValue(std::string p_value) {
  // Forgotten even when the value stays the same, or the next UpdateTranslation would put the old
  // key's text over the constant.
  _currentKey.clear();
  if (_value == p_value) return;
  _value = std::move(p_value);
  MivoLocalization::UpdateHandlers();
}

void MivoToken::SetDynamicValue(std::string p_key) {
  _currentKey = std::move(p_key);
  UpdateTranslation();
  MivoLocalization::UpdateHandlers();
}

void MivoToken::UpdateTranslation() {
  if (!_currentKey.empty()) _value = MivoLocalization::GetTranslationText(_currentKey, {}, true);
}

void MivoToken::Compile(const std::string&, const std::string&) {
  MivoLocalization::RegisterToken(*this);
}

}  // namespace orlax
