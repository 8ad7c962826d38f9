/*
 * Alters sample documents so that a client meets data that comes late, lacks something or is put
 * differently. A table pairs a match and a path pattern with a function that edits the document in
 * place. Apply runs the rows that fit, in the table's order, and NextChange searches the same
 * table for the next moment at which a document becomes another one. The time limits inside the
 * functions and those in the table belong together: if one is changed, the other has to follow.
 */
#include "sample_match/MatchOddities.h"

#include "engine/documents/Yaml.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/TrackingFiles.h"

namespace orlax::sample {

namespace {

using MatchOddities::Occasion;

constexpr std::int64_t Minute = 60'000;
// After the service's start
constexpr std::int64_t LatePlayer = 20'000, Kickoff = 15 * Minute;

void ComesLate(Value& p_document, const Occasion& p_occasion) {
  // At exactly 20,000 ms after the start the document is there, which is also the time that the
  // table's row gives to NextChange.
  if (p_occasion.now < p_occasion.started + LatePlayer) p_document = Value();
}

void HasNoPhoto(Value& p_document, const Occasion&) {
  p_document.Set("images", Value::List());
}

void HasUnknownSkinColor(Value& p_document, const Occasion&) {
  p_document.Set("skinColor", "rosy");
}

void LacksSecondSet(Value& p_document, const Occasion&) {
  SetField(p_document, "set.2", std::nullopt);
}

void LacksWinners(Value& p_document, const Occasion&) {
  SetField(p_document, "global.winners", std::nullopt);
}

void HasPointWithoutEnd(Value& p_document, const Occasion&) {
  // The row's pattern fits the documents of several sets, so the point is looked up first; a
  // document without it stays as it is.
  if (p_document.Find("games.2.points.1")) SetField(p_document, "games.2.points.1.end", std::nullopt);
}

void HasServeWithoutBounce(Value& p_document, const Occasion&) {
  // The list is changed apart and then put back under its path. It must hold at least one shot,
  // since front() takes the first.
  Value shots = p_document["contestantA"]["player1"]["global"]["shots"];
  SetField(shots.ChangeItems().front(), "coordinates.bounce", std::nullopt);
  SetField(p_document, "contestantA.player1.global.shots", shots);
}

void HoldsItsManifest(Value& p_document, const Occasion& p_occasion) {
  // Needs a manifest that can be found at `now`, and takes the first document of its YAML.
  const auto manifest = TrackingFiles().Find(p_occasion.match, false, "manifest.yaml", p_occasion.now);
  p_document.Set("manifest", ParseYaml(*manifest).front());
}

void TellsAccessWithoutStatus(Value& p_document, const Occasion& p_occasion) {
  Value accessibility = p_document["accessibility"];
  accessibility.Remove("status");
  // The comparison is strict: 900,000 ms after the start access is still open, at 900,001 it is
  // blocked. Hence the `Kickoff + 1` in the table.
  accessibility.Set("accessBlocked", p_occasion.now > p_occasion.started + Kickoff);
  accessibility.Set("videos", Value::List({Value::Map({{"isDefault", true},
                                                       {"language", "English"},
                                                       {"countryCode", "GB"},
                                                       {"catalogAvailable", true},
                                                       {"liveAvailable", false},
                                                       {"live180Available", false},
                                                       {"catchUpAvailable", false}})}));
  p_document.Set("accessibility", std::move(accessibility));
}

void IsYetToBegin(Value& p_document, const Occasion& p_occasion) {
  // The kickoff hangs on the service's start and not on `now`, so the document stays the same from
  // one request to the next and its row needs no time of change.
  const Value kickoff = Date(p_occasion.started + Kickoff);
  p_document.Set("period", Value::Map({{"id", 16}}));
  p_document.Set("kickoff", kickoff);
  p_document.Set("start", kickoff);
  p_document.Set("status", Named(1, "Scheduled"));
  p_document.Set("winner", "");
  p_document.Remove("end");
}

void LacksContestantsAndAccess(Value& p_document, const Occasion&) {
  for (const char* name : {"contestantA", "contestantB", "accessibility"}) p_document.Remove(name);
}

void HasTextsForNumbers(Value& p_document, const Occasion&) {
  // The types are swapped on purpose: the id is a text and the name a number.
  p_document.Set("status", Value::Map({{"id", "four"}, {"name", 4}}));
  p_document.Set("category", "men");
  p_document.Set("kickoff", Value::Map({{"timestamp", 0}, {"dateTime", "2025-06-15 15:00"}}));
  p_document.Set("start", Value::Map({{"timestamp", "soon"}, {"dateTime", "soon"}}));
}

struct Oddity {
  std::string_view match;
  std::string_view path;  // "*" stands for anything; the match's own document has none
  /// Makes none of a document that isn't there yet.
  void (*apply)(Value& p_document, const Occasion& p_occasion);
  std::int64_t changesAfter = 0;  // the service's start; 0 for never
};

// Rows for the same document build on each other from top to bottom. ComesLate stands before the
// other rows of its player, so that these only get a document that is there.
constexpr Oddity s_oddities[] = {
    {"womens", "players/1004", ComesLate, LatePlayer},
    {"womens", "players/1004", HasNoPhoto},
    {"womens", "players/1004", HasUnknownSkinColor},
    {"womens", "heatmaps/*/1004", LacksSecondSet},
    {"womens", "playerStats/*/1003", LacksWinners},
    {"womens", "pointByPoint/sets/*", HasPointWithoutEnd},  // can't be replayed
    {"womens", "3DVisus/firstServe", HasServeWithoutBounce},
    {"doubles", "externalData/config/trackingStreams/*", HoldsItsManifest},
    {"older", "", TellsAccessWithoutStatus, Kickoff + 1},
    {"older", "", IsYetToBegin},
    {"broken", "", LacksContestantsAndAccess},
    {"broken", "", HasTextsForNumbers},
};

}  // namespace

std::optional<Value> MatchOddities::Apply(std::string_view p_match, std::string_view p_path, const Occasion& p_occasion,
                                          Value p_document) {
  for (const Oddity& oddity : s_oddities) {
    if (oddity.match == p_match && FitsPath(p_path, oddity.path)) oddity.apply(p_document, p_occasion);
    // Checked after each row and not just at the end, so that no later function has to edit a null
    // value. A document that comes in as null ends here too.
    if (p_document.IsNull()) return std::nullopt;
  }
  return p_document;
}

std::optional<std::int64_t> MatchOddities::NextChange(std::string_view p_match, std::int64_t p_started,
                                                      std::int64_t p_after) {
  std::optional<std::int64_t> next;
  for (const Oddity& oddity : s_oddities) {
    const std::int64_t time = p_started + oddity.changesAfter;
    // Only times strictly after p_after count, so a caller can pass the last result to get on.
    // With a start of 0, "womens" gives 20,000 for a p_after of 0, and nothing for 20,000.
    if (oddity.match == p_match && oddity.changesAfter != 0 && time > p_after && (!next || time < *next)) next = time;
  }
  return next;
}

}  // namespace orlax::sample
