#pragma once

#include <string>
#include <string_view>

#include "engine/documents/Value.h"

/// The service names periods, figures and key moments in the language that its viewer asked for.
namespace orlax::sample::DocumentWords {

/// Translates all names, labels and insights of a document, as far as they are known.
void Translate(Value& p_document, std::string_view p_language);

}  // namespace orlax::sample::DocumentWords
