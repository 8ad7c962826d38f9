/*
 * Checks the matches that SampleDatabase offers beside the one it is given, and the language of
 * the texts in its documents. The time is passed with each read, so the same document can be seen
 * at Now and some minutes later. The second test reads the same documents before and after a
 * change of language, which shows that their words are chosen when they are read.
 */
#include <gtest/gtest.h>

#include "engine/documents/Json.h"
#include "sample_match/SampleDatabase.h"
#include "support/TestWorld.h"
#include "tracking_api/ManifestReader.h"

using namespace orlax;

// In milliseconds, like the offsets that are added to it below.
static constexpr std::int64_t Now = 1'760'000'000'000;

TEST(SampleDatabaseTest, HasOtherMatchesWithWhatElseOccurs) {
  // 1,800,000 milliseconds are half an hour, so at Now the final is still to come and has no set
  // document.
  const SampleMatch match(1, Now + 1'800'000);
  const sample::SampleDatabase database(match, {.face = SampleService::Face::NotStarted}, "http://here", Now);
  const auto read = [&](const std::string& p_path, std::int64_t p_time = Now) {
    const auto document = database.Document(sample::SampleDatabase::Matches + p_path, p_time);
    // A path without a document gives a null value, which lets the checks below treat absence like
    // any other answer.
    return document ? *document : Value();
  };
  EXPECT_EQ(read("final")["status"]["id"], Value(1));
  EXPECT_EQ(read("final")["accessibility"]["status"]["default"], Value("live-upcoming"));
  EXPECT_TRUE(read("final/pointByPoint/sets/1/live").IsNull());

  // This match is in its second set: it has no end yet.
  const Value womens = read("womens/matchInfo/live");
  EXPECT_EQ(womens["current"]["set"], Value("2"));
  EXPECT_TRUE(womens["end"].IsNull());
  // Only one of the two players has a document in the collection.
  EXPECT_EQ(database.Collection(sample::SampleDatabase::Matches + std::string("womens/players"), Now).size(), 1u);
  EXPECT_EQ(read("womens/players/1004", Now + 30'000)["images"].Size(), 0u);
  // One player has heatmaps for both sets, the other for a single one, so readers can't expect
  // both to have the same sets.
  EXPECT_EQ(read("womens/heatmaps/live/items/1003")["set"].Size(), 2u);
  EXPECT_EQ(read("womens/heatmaps/live/items/1004")["set"].Size(), 1u);

  const Value doubles = read("doubles");
  EXPECT_EQ(doubles["contestantB"]["player2"]["id"], Value("1006"));
  // The doubles are over before Now and have four players, two for each side.
  EXPECT_LT(doubles["end"]["timestamp"].AsTime().ToMilliseconds(), Now);
  EXPECT_EQ(database.Collection(sample::SampleDatabase::Matches + std::string("doubles/players"), Now).size(), 4u);

  const Value stream = read("doubles/externalData/config/trackingStreams/stream3D");
  EXPECT_TRUE(ManifestReader(stream["manifest"], 3, Reading::Strict).IsValid());

  // The same document at two times: access to this match is open at Now and blocked 20 minutes
  // later.
  const Value older = read("older"), closed = read("older", Now + 20 * 60'000);
  EXPECT_TRUE(older["accessibility"]["status"].IsNull());
  EXPECT_EQ(older["accessibility"]["accessBlocked"], Value(false));
  EXPECT_EQ(closed["accessibility"]["accessBlocked"], Value(true));
  EXPECT_EQ(older["period"]["id"], Value(16));
  EXPECT_TRUE(read("broken")["contestantA"].IsNull());
  EXPECT_TRUE(read("nobody").IsNull());
}

class DocumentWordsTest : public TestWorld {};  // where the application's texts are

TEST_F(DocumentWordsTest, AreInTheViewersLanguage) {
  const SampleMatch match;
  const sample::SampleDatabase database(match, {.current = "football"}, "http://here", Now);
  // Fetches the document anew with each call, so that a change of language can show.
  const auto halves = [&] {
    const auto breaks = database.Document(
        std::string(sample::SampleDatabase::Matches) + "football/arVisus/defensiveLineBreakPeriod", Now);
    return breaks->Members().back().second.At(1)["period"]["name"].AsText();
  };
  const auto isTold = [&](const std::string& p_insight) {
    const auto set =
        database.Document(std::string(sample::SampleDatabase::Matches) + "doubles/pointByPoint/sets/1/live", Now);
    // Searches the whole document as text, wherever in the set the insight stands.
    return WriteJson(*set).find(p_insight) != std::string::npos;
  };
  EXPECT_EQ(halves(), "First half");
  EXPECT_TRUE(isTold("11-shot rally"));
  database.Translations("FrenchTranslations.txt");
  EXPECT_EQ(halves(), "Première mi-temps");
  EXPECT_TRUE(isTold("Échange de 11 coups"));
  // Searched without a number, so that a rally of any length left in English would be found.
  EXPECT_FALSE(isTold("-shot rally"));
}
