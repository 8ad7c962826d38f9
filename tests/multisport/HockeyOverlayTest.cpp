/*
 * Drives a hockey overlay through a played match and compares what stands over the players and
 * lies on the ice with short strings. A test puts events into the test database, lets the playback
 * run with Play or jumps with Seek, and reads the result through Seen, TextsOver or the scorer
 * that the overlay last announced. Events and playback share one clock; the expectations fit a
 * start at 100 s, so an event at 106 comes about six played seconds into a test.
 */
#include "court/angles/MultiAngleView.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/interface/Picture.h"
#include "engine/render/LineRenderer.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/SoftPart.h"
#include "multisport/TeamMatchWorld.h"
#include "multisport/breaks/BreakAnimations.h"
#include "multisport/hockey/FaceOffPersistentHockey.h"
#include "multisport/hockey/IceTiltPersistentHockey.h"
#include "multisport/hockey/PlayerPersistentHockey.h"
#include "multisport/hockey/PlayerPersistentViewHockey.h"
#include "multisport/hockey/VisualizationControllerPersistentHockey.h"
#include "multisport/pitches/HockeyPitch.h"
#include "screens/sports/HockeyOverlay.h"

namespace orlax {
namespace {

class HockeyOverlayTest : public TeamMatchWorld<match::HockeyLineup, HockeyPitchController> {
 public:
  HockeyOverlayTest() : TeamMatchWorld(Sport::Hockey) {
    // The template hands back a general reference and this cast isn't checked, so it holds as long
    // as HockeyOverlay builds the hockey controller.
    overlay = static_cast<VisualizationControllerPersistentHockey&>(HockeyOverlay(pitch->VisualizationsRoot()));
    HockeyPersistentInitInfos infos;
    infos.getSynchroTimestamp = [this] { return playback->CurrentTimestamp(); };
    infos.synchroController = synchro;
    // The scorer is announced ahead of the goal by this much: for a goal at 106, from 106 - 5 =
    // 101 on.
    infos.offsetShowEventInMilliseconds = 5000;
    infos.offsetHideEventInMilliseconds = 10'000;
    infos.visuInfos.showPlayerOwningBall = true;
    overlay->Init("3D", infos);
    overlay->ScorerChangedEvent.Add(
        *overlay, [this](const Ref<TrackingPlayer>& p_scorer) { scorer = p_scorer ? p_scorer->PlayerId() : ""; });
    overlay->Show();
    Play(0.1);
  }

  /// An event of the match, also in its index. Without a player it is withdrawn.
  void Write(const std::string& p_id, int p_type, int p_second, const std::string& p_player,
             const std::string& p_rest = "") {
    // The team is the first letter of the player's id, so "H1" plays for "H". p_rest is pasted in
    // before the closing brace and has to begin with a comma.
    Value event = Json("{'type': {'id': " + std::to_string(p_type) + "}, 'playerId': '" + p_player + "', 'teamId': '" +
                       p_player.substr(0, 1) + "'" + p_rest + "}");
    event.Set("timestamp", Timestamp(p_second, 0));
    // The document is in place before the index names it, so whoever follows a new entry finds its
    // event.
    database->documents[At("/events/" + p_id)] = event;
    // The index counts in milliseconds: 106 with three zeros behind it becomes 106000. Writing an
    // id again replaces its entry.
    index[p_id] = "{'id': '" + p_id + "', 'type': {'id': " + std::to_string(p_type) +
                  "}, 'start': " + std::to_string(p_second) + "000}";
    WriteIndex();
  }
  // The document stays where it is; what makes an event withdrawn is its absence from the index.
  void Withdraw(const std::string& p_id) {
    index.erase(p_id);
    WriteIndex();
  }

  /// All texts over the players, and what lies on the ice.
  std::string Seen() const {
    int rings = 0, trails = 0;
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewHockey>()) {
      rings += marker->_CircleRoot->Object().IsActive() ? 1 : 0;
    }
    // A line needs two points to be drawn, so shorter ones aren't counted. The shot's trail is
    // told by its active object instead.
    for (const auto& line : overlay->Object().GetComponentsInTree<LineRenderer>()) trails += line->PointCount() > 1;
    trails += overlay->_BallPersistent->_TrailShotRoot->Object().IsActive() ? 1 : 0;
    return TextsOver(*overlay) + "; " + std::to_string(rings) + " rings, " + std::to_string(trails) + " trails";
  }

  Ref<VisualizationControllerPersistentHockey> overlay;
  std::map<std::string, std::string> index;
  std::string scorer;

 private:
  void WriteIndex() {
    std::string entries;
    // The map sorts by id and not by time: "drop" is listed before "face-off", though it comes
    // three seconds later.
    for (const auto& [id, entry] : index) entries += (entries.empty() ? "" : ", ") + entry;
    database->Set(At("/timeline/events"), Json("{'90000': [" + entries + "]}"));
  }
};

constexpr const char* nothing = "; 0 rings, 0 trails";

TEST_F(HockeyOverlayTest, TheTrackingTellsWhoHasThePuck) {
  metadata.Set("playerHasPuck", std::string("H2"));
  Play(0.1);
  EXPECT_EQ(Seen(), "#2, NAMEH2; 0 rings, 0 trails");
  // An id that matches no player doesn't clear the label; the last known holder keeps it.
  metadata.Set("playerHasPuck", std::string("nobody knows him"));
  Play(0.1);
  EXPECT_EQ(Seen(), "#2, NAMEH2; 0 rings, 0 trails");
  Select("H2");
  Play(0.1);
  EXPECT_EQ(Seen(), "#2, NAMEH2; 1 rings, 0 trails");
  // Seen from a player's eyes, label and ring both go, though H2 is still selected and still has
  // the puck.
  MultiAnglesController::CameraAngleChangedEvent().Raise({"1st Person", {}, ""});
  Play(0.6);
  EXPECT_EQ(Seen(), nothing);
  MultiAnglesController::CameraAngleChangedEvent().Raise({"Broadcast", {}, ""});
  // Without tracking data the label goes, but the ring comes back, since it belongs to the
  // selection.
  metadata = {};
  Play(0.6);
  EXPECT_EQ(Seen(), "; 1 rings, 0 trails");
}

TEST_F(HockeyOverlayTest, AGoalTellsWhoHasHelped) {
  Write("goal", 5, 106, "H1", ", 'playerIdAssist': 'H2', 'playerAssistAssist': 'H3', 'shot': {'speed': 92.4}");
  Play(3);
  EXPECT_EQ(Seen(), "; 1 rings, 0 trails");
  EXPECT_EQ(scorer, trackingIds["H1"]);
  Play(2.5);
  EXPECT_EQ(Seen(), "; 1 rings, 1 trails") << "the shot";
  // The expected texts are in alphabetical order, which puts "Scorer" between "First_Assist" and
  // "Second_Assist".
  const std::string first = "Player_Persistent_Hockey_First_Assist", second = "Player_Persistent_Hockey_Second_Assist",
                    scored = "Player_Persistent_Hockey_Scorer";
  // The seconds add up from about 105.6, so the steps end near 107.1, 108.3, 108.9, 112.7 and
  // 114.7. The helpers join one by one and are gone before the scorer is.
  const struct {
    float seconds;
    std::string texts;
  } steps[] = {{1.5f, "#1, NAMEH1, " + scored},
               {1.2f, "#1, #2, NAMEH1, NAMEH2, " + first + ", " + scored},
               {0.6f, "#1, #2, #3, NAMEH1, NAMEH2, NAMEH3, " + first + ", " + scored + ", " + second},
               {3.8f, "#1, NAMEH1, " + scored},
               {2.0f, ""}};
  for (const auto& step : steps) {
    Play(step.seconds);
    EXPECT_EQ(TextsOver(*overlay), step.texts) << step.seconds;
  }
  EXPECT_EQ(scorer, "");
  const auto& speeds = pitch->GetPitchData().As<HockeyPitchData>()->_ShotSpeedAnimShotSpeedValueText;
  EXPECT_EQ(speeds.front()->Text(), "92.4 <size=16>MPH</size>") << "on the boards";
}

TEST_F(HockeyOverlayTest, NoLabelCoversTheHeadOfWhoCelebrates) {
  Write("goal", 5, 102, "H1", ", 'playerIdAssist': 'H2', 'playerAssistAssist': 'H3'");
  Look(*Camera::Main(), {{0, 11, -27}, {0, 0, 0}, 26});
  for (const Vector2 apart : {Vector2{0.9f, 0}, {0.1f, 1.2f}}) {  // side by side, one behind the other
    // With 0.9 between them the four stand at x = 0.9, 1.8, 2.7 and 3.6. H4 gets no label, but his
    // head has to stay free as well.
    for (const float number : {1.0f, 2.0f, 3.0f, 4.0f}) {
      places["H" + std::to_string(static_cast<int>(number))] = {apart.x * number, apart.y * number};
    }
    // The second arrangement replays the same goal from 100 s, so it has to start over.
    tracked->TrackingSeekedEvent.Raise();
    Seek(100'000);
    // This ends 4.5 seconds after the goal, while the scorer and both helpers have their labels.
    Play(6.5);
    int labels = 0;
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewHockey>()) {
      const auto corners = marker->_label->GetComponent<Rectangle>()->WorldCorners();
      ++labels;
      for (const auto& [id, place] : places) {
        const Vector3 head = Camera::Main()->WorldToScreen({place.x, 1.75f, place.y});
        const bool isCovered =
            head.x > corners[0].x && head.x < corners[2].x && head.y > corners[0].y && head.y < corners[2].y;
        EXPECT_FALSE(isCovered) << id << " by the label of " << marker->_PlayerNameText->Text();
      }
    }
    // Without this count the loop above would also pass if no label were there at all.
    EXPECT_EQ(labels, 3);
  }
}

TEST_F(HockeyOverlayTest, NothingIsLeftOfGoals) {
  const std::string shot = ", 'playerIdAssist': 'H2', 'shot': {'speed': 90}";
  Write("first", 5, 106, "H1", shot);
  Write("second", 5, 110, "A1", shot);
  Play(11.5);
  EXPECT_EQ(TextsOver(*overlay), "#1, NAMEA1, Player_Persistent_Hockey_Scorer") << "the second one took its place";
  Play(12);
  EXPECT_EQ(Seen(), nothing);
  EXPECT_EQ(scorer, "");

  Write("third", 5, 130, "H4", shot);
  // Now it is about 129.1: the scorer is announced, but the goal at 130 is still to come, so
  // withdrawing it ends everything.
  Play(5.5);
  EXPECT_EQ(scorer, trackingIds["H4"]);
  Withdraw("third");
  Play(1);
  EXPECT_EQ(Seen(), nothing) << "it was withdrawn";
  EXPECT_EQ(scorer, "");

  Write("celebrated", 5, 133, "H4", shot);
  // This time the clock is near 134.1 and the goal at 133 has passed, so the withdrawal comes too
  // late to stop it.
  Play(4);
  Withdraw("celebrated");
  Play(1);
  EXPECT_EQ(scorer, trackingIds["H4"]) << "what has begun is told to its end";
  Play(8);
  EXPECT_EQ(Seen(), nothing);

  Write("last", 5, 147, "H4", shot);
  Play(4.5);
  EXPECT_NE(Seen(), nothing);
  tracked->TrackingSeekedEvent.Raise();
  Seek(101'000);
  Play(0.6);
  EXPECT_EQ(Seen(), nothing) << "before all of them";
}

TEST_F(HockeyOverlayTest, AShotHasItsTrailThoughTheBoardsStillTellOfTheLastOne) {
  const std::string shot = ", 'shot': {'speed': 90}";
  Write("first", 5, 106, "H1", shot);
  Write("second", 5, 114, "A1", shot);
  const SceneObject& trail = overlay->_BallPersistent->_TrailShotRoot->Object();
  // The checks fall near 104.6, 105.6, 111.6, 113.6 and 119.6. The trail is thus seen just before
  // each shot, at 106 and 114, and is gone in between.
  const std::pair<float, bool> steps[] = {{4.5f, false}, {1, true}, {6, false}, {2, true}, {6, false}};
  for (const auto& [seconds, isShown] : steps) {
    Play(seconds);
    EXPECT_EQ(trail.IsActive(), isShown) << playback->CurrentTimestamp();
  }
}

TEST_F(HockeyOverlayTest, TheFaceOffIsMarkedUntilThePuckDrops) {
  Write("face-off", 11, 102, "", ", 'coordinates': {'x': 0.25, 'y': -0.1}");
  Write("drop", 10, 105, "");
  Play(2.5);
  const auto& mark = *overlay->_FaceOffPersistentHockey->_FaceOffMovingRoot;
  EXPECT_TRUE(mark.IsShown());
  // The coordinates are fractions of the rink: 0.25 * 60 = 15 along it and -0.1 * 30 = -3 across
  // it.
  EXPECT_LT(Distance(mark.Object().Position(), {15, 0.02f, -3}), 0.01f);
  Play(2);
  EXPECT_TRUE(mark.IsShown());
  Play(1);
  EXPECT_FALSE(mark.Object().IsActive());
  Seek(103'000);
  Play(0.1);
  EXPECT_TRUE(mark.IsShown());
  // The jump back comes 0.1 seconds after the mark was called up again, so hiding has to win over
  // an appearance that has just begun.
  Seek(90'000);
  tracked->TrackingSeekedEvent.Raise();
  Play(1);
  EXPECT_FALSE(mark.Object().IsActive()) << "hidden while it appeared";
}

TEST_F(HockeyOverlayTest, AFaceOffStaysMarkedHoweverLongPeopleWaitForThePuck) {
  Write("face-off", 11, 102, "", ", 'coordinates': {'x': 0.25, 'y': 0.1}");
  Write("drop", 10, 120, "");
  const auto& mark = *overlay->_FaceOffPersistentHockey->_FaceOffMovingRoot;
  MultiAnglesController::CameraAngleChangedEvent().Raise({"1st Person", {}, ""});
  // At about 119.1 the face-off is 17 seconds old, far beyond the ten seconds of the hide offset,
  // and the drop at 120 is still ahead.
  Play(19);
  EXPECT_TRUE(mark.IsShown());
  EXPECT_EQ(CanvasGroup::Over(mark.Object()).alpha, 1) << "also for who is about to have it";
  Play(2);
  EXPECT_FALSE(mark.Object().IsActive());
}

TEST_F(HockeyOverlayTest, AFaceOffStaysMarkedUntilThePuckIsPlayedThoughNobodyHasToldOfADropYet) {
  const auto& mark = *overlay->_FaceOffPersistentHockey->_FaceOffMovingRoot;
  int second = 102;
  // No drop is written here. In the first round the visible puck leaves the spot, in the second
  // the puck stays unseen and H3 moves away instead.
  for (const bool isSeenInPlay : {true, false}) {
    Write(isSeenInPlay ? "first" : "second", 11, second, "", ", 'coordinates': {'x': 0.25, 'y': -0.1}");
    isBallSeen = false;
    Play(10);
    EXPECT_TRUE(mark.IsShown()) << "before anybody has come";
    places["H3"] = {14, -3};
    isBallSeen = true;
    ball = {14, -3};
    Play(10);
    isBallSeen = false;  // in the referee's hand
    Play(10);
    EXPECT_TRUE(mark.IsShown());
    // Both ways lead from x = 14, one unit from the mark at 15, to x = 8, seven units away. The
    // choice yields the object itself, so the assignment moves either the puck or the player.
    isBallSeen = isSeenInPlay;
    (isSeenInPlay ? ball : places["H3"]) = {8, -3};
    Play(1);
    EXPECT_FALSE(mark.Object().IsActive()) << isSeenInPlay;
    second += 30;
  }
}

TEST_F(HockeyOverlayTest, FromAboveTheIceTellsWhoPushes) {
  const auto& tilt = *overlay->_IceTiltPersistentHockey;
  // The corners are rounded to whole units, so a remainder below half a unit doesn't matter.
  // Corner 0 lies at the end from which the area grows, which is why its x can be the larger one.
  const auto area = [&] {
    const auto corners = tilt._IceTiltImage->WorldCorners();
    return std::pair(std::lround(corners[0].x), std::lround(corners[2].x));
  };
  metadata.Set("iceTiltLineX", -0.2f);
  Play(1);
  EXPECT_FALSE(tilt._IceTiltRoot->Object().IsActive());
  MultiAnglesController::CameraAngleChangedEvent().Raise({"Tactical", {}, ""});
  Play(8);
  EXPECT_EQ(area(), std::pair(30L, -12L)) << "from the right end to the line";
  metadata.Set("iceTiltLineX", 0.1f);
  Play(10);
  EXPECT_EQ(area(), std::pair(-30L, 6L));
  // Zero belongs to neither side, so the area keeps the end it had before and just stops at the
  // middle.
  metadata.Set("iceTiltLineX", 0.0f);
  Play(10);
  EXPECT_EQ(area(), std::pair(-30L, 0L)) << "in the middle it stays on its side";
}

TEST_F(HockeyOverlayTest, TheGoalBeforeABreakIsSeenBeforeItsCard) {
  const auto infos = std::make_shared<BreakAnimationsInitInfos>();
  infos->instanceId = "3D";
  infos->animatedPeriodId = {match::MatchInfosModel::PERIOD_ID_BEFORE_OVERTIME};
  overlay->_BreakAnimations->Init(infos);
  // Raised by hand in place of a goal. It has to come before the change of period, or the card
  // would have no reason to wait.
  overlay->ScorerChangedEvent.Raise(Tracked("H3"));
  TwoTeamsMatchInfosController::Current().PeriodId.SetValue(match::MatchInfosModel::PERIOD_ID_BEFORE_OVERTIME);
  Play(0.1);
  EXPECT_FALSE(overlay->_BreakAnimations->IsShown.Value());
  overlay->ScorerChangedEvent.Raise({});
  Play(0.1);
  EXPECT_TRUE(overlay->_BreakAnimations->IsShown.Value());
}

}  // namespace
}  // namespace orlax
