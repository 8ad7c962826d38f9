#pragma once

#include <cstddef>
#include <string_view>

namespace orlax::Unicode {

/// The character that begins at a place in a UTF-8 text, and moves on behind it. Bytes that are no character give
/// U+FFFD.
char32_t Next(std::string_view p_text, std::size_t& p_at);

/// Chinese, Japanese and Korean characters, between which a line may end.
bool IsIdeographic(char32_t p_character);
/// Whether a line may end between two characters.
bool MayBreakBetween(char32_t p_first, char32_t p_second);
/// Characters that only guide the others, like joiners and marks of direction.
bool IsInvisible(char32_t p_character);
/// Letters that join their neighbours, and so can't be spaced out.
bool IsJoining(char32_t p_character);

}  // namespace orlax::Unicode
