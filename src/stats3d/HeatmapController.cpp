/*
 * Turns a grid of values into hills over half a court and lets them grow from the heights shown
 * before. MakeSurface stores two shares in each vertex, the old one in uv.x and the new one in
 * uv.y, and a tween moves the material's _Grown from 0 to 1 between them. The same progress stays
 * in _grown, from which the next grid works out where the hills stand at that moment. HeatGrid
 * gives the values between the cells, both for the surface and for HeightAt.
 */
#include "stats3d/HeatmapController.h"

#include <algorithm>
#include <cmath>

namespace orlax {

// The grid has its full size whatever the text's length, and a bad character still uses up its
// cell: "12x4" in 3 columns and 2 rows gives 1 2 0 / 4 0 0.
HeatGrid HeatGrid::Parse(std::string_view p_digits, int p_columns, int p_rows) {
  HeatGrid grid{p_columns, p_rows, std::vector<std::uint8_t>(static_cast<std::size_t>(p_columns * p_rows))};
  for (std::size_t i = 0; i < std::min(grid.cells.size(), p_digits.size()); ++i) {
    if (p_digits[i] >= '0' && p_digits[i] <= '9') grid.cells[i] = static_cast<std::uint8_t>(p_digits[i] - '0');
  }
  return grid;
}

// Columns and rows change places: 1 2 3 / 4 5 6 becomes 4 1 / 5 2 / 6 3.
HeatGrid HeatGrid::Turned() const {
  HeatGrid turned{rows, columns, {}};
  for (int row = 0; row < turned.rows; ++row) {
    for (int column = 0; column < turned.columns; ++column) {
      turned.cells.push_back(static_cast<std::uint8_t>(At(row, rows - 1 - column)));
    }
  }
  return turned;
}

// Like Turned, but with the rows in reverse order: 1 2 3 / 4 5 6 becomes 6 3 / 5 2 / 4 1.
HeatGrid HeatGrid::LaidDown() const {
  HeatGrid lying{rows, columns, {}};
  for (int row = 0; row < lying.rows; ++row) {
    for (int column = 0; column < lying.columns; ++column) {
      lying.cells.push_back(static_cast<std::uint8_t>(At(columns - 1 - row, rows - 1 - column)));
    }
  }
  return lying;
}

HeatGrid HeatGrid::Folded() const {
  HeatGrid half{columns / 2, rows, {}};
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < half.columns; ++column) {
      const int other = At(columns - 1 - column, rows - 1 - row);
      // Each cell meets the one opposite it through the middle of the court. The greater value is
      // kept rather than the sum, which could pass 9: a row 2 0 5 7 folds to 7 5.
      half.cells.push_back(static_cast<std::uint8_t>(std::max(At(column, row), other)));
    }
  }
  return half;
}

int HeatGrid::At(int p_column, int p_row) const {
  // Smooth relies on this: it asks for cells beyond the edges, where the hills run out to 0.
  if (p_column < 0 || p_column >= columns || p_row < 0 || p_row >= rows) return 0;
  return cells[static_cast<std::size_t>(p_row * columns + p_column)];
}

// Whole numbers are the middles of cells. A cubic curve runs through four cells in each of four
// rows, then another through those four results.
float HeatGrid::Smooth(float p_column, float p_row) const {
  const auto curve = [](const std::array<float, 4>& v, float t) {
    return v[1] +
           0.5f * t *
               (v[2] - v[0] + t * (2 * v[0] - 5 * v[1] + 4 * v[2] - v[3] + t * (3 * (v[1] - v[2]) + v[3] - v[0])));
  };
  // Rounds down below 0 as well: -0.5 gives -1 and a rest of 0.5, where a plain cast would give 0
  // and a negative rest.
  const float left = std::floor(p_column), low = std::floor(p_row);
  std::array<float, 4> across{};
  for (int row = 0; row < 4; ++row) {
    std::array<float, 4> along{};
    for (int column = 0; column < 4; ++column) {
      along[static_cast<std::size_t>(column)] =
          static_cast<float>(At(static_cast<int>(left) + column - 1, static_cast<int>(low) + row - 1));
    }
    across[static_cast<std::size_t>(row)] = curve(along, p_column - left);
  }
  // The curve can swing past its cells: halfway between two 9s with a 0 on either side it reaches
  // 10.125.
  return std::clamp(curve(across, p_row - low), 0.0f, 9.0f);
}

namespace {

constexpr int s_parts = 5;  // of the surface, for each cell

// Level at both ends, so hills have soft feet and round tops: 0 gives 0, 0.5 gives 0.9 m, 1 gives
// 1.8 m.
float HeightOf(float p_share) {
  return HeatmapController::Highest * p_share * p_share * (3 - 2 * p_share);
}

}  // namespace

HeatmapController::HeatmapController() {
  castsShadow = false;
  SetMaterial(Material::Create("HeatRelief"));
}

void HeatmapController::DrawHeatmap(const HeatGrid& p_grid) {
  if (p_grid == _grid) return;
  // Before grow(0), because it needs the progress of the growth so far. A vertex going from 0.2 to
  // 0.8 that is half way starts anew from 0.5.
  MakeSurface(p_grid);
  _growth.Kill();
  const auto grow = [this](float p_share) {
    _grown = p_share;
    Values().SetFloat("_Grown", p_share);
    // Hills that sink to nothing must be drawn until the end, so only then may an empty grid count
    // as flat.
    if (p_share == 1) _isFlat = std::ranges::all_of(_grid.cells, [](std::uint8_t p_cell) { return p_cell == 0; });
  };
  _isFlat = false;
  grow(0);
  _growth = Tween::Run(*this, 0, 1, 0.28f, grow).With(Ease::OutCubic);
}

void HeatmapController::Flatten() {
  _growth.Kill();
  // Without a grid HeightAt gives 0, and DrawHeatmap accepts even the same grid again.
  _grid = {};
  _surface.Clear();
  _isFlat = true;
}

void HeatmapController::MakeSurface(const HeatGrid& p_grid) {
  // One cell more on each side, over which the hills come down to the ground.
  const int along = (p_grid.columns + 2) * s_parts, across = (p_grid.rows + 2) * s_parts;
  // Cells have 5 steps, and a line has one vertex more than steps: 12 by 10 cells give 71 * 61 =
  // 4331 vertices.
  const std::size_t line = static_cast<std::size_t>(along) + 1, count = line * (static_cast<std::size_t>(across) + 1);
  // The count alone isn't enough: 12 by 10 and 10 by 12 cells have equally many vertices, but in
  // other places. In a new form the hills rise from flat ground.
  const bool isSameForm = _surface.vertices.size() == count && _grid.columns == p_grid.columns;
  _grid = p_grid;
  const Vector2 cell{_size.x / static_cast<float>(p_grid.columns), _size.y / static_cast<float>(p_grid.rows)};
  if (!isSameForm) _surface.vertices.assign(count, {});
  for (std::size_t i = 0; i < count; ++i) {
    BatchVertex& vertex = _surface.vertices[i];
    const Vector2 place{static_cast<float>(i % line) / s_parts - 1, static_cast<float>(i / line) / s_parts - 1};
    // Column 0 begins at -_size.x and the last one ends at 0, the net. The height stays 0 here, as
    // it is held by the shares in uv.
    vertex.position = {place.x * cell.x - _size.x, 0, place.y * cell.y - _size.y / 2};
    // What is shown now is what the growth begins with.
    vertex.uv.x = LerpUnclamped(vertex.uv.x, vertex.uv.y, _grown);
    vertex.uv.y = p_grid.Smooth(place.x - 0.5f, place.y - 0.5f) / 9;
  }
  // A second pass, since a slope needs the new shares of the neighbours on both sides.
  for (std::size_t i = 0; i < count; ++i) {
    const std::size_t column = i % line;
    // At an edge the vertex stands in for its missing neighbour; i - 1 would be the end of the
    // line before.
    const std::size_t left = column > 0 ? i - 1 : i, right = column + 1 < line ? i + 1 : i;
    const std::size_t low = i >= line ? i - line : i, high = i + line < count ? i + line : i;
    const auto slope = [&](float Vector2::*p_value, std::size_t p_from, std::size_t p_to, float p_length) {
      return (HeightOf(_surface.vertices[p_to].uv.*p_value) - HeightOf(_surface.vertices[p_from].uv.*p_value)) /
             (p_length * 2 / s_parts);
    };
    // The first two slopes belong to the start of the growth, the last two to its end, each along
    // and then across the court.
    _surface.vertices[i].extra0 = {slope(&Vector2::x, left, right, cell.x), slope(&Vector2::x, low, high, cell.y),
                                   slope(&Vector2::y, left, right, cell.x), slope(&Vector2::y, low, high, cell.y)};
  }
  // Most of the ground stays cold, and isn't drawn.
  _surface.indices.clear();
  const auto isWarm = [this](std::uint32_t p_vertex) {
    const Vector2 heat = _surface.vertices[p_vertex].uv;
    // Old heat counts too, or sinking hills would vanish at once.
    return heat.x > 0 || heat.y > 0;
  };
  const auto step = static_cast<std::uint32_t>(line);
  for (std::uint32_t row = 0; row < static_cast<std::uint32_t>(across); ++row) {
    for (std::uint32_t a = row * step; a < row * step + static_cast<std::uint32_t>(along); ++a) {
      if (!isWarm(a) && !isWarm(a + 1) && !isWarm(a + step) && !isWarm(a + step + 1)) continue;
      _surface.indices.insert(_surface.indices.end(), {a, a + 1, a + step, a + step, a + 1, a + step + 1});
    }
  }
  _surface.Changed();
}

float HeatmapController::HeightAt(Vector2 p_place) const {
  if (_grid.cells.empty()) return 0;
  // Undoes the placing of the vertices: with 18 m and 12 columns, x = -9 gives 5.5, the border
  // between cells 5 and 6.
  return HeightOf(_grid.Smooth((p_place.x + _size.x) / _size.x * static_cast<float>(_grid.columns) - 0.5f,
                               (p_place.y / _size.y + 0.5f) * static_cast<float>(_grid.rows) - 0.5f) /
                  9);
}

Bounds HeatmapController::LocalBounds() const {
  return {{-_size.x / 2, Highest / 2, 0}, {_size.x / 2 + 1, Highest / 2, _size.y / 2 + 1}};
}

void HeatmapController::Draw(DrawList& p_list) {
  if (!_isFlat) p_list.Add(MakeItem(_surface));
}

}  // namespace orlax
