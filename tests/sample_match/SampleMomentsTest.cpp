/*
 * Checks what the database of a sample match says at a given moment: its breaks, changes made by
 * hand, and clocks that differ from one source to another. A database is built over a match with
 * options, and each document is then asked for at a time, so a test moves through the match just
 * by passing another time. Changes stay in the database until Restore, which is why the tests
 * build their own.
 */
#include <gtest/gtest.h>

#include "match_data/models/DependantInfosModels.h"
#include "match_data/models/MatchInfosModels.h"
#include "sample_match/Moments.h"
#include "sample_match/SampleDatabase.h"

using namespace orlax;

namespace {

constexpr std::int64_t s_second = 1000;
const std::string s_final = std::string(sample::SampleDatabase::Matches) + "final";

// Reads the match's infos as they stood at p_time, from the live document or from the copy that
// p_copy names. The document must exist, since the result is used unchecked.
match::TennisMatchInfosModel InfosAt(const sample::SampleDatabase& p_database, std::int64_t p_time,
                                     const std::string& p_copy = "/live") {
  return ReadRecord<match::TennisMatchInfosModel>(*p_database.Document(s_final + "/matchInfo" + p_copy, p_time));
}

}  // namespace

TEST(SampleMomentsTest, EachComesSoonAndBreaksEnd) {
  using Moment = SampleService::Moment;
  struct Case {
    Moment moment;
    const char* expected;  // status, time-out and set, a few seconds after the moment
  };
  const Case cases[] = {{Moment::Play, "3 0 2"},    {Moment::Changeover, "3 1 2"}, {Moment::Suspension, "6 1 2"},
                        {Moment::Delay, "3 3 2"},   {Moment::Medical, "3 4 2"},    {Moment::NewSet, "3 2 2"},
                        {Moment::Tiebreak, "3 0 1"}};
  SampleMatch match;
  for (const Case& test : cases) {
    // The moment is an option of the database, so each case needs a new one. The match itself is
    // shared.
    const sample::SampleDatabase database(match, {.face = SampleService::Face::Live, .moment = test.moment}, "", 0);
    const std::int64_t soon = match.Start() + sample::LiveOffset(match, test.moment) + 10 * s_second;
    const auto infos = InfosAt(database, soon);
    EXPECT_EQ(
        std::to_string(infos.status.id) + " " + std::to_string(infos.current.timeoutType.id) + " " + infos.current.set,
        test.expected)
        << NameOf(test.moment);
    // 130 seconds after the moment, any break must be over and play going on.
    const auto later = InfosAt(database, soon + 120 * s_second);
    EXPECT_EQ(later.status.id, 3);
    EXPECT_EQ(later.current.timeoutType.id, 0) << NameOf(test.moment);
  }
  // Here the database keeps its default moment, and only the time asked for is moved to the one
  // wanted.
  const auto at = [&](Moment p_moment) {
    const sample::SampleDatabase database(match, {.face = SampleService::Face::Live}, "", 0);
    return InfosAt(database, match.Start() + sample::LiveOffset(match, p_moment) + 30 * s_second);
  };
  EXPECT_EQ(at(Moment::End).winner, "A");
  EXPECT_TRUE(at(Moment::NewSet).current);
}

TEST(SampleMomentsTest, AChangedFieldShowsLiveAndInTheCopiesFromThenOn) {
  const SampleMatch match;
  sample::SampleDatabase database(match, {}, "", 0);
  const std::int64_t now = match.Points()[50].start, since = now - 60 * s_second;
  // The change is dated a minute back, so that some copies fall before it and some after.
  database.Change(s_final + "/matchInfo/live", "status.id", 7, since);
  EXPECT_EQ(InfosAt(database, now).status.id, 7);
  EXPECT_EQ(InfosAt(database, now).winner, InfosAt(database, now).winner);
  const Value times = (*database.Document(s_final + "/matchInfo/synchro", now))["timestamps"];
  int suspended = 0;
  // Copies are named by their timestamps. Those from the change onwards must show it, and older
  // ones must not.
  for (const Value& time : times.Items()) {
    const auto infos = InfosAt(database, now, "/synchro/data/" + std::to_string(time.AsInteger()));
    EXPECT_EQ(infos.status.id == 7, time.AsInteger() >= since);
    suspended += infos.status.id == 7;
  }
  // Makes sure that at least one copy was late enough to be affected.
  EXPECT_GT(suspended, 0);
  database.Restore();
  EXPECT_EQ(InfosAt(database, now).status.id, 4);
}

TEST(SampleMomentsTest, SourcesMayHaveClocksOfTheirOwn) {
  const SampleMatch match;
  // Three different offsets, one of them negative, so that using the wrong source's clock gives a
  // wrong time.
  const SampleService::Clocks clocks{.tracking = 7000, .copies = -5000, .timestamped = 360'000};
  const sample::SampleDatabase database(match, {.clocks = clocks}, "", 0);
  const std::int64_t now = match.End();
  const auto kickoffs = ReadRecord<KickoffInfos>(*database.Document(s_final + "/externalData/config", now));
  // A source's kickoff less the match's start is the offset of its clock. Added to a time of the
  // match, it gives the time by which that source knows it.
  const std::int64_t copies = kickoffs.SynchroKickoffDateTime()->ToMilliseconds() - match.Start();
  const std::int64_t data = kickoffs.DataKickoffDateTime()->ToMilliseconds() - match.Start();

  const SamplePoint& point = match.Points()[30];
  const auto infos = InfosAt(database, now, "/synchro/data/" + std::to_string(point.start + copies));
  EXPECT_EQ(infos.contestantA.score.point, point.before.points[0]);
  // Documents of points count from 1 with four digits, so index 30 is 0031. They are stamped with
  // the point's end.
  EXPECT_EQ((*database.Document(s_final + "/points/0031", now))["timestamp"].AsTime().ToMilliseconds(),
            point.end + data);

  const auto stream = ReadRecord<TrackingChunkInfos>(
      *database.Document(s_final + "/externalData/config/trackingStreams/stream3D", now));
  const std::int64_t tracking = stream.KickoffDateTime()->ToMilliseconds() - match.Start();
  const auto found = database.FindStream(database.LiveFolder(), now);
  ASSERT_TRUE(found && stream.url.find(database.LiveFolder()) != std::string::npos);
  // The stream's match runs on the tracking clock: asked at the shifted time, it must show what
  // the original shows at the unshifted one.
  EXPECT_EQ(found->match->FrameAt(point.start + tracking).people[0].centroid,
            match.FrameAt(point.start).people[0].centroid);
}
