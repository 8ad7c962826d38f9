/*
 * Builds an ice rink: the ice and its marks, two goals, boards with round corners and glass above,
 * and a hall around them. Marks are measured from the middle of the ice without using edges, so
 * they belong to a rink of this size. `BuildRink` makes the roots first and the arena last, since
 * the arena looks for the finished surface. The boards carry two reels, one for goals and one for
 * the speed of a shot, whose texts and pictures are handed to the data component.
 */
#include <cmath>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/text/Font.h"
#include "multisport/pitches/HockeyPitch.h"
#include "ui_kit/kit/Kit.h"
#include "venues/ArenaPictures.h"
#include "venues/pitches/BoardNews.h"
#include "venues/pitches/BoardRing.h"
#include "venues/pitches/PitchArena.h"
#include "venues/pitches/PitchMarks.h"
#include "venues/pitches/PitchParts.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

// Half the size, so the ice measures 60 by 30 metres.
constexpr Vector2 s_half{30, 15};
// The goal line is counted from the middle, which leaves 4 metres to the boards behind it.
constexpr float s_corner = 8.5f, s_goalLine = 26, s_toStands = 0.6f;
constexpr Color s_red{0.82f, 0.13f, 0.17f, 0.92f}, s_blue{0.10f, 0.33f, 0.78f, 0.92f};
constexpr float s_goalWidth = 1.83f;

void AddFaceOffCircle(PitchMarks& p_marks, Vector2 p_spot) {
  constexpr float radius = 4.5f, thin = 0.06f;
  p_marks.AddCircle({p_spot}, radius, thin, s_red);
  p_marks.AddDisc({p_spot}, 0.3f, s_red);
  for (const float x : {-1.0f, 1.0f}) {
    for (const float z : {-1.0f, 1.0f}) {
      // Where the others stand: corners beside the spot, and strokes outside of the circle.
      const Vector2 corner = p_spot + Vector2{x * 0.6f, z * 0.45f};
      p_marks.AddLine({corner}, {corner + Vector2{x * 1.2f, 0}}, thin, s_red);
      p_marks.AddLine({corner}, {corner + Vector2{0, z * 0.9f}}, thin, s_red);
      // At 0.85 beside the spot the circle has already come in to 4.42 metres, so a stroke that
      // starts at 4.44 touches it and leads outwards.
      const Vector2 stroke = p_spot + Vector2{x * 0.85f, z * (radius - 0.06f)};
      p_marks.AddLine({stroke}, {stroke + Vector2{0, z * 0.6f}}, thin, s_red);
    }
  }
}

void AddMarks(MeshRenderer& p_ice) {
  constexpr float thin = 0.06f, wide = 0.3f, toBlue = 7.14f;
  PitchMarks marks;
  for (const float side : {-1.0f, 1.0f}) {
    marks.AddLine({{side * toBlue, -s_half.y}}, {{side * toBlue, s_half.y}}, wide, s_blue);
    // How far the goal line lies within the round corner: 26 - 21.5 = 4.5 metres.
    const float inCorner = s_goalLine - (s_half.x - s_corner);  // the boards are nearer there
    // Where the boards are at that point: 6.5 metres of straight wall and sqrt(8.5² - 4.5²), about
    // 7.21, of the corner. The goal line thus ends at 13.71 and not at 15.
    const float reach = s_half.y - s_corner + std::sqrt(s_corner * s_corner - inCorner * inCorner);
    marks.AddLine({{side * s_goalLine, -reach}}, {{side * s_goalLine, reach}}, thin, s_red);
    // The half circle opens towards the middle: 90 to 270 degrees at the right goal, -90 to 90 at
    // the left.
    const float from = side > 0 ? 90.0f : -90.0f;
    marks.AddSector({{side * s_goalLine, 0}}, 1.8f, from, from + 180, Color::Hex(0x6fb8e8).WithAlpha(0.75f));
    marks.AddArc({{side * s_goalLine, 0}}, 1.8f, from, from + 180, thin, s_red);
    for (const float z : {-7.0f, 7.0f}) {
      AddFaceOffCircle(marks, {side * 20, z});
      // These spots lie 5.64 metres from the middle, 1.5 before the blue line.
      marks.AddDisc({{side * (toBlue - 1.5f), z}}, 0.3f, s_red);
    }
  }
  marks.AddLine({{0, -s_half.y}}, {{0, s_half.y}}, wide, s_red);
  // Pale pieces of 0.24 metres, one for each metre of the red line and half as wide, so that red
  // remains on both sides of them.
  for (float z = -s_half.y + 0.5f; z < s_half.y; z += 1) {  // so that it differs from the blue ones on any screen
    marks.AddLine({{0, z - 0.12f}}, {{0, z + 0.12f}}, wide * 0.5f, Color::Hex(0xe9f2f8));
  }
  marks.AddCircle({}, 4.5f, thin, s_blue);
  marks.AddDisc({}, 0.15f, s_blue);
  marks.AddArc({{0, -s_half.y}}, 3, 0, 180, thin, s_red);  // the referee's
  // `Finish` makes the material, so what differs from its usual look can be set only now.
  Material& paint = *marks.Finish(p_ice).SharedMaterial();
  paint.SetFloat("_Roughness", 0.35f);
  paint.SetFloat("_Worn", 0.1f);
}

Ref<SceneObject> AddGoal(HockeyPitchData& p_data, const char* p_name, float p_side) {
  // The goal's own origin is on the goal line, and the parts below are placed from there: a
  // positive `p_side` leads them to positive x, away from the middle.
  SceneObject& goal = *AddSpot(p_data, p_name, {p_side * s_goalLine, 0, 0});
  constexpr float half = s_goalWidth / 2, top = 1.22f, thick = 0.06f, deep = 1.0f, deepAbove = 0.5f;
  const Color red = Color::Hex(0xd8202c), white = Color::Hex(0xeef2f5);
  MeshSketch frame;
  frame.AddBox({0, top, 0}, {thick, thick, s_goalWidth + thick}, red);
  frame.AddBox({p_side * deepAbove, top, 0}, {thick, thick, s_goalWidth}, white);
  frame.AddBox({p_side * deep, 0.05f, 0}, {thick, 0.1f, s_goalWidth}, white);
  for (const float z : {-half, half}) {
    frame.AddPole({0, 0, z}, top, thick / 2, thick / 2, red, 12);
    frame.AddBox({p_side * deepAbove / 2, top, z}, {deepAbove, thick, thick}, white);
    frame.AddBox({p_side * deep / 2, 0.05f, z}, {deep, 0.1f, thick}, white);
    // Leads up from the ground frame to the one above, so the tilt needs no half turn: about 23
    // degrees, with the foot further from the goal line.
    const Vector3 above{p_side * deepAbove, top, z}, below{p_side * deep, 0.05f, z}, way = above - below;
    frame.AddBox((above + below) * 0.5f, {thick, way.Length(), thick}, white, 1,
                 Quaternion::Euler(0, 0, -std::atan2(way.x, way.y) * RadiansToDegrees));
  }
  auto& posts = AddMesh(goal, "Frame", frame.Finish(), Painted(0.35f));
  auto& net = AddGoalNet(goal, {0, top, half}, p_side * deepAbove, p_side * deep, 0.07f);
  for (MeshRenderer* part : {&posts, &net}) {  // whoever follows the goalkeeper looks through them
    constexpr float over = 4;
    // The fade begins at the goal line and is complete at the back of the frame, 1 metre behind
    // it.
    GiveViewFromBehind(*part, p_side * s_goalLine, p_side * (s_goalLine + deep), over);
  }
  return goal;
}

/// White boards with glass above, and the news on them.
void AddBoards(HockeyPitchData& p_data) {
  constexpr float kick = 0.2f, height = 1.07f, glass = 2.4f, thick = 0.1f;
  // The same ring carries boards, glass and news, so they follow the same corners.
  const BoardRing ring(s_half, s_corner);
  MeshSketch boards, posts, news, panes;
  const Color white = Color::Hex(0xf1f5f8);
  // From the ice up: a yellow strip of 0.2 metres, the white face up to 1.07, and a level blue top
  // that reaches 0.1 outwards.
  ring.AddBand(boards, {0, 0}, {0, kick}, Color::Hex(0xf2c230));
  ring.AddBand(boards, {0, kick}, {0, height}, white);
  ring.AddBand(boards, {0, height}, {thick, height}, Color::Hex(0x2a66c8));
  AddMesh(*p_data.PitchRoot, "Boards", boards.Finish(), Painted(0.4f));
  PitchWords names({"ORLAX", "VELLOWAY", "MARLUNE", "TARNQUIST"});
  // The middles lie up to 17 metres from the centre and the words reach 1.5 further. That is still
  // on the straight wall, which ends at 21.5.
  for (int i = -2; i <= 2; ++i) {
    for (const float side : {-1.0f, 1.0f}) {  // along both long sides
      // One centimetre before the boards, and so behind the news, which hang at two and cover the
      // names while they show.
      const Vector3 middle{static_cast<float>(i) * 8.5f, (kick + height) / 2, side * (s_half.y - 0.01f)};
      // Adding 6 keeps the remainder from being negative: -2 to 2 give 0, 1, 2, 3, 0. The way to
      // the right changes its sign with the side, because who stands within sees x run the other
      // way on the opposite wall.
      names.Add((i + 6) % 4, middle, {side * 1.5f, 0, 0}, {0, 0.37f, 0}, Color::Hex(0x16305e));
    }
  }
  names.Finish(*p_data.PitchRoot);

  // The glass stands in the middle of the boards' thickness. A brighter strip of 3 centimetres
  // marks its upper edge, and posts divide it about every 2.4 metres.
  ring.AddBand(panes, {thick / 2, height}, {thick / 2, glass}, Color::Hex(0xbcd8ea).WithAlpha(0.07f));
  ring.AddBand(panes, {thick / 2, glass - 0.03f}, {thick / 2, glass}, Color::White().WithAlpha(0.35f));
  ring.AddPosts(panes, {thick / 2, height}, {thick / 2, glass}, 2.4f, 0.04f, Color::White().WithAlpha(0.3f));
  AddMesh(*p_data.PitchRoot, "Glass", panes.Finish(), Material::Create("Sprite")).castsShadow = false;

  // Needed before the mesh of the news, which takes its material from it.
  p_data._Border = AddBoardNews(p_data);
  // The news cover the white face, 0.87 high, and repeat after about 13.92 metres. The ring is
  // some 165.4 long, so `AddBand` makes that 12 pictures of 13.78.
  ring.AddBand(news, {-0.02f, kick}, {-0.02f, height}, Color::White(), (height - kick) * BoardRepeat);
  AddMesh(*p_data.PitchRoot, "News", news.Finish(), p_data._Border->BorderMaterial).castsShadow = false;

  const BoardReel goal = AddReel(*p_data._Border, "GoalAnim", 5);
  // A text and a logo by turns, three times, in one row that repeats around the rink.
  for (int i = 0; i < 3; ++i) {
    p_data._GoalAnimTexts.emplace_back(AddReelText(goal, 50));
    p_data._GoalAnimTeamLogos.emplace_back(AddReelPicture(goal, 50));
  }
  p_data._GoalAnimRoot = goal.Root;
  p_data._GoalAnimator = goal.Animator;
  p_data._GoalAnimBackground = Ref<Graphic>(goal.Background);

  // A second reel on the same border, with a state and an animator of its own.
  const BoardReel shot = AddReel(*p_data._Border, "ShotSpeedAnim", 5);
  p_data._ShotSpeedAnimNumberText.emplace_back(AddReelText(shot, 46));
  p_data._ShotSpeedAnimPlayerNameText.emplace_back(AddReelText(shot, 46));
  // Smaller and fainter than the value after it, which is the largest text of this row and has the
  // accent colour.
  Label& caption = AddReelText(shot, 26);
  caption.SetFont(Fonts::Bold);
  caption.SetAlpha(0.8f);
  p_data._ShotSpeedAnimShotSpeedText.emplace_back(caption);
  Label& value = AddReelText(shot, 52);
  value.SetColor(Paint::Accent);
  p_data._ShotSpeedAnimShotSpeedValueText.emplace_back(value);
  p_data._ShotSpeedAnimRoot = shot.Root;
  p_data._ShotSpeedAnimator = shot.Animator;
  p_data._ShotSpeedAnimBackground = Ref<Graphic>(shot.Background);
}

}  // namespace

PitchData& BuildRink(SceneObject& p_root) {
  auto& data = p_root.AddComponent<HockeyPitchData>();
  AddRoots(data);
  data.fieldSize = s_half * 2;
  // The ice reaches 0.6 metres beyond the boards, so that it does not end at their foot. The arena
  // starts where it stops.
  const Vector2 toStands = s_half + Vector2{s_toStands, s_toStands};
  auto ice = Material::Create("Ice");
  // The shader gets the size within the boards and the radius of their corners, not the larger
  // size of the plane.
  ice->SetVector("_Rink", {s_half.x, s_half.y, s_corner, 0});
  ice->SetTexture("_Grain", ArenaPictures::Grain());
  auto& surface =
      AddMesh(*data.Styles.front().StyleObject, "Surface", Shapes::Plane(toStands.x * 2, toStands.y * 2), ice);
  surface.castsShadow = false;
  data._RinkMesh = Ref<Renderer>(surface);
  AddMarks(surface);

  data._leftGoalTransform = AddGoal(data, "Left goal", -1);
  data._rightGoalTransform = AddGoal(data, "Right goal", 1);
  // These are the corners of the full rectangle, at 30 by 15, which the round boards cut off.
  AddLandmarks(data, s_half * 2);
  AddBoards(data);
  // After the surface, which it looks up by name. The hall stands 1 metre from the lines and has
  // no shelf.
  AddArena(data, toStands, ArenaLight::Hall, 1, 0);
  return data;
}

}  // namespace orlax
