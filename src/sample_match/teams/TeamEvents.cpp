/*
 * Turns the events of the sample's minute into documents and into an index by time. Both name an
 * event by its place in the same list, so an entry of the index leads to its document. Times are
 * the match's own in milliseconds; TeamDocuments adds its offset later and holds back what is
 * still to come.
 */
#include "sample_match/teams/TeamEvents.h"

#include <string>

#include "sample_match/DocumentParts.h"

namespace orlax::sample {

namespace {

// Counts from one: the event at 0 is "event1". Another order of the events changes their ids.
std::string IdOf(std::size_t p_index) {
  return "event" + std::to_string(p_index + 1);
}

/// What only one sport tells of its shots.
void AddSport(const TeamMatch& p_match, const TeamEvent& p_event, int p_side, Value& p_document) {
  const Vector2 field = p_match.FieldSize();
  const Vector2 place{p_event.place.x / field.x, p_event.place.y / field.y};
  if (p_match.Sheet().sport == TeamSport::Football) {
    // Toward the goal that the team attacks, from 0 to 1
    const float way = p_side == 0 ? 1.0f : -1.0f;
    // For the second side both axes are turned round: a share of -0.4 gives 0.5 + 0.4 = 0.9, near
    // the goal it attacks.
    p_document.Set("coordinates", Value::Map({{"x", 0.5f + way * place.x}, {"y", 0.5f + way * place.y}}));
    p_document.Set("shot", Value::Map({{"outcome", Named(3, "")},
                                       {"expectedGoal", "0.31"},
                                       {"goalmouthPosition", Value::Map({{"x", 0.82f}, {"y", 0.55f}})}}));
  } else if (p_match.Sheet().sport == TeamSport::Basketball) {
    p_document.Set("result", Named(1, "Made"));
    p_document.Set("onLeftHoop", p_event.place.x < 0);
    p_document.Set("fieldGoal", Value::Map({{"isThreePoint", p_event.points == 3}}));
  }
}

}  // namespace

Value::ValueList TeamEvents::Documents(const TeamMatch& p_match) {
  Value::ValueList items;
  const auto& events = p_match.Minute().events;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const TeamEvent& event = events[i];
    const std::int64_t time = p_match.TimeOf(event);
    const auto idOf = [&](int p_player) { return p_player < 0 ? std::string() : p_match.Member(p_player).id; };
    // An event without a player has a negative index, which must not reach the list. It goes to
    // the first club.
    const int side = event.player < 0 ? 0 : p_match.Minute().play.players[static_cast<std::size_t>(event.player)].side;
    const Vector2 field = p_match.FieldSize();
    constexpr float milesPerHour = 2.23694f;
    // From metres per second: 40 becomes about 89.5.
    const Value shot = event.speed > 0 ? Value::Map({{"speed", event.speed * milesPerHour}}) : Value();
    Value document =
        Value::Map({{"id", IdOf(i)},
                    {"type", Named(event.type, "")},
                    {"minute", p_match.MinuteOfPlay(time)},
                    {"teamId", p_match.Sheet().clubs[static_cast<std::size_t>(side)].id},
                    {"playerId", idOf(event.player)},
                    {"playerIdAssist", idOf(event.assist)},
                    {"playerAssistAssist", idOf(event.secondAssist)},
                    {"timestamp", Timestamp::FromMilliseconds(time)},
                    {"trackingTimestamp", Timestamp::FromMilliseconds(time)},
                    {"coordinates", Value::Map({{"x", event.place.x / field.x}, {"y", event.place.y / field.y}})},
                    {"shot", shot}});
    // Has to follow the filling above, since football sets coordinates and shot anew.
    AddSport(p_match, event, side, document);
    items.push_back(Item(IdOf(i), std::move(document)));
  }
  return items;
}

Value TeamEvents::Index(const TeamMatch& p_match) {
  constexpr int nothing = 0;  // what a withdrawn goal becomes
  Value index = Value::Map();
  const auto& events = p_match.Minute().events;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const std::int64_t time = p_match.TimeOf(events[i]);
    // Events may share a millisecond, so the entries of that time are fetched, extended and set
    // again; a fresh list would lose the earlier ones.
    const auto file = [&](std::int64_t p_at, int p_type) {
      const std::string filed = std::to_string(p_at);
      Value entries = index[filed];
      entries.Append(Value::Map({{"id", IdOf(i)},
                                 {"start", time},
                                 {"home", p_match.SideOf(events[i]) == 0},
                                 {"type", Named(p_type, "")},
                                 {"shotOnGoal", events[i].speed > 0},
                                 {"minute", std::to_string(p_match.MinuteOfPlay(time))}}));
      index.Set(filed, entries);
    };
    file(time, events[i].type);
    if (events[i].withdrawn == 0) continue;
    // With a start at 100000, a goal at 120000 that is withdrawn after 35 s is filed again under
    // 135000. Id and start stay the same, only the type becomes 0.
    file(p_match.Start() + static_cast<std::int64_t>(events[i].withdrawn * 1000), nothing);
  }
  return index;
}

}  // namespace orlax::sample
