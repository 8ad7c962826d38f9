/*
 * Follows a football match of OddContent through time and checks that its documents agree with
 * each other and with the tracked players. OddMatch puts the match together, and the tests ask it
 * for documents at s_now plus some offset, so time passes only through that argument. They look at
 * the change of ends, at the quiet of a break, and at events that are entered late and corrected
 * afterwards.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/documents/Record.h"
#include "match_data/models/MatchEventModels.h"
#include "match_data/models/MatchInfosModels.h"
#include "sample_match/odd/OddContent.h"

namespace orlax {
namespace {

// Both are in milliseconds, like the times that the documents are asked for.
constexpr std::int64_t s_now = 1'750'000'000'000, s_minute = 60'000;

/// A football match as another service tells it, live since some second of it.
struct OddMatch {
  // The seconds say how far the match has come at s_now: with 30 * 60 a test starts half an hour
  // into it.
  explicit OddMatch(double p_seconds = 0)
      : options(sample::OddContent::Settle(
            {.face = SampleService::Face::Live, .liveSeconds = p_seconds, .current = "football", .isOdd = true})),
        database(tennis, options, "http://here", s_now),
        content(database, s_now, options.current) {}

  std::optional<Value> Find(const std::string& p_path, std::int64_t p_now) const {
    return content.Document(std::string(sample::SampleDatabase::Matches) + "football/" + p_path, p_now);
  }
  match::FootballMatchInfosModel Infos(std::int64_t p_now) const {
    return ReadRecord<match::FootballMatchInfosModel>(Find("matchInfo/live", p_now).value());
  }

  // The order of these members matters: the database is built from tennis and options, and the
  // content from the database.
  const SampleMatch tennis;
  const SampleService::Options options;
  sample::SampleDatabase database;
  sample::OddContent content;
};

}  // namespace

/// From the first half into the second one, the home goalkeeper stands where the documents let his team defend.
TEST(OddTeamsTest, TeamsChangeEnds) {
  const OddMatch match(30 * 60);
  const Value stream = match.Find("externalData/config/trackingStreams/3D", s_now + s_minute).value();
  const std::string& url = stream["url"].AsText();
  const std::string below = "/tracking/";
  // What follows /tracking/ in the address starts with the name of the stream. For
  // /tracking/abc/file, abc is looked up below.
  const std::string folder = url.substr(url.find(below) + below.size());
  int changes = 0;
  // Empty until the first picture with players, so that the first direction doesn't count as a
  // change.
  std::optional<bool> side;
  // From minute 30 of the match, an hour leads through the break and into the second half.
  for (std::int64_t minute = 0; minute < 60; ++minute) {
    const std::int64_t now = s_now + minute * s_minute;
    const auto tracked = match.database.FindStream(folder.substr(0, folder.find('/')), now);
    ASSERT_TRUE(tracked && tracked->isLive);
    const SampleFrame frame = tracked->match->FrameAt(tracked->now);
    const auto infos = match.Infos(now);
    // Nobody is on the pitch exactly while the period isn't one of play, so picture and document
    // must switch in the same minute.
    EXPECT_EQ(frame.people.empty(), infos.period.id > match::MatchInfosModel::PERIOD_ID_LIVE_THRESHOLD) << minute;
    if (frame.people.empty()) continue;
    const auto& all = infos.home.directionOfPlay;
    // The directions are listed by period, and only the one of the current period tells where the
    // team plays now.
    const auto way = std::ranges::find(all, infos.period.id, [](const auto& p_way) { return p_way.period.id; });
    ASSERT_NE(way, all.end());
    // A team that plays from left to right defends the left end, where x is negative.
    EXPECT_EQ(frame.people.front().centroid.x < 0, way->leftToRight) << minute;
    changes += side && side != way->leftToRight ? 1 : 0;
    side = way->leftToRight;
  }
  // More than one change would mean that the sides flicker, none that the second half was never
  // reached.
  EXPECT_EQ(changes, 1);
}

/// Whoever opens the match at half time sees no goal before the second half.
TEST(OddTeamsTest, NothingHappensInABreak) {
  // Starts in minute 57, within the break. Two minutes later there is still nothing to tell, five
  // minutes later there is.
  const OddMatch match(57 * 60);
  const auto eventsAfter = [&](int p_minutes) {
    return match.Find("timeline/events", s_now + p_minutes * s_minute).value().Members().size();
  };
  EXPECT_EQ(eventsAfter(2), 0u);
  EXPECT_GT(eventsAfter(5), 0u);
}

/// Somebody has to write down what happens. In the end all of it stands at the time of its document.
TEST(OddTeamsTest, EventsComeLateAndMove) {
  const OddMatch match;
  std::size_t known = 0, moves = 0;
  std::map<std::string, std::int64_t> starts;
  // Looks once a second for five minutes, as an application that listens would see the index
  // change.
  for (std::int64_t now = s_now; now < s_now + 5 * s_minute; now += 1000) {
    const Value index = match.Find("timeline/events", now).value();
    std::map<std::string, std::int64_t> current;
    for (const auto& [name, events] : index.Members()) {
      for (const Value& event : events.Items()) current[event["id"].AsText()] = event["start"].AsInteger();
    }
    // Counts events that were known a second ago and now start at another time. contains() comes
    // first, because the brackets would add an unknown id.
    for (const auto& [id, start] : current) moves += starts.contains(id) && starts[id] != start ? 1 : 0;
    // Events may move but must not vanish, so their number never goes down.
    EXPECT_GE(current.size(), known);
    known = current.size();
    starts = std::move(current);
  }
  EXPECT_GT(known, 5u);
  const std::string events = std::string(sample::SampleDatabase::Matches) + "football/events";
  EXPECT_GE(match.content.Collection(events, s_now + 6 * s_minute).size(), known) << "whoever asks for all gets them";
  EXPECT_GT(moves, 0u);
  for (const auto& [id, start] : starts) {
    const Value event = match.Find("events/" + id, s_now + 6 * s_minute).value();
    // The last start seen in the index may differ from the time in the event's own document by two
    // seconds at most.
    EXPECT_LE(std::abs(ReadRecord<match::MatchEvent>(event).timestamp.ToMilliseconds() - start), 2000) << id;
  }
}

}  // namespace orlax
