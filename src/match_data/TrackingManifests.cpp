/*
 * Answers the tracking API's requests for manifests and segments out of the match database. A
 * single read and a listening both pass through ManifestOf, so they hand over the same part of a
 * document. Listenings are held by callback id in the one process-wide instance, which is
 * registered as the manifest database through OfferTrackingManifests.
 */
#include "match_data/TrackingManifests.h"

#include <map>

#include "engine/core/ProcessWide.h"
#include "match_data/Listening.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tracking_api/ManifestDatabase.h"

namespace orlax {

namespace {

// Gives nullopt only when nothing was received; otherwise the optional holds whatever the document
// has under that name.
std::optional<Value> ManifestOf(const Received<DataDocument>& p_stream) {
  return p_stream ? std::optional(p_stream->Content()["manifest"]) : std::nullopt;
}

class TrackingManifests final : public IManifestDatabase {
 public:
  Task<std::optional<Value>> GetManifest(std::string p_documentKey) override {
    const auto stream = co_await Read<DataDocument>(p_documentKey);
    co_return ManifestOf(stream);
  }

  void ListenToManifest(const std::string& p_documentKey, const std::string& p_callbackId,
                        ManifestCallback p_callback) override {
    // A second listening under the same callback id replaces the first, even when it is for
    // another document.
    _listenings[p_callbackId] = Listen<DataDocument>(
        p_documentKey, [p_callback](const Received<DataDocument>& p_stream) { p_callback(ManifestOf(p_stream)); });
  }

  // The document key isn't needed, as the callback id alone finds the listening.
  void StopListeningToManifest(const std::string&, const std::string& p_callbackId) override {
    _listenings.erase(p_callbackId);
  }

  Task<std::vector<Value>> GetSegments(std::string p_collectionKey, std::int64_t p_after,
                                       std::int64_t p_before) override {
    // Both bounds are exclusive: after 10 and before 20 finds starts from 11 to 19. A read that
    // gives nothing ends as an empty list, just like a span without segments.
    ReadOptions within;
    within.filters = {{.Condition = DataFilter::GreaterThan, .Name = "start", .Value = p_after},
                      {.Condition = DataFilter::LessThan, .Name = "start", .Value = p_before}};
    const auto found = co_await Read<DataCollection>(p_collectionKey, within);
    std::vector<Value> segments;
    if (found) {
      for (const DataDocument& document : found->Documents) segments.push_back(document.Content());
    }
    co_return segments;
  }

  bool IsMatchOver() const override { return StaticMatchInfosController::IsMatchOver(); }

 private:
  std::map<std::string, Listening> _listenings;  // by callback id
};

ProcessWide<TrackingManifests> s_manifests;

}  // namespace

void OfferTrackingManifests() {
  UseManifestDatabase(*s_manifests);
}

}  // namespace orlax
