/*
 * Checks the path from a text to typed records and back. JSON, its extended form and YAML are read
 * into one common value type, which can be searched, changed and written again, and records take
 * their members from such values by name. Timestamps are tested by themselves first, as both the
 * extended form and the records depend on them. Many tests are tables of a text and what it should
 * give, with errors compared by their message. Texts that are too deep or that grow too large must
 * be refused, not just read slowly.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/documents/Yaml.h"

using namespace orlax;
using testing::HasSubstr;

namespace {

// Right is 5 and not 2, so that its number can't be mistaken for its place in the list.
enum class Side { Unknown, Left, Right = 5 };
ORLAX_ENUM_NAMES(Side, Unknown, Left, Right)

struct SetScore {
  int games = 0;
  // Stays empty when the text has none or null, which differs from a tiebreak of 0.
  std::optional<int> tiebreak;
  ORLAX_RECORD(SetScore, games, tiebreak)
};

struct Document {
  virtual ~Document() = default;
  std::string id = "none";
  ORLAX_RECORD(Document, id)
};

// Has a member of each kind that records must handle, including one from a base. Some defaults
// aren't zero, so a member that was left alone can be told from one that was read as 0.
struct Match : Document {
  std::vector<SetScore> set;
  std::map<int, std::string> courts;
  Side side = Side::Unknown;
  std::uint8_t order = 3;
  float speed = 1.5f;
  bool live = false;
  Timestamp start;
  Value extra;
  // The base's members come first, then these in the order given here; the written text in the
  // tests below depends on it.
  ORLAX_RECORD_FROM(Match, Document, set, courts, side, order, speed, live, start, extra)
};

// Gives a fixed text when nothing is thrown, so tables can list "no error" as an expected result.
// Only what derives from std::exception is caught.
std::string MessageFrom(const std::function<void()>& p_action) {
  try {
    p_action();
  } catch (const std::exception& failure) {
    return failure.what();
  }
  return "no error";
}

}  // namespace

TEST(Timestamp, WritesItsFractionInGroupsOfThreeDigits) {
  EXPECT_EQ(Timestamp(0, 500'000'000).ToString(), "Timestamp: 1970-01-01T00:00:00.500Z");
  EXPECT_EQ(Timestamp(1'715'005'800, 0).ToIso(), "2024-05-06T14:30:00Z");
  // Nanoseconds count forward from the second also before 1970: second -1 is 23:59:59, and the
  // fraction is added to it.
  EXPECT_EQ(Timestamp(-1, 123'456'000).ToIso(), "1969-12-31T23:59:59.123456Z");
  EXPECT_EQ(Timestamp(Timestamp::MinSeconds, 1).ToIso(), "0001-01-01T00:00:00.000000001Z");
  EXPECT_EQ(Timestamp(Timestamp::MaxSeconds, 999'999'999).ToIso(), "9999-12-31T23:59:59.999999999Z");
}

TEST(Timestamp, RefusesWhatIsOutOfRange) {
  // The first second after year 9999. The nanoseconds are wrong too, but the seconds are checked
  // first. The next line tries the last second before year 1.
  EXPECT_EQ(MessageFrom([] { Timestamp(253402300800, -1); }), "Timestamp seconds out of range:253402300800");
  EXPECT_EQ(MessageFrom([] { Timestamp(-62135596801, 0); }), "Timestamp seconds out of range:-62135596801");
  EXPECT_EQ(MessageFrom([] { Timestamp(0, 1'000'000'000); }), "Timestamp nanoseconds out of range:1000000000");
}

TEST(Timestamp, ReadsDatesInTheirUsualForms) {
  // An offset is taken off to reach UTC: 14:30 at +02:00 is 12:30, at -0330 it is 18:00. Dates
  // with slashes have the month first unless they begin with the year, and 12 AM is hour 0. Digits
  // beyond nanoseconds are cut, not rounded, or the last case would move into 1970.
  const std::pair<const char*, const char*> cases[] = {
      {"2024-05-06T14:30:00Z", "2024-05-06T14:30:00Z"},
      {"2024-05-06T14:30:00.25+02:00", "2024-05-06T12:30:00.250Z"},
      {"2024-05-06T14:30:00-0330", "2024-05-06T18:00:00Z"},
      {"2024-05-06 14:30", "2024-05-06T14:30:00Z"},
      {"2024-02-29", "2024-02-29T00:00:00Z"},
      {" 5/6/2024 2:30:15 PM ", "2024-05-06T14:30:15Z"},
      {"05/06/2024 12:00 AM", "2024-05-06T00:00:00Z"},
      {"2024/05/06", "2024-05-06T00:00:00Z"},
      {"Mon, 06 May 2024 14:30:15 GMT", "2024-05-06T14:30:15Z"},
      {"May 6, 2024 2:30 PM", "2024-05-06T14:30:00Z"},
      {"1969-12-31T23:59:59.9999999999Z", "1969-12-31T23:59:59.999999999Z"},
  };
  for (const auto& [text, expected] : cases) {
    const auto time = Timestamp::Parse(text);
    EXPECT_EQ(time ? time->ToIso() : "nothing", expected) << text;
  }
  // Refused are incomplete dates, days and hours that don't exist, an hour without minutes, and
  // text left over after the zone. The first day of year 1 at +02:00 would fall before the
  // earliest time in UTC.
  for (const char* text : {"", "soon", "Monday", "6 May", "2024", "2023-02-29", "2024-13-01", "2024-05-06T25:00",
                           "2024-05-06T14:30:00Zulu", "0001-01-01T00:00+02:00", "13:30 PM", "2024-05-06T14"}) {
    EXPECT_FALSE(Timestamp::Parse(text)) << text;
  }
}

TEST(Timestamp, CutsMillisecondsDownwardsOnBothSidesOfTheEpoch) {
  // Nanoseconds can't be negative, so -1001 ms has to become second -2 plus 999 ms. Cutting
  // towards zero would lose this on the way back.
  for (const std::int64_t milliseconds : {0LL, 1'715'005'800'250LL, -1LL, -1'000LL, -1'001LL}) {
    EXPECT_EQ(Timestamp::FromMilliseconds(milliseconds).ToMilliseconds(), milliseconds);
  }
  EXPECT_LT(Timestamp::FromMilliseconds(-1), Timestamp());
}

TEST(Value, FindsWhatIsInsideAndNothingElse) {
  const Value value = ParseJson(R"({"a": {"b": [10, {"c": null}]}, "": 1, "twice": 1, "twice": 2})");
  EXPECT_EQ(*value.Find("a.b.0"), Value(10));
  // Find tells a null that is there from something that isn't: the first gives a pointer to a null
  // value, the second nullptr.
  EXPECT_TRUE(value.Find("a.b.1.c")->IsNull());
  // An empty path isn't the value itself but the member whose name is empty.
  EXPECT_EQ(*value.Find(""), Value(1));
  for (const char* path : {"a.b.2", "a.b.x", "a.b.-1", "a..b", "a.b.0.c", "x", "a."}) {
    EXPECT_EQ(value.Find(path), nullptr) << path;
  }
  // Of members with the same name, the last one counts.
  EXPECT_EQ(value["twice"], Value(2));
  // Unlike Find, this access gives null for what is missing, so a chain of them needs no checks
  // between.
  EXPECT_TRUE(value["a"]["nothing"]["more"].At(7).IsNull());
  EXPECT_EQ(MessageFrom([&] { value["a"].AsText(); }), "expected a text, found a map");
}

TEST(Value, CopiesShareUntilOneChanges) {
  Value first = Value::Map({{"list", Value::List({1, 2})}, {"name", "Ann"}});
  const Value second = first;
  first.Set("name", "Bea");
  // A value taken out is a copy as well: appending to it reaches neither first nor second, though
  // all three began with the same list.
  Value list = first["list"];
  list.Append(3);
  first.Remove("list");
  EXPECT_EQ(WriteJson(second), R"({"list":[1,2],"name":"Ann"})");
  EXPECT_EQ(WriteJson(first), R"({"name":"Bea"})");
  EXPECT_EQ(WriteJson(list), "[1,2,3]");
}

TEST(Value, EqualMapsMayDifferInOrder) {
  EXPECT_EQ(ParseJson(R"({"a":1,"b":[1.5]})"), ParseJson(R"({"b":[1.5],"a":1})"));
  EXPECT_FALSE(ParseJson(R"({"a":1,"b":2})") == ParseJson(R"({"a":1,"c":2})"));
  EXPECT_FALSE(Value(1) == Value("1"));
}

TEST(Json, WritesWhatItReads) {
  // The texts must come back unchanged: members keep their order, 1.0 keeps its point and so stays
  // a fractional number, and the largest and smallest 64-bit integers lose no digit.
  for (const char* text :
       {R"({"z":1,"a":[true,false,null],"m":{}})", R"(["\"\\\n\t\u0001é😀/"])", "[1.0,0.1,-2.5e-09,1e+300]",
        "[9223372036854775807,-9223372036854775808]", "[]", "12", "\"text\"", "null"}) {
    EXPECT_EQ(WriteJson(ParseJson(text)), text);
  }
  // The byte order mark is skipped. The number is too large for a signed 64-bit integer and
  // becomes a double.
  EXPECT_EQ(ParseJson("\xEF\xBB\xBF[18446744073709551615]"), Value::List({18446744073709551615.0}));
  EXPECT_EQ(ParseJson(R"("\ud83d\ude00")"), Value("😀"));
  // A half without its partner becomes U+FFFD. In the second text the doubled backslash makes the
  // rest plain text, and in the third only the first half stands alone.
  EXPECT_EQ(ParseJson(R"(["\ud83d","\ude00 \\ud83d","\ud83d\ud83d\ude00"])"),
            Value::List({"\uFFFD", "\uFFFD \\ud83d", "\uFFFD😀"}));  // halves of characters
  EXPECT_EQ(WriteJson(ParseJson(R"({"a":[1,{}],"b":[]})"), JsonStyle::Indented),
            "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": []\n}");
}

TEST(Json, WritesNothingThatItCantReadAgain) {
  const double infinity = std::numeric_limits<double>::infinity();
  // JSON has no infinity or NaN, and the fourth text isn't valid UTF-8; its lone byte comes back
  // as é. The length is given for the last text because it would otherwise end at its zero.
  const Value odd = Value::List({infinity, -infinity, std::nan(""), "caf\xE9", std::string("\0", 1)});
  const Value again = ParseJson(WriteJson(odd));
  EXPECT_EQ(ReadRecord<double>(again.At(1)), -infinity);
  EXPECT_TRUE(std::isnan(ReadRecord<double>(again.At(2))));
  EXPECT_EQ(again.At(3), Value("café"));
  EXPECT_EQ(again.At(4), odd.At(4));
}

TEST(Json, SaysWhereATextIsWrong) {
  // Positions count from 1 and name the first thing that doesn't fit: in the first case that is
  // the 3 after the missing comma.
  const std::pair<const char*, const char*> cases[] = {
      {"{\"a\": 1,\n \"b\": [1, 2 3]}", "line 2, column 13"},
      {"{\"a\": [1, 2", "can't be read"},
      {"<html>", "line 1, column 1"},
      {"", "no JSON found"},
      {"[\"abc", "never closed"},
      {"[1] 2", "line 1, column 5"},
      {"[01]", "line 1, column 2"},
      {"{\"a\":1,}", "line 1, column 8"},
      {"[\"\xFF\"]", "UTF-8"},
      {"[truu]", "line 1, column 2"},
  };
  for (const auto& [text, expected] : cases) {
    // The text gets a new name in the capture because lambdas can't capture structured bindings
    // before C++20.
    EXPECT_THAT(MessageFrom([&, json = text] { ParseJson(json); }), HasSubstr(expected)) << text;
    EXPECT_THROW(ParseJson(text), FormatError);
  }
}

TEST(Documents, RefuseToNestTooDeep) {
  const auto nested = [](std::size_t p_depth) { return std::string(p_depth, '[') + std::string(p_depth, ']'); };
  EXPECT_EQ(WriteJson(ParseJson(nested(200))), nested(200));
  EXPECT_EQ(WriteJson(ParseYaml(nested(200)).at(0)), nested(200));
  // 300 is just past what is accepted; 100,000 levels would exhaust the stack of a reader that
  // calls itself for each level without a limit.
  for (const std::size_t depth : {300u, 100'000u}) {
    EXPECT_THROW(ParseJson(nested(depth)), FormatError);
    EXPECT_THROW(ParseYaml(nested(depth)), FormatError);
    EXPECT_THROW(ParseJson(std::string(depth, '[')), FormatError);
  }
}

TEST(ExtendedJson, GivesTypedValues) {
  const Timestamp time = Timestamp::FromMilliseconds(1'715'005'800'250);
  // Dates come as text, as a number of milliseconds or as a number wrapped in text, and bytes in
  // two layouts; AAH/ is base64 for 0, 1, 255. The date with the largest integer is beyond year
  // 9999 and therefore stays a map.
  const std::pair<const char*, Value> cases[] = {
      {R"({"$date": "2024-05-06T14:30:00.25Z"})", time},
      {R"({"$date": "2024-05-06T16:30:00.25+02:00"})", time},
      {R"({"$date": 1715005800250})", time},
      {R"({"$date": {"$numberLong": "1715005800250"}})", time},
      {R"({"$date": {"$numberLong": "-1"}})", Timestamp::FromMilliseconds(-1)},
      {R"({"$numberInt": "7"})", 7},
      {R"({"$numberDouble": "7"})", 7.0},
      {R"({"$oid": "65f0"})", "65f0"},
      {R"({"$binary": {"base64": "AAH/", "subType": "00"}})", Value::ByteList{0, 1, 255}},
      {R"({"$binary": "AAH/", "$type": "00"})", Value::ByteList{0, 1, 255}},
      // What makes no sense stays as it came.
      {R"({"$date": "soon"})", Value::Map({{"$date", "soon"}})},
      {R"({"$date": 9223372036854775807})", Value::Map({{"$date", INT64_MAX}})},
      {R"({"$set": {"a": 1}})", Value::Map({{"$set", Value::Map({{"a", 1}})}})},
  };
  for (const auto& [text, expected] : cases) {
    EXPECT_EQ(ParseExtendedJson(text), expected) << text;
  }
  // The plain reader gives these wrappers no meaning.
  EXPECT_TRUE(ParseJson(cases[0].first).IsMap());
  const Value all = Value::List({time, Value::ByteList{1, 2}, 1.5, std::numeric_limits<double>::infinity()});
  EXPECT_EQ(ParseExtendedJson(WriteExtendedJson(all)), all);
}

TEST(Yaml, ReadsAllDocumentsOfAStream) {
  // Quoted scalars are always texts. Unquoted ones become numbers only in a plain form: 23.77
  // does, while 007, 1.10, .5 and nan stay as written, so that codes and versions keep their
  // zeros. The key 12 becomes a text.
  const auto documents = ParseYaml(R"(
version: 3
live: false
end: 1700000060000
path: chunks/$Index$.bin
metadata:
  size: { width: 23.77, height: ~ }
  list:
    - "12"
    - 007
    - 1.10
    - .5
    - nan
    - 'true'
12: number
---
second
)");
  ASSERT_EQ(documents.size(), 2u);
  EXPECT_EQ(WriteJson(documents[0]),
            R"({"version":3,"live":false,"end":1700000060000,"path":"chunks/$Index$.bin",)"
            R"("metadata":{"size":{"width":23.77,"height":null},"list":["12","007","1.10",".5","nan","true"]},)"
            R"("12":"number"})");
  EXPECT_EQ(documents[1], Value("second"));
  EXPECT_TRUE(ParseYaml("").empty());
}

TEST(Yaml, SaysWhereATextIsWrong) {
  EXPECT_THAT(MessageFrom([] { ParseYaml("a: 1\nb: [1, 2\nc: 3"); }), HasSubstr("YAML can't be read in line 3"));
  EXPECT_THROW(ParseYaml("a: b: c"), FormatError);
  EXPECT_THROW(ParseYaml("[1, 2]: x"), FormatError);
}

TEST(Yaml, RepeatsWhatAnAliasNamesButNotEndlessly) {
  EXPECT_EQ(WriteJson(ParseYaml("a: &x {b: 1}\nc: *x").at(0)), R"({"a":{"b":1},"c":{"b":1}})");
  std::string bomb = "a0: &a0 [x]\n";
  std::string chain = bomb;
  // Each level of bomb names the one before twice, so level i would hold 2^i copies of x. In chain
  // each names it once, which doesn't grow in that way but nests one level deeper each time, up to
  // 400.
  for (int i = 1; i < 400; ++i) {
    const std::string name = "a" + std::to_string(i);
    const std::string before = "*a" + std::to_string(i - 1);
    bomb += name + ": &" + name + " [" + before + " , " + before + " ]\n";
    chain += name + ": &" + name + " [" + before + " ]\n";
  }
  EXPECT_THROW(ParseYaml(bomb), FormatError);
  EXPECT_THROW(ParseYaml(chain), FormatError);

  // Neither deep nor many values, but about 100 kB of text would become 10 MB, so the length of
  // repeated texts has to count as well.
  std::string letters = "a: &a " + std::string(100'000, 'x') + "\nb: [*a";
  for (int i = 0; i < 100; ++i) letters += ", *a";
  EXPECT_THROW(ParseYaml(letters + "]"), FormatError);
}

TEST(Record, ReadsMembersByName) {
  // The id inside surplus must not reach the record, and the text "4" is accepted for a number.
  // The start needs the extended reader, which turns the wrapped 1500 into a timestamp.
  const Match match = ReadRecord<Match>(ParseExtendedJson(R"({
    "surplus": {"id": "wrong"}, "live": true, "id": "m1", "start": {"$date": 1500},
    "set": [{"games": 6, "tiebreak": 7}, {"games": "4"}], "courts": {"2": "Centre"}, "side": "Right",
    "extra": [1, {"a": 2}]})"));
  EXPECT_EQ(match.id, "m1");
  ASSERT_EQ(match.set.size(), 2u);
  EXPECT_EQ(match.set[0].tiebreak, 7);
  EXPECT_EQ(match.set[1].games, 4);
  EXPECT_EQ(match.set[1].tiebreak, std::nullopt);
  EXPECT_EQ(match.courts.at(2), "Centre");
  EXPECT_EQ(match.side, Side::Right);
  EXPECT_EQ(match.order, 3) << "missing members keep their default";
  EXPECT_TRUE(match.live);
  EXPECT_EQ(match.start.ToMilliseconds(), 1500);
  // An enum is written as its number and an empty optional as null. The reader takes both, as well
  // as the enum's name, so the round trip below gives an equal record.
  EXPECT_EQ(WriteJson(WriteValue(match)),
            R"({"id":"m1","set":[{"games":6,"tiebreak":7},{"games":4,"tiebreak":null}],"courts":{"2":"Centre"},)"
            R"("side":5,"order":3,"speed":1.5,"live":true,"start":"1970-01-01T00:00:01.500Z","extra":[1,{"a":2}]})");
  EXPECT_EQ(ReadRecord<Match>(ParseJson(WriteJson(WriteValue(match)))), match);
  EXPECT_FALSE(match == Match());
}

TEST(Record, ALenientReaderLeavesOutWhatDoesntFit) {
  const Value value = ParseJson(R"({"order": 256, "speed": "fast", "side": "Up", "live": [], "start": "soon",
    "set": [{"games": 1.5, "tiebreak": {}}, 7, {"games": 2}], "courts": {"one": "x", "1": "y"}, "id": "kept"})");
  Match expected;
  expected.id = "kept";
  // A misfit costs as little as possible: the first set stays with its defaults, the 7 is dropped
  // since it can't be a record at all, and the third is kept.
  expected.set = {SetScore(), SetScore{2, {}}};
  expected.courts = {{1, "y"}};
  EXPECT_EQ(ReadRecord<Match>(value), expected);
  EXPECT_EQ(ReadRecord<Match>(Value::List({1})), Match());
}

TEST(Record, AStrictReaderNamesTheFirstMisfit) {
  // The message gives the path to the misfit, with list places counted from 0, or "document" for
  // the whole. 1e39 fits a double but not a float, whose limit is about 3.4e38. The last case
  // shows what isn't a misfit: null for any of these members, TRUE in capitals and spaces around a
  // number.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"set": [{"games": 1}, {"games": 1.5}]})", "set[1].games: expected a whole number, found 1.5"},
      {R"({"order": 256})", "order: expected a whole number from 0 to 255, found 256"},
      {R"({"order": -1})", "order: expected a whole number from 0 to 255, found -1"},
      {R"({"order": 1e30})", "order: expected a whole number, found 1e+30"},
      {R"({"order": "12x"})", "order: expected a whole number, found \"12x\""},
      {R"({"speed": 1e39})", "speed: expected a number of single precision, found 1e+39"},
      {R"({"courts": {"a": "b"}})", "courts.a: expected a whole number, found \"a\""},
      {R"({"side": "Up"})", "side: expected the name of a known value, found \"Up\""},
      {R"({"set": {}})", "set: expected a list, found a map"},
      {R"({"id": [1]})", "id: expected a text, found a list"},
      {"[]", "document: expected a map, found a list"},
      {R"({"id": null, "order": null, "set": null, "side": null, "live": "TRUE", "speed": " 2.5 "})", "no error"},
  };
  for (const auto& [text, expected] : cases) {
    const Value value = ParseJson(text);
    EXPECT_EQ(MessageFrom([&] { ReadRecord<Match>(value, Reading::Strict); }), expected) << text;
  }
}

TEST(Record, MatchesNamesInAnyCaseWhenAsked) {
  const Value value = ParseJson(R"({"ID": "a", "Order": 7})");
  // Without the third argument names must match exactly, so "ID" is passed over and the default
  // stays.
  EXPECT_EQ(ReadRecord<Match>(value).id, "none");
  const auto match = ReadRecord<Match>(value, Reading::Strict, true);
  EXPECT_EQ(match.id, "a");
  EXPECT_EQ(match.order, 7);
}
