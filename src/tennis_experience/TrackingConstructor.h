#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "foundation/Builder.h"
#include "tennis_experience/ReplayPointInfosRetriever.h"
#include "tracked_players/SynchroController.h"
#include "tracking_api/TimeRange.h"

namespace orlax {

struct TrackingConstructorOptions final : Options {
  orlax::Callback<bool> Callback;  // once: whether the match's stream can be played
  orlax::Callback<> Awaited;       // before that, maybe again and again: its recording hasn't begun yet

  bool Equals(const Options*) const override { return false; }
};

/// Gets both tracking streams of a mode: the match's, which it opens, and the one for single points, which stays closed
/// until somebody wants to see one. Then it settles where the match begins to show. The sessions end with it, and move
/// when the match's documents name another address.
///
///   Builder<TrackingConstructor>::Build(Instances::Match, options);
///
/// The mode's `DependantInfoManager` must be ready.
class TrackingConstructor final : public IBuildable {
 public:
  void Init(const Options* p_options) override;
  void OnDestroy() override;

  /// Where to begin, and in whose time that is.
  std::int64_t GetStartTimestamp() const { return _startTimestamp; }
  TimestampSource StartTimestampSource() const { return _startTimestampSource; }
  /// Of the match's stream; empty when the match has none.
  std::string GetUrl() const { return _stream ? _stream->url : ""; }
  ReplayPointInfosRetriever& Rally() { return *_rally; }

 private:
  bool MayStillCome();
  Task<> AwaitStream();
  void OnRallyFound();
  void OnMatchInfosChanged(const MatchDependantInfos& p_infos);
  ConnectionInfos Connection() const;
  Task<> Move(double p_pause);
  Task<> AskAgain();
  void OnRecordingAwaited();
  void OnApiReady(bool p_isReady);
  void OnTimeRangeUpdated(const std::optional<TimeRange>& p_range);
  void StartNow();
  void StartFinished(const TimeRange& p_recorded);
  void StartLive(const TimeRange& p_recorded);
  void Answer(bool p_succeeded);

  Callback<bool> _callback;  // none once it has been called
  Callback<> _awaited;
  std::int64_t _awaitedUntil = 0;  // Unix milliseconds
  std::optional<TrackingChunkInfos> _stream;
  Task<> _waiting, _moving;
  std::int64_t _startTimestamp = 0;
  TimestampSource _startTimestampSource = TimestampSource::Tracking;
  std::unique_ptr<ReplayPointInfosRetriever> _rally;
};

/// How a tracking session reaches a stream. `p_documentId` is that of the stream's document, `p_suffix` keeps the
/// database keys of several streams apart.
ConnectionInfos ConnectionTo(const TrackingChunkInfos& p_stream, const std::string& p_documentId,
                             const std::string& p_suffix = {});

/// Waits for the files at a stream's new address. The old one serves until then, also when the new one is a mistake.
Task<> UntilServed(TrackingChunkInfos p_stream);

}  // namespace orlax
