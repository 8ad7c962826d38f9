#pragma once

#include <initializer_list>

#include "engine/maths/Color.h"

namespace orlax {

/// How different two colours look to an eye: from 0, the same, to 1, black and white.
float SeenDifference(const Color& p_first, const Color& p_second);

/// The first choice that nobody takes for one of the others, not even from far away; without such, the one that differs
/// most. What is quite transparent is no choice.
///
///   const Color shirt = TellApart({visitors.first, visitors.secondary, white}, {home.first});
Color TellApart(std::initializer_list<Color> p_choices, std::initializer_list<Color> p_others);

}  // namespace orlax
