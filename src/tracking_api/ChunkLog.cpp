#include "tracking_api/ChunkLog.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/scene/Scenes.h"

namespace orlax {

namespace {

constexpr float LineHeight = 23;
constexpr float ButtonWidth = 150;
constexpr int InfoLines = 7;

Color ColorOf(ChunkState p_state) {
  constexpr float alpha = 0.6f;
  switch (p_state) {
    case ChunkState::Loading:
      return {1, 0.2f, 0.2f, alpha};
    case ChunkState::Loaded:
      return {1, 0.8f, 0.2f, alpha};
    case ChunkState::Parsing:
      return {1, 0.6f, 0.2f, alpha};
    case ChunkState::Prepared:
      return {0.2f, 1, 0.2f, alpha};
    case ChunkState::Playing:
      return {0.2f, 0.6f, 1, alpha};
    default:
      return {1, 1, 1, alpha};
  }
}

std::optional<std::int64_t> ReadNumber(const std::string& p_text) {
  std::int64_t number = 0;
  const auto [end, error] = std::from_chars(p_text.data(), p_text.data() + p_text.size(), number);
  if (error != std::errc() || end != p_text.data() + p_text.size()) return std::nullopt;
  return number;
}

std::string InSeconds(std::int64_t p_milliseconds) {
  return std::to_string(p_milliseconds / 1000) + " s";
}

std::string Short(float p_number) {
  char text[32];
  return std::string(text, std::to_chars(text, text + sizeof(text), p_number).ptr);
}

}  // namespace

void ChunkLog::OnWake() {
  Scenes::Current().KeepAlive(Object());
}

void ChunkLog::Draw(IDebugGui& p_gui) {
  if (!ShowTimeline) return;
  if (ShowBackground) p_gui.Fill(GetDebugRect(), BackgroundColor);
  DrawTimeline(p_gui);
  DrawPanel(p_gui);
}

Rect ChunkLog::GetDebugRect() const {
  const int lines = 3 + (AutoTimeline ? 0 : 1) + (DebugInfos ? InfoLines : 0);
  const float height = TimelineHeight + 10 + LineHeight * static_cast<float>(lines);
  const float padding = BackgroundPadding;
  return {TimelinePosition.x - padding, TimelinePosition.y - padding, TimelineWidth + 2 * padding,
          height + 2 * padding};
}

float ChunkLog::Normalize(std::int64_t p_time, std::int64_t p_start, std::int64_t p_end) {
  if (p_start >= p_end) return 0;
  return std::clamp(static_cast<float>(p_time - p_start) / static_cast<float>(p_end - p_start), 0.0f, 1.0f);
}

ChunkLog::Range ChunkLog::VisibleRange() const {
  if (AutoTimeline) return {std::max<std::int64_t>(0, CurrentTimestamp - AutoGapMs), CurrentTimestamp + AutoGapMs};
  return {TimelineStartTimestamp, TimelineEndTimestamp};
}

void ChunkLog::DrawTimeline(IDebugGui& p_gui) {
  if (TimelineStartTimestamp == 0 || TimelineEndTimestamp == 0) {
    TimelineStartTimestamp = FirstSeekableTimestamp;
    TimelineEndTimestamp = LastSeekableTimestamp;
    RefreshBoundTexts();
  }
  const Range range = VisibleRange();
  p_gui.Box({TimelinePosition.x, TimelinePosition.y, TimelineWidth, TimelineHeight});
  DrawChunks(p_gui, PreparedChunks, range);
  DrawChunks(p_gui, SoonPreparedChunks, range);

  const float position = Normalize(CurrentTimestamp, range.first, range.second) * TimelineWidth;
  p_gui.Fill({TimelinePosition.x + position - 1, TimelinePosition.y - 5, 2, TimelineHeight + 10}, {1, 0, 0, 1});
}

void ChunkLog::DrawChunks(IDebugGui& p_gui, const std::vector<ChunkReaderPtr>& p_chunks, Range p_range) const {
  for (const ChunkReaderPtr& chunk : p_chunks) {
    const float start = Normalize(chunk->Segment.start, p_range.first, p_range.second) * TimelineWidth;
    const float end = Normalize(chunk->Segment.end, p_range.first, p_range.second) * TimelineWidth;
    p_gui.Fill({TimelinePosition.x + start, TimelinePosition.y, std::max(end - start, 2.0f), TimelineHeight},
               ColorOf(chunk->State));
  }
}

void ChunkLog::DrawPanel(IDebugGui& p_gui) {
  const float x = TimelinePosition.x;
  float y = TimelinePosition.y + TimelineHeight + 10;
  if (p_gui.Button({x, y, ButtonWidth, LineHeight}, AutoTimeline ? "Switch to Manual" : "Switch to Auto")) {
    AutoTimeline = !AutoTimeline;
    if (!AutoTimeline) RefreshBoundTexts();
  }
  y += LineHeight;

  if (AutoTimeline) {
    p_gui.Label({x, y, 100, LineHeight}, "Auto Gap:");
    const float gap = p_gui.Slider({x + 100, y, 200, LineHeight}, static_cast<float>(AutoGapMs), 15'000, 100'000);
    AutoGapMs = static_cast<std::int64_t>(gap);
    p_gui.Label({x + 300, y, 80, LineHeight}, std::to_string(AutoGapMs) + " ms");
  } else {
    p_gui.Label({x, y, TimelineWidth, LineHeight}, "Edit Timeline Bounds (ms):");
    y += LineHeight;
    DrawBoundFields(p_gui, y);
  }
  y += LineHeight;

  if (p_gui.Button({x, y, ButtonWidth, LineHeight}, DebugInfos ? "Hide debug infos" : "Show debug infos")) {
    DebugInfos = !DebugInfos;
  }
  if (!DebugInfos) return;
  const std::string infos[InfoLines] = {"Timestamp: " + InSeconds(CurrentTimestamp),
                                        "Speed: " + Short(Speed),
                                        "Last Available: " + InSeconds(LastManifestAvailableTimestamp),
                                        "Seekable Start: " + InSeconds(FirstSeekableTimestamp),
                                        "Seekable End: " + InSeconds(LastSeekableTimestamp),
                                        "Prepared Chunks: " + std::to_string(PreparedChunks.size()),
                                        "Soon Prepared: " + std::to_string(SoonPreparedChunks.size())};
  for (const std::string& info : infos) {
    y += LineHeight;
    p_gui.Label({x, y, TimelineWidth, LineHeight}, info);
  }
}

void ChunkLog::DrawBoundFields(IDebugGui& p_gui, float p_y) {
  const float x = TimelinePosition.x;
  p_gui.Label({x, p_y, 50, LineHeight}, "Start:");
  _timelineStartText = p_gui.TextField({x + 50, p_y, 100, LineHeight}, _timelineStartText);
  p_gui.Label({x + 150, p_y, 50, LineHeight}, "End:");
  _timelineEndText = p_gui.TextField({x + 200, p_y, 100, LineHeight}, _timelineEndText);
  if (const auto start = ReadNumber(_timelineStartText)) {
    TimelineStartTimestamp = std::max<std::int64_t>(0, *start);
  }
  if (const auto end = ReadNumber(_timelineEndText)) {
    TimelineEndTimestamp = std::max(TimelineStartTimestamp + 1, *end);
  }
}

void ChunkLog::RefreshBoundTexts() {
  _timelineStartText = std::to_string(TimelineStartTimestamp);
  _timelineEndText = std::to_string(TimelineEndTimestamp);
}

}  // namespace orlax
