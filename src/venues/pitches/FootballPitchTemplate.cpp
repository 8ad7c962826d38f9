/*
 * Builds a football pitch: grass with its marks, two goals, corner flags, boards with a reel for
 * goals, and the arena around it by daylight. `BuildFootballPitch` first makes the data component
 * and its roots, since the other steps hang their objects below them and leave references in the
 * component. Marks are given as distances from the edges of the field where they belong to an
 * edge, so they keep their place on a field of another size. The boards stand further out than the
 * lines, and grass and arena are measured by the boards.
 */
#include <cmath>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "multisport/pitches/FootballPitch.h"
#include "ui_kit/styles/Styles.h"
#include "venues/ArenaPictures.h"
#include "venues/pitches/BoardNews.h"
#include "venues/pitches/BoardRing.h"
#include "venues/pitches/PitchArena.h"
#include "venues/pitches/PitchMarks.h"
#include "venues/pitches/PitchParts.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

constexpr Vector2 s_field{105, 68};
constexpr Vector2 s_toBoards{6.5f, 5.5f};
constexpr float s_line = 0.14f;  // a little wider than painted, to be seen from the stands
constexpr float s_goalWidth = 7.32f, s_goalHeight = 2.44f;

// `AddLine` and `AddArc` run along the middle of the paint, while the measures here go to its
// outer edge. That is why `half` is taken off: the centre circle is drawn at 9.08 and ends at
// 9.15.
void AddMarks(MeshRenderer& p_grass, FootballPitchData& p_data) {
  const Color white = Color::Hex(0xf4f6f2);
  constexpr float half = s_line / 2;
  PitchMarks marks;
  marks.AddBox({{0, 0}, {-1, -1}}, {{0, 0}, {1, 1}}, s_line, white);
  // Stops a line's width before both touchlines, where the paint of the box begins.
  marks.AddLine({{0, s_line}, {0, -1}}, {{0, -s_line}, {0, 1}}, s_line, white);
  marks.AddCircle({}, 9.15f - half, s_line, white);
  marks.AddDisc({}, 0.15f, white);
  for (const float side : {-1.0f, 1.0f}) {
    const Vector2 line{side, 0};  // what is at a goal keeps its distance from that goal line
    // For the penalty area at the right goal the front line runs 16.43 from the goal line and
    // covers 16.36 to 16.5. The side lines start behind the goal line's paint and end at 16.36, so
    // they meet the front without lying over it.
    const auto box = [&](float p_deep, float p_wide) {
      const float inner = -side * (p_deep - half), edge = p_wide / 2 - half;
      marks.AddLine({{inner, -edge - half}, line}, {{inner, edge + half}, line}, s_line, white);
      for (const float z : {-edge, edge}) {
        marks.AddLine({{-side * s_line, z}, line}, {{inner + side * half, z}, line}, s_line, white);
      }
    };
    constexpr float penaltyArea = 16.5f, spot = 11, radius = 9.15f;
    box(penaltyArea, 40.32f);
    box(5.5f, 18.32f);
    marks.AddDisc({{-side * spot, 0}, line}, 0.13f, white);
    // Half the angle of the arc that shows outside the penalty area: acos(5.5 / 9.15) is about 53
    // degrees. Degrees run from x to z, so at the right goal the arc is centred on 180, towards
    // the middle, and goes from 127 to 233.
    const float open = std::acos((penaltyArea - spot) / radius) * RadiansToDegrees, turn = side > 0 ? 180.0f : 0.0f;
    marks.AddArc({{-side * spot, 0}, line}, radius - half, turn - open, turn + open, s_line, white);
    for (const float z : {-1.0f, 1.0f}) {
      // The quarter that opens into the field: 0 to 90 at the corner where x and z are both
      // negative, 180 to 270 where both are positive.
      const float from = side < 0 ? (z < 0 ? 0 : -90) : (z < 0 ? 90 : 180);
      marks.AddArc({{0, 0}, {side, z}}, 1 - half, from, from + 90, s_line, white);
    }
  }
  p_data._MarksRenderer = Ref<Renderer>(marks.Finish(p_grass));
}

/// Stands on the goal line, open to the middle of the field, which is on its left.
Ref<SceneObject> AddGoal(SceneObject& p_parent, const char* p_name, float p_side) {
  SceneObject& goal = SceneObject::Create(p_name, &p_parent);
  goal.SetLocalPosition({p_side * s_field.x / 2, 0, 0});
  // These are the middles of posts and bar. Half their thickness is added, so that 7.32 by 2.44
  // metres stay open between them.
  constexpr float thick = 0.12f, half = s_goalWidth / 2 + thick / 2, top = s_goalHeight + thick / 2;
  constexpr float deepAbove = 0.9f, deepBelow = 2.0f;
  const Color white = Color::Hex(0xf8f9f7), grey = Color::Hex(0xc5cbd0);
  MeshSketch frame;
  frame.AddBox({0, top, 0}, {thick, thick, half * 2 + thick}, white);
  for (const float z : {-half, half}) {
    frame.AddPole({0, 0, z}, top, thick / 2, thick / 2, white, 16);
    // What holds the net
    const Vector3 above{p_side * deepAbove, top, z}, below{p_side * deepBelow, 0.03f, z};
    frame.AddBox({above.x / 2, top, z}, {deepAbove, 0.05f, 0.05f}, grey);
    // Leads down from the bar's height to the ground frame. The 180 degrees turn that round to
    // point up, which leaves a tilt of about 24 degrees, leaning away from the goal at its foot.
    const Vector3 way = below - above;
    frame.AddBox((above + below) * 0.5f, {0.04f, way.Length(), 0.04f}, grey, 0.8f,
                 Quaternion::Euler(0, 0, std::atan2(-way.x, way.y) * RadiansToDegrees + 180));
    frame.AddBox({below.x / 2, 0.03f, z}, {std::abs(below.x), 0.05f, 0.05f}, grey);
  }
  frame.AddBox({p_side * deepBelow, 0.03f, 0}, {0.05f, 0.05f, half * 2}, grey);
  auto& posts = AddMesh(goal, "Frame", frame.Finish(), Painted(0.35f));
  auto& net = AddGoalNet(goal, {0, top, half}, p_side * deepAbove, p_side * deepBelow, 0.12f);
  for (MeshRenderer* part : {&posts, &net}) {  // whoever follows the goalkeeper looks through them
    constexpr float line = s_field.x / 2, over = 4;
    // Both places carry the sign of the side, so for the left goal the fade runs from -52.5 to
    // -54.5.
    GiveViewFromBehind(*part, p_side * line, p_side * (line + deepBelow), over);
  }
  return goal;
}

void AddFlag(SceneObject& p_corner) {
  MeshSketch flag;
  flag.AddPole({}, 1.5f, 0.02f, 0.02f, Color::Hex(0xf4f6f2), 8);
  // The cloth points away from the middle of the field, by the sign of the corner's x. The corner
  // must have its place before this runs.
  const Vector3 low{0, 1.2f, 0}, top{0, 1.5f, 0}, way{std::copysign(0.42f, p_corner.LocalPosition().x), 0, 0};
  // Two faces with opposite order of corners, so that the cloth shows from both sides.
  flag.AddFace(low, low + way, top + way, top, Color::Hex(0xff5a3c));
  flag.AddFace(low + way, low, top, top + way, Color::Hex(0xff5a3c));
  AddMesh(p_corner, "Flag", flag.Finish(), Painted(0.8f));
}

/// Boards around the pitch, which say so when somebody scores.
void AddNewsBoards(FootballPitchData& p_data, Vector2 p_half) {
  constexpr float height = 0.95f;
  const BoardRing ring = AddBoards(p_data, p_half, height, 12);
  // Has to come before the news mesh, which takes its `BorderMaterial`.
  p_data._Border = AddBoardNews(p_data);
  MeshSketch news;
  // Hangs 2 centimetres before the boards, and so before the names, which are 1 centimetre before
  // them. It ends at 0.9, where the rim begins to slope.
  ring.AddBand(news, {-0.02f, 0.03f}, {-0.02f, height - BoardRim}, Color::White(), height * BoardRepeat);
  AddMesh(*p_data.PitchRoot, "News", news.Finish(), p_data._Border->BorderMaterial).castsShadow = false;
  const BoardReel goal = AddReel(*p_data._Border, "GoalAnim", 5);
  // Four texts share one row, which the boards repeat all around.
  for (int i = 0; i < 4; ++i) p_data._GoalAnimTexts.emplace_back(AddReelText(goal, 50));
  goal.Background->SetColor(Paint::Accent);
  p_data._GoalAnimRoot = goal.Root;
  p_data._GoalAnimator = goal.Animator;
  p_data._GoalAnimBackground = Ref<Graphic>(goal.Background);
}

}  // namespace

PitchData& BuildFootballPitch(SceneObject& p_root) {
  auto& data = p_root.AddComponent<FootballPitchData>();
  AddRoots(data);
  SceneObject& style = *data.Styles.front().StyleObject;
  data.fieldSize = s_field;
  data._GoalsWidth = s_goalWidth;

  // From the middle to the boards: 59 by 39.5 metres.
  const Vector2 boards = s_field * 0.5f + s_toBoards;
  data._PitchMeshFilter = Shapes::Plane(1, 1);
  auto turf = Material::Create("Turf");
  // The turf learns the size out to the boards, 118 by 79, and not that of the field.
  turf->SetFloat(data._FieldLength, boards.x * 2);
  turf->SetFloat(data._FieldWidth, boards.y * 2);
  turf->SetTexture("_Grain", ArenaPictures::Grain());
  auto& grass = AddMesh(style, "Surface", data._PitchMeshFilter, turf);
  grass.castsShadow = false;
  data._PitchRenderer = Ref<Renderer>(grass);
  // Mesh and renderer are in the data by now. The marks follow, because `Finish` copies the bounds
  // that the surface's mesh has at that moment.
  data.SetMeshDimensions();
  AddMarks(grass, data);

  data._leftGoalTransform = AddGoal(*data.PitchRoot, "Left goal", -1);
  data._rightGoalTransform = AddGoal(*data.PitchRoot, "Right goal", 1);
  auto& posts = data.PitchRoot->AddComponent<GoalPostPositionSetter>();
  posts._CubeTerrainRenderer = data._PitchRenderer;
  posts._LeftGoalPost = data._leftGoalTransform;
  posts._RightGoalPost = data._rightGoalTransform;
  data._GoalPostPositionSetter = posts;
  AddLandmarks(data, s_field);
  // `_Corners` is filled by `AddLandmarks`, so the flags have to come after it.
  for (const auto& corner : data._Corners) AddFlag(*corner);
  AddNewsBoards(data, boards);
  AddTurningRoots(data);

  data.SetFieldSize(s_field);

  // Looks for the "Surface" made above, so the grass must exist already.
  AddArena(data, boards, ArenaLight::Day);
  return data;
}

}  // namespace orlax
