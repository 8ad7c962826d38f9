/*
 * Shows a team's formation as chips over the pitch and, for a chip that is open, the heat map of
 * its player on the ground. Show starts three listeners whose answers are kept and compared with
 * the known ones, so that a repeated answer changes nothing. ShowFormation brings the chips to the
 * present team and choice; it first cancels the pending automatic opening and closes the open
 * chip. Open and CloseActiveChip change _openedChip and then let opacity, text and heat map follow
 * from it. PlaceChips carries the places on the pitch over to the screen.
 */
#include "multisport/statistics/VisualizationControllerTeamHeatMap.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Label.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "foundation/touch/Click.h"
#include "foundation/touch/TouchInputManager.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/football/FootballPositions.h"
#include "multisport/statistics/HeatMapTiles.h"
#include "multisport/statistics/PlayerChipController.h"

namespace orlax {

/// How players come and leave, in seconds.
struct FormationChange {
  float delay;  // until the first one comes
  float betweenChips;
  float fade;
};

namespace {

// Seconds
constexpr float FADES_DURATION = 0.4f, MOVE_DURATION = 0.6f, TIME_BETWEEN_FADE_OUT_AND_IN = 0.2f;
constexpr float DELAY_BEFORE_SHOW = 0.15f, DELAY_BETWEEN_CHIPS = 0.075f, DELAY_BEFORE_AUTO_OPEN = 0.3f;
constexpr float s_dimmed = 0.5f;  // the other chips, while one is open
constexpr float s_formationOpacity = 0.4f;

constexpr FormationChange s_whenShown{DELAY_BEFORE_SHOW, DELAY_BETWEEN_CHIPS, FADES_DURATION};
// The old team fades for 0.4 s and 0.2 s more pass, so the first new chip comes at 0.6 s.
constexpr FormationChange s_otherTeam{FADES_DURATION + TIME_BETWEEN_FADE_OUT_AND_IN, DELAY_BETWEEN_CHIPS,
                                      FADES_DURATION};
// Leaving chips fade in the first 0.3 s and new ones, all at once, in the next 0.3 s, so both end
// with the 0.6 s move of the players who stay.
constexpr FormationChange s_switched{MOVE_DURATION / 2, 0, MOVE_DURATION / 2};

/// By the ids of their documents. A failed read leaves what is known.
template <class T>
std::map<std::string, T> ById(const Received<DataCollection>& p_answer,
                              const std::optional<std::map<std::string, T>>& p_known) {
  std::map<std::string, T> records;
  // If the very first read fails this gives an empty map, which callers store; from then on data
  // counts as received and the placeholder may show.
  if (!p_answer) return p_known.value_or(records);
  for (const DataDocument& document : p_answer->Documents) {
    // A document that can't be converted is left out without losing the others.
    if (auto record = document.ConvertTo<T>()) records.emplace(document.Id, std::move(*record));
  }
  return records;
}

/// Formations come as the pitch lies: the home team attacks towards 1. Some services tell them in the team's own
/// direction, as heat maps are; then the visitors' defenders stand before their attackers.
bool AreTurned(const std::vector<match::HeatMapFormationPlayerData>& p_players, bool p_isHome) {
  std::vector<Vector2> told;  // where somebody stands, and his position, from goalkeeper to attacker
  Vector2 middle;
  for (const auto& player : p_players) {
    const auto lineup = TwoTeamsLineupsCoreController::TryGetLineupPlayer(player.id);
    const auto* footballer = dynamic_cast<const match::FootballLineup*>(lineup.get());
    // Without a known football position, or with one beyond Attacker, a player says nothing about
    // the direction.
    if (!footballer || footballer->position.id > Attacker) continue;
    told.push_back({player.coordinates.x, static_cast<float>(footballer->position.id)});
    middle += told.back();
  }
  // Sums the products of both deviations from the mean, so its sign tells whether x grows from
  // goalkeeper to attacker. Players told as (0.2, 1) and (0.6, 3) have the mean (0.4, 2) and give
  // 0.2 + 0.2 = 0.4: they attack towards 1, which is right for the home team and turned for the
  // visitors. With nobody told it stays 0, which means not turned.
  float forward = 0;
  for (const Vector2& one : told) {
    const Vector2 way = one - middle / static_cast<float>(told.size());
    forward += way.x * way.y;
  }
  return p_isHome ? forward < 0 : forward > 0;
}

/// Where chips stand, in metres. Those that would lie on each other make room.
std::vector<Vector2> PlacesOf(const std::vector<match::HeatMapFormationPlayerData>& p_players, Vector2 p_pitch,
                              bool p_isHome) {
  constexpr Vector2 room{8.4f, 14};  // of a chip, as the picture foreshortens the pitch
  const float way = AreTurned(p_players, p_isHome) ? -1.0f : 1.0f;
  // Keeps the order and number of p_players, as ShowFormation uses one index for both.
  std::vector<Vector2> places;
  for (const auto& player : p_players) {
    // Measured from the centre, so that a factor of -1 turns the team by half a circle: (0.2, 0.3)
    // becomes (-0.3, -0.2), or (0.3, 0.2) when turned.
    const Vector2 place = Vector2{player.coordinates.x - 0.5f, player.coordinates.y - 0.5f} * way;
    // In units of a chip's room, two chips are clear of each other from distance 1 on, whatever
    // the direction. On a pitch of 105 by 68, -0.3 along x becomes -3.75 units.
    places.push_back({place.x * p_pitch.x / room.x, place.y * p_pitch.y / room.y});
  }
  // Pushing one pair apart can move a chip onto a third, hence several passes. Their fixed number
  // bounds the work; in a dense crowd some overlap may remain.
  for (int pass = 0; pass < 12; ++pass) {
    for (std::size_t i = 0; i < places.size(); ++i) {
      for (std::size_t j = i + 1; j < places.size(); ++j) {
        const Vector2 way = places[j] - places[i];
        const float distance = way.Length();
        if (distance >= 1) continue;
        // Each of the two takes half of what is missing: at distance 0.6 both move by 0.2 and end
        // 1 apart. Chips on nearly the same spot have no usable direction and part along x.
        const Vector2 push = (distance > 0.01f ? way / distance : Vector2{1, 0}) * ((1 - distance) / 2);
        places[i] = places[i] - push;
        places[j] = places[j] + push;
      }
    }
  }
  for (Vector2& place : places) place = {place.x * room.x, place.y * room.y};
  return places;
}

}  // namespace

void VisualizationControllerTeamHeatMap::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  VisualizationControllerTeam::Init(p_instanceId, p_infos);
  for (const auto& chip : _PlayerChips)
    chip->OnChipClicked.Add(*this, &VisualizationControllerTeamHeatMap::OnChipClicked);
}

void VisualizationControllerTeamHeatMap::SetPitchInfos(const PitchInfos& p_infos) {
  VisualizationControllerTeam::SetPitchInfos(p_infos);
  _Tiles->Object().SetLocalScale({p_infos.PitchSize.x, 1, p_infos.PitchSize.y});
}

void VisualizationControllerTeamHeatMap::OnEnable() {
  if (TouchInputManager::Instance()) {
    TouchInputManager::RegisterToGesture<Click>({}, {}, {*this, &VisualizationControllerTeamHeatMap::OnClick});
  }
  // The places on the pitch are fixed between moves, but the camera isn't, so the screen positions
  // are worked out again in each frame's layout.
  FrameLoop::Current().During(FramePhase::Layout).Add(*this, &VisualizationControllerTeamHeatMap::PlaceChips);
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, &VisualizationControllerTeamHeatMap::OnLineupsChanged);
}

// Takes back what OnEnable registered, with the same arguments.
void VisualizationControllerTeamHeatMap::OnDisable() {
  if (TouchInputManager::Instance()) {
    TouchInputManager::UnregisterToGesture<Click>({}, {}, {*this, &VisualizationControllerTeamHeatMap::OnClick});
  }
  FrameLoop::Current().During(FramePhase::Layout).Remove(*this, &VisualizationControllerTeamHeatMap::PlaceChips);
  PlayerIdsManager::PlayerIdsUpdated().Remove(*this, &VisualizationControllerTeamHeatMap::OnLineupsChanged);
}

void VisualizationControllerTeamHeatMap::OnClick(const ClickData&) {
  // Touches on the interface, where the chips lie, are left to OnChipClicked; otherwise one touch
  // could open a chip and close it again.
  if (!TouchInputManager::IsTouchOverUIObject(0, false, -1, -1)) CloseActiveChip();
}

// --- What there is to show

void VisualizationControllerTeamHeatMap::Show() {
  VisualizationControllerTeam::Show();
  // What an earlier showing has left is shown at once, before the listeners start. ShowFormation
  // cancels the old _opening and tells how long the new one has to wait.
  _opening = OpenLastChip(ShowFormation(s_whenShown));
  const ReadOptions options{.dataApiId = Infos().databaseId};
  using Self = VisualizationControllerTeamHeatMap;
  _formations = Listen<DataCollection>("teamFormation", {*this, &Self::OnFormationsReceived}, options);
  _root = Listen<match::HeatMapRoot>("heatmapsRoot", {*this, &Self::OnRootReceived}, options);
  _heatmaps = Listen<DataCollection>("heatmaps", {*this, &Self::OnHeatmapsReceived}, options);
}

void VisualizationControllerTeamHeatMap::OnFormationsReceived(const Received<DataCollection>& p_formations) {
  auto formationByTeam = ById(p_formations, _formationByTeam);
  if (_formationByTeam == formationByTeam) return;
  // Has to be asked before the new data is stored and before ShowFormation cancels _opening. A
  // chip opens by itself if there was no formation so far or the opening was still pending; if
  // somebody has already closed the chips, a correction doesn't open one again.
  const bool opensOne = !Formation() || _opening.IsRunning();
  _formationByTeam = std::move(formationByTeam);
  Infos().SendBackData(HasSubstitutes());
  ShowAgain(opensOne);
}

void VisualizationControllerTeamHeatMap::ShowAgain(bool p_opensOne) {
  Ref<PlayerChipController> opened;  // stays so: the team moves, and he with it
  // Taken out of _openedChip, the chip escapes CloseActiveChip in ShowFormation and is opened
  // again at the end. A player who is no longer in the formation stays in there and is closed as
  // usual.
  if (_openedChip && IsInFormation(*_openedChip)) opened = std::exchange(_openedChip, {});
  const float shown = ShowFormation(s_whenShown);
  if (p_opensOne) _opening = OpenLastChip(shown);
  if (opened) Open(*opened);
}

/// They may come after the formation, and be corrected.
void VisualizationControllerTeamHeatMap::OnLineupsChanged() {
  const auto* formation = Formation();
  if (!formation) return;
  for (const auto& chip : _PlayerChips) {
    if (!chip->PlayerId().empty()) chip->WriteNames();
  }
  const auto isShown = [this](const match::HeatMapFormationPlayerData& p_player) {
    return ChipOf(p_player.id) != nullptr;
  };
  // Somebody in the formation who has no chip yet, but whose lineup can be found now.
  const auto isNew = [&](const match::HeatMapFormationPlayerData& p_player) {
    return !isShown(p_player) && PlayerChipController::FindLineup(p_player.id);
  };
  // Corrected names are already written above; without a new player the chips needn't move.
  if (std::ranges::none_of(formation->players, isNew)) return;
  // If nobody had a chip so far, this counts as the first showing and one may open by itself.
  ShowAgain(/*p_opensOne=*/_opening.IsRunning() || std::ranges::none_of(formation->players, isShown));
}

void VisualizationControllerTeamHeatMap::OnRootReceived(const Received<match::HeatMapRoot>& p_root) {
  if (!p_root || _grid == *p_root) return;
  _grid = *p_root;
  if (_openedChip) ShowOpenedHeatmap();
}

void VisualizationControllerTeamHeatMap::OnHeatmapsReceived(const Received<DataCollection>& p_heatmaps) {
  auto heatmapByPlayer = ById(p_heatmaps, _heatmapByPlayer);
  if (_heatmapByPlayer == heatmapByPlayer) return;
  _heatmapByPlayer = std::move(heatmapByPlayer);
  if (_openedChip) ShowOpenedHeatmap();
}

void VisualizationControllerTeamHeatMap::Hide() {
  _formations.Stop();
  _root.Stop();
  _heatmaps.Stop();
  // Without this the waiting task could open a chip after the page is hidden.
  _opening.Cancel();
  CloseActiveChip();
  for (const auto& chip : _PlayerChips) chip->Leave(0);
  VisualizationControllerTeam::Hide();
}

bool VisualizationControllerTeamHeatMap::HasSubstitutes() const {
  if (!_formationByTeam) return false;
  const auto team = _formationByTeam->find(_currentTeamId);
  return team != _formationByTeam->end() && team->second.withSubs;
}

// Points into _formationByTeam, so the result must not be kept once a new answer is stored.
const match::HeatMapFormationPossession* VisualizationControllerTeamHeatMap::Formation() const {
  if (!_formationByTeam) return nullptr;
  const auto team = _formationByTeam->find(_currentTeamId);
  if (team == _formationByTeam->end()) return nullptr;
  // The wish for substitutes may be on while the team has no such lineup; then the starters are
  // shown.
  const auto& lineup = _withSubs && team->second.withSubs ? *team->second.withSubs : team->second.starter;
  return _inPossession ? &lineup.inPossession : &lineup.outOfPossession;
}

bool VisualizationControllerTeamHeatMap::IsInFormation(const PlayerChipController& p_chip) const {
  const auto* formation = Formation();
  return formation && std::ranges::any_of(formation->players, [&](const match::HeatMapFormationPlayerData& p_player) {
           return p_player.id == p_chip.PlayerId();
         });
}

// --- Choices

void VisualizationControllerTeamHeatMap::ChangeTeamSelected(const match::Team& p_team) {
  if (p_team.id == _currentTeamId) return;
  _currentTeamId = p_team.id;
  _isHomeTeam = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_team.id);
  // Needs the new _currentTeamId, which HasSubstitutes looks up. A wish that the new team can't
  // fulfil is dropped, and doesn't return with the former team.
  _withSubs = _withSubs && HasSubstitutes();
  Infos().SendBackData(HasSubstitutes());
  _opening = OpenLastChip(ShowFormation(s_otherTeam));
}

void VisualizationControllerTeamHeatMap::OnDataReceived(const std::any& p_data) {
  const auto* choice = std::any_cast<Stats3DSelectionTypeHeatMapData>(&p_data);
  if (!choice) return;
  bool& known = choice->isSub ? _withSubs : _inPossession;
  // Choosing the same again is ignored, since ShowFormation would close the open chip for nothing.
  if (std::exchange(known, choice->isOn) != choice->isOn) ShowFormation(s_switched);
}

// --- Chips

Ref<PlayerChipController> VisualizationControllerTeamHeatMap::ChipOf(const std::string& p_playerId) const {
  const auto found = std::ranges::find(_PlayerChips, p_playerId, [](const auto& p_chip) { return p_chip->PlayerId(); });
  return found == _PlayerChips.end() ? Ref<PlayerChipController>() : *found;
}

Ref<PlayerChipController> VisualizationControllerTeamHeatMap::FreeChip() const {
  Ref<PlayerChipController> best;
  for (const auto& chip : _PlayerChips) {
    // A chip without a player may still be fading out; the one with the lowest opacity is taken,
    // so that a visible one doesn't jump if an unseen one is free.
    if (chip->PlayerId().empty() && (!best || chip->Opacity() < best->Opacity())) best = chip;
  }
  return best;
}

float VisualizationControllerTeamHeatMap::ShowFormation(const FormationChange& p_change) {
  _opening.Cancel();
  CloseActiveChip();
  // Static, so that the references below have something to refer to without a copy when no
  // formation is known.
  static const match::HeatMapFormationPossession nobody;
  const auto* known = Formation();
  const auto& [formation, players] = known ? *known : nobody;
  for (const auto& chip : _PlayerChips) {
    if (!chip->PlayerId().empty() && !IsInFormation(*chip)) chip->Leave(p_change.fade);
  }
  const std::vector<Vector2> places = PlacesOf(players, Pitch().PitchSize, _isHomeTeam);
  std::vector<std::pair<float, SceneObject*>> shown;
  float delay = p_change.delay;
  for (std::size_t i = 0; i < players.size(); ++i) {
    Ref<PlayerChipController> chip = ChipOf(players[i].id);
    if (chip) {
      // Whoever has a chip keeps it and glides to his new place; newcomers are put there at once
      // and fade in.
      chip->MoveTo(places[i], MOVE_DURATION);
    } else {
      chip = FreeChip();
      // A player who gets no chip, or whose data it doesn't accept, is passed over before the
      // delay grows, so he leaves no gap in the sequence.
      if (!chip || !chip->SetData(players[i], _currentTeamId)) continue;
      chip->MoveTo(places[i]);
      // The chip may still be partly visible from its last player, so it starts from 0.
      chip->StartFade(0, 0);
      chip->StartFade(1, p_change.fade, delay);
      delay += p_change.betweenChips;
    }
    // The sign puts the largest y first: places 20 and -5 sort as -20 and 5. As each chip is moved
    // to the end in turn, the one at -5 ends up in front.
    shown.emplace_back(-places[i].y, &chip->Object());
  }
  std::ranges::sort(shown);  // those farther away lie behind
  for (const auto& [distance, chip] : shown) chip->SetSiblingIndex(static_cast<int>(_PlayerChips.size()));
  _FormationText->SetAlpha(0);
  _FormationText->SetText(formation);
  FadeFormationText(s_formationOpacity);
  // Before the first answer, or without a team, an empty pitch doesn't yet mean that there is no
  // formation.
  _Placeholder->SetActive(_formationByTeam && !_currentTeamId.empty() && shown.empty());
  // One interval past the start of the last newcomer: 11 new chips on showing give 0.15 + 11 *
  // 0.075 = 0.975 s, and OpenLastChip adds 0.3 s.
  return delay;
}

Task<> VisualizationControllerTeamHeatMap::OpenLastChip(float p_shown) {
  co_await Seconds(p_shown + DELAY_BEFORE_AUTO_OPEN);
  // Read after the wait, not before, as the data may have been replaced meanwhile. A chip that is
  // already open, such as one that ShowAgain has reopened, is left alone.
  const auto* formation = Formation();
  if (!formation || _openedChip) co_return;
  for (auto player = formation->players.rbegin(); player != formation->players.rend(); ++player) {
    const Ref<PlayerChipController> chip = ChipOf(player->id);
    if (chip) co_return OnChipClicked(*chip);
  }
}

void VisualizationControllerTeamHeatMap::OnChipClicked(PlayerChipController& p_chip) {
  // Must be read before CloseActiveChip empties _openedChip; it makes a touch on the open chip
  // just close it.
  const bool isOpen = _openedChip.Get() == &p_chip;
  _opening.Cancel();
  CloseActiveChip();
  if (!isOpen && !p_chip.PlayerId().empty()) Open(p_chip);  // one that just leaves can still be touched
}

void VisualizationControllerTeamHeatMap::Open(PlayerChipController& p_chip) {
  // Set first, because the opacities and the heat map below are derived from it.
  _openedChip = p_chip;
  p_chip.SetSelected(true, FADES_DURATION);
  p_chip.Object().SetSiblingIndex(static_cast<int>(_PlayerChips.size()));
  RefreshChipsOpacity();
  FadeFormationText(0);
  ShowOpenedHeatmap();
}

void VisualizationControllerTeamHeatMap::CloseActiveChip() {
  if (!_openedChip) return;
  // Emptied before the calls below, so that they bring back full opacity and the formation's text,
  // and hide the tiles.
  std::exchange(_openedChip, {})->SetSelected(false, FADES_DURATION);
  RefreshChipsOpacity();
  FadeFormationText(s_formationOpacity);
  ShowOpenedHeatmap();
}

void VisualizationControllerTeamHeatMap::RefreshChipsOpacity() {
  for (const auto& chip : _PlayerChips) {
    if (chip->PlayerId().empty()) continue;
    chip->StartFade(!_openedChip || _openedChip == chip ? 1 : s_dimmed, FADES_DURATION);
  }
}

void VisualizationControllerTeamHeatMap::FadeFormationText(float p_opacity) {
  // Two fades at work on the same opacity would contend, so the old one ends first.
  _formationFade.Kill();
  _formationFade = Tween::To(*_FormationText, Animated::Alpha, p_opacity, FADES_DURATION);
}

void VisualizationControllerTeamHeatMap::PlaceChips() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  for (const auto& chip : _PlayerChips) {
    if (chip->Opacity() == 0) continue;
    Vector3 place = camera->WorldToScreen(Object().ToWorld({chip->Place().x, 0, chip->Place().y}));
    // Such a point still has x and y that could fall within the picture, so the chip is moved far
    // outside.
    if (place.z <= 0) place.x = -1e4f;  // behind the camera
    chip->ShowAt({place.x, place.y});
  }
}

// --- The heat map of the open chip

void VisualizationControllerTeamHeatMap::ShowOpenedHeatmap() {
  std::optional<Image> image;
  if (_openedChip && _heatmapByPlayer) {
    const auto player = _heatmapByPlayer->find(_openedChip->PlayerId());
    if (player != _heatmapByPlayer->end() && player->second.custom) {
      const auto& [with, without] = *player->second.custom;
      image = match::HeatMapImage((_inPossession ? with : without).heatmap, _grid, _isHomeTeam);
    }
  }
  // Says that the open player has no heat map, once heat maps have been received. ShowFormation
  // uses the same placeholder and sets it after closing the chip, so its own result stands.
  _Placeholder->SetActive(_openedChip && _heatmapByPlayer && !image);
  if (image) {
    _Tiles->Show(std::move(*image));
  } else {
    _Tiles->Hide();
  }
}

}  // namespace orlax
