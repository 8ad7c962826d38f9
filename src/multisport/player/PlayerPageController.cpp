/*
 * Shows one player's names, stats and event counts beside a list of both teams. The current player
 * is shared by the whole process; a choice in the list or on the pitch ends in SetCurrentPlayer,
 * whose two events move the mark in the list and, on an open page, load his data. Stats and events
 * are followed only while the page is open. Initialize comes first, then SetInfos, which needs the
 * view, and Show after both.
 */
#include "multisport/player/PlayerPageController.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "engine/core/Number.h"
#include "engine/core/ProcessWide.h"
#include "engine/interface/Label.h"
#include "engine/loop/Waits.h"
#include "match_data/models/MatchEventModels.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamSign.h"
#include "multisport/data/TimestampedDataRetriever.h"
#include "multisport/football/FootballPositions.h"
#include "multisport/player/PlayerInfos.h"
#include "multisport/player/PlayerPageView.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslateNumber.h"

namespace orlax {

namespace {

// The events live beside the player, so pages that subscribe hear of a change whoever made it.
struct Shown {
  match::LineupPtr player;
  Event<> selected, unselected;
};
ProcessWide<Shown> s_shown;

/// Also of somebody who came on as a goalkeeper, of whom the lineups only say that he waits.
int PositionOf(const std::string& p_instanceId, const match::Lineup& p_player) {
  // The result serves twice, as the first sort key of the list and as the key to a position's
  // stats.
  if (const auto* footballer = dynamic_cast<const match::FootballLineup*>(&p_player)) {
    return FootballPositions::Of(p_instanceId, *footballer);
  }
  if (const auto* skater = dynamic_cast<const match::HockeyLineup*>(&p_player)) {
    // Zero is kept for goalkeepers. A skater whose position id is 0 counts as 1, or he would be
    // listed among them.
    return skater->IsGoalkeeper() ? 0 : std::max(skater->position.id, 1);
  }
  return 0;
}

std::string FigureIn(const DataDocument& p_stats, const std::string& p_field, const std::string& p_default) {
  // A missing field and an empty text are treated alike, both give the default.
  const auto text = p_stats.TryGetClassValue<std::string>(p_field);
  return text.value_or("").empty() ? p_default : *text;
}

/// As the page shows it. Empty for what this player doesn't do.
std::string ValueOf(const DataDocument& p_stats, const PlayerStat& p_stat) {
  const std::string value = FigureIn(p_stats, p_stat.databaseField, p_stat.defaultValue);
  // Without a first figure there is nothing to relate the others to, so the whole text stays
  // empty.
  if (value.empty()) return {};
  if (p_stat.type == StatType::Default) return value + TranslateUnit(p_stat.statUnit);
  // Figures of 12, 15 and 80 become "12/15 (80%)". The percentage is read from its own field, not
  // calculated here.
  return value + "/" + FigureIn(p_stats, p_stat.databaseField2, p_stat.defaultValue2) + " (" +
         FigureIn(p_stats, p_stat.databaseField3, p_stat.defaultValue3) + "%)";
}

void Empty(SceneObject& p_room) {
  for (int i = 0; i < p_room.ChildCount(); ++i) p_room.Child(i).Destroy();
}

}  // namespace

// --- The current player

const match::LineupPtr& PlayerPageController::CurrentPlayer() {
  return s_shown->player;
}
Event<>& PlayerPageController::PlayerSelectedAction() {
  return s_shown->selected;
}
Event<>& PlayerPageController::PlayerUnselectedAction() {
  return s_shown->unselected;
}

void PlayerPageController::SetCurrentPlayer(const match::LineupPtr& p_player) {
  // The same id changes nothing, so a second click doesn't load the page again. Null keeps the
  // last player, for instance when the lineups don't know the one who was tapped.
  if (!p_player || (s_shown->player && s_shown->player->id == p_player->id)) return;
  // Raised while the old player is still the current one, because OnPlayerUnselected finds the row
  // to unmark by him. The very first time there is none, hence the test over there.
  s_shown->unselected.Raise();
  s_shown->player = p_player;
  s_shown->selected.Raise();
}

void PlayerPageController::OnTrackingPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info) {
  if (IsAskedFor(p_info)) SetCurrentPlayer(LineupOf(*p_player));
}

// --- The page

PlayerPageView& PlayerPageController::PageView() const {
  auto* view = dynamic_cast<PlayerPageView*>(View.Get());
  if (!view) throw InvalidOperation("View not set");
  return *view;
}

void PlayerPageController::OnWake() {
  PageView().CloseClickedEvent.Add(*this, [this] { HidePageEvent.Raise(); });
}

void PlayerPageController::Initialize(const IViewOptions& p_options) {
  DestroyView();  // of the match before
  ViewController::Initialize(p_options);
  // Other options than MainViewOptions make this cast throw, as it is one to a reference.
  _instanceId = dynamic_cast<const MainViewOptions&>(p_options).InstanceId;
  _trackingPlayersController = Builder<TrackingPlayersController>::GetInstance(_instanceId);
  PlayerSelectedAction().Add(*this, &PlayerPageController::OnLineupPlayerSelected);
  PlayerUnselectedAction().Add(*this, &PlayerPageController::OnPlayerUnselected);
  PlayerSelection::RegisterToObjectSelectedEvent({*this, &PlayerPageController::OnTrackingPlayerSelected});
  LineupsCoreController::LineupPlayersChangedEvent().Add(*this, &PlayerPageController::OnLineupsUpdated);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &PlayerPageController::OnTeamsChanged);
}

void PlayerPageController::DestroyView() {
  // What follows mirrors the subscriptions in Initialize. One that is added there has to be
  // removed here, or its handler runs once more for each further match.
  ViewController::DestroyView();
  PlayerSelectedAction().Remove(*this, &PlayerPageController::OnLineupPlayerSelected);
  PlayerUnselectedAction().Remove(*this, &PlayerPageController::OnPlayerUnselected);
  PlayerSelection::UnregisterToObjectSelectedEvent({*this, &PlayerPageController::OnTrackingPlayerSelected});
  LineupsCoreController::LineupPlayersChangedEvent().Remove(*this, &PlayerPageController::OnLineupsUpdated);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Remove(*this, &PlayerPageController::OnTeamsChanged);
}

void PlayerPageController::SetInfos(InitInfos p_infos) {
  _initInfos = std::move(p_infos);
  Empty(*PageView()._EventItemsRoot);
  _currentEventItems.clear();
  for (const auto& [type, icon] : _initInfos.EventIcons) {
    EventItem& item = _EventItemTemplate(PageView()._EventItemsRoot);
    item.Init(icon);
    // Kept by event type, under which ShowEvents looks up the count.
    _currentEventItems[type] = item;
  }
  Empty(*PageView()._ScrollViewPlayersRoot);
  // The rows behind these maps are being destroyed. If the entries stayed,
  // DisplayScrollViewPlayers would take them for rows it can use again.
  _clubItems.clear();
  _playerItems.clear();
  DisplayScrollViewPlayers();
}

void PlayerPageController::Show(bool p_anim, Callback<> p_callbackDone) {
  // Set first, since a selection while the page is closed marks only the row. The update below
  // catches up with whoever was chosen in the meantime.
  _isPlayerPageOpen = true;
  PageView().Show(p_anim, std::move(p_callbackDone));
  UpdatePlayerSelectedInfos();
}

void PlayerPageController::Hide(bool p_anim, Callback<> p_callbackDone) {
  _isPlayerPageOpen = false;
  // Otherwise data would still be followed for a page that nobody sees. UpdatePlayerSelectedInfos
  // starts both again.
  _stats.Stop();
  _events.Stop();
  PageView().Hide(p_anim, std::move(p_callbackDone));
}

void PlayerPageController::UpdatePlayerSelectedInfos() {
  if (!CurrentPlayer()) return;
  const match::Lineup& player = *CurrentPlayer();
  PageView().SetPlayer(player);
  ReadOptions options;
  options.documentId = player.id;
  options.dataApiId = _initInfos.DatabaseId;
  ShowStats(nullptr);  // nothing of the last player is left
  _stats = Listen<DataDocument>("playerStats", {*this, &PlayerPageController::OnStatsReceived}, options);
  const auto clock = [id = _instanceId] {
    const auto synchro = Builder<SynchroController>::GetInstance(id);
    // Without a synchro the clock gives the largest number there is, so no event lies after it.
    return synchro ? synchro->GetMainTimestamp() - TimestampedDataToMatchTime(synchro)
                   : std::numeric_limits<std::int64_t>::max();
  };
  ShowEvents({});
  // Asks for no single document, unlike the stats: the events are those of the match, and
  // ShowEvents picks out the player's.
  const ReadOptions all{.dataApiId = _initInfos.DatabaseId};
  _events.Follow(all, clock, {*this, &PlayerPageController::ShowEvents});
  WaitAndCenter();
}

// --- The list of players

void PlayerPageController::DisplayScrollViewPlayers() {
  const Ref<SceneObject>& list = PageView()._ScrollViewPlayersRoot;
  // Counts signs and players through both teams. With two players each, the home sign gets 0, its
  // players 1 and 2, the away sign 3 and its players 4 and 5, which leaves place at 6.
  int place = 0;
  for (const bool isHome : {true, false}) {
    auto players = isHome ? TwoTeamsLineupsCoreController::HomeLineups() : TwoTeamsLineupsCoreController::AwayLineups();
    std::ranges::sort(players, {}, [this](const auto& p_player) {
      // Position goes before shirt number: a hockey goalkeeper (0) with 30 stands above a skater
      // of position 2 with 4.
      return std::tuple(PositionOf(_instanceId, *p_player), p_player->shirtNumber);
    });
    Ref<TeamSign>& club = _clubItems[isHome];
    if (!club) club = _ClubItemTemplate(list);
    club->Show(isHome);
    club->Object().SetSiblingIndex(place++);
    for (const auto& player : players) {
      Ref<PlayerItem>& item = _playerItems[player->id];
      if (!item) {
        item = _PlayerItemTemplate(list);
        // The selection events mark only rows that exist, so a row made later has to ask for
        // itself.
        item->SetSelected(CurrentPlayer() && CurrentPlayer()->id == player->id);
        item->OnPlayerSelectionButtonClicked.Add(*this, &PlayerPageController::OnPlayerItemClicked);
      }
      // Compares the pointers, not what they hold. A corrected lineup is another object and gets
      // its row written anew.
      if (item->Player() != player) item->Init(player);
      item->Object().SetSiblingIndex(place++);
    }
  }
  // Each row placed above pushes the unplaced ones back, so those end up at place or behind it. In
  // the example of six, a player who left the lineups sits at 6 or later and goes.
  std::erase_if(_playerItems, [place](const auto& p_entry) {
    SceneObject& row = p_entry.second->Object();
    const bool isOfNeitherTeam = row.SiblingIndex() >= place;
    if (isOfNeitherTeam) row.Destroy();
    return isOfNeitherTeam;
  });
}

/// Some come late, and some are corrected.
void PlayerPageController::OnLineupsUpdated() {
  DisplayScrollViewPlayers();
  if (!CurrentPlayer()) return;
  const auto player = TwoTeamsLineupsCoreController::TryGetLineupPlayer(CurrentPlayer()->id);
  if (!player || player == CurrentPlayer()) return;
  // Written directly, because SetCurrentPlayer ignores a player with the same id. It is still the
  // same person, so no event is raised and his stats aren't loaded again, only the names are
  // written.
  s_shown->player = player;
  if (_isPlayerPageOpen) PageView().WriteNames(*CurrentPlayer());
}

void PlayerPageController::OnTeamsChanged() {
  DisplayScrollViewPlayers();
  if (CurrentPlayer() && _isPlayerPageOpen) PageView().WriteNames(*CurrentPlayer());
}

Task<> PlayerPageController::WaitAndCenter() {
  co_await NextFrame();  // the list has its places by then
  // Looked up after the wait: by now the page may be closed, another player chosen or the row
  // gone.
  const auto item = _playerItems.find(CurrentPlayer()->id);
  if (_isPlayerPageOpen && item != _playerItems.end()) PageView().CenterScrollView(*item->second);
}

void PlayerPageController::OnPlayerItemClicked(const match::LineupPtr& p_player) {
  const auto id = PlayerIdsManager::TryGetTrackingId(p_player->id);
  // Only somebody on the pitch can be selected there. For all others, such as those on the bench,
  // the call at the end does the work alone.
  if (id && _trackingPlayersController && _trackingPlayersController->PlayerIsOnPitch(*id)) {
    PlayerSelection::SelectObject(_trackingPlayersController->TryGetPlayer(*id),
                                  PlayerSelectionInfo(SelectionMethod::PlayerPage));
  }
  // If the selection has already made him current, the same id makes this call do nothing.
  SetCurrentPlayer(p_player);
}

void PlayerPageController::OnLineupPlayerSelected() {
  const auto item = _playerItems.find(CurrentPlayer()->id);
  if (item != _playerItems.end()) item->second->SetSelected(true);
  // On a closed page nothing is loaded, Show does that later.
  if (_isPlayerPageOpen) UpdatePlayerSelectedInfos();
}

void PlayerPageController::OnPlayerUnselected() {
  if (!CurrentPlayer()) return;
  const auto item = _playerItems.find(CurrentPlayer()->id);
  if (item != _playerItems.end()) item->second->SetSelected(false);
}

// --- What he did

void PlayerPageController::OnStatsReceived(const Received<DataDocument>& p_stats) {
  // An empty document isn't the same as null. Null means that the answer is still awaited and
  // values stay blank, while an empty one lets the defaults appear, such as "0".
  const DataDocument none;
  ShowStats(p_stats ? &*p_stats : &none);
}

void PlayerPageController::ShowStats(const DataDocument* p_document) {
  const auto& settings = _initInfos.Settings;
  const int position = PositionOf(_instanceId, *CurrentPlayer());
  const PlayerPageStats* stats = settings.TryGetPlayerPageStats(position);
  const auto isOneOf = [&](const PlayerPageStats& p_stats) {
    // A figure above zero in an entry's own field shows that the player did what this entry is
    // about. An entry without such a field is never chosen this way.
    return !p_stats.ownField.empty() && NumberFromText<double>(FigureIn(*p_document, p_stats.ownField, "0")) > 0;
  };
  const auto* footballer = dynamic_cast<const match::FootballLineup*>(CurrentPlayer().get());
  // Where a footballer's lineup gives one of these positions, it decides, and the figures can't
  // move him to another entry.
  const bool isPositionTold = footballer && footballer->position.id <= Attacker;  // defenders save on the line, too
  if (p_document && !isPositionTold) {
    // The first entry that fits wins, so the order in the settings matters.
    const auto own = std::ranges::find_if(settings.playerPageStats, isOneOf);
    if (own != settings.playerPageStats.end()) stats = &*own;
  }
  if (p_document && !stats) Log::Warning("No stats found for player position " + std::to_string(position));
  const std::size_t count = stats ? stats->playerStats.size() : 0;
  Kit::Translate(*PageView()._PlayerStatTitleText,
                 count > 0 ? TextKey("Player_Page_Title") : TextKey("3DStats_Placeholder"));
  // Rows are only ever added, and the surplus is hidden. After eight stats a player with five uses
  // rows 0 to 4, and 5 to 7 are switched off.
  while (_playerStats.size() < count) {
    _playerStats.emplace_back(_PlayerSecondaryStatItemTemplate(PageView()._PlayerStatItemRoot));
  }
  for (std::size_t i = 0; i < _playerStats.size(); ++i) {
    _playerStats[i]->Object().SetActive(i < count);
    if (i >= count) continue;
    const PlayerStat& stat = stats->playerStats[i];
    const std::string value = p_document ? ValueOf(*p_document, stat) : "";
    _playerStats[i]->SetStat(stat.statName, value, stat.separator);
    // Hides what this player doesn't do. A stat with a default keeps its row even while its value
    // is blank, so the page already has its lines before the answer comes.
    if (value.empty() && stat.defaultValue.empty()) _playerStats[i]->Object().SetActive(false);
  }
}

void PlayerPageController::ShowEvents(const DataCollection& p_events) {
  // Counting starts from nothing at each call, so the collection has to hold all events up to now,
  // not just the new ones.
  std::map<int, int> counts;
  for (const DataDocument& document : p_events.Documents) {
    const auto event = document.ConvertTo<match::MatchEvent>();
    if (event && event->playerId == CurrentPlayer()->id) ++counts[event->type.id];
  }
  // A type without events gets 0 from the map, so an empty collection clears the counts of the
  // player before.
  for (const auto& [type, item] : _currentEventItems) item->SetCount(counts[type]);
}

}  // namespace orlax
