#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "tracking_api/ChunkReader.h"

namespace orlax {

class DebugPanel;

/// Shows the buffer of one stream on the screen: its chunks on a timeline, coloured by state, with a mark at the
/// playback position, and a few figures below.
class ChunkLog final : public Component {
 public:
  // --- Filled by playback, in every frame. Milliseconds.

  std::string ManifestPath;
  std::int64_t CurrentTimestamp = 0;
  std::int64_t LastManifestAvailableTimestamp = 0;
  std::int64_t FirstSeekableTimestamp = 0;
  std::int64_t LastSeekableTimestamp = 0;
  float Speed = 1;
  std::vector<ChunkReaderPtr> PreparedChunks;
  std::vector<ChunkReaderPtr> SoonPreparedChunks;

  // --- Settings, in pixels

  bool ShowTimeline = true;
  bool ShowBackground = true;
  Color BackgroundColor{0, 0, 0, 0.65f};
  float BackgroundPadding = 10;
  Vector2 TimelinePosition{20, 20};
  float TimelineWidth = 500;
  float TimelineHeight = 30;

  // --- What its controls change

  bool AutoTimeline = true;
  std::int64_t AutoGapMs = 30'000;  // shown on both sides of the position
  std::int64_t TimelineStartTimestamp = 0;
  std::int64_t TimelineEndTimestamp = 0;
  bool DebugInfos = false;

  void OnWake() override;
  void OnLateStep() override;

  Rect GetDebugRect() const;
  /// The place of a time within a range, 0 to 1; 0 when the range is empty.
  static float Normalize(std::int64_t p_time, std::int64_t p_start, std::int64_t p_end);

 private:
  using Range = std::pair<std::int64_t, std::int64_t>;

  Range VisibleRange() const;
  void DrawTimeline();
  void DrawChunks(const std::vector<ChunkReaderPtr>& p_chunks, Range p_range);
  void DrawTexts();
  void DrawBoundFields();
  void RefreshBoundTexts();

  Ref<DebugPanel> _panel;
  std::string _timelineStartText;
  std::string _timelineEndText;
};

}  // namespace orlax
