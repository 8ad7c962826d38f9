#pragma once

#include <string>

#include "tracking_api/BaseManifestHandler.h"

namespace orlax {

/// Manifests of version 3, whose chunks follow each other at an even pace. Between two manifests of a live stream the
/// passing time carries its end forward.
class ManifestHandler final : public BaseManifestHandler {
 public:
  ManifestHandler(const InitOptions& p_options, std::unique_ptr<ManifestRetriever> p_retriever);

  double GetUpdateRefreshRate() const override;
  Task<std::vector<Segment>> GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) override;
  std::vector<Segment> PartsOf(const Segment& p_chunk) const override;
  void OnManifestUpdated() override;

 private:
  /// A time in the recording that runs on. Somebody who sets the device's clock doesn't move it.
  struct LiveClock {
    std::int64_t timestamp = 0;
    double receivedAt = 0;  // real seconds
    void Set(std::int64_t p_timestamp);
    std::int64_t Now() const;
  };

  void UpdateTimeRange() override;
  std::int64_t UsualAge() const override { return 3 * ShortestFile(); }
  /// Milliseconds.
  std::int64_t ShortestFile() const {
    return Reader().SegmentsContainsParts() ? Reader().GetChunkPartSize() : Reader().GetChunkSize();
  }
  std::vector<Segment> Segments(std::int64_t p_start, std::int64_t p_end) const;
  void UpdateClockValues();
  Task<> RunLiveClock();
  /// Finds out how many parts of the chunk under way there are already.
  Task<> CalibrateParts();
  /// The last part that can be had, or -1.
  Task<std::int64_t> FindLastPart(std::int64_t p_chunkIndex);
  Task<bool> CheckPartExists(std::int64_t p_chunkIndex, std::int64_t p_part);
  void WriteLog(const std::string& p_line) const;

  std::string _manifestFolderPath;
  LiveClock _chunksEnd;  // end of the complete chunks
  LiveClock _partsEnd;   // end of the published parts
  Task<> _liveClock;
  Task<> _calibration;
};

}  // namespace orlax
