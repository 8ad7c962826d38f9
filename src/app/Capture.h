#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/render/Image.h"

namespace orlax {

/// What a person does before the picture is taken.
struct CaptureGesture {
  double at = 0;     // seconds
  std::string text;  // what is tapped; empty for a place
  Vector2 from, to;  // shares of the picture, from its upper left corner; the same for a tap
  bool isDrag = false;
};

struct CapturePlan {
  double at = 1;
  std::vector<CaptureGesture> gestures;
  double speed = 8;           // times faster than real time, at most: the match comes over the network
  bool whileLoading = false;  // seconds count from the start in place of the end of loading
  bool isRealTime = false;    // by the system's clock: for a match or a network that doesn't go by ours
};

/// Reads "Watch live@2", "0.5,0.9@2", or "0.2,0.5,0.8,0.5@2" for a drag. Raises `ArgumentError`.
CaptureGesture ReadGesture(const std::string& p_text, bool p_isDrag);

/// Opens a scene, lets time pass frame by frame on a clock of its own, so that the picture is the same on any machine,
/// and draws the last frame. The clock stands while something of the match hasn't come yet, for some seconds at most.
/// Raises `ArgumentError` when something to tap isn't there.
Image RunCapture(const CapturePlan& p_plan, const std::function<void()>& p_open,
                 const std::function<bool()>& p_isLoading, const std::function<bool()>& p_isWaiting);

}  // namespace orlax
