#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app_shell/views/ViewController.h"
#include "engine/core/Event.h"
#include "engine/scene/Template.h"
#include "match_data/Listening.h"
#include "match_data/models/LineupModels.h"
#include "multisport/data/EventsSoFar.h"
#include "multisport/player/PlayerPageItems.h"
#include "multisport/player/PlayerPageSettings.h"

namespace orlax {

class PlayerPageView;
class SelectionInfo;
class TeamSign;
class TrackingPlayer;
class TrackingPlayersController;

/// Tells who a player is, what he did in the match, and his statistics, with a list of all players to go on to. It
/// shows the current player, whom the preview, the list and a tap on the pitch set:
///
///   page.Initialize(MainViewOptions(Instances::Match));
///   page.SetInfos({.Settings = settings, .EventIcons = icons});
///   PlayerPageController::SetCurrentPlayer(player);
///   page.Show(true);
///
/// For sports with two teams; players of others raise `SportNotImplementedException`.
class PlayerPageController final : public ViewController {
 public:
  struct InitInfos {
    std::string DatabaseId = {};  // of the data API; empty for the main one
    PlayerPageSettings Settings = {};
    std::map<int, EventIcon> EventIcons = {};  // by type of event; others aren't shown
  };

  // Set by the template; `View` has to be a `PlayerPageView`
  Template<EventItem> _EventItemTemplate;
  Template<PlayerStatItem> _PlayerSecondaryStatItemTemplate;
  Template<PlayerItem> _PlayerItemTemplate;
  Template<TeamSign> _ClubItemTemplate;  // stands before the players of each team

  /// The page is to be hidden.
  Event<> HidePageEvent;

  // --- Whom all pages show. Null at the start; setting nobody, or him again, changes nothing.

  static const match::LineupPtr& CurrentPlayer();
  static void SetCurrentPlayer(const match::LineupPtr& p_player);
  static Event<>& PlayerSelectedAction();
  /// He is still the current one.
  static Event<>& PlayerUnselectedAction();

  void SetInfos(InitInfos p_infos);

  void Initialize(const IViewOptions& p_options) override;
  void DestroyView() override;
  void Show(bool p_anim, Callback<> p_callbackDone = {}) override;
  void Hide(bool p_anim, Callback<> p_callbackDone = {}) override;
  bool IsHiddenDuringClearMode() const override { return false; }
  void OnWake() override;
  void OnDestroy() override { DestroyView(); }

 private:
  PlayerPageView& PageView() const;
  /// Who is listed already keeps his row.
  void DisplayScrollViewPlayers();
  void OnTrackingPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void OnLineupsUpdated();
  void OnTeamsChanged();
  void OnLineupPlayerSelected();
  void OnPlayerUnselected();
  void OnPlayerItemClicked(const match::LineupPtr& p_player);
  void UpdatePlayerSelectedInfos();
  Task<> WaitAndCenter();
  void OnStatsReceived(const Received<DataDocument>& p_stats);
  /// Without a document only the names.
  void ShowStats(const DataDocument* p_document);
  void ShowEvents(const DataCollection& p_events);

  InitInfos _initInfos;
  std::string _instanceId;
  Ref<TrackingPlayersController> _trackingPlayersController;
  std::map<bool, Ref<TeamSign>> _clubItems;             // the home team's is that of true
  std::map<std::string, Ref<PlayerItem>> _playerItems;  // by player
  std::map<int, Ref<EventItem>> _currentEventItems;     // by type
  std::vector<Ref<PlayerStatItem>> _playerStats;
  Listening _stats;
  EventsSoFar _events;
  bool _isPlayerPageOpen = false;
};

}  // namespace orlax
