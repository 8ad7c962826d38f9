#include "sample_match/odd/OddContent.h"

#include <algorithm>

#include "engine/core/Number.h"
#include "engine/documents/Json.h"
#include "engine/documents/Yaml.h"
#include "engine/files/Files.h"
#include "sample_match/SamplePeople.h"
#include "sample_match/odd/OddPeople.h"
#include "sample_match/odd/OddTeams.h"

namespace orlax::sample {

namespace {

// --- Names

/// Ids of documents and what they say, the usual ones and this service's.
constexpr std::pair<std::string_view, std::string_view> s_ids[] = {
    {"orlax-open", "Grand Prix été"}, {"2025", "summer"}, {"final", "R7.court-1"}, {"stream3D", "3D"},
    {"streamRally", "Rally"},
};

/// What this service says in place of a text; the text itself for most.
std::string Renamed(const std::string& p_text) {
  for (const auto& [usual, odd] : s_ids)
    if (p_text == usual) return std::string(odd);
  for (const OddPeople::Names& names : OddPeople::All) {
    const Person& person = *FindPerson(names.usualId);
    const std::string first(names.firstName), last(names.lastName);
    if (p_text == names.usualId) return std::string(names.id);
    if (p_text == person.firstName) return first;
    if (p_text == person.lastName) return last;
    if (p_text == std::string(person.firstName) + " " + std::string(person.lastName)) return first + " " + last;
  }
  return p_text;
}

std::string WithUsualIds(std::string_view p_path) {
  std::string path;
  while (true) {
    const std::size_t slash = p_path.find('/');
    std::string_view part = p_path.substr(0, slash);
    for (const auto& [usual, odd] : s_ids)
      if (part == odd) part = usual;
    for (const OddPeople::Names& names : OddPeople::All)
      if (part == names.id) part = names.usualId;
    path += part;
    if (slash == std::string_view::npos) return path;
    path += '/';
    p_path.remove_prefix(slash + 1);
  }
}

/// What follows the match's own path: "players/1001". None for what belongs to no match.
std::optional<std::string_view> WithinMatch(std::string_view p_path) {
  constexpr std::string_view matches = SampleDatabase::Matches;
  if (!p_path.starts_with(matches)) return std::nullopt;
  const std::size_t slash = p_path.find('/', matches.size());
  return slash == std::string_view::npos ? "" : p_path.substr(slash + 1);
}

// --- Values

enum class Figures { AsUsual, Swapped };

/// Renames what it finds. Swapped figures are texts where they were numbers, and numbers where they were texts.
Value Reworded(const Value& p_value, Figures p_figures) {
  switch (p_value.GetKind()) {
    case Value::Kind::Integer:
      return p_figures == Figures::Swapped ? Value(std::to_string(p_value.AsInteger())) : p_value;
    case Value::Kind::Text: {
      const std::string& text = p_value.AsText();
      const auto number = text.size() < 4 ? NumberFromText<int>(text) : std::nullopt;
      const bool isFigure = number && std::to_string(*number) == text;  // not "0012"
      return p_figures == Figures::Swapped && isFigure ? Value(*number) : Value(Renamed(text));
    }
    case Value::Kind::List: {
      Value::ValueList items;
      for (const Value& item : p_value.Items()) items.push_back(Reworded(item, p_figures));
      return items;
    }
    case Value::Kind::Map: {
      Value::MemberList members;
      for (const auto& [name, value] : p_value.Members()) members.emplace_back(name, Reworded(value, p_figures));
      return members;
    }
    default:
      return p_value;
  }
}

/// Changes what stands at a path of names, if it is there.
template <class Change>
void ChangeAt(Value& p_value, std::string_view p_path, const Change& p_change) {
  const std::size_t dot = p_path.find('.');
  Value inner = p_value[p_path.substr(0, dot)];
  if (inner.IsNull()) return;
  if (dot == std::string_view::npos) {
    p_change(inner);
  } else {
    ChangeAt(inner, p_path.substr(dot + 1), p_change);
  }
  p_value.Set(p_path.substr(0, dot), std::move(inner));
}

void Remove(Value& p_value, std::string_view p_path, std::initializer_list<const char*> p_names) {
  const auto remove = [&](Value& p_map) {
    for (const char* name : p_names) p_map.Remove(name);
  };
  if (p_path.empty()) {
    remove(p_value);
  } else {
    ChangeAt(p_value, p_path, remove);
  }
}

// --- Clocks

/// Copies keep the clock by which points say when they were played.
constexpr SampleService::Clocks s_clocks{.tracking = 3'723'000, .timestamped = 86'400'000};
constexpr std::int64_t s_offset = -4'250;  // what kickoffs say is too late by that much

/// Moves a kickoff, and tells by how much in a field of its own.
void Offset(Value& p_document, const char* p_date, const char* p_offset) {
  const auto date = Timestamp::Parse(p_document[p_date].AsText());
  constexpr std::int64_t hour = 3'600'000;
  std::string local = Timestamp::FromMilliseconds(date->ToMilliseconds() - s_offset + 2 * hour).ToIso();
  local.pop_back();
  p_document.Set(p_date, local + "+02:00");
  p_document.Set(p_offset, s_offset);
}

// --- What comes late

struct Late {
  std::string_view path;
  std::int64_t milliseconds;  // after the service's start
};
/// Players are known by the order in which they come, so that only the last one can be late.
constexpr Late s_late[] = {{"externalData/config", 1'000}, {"players/1001", 9'000}, {"broadcasters", 12'000},
                           {"playerStats/", 15'000},       {"heatmaps/", 20'000},   {"3DVisus/", 20'000}};

}  // namespace

SampleService::Options OddContent::Settle(SampleService::Options p_options) {
  p_options.clocks = s_clocks;
  p_options.areTeamsWhole = true;
  return p_options;
}

OddContent::OddContent(SampleDatabase& p_usual, std::int64_t p_started, std::string_view p_current)
    : _usual(p_usual), _started(p_started) {
  const auto teams = std::ranges::find(TeamSports, p_current, &TeamSportName::match);
  if (teams != std::end(TeamSports)) _teams = teams;
}

std::string OddContent::UsualPath(std::string_view p_path) const {
  // Each sport has a configuration of its own.
  constexpr std::string_view configurations = "orlaxConfig/", usual = "tennis";
  if (!p_path.starts_with(configurations)) return WithUsualIds(p_path);
  p_path.remove_prefix(configurations.size());
  const std::string_view own = _teams ? _teams->match : usual;
  if (!p_path.starts_with(own)) return {};
  return WithUsualIds(std::string(configurations) + std::string(usual) + std::string(p_path.substr(own.size())));
}

bool OddContent::IsMissing(std::string_view p_path, std::int64_t p_now) const {
  const auto path = WithinMatch(p_path);
  if (!path) return false;
  constexpr std::string_view streams = "externalData/config/trackingStreams/";
  if (_teams && path->starts_with(streams) && !path->ends_with("3D")) return true;  // nobody replays single points
  return std::ranges::any_of(s_late, [&](const Late& p_late) {
    return path->starts_with(p_late.path) && p_now < _started + p_late.milliseconds;
  });
}

std::optional<std::int64_t> OddContent::NextChange(std::int64_t p_after) const {
  std::optional<std::int64_t> next = _usual.NextChange(p_after);
  const auto consider = [&](std::int64_t p_time) {
    if (p_time > p_after && (!next || p_time < *next)) next = p_time;
  };
  for (const Late& late : s_late) consider(_started + late.milliseconds);
  if (!_teams) return next;
  for (const std::int64_t delay : OddTeams::Delays) {
    if (const auto change = _usual.NextChange(p_after - delay)) consider(*change + delay);
  }
  return next;
}

Value OddContent::Retell(std::string_view p_path, Value p_document, std::int64_t p_now) const {
  const auto path = WithinMatch(p_path);
  if (!path) {
    if (p_path.ends_with("lifeSaverOptions")) {
      const char* mapping = _teams ? "StatsId" : "Automatic";
      ChangeAt(p_document, "otherOptions", [&](Value& p_options) { p_options.Set("mappingTracking", mapping); });
    } else if (_teams && p_path.ends_with("modeSettings")) {
      Remove(p_document, "modes.3D", {"rallyManifestName"});
    } else if (_teams && p_path.ends_with("/paths")) {
      p_document.Set("matchConfigPath", "orlaxConfig/" + std::string(_teams->match) + "/matches/current");
    }
    return Reworded(p_document, Figures::AsUsual);
  }

  if (_teams) {
    if (*path == "timeline/events" && _usual.AreTeamsLive()) {
      OddTeams::Delay(p_document, p_now + s_clocks.timestamped);
    }
    OddTeams::Retell(*path, p_document);
    // What else there is names people by ids that mean something else in tennis.
    const bool isAboutMatch = path->empty() || path->starts_with("matchInfo/") || path->starts_with("externalData/");
    if (!isAboutMatch) return p_document;
  }
  if (*path == "externalData/config") {
    p_document.Remove("trackingStreams");  // they go by their names
    Offset(p_document, "dataKickoffDate", "dataOffset");
    Offset(p_document, "synchroKickoffDate", "synchroOffset");
  } else if (path->starts_with("externalData/config/trackingStreams/")) {
    const bool isRally = p_path.ends_with("Rally");
    Offset(p_document, "kickoffDate", "offset");
    if (isRally) {
      p_document.Set("manifest", OldManifest(p_document, p_now));
    }
    return Reworded(p_document, Figures::AsUsual);  // manifests are compared by their times
  } else if (path->empty() || path->starts_with("matchInfo/live") || path->starts_with("matchInfo/synchro/data/")) {
    Remove(p_document, "", {"schedule", "site", "videoHighlights"});
    Remove(p_document, "accessibility", {"status", "videos", "videosAvailable"});
    Remove(p_document, "contestantA", {"seed"});
    Remove(p_document, "contestantB", {"entryStatus"});
    if (p_document.Find("end")) p_document.Remove("current");
    p_document.Set("umpire", Value::Map({{"name", "N. N."}, {"badge", nullptr}}));
  } else if (path->starts_with("players/")) {
    Remove(p_document, "", {"shirtName", "shirtNumber", "birthDate", "HasBeenTranslated"});
    p_document.Set("club", Value::Map({{"id", 7}, {"name", "TC Nord"}}));
  } else if (path->starts_with("playerStats/") && !p_path.ends_with("synchro")) {
    const auto lengthen = [](Value& p_distance) { p_distance = p_distance.AsInteger() * 7; };
    ChangeAt(p_document, "global.distance", lengthen);
    for (const char* set : {"1", "2", "3"}) ChangeAt(p_document, "set." + std::string(set) + ".distance", lengthen);
  }
  const bool isAboutTimes = path->ends_with("/synchro") || *path == "externalData/config";
  return Reworded(p_document, isAboutTimes ? Figures::AsUsual : Figures::Swapped);
}

std::optional<Value> OddContent::Document(const std::string& p_path, std::int64_t p_now) const {
  const std::string path = UsualPath(p_path);
  if (IsMissing(path, p_now)) return std::nullopt;
  std::optional<Value> document = _usual.Document(path, p_now);
  if (document) document = Retell(path, std::move(*document), p_now);
  return document;
}

Value::ValueList OddContent::Collection(const std::string& p_path, std::int64_t p_now) const {
  const std::string path = UsualPath(p_path);
  Value::ValueList items;
  constexpr std::string_view segments = "/segments";
  if (path.ends_with(segments)) {
    // The older files of a recording.
    const auto stream = _usual.Document(path.substr(0, path.size() - segments.size()), p_now);
    if (!stream) return items;
    const Value manifest = OldManifest(*stream, p_now);
    for (const Value& segment : manifest["segments"].Items()) {
      items.push_back(Value::Map({{"_id", std::to_string(segment["start"].AsInteger())}, {"content", segment}}));
    }
    return items;
  }
  const bool isOfTeams = _teams && WithinMatch(path) && !path.ends_with("trackingStreams");
  for (const Value& item : _usual.Collection(path, p_now)) {
    const std::string& id = item["_id"].AsText();
    if (IsMissing(path + "/" + id, p_now)) continue;
    items.push_back(Value::Map(
        {{"_id", isOfTeams ? id : Renamed(id)}, {"content", Retell(path + "/" + id, item["content"], p_now)}}));
  }
  if (path.ends_with("/players")) std::ranges::reverse(items);
  return items;
}

// --- Recordings

Value OddContent::OldManifest(const Value& p_stream, std::int64_t p_now) const {
  constexpr std::string_view below = "/tracking/";
  const std::string& url = p_stream["url"].AsText();
  return OldManifest(url.substr(url.find(below) + below.size()), 2, url.substr(0, url.rfind('/') + 1), p_now);
}

Value OddContent::OldManifest(std::string_view p_path, int p_version, const std::string& p_folder,
                              std::int64_t p_now) const {
  const Value usual = ParseYaml(_usual.TrackingFile(p_path, p_now).value()).front();
  const std::int64_t start = usual["start"].AsInteger(), length = usual["chunk"].AsInteger();
  Value::ValueList segments;
  // One that has been lost long ago
  segments.push_back(Value::Map({{"start", start - length}, {"end", start}, {"available", false}, {"url", ""}}));
  for (std::int64_t time = start; time < usual["end"].AsInteger(); time += length) {
    segments.push_back(Value::Map({{"start", time},
                                   {"end", time + length},
                                   {"available", true},
                                   {"url", p_folder + "chunks/" + std::to_string((time - start) / length) + ".bin"}}));
  }
  Value manifest = Value::Map({{"version", p_version},
                               {"live", usual["live"]},
                               {"chunk", length},
                               {"available", true},
                               {"segments", std::move(segments)}});
  if (p_version == 1) {
    manifest.Set("tracking_format", "generic");
    manifest.Set("tracking_format_version", 2);
    manifest.Set("live", usual["live"].AsBool() ? "yes" : "no");
    manifest.Set("sport_id", "tennis");
  } else {
    manifest.Set("format", "generic");
    manifest.Set("format_version", 3);
    manifest.Set("metadata", Value::Map({{"skeleton_type", "None"}}));
  }
  return manifest;
}

std::optional<std::string> OddContent::TrackingFile(std::string_view p_path, std::int64_t p_now) {
  const auto path = TrackingPath::Read(p_path);
  const auto found = path ? _usual.FindStream(path->folder, p_now) : std::nullopt;
  const auto* tennis = found ? dynamic_cast<const SampleMatch*>(found->match) : nullptr;
  if (!found || (!tennis && !_teams)) return _usual.TrackingFile(p_path, p_now);
  // What is written in JSON is YAML, too.
  if (tennis && path->file == "manifest.yaml") return WriteJson(OldManifest(p_path, 1, "", p_now));
  auto& frames = _frames[found->match];
  if (!frames && tennis) frames = std::make_unique<const OddFrames>(*tennis);
  if (!frames) frames = std::make_unique<const OddTeams::Frames>(*found->match, TeamSheetOf(_teams->sport));
  return _files.Find(*frames, found->isLive, path->file, found->now);
}

// --- Texts

std::optional<std::string> OddContent::Translations(const std::string& p_file) const {
  const auto parse = [](const std::optional<std::string>& p_text) {
    return p_text ? std::optional(ParseJson(*p_text)) : std::nullopt;
  };
  const std::string own = "GermanTranslations.txt";
  const auto german = parse(Files::ReadText(Files::AssetFolder() / "SampleService" / own));
  const auto usual = p_file == own ? german : parse(_usual.Translations(p_file));  // documents speak that language, too
  if (!german || !usual) return std::nullopt;
  Value texts = Value::Map();
  for (const auto& [key, text] : usual->Members())
    if (german->Find(key)) texts.Set(key, text);
  return WriteJson(texts);
}

}  // namespace orlax::sample
