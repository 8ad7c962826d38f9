#pragma once

#include <string>

#include "engine/core/EnumNames.h"
#include "engine/scene/Component.h"

namespace orlax {

namespace SystemLocaleHelper {
/// Two capital letters; "FR" when the device doesn't tell.
std::string GetCountryCode();
}  // namespace SystemLocaleHelper

enum class MetricCategory { Length, Distance, Speed, Weight };
ORLAX_ENUM_NAMES(MetricCategory, Length, Distance, Speed, Weight)
enum class MetricSystem { Metric, Imperial };
ORLAX_ENUM_NAMES(MetricSystem, Metric, Imperial)

/// The units that people of the device's country are used to.
namespace MetricSystemManager {
void Initialize();
void SetAll(MetricSystem p_system);
MetricSystem SystemFor(MetricCategory p_category);
float ConvertSpeedToKmh(float p_metersPerSecond);
}  // namespace MetricSystemManager

/// What the battery lost since the start.
class BatteryInfos final : public Component {
 public:
  /// Percent; -100 when the device doesn't tell.
  static int GetBatteryLevel();
  static int BatteryLevel() { return GetBatteryLevel(); }
  /// Positive when the battery has drained; 0 while its level is unknown.
  static int DiffBattery();

  void OnWake() override;
};

}  // namespace orlax
