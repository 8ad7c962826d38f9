/*
 * Drives a retriever of timed entries with a clock and a database that the test controls. The
 * fixture writes documents whose keys are milliseconds of the match, and its listeners append each
 * notice to one string: +name for new, old>new for changed, -name for removed. A test writes,
 * moves the clock, lets frames run until the answers have arrived and then compares that string,
 * which reading empties.
 */
#include "multisport/TimelineWorld.h"
#include "multisport/data/TimestampedDataRetriever.h"

namespace orlax {
namespace {

struct Entry {
  std::string name;
  ORLAX_RECORD(Entry, name)
};
using Retriever = TimestampedDataRetriever<Entry>;

class TimestampedDataTest : public TimelineWorld {
 public:
  std::shared_ptr<TimestampedDataRetrieverOptions> Options(bool p_followsClock, bool p_isLive = false) {
    const auto options = std::make_shared<TimestampedDataRetrieverOptions>();
    options->collectionId = "arVisus";
    options->documentId = "zones";
    options->isLive = p_isLive;
    if (p_followsClock) {
      options->timestampController = playback;
      options->synchroController = synchro;
    }
    return options;
  }
  void Listen(Retriever& p_retriever, const std::string& p_id = "test", bool p_refresh = true) {
    p_retriever.RegisterToNewData(
        p_id, [this](const Entry& p_entry) { seen += "+" + p_entry.name; }, p_refresh);
    p_retriever.RegisterToUpdateData(
        p_id, [this](const Entry& p_old, const Entry& p_new) { seen += p_old.name + ">" + p_new.name; });
    p_retriever.RegisterToRemoveData(p_id, [this](const Entry& p_entry) { seen += "-" + p_entry.name; });
  }
  void Write(const std::string& p_document) {
    database->Set(At("/arVisus/zones"), Json(p_document));
    Settle();
  }
  std::string Seen() { return std::exchange(seen, {}); }

  std::string seen;
};

TEST_F(TimestampedDataTest, EntriesComeAndGoWithTheClock) {
  // At second 100 only a is due. One second more passes b at 100500, and the jump to second 200
  // passes c. The order within the document plays no part.
  Write("{'id': 'zones', '90000': {'name': 'a'}, '110000': {'name': 'c'}, '100500': {'name': 'b'}}");
  const auto retriever = Builder<Retriever>::Build("one", Options(true));
  Listen(*retriever);
  Settle();
  EXPECT_EQ(Seen(), "+a");
  Advance(1);
  EXPECT_EQ(Seen(), "+b");
  Seek(200'000);
  EXPECT_EQ(Seen(), "+c");
  Seek(95'000);
  EXPECT_EQ(Seen(), "-c-b") << "the newest one goes first";
  playback->SetSpeed(0);
  Advance(30);
  EXPECT_EQ(Seen(), "") << "the clock stands";
}

TEST_F(TimestampedDataTest, ADocumentMayChangeWhatIsPast) {
  Write("{'90000': {'name': 'a'}, '95000': {'name': 'b'}, '300000': {'name': 'z'}}");
  const auto retriever = Builder<Retriever>::Build("one", Options(true, true));
  Listen(*retriever);
  Settle();
  playback->SetSpeed(0);
  Settle();
  Seen();
  // The clock stands at 100000, so the changed b is told as b>B, while y and Z lie ahead and stay
  // silent.
  Write("{'90000': {'name': 'a'}, '95000': {'name': 'B'}, '120000': {'name': 'y'}, '300000': {'name': 'Z'}}");
  EXPECT_EQ(Seen(), "b>B");
  Write("{'90000': {'name': 'a'}, '95000': {'name': 'B'}, '120000': {'name': 'Y'}, '300000': {'name': 'Z'}}");
  EXPECT_EQ(Seen(), "") << "the clock hasn't come there yet";
  // Entries that vanish are told even if the clock never reached them, as Y and Z. Of the new ones
  // d at 99000 comes before c, and c at exactly 100000 counts as due.
  Write("{'90000': {'name': 'a'}, '100000': {'name': 'c'}, 'soon': {'name': 'x'}, '99000': {'name': 'd'}}");
  EXPECT_EQ(Seen(), "-B-Y-Z+d+c") << "one that can't be read leaves the others alone";
  EXPECT_EQ(CountLog("Timestamp is not a long", LogLevel::Error), 1);
  // An entirely empty document changes nothing, whereas one that holds just its id removes every
  // entry.
  Write("{}");
  EXPECT_EQ(Seen(), "");
  Write("{'id': 'zones'}");
  EXPECT_EQ(Seen(), "-a-d-c");
}

TEST_F(TimestampedDataTest, ANewListenerAloneHearsThePast) {
  Write("{'90000': {'name': 'a'}}");
  const auto retriever = Builder<Retriever>::Build("one", Options(true));
  Listen(*retriever);
  Settle();
  Seen();
  Listen(*retriever, "another");
  EXPECT_EQ(Seen(), "+a");
  // An id in use keeps its first handlers: each of the three registrations is refused with a
  // warning, and nothing is replayed.
  Listen(*retriever, "another");
  EXPECT_EQ(Seen(), "");
  EXPECT_EQ(CountLog("with id another is already set. Unregister first !", LogLevel::Warning), 3);
}

TEST_F(TimestampedDataTest, QuestionsAreAnsweredEachOnItsOwn) {
  const auto retriever = Builder<Retriever>::Build("one", Options(false));
  const auto note = [this](const Entry* p_entry) { seen += p_entry ? p_entry->name : "-"; };
  retriever->GetData(note, 90'000, false);
  EXPECT_EQ(Seen(), "") << "nothing was read yet";
  database->documents[At("/arVisus/zones")] = Json("{'90000': {'name': 'a'}, '95000': {'name': 'b'}}");
  retriever->GetData(note, 94'999, true);
  // Asked with false before the data has arrived, as the very first one was, so four questions
  // give three answers: a for 94999, b for 95000 and null for 89999, which lies before the first
  // entry.
  retriever->GetData(note, 95'000, false);
  retriever->GetData(note, 95'000, true);
  retriever->GetData(note, 89'999, true);
  Settle();
  EXPECT_EQ(Seen(), "ab-");
  EXPECT_EQ(database->ListenerCount(), 0u);
}

TEST_F(TimestampedDataTest, UsersShareARetrieverUntilTheLastOneLeaves) {
  const auto first = Builder<Retriever>::Build("one", Options(true));
  // Two Options objects with equal contents lead to one retriever.
  const auto second = Builder<Retriever>::Build("two", Options(true));
  EXPECT_EQ(first, second);
  Builder<Retriever>::Destroy("one");
  EXPECT_EQ(database->ListenerCount(), 1u);
  EXPECT_TRUE(second);
  Builder<Retriever>::Destroy("two");
  Frame();
  EXPECT_EQ(database->ListenerCount(), 0u);
}

}  // namespace
}  // namespace orlax
