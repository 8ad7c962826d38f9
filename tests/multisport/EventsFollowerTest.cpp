/*
 * Checks when match events are shown, announced and hidden while a clock moves over them. The
 * callbacks from `Infos` write what happens into `seen`, and each check takes that text and
 * empties it. The first tests file events in the shared `MatchEventsManager` and set `time` by
 * hand. Most of the later ones write an index and event documents into the database and let the
 * playback run or jump, so they also cover reading, correcting and withdrawing.
 */
#include "app_shell/main_scene/OrlaxLoadingMatchController.h"
#include "match_data/receivers/MatchEventsManager.h"
#include "multisport/TimelineWorld.h"
#include "multisport/data/EventsFollowerController.h"
#include "multisport/data/EventsHandlers.h"

namespace orlax {
namespace {

using match::MatchEvent;

// Values of `type.id`; the JSON in the tests below writes them as plain numbers.
constexpr int shot = 4, goal = 5, faceOff = 11;

class EventsFollowerTest : public TimelineWorld {
 public:
  EventsFollowerController::InitInfos Infos(EFHandlerType p_from) {
    EventsFollowerController::InitInfos infos;
    infos.matchEventRecepetionMethod = p_from;
    infos.synchroController = synchro;
    infos.timestampController = playback;
    // A test that never sets `time` follows the playback clock, so `Advance` and `Seek` move it.
    infos.getFollowingTimestamp = [this] { return time ? *time : playback->CurrentTimestamp(); };
    infos.updateRate = 1;
    infos.offsetBefore = infos.offsetAfter = 5000;
    infos.matchEventShow = [this](const MatchEvent& p_event) { seen += "show " + p_event.id + "; "; };
    infos.onMatchEvent = [this](const MatchEvent& p_event) { seen += "now " + p_event.id + "; "; };
    // Hiding is told by two callbacks, the first without an event. It writes "hide " and the
    // second adds the id, so "hide a; " proves both and their order.
    infos.matchEventHide = [this] { seen += "hide "; };
    infos.matchEventHided = [this](const MatchEvent& p_event) { seen += p_event.id + "; "; };
    return infos;
  }

  // The manager is static, so an event can be filed before a follower exists and is still there
  // after it stops.
  static void File(const std::string& p_id, std::int64_t p_time, int p_type = goal, const std::string& p_team = "H") {
    MatchEvent event;
    event.id = p_id;
    event.type.id = p_type;
    event.teamId = p_team;
    event.timestamp = Timestamp::FromMilliseconds(p_time);
    MatchEventsManager::AddMatchEvent(std::make_shared<const MatchEvent>(event));
  }

  /// What the owner was told since the last call, with the clock at that time.
  std::string At(std::int64_t p_time) {
    // The time stays set after the call, so the follower remains at this moment in later frames.
    time = p_time;
    Frame();
    return std::exchange(seen, {});
  }
  std::string Seen() {
    Settle();
    return std::exchange(seen, {});
  }

  EventsFollowerController follower;
  std::optional<std::int64_t> time;
  std::string seen;
};

// The window reaches from 95'000 to 105'000, both included, and the progress is the share of it
// that has passed: 5'000 of 10'000 is 0.5. The event is announced only after its own time, at
// 100'001.
TEST_F(EventsFollowerTest, AnEventShowsWithinItsWindow) {
  File("a", 100'000);  // known before anybody listens
  follower.Init(Infos(EFHandlerType::MatchEventsManager));
  EXPECT_EQ(At(94'999), "");
  EXPECT_EQ(At(95'000), "show a; ");
  EXPECT_EQ(At(100'000), "");
  EXPECT_FLOAT_EQ(follower.CurrentPlayProgression.Value(), 0.5f);
  EXPECT_EQ(At(100'001), "now a; ");
  EXPECT_EQ(At(105'000), "");
  EXPECT_FLOAT_EQ(follower.CurrentPlayProgression.Value(), 1);
  EXPECT_EQ(At(105'001), "hide a; ");
  EXPECT_EQ(At(103'000), "show a; ") << "back again";
  File("b", 104'000);
  // At 102'000 both events are 2'000 away, "a" behind and "b" ahead.
  EXPECT_EQ(At(102'000), "hide a; show b; ") << "of two that are as near, the later one";
  MatchEventsManager::RemoveMatchEvent("b");
  EXPECT_EQ(At(102'000), "hide b; show a; ");
  // Disabling doesn't report the shown event as hidden.
  follower.Disable();
  EXPECT_EQ(At(200'000), "");
}

TEST_F(EventsFollowerTest, ARetryBeginsWithoutTheEventsOfBefore) {
  File("a", 100'000);
  SceneObject::Create("Loading").AddComponent<OrlaxLoadingMatchController>().ResetBeforeRetry();
  follower.Init(Infos(EFHandlerType::MatchEventsManager));
  EXPECT_EQ(At(100'000), "");
}

TEST_F(EventsFollowerTest, ShotsGiveWayToWhatTheyLedTo) {
  struct Case {
    int first, second;
    std::int64_t apart;
    std::string left;
  };
  // Within 30 seconds a shot gives way to a later shot or goal, and also to a goal before it. At
  // 60 seconds both stay. Two goals both stay, and a face-off neither removes a shot nor is
  // removed.
  const Case cases[] = {
      {shot, shot, 30'000, "show b; "},         {goal, shot, 30'000, "show a; "},
      {shot, shot, 60'000, "show a; show b; "}, {shot, goal, 30'000, "show b; "},
      {goal, goal, 30'000, "show a; show b; "}, {faceOff, shot, 30'000, "show a; show b; "},
  };
  for (const Case& test : cases) {
    // Empties the shared manager, as all cases use the ids "a" and "b" again.
    MatchEventsManager::StopMatchEventReception();
    File("a", 100'000, test.first);
    File("b", 100'000 + test.apart, test.second);
    follower.Init(Infos(EFHandlerType::MatchEventsManager));
    std::string shown = At(100'000);
    // Makes the follower forget what it shows without reporting it, so the second part has no
    // "hide a; " in front.
    follower.Disable();
    follower.Enable();
    shown += At(100'000 + test.apart);
    EXPECT_EQ(shown, test.left) << test.first << " then " << test.second << " after " << test.apart;
  }
}

class IndexedEventsTest : public EventsFollowerTest {
 public:
  void WriteIndex(const std::string& p_entries) {
    database->Set(DatabaseWorld::At("/timeline/events"), Json(p_entries));
  }
  // This fills the map directly, unlike the index, which goes through `Set`. A changed event is
  // therefore written before the index, whose change makes the follower read it. A second of 135
  // gives 00:02:15; nothing is padded, so the total must stay below 600 and its remainder at 10 or
  // more.
  void WriteEvent(const std::string& p_id, int p_second, const std::string& p_rest = "") {
    database->documents[DatabaseWorld::At("/events/" + p_id)] =
        Json("{'timestamp': '1970-01-01T00:0" + std::to_string(p_second / 60) + ":" + std::to_string(p_second % 60) +
             "Z', 'type': {'id': 5}" + p_rest + "}");
  }
  std::int64_t CountReads(const std::string& p_id) const {
    return std::ranges::count(database->reads, DatabaseWorld::At("/events/" + p_id));
  }
};

TEST_F(IndexedEventsTest, DocumentsAreReadWhenTheirTimeIsNear) {
  // The results fit a clock that starts at 100'000. At 104'900 nothing is read; at 105'100, less
  // than 30 seconds before "a" starts, its document is. "x" is never read, as its type isn't asked
  // for.
  WriteIndex("{'90000': [{'id': 'a', 'start': 135000, 'type': {'id': 5}}, {'id': 'x', 'type': {'id': 4}}]}");
  WriteEvent("a", 135);
  auto infos = Infos(EFHandlerType::TimestampedDataRetriever);
  infos.eventTypes = {goal};
  follower.Init(infos);
  Advance(4.9);
  EXPECT_TRUE(database->reads.empty());
  Advance(0.2);
  EXPECT_EQ(database->reads.size(), 1u);
  // Now 131'100, inside the window that opens at 130'000.
  Advance(26);
  EXPECT_EQ(Seen(), "show a; ");
  Seek(80'000);
  EXPECT_EQ(Seen(), "hide a; ");
  Seek(133'000);
  EXPECT_EQ(Seen(), "show a; ");
}

TEST_F(IndexedEventsTest, WithoutATimeToFollowEachIsReadWhenItComes) {
  WriteIndex("{'90000': [{'id': 'a', 'start': 20000}], '101000': [{'id': 'b', 'start': 101000}]}");
  WriteEvent("a", 20);
  WriteEvent("b", 101);
  auto infos = Infos(EFHandlerType::TimestampedDataRetriever);
  infos.getFollowingTimestamp = {};
  // Used without a follower, the handler reports an event as soon as it has it. "a", long past,
  // comes at once; "b", at 101'000, comes after 1.1 seconds.
  const auto handler = MakeEventsHandler(EFHandlerType::TimestampedDataRetriever);
  handler->NewMatchEventEvent = [this](const MatchEventPtr& p_event) { seen += p_event->id; };
  handler->Init(infos);
  EXPECT_EQ(Seen(), "a");
  Advance(1.1);
  EXPECT_EQ(Seen(), "b");
}

TEST_F(IndexedEventsTest, CorrectionsAndWithdrawalsArrive) {
  const auto isScored = [this](const MatchEvent& p_event) { seen += p_event.playerId + "; "; };
  WriteIndex("{'90000': [{'id': 'a', 'start': 102000}, {'id': 'b', 'start': 101000}]}");
  // The index knows when "a" starts, but its document has no time, so it is read once and not
  // shown. Only "b" appears, with an empty player id.
  database->documents[DatabaseWorld::At("/events/a")] = Json("{'type': {'id': 5}}");  // its time is missing
  WriteEvent("b", 101);
  auto infos = Infos(EFHandlerType::TimestampedDataRetriever);
  infos.matchEventShow = isScored;
  follower.Init(infos);
  EXPECT_EQ(Seen(), "; ");
  EXPECT_EQ(CountReads("a"), 1);
  WriteEvent("a", 102, ", 'playerId': '9'");
  // The new minute makes this entry differ from the old one, which leads to another read. "b" is
  // gone from the index and is withdrawn.
  WriteIndex("{'90000': [{'id': 'a', 'start': 102000, 'minute': '2'}]}");
  EXPECT_EQ(Seen(), "hide b; 9; ");
  WriteIndex("{'91000': [{'id': 'a', 'start': 102000, 'minute': '2'}]}");
  EXPECT_EQ(Seen(), "hide a; 9; ") << "filed elsewhere";
  // An index without any list withdraws all that it named before.
  WriteIndex("{'id': 'events'}");
  EXPECT_EQ(Seen(), "hide a; ");
}

/// The index names events when they happen, and shows its reader those that come.
TEST_F(IndexedEventsTest, AGoalIsAnnounced) {
  // The same event stands under two times, with type 5 from 110'000 and type 0 from 112'000. The
  // clock reaches 105'200 (shown), 111'200 (announced) and 112'200, where it is hidden although
  // its window would last until 115'000.
  WriteIndex(
      "{'110000': [{'id': 'a', 'start': 110000, 'type': {'id': 5}}],"
      " '112000': [{'id': 'a', 'start': 110000, 'type': {'id': 0}}]}");  // the referee takes it back
  WriteEvent("a", 110);
  auto infos = Infos(EFHandlerType::TimestampedDataRetriever);
  infos.eventTypes = {goal};
  follower.Init(infos);
  Advance(5.2);
  EXPECT_EQ(Seen(), "show a; ");
  Advance(6);
  EXPECT_EQ(Seen(), "now a; ");
  Advance(1);
  EXPECT_EQ(Seen(), "hide a; ");
  // Before 112'000 the goal has not been taken back yet, so jumping there shows it again.
  Seek(90'000);
  Seek(106'000);
  EXPECT_EQ(Seen(), "show a; ");
}

TEST_F(IndexedEventsTest, AGoalThatAReviewTookBackIsNotShownAgain) {
  WriteIndex("{'90000': [{'id': 'a', 'start': 102000}]}");
  WriteEvent("a", 102);
  follower.Init(Infos(EFHandlerType::TimestampedDataRetriever));
  EXPECT_EQ(Seen(), "show a; ");
  // Here the document itself says that the goal doesn't count. That holds at any time, so jumping
  // back doesn't bring it back, unlike a withdrawal filed at a later time in the index.
  WriteEvent("a", 102, ", 'shot': {'disallowedAfterReview': true}");
  WriteIndex("{'90000': [{'id': 'a', 'start': 102000, 'minute': '2'}]}");
  EXPECT_EQ(Seen(), "hide a; ");
  Seek(80'000);
  Seek(101'000);
  EXPECT_EQ(Seen(), "");
}

TEST_F(IndexedEventsTest, AnEventMayMoveToAnEarlierEntry) {
  // "b" has no document and is never shown; it keeps the old entry in the index after "a" has left
  // it.
  WriteIndex("{'99000': [{'id': 'a', 'start': 99000}, {'id': 'b', 'start': 99000}]}");
  WriteEvent("a", 99);
  follower.Init(Infos(EFHandlerType::TimestampedDataRetriever));
  EXPECT_EQ(Seen(), "show a; now a; ");
  WriteEvent("a", 98);
  WriteIndex("{'98000': [{'id': 'a', 'start': 98000}], '99000': [{'id': 'b', 'start': 99000}]}");
  // The event is removed from one entry and added to another by the same change. Whatever the
  // order of the two, it must end up shown, at its new time.
  EXPECT_EQ(Seen(), "hide a; show a; now a; ");
}

TEST_F(IndexedEventsTest, AGoalOutlivesALostConnection) {
  WriteIndex("{'90000': [{'id': 'a', 'start': 102000}]}");
  WriteEvent("a", 102);
  database->error = "no connection";
  follower.Init(Infos(EFHandlerType::TimestampedDataRetriever));
  EXPECT_EQ(Seen(), "");
  database->error.clear();
  Advance(2.5);
  // The clock may pass 102'000 in these 2.5 seconds and add "now a; ", so just the first eight
  // characters are compared.
  EXPECT_EQ(Seen().substr(0, 8), "show a; ");
}

TEST_F(IndexedEventsTest, AllEventsMayComeAtOnceAndAsTheirKind) {
  DataCollection events;
  events.Documents = {{"a", Json("{'timestamp': '1970-01-01T00:01:40Z', 'type': {'id': 5}, 'shot': {'speed': 31}}")},
                      {"b", Json("{'timestamp': '1970-01-01T00:01:40Z', 'type': {'id': 4}}")}};
  database->collections[DatabaseWorld::At("/events")] = events;
  auto infos = Infos(EFHandlerType::OneGetEFHandler);
  infos.eventTypes = {goal};
  infos.readEvent = &ReadMatchEvent<match::HockeyMatchEvent>;
  float speed = 0;
  // The cast to a reference throws if the event was read as the plain kind. "b" has no speed and
  // would overwrite the 31 if its type were let through.
  infos.matchEventShow = [&](const MatchEvent& p_event) {
    speed = dynamic_cast<const match::HockeyMatchEvent&>(p_event).shot.speed;
  };
  follower.Init(infos);
  Settle();
  EXPECT_EQ(speed, 31);
}

}  // namespace
}  // namespace orlax
