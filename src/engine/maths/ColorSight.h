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

/// How many times as bright the brighter one of two colours looks: from 1 to 21. Whatever their hues, small letters
/// need 4.5 to be read, and large ones 3.
float Contrast(const Color& p_first, const Color& p_second);

/// The first choice in which large letters can be read on a ground; without such, the one that stands out most.
///
///   const Color number = ReadableOn(shirt, {shorts, white, dark});
Color ReadableOn(const Color& p_ground, std::initializer_list<Color> p_choices);

}  // namespace orlax
