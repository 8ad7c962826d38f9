#pragma once

#include <utility>

#include "engine/core/Event.h"

namespace orlax {

template <class TValue>
class Observable;

/// The event of an `Observable`: called with the previous and the current value.
template <class TValue>
class ObservableSceneEvent {
 public:
  using Listener = Callback<const TValue&, const TValue&>;

  explicit ObservableSceneEvent(Observable<TValue>& p_observable) : _observable(p_observable) {}
  ObservableSceneEvent(const ObservableSceneEvent&) = delete;
  ObservableSceneEvent& operator=(const ObservableSceneEvent&) = delete;

  /// With an immediate refresh all listeners are called at once, not only the new one.
  void AddListener(Listener p_call, bool p_willRefreshImmediately = false) {
    _event.Add(std::move(p_call));
    if (p_willRefreshImmediately) _observable.OnValueChangedRefresh();
  }
  template <class T, class F>
  void AddListener(T& p_owner, F p_call, bool p_willRefreshImmediately = false) {
    AddListener(Listener(p_owner, std::move(p_call)), p_willRefreshImmediately);
  }
  void RemoveListener(const Listener& p_call) { _event.Remove(p_call); }
  template <class T, class Operation>
  void RemoveListener(T& p_object, Operation p_operation) {
    RemoveListener(Listener(p_object, p_operation));
  }

  void Invoke(const TValue& p_previous, const TValue& p_current) const { _event.Raise(p_previous, p_current); }

 private:
  Event<const TValue&, const TValue&> _event;
  Observable<TValue>& _observable;
};

/// A value that tells its listeners when it becomes another one.
template <class TValue>
class Observable {
 public:
  Observable() : OnValueChanged(*this) {}
  virtual ~Observable() = default;

  const TValue& Value() const { return _currentValue; }
  void SetValue(TValue p_value) {
    _currentValue = OnValueChanging(_currentValue, std::move(p_value));
    if (_currentValue == _previousValue) return;
    OnValueChangedRefresh();
  }
  /// Calls the listeners whatever the values; for a value that was changed in place.
  void OnValueChangedRefresh() {
    const TValue previous = _previousValue;  // a listener may set the value again
    const TValue current = _currentValue;
    OnValueChanged.Invoke(previous, current);
  }

  ObservableSceneEvent<TValue> OnValueChanged;

 protected:
  /// Gives the value to keep, which may differ from the new one.
  virtual TValue OnValueChanging(const TValue& p_previousValue, TValue p_newValue) {
    _previousValue = p_previousValue;
    return p_newValue;
  }

 private:
  TValue _currentValue{};
  TValue _previousValue{};
};

}  // namespace orlax
