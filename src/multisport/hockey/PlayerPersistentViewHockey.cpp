/*
 * Draws one player's marker from the states he has at the moment. Number and name are written when
 * the marker gets another player, and colours, goal text and visible parts are worked out anew
 * from the states at each update. The trail goes its own way: it starts when ScorerPending comes
 * and fades out when that state goes.
 */
#include "multisport/hockey/PlayerPersistentViewHockey.h"

#include "engine/core/Text.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pictogram.h"
#include "engine/interface/Picture.h"
#include "multisport/SoftPart.h"
#include "multisport/TeamPlayers.h"
#include "tracked_players/TrackingPlayer.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using enum PlayerViewState;

void PlayerPersistentViewHockey::OnPlayerChanged() {
  const auto lineup = TeamPlayers::TryGetLineup(*CurrentPlayer());
  Write(*_PlayerNumberText, lineup ? lineup->GetShirtNumber() : "");
  Write(*_PlayerNameText, lineup ? ToUpperCase(lineup->ShortName()) : "");
  _GoalerTrail->SetObjToFollow(CurrentPlayer()->Object(), 0.02f);
}

void PlayerPersistentViewHockey::UpdatePlayerViewUI() {
  const bool isAssist = Has(Assist) || Has(Assist2), isScorer = Has(Scorer), isPending = Has(ScorerPending);
  // Scoring wins over being selected: a selected scorer gets ring and arrow in the scorer's
  // colour. A scorer who isn't selected has the ring without the arrow.
  const bool hasCircle = Has(Selected) || isScorer || isPending;
  if (hasCircle) {
    const Color& color = isScorer || isPending ? _ScorerPlayerColor : _SelectedPlayerColor;
    _CirclePlayerImage->SetBorder(_CirclePlayerImage->GetRectangle().Width() * 0.07f, color);
    _Arrow->SetColor(color);
  }
  if (isScorer || isAssist) {
    _GoalGround->SetColor(isScorer ? _ScorerPlayerColor : _AssistColor);
    Write(*_GoalText, Translate(isScorer      ? "Player_Persistent_Hockey_Scorer"
                                : Has(Assist) ? "Player_Persistent_Hockey_First_Assist"
                                              : "Player_Persistent_Hockey_Second_Assist"));
  }
  _CircleRoot->SetShown(hasCircle);
  _ArrowRoot->SetShown(Has(Selected));
  _GoalTextRoot->SetShown(isScorer || isAssist);
  // The text is empty for a player without a lineup, and then the name's part stays hidden even
  // while he has the puck.
  _PlayerNameRoot->SetShown(!_PlayerNameText->Text().empty() && (Has(OwningBall) || isScorer || isAssist));
}

void PlayerPersistentViewHockey::ClearPlayerViewUI() {
  for (const auto& part : {_CircleRoot, _ArrowRoot, _GoalTextRoot, _PlayerNameRoot}) part->Hide();
  _trailTween.Kill();
  _GoalerTrail->Hide();
}

void PlayerPersistentViewHockey::OnStateCame(PlayerViewState p_state) {
  if (p_state == ScorerPending) ShowTrail();
}
void PlayerPersistentViewHockey::OnStateWent(PlayerViewState p_state) {
  if (p_state == ScorerPending) FadeOutTrail();
}

// --- His trail

void PlayerPersistentViewHockey::ShowTrail() {
  // A fade that still runs would go on narrowing the new trail, so it has to end before the width
  // goes back to 1.
  _trailTween.Kill();
  _GoalerTrail->SetWidth(1);
  _GoalerTrail->ResetTrail();
  _GoalerTrail->Show();
}

void PlayerPersistentViewHockey::FadeOutTrail() {
  _GoalerTrail->StopTrail();
  _trailTween = Tween::Run(*_GoalerTrail, 1, 0, ANIM_TIME, &LocalSpaceTrail::SetWidth).With(Ease::InCubic);
}

}  // namespace orlax
