#pragma once

#include <memory>
#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/render/Texture.h"

namespace orlax {

/// Pictures that the arena paints for itself when it is built.
namespace ArenaPictures {

/// Names for the boards, windows and screens. The lower left corner is white. Sharp on slanted walls, which is dear:
/// what shows no writing takes another texture.
std::shared_ptr<Texture> Signs();
inline constexpr int NameCount = 4;
/// Where things are on it; a name is eight times as long as high.
Rect NameOnWall(int p_name);
Rect NameOnRibbon(int p_name);
Rect Windows();
Rect Screen();

/// Rows of empty seats one above the other, as they look from the court. The lower left corner is white.
std::shared_ptr<Texture> Seats();
/// So many of them; 14 at most. Dark at the left and right end, where one sees below them.
Rect SeatRows(int p_rows);

/// Grain, wear and marks of shoes and balls, to lie over the whole surface of the court.
std::shared_ptr<Texture> Wear();

/// Sand in the paint, seen from near. Repeats.
std::shared_ptr<Texture> Grain();

/// White letters on clear ground: each word in the middle of a row of its own, four times as wide as high.
std::shared_ptr<Texture> Words(const std::vector<const char*>& p_words);

/// Thin clouds in the evening sun.
std::shared_ptr<Texture> Clouds();

}  // namespace ArenaPictures

}  // namespace orlax
