/*
 * Makes the helmets of three sports and the bars before their faces. A shell is grown from a
 * field, opened by a second one that is above zero where nothing should be left, and then painted.
 * Bars are given by their half on one side, mirrored, and built in the head's measures; at the end
 * their corners go through HeadFrame::ToBody, so that they follow the face's width and length as
 * the shell does. For a distant view flat ribbons replace the tubes.
 */
#include "tracked_players/body/Clothes.h"
#include "tracked_players/body/Head.h"
#include "tracked_players/body/HeadShape.h"

namespace orlax::athlete {

namespace {

/// A bar before the face, by the half of it that runs from the middle to the helmet.
std::vector<Vector3> BothHalves(const std::vector<Vector3>& p_half) {
  // Mirrors the half from its end to the middle, then adds it as it is. A first point at x = 0
  // would come twice and is dropped once: 4 points make 7. The half must not be empty.
  std::vector<Vector3> path;
  for (auto p = p_half.rbegin(); p != p_half.rend(); ++p) path.push_back({-p->x, p->y, p->z});
  if (p_half.front().x == 0) path.pop_back();
  path.insert(path.end(), p_half.begin(), p_half.end());
  return path;
}
void AddBar(Surface& p_surface, const std::vector<Vector3>& p_half, float p_thickness, Patch p_patch) {
  AddTube(p_surface, BothHalves(p_half), {Vector3::Up(), p_thickness, p_thickness, 6, false, UvOf(p_patch)});
}
/// A white bar without depth.
void AddRibbon(Surface& p_surface, const std::vector<Vector3>& p_half, float p_thickness) {
  const std::vector<Vector3> path = BothHalves(p_half);
  for (std::size_t i = 0; i < path.size(); ++i) {
    // Each point of the path adds two corners, the lower one first, and b is the lower one's
    // index. From the second point on, b - 2 and b - 1 are the pair before it, which closes a
    // quad.
    const auto b = static_cast<std::uint32_t>(p_surface.positions.size());
    for (const float side : {-0.5f, 0.5f}) {
      p_surface.positions.push_back(path[i] + Vector3{0, side * p_thickness, 0});
      // Points straight away from the head's upright axis, so a path must not touch that axis.
      p_surface.normals.push_back(Vector3{path[i].x, 0, path[i].z}.Normalised());
      p_surface.colors.push_back(Color::White());
      p_surface.uvs.push_back(UvOf(Patch::White));
    }
    if (i > 0) p_surface.indices.insert(p_surface.indices.end(), {b - 2, b + 1, b, b - 2, b - 1, b + 1});
  }
}
// Whatever its height and reach, a bar ends 104 mm aside at z = 0.040 and 12 mm above its middle.
std::vector<Vector3> FootballBar(float p_height, float p_out) {
  return {{0, p_height, p_out},
          {0.040f, p_height, p_out - 0.010f},
          {0.078f, p_height + 0.004f, p_out - 0.050f},
          {0.104f, p_height + 0.012f, 0.040f}};
}
std::vector<Vector3> MaskBar(float p_height) {
  // Above the middle between the ears the bars draw back with the brow: at 50 mm from 138 to 133
  // mm.
  const float out = 0.138f - 0.10f * std::max(p_height, 0.0f);
  return {{0, p_height, out}, {0.032f, p_height, out - 0.007f}, {0.066f, p_height, out - 0.042f}};
}
void AddUpright(Surface& p_surface, Vector3 p_from, Vector3 p_to, float p_thickness, Patch p_patch) {
  for (const float side : {1.0f, -1.0f}) {
    AddTube(p_surface, {{side * p_from.x, p_from.y, p_from.z}, {side * p_to.x, p_to.y, p_to.z}},
            {Vector3::Forward(), p_thickness, p_thickness, 6, false, UvOf(p_patch)});
    // A bar in the middle is its own mirror image and would otherwise be built twice.
    if (p_from.x == 0) return;
  }
}

/// In the head's own measures.
float IceShell(Vector3 p) {
  // The shell keeps 21.5 mm from the skull to leave room for padding and head, and bulges over the
  // ears.
  const float crown = Skull(p) - 0.0215f;
  return Blend(crown, Ellipsoid(p, {0.072f, 0.004f, -0.008f}, {0.030f, 0.042f, 0.042f}), 0.020f);
}
float IceEdge(Vector3 p) {
  // The lower edge is 34 mm below the middle at ears and back, and climbs to 58 mm above it
  // between z = 30 and 75 mm, which frees the face.
  return LerpUnclamped(-0.034f, 0.058f, SmoothStep(0, 1, (p.z - 0.030f) / 0.045f));
}

float FootballShell(Vector3 p) {
  const float crown = Ellipsoid(p, {0, 0.040f, -0.010f}, {0.116f, 0.122f, 0.136f});
  return Blend(crown, Ellipsoid(p, {0.050f, -0.040f, 0.006f}, {0.058f, 0.060f, 0.078f}), 0.040f);
}

float MaskShell(Vector3 p) {
  const float crown = Ellipsoid(p, {0, 0.030f, -0.010f}, {0.108f, 0.122f, 0.130f});
  return Blend(crown, Ellipsoid(p, {0, -0.050f, 0.030f}, {0.086f, 0.094f, 0.104f}), 0.050f);
}

}  // namespace

Surface GrowHelmet(const AthleteLook& p_look) {
  const HeadFrame frame(p_look);
  // The order counts: hems are added once the cut has made an edge, and Paint covers the whole
  // shell, so stripes must be painted after this returns.
  const auto grow = [&](float (*p_shell)(Vector3), const auto& p_outside) {
    Surface shell = Grow(frame.Wrap(p_shell), frame.Box({-0.14f, -0.17f, -0.17f}, {0.14f, 0.19f, 0.17f}), 0.0100f, 900);
    shell = Cut(shell, frame.Wrap(p_outside));
    AddHems(shell, 0.012f);
    Paint(shell, Patch::Fabric);
    return shell;
  };
  Surface helmet;
  if (p_look.headwear == AthleteHeadwear::IceHelmet) {
    helmet = grow(IceShell, [](Vector3 p) { return IceEdge(p) - p.y; });
    // As points are folded, one stripe of 10 mm becomes two, 34 mm to either side of the middle.
    PaintInside(helmet, frame.Wrap([](Vector3 p) { return std::max(std::abs(p.x - 0.034f) - 0.005f, 0.07f - p.y); }),
                Patch::Dark);
  } else if (p_look.headwear == AthleteHeadwear::FootballHelmet) {
    helmet = grow(FootballShell, [](Vector3 p) {
      // Open from the brows to below the chin
      const float face = std::min(0.052f - p.y, p.z - 0.036f - 0.25f * std::max(-p.y - 0.02f, 0.0f));
      // Cut removes what is above zero. So min asks for every condition of the face's opening, and
      // max then adds whatever is below the lower edge.
      return std::max({face, -0.088f - p.y});
    });
    PaintInside(helmet, frame.Wrap([](Vector3 p) { return std::max(p.x - 0.012f, 0.04f - p.y); }), Patch::Trim);
  } else {
    helmet = grow(MaskShell, [](Vector3 p) {
      const float face =
          std::min({0.056f - p.x - 0.2f * std::max(-p.y, 0.0f), 0.066f - p.y, p.y + 0.072f, p.z - 0.02f});
      // Behind the ears the mask ends at -60 mm, but in front it goes down to -130 mm to cover the
      // throat.
      return std::max({face, -0.130f - p.y, p.z < 0 ? -0.060f - p.y : -1.0f});
    });
    PaintInside(helmet, frame.Wrap([](Vector3 p) { return std::max(p.y + 0.03f, 0.056f - p.x); }), Patch::Trim);
  }
  return helmet;
}

Surface GrowFaceGuard(const AthleteLook& p_look) {
  Surface bars;
  if (p_look.headwear == AthleteHeadwear::IceHelmet) {
    AddBar(bars,
           {{0, -0.122f, 0.062f}, {0.034f, -0.112f, 0.052f}, {0.066f, -0.070f, 0.022f}, {0.086f, -0.024f, 0.004f}},
           0.0035f, Patch::Dark);
  } else if (p_look.headwear == AthleteHeadwear::FootballHelmet) {
    for (const auto& [height, out] : {std::pair{-0.030f, 0.158f}, {-0.066f, 0.160f}, {-0.098f, 0.146f}}) {
      // The bars end at the same place aside but reach out differently, the lowest one least, to
      // follow the chin.
      AddBar(bars, FootballBar(height, out), 0.0052f, Patch::White);
    }
    AddUpright(bars, {0.026f, -0.030f, 0.154f}, {0.024f, -0.098f, 0.142f}, 0.0050f, Patch::White);
    AddUpright(bars, {0.090f, 0.060f, 0.060f}, {0.084f, -0.026f, 0.104f}, 0.0050f, Patch::White);
  } else if (p_look.headwear == AthleteHeadwear::IceMask) {
    for (const float height : {0.050f, -0.006f, -0.030f, -0.054f}) {
      AddBar(bars, MaskBar(height), 0.0036f, Patch::White);
    }
    // With 0 a single upright is made and with 0.030 a pair, three in all.
    for (const float aside : {0.0f, 0.030f}) {
      AddUpright(bars, {aside, 0.070f, 0.124f}, {aside, -0.076f, 0.134f - 0.2f * aside}, 0.0036f, Patch::White);
    }
  }
  const HeadFrame frame(p_look);
  // Other headwear leaves bars empty, and an empty surface is returned.
  for (Vector3& p : bars.positions) p = frame.ToBody(p);
  return bars;
}

// Uses the bars' own heights or nearby ones, so that the guard hardly shifts when it takes the
// place of the real one.
Surface GrowFaceGuardFromAfar(const AthleteLook& p_look, float p_thickness) {
  Surface bars;
  // Three football bars are 34 mm apart, which leaves 14 mm between ribbons of 20 mm. Two are 52
  // mm apart and leave 32 mm.
  const bool isFew = p_thickness > 0.02f;  // or no face would be left between them
  if (p_look.headwear == AthleteHeadwear::FootballHelmet) {
    AddRibbon(bars, FootballBar(isFew ? -0.038f : -0.030f, 0.158f), p_thickness);
    if (!isFew) AddRibbon(bars, FootballBar(-0.064f, 0.160f), p_thickness);
    AddRibbon(bars, FootballBar(isFew ? -0.090f : -0.098f, 0.146f), p_thickness);
  } else if (p_look.headwear == AthleteHeadwear::IceMask) {
    // These stay three at any thickness, 44 mm apart.
    for (const float height : {0.040f, -0.004f, -0.048f}) AddRibbon(bars, MaskBar(height), p_thickness);
  }
  const HeadFrame frame(p_look);
  for (Vector3& p : bars.positions) p = frame.ToBody(p);
  return bars;
}

}  // namespace orlax::athlete
