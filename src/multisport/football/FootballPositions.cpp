/*
 * Works out the position of each tracked player whom the lineups know, above all where they give
 * no usable one. OnFrame samples the tracking, averages how far each player stays from his own
 * goal and hands each team to Settle, which asks FindGoalkeeper first and then gives out the
 * lines. The results live in _players, which Of reads; a jump in time or a change of ends empties
 * it, and positions are learned afresh.
 */
#include "multisport/football/FootballPositions.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TeamSide.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

/// Whoever has a position keeps it until he is that much nearer to another one, in pitch lengths.
constexpr float s_holds = 0.08f;

bool IsTold(const match::FootballLineup& p_player) {
  return p_player.position.id >= Goalkeeper && p_player.position.id <= Attacker;
}

}  // namespace

int FootballPositions::Of(const std::string& p_instanceId, const match::FootballLineup& p_player) {
  const auto positions = Builder<FootballPositions>::GetInstance(p_instanceId);
  if (!positions) return p_player.position.id;
  const auto known = positions->_players.find(p_player.id);
  return known == positions->_players.end() ? p_player.position.id : known->second.position;
}

void FootballPositions::Init(const Options* p_options) {
  OptionsAs<FootballPositionsOptions>(p_options).Players->TrackingFrameReceivedEvent.Add(*this,
                                                                                         &FootballPositions::OnFrame);
}

void FootballPositions::OnFrame(const TrackingFrame& p_frame) {
  constexpr std::int64_t pause = 500, longest = 2000, away = 5000;  // milliseconds
  constexpr float memory = 15'000;
  const std::int64_t past = p_frame.time - _frameTime;
  const bool isHomeOnLeft = !TeamSide::HomeTeamAttackOnLeftSide();
  const bool isCut = past < 0 || past > longest || isHomeOnLeft != _isHomeOnLeft;
  // Frames that come too soon leave _frameTime alone, so the gap grows until half a second has
  // passed. A cut goes through at once.
  if (!isCut && past < pause) return;
  _frameTime = p_frame.time;
  _isHomeOnLeft = isHomeOnLeft;
  if (isCut) _players.clear();

  // In a shootout both goalkeepers are at the same end.
  const bool isShootout =
      TwoTeamsMatchInfosController::Current().PeriodId.Value() == match::MatchInfosModel::PERIOD_ID_PENALTY_SHOOTOUT;
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  for (const TrackingPacket& packet : p_frame.items) {
    if (packet.type != static_cast<int>(EntityType::Player)) continue;
    const auto id = PlayerIdsManager::TryGetStatId(packet.id);
    auto player = std::dynamic_pointer_cast<const match::FootballLineup>(
        id ? TwoTeamsLineupsCoreController::TryGetLineupPlayer(*id) : nullptr);
    if (!player) continue;
    const float way = teams.IsHomeTeam(player->teamId) == isHomeOnLeft ? 1.0f : -1.0f;
    // For the team whose goal is on the left, x = -0.4 gives 0.5 - 0.4 = 0.1. For the other team
    // the sign turns, so x = 0.4 gives 0.1 too.
    const float fromOwnGoal = 0.5f + way * packet.position.x;
    const float depth = isShootout ? std::min(fromOwnGoal, 1 - fromOwnGoal) : fromOwnGoal;
    auto& known = _players.try_emplace(*id, Known{player, depth, 0, player->position.id}).first->second;
    known.player = std::move(player);
    // A running mean with a memory of 15 seconds: after 500 ms it moves by 1 - exp(-1/30), about
    // 3% of the difference. After a cut the entry is new and the difference is 0, so a negative or
    // huge gap has no effect.
    known.depth += (depth - known.depth) * (1 - std::exp(-static_cast<float>(past) / memory));
    known.lastSeen = p_frame.time;
  }
  std::erase_if(_players, [&](const auto& p_known) { return p_frame.time - p_known.second.lastSeen > away; });

  std::map<std::string, std::vector<Known*>> playing;
  for (auto& [id, known] : _players) playing[known.player->teamId].push_back(&known);
  for (const auto& [id, team] : playing) Settle(team);
}

void FootballPositions::Settle(const std::vector<Known*>& p_team) {
  const Known* goalkeeper = FindGoalkeeper(p_team);
  std::map<int, std::pair<float, int>> lines;  // the depths of those who are told to play there, and how many they are
  for (const Known* known : p_team) {
    // A defender who stands in goal is left out, or he would pull the mean of his line towards the
    // goal.
    if (known == goalkeeper || !IsTold(*known->player)) continue;
    auto& [sum, count] = lines[known->player->position.id];
    sum += known->depth;
    ++count;
  }
  // A second player told to be goalkeeper would otherwise open a line that others could join.
  lines.erase(Goalkeeper);
  for (Known* known : p_team) {
    if (known == goalkeeper) {
      known->position = Goalkeeper;
    } else if (IsTold(*known->player)) {
      known->position = known->player->position.id;
    } else if (!lines.empty()) {
      const auto distanceTo = [&](const auto& p_line) {
        const auto& [sum, count] = p_line.second;
        const float distance = std::abs(known->depth - sum / static_cast<float>(count));
        // With defenders at 0.25 and midfielders at 0.45, a player at 0.37 is 0.12 and 0.08 away.
        // If he was a defender he stays one, as 0.12 - 0.08 = 0.04 is less; at 0.40 it is 0.07
        // against 0.05 and he changes.
        return distance - (known->position == p_line.first ? s_holds : 0);
      };
      known->position = std::ranges::min_element(lines, {}, distanceTo)->first;
    }
  }
}

FootballPositions::Known* FootballPositions::FindGoalkeeper(const std::vector<Known*>& p_team) {
  constexpr std::size_t fewest = 7;  // with less nobody plays, and the others are still to come
  constexpr float bench = 0.25f;     // so much nearer counts who may have come on for a goalkeeper
  constexpr float farthest = 0.2f;   // from his goal; beyond it are others, while the goalkeeper is out of the picture
  const auto told = std::ranges::find(p_team, Goalkeeper, [](const Known* p_known) {
    return static_cast<FootballPosition>(p_known->player->position.id);
  });
  if (told != p_team.end()) return *told;
  if (p_team.size() < fewest) return nullptr;
  const auto depthOf = [](const Known* p_known) {
    return p_known->depth - (p_known->position == Goalkeeper ? s_holds : 0);
  };
  Known* nearest = nullptr;
  float least = 0;
  for (Known* known : p_team) {
    const float depth = depthOf(known), counts = depth - (IsTold(*known->player) ? 0 : bench);
    // The limit is tested without the bench's bonus but with that of the present goalkeeper, who
    // thus counts up to 0.28. A told defender at 0.05 loses to a player of unknown position at
    // 0.18, who counts 0.18 - 0.25 = -0.07.
    if (depth > farthest || (nearest && counts >= least)) continue;
    nearest = known;
    least = counts;
  }
  return nearest;
}

}  // namespace orlax
