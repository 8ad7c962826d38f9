#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>

#include "engine/documents/Value.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/SampleService.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

/// Copies keep the clock by which points say when they were played.
inline constexpr SampleService::Clocks OddClocks{.tracking = 3'723'000, .timestamped = 86'400'000};

/// In which sports something is told otherwise.
namespace OddIn {
inline constexpr unsigned Football = 1, IceHockey = 2, Basketball = 4, AmericanFootball = 8, Tennis = 16, Teams = 15,
                          All = 31;
constexpr unsigned Of(TeamSport p_sport) {
  return 1u << static_cast<int>(p_sport);
}
}  // namespace OddIn

/// When a document is asked for, and which. Times are Unix milliseconds on the match's own clock.
struct OddOccasion {
  std::string_view path;              // as in `Oddity`
  std::int64_t now = 0, started = 0;  // started: the service
  std::int64_t kickoff = 0;           // of the match; 0 where there is none
  bool isLive = false;

  std::int64_t SinceStart() const { return now - started; }
};

/// Something that another service tells otherwise in its documents. To add one, write what it does to a document, and
/// its row in the table at the end of the file of its kind:
///
///   void HasNoPhoto(Value& p_player, const OddOccasion&) { p_player.Remove("images"); }
///   ...
///   {OddIn::Tennis | OddIn::Football, "players/*", HasNoPhoto},
///
/// and say in OddContent.h what there is to see. A new kind is a new file; its table is named below. What cameras see
/// otherwise stands in OddFrames.cpp, in the same way.
struct Oddity {
  unsigned sports;
  /// Below the match, with one "*" for anything: "players/*". The match's own document has none; one outside of matches
  /// has its whole path.
  std::string_view path;
  /// Gets what the rows before it have made of the document, and makes none of it while it isn't there yet. Ids and
  /// kinds of values are still the usual ones: OddWords changes them last. Time may change what it tells: clients hear
  /// of that within a second.
  void (*tell)(Value& p_document, const OddOccasion& p_occasion);
};

using Oddities = std::span<const Oddity>;
Oddities OddConfiguration();
Oddities OddDates();
Oddities OddEvents();
Oddities OddFigures();
Oddities OddInfos();
Oddities OddLineups();
Oddities OddPlaces();
Oddities OddPoints();

// --- What they have in common

/// For a row: the document comes so many milliseconds after the service's start.
template <std::int64_t Milliseconds>
void ComesLate(Value& p_document, const OddOccasion& p_occasion) {
  if (p_occasion.SinceStart() < Milliseconds) p_document = Value();
}

/// Changes what stands at a path of names, if it is there: "global.shots".
template <class Change>
void ChangeAt(Value& p_value, std::string_view p_path, const Change& p_change) {
  if (!p_value.Find(p_path)) return;
  Value inner = *p_value.Find(p_path);
  p_change(inner);
  SetField(p_value, p_path, std::move(inner));
}

inline void Remove(Value& p_map, std::initializer_list<std::string_view> p_names) {
  for (const std::string_view name : p_names) p_map.Remove(name);
}

/// The smallest size of each picture comes first.
inline void TurnPictureSizes(Value& p_owner) {
  ChangeAt(p_owner, "images", [](Value& p_images) {
    for (Value& image : p_images.ChangeItems()) {
      ChangeAt(image, "resources", [](Value& p_sizes) { std::ranges::reverse(p_sizes.ChangeItems()); });
    }
  });
}

}  // namespace orlax::sample
