/*
 * Draws the buffer of a stream as a debug panel, anew in each late step, from public fields that
 * playback fills. The timeline comes first, with times mapped to pixels through the visible range,
 * and the controls and figures follow below it. That range either moves with the playback position
 * or lies between two bounds typed by hand. The controls write back into the same fields, so a
 * change made there shows in the timeline one frame later.
 */
#include "tracking_api/ChunkLog.h"

#include <algorithm>
#include <optional>

#include "engine/core/Number.h"
#include "engine/interface/DebugPanel.h"
#include "engine/scene/Scenes.h"
#include "tracking_api/Metadata.h"

namespace orlax {

namespace {

constexpr float LineHeight = DebugPanel::LineHeight;
constexpr float ButtonWidth = 150;
constexpr float TimeWidth = 120;  // thirteen digits
// Has to match the number of texts at the end of DrawTexts, or the background gets the wrong
// height.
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

std::string InSeconds(std::int64_t p_milliseconds) {
  // Whole seconds, cut off and not rounded: 1999 ms gives "1 s".
  return std::to_string(p_milliseconds / 1000) + " s";
}

}  // namespace

void ChunkLog::OnWake() {
  Scenes::Current().KeepAlive(Object());
  _panel = Object().AddComponent<DebugPanel>();
}

void ChunkLog::OnLateStep() {
  // Begin and End are called as a pair even when the timeline is hidden. The controls start 10
  // pixels below the timeline, a gap that GetDebugRect counts too.
  _panel->Begin({TimelinePosition.x, TimelinePosition.y + TimelineHeight + 10});
  if (ShowTimeline) {
    if (ShowBackground) _panel->Fill(GetDebugRect(), BackgroundColor);
    DrawTimeline();
    DrawTexts();
  }
  _panel->End();
}

Rect ChunkLog::GetDebugRect() const {
  // Both buttons and the gap row make three lines. By hand, a caption and a row of fields replace
  // the gap row, which makes four; with the infos open that is eleven.
  const int lines = 3 + (AutoTimeline ? 0 : 1) + (DebugInfos ? InfoLines : 0);
  const float height = TimelineHeight + 10 + LineHeight * static_cast<float>(lines);
  const float padding = BackgroundPadding;
  return {TimelinePosition.x - padding, TimelinePosition.y - padding, TimelineWidth + 2 * padding,
          height + 2 * padding};
}

float ChunkLog::Normalize(std::int64_t p_time, std::int64_t p_start, std::int64_t p_end) {
  // Also keeps the division below from dividing by zero. The difference is taken in integers
  // before the conversion, because a float can't tell thirteen-digit times apart that are only
  // seconds from each other. 15000 within 0 to 60000 gives 0.25.
  if (p_start >= p_end) return 0;
  return std::clamp(static_cast<float>(p_time - p_start) / static_cast<float>(p_end - p_start), 0.0f, 1.0f);
}

ChunkLog::Range ChunkLog::VisibleRange() const {
  // The start stops at zero but the end doesn't move along: at 10000 with a gap of 30000 the range
  // is 0 to 40000, and the mark stands at a quarter instead of the middle.
  if (AutoTimeline) return {std::max<std::int64_t>(0, CurrentTimestamp - AutoGapMs), CurrentTimestamp + AutoGapMs};
  return {TimelineStartTimestamp, TimelineEndTimestamp};
}

void ChunkLog::DrawTimeline() {
  // Zero means not set. While either bound is zero, both are taken from the seekable range, in
  // automatic mode too, so that manual mode has bounds to begin with.
  if (TimelineStartTimestamp == 0 || TimelineEndTimestamp == 0) {
    TimelineStartTimestamp = FirstSeekableTimestamp;
    TimelineEndTimestamp = LastSeekableTimestamp;
    RefreshBoundTexts();
  }
  const Range range = VisibleRange();
  _panel->Box({TimelinePosition.x, TimelinePosition.y, TimelineWidth, TimelineHeight});
  DrawChunks(PreparedChunks, range);
  DrawChunks(SoonPreparedChunks, range);

  const float position = Normalize(CurrentTimestamp, range.first, range.second) * TimelineWidth;
  _panel->Fill({TimelinePosition.x + position - 1, TimelinePosition.y - 5, 2, TimelineHeight + 10}, {1, 0, 0, 1});
}

void ChunkLog::DrawChunks(const std::vector<ChunkReaderPtr>& p_chunks, Range p_range) {
  for (const ChunkReaderPtr& chunk : p_chunks) {
    const float start = Normalize(chunk->Segment.start, p_range.first, p_range.second) * TimelineWidth;
    const float end = Normalize(chunk->Segment.end, p_range.first, p_range.second) * TimelineWidth;
    // At least two pixels wide, so that short chunks can be seen. One wholly outside the range has
    // both ends clamped to the same edge and shows there as such a strip.
    _panel->Fill({TimelinePosition.x + start, TimelinePosition.y, std::max(end - start, 2.0f), TimelineHeight},
                 ColorOf(chunk->State));
  }
}

void ChunkLog::DrawTexts() {
  if (_panel->Button(AutoTimeline ? "Switch to Manual" : "Switch to Auto", ButtonWidth)) {
    AutoTimeline = !AutoTimeline;
    // The fields keep what was typed, which may differ from the bounds in use, so they start again
    // from the numbers.
    if (!AutoTimeline) RefreshBoundTexts();
  }
  if (AutoTimeline) {
    _panel->BeginRow();
    _panel->Text("Auto Gap:", 100);
    AutoGapMs = static_cast<std::int64_t>(_panel->Slider(static_cast<float>(AutoGapMs), 15'000, 100'000, 200));
    _panel->Text(std::to_string(AutoGapMs) + " ms", 80);
    _panel->EndRow();
  } else {
    DrawBoundFields();
  }
  if (_panel->Button(DebugInfos ? "Hide debug infos" : "Show debug infos", ButtonWidth)) DebugInfos = !DebugInfos;
  if (!DebugInfos) return;
  for (const std::string& info :
       {"Timestamp: " + InSeconds(CurrentTimestamp), "Speed: " + ConvertMetadata<std::string>(Speed),
        "Last Available: " + InSeconds(LastManifestAvailableTimestamp),
        "Seekable Start: " + InSeconds(FirstSeekableTimestamp), "Seekable End: " + InSeconds(LastSeekableTimestamp),
        "Prepared Chunks: " + std::to_string(PreparedChunks.size()),
        "Soon Prepared: " + std::to_string(SoonPreparedChunks.size())}) {
    _panel->Text(info);
  }
}

void ChunkLog::DrawBoundFields() {
  _panel->Text("Edit Timeline Bounds (ms):");
  _panel->BeginRow();
  _panel->Text("Start:", 50);
  _timelineStartText = _panel->TextField(_timelineStartText, TimeWidth);
  _panel->Text("End:", 50);
  _timelineEndText = _panel->TextField(_timelineEndText, TimeWidth);
  _panel->EndRow();
  // Text that isn't a number leaves the bound as it was, so a half-typed entry does no harm. The
  // start is read first because the end is held at least 1 ms after it: 5000 and 4000 give 5000
  // and 5001, while the field still shows 4000.
  if (const auto start = NumberFromText<std::int64_t>(_timelineStartText)) {
    TimelineStartTimestamp = std::max<std::int64_t>(0, *start);
  }
  if (const auto end = NumberFromText<std::int64_t>(_timelineEndText)) {
    TimelineEndTimestamp = std::max(TimelineStartTimestamp + 1, *end);
  }
}

void ChunkLog::RefreshBoundTexts() {
  _timelineStartText = std::to_string(TimelineStartTimestamp);
  _timelineEndText = std::to_string(TimelineEndTimestamp);
}

}  // namespace orlax
