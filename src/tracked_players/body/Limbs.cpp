/*
 * Grows the skin that an outfit leaves bare as surfaces around the distance fields of a body, then
 * cuts each to where cloth begins. Arm, hand and leg are made for one side and mirrored; a vest's
 * shoulders are made for both sides at once. A cut keeps the part where its function is negative,
 * so a max of several limits keeps what meets them all and a min what meets one of them. Pieces
 * reach a little under the clothes, so the lengths here have to change together with those of the
 * clothes.
 */
#include "tracked_players/body/Limbs.h"

#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

/// Shoulders and neckline, as far as a vest shows them.
Surface GrowShoulders(const BodyFields& p_body) {
  const Figure& f = p_body.figure;
  const Vector3 arm = (f.elbow - f.shoulder).Normalised();
  const float low = f.shoulder.y - 0.20f;
  Surface shoulders = Grow(
      [&](Vector3 p0) {
        const Vector3 p = BodyFields::Fold(p0);
        return Blend(p_body.Trunk(p), p_body.Arm(p), 0.045f);
      },
      Bounds::FromCorners({-0.36f, low, -0.16f}, {0.36f, f.neck.y + 0.05f, 0.18f}), 0.0120f, 1500);
  return Cut(shoulders, [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    const float neckline = Ellipsoid(p, f.neck + Vector3{0, 0.03f, 0.03f}, {0.13f, 0.12f, 0.14f});
    // Skin stays if it is near the arm hole, with 3 cm to spare, or inside the ellipsoid around
    // the neckline.
    const float covered = std::min(-ArmHole(p_body.build, p) - 0.030f, neckline);
    // Reaches 0.150 down the upper arm, while a vest's arm starts at 0.138: the two overlap by 12
    // mm.
    return std::max({covered, Dot(p - f.shoulder, arm) - 0.150f, low + 0.01f - p.y});
  });
}

}  // namespace

Surface GrowLimbs(const AthleteLook& p_look) {
  if (IsCovered(p_look.outfit)) return {};
  const bool isVest = p_look.outfit == AthleteOutfit::Basketball;
  const BodyFields& body = BodyFields::Of(p_look.build);
  const Figure& f = body.figure;
  const Vector3 upperArm = (f.elbow - f.shoulder).Normalised();
  const Vector3 forearm = (f.wrist - f.elbow).Normalised();
  const float seam = -WristbandMiddle;  // two finenesses meet there, below the band
  // Zero at the wrist and rising toward the hand.
  const auto alongForearm = [&](Vector3 p) { return Dot(p - f.wrist, forearm); };

  const float sleeve = isVest ? 0.138f : SleeveLength(p_look.build) - 0.05f;
  Surface limbs = Grow(
      [&](Vector3 p) { return body.Arm(p); },
      Bounds::FromCorners({f.shoulder.x, f.wrist.y - 0.08f, -0.09f}, {f.wrist.x + 0.08f, f.shoulder.y + 0.06f, 0.12f}),
      0.0110f, 1400);
  limbs =
      Cut(limbs, [&](Vector3 p) { return std::max(alongForearm(p) - seam, sleeve - Dot(p - f.shoulder, upperArm)); });

  // The hand needs far finer cells than the arm, 3.6 mm against 11 mm, hence a surface of its own.
  // Both are cut at the same seam, from opposite sides, so they meet without overlapping.
  Surface hand =
      Grow([&](Vector3 p) { return Join(body.Forearm(p), body.Hand(p), alongForearm(p) + 0.004f, 0.012f); },
           Bounds::FromCorners(f.wrist - Vector3{0.08f, 0.21f, 0.10f}, f.wrist + Vector3{0.20f, 0.08f, 0.12f}), 0.0036f,
           2100);
  limbs.Append(Cut(hand, [&](Vector3 p) { return seam - alongForearm(p); }));

  // The leg goes 7 cm up beyond the hem and 2 cm down into the sock, which hides its open ends.
  const float hem = HemHeight(p_look.build, p_look.outfit) + 0.07f;
  const float sock = f.ankle.y + SockHeight(p_look.build, p_look.outfit) - 0.02f;
  Surface leg = Grow([&](Vector3 p) { return body.Leg(p); },
                     Bounds::FromCorners({0.01f, sock - 0.02f, -0.12f}, {0.24f, hem + 0.02f, 0.12f}), 0.0120f, 1000);
  limbs.Append(Cut(leg, [&](Vector3 p) { return std::max(p.y - hem, sock - p.y); }));

  WarmCreases(limbs);
  limbs.Append(Mirror(limbs));
  // Added after the mirroring, which would otherwise double them.
  if (isVest) limbs.Append(GrowShoulders(body));
  return limbs;
}

}  // namespace orlax::athlete
