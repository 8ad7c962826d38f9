/*
 * Makes caps, visors and headbands, and hands helmets on to GrowHelmet. Brim and headband are
 * built corner by corner in the head's measures and must pass once through onHead, which places
 * them on the body. The cap is grown from a field through HeadFrame::Wrap and is in the body's
 * metres from the start, so that just its brim takes that step. Its seams and crest are painted
 * before the brim is added, and so don't reach it.
 */
#include <array>
#include <cmath>

#include "tracked_players/body/Clothes.h"
#include "tracked_players/body/Head.h"
#include "tracked_players/body/HeadShape.h"

namespace orlax::athlete {

namespace {

// Two grids of 21 by 6 corners, one for each face, share their shape but not their corners, so
// that each has its own normals and colour.
Surface MakeBrim() {
  constexpr int across = 20;
  constexpr int out = 5;
  Surface brim;
  for (const float side : {1.0f, -1.0f}) {  // its upper face, then the lower one
    // The lower face's indices must begin after the upper one's 126 corners.
    const auto first = static_cast<std::uint32_t>(brim.positions.size());
    const auto place = [&](float p_across, float p_out) {
      const float angle = p_across * 74.0f * DegreesToRadians;
      const float x = std::sin(angle);
      const float z = std::cos(angle);
      const Vector3 inner{0.078f * x, 0, -0.010f + 0.092f * z};
      const Vector3 outer{0.082f * x, 0, 0.020f + 0.134f * z};
      // A crescent, which ends at the temples
      p_out *= 1.0f - 0.97f * std::pow(std::abs(p_across), 3.0f);
      Vector3 p = LerpUnclamped(inner, outer, p_out);
      // The brim drops 16 mm toward its front, and more to the sides: at its outer edge 80 mm
      // aside adds 0.0064 * 3.4, about 22 mm.
      const float fall = p_out * 0.016f + p.x * p.x * 3.4f * (0.4f + 0.6f * p_out);
      // The faces are 3.2 mm apart at the head and meet where p_out is 1, which closes the front
      // edge without a strip of its own.
      p.y = CapEdge({0, 0, 0.080f}) + 0.006f - fall + side * 0.0016f * (1.0f - p_out * p_out * p_out);
      return p;
    };
    for (int i = 0; i <= across; ++i) {
      for (int k = 0; k <= out; ++k) {
        const float u = 2.0f * static_cast<float>(i) / across - 1.0f;
        const float v = static_cast<float>(k) / out;
        constexpr float step = 0.02f;
        // Slopes are measured between neighbours on both sides, so place is also called slightly
        // beyond the grid.
        const Vector3 outward = (place(u, v + step) - place(u, v - step)).Normalised();
        const Vector3 sideways = (place(u + step, v) - place(u - step, v)).Normalised();
        brim.positions.push_back(place(u, v));
        brim.normals.push_back(Cross(outward, sideways).Normalised() * side);
      }
    }
    for (std::uint32_t i = 0; i < across; ++i) {
      for (std::uint32_t k = 0; k < out; ++k) {
        const std::uint32_t a = first + i * (out + 1) + k;
        const std::uint32_t b = a + out + 1;
        // The lower face looks the other way, so its triangles turn the other way too.
        if (side > 0) {
          brim.indices.insert(brim.indices.end(), {a, b + 1, a + 1, a, b, b + 1});
        } else {
          brim.indices.insert(brim.indices.end(), {a, a + 1, b + 1, a, b + 1, b});
        }
      }
    }
  }
  // Its lower face lies in the shade.
  for (const Vector3 normal : brim.normals) brim.colors.push_back(Color::White() * (normal.y > 0 ? 1.0f : 0.7f));
  brim.uvs.assign(brim.positions.size(), UvOf(Patch::Trim));
  return brim;
}

Surface MakeHeadband() {
  // Its cross-section: away from the skull, and up from the band's middle
  constexpr std::array<Vector2, 7> section{{{0.001f, 0.0165f},
                                            {0.0085f, 0.0175f},
                                            {0.0115f, 0.0140f},
                                            {0.0125f, 0},
                                            {0.0115f, -0.0140f},
                                            {0.0085f, -0.0175f},
                                            {0.001f, -0.0165f}}};
  constexpr std::uint32_t around = 56;
  const auto place = [&](float p_turn, std::size_t p_point) {
    // This tilt of 0.16 and the height of 0.056 below are those of AboveHeadband, by which hair is
    // pressed down. They must change together, or the band leaves its groove.
    const Vector3 out{std::sin(p_turn), 0.16f * std::cos(p_turn), std::cos(p_turn)};  // the band's plane is tilted
    const Vector3 middle{0, 0.056f + section[p_point].y, 0};
    float reach = 0.09f;
    // Walks from 9 cm inward, each time by the distance still left to the skull, until the step is
    // close to nothing. Inside the skull that distance is below zero and leads out again.
    for (int step = 0; step < 12; ++step) reach -= Skull(middle + out * reach);
    return middle + out * (reach + section[p_point].x);
  };
  Surface band;
  for (std::uint32_t i = 0; i < around; ++i) {
    const float turn = 2 * Pi * static_cast<float>(i) / around;
    for (std::size_t k = 0; k < section.size(); ++k) {
      // At both ends of the section a neighbour is missing, and the point itself takes its place.
      const Vector3 down = place(turn, std::min(k + 1, section.size() - 1)) - place(turn, k > 0 ? k - 1 : 0);
      const Vector3 along = place(turn + 0.05f, k) - place(turn - 0.05f, k);
      band.positions.push_back(place(turn, k));
      band.normals.push_back(Cross(down, along).Normalised());
      const auto corner = [&](std::size_t p_step, std::size_t p_point) {
        // The last column joins the first again: after 55 comes 0, so that the ring closes without
        // doubled corners.
        return static_cast<std::uint32_t>((i + p_step) % around * section.size() + p_point);
      };
      // A strip lies between a point and the one before it, and the first has none. Its corner is
      // stored already.
      if (k == 0) continue;
      band.indices.insert(band.indices.end(), {corner(0, k - 1), corner(1, k), corner(0, k), corner(0, k - 1),
                                               corner(1, k - 1), corner(1, k)});
    }
  }
  band.colors.assign(band.positions.size(), Color::White());
  band.uvs.assign(band.positions.size(), UvOf(Patch::Fabric));
  return band;
}

}  // namespace

Surface GrowHeadwear(const AthleteLook& p_look) {
  const HeadFrame frame(p_look);
  const auto onHead = [&](Surface p_surface) {
    for (Vector3& p : p_surface.positions) p = frame.ToBody(p);
    return p_surface;
  };
  if (p_look.headwear == AthleteHeadwear::None) return {};
  // Relies on the order of AthleteHeadwear: helmets come last, from IceHelmet on.
  if (p_look.headwear >= AthleteHeadwear::IceHelmet) return GrowHelmet(p_look);
  if (p_look.headwear == AthleteHeadwear::Headband) return onHead(MakeHeadband());
  if (p_look.headwear == AthleteHeadwear::Visor) {
    Surface visor = MakeHeadband();
    Surface brim = MakeBrim();
    // Lifts the brim's root from 52 to 64 mm, into the band, which spans about 51 to 86 mm there.
    for (Vector3& p : brim.positions) p.y += 0.012f;
    visor.Append(brim);
    return onHead(visor);
  }
  Surface cap = Grow(frame.Wrap([](Vector3 p) {
    // Close to the head at its edge, with a front that stands up.
    const float up = SmoothStep(0, 1, (p.y - CapEdge(p)) / 0.045f), ahead = SmoothStep(0, 1, (p.z - 0.02f) / 0.05f);
    // The cap is 4.5 mm off the skull at its edge, 11 mm higher up and 17.5 mm in front. Hair
    // below it is pressed to 2 mm and must stay under that.
    const float crown = Skull(p) - 0.0045f - up * (0.0065f + 0.0065f * ahead);
    return Blend(crown, Ball(p, {0, 0.1445f, -0.014f}, 0.0050f), 0.003f);
  }),
                     frame.Box({-0.11f, -0.02f, -0.14f}, {0.11f, 0.17f, 0.12f}), 0.0070f, 1000);
  cap = Cut(cap, frame.Wrap([](Vector3 p) { return CapEdge(p) - p.y; }));
  AddHems(cap, 0.008f);
  // Has to come before the crest, whose patch it would overwrite.
  cap.uvs.assign(cap.uvs.size(), UvOf(Patch::Fabric));
  // Six panels meet at the button. Without corners along its middle a seam would get lost between those of the cap.
  const auto fromSeam = [](Vector3 p) {
    const float turn = std::atan2(p.x, p.z + 0.014f) / (Pi / 3);
    // The signed way to the nearest seam, in metres. At 70 degrees turn is 1.17, which leaves 10
    // degrees, and 80 mm from the axis that is 14 mm.
    return (turn - std::round(turn)) * (Pi / 3) * std::max(Vector2{p.x, p.z + 0.014f}.Length(), 0.004f);
  };
  PaintInside(cap, frame.Wrap(fromSeam), [](Surface&) {});
  PaintInside(cap, frame.Wrap([&](Vector3 p) { return std::abs(fromSeam(p)) - 0.0012f; }), [](Surface& p_seams) {
    // The factor dims alpha as well, so that is set back to 1.
    for (Color& color : p_seams.colors) color = (color * 0.7f).WithAlpha(1);
  });
  const Field crest = frame.Wrap([](Vector3 p) {
    // A crest 25 mm wide and, as heights count for 0.85, about 29 mm high. The back of the cap is
    // left out.
    return p.z < 0.04f ? 1.0f : Vector2{p.x, (p.y - 0.084f) * 0.85f}.Length() - 0.0125f;
  });
  PaintInside(cap, crest, Patch::Trim);
  cap.Append(onHead(MakeBrim()));
  return cap;
}

}  // namespace orlax::athlete
