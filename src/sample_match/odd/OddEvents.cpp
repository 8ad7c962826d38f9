#include <string>

#include "engine/core/Number.h"
#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

// --- Tennis

void GameHasNoLengthYet(Value& p_set, const OddOccasion&) {
  const Value present = p_set["gameInProgress"];
  if (!present.IsText() || present.AsText().empty()) return;
  ChangeAt(p_set, "games." + present.AsText(), [](Value& p_game) { p_game.Remove("duration"); });
}

void NobodyMeasures(Value& p_set, const OddOccasion&) {
  ChangeAt(p_set, "games", [](Value& p_games) {
    for (auto& [number, game] : p_games.ChangeMembers()) Remove(game, {"fastestServe", "servePointWon"});
  });
}

// --- Teams

void UseNumber(Value& p_event, const char* p_id) {
  const auto number = NumberFromText<std::int64_t>(p_event[p_id].IsText() ? p_event[p_id].AsText() : "");
  if (number) p_event.Set(p_id, *number);
}

void NamesPeopleByNumbers(Value& p_event, const OddOccasion&) {
  for (const char* field : {"playerId", "playerIdAssist", "playerAssistAssist"}) UseNumber(p_event, field);
  if (p_event["shot"].IsNull()) p_event.Remove("shot");
}

/// Somebody has to write down what happens, and may have to look at the pictures again. Then it moves to where it
/// belongs. By the last figure of their ids some come soon, some late, and some move.
void ComeWhenWritten(Value& p_index, const OddOccasion& p_occasion) {
  constexpr std::int64_t soon = 3'000, late = 14'000, lookedAt = 7'000;  // milliseconds after they have happened
  constexpr std::int64_t astray = 2'000;                                 // too late at first
  if (!p_occasion.isLive) return;
  Value told = Value::Map();
  for (const auto& [name, events] : p_index.Members()) {
    const auto time = NumberFromText<std::int64_t>(name).value();
    for (Value event : events.Items()) {
      const std::int64_t age = p_occasion.now + OddClocks.timestamped - time;
      const int kind = event["id"].AsText().back() % 3;
      if (age < (kind == 1 ? late : soon)) continue;
      const std::int64_t error = kind == 2 && age < lookedAt ? astray : 0;
      event.Set("start", event["start"].AsInteger() + error);
      const std::string filed = std::to_string(time + error);
      Value entries = told[filed];
      entries.Append(std::move(event));
      told.Set(filed, std::move(entries));
    }
  }
  p_index = std::move(told);
}

constexpr Oddity s_all[] = {
    {OddIn::Tennis, "pointByPoint/sets/*", GameHasNoLengthYet},
    {OddIn::Tennis, "pointByPoint/sets/*", NobodyMeasures},
    {OddIn::Teams, "events/*", NamesPeopleByNumbers},
    {OddIn::Teams, "timeline/events", ComeWhenWritten},
};

}  // namespace

Oddities OddEvents() {
  return s_all;
}

}  // namespace orlax::sample
