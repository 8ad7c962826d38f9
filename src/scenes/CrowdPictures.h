#pragma once

#include <memory>

#include "engine/maths/Vector.h"
#include "engine/render/Texture.h"

namespace orlax {

/// Spectators as small pictures, drawn on workers from bodies like the athletes'. Each person is shown from eight sides
/// on a level and from eight above.
namespace CrowdPictures {

inline constexpr int People = 40;
inline constexpr int Sides = 8;
/// Of one picture, in metres. Its middle shows the point that stands `MiddleUp` above a person's seat and `MiddleAhead`
/// before it.
inline constexpr float Width = 0.84f, Height = 1.46f, MiddleUp = 0.73f, MiddleAhead = 0.20f;
inline constexpr float LowView = 8, HighView = 42;  // degrees that the eye is above them

/// Begins to draw them. Without this the first picture of a crowd waits for them.
void Prepare();
std::shared_ptr<Texture> All();
/// Those in the left half of the texture also have pictures that clap: below their own ones, half a texture lower, with
/// hands together, and to the right of these with hands apart. They come some seconds after the others; without
/// `Prepare`, who asks waits for them.
bool CanApplaud();
/// How far a person's neck is above the seat's floor and before its middle.
Vector2 NeckOf(int p_person);
/// The lower left corner of a person's first picture; the others are to its right, those from above last.
Vector2 CornerOf(int p_person);
Vector2 Size();

}  // namespace CrowdPictures

}  // namespace orlax
