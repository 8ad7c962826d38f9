/*
 * Stands between the clients and the sample's database. Document and Collection turn a client's
 * path into the usual one, fetch what lies there and send it through Retell, which applies the
 * oddities that fit and then rewords ids and figures. Since both use Retell, a document reads the
 * same alone and in its collection. Tracking files come from _recordings, which also supplies
 * manifests and lists of older files.
 */
#include "sample_match/odd/OddContent.h"

#include <algorithm>

#include "engine/documents/Json.h"
#include "engine/files/Files.h"
#include "sample_match/odd/OddWords.h"

namespace orlax::sample {

namespace {

// Retell applies the kinds in this order, each to what the ones before have left.
constexpr Oddities (*s_kinds[])() = {&OddConfiguration, &OddDates,   &OddEvents, &OddFigures,
                                     &OddInfos,         &OddLineups, &OddPlaces, &OddPoints};

const TeamSportName* FindTeams(std::string_view p_match) {
  const auto teams = std::ranges::find(TeamSports, p_match, &TeamSportName::match);
  return teams == std::end(TeamSports) ? nullptr : teams;
}

/// Where what belongs to a match begins in a path, which is also where the match's own ends; none for others.
std::optional<std::size_t> EndOfMatch(std::string_view p_path) {
  constexpr std::string_view matches = SampleDatabase::Matches;
  if (!p_path.starts_with(matches)) return std::nullopt;
  // The path of the match itself has no further slash; find gives npos then, and the minimum makes
  // it the whole length.
  return std::min(p_path.find('/', matches.size()), p_path.size());
}

}  // namespace

SampleService::Options OddContent::Settle(SampleService::Options p_options) {
  p_options.clocks = OddClocks;
  p_options.areTeamsWhole = true;
  p_options.event = SampleMatch::Event::FiveSets;
  return p_options;
}

// _recordings reads _teams, so _teams must stay declared before it in the class.
OddContent::OddContent(SampleDatabase& p_usual, std::int64_t p_started, std::string_view p_current)
    : _usual(p_usual),
      _started(p_started),
      _teams(FindTeams(p_current)),
      _recordings(p_usual, _teams ? &TeamSheetOf(_teams->sport) : nullptr) {}

std::string OddContent::UsualPath(std::string_view p_path) const {
  // Each sport has a configuration of its own.
  constexpr std::string_view configurations = "orlaxConfig/", usual = "tennis";
  if (!p_path.starts_with(configurations)) return OddWords::UsualPath(p_path);
  p_path.remove_prefix(configurations.size());
  const std::string_view own = _teams ? _teams->match : usual;
  // In a team sport the own name is swapped for "tennis", under which the usual configuration
  // lies. The configuration of another sport gives an empty path.
  if (!p_path.starts_with(own)) return {};
  p_path.remove_prefix(own.size());
  return OddWords::UsualPath(std::string(configurations) + std::string(usual) + std::string(p_path));
}

std::int64_t OddContent::KickoffOf(const std::string& p_match) const {
  // Only the first call for a match reads its document, as of _started, and the result is kept,
  // even a 0 for no time. So the kickoff that oddities reckon with doesn't move later. The map
  // changes in const calls, which therefore must come one at a time.
  const auto [known, isNew] = _kickoffs.emplace(p_match, 0);
  const auto infos = isNew ? _usual.Document(p_match, _started) : std::nullopt;
  // When both are times, the kickoff wins, as it is read last.
  for (const char* name : {"start.timestamp", "kickoff.timestamp"}) {
    const Value* time = infos ? infos->Find(name) : nullptr;
    if (time && time->GetKind() == Value::Kind::Time) known->second = time->AsTime().ToMilliseconds();
  }
  return known->second;
}

std::optional<Value> OddContent::Retell(const std::string& p_path, Value p_document, std::int64_t p_now) const {
  OddOccasion occasion{.path = p_path, .now = p_now, .started = _started, .isLive = !_usual.IsOver()};
  const auto match = EndOfMatch(p_path);
  if (match) {
    // Oddities see paths from below the match; for the match's own document the path is empty.
    occasion.path.remove_prefix(std::min(*match + 1, p_path.size()));
    occasion.kickoff = KickoffOf(p_path.substr(0, *match));
  }
  const unsigned sport = _teams ? OddIn::Of(_teams->sport) : OddIn::Tennis;
  for (const auto& kind : s_kinds) {
    for (const Oddity& oddity : kind()) {
      if (!(oddity.sports & sport) || !FitsPath(occasion.path, oddity.path)) continue;
      oddity.tell(p_document, occasion);
      // Later oddities would otherwise have to deal with a document that isn't there.
      if (p_document.IsNull()) return std::nullopt;
    }
  }

  if (!match) {
    if (_teams && p_path.ends_with("/paths")) {
      // The way back from UsualPath: clients are sent to the sport's own name, which is turned
      // into "tennis" when they ask for it.
      p_document.Set("matchConfigPath", "orlaxConfig/" + std::string(_teams->match) + "/matches/current");
    }
    return OddWords::Reworded(p_document, OddWords::Figures::AsUsual);
  }
  const std::string_view path = occasion.path;
  // Others keep it in a file, and the streams of single points do so, too.
  constexpr unsigned inDocuments = OddIn::Tennis | OddIn::Football | OddIn::Basketball;
  if ((sport & inDocuments) && path.starts_with("externalData/config/trackingStreams/") && path.ends_with("3D")) {
    Value manifest = _recordings.ManifestOf(p_document, p_now);
    // Without segments the stream's document stays as it is, with no empty manifest put into it.
    if (!manifest["segments"].Items().empty()) p_document.Set("manifest", std::move(manifest));
  }
  // What else there is of teams names people by ids that mean something else in tennis.
  const bool isAboutMatch = path.empty() || path.starts_with("matchInfo/") || path.starts_with("externalData/");
  if (_teams && !isAboutMatch) return p_document;
  // Manifests are compared by their times.
  const bool isAboutTimes = path.ends_with("/synchro") || path.starts_with("externalData/config");
  return OddWords::Reworded(p_document, isAboutTimes ? OddWords::Figures::AsUsual : OddWords::Figures::Swapped);
}

std::optional<std::int64_t> OddContent::NextChange(std::int64_t p_after) const {
  constexpr std::int64_t second = 1'000;
  // Oddities depend on the clock, too, and the database doesn't know when. So after 5,000 the
  // answer is 6,000 at the latest, but 5,400 if the database changes then.
  return std::min(_usual.NextChange(p_after).value_or(p_after + second), p_after + second);
}

std::optional<Value> OddContent::Document(const std::string& p_path, std::int64_t p_now) const {
  const std::string path = UsualPath(p_path);
  std::optional<Value> document = _usual.Document(path, p_now);
  return document ? Retell(path, std::move(*document), p_now) : std::nullopt;
}

Value::ValueList OddContent::Collection(const std::string& p_path, std::int64_t p_now) const {
  const std::string path = UsualPath(p_path);
  Value::ValueList items;
  constexpr std::string_view segments = "/segments";
  if (path.ends_with(segments)) {
    // Segments are no collection of the database; they are worked out from the document of the
    // stream above them, with their start as id.
    const auto stream = _usual.Document(path.substr(0, path.size() - segments.size()), p_now);
    if (!stream) return items;
    for (const Value& segment : _recordings.OlderFiles(*stream, p_now)) {
      items.push_back(Item(std::to_string(segment["start"].AsInteger()), segment));
    }
    return items;
  }
  // In team sports ids below a match stay as they are, except those of the tracking streams.
  const bool isOfTeams = _teams && EndOfMatch(path) && !path.ends_with("trackingStreams");
  for (const Value& item : _usual.Collection(path, p_now)) {
    const std::string& id = item["_id"].AsText();
    // Retell gets the usual id, because the patterns of the oddities are compared with usual
    // paths; the new id is given only afterwards.
    auto content = Retell(path + "/" + id, item["content"], p_now);
    if (content) items.push_back(Item(isOfTeams ? id : OddWords::Renamed(id), std::move(*content)));
  }
  if (path.ends_with("/players")) std::ranges::reverse(items);
  return items;
}

std::optional<std::string> OddContent::Translations(const std::string& p_file) const {
  const auto parse = [](const std::optional<std::string>& p_text) {
    return p_text ? std::optional(ParseJson(*p_text)) : std::nullopt;
  };
  const std::string own = "GermanTranslations.txt";
  const auto german = parse(Files::ReadText(Files::AssetFolder() / "SampleService" / own));
  const auto usual = p_file == own ? german : parse(_usual.Translations(p_file));  // documents speak that language, too
  if (!german || !usual) return std::nullopt;
  Value texts = Value::Map();
  // A key that the German file lacks is left out of the other languages as well, so no language
  // offers a text that German doesn't have.
  for (const auto& [key, text] : usual->Members())
    if (german->Find(key)) texts.Set(key, text);
  return WriteJson(texts);
}

}  // namespace orlax::sample
