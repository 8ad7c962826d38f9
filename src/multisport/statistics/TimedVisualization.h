#pragma once

#include <any>
#include <cstdint>
#include <optional>
#include <string>

#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/Visualization.h"
#include "multisport/statistics/TeamVisuDocuments.h"

namespace orlax {

/// Base of the statistics that tell what a team did up to a time of the match. `OnDataReceived` takes that time, as
/// `std::int64_t`; anything else means now.
template <class T>
class VisualizationControllerTeamTimed : public VisualizationControllerTeam {
 public:
  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override {
    VisualizationControllerTeam::Init(p_instanceId, p_infos);
    const typename Retriever::OneTeam answer(*this, &VisualizationControllerTeamTimed::OnInfosReceived);
    _infosRetriever.emplace("arVisus", answer, DocumentId(), Infos().databaseId);
  }
  void Release() override { _infosRetriever.reset(); }
  void Show() override {
    VisualizationControllerTeam::Show();
    _infosRetriever->Show({*this, [this] { Ask(true); }});
    Ask(true);
  }
  void ChangeTeamSelected(const match::Team& p_team) override {
    _isHomeTeam = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_team.id);
    Ask(false);
  }
  void OnDataReceived(const std::any& p_data) override {
    const auto* time = std::any_cast<std::int64_t>(&p_data);
    _timestamp = time ? std::optional(*time) : std::nullopt;
    Ask(false);
  }
  void GoOn() override { Ask(true); }

 protected:
  virtual const char* DocumentId() const = 0;
  /// With the label of the time; null when there was nothing yet.
  virtual void OnInfosReceived(const std::string& p_label, const T* p_data) = 0;
  bool IsHomeTeam() const { return _isHomeTeam; }

 private:
  using Retriever = TwoTeamsTimestampedVisuInfosRetriever<T>;

  void Ask(bool p_makeNewRequest) {
    _infosRetriever->GetVisuInfos(_timestamp.value_or(SynchroTimestamp()), _isHomeTeam, true, p_makeNewRequest);
  }

  std::optional<Retriever> _infosRetriever;
  std::optional<std::int64_t> _timestamp;  // none for now
  bool _isHomeTeam = true;
};

}  // namespace orlax
