/*
 * Runs the live match on its full screen and checks that buttons, people on the court and score
 * fit together in each situation. Tests change the match's documents through the sample network or
 * tap the screen, play on, and then read back what can be tapped and seen. The viewer is about
 * half a minute behind, so a change has to be waited for before it can be judged. Fixed situations
 * come first; at the end a random hand taps and disturbs the match, and the screen has to find its
 * way back.
 */
#include <functional>
#include <random>
#include <set>

#include "app_shell/config/InternalDataManager.h"
#include "app_shell/host/ExitAppButton.h"
#include "app_shell/host/HostApplication.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Hand.h"
#include "engine/render/Screen.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "screens/LoadingScreens.h"
#include "screens/MatchMode.h"
#include "support/ScoreOnScreen.h"
#include "tennis_experience/Mode3DFixture.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/PopupErrorController.h"
#include "tennis_experience/ScoreboardController.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tennis_experience/breaks/PrePostMatchBreakController.h"
#include "tennis_experience/writing/TextAroundPitch.h"
#include "timeline/TimelineController.h"
#include "timeline/TimelineSetView.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "venues/CourtBoards.h"

namespace orlax {
namespace {

using Names = std::set<std::string>;

/// The live match on its real screen, in all its situations.
class ScreenStatesTest : public Mode3DFixture {
 public:
  void SetUp() override {
    Screen::Current().SetSize(1624, 750);
    TranslationsTemplate.Make();
    HostApplication::Current().LaunchParameters["ORLAX_SDK_COUNTRY_CODE"] = "GB";
    SceneObject::Create("Host").AddComponent<OrlaxSDKManager>();
    switches = SceneObject::Create("Switches").AddComponent<InternalDataManager>();
    ExitButton.Make().Show(true);
    // `Open` calls `MakeMode` below, so these tests run on the real match screen and not on the
    // fixture's small one.
    ASSERT_TRUE(Open());
    switches->Init();
    Play(1);
  }
  OrlaxMode3DController& MakeMode() override { return MakeMatchMode(MatchView::Broadcast); }

  /// What can be tapped, by its text or its name.
  static Names Tappable() {
    Names names;
    for (const Hand::Target& target : Hand::Targets()) {
      const std::string text = target.texts.empty() ? std::string() : target.texts.front();
      // Everything inside the open timeline becomes one name, so the expected sets don't depend on
      // how many points have been played.
      const bool isTimeline = UIManager::Instance()->IsTimelineVisible() &&
                              target.object->GetComponentInParents<TimelineController>() != nullptr;
      // Targets without a text go by the name of their object. As this is a set, two with the same
      // name count once.
      names.insert(isTimeline ? "its panel" : text.empty() ? target.object->Name() : text);
    }
    return names;
  }
  /// Whose players are to be seen: "3D", "Rally", or nobody's.
  static std::string OnCourt() {
    std::string seen;
    // The live players are looked for first, so if both kinds were on the court the answer would
    // be "3D".
    for (const char* id : {"3D", "Rally"}) {
      for (const auto& player : Builder<TrackingPlayersController>::GetInstance(id)->GetPlayers()) {
        if (player->IsVisible() && player->Object().IsActive()) return seen + id;
      }
    }
    return seen;
  }
  static void ReplayNewestPoint() {
    ITimelineController& points = *UIManager::Instance()->TimelineController;
    points.GetFirstPointOfMatch([&](std::optional<PointInfos> p_point) {
      while (const auto next = points.GetNextPoint(*p_point)) p_point = next;
      UIManager::Instance()->OnPointClicked(*p_point);
    });
  }
  static bool IsScoreSeen() {
    // A score that is still fading in or out doesn't count as seen.
    return PitchManager::Instance()->ScoreboardController->_ScoreBoardCanvasGroup->Alpha() == 1;
  }
  /// What the score says about itself; nothing while there is none.
  static std::string ScoreSign() {
    std::string seen;
    for (const char* sign : {"Score_Live", "Score_Replay", "Breaktime_Suspended"}) {
      // The signs are strung together, so two at the same time match none of the expected texts.
      if (IsScoreSeen() && Eye::IsSeen(sign)) seen += sign;
    }
    return seen;
  }

  /// Whether it comes to that. The match is watched half a minute late.
  bool Comes(const std::function<bool()>& p_condition) {
    // Waits 45 s at most, which is longer than the viewer's delay, and stops at the first half
    // second in which the condition holds.
    for (int i = 0; i < 90 && !p_condition(); ++i) Play(0.5);
    return p_condition();
  }
  /// The large cards on the court tell both names in full.
  static bool AreCardsSeen() { return Eye::IsSeen("Anders Holmqvist") && Eye::IsSeen("Matteo Rinaldi"); }

  void SetInfo(const char* p_field, Value p_value) const {
    // The change is made at the network's present time, so whoever watches live sees it only when
    // his delayed clock gets there.
    network->SetField("matchInfo/live", p_field, std::move(p_value));
  }
  void SwitchOff(const Value::ValueList& p_features) const {
    network->SetField("internalData/config", "disabledFeatures", Value(p_features));
  }

  Ref<InternalDataManager> switches;
};

TEST_F(ScreenStatesTest, OffersWhatCanBeDoneNow) {
  // These are the buttons of the main view; the other sets below are built from them where a
  // situation keeps them.
  const Names main{"MainView_3DStats_Button", "MainView_Timeline_Button", "Exit", "POV1", "POV2", "POV3", "POV4"};
  const auto mainWith = [&](std::initializer_list<const char*> p_more) {
    Names names = main;
    names.insert(p_more.begin(), p_more.end());
    return names;
  };
  // If statistics are all that is left, there is no way back to offer, and the exit stands in its
  // place. The other two sets swap the exit for their own way back.
  const Names onlyStatistics{
      "PlayerA", "PlayerB", "VS", "Stat_Heatmap", "ThreeDStats_Filter_All", "ThreeDStats_Filter_Set", "Exit"};
  Names statistics = onlyStatistics;
  statistics.erase("Exit");
  Names statisticsOfReplay = statistics;
  statistics.insert("ThreeDStats_BackLive_Button");
  statisticsOfReplay.insert("ThreeDStats_Back_Button");
  const Names replaying = mainWith({"Next point", "Replay_Back_Live"});  // the first point has none before it
  const Names between = mainWith({"Next point", "Replay_Back_Live", "Stop", "Watch next"});
  const auto replay = [] {
    UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
        [](const std::optional<PointInfos>& p_point) { UIManager::Instance()->OnPointClicked(*p_point); });
  };
  const Names pause = mainWith({"Breaktime_Broadcast_Base Baseline TV", "Close"});
  const auto setPause = [&](int p_type) {
    return [this, p_type] { SetInfo("current.timeoutType", Value::Map({{"id", p_type}, {"name", ""}})); };
  };
  const auto isOnline = [](bool p_isOnline) {
    // Only the popup's own question about the connection is answered differently. The network goes
    // on, which is why the players stay on the court while offline.
    return [p_isOnline] { Scenes::Current().Find<PopupErrorController>()->IsReachable = [=] { return p_isOnline; }; };
  };
  const auto setStatus = [&](int p_status) { return [this, p_status] { SetInfo("status.id", p_status); }; };
  const auto switchOff = [&](const char* p_feature) { return [this, p_feature] { SwitchOff({Value(p_feature)}); }; };
  const auto tap = [&](const char* p_what) { return [p_what] { Hand::Tap(p_what); }; };
  struct Situation {
    const char* name;
    std::function<void()> enter;
    Names tappable;
    const char* court;
    std::string sign = "Score_Live";
  };
  // The order matters, as each situation starts from what the one before has left. The break set
  // at "changeover" still lasts when breaks are switched on again, so its card has to return
  // without a new change. It lasts until "live again" takes it away.
  const Situation situations[] = {
      {"live", [] {}, main, "3D"},
      {"offline", isOnline(false), {"Exit"}, "3D"},
      {"back online", isOnline(true), main, "3D"},
      {"changeover", setPause(1), pause, ""},
      {"changeover, without the broadcaster", tap("Close"), main, ""},
      {"replay in the changeover", replay, replaying, "Rally", "Score_Replay"},
      {"back to the changeover", tap("Replay_Back_Live"), main, ""},
      {"breaks switched off", switchOff("Breaks"), main, "3D"},
      {"and on again", [&] { SwitchOff({}); }, pause, ""},
      {"live again", setPause(0), main, "3D"},
      {"suspended", setStatus(6), {"Popup_Button"}, "", "Breaktime_Suspended"},
      {"suspended, understood", tap("Popup_Button"), pause, "", "Breaktime_Suspended"},
      {"resumed", setStatus(3), main, "3D"},
      {"timeline", tap("MainView_Timeline_Button"), {"its panel"}, "3D"},
      {"timeline closed", tap("Close timeline"), main, "3D"},
      {"replay", replay, replaying, "Rally", "Score_Replay"},
      {"statistics from a replay", tap("MainView_3DStats_Button"), statisticsOfReplay, "", ""},
      {"back to the replay", tap("ThreeDStats_BackLive_Button"), replaying, "Rally", "Score_Replay"},
      {"replay is over", [] {}, between, "", "Score_Replay"},
      {"stay there", tap("Stop"), replaying, "", "Score_Replay"},
      {"back to live", tap("Replay_Back_Live"), main, "3D"},
      {"no players", switchOff("Tracking"), {"Popup_Button"}, ""},
      {"no players, understood", tap("Popup_Button"), main, ""},
      {"statistics", tap("MainView_3DStats_Button"), statistics, "", ""},
      {"back", tap("ThreeDStats_BackLive_Button"), main, ""},
      {"no players and no replays", switchOff("TrackingAndTimeline"), {"Popup_Button"}, ""},
      {"statistics only", tap("Popup_Button"), onlyStatistics, "", ""},
  };
  for (const Situation& situation : situations) {
    situation.enter();
    // All three have to be right at the same moment; one after the other wouldn't do.
    const auto isRight = [&] {
      return Tappable() == situation.tappable && OnCourt() == situation.court && ScoreSign() == situation.sign;
    };
    for (int i = 0; i < 90 && !isRight(); ++i) {  // the match is watched half a minute late, and never left
      Play(0.5);
      // A tap every 4 s keeps the buttons from leaving, since they go when nobody touches the
      // screen.
      if (i % 8 == 0) Hand::Tap(Vector2(0.5f, 0.25f));
    }
    // The state has to last another half second, so one that was only passed through isn't
    // accepted.
    Play(0.5);
    EXPECT_EQ(Tappable(), situation.tappable) << situation.name;
    EXPECT_EQ(OnCourt(), situation.court) << situation.name;
    EXPECT_EQ(ScoreSign(), situation.sign) << situation.name;
  }
}

/// Played to its end, given up or not played at all.
TEST_F(ScreenStatesTest, NothingIsLiveInAMatchThatIsOverHoweverItEnded) {
  EXPECT_EQ(OnCourt(), "3D");
  EXPECT_TRUE(Eye::IsSeen("Score_Live"));
  SetInfo("current.timeoutType.id", 0);
  SetInfo("winner", "B");
  SetInfo("end.timestamp", Timestamp::FromMilliseconds(network->Now()));
  for (const int status : {4, 5, 8, 9, 10}) {
    SetInfo("status.id", status);
    // The status has to travel through the viewer's delay of half a minute first, and 40 s leave
    // some room.
    Play(40);
    EXPECT_EQ(OnCourt(), "") << status;
    EXPECT_FALSE(Eye::IsSeen("Score_Live")) << status;
    // The star in the score's text stands at whoever serves, and after the end nobody does.
    EXPECT_EQ(ReadScore().find('*'), std::string::npos) << "somebody serves: " << ReadScore();
  }
}

TEST_F(ScreenStatesTest, TheCourtIsRightWhateverBeginsOrEndsWhileOneLooksElsewhere) {
  const auto replay = [] {
    UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
        [](const std::optional<PointInfos>& p_point) { UIManager::Instance()->OnPointClicked(*p_point); });
  };
  const struct {
    const char* name;
    std::function<void()> leave;
    const char* back;
  } ways[] = {{"statistics", [] { Hand::Tap("MainView_3DStats_Button"); }, "ThreeDStats_BackLive_Button"},
              {"replay", replay, "Replay_Back_Live"}};
  // This is longer than the viewer's delay, so the change reaches him while he is still in the
  // statistics or the replay.
  constexpr double unseen = 45;
  for (const auto& [name, leave, back] : ways) {
    // Each round starts from a match that hasn't begun, with the cards on the court. Play then
    // begins unseen, and the cards must have made room for the players.
    SetInfo("status.id", 1);
    ASSERT_TRUE(Comes(&AreCardsSeen)) << name;
    Hand::Tap(Vector2(0.5f, 0.25f));  // brings the buttons back
    Play(0.5);
    leave();
    Play(1);
    SetInfo("status.id", 3);
    Play(unseen);
    Hand::Tap(back);
    EXPECT_TRUE(Comes([] { return OnCourt() == "3D"; })) << name;
    EXPECT_FALSE(AreCardsSeen()) << "cards among the players after " << name;
  }
  // Now the other way round: the match ends unseen, and the cards have to be there on return.
  for (const auto& [name, leave, back] : ways) {
    Hand::Tap(Vector2(0.5f, 0.25f));  // brings the buttons back
    Play(0.5);
    leave();
    Play(1);
    SetInfo("winner", "B");
    SetInfo("status.id", 4);
    Play(unseen);
    Hand::Tap(back);
    // Two seconds are enough here, because the end was due while he was away and needn't be waited
    // for again.
    Play(2);
    EXPECT_TRUE(AreCardsSeen()) << "an empty court after " << name;
    // Play goes on again, so that the second way also starts with players on the court.
    SetInfo("status.id", 3);
    EXPECT_TRUE(Comes([] { return !AreCardsSeen(); })) << name;
  }
}

TEST_F(ScreenStatesTest, TheTimelineOpensAtItsNewestPointAfterAReplay) {
  const auto distanceFromTop = [] {
    float distance = 0;
    for (const auto& view : Scenes::Current().FindAll<TimelineSetView>()) {
      // The largest offset of all sets counts: 0 means that every list is at its top, where the
      // newest point is.
      distance = std::max(distance, view->_ScrollRect->Content()->AnchoredPosition().y);
    }
    return distance;
  };
  UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
      [](const std::optional<PointInfos>& p_point) { UIManager::Instance()->OnPointClicked(*p_point); });
  const auto tap = [&](const char* p_button) {
    Play(1);
    Hand::Tap(p_button);
    Play(2);
  };
  tap("MainView_Timeline_Button");
  // During the replay of the first point the list has to be scrolled down to that point. Back in
  // the live match it must not remember this.
  EXPECT_GT(distanceFromTop(), 100) << "it isn't at the first point";
  tap("Close timeline");
  tap("Replay_Back_Live");
  tap("MainView_Timeline_Button");
  EXPECT_LT(distanceFromTop(), 1);
}

TEST_F(ScreenStatesTest, TheWinnerIsToldThoughTheMatchWasOverBefore) {
  SetInfo("status.id", 4);
  SetInfo("end.timestamp", Timestamp::FromMilliseconds(network->Now()));
  ASSERT_TRUE(Comes([] { return OnCourt().empty(); }));
  // Without a winner the cards would have nobody to mark, so the end alone doesn't bring them.
  EXPECT_FALSE(AreCardsSeen());
  SetInfo("winner", "B");
  ASSERT_TRUE(Comes(&AreCardsSeen));
  const auto cards = Scenes::Current().Find<PrePostMatchBreakController>();
  // The border is what marks the winner's card, so exactly one of the two may have it.
  EXPECT_FALSE(cards->_PlayerACard->_CardBorder->IsActive());
  EXPECT_TRUE(cards->_PlayerBCard->_CardBorder->IsActive()) << "he has won";
  EXPECT_EQ(ScoreSign(), "Score_Replay") << "nothing of it is live any more";
}

TEST_F(ScreenStatesTest, TheStatisticsBeginInTheFirstAngleAndLeaveTheMatchThere) {
  Hand::Tap("POV3");
  Play(1.5);
  // Both the way in and the way back end in the first angle; the third, chosen before, isn't
  // restored.
  for (const char* way : {"MainView_3DStats_Button", "ThreeDStats_BackLive_Button"}) {
    Hand::Tap(way);
    Play(1.5);
    EXPECT_EQ(MultiAnglesController::CurrentAngleName(), "POV1") << way;
  }
}

TEST_F(ScreenStatesTest, AReplayDoesNotComeBackAfterReplaysWereSwitchedOff) {
  UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
      [](const std::optional<PointInfos>& p_point) { UIManager::Instance()->OnPointClicked(*p_point); });
  Play(1);
  ASSERT_EQ(OnCourt(), "Rally");
  Hand::Tap("MainView_3DStats_Button");
  Play(1);
  // This takes away the replay that waits behind the statistics, and the popup that tells of it
  // has to be closed.
  SwitchOff({Value(std::string(InternalDataModel::TrackingAndTimeline))});
  Play(1);
  Hand::Tap("Popup_Button");
  Play(1);
  // Replays are allowed again before he goes back, so a replay that had only been hidden would
  // show up here. The way back has to lead to the live players.
  SwitchOff({});
  Play(1);
  Hand::Tap("ThreeDStats_BackLive_Button");
  Play(2);
  EXPECT_EQ(OnCourt(), "3D");
}

/// Some services tell of the first set once its first point is over.
TEST_F(ScreenStatesTest, AReplayHasNoScoreBeforeThereIsASet) {
  // Both sides lose their sets, as with a service that lists none before the first point is over.
  for (const char* sets : {"contestantA.score.set", "contestantB.score.set"}) SetInfo(sets, Value::List({}));
  Play(90);
  ReplayNewestPoint();
  Play(2);
  ASSERT_EQ(OnCourt(), "Rally");
  // The replay itself runs; only its score stays away, as there is nothing it could show.
  EXPECT_EQ(ScoreSign(), "");
}

TEST_F(ScreenStatesTest, NoPointGoesByWhileSomebodyLooksElsewhere) {
  UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
      [](const std::optional<PointInfos>& p_point) { UIManager::Instance()->OnPointClicked(*p_point); });
  // Losing the focus stands for leaving the app. If the replay ran on in these 60 s, the point
  // would be over on return and "Watch next" would be offered.
  const auto lookElsewhere = [this] {
    Screen::Current().FocusChanged.Raise(false);
    Play(60);
    Screen::Current().FocusChanged.Raise(true);
    Play(0.2);
  };
  Play(1);
  lookElsewhere();
  EXPECT_FALSE(Tappable().contains("Watch next")) << "the point has only begun";
  for (int i = 0; i < 60 && !Tappable().contains("Watch next"); ++i) Play(0.5);
  // The second time he leaves while the next point is offered. Had it started by itself meanwhile,
  // there would be a point before it to go back to.
  lookElsewhere();
  EXPECT_TRUE(Tappable().contains("Watch next"));
  EXPECT_FALSE(Tappable().contains("Previous point")) << "it is still the first one";
}

TEST_F(ScreenStatesTest, TheNewestPointLeadsOnAsSoonAsAnotherWasPlayed) {
  ReplayNewestPoint();
  Play(1);
  // Nothing has been played after the newest point yet, so there is nothing to lead on to.
  EXPECT_FALSE(Tappable().contains("Next point"));
  for (int i = 0; i < 90 && !Tappable().contains("Next point"); ++i) {
    Play(1);
    // The new point's button can be found only while buttons are on the screen, hence a tap every
    // 8 s.
    if (i % 8 == 0) Hand::Tap(Vector2(0.5f, 0.25f));
  }
  EXPECT_TRUE(Tappable().contains("Next point"));
}

TEST_F(ScreenStatesTest, TheNewestPointStaysUntilSomebodyGoesBack) {
  ReplayNewestPoint();
  Play(2);
  ASSERT_EQ(OnCourt(), "Rally");
  network->isCut = true;  // no other point is told meanwhile
  ASSERT_TRUE(Comes([] { return OnCourt().empty(); }));
  // The court has to stay empty for a while after the replay; it must not go over to the live
  // match by itself.
  Play(5);
  EXPECT_EQ(OnCourt(), "");
  EXPECT_EQ(ScoreSign(), "Score_Replay");
  // The network comes back before the tap, as the live players need new files.
  network->isCut = false;
  Hand::Tap("Replay_Back_Live");
  EXPECT_TRUE(Comes([] { return OnCourt() == "3D"; })) << "on the court: " << OnCourt();
  Play(0.5);
  EXPECT_TRUE(Tappable().contains("MainView_Timeline_Button")) << "nobody has touched the screen for long";
}

TEST_F(ScreenStatesTest, AReplayThatIsOverKeepsItsScoreWhileSomebodyIsAway) {
  UIManager::Instance()->TimelineController->GetFirstPointOfMatch(
      [](const std::optional<PointInfos>& p_point) { UIManager::Instance()->OnPointClicked(*p_point); });
  ASSERT_TRUE(Comes([] { return Tappable().contains("Stop"); }));
  // He stays at the end of the point, so from here on the score has nothing more to follow.
  Hand::Tap("Stop");
  Play(3);
  const std::string score = ReadScore();
  Screen::Current().FocusChanged.Raise(false);
  Play(5);
  Screen::Current().FocusChanged.Raise(true);
  // A clock that started again on return would reach other points in 90 s, and the score would
  // change with it.
  Play(90);
  EXPECT_EQ(ReadScore(), score) << "it runs on without players";
}

TEST_F(ScreenStatesTest, AReplayThatStillLoadsWhenSomebodyComesBackLosesNothing) {
  const auto& timeline = *UIManager::Instance()->TimelineController;
  std::optional<PointInfos> later;
  UIManager::Instance()->TimelineController->GetFirstPointOfMatch([&](const std::optional<PointInfos>& p_point) {
    UIManager::Instance()->OnPointClicked(*p_point);
    later = p_point;
  });
  ASSERT_TRUE(Comes([] { return Tappable().contains("Stop"); }));
  // Goes 20 points on, so the replay needs other files than the one just watched. The match has to
  // have that many points, as each is used unchecked.
  for (int i = 0; i < 20; ++i) later = timeline.GetNextPoint(*later);
  // With 1, every chunk is lost: any random number leaves 0 when divided by 1. Documents and
  // manifests are still answered.
  network->losesOneIn = 1;  // the recording hangs, while the score comes
  UIManager::Instance()->OnPointClicked(*later);
  Play(0.5);
  const std::string score = ReadScore();
  Screen::Current().FocusChanged.Raise(false);
  Play(1);
  Screen::Current().FocusChanged.Raise(true);
  Play(50);
  EXPECT_EQ(ReadScore(), score) << "it runs ahead of the players";
  network->losesOneIn = 0;
  ASSERT_TRUE(Comes([] { return OnCourt() == "Rally"; }));
  const std::int64_t played = TrackingApiManager::Instance()->GetCurrentTimestamp(Instances::Rally);
  // Less than a second of the point may have been played when its people appear, so the clock has
  // to have waited for them.
  EXPECT_LT(played - later->GamePoint.StartTimestampWithOffset(), 1000) << "the point's beginning is lost";
}

TEST_F(ScreenStatesTest, ButtonsLeaveWhoeverWatchesAloneInBreaksToo) {
  const auto hasButtons = [] { return Tappable().contains("MainView_Timeline_Button"); };
  // Eight seconds without a touch are enough for the buttons to leave, in the live match and,
  // further down, under the cards.
  Play(8);
  EXPECT_FALSE(hasButtons());
  SetInfo("winner", "B");
  SetInfo("status.id", 4);
  ASSERT_TRUE(Comes(&AreCardsSeen));
  Play(8);
  EXPECT_FALSE(hasButtons());
  Hand::Tap(Vector2(0.5f, 0.25f));
  Play(0.5);
  EXPECT_TRUE(hasButtons());
}

TEST_F(ScreenStatesTest, InDoublesTheBallStandsAtEitherPartner) {
  SetInfo("contestantA.player2", Value::Map({{"id", "partner"}, {"name", "Partner"}}));
  for (const char* server : {"1002", "partner"}) {
    SetInfo("current.serverId", server);
    Play(40);  // the match is watched half a minute late
    // The partner plays for side A, whose part of the score's text stands before the comma, and
    // "1002" for side B after it.
    const bool isSideA = server == std::string("partner");
    EXPECT_EQ(ReadScore().find('*') < ReadScore().find(','), isSideA) << ReadScore();
  }
}

TEST_F(ScreenStatesTest, TheScoreTakesUpPlayersWhoseDocumentsComeLate) {
  const auto& player = PitchManager::Instance()->ScoreboardController->_ContestantARow->_Player;
  // Without the lineups the score has only the full name from the match document, and no flag.
  // Once they are there, the name is shortened to the surname and the flag appears, in the row
  // that is already on the screen.
  EXPECT_EQ(player.Text->Text(), "ANDERS HOLMQVIST");
  EXPECT_FALSE(player.FlagImg->Object().IsActive());
  SceneObject::Create("Pictures").AddComponent<ImageLoader>();
  LineupsCoreController::Init({});
  Play(1);
  EXPECT_EQ(player.Text->Text(), "HOLMQVIST");
  EXPECT_TRUE(player.FlagImg->Object().IsActive());
}

TEST_F(ScreenStatesTest, TheBandAroundTheCourtRunsInABreakThatCameFirst) {
  SetInfo("current.timeoutType", Value::Map({{"id", 1}, {"name", ""}}));
  // The band is added only after the break has taken the court. It can't have heard the beginning
  // and has to ask for the present state when it is made.
  for (int i = 0; i < 60 && !BreaksController::IsCourtTaken(); ++i) Play(1);
  ASSERT_TRUE(BreaksController::IsCourtTaken());
  SceneObject& court = SceneObject::Create("Court");
  AddRibbon(court, 19, 11);
  Play(0.2);
  EXPECT_TRUE(court.GetComponentInTree<TextAroundPitch>());
}

/// One request that fails doesn't cost the broadcaster's card for the whole match.
class RefusedBroadcasterTest : public ScreenStatesTest {
 public:
  OrlaxMode3DController& MakeMode() override {
    // This has to be set before the mode is made, so that its very first request for the
    // broadcasters is the one refused.
    network->refusedOnce = "/broadcasters";
    return ScreenStatesTest::MakeMode();
  }
};

TEST_F(RefusedBroadcasterTest, IsAskedForAgain) {
  // The network clears the text when it refuses a request, so an empty text proves that the
  // refusal has happened.
  EXPECT_EQ(network->refusedOnce, "") << "nobody has asked";
  SetInfo("current.timeoutType", Value::Map({{"id", 1}, {"name", ""}}));
  EXPECT_TRUE(Comes([] { return Eye::IsSeen("Breaktime_Broadcast_Base Baseline TV"); }));
}

/// Somebody who taps whatever can be tapped, faster than the screen moves.
class RestlessHandTest : public ScreenStatesTest, public testing::WithParamInterface<unsigned> {
 public:
  /// Whether the screen is as its mode wants it once it has come to rest.
  static testing::AssertionResult IsConsistent() {
    const Names names = Tappable();
    const bool isStatistics = UIManager::Instance()->CurrentUIMode() == UIMode::ThreeDStats;
    const bool isReplay = UIManager::Instance()->CurrentUIMode() == UIMode::ReplayPoint;
    const bool isTimeline = UIManager::Instance()->IsTimelineVisible();
    const auto fail = [&](const char* p_what) {
      auto failure = testing::AssertionFailure() << p_what << " in " << NameOf(UIManager::Instance()->CurrentUIMode());
      for (const std::string& name : names) failure << ", " << name;
      return failure;
    };
    // The open timeline has to cover everything else, so no other button may be within reach.
    if (isTimeline) return names == Names{"its panel"} ? testing::AssertionSuccess() : fail("more than the timeline");
    if (names.contains("its panel")) return fail("a closed timeline");
    // Both buttons belong to the live match and to replays alike; only the statistics go without
    // them.
    if (names.contains("MainView_Timeline_Button") == isStatistics) return fail("the wrong buttons");
    if (names.contains("MainView_3DStats_Button") == isStatistics) return fail("the wrong buttons");
    if (names.contains("Replay_Back_Live") != isReplay) return fail("the wrong way back");
    if (IsScoreSeen() == isStatistics) return fail("the wrong score");
    const std::string court = OnCourt();
    // In a replay an empty court is fine, as the recording may still load or be over, but live
    // players are not. The statistics need an empty court, the main view the live players.
    if (isReplay ? court == "3D" : court != (isStatistics ? "" : "3D")) return fail("the wrong people");
    return testing::AssertionSuccess();
  }

  /// Where the live match is looked at, it is the one of this moment.
  testing::AssertionResult IsMatchShown() const {
    const auto& screen = *UIManager::Instance();
    if (screen.CurrentUIMode() != UIMode::Main || screen.IsTimelineVisible()) return testing::AssertionSuccess();
    if (AreCardsSeen()) return testing::AssertionFailure() << "cards among the players";
    const auto clock3D = Builder<SynchroController>::GetInstance("3D");
    // This clock follows the announced start, a minute before the real one. Adding that minute
    // gives the data's time, in which the network's `Now` and the score are counted.
    const std::int64_t time = clock3D->GetMainTimestamp() + SampleNetwork::AnnouncedEarlier;
    const std::int64_t behind = network->Now() - time;
    // The viewer can't be ahead of the match, and more than a minute behind means that the clock
    // was left somewhere in the past.
    if (behind < 0 || behind > 60'000) return testing::AssertionFailure() << behind << " ms behind";
    const std::string score = ScoreOf(network->Match().ScoreAt(time), {"ANDERS HOLMQVIST 3", "MATTEO RINALDI 6"});
    if (ReadScore() == score) return testing::AssertionSuccess();
    return testing::AssertionFailure() << ReadScore() << ", not " << score;
  }

  // Gives 0 up to `p_count` - 1. The count must not be 0, which is why `TapAnything` returns early
  // when there is no target.
  int Any(int p_count) { return static_cast<int>(_random() % static_cast<unsigned>(p_count)); }

  /// Taps something, and says what.
  std::string TapAnything() {
    std::vector<Hand::Target> targets = Hand::Targets();
    // The exit is left out, so that the hand stays in the match.
    std::erase_if(targets, [](const Hand::Target& p_target) { return p_target.object->Name() == "Exit"; });
    if (targets.empty()) return "";
    const Hand::Target& target = targets[static_cast<std::size_t>(Any(static_cast<int>(targets.size())))];
    const auto width = static_cast<float>(Screen::Current().Width());
    const auto height = static_cast<float>(Screen::Current().Height());
    // The name is put together before the tap, because the tap may remove the object.
    std::string name = target.object->Name() + (target.texts.empty() ? "" : " " + target.texts.front()) + "; ";
    // Places are in pixels, taps in shares of the screen with the height turned over: (812, 150)
    // on 1624 by 750 becomes (0.5, 0.8).
    Hand::Tap(Vector2{target.place.x / width, 1 - target.place.y / height});
    return name;
  }

  /// Something happens to the match or the phone, and is told.
  std::string Event() {
    const double seconds = 1 + Any(60);
    const std::string duration = " " + std::to_string(static_cast<int>(seconds)) + " s; ";
    switch (Any(6)) {
      case 0:
        network->isCut = true;
        Play(seconds);
        network->isCut = false;
        return "cut off" + duration;
      case 1:
        // Unlike the case above, this leaves the network as it is now, so later taps and events
        // happen without it until something brings it back.
        network->isCut = !network->isCut;
        return network->isCut ? "the network goes; " : "the network comes; ";
      case 2: {
        const int type = Any(4);
        SetInfo("current.timeoutType", Value::Map({{"id", type}, {"name", ""}}));
        Play(seconds);
        return "break " + std::to_string(type) + duration;
      }
      case 3: {
        // Play is what comes up most: half of the time directly, and once in five in the other
        // half. The rest are the statuses 1, 2, 4 and 5.
        const int status = Any(2) == 0 ? 3 : 1 + Any(5);
        SetInfo("status.id", status);
        Play(seconds);
        return "status " + std::to_string(status) + duration;
      }
      case 4:
        Screen::Current().FocusChanged.Raise(false);
        // The whole absence is one single frame, up to 600 s long, so everything that counts time
        // meets one huge step.
        Frame(seconds * 10);
        Screen::Current().FocusChanged.Raise(true);
        return "away ten times" + duration;
      default:
        // The device's clock moves by whole hours, from two back to two ahead. The network's time
        // doesn't follow, so the match must not be looked for at the wrong hour.
        clock.SetWall(clock.WallMilliseconds() + (Any(5) - 2) * 3'600'000);
        return "the clock is set; ";
    }
  }

 private:
  // The seed is the test's parameter, so a run that fails can be repeated with the same taps and
  // events.
  std::minstd_rand _random{GetParam()};
};

TEST_P(RestlessHandTest, FindsItsWayBackWhateverHappensMeanwhile) {
  for (int round = 0; round < 2; ++round) {
    std::string events;
    for (int i = 0; i < 6; ++i) {
      events += Any(2) == 0 ? TapAnything() : Event();
      Play(0.5);
    }
    // Takes back what the events may have left behind, as a cut, a break or another status would
    // rightly keep the live match away. The device's clock stays as it was set.
    network->isCut = false;
    SetInfo("current.timeoutType", Value::Map({{"id", 0}, {"name", ""}}));
    SetInfo("status.id", 3);
    const auto isBack = [&] {
      Hand::Tap(Vector2(0.5f, 0.02f));  // brings the buttons back
      Play(2.5);
      return IsConsistent() && IsMatchShown();
    };
    // Up to 20 tries of 2.5 s give it 50 s, enough for these changes to get through the viewer's
    // delay.
    for (int i = 0; i < 20 && !isBack(); ++i) {
    }
    ASSERT_TRUE(IsConsistent()) << "after " << events;
    ASSERT_TRUE(IsMatchShown()) << "after " << events;
  }
}

TEST_P(RestlessHandTest, NeverLeavesAPanelBehind) {
  for (int round = 0; round < 12; ++round) {
    std::string taps;
    for (int i = 0; i < 5; ++i) {
      taps += TapAnything();
      // Waits of 0.1 to 0.6 s let many taps fall into movements that haven't ended yet.
      Play(0.1 + 0.1 * Any(6));
    }
    Hand::Tap(Vector2(0.5f, 0.02f));  // brings the buttons back
    Play(2.5);
    ASSERT_TRUE(IsConsistent()) << "after " << taps;
  }
}

// The end of the range is left out, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Seeds, RestlessHandTest, testing::Range(1u, 5u));

}  // namespace
}  // namespace orlax
