/*
 * Withholds and reshapes the figures of a sample match's players. The table at the end pairs
 * sports and a path with a function that changes the document in place, and OddFigures hands it
 * out. Tennis gets longer distances, heat maps of both halves and copies that come late; team
 * sports get decimals.
 */
#include <algorithm>
#include <cmath>
#include <string>

#include "engine/core/Number.h"
#include "sample_match/MatchStatistics.h"
#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

// --- Tennis

/// When a copy was made; 0 for what is none.
std::int64_t TimeOfCopy(std::string_view p_path) {
  constexpr std::string_view copies = "/synchro/data/";
  const std::size_t at = p_path.find(copies);
  if (at == std::string_view::npos) return 0;
  // "playerStats/synchro/data/1700" gives 1700, as substr takes all that is left when no slash
  // follows. What is no number gives 0.
  const std::string_view rest = p_path.substr(at + copies.size());
  return NumberFromText<std::int64_t>(rest.substr(0, rest.find('/'))).value_or(0);
}

/// After all who watch with some seconds of delay have asked for them. Their time is listed before.
void CopyComesLate(Value& p_figures, const OddOccasion& p_occasion) {
  constexpr std::int64_t late = 25'000;
  const std::int64_t time = TimeOfCopy(p_occasion.path);
  // A copy made at 100'000 is missing until now reaches 125'000. Those from the start or before it
  // are left alone.
  if (p_occasion.isLive && time > p_occasion.started && p_occasion.now < time + late) p_figures = Value();
}

void HasRunFar(Value& p_figures, const OddOccasion&) {
  const auto lengthen = [](Value& p_distance) { p_distance = p_distance.AsInteger() * 7; };
  ChangeAt(p_figures, "global.distance", lengthen);
  for (const char* set : {"1", "2", "3"}) ChangeAt(p_figures, "set." + std::string(set) + ".distance", lengthen);
}

// Must stay in step with HasBothHalves, which makes each row twice as long. Both numbers double,
// so their ratio stays.
void HasGridOfWholeCourt(Value& p_grid, const OddOccasion&) {
  for (const char* name : {"column", "width"}) {
    ChangeAt(p_grid, name, [](Value& p_half) { p_half = p_half.AsInteger() * 2; });
  }
}

/// From both ends, as if the player had changed them after each game.
void HasBothHalves(Value& p_maps, const OddOccasion&) {
  const auto widen = [](Value& p_map) {
    constexpr std::size_t columns = Heatmap::Columns;
    const std::string half = p_map.AsText();
    std::string whole;
    for (std::size_t row = 0; row * columns < half.size(); ++row) {
      // The row as far from the end as this one is from the start, added backwards. With 2 columns
      // "abcd" becomes "abdc" and "cdba". The length must be a multiple of Columns, or the
      // unsigned start would wrap in the last row.
      const std::string across = half.substr(half.size() - (row + 1) * columns, columns);
      whole += half.substr(row * columns, columns);
      whole.append(across.rbegin(), across.rend());
    }
    p_map = whole;
  };
  ChangeAt(p_maps, "global.heatmap", widen);
  for (const char* set : {"1", "2", "3"}) ChangeAt(p_maps, "set." + std::string(set) + ".heatmap", widen);
}

// --- Teams

/// Ids of people are numbers, and figures have decimals: whole ones in passing, others where something is measured.
void HasDecimals(Value& p_value, const OddOccasion& p_occasion) {
  if (p_value.IsList()) {
    for (Value& item : p_value.ChangeItems()) HasDecimals(item, p_occasion);
  } else if (p_value.IsMap()) {
    constexpr std::string_view measured[] = {"pct", "minutesPlayed", "distance", "topSpeed"};
    for (auto& [name, value] : p_value.ChangeMembers()) {
      const auto number = value.IsText()     ? NumberFromText<double>(value.AsText())
                          : value.IsNumber() ? std::optional(value.AsDouble())
                                             : std::nullopt;
      // Text that is no number comes back unchanged from this call, being neither list nor map. So
      // do numbers that stand directly in a list.
      if (!number) {
        HasDecimals(value, p_occasion);
      } else if (std::ranges::count(measured, name) && *number > 0 && *number < 100) {
        // 63 becomes 63.04, and 63.27 becomes 63.24. The bounds keep 0 and 100 whole.
        value = std::floor(*number * 10) / 10 + 0.04;
      } else {
        value = *number;
      }
    }
  }
}

constexpr Oddity s_all[] = {
    {OddIn::All, "playerStats/*", ComesLate<15'000>},
    {OddIn::All, "heatmaps/*", ComesLate<20'000>},
    {OddIn::Tennis, "playerStats/synchro/data/*", CopyComesLate},
    {OddIn::Tennis, "playerStats/*", HasRunFar},
    {OddIn::Tennis, "heatmaps/*", HasGridOfWholeCourt},
    {OddIn::Tennis, "heatmaps/*", HasBothHalves},
    {OddIn::Teams, "playerStats/live*", HasDecimals},
    {OddIn::Teams, "playerStats/synchro/*", HasDecimals},
    {OddIn::Teams, "arVisus/*", HasDecimals},
};

}  // namespace

Oddities OddFigures() {
  return s_all;
}

}  // namespace orlax::sample
