#pragma once

#include <optional>
#include <string_view>

#include "engine/documents/Value.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// A document of "arVisus": what is drawn on the pitch of both teams' match. Those with an entry for each time have
/// two, at half time and at the end of the minute. Numbers are texts.
///
/// Runs of American football ("leaders/rushing/<player>") go through places in metres from the middle of the field, x
/// along it; the home team runs toward positive x.
std::optional<Value> TeamVisualisation(const TeamMatch& p_match, std::string_view p_name);

/// What happened before the minute and after it, in the form of the documents of "events".
Value::ValueList OtherEvents(const TeamMatch& p_match);

/// The document of a team in "teamStats".
Value TeamNumbers(const TeamMatch& p_match, int p_side);

}  // namespace orlax::sample
