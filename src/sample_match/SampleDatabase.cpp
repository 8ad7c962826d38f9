/*
 * Answers requests for documents, collections and tracking files of the sample matches. A path
 * leads through Original to the configuration, the selections or a match's Fixture, which is made
 * on first use and kept; its document is translated, given its oddities by Told and then altered
 * by replacements and field changes. Matches are made late as well, and FindStream mostly knows
 * the folders of those that exist already. The caller passes the present time, while the start
 * time fixed in the constructor places the live matches.
 */
#include "sample_match/SampleDatabase.h"

#include <algorithm>
#include <charconv>

#include "engine/files/Files.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/DocumentWords.h"
#include "sample_match/MatchOddities.h"
#include "sample_match/Moments.h"
#include "sample_match/teams/TeamDocuments.h"
#include "sample_match/teams/WholeTeamMatch.h"

namespace orlax::sample {

namespace {

// The tennis matches, in the order in which the collection of matches lists them. Team matches are
// found by their id but are not listed.
constexpr std::string_view s_matches[] = {"final", "womens", "doubles", "older", "broken", "MS001"};
constexpr std::int64_t Minute = 60'000;

}  // namespace

// A match with its documents, kept for as long as the database lives. The match itself belongs to
// the database or to whoever passed it in.
struct SampleDatabase::Fixture {
  std::string id;
  const ITrackedMatch* match;
  std::unique_ptr<const IMatchDocuments> documents;
  /// Documents of a finished match are those of its end, whatever the clock says.
  std::int64_t notBefore = 0;
};

// The match is kept by reference and must outlive the database. The options are a copy, so the
// change below does not reach the caller.
SampleDatabase::SampleDatabase(const SampleMatch& p_match, const SampleService::Options& p_options,
                               std::string p_service, std::int64_t p_started)
    : _match(p_match), _options(p_options), _service(std::move(p_service)), _started(p_started) {
  // A minute comes from a match that is over, and this one is yet to begin.
  _options.areTeamsWhole |= _options.moment == SampleService::Moment::BeforeMatch;
}

SampleDatabase::~SampleDatabase() = default;

// The name holds the seed, or the opening time for teams, and the start, so that a match with
// other content gets other addresses and a cache cannot mix them up. The match must be one of the
// two types, since the second cast is used without a check.
std::string SampleDatabase::FolderOf(std::string_view p_id, const ITrackedMatch& p_match) {
  const auto* tennis = dynamic_cast<const SampleMatch*>(&p_match);
  const auto* teams = dynamic_cast<const TeamMatch*>(&p_match);
  const auto kind = tennis ? tennis->Plan().seed : static_cast<std::uint32_t>(teams->OpenedAt());
  return std::string(p_id) + "-" + std::to_string(kind) + "-" + std::to_string(p_match.Start());
}

const SampleMatch& SampleDatabase::WomensMatch() const {
  if (!_womens) {
    auto match =
        std::make_unique<SampleMatch>(_match.Plan().seed + 1, SampleMatch::DefaultStart, SampleMatch::Event::Women);
    // Starts so far back that it is already under way when the service starts, cut down to a whole
    // second. It is moved before anyone sees it, because its folder's name contains the start.
    match->MoveTo((_started - LiveOffset(*match)) / 1000 * 1000);
    _womens = std::move(match);
  }
  return *_womens;
}

const SampleMatch& SampleDatabase::DoublesMatch() const {
  constexpr auto event = SampleMatch::Event::Doubles;
  if (!_doubles) _doubles = std::make_unique<const SampleMatch>(_match.Plan().seed, SampleMatch::DefaultStart, event);
  return *_doubles;
}

const SampleMatch& SampleDatabase::FinishedMatch() const {
  // A main match that is over can serve as the finished one too. Otherwise the same seed gives the
  // same play at the default start.
  if (_options.face == SampleService::Face::Finished) return _match;
  if (!_finished)
    _finished = std::make_unique<const SampleMatch>(_match.Plan().seed, SampleMatch::DefaultStart, _match.Plan().event);
  return *_finished;
}

const SampleMatch& SampleDatabase::TrackedMatch() const {
  if (_options.clocks.tracking == 0) return _match;
  if (!_tracked) {
    auto match = std::make_unique<SampleMatch>(_match.Plan().seed, SampleMatch::DefaultStart, _match.Plan().event);
    // Match and clock are shifted by the same amount: FindStream adds it to the present time as
    // well, so the same moment of play appears under other timestamps.
    match->MoveTo(_match.Start() + _options.clocks.tracking);
    _tracked = std::move(match);
  }
  return *_tracked;
}

// Null for an unknown id. Each Fixture has its own allocation in the map, so the pointer stays
// good when others are added.
const SampleDatabase::Fixture* SampleDatabase::Find(std::string_view p_match) const {
  if (const auto found = _fixtures.find(p_match); found != _fixtures.end()) return found->second.get();
  std::unique_ptr<const Fixture> fixture;
  if (const TeamMatch* teams = FindTeams(p_match)) {
    TeamDocuments::Setup setup{std::string(p_match), _service, _service + "/tracking/" + FolderOf(p_match, *teams)};
    if (_options.areTeamsWhole) setup.clocks = _options.clocks;
    auto documents = std::make_unique<TeamDocuments>(*teams, std::move(setup));
    // The end has to be read before the documents are moved into the Fixture on the next line.
    const std::int64_t notBefore = AreTeamsLive() ? 0 : documents->End();
    fixture = std::make_unique<const Fixture>(Fixture{std::string(p_match), teams, std::move(documents), notBefore});
  } else if (std::ranges::find(s_matches, p_match) != std::end(s_matches)) {
    fixture = MakeTennis(p_match);
  } else {
    return nullptr;
  }
  return _fixtures.emplace(std::string(p_match), std::move(fixture)).first->second.get();
}

TeamTimes SampleDatabase::TimesOfTeams() const {
  if (!_options.areTeamsWhole) return {};
  TeamTimes times{.rounds = 5};
  if (AreTeamsLive()) {
    // Whoever is some seconds behind sees a break begin, or play of which all is told.
    const auto delay = static_cast<std::int64_t>(_options.viewerDelay * 1000);
    // A viewer 20 s behind gets a start 12 s ago, so that for him it is still 8 s away. Without a
    // delay the start lies a full minute back.
    times.start = _started - (delay > 0 ? delay - 8'000 : Minute);
    if (_options.moment == SampleService::Moment::BeforeMatch) {
      times.minute = 0;
      times.start = _started - delay + UntilMatch;
    }
    if (_options.liveSeconds > 0) {
      // Overrules the start from above. After 600 s the minute is 10 - 1 = 9 and starts at 600 -
      // 540 = 60 s before the service did. The minute is at least 1, however short the time.
      const auto played = static_cast<std::int64_t>(_options.liveSeconds * 1000);
      times.minute = std::max(static_cast<int>(played / Minute) - 1, 1);
      times.start = _started - played + *times.minute * Minute;
    }
    times.start = times.start / 1000 * 1000;
  } else {
    times.start -= 7 * 24 * 60 * Minute;  // caches would take its files for those of the minute
  }
  return times;
}

const TeamMatch* SampleDatabase::FindTeams(std::string_view p_match) const {
  const auto known = std::ranges::find(TeamSports, p_match, &TeamSportName::match);
  if (known == std::end(TeamSports)) return nullptr;
  // The entry is made after the id has proved to be known, so requests for other ids leave nothing
  // behind.
  Teams& teams = _teams[std::string(p_match)];
  if (!teams.match) {
    teams.match = std::make_unique<const TeamMatch>(known->sport, _options.moment, TimesOfTeams());
    if (_options.areTeamsWhole) {
      // Built on the minute's match, which therefore has to exist first and stay where it is.
      teams.whole = std::make_unique<const WholeTeamMatch>(*teams.match, _options.clocks.tracking);
    }
  }
  return teams.match.get();
}

std::unique_ptr<const SampleDatabase::Fixture> SampleDatabase::MakeTennis(std::string_view p_match) const {
  // "final" and "MS001" are two ids of the main match. The ids not named here, "older" and
  // "broken", share the finished one.
  const bool isWomens = p_match == "womens", isDoubles = p_match == "doubles",
             isMain = p_match == "final" || p_match == "MS001";

  const SampleMatch& match = isWomens ? WomensMatch() : isDoubles ? DoublesMatch() : isMain ? _match : FinishedMatch();
  MatchDocuments::Setup setup;
  setup.id = p_match;
  setup.service = _service;
  // Matches other than the women's and the doubles use the folder name "final", which is the name
  // that FindStream compares with.
  setup.tracking = _service + "/tracking/" + FolderOf(isWomens || isDoubles ? p_match : "final", match);
  setup.players = {match.Plan().athletes[0].id, match.Plan().athletes[1].id};
  setup.liveTracking = setup.tracking;
  setup.hasOddNames = _options.hasOddNames;
  // Shifted clocks, the chosen moment and the separate live folder are for the main match; the
  // others keep the defaults.
  if (isMain) {
    setup.liveTracking = _service + "/tracking/" + LiveFolder();
    setup.clocks = _options.clocks;
    setup.moment = _options.moment;
    setup.pausedBefore = PointOf(match, _options.moment).index;
  }
  if (isDoubles) setup.partners = {match.Plan().partners[0].id, match.Plan().partners[1].id};
  // "older" plays the finished match but is not held at its end, so its documents follow the clock
  // that is passed in.
  const bool isFinished = isMain ? _options.face == SampleService::Face::Finished : !isWomens && p_match != "older";
  return std::make_unique<const Fixture>(Fixture{std::string(p_match), &match,
                                                 std::make_unique<MatchDocuments>(match.Plan(), setup),
                                                 isFinished ? match.End() : 0});
}

std::optional<Value> SampleDatabase::Told(const Fixture& p_fixture, std::string_view p_path, std::int64_t p_now,
                                          Value p_document) const {
  // The empty path is the match's own document. Translation comes before the oddities, so these
  // are applied to the words as they will be read.
  constexpr std::string_view named[] = {"matchInfo/", "arVisus/", "pointByPoint/sets/"};
  if (p_path.empty() || std::ranges::any_of(named, [&](auto p_start) { return p_path.starts_with(p_start); })) {
    DocumentWords::Translate(p_document, _language);
  }
  return MatchOddities::Apply(p_fixture.id, p_path, {*p_fixture.match, p_now, _started}, std::move(p_document));
}

DocumentsById SampleDatabase::Configuration() const {
  const Fixture* current = Find(_options.current);
  // An unknown current id falls back to the main match. When this is null, current is therefore
  // set, and the line below may use it.
  const auto* tennis = dynamic_cast<const SampleMatch*>(current ? current->match : &_match);
  // After the match the court shows the end of its last point, or the minute that is tracked.
  const std::int64_t shown = tennis ? tennis->Points().back().end : current->match->Start();
  const TeamMatch* teams = FindTeams(_options.current);
  return RemoteConfiguration({.service = _service,
                              .sport = teams ? std::optional(teams->Sheet().sport) : std::nullopt,
                              .shownAfterEnd = shown,
                              .isTestDevice = _options.isTestDevice});
}

std::optional<Value> SampleDatabase::Document(const std::string& p_path, std::int64_t p_now) const {
  const auto replaced = _replaced.find(p_path);
  // A replacement may be empty, which stands for a deleted document and hides the original. Field
  // changes apply to replaced documents too, but not to deleted ones.
  std::optional<Value> document = replaced == _replaced.end() ? Original(p_path, p_now) : replaced->second;
  if (document) ApplyChanges(p_path, *document, p_now);
  return document;
}

// Carries each change into the document it names and, for a live document, into the later copies
// of it. Changes run in their order, so the last one to a field wins.
void SampleDatabase::ApplyChanges(std::string_view p_path, Value& p_document, std::int64_t p_now) const {
  constexpr std::string_view live = "/live", copies = "/synchro", copy = "/synchro/data/";
  for (const FieldChange& change : _changes) {
    const std::string_view path = change.path;
    const auto key = path.substr(0, path.rfind(live));
    if (p_path == path) {
      SetField(p_document, change.field, change.value);
    } else if (path.ends_with(live) && p_path.starts_with(key)) {
      std::string_view rest = p_path.substr(key.size());
      // Copies run on a clock of their own. A change at 1000 with a shift of 200 adds the
      // timestamp 1200; the copy of 1500 then shows the change and the one of 1100 does not.
      const std::int64_t since = change.since + _options.clocks.copies;
      if (rest == copies && change.since <= p_now) {
        Value::ValueList times = p_document["timestamps"].Items();
        times.emplace_back(since);
        p_document.Set("timestamps", std::move(times));
      } else if (rest.starts_with(copy)) {
        rest.remove_prefix(copy.size());
        // Stays 0 when the name is no number, which lies before any real change, so such a
        // document is left as it is.
        std::int64_t time = 0;
        std::from_chars(rest.data(), rest.data() + rest.size(), time);
        if (time >= since) SetField(p_document, change.field, change.value);
      }
    }
  }
}

// Documents are made from the originals at each request, so emptying these two lists is enough to
// undo all edits.
void SampleDatabase::Restore() {
  _replaced.clear();
  _changes.clear();
}

std::optional<Value> SampleDatabase::Original(std::string_view p_path, std::int64_t p_now) const {
  const auto find = [](const DocumentsById& p_documents, std::string_view p_id) {
    const auto found = std::ranges::find(p_documents, p_id, &DocumentsById::value_type::first);
    // Copies the value, because the list it comes from is a temporary that is gone after the
    // return.
    return found == p_documents.end() ? std::nullopt : std::optional(found->second);
  };
  constexpr std::string_view configuration = "orlaxConfig/tennis/config/", selections = "orlaxConfig/tennis/matches/";
  if (p_path.starts_with(configuration)) return find(Configuration(), p_path.substr(configuration.size()));
  if (p_path.starts_with(selections)) return find(MatchSelections(_options.current), p_path.substr(selections.size()));
  if (!p_path.starts_with(Matches)) return std::nullopt;
  std::string_view rest = p_path.substr(std::string_view(Matches).size());
  const std::string_view match = rest.substr(0, rest.find('/'));
  // Takes off the id and the slash behind it. For a path that ends with the id the limit prevents
  // a step past the end, and the empty rest asks for the match's own document.
  rest.remove_prefix(std::min(match.size() + 1, rest.size()));
  const Fixture* fixture = Find(match);
  if (!fixture) return std::nullopt;
  // A finished match is asked for no time before its end, while Told gets the true time, on which
  // the oddities depend.
  std::optional<Value> document = fixture->documents->Document(rest, std::max(p_now, fixture->notBefore));
  return document ? Told(*fixture, rest, p_now, std::move(*document)) : std::nullopt;
}

// Items come from one of two routes: ids whose documents are fetched one by one, or a match's own
// collection. Edited documents are merged in last.
Value::ValueList SampleDatabase::Collection(const std::string& p_path, std::int64_t p_now) const {
  std::vector<std::string> ids;
  Value::ValueList items;
  const std::string_view path = p_path;
  if (path == "orlaxConfig/tennis/config") {
    for (const auto& [id, document] : Configuration()) ids.emplace_back(id);
  } else if (p_path + "/" == Matches) {
    ids.assign(std::begin(s_matches), std::end(s_matches));
  } else if (path.starts_with(Matches)) {
    std::string_view rest = path.substr(std::string_view(Matches).size());
    const std::string_view match = rest.substr(0, rest.find('/'));
    rest.remove_prefix(std::min(match.size() + 1, rest.size()));
    if (const Fixture* fixture = Find(match)) {
      const auto all = fixture->documents->Collection(rest, std::max(p_now, fixture->notBefore));
      for (const Value& item : all.value_or(Value::ValueList())) {
        const std::string id = item["_id"].AsText();
        auto content = Told(*fixture, std::string(rest) + "/" + id, p_now, item["content"]);
        // An oddity can make a document vanish, and it must then be missing from the list too.
        if (!content) continue;
        ApplyChanges(p_path + "/" + id, *content, p_now);
        items.push_back(Item(id, std::move(*content)));
      }
    }
  }
  for (const std::string& id : ids)
    if (const auto content = Document(p_path + "/" + id, p_now)) items.push_back(Item(id, *content));
  // Replacements are laid over the items of this very collection; deeper paths are passed over.
  // One with content takes the old item's place or is added at the end, and an empty one removes
  // the item. A match's own collection knows nothing of them until here.
  for (const auto& [replacedPath, replaced] : _replaced) {
    const std::size_t slash = replacedPath.rfind('/');
    if (slash == std::string::npos || replacedPath.substr(0, slash) != p_path) continue;
    const std::string id = replacedPath.substr(slash + 1);
    const auto content = Document(replacedPath, p_now);
    const auto old = std::ranges::find_if(items, [&](const Value& p_item) { return p_item["_id"] == Value(id); });
    if (old == items.end()) {
      if (content) items.push_back(Item(id, *content));
    } else if (content) {
      *old = Item(id, *content);
    } else {
      items.erase(old);
    }
  }
  return items;
}

// The earliest change strictly after the given time, among matches that have been asked for so
// far. Empty when nothing more will happen.
std::optional<std::int64_t> SampleDatabase::NextChange(std::int64_t p_after) const {
  std::optional<std::int64_t> next;
  const auto consider = [&](std::optional<std::int64_t> p_time) {
    if (p_time && *p_time > p_after && (!next || *p_time < *next)) next = p_time;
  };
  for (const auto& [id, fixture] : _fixtures) {
    // A match held at its end has no changes of its own left, but its oddities may still come and
    // go.
    if (fixture->notBefore == 0) consider(fixture->documents->NextChange(p_after));
    consider(MatchOddities::NextChange(id, _started, p_after));
  }
  return next;
}

// Finds the match behind a folder, with the time at which to read it. Women's, doubles, finished
// and team matches are compared if they exist and are not made here, so their folders are known
// once their documents have been used.
std::optional<SampleDatabase::Stream> SampleDatabase::FindStream(std::string_view p_folder, std::int64_t p_now) const {
  const auto tennis = [](const SampleMatch& p_match, bool p_isLive, std::int64_t p_time) {
    return Stream{&p_match, p_isLive, p_time, p_match.Start()};
  };
  const bool isLive = _options.face != SampleService::Face::Finished && p_now < _match.End();
  const std::int64_t ahead = _options.clocks.tracking;
  if (p_folder == FolderOf("final", _match)) return tennis(_match, isLive, p_now);
  if (p_folder == LiveFolder()) return tennis(TrackedMatch(), isLive, p_now + ahead);
  if (_finished && p_folder == FolderOf("final", *_finished)) return tennis(*_finished, false, p_now);
  if (_doubles && p_folder == FolderOf("doubles", *_doubles)) return tennis(*_doubles, false, p_now);
  for (const auto& [id, teams] : _teams) {
    if (!teams.match || p_folder != FolderOf(id, *teams.match)) continue;
    const std::int64_t kickoff = teams.match->Kickoff();
    // Without a whole match the minute itself is served, as a recording that is over and on the
    // unshifted clock.
    if (!teams.whole) return Stream{teams.match.get(), false, p_now, kickoff};
    return Stream{teams.whole.get(), AreTeamsLive(), p_now + ahead, kickoff + ahead};
  }
  if (_womens && p_folder == FolderOf("womens", *_womens)) return tennis(*_womens, p_now < _womens->End(), p_now);
  return std::nullopt;
}

std::optional<std::string> SampleDatabase::TrackingFile(std::string_view p_path, std::int64_t p_now) {
  const auto path = TrackingPath::Read(p_path);
  const auto found = path ? FindStream(path->folder, p_now) : std::nullopt;
  // Reads with the stream's time and not the caller's, since a shifted clock is already part of
  // it. A path that cannot be read or a folder that nobody knows gives nothing.
  return found ? _files.Find(*found->match, found->isLive, path->file, found->now) : std::nullopt;
}

std::optional<std::string> SampleDatabase::Translations(const std::string& p_file) const {
  auto text = Files::ReadText(Files::AssetFolder() / "Translations" / p_file);
  // The part before "Translations" becomes the language of later documents:
  // "FrenchTranslations.json" gives "French". A file that cannot be read leaves the language as it
  // was, and documents fetched earlier keep their words.
  if (text) _language = p_file.substr(0, p_file.find("Translations"));
  return text;
}

}  // namespace orlax::sample
