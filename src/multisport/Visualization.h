#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Error.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "foundation/Builder.h"

// What a match between two teams shows over its pitch. A host places a visualisation below the pitch, tells it what it
// needs, and shows it:
//
//   auto& made = AttackingZonesTemplate().Make(pitch->VisualizationsRoot().Get());
//   auto& zones = dynamic_cast<VisualizationControllerTeam&>(made);
//   Builder<VisualizationsController>::GetInstance(Instances::Match)->Add("attackingZone", zones);
//   zones.Init(Instances::Match, infos);
//   zones.Show();
//
// Persistent ones (PersistentVisualization.h) follow the live match, the others draw a document for a chosen team. They
// may be hidden and shown as often as wanted, also before their data has come.

namespace orlax {

namespace match {
struct Team;
}
struct BreakAnimationsInitInfos;
class Label;
class SynchroController;
class VisualizationController;
class VisualizationControllerPersistent;
class VisualizationControllerTeam;

namespace VisualizationModel {
struct VisualizationInfos {
  virtual ~VisualizationInfos() = default;
  std::string databaseId;  // the data API that it reads from; empty for the main one
};
}  // namespace VisualizationModel

namespace VisualizationModelPersistent {
/// What a live overlay shows.
struct PersistentInfos : VisualizationModel::VisualizationInfos {
  bool showPasses = false, showPlayerOwningBall = false, showDistanceToGoal = false, showHighSpeed = false;
  float maxSpeedThreshold = 0;  // km/h; who is faster is shown
  bool showGoalPersistent = false, showTacticalSquare = false, showPlayerLinkage = false;
  std::vector<int> animatedPeriodId;
};
}  // namespace VisualizationModelPersistent

namespace VisualizationModelTeam {
/// How a statistic speaks with the page that shows it.
struct TeamInfos : VisualizationModel::VisualizationInfos {
  std::string id;
  Callback<const std::any&> SendBackData;  // each says what it sends
  Callback<const std::any&> SendTeamSelectionsInfos;
  Ref<SceneObject> LeftGoalPos, RightGoalPos;
};
}  // namespace VisualizationModelTeam

struct VisualizationsOptions final : Options {
  bool Equals(const Options*) const override { return false; }
};

/// The visualisations of one instance ("3D"). Ends them with itself.
class VisualizationsController final : public IBuildable {
 public:
  struct InitInfos {
    virtual ~InitInfos() = default;
    std::string id;
    std::function<std::int64_t()> getSynchroTimestamp;  // the match clock, in milliseconds
  };
  struct PersistentInitInfos : InitInfos {
    std::shared_ptr<BreakAnimationsInitInfos> breakAnimationsInfos;
    VisualizationModelPersistent::PersistentInfos visuInfos;
    Ref<SynchroController> synchroController;
    int offsetBeforeGoal = 0, offsetAfterGoal = 0;  // milliseconds
    bool stingerEnable = false;
  };
  struct TeamInitInfos final : InitInfos {
    VisualizationModelTeam::TeamInfos visuInfos;
  };

  void Add(const std::string& p_id, VisualizationControllerPersistent& p_visualization);
  void Add(const std::string& p_id, VisualizationControllerTeam& p_visualization);
  /// The live overlay, or none.
  Ref<VisualizationControllerPersistent> PersistentController() const;

  void Init(const Options*) override {}
  void OnDestroy() override;

 private:
  std::map<std::string, Ref<VisualizationControllerPersistent>> _visualizationsPersistent;
  std::map<std::string, Ref<VisualizationControllerTeam>> _visualizationsTeam;
};

/// Base of all. `Init` comes first, and `Release` ends what it began.
class VisualizationController : public Component {
 public:
  using InitInfos = VisualizationsController::InitInfos;

  /// Raises `ArgumentError` for infos of another kind than its own.
  virtual void Init(const std::string& p_instanceId, const InitInfos& p_infos) = 0;
  virtual void Release() {}
  virtual void Show() { Object().SetActive(true); }
  virtual void Hide() { Object().SetActive(false); }

 protected:
  template <class T>
  static const T& InfosAs(const InitInfos& p_infos) {
    if (const T* infos = dynamic_cast<const T*>(&p_infos)) return *infos;
    ThrowOtherInfos(typeid(T), typeid(p_infos));
  }

 private:
  [[noreturn]] static void ThrowOtherInfos(const std::type_info& p_expected, const std::type_info& p_given);
};

struct PitchInfos {
  Vector2 PitchSize;  // in metres: along x, along z
};

/// Base of those that draw what a document says of a team.
class VisualizationControllerTeam : public VisualizationController {
 public:
  static constexpr const char* PLACEHOLDER_TEXT = "3DStats_Placeholder";

  // Set by the template
  Ref<SceneObject> _Placeholder;  // shown while there is nothing to show
  Ref<Label> _PlaceholderText;

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  virtual void LoadTranslation();
  virtual void SetPitchInfos(const PitchInfos& p_infos) { _pitchInfos = p_infos; }
  virtual void ChangeTeamSelected(const match::Team& p_team) = 0;
  /// What a person has chosen on the page. Each says which types it takes, and ignores others.
  virtual void OnDataReceived(const std::any&) {}
  /// Shows what a live match has brought since; called now and then while it is shown.
  virtual void GoOn() {}

 protected:
  const VisualizationModelTeam::TeamInfos& Infos() const { return _infosVisu; }
  std::int64_t SynchroTimestamp() const { return _getSynchroTimestamp ? _getSynchroTimestamp() : 0; }
  const PitchInfos& Pitch() const { return _pitchInfos; }

 private:
  VisualizationModelTeam::TeamInfos _infosVisu;
  std::function<std::int64_t()> _getSynchroTimestamp;
  PitchInfos _pitchInfos;
};

/// What a host can choose from.
struct VisualizationsTemplatesAsset {
  struct VisuTemplates {
    std::string VisuId;
    Template<VisualizationController> VisuTemplate;
  };
  std::vector<VisuTemplates> PersistentVisuTemplates = {}, PlayerVisuTemplates = {}, TeamVisuTemplates = {};
};

}  // namespace orlax
