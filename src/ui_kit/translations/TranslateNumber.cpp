#include "ui_kit/translations/TranslateNumber.h"

#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

std::string TranslateNumber(std::string_view p_number) {
  const std::size_t point = p_number.find('.');
  if (point == std::string_view::npos) return std::string(p_number);
  return std::string(p_number.substr(0, point)) + Translate("DecimalMark", ".") +
         std::string(p_number.substr(point + 1));
}

}  // namespace orlax
