/*
 * Moves running tweens once a frame and tells listeners when they complete or end. Making a
 * `Tween` handle puts its state into one shared list; the list's `Step` hands the frame's time to
 * each state, which turns it into a turn and a share of that turn and applies the eased value. A
 * sequence is such a state too, but applies its share by sending its parts to their own times.
 * Parts are therefore skipped and dropped by the list. Settings and parts belong before the first
 * step, since a sequence that has begun refuses new parts.
 */
#include "engine/animation/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

namespace {

/// All running tweens, in order of making. Joins the frame's animation phase.
class RunningTweens final : public Referable {
 public:
  RunningTweens() { FrameLoop::Current().During(FramePhase::Animation).Add(*this, &RunningTweens::Step); }

  void Add(const std::shared_ptr<detail::TweenState>& p_tween) { _tweens.push_back(p_tween); }

  void KillAllOf(const detail::LifeHandle& p_object) {
    // By index, because listeners called from `End` may make tweens and so grow the vector.
    for (std::size_t i = 0; i < _tweens.size(); ++i) {
      detail::TweenState& tween = *_tweens[i];
      if (tween.ended || tween.isPart) continue;
      // Parts are reached through their sequence. A killed part ends alone, and the rest of the
      // sequence goes on unless the sequence belongs to the object too.
      tween.KillPartsOf(p_object);
      if (tween.BelongsTo(p_object)) tween.End();
    }
  }

 private:
  void Step() {
    const float delta = Time::Delta();
    const float realDelta = Time::UnscaledDelta();
    const std::int64_t frame = Time::Frame();
    const std::size_t count = _tweens.size();  // what callbacks make begins with the next frame
    for (std::size_t i = 0; i < count; ++i) {
      detail::TweenState& tween = *_tweens[i];
      if (tween.ended || tween.isPart || tween.paused) continue;
      // A tween made in this frame gets no time yet, but is still stepped: without a delay it
      // begins and shows its start.
      const float passed = tween.madeInFrame == frame ? 0.0f : tween.realTime ? realDelta : delta;
      try {
        tween.Step(passed);
      } catch (...) {
        Log::Exception("A tween failed and ends", std::current_exception());
        tween.End();
      }
    }
    // Only after the loop, so that the indices above stay valid while tweens end.
    std::erase_if(_tweens, [](const auto& p_tween) { return p_tween->ended || p_tween->isPart; });
  }

  std::vector<std::shared_ptr<detail::TweenState>> _tweens;
};

ProcessWide<RunningTweens> s_running;

/// Changes nothing and takes no time.
class Moment final : public detail::TweenState {
 public:
  Moment() : TweenState(0, Ease::Linear) {}

 private:
  void Apply(float) override {}
};

/// Frames add up to a duration only nearly.
constexpr double RoundingError = 1e-5;

}  // namespace

// --- The passing of time

namespace detail {

void TweenState::Step(float p_seconds) {
  GoTo(_time + static_cast<double>(p_seconds));
  // Parts don't come through here. They stay complete without being ended, so that a sequence can
  // take them back and play them again.
  if (complete) End();
}

void TweenState::GoTo(double p_seconds) {
  if (HasLostOwner()) return End();
  _time = p_seconds;
  const double time = p_seconds - static_cast<double>(delay);
  if (!_begun) {
    // Nothing is read or written during the delay, so the start value is the one found when it is
    // over.
    if (time < -RoundingError) return;
    _begun = true;
    Begin();
  }
  // With -1 turns `Total` would lie before the start, so endless tweens are kept out first.
  const bool atEnd = !IsEndless() && p_seconds >= Total() - RoundingError;
  if (atEnd) {
    // Three full turns would otherwise count as the start of a fourth instead of the end of the
    // third.
    Show(turns - 1, 1.0);
  } else if (duration > 0.0f) {
    // With a delay of 0.2 and a duration of 0.5, second 1.0 gives 0.8 / 0.5 = 1.6: turn 1, share
    // 0.6. A part taken back before its start is held at 0.
    const double passed = std::max(time / static_cast<double>(duration), 0.0);
    Show(static_cast<int>(passed), passed - std::floor(passed));
  }
  const bool justCompleted = atEnd && !complete;
  complete = atEnd;
  if (!justCompleted || ended) return;  // the change itself may have killed it
  if (!isPart) ended = true;            // callbacks see it ended
  done.Raise();
}

void TweenState::Show(int p_turn, double p_share) {
  const auto apply = [this](int p_ofTurn, float p_way) {
    // Odd turns run the way backwards before easing, so they retrace the same values: share 0.25
    // of turn 1 shows what 0.75 of turn 0 did.
    const float way = backAndForth && p_ofTurn % 2 == 1 ? 1.0f - p_way : p_way;
    Apply(curve.IsEmpty() ? Eased(ease, way) : curve.At(way));
  };
  if (p_turn > _turn) {  // ends the turn before, so that a sequence passes all its parts
    apply(_turn, 1.0f);
    // Takes a sequence back to its start before the new turn. Back and forth needs no such jump,
    // as the next turn starts where the last one ended.
    if (!backAndForth) apply(p_turn, 0.0f);
  }
  _turn = p_turn;
  apply(p_turn, static_cast<float>(p_share));
}

void TweenState::Finish() {
  if (ended) return;
  // Makes the current turn the last one: in turn 2 it becomes 3 turns, and `Total` is finite.
  if (IsEndless()) turns = _turn + 1;
  GoTo(Total());
  End();
}

void TweenState::End() {
  ended = true;
  // Parts tell their listeners first, then this tween does, and waiting coroutines go on last.
  // `done` isn't raised here, so a killed tween doesn't report completion.
  EndParts();
  // Taken out before the call, so a second `End`, as after `GoTo` in `Finish`, reports nothing
  // again.
  const Event<> listeners = std::exchange(stopped, {});
  listeners.Raise();
  while (waiting.IsLinked()) static_cast<detail::Wait*>(waiting.Next())->Resume();
}

bool TweenState::BelongsTo(const LifeHandle& p_object) const {
  return target.Identity() == p_object.Identity() || owner.Identity() == p_object.Identity();
}

bool TweenState::HasLostOwner() const {
  // A handle that was never set has no identity and doesn't count as lost.
  return (target.Identity() && !target.IsAlive()) || (owner.Identity() && !owner.IsAlive());
}

// --- Sequences

void SequenceState::Add(double p_start, std::shared_ptr<TweenState> p_part) {
  if (p_part->IsEndless()) throw InvalidOperation("an endless tween can't be a part of a sequence");
  if (ended || HasBegun()) throw InvalidOperation("a part was added to a sequence that already runs");
  p_part->isPart = true;
  _lastStart = p_start;
  // The part's length is read now; a delay or loop set on it later doesn't lengthen the sequence.
  // A part of 0.5 s at 1.0 makes the duration at least 1.5.
  duration = std::max(duration, static_cast<float>(p_start + p_part->Total()));
  // Parts with the same start stay in the order of adding.
  const auto place = std::ranges::upper_bound(_parts, p_start, {}, &Part::start);
  _parts.insert(place, {p_start, std::move(p_part)});
}

void SequenceState::Apply(float p_share) {
  const double time = static_cast<double>(p_share) * static_cast<double>(duration);
  if (time >= _time) {
    for (const Part& part : _parts) {
      // A part passed within a single frame still gets its end value and its report, because
      // `GoTo` goes to its end when the time lies beyond it.
      if (part.start <= time + RoundingError && !part.tween->complete) Move(part, time);
    }
  } else {  // back: the latest changes are undone first
    for (std::size_t i = _parts.size(); i-- > 0;) {
      const Part& part = _parts[i];
      const bool notYetBegun = part.start > _time + RoundingError;
      // Going back from 2 to 1.5, a part from 0 to 1 stays as it is, while one from 1 to 2 moves
      // back to its middle.
      const bool stillComplete = part.start < time && part.start + part.tween->Total() <= time;
      if (notYetBegun || stillComplete) continue;
      Move(part, time);
      // A `Call` exactly at `time` has no length, so `GoTo` still finds it complete. Clearing this
      // lets it be called again on the next way forward.
      if (part.start >= time) part.tween->complete = false;
    }
  }
  _time = time;
}

void SequenceState::Move(const Part& p_part, double p_seconds) const {
  // A part killed alone is left out, but its time in the sequence still passes.
  if (!p_part.tween->ended) p_part.tween->GoTo(p_seconds - p_part.start);
}

bool SequenceState::BelongsTo(const LifeHandle& p_object) const {
  return owner.Identity() == p_object.Identity();
}

void SequenceState::KillPartsOf(const LifeHandle& p_object) {
  for (std::size_t i = 0; i < _parts.size(); ++i) {
    TweenState& part = *_parts[i].tween;
    part.KillPartsOf(p_object);
    if (!part.ended && part.BelongsTo(p_object)) part.End();
  }
}

void SequenceState::EndParts() {
  for (std::size_t i = 0; i < _parts.size(); ++i) {
    if (!_parts[i].tween->ended) _parts[i].tween->End();
  }
}

void SequenceState::Restore() {
  // Last part first: if two parts change the same property, the value from before the first one is
  // written last and remains.
  for (std::size_t i = _parts.size(); i-- > 0;) _parts[i].tween->Restore();
}

}  // namespace detail

// --- Handles

Tween::Tween(std::shared_ptr<detail::TweenState> p_state) : _state(std::move(p_state)) {
  _state->madeInFrame = Time::Frame();
  s_running->Add(_state);
}

void Tween::KillAllOf(const Referable& p_object) {
  if (s_running.Exists()) s_running->KillAllOf(detail::LifeOf(p_object));
}

Tween& Tween::With(Ease p_ease) {
  _state->ease = p_ease;
  // A curve that isn't empty takes precedence over the ease, so an earlier one has to go.
  _state->curve = {};
  return *this;
}
Tween& Tween::With(Curve p_curve) {
  _state->curve = std::move(p_curve);
  return *this;
}
Tween& Tween::After(float p_seconds) {
  _state->delay = p_seconds;
  return *this;
}
Tween& Tween::Loop(int p_times) {
  _state->turns = p_times;
  return *this;
}
Tween& Tween::BackAndForth(int p_times) {
  _state->turns = p_times;
  _state->backAndForth = true;
  return *this;
}
Tween& Tween::InRealTime() {
  _state->realTime = true;
  return *this;
}
Tween& Tween::OwnedBy(const Referable& p_owner) {
  _state->owner = detail::LifeOf(p_owner);
  return *this;
}
Tween& Tween::OnDone(Callback<> p_callback) {
  _state->done.Add(std::move(p_callback));
  return *this;
}
Tween& Tween::OnEnded(Callback<> p_callback) {
  _state->stopped.Add(std::move(p_callback));
  return *this;
}

void Tween::Kill() const {
  const auto state = _state;  // a callback may put another tween into this handle
  if (state && !state->ended) state->End();
}
void Tween::Finish() const {
  const auto state = _state;
  if (state) state->Finish();
}
void Tween::Pause() const {
  if (_state) _state->paused = true;
}
void Tween::Play() const {
  if (_state) _state->paused = false;
}

Sequence::Sequence() : Tween(std::make_shared<detail::SequenceState>()) {}

Sequence& Sequence::Append(const Tween& p_tween) {
  return Add(static_cast<double>(_state->duration), p_tween);
}
Sequence& Sequence::Join(const Tween& p_tween) {
  // The start of the last added part, also after a `Wait`, which doesn't change it. In an empty
  // sequence it is 0.
  return Add(Parts().LastStart(), p_tween);
}
Sequence& Sequence::Insert(float p_seconds, const Tween& p_tween) {
  return Add(static_cast<double>(p_seconds), p_tween);
}
Sequence& Sequence::Wait(float p_seconds) {
  // Needs no part: the next `Append` starts at the longer duration.
  _state->duration += p_seconds;
  return *this;
}

Sequence& Sequence::Call(Callback<> p_callback) {
  return Append(Tween(std::make_shared<Moment>()).OnDone(std::move(p_callback)));
}

Sequence& Sequence::Add(double p_start, const Tween& p_tween) {
  Parts().Add(p_start, p_tween._state);
  return *this;
}

}  // namespace orlax
