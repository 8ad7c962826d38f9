/*
 * Keeps the players of the current match and tells listeners when they arrive or change. One
 * process-wide Receiver follows the match document and the players' collection, turns each
 * document into a lineup with the reader given to Init, and files the two tennis sides. The static
 * controllers below are views on that Receiver: the tennis one reads the filed sides, the one for
 * two teams filters the same entries by team id. Until Init has run and players have come, they
 * find no entries.
 */
#include "match_data/receivers/LineupsController.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "foundation/ConditionsUtils.h"
#include "match_data/Listening.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

namespace {

constexpr const char* s_id = "LineupsCoreController";

class Receiver final : public Referable {
 public:
  void Init(Callback<> p_firstReception, LineupsCoreController::ReadPlayer p_read) {
    // Ends a former reception, so that a repeated Init doesn't register for the match infos twice.
    Destroy();
    _read = p_read;
    _listening = true;
    // Created before the listenings, since their answers mark these two conditions as met.
    ConditionsUtils::Create(s_id, std::move(p_firstReception), {"matchInfosStatic", "playerLineup"});
    // Whoever comes first, the sides are told apart by the match document.
    TennisStaticMatchInfosController::OnMatchInfoChanged().Add(*this, &Receiver::OnMatchInfosChanged);
    _match = Listen<DataDocument>("matchInfosStatic", {*this, &Receiver::OnMatchReceived});
    _players = Listen<DataCollection>("playerLineup", {*this, &Receiver::OnPlayersReceived});
  }

  void Destroy() {
    // Does nothing unless a reception runs, which makes the call from the first Init and a second
    // Destroy harmless. The registered listeners are kept and serve the next reception too.
    if (!std::exchange(_listening, false)) return;
    TennisStaticMatchInfosController::OnMatchInfoChanged().Remove(*this, &Receiver::OnMatchInfosChanged);
    ConditionsUtils::Cancel(s_id);
    _match.Stop();
    _players.Stop();
    lineups = {};
    _order.clear();
    _known.clear();
    lineupsAvailable = false;
  }

  /// In order of arrival, which tells tracked players apart when nothing else does.
  std::vector<match::LineupPtr> All() const {
    std::vector<match::LineupPtr> all;
    // at() relies on every id in `_order` having an entry; OnPlayersReceived adds both together
    // and Destroy clears both.
    for (const std::string& id : _order) all.push_back(lineups.AllLineups.at(id));
    return all;
  }

  match::TennisLineups lineups;
  bool lineupsAvailable = false;
  std::vector<std::pair<std::string, LineupsUpdatedCallback>> updated;
  Event<> anyUpdate, availability;

 private:
  void OnMatchReceived(const Received<DataDocument>& p_match) {
    if (p_match.error.empty()) {
      const bool areAvailable = p_match && p_match->GetValueOrSetDefault<bool>("accessibility.lineupsAvailable");
      // Raised on a change only: false to true raises, a second true doesn't. The new value is
      // already stored when listeners run. A match without a document counts as not available.
      if (std::exchange(lineupsAvailable, areAvailable) != areAvailable) availability.Raise();
    }
    // Met even after an error, so that a failing match document doesn't hold up the first
    // reception.
    ConditionsUtils::SetConditionAsOK(s_id, "matchInfosStatic");
  }

  void OnPlayersReceived(const Received<DataCollection>& p_players) {
    const auto players = p_players ? p_players->Documents : std::vector<DataDocument>();
    for (const DataDocument& document : players) {
      Value& known = _known[document.Id];
      if (known == document.Content()) continue;  // who hasn't changed keeps his entry
      // Stored before reading, so a document that gives no lineup isn't read again until its
      // content changes.
      known = document.Content();
      const auto lineup = _read(document);
      if (!lineup || lineup->id.empty()) continue;
      // Has to precede the insertion, which would make the id look known. If "a" and "b" came and
      // "a" changes, its entry is replaced and the order stays "a", "b".
      if (!lineups.AllLineups.contains(lineup->id)) _order.push_back(lineup->id);
      lineups.AllLineups[lineup->id] = lineup;
    }
    // Before the condition and the callbacks, so that whoever they call finds PlayerA and PlayerB
    // up to date.
    FileSides();
    ConditionsUtils::SetConditionAsOK(s_id, "playerLineup");
    // Without players the first reception still counts as done, but the listeners aren't called.
    if (players.empty()) return;
    const auto all = All();
    if (all.empty()) {
      Log::Warning("OnLineupsUpdated called with null or empty lineups dictionary.");
      return;
    }
    const auto callbacks = updated;  // they may register and unregister
    for (const auto& [id, callback] : callbacks) {
      // A listener that throws is logged and doesn't keep the others, or `anyUpdate`, from their
      // turn.
      try {
        callback(all);
      } catch (...) {
        Log::Exception("The lineups' listener " + id + " failed", std::current_exception());
      }
    }
    anyUpdate.Raise();
  }

  void OnMatchInfosChanged(const match::TennisMatchInfosModel&) { FileSides(); }

  // Runs after players and after match infos, because either may come first. The sides are copies,
  // so they must be filed again whenever an entry is replaced. An id without an entry, or an entry
  // of another sport, leaves its side as it was.
  void FileSides() {
    const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
    if (!infos) return;
    const auto file = [this](const std::string& p_id, match::TennisLineup& p_side) {
      const auto found = lineups.AllLineups.find(p_id);
      if (found == lineups.AllLineups.end()) return;
      if (const auto* player = dynamic_cast<const match::TennisLineup*>(found->second.get())) p_side = *player;
    };
    file(infos->contestantA.player1.id, lineups.PlayerA);
    file(infos->contestantB.player1.id, lineups.PlayerB);
  }

  std::vector<std::string> _order;      // of the players' ids
  std::map<std::string, Value> _known;  // by document
  bool _listening = false;
  LineupsCoreController::ReadPlayer _read = nullptr;
  Listening _match, _players;
};

ProcessWide<Receiver> s_receiver;

}  // namespace

void LineupsCoreController::Init(Callback<> p_firstReception, ReadPlayer p_read) {
  s_receiver->Init(std::move(p_firstReception), p_read);
}
void LineupsCoreController::Destroy() {
  s_receiver->Destroy();
}
const match::LineupsById& LineupsCoreController::Lineups() {
  return s_receiver->lineups.AllLineups;
}
bool LineupsCoreController::LineupsAvailable() {
  return s_receiver->lineupsAvailable;
}

void LineupsCoreController::RegisterToLineupsUpdated(const LineupsUpdatedCallback& p_callback,
                                                     const std::string& p_callbackId) {
  if (!p_callback || p_callbackId.empty()) {
    Log::Error("RegisterToNewLineupReceived called with null callback or empty callbackId");
    return;
  }
  auto& updated = s_receiver->updated;
  const auto found = std::ranges::find(updated, p_callbackId, &std::pair<std::string, LineupsUpdatedCallback>::first);
  if (found == updated.end()) {
    updated.emplace_back(p_callbackId, p_callback);
  } else {
    Log::Warning("Callback with id " + p_callbackId + " is already registered, replacing it.");
    found->second = p_callback;
  }
  // Who registers after the players came gets them at once. This call isn't guarded as in
  // OnPlayersReceived: an exception reaches the caller.
  if (!Lineups().empty()) p_callback(s_receiver->All());
}

void LineupsCoreController::UnregisterToLineupsUpdated(const std::string& p_callbackId) {
  if (p_callbackId.empty()) {
    Log::Error("UnregisterToNewLineupReceived called with empty callbackId");
    return;
  }
  const auto removed =
      std::erase_if(s_receiver->updated, [&](const auto& p_entry) { return p_entry.first == p_callbackId; });
  if (removed == 0) Log::Warning("No callback registered with id " + p_callbackId + " to unregister.");
}

Event<>& LineupsCoreController::LineupsAvailableEvent() {
  return s_receiver->availability;
}
Event<>& LineupsCoreController::LineupPlayersChangedEvent() {
  return s_receiver->anyUpdate;
}

const match::TennisLineup& TennisLineupsCoreController::PlayerA() {
  return s_receiver->lineups.PlayerA;
}
const match::TennisLineup& TennisLineupsCoreController::PlayerB() {
  return s_receiver->lineups.PlayerB;
}
bool TennisLineupsCoreController::IsOnSideA(const std::string& p_id) {
  const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  // Only the first player of each contestant is filed as a side, so the second one is looked up in
  // the match infos.
  return p_id == PlayerA().id || (infos && !p_id.empty() && p_id == infos->contestantA.player2.id);
}

namespace {
std::vector<TwoTeamsLineupsCoreController::PlayerPtr> PlayersOf(const std::string& p_teamId) {
  std::vector<TwoTeamsLineupsCoreController::PlayerPtr> players;
  for (const auto& [id, lineup] : LineupsCoreController::Lineups()) {
    // Entries of other sports fail the cast and are left out. The pointers share ownership, so a
    // result outlives an update that replaces the entry.
    const auto player = std::dynamic_pointer_cast<const match::TwoTeamsLineup>(lineup);
    if (player && player->teamId == p_teamId) players.push_back(player);
  }
  return players;
}
}  // namespace

TwoTeamsLineupsCoreController::PlayerPtr TwoTeamsLineupsCoreController::TryGetLineupPlayer(const std::string& p_id) {
  const auto found = LineupsCoreController::Lineups().find(p_id);
  if (found == LineupsCoreController::Lineups().end()) return nullptr;
  return std::dynamic_pointer_cast<const match::TwoTeamsLineup>(found->second);
}
bool TwoTeamsLineupsCoreController::IsHomePlayer(const std::string& p_id) {
  const auto player = TryGetLineupPlayer(p_id);
  // False for an unknown id as well, so false alone doesn't mean that the player is on the away
  // team.
  return player && TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(player->teamId);
}
std::vector<TwoTeamsLineupsCoreController::PlayerPtr> TwoTeamsLineupsCoreController::HomeLineups() {
  return PlayersOf(TwoTeamsStaticMatchInfosController::Current().HomeTeamId());
}
std::vector<TwoTeamsLineupsCoreController::PlayerPtr> TwoTeamsLineupsCoreController::AwayLineups() {
  return PlayersOf(TwoTeamsStaticMatchInfosController::Current().AwayTeamId());
}

}  // namespace orlax
