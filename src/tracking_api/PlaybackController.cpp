/*
 * Plays the frames of a recorded stream against a clock that is derived from real time and speed.
 * Update runs once per frame: it advances the clock, emits the frames that are due and, at longer
 * intervals, checks the manifest and has the buffer controller load more chunks. Seek, Pause,
 * Resume, speed changes and single steps do nothing before Start. Listeners and awaited loads can
 * let a new operation begin in the middle of an old one, so _run, _seek and _hold count
 * operations, and an old one that finds its number outdated gives up.
 */
#include "tracking_api/PlaybackController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameClock.h"
#include "engine/scene/SceneObject.h"
#include "tracking_api/ChunkLog.h"
#include "tracking_api/ManifestDatabase.h"

namespace orlax {

namespace {

// UpdateBuffer asks for no more data while at least this much is ready.
constexpr std::int64_t HealthyBufferMs = 15'000;
constexpr double SecondsUnwatched = 10;  // until loading stops: who comes back sooner finds all as it was
constexpr double LongestDrySeconds = 1;  // until a player without data asks again

}  // namespace

// The buffer controller is built from *_manifestHandler, so that member has to be declared before
// it: declaration order decides, not this list.
PlaybackController::PlaybackController(const InitOptions& p_options,
                                       std::unique_ptr<BaseManifestHandler> p_manifestHandler,
                                       std::shared_ptr<const IFrameParser> p_frameParser,
                                       IChunksReaderManager& p_chunksReaderManager)
    : _chunksReaderManager(p_chunksReaderManager),
      _manifestHandler(std::move(p_manifestHandler)),
      _bufferController(p_options, *_manifestHandler, std::move(p_frameParser)),
      _defaultTrackingMode(p_options.TrackingMode),
      _manifestPath(p_options.Url) {
  _manifestHandler->Range.OnValueChanged.AddListener(*this, &PlaybackController::OnRangeChanged);
  _manifestHandler->ManifestFailed.Add(
      *this, [this](const ConnectionError& p_error) { _chunksReaderManager.OnConnectionFailed(p_error); });
  _bufferController.LoadingFailed.Add(*this, &PlaybackController::OnLoadingFailed);
}

PlaybackController::~PlaybackController() {
  Dispose();
}

void PlaybackController::Dispose() {
  // Outdates the operations that still wait, so that they end at their next check. Unlike Stop,
  // this sends no OnStoppedReceived.
  ++_run;
  ++_seek;
  ++_hold;
  _isStarted = false;
  SetLogLevel(TrackingLogLevel::None);
  EndReferences();
}

// --- Operations

Task<> PlaybackController::Start(std::int64_t p_timestamp, PlaybackMode p_mode, float p_duration,
                                 Callback<> p_endCallback) {
  // A second start is no more than a seek; OnStartedReceived isn't sent again.
  if (_isStarted) {
    Seek(p_timestamp, p_mode, p_duration, std::move(p_endCallback));
    co_return;
  }
  const int run = ++_run;
  ++_hold;
  _isStarted = true;
  SetPlaying(true);
  _update = Update();
  const Task<> seek = Seek(p_timestamp, p_mode, p_duration, std::move(p_endCallback));
  co_await seek.Ended();
  // A Stop or a newer Start during the seek has changed _run, and then this start isn't reported.
  if (run == _run) _chunksReaderManager.OnStartedReceived();
}

void PlaybackController::Stop() {
  // Raised before anything else, so that a seek, pause or start that is waiting sees itself
  // outdated.
  ++_run;
  ++_seek;
  ++_hold;
  _update.Cancel();
  _duration.Cancel();
  SetCurrentChunk(nullptr);
  _lastFrame.reset();
  _isStarted = _isHeldBySeek = _isLoadingSeek = _waitsForFirstBatch = _lastDataReceived = false;
  SetPlaying(false);
  // Comes last, when the state is reset, so that a listener can start again from here.
  _chunksReaderManager.OnStoppedReceived();
}

Task<> PlaybackController::Seek(std::int64_t p_timestamp, PlaybackMode p_mode, float p_duration,
                                Callback<> p_endCallback) {
  if (IsIdle("seek")) co_return;
  // From here on, an event or a wait may let in another seek or a stop. Each check of this number
  // ends the older seek without further events.
  const int seek = ++_seek;
  if (p_duration != 0) _duration.Cancel();  // the end of the old play mustn't cut off the new one
  _chunksReaderManager.OnSeekedReceived();
  if (seek != _seek) co_return;

  // In Main mode the clock stands while the data loads, and _isHeldBySeek remembers to play on at
  // the end. It is tested too because a seek that replaces a held one finds the player already
  // halted and has to keep the hold.
  if (p_mode == PlaybackMode::Main && (_isPlaying || _isHeldBySeek)) {
    _isHeldBySeek = true;
    SetPlaying(false);
    ApplySpeed();
    if (seek != _seek) co_return;
  }

  // From seconds to milliseconds: 2.5 becomes 2500. Without a positive duration the buffer
  // controller gets 0.
  _bufferController.PlayOnly(p_timestamp, p_duration > 0 ? static_cast<std::int64_t>(p_duration * 1000) : 0);
  // Has to come before the chunk is played, since PlayChunkAt goes by the clock.
  Anchor(p_timestamp);
  ChunkReaderPtr chunk = _bufferController.GetChunkAt(p_timestamp);
  // The one that plays may have left the buffer.
  if (!chunk && _currentChunk && _currentChunk->ContainsTimestamp(p_timestamp)) chunk = _currentChunk;
  if (chunk) {
    _isLoadingSeek = _waitsForFirstBatch = false;
    _lastBufferUpdateTime = 0;  // what follows it may not be there
    PlayChunkAt(chunk);
  } else {
    SetCurrentChunk(nullptr);
    const PlaybackMode mode = p_mode == PlaybackMode::Unknown ? _defaultTrackingMode : p_mode;
    // While this is set, OnChunkReady ignores what arrives, so play begins with the batch as a
    // whole. In the other modes a chunk that holds the position plays as soon as it is ready.
    _waitsForFirstBatch = mode == PlaybackMode::Main;
    // Keeps UpdateBuffer and ExpectSeek from starting another refresh next to this one.
    _isLoadingSeek = true;
    const Task<> refresh = RefreshBuffer(_currentSpeed);
    co_await refresh.Ended();
    // The clock stands, so that nothing is missed of a play that ends by itself.
    if (_waitsForFirstBatch && p_duration > 0) {
      co_await Until([&] { return seek != _seek || !_bufferController.IsHeldUp(p_timestamp); });
    }
    if (seek != _seek) co_return;
    _isLoadingSeek = _waitsForFirstBatch = false;
    _chunksReaderManager.OnJumpedReceived();
    if (seek != _seek) co_return;
    // Unless the seek holds it, the clock went on during the load, so the closest chunk is looked
    // up for the present position and not for the one asked for.
    AdvanceClock();
    // Once more, if it plays already: listeners hide what they show until the first frame after a jump.
    PlayChunkAt(_bufferController.GetClosestChunk(_currentTimestamp, CurrentPlaybackDirection()));
  }
  if (seek != _seek) co_return;

  // CheckDelay sets this at the end of the data. Such a seek resumes play by itself, and an outer
  // Resume that waits for it then finds _hold changed and leaves the report to this call.
  if (std::exchange(_lastDataReceived, false)) Resume();
  if (seek != _seek) co_return;
  // Begins after the load, so that waiting for data doesn't shorten the play. A seek without a
  // duration leaves a running count alone.
  if (p_duration != 0) _duration = CountDuration(p_duration, std::move(p_endCallback));
  if (std::exchange(_isHeldBySeek, false)) {
    SetPlaying(true);
    ApplySpeed();
  }
  if (seek == _seek) _chunksReaderManager.OnFinishedSeeking(_currentTimestamp);
}

Task<> PlaybackController::Pause(std::int64_t p_timestamp) {
  if (IsIdle("seek")) co_return;
  const int hold = ++_hold;
  // Otherwise a seek that still holds the clock would start play again when it ends.
  _isHeldBySeek = false;
  SetPlaying(false);
  // With 0 or less, the player pauses where it is.
  if (p_timestamp > 0) {
    _lastDataReceived = false;  // or the seek would play on
    const Task<> seek = Seek(p_timestamp, PlaybackMode::Unknown);
    co_await seek.Ended();
    // A later Pause, Resume or Stop has taken over, and this one reports nothing.
    if (hold != _hold) co_return;
  }
  ApplySpeed();
  _chunksReaderManager.OnPausedReceived();
}

Task<> PlaybackController::Resume(std::int64_t p_timestamp, PlaybackMode p_mode) {
  if (IsIdle("seek")) co_return;
  const int hold = ++_hold;
  _isHeldBySeek = false;
  // Before the seek, because in Main mode Seek holds the clock only for a player that is playing.
  SetPlaying(true);
  if (p_timestamp > 0) {
    const Task<> seek = Seek(p_timestamp, p_mode);
    co_await seek.Ended();
    if (hold != _hold) co_return;
  }
  ApplySpeed();
  _chunksReaderManager.OnResumedReceived();
}

void PlaybackController::SetPlaybackSpeed(float p_speed) {
  if (IsIdle("set speed") || !std::isfinite(p_speed)) return;
  // During a held seek an equal speed is no reason to return: a 0 still has to reach Pause, which
  // lifts the hold.
  if (p_speed == CurrentSpeed() && !_isHeldBySeek) return;
  if (p_speed == 0) {
    Pause();
    return;
  }
  // The time up to now is counted at the old speed and then becomes the new anchor. Without this
  // order the new speed would apply to the past as well.
  AdvanceClock();
  // Beyond the known end there is no more than what is being recorded.
  if (p_speed > 1 && GetTimeRange().endTimestamp < _currentTimestamp) p_speed = 1;
  Anchor(_currentTimestamp);
  const bool turns = (p_speed > 0) != (_currentSpeed > 0);
  if (turns && _hasRunDry) SetCurrentChunk(nullptr);  // what was shown last may lie far ahead now
  // _isPlaying stays as it is, so a paused player just keeps the speed for its next Resume. 0
  // never gets here, which Update relies on when it divides by this.
  _currentSpeed = p_speed;
  _manifestHandler->SetCurrentSpeed(std::abs(p_speed));
  _lastBufferUpdateTime = 0;  // what was enough may not be any more
  ApplySpeed();
}

void PlaybackController::StepFrame(PlaybackDirection p_direction) {
  if (IsIdle("seek")) return;
  if (!_currentChunk) {
    if (_logLevel == TrackingLogLevel::GraphicAndLogs) {
      Log::Warning(
          "[PlaybackController] No current chunk loaded. For now only handle next frame when a chunk is Loaded.");
    }
    return;
  }
  // Sends OnPausedReceived before it returns, so a listener may have changed the current chunk.
  Pause();
  if (!_currentChunk) return;  // a listener has moved on
  if (const ChunkFramePtr frame = _currentChunk->ReadNextFrame(p_direction)) {
    // The clock takes the time of the frame shown, so a later Resume goes on from this picture.
    Anchor(frame->time);
    Emit(frame);
  } else if (const ChunkReaderPtr next = Neighbour(p_direction)) {
    ContinueWith(next, p_direction);  // the next step shows its first frame
  } else {
    // The direction stands in for the speed, so that loading goes the way of the step.
    RefreshBuffer(static_cast<float>(p_direction));
  }
}

// --- The clock

void PlaybackController::Anchor(std::int64_t p_timestamp) {
  // Position and real time are taken as a pair; AdvanceClock measures from both.
  _currentTimestamp = _anchorTimestamp = p_timestamp;
  _anchorTime = Time::RealSinceStart();
}

void PlaybackController::AdvanceClock() {
  constexpr double roundingMs = 1e-4;  // so that 0.04 s are 40 ms
  // Measured from the anchor and not from the last call, so that rounding doesn't add up. With an
  // anchor at 10000, half a second at speed 2 gives 11000, and at speed -1 it gives 9500.
  const double passed = (Time::RealSinceStart() - _anchorTime) * 1000 * CurrentSpeed();
  // The cast cuts towards zero, so the small correction takes the sign of the distance and works
  // in reverse too.
  _currentTimestamp = _anchorTimestamp + static_cast<std::int64_t>(passed + std::copysign(roundingMs, passed));
}

void PlaybackController::SetPlaying(bool p_isPlaying) {
  // The time until now still belongs to the old state, so it is settled before _isPlaying changes.
  AdvanceClock();
  Anchor(_currentTimestamp);
  _isPlaying = p_isPlaying;
}

void PlaybackController::ApplySpeed() {
  _chunksReaderManager.OnSetSpeedReceived(CurrentSpeed());
}

PlaybackDirection PlaybackController::CurrentPlaybackDirection() const {
  if (!_isPlaying) return PlaybackDirection::Pause;
  return _currentSpeed > 0 ? PlaybackDirection::Forward : PlaybackDirection::Reverse;
}

Task<> PlaybackController::CountDuration(float p_duration, Callback<> p_endCallback) {
  Event<> ended;  // goes on when the callback fails
  ended.Add(std::move(p_endCallback));
  // Counts time of the stream, not of the wall: at speed 2 a duration of 10 is over after about 5
  // seconds.
  for (double played = 0; played < p_duration; played += static_cast<double>(Time::Delta()) * CurrentSpeed()) {
    co_await orlax::NextFrame();
  }
  // Seek and Stop both raise this number, so a change shows that the callback did one of them.
  const int seek = _seek;
  ended.Raise();
  if (seek == _seek) Stop();  // unless it was sent on
}

// --- Frames

Task<> PlaybackController::Update() {
  while (true) {
    co_await orlax::NextFrame();
    // The clock comes first because the frames that are due and the range to load both depend on
    // it.
    AdvanceClock();
    PlayDueFrames();
    if (!_isStarted) co_return;  // a listener has stopped it
    _bufferController.Follow(_currentTimestamp, CurrentSpeed());
    UpdateChunkLog();

    // A paused player looks on for the frame that it should show.
    if (!_isPlaying && _currentChunk && _currentChunk->ContainsTimestamp(_currentTimestamp)) continue;
    const double now = Time::RealSinceStart();
    // The faster the play, the sooner the next look: a rate of 6 at speed 2 gives 3 seconds.
    double interval = _manifestHandler->GetUpdateRefreshRate() / std::abs(_currentSpeed);
    if (!_currentChunk || _hasRunDry) interval = std::min(interval, LongestDrySeconds);
    // Other methods set _lastBufferUpdateTime to 0 to bring the next look forward.
    if (now - _lastBufferUpdateTime < interval) continue;
    _lastBufferUpdateTime = now;
    if (_isPlaying) CheckDelay();
    UpdateBuffer();
  }
}

// Emits what has come due since the last pass, which may be several frames or none. If the clock
// went from 1000 to 1100, frames at 1040 and 1080 are sent and one at 1120 stays for later.
void PlaybackController::PlayDueFrames() {
  const int seek = _seek;
  while (seek == _seek) {  // a listener may seek or stop
    const PlaybackDirection direction = CurrentPlaybackDirection();
    // After a jump over a gap the current chunk may begin later than the clock. A chunk that has
    // arrived for the gap meanwhile goes first, provided it lies past the one shown last.
    if (!_waitsForFirstBatch && IsBeforeCurrentChunk(direction)) {
      const ChunkReaderPtr closest = _bufferController.GetClosestChunk(_currentTimestamp, direction);
      if (!_currentChunk || IsAhead(closest, direction)) PlayChunkAt(closest);
    }
    if (!_currentChunk || direction == PlaybackDirection::Pause) return;

    const ChunkFrame* next = _currentChunk->NextFrame(direction);
    // The chunk is used up. With a following one the loop goes on, so one pass can cross from
    // chunk to chunk.
    if (!next) {
      if (!GoToNextChunk(direction)) return;
      continue;
    }
    const bool isForward = direction == PlaybackDirection::Forward;
    if (isForward ? next->time > _currentTimestamp : next->time < _currentTimestamp) return;
    Emit(_currentChunk->ReadNextFrame(direction));
  }
}

// Without a chunk the answer is yes in any direction; with one, a paused player gets no.
bool PlaybackController::IsBeforeCurrentChunk(PlaybackDirection p_direction) const {
  if (!_currentChunk) return true;
  const Segment& segment = _currentChunk->Segment;
  return p_direction == PlaybackDirection::Forward   ? _currentTimestamp < segment.start
         : p_direction == PlaybackDirection::Reverse ? _currentTimestamp > segment.end
                                                     : false;
}

bool PlaybackController::IsAhead(const ChunkReaderPtr& p_chunk, PlaybackDirection p_direction) const {
  if (!p_chunk || p_chunk == _currentChunk) return false;
  const Segment& segment = p_chunk->Segment;
  // Compares with the middle of the chunk shown last, so that the same stretch isn't played twice.
  // After a chunk from 0 to 1000, forward play accepts one that starts at 900 but not one that
  // starts at 400.
  return p_direction == PlaybackDirection::Forward ? segment.start > _lastChunkMiddle : segment.end < _lastChunkMiddle;
}

void PlaybackController::SetCurrentChunk(ChunkReaderPtr p_chunk) {
  // The old chunk is released before the new one is marked, so passing the current chunk again
  // leaves it as Playing.
  if (_currentChunk) _currentChunk->State = ChunkState::Prepared;
  if (p_chunk) p_chunk->State = ChunkState::Playing;
  _currentChunk = std::move(p_chunk);
  _hasRunDry = false;
}

// Joins the chunk at the clock's position and shows a frame at once, whereas ContinueWith goes on
// behind the last frame shown. Null is allowed and leaves the player without a chunk.
void PlaybackController::PlayChunkAt(ChunkReaderPtr p_chunk) {
  SetCurrentChunk(std::move(p_chunk));
  if (!_currentChunk) return;
  if (_logLevel == TrackingLogLevel::GraphicAndLogs) {
    Log::Info("[ChunkReader " + _currentChunk->Segment.url + "] Playing at " + std::to_string(_currentTimestamp) +
              " .. " + std::to_string(_currentChunk->Count()) + " frame available.");
  }
  if (const ChunkFramePtr frame = _currentChunk->PlayChunkAt(_currentTimestamp, CurrentPlaybackDirection())) {
    Emit(frame);
  }
}

// Needs a current chunk, as Neighbour does.
ChunkReaderPtr PlaybackController::Successor(std::int64_t p_timestamp, PlaybackDirection p_direction) const {
  const ChunkReaderPtr next = _bufferController.GetClosestChunk(p_timestamp, p_direction, _currentChunk.get());
  if (!next) return nullptr;
  // Chunks may overlap: two that end together would follow each other for ever.
  const Segment& ended = _currentChunk->Segment;
  // After a chunk from 0 to 1000, forward play takes one from 500 to 1500, but not one from 500 to
  // 1000.
  const bool leadsOn =
      p_direction == PlaybackDirection::Forward ? next->Segment.end > ended.end : next->Segment.start < ended.start;
  return leadsOn ? next : nullptr;
}

ChunkReaderPtr PlaybackController::Neighbour(PlaybackDirection p_direction) const {
  const Segment& ended = _currentChunk->Segment;
  // Searches from the edge of the current chunk and not from the clock, so that a late player
  // skips nothing.
  return Successor(p_direction == PlaybackDirection::Forward ? ended.end : ended.start, p_direction);
}

void PlaybackController::ContinueWith(ChunkReaderPtr p_chunk, PlaybackDirection p_direction) {
  SetCurrentChunk(std::move(p_chunk));
  // Goes by the last frame shown, so overlapping chunks don't repeat frames. Emits nothing itself.
  _currentChunk->PlaceAfter(_lastFrameTime, p_direction);
}

bool PlaybackController::GoToNextChunk(PlaybackDirection p_direction) {
  if (!_hasRunDry) {
    const ChunkReaderPtr next = Neighbour(p_direction);
    // If the current chunk ends at 1000 and the next one at 2000, a clock at 1500 still goes
    // through the next chunk and catches up. At 2500 that chunk is past and gets skipped.
    const bool isPast = next && (p_direction == PlaybackDirection::Forward ? next->Segment.end < _currentTimestamp
                                                                           : next->Segment.start > _currentTimestamp);
    if (next && !isPast) {
      ContinueWith(next, p_direction);
      return true;
    }
  }
  // Too late to show everything: join the clock where it is now.
  const ChunkReaderPtr next = Successor(_currentTimestamp, p_direction);
  // The used-up chunk stays current as the point to search from. While the flag is set, later
  // passes skip the neighbour and search from the clock, and Update looks for data at least once a
  // second.
  _hasRunDry = !next;
  if (next) PlayChunkAt(next);
  return !_hasRunDry;
}

FrameWay PlaybackController::Way() const {
  constexpr std::int64_t longestGap = 100;
  const auto* last = dynamic_cast<const TrackingFrame*>(_lastFrame.get());
  // Both ends are the last frame, or null before there is one, until a following frame close
  // enough is found.
  FrameWay way{last, last};
  if (!last || !_currentChunk || !_isPlaying) return way;
  const auto* next = dynamic_cast<const TrackingFrame*>(_currentChunk->NextFrame(CurrentPlaybackDirection()));
  const std::int64_t gap = next ? next->time - last->time : 0;
  // A gap of 0 would be a division by zero below, and frames more than 100 ms apart aren't joined.
  // In reverse the gap is negative, hence the absolute value.
  if (gap == 0 || std::abs(gap) > longestGap) return way;
  // The clock's whole milliseconds would be too coarse, and the time of day within a frame isn't that of its picture.
  const double sinceAnchor = (FrameClock::Current().realTime - _anchorTime) * 1000 * CurrentSpeed();
  const double passed = static_cast<double>(_anchorTimestamp - last->time) + sinceAnchor;
  way.to = next;
  // With frames at 1000 and 1040 and the clock at 1010, the share is 0.25. In reverse both numbers
  // are negative and the share is positive again.
  way.share = Clamp01(static_cast<float>(passed / static_cast<double>(gap)));
  return way;
}

void PlaybackController::Emit(const ChunkFramePtr& p_frame) {
  // Stored before the manager is told, because a listener may seek or stop during that call. Needs
  // a current chunk for the middle taken below.
  _lastFrame = p_frame;
  _lastFrameTime = p_frame->time;
  _lastChunkMiddle = _currentChunk->Segment.start + _currentChunk->Segment.Duration() / 2;
  _chunksReaderManager.OnTrackingFrameReceived(p_frame);
}

// --- Data

void PlaybackController::SetWatched(bool p_isWatched) {
  // The largest double means that somebody watches. Returning when nothing changes keeps repeated
  // calls from moving the deadline.
  if (p_isWatched == (_leftAloneAt == std::numeric_limits<double>::max())) return;
  _leftAloneAt = p_isWatched ? std::numeric_limits<double>::max() : Time::RealSinceStart() + SecondsUnwatched;
  _lastBufferUpdateTime = 0;  // who comes back doesn't wait for the next look
}

bool PlaybackController::IsLeftAlone() const {
  return Time::RealSinceStart() >= _leftAloneAt;
}

void PlaybackController::MakeRoom() {
  if (_leftAloneAt == std::numeric_limits<double>::max()) return;  // somebody watches
  // Ends the waiting time now instead of after the remaining seconds; a deadline already past
  // stays as it is.
  _leftAloneAt = std::min(_leftAloneAt, Time::RealSinceStart());
  _bufferController.StopLoading();
}

void PlaybackController::ExpectSeek(std::int64_t p_timestamp) {
  _bufferController.ExpectSeek(p_timestamp);
  // The position is noted in any case. A refresh begins here only when no seek or other search for
  // chunks is at work.
  if (_isStarted && !_isLoadingSeek && !_bufferController.IsLookingForChunks()) RefreshBuffer(_currentSpeed);
}

RecordingPace PlaybackController::GetPace() const {
  RecordingPace pace = _manifestHandler->Pace();
  // In a pause of the play just the usual age is kept, and the other values go back to their
  // defaults.
  if (_bufferController.IsInPause(_currentTimestamp)) pace = {.usualAge = pace.usualAge, .isPaused = true};
  return pace;
}

void PlaybackController::CheckDelay() {
  const std::int64_t end = GetTimeRange().endTimestamp;
  if (!_manifestHandler->Reader().IsLive()) {
    if (end >= _currentTimestamp) return;
    // A manifest that isn't live doesn't prove the end while the database says that the match goes
    // on, so the manifest is asked for again.
    const IManifestDatabase* match = ManifestDatabase();
    if (match && !match->IsMatchOver()) {
      AskWhetherItGoesOn();
      return;
    }
    // Remembered for Seek, which then resumes play by itself.
    _lastDataReceived = true;
    _chunksReaderManager.OnLastDataReceived();
    return;
  }
  // Past the known end, data comes no faster than it is recorded.
  if (_currentSpeed > 1 && end < _currentTimestamp) SetPlaybackSpeed(1);
  if (IsLeftAlone()) return;
  // A recording that falls behind still counts as there, until its server says otherwise. What a new manifest counts as
  // written and the server doesn't have is lost, not late, unless play had a pause.
  const bool isBeyond = _manifestHandler->GetLastAvailableTimestamp() < _currentTimestamp;
  const bool isLate = _bufferController.IsInPause(_currentTimestamp) ||
                      (_bufferController.IsNotThereYet(_currentTimestamp) &&
                       _currentTimestamp >= _manifestHandler->Reader().GetEndTimestamp());
  // Lateness is reported from the second check in a row on, while a position beyond the last
  // available time counts at once. The manifest is asked for on the first sign of either.
  const bool wasLate = std::exchange(_isLate, isLate);
  if (isBeyond || (isLate && wasLate)) _chunksReaderManager.OnDelayTooShort();
  if (isBeyond || isLate) _manifestHandler->UpdateManifest();
}

void PlaybackController::AskWhetherItGoesOn() {
  constexpr double pause = 5;
  const double now = Time::RealSinceStart();
  // The checks come more often than this, so questions are kept at least 5 seconds apart.
  if (now - _askedAt < pause) return;
  _askedAt = now;
  _chunksReaderManager.OnDelayTooShort();  // who came during the rain goes on to now
  if (!IsLeftAlone()) _manifestHandler->UpdateManifest();
}

void PlaybackController::UpdateBuffer() {
  if (IsLeftAlone()) _bufferController.StopLoading();  // on a slow network that would take long yet
  if (!_isStarted || _isLoadingSeek || IsLeftAlone() || _bufferController.IsLookingForChunks()) return;
  if (_bufferController.GetBufferHealthMs(_currentTimestamp, _currentSpeed) >= HealthyBufferMs) return;
  RefreshBuffer(_currentSpeed);
}

Task<> PlaybackController::RefreshBuffer(float p_speed) {
  // Stop raises _run, so a batch that arrives after it doesn't report a ready buffer.
  const int run = _run;
  _bufferController.Follow(_currentTimestamp, CurrentSpeed());  // a seek may have stopped the clock
  // The speed to load for is passed separately, since a single step loads in its own direction
  // while the player is paused.
  const Task<> firstBatch =
      _bufferController.RefreshBuffer(_currentTimestamp, p_speed, {*this, &PlaybackController::OnChunkReady});
  co_await firstBatch;
  const bool isReady = _bufferController.GetClosestChunk(_currentTimestamp, CurrentPlaybackDirection()) != nullptr;
  if (run == _run && isReady) _chunksReaderManager.OnBufferReady();
}

void PlaybackController::OnChunkReady(const ChunkReaderPtr& p_chunk) {
  if (!_isStarted || _waitsForFirstBatch) return;
  AdvanceClock();
  // The same start marks a newer reading of the chunk that plays. It takes over behind the last
  // frame shown, so nothing is repeated or jumped.
  const bool isLonger = _currentChunk && _currentChunk->Segment.start == p_chunk->Segment.start;
  if (isLonger && !_hasRunDry && p_chunk->ContainsTimestamp(_lastFrameTime)) {
    ContinueWith(p_chunk, CurrentPlaybackDirection());
    return;
  }
  // The position is already covered, so the new chunk waits in the buffer for its turn.
  if (_currentChunk && _currentChunk->ContainsTimestamp(_currentTimestamp)) return;
  if (p_chunk->ContainsTimestamp(_currentTimestamp)) PlayChunkAt(p_chunk);
}

void PlaybackController::OnLoadingFailed(const ConnectionError& p_error) {
  // A failure elsewhere stays quiet while there is a chunk for the present position.
  if (!_isStarted || _bufferController.GetChunkAt(_currentTimestamp)) return;
  if (_manifestHandler->Reader().IsLive()) _manifestHandler->UpdateManifest();  // the recording may be over
  _chunksReaderManager.OnConnectionFailed(p_error);
}

void PlaybackController::OnRangeChanged(const TimeRange&, const TimeRange& p_current) {
  _chunksReaderManager.OnTimeRangeUpdated(p_current);
}

// --- Logs

bool PlaybackController::IsIdle(const char* p_operation) const {
  // The warning depends on the log level, the answer doesn't.
  if (!_isStarted && _logLevel == TrackingLogLevel::GraphicAndLogs) {
    Log::Warning("[PlaybackController] Cannot " + std::string(p_operation) +
                 " when playback is not started. Use StartPlayback instead.");
  }
  return !_isStarted;
}

void PlaybackController::SetLogLevel(TrackingLogLevel p_level) {
  _logLevel = p_level;
  // The handler's logs need the highest of these settings, while the log object below exists at
  // any level but None.
  _manifestHandler->EnableLogs(p_level == TrackingLogLevel::GraphicAndLogs);
  if (p_level == TrackingLogLevel::None) {
    if (_chunkLog) _chunkLog->Object().DestroyNow();
  } else if (!_chunkLog) {
    _chunkLog = SceneObject::Create("ChunksReaderDebug").AddComponent<ChunkLog>();
    _chunkLog->ManifestPath = _manifestPath;
  }
}

void PlaybackController::UpdateChunkLog() {
  // Without the log object there is nothing to fill; with it, the values are copied anew on each
  // pass of Update.
  if (!_chunkLog) return;
  const TimeRange range = GetTimeRange();
  _chunkLog->CurrentTimestamp = _currentTimestamp;
  _chunkLog->LastManifestAvailableTimestamp = _manifestHandler->GetLastAvailableTimestamp();
  _chunkLog->FirstSeekableTimestamp = range.startTimestamp;
  _chunkLog->LastSeekableTimestamp = range.endTimestamp;
  _chunkLog->Speed = CurrentSpeed();
  _chunkLog->PreparedChunks = _bufferController.PreparedChunks();
  _chunkLog->SoonPreparedChunks = _bufferController.SoonPreparedChunks();
}

}  // namespace orlax
