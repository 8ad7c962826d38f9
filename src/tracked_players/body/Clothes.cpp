/*
 * Turns signed distance fields, negative inside the cloth, into painted surfaces for tops and
 * bottoms. A field is put together from lofts and the body's own fields, `Grow` makes a closed
 * surface of it, `Cut` removes what lies where its field is positive, and `AddHems` and the paint
 * finish the edges. The shirt's field takes in the same `LowerCloth` that the shorts and skirt are
 * grown from, so a change to either shows in both. Covered outfits leave early for the jersey and
 * the trousers. Most fields fold the point to the right side first, but folds of cloth get the
 * unfolded one.
 */
#include "tracked_players/body/Clothes.h"

#include <cmath>

#include "tracked_players/body/BodyFields.h"

namespace orlax::athlete {

namespace {

using Section = Loft::Section;

/// Cloth that hangs from the shoulders and gathers at the waist: drawn-out folds from the arms down to the other side,
/// narrow ridges with wide valleys between them.
float Drapes(Vector3 p, float p_depth) {
  // Cubing makes the ridges narrow: halfway up the wave, 0.5 becomes 0.125, while the crest stays
  // 1.
  const auto ridge = [](float p_phase) {
    const float wave = 0.5f + 0.5f * std::sin(p_phase);
    return wave * wave * wave;
  };
  const float side = std::abs(p.x);
  // Nothing at 1.20 m and all at 0.98 m; the folds across come in as those running down lose half
  // their strength.
  const float low = SmoothStep(0, 1, (1.20f - p.y) / 0.22f);
  // The sine takes the signed x, so both sides differ slightly. That is lost if a caller passes a
  // folded point.
  const float down = ridge(side * 48.0f + p.y * 26.0f + std::sin(p.y * 11.0f + p.x * 5.0f) * 1.5f + p.z * 9.0f);
  const float across = ridge(p.y * 62.0f - side * 22.0f + std::sin(p.x * 13.0f + 1.0f) * 1.3f + p.z * 14.0f);
  // Negative, so folds only add cloth outward. Low down both kinds can meet, giving up to 1.5
  // times the depth.
  return -p_depth * (down * (1.0f - 0.5f * low) + across * low);
}

// Half widths and depths of a shirt that hangs from the chest: height above the ground, side, front, back.
constexpr std::array<Section, 11> ManShirt{{
    {0.860f, 0.187f, 0.187f, 0.124f, 0.140f},
    {0.930f, 0.185f, 0.185f, 0.122f, 0.138f},
    {1.010f, 0.179f, 0.179f, 0.117f, 0.129f},
    {1.090f, 0.171f, 0.171f, 0.114f, 0.113f},
    {1.170f, 0.168f, 0.168f, 0.117f, 0.107f},
    {1.260f, 0.175f, 0.175f, 0.126f, 0.113f},
    {1.345f, 0.188f, 0.188f, 0.134f, 0.124f},
    {1.400f, 0.192f, 0.192f, 0.128f, 0.128f},
    {1.445f, 0.184f, 0.184f, 0.112f, 0.126f},
    {1.485f, 0.162f, 0.162f, 0.088f, 0.114f},
    {1.520f, 0.110f, 0.110f, 0.066f, 0.096f},
}};
constexpr std::array<Section, 11> WomanShirt{{
    {0.860f, 0.176f, 0.176f, 0.104f, 0.130f},
    {0.930f, 0.175f, 0.175f, 0.104f, 0.130f},
    {0.985f, 0.166f, 0.166f, 0.101f, 0.114f},
    {1.040f, 0.150f, 0.150f, 0.095f, 0.092f},
    {1.110f, 0.139f, 0.139f, 0.094f, 0.083f},
    {1.180f, 0.143f, 0.143f, 0.102f, 0.090f},
    {1.260f, 0.155f, 0.155f, 0.112f, 0.107f},
    {1.318f, 0.160f, 0.160f, 0.106f, 0.110f},
    {1.362f, 0.155f, 0.155f, 0.094f, 0.108f},
    {1.400f, 0.138f, 0.138f, 0.076f, 0.097f},
    {1.435f, 0.095f, 0.095f, 0.056f, 0.080f},
}};

// Along the thigh: inner side, outer side, front, back.
constexpr std::array<Section, 8> ShortsLeg{{
    {-0.110f, 0.040f, 0.050f, 0.050f, 0.060f},
    {-0.040f, 0.078f, 0.080f, 0.088f, 0.098f},
    {0.030f, 0.092f, 0.092f, 0.102f, 0.111f},
    {0.110f, 0.092f, 0.097f, 0.107f, 0.111f},
    {0.200f, 0.088f, 0.099f, 0.108f, 0.106f},
    {0.290f, 0.086f, 0.100f, 0.108f, 0.102f},
    {0.420f, 0.086f, 0.102f, 0.110f, 0.102f},
    {0.500f, 0.086f, 0.104f, 0.112f, 0.102f},
}};
// Heights as for the shirts. The lowest row lies below the cut at 0.735 m, so that the cut leaves
// an open edge.
constexpr std::array<Section, 6> Skirt{{
    {0.700f, 0.232f, 0.232f, 0.182f, 0.200f},
    {0.780f, 0.216f, 0.216f, 0.163f, 0.184f},
    {0.860f, 0.196f, 0.196f, 0.138f, 0.162f},
    {0.930f, 0.181f, 0.181f, 0.110f, 0.134f},
    {0.990f, 0.163f, 0.163f, 0.101f, 0.112f},
    {1.040f, 0.146f, 0.146f, 0.094f, 0.090f},
}};

/// Shorts or skirt. The shirt, which falls over them, is made to fit around.
class LowerCloth {
 public:
  LowerCloth(const BodyFields& p_body, AthleteOutfit p_outfit)
      : _body(p_body),
        _isSkirt(HasSkirt(p_body.build, p_outfit)),
        _leg(p_body.figure.hip, p_body.figure.knee - p_body.figure.hip, Vector3::Forward(), ShortsLeg, 2.2f),
        _skirt({}, Vector3::Up(), Vector3::Forward(), Skirt) {}

  float operator()(Vector3 p0) const {
    if (_isSkirt) {
      // Pleats start at 0.90 m and reach their full 7.5 mm at 0.75 m. Their number around must
      // stay whole, or the wave would break at the back, where the angle jumps.
      const float pleats = SmoothStep(0, 1, (0.90f - p0.y) / 0.15f) * 0.0075f;
      return _skirt(p0) + std::sin(std::atan2(p0.x, p0.z) * 18.0f) * pleats;
    }
    const Vector3 p = BodyFields::Fold(p0);
    // The other leg is near at the crotch, where the two blend.
    const float legs = Blend(_leg(p), _leg({-p.x, p.y, p.z}), 0.030f);
    // The trunk is widened by 1 cm and joined to the legs, which closes the seat.
    const float d = Blend(legs, _body.Trunk(p) - 0.010f, 0.040f);
    const float low = SmoothStep(0, 1, (_body.figure.hip.y - 0.03f - p.y) / 0.10f);
    const float outside = SmoothStep(0, 1, (p.x - 0.09f) / 0.05f);  // between the legs a fold would stick out
    return d + Drapes(p0, 0.0060f * low * outside);
  }

 private:
  // Only a reference: the body has to outlive the cloth.
  const BodyFields& _body;
  bool _isSkirt;
  Loft _leg, _skirt;
};

/// A shirt's collar: it stands around the neck and lies down on the shirt, with two points in front.
Surface MakeCollar(const Figure& p_figure, const Field& p_shirt) {
  constexpr std::uint32_t around = 44, out = 7;
  const Vector3 middle{0, 0, p_figure.neck.z + 0.006f};
  Surface collar;
  // Maps the strip to space: `p_around` runs around the neck from 13 to 347 degrees, leaving a gap
  // of 26 degrees in front, and `p_out` from the fold (0) to the outer edge (1).
  const auto place = [&](float p_around, float p_out) {
    const float turn = LerpUnclamped(13.0f, 347.0f, p_around) * DegreesToRadians;
    const float front = SmoothStep(0, 1, (std::cos(turn) - 0.55f) / 0.42f);
    const Vector3 way{std::sin(turn), 0, std::cos(turn)};
    // The fold runs around the neck, lower in front.
    const float fold = 0.060f + 0.012f * std::abs(way.z) + 0.006f * front;
    const float reach = fold + p_out * (0.036f - 0.017f * front);  // the chest falls away steeply
    Vector3 p = middle + way * reach;
    p.y = p_figure.neck.y + 0.075f - 0.062f * (0.5f + 0.5f * std::cos(turn)) - p_out * 0.020f;
    const float height = p.y;
    p.y = 1.62f;
    // Comes down from above the shirt until 4.5 mm are left. Steps are shorter than the field's
    // value because blends and folds make it no exact distance.
    for (int i = 0; i < 40 && p_shirt(p) > 0.0045f; ++i) p.y -= std::max(p_shirt(p) * 0.7f, 0.0004f);
    // At the fold the collar stands at its own height, from 0.4 outward it lies on the shirt, and
    // halfway, at 0.2, it is midway between. The maximum keeps it from sinking into the shirt.
    p.y = std::max(p.y, LerpUnclamped(height, p.y, SmoothStep(0, 1, p_out * 2.5f)));
    return p;
  };
  for (std::uint32_t i = 0; i <= around; ++i) {
    for (std::uint32_t k = 0; k <= out; ++k) {
      const float u = static_cast<float>(i) / around, v = static_cast<float>(k) / out;
      // Normals come from neighbouring places, held within the strip so that its borders work too.
      const Vector3 along = place(std::min(u + 0.01f, 1.0f), v) - place(std::max(u - 0.01f, 0.0f), v);
      const Vector3 down = place(u, std::min(v + 0.06f, 1.0f)) - place(u, std::max(v - 0.06f, 0.0f));
      Vector3 normal = Cross(along, down).Normalised();
      if (normal.y < 0) normal = -normal;
      collar.positions.push_back(place(u, v));
      collar.normals.push_back(normal);
      collar.colors.push_back(Color::White());
      if (i == 0 || k == 0) continue;
      // Corners are stored in rows of eight, so `b` is the same corner one row back. For i = k = 1
      // that gives d = 9, b = 1 and the triangles 0, 9, 1 and 0, 8, 9.
      const std::uint32_t d = i * (out + 1) + k, b = d - out - 1;
      collar.indices.insert(collar.indices.end(), {b - 1, d, b, b - 1, d - 1, d});
    }
  }
  Paint(collar, Patch::Trim);
  AddHems(collar, 0.004f);
  return collar;
}

}  // namespace

Vector2 UvOf(Patch p_patch) {
  // The middle of the patch's column, half a column away from its neighbours: index 2 gives 2.5 /
  // PatchCount.
  return {(static_cast<float>(p_patch) + 0.5f) / PatchCount, 0.5f};
}

// Replaces all coordinates, so it has to come before `PaintInside` and before other patches are
// appended.
void Paint(Surface& p_surface, Patch p_patch) {
  p_surface.uvs.assign(p_surface.positions.size(), UvOf(p_patch));
}

void PaintInside(Surface& p_surface, const Field& p_field, Patch p_patch) {
  PaintInside(p_surface, p_field, [&](Surface& p_inside) { Paint(p_inside, p_patch); });
}

float ArmHole(AthleteBuild p_build, Vector3 p) {
  const Vector3 q = p - Figure::Of(p_build).shoulder;
  return Blend(q.x + 0.046f, q.y + 0.170f, 0.060f);
}

float SleeveLength(AthleteBuild p_build, AthleteOutfit p_outfit) {
  if (p_build == AthleteBuild::Man) return 0.205f;
  return p_outfit == AthleteOutfit::Tennis ? 0.095f : 0.190f;
}

float HemHeight(AthleteBuild p_build, AthleteOutfit p_outfit) {
  // 2 cm above the skirt's own hem at 0.735 m, which therefore hides them.
  if (HasSkirt(p_build, p_outfit)) return 0.755f;  // of the tights
  return Figure::Of(p_build).knee.y + (p_outfit == AthleteOutfit::Basketball ? 0.075f : 0.108f);
}

float SockHeight(AthleteBuild p_build, AthleteOutfit p_outfit) {
  const Figure& figure = Figure::Of(p_build);
  const bool isLong = p_outfit == AthleteOutfit::Football || p_outfit == AthleteOutfit::AmericanFootball;
  // Measured up from the ankle; long ones end 5.5 cm below the knee.
  return isLong ? figure.knee.y - figure.ankle.y - 0.055f : 0.13f;
}

Surface GrowTop(const AthleteLook& p_look) {
  if (IsCovered(p_look.outfit)) return GrowJersey(p_look);
  const AthleteBuild build = p_look.build;
  const BodyFields& body = BodyFields::Of(build);
  const Figure& f = body.figure;
  const bool isMan = build == AthleteBuild::Man, isVest = p_look.outfit == AthleteOutfit::Basketball;
  const Loft cloth({}, Vector3::Up(), Vector3::Forward(), isMan ? ManShirt : WomanShirt, 2.3f);
  const Vector3 arm = (f.elbow - f.shoulder).Normalised();
  const Vector3 armFront = body.bones[BoneIndex::UpperArm].rotation.Forward();
  const float wide = isMan ? 1.0f : 0.80f;
  // Stations go on to 0.26 m, beyond the longest sleeve of 0.205 m, so that the cut meets a tube
  // and not its closed end.
  const std::array<Section, 5> sleeveSections{{
      {-0.030f, 0.040f * wide, 0.040f * wide, 0.036f * wide, 0.020f * wide},
      {0.010f, 0.061f * wide, 0.061f * wide, 0.056f * wide, 0.048f * wide},
      {0.070f, 0.068f * wide, 0.068f * wide, 0.064f * wide, 0.062f * wide},
      {0.160f, 0.066f * wide, 0.067f * wide, 0.066f * wide, 0.060f * wide},
      {0.260f, 0.068f * wide, 0.069f * wide, 0.070f * wide, 0.058f * wide},
  }};
  const Loft sleeve(f.shoulder, arm, armFront, sleeveSections);
  const float hem = isMan ? 0.895f : 0.905f, sleeveLength = SleeveLength(build, p_look.outfit);
  const LowerCloth lower(body, p_look.outfit);

  const Field shirt = [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    float d = Blend(cloth(p), body.Trunk(p) - 0.0075f, 0.02f);
    if (!isVest) d = Blend(d, sleeve(p), 0.070f);
    // Keeps the shirt 12 mm outside the shorts or skirt. Above 0.945 m that influence fades: at
    // 1.08 m they count as about 46 mm smaller, so the limit there leaves no visible step.
    if (p.y < 1.08f) d = Blend(d, lower(p) - 0.0120f + 0.06f * SmoothStep(0, 1, (p.y - 0.945f) / 0.15f), 0.030f);
    // Tight down to 10 cm below the shoulder, fully loose at 35 cm; sleeves get half on top, hence
    // the cap below.
    const float loose = SmoothStep(0, 1, (f.shoulder.y - 0.10f - p.y) / 0.25f) + (p.x > f.shoulder.x ? 0.5f : 0.0f);
    return d + Drapes(p0, (isMan ? 0.0065f : 0.0035f) * std::min(loose, 1.0f));
  };
  Surface top =
      Grow(shirt, Bounds::FromCorners({-0.42f, hem - 0.03f, -0.18f}, {0.42f, f.neck.y + 0.06f, 0.18f}), 0.0130f, 2200);

  const Vector3 collar = f.neck + (isMan ? Vector3{0, 0.038f, 0.024f} : Vector3{0, 0.040f, 0.034f});
  const Vector3 opening = isVest  ? Vector3{0.092f, 0.085f, 0.098f}
                          : isMan ? Vector3{0.078f, 0.056f, 0.088f}
                                  : Vector3{0.084f, 0.066f, 0.086f};
  // How far a point is beyond the sleeve's end; the trunk, which also lies below, doesn't count.
  const auto beyondSleeve = [&](Vector3 p, float p_length) {
    // The length cancels out for the vest: the cut passes the sleeve's length and gets the armhole
    // itself, the trim passes 16 mm less and gets a border that wide.
    if (isVest) return ArmHole(build, p) + sleeveLength - p_length;
    const Vector3 q = p - f.shoulder;
    const float along = Dot(q, arm);
    // Both must be positive: past the end and near the arm's axis. A man's point 4.5 cm past the
    // end and 5 cm off the axis gives 0.035 and goes.
    return std::min(along - p_length, (isMan ? 0.085f : 0.063f) - (q - arm * along).Length());
  };
  const Field edges = [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    // The maximum joins all that is to be removed. The cosine makes the hem dip at the sides: a
    // man's is at 0.905 m in the middle and about 0.886 m at x = 0.187.
    return std::max(
        {hem + 0.010f * std::cos(p.x * 14.0f) - p.y, beyondSleeve(p, sleeveLength), -Ellipsoid(p, collar, opening)});
  };
  Paint(top, Patch::Fabric);
  top = Cut(top, edges);
  AddHems(top, 0.009f);
  PaintInside(
      top,
      [&](Vector3 p0) {
        const Vector3 p = BodyFields::Fold(p0);
        return std::min(Ellipsoid(p, collar, opening) - 0.012f, -beyondSleeve(p, sleeveLength - 0.016f));
      },
      Patch::Trim);
  // A panel down each side, wider toward the hem
  const float armpit = f.shoulder.y - 0.135f;
  PaintInside(
      top,
      [&](Vector3 p) {
        // Half the width: 2.2 cm at the armpit, about 4.4 cm when 40 cm below it.
        const float width = 0.022f + 0.14f * (armpit - p.y) * (armpit - p.y);
        return std::max({std::abs(p.z + 0.008f) - width, p.y - armpit, 0.09f - std::abs(p.x)});
      },
      Patch::Trim);

  if (isMan && p_look.outfit == AthleteOutfit::Tennis) top.Append(MakeCollar(f, shirt));

  const Vector3 forearm = (f.wrist - f.elbow).Normalised();
  const Vector3 middle = f.wrist - forearm * WristbandMiddle;
  const float half = p_look.outfit == AthleteOutfit::Football ? 0.014f : 0.036f;
  Surface band = Grow(
      [&](Vector3 p) {
        return BlendCommon(body.Forearm(p) - 0.0050f, std::abs(Dot(p - middle, forearm)) - half, 0.008f);
      },
      Bounds{middle, Vector3::One() * 0.075f}, 0.0062f, 240);
  // Drops the part more than 2 mm inside the arm, leaving only the outer shell.
  band = Cut(band, [&](Vector3 p) { return -(body.Forearm(p) + 0.002f); });
  Paint(band, Patch::White);
  // The forearm's field describes the right side only, so the left band is a copy, made after
  // painting to have its colour.
  band.Append(Mirror(band));
  top.Append(band);
  return top;
}

Surface GrowBottom(const AthleteLook& p_look) {
  if (IsCovered(p_look.outfit)) return GrowTrousers(p_look);
  const BodyFields& body = BodyFields::Of(p_look.build);
  const float hem = HemHeight(p_look.build, p_look.outfit);
  const LowerCloth lower(body, p_look.outfit);
  if (!HasSkirt(p_look.build, p_look.outfit)) {
    // The waist keeps clear of the shirt that falls over it. A woman's ends higher.
    const float higher = p_look.build == AthleteBuild::Man ? 0 : 0.010f;
    // Draws the waist in by up to 35 mm, complete just below the cut. A man's shorts end at 0.928
    // m and his shirt's hem is at most 0.905 m, so at least 2.3 cm overlap.
    const auto waist = [&](Vector3 p) { return 0.035f * SmoothStep(0, 1, (p.y - 0.882f - higher) / 0.045f); };
    Surface shorts = Grow([&](Vector3 p) { return lower(p) + waist(p); },
                          Bounds::FromCorners({-0.26f, hem - 0.05f, -0.18f}, {0.26f, 1.06f, 0.18f}), 0.0170f, 1800);
    Paint(shorts, Patch::Fabric);
    const auto fromHem = [&](Vector3 p) { return hem - 0.035f * (std::abs(p.x) - 0.11f) - p.y; };
    shorts = Cut(shorts, [&](Vector3 p) { return std::max(fromHem(p), p.y - 0.928f - higher); });
    AddHems(shorts, 0.022f);
    PaintInside(
        shorts,
        [&](Vector3 p) {
          return std::max(std::abs(p.z + 0.01f) - 0.016f, 0.13f - std::abs(p.x));  // a stripe along the outer seam
        },
        Patch::Trim);
    return shorts;
  }

  // Drawn in from 0.915 m, the highest point of a woman's shirt hem, so that the waist stays
  // beneath it.
  Surface skirt = Grow([&](Vector3 p) { return lower(p) + 0.012f * SmoothStep(0, 1, (p.y - 0.915f) / 0.045f); },
                       Bounds::FromCorners({-0.27f, 0.70f, -0.24f}, {0.27f, 1.02f, 0.22f}), 0.0140f, 1800);
  Paint(skirt, Patch::Fabric);
  skirt = Cut(skirt, [&](Vector3 p) { return std::max(0.735f - p.y, p.y - 0.965f); });
  AddHems(skirt, 0.010f);
  PaintInside(
      skirt, [&](Vector3 p) { return p.y - 0.750f; }, Patch::Trim);

  Surface tights = Grow(
      [&](Vector3 p0) {
        const Vector3 p = BodyFields::Fold(p0);
        return Blend(body.Leg(p), body.Trunk(p), 0.03f) - 0.0045f;
      },
      Bounds::FromCorners({-0.22f, hem - 0.03f, -0.17f}, {0.22f, 0.92f, 0.17f}), 0.0170f, 600);
  Paint(tights, Patch::Fabric);
  // The upper edge ends well below the skirt's at 0.965 m and stays covered.
  tights = Cut(tights, [&](Vector3 p) { return std::max(hem - p.y, p.y - 0.88f); });
  AddHems(tights, 0.006f);
  skirt.Append(tights);
  return skirt;
}

}  // namespace orlax::athlete
