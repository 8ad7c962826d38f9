/*
 * Hands out the known keys from static storage, so the span stays valid.
 */
#include "ui_kit/kit/TextKey.h"

namespace orlax {

std::span<const std::string_view> TextKey::All() {
  static constexpr std::string_view all[] = {ORLAX_TEXT_KEYS};
  return all;
}

}  // namespace orlax
