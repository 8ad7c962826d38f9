#pragma once

#include "engine/animation/Tween.h"

// The inside of tweens. Only `Tween.h` includes it.

namespace orlax {

namespace detail {

/// A running change. Knows how time passes; its kinds know what to change.
class TweenState {
 public:
  TweenState(float p_seconds, Ease p_ease) : duration(p_seconds), ease(p_ease) {}
  TweenState(const TweenState&) = delete;
  TweenState& operator=(const TweenState&) = delete;
  virtual ~TweenState() = default;

  /// Moves on by a frame.
  void Step();
  /// Puts it where it is that long after its start, delay included.
  void GoTo(float p_seconds);
  void End(bool p_done);

  /// Seconds from the start to the end of the last repetition.
  float Total() const { return delay + duration * static_cast<float>(std::max(times, 1)); }
  bool IsRunning() const { return !ended; }
  bool Belongs(const LifeHandle& p_object) const;
  bool HasLostOwner() const;
  virtual void KillPartsOf(const LifeHandle&) {}

  float duration;
  float delay = 0;
  int times = 1;
  Ease ease;
  Curve curve;  // instead of `ease`, unless it is empty
  LifeHandle target;
  LifeHandle owner;
  Event<> done;
  Event<> endedEvent;
  Link waiting;  // coroutines

  float time = 0;
  std::int64_t madeInFrame = 0;
  int turn = 0;  // which repetition it is in
  bool backAndForth = false;
  bool realTime = false;
  bool paused = false;
  bool begun = false;
  bool complete = false;
  bool ended = false;
  bool isPart = false;  // a sequence moves it

 protected:
  /// Reads the start value.
  virtual void Begin() {}
  virtual void Apply(float p_share) = 0;

 private:
  float ShareAt(float p_time);
};

}  // namespace detail

}  // namespace orlax
