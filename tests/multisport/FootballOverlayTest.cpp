/*
 * Drives a whole football overlay through simulated matches and checks what a viewer would see.
 * The fixture lets tests move players, the ball, speeds and the clock through inherited fields,
 * and Play then runs the frames in which the overlay follows. Many checks go through one string
 * that joins the visible texts with counts of lines, rings and trails. Goal tests store an event's
 * details, list the goal in the timeline, and raise the score where the scorer is to be announced.
 * Selection, score and tips are reached through static calls, because they are shared outside the
 * overlay.
 */
#include "court/angles/MultiAngleView.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Renderer.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamMatchWorld.h"
#include "multisport/TipsController.h"
#include "multisport/breaks/BreakAnimations.h"
#include "multisport/football/GoalPersistentFootball.h"
#include "multisport/football/PlayerPersistentViewFootball.h"
#include "multisport/football/StingerController.h"
#include "multisport/football/TacticalSquare.h"
#include "multisport/football/VisualizationControllerPersistentFootball.h"
#include "multisport/host/TeamSkeletonRenderer.h"
#include "multisport/pitches/FootballPitch.h"
#include "screens/View.h"
#include "screens/sports/FootballOverlay.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"

namespace orlax {
namespace {

/// Two teams of eleven in their formations.
class FootballOverlayTest : public TeamMatchWorld<match::FootballLineup, FootballPitchController> {
 public:
  // The base is built first and supplies the pitch, playback and synchro that the overlay needs
  // below. It is asked for 13 players a side, and the two highest numbers of each side leave the
  // pitch again, so tests start with eleven against eleven and can still bring on H12 or H13.
  FootballOverlayTest() : TeamMatchWorld(Sport::Football, 13, &FootballOverlayTest::SetPosition) {
    for (const char* player : {"H12", "H13", "A12", "A13"}) places.erase(player);  // on the bench
    for (auto& [player, place] : places) {
      // Keys must be a letter followed by a number, or stoi throws. Number 1 stands at x -50, 2 to
      // 5 at -25, 6 to 8 at -8 and 9 to 11 at 12. Across the pitch H2 gets -30 + 12 = -18 and H5
      // gets 18, while each row of three gets -12, 0 and 12.
      const int i = std::stoi(player.substr(1)) - 1;
      const float x = i == 0 ? -50 : i < 5 ? -25 : i < 8 ? -8 : 12;
      const float z = i == 0 ? 0 : i < 5 ? -30 + 12 * i : i < 8 ? -72 + 12 * i : -108 + 12 * i;
      // Away players are mirrored and shifted by 3 and 2, so they don't stand exactly opposite: H9
      // at (12, -12) becomes A9 at (-15, 14).
      place = player[0] == 'H' ? Vector2{x, z} : Vector2{-x - 3, 2 - z};
    }
    Look(*Camera::Main(), {{0, 17, -58}, {0, 0, 0}, 21});
    overlay = static_cast<VisualizationControllerPersistentFootball&>(FootballOverlay(pitch->VisualizationsRoot()));
    VisualizationsController::PersistentInitInfos init;
    // A callback, so it yields the playback's time at the moment of each call. It captures the
    // fixture, which has to outlive those calls.
    init.getSynchroTimestamp = [this] { return playback->CurrentTimestamp(); };
    init.synchroController = synchro;
    // Both offsets are in milliseconds. A goal at 106'000 is thus on show from 101'000 to 116'000,
    // which is why tests seek to 104'000 to be inside its time and to 117'000 to be past it.
    init.offsetBeforeGoal = 5000;
    init.offsetAfterGoal = 10'000;
    init.stingerEnable = true;
    auto& shown = init.visuInfos;
    shown.showPasses = shown.showPlayerOwningBall = shown.showDistanceToGoal = shown.showHighSpeed = true;
    shown.showGoalPersistent = shown.showTacticalSquare = shown.showPlayerLinkage = true;
    // In km/h, while the tests set speeds in metres per second: 25 km/h is about 6.94 m/s.
    shown.maxSpeedThreshold = 25;
    overlay->Init("3D", init);
    overlay->Show();
  }
  // Derives a position group from the shirt number alone: 1 gives 0, 2 to 5 give 1, 6 to 8 give 2
  // and 9 to 11 give 3. H12 and H13 get 4, so the lineup doesn't tell what they play once they
  // have come on.
  static void SetPosition(match::FootballLineup& p_player) {
    const int number = p_player.shirtNumber;
    constexpr int substitute = 4;
    p_player.position.id = number == 1 ? 0 : number <= 5 ? 1 : number <= 8 ? 2 : number <= 11 ? 3 : substitute;
  }
  /// The frames' clock goes on.
  void PlayOn(double p_seconds) {
    // Each step adds 250 ms to the clock but plays only 0.05 s, so PlayOn(1) takes four steps and
    // 0.2 s of play. Long stretches of a match stay cheap this way, with frames at regular match
    // times in between.
    for (double past = 0; past < p_seconds; past += 0.25) {
      time += 250;
      Play(0.05);
    }
  }
  void GiveBallTo(const std::string& p_player) { overlay->ChangePlayerOwningBall(trackingIds[p_player]); }

  /// All texts over the match, and how many lines and rings lie on the pitch.
  std::string Seen() const {
    std::size_t rings = 0, trails = 0;
    // A ring counts when its image is active. A trail must also have somebody to follow, so a line
    // that is left active without a player isn't counted.
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>()) {
      rings += marker->_CircleImage->Object().IsActive() ? 1 : 0;
      trails += marker->_Trail->GetObjToFollow() && marker->_Trail->_MyLine->Object().IsActive() ? 1 : 0;
    }
    // The texts come first, so a test that cares only for a name can compare the first six
    // characters.
    return TextsOver(*overlay) + "; " + std::to_string(overlay->_Lines->Lines().size()) + " lines, " +
           std::to_string(rings) + " rings, " + std::to_string(trails) + " trails";
  }

  Ref<VisualizationControllerPersistentFootball> overlay;
};

// Starts with the separator because no text precedes it.
constexpr const char* nothing = "; 0 lines, 0 rings, 0 trails";

TEST_F(FootballOverlayTest, WhoHasTheBallIsMarkedInEachFrame) {
  Play(0.05);
  EXPECT_EQ(Seen(), nothing);
  // H7 starts at (-8, 0), so H8 comes to (0, 3) and the opponent A8 to (-5, 3), about 4.2 m from
  // H7.
  places["H8"] = places["H7"] + Vector2{8, 3};
  places["A8"] = places["H7"] + Vector2{3, 3};
  GiveBallTo("H7");
  // In 60 frames he runs 3 m, and the picture must be the same in each of them. ASSERT stops at
  // the first frame that differs, and the message holds its number.
  for (int i = 0; i < 60; ++i) {
    places["H7"].x += 0.05f;
    Play(1.0 / 60);
    ASSERT_EQ(Seen(), "NameH7; 2 lines, 1 rings, 0 trails") << i;
  }
  // The opponent is now about 1.8 m away, the root of 1.5² + 1². At the end of the run he was 3 m
  // away and had no ring.
  places["A8"] = places["H7"] + Vector2{1.5f, 1};
  Play(0.05);
  EXPECT_EQ(Seen(), "NameH7; 2 lines, 2 rings, 0 trails") << "an opponent presses him";
  // The goal line lies 52.5 m from the middle of a pitch of 105 m, so 52.5 - 32.5 leaves 20 m.
  ball = {32.5f, 0};
  Play(0.05);
  EXPECT_NE(Seen().find("20, "), std::string::npos) << "metres to the goal that he attacks: " << Seen();
  // Puts H9 at x 45, between the ball at 32.5 and the goal at 52.5, and keeps his old place for
  // later. Followed from close by, he would have the distance text in front of him.
  const Vector2 place = std::exchange(places["H9"], {45, 0});
  Select("H9");
  overlay->UpdateAngleId(AngleId::ThirdPerson);
  Play(0.05);
  EXPECT_EQ(Seen().find("20, "), std::string::npos) << "in front of who is followed";
  // The text goes but the lines remain: two of them still end at the ball, one for each post.
  EXPECT_EQ(std::ranges::count(overlay->_Lines->Lines(), Vector2{32.5f, 0}, &PitchLines::Line::to), 2) << "the posts'";
  // Place, selection, angle and ball are put back, otherwise the lines to the goal and a second
  // marker would count in what follows.
  places["H9"] = place;
  PlayerSelection::UnSelectObject({});
  overlay->UpdateAngleId(AngleId::Broadcast);
  ball = {};
  GiveBallTo("H8");
  Play(0.35);
  EXPECT_EQ(Seen(), "NameH8; 2 lines, 1 rings, 0 trails");
  Select("H8");
  Play(0.05);
  EXPECT_EQ(Seen(), "NameH8; 2 lines, 1 rings, 0 trails") << "one marker for both";
  places.erase("H8");
  Play(1);
  EXPECT_EQ(Seen(), nothing) << "he has left the pitch";
}

TEST_F(FootballOverlayTest, AfterAPassTheMarkerGlidesOver) {
  Play(0.05);
  GiveBallTo("H6");
  Play(0.1);
  const auto marker = overlay->_PlayerViewPoolController->TryGetUsedViewForPlayer(Tracked("H6"));
  // The seek is announced by hand, without moving the clock. Until it has ended the marker must
  // stay with H6, and the change of owner has to be kept, as the ball isn't given to H8 a second
  // time.
  tracked->TrackingSeekedEvent.Raise();
  GiveBallTo("H8");
  Play(0.1);
  EXPECT_EQ(marker->CurrentPlayer(), Tracked("H6")) << "not during a seek";
  tracked->TrackingFinishedSeekingEvent.Raise();
  Play(0.1);
  EXPECT_EQ(marker->CurrentPlayer(), Tracked("H8"));
  const auto place = [&] { return marker->_targetTransform->Position().z; };
  // The y of a place is z in the scene, and the marker goes from -12 to 12. It must be under way
  // here, at least 0.1 m from either end, and exactly at H8 after another 0.3 s.
  EXPECT_GT(place(), places["H6"].y + 0.1f);
  EXPECT_LT(place(), places["H8"].y - 0.1f);
  Play(0.3);
  EXPECT_FLOAT_EQ(place(), places["H8"].y);
}

TEST_F(FootballOverlayTest, WhomNobodyKnowsYetHasNoEmptyPlateOverHim) {
  // He has a tracking id and a place but no entry in the lineups, so there is no name for a plate.
  // The ring must still show that he has the ball.
  trackingIds["somebody"] = "track-105";
  places["somebody"] = {0, 5};
  Play(0.05);
  GiveBallTo("somebody");
  Play(0.05);
  EXPECT_NE(Seen().find("1 rings"), std::string::npos) << "he has the ball: " << Seen();
  for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>()) {
    EXPECT_FALSE(marker->_PlayerInfosRoot->IsActive());
  }
  // The next owner is known, and his name must appear although plates were hidden before.
  GiveBallTo("H7");
  Play(0.35);
  EXPECT_EQ(Seen().substr(0, 6), "NameH7");
}

TEST_F(FootballOverlayTest, ANameIsCorrectedOverItsPlayer) {
  Play(0.05);
  GiveBallTo("H7");
  match::FootballLineup corrected;
  corrected.id = "H7";
  corrected.lastName = "Okafor";
  // The new collection holds H7 alone. The ball isn't given again afterwards, so the marker has to
  // take the new name while it is in use.
  DataCollection lineups;
  lineups.Documents.emplace_back(corrected.id, WriteValue(corrected));
  database->SetCollection(At("/players"), lineups);
  Play(0.35);
  EXPECT_EQ(Seen().substr(0, 6), "Okafor");
}

TEST_F(FootballOverlayTest, CloseToAPlayerOnlyHisOwnNameLeaves) {
  // H7 has the ball and H9 is followed. Both names are there after 2.5 s, and after 3.5 s H9's has
  // gone. When H9 gets the ball as well, his name stays away and H7 loses his, so no text is left.
  Play(0.05);
  GiveBallTo("H7");
  Select("H9");
  overlay->UpdateAngleId(AngleId::ThirdPerson);
  Play(2.5);
  EXPECT_EQ(TextsOver(*overlay), "NameH7, NameH9");
  Play(1);
  EXPECT_EQ(TextsOver(*overlay), "NameH7") << "he has the ball";
  GiveBallTo("H9");
  Play(1);
  EXPECT_EQ(TextsOver(*overlay), "");
}

TEST_F(FootballOverlayTest, WhoIsFollowedHasTheLargestName) {
  Play(0.05);
  GiveBallTo("H7");
  Select("H9");
  // Raises the event with the angle's title, gives the labels half a second to change their size
  // and reads the scale of each marker. A name without a marker gets 0 from the map, which fails
  // the comparisons.
  const auto sizes = [&](const char* p_angle) {
    MultiAnglesController::CameraAngleChangedEvent().Raise({p_angle, {}, ""});
    Play(0.5);
    std::map<std::string, float> scales;
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>()) {
      scales[marker->_PlayerNameText->Text()] = marker->_label->LocalScale().x;
    }
    return std::pair(scales["NameH9"], scales["NameH7"]);
  };
  EXPECT_EQ(sizes("Broadcast"), std::pair(1.0f, 1.0f));
  EXPECT_EQ(sizes("3rd Person"), std::pair(2.0f, 1.0f));
  EXPECT_EQ(sizes("Tactical"), std::pair(0.8f, 0.8f));
}

TEST_F(FootballOverlayTest, ATipIsWholeThoughItsPlayerWasOutOfThePicture) {
  // Out of the picture, so the tip is first laid out where it can't be seen. Once he is in the
  // middle, its box must be at least as wide as its text wants to be, or the text wouldn't fit on
  // its line.
  places["H9"] = {-50, -30};
  Play(0.5);
  GiveBallTo("H9");
  Play(0.5);
  overlay->ShowTip(0);
  TipsController::PlayerSelectedTipEvent().Raise(Tracked("H9"));
  Play(0.5);
  places["H9"] = {};
  Play(0.5);
  for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>()) {
    if (!marker->_PlayerTip->IsActive()) continue;
    const auto text = marker->_PlayerTip->GetComponentInTree<Label>();
    EXPECT_GE(text->GetRectangle().Width(), text->PreferredWidth());
  }
}

TEST_F(FootballOverlayTest, ANameLeavesThePictureWithItsPlayer) {
  Play(0.05);
  GiveBallTo("H7");
  const auto isNamed = [&](float p_metresBelowMiddle) {
    // The camera looks along +z, so aiming beyond him moves him down the picture. With 0 he is 58
    // m ahead of the camera, with 22 only 36 m and with 28 only 30 m.
    const Vector3 at{places["H7"].x, 0, places["H7"].y + p_metresBelowMiddle};
    Look(*Camera::Main(), {at + Vector3{0, 17, -58}, at, 21});
    Play(0.5);
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>()) {
      const Vector3 label = marker->_label->Position();
      // The picture is 812 by 375, and only the label's position is tested, not how much of its
      // text fits.
      if (label.x > 0 && label.x < 812 && label.y > 0 && label.y < 375) return true;
    }
    return false;
  };
  EXPECT_TRUE(isNamed(0));
  EXPECT_TRUE(isNamed(22)) << "his feet are close to the lower edge";
  EXPECT_FALSE(isNamed(28)) << "only his hair is there";
  EXPECT_TRUE(isNamed(0));
}

TEST_F(FootballOverlayTest, GoalsLeaveNothingBehind) {
  const auto goal = [](const char* p_id, int p_second) {
    return "{'id': '" + std::string(p_id) + "', 'type': {'id': 5}, 'start': " + std::to_string(p_second) + "000}";
  };
  const auto writeIndex = [&](const std::string& p_entries) {
    // An empty argument leaves an empty list under '90000', which withdraws the goals told before.
    database->Set(At("/timeline/events"), Json("{'90000': [" + p_entries + "]}"));
  };
  const auto writeEvent = [&](const std::string& p_id, int p_second, const std::string& p_rest) {
    Value event = Json("{'type': {'id': 5}, 'minute': 62, " + p_rest + "}");
    event.Set("timestamp", Timestamp(p_second, 0));
    // The details go straight into the documents, while the index goes through Set. Details are
    // stored before the index names the goal, so they can be found as soon as it is known.
    database->documents[At("/events/" + p_id)] = event;
  };
  writeEvent("first", 106, "'playerId': 'H10', 'playerIdAssist': 'H8'");
  writeEvent("second", 114, "'playerId': 'A10'");
  database->documents[At("/playerStats/live/items/H10")] = Json("{'global': {'expectedGoal': '0.62'}}");
  Play(0.05);
  // The goals are 8 s apart and each lasts from 5 s before to 10 s after, so both are on show from
  // 109 to 116 s. The nearer one wins, and after 110 s that is the second.
  writeIndex(goal("first", 106) + ", " + goal("second", 114));
  Play(2);
  EXPECT_EQ(Seen(), "NameH10; 3 lines, 5 rings, 0 trails") << "the beaten defenders are joined";

  Play(4.5);
  auto& score = TwoTeamsMatchInfosController::Current();
  // Until the score rises, only H10's name is up. Then the scorer, the assist and the 0.62 from
  // his statistics join it.
  score.ScoreHome.SetValue(1);
  Play(2);
  EXPECT_EQ(Seen(), "0.62, NameH10, NameH8, PersistentAssist, PersistentScorer, xG; 3 lines, 5 rings, 0 trails");
  Play(2);  // the second goal is nearer now
  EXPECT_EQ(Seen(), "NameA10; 3 lines, 5 rings, 0 trails");
  writeIndex("");
  Play(1);
  EXPECT_EQ(Seen(), nothing) << "both were withdrawn";

  // This time the score is there before the index, and the scorer must still be announced.
  score.ScoreHome.SetValue(2);
  writeIndex(goal("first", 106));
  Play(2);
  EXPECT_NE(Seen().find("PersistentScorer"), std::string::npos) << "the event came later than the score";
  // Hiding lets go of the selected scorer. Shown again within the goal's time, the overlay brings
  // the goal back, but without announcing scorer and assist once more.
  overlay->Hide();
  Play(0.1);
  EXPECT_FALSE(PlayerSelection::SelectedObject());
  overlay->Show();
  Play(0.1);
  EXPECT_EQ(Seen(), "0.62, NameH10, xG; 3 lines, 5 rings, 0 trails") << "it still lasts";
  Seek(92'000);
  Play(0.5);
  EXPECT_EQ(Seen(), nothing) << "before the goal";
}

TEST_F(FootballOverlayTest, AGoalThatBeganInAnotherAngleIsNotAnnounced) {
  Value event = Json("{'type': {'id': 5}, 'minute': 62, 'playerId': 'H10'}");
  event.Set("timestamp", Timestamp(106, 0));
  database->documents[At("/events/goal")] = event;
  database->Set(At("/timeline/events"), Json("{'90000': [{'id': 'goal', 'type': {'id': 5}, 'start': 106000}]}"));
  // Each round leaves the goal's time at 90'000 and enters it at 103'000 in the angle under test.
  // Both then play past 106'000 in Broadcast, so they differ only in the angle in which the goal
  // began.
  for (const AngleId begins : {AngleId::Tactical, AngleId::Broadcast}) {
    overlay->UpdateAngleId(begins);
    Seek(90'000);
    Play(0.5);
    Seek(103'000);
    Play(0.5);
    overlay->UpdateAngleId(AngleId::Broadcast);
    Play(6.5);
    EXPECT_EQ(overlay->_GoalPersistentFootball->_StingerController->IsShown.Value(), begins == AngleId::Broadcast);
  }
}

TEST_F(FootballOverlayTest, TheCardOfABreakCoversTheGoalBeforeIt) {
  const auto infos = std::make_shared<BreakAnimationsInitInfos>();
  // The id is the one that the overlay was initialised with, and the period before overtime is the
  // only one listed. The scorer is raised first, so the card has to come although a goal is under
  // way.
  infos->instanceId = "3D";
  infos->animatedPeriodId = {match::MatchInfosModel::PERIOD_ID_BEFORE_OVERTIME};
  overlay->_BreakAnimations->Init(infos);
  overlay->ScorerChangedEvent.Raise(Tracked("H10"));
  TwoTeamsMatchInfosController::Current().PeriodId.SetValue(match::MatchInfosModel::PERIOD_ID_BEFORE_OVERTIME);
  Play(0.1);
  EXPECT_TRUE(overlay->_BreakAnimations->IsShown.Value());
}

TEST_F(FootballOverlayTest, AScorerLeavesATrailForAMoment) {
  Value event = Json("{'type': {'id': 5}, 'minute': 62, 'playerId': 'H10'}");
  event.Set("timestamp", Timestamp(106, 0));
  database->documents[At("/events/goal")] = event;
  database->Set(At("/timeline/events"), Json("{'90000': [{'id': 'goal', 'type': {'id': 5}, 'start': 106000}]}"));
  Play(6.2);
  // Plays 18 frames, 0.3 s, in which H10 runs 1.8 m, because a trail gets its points from
  // movement. One point alone draws no line, hence the check for more than one.
  const auto hasTrail = [&] {
    for (int i = 0; i < 18; ++i) {
      places["H10"].x += 0.1f;
      Play(1.0 / 60);
    }
    return std::ranges::any_of(overlay->Object().GetComponentsInTree<PlayerPersistentViewFootball>(), [](auto& p_view) {
      const LineRenderer& line = *p_view->_GoalerTrail->_MyLine;
      return line.Object().IsActive() && line.PointCount() > 1;
    });
  };
  EXPECT_FALSE(hasTrail());
  TwoTeamsMatchInfosController::Current().ScoreHome.SetValue(1);
  EXPECT_TRUE(hasTrail());
  // Together with the 0.3 s that each check takes, the trail must have ended by 1.6 s after the
  // score.
  Play(1);
  EXPECT_FALSE(hasTrail());
}

TEST_F(FootballOverlayTest, AnOwnGoalHasItsScorerAndThenTheTipComesBack) {
  Value event = Json("{'type': {'id': 13}, 'minute': 62, 'playerId': 'H4'}");
  event.Set("timestamp", Timestamp(106, 0));
  database->documents[At("/events/goal")] = event;
  Play(0.05);
  overlay->ShowTip(0);
  TipsController::PlayerSelectedTipEvent().Raise(Tracked("H9"));
  Play(0.05);
  const std::string tip = "Tip_Follow_Player";
  EXPECT_EQ(TextsOver(*overlay), tip);
  database->Set(At("/timeline/events"), Json("{'90000': [{'id': 'goal', 'type': {'id': 13}, 'start': 106000}]}"));
  Play(6.5);
  // H4 plays for the home team, so his own goal raises the away score. The tip gives way to him
  // until the goal's time is over.
  TwoTeamsMatchInfosController::Current().ScoreAway.SetValue(1);
  Play(2);
  EXPECT_EQ(TextsOver(*overlay), "NameH4, PersistentScorer");
  Seek(117'000);
  Play(0.5);
  EXPECT_EQ(TextsOver(*overlay), tip);
}

TEST_F(FootballOverlayTest, AGoalGivesTheSelectionBack) {
  Value event = Json("{'type': {'id': 5}, 'minute': 62, 'playerId': 'H10'}");
  event.Set("timestamp", Timestamp(106, 0));
  database->documents[At("/events/goal")] = event;
  database->Set(At("/timeline/events"), Json("{'90000': [{'id': 'goal', 'type': {'id': 5}, 'start': 106000}]}"));
  Play(0.1);
  const auto selectedAfterwards = [&](const std::function<void()>& p_meanwhile) {
    // Starts before the goal with H7 selected, enters its time, where the overlay selects the
    // scorer itself, and leaves it again. What the user does in between is passed in as
    // p_meanwhile.
    Seek(90'000);
    Play(0.5);
    Select("H7");
    Seek(104'000);
    Play(0.5);
    EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("H10"));
    p_meanwhile();
    Seek(117'000);
    Play(0.5);
    return PlayerSelection::SelectedObject();
  };
  // Untouched, the earlier selection returns. A player chosen meanwhile stays, and after the
  // preview was closed nobody is selected, not even H7.
  EXPECT_EQ(selectedAfterwards([] {}), Tracked("H7"));
  EXPECT_EQ(selectedAfterwards([&] { Select("A5"); }), Tracked("A5")) << "who was chosen meanwhile";
  const auto close = [] { PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::ClosePreview)); };
  EXPECT_EQ(selectedAfterwards(close), Ref<TrackingPlayer>());
}

TEST_F(FootballOverlayTest, FastPlayersAreMarkedEachForHimself) {
  Play(0.05);
  // 8 m/s is 28.8 km/h, shown as 29. The 1.1 s let the number finish counting up, and the text is
  // expected once although there are two trails.
  speeds["H9"] = speeds["H10"] = 8;
  Play(1.1);
  EXPECT_EQ(Seen(), "29, km/h; 0 lines, 0 rings, 2 trails");
  speeds["H9"] = 3;
  // 7.1 m/s is 25.56 km/h, just over the limit and shown as 26. The 6.9 m/s further down are 24.84
  // km/h and end the marking.
  speeds["H10"] = 7.1f;
  Play(0.4);
  EXPECT_EQ(Seen(), "26, km/h; 0 lines, 0 rings, 1 trails") << "he isn't counted up again";
  speeds["H10"] = 6.9f;  // below the limit
  Play(0.4);
  EXPECT_EQ(Seen(), nothing);
  trackingIds["somebody"] = "track-105";
  places["somebody"] = {0, 5};
  speeds["somebody"] = 8;
  Play(1.1);
  EXPECT_EQ(Seen(), "29, km/h; 0 lines, 0 rings, 1 trails") << "the lineups don't know him";
}

TEST_F(FootballOverlayTest, ASeekDrawsNoTrailAcrossThePitch) {
  const auto length = [&] {
    const auto& points = overlay->_BallPersistent->_TrailRendererLocal->_MyLine->Points();
    // Measured straight from the first point to the last. Both need at least one point, so an
    // empty trail counts as 0.
    return points.empty() ? 0 : Distance(points.front(), points.back());
  };
  // 12 frames of 0.2 m make 2.4 m, which lies between the bounds of 1 and 3 below.
  const auto roll = [&] {
    for (int i = 0; i < 12; ++i) {
      ball.x += 0.2f;
      Play(1.0 / 60);
    }
  };
  roll();
  EXPECT_GT(length(), 1);
  for (const int seconds : {20, -40}) {
    // The clock jumps ahead and then back, and the ball jumps with it, from x 2.4 to -32.4 for
    // example. A trail that kept its old points would be over 30 m long.
    time += seconds * 1000;
    ball = {-ball.x - 30, 12};
    roll();
    EXPECT_GT(length(), 1);
    EXPECT_LT(length(), 3) << seconds;
  }
}

TEST_F(FootballOverlayTest, FromAboveOneTeamsOrderIsShown) {
  Play(0.05);
  overlay->UpdateAngleId(AngleId::Tactical);
  GiveBallTo("H7");
  Play(2);
  // The 37 m reach from the defenders at x -25 to the forwards at 12. The goalkeeper at -50 isn't
  // part of it, and the ten rings belong to the others.
  EXPECT_EQ(Seen(), "37 m, NameH7; 7 lines, 10 rings, 0 trails");
  // A8 has the ball for 0.8 s at a time, too short for the picture to change sides. The five
  // spells make 4 s, more than the 3 s that suffice below, so they mustn't be added up.
  for (int i = 0; i < 5; ++i) {  // they fight for the ball
    GiveBallTo("A8");
    Play(0.8);
    GiveBallTo("H7");
    Play(0.2);
  }
  EXPECT_EQ(Seen(), "37 m, NameH7; 7 lines, 10 rings, 0 trails");
  // The away defenders stand at x 22, so with A11 at -30 his team is 52 m long.
  places["A11"].x = -30;
  GiveBallTo("A8");
  Play(3);
  EXPECT_EQ(Seen(), "52 m, NameA8; 7 lines, 10 rings, 0 trails");
  overlay->UpdateAngleId(AngleId::Broadcast);
  Play(0.05);
  EXPECT_EQ(Seen(), "NameA8; 0 lines, 1 rings, 0 trails");

  overlay->UpdateAngleId(AngleId::Tactical);
  Play(1.5);
  EXPECT_EQ(Seen(), "52 m, NameA8; 0 lines, 1 rings, 0 trails") << "while nobody passes, the lines take their time";
  Play(0.2);
  EXPECT_EQ(Seen(), "52 m, NameA8; 7 lines, 10 rings, 0 trails");
  overlay->UpdateAngleId(AngleId::None);
  Play(0.05);
  EXPECT_EQ(Seen(), "NameA8; 0 lines, 1 rings, 0 trails");
}

TEST_F(FootballOverlayTest, PassesBeginInTelevisionsAngle) {
  Play(0.05);
  // The angle changes before the ball does, so a pass is already made in the new angle. Without a
  // holder the ball stays where it is.
  const auto linesOf = [&](AngleId p_angle, const char* p_holder) {
    overlay->UpdateAngleId(p_angle);
    if (p_holder) GiveBallTo(p_holder);
    Play(0.05);
    return overlay->_Lines->Lines().size();
  };
  // Passes made before Broadcast aren't collected, nor added when the angle changes to it. Once
  // begun they go on in other angles, until the ball goes to nobody and the count falls back to 0.
  EXPECT_EQ(linesOf(AngleId::ThirdPerson, "H7"), 0u);
  EXPECT_EQ(linesOf(AngleId::Broadcast, nullptr), 0u) << "until the ball goes on";
  EXPECT_EQ(linesOf(AngleId::Broadcast, "H8"), 1u);
  EXPECT_EQ(linesOf(AngleId::ThirdPerson, "H7"), 2u) << "they go on";
  EXPECT_EQ(linesOf(AngleId::ThirdPerson, "nobody"), 0u);
  EXPECT_EQ(linesOf(AngleId::ThirdPerson, "H7"), 0u);
}

TEST_F(FootballOverlayTest, WhoComesOnTakesTheOthersPlace) {
  PlayOn(1);
  overlay->UpdateAngleId(AngleId::Tactical);
  GiveBallTo("H8");
  Play(2);
  const std::string before = Seen();
  for (const auto& [off, on] : {std::pair("H1", "H12"), std::pair("H7", "H13")}) {
    // The place is copied before its entry is erased. H12 isn't listed as a goalkeeper, yet he
    // must be taken for one: counted with the others at x -50, he would stretch the 37 m to 62.
    places[on] = places[off];
    places.erase(off);
  }
  PlayOn(6);
  EXPECT_EQ(Seen(), before) << "the same lines, and no area that reaches to the goal";

  // A defender goes in goal when nobody may come on any more.
  places["H2"] = places["H12"];
  places.erase("H12");
  PlayOn(60);
  // Nine are left outside the goal, hence nine rings and one line fewer. The other defenders still
  // stand at x -25, so the length is the same.
  EXPECT_EQ(Seen(), "37 m, NameH8; 6 lines, 9 rings, 0 trails");
}

TEST_F(FootballOverlayTest, WhoeverIsInGoalWearsAGoalkeepersShirt) {
  SkeletonRendererInitInfos init;
  const auto options = std::make_shared<TrackingPlayersOptions>();
  options->TrackingInstanceId = tracked->TrackingInstanceId();
  init.BuildOptions = options;
  // Number n of the home team is at index n - 1, here and in avatars.
  TeamSkeletonRenderer renderers[13];
  std::vector<Ref<SceneObject>> avatars;
  for (int i = 0; i < 13; ++i) {
    renderers[i].Init(init);
    avatars.emplace_back(AthleteTemplate({.outfit = AthleteOutfit::Football}).Make().Object());
    renderers[i].SetLineupPlayer(TwoTeamsLineupsCoreController::TryGetLineupPlayer("H" + std::to_string(i + 1)));
    renderers[i].SetModel(avatars.back(), ModelType::Placeholder);
  }
  const auto shirtOf = [&](int p_number) {
    // Numbers count from 1, so 0 would read before the arrays. The renderer is updated first, so
    // that the texture fits the current state of the match.
    renderers[p_number - 1].Update();
    const SceneObject& avatar = *avatars[static_cast<std::size_t>(p_number - 1)];
    return avatar.FindChild("outfit_top")
        ->GetComponent<SkinnedMeshRenderer>()
        ->SharedMaterial()
        ->GetTexture("_MainTex");
  };
  PlayOn(1);
  const auto goalkeepers = shirtOf(1), others = shirtOf(2);
  // With equal textures the comparisons below would prove nothing, so the test stops here.
  ASSERT_NE(goalkeepers, others);
  places["H12"] = places["H1"];
  places.erase("H1");
  // Looks every half second over 6 s, since a wrong shirt might be worn only for a moment while
  // the goalkeepers change.
  for (int i = 0; i < 12; ++i) {
    PlayOn(0.5);
    for (int number = 2; number <= 11; ++number) ASSERT_EQ(shirtOf(number), others) << number << " is no goalkeeper";
  }
  EXPECT_EQ(shirtOf(12), goalkeepers);
  places.erase("H12");
  PlayOn(10);
  for (int number = 2; number <= 11; ++number) {
    EXPECT_EQ(shirtOf(number), others) << number << " plays on while the camera has lost the goalkeeper";
  }
}

}  // namespace
}  // namespace orlax
