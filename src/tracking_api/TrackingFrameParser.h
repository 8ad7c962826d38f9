#pragma once

#include <memory>
#include <string_view>

#include "engine/core/EnumNames.h"
#include "tracking_api/IFrameParser.h"

namespace orlax {

enum class TrackingFormat { Generic };
ORLAX_ENUM_NAMES(TrackingFormat, Generic)

/// Decodes frames of the generic tracking format, and turns their axes into those of the scene.
class TrackingFrameParser final : public IFrameParser {
 public:
  enum class Mode { Generic_V2, Generic_V3 };

  explicit TrackingFrameParser(Mode p_mode) : _mode(p_mode) {}

  std::string GetMode() const override;
  bool IsBinary() const override { return true; }
  /// All or nothing: what isn't a frame of this version raises `FormatError`.
  ChunkFramePtr ParseFrameFromBinary(std::string_view p_binaryData) const override;
  ChunkFramePtr ParseFrameFromString(std::string_view p_frame) const override;

 private:
  Mode _mode;
};

/// The decoder of a stream that calls its format by that name, or null when there is none.
std::shared_ptr<const IFrameParser> GetParserFromFormat(std::string_view p_format, int p_version);

}  // namespace orlax
