/*
 * Reads dates and times from loosely written text and writes instants back as ISO text in UTC.
 * Parse drives one Scanner that the helpers share: each takes what it recognises off the front and
 * leaves the rest, so they have to run in the order date, time, zone. A helper gives an empty
 * optional when its part makes no sense, and Parse then gives up on the text as a whole. The
 * results are added up in whole seconds since the epoch, with the fraction kept apart as
 * nanoseconds.
 */
#include "engine/documents/Timestamp.h"

#include <chrono>
#include <cstdio>
#include <initializer_list>

#include "engine/core/Error.h"

namespace orlax {

namespace {

constexpr std::int64_t s_secondsOfDay = 86400;

/// Reads a text from left to right.
class Scanner {
 public:
  explicit Scanner(std::string_view p_text) : _rest(p_text) {}

  bool IsAtEnd() const { return _rest.empty(); }
  // The '\0' at the end is neither digit nor letter, so loops that look ahead stop there without a
  // check of their own.
  char Next() const { return _rest.empty() ? '\0' : _rest.front(); }

  /// One of these characters, or none.
  char Take(std::string_view p_characters) {
    if (_rest.empty() || p_characters.find(_rest.front()) == std::string_view::npos) return '\0';
    const char taken = _rest.front();
    _rest.remove_prefix(1);
    return taken;
  }
  /// A word in any case.
  bool TakeWord(std::string_view p_upperCase) {
    if (_rest.size() < p_upperCase.size()) return false;
    for (std::size_t i = 0; i < p_upperCase.size(); ++i) {
      // Clearing bit 0x20 turns a lower-case letter into its capital, so the word passed in has to
      // be in capitals. Nothing is taken until the whole word has matched, which lets callers try
      // one word after another.
      if ((_rest[i] & ~0x20) != p_upperCase[i]) return false;
    }
    _rest.remove_prefix(p_upperCase.size());
    return true;
  }
  /// One of these names of three letters, also written out: its number from 1, or 0.
  int TakeName(std::initializer_list<std::string_view> p_names) {
    // The position in the list is the result: "September" matches SEP as the ninth name, gives 9,
    // and the loop below drops "tember".
    int number = 0;
    for (const std::string_view name : p_names) {
      ++number;
      if (!TakeWord(name)) continue;
      while ((Next() | 0x20) >= 'a' && (Next() | 0x20) <= 'z') _rest.remove_prefix(1);
      return number;
    }
    return 0;
  }
  void SkipBlanks() {
    while (Take(" \t\r\n")) {
    }
  }
  /// A number of at most so many digits; -1 when there is none.
  int Number(int p_mostDigits) {
    // Starting at -1 keeps a missing number apart from a written 0; callers rely on this to refuse
    // gaps with a simple range check.
    int number = -1;
    for (int i = 0; i < p_mostDigits && Next() >= '0' && Next() <= '9'; ++i) {
      number = (number < 0 ? 0 : number * 10) + (Next() - '0');
      _rest.remove_prefix(1);
    }
    return number;
  }

 private:
  std::string_view _rest;
};

int ScanMonth(Scanner& p_text) {
  p_text.SkipBlanks();
  const int month =
      p_text.TakeName({"JAN", "FEB", "MAR", "APR", "MAY", "JUN", "JUL", "AUG", "SEP", "OCT", "NOV", "DEC"});
  p_text.SkipBlanks();
  return month;
}

/// "2024-05-06", "2024/5/6", "5/6/2024", "Mon, 06 May 2024" or "May 6, 2024", as seconds since the epoch.
std::optional<std::int64_t> ScanDate(Scanner& p_text) {
  if (p_text.TakeName({"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"})) p_text.Take(",");
  int month = ScanMonth(p_text);
  int year = 0;
  int day = 0;
  if (month != 0) {
    day = p_text.Number(2);
    p_text.Take(",");
    p_text.SkipBlanks();
    year = p_text.Number(4);
  } else {
    // The first number is only called a year for now. In "06 May 2024" no separator follows it, so
    // it moves to the day further down.
    year = p_text.Number(4);
    const char separator = p_text.Take("-/");
    if (separator) {
      month = p_text.Number(2);
      if (p_text.Take("-/") != separator) return std::nullopt;
      day = p_text.Number(4);
      // A first number up to 12 can't be meant as a year here: "5/6/2024" arrives as year 5, month
      // 6, day 2024 and is turned into 6 May 2024. "2024/5/6" stays as it was read.
      if (separator == '/' && year <= 12) {  // American order
        const int last = day;
        day = month;
        month = year;
        year = last;
      }
    } else {
      day = year;
      month = ScanMonth(p_text);
      year = p_text.Number(4);
    }
  }
  // Catches missing numbers (-1) and zeros before the casts to unsigned below.
  if (year < 1 || month < 1 || day < 1) return std::nullopt;
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day))};
  // Has to come before the conversion to days, which would carry 31 April over into 1 May instead
  // of refusing it.
  if (!date.ok()) return std::nullopt;
  return std::chrono::sys_days(date).time_since_epoch().count() * s_secondsOfDay;
}

struct TimeOfDay {
  std::int64_t seconds;
  std::int32_t nanoseconds;
};

/// "14:30", "14:30:00.25" or "2:30 PM"
std::optional<TimeOfDay> ScanTime(Scanner& p_text) {
  int hour = p_text.Number(2);
  if (!p_text.Take(":")) return std::nullopt;
  const int minute = p_text.Number(2);
  int second = 0;
  std::int32_t nanoseconds = 0;
  if (p_text.Take(":")) {
    second = p_text.Number(2);
    if (p_text.Take(".,")) {
      // Each digit counts a tenth of the one before: ".25" gives 200,000,000 + 50,000,000. After
      // nine digits the unit is 0, so further digits are taken but add nothing.
      for (std::int32_t unit = 100'000'000; p_text.Next() >= '0' && p_text.Next() <= '9'; unit /= 10) {
        nanoseconds += p_text.Number(1) * unit;
      }
    }
  }
  p_text.SkipBlanks();
  const bool morning = p_text.TakeWord("AM");
  if (morning || p_text.TakeWord("PM")) {
    if (hour < 1 || hour > 12) return std::nullopt;
    // The remainder makes 12 AM hour 0 and 12 PM hour 12; 2 PM becomes 14.
    hour = hour % 12 + (morning ? 0 : 12);
  }
  // Also refuses parts without digits, since those arrive as -1.
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) return std::nullopt;
  return TimeOfDay{hour * 3600 + minute * 60 + second, nanoseconds};
}

/// "Z", "+02:00" or nothing, as seconds ahead of UTC.
std::optional<std::int64_t> ScanZone(Scanner& p_text) {
  p_text.SkipBlanks();
  const char sign = p_text.Take("+-");
  if (!sign) {
    // A text without any zone passes as UTC too. Whatever else stands here remains in the scanner,
    // and Parse refuses it as a surplus.
    if (!p_text.TakeWord("Z") && !p_text.TakeWord("UTC")) p_text.TakeWord("GMT");
    return 0;
  }
  const int hours = p_text.Number(2);
  p_text.Take(":");
  // The colon and the minutes may be left out: "+02:00", "+0200" and "+02" all give 7200.
  const int minutes = p_text.IsAtEnd() ? 0 : p_text.Number(2);
  if (hours < 0 || hours > 14 || minutes < 0 || minutes > 59) return std::nullopt;
  return (hours * 3600 + minutes * 60) * (sign == '-' ? -1 : 1);
}

}  // namespace

Timestamp::Timestamp(std::int64_t p_seconds, std::int32_t p_nanoseconds)
    : _seconds(p_seconds), _nanoseconds(p_nanoseconds) {
  if (p_seconds < MinSeconds || p_seconds > MaxSeconds) {
    throw ArgumentError("Timestamp seconds out of range:" + std::to_string(p_seconds));
  }
  // With nanoseconds kept within one second, an instant has exactly one form, so comparing the
  // seconds first and then the nanoseconds gives the order in time.
  if (p_nanoseconds < 0 || p_nanoseconds > 999'999'999) {
    throw ArgumentError("Timestamp nanoseconds out of range:" + std::to_string(p_nanoseconds));
  }
}

Timestamp Timestamp::FromMilliseconds(std::int64_t p_unixMilliseconds) {
  std::int64_t seconds = p_unixMilliseconds / 1000;
  auto rest = static_cast<std::int32_t>(p_unixMilliseconds % 1000);
  // Division rounds towards zero, but nanoseconds must not be negative. For -1 ms the rest of -1
  // becomes 999 and the seconds go from 0 to -1.
  if (rest < 0) {
    rest += 1000;
    --seconds;
  }
  return Timestamp(seconds, rest * 1'000'000);
}

std::optional<Timestamp> Timestamp::Parse(std::string_view p_text) {
  Scanner text(p_text);
  text.SkipBlanks();
  const std::optional<std::int64_t> date = ScanDate(text);
  if (!date) return std::nullopt;
  std::optional<TimeOfDay> time = TimeOfDay{0, 0};
  std::optional<std::int64_t> zone = 0;
  // A date alone means midnight UTC, the values set above.
  if (text.Take("Tt ") && !text.IsAtEnd()) {
    time = ScanTime(text);
    zone = ScanZone(text);
  }
  text.SkipBlanks();
  if (!time || !zone || !text.IsAtEnd()) return std::nullopt;
  // The zone is how far the local time is ahead, so it is subtracted: 14:30 at +02:00 is 12:30
  // UTC. That can push a date at either end of the range past it, hence the check below, which
  // gives no result where the constructor would throw.
  const std::int64_t seconds = *date + time->seconds - *zone;
  if (seconds < MinSeconds || seconds > MaxSeconds) return std::nullopt;
  return Timestamp(seconds, time->nanoseconds);
}

std::string Timestamp::ToIso() const {
  const std::chrono::sys_seconds instant{std::chrono::seconds(_seconds)};
  // Rounds down also before 1970, so the time within the day is never negative: second -1 becomes
  // 1969-12-31 with 86399 seconds, 23:59:59.
  const auto midnight = std::chrono::floor<std::chrono::days>(instant);
  const std::chrono::year_month_day date(midnight);
  const auto second = static_cast<int>((instant - midnight).count());
  char text[48];
  int length = std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d", static_cast<int>(date.year()),
                             static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), second / 3600,
                             second / 60 % 60, second % 60);
  if (_nanoseconds != 0) {
    int digits = 9;
    int fraction = _nanoseconds;
    // Drops zeros in groups of three, leaving 3, 6 or 9 digits: 250,000,000 ends as ".250",
    // 1,500,000 as ".001500". The width passed to the format restores the leading zeros.
    while (digits > 3 && fraction % 1000 == 0) {
      fraction /= 1000;
      digits -= 3;
    }
    length += std::snprintf(text + length, sizeof text - static_cast<std::size_t>(length), ".%0*d", digits, fraction);
  }
  return std::string(text, static_cast<std::size_t>(length)) + "Z";
}

}  // namespace orlax
