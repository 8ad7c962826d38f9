#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/documents/Value.h"

/// What the documents of a match are put together from.
namespace orlax::sample {

inline constexpr const char* Sides[] = {"A", "B"};

inline Value Date(std::int64_t p_time) {
  const Timestamp time = Timestamp::FromMilliseconds(p_time);
  const std::string iso = time.ToIso();
  return Value::Map({{"timestamp", time}, {"dateTime", iso}, {"time", iso.substr(11, 5)}});
}

inline Value Named(int p_id, const char* p_name) {
  return Value::Map({{"id", p_id}, {"name", p_name}});
}

/// In three sizes, below an address that ends before their names. Whoever doesn't look at these takes the first.
inline Value Picture(int p_type, const char* p_name, const std::string& p_address) {
  Value::ValueList resources;
  for (const auto& [size, name] : {std::pair(3, "big"), std::pair(2, "medium"), std::pair(1, "small")}) {
    resources.push_back(Value::Map({{"size", Named(size, name)}, {"url", p_address + "-" + name + ".png"}}));
  }
  return Value::Map({{"type", Named(p_type, p_name)}, {"resources", std::move(resources)}});
}

/// Who may see a match, in one word: "live-open-no-audio".
inline Value Accessibility(const char* p_status) {
  return Value::Map({{"accessBlocked", false},
                     {"accessForbidden", false},
                     {"lineupsAvailable", true},
                     {"vodAvailable", false},
                     {"vod360Available", false},
                     {"video180Available", false},
                     {"trackingAvailable", true},
                     {"videos", Value::List()},
                     {"videosAvailable", Value::Map()},
                     {"status", Value::Map({{"default", p_status}})}});
}

inline Value Pair(const std::string& p_a, const std::string& p_b) {
  return Value::Map({{"contestantA", p_a}, {"contestantB", p_b}});
}

/// To the nearest whole one; 0 of nothing.
inline int Percent(int p_part, int p_whole) {
  return p_whole == 0 ? 0 : static_cast<int>(std::lround(100.0 * p_part / p_whole));
}
inline Value Ratio(int p_success, int p_total) {
  return Value::Map({{"success", p_success}, {"total", p_total}, {"pct", Percent(p_success, p_total)}});
}

inline Value Item(std::string p_id, Value p_content) {
  return Value::Map({{"_id", std::move(p_id)}, {"content", std::move(p_content)}});
}

/// Sets or removes a field by its path: "status.id".
inline void SetField(Value& p_value, std::string_view p_path, const std::optional<Value>& p_field) {
  const auto dot = p_path.find('.');
  const std::string_view name = p_path.substr(0, dot);
  if (dot != std::string_view::npos) {
    Value inner = p_value[name];
    if (!inner.IsMap()) inner = Value::Map();
    SetField(inner, p_path.substr(dot + 1), p_field);
    p_value.Set(name, std::move(inner));
  } else if (p_field) {
    p_value.Set(name, *p_field);
  } else {
    p_value.Remove(name);
  }
}

/// Whether a path is meant by one in which a "*" may stand for anything: "players/*".
inline bool FitsPath(std::string_view p_path, std::string_view p_pattern) {
  const std::size_t star = p_pattern.find('*');
  if (star == std::string_view::npos) return p_path == p_pattern;
  const std::string_view start = p_pattern.substr(0, star), end = p_pattern.substr(star + 1);
  return p_path.size() >= start.size() + end.size() && p_path.starts_with(start) && p_path.ends_with(end);
}

inline constexpr std::int64_t BreakBegins = 3000;  // milliseconds after a point's end

}  // namespace orlax::sample
