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

/// Draws at once and keeps nothing. Pixels from the top left of the screen.
class IDebugGui {
 public:
  virtual ~IDebugGui() = default;
  virtual void Fill(const Rect& p_rect, const Color& p_color) = 0;
  virtual void Box(const Rect& p_rect) = 0;
  virtual void Label(const Rect& p_rect, const std::string& p_text) = 0;
  /// Whether it was clicked in this frame.
  virtual bool Button(const Rect& p_rect, const std::string& p_text) = 0;
  virtual float Slider(const Rect& p_rect, float p_value, float p_min, float p_max) = 0;
  virtual std::string TextField(const Rect& p_rect, const std::string& p_text) = 0;
};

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
  /// To be called once per frame, after the scene.
  void Draw(IDebugGui& p_gui);

  Rect GetDebugRect() const;
  /// The place of a time within a range, 0 to 1; 0 when the range is empty.
  static float Normalize(std::int64_t p_time, std::int64_t p_start, std::int64_t p_end);

 private:
  using Range = std::pair<std::int64_t, std::int64_t>;

  Range VisibleRange() const;
  void DrawTimeline(IDebugGui& p_gui);
  void DrawChunks(IDebugGui& p_gui, const std::vector<ChunkReaderPtr>& p_chunks, Range p_range) const;
  void DrawPanel(IDebugGui& p_gui);
  void DrawBoundFields(IDebugGui& p_gui, float p_y);
  void RefreshBoundTexts();

  std::string _timelineStartText;
  std::string _timelineEndText;
};

}  // namespace orlax
