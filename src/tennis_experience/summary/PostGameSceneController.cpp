/*
 * Fills the summary screen, plays its opening and passes on presses of its two buttons as events.
 * Init leaves everything transparent, SetPlayersAndScore writes photos, names and score, and Show
 * makes it visible and starts the animation. SetRecorded may follow at any time after that;
 * together with the key moments remembered by Show it decides which buttons can be pressed. The
 * scoreboard is scaled again whenever its room changes size.
 */
#include "tennis_experience/summary/PostGameSceneController.h"

#include <algorithm>

#include "app_shell/analytics/Analytics.h"
#include "app_shell/config/RemoteConfig.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Rectangle.h"
#include "match_data/models/LineupModels.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

constexpr const char* s_view = "Quillmar_Post_Match_Scene";

/// Match infos needn't have photos; the lineups do, then.
void ShowPhoto(Picture& p_photo, const match::PlayerIdName& p_player, const PlayerLook& p_look) {
  // Only the first image is looked at. The check for an empty list has to come first, since
  // front() needs an element.
  const auto& images = p_player.images;
  const bool hasPhoto = !images.empty() && !images.front().resources.empty();
  // Without one, the figure behind it is seen.
  if (hasPhoto) {
    ImageLoaderHelper::CreateImage(p_photo, images, images.front().type.id);
  } else {
    ImageLoaderHelper::CreateImage(p_photo, p_look.images, match::Lineup::Head);
  }
}

}  // namespace

void PostGameSceneController::Init() {
  // Transparent until Show, so that nobody sees the screen while it is being filled.
  GlobalCanvasGroup->SetAlpha(0);
  Write(*MatchFinishedTxt, Translate("Postmatch_Match_Finished"));
  for (const auto& label : {PlayerAWinnerTxt, PlayerBWinnerTxt}) {
    Write(*label, Translate("Postmatch_Winner"));
  }
  AllPointsButton->Clicked.Add(*this, [this] { OnAllPointsClicked.Raise(); });
  // When the configuration hides the key points, their button gets no listener, so
  // OnKeyPointsClicked isn't raised.
  if (RemoteConfig::Current().Modules.hideToggleZorvik) {
    KeyPointsButton->DisableButton();
  } else {
    KeyPointsButton->Clicked.Add(*this, [this] { OnKeyPointsClicked.Raise(); });
  }
  ScoreboardRt->Resized.Add(*this, &PostGameSceneController::FitScoreboard);
}

void PostGameSceneController::SetPlayersAndScore(const match::TennisMatchInfosModel& p_infos,
                                                 const std::vector<PlayerLook>& p_playersA,
                                                 const std::vector<PlayerLook>& p_playersB) {
  // Both lists of looks need at least one entry, because front() and back() are read without a
  // check.
  ShowPhoto(*PlayerChipImgA, p_infos.contestantA.player1, p_playersA.front());
  ShowPhoto(*PlayerChipImgB, p_infos.contestantB.player1, p_playersB.front());
  for (const auto& [photo, contestant, looks] : {std::tuple(PartnerChipImgA, &p_infos.contestantA, &p_playersA),
                                                 std::tuple(PartnerChipImgB, &p_infos.contestantB, &p_playersB)}) {
    // In singles back() is the same entry as front(), but the partner's chip is switched off, so
    // the photo isn't seen twice.
    photo->Object().Parent()->SetActive(IsPair(*contestant));
    ShowPhoto(*photo, contestant->player2, looks->back());
  }
  const bool hasAWon = p_infos.Winner() == "A";
  const std::string a = NamesOf(p_playersA), b = NamesOf(p_playersB);
  // The verb agrees with the number of winners, and side A's count stands for both sides: two
  // players take "Postmatch_Defeat", one takes "Postmatch_Defeats".
  const char* verb = p_playersA.size() > 1 ? "Postmatch_Defeat" : "Postmatch_Defeats";
  const std::string defeats = Translate(verb);
  // The winner's names go first, whichever side they are on.
  Write(*WinnerTxt, WithNames(defeats, hasAWon ? a : b, hasAWon ? b : a));
  LeftWinnerTxtCanvasGroup->Object().SetActive(hasAWon);
  RightWinnerTxtCanvasGroup->Object().SetActive(!hasAWon);
  ScoreboardController->Init(p_infos, p_playersA, p_playersB);
  // New names and scores can change the table's width while its room stays the same, so this can't
  // wait for Resized.
  FitScoreboard();
}

void PostGameSceneController::FitScoreboard() {
  constexpr float largest = 1.4f, gap = 12;
  // The layout has to be brought up to date first, or the width would be that of the former
  // content.
  RefreshLayout(ScoreboardController->Object());
  const float width = ScoreboardController->Object().FindComponent<Rectangle>()->Width() + 2 * gap;
  // A table 376 wide with a gap of 12 on both sides needs 400. In a room of 480 it is scaled by
  // 1.2; a room of 600 would give 1.5, which is held at 1.4.
  const float scale = std::min(largest, ScoreboardRt->Width() / width);
  ScoreboardController->Object().SetLocalScale({scale, scale, 1});
}

void PostGameSceneController::SetRecorded(bool p_isRecorded) {
  const auto offer = [](CanvasGroup& p_button, bool p_isThere) {
    p_button.SetAlpha(p_isThere ? 1 : 0.3f);
    p_button.SetInteractable(p_isThere);
  };
  offer(*AllPointsButtonCanvasGroup, p_isRecorded);
  // Key points need both a recording and key moments, so a recording alone doesn't bring their
  // button back.
  offer(*KeyPointsButtonCanvasGroup, p_isRecorded && _hasKeyMoments);
}

void PostGameSceneController::Show(bool p_hasKeyMoments) {
  GlobalCanvasGroup->SetAlpha(1);
  // Has to be set before SetRecorded, which reads it.
  _hasKeyMoments = p_hasKeyMoments;
  SetRecorded(true);
  PlayOpening();
  Analytics::StartView(s_view);
}

// All parts go into one sequence at fixed times: texts at 0.2 seconds, chips and scoreboard at
// 0.3, buttons and winner marks at 0.7. The last to finish is the slide of the buttons, at 0.7 +
// 0.4 = 1.1 seconds.
void PostGameSceneController::PlayOpening() {
  constexpr float slide = 0.55f, buttonsSlide = 0.4f, fade = 0.3f;
  constexpr float textsDelay = 0.2f, middleDelay = 0.3f, buttonsDelay = 0.7f;
  Sequence opening;
  const auto slideIn = [&](float p_delay, const Ref<Rectangle>& p_element, Vector2 p_from, float p_seconds) {
    // The place an element has now is where its slide ends, so it must be at rest when this runs.
    const Vector2 place = p_element->AnchoredPosition();
    opening.Insert(
        p_delay, Tween::To(*p_element, Animated::AnchoredPosition, place, p_seconds).From(p_from).With(Ease::OutQuint));
  };
  const auto fadeIn = [&](float p_delay, const Ref<CanvasGroup>& p_group) {
    opening.Insert(p_delay, Tween::To(*p_group, Animated::Alpha, 1, fade).From(0).With(Ease::OutQuad));
  };
  slideIn(textsDelay, TextsRt, TextsRt->AnchoredPosition() + Vector2{0, 40}, slide);
  fadeIn(textsDelay, TextsCanvasGroup);
  for (const auto& chip : {LeftChipRt, RightChipRt}) {
    // The chips keep their height and start from x 0, each moving to its own place.
    slideIn(middleDelay, chip, {0, chip->AnchoredPosition().y}, slide);
  }
  fadeIn(middleDelay, ChipsCanvasGroup);
  opening.Insert(middleDelay, Tween::To(*ScoreboardRt, Animated::LocalScale, Vector3::One(), slide)
                                  .From(Vector3::One() * 0.9f)
                                  .With(Ease::OutQuint));
  fadeIn(middleDelay, ScoreboardCanvasGroup);
  slideIn(buttonsDelay, ButtonsRt, {ButtonsRt->AnchoredPosition().x, 0}, buttonsSlide);
  // Both winner marks are faded in, but SetPlayersAndScore has left only one of them active.
  for (const auto& group : {ButtonsCanvasGroup, LeftWinnerTxtCanvasGroup, RightWinnerTxtCanvasGroup}) {
    fadeIn(buttonsDelay, group);
  }
  // No presses while the buttons still move. This is the group around both, so what SetRecorded
  // has chosen for each button isn't touched.
  ButtonsCanvasGroup->SetInteractable(false);
  opening.Call(*this, [this] { ButtonsCanvasGroup->SetInteractable(true); });
  opening.OwnedBy(*this);
}

void PostGameSceneController::OnDestroy() {
  Analytics::StopView(s_view);
}

}  // namespace orlax
