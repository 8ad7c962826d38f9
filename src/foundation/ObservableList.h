#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Event.h"

namespace orlax {

/// A list that tells what enters and leaves it. `OnChanged` comes last, once after each change.
template <class T>
class ObservableList {
 public:
  Event<const T&> ItemAdded;
  Event<const T&> ItemRemoved;
  Event<> OnChanged;

  void Add(T p_item) { Insert(Count(), std::move(p_item)); }
  void Insert(int p_index, T p_item) {
    if (p_index < 0 || p_index > Count()) throw ArgumentError("no place " + std::to_string(p_index) + " in the list");
    const T item = p_item;  // listeners may change the list
    _items.insert(_items.begin() + p_index, std::move(p_item));
    ItemAdded.Raise(item);
    OnChanged.Raise();
  }
  bool Remove(const T& p_item) {
    const int index = IndexOf(p_item);
    if (index < 0) return false;
    RemoveAt(index);
    return true;
  }
  void RemoveAt(int p_index) {
    const T item = _items.at(static_cast<std::size_t>(p_index));
    _items.erase(_items.begin() + p_index);
    ItemRemoved.Raise(item);
    OnChanged.Raise();
  }
  /// Writing an equal item is no change; otherwise the new one is announced before the old one.
  void Set(int p_index, T p_value) {
    T& place = _items.at(static_cast<std::size_t>(p_index));
    if (place == p_value) return;
    const T old = std::exchange(place, p_value);
    ItemAdded.Raise(p_value);
    ItemRemoved.Raise(old);
    OnChanged.Raise();
  }
  /// Always raises `OnChanged`, also when the list was empty.
  void Clear() {
    for (const T& item : std::exchange(_items, {})) ItemRemoved.Raise(item);
    OnChanged.Raise();
  }

  const T& operator[](int p_index) const { return _items.at(static_cast<std::size_t>(p_index)); }
  int IndexOf(const T& p_item) const {
    const auto found = std::ranges::find(_items, p_item);
    return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
  }
  bool Contains(const T& p_item) const { return IndexOf(p_item) >= 0; }
  int Count() const { return static_cast<int>(_items.size()); }
  auto begin() const { return _items.begin(); }
  auto end() const { return _items.end(); }

 private:
  std::vector<T> _items;
};

}  // namespace orlax
