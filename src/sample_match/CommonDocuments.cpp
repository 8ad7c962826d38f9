/*
 * Answers paths and collections by trying the sources in a fixed order: the start page for the
 * empty path, then keys with timed copies, then the fixed configuration, then what the sport adds
 * through its virtual methods. What is still unanswered is looked up as an item of its parent
 * collection. Document and Collection call each other for this, and neither keeps any state
 * between calls.
 */
#include "sample_match/CommonDocuments.h"

#include "sample_match/DocumentParts.h"

namespace orlax::sample {

Value CommonDocuments::Stream(std::string_view p_id) const {
  const bool isRally = p_id == "streamRally";  // replays name their points by the match's clock
  const std::string& folder = isRally || Common().liveTracking.empty() ? Common().tracking : Common().liveTracking;
  // The rally stream keeps the match's own kickoff; the others, "default" among them, are moved by
  // the tracking clock's lead.
  const std::int64_t kickoff = Kickoff() + (isRally ? 0 : Common().clocks.tracking);
  return Value::Map({{"id", p_id},
                     {"kickoffDate", Timestamp::FromMilliseconds(kickoff).ToIso()},
                     {"offset", 0},
                     {"url", folder + (isRally ? "/Rally" : "/3D") + "/manifest.yaml"}});
}

std::optional<Value> CommonDocuments::Document(std::string_view p_path, std::int64_t p_now) const {
  if (p_path.empty()) return StaticInfos(p_now);
  if (const auto path = TimedPath::Read(p_path, _copied)) {
    if (path->key.empty()) return std::nullopt;
    if (path->isListOfTimes) {
      const auto copies = CopiesOf(path->key, p_now);
      if (!copies) return std::nullopt;
      Value::ValueList times;
      for (const std::int64_t time : *copies) times.emplace_back(time + Common().clocks.copies);
      return Value::Map({{"timestamps", std::move(times)}});
    }
    // Takes off what the list of times above has added. With a copies clock of 500, the copy of
    // 10000 is listed as 10500, and a path with 10500 reads 10000 again. Times after p_now have no
    // document yet.
    const std::int64_t time = path->time ? *path->time - Common().clocks.copies : p_now;
    return time > p_now ? std::nullopt : Timed(path->key, path->item, time);
  }
  if (p_path == "externalData/config") {
    const auto kickoff = [&](std::int64_t p_ahead) { return Timestamp::FromMilliseconds(Kickoff() + p_ahead).ToIso(); };
    return Value::Map({{"dataKickoffDate", kickoff(Common().clocks.timestamped)},
                       {"synchroKickoffDate", kickoff(Common().clocks.copies)},
                       {"dataOffset", 0},
                       {"synchroOffset", 0},
                       {"trackingStreams", Value::Map({{"3D", "stream3D"}, {"Rally", "streamRally"}})}});
  }
  if (p_path == "internalData/config" || p_path == "internalData/configTest") {
    return Value::Map({{"disabledFeatures", Value::List()}});
  }
  if (auto document = OtherDocument(p_path, p_now)) return document;
  // Everything else is part of a collection.
  const std::size_t slash = p_path.rfind('/');
  if (slash == std::string_view::npos) return std::nullopt;
  // "externalData/config/trackingStreams/stream3D" is split here into its collection and the id
  // "stream3D".
  if (const auto items = Collection(p_path.substr(0, slash), p_now)) {
    for (const Value& item : *items) {
      if (item["_id"].AsText() == p_path.substr(slash + 1)) return item["content"];
    }
  }
  return std::nullopt;
}

std::optional<Value::ValueList> CommonDocuments::Collection(std::string_view p_path, std::int64_t p_now) const {
  Value::ValueList items;
  if (p_path == "externalData/config/trackingStreams") {
    for (const char* id : {"default", "stream3D", "streamRally"}) items.push_back(Item(id, Stream(id)));
    return items;
  }
  // "playerStats/live/items", "heatmaps/synchro/data/<time>/items"
  if (p_path.ends_with("/items") && (p_path.starts_with("playerStats/") || p_path.starts_with("heatmaps/"))) {
    for (const std::string& id : People()) {
      // Goes back through Document, so that an item reads the same alone as in its list. People
      // without a document at that time are left out.
      if (auto content = Document(std::string(p_path) + "/" + id, p_now))
        items.push_back(Item(id, std::move(*content)));
    }
    return items;
  }
  return OtherCollection(p_path, p_now);
}

}  // namespace orlax::sample
