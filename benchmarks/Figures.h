#pragma once

#include <time.h>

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

/// What this thread has computed so far, in milliseconds, whatever else the machine does.
inline double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

/// The median time of one call in milliseconds; the machines are noisy.
template <class F>
double MedianMilliseconds(int p_rounds, F p_call) {
  std::vector<double> times;
  for (int i = 0; i < p_rounds; ++i) {
    const auto start = std::chrono::steady_clock::now();
    p_call();
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::ranges::nth_element(times, times.begin() + p_rounds / 2);
  return times[static_cast<std::size_t>(p_rounds) / 2];
}

}  // namespace orlax
