/*
 * Turns the usual documents, event index and frames of a team match into what another service
 * would tell. Retell picks its changes by the document's path, and Delay rebuilds a live index
 * from the age of each event. Frames wraps another match and passes its frames on with other ids
 * and without metadata.
 */
#include "sample_match/odd/OddTeams.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Number.h"
#include "sample_match/FrameEncoder.h"

namespace orlax::sample {

namespace {

/// Ids of people are numbers, and figures have decimals: whole ones in passing, others where something is measured.
void Refine(Value& p_value) {
  if (p_value.IsList()) {
    for (Value& item : p_value.ChangeItems()) Refine(item);
  } else if (p_value.IsMap()) {
    constexpr std::string_view measured[] = {"pct", "minutesPlayed", "distance", "topSpeed"};
    for (auto& [name, value] : p_value.ChangeMembers()) {
      const auto number = value.IsText()     ? NumberFromText<double>(value.AsText())
                          : value.IsNumber() ? std::optional(value.AsDouble())
                                             : std::nullopt;
      // Lists and maps are searched further. Text that is no number ends up here too, and Refine
      // leaves it alone.
      if (!number) {
        Refine(value);
      } else if (std::ranges::count(measured, name) && *number > 0 && *number < 100) {
        // Cuts to one decimal and adds 0.04, so that 7.36 becomes 7.34 and 45 becomes 45.04.
        value = std::floor(*number * 10) / 10 + 0.04;
      } else {
        value = *number;
      }
    }
  }
}

void UseNumber(Value& p_document, const char* p_id) {
  const auto number = NumberFromText<std::int64_t>(p_document[p_id].IsText() ? p_document[p_id].AsText() : "");
  // Text that doesn't parse as a number stays as it was.
  if (number) p_document.Set(p_id, *number);
}

}  // namespace

void OddTeams::Retell(std::string_view p_path, Value& p_document) {
  if (p_path.empty() || p_path.starts_with("matchInfo/live") || p_path.starts_with("matchInfo/synchro/data/")) {
    if (p_document["exceptionalStatus"] == Value("NONE")) p_document.Remove("exceptionalStatus");
    for (const char* side : {"home", "away"}) {
      // The side is changed as a copy, which then replaces the one in the document.
      Value team = p_document[side];
      for (const char* field : {"formation", "city", "officialName"}) team.Remove(field);
      p_document.Set(side, std::move(team));
    }
  } else if (p_path.starts_with("players/")) {
    UseNumber(p_document, "id");
    p_document.Remove("shirtName");
  } else if (p_path.starts_with("events/")) {
    for (const char* field : {"playerId", "playerIdAssist", "playerAssistAssist"}) UseNumber(p_document, field);
    if (p_document["shot"].IsNull()) p_document.Remove("shot");
    p_document.Remove("trackingTimestamp");
  } else if (p_path.starts_with("playerStats/") || p_path.starts_with("arVisus/")) {
    if (!p_path.ends_with("/synchro")) Refine(p_document);
  }
}

void OddTeams::Delay(Value& p_index, std::int64_t p_now) {
  constexpr std::int64_t astray = 2'000;  // milliseconds too late at first
  Value delayed = Value::Map();
  for (const auto& [name, events] : p_index.Members()) {
    // Members must be named by their time in milliseconds; value() throws for other names.
    const auto time = NumberFromText<std::int64_t>(name).value();
    for (Value event : events.Items()) {
      const std::int64_t age = p_now - time;
      // By the last figure of their ids some come soon, some late, and some move.
      const int kind = event["id"].AsText().back() % 3;
      // Kind 0 shows after 3 seconds and kind 1 after 14. Kind 2 shows after 3 but stands 2
      // seconds late until 7: an event at 60000 whose id ends in 5 is filed under 62000 from 63000
      // on, and under 60000 from 67000 on.
      if (age < Delays[kind == 1 ? 2 : 0]) continue;
      const std::int64_t error = kind == 2 && age < Delays[1] ? astray : 0;
      event.Set("start", event["start"].AsInteger() + error);
      const std::string filed = std::to_string(time + error);
      // A late event can land on a time that has others already, so it joins their list.
      Value entries = delayed[filed];
      entries.Append(std::move(event));
      delayed.Set(filed, std::move(entries));
    }
  }
  p_index = std::move(delayed);
}

SampleFrame OddTeams::Frames::FrameAt(std::int64_t p_time) const {
  SampleFrame frame = _match.FrameAt(p_time);
  frame.hasMetadata = false;
  for (SampleFrame::Person& person : frame.people) {
    for (const Club& club : _sheet.clubs) {
      const auto member = std::ranges::find(club.members, person.id, &TeamMember::trackingId);
      // Whoever is in neither club keeps the id from the match.
      if (member == club.members.end()) continue;
      person.id = member->id;
      // Without this, the new id would be looked up in the next club as a tracking id.
      break;
    }
  }
  return frame;
}

std::string OddTeams::Frames::EncodedFrame(std::int64_t p_time) const {
  // Encodes the changed frame anew, as the bytes of the wrapped match would carry its own ids.
  return EncodeFrame(FrameAt(p_time), {});
}

}  // namespace orlax::sample
