#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/loop/Waits.h"
#include "foundation/cache/Cache.h"
#include "tracking_api/BaseManifestHandler.h"
#include "tracking_api/ChunkDownload.h"
#include "tracking_api/ChunkReader.h"

namespace orlax {

/// Keeps the chunks around the playback position loaded: a longer way in the direction of play, a shorter one behind.
///
/// What the window holds is asked for until it comes, about six seconds of the match at a time: on a slow network each
/// chunk would hold up the others. What the server doesn't have, or has without a frame that can be read, is left alone
/// for a while. A chunk that is cut off counts as whole with the frames that it has.
///
/// A chunk can be played while it comes: what has come of it stands in for it, as a part that grows.
class BufferController : public Referable {
 public:
  BufferController(const InitOptions& p_options, BaseManifestHandler& p_manifestHandler,
                   std::shared_ptr<const IFrameParser> p_frameParser);
  ~BufferController() override;

  /// Loads what is missing around a position: nearest first, what lies ahead before what lies behind. The task ends
  /// when playback can begin, or when that isn't worth waiting for; loading goes on then. A newer call takes over, and
  /// ends the task as cancelled; what both want goes on loading. `p_chunkReady` is called with each chunk.
  Task<> RefreshBuffer(std::int64_t p_timestamp, float p_speed, Callback<const ChunkReaderPtr&> p_chunkReady);
  /// Loads nothing more until the next call.
  void StopLoading();
  /// Tells where playback is, each frame; the speed is 0 while it stands still. What it passes forward before it has
  /// come is given up, and so is a chunk that comes too slowly to be reached: the network is for what is played next.
  void Follow(std::int64_t p_timestamp, float p_speed);
  /// Nothing else is going to be played: the milliseconds from a timestamp on, or 0 for no end.
  void PlayOnly(std::int64_t p_start, std::int64_t p_duration);
  /// Its first moments are kept ready, after all that the present play needs.
  void ExpectSeek(std::int64_t p_timestamp) { _expected = p_timestamp; }
  /// Whether the last call still finds out which chunks there are. A newer one would have to begin anew.
  bool IsLookingForChunks() const { return _listing.IsRunning(); }

  /// Nothing that was asked for lately could be had.
  Event<const ConnectionError&> LoadingFailed;

  /// Whether the chunk for this time is missing only because the network fails: later ones don't come either.
  bool IsHeldUp(std::int64_t p_timestamp) const;
  /// The server has said that it has nothing for this time, nor has anything later come. A file that is lost stays so.
  bool IsNotThereYet(std::int64_t p_timestamp) const;
  /// Play had a pause here: something was recorded half a minute later or more, but nothing from this time on.
  bool IsInPause(std::int64_t p_timestamp) const;
  /// Milliseconds that are loaded or loading without a gap from the position on.
  std::int64_t GetBufferHealthMs(std::int64_t p_timestamp, float p_speed) const;

  /// The loaded chunk that holds a timestamp, or none.
  ChunkReaderPtr GetChunkAt(std::int64_t p_timestamp) const;
  /// The loaded chunk to play at a timestamp: the one that holds it, else the next one in the direction of play, else,
  /// when paused, the nearer one. It must be nearer than the length of a chunk.
  ChunkReaderPtr GetClosestChunk(std::int64_t p_timestamp, PlaybackDirection p_direction,
                                 const ChunkReader* p_exclude = nullptr) const;

  std::vector<ChunkReaderPtr> PreparedChunks() const;
  std::vector<ChunkReaderPtr> SoonPreparedChunks() const;

 private:
  struct Loading {
    ChunkReaderPtr reader;
    std::shared_ptr<ChunkDownload> download;
    double since;             // real seconds
    std::int64_t wantedFrom;  // the position of playback then
    std::int64_t front;       // the last moment of the match that had come
    double lookedAt = 0;      // then; real seconds
    float pace = 0;           // seconds of the match that have come in a second
    bool isGrowing = true;    // answers from far away begin slowly
    Task<> task = {};

    /// Up to where it has come, at a real time.
    void NoteFront(std::int64_t p_front, double p_time);
  };
  struct Refusal {
    int times = 0;
    double until = 0;              // real seconds
    std::int64_t missingUpTo = 0;  // the end of what the server doesn't have
  };
  struct Window {
    std::int64_t start;
    std::int64_t end;
    bool Overlaps(const Segment& p_segment) const { return p_segment.end >= start && p_segment.start <= end; }
  };

  // --- What is wanted

  Window WindowAround(std::int64_t p_timestamp, float p_speed) const;
  bool IsExpected(const Segment& p_segment) const;
  Task<std::vector<Segment>> ListSegments(Window p_window);
  /// Of a chunk of which some parts have come, only the others: it would arrive twice.
  std::vector<Segment> WhatIsMissing(const std::vector<Segment>& p_segments, const Window& p_window) const;
  bool IsMissing(const Segment& p_segment) const;
  void RemoveOldChunks(const Window& p_window);

  // --- In which order it comes

  Task<> Fill(std::int64_t p_timestamp, float p_speed, Completion<> p_ready);
  /// False while some of it has to wait.
  bool BeginWhatHasRoom(const std::vector<Segment>& p_wanted);
  /// Whether it may come beside those that do.
  bool HasRoomFor(const Segment& p_segment) const;
  Task<> TellWhenReady(std::vector<Segment> p_first, Completion<> p_ready);
  /// Whether playback can begin there and go on for a moment, before all is there that it waits for. Not in reverse.
  bool CanBeginAt(std::int64_t p_timestamp) const;

  // --- What is given up

  void CancelLoading(const std::function<bool(const Loading&)>& p_isUnwanted);
  /// Whether the clock has passed it, or will have passed it before it meets what has come.
  bool IsTooLate(const Loading& p_loading) const;
  /// Whoever stands somewhere and waits has the network to himself. What comes much later isn't begun meanwhile, and
  /// given up if it was.
  bool HasToWait(const Segment& p_segment) const;

  // --- How one chunk comes

  bool IsLoading(const Segment& p_segment) const;
  void StartLoading(const Segment& p_segment);
  Task<> Prepare(ChunkReaderPtr p_reader);
  /// Keeps what has come, while playback can't wait for the whole.
  Task<> KeepWhatComes(ChunkReaderPtr p_reader, std::shared_ptr<const ChunkDownload> p_download);
  /// Whether playback stands in it, or is about to.
  bool IsAwaited(const Segment& p_segment) const;
  /// Gaps are only filled in all of a chunk: a piece of it may be shorter than they are.
  Task<ParsedChunk> Parse(Segment p_segment, SharedText p_data, bool p_isAll = true);
  void LeaveAlone(const Segment& p_segment, bool p_isMissing);
  void Keep(const ChunkReaderPtr& p_reader);

  BaseManifestHandler& _manifestHandler;
  std::shared_ptr<const IFrameParser> _frameParser;
  std::string _manifestFolderPath;
  std::int64_t _futurBufferMs;
  std::int64_t _pastBufferMs;

  std::map<std::int64_t, Loading> _soonPreparedChunks;     // by the start of their segments
  std::map<std::int64_t, ChunkReaderPtr> _preparedChunks;  // likewise
  std::map<std::int64_t, Refusal> _refusals;               // likewise
  Callback<const ChunkReaderPtr&> _chunkReady;
  std::int64_t _position = 0;   // of playback
  float _speed = 0;             // likewise; 0 while it stands still
  float _fillingSpeed = 1;      // at the last call
  std::int64_t _givenUpTo = 0;  // what ends before isn't loaded until somebody goes there
  std::optional<Window> _only;
  std::optional<std::int64_t> _expected;
  Task<std::vector<Segment>> _listing;
  Task<> _filling;
  Task<> _readiness;
  double _lastArrival = -1;  // real seconds
  ChunkServer _server{LoadingFailed};
  Semaphore _parseSemaphore{4};
};

}  // namespace orlax
