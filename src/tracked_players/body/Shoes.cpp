/*
 * Builds a pair of shoes with their socks, or hands over to GrowSkates for the two ice outfits.
 * Upper, sole and laces are made in the shoe's own axes and then turned into place below the
 * ankle; the sock is grown in the body's axes, so it can only join after that turn. Painting works
 * on the separate pieces before they are appended to each other. One side is finished first and
 * mirrored at the very end, so that whatever is added before it appears on both feet.
 */
#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

using Section = Loft::Section;

// A shoe's own axes start on the ground below the ankle: z to the toes, x to the outer side. Cross-sections along z,
// where "left" is the outer side and "front" is up:
constexpr std::array<Section, 11> Upper{{
    {-0.074f, 0.014f, 0.014f, 0.020f, 0.014f},
    {-0.066f, 0.027f, 0.027f, 0.040f, 0.020f},
    {-0.045f, 0.035f, 0.035f, 0.052f, 0.024f},
    {-0.005f, 0.037f, 0.038f, 0.060f, 0.024f},
    {0.035f, 0.037f, 0.041f, 0.058f, 0.024f},
    {0.075f, 0.042f, 0.045f, 0.044f, 0.024f},
    {0.115f, 0.047f, 0.050f, 0.031f, 0.024f},
    {0.155f, 0.046f, 0.048f, 0.024f, 0.024f},
    {0.190f, 0.037f, 0.037f, 0.019f, 0.020f},
    {0.212f, 0.024f, 0.022f, 0.013f, 0.016f},
    {0.220f, 0.010f, 0.010f, 0.008f, 0.010f},
}};
// Runs past the upper by 6 mm at the heel and 4 mm at the toes, and is wider along the middle, so
// that its rim shows.
constexpr std::array<Section, 9> Sole{{
    {-0.080f, 0.016f, 0.016f, 0.012f, 0.011f},
    {-0.070f, 0.032f, 0.032f, 0.014f, 0.013f},
    {-0.030f, 0.040f, 0.040f, 0.014f, 0.014f},
    {0.030f, 0.038f, 0.043f, 0.013f, 0.014f},
    {0.085f, 0.047f, 0.050f, 0.012f, 0.014f},
    {0.135f, 0.052f, 0.054f, 0.012f, 0.014f},
    {0.180f, 0.045f, 0.045f, 0.012f, 0.013f},
    {0.212f, 0.028f, 0.027f, 0.012f, 0.010f},
    {0.224f, 0.012f, 0.012f, 0.010f, 0.006f},
}};
}  // namespace

Surface GrowShoes(const AthleteLook& p_look) {
  const AthleteOutfit outfit = p_look.outfit;
  if (outfit == AthleteOutfit::IceHockey || outfit == AthleteOutfit::IceGoalkeeper) return GrowSkates(p_look.build);
  const BodyFields& body = BodyFields::Of(p_look.build);
  const Figure& f = body.figure;
  // The sections are those of the man's shoe; a sole of 0.304 becomes about 0.277 for the other
  // build.
  const float size = p_look.build == AthleteBuild::Man ? 1.0f : 0.91f;

  // Height is left out, which keeps the shoe level although ankle and toe may differ in it.
  const Vector3 ahead = Vector3{f.toe.x - f.ankle.x, 0, f.toe.z - f.ankle.z}.Normalised();
  const Matrix4 place =
      Matrix4::Placement({f.ankle.x, 0, f.ankle.z}, Quaternion::LookRotation(ahead), Vector3::One() * size);

  const Loft upper({0, 0.034f, 0}, Vector3::Forward(), Vector3::Up(), Upper, 2.4f);
  const Loft sole({0, 0.014f, 0}, Vector3::Forward(), Vector3::Up(), Sole, 3.6f);
  const Field shape = [&](Vector3 p) {
    const float collar = Rod(p, {0, 0.060f, -0.014f}, {0, 0.110f, -0.018f}, 0.0415f, 0.0430f);
    const float tongue = Rod(p, {0, 0.090f, 0.034f}, {0, 0.060f, 0.096f}, 0.0150f, 0.0120f);
    return Blend(Blend(upper(p), collar, 0.020f), tongue, 0.020f);
  };
  Surface shoe = Grow(shape, Bounds::FromCorners({-0.070f, 0, -0.095f}, {0.070f, 0.150f, 0.240f}), 0.0065f, 450);
  Paint(shoe, Patch::Fabric);
  // Opens the top along a line that rises toward the toes, from 0.098 at the heel to 0.110 at z =
  // 0.1, and drops what is below 0.020, where the sole takes over.
  shoe = Cut(shoe, [&](Vector3 p) { return std::max(p.y - (0.100f + 0.10f * std::max(p.z, -0.02f)), 0.020f - p.y); });
  AddHems(shoe, 0.009f);
  PaintInside(
      shoe, [](Vector3 p) { return p.z + 0.040f + 0.35f * (p.y - 0.05f); }, Patch::Trim);  // heel cap
  for (const float at : {0.012f, 0.034f}) {  // two slanted stripes on each side
    // Zero along the middle of a stripe. It slants: 0.02 further down, the middle lies 0.009
    // further toward the toes.
    const auto fromMiddle = [&](Vector3 p) { return p.z - at - 0.45f * (0.05f - p.y); };
    // Without corners along its middle a stripe would get lost between those of the shoe.
    PaintInside(shoe, fromMiddle, [](Surface&) {});
    PaintInside(
        shoe,
        [&](Vector3 p) {
          // 4.5 mm to either side of the middle, up to a height of 0.068, and not within 12 mm of
          // the shoe's centre line, which leaves the part under the laces free.
          return std::max({std::abs(fromMiddle(p)) - 0.0045f, p.y - 0.068f, 0.012f - std::abs(p.x)});
        },
        Patch::Trim);
  }

  Surface bottom = Grow(sole, Bounds::FromCorners({-0.070f, -0.010f, -0.095f}, {0.070f, 0.040f, 0.240f}), 0.0060f, 220);
  Paint(bottom, Patch::White);
  PaintInside(
      bottom, [](Vector3 p) { return p.y - 0.0060f; }, Patch::Dark);
  shoe.Append(bottom);

  for (int lace = 0; lace < 5; ++lace) {
    std::vector<Vector3> path;
    for (int i = 0; i <= 6; ++i) {
      const float x = -0.021f + 0.007f * static_cast<float>(i);
      // Five laces, 13.5 mm apart, from z = 0.046 to 0.100. Their ends lie about 1 mm further
      // forward than their middle.
      Vector3 p{x, 0.13f, 0.046f + 0.0135f * static_cast<float>(lace) + 0.05f * std::abs(x)};
      // The field gives roughly the distance to the shoe, so each step covers most of what is left
      // and a point that went too deep comes up again. This needs the shoe's own axes, hence
      // before the turn.
      for (int step = 0; step < 24; ++step) p.y -= shape(p) * 0.8f;  // down to the shoe
      path.push_back(p);
    }
    AddTube(shoe, path, {Vector3::Up(), 0.0032f, 0.0024f, 5, false, UvOf(Patch::White)});
  }
  shoe.Turn(place);

  const float sockTop = f.ankle.y + SockHeight(p_look.build, outfit);
  const bool isLong = outfit == AthleteOutfit::Football || outfit == AthleteOutfit::AmericanFootball;
  Surface sock =
      Grow([&](Vector3 p) { return body.Leg(p) - 0.0038f; },
           Bounds::FromCorners({f.ankle.x - 0.07f, 0.05f, -0.10f}, {f.ankle.x + 0.07f, sockTop + 0.03f, 0.08f}),
           0.0085f, isLong ? 340 : 200);
  // Starts at 0.070, below the opening of the shoe, so that no gap shows at the ankle.
  sock = Cut(sock, [&](Vector3 p) { return std::max(0.070f - p.y, p.y - sockTop); });
  AddHems(sock, 0.005f);
  Paint(sock, isLong ? Patch::Trim : Patch::White);
  shoe.Append(sock);
  shoe.Append(Mirror(shoe));
  return shoe;
}

}  // namespace orlax::athlete
