/*
 * Turns a tracked id into a sign with photo, side colour and name. Init shows what is known at
 * once and then listens: new player ids run the whole of ShowPlayer again, new match infos only
 * ShowName. Both rely on _statId, which ShowPlayer sets before it looks for anything else.
 */
#include "tennis_experience/players/KrondoTrackingPlayer.h"

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void KrondoTrackingPlayer::Init(const std::string& p_id, EntityType p_entityType, TrackingPlayersOptionsPtr p_options) {
  TrackingPlayerClassic::Init(p_id, p_entityType, std::move(p_options));
  ShowPlayer();
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, &KrondoTrackingPlayer::ShowPlayer);
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &KrondoTrackingPlayer::ShowName);
}

void KrondoTrackingPlayer::ShowPlayer() {
  const bool isPlayer = GetEntityType() == EntityType::Player;
  // Without a known stat id the tracking id stands in, until an update of the ids runs this again.
  _statId = (isPlayer ? PlayerIdsManager::TryGetStatId(PlayerId()) : std::nullopt).value_or(PlayerId());
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  // Without match infos the player is on neither side, which gives a white sign with no photo.
  const bool isOnSideA = match && match->contestantA.HasPlayer(_statId);
  const bool isOnSideB = match && match->contestantB.HasPlayer(_statId);
  // Some services tell ball kids as players. They are a spot without a face.
  PlayerImage->Object().Parent()->SetActive(isOnSideA || isOnSideB);
  if (isOnSideA || isOnSideB) ImageLoaderHelper::CreatePlayerImage(*PlayerImage, _statId);
  // Colours of their own: those of the avatars are the other way round, and few courts have both.
  const Color side = isOnSideA ? Color::Hex(0x226DC1) : isOnSideB ? Color::Hex(0xFFCE32) : Color::White();
  for (const auto& image : {ColoredImage1, ColoredImage2}) image->SetColor(side);
  // Live infos come first while the match goes on, the static ones otherwise. With neither, the
  // name waits for the event that Init listens to.
  if (const auto* live = TennisMatchInfosController::TennisMatchInfos(); live && !live->IsMatchOver()) {
    ShowName(*live);
  } else if (match) {
    ShowName(*match);
  }
}

void KrondoTrackingPlayer::ShowName(const match::TennisMatchInfosModel& p_infos) {
  // The first name written stays, so later events end here. Until then each call searches both
  // sides again.
  if (!Score->Text().empty()) return;
  for (const match::Contestant* side : {&p_infos.contestantA, &p_infos.contestantB}) {
    for (const match::PlayerIdName* player : {&side->player1, &side->player2}) {
      if (player->id == _statId) Write(*Score, player->name);
    }
  }
  // When no id matches, the ground goes as well, and a later call can bring it back.
  Score->Object().Parent()->SetActive(!Score->Text().empty());
}

}  // namespace orlax
