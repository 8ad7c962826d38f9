#pragma once

#include <string>
#include <vector>

#include "engine/interface/Graphic.h"

namespace orlax {

class Label;

/// What a person reads, however it is built: by its words, and by where they stand to each other.
///
///   Eye::Lines(score).front().text;  // "HOLMQVIST 3 6 2 40"
///   Eye::IsSeen("SUSPENDED");        // anywhere on the screen
///
/// What is switched off or faded out isn't read. What is scrolled out is.
namespace Eye {

struct Text {
  std::string text;
  Vector2 place;  // its middle, in pixels on the screen
  float width = 0, height = 0;
};

/// What each label says, from left to right.
std::vector<Text> Words(const SceneObject& p_object);
/// From the top down, with a blank from word to word. Words that nearly touch each other read as one.
std::vector<Text> Lines(const SceneObject& p_object);

bool IsSeen(const Graphic& p_graphic);
bool IsSeen(const std::string& p_text);

/// How many times as bright as their ground, or as dark, the letters are in the picture: 1 for what nobody can read; 3
/// is enough for large ones. Something has to be drawn: `Drawing::Current().Start()`.
float Contrast(const Label& p_text);

}  // namespace Eye

}  // namespace orlax
