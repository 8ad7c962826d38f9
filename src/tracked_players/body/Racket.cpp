#include "tracked_players/body/Racket.h"

#include <cmath>

#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

// Metres from the end of the handle
constexpr float Length = 0.685f;
constexpr float GripLength = 0.195f;
constexpr float HeadCentre = 0.515f;
constexpr float HeadHalfLength = 0.170f;
constexpr float HeadHalfWidth = 0.130f;

class Builder {
 public:
  /// A tube through points; its cross-section is an ellipse, upright on the racket's plane.
  void Tube(const std::vector<Vector3>& p_path, float p_halfWidth, float p_halfHeight, int p_sides, bool p_closed,
            Patch p_patch) {
    const std::size_t rings = p_path.size();
    const auto sides = static_cast<std::size_t>(p_sides);
    const auto first = static_cast<std::uint32_t>(surface.positions.size());
    for (std::size_t i = 0; i < rings; ++i) {
      const Vector3 before = p_path[i > 0 ? i - 1 : (p_closed ? rings - 1 : 0)];
      const Vector3 after = p_path[i + 1 < rings ? i + 1 : (p_closed ? 0 : i)];
      const Vector3 across = Cross(Vector3::Up(), after - before).Normalised();
      for (std::size_t k = 0; k < sides; ++k) {
        const float angle = 2 * Pi * (static_cast<float>(k) + 0.5f) / static_cast<float>(sides);
        const float c = std::cos(angle);
        const float s = std::sin(angle);
        Add(p_path[i] + across * (c * p_halfWidth) + Vector3::Up() * (s * p_halfHeight),
            (across * (c / p_halfWidth) + Vector3::Up() * (s / p_halfHeight)).Normalised(), p_patch);
      }
    }
    const auto at = [&](std::size_t p_ring, std::size_t p_side) {
      return first + static_cast<std::uint32_t>((p_ring % rings) * sides + p_side % sides);
    };
    for (std::size_t i = 0; i + (p_closed ? 0 : 1) < rings; ++i) {
      for (std::size_t k = 0; k < sides; ++k) Quad(at(i, k), at(i, k + 1), at(i + 1, k + 1), at(i + 1, k));
    }
  }

  void Cap(Vector3 p_centre, Vector3 p_normal, float p_halfWidth, float p_halfHeight, int p_sides, Patch p_patch) {
    const auto first = static_cast<std::uint32_t>(surface.positions.size());
    const Vector3 across = Cross(Vector3::Up(), p_normal).Normalised();
    for (int k = 0; k < p_sides; ++k) {
      const float angle = 2 * Pi * (static_cast<float>(k) + 0.5f) / static_cast<float>(p_sides);
      Add(p_centre + across * (std::cos(angle) * p_halfWidth) + Vector3::Up() * (std::sin(angle) * p_halfHeight),
          p_normal, p_patch);
    }
    for (std::uint32_t k = 2; k < static_cast<std::uint32_t>(p_sides); ++k) {
      surface.indices.insert(surface.indices.end(), {first, first + k - 1, first + k});
    }
  }

  Surface surface;

 private:
  void Add(Vector3 p_position, Vector3 p_normal, Patch p_patch) {
    surface.positions.push_back(p_position);
    surface.normals.push_back(p_normal);
    surface.colors.push_back(Color::White());
    surface.uvs.push_back(UvOf(p_patch));
  }
  void Quad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    surface.indices.insert(surface.indices.end(), {a, b, c, a, c, d});
  }
};

Vector3 OnHead(float p_degrees) {
  const float angle = p_degrees * DegreesToRadians;
  // Fuller than an ellipse toward the tip.
  return {std::sin(angle) * HeadHalfWidth * (1.0f + 0.03f * std::cos(angle)), 0,
          HeadCentre + std::cos(angle) * HeadHalfLength};
}

}  // namespace

Surface MakeRacket() {
  Builder builder;
  std::vector<Vector3> head;
  for (int degrees = 0; degrees < 360; degrees += 8) head.push_back(OnHead(static_cast<float>(degrees)));
  builder.Tube(head, 0.0060f, 0.0110f, 8, true, Patch::Fabric);

  for (const float side : {-1.0f, 1.0f}) {  // the throat
    const Vector3 end = OnHead(180.0f - side * 34.0f);
    const Vector3 start{side * 0.008f, 0, GripLength + 0.010f};
    const Vector3 middle{side * 0.030f, 0, GripLength + 0.085f};
    std::vector<Vector3> path;
    for (int i = 0; i <= 8; ++i) {
      const float t = static_cast<float>(i) / 8;
      path.push_back(start * ((1 - t) * (1 - t)) + middle * (2 * t * (1 - t)) + end * (t * t));
    }
    builder.Tube(path, 0.0075f, 0.0105f, 8, false, Patch::Trim);
  }

  builder.Tube({{0, 0, 0.012f}, {0, 0, GripLength}, {0, 0, GripLength + 0.030f}}, 0.0155f, 0.0140f, 8, false,
               Patch::White);
  builder.Tube({{0, 0, -0.003f}, {0, 0, 0.012f}}, 0.0185f, 0.0165f, 8, false, Patch::White);
  builder.Cap({0, 0, -0.003f}, {0, 0, -1}, 0.0185f, 0.0165f, 8, Patch::White);
  builder.Cap({0, 0, GripLength + 0.030f}, {0, 0, 1}, 0.0155f, 0.0140f, 8, Patch::White);

  const auto string = [&](Vector3 p_from, Vector3 p_to) {
    builder.Tube({p_from, p_to}, 0.0008f, 0.0008f, 4, false, Patch::Dark);
  };
  for (int i = -7; i <= 7; ++i) {
    const float x = static_cast<float>(i) * 0.0155f;
    const float reach = std::sqrt(1 - x * x / (HeadHalfWidth * HeadHalfWidth)) * HeadHalfLength;
    string({x, 0.0006f, HeadCentre - reach}, {x, 0.0006f, HeadCentre + reach});
  }
  for (int i = -8; i <= 8; ++i) {
    const float z = static_cast<float>(i) * 0.0185f;
    const float reach = std::sqrt(1 - z * z / (HeadHalfLength * HeadHalfLength)) * HeadHalfWidth;
    string({-reach, -0.0006f, HeadCentre + z}, {reach, -0.0006f, HeadCentre + z});
  }
  static_assert(HeadCentre + HeadHalfLength <= Length);
  // The hand holds it a little above its origin.
  for (Vector3& p : builder.surface.positions) p.y -= 0.010f;
  return builder.surface;
}

}  // namespace orlax::athlete
