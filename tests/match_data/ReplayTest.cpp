/*
 * Plays recorded match data through DatabaseApiV1Catchup against a FakeDatabase, with a clock that
 * the tests set and move. For a key such as score, a synchro document lists the times of stored
 * copies, and the api delivers the copy that fits the clock; if the database says that there is no
 * such list, it follows the live document instead. Collections with timestamps are filtered by the
 * clock. SetTimestamp sets the clock, Frame and Advance let the api work, and the callbacks write
 * what they hear into strings.
 */
#include <string>

#include "match_data/FakeDatabase.h"
#include "match_data/replay/DatabaseApiV1Catchup.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class ReplayTest : public TestWorld {
 public:
  void SetUp() override {
    auto backend = std::make_unique<FakeDatabase>();
    // The raw pointer is taken before the move, since backend is empty afterwards and
    // DatabaseManager owns the object from then on.
    database = backend.get();
    DatabaseManager::SetInstance(std::move(backend));
    *table = {{"score", {DataType::catchup, "m/{matchId}/score", false}},
              {"stats", {DataType::catchup, "m/{matchId}/stats", true}},
              {"points", {DataType::timestamped, "m/{matchId}/points"}},
              {"players", {DataType::noCatchup, "m/{matchId}/players"}}};
    api.Initialize("main", table);
    MatchConfig match;
    match.matchId = "7";
    api.SetCurrentMatchConfig(match);
  }
  void TearDown() override {
    api.ResetData();
    TestWorld::TearDown();
  }

  /// Copies at these times, which hold their own time.
  void StoreCopies(std::initializer_list<int> p_times) {
    Value list = Value::List();
    for (const int time : p_times) {
      list.Append(time);
      // The copies are written before the list, because a waiting read goes for its copy as soon
      // as the list arrives.
      database->documents["m/7/score/synchro/data/" + std::to_string(time)] = Value::Map({{"at", time}});
    }
    database->Set("m/7/score/synchro", Value::Map({{"timestamps", list}}));
  }
  // Writes the time as one digit in seconds, 2000 as 2, and a missing document as a dash, so the
  // times in use must stay below 10000. The string is captured by reference and has to outlive the
  // listener.
  DocumentCallback Note(std::string& p_seen) {
    return [&p_seen](const DataDocument& p_document) {
      p_seen += p_document.Exists ? p_document.Content()["at"].AsInteger() / 1000 + '0' : '-';
    };
  }
  static DataCollection PointsAt(std::initializer_list<int> p_times) {
    DataCollection collection;
    for (const int time : p_times) {
      collection.Documents.emplace_back(std::to_string(time),
                                        Value::Map({{"timestamp", Timestamp::FromMilliseconds(time)}}));
    }
    return collection;
  }

  FakeDatabase* database = nullptr;
  DataTablePtr table = std::make_shared<DataTable>();
  DatabaseApiV1Catchup api;
};

TEST_F(ReplayTest, ListenersSeeTheLatestCopyNotAfterTheClock) {
  std::string first, second;
  // The first value is the time for copies and the second the time for timestamped documents, both
  // in milliseconds; the third is the speed, where 0 stands still and a negative one runs
  // backwards.
  api.SetTimestamp({500, 0, 1});
  api.Listen({.key = "score", .callbackId = "first", .receiver = Note(first)});
  Frame();
  EXPECT_EQ(first, "");
  StoreCopies({1000, 2000, 3000});
  Frame();
  EXPECT_EQ(first, "1");  // nothing is older than the first copy
  Advance(1.2);
  EXPECT_EQ(first, "1");
  api.Listen({.key = "score", .callbackId = "second", .receiver = Note(second)});
  Frame();
  EXPECT_EQ(second, "1");
  // The clock started at 500 and has now run for more than 1.6 seconds, so it is past 2000 and the
  // second copy is due. Both listeners get it from a single read.
  Advance(0.4);
  EXPECT_EQ(first, "12");
  EXPECT_EQ(second, "12");
  EXPECT_EQ(std::ranges::count(database->reads, "m/7/score/synchro/data/2000"), 1);

  api.SetTimestamp({2500, 0, 0});  // stands still
  Advance(5);
  EXPECT_EQ(first, "12");
  api.SetTimestamp({9000, 0, -1});
  Frame();
  EXPECT_EQ(first, "123");
  // A longer list is applied even though the clock has not been set again: 4000 is now the latest
  // copy before it.
  StoreCopies({1000, 2000, 3000, 4000});
  Frame();
  EXPECT_EQ(first, "1234");
}

TEST_F(ReplayTest, TheClockIgnoresMovesOfLessThanASecond) {
  std::string seen;
  StoreCopies({1000, 2000, 3000});
  api.SetTimestamp({1500, 0, 0});
  api.Listen({.key = "score", .callbackId = "first", .receiver = Note(seen)});
  Frame();
  // This is 999 ms ahead of 1500 and is ignored; otherwise copy 2000 would appear. The step to
  // 2500 is a full second from 1500 and counts.
  api.SetTimestamp({2499, 0, 0});
  Frame();
  EXPECT_EQ(seen, "1");
  api.SetTimestamp({2500, 0, 0});
  Frame();
  EXPECT_EQ(seen, "12");
}

TEST_F(ReplayTest, TheNextCopyIsThereWhenItsTimeComes) {
  std::string seen;
  StoreCopies({1000, 4000, 9000});
  api.SetTimestamp({2000, 0, 1});
  api.Listen({.key = "score", .callbackId = "first", .receiver = Note(seen)});
  // During this second the api reads the copy of 4000 ahead. At about 3900 it is still held back,
  // and at about 4100 it is delivered although the database no longer answers.
  Advance(1);
  database->holdsAnswers = true;  // from here on the database is out of reach
  Advance(0.9);
  EXPECT_EQ(seen, "1");
  Advance(0.2);
  EXPECT_EQ(seen, "14");
  api.SetTimestamp({1500, 0, 1});  // what was read ahead of another time doesn't count
  Advance(2);
  EXPECT_EQ(seen, "14");
}

TEST_F(ReplayTest, AnOvertakenAnswerIsDropped) {
  std::string seen;
  api.SetTimestamp({1000, 0, 0});
  StoreCopies({1000, 2000});
  database->holdsAnswers = true;
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  Frame();
  api.SetTimestamp({2000, 0, 0});
  Frame();
  // The answer for 2000 now comes first and the one for 1000 after it. The late one must not put
  // the older state back.
  std::ranges::reverse(database->held);
  for (const auto& answer : database->held) answer();
  EXPECT_EQ(seen, "2");
}

TEST_F(ReplayTest, ReadsWaitForTheListOfTimes) {
  std::string seen;
  api.SetTimestamp({2500, 0, 0});
  api.Get({.key = "score", .receiver = Note(seen)});
  EXPECT_EQ(seen, "");
  StoreCopies({1000, 2000});
  EXPECT_EQ(seen, "2");
  api.Get({.key = "stats", .documentId = "ann", .receiver = Note(seen)});
  // An empty list is an answer too: the waiting read is told at once that there is no document.
  database->Set("m/7/stats/synchro", Value::Map({{"timestamps", Value::List()}}));
  EXPECT_EQ(seen, "2-");  // there is no copy to wait for
}

TEST_F(ReplayTest, AnswersReadsThatLeadNowhere) {
  std::string seen;
  api.Get({.key = "unknown", .receiver = Note(seen)});
  EXPECT_EQ(seen, "-");
  api.Get({.key = "score", .receiver = Note(seen)});  // whose list of times never comes
  // A read without a list gives up after between 27 and 29 seconds, so that its caller isn't left
  // waiting for good.
  Advance(27);
  EXPECT_EQ(seen, "-");
  Advance(2);
  EXPECT_EQ(seen, "--");
  api.SetTimestamp({500, 0, 0});
  StoreCopies({1000});
  // The clock stands before the first copy, and a single read gets that copy just as a listener
  // would.
  api.Get({.key = "score", .receiver = Note(seen)});
  EXPECT_EQ(seen, "--1");
}

/// An archive may keep the last state only.
TEST_F(ReplayTest, AKeyWithoutCopiesFollowsTheLiveState) {
  std::string first, second;
  api.SetTimestamp({1000, 0, 0});
  api.Listen({.key = "score", .callbackId = "first", .receiver = Note(first)});
  database->Set("m/7/score/live", Value::Map({{"at", 3000}}));
  Advance(1);
  EXPECT_EQ(first, "") << "there may be copies";
  // A refusal doesn't prove that there are no copies, so the live state of 3000 stays unused and
  // the listener hears a dash. Tell then confirms that the list doesn't exist, and the live state
  // is taken.
  database->Refuse("m/7/score/synchro");
  Advance(1);
  EXPECT_EQ(first, "-") << "nobody knows";
  database->Tell("m/7/score/synchro");
  Advance(1);
  EXPECT_EQ(first, "-3");
  api.Listen({.key = "score", .callbackId = "second", .receiver = Note(second)});
  database->Set("m/7/score/live", Value::Map({{"at", 4000}}));
  Frame();
  api.Get({.key = "score", .receiver = Note(second)});
  EXPECT_EQ(first, "-34");
  EXPECT_EQ(second, "344");
  // Once copies exist they replace the live state, and the live change to 5000 below is no longer
  // passed on.
  StoreCopies({1000});
  Advance(1);
  database->Set("m/7/score/live", Value::Map({{"at", 5000}}));
  EXPECT_EQ(first, "-341");
}

/// The live state is ahead of the picture.
TEST_F(ReplayTest, WithoutCopiesAChangeWaitsUntilThePictureShowsItsMoment) {
  constexpr std::int64_t delay = 20'000;
  const auto play = [&](float p_speed) { api.SetTimestamp({Time::UtcNow() - delay, 0, p_speed}); };
  const auto tell = [&](int p_at) { database->Set("m/7/score/live", Value::Map({{"at", p_at}})); };
  std::string seen;
  tell(1000);
  play(1);
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  database->Tell("m/7/score/synchro");
  Advance(1);
  EXPECT_EQ(seen, "1") << "what holds when somebody comes";
  // This change comes 1 second after the start and is due 20 seconds later, at 21; the one to 3000
  // comes at 6 and is due at 26. The checks at 20 and 22 seconds lie on both sides of the first.
  tell(2000);
  Advance(5);
  tell(3000);
  Advance(14);
  EXPECT_EQ(seen, "1");
  Advance(2);
  EXPECT_EQ(seen, "12");

  play(0);  // somebody else has the screen
  Advance(30);
  EXPECT_EQ(seen, "12");
  // The clock is set anew to 20 seconds behind the present, which is well past the change to 3000,
  // so that change is delivered now.
  play(1);
  Advance(1);
  EXPECT_EQ(seen, "123");

  DatabaseApiV1Catchup replay;  // of what he has seen before
  replay.Initialize("replay", table);
  replay.SetCurrentMatchConfig({.matchId = "7"});
  // The picture is now about 3 seconds after the start, between the changes to 2000 and 3000. The
  // live document holds just 3000, so the 2 must come from a memory of changes that is shared
  // beyond a single api object.
  replay.SetTimestamp({Time::UtcNow() - 50'000, 0, 1});
  std::string again;
  replay.Listen({.key = "score", .callbackId = "id", .receiver = Note(again)});
  database->Tell("m/7/score/synchro");
  Advance(1);
  EXPECT_EQ(again, "2");
  // Locals are destroyed in reverse order, again before replay, so the listener that writes to it
  // is ended first.
  replay.ResetData();
}

/// As for the second set of a tennis match.
TEST_F(ReplayTest, WhatBeginsDuringTheMatchIsNotThereBefore) {
  std::string seen;
  const std::int64_t now = Time::UtcNow();
  api.SetTimestamp({now - 20'000, 0, 1});
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  database->Tell("m/7/score/synchro");
  Frame();
  database->Tell("m/7/score/live");
  Frame();
  EXPECT_EQ(seen, "-");
  // The clock starts 20 seconds behind now and reaches this copy after 21. As it was known that
  // nothing existed, the first copy isn't shown ahead of its time, unlike in the tests where
  // copies were there from the start.
  database->documents["m/7/score/synchro/data/" + std::to_string(now + 1000)] = Value::Map({{"at", 2000}});
  database->Set("m/7/score/synchro", Value::Map({{"timestamps", Value::List({Value(now + 1000)})}}));
  Advance(18);
  EXPECT_EQ(seen, "-");
  Advance(3);
  EXPECT_EQ(seen, "-2");
}

TEST_F(ReplayTest, TheScoreComesOnceTheTimesCanBeRead) {
  std::string seen;
  api.SetTimestamp({1000, 0, 0});
  api.Listen(
      {.key = "score", .callbackId = "id", .receiver = DocumentCallback([&](const DataDocument& p_document) {
                                             seen += !p_document.Error.empty() ? "!" : p_document.Exists ? "1" : "-";
                                           })});
  database->Refuse("m/7/score/synchro");
  Frame();
  EXPECT_EQ(seen, "!");
  StoreCopies({1000});
  Frame();
  // With a copy already delivered, a new refusal is not passed on as an error and the score stays.
  database->Refuse("m/7/score/synchro");
  Frame();
  EXPECT_EQ(seen, "!1");
}

TEST_F(ReplayTest, AStoppedListenerHearsNothingMore) {
  std::string seen;
  api.SetTimestamp({1000, 0, 0});
  StoreCopies({1000});
  database->holdsAnswers = true;
  api.Listen({.key = "score", .callbackId = "first", .receiver = Note(seen)});
  api.Listen({.key = "score", .callbackId = "second", .receiver = Note(seen)});
  Frame();
  api.Stop({.key = "score", .callbackId = "second"});
  // The held answers are moved out before they run, so that a new request made by one of them
  // can't change the list being walked through.
  for (const auto& answer : std::exchange(database->held, {})) answer();
  EXPECT_EQ(seen, "1");
}

TEST_F(ReplayTest, AsksAgainForACopyThatCouldNotBeRead) {
  std::string seen;
  api.SetTimestamp({1000, 0, 0});
  StoreCopies({1000});
  // A failed read says nothing about whether the copy exists, so the listener hears no dash and
  // the api tries again.
  database->error = "no connection";
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  Advance(1);
  EXPECT_EQ(seen, "");
  database->error.clear();
  Advance(5);
  EXPECT_EQ(seen, "1");
}

TEST_F(ReplayTest, ACopyThatIsListedBeforeItIsWrittenComesLater) {
  std::string seen;
  api.SetTimestamp({1500, 0, 1});
  StoreCopies({1000, 2000});
  // The exchange leaves an empty value under the path, which still counts as an entry, so it is
  // erased as well.
  const Value late = std::exchange(database->documents["m/7/score/synchro/data/2000"], Value());
  database->documents.erase("m/7/score/synchro/data/2000");
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  Advance(3);
  EXPECT_EQ(seen, "1") << "the last one stays";
  database->documents["m/7/score/synchro/data/2000"] = late;
  Advance(3);
  EXPECT_EQ(seen, "12");
}

/// As for a player without statistics.
TEST_F(ReplayTest, WhoWaitsForACopyThatNobodyWritesHearsThatThereIsNone) {
  std::string seen, later;
  const std::string path = "m/7/score/synchro/data/1000";
  api.SetTimestamp({1500, 0, 0});
  StoreCopies({1000});
  const Value late = database->documents[path];
  database->documents.erase(path);
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  Advance(0.5);
  EXPECT_EQ(seen, "");
  Advance(3);
  EXPECT_EQ(seen, "-");
  // The result is already known, so the second listener is told at once, without waiting for a
  // frame or for its own tries.
  api.Listen({.key = "score", .callbackId = "second", .receiver = Note(later)});
  EXPECT_EQ(later, "-");
  Advance(60);
  EXPECT_EQ(seen, "-");
  // The tries go on, since the copy may still be written, but they must be rare enough not to
  // burden the database.
  EXPECT_LT(std::ranges::count(database->reads, path), 10) << "within a minute";
  database->documents[path] = late;
  Advance(60);
  EXPECT_EQ(seen, "-1");
  EXPECT_EQ(later, "-1");
}

TEST_F(ReplayTest, TimestampedDocumentsAppearWhenTheClockReachesThem) {
  std::string seen;
  const CollectionCallback note(
      [&](const DataCollection& p_points) { seen += std::to_string(p_points.Count()) + " "; });
  database->SetCollection("m/7/points", PointsAt({3000, 1000, 2000}));
  api.SetTimestamp({0, 1500, 1});
  api.Listen({.key = "points", .callbackId = "id", .receiver = note});
  // The running clock is at about 1960 here and must not show the document of 2000 yet; 50 ms
  // later it does.
  Advance(0.46);
  EXPECT_EQ(seen, "1 ");
  Advance(0.05);
  EXPECT_EQ(seen, "1 2 ");
  database->SetCollection("m/7/points", PointsAt({2000, 3000}));  // one was taken back
  Frame();
  EXPECT_EQ(seen, "1 2 1 ");

  DataCollection change = PointsAt({1200});
  // A change type marks the collection as a change to what is known, not as the whole: 1200 joins
  // 2000 and makes two. Without it, as above, the new collection replaces the old one.
  change.Documents.front().ChangeType = DataChangeType::Added;
  database->SetCollection("m/7/points", change);
  Frame();
  EXPECT_EQ(seen, "1 2 1 2 ");
  change.Documents.front().ChangeType = DataChangeType::Removed;
  database->SetCollection("m/7/points", change);
  Frame();
  EXPECT_EQ(seen, "1 2 1 2 1 ");
  api.Stop({.key = "points", .callbackId = "id", .receiver = note});
  EXPECT_EQ(database->ListenerCount(), 0u);
}

TEST_F(ReplayTest, TimestampedDocumentsWaitForTheClockToBeSet) {
  std::string all, some;
  const auto note = [](std::string& p_seen) {
    return CollectionCallback(
        [&](const DataCollection& p_points) { p_seen += std::to_string(p_points.Count()) + " "; });
  };
  database->SetCollection("m/7/points", PointsAt({1000, 2000}));
  api.Listen({.key = "points", .callbackId = "all", .receiver = note(all)});
  api.Listen({.key = "points", .filterId = "some", .callbackId = "some", .receiver = note(some)});
  Frame();
  EXPECT_EQ(all, "");
  // Before the clock is set, the listener with a filter hears of an empty collection, while the
  // one without hears nothing.
  EXPECT_EQ(some, "0 ");
  api.SetTimestamp({0, 1960, 0});  // 50 ms make no difference then
  Frame();
  EXPECT_EQ(all, "2 ");
  EXPECT_EQ(some, "0 2 ");
}

TEST_F(ReplayTest, ResettingEndsAllListeners) {
  std::string seen;
  StoreCopies({1000});
  api.SetTimestamp({2000, 2000, 1});
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  // The same key and callback id are already in use, which is logged as a warning. The reset must
  // then leave neither a listener nor a delivery that comes later.
  api.Listen({.key = "score", .callbackId = "id", .receiver = Note(seen)});
  EXPECT_EQ(CountLog("callback id already used", LogLevel::Warning), 1);
  api.ResetData();
  EXPECT_EQ(database->ListenerCount(), 0u);
  Advance(1);
  EXPECT_EQ(seen, "");
}

}  // namespace
}  // namespace orlax
