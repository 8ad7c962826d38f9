/*
 * Connects the statistics menu to the tennis app: questions, choices and events go straight to the
 * `UIManager`, and the camera angle to the `PitchManager`. The adapter keeps no state, so two of
 * them would report the same choice. Both managers must exist before a method that uses them is
 * called, as their instances are dereferenced unchecked.
 */
#include "court/angles/MultiAnglesController.h"
#include "stats3d/IStatisticsChoices.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/UIManager.h"

namespace orlax {

namespace {

class TennisChoices final : public IStatisticsChoices {
 public:
  std::string Statistic() const override { return Manager().CurrentThreeDStat(); }
  FilterSetId Filter() const override { return Manager().CurrentFilterSetId3DStat(); }
  PlayerSelected Player() const override { return Manager().CurrentPlayerSelected(); }
  // The events are the manager's own, handed out by reference, so listeners are added there and
  // not to this adapter.
  Event<const std::string&>& StatisticChanged() override { return Manager().ThreeDStatChangedEvent; }
  Event<const std::string&>& SameStatisticChosen() override { return Manager().SameThreeDStatClickedEvent; }
  Event<FilterSetId>& FilterChanged() override { return Manager().FilterSetId3DStatChangedEvent; }
  Event<PlayerSelected, const std::string&>& PlayerChanged() override { return Manager().PlayerSelectedChangedEvent; }

  void ChooseStatistic(const std::string& p_id) override { Manager().OnThreeDStatClicked(p_id); }
  void ChooseFilter(FilterSetId p_filter) override { Manager().OnFilter3DStatClicked(p_filter); }
  void ChoosePlayer(PlayerSelected p_player) override { Manager().OnPlayerClicked(p_player); }
  void ResetAngle() override {
    // Without a controller for the angles the request is dropped; otherwise angle 0 is shown.
    if (const auto& angles = PitchManager::Instance()->MultiAnglesController) angles->ShowSpecificCameraAngle(0);
  }
  void Leave() override { Manager().OnBackToMainStateClicked(); }

 private:
  static UIManager& Manager() { return *UIManager::Instance(); }
};

}  // namespace

std::shared_ptr<IStatisticsChoices> TennisStatisticsChoices() {
  return std::make_shared<TennisChoices>();
}

}  // namespace orlax
