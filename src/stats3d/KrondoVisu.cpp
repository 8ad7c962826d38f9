#include "stats3d/KrondoVisu.h"

#include <utility>

#include "engine/loop/Clock.h"

namespace orlax {

void KrondoVisu::Init(SceneObject& p_parent, const std::shared_ptr<IStatisticsChoices>& p_choices,
                      Vector2 p_pitchSize) {
  _choices = p_choices;
  _pitchSize = p_pitchSize;
  _root = SceneObject::Create(StatId, &p_parent);
  _root->SetActive(false);
  _visuTopStat = TopStatTemplate(_root);
  _visuTopStat->Init(TopStatInitInfos);
  if (BottomKeyTemplate) BottomKeyTemplate(_root);
  if (NothingTemplate) _nothing = NothingTemplate(_root);
  ShowNothing(false);
  InitChild();
  OnChosenStatChanged(_choices->Statistic());
  _choices->StatisticChanged().Add(*this, &KrondoVisu::OnChosenStatChanged);
  _choices->FilterChanged().Add(*this, [this](FilterSetId) { OnFiltersChanged(); });
  _choices->PlayerChanged().Add(*this, [this](PlayerSelected, const std::string&) { OnFiltersChanged(); });
}

void KrondoVisu::OnStep() {
  constexpr float patience = 1;  // seconds that answers may take
  if (!_isVisuActive) return;
  _secondsEmpty = IsAnythingDrawn() || _visuTopStat->HasFigure() ? 0 : _secondsEmpty + Time::Delta();
  ShowNothing(_secondsEmpty > patience);
}

void KrondoVisu::OnParentRootShown() {
  SetVisuActive(_root->IsActive());
}

void KrondoVisu::OnParentRootHidden() {
  SetVisuActive(false);
}

void KrondoVisu::OnChosenStatChanged(const std::string& p_statId) {
  _root->SetActive(p_statId == StatId);
  SetVisuActive(_root->IsActive());
}

void KrondoVisu::SetVisuActive(bool p_active) {
  if (std::exchange(_isVisuActive, p_active) == p_active) return;
  _secondsEmpty = 0;
  ShowNothing(false);
  if (p_active) {
    _visuTopStat->OnShowVisu(_choices->Filter(), _choices->Player());
    DrawAgain();
  } else {
    _visuTopStat->OnHideVisu();
    Clear();
  }
}

void KrondoVisu::OnFiltersChanged() {
  if (!_isVisuActive) return;
  _visuTopStat->SetFilters(_choices->Filter(), _choices->Player());
  DrawAgain();
}

}  // namespace orlax
