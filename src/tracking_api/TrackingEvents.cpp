/*
 * Connects listeners to events when the event is known only at run time and events differ in their
 * parameters. Add and Remove both go through WithEvent, whose switch picks the event and passes it
 * to a generic lambda. The lambda deduces the parameter list from the event's type and looks for
 * just that kind of callback in the variant.
 */
#include "tracking_api/TrackingEvents.h"

namespace orlax {

namespace {

// Calls p_function with the event that belongs to p_event. The events are of different types, so
// p_function has to accept each of them.
template <class F>
void WithEvent(TrackingApiCallbacks& p_callbacks, TrackingEventType p_event, F p_function) {
  // Without a default case, compilers can warn about an event that was added to the enum but not
  // here. A number outside the enum calls nothing.
  switch (p_event) {
    case TrackingEventType::ApiReady:
      return p_function(p_callbacks.apiReadyCallback);
    case TrackingEventType::RecordingAwaited:
      return p_function(p_callbacks.recordingAwaitedCallback);
    case TrackingEventType::ConnectionSuccess:
      return p_function(p_callbacks.connectionSuccessCallback);
    case TrackingEventType::ConnectionFailed:
      return p_function(p_callbacks.connectionFailedCallback);
    case TrackingEventType::Started:
      return p_function(p_callbacks.trackingStartedCallback);
    case TrackingEventType::Stopped:
      return p_function(p_callbacks.trackingStoppedCallback);
    case TrackingEventType::FirstDataReceived:
      return p_function(p_callbacks.firstDataReceivedCallback);
    case TrackingEventType::PacketReceived:
      return p_function(p_callbacks.packetReceivedCallback);
    case TrackingEventType::LastDataReceived:
      return p_function(p_callbacks.lastDataReceivedCallback);
    case TrackingEventType::FinishedSeeking:
      return p_function(p_callbacks.finishedSeekingCallback);
    case TrackingEventType::BufferReady:
      return p_function(p_callbacks.bufferReadyCallback);
    case TrackingEventType::Paused:
      return p_function(p_callbacks.trackingPausedCallback);
    case TrackingEventType::Resumed:
      return p_function(p_callbacks.trackingResumedCallback);
    case TrackingEventType::Seeked:
      return p_function(p_callbacks.trackingSeekedCallback);
    case TrackingEventType::Jumped:
      return p_function(p_callbacks.trackingJumpedCallback);
    case TrackingEventType::SpeedChanged:
      return p_function(p_callbacks.trackingSpeedChangedCallback);
    case TrackingEventType::TimeRangeUpdated:
      return p_function(p_callbacks.timeRangeUpdatedCallback);
    case TrackingEventType::DelayTooShort:
      return p_function(p_callbacks.delayTooShortCallback);
  }
}

}  // namespace

bool TrackingApiCallbacks::Add(TrackingEventType p_event, const TrackingCallback& p_listener) {
  bool fits = false;
  WithEvent(*this, p_event, [&]<class... P>(Event<P...>& p_target) {
    // The kind has to match exactly: SpeedChanged makes P a float, so a Callback<float> is added,
    // while a Callback<std::int64_t> gives a null pointer and leaves fits false.
    if (const auto* listener = std::get_if<Callback<P...>>(&p_listener)) {
      p_target.Add(*listener);
      fits = true;
    }
  });
  return fits;
}

void TrackingApiCallbacks::Remove(TrackingEventType p_event, const TrackingCallback& p_listener) {
  WithEvent(*this, p_event, [&]<class... P>(Event<P...>& p_target) {
    // A listener of the wrong kind is passed over in silence; Add can't have put it there.
    if (const auto* listener = std::get_if<Callback<P...>>(&p_listener)) p_target.Remove(*listener);
  });
}

}  // namespace orlax
