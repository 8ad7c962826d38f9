/*
 * Plays whole matches of football, ice hockey, basketball and American football against a sample
 * service, in simulated time, and checks what a person sees and can tap. A test first calls Serve,
 * then changes the service's documents where it needs to, then Launch, and then waits with
 * PlayUntil until the players or a button are there; what follows is judged on that state. The
 * controllers are looked up by the key "3D" and exist only some time after the launch, so the
 * first waits have to bear their absence. SportsTest and SportBreaksTest repeat their tests for a
 * table of matches, with and without the other service that isOdd stands for. The remaining
 * fixtures are plain aliases of Application, which only give their tests a group name.
 */
#include <tuple>

#include "app_shell/config/RemoteConfig.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "application/Application.h"
#include "application/ScreenFaults.h"
#include "court/PitchController.h"
#include "court/PitchData.h"
#include "court/angles/PlayerCameraAngleView.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/PersistentVisualization.h"
#include "multisport/TeamSign.h"
#include "multisport/TwoTeamsScoreboard.h"
#include "multisport/Visualization.h"
#include "multisport/basketball/PlayerPersistentViewBasketball.h"
#include "multisport/pitches/BasketballPitch.h"
#include "multisport/pitches/FootballPitch.h"
#include "multisport/player/PlayerPreview.h"
#include "multisport/statistics/PlayerChipController.h"
#include "multisport/statistics/ShotPinControllerFootball.h"
#include "screens/sports/Encore.h"
#include "screens/sports/SportVisualizations.h"
#include "support/Eye.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {
namespace {

// One row of the table at the end. The number of players is that of both teams together, without
// referees; ChooseSomebody takes half of it for one team, so it has to be even.
struct SportCase {
  const char* match;
  Sport sport;
  int players;
  bool isOdd = false;  // told of by another service, live and as a whole
};

// Gives the screen the size of a phone, 390 by 844 upright and 844 by 390 lying. Layouts need a
// moment after it, which is why the callers play 0.2 seconds before they look around.
void Turn(bool p_isUpright) {
  Screen::Current().SetSize(p_isUpright ? 390 : 844, p_isUpright ? 844 : 390);
}

/// Without referees.
int PlayersOnPitch() {
  // Until the match is loaded there is no controller, and the answer is 0. So this may be polled
  // right after Launch, but a wait for 0 proves something only after players have been seen.
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  if (!players) return 0;
  // Referees are in the same list, so its plain size would be too large for a comparison with
  // SportCase::players.
  const auto isPlayer = [](const auto& p_one) { return p_one->GetEntityType() == EntityType::Player; };
  return static_cast<int>(std::ranges::count_if(players->PlayersOnPitch, isPlayer));
}

// Runs each of its tests once for each SportCase. Open brings a match to the point where the
// expected number of players is on the pitch; the tests build on that state.
class SportsTest : public Application, public testing::WithParamInterface<SportCase> {
 public:
  void Open() {
    // The other service's matches also get expectsFaults, as in the single tests below that set
    // isOdd for themselves. Both are set before Serve.
    isOdd = expectsFaults = GetParam().isOdd;
    Serve({.face = SampleService::Face::Live, .current = GetParam().match});
    Launch(service->Url(), GetParam().sport);
    // The ASSERT macros leave the function by a plain return, so helpers that use them, such as
    // this one and ChooseSomebody, have to return void.
    ASSERT_TRUE(PlayUntil([&] { return ArePlayersBack(); }, 60));
  }
  // Asks for the exact number, so one player too many fails as well as one too few.
  static bool ArePlayersBack() { return PlayersOnPitch() == GetParam().players; }

  /// Everybody of a team is in the list of those to follow, by a name, and nobody else.
  void ChooseSomebody() {
    // The list is compared with half of all players below, so the choice is opened only while
    // everybody is on the pitch. Otherwise a player who is being treated would make the count
    // wrong.
    ASSERT_TRUE(PlayUntil(&ArePlayersBack, 60)) << "one may be looked after beside the pitch";
    ASSERT_TRUE(Tap("3rd Person", 2));
    ASSERT_TRUE(Tap("Follow somebody", 1));
    const auto list = Scenes::Current().Find<PlayerCameraAngleView>();
    const auto rows = list->_PlayerListRoot->GetComponentsInTree<CustomHoverButton>();
    // Of 22 players 11 are to be listed, of 12 in ice hockey 6, of 10 in basketball 5.
    EXPECT_EQ(static_cast<int>(rows.size()), GetParam().players / 2);
    for (const auto& row : rows) {
      const std::string name = Eye::Lines(row->Object()).front().text;
      // More than three characters are asked for, so that a bare shirt number or a dash in place
      // of the name doesn't pass.
      EXPECT_GT(name.size(), 3u) << name;
    }
    // Only texts that are cut off or leave their place count here. The open list covers the other
    // controls, so their complaints are expected and passed over.
    for (const std::string& fault : ScreenFaults()) {  // nothing else can be tapped meanwhile
      EXPECT_EQ(fault.find("cut off"), fault.npos) << fault;
      EXPECT_EQ(fault.find("leaves"), fault.npos) << fault;
    }
    // The list may begin at whoever is followed already.
    const auto nameOf = [](const Ref<CustomHoverButton>& p_row) { return Eye::Words(p_row->Object()).back().text; };
    // Takes the first row whose last word can be tapped at present. Rows that are scrolled out of
    // sight are skipped, and with none in reach the next line stops before the iterator is read.
    const auto seen = std::ranges::find_if(rows, [&](const auto& p_row) { return CanTap(nameOf(p_row)); });
    ASSERT_NE(seen, rows.end());
    Hand::Tap(nameOf(*seen));
    Play(2);
    LookAround("who is followed");
    // Goes back to the tactical camera, so that the caller goes on from a known angle.
    ASSERT_TRUE(Tap("Tactical"));
  }
};

using PawnsTest = Application;
using BetweenPlaysTest = Application;
using PlayersAnglesTest = Application;
using SuspensionTest = Application;
using FinishedTest = Application;
using TipsTest = Application;
using HolderTest = Application;
using GoalsTest = Application;
using PageInBreakTest = Application;
using TeamSignsTest = Application;

}  // namespace

/// Where a stream only knows where people stand, pawns take the athletes' place.
TEST_F(PawnsTest, ATapOnAPawnChoosesThatPlayer) {
  Serve({.face = SampleService::Face::Live, .current = "football"});
  // Has to come between Serve and Launch: the document exists only once the service runs, and the
  // start reads it. The option lies below orlaxConfig/tennis although a football match is opened.
  service->SetField("orlaxConfig/tennis/config/lifeSaverOptions", "trackingOptions.playerPrefabId", "ConeWithImage");
  Launch(service->Url(), Sport::Football);
  const auto players = [] { return Builder<TrackingPlayersController>::GetInstance("3D"); };
  // The controller is asked for anew in each poll and checked for null first, as it isn't there
  // yet in the first frames.
  ASSERT_TRUE(PlayUntil([&] { return players() && players()->GetPlayersOnPitchCount() == 22; }, 60));
  const Camera& camera = *Camera::Main();
  const Vector2 size{static_cast<float>(camera.PixelWidth()), static_cast<float>(camera.PixelHeight())};
  const auto placeOf = [&](const TrackingPlayer& p_player) {
    // Aims one unit above the point where the pawn stands, so that the tap meets its body and not
    // the ground at its foot.
    const Vector3 pixel = camera.WorldToScreen(p_player.Object().Position() + Vector3::Up());
    // Turns pixels into shares of the picture and turns the vertical axis round, as Hand::Tap is
    // given it. A pixel at a quarter of the width and three quarters of the height becomes (0.25,
    // 0.25).
    return Vector2(pixel.x / size.x, 1 - pixel.y / size.y);
  };
  // One that stands alone in the open.
  const auto findOne = [&] {
    Ref<TrackingPlayer> chosen;
    for (const auto& player : players()->PlayersOnPitch) {
      const Vector2 place = placeOf(*player);
      // Keeps to the middle of the picture, away from the controls along its edges. A pawn at
      // (0.5, 0.5) will do, one at (0.5, 0.8) won't.
      const bool isInSight = place.x > 0.2f && place.x < 0.8f && place.y > 0.3f && place.y < 0.75f;
      const bool isAlone = std::ranges::none_of(players()->PlayersOnPitch, [&](const auto& p_other) {
        // The distance is in shares too: on a picture of 844 by 390 it is about 84 pixels across,
        // but 39 up or down. A nearer neighbour could catch the tap.
        return p_other != player && Distance(placeOf(*p_other), place) < 0.1f;
      });
      // Whoever is selected already is left out, because the wait after the tap would succeed at
      // once for him and prove nothing. With several candidates the last one stays.
      if (isInSight && isAlone && player != PlayerSelection::SelectedObject()) chosen = player;
    }
    return chosen;
  };
  bool isChosen = false;
  // Players run and may crowd together, so there are five tries. A try in which nobody stands
  // alone is used up as well, but its two seconds give the players time to part.
  for (int attempt = 0; attempt < 5 && !isChosen; ++attempt) {
    Play(2);  // the camera comes down to them
    const auto pawn = findOne();
    if (!pawn) continue;
    Hand::Tap(placeOf(*pawn));
    // Compares with the very pawn that was aimed at. If another one was hit, the second runs out
    // and the next try begins.
    isChosen = PlayUntil([&] { return PlayerSelection::SelectedObject() == pawn; }, 1);
  }
  EXPECT_TRUE(isChosen);
}

/// Whoever draws players as capsules has none with a head to see from.
TEST_F(PawnsTest, NobodySeesWithTheEyesOfACapsule) {
  Serve({.face = SampleService::Face::Live, .current = "football"});
  service->SetField("orlaxConfig/tennis/config/lifeSaverOptions", "trackingOptions.playerPrefabId", "Capsule");
  Launch(service->Url(), Sport::Football);
  // Waits for the 3rd Person button too. Without that, the missing 1st Person button could merely
  // mean that no buttons had come up yet.
  ASSERT_TRUE(PlayUntil([&] { return PlayersOnPitch() == 22 && CanTap("3rd Person"); }, 60));
  EXPECT_FALSE(CanTap("1st Person"));
}

/// American football's officials carry the ball away after each play, so that whoever opens the match may see none.
TEST_F(BetweenPlaysTest, ThePlayersCamerasNeedNoBall) {
  isOdd = expectsFaults = true;
  constexpr double minute = 55 * 60, ballIsAway = 20, delay = 18;
  // The match is joined at 3300 + 20 + 18 = 3338 seconds: 20 seconds into the time without a ball,
  // and 18 more to make up for the delay.
  Serve(
      {.face = SampleService::Face::Live, .liveSeconds = minute + ballIsAway + delay, .current = "american-football"});
  Launch(service->Url(), Sport::USFootball);
  const auto players = [] { return Builder<TrackingPlayersController>::GetInstance("3D"); };
  ASSERT_TRUE(PlayUntil([] { return PlayersOnPitch() == 22; }, 60));
  // This is the condition that the test is about. If a ball were there, the cameras could lean on
  // it and the checks below would say nothing.
  ASSERT_FALSE(players()->TryGetCurrentBall()) << "nothing to test";
  const SceneObject& eye = Camera::Main()->Object();
  // Only the first element spells out its type. The list's type is deduced from it, and the second
  // pair in bare braces is converted to that.
  for (const auto& [angle, height] : {std::pair("3rd Person", 2.8f), {"1st Person", 1.7f}}) {
    ASSERT_TRUE(Tap(angle, 2));
    // The two ranges, 2.3 to 3.3 and 1.2 to 2.2, don't overlap. So a camera that stays where it
    // was can't pass for both angles.
    EXPECT_NEAR(eye.Position().y, height, 0.5f) << angle;
    // The height alone would also fit a camera over an empty pitch, so somebody has to be within 8
    // units of it.
    const auto isNear = [&](const auto& p_player) {
      return Distance(p_player->Object().Position(), eye.Position()) < 8;
    };
    EXPECT_TRUE(std::ranges::any_of(players()->PlayersOnPitch, isNear)) << angle;
  }
}

/// Only long breaks are told. In this one the cameras go on, and see nobody.
TEST_F(BetweenPlaysTest, WhoeverSeesNobodyIsToldWhy) {
  isOdd = expectsFaults = true;
  constexpr double quarter = 25 * 60, delay = 18, patience = 12;
  // 1500 + 18 - 10 = 1508 seconds: with the delay taken off, the match is joined ten seconds
  // before the quarter ends, so that players are seen first and then go.
  Serve({.face = SampleService::Face::Live, .liveSeconds = quarter + delay - 10, .current = "basketball"});
  Launch(service->Url(), Sport::Basketball);
  ASSERT_TRUE(PlayUntil([] { return PlayersOnPitch() == 10; }, 60));
  // The order of the two waits matters: PlayersOnPitch is 0 before the match is loaded too, and
  // this wait would then end at once.
  ASSERT_TRUE(PlayUntil([] { return PlayersOnPitch() == 0; }, 60));
  // The message comes only after the players have been away for a while, so these seconds have to
  // pass before it is looked for.
  Play(patience);
  EXPECT_TRUE(Eye::IsSeen("We've lost sight of the players"));
  EXPECT_TRUE(Eye::IsSeen("Period 1")) << "nobody tells the time";
}

/// The puck passes below his eyes, and he spins around after it.
TEST_F(PlayersAnglesTest, NobodyIsThrownAboutWhoFollowsAPlayer) {
  Serve({.face = SampleService::Face::Live, .current = "ice-hockey"});
  Launch(service->Url(), Sport::Hockey);
  const auto players = [] { return Builder<TrackingPlayersController>::GetInstance("3D"); };
  // Asks for more than 8 and not for all 12, as it is enough that there is somebody to follow.
  ASSERT_TRUE(PlayUntil([&] { return players() && players()->GetPlayersOnPitchCount() > 8; }, 60));
  const SceneObject& eye = Camera::Main()->Object();
  for (const char* angle : {"3rd Person", "1st Person"}) {
    ASSERT_TRUE(Tap(angle, 2));
    float fastest = 0;
    // Twelve rounds of 60 single frames make 720 measured steps for each angle. The tenth of a
    // second before each round isn't measured.
    for (int second = 0; second < 12; ++second) {
      Play(0.1);
      for (int i = 0; i < 60; ++i) {
        const Vector3 place = eye.Position();
        const float heading = eye.EulerAngles().y;
        Frame();
        // Nobody covers three units in one frame, so such a jump means that the camera has changed
        // over to another player. The turn that goes with it is not counted.
        const bool isOfAnother = Distance(place, eye.Position()) > 3;  // the one before has left the ice
        // The difference has to be taken as an angle: from 359 to 1 degrees is a turn of 2, while
        // plain subtraction would make 358 of it.
        if (!isOfAnother) fastest = std::max(fastest, std::abs(DeltaAngle(heading, eye.EulerAngles().y)));
      }
    }
    // A camera that never turned would stay below the upper limit without effort, so it has to
    // have turned at all.
    EXPECT_GT(fastest, 0.5f) << angle;
    EXPECT_LT(fastest, 10) << "degrees in a frame, " << angle;
  }
}

/// The way out of the application and that out of the statistics stand in the same corner.
TEST_F(SuspensionTest, AMatchThatWasBlockedComesBackAsItWas) {
  Serve({.face = SampleService::Face::Live, .current = "football"});
  Launch(service->Url(), Sport::Football);
  ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }, 60));
  // The statistics are opened before the match is blocked. That they are still open afterwards is
  // what the last lines show by the buttons.
  ASSERT_TRUE(Tap("3D statistics"));
  // Replaces the last part of the path: a/b/final becomes a/b/football. MatchPath gives the tennis
  // match, while this test has opened the football one beside it.
  const std::string tennis = service->MatchPath(), match = tennis.substr(0, tennis.rfind('/')) + "/football";
  service->SetField(match, "accessibility.status.default", "blocked");
  ASSERT_TRUE(PlayUntil([&] { return ShownScreen() == "Blocked"; }));
  service->RestoreDocuments();
  ASSERT_TRUE(PlayUntil([&] { return ShownScreen().empty(); }));
  // While the statistics are open, their own way back takes the corner. Were Exit there now, the
  // match would have come back without its statistics.
  EXPECT_FALSE(CanTap("Exit"));
  ASSERT_TRUE(Tap("ThreeDStats_BackLive_Button"));
  EXPECT_TRUE(CanTap("Exit"));
}

/// What the other service tells is ahead of the picture.
TEST_F(GoalsTest, TheScoreWaitsForTheBallToBeInTheNet) {
  isOdd = expectsFaults = true;
  Serve({.face = SampleService::Face::Live, .current = "football"});
  Launch(service->Url(), Sport::Football);
  ASSERT_TRUE(PlayUntil([] { return PlayersOnPitch() == 22; }, 60));
  // Adds up both teams' goals as they are read on the scoreboard, so that it doesn't matter who
  // scores. The texts have to be numbers, as std::stoi throws otherwise, so it is first called
  // when all 22 players are there.
  const auto goals = [] {
    const auto board = Scenes::Current().Find<TwoTeamsScoreboardView>();
    return std::stoi(board->_Home.ScoreText->Text()) + std::stoi(board->_Away.ScoreText->Text());
  };
  constexpr double step = 0.25, justNow = 3;
  constexpr float goalLine = 52.5f;
  int known = goals();
  bool isScored = false;
  // Begins far above the three seconds that are allowed. A score that changes before the ball was
  // ever in the net therefore fails.
  double sinceInNet = 60;
  // Looks every quarter of a second for up to 70 seconds, which is 280 looks, and ends with the
  // first change of the score.
  for (double time = 0; !isScored && time < 70; time += step) {
    Play(step);
    const auto ball = Builder<TrackingPlayersController>::GetInstance("3D")->TryGetCurrentBall();
    // Starts again from 0 whenever the ball is beyond either goal line, and otherwise grows by
    // 0.25. With no ball to be seen it goes on growing. If the score changes four looks after the
    // ball was last in, this is 1.0.
    sinceInNet = ball && std::abs(ball->Object().Position().x) > goalLine ? 0 : sinceInNet + step;
    // Has to be compared before known is brought up to date in the next line, or no goal would
    // ever be noticed.
    isScored = goals() > known;
    known = goals();
  }
  ASSERT_TRUE(isScored) << "nothing to test";
  EXPECT_LT(sinceInNet, justNow);

  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>("3D")->GetPitchData();
  const SceneObject& news = *pitch.As<FootballPitchData>()->_GoalAnimRoot;
  EXPECT_TRUE(news.IsActive()) << "on the boards";
  ASSERT_TRUE(Tap("3D statistics", 0.5));
  EXPECT_FALSE(news.IsActive()) << "behind a statistic";
  // As known is the sum of both teams' goals, one more is above the home team's own score whoever
  // has scored. So this counts as a new goal of theirs, while the statistic is open.
  TwoTeamsMatchInfosController::Current().ScoreHome.SetValue(known + 1);
  EXPECT_FALSE(news.IsActive()) << "of the next goal";
}

// Follows one tip through the views that come and go over it: it stays through a change of the
// camera, gives way to a player's page, comes back after it, and goes for good only by its own
// button.
TEST_F(TipsTest, StayUntilTheyAreRead) {
  Serve({.face = SampleService::Face::Live, .current = "basketball"});
  Launch(service->Url(), Sport::Basketball);
  ASSERT_TRUE(PlayUntil([&] { return CanTap("Got it"); }, 60));
  ASSERT_TRUE(Tap("3rd Person", 1));
  EXPECT_TRUE(Eye::IsSeen("Choose your place in the arena"));
  // Calls what a tap on the player would call, so that the test doesn't depend on where he stands
  // at the moment.
  Builder<TrackingPlayersController>::GetInstance("3D")->PlayersOnPitch[0]->OnClickAction();
  Play(1);
  ASSERT_TRUE(Tap("Row", 1));
  EXPECT_FALSE(CanTap("Got it")) << "over the player's page";
  // Closes the player's page. The tip has to be there again, or the next tap finds no button.
  ASSERT_TRUE(Tap("Outside", 1));
  ASSERT_TRUE(Tap("Got it", 1));
  EXPECT_FALSE(CanTap("Got it"));
  EXPECT_FALSE(Eye::IsSeen("Choose your place in the arena"));
}

/// Nobody tells who he is, and he hides the ball in his hands.
TEST_F(HolderTest, WhoHasTheBallStaysMarked) {
  isOdd = expectsFaults = true;
  Serve({.face = SampleService::Face::Live, .current = "basketball"});
  Launch(service->Url(), Sport::Basketball);
  // Looks at the circle below each player, whoever he is. The test asks only that somebody is
  // marked, so a pass from one to another does no harm.
  const auto isSomebodyMarked = [] {
    return std::ranges::any_of(Scenes::Current().FindAll<PlayerPersistentViewBasketball>(),
                               [](const auto& p_marker) { return p_marker->_Circle->Object().IsActive(); });
  };
  ASSERT_TRUE(PlayUntil(isSomebodyMarked, 60));
  int hidden = 0;
  for (int i = 0; i < 40; ++i) {
    Play(0.25);
    // Counts the looks at which the ball is not on the pitch. Those are the hard ones, since the
    // marker then can't go by the ball's place.
    hidden += Builder<TrackingPlayersController>::GetInstance("3D")->TryGetCurrentBall()->IsOnPitch() ? 0 : 1;
    EXPECT_TRUE(isSomebodyMarked()) << "after " << i;
  }
  // Of 40 looks in ten seconds at least three have to be without a ball. Otherwise the marker was
  // never put to the test.
  EXPECT_GT(hidden, 2) << "nothing to test";
}

/// Many screens have less room beside the court than a phone that lies.
TEST_F(TeamSignsTest, TheShotMapNamesBothTeamsOnEveryScreen) {
  Serve({.face = SampleService::Face::Live, .current = "basketball"});
  Launch(service->Url(), Sport::Basketball);
  ASSERT_TRUE(PlayUntil([&] { return CanTap("3D statistics"); }, 60));
  ASSERT_TRUE(Tap("3D statistics", 3));
  // A wide screen, a phone lying and upright, and one of 4 to 3. The size changes while the map is
  // open, so the signs have to move and not only be placed well at first.
  for (const auto& [width, height] : {std::pair(1280, 720), {844, 390}, {390, 844}, {1024, 768}}) {
    Screen::Current().SetSize(width, height);
    Play(1);
    const Rect picture(0, 0, static_cast<float>(width), static_cast<float>(height));
    int named = 0;
    for (const auto& sign : Scenes::Current().FindAll<TeamSign>()) {
      // Only words whose place is inside the picture count, so a sign that exists but has been
      // pushed over the edge is missed, and the sum falls below two.
      for (const Eye::Text& code : Eye::Words(sign->Object())) named += picture.Contains(code.place) ? 1 : 0;
    }
    EXPECT_EQ(named, 2) << width << " x " << height;
  }
}

// The counterpart of TheClocksAreThoseOfTheMatch, which expects that the same word is not seen
// while a match runs as usual.
TEST_F(SuspensionTest, IsToldBesideTheScore) {
  Serve({.face = SampleService::Face::Live, .moment = SampleService::Moment::Suspension, .current = "football"});
  Launch(service->Url(), Sport::Football);
  EXPECT_TRUE(PlayUntil([] { return Eye::IsSeen("SUSPENDED"); }, 60));
}

// A finished match has no live picture to return to, so the way out of the statistics is named
// Back alone, and leads to the view from which they were opened.
TEST_F(FinishedTest, StatisticsLeadBackToNothingLive) {
  Serve({.face = SampleService::Face::Finished, .current = "football"});
  Launch(service->Url(), Sport::Football);
  ASSERT_TRUE(PlayUntil([&] { return CanTap("3D statistics"); }, 60));
  ASSERT_TRUE(Tap("3D statistics"));
  EXPECT_FALSE(Eye::IsSeen("Back to live"));
  ASSERT_TRUE(Tap("Back"));
  EXPECT_TRUE(CanTap("3D statistics"));
}

/// The newest infos tell the match's end before they follow its clock.
TEST_F(FinishedTest, DoesntBeginWithTheCardOfItsEnd) {
  Serve({.face = SampleService::Face::Finished, .current = "basketball"});
  Launch(service->Url(), Sport::Basketball);
  bool isEndSeen = false;
  ASSERT_TRUE(PlayUntil(
      [&] {
        // Looks in each poll and keeps what was seen once. The card might show for a moment only,
        // and a look after the wait would miss it.
        isEndSeen |= Eye::IsSeen("Final");
        return CanTap("3D statistics");
      },
      60));
  EXPECT_FALSE(isEndSeen);
}

/// Many services list the newest minutes alone, and keep the others elsewhere.
TEST_F(FinishedTest, AMatchGoesOnThoughLittleOfItIsListed) {
  Serve({.face = SampleService::Face::Finished, .current = "football"});
  Launch(service->Url(), Sport::Football);
  ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }, 60));
  const auto synchro = Builder<SynchroController>::GetInstance("3D");
  const std::int64_t opened = RemoteConfig::Current().SynchroSettings.startTimestampWhenMatchOver;
  // Jumps to two seconds before a full minute after the opening. Five seconds of play lead to
  // about opened + 63'000, so reaching 60'000 shows that the minute was crossed and the clock
  // didn't stop there.
  synchro->SetMainTimestamp(opened + 58'000, 1);
  Play(5);
  EXPECT_GT(synchro->GetMainTimestamp(), opened + 60'000);
}

// Plays for a minute with turns of the phone and a followed player, then crosses the point where
// the sample begins again. The players have to be there on both sides of it.
TEST_P(SportsTest, ThePlayersStayWhenTheMinuteStartsAnew) {
  Open();
  const auto synchro = Builder<SynchroController>::GetInstance("3D");
  const std::int64_t start = synchro->GetMainTimestamp();
  for (int second = 10; second <= 50; second += 10) {
    Play(10);
    // Upright after 20 and 40 seconds, lying after 10, 30 and 50. So the phone lies when the
    // player is chosen afterwards.
    Turn(second % 20 == 0);
    Play(0.2);
    LookAround("after " + std::to_string(second) + " seconds");
  }
  ChooseSomebody();
  if (GetParam().isOdd) {  // the match itself goes on
    // The loop above has taken 51 seconds, so with these 15 the clock is past the minute, whatever
    // time choosing somebody took.
    Play(15);
    EXPECT_GT(synchro->GetMainTimestamp(), start + 60'000);
    EXPECT_TRUE(PlayUntil([&] { return ArePlayersBack(); }, 10));
    return;
  }
  // Nothing reads this object: it works by being made and by living until the test ends. It needs
  // its name, as a temporary would be gone at the end of the line.
  const Encore encore;
  synchro->SetMainTimestamp(start + 57'500, 1);
  // Having been set to 57.5 seconds, the clock can be below 30 only if it has gone back to the
  // beginning. Going on into the next minute wouldn't end this wait.
  ASSERT_TRUE(PlayUntil([&] { return synchro->GetMainTimestamp() < start + 30'000; }));
  // Its first seconds are loaded anew, which takes real time, and the more the busier the machine is.
  ASSERT_TRUE(AdvanceUntil([&] { return synchro->GetMainTimestamp() > start; }));
  Play(2);
  EXPECT_TRUE(ArePlayersBack());
  OrlaxSDKManager::Instance()->ClearOnExit();
  Frame();  // the cameras' last one, without players
  EXPECT_EQ(CountLog("", LogLevel::Error), 0);
}

TEST_P(SportsTest, TheClocksAreThoseOfTheMatch) {
  // Leaves before Open, so that for the other service the test passes without loading a match.
  if (GetParam().isOdd) return;  // it tells of none
  Open();
  const auto& clock = TwoTeamsMatchInfosController::Current().FormattedTime;
  // A copy and not a reference, as the text behind clock changes while the match goes on.
  const std::string first = clock.Value();
  EXPECT_NE(first, "");
  EXPECT_FALSE(Eye::IsSeen("SUSPENDED"));
  Play(10);
  EXPECT_NE(clock.Value(), first);
  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>("3D");
  // Where a pitch has no such baskets the loop has nothing to do, so it needs no question about
  // the sport.
  for (const auto& basket : pitch->Root()->GetComponentsInTree<StanchionController>()) {
    EXPECT_EQ(basket->_GameClocks.front()->Text(), clock.Value());
  }
}

TEST_P(SportsTest, EveryStatisticIsInOrderForBothTeams) {
  // A sport without statistics for teams has no button to open them, so the test ends before a
  // match is loaded.
  const auto& statistics = VisualizationsOf(GetParam().sport).TeamVisuTemplates;
  if (statistics.empty()) return;
  Open();
  Turn(false);
  ASSERT_TRUE(Tap("3D statistics", 3));
  for (const auto& statistic : statistics) {
    // Opens the list again for each statistic, since choosing one closes it.
    ASSERT_TRUE(Tap("Statistic", 1));
    LookAround("the list over " + statistic.VisuId);
    ASSERT_TRUE(Tap(statistic.VisuId, 3));
    // Ends with false, so that the phone lies again when the next statistic is chosen.
    for (const bool isUpright : {true, false}) {
      Turn(isUpright);
      Play(0.2);
      LookAround(statistic.VisuId + (isUpright ? " upright" : ""));
    }
    // It has both teams on it already, so there is no other team to change to, and the checks for
    // one end of the pitch wouldn't hold.
    if (statistic.VisuId == "shotmap") continue;  // of both teams
    ASSERT_TRUE(Tap("PlayerB", 3));
    LookAround(statistic.VisuId + " of the away team");
    // The loop is empty for statistics without such pins. Where there are any, the away team's
    // shots all have to lie on the positive side.
    for (const auto& pin : Scenes::Current().FindAll<ShotPinControllerFootball>()) {
      EXPECT_GT(pin->Object().LocalPosition().x, 0) << "a shot at the other end";
    }
    for (const auto& chip : Scenes::Current().FindAll<PlayerChipController>()) {
      // Tells the goalkeeper by the number 1, and leaves out chips that are faded out, since those
      // may stand anywhere.
      const bool isGoalkeeper = chip->Opacity() > 0 && chip->_PlayerNumber->Text() == "1";
      // Reads as: if he is the goalkeeper, he stands on the positive side. Other chips pass
      // wherever they are.
      EXPECT_TRUE(!isGoalkeeper || chip->Place().x > 0) << "in the other goal";
    }
    // Back to the home team, from which the round for the next statistic begins.
    ASSERT_TRUE(Tap("PlayerA"));
  }
  ASSERT_TRUE(Tap("ThreeDStats_BackLive_Button"));
  EXPECT_TRUE(PlayUntil([&] { return ArePlayersBack(); }));
}

// A match, the moment at which it is joined, and the text by which a person knows the break.
// Before the match that text is the score, as there is no other word to look for.
struct BreakCase {
  const char* match;
  Sport sport;
  SampleService::Moment moment;
  const char* words;  // that tell which break it is
};

/// By both services.
class SportBreaksTest : public Application, public testing::WithParamInterface<std::tuple<BreakCase, bool>> {
 public:
  // True if one of the screens below "Breaks" is active, whichever break it belongs to; the words
  // are checked apart from it. Each step may find nothing while the match still loads, and then
  // the answer is false.
  static bool IsBreakShown() {
    const auto shown = Builder<VisualizationsController>::GetInstance("3D");
    const auto overlay = shown ? shown->PersistentController() : Ref<VisualizationControllerPersistent>();
    const SceneObject* breaks = overlay ? overlay->Object().FindChild("Breaks") : nullptr;
    for (int i = 0; breaks && i < breaks->ChildCount(); ++i) {
      if (breaks->Child(i).FindChild("Screen")->IsActive()) return true;
    }
    return false;
  }
};

TEST_P(SportBreaksTest, TheBreakCoversThePitch) {
  const auto& [match, sport, moment, words] = std::get<0>(GetParam());
  // The second part of the parameter chooses the service, so each break is seen once with either.
  isOdd = expectsFaults = std::get<1>(GetParam());
  Serve({.face = SampleService::Face::Live, .moment = moment, .current = match});
  Launch(service->Url(), sport);
  ASSERT_TRUE(PlayUntil(&IsBreakShown, 60));
  Play(14);  // the first one may have been under the loading screen
  EXPECT_TRUE(IsBreakShown());
  EXPECT_TRUE(Eye::IsSeen(words));
  if (isOdd && moment == SampleService::Moment::End) {
    // Once the match is over the other service gives no time, and the words take its place on the
    // scoreboard.
    EXPECT_EQ(Scenes::Current().Find<TwoTeamsScoreboardView>()->_TimerText->Text(), words) << "nobody tells the time";
  }
  EXPECT_FALSE(CanTap("Tactical")) << "there is nothing to see from there";
  for (const bool isUpright : {true, false}) {
    Turn(isUpright);
    Play(0.2);
    LookAround(std::string(NameOf(moment)) + (isUpright ? " upright" : ""));
  }
  // Only the time before the match is followed further, up to its start. The other breaks end
  // here.
  if (moment != SampleService::Moment::BeforeMatch) return;
  // The other service's cameras have yet to see the match, and its start is corrected meanwhile.
  ASSERT_TRUE(PlayUntil([] { return PlayersOnPitch() == 22; }, 120, 0.5));
  // The break's screen may take a moment to leave after the players have come.
  Play(4);
  EXPECT_FALSE(IsBreakShown());
  // A corrected start could put the clock back before the match and bring the break up again. So
  // its absence is checked a second time.
  Play(30);  // it is corrected once more
  EXPECT_FALSE(IsBreakShown());
  EXPECT_EQ(PlayersOnPitch(), 22);
}

using Moment = SampleService::Moment;

/// Upright, the page lies over the break's own score.
TEST_F(PageInBreakTest, LeavesTheScoreInSight) {
  Serve({.face = SampleService::Face::Live, .moment = Moment::HalfTime, .current = "ice-hockey"});
  Launch(service->Url(), Sport::Hockey);
  // Only upright does the page cover the score in the middle, which is why the small one in the
  // corner is needed.
  Turn(true);
  ASSERT_TRUE(PlayUntil([] { return PlayersOnPitch() > 0; }, 60));
  // The page is opened while players are still on the ice, since in the break there is nobody left
  // to tap.
  Builder<TrackingPlayersController>::GetInstance("3D")->PlayersOnPitch[0]->OnClickAction();
  Play(1);
  Hand::Tap(Eye::Words(Scenes::Current().Find<PlayerPreviewView>()->Object()).front().text);
  ASSERT_TRUE(PlayUntil([] { return Eye::IsSeen("INTERMISSION"); }, 60));
  Play(1);
  // Gives the first line of the small scoreboard, or an empty text when it is hidden. The text is
  // returned as a copy, as the lines end with the call.
  const auto inCorner = [] {
    const auto lines = Eye::Lines(Scenes::Current().Find<TwoTeamsScoreboardView>()->Object());
    return lines.empty() ? "" : lines.front().text;
  };
  EXPECT_TRUE(Eye::IsSeen("Minutes played"));
  EXPECT_EQ(inCorner(), "CAL 2 : 1 ELM");
  Hand::Tap(Vector2(0.5f, 0.3f));  // beside the page
  Play(1);
  // With the page closed the break's own score is in sight again, and the same score in the corner
  // would be one too many.
  EXPECT_EQ(inCorner(), "");
}

// Ten breaks with both services make 20 runs of each test.
INSTANTIATE_TEST_SUITE_P(
    All, SportBreaksTest,
    testing::Combine(testing::Values(BreakCase{"football", Sport::Football, Moment::BeforeMatch, "0 : 0"},
                                     BreakCase{"football", Sport::Football, Moment::HalfTime, "HALF-TIME"},
                                     BreakCase{"football", Sport::Football, Moment::ExtraTime, "EXTRA TIME"},
                                     BreakCase{"football", Sport::Football, Moment::Penalties, "PENALTIES"},
                                     BreakCase{"football", Sport::Football, Moment::End, "Full time"},
                                     BreakCase{"ice-hockey", Sport::Hockey, Moment::HalfTime, "INTERMISSION"},
                                     BreakCase{"ice-hockey", Sport::Hockey, Moment::Penalties, "SHOOTOUT"},
                                     BreakCase{"basketball", Sport::Basketball, Moment::HalfTime, "HALF-TIME"},
                                     BreakCase{"basketball", Sport::Basketball, Moment::ExtraTime, "OVERTIME"},
                                     BreakCase{"american-football", Sport::USFootball, Moment::End, "Final"}),
                     testing::Bool()),
    [](const auto& p_info) {
      // Test names have to be unique and may hold only letters, digits and underscores. So the
      // name is put together from service, sport and moment, and not from the match's id, which
      // may have a hyphen.
      const BreakCase& given = std::get<0>(p_info.param);
      return (std::get<1>(p_info.param) ? "Odd" : "") + std::string(NameOf(given.sport)) +
             std::string(NameOf(given.moment));
    });

// The same four matches twice, the second time with isOdd. The prefix "Odd" keeps their names
// apart.
INSTANTIATE_TEST_SUITE_P(
    All, SportsTest,
    testing::Values(SportCase{"football", Sport::Football, 22}, SportCase{"ice-hockey", Sport::Hockey, 12},
                    SportCase{"basketball", Sport::Basketball, 10},
                    SportCase{"american-football", Sport::USFootball, 22},
                    SportCase{"football", Sport::Football, 22, true}, SportCase{"ice-hockey", Sport::Hockey, 12, true},
                    SportCase{"basketball", Sport::Basketball, 10, true},
                    SportCase{"american-football", Sport::USFootball, 22, true}),
    [](const auto& p_info) { return (p_info.param.isOdd ? "Odd" : "") + std::string(NameOf(p_info.param.sport)); });

}  // namespace orlax
