#include "match_data/TrackingManifests.h"

#include "engine/core/ProcessWide.h"
#include "match_data/DataApiManager.h"
#include "tracking_api/ManifestDatabase.h"

namespace orlax {

namespace {

std::optional<Value> ManifestOf(const DataDocument& p_document) {
  return p_document.Exists ? std::optional(p_document.Content()["manifest"]) : std::nullopt;
}

Task<std::optional<Value>> Ask(const std::string& p_documentKey) {
  const Completion<std::optional<Value>> answer;
  DataApiManager::Instance()->GetDataDocument(
      p_documentKey, [answer](const DataDocument& p_document) { answer.Complete(ManifestOf(p_document)); });
  return answer.Task();
}

class TrackingManifests final : public IManifestDatabase {
 public:
  Task<std::optional<Value>> GetManifest(std::string p_documentKey) override {
    const Task<std::optional<Value>> answer = Ask(p_documentKey);
    co_await answer.Ended();
    if (answer.State() != TaskStatus::Done) co_return std::nullopt;  // the question was dropped
    co_return answer.Result();
  }

  void ListenToManifest(const std::string& p_documentKey, const std::string& p_callbackId,
                        ManifestCallback p_callback) override {
    DataApiManager::Instance()->ListenToDataDocument(
        p_documentKey, [p_callback](const DataDocument& p_document) { p_callback(ManifestOf(p_document)); },
        p_callbackId);
  }

  void StopListeningToManifest(const std::string& p_documentKey, const std::string& p_callbackId) override {
    const auto dataApi = DataApiManager::Instance();
    if (dataApi && dataApi->IsBuiltAndReady()) dataApi->StopListeningToDataDocument(p_documentKey, p_callbackId);
  }

  Task<std::vector<Value>> GetSegments(std::string p_collectionKey, std::int64_t p_after,
                                       std::int64_t p_before) override {
    const Completion<std::vector<Value>> answer;
    const auto complete = [answer](const DataCollection& p_collection) {
      std::vector<Value> segments;
      for (const DataDocument& document : p_collection.Documents) segments.push_back(document.Content());
      answer.Complete(std::move(segments));
    };
    DataApiManager::Instance()->GetDataCollectionWithFilters(
        p_collectionKey, complete,
        {{.Condition = DataFilter::GreaterThan, .Name = "start", .Value = p_after},
         {.Condition = DataFilter::LessThan, .Name = "start", .Value = p_before}});
    return answer.Task();
  }
};

ProcessWide<TrackingManifests> s_manifests;

}  // namespace

void OfferTrackingManifests() {
  UseManifestDatabase(*s_manifests);
}

}  // namespace orlax
