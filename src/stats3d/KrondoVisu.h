#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/scene/Template.h"
#include "stats3d/IStatisticsChoices.h"
#include "stats3d/VisuTopStat.h"

namespace orlax {

class AccessibilityElement;
class CourtLabels;
class DataDocument;

/// Base of one statistic that is drawn on the court. It shows itself while the menu's choice is its own, below a root
/// that is active while the statistics are open. The figures over the picture come by `TopStatInitInfos` alone; for
/// what lies on the court, a statistic listens from `Draw` until `Clear`, as `VisuHeatmap` does.
class KrondoVisu : public Component {
 public:
  // Set by the scene
  std::string StatId;  // that the menu names
  Template<VisuTopStat> TopStatTemplate;
  VisuTopStat::InitInfos TopStatInitInfos;
  Template<SceneObject> BottomKeyTemplate;  // tells what colours mean; may be missing
  Template<SceneObject> LabelCanvas;        // gives the room for signs over the court; may be missing

  /// The court's size is in metres: along x, along z.
  void Init(SceneObject& p_parent, const std::shared_ptr<IStatisticsChoices>& p_choices, Vector2 p_pitchSize);

  /// The statistics open and close. While they are closed, nothing is drawn and nothing is listened to.
  void OnParentRootShown();
  void OnParentRootHidden();
  void OnPlayerStatReceived(int p_player, const DataDocument& p_document) {
    _visuTopStat->OnPlayerStatReceived(p_player, p_document);
  }
  bool IsVisuActive() const { return _isVisuActive; }

 protected:
  /// Builds what is the statistic's own.
  virtual void InitChild() = 0;
  /// Shows what belongs to a choice, in place of whatever is there.
  virtual void Draw(FilterSetId p_filter, PlayerSelected p_player) = 0;
  /// Nobody sees it any more.
  virtual void Clear() = 0;

  const Ref<SceneObject>& Root() const { return _root; }
  const Ref<CourtLabels>& Labels() const { return _labels; }
  /// Holds the signs over that player's half, which are read in one go.
  const Ref<AccessibilityElement>& SignsOf(int p_player) const { return _signs[static_cast<std::size_t>(p_player)]; }
  Vector2 PitchSize() const { return _pitchSize; }
  IStatisticsChoices& Choices() const { return *_choices; }
  bool IsShown(int p_player) const {
    return _choices->Player() != (p_player == 0 ? PlayerSelected::PlayerB : PlayerSelected::PlayerA);
  }
  void DrawAgain();

 private:
  void OnChosenStatChanged(const std::string& p_statId);
  void OnFiltersChanged();
  void SetVisuActive(bool p_active);

  std::shared_ptr<IStatisticsChoices> _choices;
  Ref<SceneObject> _root;
  Ref<VisuTopStat> _visuTopStat;
  Ref<CourtLabels> _labels;
  std::array<Ref<AccessibilityElement>, 2> _signs;
  Vector2 _pitchSize;
  bool _isChosen = false;      // in the menu
  bool _isVisuActive = false;  // and the statistics are open
};

}  // namespace orlax
