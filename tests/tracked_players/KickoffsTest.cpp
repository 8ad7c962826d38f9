/*
 * Checks which kickoff time listeners are told when the match data brings a date, an offset, both
 * or neither. SetUp puts a fake database behind the match data, starts the reception for the
 * session "3D" and lets one listener write what it hears into a string. The tests then change the
 * config document through Set and compare that string, in which times stand as milliseconds after
 * the kickoff of the match.
 */
#include "match_data/DataApiManager.h"
#include "match_data/FakeDatabase.h"
#include "match_data/MatchKeys.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "support/TestWorld.h"
#include "tracked_players/Kickoffs.h"

namespace orlax {
namespace {

class KickoffsTest : public TestWorld {
 public:
  // Milliseconds since 1970, which is 15:06:40 UTC on 15 June 2025; the dates in the tests are
  // chosen around it.
  static constexpr std::int64_t Match = 1'750'000'000'000;
  static constexpr const char* Path = "competitions/c/calendars/k/matches/7/externalData/config";

  void SetUp() override {
    // The database manager takes the ownership, so a plain pointer is kept for Set to write
    // through.
    auto backend = std::make_unique<FakeDatabase>();
    database = backend.get();
    DatabaseManager::SetInstance(std::move(backend));
    DataApiBuilderOptions options;
    options.dataSource = DataSource::MongoDB;
    options.dataToRetrieve = std::make_shared<DataTable>(MatchKeys::Main());
    auto& api = SceneObject::Create("Data").AddComponent<DataApiManager>();
    api.Build(options);
    // These three ids are the ones within Path; with others, Set would write to a document of
    // another match.
    api.SetCurrentMatchConfig({.competitionId = "c", .calendarId = "k", .matchId = "7"});

    const auto infos = std::make_shared<DependantInfoManagerOptions>();
    infos->AdditionalInfos.NeedsKickoffs = true;
    Builder<DependantInfoManager>::Build("3D", infos)->StartReception();
    Frame();
    // A kickoff ten seconds after Match is noted as "10000 ", with "first " before it if it came
    // through the first callback.
    const auto note = [this](const char* p_kind) {
      return [this, p_kind](std::int64_t p_kickoff) { heard += p_kind + std::to_string(p_kickoff - Match) + " "; };
    };
    kickoff.ListenToKickoff("3D", Match, note("first "), note(""));
  }
  void Set(const char* p_date, std::int64_t p_offset) {
    database->Set(Path, Value::Map({{"synchroKickoffDate", p_date}, {"synchroOffset", p_offset}}));
  }

  FakeDatabase* database = nullptr;
  CatchupDataKickoff kickoff;
  std::string heard;
};

TEST_F(KickoffsTest, ASourceWithoutADateStartsWithTheMatchAndItsFirstOffset) {
  Set("", 500);
  EXPECT_EQ(heard, "first 0 ");
  EXPECT_FALSE(kickoff.KickoffReceived());

  // The offset of 500 counts for a listener that begins after it came, while the one from SetUp
  // stays at 0.
  CatchupDataKickoff later;
  later.ListenToKickoff("3D", Match, {later, [](std::int64_t p_kickoff) { EXPECT_EQ(p_kickoff, Match + 500); }}, {});
  Set("", std::numeric_limits<std::int64_t>::max());  // nobody means that
  later.StopListeningToKickoff();
  later.ListenToKickoff("3D", Match, {later, [](std::int64_t p_kickoff) { EXPECT_EQ(p_kickoff, Match); }}, {});
}

TEST_F(KickoffsTest, ADateIsInUniversalTimeAndStays) {
  clock.SetUtcOffset(120);
  Set("2025-06-15T15:06:50", 0);  // ten seconds later
  // The same moment as before, now with its zone, so nothing new is heard.
  Set("2025-06-15T15:06:50Z", 0);
  Set("2025-06-15T15:06:50Z", -50);
  EXPECT_EQ(heard, "first 0 10000 9950 ");
  // An empty date does not take back the one that is known.
  Set("", 0);
  EXPECT_EQ(heard, "first 0 10000 9950 ");
  kickoff.StopListeningToKickoff();
  Set("2025-06-15T15:07:00Z", 0);
  EXPECT_EQ(heard, "first 0 10000 9950 ");
}

TEST_F(KickoffsTest, WithoutADateItMovesWithTheMatch) {
  // The answer is how far the kickoff moved, here by the whole minute.
  EXPECT_EQ(kickoff.OnMatchKickoffUpdated(Match + 60'000), 60'000);
  Set("", 500);
  EXPECT_EQ(heard, "first 0 ");
  Set("2025-06-15T15:06:50Z", 0);
  // With a date the kickoff no longer follows the match; otherwise this would be -60000.
  EXPECT_EQ(kickoff.OnMatchKickoffUpdated(Match), 0);
}

}  // namespace
}  // namespace orlax
