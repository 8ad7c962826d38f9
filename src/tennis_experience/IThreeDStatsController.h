#pragma once

#include <string>

#include "engine/core/Callback.h"

namespace orlax {

/// The menu of the 3D statistics, as the rest of the tennis experience uses it. The statistics fill it in.
class IThreeDStatsController {
 public:
  virtual ~IThreeDStatsController() = default;
  virtual void Init() = 0;

  /// The callback comes once for each group that fades.
  virtual void ShowWithAnim(Callback<> p_callback) = 0;
  virtual void HideWithAnim(Callback<> p_callback) = 0;
  /// Whether its way back to the match may be used.
  virtual void EnableLiveModeButton(bool p_enable) = 0;
  /// Whether that way leads to the live match, and not to a replay.
  virtual void ShowWayBack(bool p_isLive) = 0;
  /// As the screen names the chosen statistic.
  virtual std::string GetCurrentStatName() const = 0;
};

/// The statistics that are drawn on the court.
class IVisusController {
 public:
  virtual ~IVisusController() = default;
  virtual void Init() = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
};

}  // namespace orlax
