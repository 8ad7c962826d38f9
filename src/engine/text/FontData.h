#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/text/Font.h"
#include "engine/text/FontFile.h"

namespace orlax {

struct Font::Data {
  std::vector<std::shared_ptr<FontFile>> files;  // the typeface itself, then those that stand in
  std::unordered_map<char32_t, const FontFile*> standIns;
  bool bold = false;
  float tracking = 0;  // added to each letter's width, in shares of the font size
  bool hasEvenDigits = true;

  /// The first file that has a character; the typeface's own when none has it.
  const FontFile& FileFor(char32_t p_character);
};

}  // namespace orlax
