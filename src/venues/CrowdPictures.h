#pragma once

#include <memory>

#include "engine/maths/Vector.h"
#include "engine/render/Texture.h"

namespace orlax {

/// Spectators as small pictures, drawn on workers from bodies like the athletes'. Each person's body is shown from
/// eight sides on a level and from eight above, and the head from three times as many, so that it can turn. Colours are
/// stored multiplied by their share of the pixel.
namespace CrowdPictures {

inline constexpr int People = 28;
inline constexpr float LowView = 8, HighView = 42;  // degrees that the eye is above them

/// How the pictures of bodies or heads lie in the texture, and what they show.
struct Kind {
  int sides;            // from which they are shown; those from above come after them
  float width, height;  // of one picture, in metres
  Vector2 size;         // of one picture in the texture
};
/// The middle of such a picture shows the point that stands `MiddleUp` above a person's seat and `MiddleAhead` before
/// it.
const Kind& Bodies();
inline constexpr float MiddleUp = 0.62f, MiddleAhead = 0.20f;
/// Here it is the point that stands `MiddleAboveNeck` above the place where the head turns.
const Kind& Heads();
inline constexpr float MiddleAboveNeck = 0.085f;

/// Begins to draw them. Without this the first picture of a crowd waits for them.
void Prepare();
std::shared_ptr<Texture> All();
/// Has, wherever `All` has a picture, the shares of it between which something is to be seen: left, right, lower and
/// upper edge.
std::shared_ptr<Texture> Outlines();
/// Persons with even numbers also have bodies that clap: `ApplauseBelow` their own ones with hands together, and half a
/// texture to the right of these with hands apart. They come some seconds after the others; without `Prepare`, who asks
/// waits for them.
bool CanApplaud();
float ApplauseBelow();
/// How far a person's neck is above the seat's floor and before its middle.
Vector2 NeckOf(int p_person);
/// The lower left corner of a person's first picture; the others are to its right.
Vector2 BodyOf(int p_person);
Vector2 HeadOf(int p_person);

}  // namespace CrowdPictures

}  // namespace orlax
