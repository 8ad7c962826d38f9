#pragma once

#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Touches the screen as a person does: for captures, and for tests of the whole application.
///
///   Hand::Tap("Watch live");                     // what shows this text, or whose object has this name
///   Hand::Tap(Vector2(0.5f, 0.9f));              // shares of the picture, from its upper left corner
///   Hand::Drag({0.2f, 0.5f}, {0.8f, 0.5f}, 0.3f);
///
/// The finger comes down in the next frame's input. A control counts when a touch in some place of it reaches it: not
/// when it is invisible, covered, scrolled out or switched off.
namespace Hand {

/// Something that can be tapped now.
struct Target {
  Ref<SceneObject> object;
  std::vector<std::string> texts;  // what it shows
  Vector2 place;                   // where a touch reaches it, in pixels
};

/// From the front to the back.
std::vector<Target> Targets();

/// Where to touch what has this text or name, in pixels. Raises `ArgumentError` when nothing has it, with all that
/// could be tapped.
Vector2 Find(const std::string& p_name);

Task<> Tap(const std::string& p_name);
Task<> Tap(Vector2 p_share);
Task<> Drag(Vector2 p_from, Vector2 p_to, float p_seconds = 0.3f);

}  // namespace Hand

}  // namespace orlax
