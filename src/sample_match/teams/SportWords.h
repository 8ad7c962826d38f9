#pragma once

#include <string>
#include <string_view>

#include "engine/documents/Value.h"

/// The sample's service names periods and key moments in the language that its viewer asked for.
namespace orlax::sample::SportWords {

/// Translates all names, labels and insights of a document, as far as they are known.
void Translate(Value& p_document, std::string_view p_language);

}  // namespace orlax::sample::SportWords
