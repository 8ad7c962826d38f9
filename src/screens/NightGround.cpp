/*
 * Holds the night views of five sports and paints one of them as a picture that fills its parent.
 * NightGroundOf gives the views of a sport, a screen picks the one that suits its message, and
 * AddNight passes it to the material with that sport's shader. The views are plain constants, so
 * they can be handed round by reference. A view whose ball has a radius above zero counts as one
 * with words, which changes the shift on upright screens.
 */
#include "screens/NightGround.h"

#include <cmath>

#include "court/PitchData.h"
#include "engine/maths/Scalar.h"
#include "engine/render/Material.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

// Balls are larger than real ones, to be seen.

constexpr NightGround s_tennis{
    .shader = "NightTennis",
    .whole = {{0, 9.5f, -28.5f, 29.5f}, {0, 0, -1.6f}, {0, 0}, {0, -2, 12, 0.8f}},
    .failed = {{1.2f, 0.62f, -2.1f, 42},
               {0.45f, 0.34f, 0},
               {0.9f, 0.1f},
               {0.3f, -0.7f, 2.4f, 1},
               {0.3f, 0.1f, -0.16f, 0.1f},
               2},
    .isOut = {{-1.5f, 1.6f, -15.5f, 40},
              {0, 0, -12.2f},
              {0.85f, 0},
              {0.3f, -12.2f, 3.2f, 1},
              {0.9f, 0.1f, -12.35f, 0.1f},
              -6},
    .isReady = {{0.4f, 0.5f, -13.6f, 38},
                {0.1f, 0.2f, -11.8f},
                {0.8f, 0.05f},
                {0, -11.4f, 2.8f, 1},
                {0, 0.12f, -11.84f, 0.12f},
                1},
    .isFarAway = {{-9, 4.2f, -27, 26}, {3, 0.5f, -7}, {1.45f, 0.3f}, {0, 0, 10, 0.8f}, {-3.4f, 0.25f, -18.5f, 0.25f}}};

// The numbers follow the order of NightView: camera with its angle, target, shift, light, ball,
// turn. What is left out is zero, so whole has no ball and thus no words, and failed has no turn.
constexpr NightGround s_football{
    .shader = "NightFootball",
    .whole = {{0, 94, -144, 27}, {0, 0, -3}, {0, 0}, {0, -4, 72, 0.85f}},
    .failed = {{45, 1.5f, -1.5f, 42}, {52.5f, 1, -2.6f}, {0.8f, 0}, {50.5f, -3.5f, 6, 1}, {52, 0.24f, -4.6f, 0.24f}},
    .isOut = {{47, 3.2f, -41, 40}, {51, 0, -34.5f}, {0.85f, 0}, {51, -34, 7, 1}, {52.6f, 0.22f, -35.2f, 0.22f}, -4},
    .isReady = {{1.1f, 1, -3.9f, 38}, {0.2f, 0.4f, 0}, {0.8f, 0.05f}, {0, 0.8f, 6, 1}, {0, 0.24f, 0, 0.24f}, 1},
    .isFarAway = {{-150, 62, -270, 26}, {0, 0, 0}, {0.95f, 0.3f}, {0, 0, 62, 0.85f}, {-67, 3.9f, -150, 3.9f}}};

// In each view with a ball its height equals its radius, such as 0.16 and 0.16, so that it touches
// the ground at height 0. Change both together.
constexpr NightGround s_basketball{
    .shader = "NightBasketball",
    .whole = {{0, 24, -35.6f, 27}, {0, 0, -0.8f}, {0, 0}, {0, -1, 19, 0.8f}},
    .failed = {{5.5f, 1.1f, 1.2f, 44}, {12.8f, 2, -0.4f}, {0.8f, 0}, {12, 0, 4.2f, 1}, {11, 0.24f, -0.7f, 0.24f}},
    .isOut = {{10, 2, -11, 40}, {13, 0, -7.6f}, {0.85f, 0}, {13, -7.5f, 4, 1}, {13.75f, 0.16f, -8.3f, 0.16f}, -4},
    .isReady = {{0.7f, 0.65f, -2.6f, 38}, {0.1f, 0.25f, 0}, {0.8f, 0.05f}, {0, 0.5f, 3.4f, 1}, {0, 0.16f, 0, 0.16f}, 1},
    .isFarAway = {{-40, 16.5f, -72, 26}, {0, 0, 0}, {0.95f, 0.3f}, {0, 0, 16, 0.8f}, {-18, 1, -40, 1}}};

// Here the ball's height is only about a third of its radius, such as 0.05 to 0.15. The radius
// still has to be above zero, or AddNight takes the view for one without words. The light is
// weaker than in the other sports, 0.65 to 0.72 against 0.8 to 1.
constexpr NightGround s_hockey{
    .shader = "NightHockey",
    .whole = {{0, 51, -76, 27}, {0, 0, -1.5f}, {0, 0}, {0, -2, 40, 0.65f}},
    .failed =
        {{22.6f, 0.8f, -0.5f, 42}, {26, 0.5f, -1}, {0.8f, 0}, {25, -1.2f, 3, 0.72f}, {25.6f, 0.05f, -1.5f, 0.14f}},
    .isOut = {{20, 2.4f, -19, 40}, {25, 0, -13}, {0.85f, 0}, {25, -12.5f, 6, 0.72f}, {25.3f, 0.06f, -14.9f, 0.18f}, -4},
    .isReady = {{0.7f, 0.7f, -2.4f, 38}, {0.1f, 0.1f, 0}, {0.8f, 0.05f}, {0, 0.5f, 4, 0.72f}, {0, 0.05f, 0, 0.15f}, 1},
    .isFarAway = {{-86, 35.5f, -155, 26}, {0, 0, 0}, {0.95f, 0.3f}, {0, 0, 34, 0.65f}, {-38.5f, 0.75f, -86, 2.2f}}};

// In isReady the ball lies at x = -32 and not in the middle, so target and pool of light are at
// -32 too and the camera is at -31. Whoever moves one has to move all four.
constexpr NightGround s_americanFootball{
    .shader = "NightUSFootball",
    .whole = {{0, 102, -132, 27}, {0, 0, -2}, {0, 0}, {0, -3, 75, 0.85f}},
    .failed = {{36, 1.3f, 0, 42}, {54.9f, 3.8f, -1.6f}, {0.8f, 0}, {48, -2, 11, 1}, {46.7f, 0.34f, -2.5f, 0.34f}},
    .isOut = {{42, 3, -31, 40}, {45.5f, 0, -24.5f}, {0.85f, 0}, {45.7f, -24, 7, 1}, {46.1f, 0.22f, -26.3f, 0.22f}, -4},
    .isReady = {{-31, 0.95f, -3.6f, 38}, {-32, 0.3f, 0}, {0.8f, 0.05f}, {-32, 0.8f, 6, 1}, {-32, 0.22f, 0, 0.22f}, 1},
    .isFarAway = {{-150, 62, -270, 26}, {0, 0, 0}, {0.95f, 0.3f}, {0, 0, 62, 0.85f}, {-67, 3.9f, -150, 3.6f}}};

/// On an upright screen there is no room for the ball beside the words.
Vector2 BallOverWords(const NightView& p_from) {
  constexpr Vector2 place{0.08f, 0.34f};  // in halves of the screen's height, from its middle
  const Vector3 camera{p_from.camera.x, p_from.camera.y, p_from.camera.z};
  const Vector3 toBall = Vector3{p_from.ball.x, p_from.ball.y, p_from.ball.z} - camera;
  const Vector3 forward = (p_from.target - camera).Normalised();
  const Vector3 right = Cross(Vector3::Up(), forward).Normalised();
  // Half the height of the picture, in metres, at the ball's distance. With an angle of 38 degrees
  // and a ball 10 ahead it is 10 * tan(19°) = 3.44. A ball 1 to the right then stands at 0.29, and
  // the shift across is 0.08 - 0.29 = -0.21.
  const float scale = Dot(toBall, forward) * std::tan(p_from.camera.w / 2 * DegreesToRadians);
  return place - Vector2{Dot(toBall, right), Dot(toBall, Cross(forward, right))} / scale;
}

}  // namespace

// Tennis leaves the switch and shares the last return with any value that has no case. As there is
// no default, compilers can warn when a sport is added to the enum but not here.
const NightGround& NightGroundOf(Sport p_sport) {
  switch (p_sport) {
    case Sport::Football:
      return s_football;
    case Sport::USFootball:
      return s_americanFootball;
    case Sport::Basketball:
      return s_basketball;
    case Sport::Hockey:
      return s_hockey;
    case Sport::Tennis:
      break;
  }
  return s_tennis;
}

// The sport only chooses the shader, and the view comes apart from it. Both have to be of the same
// sport, since places and axes differ between them.
SceneObject& AddNight(SceneObject& p_parent, const char* p_name, Sport p_sport, const NightView& p_from) {
  Picture& screen = CreateElement<Picture>(p_name, &p_parent);
  Kit::Cover(screen);
  screen.SetTouchTarget(true);
  const auto ground = Material::Create(NightGroundOf(p_sport).shader);
  ground->SetVector("_Camera", p_from.camera);
  ground->SetVector("_Target", {p_from.target.x, p_from.target.y, p_from.target.z, p_from.turn});
  const bool hasWords = p_from.ball.w > 0;
  // The callback keeps its own copy of the view and a share in the material, so the caller's view
  // needn't outlive this call.
  Kit::Arrange(screen, [ground, hasWords, p_from](bool p_isUpright) {
    const Vector2 shift = hasWords && p_isUpright ? BallOverWords(p_from) : p_from.shift;
    ground->SetVector("_Shift", {shift.x, shift.y, hasWords ? 0.85f : 0, hasWords ? 1.0f : 0});
  });
  ground->SetVector("_Light", p_from.light);
  ground->SetVector("_Ball", p_from.ball);
  screen.SetMaterial(ground);
  return screen.Object();
}

}  // namespace orlax
