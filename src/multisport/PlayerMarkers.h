#pragma once

#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/loop/Task.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

// Markers under and over the players of a live match. A player has one marker at most, and it shows all that is to be
// said of him: that he has the ball, is selected, has scored. Who wants to say something uses a `MarkedPlayer`, which
// takes markers and gives them back; a sport only draws its own marker:
//
//   class HockeyMarker final : public PlayerPersistentView {
//     void UpdatePlayerViewUI() override { _ring->SetActive(Has(PlayerViewState::Selected)); }
//     void OnStateCame(PlayerViewState p_state) override { if (p_state == PlayerViewState::Scorer) Celebrate(); }
//   };

namespace orlax {

class CourtLabels;
class PlayerPersistentViewPoolController;
class TrackingPlayer;
class TrackingPlayersController;
class SelectionInfo;
class UnselectionInfo;

/// Why a player has a marker. Later ones are drawn over earlier ones.
enum class PlayerViewState : std::uint8_t {
  None,
  HighSpeed,
  OwningBall,
  Assist,
  Assist2,
  ScorerPending,
  Scorer,
  HighlightedQB,
  HighlightedPlayer,
  Linked,
  Pressure,
  Selected,
  Tip,
};
ORLAX_ENUM_NAMES(PlayerViewState, None, HighSpeed, OwningBall, Assist, Assist2, ScorerPending, Scorer, HighlightedQB,
                 HighlightedPlayer, Linked, Pressure, Selected, Tip)

/// What a live overlay is busy with.
enum class PersistentStatusType : std::uint8_t { None, Classic, Goal };

/// What a marker shows beside a state. Sports add to it.
struct MarkerInfos {
  virtual ~MarkerInfos() = default;
  bool ShowNameInPlayerSelectedState = true;
};
using MarkerInfosPtr = std::shared_ptr<const MarkerInfos>;

/// A marker: follows one player for as long as it has a state.
///
/// `UpdatePlayerViewUI` runs after every change and only puts right what is seen. What moves starts in `OnStateCame`
/// and ends in `OnStateWent`, so that no redraw starts it again.
class PlayerPersistentView : public Component {
 public:
  // Set by the template
  Ref<SceneObject> _targetTransform;  // lies on the ground below the player
  Ref<SceneObject> _label;            // stands over him, on the canvas that all labels share; may be missing
  float _labelHeight = 2.1f;          // in metres

  const Ref<TrackingPlayer>& CurrentPlayer() const { return _player; }
  bool Has(PlayerViewState p_state) const { return _states.contains(p_state); }
  bool HasViewOneState() const { return _states.size() == 1; }
  bool IsViewUsed() const { return !_states.empty(); }

  // A state that the marker has already, or hasn't, and another player than its own are errors in the log. No infos are
  // the usual ones.
  void AddViewState(const Ref<TrackingPlayer>& p_player, PlayerViewState p_state, MarkerInfosPtr p_infos = {});
  void RemoveViewState(PlayerViewState p_state);
  /// For a state that it has. Also hands it over to another player.
  void SetInfos(const Ref<TrackingPlayer>& p_player, PlayerViewState p_state, MarkerInfosPtr p_infos = {});

  void OnEnable() override;
  void OnLateStep() override;
  void OnDisable() override;

 protected:
  virtual void UpdatePlayerViewUI() = 0;
  /// Nothing of the last player is left: no text, no running animation.
  virtual void ClearPlayerViewUI() = 0;
  virtual void OnStateCame(PlayerViewState) {}
  virtual void OnStateWent(PlayerViewState) {}
  /// It follows another player, or the first one. Also after a correction of what is known of him.
  virtual void OnPlayerChanged() {}
  /// How long it stays after its last state, to fade out.
  virtual float SecondsToLeave() const { return 0; }
  /// How long it is on its way to another player. By itself it is there at once.
  virtual float SecondsToGlide() const { return 0; }

  /// Of a state, as `T`; its usual values when the marker hasn't the state, or infos of another kind.
  template <class T = MarkerInfos>
  const T& Infos(PlayerViewState p_state) const {
    static const T usual;
    const auto found = _states.find(p_state);
    const T* infos = found == _states.end() ? nullptr : dynamic_cast<const T*>(found->second.get());
    return infos ? *infos : usual;
  }

 private:
  friend class PlayerPersistentViewPoolController;
  void Place();
  void Clear();

  Ref<CourtLabels> _labels;
  Ref<TrackingPlayer> _player;
  std::map<PlayerViewState, MarkerInfosPtr> _states;
  Task<> _leaving;
  Vector3 _place;  // in the world
  Vector3 _glideStart;
  double _glideSince = -1;  // seconds
};

/// Has the markers of one overlay. They end with it.
class PlayerPersistentViewPoolController final : public Component {
 public:
  // Set by the template
  Template<PlayerPersistentView> _PlayerPersistentTemplate;
  Ref<SceneObject> _PlayerPersistentViewRoot;  // a canvas that lies on the ground
  Ref<CourtLabels> _Labels;                    // may be missing when markers have no labels

  void InitPool(const Ref<TrackingPlayersController>& p_players);
  void DestroyPool();

  /// His marker, or one that nobody uses. Give it a state at once.
  Ref<PlayerPersistentView> GetViewForPlayer(const Ref<TrackingPlayer>& p_player);
  void ReleaseViewState(PlayerViewState p_state, const Ref<PlayerPersistentView>& p_view);
  /// None when he has no marker.
  Ref<PlayerPersistentView> TryGetUsedViewForPlayer(const Ref<TrackingPlayer>& p_player) const;
  bool HasPlayerAView(const Ref<TrackingPlayer>& p_player) const {
    return TryGetUsedViewForPlayer(p_player) != nullptr;
  }

  void OnLateStep() override;

 private:
  void OnCorrected();
  PlayerPersistentView& Create();
  Task<> TakeBackLater(Ref<PlayerPersistentView> p_view);
  void TakeBack(PlayerPersistentView& p_view);

  Ref<TrackingPlayersController> _players;
  std::vector<Ref<PlayerPersistentView>> _free, _used;
};

/// One player who has a state, and nobody else at the same time.
///
///   MarkedPlayer _holder{PlayerViewState::OwningBall};
///   _holder.Init(instanceId, pool);
///   _holder.Mark(player);       // the marker goes over to him, unless one of them is needed for something else too
///   _holder.Update(isClassic);  // each frame: hides it while he is hidden, and finds him in another representation
///   _holder.Mark({});
class MarkedPlayer {
 public:
  explicit MarkedPlayer(PlayerViewState p_state) : _state(p_state) {}
  MarkedPlayer(const MarkedPlayer&) = delete;
  MarkedPlayer& operator=(const MarkedPlayer&) = delete;

  void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool);
  void Mark(const Ref<TrackingPlayer>& p_player, MarkerInfosPtr p_infos = {});
  void SetInfos(MarkerInfosPtr p_infos);
  void Update(bool p_isShown = true);

  const Ref<TrackingPlayer>& Player() const { return _player; }
  /// None while it is hidden.
  const Ref<PlayerPersistentView>& View() const { return _view; }

 private:
  void Show();
  void Hide();

  PlayerViewState _state;
  Ref<TrackingPlayersController> _players;
  Ref<PlayerPersistentViewPoolController> _pool;
  Ref<TrackingPlayer> _player;
  std::string _playerId;
  MarkerInfosPtr _infos;
  Ref<PlayerPersistentView> _view;
};

/// Several players who have the same state.
class MarkedPlayers {
 public:
  explicit MarkedPlayers(PlayerViewState p_state) : _state(p_state) {}

  void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool);
  /// These and no others. Who has the state already keeps it.
  void Mark(const std::vector<Ref<TrackingPlayer>>& p_players);
  /// Each frame.
  void Update(bool p_isShown = true);

 private:
  PlayerViewState _state;
  std::string _instanceId;
  Ref<PlayerPersistentViewPoolController> _pool;
  std::list<MarkedPlayer> _marked;
};

/// Keeps the markers that every sport has: of the selected player, who follows the selection, of who has the ball, and
/// of who carries a tip. Sports add theirs.
class PlayerPersistent : public Component {
 public:
  virtual void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool);
  /// Once per frame, after the players have moved.
  virtual void UpdatePlayersPersitentUI(PersistentStatusType p_status);

  void ChangePlayerOwningBall(const Ref<TrackingPlayer>& p_player) { _holder.Mark(p_player); }
  /// Marks whom the tips speak of, or nobody any more.
  void FollowTips(bool p_follows);
  void ChangePlayerSelectedAdditionalInfos(MarkerInfosPtr p_infos) { _selected.SetInfos(std::move(p_infos)); }
  const Ref<TrackingPlayer>& GetCurrentSelectedPlayer() const { return _selected.Player(); }

  void OnStart() override;
  void OnEnable() override;
  void OnDestroy() override;

 protected:
  virtual void ChangePlayerSelected(const Ref<TrackingPlayer>& p_player) { _selected.Mark(p_player); }
  virtual void NoPlayerSelected() { _selected.Mark({}); }

  MarkedPlayer _selected{PlayerViewState::Selected};
  MarkedPlayer _holder{PlayerViewState::OwningBall};
  MarkedPlayer _tipped{PlayerViewState::Tip};

 private:
  void OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void OnPlayerUnselected(const Ref<TrackingPlayer>& p_player, const UnselectionInfo& p_info);
  void OnPlayerTipped(const Ref<TrackingPlayer>& p_player) { _tipped.Mark(p_player); }
  void OnTipGone(const Ref<TrackingPlayer>&) { _tipped.Mark({}); }
};

}  // namespace orlax
