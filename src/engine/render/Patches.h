#pragma once

#include <algorithm>
#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/maths/Matrix4.h"

namespace orlax {

/// A rectangle of pixels. Right and top are the first ones beyond it.
struct Patch {
  int left = 0, bottom = 0, right = 0, top = 0;

  int Width() const { return right - left; }
  int Height() const { return top - bottom; }
  bool IsEmpty() const { return right <= left || top <= bottom; }
  bool Touches(const Patch& p_other) const {
    return left < p_other.right && p_other.left < right && bottom < p_other.top && p_other.bottom < top;
  }
  /// What both have in common; may be empty.
  Patch Shared(const Patch& p_other) const {
    return {std::max(left, p_other.left), std::max(bottom, p_other.bottom), std::min(right, p_other.right),
            std::min(top, p_other.top)};
  }
  bool operator==(const Patch&) const = default;
};

/// The pixels that a thing may touch: a rectangle with its corners cut off, since many things stand aslant.
struct Outline {
  Patch box;
  int lowestSum = 0, highestSum = 0;  // of x and y
  int lowestDifference = 0, highestDifference = 0;

  bool Touches(const Patch& p_patch) const {
    return box.Touches(p_patch) && lowestSum < p_patch.right + p_patch.top &&
           p_patch.left + p_patch.bottom < highestSum && lowestDifference < p_patch.right - p_patch.bottom &&
           p_patch.left - p_patch.top < highestDifference;
  }
};

/// The parts of a picture that have to be drawn anew: a few rectangles, which never overlap.
class Patches {
 public:
  /// Forgets what was there when the size is another one, and takes the whole picture.
  void SetSize(int p_width, int p_height);

  void Add(const Patch& p_patch);
  void Add(const Patches& p_others);
  /// All pixels that a box may touch. A box without extents is of unknown size and touches all.
  void Add(const Bounds& p_box, const Matrix4& p_viewProjection);
  void AddAll();
  void Clear() { _patches.clear(); }

  bool IsEmpty() const { return _patches.empty(); }
  bool IsAll() const { return _patches.size() == 1 && _patches.front() == _all; }
  int Pixels() const;
  auto begin() const { return _patches.begin(); }
  auto end() const { return _patches.end(); }

  /// The pixels that a box may touch, within a picture from 0 to that size.
  static Outline Of(const Bounds& p_box, const Matrix4& p_viewProjection, int p_width, int p_height);

 private:
  Patch _all;
  std::vector<Patch> _patches;
};

}  // namespace orlax
