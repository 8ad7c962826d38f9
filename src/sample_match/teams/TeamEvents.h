#pragma once

#include "engine/documents/Value.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// The documents of what happens in the sample's minute: each event by itself, and the index in which they are found.
namespace TeamEvents {

/// Items of the collection "events".
Value::ValueList Documents(const TeamMatch& p_match);
/// The document "events" of the timeline: an entry for each time at which something happens, or is taken back.
Value Index(const TeamMatch& p_match);

}  // namespace TeamEvents

}  // namespace orlax::sample
