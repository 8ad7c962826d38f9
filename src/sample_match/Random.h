#pragma once

#include <cmath>
#include <cstdint>

namespace orlax::sample {

/// Random numbers that are the same on every machine, which those of the standard library are not.
class Random {
 public:
  /// Different places give unrelated numbers from the same seed.
  explicit Random(std::uint64_t p_seed, std::uint64_t p_place = 0)
      : _state(p_seed * 0x9E3779B97F4A7C15u + p_place * 0xD1B54A32D192ED03u + 1) {
    Next();
  }

  /// 0 to 1, 1 not included.
  float Share() { return static_cast<float>(Next() >> 40) * (1.0f / 16777216.0f); }
  float Between(float p_low, float p_high) { return p_low + (p_high - p_low) * Share(); }
  bool Happens(float p_probability) { return Share() < p_probability; }
  int Below(int p_end) { return static_cast<int>(Share() * static_cast<float>(p_end)); }
  /// Around 0, two thirds of them within 1; never beyond 3.
  float Spread() {
    float sum = 0;
    for (int i = 0; i < 6; ++i) sum += Share();
    return (sum - 3.0f) * 1.41421f;
  }

 private:
  std::uint64_t Next() {
    _state += 0x9E3779B97F4A7C15u;
    std::uint64_t z = _state;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
    return z ^ (z >> 31);
  }

  std::uint64_t _state;
};

}  // namespace orlax::sample
