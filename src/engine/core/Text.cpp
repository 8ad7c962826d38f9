/*
 * Turns UTF-8 text into capitals one character at a time, through wide characters and a fixed
 * UTF-8 locale; bytes that don't decode are copied unchanged.
 */
#include "engine/core/Text.h"

#include <limits.h>
#include <locale.h>
#include <wctype.h>

#include <cwchar>

namespace orlax {

std::string ToUpperCase(std::string_view p_text) {
  // Whatever language the process speaks.
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  // Switches the calling thread alone; other threads keep their locale, and this one gets its own
  // back below.
  const locale_t before = uselocale(letters);
  std::string upper;
  std::mbstate_t state{};
  while (!p_text.empty()) {
    wchar_t letter = 0;
    std::size_t length = std::mbrtowc(&letter, p_text.data(), p_text.size(), &state);
    if (length == 0 || length > p_text.size()) {  // a zero, or no letter: stays as it is
      length = 1;
      state = {};
      upper += p_text.front();
    } else {
      char bytes[MB_LEN_MAX];
      upper.append(bytes, std::wcrtomb(bytes, static_cast<wchar_t>(towupper(static_cast<wint_t>(letter))), &state));
    }
    p_text.remove_prefix(length);
  }
  uselocale(before);
  return upper;
}

}  // namespace orlax
