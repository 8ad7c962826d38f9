#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

namespace orlax {

/// Prints a row for each figure and remembers whether all met their bars: `return figures.Result();`
class Figures {
 public:
  /// A value that should be at most the bar.
  void AtMost(const char* p_name, double p_value, const char* p_unit, double p_bar) {
    Row(p_name, p_value, p_unit, "<=", p_bar, p_value <= p_bar);
  }
  void AtLeast(const char* p_name, double p_value, const char* p_unit, double p_bar) {
    Row(p_name, p_value, p_unit, ">=", p_bar, p_value >= p_bar);
  }
  int Result() const { return _missed ? 1 : 0; }

 private:
  void Row(const char* p_name, double p_value, const char* p_unit, const char* p_sign, double p_bar, bool p_met) {
    std::printf("%-56s %10.3f %-6s %s %-8g %s\n", p_name, p_value, p_unit, p_sign, p_bar, p_met ? "" : "MISSED");
    std::fflush(stdout);
    _missed = _missed || !p_met;
  }

  bool _missed = false;
};

/// Of what so many calls give; the machines are noisy.
template <class F>
double Median(int p_rounds, F p_measure) {
  std::vector<double> values;
  for (int i = 0; i < p_rounds; ++i) values.push_back(p_measure());
  std::ranges::nth_element(values, values.begin() + p_rounds / 2);
  return values[static_cast<std::size_t>(p_rounds) / 2];
}

/// The median time of one call in milliseconds.
template <class F>
double MedianMilliseconds(int p_rounds, F p_call) {
  return Median(p_rounds, [&] {
    const auto start = std::chrono::steady_clock::now();
    p_call();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  });
}

}  // namespace orlax
