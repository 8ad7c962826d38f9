#include "sample_match/teams/TeamEvents.h"

#include <string>

#include "sample_match/DocumentParts.h"

namespace orlax::sample {

namespace {

std::string IdOf(std::size_t p_index) {
  return "event" + std::to_string(p_index + 1);
}
std::int64_t TimeOf(const TeamMatch& p_match, const TeamEvent& p_event) {
  return p_match.Start() + static_cast<std::int64_t>(p_event.time * 1000);
}
/// The first minute is 1.
std::int64_t MinuteOf(std::int64_t p_time, std::int64_t p_kickoff) {
  return (p_time - p_kickoff) / 60'000 + 1;
}

}  // namespace

Value::ValueList TeamEvents::Documents(const TeamMatch& p_match, std::int64_t p_kickoff) {
  Value::ValueList items;
  const auto& events = p_match.Minute().events;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const TeamEvent& event = events[i];
    const std::int64_t time = TimeOf(p_match, event);
    const auto idOf = [&](int p_player) { return p_player < 0 ? std::string() : p_match.Member(p_player).id; };
    const int side = event.player < 0 ? 0 : p_match.Minute().play.players[static_cast<std::size_t>(event.player)].side;
    const Vector2 field = p_match.FieldSize();
    constexpr float milesPerHour = 2.23694f;
    const Value shot = event.speed > 0 ? Value::Map({{"speed", event.speed * milesPerHour}}) : Value();
    items.push_back(
        Item(IdOf(i),
             Value::Map({{"id", IdOf(i)},
                         {"type", Named(event.type, "")},
                         {"minute", MinuteOf(time, p_kickoff)},
                         {"teamId", p_match.Sheet().clubs[static_cast<std::size_t>(side)].id},
                         {"playerId", idOf(event.player)},
                         {"playerIdAssist", idOf(event.assist)},
                         {"playerAssistAssist", idOf(event.secondAssist)},
                         {"timestamp", Timestamp::FromMilliseconds(time)},
                         {"trackingTimestamp", Timestamp::FromMilliseconds(time)},
                         {"coordinates", Value::Map({{"x", event.place.x / field.x}, {"y", event.place.y / field.y}})},
                         {"shot", shot}})));
  }
  return items;
}

Value TeamEvents::Index(const TeamMatch& p_match, std::int64_t p_kickoff) {
  constexpr std::int64_t ahead = 40'000;
  Value index = Value::Map();
  const auto& events = p_match.Minute().events;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const std::int64_t time = TimeOf(p_match, events[i]);
    const std::string filed = std::to_string(time - ahead);
    Value entries = index[filed];
    entries.Append(Value::Map({{"id", IdOf(i)},
                               {"start", time},
                               {"home", p_match.SideOf(events[i]) == 0},
                               {"type", Named(events[i].type, "")},
                               {"shotOnGoal", events[i].speed > 0},
                               {"minute", std::to_string(MinuteOf(time, p_kickoff))}}));
    index.Set(filed, entries);
  }
  return index;
}

}  // namespace orlax::sample
