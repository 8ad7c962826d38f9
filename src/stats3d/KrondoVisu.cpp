#include "stats3d/KrondoVisu.h"

#include <utility>

#include "engine/interface/Rectangle.h"
#include "engine/loop/Clock.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/controls/Accessibility.h"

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
  if (LabelCanvas) {
    _labels = LabelCanvas(_root).AddComponent<CourtLabels>();
    for (const int player : {0, 1}) {
      Rectangle& signs = CreateRectangle("Signs", &_labels->Object());
      signs.Fill();
      _signs[static_cast<std::size_t>(player)] = signs.Object().AddComponent<AccessibilityElement>();
      SceneObject& sign = NothingTemplate(signs);
      _labels->Add(sign, {(player == 0 ? -1.0f : 1.0f) * p_pitchSize.x / 4, 0, 0});
      _nothing[static_cast<std::size_t>(player)] = sign;
    }
    ShowNothing();
  }
  InitChild();
  OnChosenStatChanged(_choices->Statistic());
  _choices->StatisticChanged().Add(*this, &KrondoVisu::OnChosenStatChanged);
  _choices->FilterChanged().Add(*this, [this](FilterSetId) { OnFiltersChanged(); });
  _choices->PlayerChanged().Add(*this, [this](PlayerSelected, const std::string&) { OnFiltersChanged(); });
}

void KrondoVisu::OnStep() {
  if (!_isVisuActive || !_labels) return;
  for (const int player : {0, 1}) {
    float& seconds = _secondsEmpty[static_cast<std::size_t>(player)];
    seconds = !IsShown(player) || IsAnythingDrawn(player) ? 0 : seconds + Time::Delta();
  }
  ShowNothing();
}

void KrondoVisu::ShowNothing() {
  constexpr float patience = 1;
  for (std::size_t i = 0; i < _nothing.size(); ++i) {
    if (_nothing[i]) _nothing[i]->SetActive(_secondsEmpty[i] > patience);
  }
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
  _secondsEmpty = {};
  ShowNothing();
  if (p_active) {
    _visuTopStat->OnShowVisu(_choices->Filter(), _choices->Player());
    DrawAgain();
  } else {
    _visuTopStat->OnHideVisu();
    Clear();
  }
}

void KrondoVisu::DrawAgain() {
  if (!_isVisuActive) return;
  for (const int player : {0, 1}) {
    if (SignsOf(player)) SignsOf(player)->_Hint = VisuTopStat::PlayerName(player);
  }
  Draw(_choices->Filter(), _choices->Player());
}

void KrondoVisu::OnFiltersChanged() {
  if (!_isVisuActive) return;
  _visuTopStat->SetFilters(_choices->Filter(), _choices->Player());
  DrawAgain();
}

}  // namespace orlax
