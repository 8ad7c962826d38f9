#pragma once

#include "tracking_api/BaseManifestHandler.h"

namespace orlax {

/// Manifests of versions 1 and 2, which list their chunks.
class ManifestHandlerLegacy : public BaseManifestHandler {
 protected:
  using BaseManifestHandler::BaseManifestHandler;
  void UpdateTimeRange() override;
  std::int64_t UsualAge() const override { return 4 * std::int64_t{Reader().GetChunkSize()}; }
};

/// The list is a file, fetched again and again while the stream is live.
class StorageManifestHandlerLegacy final : public ManifestHandlerLegacy {
 public:
  using ManifestHandlerLegacy::ManifestHandlerLegacy;
  Task<std::vector<Segment>> GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) override;
  void OnManifestUpdated() override;

 private:
  Task<> ReadManifestAgainAndAgain();

  Task<> _manifestRoutine;
};

/// The list is a document, followed while the stream is live. Its older segments are documents of a collection.
class DatabaseManifestHandlerLegacy final : public ManifestHandlerLegacy {
 public:
  DatabaseManifestHandlerLegacy(const InitOptions& p_options, std::unique_ptr<ManifestRetriever> p_retriever)
      : ManifestHandlerLegacy(std::move(p_retriever)), _segmentsCollectionId(p_options.SegmentsCollectionId) {}

  Task<std::vector<Segment>> GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) override;
  void OnManifestUpdated() override;

 private:
  std::string _segmentsCollectionId;
};

}  // namespace orlax
