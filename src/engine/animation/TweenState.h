#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/animation/Animated.h"
#include "engine/animation/Curve.h"
#include "engine/animation/Ease.h"
#include "engine/core/Event.h"
#include "engine/loop/Task.h"

// The inside of tweens; use Tween.h.

namespace orlax::detail {

/// A running change. This base knows how time passes, its kinds know what changes.
class TweenState {
 public:
  TweenState(float p_seconds, Ease p_ease) : duration(p_seconds), ease(p_ease) {}
  TweenState(const TweenState&) = delete;
  TweenState& operator=(const TweenState&) = delete;
  virtual ~TweenState() = default;

  /// Moves on by a frame's time.
  void Step(float p_seconds);
  /// Goes to the state of that long after the start; sequences also go back.
  void GoTo(double p_seconds);
  void Finish();
  /// It never moves again. Tells those who wait.
  void End();

  /// Until the end of the last turn.
  double Total() const { return static_cast<double>(delay) + static_cast<double>(duration) * turns; }
  bool IsEndless() const { return turns < 0; }
  virtual bool BelongsTo(const LifeHandle& p_object) const;
  virtual void KillPartsOf(const LifeHandle&) {}
  virtual void EndParts() {}
  /// Writes the values from before the change.
  virtual void Restore() {}
  bool HasLostOwner() const;
  bool HasBegun() const { return _begun; }

  float duration;  // of one turn, in seconds
  float delay = 0;
  int turns = 1;  // negative without end
  Ease ease;
  Curve curve;  // takes the place of `ease`, unless it is empty
  LifeHandle target;
  LifeHandle owner;
  Event<> done;
  Event<> stopped;
  Link waiting;  // coroutines
  std::int64_t madeInFrame = 0;

  bool backAndForth = false;
  bool realTime = false;
  bool paused = false;
  bool complete = false;
  bool ended = false;
  bool isPart = false;  // a sequence moves it

 protected:
  /// The change begins: reads the value to start from.
  virtual void Begin() {}
  virtual void Apply(float p_share) = 0;

 private:
  void Show(int p_turn, double p_share);

  double _time = 0;
  int _turn = 0;
  bool _begun = false;
};

/// A tween that knows the kind of its value.
template <class V>
class ValueTween : public TweenState {
 public:
  ValueTween(V p_end, float p_seconds) : TweenState(p_seconds, Ease::Default), _end(std::move(p_end)) {}

  void StartFrom(const V& p_start) {
    NoteOriginal();
    _start = p_start;
    _hasStart = true;
    Write(p_start);
  }

  void Restore() final {
    if (_original && !this->HasLostOwner()) Write(*_original);
  }

 protected:
  void Begin() final {
    NoteOriginal();
    if (!_hasStart) _start = *_original;
  }
  void Apply(float p_share) final { Write(p_share == 1.0f ? _end : Between(_start, _end, p_share)); }

 private:
  virtual V Read() = 0;
  virtual void Write(const V& p_value) = 0;
  void NoteOriginal() {
    if (!_original) _original = Read();
  }

  std::optional<V> _original;
  V _start{};
  V _end;
  bool _hasStart = false;
};

template <class V, class T, class Get, class Set>
class PropertyTween final : public ValueTween<V> {
 public:
  PropertyTween(T& p_object, const Property<Get, Set>& p_property, V p_end, float p_seconds)
      : ValueTween<V>(std::move(p_end), p_seconds), _object(&p_object), _property(p_property) {
    this->target = Ref<T>(p_object).Life();
  }

 private:
  V Read() override { return std::invoke(_property.get, *_object); }
  void Write(const V& p_value) override { std::invoke(_property.set, *_object, p_value); }

  T* _object;  // there as long as `target` is alive
  Property<Get, Set> _property;
};

template <class V, class T, class F>
class FunctionTween final : public ValueTween<V> {
 public:
  FunctionTween(T& p_object, V p_start, V p_end, float p_seconds, F p_function)
      : ValueTween<V>(std::move(p_end), p_seconds),
        _object(&p_object),
        _first(std::move(p_start)),
        _function(std::move(p_function)) {
    this->target = Ref<T>(p_object).Life();
  }

 private:
  V Read() override { return _first; }
  void Write(const V& p_value) override {
    if constexpr (std::is_member_function_pointer_v<F>) {
      std::invoke(_function, *_object, p_value);
    } else {
      _function(p_value);
    }
  }

  T* _object;
  V _first;
  F _function;
};

/// Moves its parts, each in its place.
class SequenceState final : public TweenState {
 public:
  SequenceState() : TweenState(0, Ease::Linear) {}

  void Add(double p_start, std::shared_ptr<TweenState> p_part);
  double LastStart() const { return _lastStart; }

  bool BelongsTo(const LifeHandle& p_object) const override;
  void KillPartsOf(const LifeHandle& p_object) override;
  void EndParts() override;
  void Restore() override;

 private:
  struct Part {
    double start;
    std::shared_ptr<TweenState> tween;
  };

  void Apply(float p_share) override;
  void Move(const Part& p_part, double p_seconds) const;

  std::vector<Part> _parts;  // by start
  double _lastStart = 0;
  double _time = 0;
};

class TweenAwaiter final : public Awaiter<TweenAwaiter>, Wait {
 public:
  TweenAwaiter(TaskState& p_task, std::shared_ptr<TweenState> p_tween) : Awaiter(p_task), _tween(std::move(p_tween)) {}

  bool Ready() const { return !_tween || _tween->ended; }
  void Attach(TaskState& p_task) {
    Begin(p_task);
    InsertBefore(_tween->waiting);
  }
  void Take() {}

 private:
  std::shared_ptr<TweenState> _tween;
};

}  // namespace orlax::detail
