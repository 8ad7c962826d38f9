/*
 * Builds the bulky kit of ice and American football outfits: jersey with gloves, trousers with
 * socks, and skates. A piece begins as a distance field, below zero inside, blended from simple
 * shapes and often the body's own fields; it is grown into a surface, cut where it needs open
 * edges, and painted. Cuts keep, and partial painting colours, what lies where their function is
 * below zero. Parts made for one side lie at positive x and are mirrored once they are complete.
 * Any outfit other than American football is treated as one on ice.
 */
#include <array>
#include <cmath>

#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

using Section = Loft::Section;

// Half widths and depths of a wide jersey: height above the ground, side, front, back.
constexpr std::array<Section, 9> Wide{{
    {0.760f, 0.232f, 0.232f, 0.158f, 0.172f},
    {0.880f, 0.226f, 0.226f, 0.152f, 0.168f},
    {1.000f, 0.214f, 0.214f, 0.144f, 0.156f},
    {1.130f, 0.205f, 0.205f, 0.140f, 0.142f},
    {1.260f, 0.206f, 0.206f, 0.146f, 0.142f},
    {1.370f, 0.212f, 0.212f, 0.148f, 0.148f},
    {1.440f, 0.204f, 0.204f, 0.134f, 0.146f},
    {1.495f, 0.172f, 0.172f, 0.104f, 0.128f},
    {1.535f, 0.110f, 0.110f, 0.072f, 0.100f},
}};

// The table is written for the man's figure and is scaled in height and width alike by the ratio
// of neck heights. At a ratio of 0.9 the lowest section goes from 0.760 to 0.684, and its half
// width from 0.232 to 0.209.
std::vector<Section> Fit(std::span<const Section> p_sections, const Figure& p_figure) {
  const float size = p_figure.neck.y / Figure::Of(AthleteBuild::Man).neck.y;
  std::vector<Section> fitted(p_sections.begin(), p_sections.end());
  for (Section& s : fitted) s = {s.at * size, s.right * size, s.left * size, s.front * size, s.back * size};
  return fitted;
}

/// Folds of heavy cloth.
float Folds(Vector3 p) {
  // Lies between 0 and 1, so the result lies between -0.005 and 0 and can only push a surface
  // outwards. Squaring keeps the ridges narrow: a wave of 0.5 gives just -0.00125.
  const float wave = 0.5f + 0.5f * std::sin(p.y * 34.0f + std::abs(p.x) * 21.0f + std::sin(p.x * 11.0f + p.z * 9.0f));
  return -0.0050f * wave * wave;
}

/// How far beyond the wrist a point is; below zero on the forearm.
float BeyondWrist(const Figure& f, Vector3 p) {
  return Dot(p - f.wrist, (f.wrist - f.elbow).Normalised());
}

/// Right hand. Closed where the arm goes in, for whoever looks at his own hands.
Surface GrowGlove(const BodyFields& p_body, float p_thickness, Patch p_patch) {
  const Figure& f = p_body.figure;
  // Tells apart the two thicknesses that `GrowJersey` asks for, 0.0100 on ice and 0.0022
  // otherwise.
  const bool isThick = p_thickness > 0.005f;
  const float cuff = isThick ? 0.115f : 0.035f, round = isThick ? 0.030f : 0.012f;
  Surface glove = Grow(
      [&](Vector3 p) {
        const float along = BeyondWrist(f, p);
        // Taking the thickness off the distance moves the surface outwards by that much, so the
        // glove lies over the skin.
        float d = Join(p_body.Forearm(p), p_body.Hand(p), along + 0.004f, 0.012f) - p_thickness;
        // The second distance is below zero from `cuff` behind the wrist onwards: with 0.035, a
        // point 0.050 up the forearm gets 0.015 and is outside. As this is part of the field and
        // no later cut, the end is closed.
        if (!isThick) return BlendCommon(d, -along - cuff, round);
        // A wide cuff
        const Vector3 way = (f.wrist - f.elbow).Normalised();
        d = Blend(d, Rod(p, f.wrist - way * 0.085f, f.wrist + way * 0.035f, 0.058f, 0.044f), 0.020f);
        return BlendCommon(d, -along - cuff, round);
      },
      Bounds::FromCorners(f.wrist - Vector3{0.14f, 0.22f, 0.11f}, f.wrist + Vector3{0.21f, 0.12f, 0.13f}),
      isThick ? 0.0066f : 0.0044f, isThick ? 900 : 1500);
  Paint(glove, p_patch);
  return glove;
}

/// What stops pucks: a board on the right hand, and a net in the left one.
Surface GrowGoalkeepersGloves(const BodyFields& p_body) {
  const Bone& hand = p_body.bones[BoneIndex::Hand];
  const Bounds box = Bounds::FromCorners(p_body.figure.wrist - Vector3{0.20f, 0.26f, 0.20f},
                                         p_body.figure.wrist + Vector3{0.24f, 0.20f, 0.20f});
  // Brings a point into the hand bone's own axes, so board and net keep their place in the hand
  // however the arm is posed.
  const auto inHand = [&](Vector3 p) { return hand.rotation.Inverse() * (p - hand.position); };
  Surface board = Grow(
      [&](Vector3 p) {
        return Box(inHand(p), {0, -0.040f, -0.052f}, {0.100f, 0.170f, 0.024f}, 0.018f);
      },
      box, 0.012f, 300);
  Paint(board, Patch::White);
  // A band from -0.075 to -0.005 across the board, whose middle is at -0.040.
  PaintInside(
      board, [&](Vector3 p) { return std::abs(inHand(p).y + 0.04f) - 0.035f; }, Patch::Trim);
  Surface net = Grow(
      [&](Vector3 p) {
        const Vector3 q = inHand(p);
        const float shell = Ellipsoid(q, {-0.020f, 0.055f, 0.020f}, {0.115f, 0.140f, 0.062f});
        // The hollow starts at z 0.012 and reaches past the shell, which ends at 0.082, so the
        // pocket is open on that side.
        return Carve(shell, Ellipsoid(q, {-0.020f, 0.070f, 0.072f}, {0.088f, 0.105f, 0.060f}), 0.010f);
      },
      box, 0.012f, 500);
  Paint(net, Patch::White);
  // Colours what lies beyond z 0.012, the depth at which the hollow starts.
  PaintInside(
      net, [&](Vector3 p) { return 0.012f - inHand(p).z; }, Patch::Trim);
  // The net was grown round the right hand like the board; only mirroring brings it to the left
  // one.
  board.Append(Mirror(net));
  return board;
}

/// Both legs and what is above them, so much wider than the body.
float Legs(const BodyFields& p_body, Vector3 p, float p_width) {
  // The leg's field knows one side, so the other leg is measured at the mirrored point. This
  // matters for folded points too, as both legs blend near the middle.
  const float legs = Blend(p_body.Leg(p), p_body.Leg({-p.x, p.y, p.z}), 0.025f);
  return Blend(legs, p_body.Trunk(p), 0.040f) - p_width;
}

}  // namespace

// Grows both sides as one shell, then cuts hem, sleeve ends and neck, and paints the stripes.
// Undersleeves and gloves are appended last, so that neither cuts nor stripes touch them.
Surface GrowJersey(const AthleteLook& p_look) {
  const BodyFields& body = BodyFields::Of(p_look.build);
  const Figure& f = body.figure;
  const bool isOnIce = p_look.outfit != AthleteOutfit::AmericanFootball;
  const Loft wide({}, Vector3::Up(), Vector3::Forward(), Fit(Wide, f), 2.4f);
  const Vector3 arm = (f.elbow - f.shoulder).Normalised();
  // The trousers' waist is 0.030 above the hip, so even the shorter jersey overlaps them by 0.065.
  const float hem = isOnIce ? f.hip.y - 0.175f : f.hip.y - 0.035f;  // or it is tucked in

  const Field jersey = [&](Vector3 p0) {
    // Folding lets the shapes of one side serve both. The cloth's folds take the unfolded point
    // instead, so left and right differ.
    const Vector3 p = BodyFields::Fold(p0);
    if (isOnIce) {
      float d = Blend(wide(p), Ellipsoid(p, f.shoulder + Vector3{-0.005f, 0.020f, 0}, {0.088f, 0.052f, 0.084f}), 0.04f);
      const float sleeve = Blend(body.Arm(p) - 0.022f, Ball(p, f.elbow, 0.064f), 0.04f);
      return Blend(d, sleeve, 0.060f) + Folds(p0);
    }
    // Plates over shoulders, chest and back
    float d = body.Trunk(p) - 0.010f;
    d = Blend(d, Ellipsoid(p, {0.080f, f.shoulder.y - 0.085f, 0.004f}, {0.145f, 0.130f, 0.155f}), 0.045f);
    d = Blend(d, Ellipsoid(p, f.shoulder + Vector3{0.004f, 0.024f, 0}, {0.118f, 0.062f, 0.108f}), 0.035f);
    return Blend(d, body.UpperArm(p) - 0.020f, 0.045f) + 0.5f * Folds(p0);
  };
  const Vector3 neck = f.neck + Vector3{0, 0.052f, 0.014f}, opening{0.074f, 0.052f, 0.080f};
  // Beyond the sleeve; the trunk, which also lies there, doesn't count.
  const float sleeve = isOnIce ? Distance(f.shoulder, f.wrist) - 0.050f : 0.165f;
  const auto beyond = [&](Vector3 p) {
    const Vector3 q = p - f.shoulder;
    const float along = Dot(q, arm);
    // Above zero only where a point is both past the sleeve's end and near the arm's axis. With a
    // sleeve of 0.165 and a radius of 0.105, a point 0.200 along is cut when 0.050 off the axis
    // (0.035), but kept when 0.200 off it (-0.095).
    return std::min(along - sleeve, (isOnIce ? 0.150f : 0.105f) - (q - arm * along).Length());
  };
  // The box goes 0.03 below the hem, so that the cut makes the edge and not the end of the box.
  Surface top = Grow(jersey, Bounds::FromCorners({-0.72f, hem - 0.03f, -0.20f}, {0.72f, f.neck.y + 0.09f, 0.21f}),
                     0.0145f, isOnIce ? 3600 : 2600);
  Paint(top, Patch::Fabric);
  top = Cut(top, [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    // One value above zero is enough to remove a point; the minus sign turns the ellipsoid into a
    // hole for the neck.
    return std::max({hem - p.y, beyond(p), -Ellipsoid(p, neck, opening)});
  });
  AddHems(top, 0.010f);
  // Stripes round the sleeves, and round the hem where one sees it
  const float trunk = isOnIce ? 0.300f : 0.235f;  // half as wide as it is
  const auto alongSleeve = [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    // The trunk gets 0, which is outside the stripes at 0.410 and 0.130, so they stay on the
    // sleeves. The 1 below keeps the hem's stripes off the sleeves in the same way.
    return p.x > trunk ? Dot(p - f.shoulder, arm) : 0.0f;
  };
  const auto aboveHem = [&](Vector3 p) { return std::abs(p.x) > trunk ? 1.0f : p.y - hem; };
  const auto stripe = [&](const auto& p_along, float p_middle, float p_half, Patch p_patch) {
    // Without corners along its middle it would get lost between those of the cloth.
    PaintInside(
        top, [&](Vector3 p) { return p_along(p) - p_middle; }, [](Surface&) {});
    PaintInside(
        top, [&](Vector3 p) { return std::abs(p_along(p) - p_middle) - p_half; }, p_patch);
  };
  if (isOnIce) {
    // The wide band must come first, as the narrow one is painted over it: on the sleeve white
    // runs from 0.396 to 0.424, with trim out to 0.370 and 0.450.
    for (const auto& [half, patch] : {std::pair{0.040f, Patch::Trim}, {0.014f, Patch::White}}) {
      stripe(alongSleeve, 0.410f, half, patch);
      stripe(aboveHem, 0.075f, half, patch);
    }
  } else {
    stripe(alongSleeve, 0.130f, 0.022f, Patch::Trim);
  }

  if (!isOnIce) {
    Surface under = Grow([&](Vector3 p) { return body.Arm(p) - 0.0040f; },
                         Bounds::FromCorners({f.shoulder.x, f.wrist.y - 0.06f, -0.09f},
                                             {f.wrist.x + 0.07f, f.shoulder.y + 0.06f, 0.12f}),
                         0.0115f, 700);
    // Starts 0.060 inside the jersey's sleeve, which ends at 0.165, and stops 0.020 before the
    // wrist, where the glove already covers the last 0.035. No skin shows between them.
    under =
        Cut(under, [&](Vector3 p) { return std::max(0.105f - Dot(p - f.shoulder, arm), BeyondWrist(f, p) + 0.02f); });
    Paint(under, Patch::Dark);
    under.Append(Mirror(under));
    top.Append(under);
  }
  Surface glove = GrowGlove(body, isOnIce ? 0.0100f : 0.0022f, isOnIce ? Patch::Dark : Patch::White);
  glove.Append(Mirror(glove));
  // These already cover both hands, so they are added after the mirroring.
  if (p_look.outfit == AthleteOutfit::IceGoalkeeper) glove.Append(GrowGoalkeepersGloves(body));
  top.Append(glove);
  return top;
}

Surface GrowTrousers(const AthleteLook& p_look) {
  const BodyFields& body = BodyFields::Of(p_look.build);
  const Figure& f = body.figure;
  const bool isOnIce = p_look.outfit != AthleteOutfit::AmericanFootball;
  // On ice the legs end 0.085 above the knee, and the socks reach 0.13 above it, an overlap of
  // 0.045.
  const float end = isOnIce ? f.knee.y + 0.085f : f.knee.y - 0.085f, waist = f.hip.y + 0.030f;
  const float width = isOnIce ? 0.026f : 0.0075f;
  Surface trousers = Grow(
      [&](Vector3 p0) {
        const Vector3 p = BodyFields::Fold(p0);
        float d = Legs(body, p, width);
        if (isOnIce) return d + Folds(p0);
        // Pads on thighs and knees
        d = Blend(
            d, Ellipsoid(p, LerpUnclamped(f.hip, f.knee, 0.5f) + Vector3{0.01f, 0, 0.052f}, {0.050f, 0.085f, 0.042f}),
            0.020f);
        return Blend(d, Ellipsoid(p, f.knee + Vector3{0, 0, 0.030f}, {0.046f, 0.062f, 0.038f}), 0.020f);
      },
      Bounds::FromCorners({-0.29f, end - 0.03f, -0.20f}, {0.29f, waist + 0.03f, 0.20f}), 0.0145f, 2000);
  Paint(trousers, Patch::Fabric);
  trousers = Cut(trousers, [&](Vector3 p) { return std::max(end - p.y, p.y - waist); });
  AddHems(trousers, isOnIce ? 0.014f : 0.005f);
  // A stripe down the outer sides, z from -0.025 to 0.015; the second term keeps it off anything
  // within 0.13 of the middle.
  PaintInside(
      trousers, [](Vector3 p) { return std::max(std::abs(p.z + 0.005f) - 0.020f, 0.13f - std::abs(p.x)); },
      Patch::Trim);
  if (!isOnIce) return trousers;

  // Long socks over what protects the shins
  const float ankle = f.ankle.y + 0.085f;
  Surface sock = Grow(
      [&](Vector3 p) {
        const float shin =
            Rod(p, f.knee + Vector3{0, 0.015f, 0.016f}, f.ankle + Vector3{0, 0.16f, 0.018f}, 0.066f, 0.050f);
        return Blend(body.Leg(p) - 0.012f, shin, 0.030f);
      },
      Bounds::FromCorners({0.02f, ankle - 0.03f, -0.13f}, {0.26f, f.knee.y + 0.17f, 0.15f}), 0.0120f, 700);
  sock = Cut(sock, [&](Vector3 p) { return std::max(ankle - p.y, p.y - f.knee.y - 0.13f); });
  Paint(sock, Patch::Trim);
  const float middle = (f.knee.y + f.ankle.y) / 2;
  PaintInside(
      sock, [&](Vector3 p) { return std::abs(p.y - middle) - 0.036f; }, Patch::White);
  // Painted over the white band, so white remains only from 0.014 to 0.036 on either side of the
  // middle.
  PaintInside(
      sock, [&](Vector3 p) { return std::abs(p.y - middle) - 0.014f; }, Patch::Fabric);
  if (p_look.outfit == AthleteOutfit::IceGoalkeeper) {
    const Vector3 centre = (f.knee + f.ankle) * 0.5f + Vector3{0.010f, 0.030f, 0.092f};
    Surface pad = Grow(
        [&](Vector3 p) {
          const float board = Box(p, centre, {0.138f, 0.285f, 0.040f}, 0.034f);
          return Blend(board, Rod(p, f.knee + Vector3{0, 0, 0.02f}, f.ankle + Vector3{0, 0.08f, 0.02f}, 0.085f, 0.070f),
                       0.03f);
        },
        Bounds{centre, {0.17f, 0.32f, 0.17f}}, 0.0150f, 600);
    Paint(pad, Patch::White);
    // Colours both edges of the pad, from 0.105 off its centre outwards.
    PaintInside(
        pad, [&](Vector3 p) { return 0.105f - std::abs(p.x - centre.x); }, Patch::Trim);
    sock.Append(pad);
  }
  // Mirrored only now, so that the goalkeeper's pad comes along to the other leg.
  sock.Append(Mirror(sock));
  trousers.Append(sock);
  return trousers;
}

// Shapes one skate round the origin, then places it at the ankle, and mirrors it last, since the
// other foot lies across the body's middle.
Surface GrowSkates(AthleteBuild p_build) {
  const Figure& f = Figure::Of(p_build);
  const float size = p_build == AthleteBuild::Man ? 1.0f : 0.91f;
  // In a shoe's own axes: z to the toes from below the ankle, whose blade goes below the ground of other shoes.
  const Field boot = [](Vector3 p) {
    float d = Ellipsoid(p, {0.002f, 0.040f, 0.140f}, {0.048f, 0.040f, 0.082f});
    d = Blend(d, Rod(p, {0, 0.048f, -0.028f}, {0.001f, 0.044f, 0.120f}, 0.042f, 0.041f), 0.030f);
    return Blend(d, Rod(p, {0, 0.060f, -0.018f}, {0, 0.190f, -0.026f}, 0.046f, 0.054f), 0.030f);
  };
  Surface skate = Grow(boot, Bounds::FromCorners({-0.08f, 0, -0.10f}, {0.08f, 0.22f, 0.24f}), 0.0085f, 600);
  // The top edge slopes up towards the toes, by 0.015 for each 0.1 of z, and the underside is cut
  // flat at 0.010, where the sole covers it.
  skate = Cut(skate, [](Vector3 p) { return std::max(p.y - 0.180f - 0.15f * p.z, 0.010f - p.y); });
  AddHems(skate, 0.009f);
  Paint(skate, Patch::Fabric);
  PaintInside(
      skate, [](Vector3 p) { return 0.108f + 0.25f * std::abs(p.x) - p.z; }, Patch::Trim);
  const auto along = [&](float p_height, float p_from, float p_until, float p_halfWidth, float p_halfHeight,
                         Patch p_patch) {
    const float middle = (p_from + p_until) / 2;
    AddTube(skate, {{0, p_height, p_from}, {0, p_height - 0.001f, middle}, {0, p_height, p_until}},
            {Vector3::Up(), p_halfWidth, p_halfHeight, 8, false, UvOf(p_patch)});
  };
  along(0.012f, -0.066f, 0.196f, 0.038f, 0.008f, Patch::Dark);  // sole
  // The two holders span heights from -0.026 to 0.010, so they reach into the sole, which starts
  // at 0.004, and into the blade, which ends at -0.012.
  along(-0.008f, -0.060f, 0.035f, 0.011f, 0.018f, Patch::White);
  along(-0.008f, 0.095f, 0.185f, 0.011f, 0.018f, Patch::White);
  along(-0.030f, -0.078f, 0.212f, 0.004f, 0.018f, Patch::Dark);
  // Height is left out, so that a toe lower than the ankle doesn't tilt the skate.
  const Vector3 ahead = Vector3{f.toe.x - f.ankle.x, 0, f.toe.z - f.ankle.z}.Normalised();
  skate.Turn(Matrix4::Placement({f.ankle.x, 0, f.ankle.z}, Quaternion::LookRotation(ahead), Vector3::One() * size));
  skate.Append(Mirror(skate));
  return skate;
}

}  // namespace orlax::athlete
