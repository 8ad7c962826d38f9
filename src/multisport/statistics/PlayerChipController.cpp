/*
 * Shows one player on his team's formation as a chip that opens into a card. SetData fills it from
 * the lineups and closes it; the later calls animate or place it. One share from 0 to 1, _opened,
 * drives width, height, pin, text and border together in ShowOpened. MoveTo changes just the place
 * in metres, and the object itself moves when ShowAt gets a new pixel. Selection, fade and move
 * have a tween each, killed before a new one starts.
 */
#include "multisport/statistics/PlayerChipController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

match::LineupPtr PlayerChipController::FindLineup(const std::string& p_playerId) {
  const auto& lineups = LineupsCoreController::Lineups();
  auto lineup = lineups.find(p_playerId);
  if (lineup == lineups.end()) {
    // The id may be of the other kind, so a miss is tried once more under its stat id; without a
    // hit there either, the result is null.
    const auto id = PlayerIdsManager::TryGetStatId(p_playerId);
    if (id) lineup = lineups.find(*id);
  }
  return lineup == lineups.end() ? nullptr : lineup->second;
}

bool PlayerChipController::SetData(const match::HeatMapFormationPlayerData& p_player, const std::string& p_teamId) {
  const match::LineupPtr player = FindLineup(p_player.id);
  if (!player) return false;
  _playerId = p_player.id;

  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  _teamColor = (teams.IsHomeTeam(p_teamId) ? teams.Home : teams.Away).team;
  _PlayerPortrait->SetTexture({});  // the last player's would stay until this one's comes
  // The lineup's own id, since p_player.id may be one that FindLineup had to translate.
  ImageLoaderHelper::CreatePlayerImage(*_PlayerPortrait, player->id);
  ImageLoaderHelper::CreateClubImage(*_TeamFlag, teams.IsHomeTeam(p_teamId));
  WriteNames();
  // A chip used before may still be open; this shuts it without a tween and paints the border in
  // the new _teamColor.
  SetSelected(false, 0);
  return true;
}

void PlayerChipController::WriteNames() {
  const match::LineupPtr player = FindLineup(_playerId);
  if (!player) return;
  Object().SetName(player->ShortName());
  Write(*_PlayerName, player->ShortName());
  _PlayerNumber->SetText(player->GetShirtNumber());
  const auto* footballer = dynamic_cast<const match::FootballLineup*>(player.get());
  _PlayerPosition->SetTranslationName(footballer ? footballer->PositionName() : std::string());
  ShowOpened(_opened);  // as wide as they are
}

void PlayerChipController::Leave(float p_seconds) {
  // Cleared at once, so PlayerId() is already empty while the chip is still fading.
  _playerId.clear();
  StartFade(0, p_seconds);
}

void PlayerChipController::SetSelected(bool p_isSelected, float p_seconds) {
  _selection.Kill();
  const float end = p_isSelected ? 1 : 0;
  if (p_seconds == 0) return ShowOpened(end);
  // Starts from the share reached so far, so a change of mind halfway turns round without a jump.
  _selection = Tween::Run(*this, _opened, end, p_seconds, &PlayerChipController::ShowOpened).With(Ease::OutCubic);
}

void PlayerChipController::ShowOpened(float p_share) {
  constexpr float closed = 40, pin = 15;
  constexpr float beside = 46 + 38;  // the photo on one side, the flag on the other
  _opened = p_share;
  const auto& position = *_PlayerPosition->Object().FindComponent<Label>();
  const float text = std::max(_PlayerName->PreferredWidth(), position.PreferredWidth());
  // With a text 100 wide the card goes from 40 to 184, and measures 112 at half.
  _ContainerRt->SetSize({closed + (text + beside - closed) * p_share, closed});
  PlaceCard((closed / 2 + pin) * p_share);
  _PinRt->SetSize({_PinRt->Width(), pin * p_share});
  _PinRt->Object().SetActive(p_share > 0);
  // The card has to be wide enough first.
  _TextCanvasGroup->SetAlpha(std::clamp(p_share * 2 - 1, 0.0f, 1.0f));
  _Stroke->SetBorder(2, Lerp(_teamColor, Paint::Accent, p_share));
}

void PlayerChipController::PlaceCard(float p_height) {
  constexpr float margin = 8, radius = 20;
  const auto* screen = Object().Parent() ? Object().Parent()->FindComponent<Rectangle>() : nullptr;
  const float x = Object().LocalPosition().x, half = _ContainerRt->Width() / 2;
  const float over = screen ? std::abs(x) + half + margin - screen->Width() / 2 : 0;
  // On a screen 400 wide, a card of 184 at x = 150 is over by 150 + 92 + 8 - 200 = 50 and shifts
  // 50 to the left, out of at most 92 - 20 = 72.
  const float aside = std::clamp(over, 0.0f, half - radius);  // it never leaves its pin, and closed it has no room to
  _ContainerRt->SetAnchoredPosition({-std::copysign(aside, x), p_height});
}

void PlayerChipController::StartFade(float p_opacity, float p_seconds, float p_delay) {
  _fade.Kill();
  if (p_seconds == 0) return _ChipCanvasGroup->SetAlpha(p_opacity);
  _fade = Tween::To(*_ChipCanvasGroup, Animated::Alpha, p_opacity, p_seconds).After(p_delay);
}

float PlayerChipController::Opacity() const {
  return _ChipCanvasGroup->Alpha();
}

void PlayerChipController::MoveTo(Vector2 p_place, float p_seconds) {
  _move.Kill();
  const auto place = [this](Vector2 p_now) { _place = p_now; };
  if (p_seconds == 0) return place(p_place);
  _move = Tween::Run(*this, _place, p_place, p_seconds, place).With(Ease::OutCubic);
}

void PlayerChipController::ShowAt(Vector2 p_pixel) {
  if (std::exchange(_pixel, p_pixel) == p_pixel) return;
  Object().SetPosition({p_pixel.x, p_pixel.y, 0});
  // The height stays; only the sideways shift depends on the new x.
  PlaceCard(_ContainerRt->AnchoredPosition().y);
}

}  // namespace orlax
