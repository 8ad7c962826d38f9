/*
 * Keeps the visualisations of an instance by id and releases them at its end, and gives those for
 * a team their common start: infos of the right kind, translated placeholder, match clock.
 */
#include "multisport/Visualization.h"

#include "engine/interface/Label.h"
#include "multisport/PersistentVisualization.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void VisualizationsController::Add(const std::string& p_id, VisualizationControllerPersistent& p_visualization) {
  // An id that is used again replaces the former entry, which isn't released here.
  _visualizationsPersistent.insert_or_assign(p_id, p_visualization);
}
void VisualizationsController::Add(const std::string& p_id, VisualizationControllerTeam& p_visualization) {
  _visualizationsTeam.insert_or_assign(p_id, p_visualization);
}

Ref<VisualizationControllerPersistent> VisualizationsController::PersistentController() const {
  // With several, the one whose id sorts first is taken, not the one added first.
  return _visualizationsPersistent.empty() ? nullptr : _visualizationsPersistent.begin()->second;
}

void VisualizationsController::OnDestroy() {
  // The map is emptied before the first `Release`, so whatever that calls finds no entries half
  // released.
  for (const auto& [id, visualization] : std::exchange(_visualizationsPersistent, {})) {
    if (visualization) visualization->Release();
  }
  for (const auto& [id, visualization] : std::exchange(_visualizationsTeam, {})) {
    if (visualization) visualization->Release();
  }
}

void VisualizationController::ThrowOtherInfos(const std::type_info& p_expected, const std::type_info& p_given) {
  throw ArgumentError("the visualisation needs " + ClassNameOf(p_expected) + ", not " + ClassNameOf(p_given));
}

void VisualizationControllerTeam::Init(const std::string&, const InitInfos& p_infos) {
  // Comes first, so infos of another kind raise the error before anything has changed.
  const auto& infos = InfosAs<VisualizationsController::TeamInitInfos>(p_infos);
  LoadTranslation();
  _infosVisu = infos.visuInfos;
  _getSynchroTimestamp = infos.getSynchroTimestamp;
}

void VisualizationControllerTeam::LoadTranslation() {
  if (_PlaceholderText) Write(*_PlaceholderText, Translate(PLACEHOLDER_TEXT));
}

}  // namespace orlax
