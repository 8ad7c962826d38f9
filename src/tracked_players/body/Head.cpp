/*
 * Models the skin of the head and the eye. Face joins simple solids into one field, and GrowHead
 * blends that with neck and trunk, meshes it, cuts away the scalp and the eyes' openings, and then
 * colours lips, lashes, brows and cheeks. The small fields at the top say where to cut or colour;
 * they expect points in the head's measures, folded to one side, which HeadFrame::Wrap provides.
 * Colours are factors that multiply what is there already, so that overlapping ones add up to a
 * darker tone.
 */
#include "tracked_players/body/Head.h"

#include <cmath>

#include "tracked_players/body/HeadShape.h"

namespace orlax::athlete {

namespace {

// Shared by the opening between the lids, the bulge of the lids in Face and the eyeball of
// GrowEye, which must stay in line. The socket in Face has numbers of its own.
constexpr Vector3 EyeCentre{0.0315f, 0.013f, 0.0700f};
constexpr float EyeRadius = 0.0128f;

// Fields of what is cut out or coloured. Each is below zero inside.

float AlongEye(Vector3 p) {
  // From -1 at the inner corner of the eye to 1 at the outer one, each 14.2 mm from its centre.
  return (p.x - EyeCentre.x) / 0.0142f;
}

float BetweenLids(Vector3 p) {
  // What follows looks at x and y alone, and would open the back of the head as well.
  if (p.z < 0.05f) return 1.0f;
  const float x = AlongEye(p);
  const float middle = EyeCentre.y + 0.0010f * x;
  // The opening reaches 4.8 mm up and 4.1 mm down in the middle, and 0 at the corners. Past them
  // half is below zero, which keeps the field above zero; -1 limits how far it falls.
  const float half = 0.0048f * std::max(1.0f - x * x, -1.0f);
  return std::abs(p.y - middle) - half * (p.y > middle ? 1.0f : 0.85f);
}

float Lips(Vector3 p) {
  if (p.z < 0.06f) return 1.0f;
  const float x = p.x / 0.0235f;
  const float middle = -0.0558f + 0.0010f * x * x;
  // Highest 6 mm from the middle and gone at 0 and 12 mm, so that the upper lip dips in its
  // centre.
  const float bow = 0.0012f * (1.0f - std::min(std::abs(p.x - 0.006f) / 0.006f, 1.0f));
  const float half = (p.y > middle ? 0.0066f + bow : 0.0092f) * std::sqrt(std::max(1.0f - x * x, 0.0f));
  // Past the corner the root is 0, and the field would be zero all along the middle line. The last
  // term lifts it above zero there.
  return std::abs(p.y - middle) - half + std::max(x - 1.0f, 0.0f);
}

/// Above the line where the lips meet
float AboveMouth(Vector3 p) {
  const float x = p.x / 0.0225f;
  return p.y + 0.0562f - 0.0020f * x * x;
}

float BetweenLips(Vector3 p) {
  if (p.z < 0.06f) return 1.0f;
  const float x = p.x / 0.0225f;
  return std::abs(AboveMouth(p)) - 0.0009f * (1.0f - x * x);
}

/// The lashes: a thin line along the upper lid
float Lashes(Vector3 p) {
  // The opening itself lies inside this field too. GrowHead has cut it out by then, so that just a
  // rim of 1.8 mm takes the colour.
  return p.y > EyeCentre.y ? std::max(BetweenLids(p) - 0.0018f, (std::abs(AlongEye(p)) - 1.0f) * 0.0142f) : 1.0f;
}

/// Above the middle line of a brow, which rises over the eye
float AboveBrow(Vector3 p) {
  const float x = (p.x - 0.0325f) / 0.0195f;
  return p.y - 0.0306f - 0.0026f * (1.0f - (x - 0.1f) * (x - 0.1f));
}

float Brows(Vector3 p, AthleteBuild p_build) {
  if (p.z < 0.04f) return 1.0f;
  const float x = (p.x - 0.0325f) / 0.0195f;
  // Full at the end near the nose and 55% of that at the other: a man's half thickness goes from
  // 3.7 to 2.0 mm.
  const float thickness = (p_build == AthleteBuild::Man ? 0.0037f : 0.0028f) * (1.0f - 0.45f * (x + 1.0f) * 0.5f);
  return std::max(std::abs(AboveBrow(p)) - thickness, (std::abs(x) - 1.0f) * 0.01f);
}

/// How red the skin is: cheeks, nose and ears.
float Blush(Vector3 p) {
  const Vector2 fromCheek{(p.x - 0.040f) / 0.020f, (p.y + 0.018f) / 0.018f};
  const float cheek = p.z > 0.03f ? 0.7f * std::exp(-fromCheek.SquaredLength()) : 0.0f;
  const float nose = 0.6f * std::exp(-Distance(p, {0, -0.022f, 0.105f}) / 0.012f);
  const float ear = p.x > 0.070f && p.y > -0.05f ? 0.5f : 0.0f;
  // The sum isn't limited, nor is the blend that uses it. It stays below 1 because the three spots
  // lie apart: at the nose the cheek adds about 0.01.
  return cheek + nose + ear;
}

void TintInside(Surface& p_surface, const Field& p_field, const Color& p_factor) {
  PaintInside(p_surface, p_field, [&](Surface& p_inside) {
    for (Color& color : p_inside.colors) color = color * p_factor;
  });
}

}  // namespace

// Goes from broad shapes to fine ones, mostly with narrower blends, so that later details aren't
// smoothed away. Order matters where something is carved: the socket comes before the lids that
// bulge from it, and the nostril after the nose. Shapes off the middle are given for one side, so
// p must be folded.
float Face(Vector3 p, AthleteBuild p_build) {
  const bool isMan = p_build == AthleteBuild::Man;
  float d = Skull(p);
  // Cheeks, jaw and chin
  d = Blend(d, Ellipsoid(p, {0, -0.032f, 0.030f}, {isMan ? 0.0535f : 0.0560f, 0.0620f, isMan ? 0.0555f : 0.0570f}),
            0.035f);
  d = Blend(d, Ellipsoid(p, {0.0430f, -0.013f, 0.043f}, {0.0220f, 0.0215f, 0.0250f}), 0.030f);
  const float jaw = isMan ? 0.0165f : 0.0125f;
  const Vector3 corner{isMan ? 0.0410f : 0.0375f, isMan ? -0.050f : -0.046f, 0.010f};
  d = Blend(d, Rod(p, corner, {0.012f, isMan ? -0.090f : -0.086f, 0.064f}, jaw, jaw * 0.95f), 0.030f);
  d = Blend(d, Ellipsoid(p, {0, isMan ? -0.090f : -0.087f, 0.070f}, {isMan ? 0.0200f : 0.0140f, 0.0145f, 0.0145f}),
            0.018f);

  // Brows, sockets and lids
  d = Blend(d, Rod(p, {0.010f, 0.0300f, 0.0780f}, {0.046f, 0.0310f, 0.0600f}, isMan ? 0.0080f : 0.0045f), 0.018f);
  d = Carve(d, Ellipsoid(p, {0.0300f, 0.0115f, 0.0980f}, {0.0200f, 0.0120f, isMan ? 0.0190f : 0.0165f}), 0.016f);
  // The lids lie 1.2 mm over the eyeball, which therefore shows through the opening but not
  // through the skin.
  d = Blend(d, Ball(p, EyeCentre, EyeRadius + 0.0012f), 0.006f);

  // Nose
  d = Blend(d,
            Rod(p, {0, 0.0200f, 0.0800f}, {0, -0.0180f, isMan ? 0.0985f : 0.0960f}, isMan ? 0.0065f : 0.0052f,
                isMan ? 0.0085f : 0.0068f),
            0.014f);
  d = Blend(d, Ball(p, {0, -0.0215f, 0.1005f}, isMan ? 0.0098f : 0.0078f), 0.010f);
  d = Blend(d, Ellipsoid(p, {0.0115f, -0.0265f, 0.0900f}, Vector3{0.0068f, 0.0066f, 0.0095f} * (isMan ? 1.0f : 0.85f)),
            0.007f);
  d = Carve(d, Ellipsoid(p, {0.0065f, -0.0335f, 0.0950f}, {0.0036f, 0.0040f, 0.0055f}), 0.004f);

  // Mouth
  d = Blend(d, Ellipsoid(p, {0, -0.0560f, 0.0690f}, {0.0270f, 0.0190f, 0.0190f}), 0.020f);
  d = Blend(d, Ellipsoid(p, {0.0060f, -0.0508f, 0.0825f}, {0.0170f, 0.0055f, isMan ? 0.0068f : 0.0082f}), 0.008f);
  d = Blend(d, Ellipsoid(p, {0, -0.0612f, 0.0815f}, {0.0175f, 0.0062f, isMan ? 0.0074f : 0.0092f}), 0.008f);

  // Ears
  const Vector3 ear{0.0765f, 0.0020f, -0.0080f};
  const Quaternion turn = Quaternion::Euler(-8, 24, 0);
  // The hollow is carved from the ear before it joins the head, or it would cut into the skull as
  // well.
  float shell = Ellipsoid(p, ear, {0.0065f, 0.0285f, 0.0170f}, turn);
  shell =
      Carve(shell, Ellipsoid(p, ear + Vector3{0.0060f, 0.0030f, 0.0030f}, {0.0050f, 0.0170f, 0.0098f}, turn), 0.005f);
  return Blend(d, shell, 0.007f);
}

Surface GrowHead(const AthleteLook& p_look) {
  const AthleteBuild build = p_look.build;
  const HeadFrame frame(p_look);
  const BodyFields& body = BodyFields::Of(build);
  const Field skin = [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    // Face measures in the head's units, and neck and trunk in the body's. Blending needs the same
    // scale for both.
    const float face = Face(frame.ToHead(p), build) * frame.size;
    float d = Blend(face, body.Neck(p) - (build == AthleteBuild::Man ? 0.005f : 0.002f), 0.022f);
    if (build == AthleteBuild::Man) {
      d = Blend(d, Ball(frame.ToHead(p), {0, -0.112f, 0.032f}, 0.010f),
                0.018f);  // the larynx
    }
    // Beyond the collar it keeps clear of the shirt.
    const Vector3 fromNeck = p - body.figure.neck;
    // Up to 95 mm from the neck the skin follows the trunk, and from 125 mm on it lies 10 mm
    // deeper. At 110 mm it is 5 mm.
    const float below = SmoothStep(0, 1, (Vector2{fromNeck.x, fromNeck.z - 0.03f}.Length() - 0.095f) / 0.030f);
    return Blend(d, body.Trunk(p) + 0.010f * below, 0.035f);
  };
  Surface head = Grow(skin, frame.Box({-0.13f, -0.270f, -0.14f}, {0.13f, 0.150f, 0.13f}), 0.0045f * frame.size, 6100);
  // Skin goes on for about 14 mm under the hair, so that no gap shows at the hairline, and further
  // under cropped hair. The neck is cut 20 mm above the box's lower end, which leaves it open
  // there.
  head = Cut(head, frame.Wrap([&](Vector3 p) {
    return std::max(-0.250f - p.y, -(Scalp(p, build) + (p_look.hairstyle == AthleteHair::Cropped ? 0.050f : 0.014f)));
  }));

  WarmCreases(head);
  const Field lids = frame.Wrap(BetweenLids);
  head = Cut(head, [&](Vector3 p) { return -lids(p); });
  TintInside(head, frame.Wrap([](Vector3 p) { return std::max(Lips(p), -AboveMouth(p)); }),
             build == AthleteBuild::Man ? Color{0.88f, 0.76f, 0.74f, 1} : Color{0.86f, 0.64f, 0.64f, 1});
  TintInside(head, frame.Wrap([](Vector3 p) { return std::max(Lips(p), AboveMouth(p)); }),
             build == AthleteBuild::Man ? Color{0.95f, 0.83f, 0.81f, 1} : Color{0.94f, 0.70f, 0.70f, 1});
  // Multiplies the lips' own tint: a man's upper lip keeps 0.88 * 0.50 = 0.44 of its red here.
  TintInside(head, frame.Wrap(BetweenLips), {0.50f, 0.36f, 0.36f, 1});
  TintInside(head, frame.Wrap(Lashes), {0.30f, 0.26f, 0.25f, 1});
  // Brows are thinner than triangles, and would break up without corners along their middle.
  PaintInside(head, frame.Wrap([&](Vector3 p) { return std::max(AboveBrow(p), Brows(p, build) - 0.003f); }),
              [](Surface&) {});
  TintInside(head, frame.Wrap([&](Vector3 p) { return Brows(p, build); }), {0.36f, 0.30f, 0.28f, 1});
  for (std::size_t i = 0; i < head.positions.size(); ++i) {
    const Vector3 p = BodyFields::Fold(frame.ToHead(head.positions[i]));
    head.colors[i] = head.colors[i] * LerpUnclamped(Color::White(), Color{1.0f, 0.94f, 0.93f, 1}, Blush(p));
    if (!p_look.hasBeard) continue;
    // The shade begins 8 mm outside the beard's ground and is full 6 mm inside it.
    const float stubble = SmoothStep(0, 1, (0.008f - BeardGround(p)) / 0.014f);  // softens the beard's edge
    head.colors[i] = head.colors[i] * LerpUnclamped(Color::White(), Color{0.46f, 0.42f, 0.42f, 1}, stubble);
  }
  return head;
}

Surface GrowEye(const AthleteLook& p_look) {
  const HeadFrame frame(p_look);
  const Vector3 centre = frame.ToBody(EyeCentre);
  const float radius = EyeRadius * frame.size;
  Surface eye = Grow([&](Vector3 p) { return Ball(p, centre, radius); },
                     Bounds{centre, Vector3::One() * (radius * 1.4f)}, radius * 0.25f, 260);
  // The inner function is returned and called later, so it holds copies; p_radius is gone by then.
  // The disc's centre is moved a little toward the nose, and the eye's back half is left out.
  const auto ring = [&](float p_radius) {
    return [=](Vector3 p) {
      return p.z < centre.z ? 1.0f
                            : Vector2{p.x - centre.x + radius * 0.04f, p.y - centre.y}.Length() - radius * p_radius;
    };
  };
  for (Color& c : eye.colors) c = {0.80f, 0.78f, 0.76f, 1};
  // The pupil lies within the iris and multiplies its colour, so its red ends at 0.80 * 0.44 *
  // 0.11, about 0.04.
  TintInside(eye, ring(0.47f), {0.44f, 0.31f, 0.18f, 1});  // iris
  TintInside(eye, ring(0.21f), {0.11f, 0.13f, 0.24f, 1});  // pupil
  return eye;
}

}  // namespace orlax::athlete
