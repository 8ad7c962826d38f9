/*
 * Checks how typed values are read from one shared document that holds fitting, null and unfitting
 * fields. The plain getters throw when a value is missing or doesn't fit, the Try forms give
 * nothing, and the default forms give a fallback. Records are more lenient, and a document that
 * doesn't exist behaves like one without fields.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "match_data/DataDocument.h"

using namespace orlax;

namespace {

struct Status {
  int id = 0;
  std::string name;
  ORLAX_RECORD(Status, id, name)
};
struct Match {
  std::string city;
  Status status;
  ORLAX_RECORD(Match, city, status)
};

// The status id is a text on purpose, to test a record member that doesn't fit. "$date" is the
// extended JSON form of a time.
const Value s_content = ParseExtendedJson(R"({
  "city": "Lyon", "count": 3, "none": null, "access": {"open": true},
  "names": ["a", "b"], "status": {"id": "not a number", "name": "live"},
  "at": {"$date": "2024-05-06T14:30:00.250Z"}
})");

}  // namespace

TEST(DataDocumentTest, GivesSingleValues) {
  const DataDocument document("m", s_content);
  EXPECT_EQ(document.GetValue<std::string>("city"), "Lyon");
  EXPECT_EQ(document.GetValue<double>("count"), 3.0);
  EXPECT_TRUE(document.GetValue<bool>("access.open"));
  EXPECT_EQ(document.GetValue<std::vector<std::string>>("names"), (std::vector<std::string>{"a", "b"}));
  // A dotted path walks into maps. "count" is a number, so there is nothing below it and the
  // result is empty, not an error.
  EXPECT_EQ(document.TryGetValue<int>("count.deeper"), std::nullopt);
  EXPECT_FALSE(document.GetValueOrSetDefault<bool>("access.closed"));
  EXPECT_EQ(document.GetValueOrSetDefault("missing", 7), 7);
  // A value of the wrong type counts like a missing one: "Lyon" is no number, so 7 comes back.
  EXPECT_EQ(document.GetValueOrSetDefault("city", 7), 7);
  EXPECT_EQ(document.TryGetValue<std::vector<int>>("city"), std::nullopt);
  // A field that is null is still contained, although it gives no record in GivesRecords.
  EXPECT_TRUE(document.ContainsField("none"));
  EXPECT_FALSE(document.ContainsField("count.deeper"));

  EXPECT_THROW(document.GetValue<int>("missing"), Error);
  EXPECT_THROW(document.GetValue<int>("city"), FormatError);
  try {
    document.GetValue<std::vector<std::string>>("city");
    ADD_FAILURE();
  } catch (const FormatError& error) {
    EXPECT_STREQ(error.what(), "Cannot convert String to List<String>.");
  }
}

TEST(DataDocumentTest, GivesTimes) {
  const DataDocument document("m", s_content);
  EXPECT_EQ(document.GetTimestamp("at").ToIso(), "2024-05-06T14:30:00.250Z");
  // Without a default of its own the call falls back to an empty Timestamp, here because "Lyon" is
  // no time.
  EXPECT_EQ(document.GetTimestampOrSetDefault("city"), Timestamp());
  EXPECT_EQ(document.TryGetTimestamp("missing"), std::nullopt);
  EXPECT_THROW(document.GetTimestamp("count"), Error);
}

TEST(DataDocumentTest, GivesRecords) {
  const DataDocument document("m", s_content);
  const auto match = document.ConvertTo<Match>();
  // ASSERT ends the test here, because the lines below reach into the result.
  ASSERT_TRUE(match);
  EXPECT_EQ(match->city, "Lyon");
  EXPECT_EQ(match->status.id, 0);  // the member that doesn't fit keeps its default
  EXPECT_EQ(match->status.name, "live");
  EXPECT_EQ(document.TryGetClassValue<Status>("status")->name, "live");
  EXPECT_FALSE(document.TryGetClassValue<Status>("none"));
  EXPECT_EQ(document.GetClassValueOrSetDefault("none", Status{5, "off"}).id, 5);
}

TEST(DataDocumentTest, AMissingOneHasNothing) {
  const DataDocument missing;
  EXPECT_FALSE(missing.ConvertTo<Match>());
  EXPECT_FALSE(missing.ContainsField("city"));
  EXPECT_EQ(missing.GetValueOrSetDefault<int>("count"), 0);
  EXPECT_THROW(missing.GetValue<int>("count"), Error);
}

TEST(DataDocumentTest, ACollectionKnowsItsEnd) {
  DataCollection collection;
  EXPECT_EQ(collection.Last(), nullptr);
  collection.Documents = {DataDocument("a", {}), DataDocument("b", {})};
  EXPECT_EQ(collection.Last()->Id, "b");
  EXPECT_EQ(collection.SecondToLast()->Id, "a");
  collection.Documents.pop_back();
  // With one document left there is a last one but none before it.
  EXPECT_EQ(collection.SecondToLast(), nullptr);
}
