/*
 * Builds the American football pitch from a turf plane, painted marks and words, two goals, boards
 * and an arena. Everything is measured from the middle of the field, with x along it and z across
 * it, so one half is mirrored into the other by a sign. The roots have to come first, because the
 * surface hangs on the first style's object and the words on the pitch root.
 */
#include <cmath>

#include "multisport/pitches/TeamPitch.h"
#include "venues/ArenaPictures.h"
#include "venues/pitches/BoardRing.h"
#include "venues/pitches/PitchArena.h"
#include "venues/pitches/PitchMarks.h"
#include "venues/pitches/PitchParts.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

constexpr float s_yard = 0.9144f;
constexpr Vector2 s_half{60 * s_yard, 80.0f / 3 * s_yard};
constexpr Vector2 s_toBoards{5, 7};
constexpr float s_goalLine = 50 * s_yard;

void AddMarks(MeshRenderer& p_grass) {
  const Color white = Color::Hex(0xf4f6f2), home = Color::Hex(0x9a2226), away = Color::Hex(0x193f80);
  constexpr float line = 0.14f, border = 1.83f;
  PitchMarks marks;
  marks.AddArea({{-s_half.x, -s_half.y}}, {{-s_goalLine, s_half.y}}, home.WithAlpha(0.93f));
  marks.AddArea({{s_goalLine, -s_half.y}}, {{s_half.x, s_half.y}}, away.WithAlpha(0.93f));
  marks.AddBox({{-s_half.x - border, -s_half.y - border}}, {{s_half.x + border, s_half.y + border}}, border, white);
  // Multiples of five get a line across the whole field, and at yards -50 and 50, the goal lines,
  // it is 0.224 m wide instead of 0.14. Other yards get four short strokes: from 2.82 to 3.42 m
  // off the middle and from 23.634 to 24.234 m, on both sides.
  for (int yard = -50; yard <= 50; ++yard) {
    const float x = static_cast<float>(yard) * s_yard;
    if (yard % 5 == 0) {
      marks.AddLine({{x, -s_half.y}}, {{x, s_half.y}}, std::abs(yard) == 50 ? line * 1.6f : line, white);
      continue;
    }
    for (const float z : {-1.0f, 1.0f}) {
      constexpr float hash = 2.82f, length = 0.6f;
      marks.AddLine({{x, z * hash}}, {{x, z * (hash + length)}}, 0.1f, white);
      marks.AddLine({{x, z * (s_half.y - 0.15f - length)}}, {{x, z * (s_half.y - 0.15f)}}, 0.1f, white);
    }
  }
  marks.Finish(p_grass);
}

void AddWords(PitchData& p_data) {
  const Color white = Color::Hex(0xf4f6f2);
  PitchWords words({"1 0", "2 0", "3 0", "4 0", "5 0", "ORLAX"});  // the line runs between the figures
  for (int ten = -4; ten <= 4; ++ten) {
    const float x = static_cast<float>(ten) * 10 * s_yard;
    for (const float z : {-1.0f, 1.0f}) {  // to be read from the nearer touchline
      // The index counts down from the middle: ten = 0 takes word 4, "5 0", and ten = -3 or 3
      // takes word 1, "2 0".
      words.Add(4 - std::abs(ten), {x, 0, z * (s_half.y - 8.2f)}, {-z * 6, 0, 0}, {0, 0, -z * 1.7f}, white);
    }
  }
  for (const float side : {-1.0f, 1.0f}) {
    const float x = side * (s_goalLine + s_half.x) / 2;
    words.Add(5, {x, 0, 0}, {0, 0, side * -16}, {side * 3.6f, 0, 0}, white);
  }
  words.Finish(*p_data.PitchRoot);
}

/// Two posts on one foot, behind the end line.
Ref<SceneObject> AddGoal(PitchData& p_data, const char* p_name, float p_side) {
  SceneObject& goal = *AddSpot(p_data, p_name, {p_side * s_half.x, 0, 0});
  constexpr float bar = 3.05f, half = 2.82f, top = 10.7f, back = 2.0f;
  const Color yellow = Color::Hex(0xf6c81c);
  MeshSketch posts;
  posts.AddPole({p_side * back, 0, 0}, 1.9f, 0.28f, 0.28f, Color::Hex(0x1d3f7a), 16);  // padded
  posts.AddPole({p_side * back, 1.9f, 0}, bar - 1.9f - 0.6f, 0.1f, 0.1f, yellow, 12);
  constexpr int parts = 8;  // of the neck
  // A quarter of an ellipse: part 0 lies 2 m behind the end line at 2.45 m, where the yellow pole
  // ends (1.9 + 0.55), and part 8 lies above the end line at the bar's 3.05 m.
  const auto neck = [&](int p_part) {
    const float turn = static_cast<float>(p_part) / parts * Pi / 2;
    return Vector3{p_side * back * std::cos(turn), bar - 0.6f + 0.6f * std::sin(turn), 0};
  };
  for (int i = 0; i < parts; ++i) {
    const Vector3 from = neck(i), way = neck(i + 1) - from;
    // The box is 8 % longer than its stretch, so neighbours overlap at the bends. Its long side is
    // y, hence the angle is taken from the y axis and negated.
    posts.AddBox(from + way * 0.5f, {0.18f, way.Length() * 1.08f, 0.18f}, yellow, 1,
                 Quaternion::Euler(0, 0, -std::atan2(way.x, way.y) * RadiansToDegrees));
  }
  posts.AddBox({0, bar, 0}, {0.16f, 0.16f, half * 2}, yellow);
  for (const float z : {-half, half}) {
    posts.AddPole({0, bar, z}, top - bar, 0.06f, 0.06f, yellow, 12);
    posts.AddBox({0, top - 0.1f, z + 0.25f}, {0.01f, 0.1f, 0.5f}, Color::Hex(0xff6a2c));
  }
  AddMesh(goal, "Posts", posts.Finish(), Painted(0.4f));
  return goal;
}

}  // namespace

// The result is a component of p_root and lives no longer than that object.
PitchData& BuildUSFootballPitch(SceneObject& p_root) {
  auto& data = p_root.AddComponent<USFootballPitchData>();
  AddRoots(data);
  data.fieldSize = s_half * 2;
  const Vector2 boards = s_half + s_toBoards;
  auto turf = Material::Create("Turf");
  turf->SetFloat("_Surface_Mesh_Length", boards.x * 2);
  turf->SetFloat("_Surface_Mesh_Width", boards.y * 2);
  turf->SetFloat("_Playable_Area_Length", s_half.x * 2);
  turf->SetFloat("_Playable_Area_Width", s_half.y * 2);
  turf->SetFloat("_Stripes", 24);
  turf->SetTexture("_Grain", ArenaPictures::Grain());
  auto surface = Shapes::Plane(1, 1);
  // The plane itself is 1 by 1, so its own bounds would not tell how far the drawn turf reaches:
  // 59.864 m by 31.384 m from the middle.
  surface->SetBounds({{}, {boards.x, 0.5f, boards.y}});  // the shader stretches it
  auto& grass = AddMesh(*data.Styles.front().StyleObject, "Surface", surface, turf);
  grass.castsShadow = false;
  AddMarks(grass);
  AddWords(data);

  data._leftGoalTransform = AddGoal(data, "Left goal", -1);
  data._rightGoalTransform = AddGoal(data, "Right goal", 1);
  AddLandmarks(data, s_half * 2);
  AddTurningRoots(data);
  AddBoards(data, boards, 0.95f, 12);
  AddArena(data, boards, ArenaLight::Day);
  return data;
}

}  // namespace orlax
