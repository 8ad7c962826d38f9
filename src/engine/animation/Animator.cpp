/*
 * Plays named states, each a tween made by its recipe when started, and raises events at set
 * moments. Start makes the tween, ends the previous one through Begin and queues the notices.
 * Advance runs in the Animation phase while the component is enabled: it moves the time, raises
 * what is due, and at the end the last notices and StateEnded. Handlers may start another state,
 * so Advance checks after the tween and after each timed event whether its play has been replaced.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

namespace {
constexpr float AtEnd = -1;
}

Animator::State& Animator::State::Raise(std::string p_event, float p_seconds) {
  _notices.push_back({std::move(p_event), p_seconds});
  return *this;
}

Animator::State& Animator::State::RaiseAtEnd(std::string p_event) {
  return Raise(std::move(p_event), AtEnd);
}

Animator::State& Animator::AddState(std::string p_name, std::function<Tween()> p_recipe) {
  // The states are held by pointer, so the returned reference stays valid when more are added.
  State& state = *_states.emplace_back(std::make_unique<State>());
  state._name = std::move(p_name);
  state._recipe = std::move(p_recipe);
  return state;
}

Animator::State* Animator::FindState(std::string_view p_name) const {
  const auto found = std::ranges::find(_states, p_name, [](const auto& p_state) { return p_state->_name; });
  return found == _states.end() ? nullptr : found->get();
}

float Animator::Parameter(std::string_view p_name) const {
  const auto found = _parameters.find(p_name);
  return found == _parameters.end() ? 0 : found->second;
}

void Animator::Play(const std::string& p_state) {
  if (IsPlaying() && _current == p_state) return;
  PlayFrom(p_state, 0);
}

void Animator::PlayFrom(const std::string& p_state, float p_share) {
  if (!IsActiveAndEnabled()) return;
  Start(p_state, p_share);
}

void Animator::Start(const std::string& p_state, float p_share) {
  const State* state = FindState(p_state);
  if (!state) Log::Warning("The animator of " + Name() + " has no state named " + p_state, *this);
  const TweenPointer tween = MakeTween(p_state);
  Begin(p_state);
  _tween = tween;
  // A share of 0.5 in a tween of 4 seconds starts at 2; an endless one has no total to take a
  // share of.
  _time = tween->IsEndless() ? 0.0 : static_cast<double>(Clamp01(p_share)) * tween->Total();
  _startFrame = Time::Frame();
  if (!state) return;
  // Moments before the start are left out: from 2 seconds on, a notice at 1 is not raised.
  std::ranges::copy_if(state->_notices, std::back_inserter(_notices), [&](const State::Notice& p_notice) {
    return p_notice.seconds == AtEnd || static_cast<double>(p_notice.seconds) >= _time;
  });
}

Animator::TweenPointer Animator::MakeTween(const std::string& p_state) {
  Tween tween;
  if (const State* state = FindState(p_state); state && state->_recipe) {
    try {
      tween = state->_recipe();
    } catch (...) {  // the state still ends, so that nobody waits in vain
      Log::Exception("State " + p_state + " of " + Name() + " could not be made", std::current_exception(), *this);
    }
  }
  if (!tween._state) tween = Sequence();
  tween._state->isPart = true;
  const auto isThisState = [&](const auto& p_play) { return p_play.first == p_state; };
  // ResetValues needs just the first tween of a state, and these in order, to restore them from
  // the latest back.
  if (std::ranges::none_of(_firstPlays, isThisState)) _firstPlays.emplace_back(p_state, tween._state);
  return tween._state;
}

void Animator::Begin(const std::string& p_state) {
  Stop();
  // Lets Advance tell two plays apart even when both are of the same state.
  ++_play;
  _current = p_state;
  _startsWithDefault = false;
}

void Animator::Stop() {
  _notices.clear();
  if (const TweenPointer tween = std::exchange(_tween, nullptr)) tween->End();
}

void Animator::ShowEndOf(const std::string& p_state) {
  const TweenPointer tween = MakeTween(p_state);
  Begin(p_state);
  // Otherwise the next OnEnable would reset the pose shown here.
  _posedWhileInactive = !IsActiveAndEnabled();
  tween->Finish();
}

void Animator::ResetValues() {
  Stop();
  const auto plays = std::exchange(_firstPlays, {});
  for (auto play = plays.rbegin(); play != plays.rend(); ++play) play->second->Restore();
}

void Animator::OnEnable() {
  FrameLoop::Current().During(FramePhase::Animation).Add(*this, &Animator::Advance);
  const bool goesOn = _posedWhileInactive || (_keepsState && !_current.empty());
  _posedWhileInactive = false;
  if (goesOn) return;
  ResetValues();
  _current.clear();
  _startsWithDefault = true;
}

void Animator::OnDisable() {
  FrameLoop::Current().During(FramePhase::Animation).Remove(*this, &Animator::Advance);
  if (!_keepsState) Stop();
}

void Animator::Advance() {
  // The default waits for the first Advance after enabling, so a Play in between wins: Begin
  // clears the flag.
  if (std::exchange(_startsWithDefault, false) && !_default.empty()) Start(_default, 0);
  if (!_tween) return;
  // In the frame of its start the state shows its starting time, without a step.
  if (_startFrame != Time::Frame()) _time += static_cast<double>(Time::Delta() * _speed);

  const TweenPointer tween = _tween;
  const int play = _play;
  const auto isReplaced = [&] { return play != _play || _tween != tween; };
  // Stays true if GoTo throws, so a failing state still ends.
  bool complete = true;
  try {
    tween->GoTo(_time);
    complete = tween->complete || tween->ended;
  } catch (...) {
    Log::Exception("State " + _current + " of " + Name() + " failed", std::current_exception(), *this);
  }

  constexpr double roundingError = 1e-5;
  // The search begins anew after each event, as a handler may have changed the list. The name is
  // copied because erase destroys the notice.
  while (!isReplaced()) {
    const auto due = std::ranges::find_if(_notices, [&](const State::Notice& p_notice) {
      return p_notice.seconds != AtEnd && static_cast<double>(p_notice.seconds) <= _time + roundingError;
    });
    if (due == _notices.end()) break;
    const std::string event = due->event;
    _notices.erase(due);
    EventRaised.Raise(event);
  }
  const auto isToCome = [](const State::Notice& p_notice) { return p_notice.seconds != AtEnd; };
  // Timed notices hold back the end: one at 3 seconds keeps a tween of 2 seconds from ending
  // before that.
  if (isReplaced() || !complete || std::ranges::any_of(_notices, isToCome)) return;

  // Taken out before Stop clears the list. Stopping comes before the events, so a state started by
  // a handler is not stopped here.
  const auto atEnd = std::exchange(_notices, {});
  Stop();
  const std::string ended = _current;
  for (const State::Notice& notice : atEnd) EventRaised.Raise(notice.event);
  StateEnded.Raise(ended);
}

}  // namespace orlax
