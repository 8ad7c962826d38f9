#include "engine/core/Number.h"
#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

/// While the match begins, somebody has yet to write them.
template <std::int64_t Milliseconds>
void AreWritten(Value& p_player, const OddOccasion& p_occasion) {
  if (p_occasion.isLive) ComesLate<Milliseconds>(p_player, p_occasion);
}

void TellsSmallPhotosFirst(Value& p_player, const OddOccasion&) {
  TurnPictureSizes(p_player);
}

// --- Tennis

void HasOtherFields(Value& p_player, const OddOccasion&) {
  Remove(p_player, {"shirtName", "shirtNumber", "birthDate", "HasBeenTranslated"});
  p_player.Set("club", Value::Map({{"id", 7}, {"name", "TC Nord"}}));
}

void HasOtherWordForGender(Value& p_player, const OddOccasion&) {
  p_player.Set("gender", p_player["gender"] == Value("female") ? "F" : "M");
}

void HasNoFlag(Value& p_player, const OddOccasion&) {
  constexpr int flag = 2;
  ChangeAt(p_player, "images", [](Value& p_images) {
    std::erase_if(p_images.ChangeItems(), [](const Value& p_image) { return p_image["type"]["id"] == Value(flag); });
  });
}

// --- Teams

void AreWomen(Value& p_player, const OddOccasion&) {
  p_player.Set("gender", "F");
}

/// By their ids, one in three has his whole name alone and no number, one a family name that fits nowhere, and some
/// have a first name alone.
void HasSomeNames(Value& p_player, const OddOccasion&) {
  const auto id = NumberFromText<std::int64_t>(p_player["id"].AsText());
  p_player.Remove("shirtName");
  if (!id) return;
  p_player.Set("id", *id);
  if (*id % 3 == 0) {
    Remove(p_player, {"firstName", "lastName", "shirtNumber"});
  } else if (*id % 3 == 1) {
    p_player.Set("lastName", p_player["lastName"].AsText() + "-Hohenlichtenberg");
  } else if (*id % 2 == 0) {
    Remove(p_player, {"fullName", "lastName"});
  }
}

constexpr Oddity s_all[] = {
    {OddIn::All, "players/*", TellsSmallPhotosFirst},
    // Who isn't found by his id is so by the order of the lineups: only the last one can be late.
    {OddIn::Tennis, "players/1001", AreWritten<9'000>},
    {OddIn::Tennis, "players/1002", HasNoFlag},
    {OddIn::Tennis, "players/*", HasOtherFields},
    {OddIn::Tennis, "players/*", HasOtherWordForGender},
    {OddIn::Teams, "players/*", AreWritten<12'000>},
    {OddIn::Teams, "players/*", HasSomeNames},
    {OddIn::Football | OddIn::Basketball, "players/*", AreWomen},
};

}  // namespace

Oddities OddLineups() {
  return s_all;
}

}  // namespace orlax::sample
