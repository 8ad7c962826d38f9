#pragma once

#include <vector>

#include "engine/interface/Graphic.h"
#include "engine/maths/Vector.h"

namespace orlax {

/// Straight lines on the ground, all on one canvas that lies there. They are given anew in each frame:
///
///   lines.push_back({.from = post, .to = ball, .width = 0.1f, .color = Paint::Accent});
///   _lines->Show(std::move(lines));
class PitchLines final : public Graphic {
 public:
  struct Line {
    Vector2 from, to;  // in the canvas
    float width = 0.1f;
    Color color = Color::White();
    float startGap = 0, endGap = 0;  // left free
    /// Dashes that run to an arrowhead.
    bool isPass = false;

    bool operator==(const Line&) const = default;
  };
  void Show(std::vector<Line> p_lines);
  const std::vector<Line>& Lines() const { return _lines; }

  void Draw(Quads& p_quads) override;

 private:
  static void DrawPass(Quads& p_quads, const Line& p_line, float p_length);

  std::vector<Line> _lines;
};

}  // namespace orlax
