#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/documents/Value.h"
#include "sample_match/ITrackedMatch.h"

/// What else occurs in matches beside the one that the service is about: documents that come late, lack something or
/// say it in another way. The table at the end of MatchOddities.cpp tells which match is odd in which way.
///
/// A service that tells every match in another way is odd/OddContent.h.
namespace orlax::sample::MatchOddities {

/// When a document is asked for, in Unix milliseconds.
struct Occasion {
  const ITrackedMatch& match;
  std::int64_t now, started;  // started: the service
};

/// Makes a document of a match odd in its way; none when it isn't there yet. The path is the one below the match:
/// "players/1004", or nothing for the match's own document.
std::optional<Value> Apply(std::string_view p_match, std::string_view p_path, const Occasion& p_occasion,
                           Value p_document);

/// When an oddity of the match next changes a document by itself.
std::optional<std::int64_t> NextChange(std::string_view p_match, std::int64_t p_started, std::int64_t p_after);

}  // namespace orlax::sample::MatchOddities
