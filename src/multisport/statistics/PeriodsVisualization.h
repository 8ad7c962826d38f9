#pragma once

#include <any>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/Visualization.h"
#include "multisport/statistics/TeamVisuDocuments.h"

namespace orlax {

/// Base of the statistics that have figures for the whole match and for each of its periods. `SendBackData` gets the
/// periods that there are, as `std::vector<match::IdName>`; `OnDataReceived` takes the chosen one as `match::IdName`,
/// and anything else as the whole match.
///
/// What is drawn follows the team, the period and the document, whichever comes last. Nothing is drawn again for an
/// equal choice.
template <class T>
class VisualizationControllerTeamPeriods : public VisualizationControllerTeam {
 public:
  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override {
    VisualizationControllerTeam::Init(p_instanceId, p_infos);
    const Callback<const Models*> answer(*this, &VisualizationControllerTeamPeriods::OnInfosReceived);
    _infosRetriever.emplace("arVisus", answer, DocumentId(), Infos().databaseId);
  }
  void Release() override { _infosRetriever.reset(); }

  void Show() override {
    VisualizationControllerTeam::Show();
    DrawChoice();
    _infosRetriever->Show({*this, &VisualizationControllerTeamPeriods::Ask});
    Ask();
  }
  void Hide() override {
    VisualizationControllerTeam::Hide();
    _drawn.reset();
  }
  void ChangeTeamSelected(const match::Team& p_team) override {
    _isHomeTeam = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_team.id);
    OnTeamChanged(p_team);
    DrawChoice();
  }
  void OnDataReceived(const std::any& p_data) override {
    const auto* period = std::any_cast<match::IdName>(&p_data);
    _currentPeriod = period ? std::optional(*period) : std::nullopt;
    DrawChoice();
  }
  void GoOn() override { Ask(); }

 protected:
  using Model = TwoTeamsTimestampedVisuInfosFullGameHalfModel<T>;

  virtual const char* DocumentId() const = 0;
  virtual void OnTeamChanged(const match::Team&) {}
  /// Null when the document has nothing for the period. False when there is nothing to see, so that the placeholder
  /// takes its place.
  virtual bool Draw(const Model* p_model, bool p_isHome) = 0;

 private:
  using Models = EquatableList<Model>;
  struct Drawn {
    bool isHome;
    std::optional<Model> model;
    bool operator==(const Drawn&) const = default;
  };

  void Ask() { _infosRetriever->GetVisuInfos(SynchroTimestamp(), true); }
  void OnInfosReceived(const Models* p_models) {
    _teamModels = p_models ? *p_models : Models();
    std::vector<match::IdName> periods;
    for (const Model& model : _teamModels) {
      if (model.period) periods.push_back(model.period);
    }
    Infos().SendBackData(periods);
    DrawChoice();
  }

  std::optional<Model> ChosenModel() const {
    for (const Model& model : _teamModels) {
      if (_currentPeriod ? model.period && model.period.id == _currentPeriod->id : !model.period) return model;
    }
    return _currentPeriod || _teamModels.empty() ? std::nullopt : std::optional(_teamModels.front());
  }

  void DrawChoice() {
    if (!_isHomeTeam || !this->Object().IsActive()) return;
    Drawn choice{*_isHomeTeam, ChosenModel()};
    if (_drawn == choice) return;
    _drawn = std::move(choice);
    const bool isSeen = Draw(_drawn->model ? &*_drawn->model : nullptr, _drawn->isHome);
    if (_Placeholder) _Placeholder->SetActive(!isSeen);
  }

  std::optional<TwoTeamsTimestampedVisuInfosFullGameHalfRetriever<T>> _infosRetriever;
  Models _teamModels;
  std::optional<bool> _isHomeTeam;  // none before a team is chosen
  std::optional<match::IdName> _currentPeriod;
  std::optional<Drawn> _drawn;  // while it is shown
};

}  // namespace orlax
