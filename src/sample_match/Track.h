#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <vector>

namespace orlax::sample {

/// Values at times, and everything between them without a jump in place or speed. T holds floats only.
template <class T>
class Track {
 public:
  bool IsEmpty() const { return _keys.empty(); }
  double LastTime() const { return _keys.back().time; }
  const T& Last() const { return _keys.back().value; }

  /// Times grow; keys that a later one comes too near to, or before, give way to it.
  void Add(double p_time, const T& p_value) {
    while (!_keys.empty() && p_time < _keys.back().time + 0.015) _keys.pop_back();
    _keys.push_back({p_time, p_value, {}});
  }
  /// The key at that very time.
  T* Find(double p_time) {
    for (Key& key : _keys)
      if (std::abs(key.time - p_time) < 1e-6) return &key.value;
    return nullptr;
  }

  /// To be called after the last change. The slopes never swing past a key (Fritsch and Carlson).
  void Finish() {
    for (std::size_t i = 1; i + 1 < _keys.size(); ++i) {
      const Numbers before = std::bit_cast<Numbers>(_keys[i - 1].value), here = std::bit_cast<Numbers>(_keys[i].value),
                    after = std::bit_cast<Numbers>(_keys[i + 1].value);
      const auto past = static_cast<float>(_keys[i].time - _keys[i - 1].time);
      const auto next = static_cast<float>(_keys[i + 1].time - _keys[i].time);
      for (std::size_t c = 0; c < Channels; ++c) {
        const float a = (here[c] - before[c]) / past, b = (after[c] - here[c]) / next;
        const float w1 = 2 * next + past, w2 = next + 2 * past;
        _keys[i].slopes[c] = a * b <= 0 ? 0 : (w1 + w2) / (w1 / a + w2 / b);
      }
    }
  }

  T At(double p_time) const {
    const auto after = std::upper_bound(_keys.begin(), _keys.end(), p_time,
                                        [](double p_at, const Key& p_key) { return p_at < p_key.time; });
    if (after == _keys.begin()) return _keys.front().value;
    if (after == _keys.end()) return _keys.back().value;
    const Key &a = *(after - 1), &b = *after;
    const auto length = static_cast<float>(b.time - a.time);
    const float t = static_cast<float>(p_time - a.time) / length, t2 = t * t, t3 = t2 * t;
    const Numbers from = std::bit_cast<Numbers>(a.value), to = std::bit_cast<Numbers>(b.value);
    Numbers now;
    for (std::size_t c = 0; c < Channels; ++c)
      now[c] = from[c] + (to[c] - from[c]) * (3 * t2 - 2 * t3) +
               length * (a.slopes[c] * (t3 - 2 * t2 + t) + b.slopes[c] * (t3 - t2));
    return std::bit_cast<T>(now);
  }

 private:
  static constexpr std::size_t Channels = sizeof(T) / sizeof(float);
  using Numbers = std::array<float, Channels>;
  struct Key {
    double time;
    T value;
    Numbers slopes;
  };
  std::vector<Key> _keys;
};

}  // namespace orlax::sample
