#include "tracked_players/body/Head.h"

#include <cmath>

#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

// All of a head is measured in metres from the middle between the ears, for a man: x to the side, y up, z to the face.

constexpr Vector3 EyeCentre{0.0315f, 0.013f, 0.0700f};
constexpr float EyeRadius = 0.0128f;

struct HeadFrame {
  Vector3 origin;
  float size;

  explicit HeadFrame(AthleteBuild p_build)
      : origin(Figure::Of(p_build).head +
               (p_build == AthleteBuild::Man ? Vector3{0, 0.077f, -0.002f} : Vector3{0, 0.073f, -0.002f})),
        size(p_build == AthleteBuild::Man ? 1.0f : 0.945f) {}

  Vector3 ToHead(Vector3 p) const { return (p - origin) / size; }
  Vector3 ToBody(Vector3 p) const { return origin + p * size; }
  Bounds Box(Vector3 p_low, Vector3 p_high) const { return Bounds::FromCorners(ToBody(p_low), ToBody(p_high)); }
  /// A field of the head as one of the body. Heads are the same on both sides.
  template <class F>
  Field Wrap(F p_field) const {
    return [frame = *this, p_field](Vector3 p) { return p_field(BodyFields::Fold(frame.ToHead(p))) * frame.size; };
  }
};

float Skull(Vector3 p) {
  float d = Ellipsoid(p, {0, 0.046f, -0.014f}, {0.0745f, 0.0865f, 0.0960f});
  return Blend(d, Ellipsoid(p, {0, 0.030f, 0.030f}, {0.0600f, 0.0620f, 0.0560f}), 0.05f);  // forehead
}

float Face(Vector3 p, AthleteBuild p_build) {
  const bool isMan = p_build == AthleteBuild::Man;
  float d = Skull(p);
  // Cheeks, jaw and chin
  d = Blend(d, Ellipsoid(p, {0, -0.032f, 0.030f}, {isMan ? 0.0560f : 0.0580f, 0.0620f, isMan ? 0.0555f : 0.0570f}),
            0.035f);
  d = Blend(d, Ellipsoid(p, {0.0420f, -0.016f, 0.044f}, {0.0220f, 0.0230f, 0.0250f}), 0.030f);
  const float jaw = isMan ? 0.0165f : 0.0140f;
  const Vector3 corner{isMan ? 0.0440f : 0.0410f, -0.050f, 0.010f};
  d = Blend(d, Rod(p, corner, {0.012f, -0.090f, 0.064f}, jaw, jaw * 0.95f), 0.030f);
  d = Blend(d, Ellipsoid(p, {0, -0.090f, 0.070f}, {isMan ? 0.0200f : 0.0160f, 0.0150f, 0.0150f}), 0.018f);

  // Brows, sockets and lids
  d = Blend(d, Rod(p, {0.010f, 0.0300f, 0.0780f}, {0.046f, 0.0310f, 0.0600f}, isMan ? 0.0085f : 0.0065f), 0.018f);
  d = Carve(d, Ellipsoid(p, {0.0300f, 0.0115f, 0.0980f}, {0.0200f, 0.0120f, isMan ? 0.0190f : 0.0165f}), 0.016f);
  d = Blend(d, Ball(p, EyeCentre, EyeRadius + 0.0012f), 0.006f);

  // Nose
  d = Blend(d, Rod(p, {0, 0.0200f, 0.0800f}, {0, -0.0180f, 0.0985f}, 0.0065f, 0.0085f), 0.014f);
  d = Blend(d, Ball(p, {0, -0.0215f, 0.1005f}, isMan ? 0.0098f : 0.0085f), 0.010f);
  d = Blend(d, Ellipsoid(p, {0.0115f, -0.0265f, 0.0900f}, {0.0068f, 0.0066f, 0.0095f}), 0.007f);
  d = Carve(d, Ellipsoid(p, {0.0065f, -0.0335f, 0.0950f}, {0.0036f, 0.0040f, 0.0055f}), 0.004f);

  // Mouth
  d = Blend(d, Ellipsoid(p, {0, -0.0560f, 0.0690f}, {0.0270f, 0.0190f, 0.0190f}), 0.020f);
  d = Blend(d, Ellipsoid(p, {0.0070f, -0.0510f, 0.0845f}, {0.0165f, 0.0052f, 0.0070f}), 0.007f);
  d = Blend(d, Ellipsoid(p, {0, -0.0610f, 0.0830f}, {0.0175f, 0.0058f, 0.0075f}), 0.007f);
  d = Carve(d, Rod(p, {0, -0.0556f, 0.0935f}, {0.0225f, -0.0560f, 0.0820f}, 0.0016f), 0.004f);

  // Ears
  const Vector3 ear{0.0765f, 0.0020f, -0.0080f};
  const Quaternion turn = Quaternion::Euler(-8, 24, 0);
  float shell = Ellipsoid(p, ear, {0.0065f, 0.0310f, 0.0180f}, turn);
  shell =
      Carve(shell, Ellipsoid(p, ear + Vector3{0.0060f, 0.0030f, 0.0030f}, {0.0050f, 0.0190f, 0.0105f}, turn), 0.005f);
  return Blend(d, shell, 0.007f);
}

/// Below zero where hair grows: above a line from the forehead over the temples and round the ears to the neck.
float Scalp(Vector3 p, AthleteBuild p_build) {
  const bool isMan = p_build == AthleteBuild::Man;
  // The hairline's height over the ground plan of the head.
  const float front = SmoothStep(0, 1, (p.z - 0.015f) / 0.050f);
  const float back = SmoothStep(0, 1, (-0.012f - p.z) / 0.030f);
  const float temple = SmoothStep(0, 1, 1.0f - std::abs(p.x - 0.050f) / 0.030f) * front * 0.006f;
  float line = LerpUnclamped(0.010f, 0.078f, front) + temple;
  line = LerpUnclamped(line, isMan ? -0.038f : -0.045f, back);
  const float around = Ellipsoid(p, {0.0780f, 0.0010f, -0.0080f}, {0.0200f, 0.0350f, 0.0210f});  // ears stay free
  return BlendCommon(line - p.y, -around, 0.010f);
}

float Strands(Vector3 p, float p_depth) {
  // Grooves that run from the forehead to the back.
  const float around = std::atan2(p.x, p.y - 0.02f);
  return p_depth * (std::sin(around * 26.0f + p.z * 30.0f) * 0.6f + std::sin(around * 57.0f - p.z * 55.0f) * 0.4f);
}

float Hair(Vector3 p, AthleteBuild p_build) {
  const bool isMan = p_build == AthleteBuild::Man;
  const float top = SmoothStep(0, 1, (p.y - 0.03f) / 0.08f);
  const float thickness = isMan ? LerpUnclamped(0.0045f, 0.0140f, top) : LerpUnclamped(0.0060f, 0.0085f, top);
  float d = Skull(p) - thickness - Strands(p, isMan ? 0.0012f : 0.0010f);
  d = BlendCommon(d, Scalp(p, p_build), 0.012f);
  if (!isMan) {
    const float strands = std::sin(std::atan2(p.x, p.z + 0.13f) * 9.0f) * 0.0012f;
    float tail = Rod(p, {0, 0.060f, -0.100f}, {0, 0.066f, -0.128f}, 0.0150f, 0.0170f);
    tail = Blend(tail, Rod(p, {0, 0.066f, -0.128f}, {0, 0.020f, -0.160f}, 0.0170f, 0.0250f), 0.020f);
    tail = Blend(tail, Rod(p, {0, 0.020f, -0.160f}, {0, -0.090f, -0.160f}, 0.0250f, 0.0210f), 0.020f);
    tail = Blend(tail, Rod(p, {0, -0.090f, -0.160f}, {0, -0.165f, -0.145f}, 0.0210f, 0.0060f), 0.020f);
    d = Blend(d, tail - strands, 0.008f);
  }
  return d;
}

/// The height of a cap's lower edge.
float CapEdge(Vector3 p) {
  return 0.036f + 0.12f * p.z;
}

Surface MakeBrim() {
  constexpr int across = 20;
  constexpr int out = 5;
  Surface brim;
  for (const float side : {1.0f, -1.0f}) {  // its upper face, then the lower one
    const auto first = static_cast<std::uint32_t>(brim.positions.size());
    const auto place = [&](float p_across, float p_out) {
      const float angle = p_across * 66.0f * DegreesToRadians;
      const float x = std::sin(angle);
      const float z = std::cos(angle);
      const Vector3 inner{0.078f * x, 0, -0.010f + 0.092f * z};
      const Vector3 outer{0.082f * x, 0, 0.020f + 0.128f * z};
      Vector3 p = LerpUnclamped(inner, outer, p_out);
      const float fall = p_out * 0.016f + p.x * p.x * 3.4f * (0.4f + 0.6f * p_out);
      p.y = CapEdge({0, 0, 0.080f}) + 0.006f - fall + side * 0.0016f * (1.0f - p_out * p_out * p_out);
      return p;
    };
    for (int i = 0; i <= across; ++i) {
      for (int k = 0; k <= out; ++k) {
        const float u = 2.0f * static_cast<float>(i) / across - 1.0f;
        const float v = static_cast<float>(k) / out;
        constexpr float step = 0.02f;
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
        if (side > 0) {
          brim.indices.insert(brim.indices.end(), {a, b + 1, a + 1, a, b, b + 1});
        } else {
          brim.indices.insert(brim.indices.end(), {a, a + 1, b + 1, a, b + 1, b});
        }
      }
    }
  }
  brim.colors.assign(brim.positions.size(), Color::White());
  brim.uvs.assign(brim.positions.size(), UvOf(Patch::Fabric));
  return brim;
}

}  // namespace

Surface GrowHead(AthleteBuild p_build) {
  const HeadFrame frame(p_build);
  const BodyFields& body = BodyFields::Of(p_build);
  const Field skin = [&](Vector3 p0) {
    const Vector3 p = BodyFields::Fold(p0);
    const float face = Face(frame.ToHead(p), p_build) * frame.size;
    float d = Blend(face, body.Neck(p), 0.022f);
    if (p_build == AthleteBuild::Man) {
      d = Blend(d, Ball(frame.ToHead(p), {0, -0.112f, 0.032f}, 0.010f), 0.018f);  // the larynx
    }
    return Blend(d, body.Trunk(p), 0.035f);
  };
  Surface head = Grow(skin, frame.Box({-0.13f, -0.270f, -0.14f}, {0.13f, 0.150f, 0.13f}), 0.0045f * frame.size, 8000);
  head = Cut(head, frame.Wrap([&](Vector3 p) { return std::max(-0.250f - p.y, -(Scalp(p, p_build) + 0.014f)); }));

  // Eyes: an almond between the lids
  head = Cut(head, frame.Wrap([](Vector3 p) {
    if (p.z < 0.05f) return -1.0f;
    const float x = (p.x - EyeCentre.x) / 0.0142f;
    const float middle = EyeCentre.y + 0.0010f * x;
    const float half = 0.0043f * std::max(1.0f - x * x, -1.0f);
    return half * (p.y > middle ? 1.0f : 0.85f) - std::abs(p.y - middle);
  }));

  PaintInside(head, frame.Wrap([](Vector3 p) {
    if (p.z < 0.06f) return 1.0f;
    const float x = p.x / 0.0235f;
    const float bow = 0.0012f * (1.0f - std::min(std::abs(p.x - 0.006f) / 0.006f, 1.0f));
    const float half = (p.y > -0.0558f ? 0.0066f + bow : 0.0092f) * std::sqrt(std::max(1.0f - x * x, 0.0f));
    return std::abs(p.y + 0.0558f) - half + (x > 1.0f ? x - 1.0f : 0.0f);
  }),
              [](Surface& p_lips) {
                for (Color& c : p_lips.colors) c = c * Color{0.86f, 0.66f, 0.64f, 1};
              });
  PaintInside(head, frame.Wrap([&](Vector3 p) {
    if (p.z < 0.04f) return 1.0f;
    const float x = (p.x - 0.0325f) / 0.0195f;
    const float thickness = (p_build == AthleteBuild::Man ? 0.0036f : 0.0024f) * (1.0f - 0.45f * (x + 1.0f) * 0.5f);
    const float middle = 0.0300f + 0.0030f * (1.0f - (x - 0.25f) * (x - 0.25f));
    return std::max(std::abs(p.y - middle) - thickness, (std::abs(x) - 1.0f) * 0.01f);
  }),
              [](Surface& p_brows) {
                for (Color& c : p_brows.colors) c = c * Color{0.36f, 0.30f, 0.28f, 1};
              });
  for (std::size_t i = 0; i < head.positions.size(); ++i) {
    const Vector3 p = BodyFields::Fold(frame.ToHead(head.positions[i]));
    const float blush = std::exp(-Vector3{(p.x - 0.040f) / 0.020f, (p.y + 0.018f) / 0.018f, 0}.SquaredLength()) *
                            (p.z > 0.03f ? 1.0f : 0.0f) * 0.7f +
                        std::exp(-Distance(p, {0, -0.022f, 0.105f}) / 0.012f) * 0.6f +
                        (p.x > 0.070f && p.y > -0.05f ? 0.5f : 0.0f);
    head.colors[i] = head.colors[i] * LerpUnclamped(Color::White(), Color{1.0f, 0.94f, 0.93f, 1}, blush);
  }
  return head;
}

Surface GrowEye(AthleteBuild p_build) {
  const HeadFrame frame(p_build);
  const Vector3 centre = frame.ToBody(EyeCentre);
  const float radius = EyeRadius * frame.size;
  Surface eye = Grow([&](Vector3 p) { return Ball(p, centre, radius); },
                     Bounds{centre, Vector3::One() * (radius * 1.4f)}, radius * 0.36f, 200);
  const auto ring = [&](float p_radius) {
    return [=](Vector3 p) {
      return p.z < centre.z ? 1.0f
                            : Vector2{p.x - centre.x + radius * 0.04f, p.y - centre.y}.Length() - radius * p_radius;
    };
  };
  for (Color& c : eye.colors) c = {0.80f, 0.78f, 0.76f, 1};
  PaintInside(eye, ring(0.50f),
              [](Surface& p_iris) { p_iris.colors.assign(p_iris.colors.size(), Color::Hex(0x5a3d22)); });
  PaintInside(eye, ring(0.23f),
              [](Surface& p_pupil) { p_pupil.colors.assign(p_pupil.colors.size(), Color::Hex(0x0a0808)); });
  return eye;
}

Surface GrowHair(AthleteBuild p_build, bool p_belowCap) {
  const HeadFrame frame(p_build);
  const bool isMan = p_build == AthleteBuild::Man;
  Surface hair = Grow(frame.Wrap([&](Vector3 p) { return Hair(p, p_build); }),
                      frame.Box({-0.11f, isMan ? -0.07f : -0.19f, isMan ? -0.14f : -0.20f}, {0.11f, 0.165f, 0.12f}),
                      0.0062f * frame.size, 3000);
  // What lies below the skin is never seen.
  hair = Cut(hair, frame.Wrap([&](Vector3 p) {
    // A ponytail comes out of a cap at the back.
    const bool isHidden = p_belowCap && p.z > -0.108f;
    return std::max(-(Skull(p) + 0.003f), isHidden ? p.y - CapEdge(p) - 0.010f : -1.0f);
  }));
  for (std::size_t i = 0; i < hair.positions.size(); ++i) {
    const float groove = Strands(BodyFields::Fold(frame.ToHead(hair.positions[i])), 1.0f);
    hair.colors[i] = Color::White() * (1.0f + 0.22f * groove);
  }
  return hair;
}

Surface GrowHeadwear(AthleteBuild p_build, AthleteHeadwear p_headwear) {
  const HeadFrame frame(p_build);
  if (p_headwear == AthleteHeadwear::None) return {};
  if (p_headwear == AthleteHeadwear::Headband) {
    Surface band = Grow(frame.Wrap([&](Vector3 p) {
      const float height = p.y - (0.056f + 0.16f * p.z);
      return BlendCommon(Skull(p) - 0.0125f, std::abs(height) - 0.0170f, 0.006f);
    }),
                        frame.Box({-0.12f, -0.01f, -0.14f}, {0.12f, 0.11f, 0.12f}), 0.0048f, 1500);
    band = Cut(band, frame.Wrap([](Vector3 p) { return -(Skull(p) + 0.002f); }));
    return band;
  }
  Surface cap = Grow(frame.Wrap([](Vector3 p) {
    const float crown = Skull(p) - 0.0130f - 0.0040f * SmoothStep(0, 1, (p.y - 0.04f) / 0.08f);
    return Blend(crown, Ball(p, {0, 0.1490f, -0.014f}, 0.0050f), 0.003f);
  }),
                     frame.Box({-0.11f, -0.02f, -0.14f}, {0.11f, 0.17f, 0.12f}), 0.0070f, 1300);
  cap = Cut(cap, frame.Wrap([](Vector3 p) { return CapEdge(p) - p.y; }));
  AddHems(cap, 0.008f);
  cap.uvs.assign(cap.uvs.size(), UvOf(Patch::Fabric));
  Surface brim = MakeBrim();
  for (Vector3& p : brim.positions) p = frame.ToBody(p);
  cap.Append(brim);
  return cap;
}

}  // namespace orlax::athlete
