#pragma once

namespace orlax {

class DataDocument;

/// What the documents of events leave to their readers. The same holds in every sport.
namespace EventRules {

/// A goal that a review has taken back stays among the events, and says so.
bool WasTakenBack(const DataDocument& p_event);
/// Whether it belongs to what a player and his team did in the match. The shots and goals of a shootout don't.
bool Counts(const DataDocument& p_event);

}  // namespace EventRules

}  // namespace orlax
