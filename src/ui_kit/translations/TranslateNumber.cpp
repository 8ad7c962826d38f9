/*
 * Puts numbers and units into the current language by looking up their parts with Translate, and
 * leaves as it is what has no point or no row in the table.
 */
#include "ui_kit/translations/TranslateNumber.h"

#include <algorithm>
#include <iterator>

#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/text/RichText.h"
#include "ui_kit/kit/TextKey.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

std::string TranslateNumber(std::string_view p_number) {
  const std::size_t point = p_number.find('.');
  if (point == std::string_view::npos) return std::string(p_number);
  // Only the first point gives way: "53.7" becomes "53", the mark and "7".
  return std::string(p_number.substr(0, point)) + Translate("DecimalMark", ".") +
         std::string(p_number.substr(point + 1));
}

namespace {

constexpr struct {
  std::string_view unit;
  TextKey key;
} s_units[] = {{"m", "Unit_Metres"},         {"km", "Unit_Kilometres"},
               {"Ft", "Unit_Feet"},          {"km/h", "Unit_KilometresPerHour"},
               {"mph", "Unit_MilesPerHour"}, {"min", "Unit_Minutes"}};

}  // namespace

std::string TranslateUnit(std::string_view p_unit) {
  // An empty or blank unit gives npos, which the minimum turns into the size, so that substr stays
  // in range. For " km" the start is 1: "km" is looked up, and the space is put back before the
  // result.
  const std::size_t start = std::min(p_unit.find_first_not_of(' '), p_unit.size());
  const auto known = std::ranges::find(s_units, p_unit.substr(start), [](const auto& p_row) { return p_row.unit; });
  if (known == std::end(s_units)) return std::string(p_unit);
  // The last argument keeps the first letter small, or "km" would become "Km".
  return std::string(p_unit.substr(0, start)) + Translate(known->key.Key(), known->unit, false);
}

void WriteUnit(Label& p_label, std::string_view p_unit) {
  const std::string unit = TranslateUnit(p_unit);
  Write(p_label, unit);
  // The label's parent must hold the row's LinearGroup. The order is set both ways, so a row used
  // again for a Latin unit turns back.
  p_label.Object().Parent()->GetComponent<LinearGroup>()->SetReversed(HasRightToLeftLetters(unit));
}

}  // namespace orlax
