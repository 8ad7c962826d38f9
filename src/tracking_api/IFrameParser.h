#pragma once

#include <string>
#include <string_view>

#include "tracking_api/TrackingFrame.h"

namespace orlax {

/// Decodes single frames. Called by several workers at once. A frame that can't be decoded raises an error.
class IFrameParser {
 public:
  virtual ~IFrameParser() = default;

  /// For warnings.
  virtual std::string GetMode() const = 0;
  /// Which of the two forms it reads.
  virtual bool IsBinary() const = 0;
  virtual ChunkFramePtr ParseFrameFromBinary(std::string_view p_binaryData) const = 0;
  virtual ChunkFramePtr ParseFrameFromString(std::string_view p_frame) const = 0;
};

}  // namespace orlax
