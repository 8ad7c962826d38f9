/*
 * Builds two gallery pages on the first tennis court template, both seen through the camera that
 * BuildStage sets up. One page stands two athletes on the court and alternates shot pins and
 * signs; the other cycles a break band, a broadcaster card and two player cards. Each page hangs
 * its work on a component whose routine waits for the translations, builds the views, and then
 * loops without an end. The loops give way only at their timed waits, so a wait has to stay in
 * them.
 */
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "gallery/GalleryPages.h"
#include "screens/CourtBreaks.h"
#include "screens/CourtMarks.h"
#include "screens/View.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "tennis_experience/breaks/PrePostMatchBreakController.h"
#include "tennis_experience/breaks/TimeoutsController.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsApiManager.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {

namespace {

/// Shows what the court says in play, live and in a replay in turn.
class Play final : public Component {
 public:
  void OnStart() override { StartRoutine(Run()); }

 private:
  void ShowPins(bool p_isLive) {
    // The infos are made anew on each call, so a flag from the last turn can't linger beside the
    // one set now.
    ShotPinInfos serve, shot;
    serve.Speed = "112";
    serve.ShotEffect = "Slice";
    (p_isLive ? serve.IsUnknownServe : serve.IsFirstServe) = true;
    shot.Speed = "85";
    shot.ShotHand = "Forehand";
    (p_isLive ? shot.IsWinner : shot.IsFault) = true;
    // Only the replay gives the pins a place; live, Pos keeps its default.
    if (!p_isLive) {
      serve.Pos = {11.9f, 0.9f};
      shot.Pos = {-10.5f, 2.2f};
    }
    _serve->Show(serve);
    _shot->Show(shot);
  }

  Routine Run() {
    co_await Until([] { return TranslationsApiManager::AreTranslationsReady(true, true); });
    SceneObject& canvas = BounceCanvas(Object()).Object();
    float alpha = 1;
    for (const Vector2 place : {Vector2{5.2f, 1}, Vector2{-9, -2.5f}, Vector2{10.6f, -3.2f}}) {
      auto& mark = BounceMark(canvas);
      // The second number of a place is depth on the court, so it goes into z. The marks fade in
      // the order of the list: 1, 0.8, 0.6.
      mark.Object().SetPosition({place.x, 0.01f, place.y});
      mark.SetAlpha(alpha);
      alpha -= 0.2f;
    }
    // Both pins must exist before the first ShowPins, which uses them unchecked.
    _serve = ServePin(Object());
    _shot = LastShotPin(Object());
    for (const auto& pin : {_serve, _shot}) pin->Object().SetLocalScale(Vector3::One() * 1.3f);
    const Ref<Animator> signs[] = {MatchPointSign(Object()), SetPointSign(Object()), BreakPointSign(Object())};
    // Two cycles run over each other: turn 0 is live with match point, turn 1 a replay with set
    // point, turn 2 live with break point, turn 3 a replay with match point. The pairs repeat
    // after six turns, or 42 seconds.
    for (int turn = 0;; ++turn) {
      ShowPins(turn % 2 == 0);
      for (int i = 0; i < 3; ++i) signs[i]->Object().SetActive(i == turn % 3);
      co_await Seconds(7);
    }
  }

  Ref<ShotPinController> _serve, _shot;
};

/// The band with the break's name and the broadcaster, and then the players' cards.
class Pause final : public Component {
 public:
  void OnStart() override {
    _broadcaster = AddBroadcasterCard(Kit::ScreenOn(SceneObject::Create("Screen"), 5));
    StartRoutine(Run());
  }

 private:
  Routine Run() {
    co_await Until([] { return TranslationsApiManager::AreTranslationsReady(true, true); });
    auto& band = TimeoutBand(Object());
    auto& cards = PlayerCards(Object());
    band.Init();
    const char* names[] = {"HOLMQVIST", "RINALDI"};
    for (int i = 0; i < 2; ++i) {
      const auto& card = i == 0 ? cards._PlayerACard : cards._PlayerBCard;
      card->_PlayerNameText->SetText(names[i]);
      card->_PlayerImage->SetTexture(ImageLoaderHelper::GetPlayerPlaceholder());
    }
    match::TennisMatchInfosModel infos;
    // The winner's id differs from B's, so the post-match cards have B as the one who didn't win.
    infos.contestantB.player1.id = "B";
    infos.winner = "A";
    _broadcaster->SetInfos({"#1F5FBF", "", "Baseline TV", "https://baseline.example"});
    // One round takes 5 + 5 + 6 = 16 seconds. The infos live in the routine's frame and so last as
    // long as the loop.
    while (true) {
      cards.BreakAnimationHandle(BreakStatus::ChangeOver, infos);
      band.BreakAnimationHandle(BreakStatus::ChangeOver);
      co_await Seconds(5);
      band.ShowBroadcaster("Baseline TV");
      co_await Seconds(5);
      band.BreakAnimationHandle(BreakStatus::PostMatch);
      cards.BreakAnimationHandle(BreakStatus::PostMatch, infos);
      co_await Seconds(6);
    }
  }

  Ref<BroadcastTimeoutController> _broadcaster;
};

void BuildStage() {
  // The list needs at least one template, as front() on an empty one is undefined.
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  Look(camera.AddComponent<Camera>(), {{-28.5f, 10.6f, 0}, {-4, 0, 0}, 29.5f, 42});
}

}  // namespace

void BuildMarksPage() {
  BuildStage();
  AddAthlete({}, nullptr, {-12.6f, 0, -1.4f}, 90, 0);
  // Turned the other way from the first athlete, and with another phase so that the two don't move
  // in step.
  AddAthlete({}, nullptr, {12.9f, 0, 1.8f}, -90, 1.7f);
  SceneObject::Create("Play").AddComponent<Play>();
}

void BuildBreaksPage() {
  BuildStage();
  SceneObject::Create("Pause").AddComponent<Pause>();
}

}  // namespace orlax
