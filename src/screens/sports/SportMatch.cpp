/*
 * Builds the 3D mode of a match between teams as two scene trees, one for the mode and one for the
 * screen with its live controls, and ties them together. MakeSportMode creates the parts, while
 * what belongs to a single match is filled in by listeners on the mode's Ready, several of which
 * first clear what the previous match left. Parts of the live view are found by object name when
 * they have to fade, so a renamed object loses that connection. Opening the statistics hides the
 * cards, pauses the wait screens and turns the pitch to night.
 */
#include "screens/sports/SportMatch.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "app_shell/views/ITipsable.h"
#include "court/CameraController.h"
#include "court/CameraInteractionHandler.h"
#include "court/angles/BroadcastCameraAngle.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/animation/Tween.h"
#include "engine/files/Preferences.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/BreakAnimations.h"
#include "multisport/breaks/HighlightsAnimations.h"
#include "multisport/football/StingerController.h"
#include "multisport/host/SportMode.h"
#include "multisport/host/SportStatistics.h"
#include "multisport/pitches/FootballPitch.h"
#include "screens/sports/PlayerCardsTemplate.h"
#include "screens/sports/PlayerChoice.h"
#include "screens/sports/ScoreboardTemplate.h"
#include "screens/sports/SportCameras.h"
#include "screens/sports/SportMenu.h"
#include "screens/sports/SportTemplates.h"
#include "screens/sports/SportVisualizations.h"
#include "screens/sports/Tips.h"
#include "screens/sports/WaitScreen.h"
#include "tennis_experience/OrlaxMode3DController.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/Kit.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

// Written only once the tips have been shown, so a session that ends before there is any play
// leaves them due the next time.
constexpr const char* s_tipsSeen = "SportTipsSeen";

/// The picture goes to whoever has scored.
MultiAnglesController& AddCameras(SportMode& p_mode, CanvasGroup& p_live) {
  auto& cameras = MakeSportCameras(p_mode.Sport, &p_live.Object());
  // The captured references name components in the scene, not locals, so they still hold when
  // Ready comes after this function has returned.
  p_mode.Ready.Add(cameras, [&cameras, &p_live] {
    cameras.DestroyView();  // of the match before
    const auto gestures = CameraInteractionHandler::Instance();
    gestures->Build(Instances::Match, Builder<CameraController>::GetInstance(Instances::Match)->GetCamera(),
                    CameraInteractionHandler::CameraMode::V1);
    gestures->RegisterTouchInputs();
    cameras.Initialize(MainViewOptions(Instances::Match));
    AddPlayerChoice(cameras, p_live);
    cameras.ShowSpecificCameraAngle(0);
    // Another match has another overlay, so it is looked up at each Ready and the subscription
    // below is made again.
    const auto overlay = Builder<VisualizationsController>::GetInstance(Instances::Match)->PersistentController();
    // Among the angles of MakeSportCameras there has to be one of this name, with a
    // BroadcastCameraAngle as its camera.
    const auto television = cameras.GetAngle("Broadcast")->VirtualCamera.As<BroadcastCameraAngle>();
    if (overlay) overlay->ScorerChangedEvent.Add(*television, &BroadcastCameraAngle::OnCurrentScorerChanged);
  });
  return cameras;
}

/// Where a picture fills the screen or its foot, nothing lies over it. A break leaves the way to the statistics, since
/// who waits looks at them. It tells the score itself, but for when a player's page lies over it.
void MakeRoomForPictures(SportMode& p_mode, CanvasGroup& p_live) {
  // Because the parts are looked up only at Ready, MakeSportMode can call this before the player
  // cards and the statistics button exist.
  p_mode.Ready.Add(p_live, [&p_live] {
    const auto overlay = Builder<VisualizationsController>::GetInstance(Instances::Match)->PersistentController();
    if (!overlay) return;
    std::vector<Observable<bool>*> breaks, goals;
    // For an overlay without break animations the list stays empty; any_of is then false, and the
    // parts that depend on breaks alone stay visible.
    if (overlay->_BreakAnimations) breaks = {&overlay->_BreakAnimations->IsShown};
    for (const auto& stinger : overlay->Object().GetComponentsInTree<StingerController>(true)) {
      goals.push_back(&stinger->IsShown);
    }
    const auto give = [&overlay](SceneObject* p_part, const std::vector<Observable<bool>*>& p_pictures,
                                 Observable<bool>* p_cover = nullptr) {
      // A match may lack a part: there are no tips once they have been seen, and no statistics
      // button in hockey.
      if (!p_part) return;
      auto& group = p_part->GetOrAddComponent<CanvasGroup>();
      // The list is copied into the listener. The caller's own list is gone by the time a picture
      // appears, and what is added to it later must not affect parts that were served earlier.
      const auto fade = [&group, p_pictures, p_cover](bool, bool) {
        const bool isShown = std::ranges::any_of(p_pictures, [](const auto* p_picture) { return p_picture->Value(); });
        // In a break the score goes to 0. If a player's page opens meanwhile, isCovered brings it
        // back to 1, and closing the page during the break sends it to 0 again.
        const bool isCovered = p_cover && p_cover->Value();
        Tween::To(group, Animated::Alpha, isShown && !isCovered ? 0.0f : 1.0f, 0.2f);
      };
      for (Observable<bool>* picture : p_pictures) picture->OnValueChanged.AddListener(*overlay, fade);
      if (p_cover) p_cover->OnValueChanged.AddListener(*overlay, fade);  // until the next match has another overlay
      // Sets the state at once, since a part may still be faded from the match before. The two
      // bools don't matter, as the values are read from the observables.
      fade({}, {});
    };
    const SceneObject& live = p_live.Object();
    Observable<bool>& page = live.FindChild("Player cards")->GetComponent<PlayerCards>()->IsPageOpen;
    give(live.FindChild("Score"), breaks, &page);
    give(live.FindChild("Player cards")->FindChild("Player preview"), breaks);
    give(live.FindChild("Statistics button"), goals);
    // The order counts: the score and the player preview were served before the goals joined the
    // list, so a goal's picture leaves them visible.
    std::ranges::copy(goals, std::back_inserter(breaks));
    give(live.FindChild("Angle buttons"), breaks);
    breaks.push_back(&page);  // it opens where the tips' button is
    give(live.FindChild("Tips"), breaks);
  });
}

/// Once there is somebody to tap.
Routine ShowTipsInPlay(TipsController& p_tips, Ref<BreakAnimations> p_breaks) {
  // Without break animations p_breaks is null, and only the players and the alpha decide. The
  // captures refer to the coroutine's own parameters, which live on while it waits.
  const auto isPlayInSight = [&] {
    const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
    const bool isBreak = p_breaks && p_breaks->IsShown.Value();
    return !isBreak && players && players->GetPlayersOnPitchCount() > 0 && CanvasGroup::Over(p_tips.Object()).alpha > 0;
  };
  co_await Until(isPlayInSight);
  p_tips.ShowTips();
  Preferences::Set(s_tipsSeen, 1);
}

/// How the live view is used, when somebody sees one for the first time.
void AddTips(SportMode& p_mode, MultiAnglesController& p_cameras, CanvasGroup& p_live) {
  // Decided when the screen is built: with the key set no tips object is made, and
  // MakeRoomForPictures finds nothing to fade.
  if (Preferences::Has(s_tipsSeen)) return;
  auto& tips = TipsTemplate(p_live);
  p_mode.Ready.Add(tips, [&tips, &p_cameras] {
    constexpr int seconds = 12;
    const auto overlay = Builder<VisualizationsController>::GetInstance(Instances::Match)->PersistentController();
    if (!overlay.As<ITipsable>()) return;  // it has nothing to tell
    tips.Init(Instances::Match, {p_cameras}, seconds);
    // Has to come before StartRoutine, or it would end the new wait as well.
    tips.StopAllRoutines();  // of the match before
    tips.StartRoutine(ShowTipsInPlay(tips, overlay->_BreakAnimations));
  });
}

// The board is made once and its view anew at each Ready. MakeRoomForPictures finds it by the name
// given here.
void AddScore(SportMode& p_mode, CanvasGroup& p_live) {
  auto& score = AddTwoTeamsScoreboard(Kit::ScreenOn(SceneObject::Create("Score", &p_live.Object()), 5));
  p_mode.Ready.Add(score, [&score] {
    score.DestroyView();
    score.Initialize(MainViewOptions(Instances::Match));
    score.Show(true);
  });
}

/// When the network has nothing to show, the pitch isn't full of people who stand still.
HighlightsAnimations& AddWaitScreen(SportMode& p_mode) {
  auto& waits = p_mode.Object().AddComponent<HighlightsAnimations>();
  waits._HighlightAnimationControllerTemplate = HighlightWaitScreen;
  // The root for the wait screens belongs to the match's pitch, which has to exist by Ready, hence
  // the lookup inside the listener.
  p_mode.Ready.Add(waits, [&waits] {
    waits.Init(Instances::Match,
               *Builder<IPitchController>::GetInstance<PitchController>(Instances::Match)->VisualizationsRoot());
  });
  return waits;
}

/// The boards around a football pitch tell of goals, but not behind a statistic. Those of a rink belong to its overlay.
void AddGoalNews(SportMode& p_mode, SportStatistics& p_statistics) {
  // Looked up at each use, so that listeners made only once reach the current pitch.
  const auto findPitch = [] {
    return Builder<IPitchController>::GetInstance<FootballPitchController>(Instances::Match);
  };
  p_statistics.OpenedChanged.Add(p_mode, [findPitch](bool) { findPitch()->HideBorderAnim(); });
  auto& match = TwoTeamsMatchInfosController::Current();
  for (const bool isHome : {true, false}) {
    auto& score = isHome ? match.ScoreHome : match.ScoreAway;
    // isHome and findPitch are captured by value, as both are gone when a goal is scored.
    score.OnValueChanged.AddListener(p_mode, [=, &p_statistics](const int& p_before, const int& p_now) {
      const auto pitch = findPitch();
      const auto& teams = TwoTeamsStaticMatchInfosController::Current();
      // Only a rise counts: 1 to 2 shows the border, 0 to 2 in one step shows it once, and a goal
      // taken back, 2 to 1, shows nothing.
      if (!pitch || p_now <= p_before || p_statistics.IsOpen()) return;
      pitch->ShowGoalBorder(isHome ? teams.Home.team : teams.Away.team);
    });
  }
}

}  // namespace

OrlaxMode& MakeSportMode(Sport p_sport) {
  SceneObject& object = SceneObject::Create("3D");
  auto& mode = object.AddComponent<SportMode>();
  mode.Sport = p_sport;
  mode.FieldSize = FieldSizeOf(p_sport);
  // A function rather than a finished value, because TeamAthletes counts the women and men in the
  // lineups at the moment it is called.
  mode.Athletes = [p_sport] { return TeamAthletes(p_sport); };
  // The address stays good because VisualizationsOf keeps its assets in a static map.
  mode.Visualizations = &VisualizationsOf(p_sport);
  auto& loading = object.AddComponent<SportPostLoadingMatchController>();
  loading.Streams = object.AddComponent<Mode3DPostLoadingMatchController>();
  loading.Streams->PlaysFinishedMatch = true;
  mode.PostLoadingMatchController = loading;

  SceneObject& screen = SceneObject::Create("Screen");
  auto& live = SceneObject::Create("Live", &screen).AddComponent<CanvasGroup>();
  AddScore(mode, live);
  AddTips(mode, AddCameras(mode, live), live);
  HighlightsAnimations& waits = AddWaitScreen(mode);
  MakeRoomForPictures(mode, live);
  auto& cards = AddPlayerCards(SceneObject::Create("Player cards", &live.Object()), 20);
  mode.Ready.Add(cards, [&cards, p_sport] { cards.Init(Instances::Match, PlayerPageOf(p_sport)); });
  // Null for hockey and tennis, which list no team statistics; nothing then has to switch between
  // the live view and a statistic.
  if (SportStatistics* statistics = AddSportStatistics(screen, live, p_sport)) {
    statistics->OpenedChanged.Add(cards, [&cards](bool) { cards.Hide(); });
    mode.Ready.Add(*statistics, [statistics] { statistics->Init(Instances::Match); });
    // Runs on opening and closing alike, so whatever is switched here for a statistic has to be
    // switched back when p_isOpen is false.
    statistics->OpenedChanged.Add(mode, [&mode, &waits](bool p_isOpen) {
      mode.ShowStatistics(p_isOpen);
      p_isOpen ? waits.Deactivate() : waits.Activate();
      ShowPitchAtNight(*Builder<IPitchController>::GetInstance<PitchController>(Instances::Match)->GetPitchData(),
                       p_isOpen);
    });
    if (p_sport == Sport::Football) AddGoalNews(mode, *statistics);
  }
  return mode;
}

}  // namespace orlax
