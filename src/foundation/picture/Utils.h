#pragma once

#include <memory>
#include <string>

#include "engine/loop/Task.h"
#include "engine/maths/Vector.h"

namespace orlax {

class Texture;

/// Pixels as shares of the screen, from -1 at the left and the bottom to 1 at the right and the top.
Vector2 ToScreenRatio(Vector2 p_position);

namespace Utils {

/// Whether more than so many touch targets lie under the pointer. Those of the layer for ignored touches and of one
/// more layer (-1 for none) count only with `p_considerIgnored`.
bool IsPointerOverUIObject(int p_maxUIElements, bool p_considerIgnored, int p_additionalLayerToIgnore);
/// The same for a point of the screen.
bool IsPointOverUIObject(Vector2 p_position, int p_maxUIElements, bool p_considerIgnored,
                         int p_additionalLayerToIgnore);

/// From the bytes of a PNG or JPEG file, read on a worker; null when they can't be read.
Task<std::shared_ptr<Texture>> DecodeTexture(std::shared_ptr<const std::string> p_data);

/// A picture from the web that is not kept; null, with a line in the log, when it can't be had. A time-out of 0 means
/// none of our own. For pictures of the interface see ImageLoader.
Task<std::shared_ptr<Texture>> GetTexture(std::string p_url, int p_timeoutInSec = 0);

}  // namespace Utils

}  // namespace orlax
