#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "foundation/Observable.h"
#include "tracking_api/ManifestRetriever.h"
#include "tracking_api/TimeRange.h"

namespace orlax {

/// What playback needs to know of a stream's manifest, kept up to date while the stream is still being recorded.
class BaseManifestHandler : public Referable {
 public:
  /// The one for the manifest that the retriever has read. Call `OnManifestUpdated` once everybody listens.
  static std::unique_ptr<BaseManifestHandler> Create(const InitOptions& p_options,
                                                     std::unique_ptr<ManifestRetriever> p_retriever);

  explicit BaseManifestHandler(std::unique_ptr<ManifestRetriever> p_retriever);

  /// What can be played; 0 to 0 until it is known.
  Observable<TimeRange> Range;
  /// The manifest couldn't be had this time.
  Event<const ConnectionError&> ManifestFailed;

  const ManifestReader& Reader() const { return *_manifestRetriever->Reader(); }
  /// The last timestamp for which data exists.
  std::int64_t GetLastAvailableTimestamp() const { return _lastManifestAvailableTimestamp; }
  RecordingPace Pace() const;
  /// Seconds after which playback at speed 1 should look at its buffer again.
  virtual double GetUpdateRefreshRate() const {
    const auto wholeSeconds = Reader().GetChunkSize() / 1000;
    return static_cast<double>(wholeSeconds);
  }
  /// The chunks and parts that make up a span, in ascending time.
  virtual Task<std::vector<Segment>> GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) = 0;

  /// The parts that a whole chunk was published in before; none where it wasn't.
  virtual std::vector<Segment> PartsOf(const Segment&) const { return {}; }

  /// Above 0. The faster a live stream is played, the more often its manifest is looked at.
  void SetCurrentSpeed(float p_speed) { _currentSpeed = p_speed; }
  void EnableLogs(bool p_enabled) { _logsEnabled = p_enabled; }
  /// Reads it again, whatever is known.
  void ForceUpdateManifest() { _manifestRetriever->GetManifest(); }
  /// Likewise, but only now and then once the match is over and nothing more comes.
  void UpdateManifest();
  virtual void OnManifestUpdated() { UpdateTimeRange(); }

 protected:
  virtual void UpdateTimeRange() = 0;
  virtual std::int64_t UsualAge() const = 0;
  ManifestRetriever& Retriever() const { return *_manifestRetriever; }
  float CurrentSpeed() const { return _currentSpeed; }
  bool LogsEnabled() const { return _logsEnabled; }

  std::int64_t _lastManifestAvailableTimestamp = 0;

 private:
  void OnManifestRead();
  void OnManifestReadFailed(const ConnectionError& p_error) { ManifestFailed.Raise(p_error); }

  std::unique_ptr<ManifestRetriever> _manifestRetriever;
  float _currentSpeed = 1;
  bool _logsEnabled = false;

  std::int64_t _recordedUntil;
  // Real seconds
  double _readAt = -std::numeric_limits<double>::infinity();
  double _grownAt = -std::numeric_limits<double>::infinity();
  double _newsAt;
};

}  // namespace orlax
