#pragma once

#include <string>
#include <string_view>

#include "engine/documents/Value.h"

/// The application's texts are those of football. The sample's service says in a sport's own words what that calls
/// otherwise, and names periods and key moments in the language that its viewer asked for.
namespace orlax::sample::SportWords {

/// Changes the texts of a language, by their keys, to those of a match: "ice-hockey".
void Adapt(Value& p_texts, std::string_view p_match, std::string_view p_language);

/// Translates all names, labels and insights of a document, as far as they are known.
void Translate(Value& p_document, std::string_view p_language);

}  // namespace orlax::sample::SportWords
