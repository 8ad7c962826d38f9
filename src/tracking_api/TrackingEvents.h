#pragma once

#include <optional>
#include <variant>

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "tracking_api/ConnectionError.h"
#include "tracking_api/TimeRange.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

enum class TrackingEventType {
  ApiReady,           // bool: false when the stream's format can't be used
  ConnectionSuccess,  //
  ConnectionFailed,   // const ConnectionError&
  Started,            //
  Stopped,            //
  FirstDataReceived,  //
  PacketReceived,     // const TrackingFramePtr&
  LastDataReceived,   // a finished recording was played past its end
  FinishedSeeking,    // std::int64_t: the timestamp reached
  BufferReady,        //
  Paused,             //
  Resumed,            //
  Seeked,             // a seek begins
  Jumped,             // a seek had to load data
  SpeedChanged,       // float
  TimeRangeUpdated,   // const std::optional<TimeRange>&: none before the range is known
  DelayTooShort,      // live playback has caught up with the newest data, or stands where play had a pause
  RecordingAwaited    // the stream has no data yet; again every few seconds until it has
};
ORLAX_ENUM_NAMES(TrackingEventType, ApiReady, ConnectionSuccess, ConnectionFailed, Started, Stopped, FirstDataReceived,
                 PacketReceived, LastDataReceived, FinishedSeeking, BufferReady, Paused, Resumed, Seeked, Jumped,
                 SpeedChanged, TimeRangeUpdated, DelayTooShort, RecordingAwaited)

/// A listener of any tracking event; the list above says which event takes which parameter.
using TrackingCallback =
    std::variant<Callback<>, Callback<bool>, Callback<const ConnectionError&>, Callback<const TrackingFramePtr&>,
                 Callback<std::int64_t>, Callback<float>, Callback<const std::optional<TimeRange>&>>;

/// The listeners of one session.
struct TrackingApiCallbacks {
  Event<bool> apiReadyCallback;
  Event<> recordingAwaitedCallback;
  Event<> connectionSuccessCallback;
  Event<const ConnectionError&> connectionFailedCallback;
  Event<> trackingStartedCallback;
  Event<> trackingStoppedCallback;
  Event<> firstDataReceivedCallback;
  Event<const TrackingFramePtr&> packetReceivedCallback;
  Event<> lastDataReceivedCallback;
  Event<> trackingPausedCallback;
  Event<> trackingResumedCallback;
  Event<float> trackingSpeedChangedCallback;
  Event<> trackingSeekedCallback;
  Event<> trackingJumpedCallback;
  Event<const std::optional<TimeRange>&> timeRangeUpdatedCallback;
  Event<> delayTooShortCallback;
  Event<> bufferReadyCallback;
  Event<std::int64_t> finishedSeekingCallback;

  /// False when the listener's parameter isn't the event's.
  bool Add(TrackingEventType p_event, const TrackingCallback& p_listener);
  void Remove(TrackingEventType p_event, const TrackingCallback& p_listener);
};

}  // namespace orlax
