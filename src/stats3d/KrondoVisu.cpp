/*
 * Ties one statistic on the court to the menu's choices and to the opening and closing of the
 * statistics. Init builds the root, the figures and the signs, then follows the events. Choice and
 * opening both end in SetVisuActive, which calls Draw when the statistic becomes visible and Clear
 * when it no longer is; a new filter or player only draws again.
 */
#include "stats3d/KrondoVisu.h"

#include <utility>

#include "engine/interface/Rectangle.h"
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
    }
  }
  // Before the first choice is applied, because that may already call Draw.
  InitChild();
  OnChosenStatChanged(_choices->Statistic());
  _choices->StatisticChanged().Add(*this, &KrondoVisu::OnChosenStatChanged);
  _choices->FilterChanged().Add(*this, [this](FilterSetId) { OnFiltersChanged(); });
  _choices->PlayerChanged().Add(*this, [this](PlayerSelected, const std::string&) { OnFiltersChanged(); });
}

void KrondoVisu::OnParentRootShown() {
  if (!_root->IsActive()) return;
  _visuTopStat->SetFilters(_choices->Filter(), _choices->Player(), true);
  SetVisuActive(true);
}

void KrondoVisu::OnParentRootHidden() {
  SetVisuActive(false);
}

void KrondoVisu::OnChosenStatChanged(const std::string& p_statId) {
  const bool isChosen = p_statId == StatId;
  // Hearing the same choice again must not start the statistic anew.
  if (std::exchange(_isChosen, isChosen) == isChosen) return;
  _root->SetActive(isChosen);
  if (isChosen) {
    _visuTopStat->OnShowVisu(_choices->Filter(), _choices->Player());
  } else {
    _visuTopStat->OnHideVisu();
  }
  // Asks the root, since a chosen statistic must not draw while the statistics are closed.
  SetVisuActive(_root->IsActive());
}

void KrondoVisu::SetVisuActive(bool p_active) {
  // Draw and Clear depend on a real change, so closing twice clears once.
  if (std::exchange(_isVisuActive, p_active) == p_active) return;
  if (p_active) {
    DrawAgain();
  } else {
    Clear();
  }
}

void KrondoVisu::DrawAgain() {
  if (!_isVisuActive) return;
  for (const int player : {0, 1}) {
    // There are no signs without a LabelCanvas.
    if (SignsOf(player)) SignsOf(player)->_Hint = VisuTopStat::PlayerName(player);
  }
  Draw(_choices->Filter(), _choices->Player());
}

void KrondoVisu::OnFiltersChanged() {
  // Nothing is lost while hidden: the choices are read afresh on showing.
  if (!_isVisuActive) return;
  _visuTopStat->SetFilters(_choices->Filter(), _choices->Player());
  DrawAgain();
}

}  // namespace orlax
