#pragma once

#include <cstdint>
#include <string>

#include "engine/maths/Vector.h"

namespace orlax {

struct SampleFrame;

/// A match as a tracking stream shows it: a frame at any time, each without those before it. May be asked by several
/// threads.
class ITrackedMatch {
 public:
  static constexpr int FrameMilliseconds = 20;

  virtual ~ITrackedMatch() = default;

  // Unix milliseconds
  virtual std::int64_t Start() const = 0;
  virtual std::int64_t End() const = 0;
  /// The field in metres: along x, along z. None where nobody says it.
  virtual Vector2 FieldSize() const = 0;
  virtual SampleFrame FrameAt(std::int64_t p_time) const = 0;
  /// The tracking schema's bytes for one frame, without a length before them.
  virtual std::string EncodedFrame(std::int64_t p_time) const = 0;

  /// A chunk file: the frames from one time up to another, the latter not included.
  std::string Chunk(std::int64_t p_from, std::int64_t p_to) const;
};

}  // namespace orlax
