#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "multisport/pitches/TeamPitch.h"
#include "scenes/MeshSketch.h"

// What the pitches of all sports are made of.
namespace orlax {

/// Paint on the ground, for the shader "PitchMarks".
class PitchMarks {
 public:
  /// So many metres from the middle of the field (0), or from its edge on that side (1 or -1). On a field of another
  /// size marks keep that distance.
  struct Spot {
    Vector2 metres;
    Vector2 edge{};
  };

  /// Runs along the middle of the line.
  void AddLine(const Spot& p_from, const Spot& p_to, float p_width, const Color& p_color);
  /// A rectangle: the line lies within it.
  void AddBox(const Spot& p_low, const Spot& p_high, float p_width, const Color& p_color);
  void AddArea(const Spot& p_low, const Spot& p_high, const Color& p_color);
  /// Degrees from x to z.
  void AddArc(const Spot& p_centre, float p_radius, float p_from, float p_to, float p_width, const Color& p_color);
  void AddCircle(const Spot& p_centre, float p_radius, float p_width, const Color& p_color) {
    AddArc(p_centre, p_radius, 0, 360, p_width, p_color);
  }
  void AddDisc(const Spot& p_centre, float p_radius, const Color& p_color) {
    AddSector(p_centre, p_radius, 0, 360, p_color);
  }
  void AddSector(const Spot& p_centre, float p_radius, float p_from, float p_to, const Color& p_color);

  /// Draws them on the surface that this renderer shows.
  MeshRenderer& Finish(MeshRenderer& p_surface);

 private:
  MeshSketch _sketch;
};

/// A wall around a field, with round corners. It runs to the right of who stands within and looks at it.
class BoardRing {
 public:
  BoardRing(Vector2 p_half, float p_radius);

  struct Place {
    float out = 0;  // metres behind the ring
    float up = 0;
  };
  /// A strip from the lower to the upper place, seen from within; or from above when they are equally high. The picture
  /// repeats after about that many metres.
  void AddBand(MeshSketch& p_sketch, Place p_low, Place p_high, const Color& p_color, float p_repeat = 0) const;
  /// The sponsors of the arena side by side, as high as from the lower to the upper place, on its boards' colour.
  void AddNames(MeshSketch& p_sketch, float p_low, float p_high, float p_space) const;
  /// Upright strips, this far from each other.
  void AddPosts(MeshSketch& p_sketch, Place p_low, Place p_high, float p_space, float p_width,
                const Color& p_color) const;
  float Length() const { return _stations.back().along; }

 private:
  struct Station {
    Vector3 place;
    Vector3 in;
    float along;
  };
  Station At(float p_along) const;

  std::vector<Station> _stations;
};

/// Words in white letters on whatever is there.
class PitchWords {
 public:
  explicit PitchWords(const std::vector<const char*>& p_words);
  /// Each fits into a box four times as wide as high. The ways lead from its middle to its right and upper edge.
  void Add(int p_word, Vector3 p_middle, Vector3 p_right, Vector3 p_up, const Color& p_color);
  void Finish(SceneObject& p_parent);

 private:
  int _count;
  std::shared_ptr<Material> _paint;
  MeshSketch _sketch;
};

/// The roots that every pitch has, below its own object.
void AddRoots(PitchData& p_data);
/// An empty object that marks a place on the pitch.
Ref<SceneObject> AddSpot(PitchData& p_data, const char* p_name, Vector3 p_place);
/// The corners and the middles of the touchlines.
void AddLandmarks(TeamPitchData& p_data, Vector2 p_field);
/// Where who turns a pitch round takes hold of it. A rink has none.
void AddTurningRoots(TeamPitchData& p_data);

/// Hangs between a goal's upper edge, which runs to `p_corner` and as far to the other side, and its frame behind.
/// Squares of so many metres.
void AddGoalNet(SceneObject& p_goal, Vector3 p_corner, float p_backAbove, float p_backBelow, float p_square);
/// With the names of the arena's sponsors.
BoardRing AddBoards(PitchData& p_data, Vector2 p_half, float p_height, float p_space);

enum class ArenaLight { Day, Hall };
/// Stands, light and ground around a field. The boards stand `p_half` from the middle, and so far from the lines.
void AddArena(PitchData& p_data, Vector2 p_half, ArenaLight p_light, float p_toLine = 5);

/// Under lamps, while the stands fall back into the night: what statistics draw on the pitch stands out.
class PitchNight final : public Component {
 public:
  void Show(bool p_isNight);

  // Set by the template
  Ref<SceneObject> Lamps;
  std::vector<std::pair<std::shared_ptr<Material>, Color>> Around;  // with their colours in full light
  std::shared_ptr<Material> Turf;                                   // where there is grass
};

}  // namespace orlax
