/*
 * Holds the chosen statistic and player and tells listeners when they change. Choosing the same
 * statistic again raises an event of its own, while choosing the same player again raises none.
 * Leaving and resetting the angle are passed on as wishes, for the owner to carry out.
 */
#pragma once

#include <string>
#include <utility>

#include "stats3d/IStatisticsChoices.h"

namespace orlax {

/// What a person has chosen of the statistics of two teams: player A stands for the home team.
class SportChoices final : public IStatisticsChoices {
 public:
  Event<> LeaveWanted, ResetAngleWanted;

  explicit SportChoices(std::string p_first) : _statistic(std::move(p_first)) {}

  std::string Statistic() const override { return _statistic; }
  FilterSetId Filter() const override { return FilterSetId::All; }
  PlayerSelected Player() const override { return _player; }
  Event<const std::string&>& StatisticChanged() override { return _statisticChanged; }
  Event<const std::string&>& SameStatisticChosen() override { return _sameChosen; }
  Event<FilterSetId>& FilterChanged() override { return _filterChanged; }
  Event<PlayerSelected, const std::string&>& PlayerChanged() override { return _playerChanged; }

  void ChooseStatistic(const std::string& p_id) override {
    // The exchange stores the new id and hands back the old one for the comparison, so a listener
    // that asks Statistic() during the event already gets the new one.
    const bool isSame = std::exchange(_statistic, p_id) == p_id;
    (isSame ? _sameChosen : _statisticChanged).Raise(p_id);
  }
  void ChooseFilter(FilterSetId) override {}  // each statistic has filters of its own: see FilterRow.h
  void ChoosePlayer(PlayerSelected p_player) override {
    // The statistic goes along unchanged, so that a listener has both halves of the choice.
    if (std::exchange(_player, p_player) != p_player) _playerChanged.Raise(p_player, _statistic);
  }
  void ResetAngle() override { ResetAngleWanted.Raise(); }
  void Leave() override { LeaveWanted.Raise(); }

 private:
  std::string _statistic;
  PlayerSelected _player = PlayerSelected::PlayerA;
  Event<const std::string&> _statisticChanged, _sameChosen;
  Event<FilterSetId> _filterChanged;
  Event<PlayerSelected, const std::string&> _playerChanged;
};

}  // namespace orlax
