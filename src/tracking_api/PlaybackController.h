#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/loop/Task.h"
#include "tracking_api/BufferController.h"
#include "tracking_api/FrameWay.h"
#include "tracking_api/IChunksReaderManager.h"
#include "tracking_api/TrackingApi.h"

namespace orlax {

class ChunkLog;

/// Plays a recorded stream on a clock of its own, at any speed and in both directions. The clock decides alone when a
/// frame is due: each one that it passes is shown once, in order, whatever the chunk that holds it.
///
/// Seeks, pauses and resumes may have to wait for data. A newer seek replaces an older one, which then stays silent;
/// every other one ends with `OnFinishedSeeking`, also when there is no data. After `Stop` nothing is told any more.
class PlaybackController final : public Referable {
 public:
  PlaybackController(const InitOptions& p_options, std::unique_ptr<BaseManifestHandler> p_manifestHandler,
                     std::shared_ptr<const IFrameParser> p_frameParser, IChunksReaderManager& p_chunksReaderManager);
  ~PlaybackController() override;

  /// Plays from a timestamp. After a duration of playback in seconds, unless 0, it calls back and stops. Where the data
  /// leads, such a play waits for its beginning as long as it takes.
  Task<> Start(std::int64_t p_timestamp, PlaybackMode p_mode, float p_duration = 0, Callback<> p_endCallback = {});
  void Stop();
  Task<> Seek(std::int64_t p_timestamp, PlaybackMode p_mode, float p_duration = 0, Callback<> p_endCallback = {});
  /// A timestamp of 0 or less means "here", as for `Resume`.
  Task<> Pause(std::int64_t p_timestamp = -1);
  Task<> Resume(std::int64_t p_timestamp = -1, PlaybackMode p_mode = PlaybackMode::Unknown);
  void SetPlaybackSpeed(float p_speed);
  void PreviousFrame() { StepFrame(PlaybackDirection::Reverse); }
  void NextFrame() { StepFrame(PlaybackDirection::Forward); }

  bool IsStarted() const { return _isStarted; }
  std::int64_t GetCurrentTimestamp() const { return _currentTimestamp; }
  /// 0 while playback stands still.
  float CurrentSpeed() const { return _isPlaying ? _currentSpeed : 0; }
  PlaybackDirection CurrentPlaybackDirection() const;
  /// From the frame that was shown last to the next one. It stands at the last one while playback does, and where the
  /// next one isn't there yet or too far away to tell what happens between.
  FrameWay Way() const;
  TimeRange GetTimeRange() const { return _manifestHandler->Range.Value(); }
  RecordingPace GetPace() const;
  std::optional<Value> TryGetMetadata(std::string_view p_id) const {
    return _manifestHandler->Reader().TryGetMetadata(p_id);
  }
  void SetLogLevel(TrackingLogLevel p_level);
  /// While nobody watches, the clock soon goes on without data.
  void SetWatched(bool p_isWatched);
  /// Somebody waits for another stream: unless this one is watched, the network is for that.
  void MakeRoom();
  void ExpectSeek(std::int64_t p_timestamp);
  /// Ends it for good, without a word. May be called by its own listeners.
  void Dispose();

 private:
  // --- The clock

  void Anchor(std::int64_t p_timestamp);
  void AdvanceClock();
  void SetPlaying(bool p_isPlaying);
  void ApplySpeed();

  // --- Frames

  void SetCurrentChunk(ChunkReaderPtr p_chunk);
  Task<> Update();
  void PlayDueFrames();
  /// Whether the clock has yet to reach the current chunk, so that a nearer one may come; also when there is none.
  bool IsBeforeCurrentChunk(PlaybackDirection p_direction) const;
  /// Whether nothing of it has been played.
  bool IsAhead(const ChunkReaderPtr& p_chunk, PlaybackDirection p_direction) const;
  void PlayChunkAt(ChunkReaderPtr p_chunk);
  /// The chunk to play at a timestamp after the current one, or none while it isn't there.
  ChunkReaderPtr Successor(std::int64_t p_timestamp, PlaybackDirection p_direction) const;
  /// The one that adjoins it.
  ChunkReaderPtr Neighbour(PlaybackDirection p_direction) const;
  /// Goes on there after the frame that was shown last.
  void ContinueWith(ChunkReaderPtr p_chunk, PlaybackDirection p_direction);
  /// The current chunk has ended. False when there is nothing to go on with yet.
  bool GoToNextChunk(PlaybackDirection p_direction);
  void StepFrame(PlaybackDirection p_direction);
  void Emit(const ChunkFramePtr& p_frame);

  // --- Data

  bool IsLeftAlone() const;
  void CheckDelay();
  /// Until the match is over its recording may only rest, as in the rain, though it counts as finished meanwhile.
  void AskWhetherItGoesOn();
  void UpdateBuffer();
  Task<> RefreshBuffer(float p_speed);
  void OnChunkReady(const ChunkReaderPtr& p_chunk);
  void OnLoadingFailed(const ConnectionError& p_error);

  Task<> CountDuration(float p_duration, Callback<> p_endCallback);
  /// Whether nothing can be done since playback hasn't started.
  bool IsIdle(const char* p_operation) const;
  void OnRangeChanged(const TimeRange& p_previous, const TimeRange& p_current);
  void UpdateChunkLog();

  IChunksReaderManager& _chunksReaderManager;
  std::unique_ptr<BaseManifestHandler> _manifestHandler;
  BufferController _bufferController;
  PlaybackMode _defaultTrackingMode;
  std::string _manifestPath;

  bool _isStarted = false;
  bool _isPlaying = false;
  bool _isHeldBySeek = false;        // stands still only until the seek under way has its data
  bool _isLoadingSeek = false;       // a seek waits for its first chunks
  bool _waitsForFirstBatch = false;  // and its data leads: nothing is shown before that
  bool _lastDataReceived = false;
  bool _isLate = false;  // the recording, at the last look
  int _run = 0;          // grows with each start and stop
  int _seek = 0;         // grows with each seek and stop: who waits can tell whether it was replaced
  int _hold = 0;         // likewise with each pause, resume, start and stop

  float _currentSpeed = 1;  // kept while playback stands still
  std::int64_t _currentTimestamp = 0;
  std::int64_t _anchorTimestamp = 0;
  double _anchorTime = 0;  // real seconds
  double _lastBufferUpdateTime = 0;
  double _askedAt = 0;                                       // likewise
  double _leftAloneAt = std::numeric_limits<double>::max();  // likewise

  ChunkReaderPtr _currentChunk;
  bool _hasRunDry = false;   // the current chunk ended, and the next one wasn't there
  ChunkFramePtr _lastFrame;  // null after a stop
  std::int64_t _lastFrameTime = 0;
  std::int64_t _lastChunkMiddle = 0;  // of the chunk that it was in: frames may lie a little outside of theirs
  Task<> _update;
  Task<> _duration;

  TrackingLogLevel _logLevel = TrackingLogLevel::None;
  Ref<ChunkLog> _chunkLog;
};

}  // namespace orlax
