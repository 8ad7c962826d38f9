#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// How long a player was where: values from 0 to 9 in a grid over his half of the court.
struct HeatGrid {
  int columns = 0, rows = 0;
  std::vector<std::uint8_t> cells;  // row after row

  /// Reads one digit for each cell. Anything else, and what is missing, counts as 0.
  static HeatGrid Parse(std::string_view p_digits, int p_columns, int p_rows);
  /// By a quarter: its last row becomes the first column.
  HeatGrid Turned() const;
  /// Of one that begins at the net, on the player's left: now it begins behind him, on his right.
  HeatGrid LaidDown() const;
  /// Of one over the whole court: as if he had always played at the end of its first column.
  HeatGrid Folded() const;
  int At(int p_column, int p_row) const;  // 0 outside
  /// Passes through each cell's value in its middle, without creases in between.
  float Smooth(float p_column, float p_row) const;
  bool operator==(const HeatGrid&) const = default;
};

/// The hills of one player. Lies on the half of the court at negative x, columns running toward the net.
class HeatmapController final : public Renderer {
 public:
  HeatmapController();

  /// Height of the highest value, in metres.
  static constexpr float Highest = 1.8f;

  /// Of the ground that the grid covers, in metres: along the court, across it.
  void SetHeatmapSize(Vector2 p_size) { _size = p_size; }
  /// Grows or sinks from what is shown now.
  void DrawHeatmap(const HeatGrid& p_grid);
  /// Starts from flat ground the next time.
  void Flatten();
  /// At the end of the growth, at a place in the object's own axes.
  float HeightAt(Vector2 p_place) const;

  Bounds LocalBounds() const override;
  void Draw(DrawList& p_list) override;

 private:
  void MakeSurface(const HeatGrid& p_grid);

  Batch _surface;
  Vector2 _size{18, 14};
  HeatGrid _grid;
  Tween _growth;
  float _grown = 1;
  bool _isFlat = true;
};

}  // namespace orlax
