/*
 * Builds the basketball court. BuildBasketballCourt makes the roots and the floor, then draws the
 * lines and words on it, sets up two mirrored baskets and surrounds the field with boards and an
 * arena. Lengths are in the units of the scene, from the middle of the field, with x running from
 * basket to basket; side or p_side, -1 or 1, mirrors what both halves share. A basket is the
 * exception: its parts are measured from the middle of its rim.
 */
#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/text/Font.h"
#include "multisport/pitches/BasketballPitch.h"
#include "ui_kit/kit/Kit.h"
#include "venues/ArenaPictures.h"
#include "venues/pitches/BoardRing.h"
#include "venues/pitches/PitchArena.h"
#include "venues/pitches/PitchMarks.h"
#include "venues/pitches/PitchParts.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

// Half the field, which is 28 by 15.
constexpr Vector2 s_half{14, 7.5f};
// From the edge of the field to the boards, which puts them at 17.4 and 10.7 from the centre.
constexpr Vector2 s_toBoards{3.4f, 3.2f};
constexpr float s_toBasket = 1.575f, s_rim = 3.05f;  // from the baseline, and above the ground
constexpr float s_line = 0.06f;
constexpr float s_freeThrow = 5.8f;

// The coloured areas are laid down before the white lines that edge them. Radii and offsets are
// corrected by half a line, as a line is drawn around its middle: the centre circle of 1.8 is
// drawn at 1.77, so its outer edge meets the rim of the disc.
void AddMarks(MeshRenderer& p_floor) {
  const Color white = Color::Hex(0xf7f5ee), paint = Color::Hex(0x1b3a72);
  constexpr float half = s_line / 2;
  PitchMarks marks;
  marks.AddDisc({}, 1.8f, paint);
  for (const float side : {-1.0f, 1.0f}) {
    const float baseline = side * s_half.x, freeThrow = baseline - side * s_freeThrow;
    // The low corner goes first. On the left the baseline, -14, is below the free-throw line,
    // -8.2; on the right it is the larger one, 14 against 8.2.
    marks.AddArea({{std::min(baseline, freeThrow), -2.45f}}, {{std::max(baseline, freeThrow), 2.45f}}, paint);
  }
  marks.AddBox({{-s_half.x - s_line, -s_half.y - s_line}}, {{s_half.x + s_line, s_half.y + s_line}}, s_line, white);
  marks.AddLine({{0, -s_half.y}}, {{0, s_half.y}}, s_line, white);
  marks.AddCircle({}, 1.8f - half, s_line, white);
  for (const float side : {-1.0f, 1.0f}) {
    const float baseline = side * s_half.x, freeThrow = baseline - side * s_freeThrow;
    // The direction from the basket into the field, in degrees: 0 on the left and 180 on the
    // right. The arcs open to both sides of it.
    const float basket = baseline - side * s_toBasket, turn = side > 0 ? 180.0f : 0.0f;
    marks.AddLine({{freeThrow, -2.45f}}, {{freeThrow, 2.45f}}, s_line, white);
    marks.AddArc({{freeThrow, 0}}, 1.8f - half, turn - 90, turn + 90, s_line, white);
    constexpr float three = 6.75f - half, straight = 6.6f - half;
    // Where the three-point arc meets the straight lines beside it. These are 6.57 from the middle
    // and the arc's radius is 6.72, so it opens by about 77.9 degrees to each side.
    const float open = std::asin(straight / three) * RadiansToDegrees;
    marks.AddArc({{basket, 0}}, three, turn - open, turn + open, s_line, white);
    marks.AddArc({{basket, 0}}, 1.25f + half, turn - 90, turn + 90, s_line, white);
    for (const float z : {-1.0f, 1.0f}) {
      marks.AddLine({{baseline, z * (2.45f - half)}}, {{freeThrow, z * (2.45f - half)}}, s_line, white);
      // The same angle gives the x where the arc stops, about 1.41 in front of the basket, so line
      // and arc join without a gap. On the right that is 12.425 - 1.41, roughly 11.01.
      const float end = basket - side * three * std::cos(open * DegreesToRadians);
      marks.AddLine({{baseline, z * straight}}, {{end, z * straight}}, s_line, white);
      for (const float place : {1.75f, 2.6f, 3.45f, 4.3f}) {  // who waits for a free throw
        const float x = baseline - side * place;
        marks.AddLine({{x, z * 2.45f}}, {{x, z * 2.62f}}, s_line, white);
      }
    }
  }
  Material& paintwork = *marks.Finish(p_floor).SharedMaterial();
  paintwork.SetFloat("_Roughness", 0.4f);
  paintwork.SetFloat("_Worn", 0.04f);
}

// The first number picks a word from the list. The two vectors after the place are the direction
// of reading and the way up for the letters.
void AddWords(BasketballPitchData& p_data) {
  const Color white = Color::Hex(0xf7f5ee);
  PitchWords words({"ORLAX", "VELLOWAY", "TARNQUIST"});
  words.Add(0, {}, {1.5f, 0, 0}, {0, 0, 0.42f}, white);
  const float z = s_half.y + s_toBoards.y * 0.42f;
  for (const float side : {-1.0f, 1.0f}) {
    words.Add(1, {side * 8.4f, 0, z}, {3.6f, 0, 0}, {0, 0, 0.9f}, white);
    // Behind the baselines the words read from within the field: at the right end they run towards
    // -z and their tops point to +x, away from the centre.
    words.Add(2, {side * (s_half.x + 0.9f), 0, 0}, {0, 0, side * -2.6f}, {side * 0.6f, 0, 0}, white.WithAlpha(0.85f));
  }
  words.Finish(*p_data.PitchRoot);
}

/// Stands behind the baseline and holds a basket over the field.
Ref<SceneObject> AddBasket(BasketballPitchData& p_data, const char* p_name, float p_side) {
  // The spot is the middle of the rim, 12.425 from the centre. What follows is placed from there,
  // which is why the ground is at -3.05.
  const float x = p_side * (s_half.x - s_toBasket);
  SceneObject& basket = *AddSpot(p_data, p_name, {x, s_rim, 0});
  SceneObject& stand = SceneObject::Create("Stanchion", &basket);
  const Color padding = Color::Hex(0x1d4fa8), steel = Color::Hex(0x23292f), white = Color::Hex(0xf2f5f7);
  const Color orange = Color::Hex(0xf0561e);
  // Away from the field, and up, from the rim's middle
  const auto at = [&](float p_out, float p_up, float p_z) { return Vector3{p_side * p_out, p_up, p_z}; };
  constexpr float ground = -s_rim, board = 0.375f, radius = 0.235f;
  MeshSketch support, solid;
  support.AddBox(at(3.7f, ground + 0.62f, 0), {1.5f, 1.24f, 1.0f}, padding, 0.8f);
  support.AddBox(at(2.93f, ground + 1.1f, 0), {0.12f, 2.0f, 0.9f}, padding, 0.85f);
  const auto beam = [&](Vector3 p_from, Vector3 p_to, float p_thick) {
    // A box stands along y, so it is turned about z until y points from one end to the other. A
    // level way towards +x gives atan2(1, 0), 90 degrees, and a turn of -90. It holds for beams
    // that don't leave the x-y plane.
    const Vector3 way = p_to - p_from;
    support.AddBox((p_from + p_to) * 0.5f, {p_thick, way.Length(), p_thick}, steel, 1,
                   Quaternion::Euler(0, 0, -std::atan2(way.x, way.y) * RadiansToDegrees));
  };
  beam(at(3.6f, ground + 1.2f, 0), at(0.7f, 0.75f, 0), 0.16f);
  beam(at(3.2f, ground + 1.2f, 0), at(0.7f, 0.15f, 0), 0.12f);
  beam(at(0.62f, 0.0f, 0), at(0.62f, 0.9f, 0), 0.14f);
  solid.AddBox(at(0.5f, 0.1f, 0), {0.22f, 0.1f, 0.24f}, orange);
  constexpr int parts = 24;
  // The rim is a ring of short boxes, each lying across its radius. A part is about 0.062 long and
  // made a tenth longer, so that the corners close.
  for (int i = 0; i < parts; ++i) {
    const float turn = (static_cast<float>(i) + 0.5f) / parts * 360;
    const Vector3 place{std::cos(turn * DegreesToRadians) * radius, 0, std::sin(turn * DegreesToRadians) * radius};
    solid.AddBox(place, {0.022f, 0.022f, radius * 2 * Pi / parts * 1.1f}, orange, 1, Quaternion::Euler(0, -turn, 0));
  }
  solid.AddBox(at(board - 0.09f, 0, 0), {0.16f, 0.03f, 0.16f}, orange);
  // The board's edge and the square above the rim; what is between them is glass.
  constexpr float low = -0.15f, high = 0.9f, wide = 0.9f, edge = 0.05f;
  for (const float z : {-wide, wide}) solid.AddBox(at(board, (low + high) / 2, z), {0.04f, high - low, edge}, white);
  for (const float y : {low, high}) solid.AddBox(at(board, y, 0), {0.04f, edge, wide * 2 + edge}, white);
  for (const float z : {-0.295f, 0.295f}) solid.AddBox(at(board, 0.225f, z), {0.03f, 0.45f, edge}, white);
  for (const float y : {0.0f, 0.45f}) solid.AddBox(at(board, y, 0), {0.03f, edge, 0.64f}, white);
  solid.AddBox(at(board, low - 0.05f, 0), {0.07f, 0.07f, wide * 2 + 0.06f}, padding);
  solid.AddBox(at(board + 0.15f, high + 0.36f, 0), {0.14f, 0.56f, 0.7f}, Color::Hex(0x14181d));  // the clocks
  AddMesh(stand, "Solid", solid.Finish(), Painted(0.45f));
  auto& carrier = AddMesh(stand, "Support", support.Finish(), Painted(0.45f));
  constexpr float begins = s_half.x - 1, ends = s_half.x;
  // The support is a mesh of its own so that this applies to it and not to the rim or the board.
  // The range is the last unit before the baseline, 13 to 14.
  GiveViewFromBehind(carrier, p_side * begins, p_side * ends);

  MeshSketch glass;
  const Vector3 a = at(board, low, -wide), b = at(board, low, wide), c = at(board, high, wide),
                d = at(board, high, -wide);
  glass.AddFace(a, b, c, d, Color::Hex(0xcfe4f2).WithAlpha(0.16f));
  AddMesh(stand, "Glass", glass.Finish(), Material::Create("Sprite")).castsShadow = false;

  SceneObject& net = SceneObject::Create("Net", &stand);
  MeshSketch cords;
  for (int i = 0; i < parts; ++i) {
    const auto corner = [&](int p_part, float p_down) -> MeshSketch::Corner {
      // p_down goes from 0 at the rim to 1 at the lower end, 0.42 below. The square root narrows
      // the net quickly at first: a quarter of the way down, the radius has already gone half the
      // way from 0.235 to 0.14.
      const float turn = static_cast<float>(p_part) / parts * 2 * Pi;
      const float narrow = LerpUnclamped(radius, 0.14f, std::sqrt(p_down));
      return {{std::cos(turn) * narrow, -0.42f * p_down, std::sin(turn) * narrow},
              {},
              Color::White(),
              {static_cast<float>(p_part) * 0.0225f, p_down * 0.24f}};
    };
    for (int row = 0; row < 4; ++row) {
      const float up = static_cast<float>(row) / 4, down = static_cast<float>(row + 1) / 4;
      // The last part ends at corner 24, not 0. The place is the same, but the texture runs on
      // instead of jumping back across one face.
      cords.AddFace({corner(i, down), corner(i + 1, down), corner(i + 1, up), corner(i, up)});
    }
  }
  auto white2 = Material::Create("TennisNet");
  white2->SetColor("_Color", white);
  AddMesh(net, "Cords", cords.Finish(), white2).castsShadow = false;

  auto& stanchion = stand.AddComponent<StanchionController>();
  stanchion._Net = net;
  // The box of the clocks is 0.14 deep, so 0.08 from its middle puts each canvas 0.01 in front of
  // a face.
  for (const float out : {board + 0.15f - 0.08f, board + 0.15f + 0.08f}) {  // to the field, and away from it
    auto& canvas = SceneObject::Create("Clock", &stand).AddComponent<Canvas>(CanvasSpace::World);
    const float face = out < board + 0.15f ? 1.0f : -1.0f;  // a canvas looks to its -z
    canvas.Object().SetLocalPosition(at(out, high + 0.36f, 0));
    canvas.Object().SetLocalRotation(Quaternion::LookRotation({p_side * face, 0, 0}));
    // 64 by 56 units become 0.64 by 0.56, which fits the face of the box.
    canvas.Object().SetLocalScale(Vector3::One() * 0.01f);
    canvas.GetRectangle().SetSize({64, 56});
    const auto clock = [&](float p_y, float p_size, const Color& p_color, const char* p_text) -> Label& {
      Label& text = Kit::Text(canvas, Type::Plain);
      Kit::PlaceAt(text, Kit::Spot::MiddleCentre);
      text.GetRectangle().SetAnchoredPosition({0, p_y});
      text.SetFont(Fonts::DisplayBold);
      text.SetFontSize(p_size);
      text.SetColor(p_color);
      text.SetText(p_text);
      Kit::Shrink(text, 4);
      return text;
    };
    // One of each for either side of the box, in the same order in both lists. The texts are what
    // the clocks show at first.
    stanchion._ShotClocks.emplace_back(clock(8, 38, Color::Hex(0xff4a38), "24"));
    stanchion._GameClocks.emplace_back(clock(-19, 13, Color::Hex(0xffc23c), "10:00"));
  }
  return basket;
}

}  // namespace

PitchData& BuildBasketballCourt(SceneObject& p_root) {
  auto& data = p_root.AddComponent<BasketballPitchData>();
  // Comes first, since the styles and the other roots used below are made here.
  AddRoots(data);
  data.fieldSize = s_half * 2;
  data.ReplayTrackingRoot = SceneObject::Create("ReplayTracking", &p_root);
  // The styles are stretched to the field's size.
  data.StylesRoot->SetLocalScale({s_half.x * 2, 1, s_half.y * 2});
  // Undoes the stretch of the parent, so that lengths below this style are true again: 28 * 0.5 /
  // 14 = 1, and likewise 15 * 0.5 / 7.5 = 1.
  data.Styles.front().StyleObject->SetLocalScale({0.5f / s_half.x, 1, 0.5f / s_half.y});

  const Vector2 boards = s_half + s_toBoards;
  auto wood = Material::Create("Parquet");
  wood->SetVector("_Field", {s_half.x, s_half.y, 0, 0});
  wood->SetTexture("_Grain", ArenaPictures::Grain());
  // Reaches to the boards and not just to the lines: 34.8 by 21.4.
  auto& floor = AddMesh(*data.Styles.front().StyleObject, "Surface", Shapes::Plane(boards.x * 2, boards.y * 2), wood);
  floor.castsShadow = false;
  AddMarks(floor);
  AddWords(data);

  // Both are made by the same function; only the sign of the side differs.
  data._leftGoalTransform = AddBasket(data, "Left basket", -1);
  data._rightGoalTransform = AddBasket(data, "Right basket", 1);
  // 5.8 in from the baseline, so at -8.2 and 8.2, which is where AddMarks draws the lines.
  data._LeftFtLineTransform = AddSpot(data, "Left free-throw line", {s_freeThrow - s_half.x, 0, 0});
  data._RightFtLineTransform = AddSpot(data, "Right free-throw line", {s_half.x - s_freeThrow, 0, 0});
  AddLandmarks(data, s_half * 2);
  AddTurningRoots(data);
  AddBoards(data, boards, 0.95f, 9);
  AddArena(data, boards, ArenaLight::Hall);
  return data;
}

}  // namespace orlax
