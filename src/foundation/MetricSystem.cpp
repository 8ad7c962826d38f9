/*
 * Chooses a unit system for each category from the device's country, and measures battery use
 * against a level noted at wake. Initialize sets a common system and then makes its exceptions;
 * SystemFor reads the result. Both the table and the start level are process-wide, so the battery
 * level is shared by all instances of the component.
 */
#include "foundation/MetricSystem.h"

#include <map>

#include "engine/core/ProcessWide.h"
#include "engine/files/Device.h"
#include "engine/maths/Scalar.h"

namespace orlax {

std::string SystemLocaleHelper::GetCountryCode() {
  const std::string& country = Device().country;
  return country.empty() ? "FR" : country;
}

namespace {
// A category that was never set reads as Metric, the enum's zero value, so asking before
// Initialize gives metric units.
ProcessWide<std::map<MetricCategory, MetricSystem>> s_systems;

struct StartLevel {
  int percent = 100;
};
ProcessWide<StartLevel> s_startBatteryLevel;
}  // namespace

void MetricSystemManager::Initialize() {
  const std::string country = SystemLocaleHelper::GetCountryCode();
  const bool imperial = country == "US" || country == "LR" || country == "MM";
  // Must come before the exceptions below, as it overwrites every category.
  SetAll(imperial ? MetricSystem::Imperial : MetricSystem::Metric);
  if (country == "GB") {  // miles on the road, kilograms on the scales
    (*s_systems)[MetricCategory::Distance] = MetricSystem::Imperial;
    (*s_systems)[MetricCategory::Speed] = MetricSystem::Imperial;
  }
}

void MetricSystemManager::SetAll(MetricSystem p_system) {
  // Goes through the enum's list of names, so a category added there is covered too.
  for (const auto& entry : EnumNamesOf(MetricCategory())) (*s_systems)[entry.value] = p_system;
}

MetricSystem MetricSystemManager::SystemFor(MetricCategory p_category) {
  return (*s_systems)[p_category];
}

float MetricSystemManager::ConvertSpeedToKmh(float p_metersPerSecond) {
  return p_metersPerSecond * 3.6f;
}

int BatteryInfos::GetBatteryLevel() {
  return RoundToInt(Device().battery() * 100.0f);
}

int BatteryInfos::DiffBattery() {
  const int level = GetBatteryLevel();
  // A start of 80 and a level of 65 give 15; charging makes the result negative. Until OnWake has
  // run, the start counts as 100.
  return level < 0 || s_startBatteryLevel->percent < 0 ? 0 : s_startBatteryLevel->percent - level;
}

void BatteryInfos::OnWake() {
  s_startBatteryLevel->percent = GetBatteryLevel();
}

}  // namespace orlax
