#pragma once

#include "engine/documents/Value.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// The documents of what happens in the sample's minute: each event by itself, and the index in which they are found.
namespace TeamEvents {

/// Items of the collection "events".
Value::ValueList Documents(const TeamMatch& p_match);
/// The document "events" of the timeline. Names an event some time before it happens, so that it can be read in time.
Value Index(const TeamMatch& p_match);

}  // namespace TeamEvents

}  // namespace orlax::sample
