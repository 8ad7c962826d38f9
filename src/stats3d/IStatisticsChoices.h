#pragma once

#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "tennis_experience/Modes.h"

namespace orlax {

/// What a person has chosen to see of the statistics, and where the menu hands new choices to. Each sport fills it in;
/// the menu and the court follow the events, which come with the new state in place.
class IStatisticsChoices {
 public:
  virtual ~IStatisticsChoices() = default;

  virtual std::string Statistic() const = 0;
  virtual FilterSetId Filter() const = 0;
  virtual PlayerSelected Player() const = 0;
  virtual Event<const std::string&>& StatisticChanged() = 0;
  virtual Event<const std::string&>& SameStatisticChosen() = 0;
  virtual Event<FilterSetId>& FilterChanged() = 0;
  /// Also the name of the statistic, as the screen shows it.
  virtual Event<PlayerSelected, const std::string&>& PlayerChanged() = 0;

  virtual void ChooseStatistic(const std::string& p_id) = 0;
  virtual void ChooseFilter(FilterSetId p_filter) = 0;
  virtual void ChoosePlayer(PlayerSelected p_player) = 0;
  /// The camera's place, after a person has moved it.
  virtual void ResetAngle() = 0;
  /// Back to the match.
  virtual void Leave() = 0;
};

/// Those of the tennis application, which its `UIManager` keeps.
std::shared_ptr<IStatisticsChoices> TennisStatisticsChoices();

}  // namespace orlax
