/*
 * Paints the covers of balls and pucks in code and puts them on meshes. For a ball, a function
 * gives the colour for a direction from its middle; Cover asks it once for each pixel of a map of
 * longitude and latitude, and TextureOf shares the result among balls of a kind. ShowBall then
 * fits the mesh's texture coordinates to that map. The puck is painted directly by rows and
 * columns.
 */
#include "screens/BallCovers.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/ProcessWide.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace orlax {

namespace {

constexpr int s_width = 512;
constexpr std::uint32_t White = 0xf6f7f4, Orange = 0xd8692a, Yellow = 0xd9f23c, Brown = 0x7a4526;

/// How much of a line covers a place that is so far from its middle, on a ball of radius 1.
float Line(float p_distance, float p_halfWidth) {
  // One pixel's width at the equator, about 0.012. Coverage falls from 1 to 0 over that distance
  // and is a half right at the line's edge, which smooths it.
  constexpr float soft = 2 * Pi / s_width;
  return Clamp01((p_halfWidth - std::abs(p_distance)) / soft + 0.5f);
}

/// Twelve black pentagons among twenty white hexagons.
Color FootballAt(Vector3 p_place) {
  const Vector3 p{std::abs(p_place.x), std::abs(p_place.y), std::abs(p_place.z)};  // the same in all eight corners
  // The middles of the twelve pentagons are (0, a, b) and its rotations with all signs. Folding
  // the place into one corner leaves three of them to compare, and the greatest dot product
  // belongs to the nearest.
  constexpr float a = 0.5257311f, b = 0.8506508f;  // where pentagons have their middles, and hexagons
  constexpr float c = 0.3568221f, d = 0.9341724f, e = 0.5773503f;
  const float pentagon = std::max({p.y * a + p.z * b, p.x * a + p.y * b, p.z * a + p.x * b});
  // Hexagons beyond the folded corner count too, hence the minus signs: a seam needs the two
  // nearest, and the second may lie across the border. At (0, 0, 1) both z * d + x * c and z * d -
  // x * c give 0.934, so a seam runs there.
  std::array hexagons{(p.x + p.y + p.z) * e, (p.y + p.z - p.x) * e, (p.x + p.z - p.y) * e, (p.x + p.y - p.z) * e,
                      p.z * d + p.x * c,     p.x * d + p.y * c,     p.y * d + p.z * c,     p.z * d - p.x * c,
                      p.x * d - p.y * c,     p.y * d - p.z * c};
  std::ranges::partial_sort(hexagons, hexagons.begin() + 2, std::greater());
  const float seam = Line(hexagons[0] - hexagons[1], 0.014f);
  const float black = Clamp01((pentagon - 1.0265f * hexagons[0]) / 0.010f + 0.5f);  // pentagons are smaller
  // Black goes on last and hides the seams that would otherwise run on into the pentagons.
  return Lerp(Lerp(Color::Hex(White), Color::Hex(0xa9aeb2), seam), Color::Hex(0x1d2128), black);
}

Color BasketballAt(Vector3 p) {
  constexpr float half = 0.022f;
  // Zero on two curves that cross the equator at x = 0.47 and -0.47 and bend outwards as y grows.
  const float curved = std::abs(p.x) - 0.47f - 0.45f * p.y * p.y;
  const float line = std::max({Line(p.x, half), Line(p.y, half), Line(curved * 0.85f, half)});
  return Lerp(Color::Hex(Orange), Color::Hex(0x2a1710), line);
}

Color TennisAt(Vector3 p) {
  const float seam = p.z * p.z * p.z - 5.196152f * p.x * p.y;
  // The length of the seam function's gradient. Dividing by it turns the value into roughly a
  // distance, so the seam is equally wide all along. It is never zero on a ball of radius 1.
  const float slope = std::hypot(3 * p.z * p.z, 5.196152f * std::hypot(p.x, p.y));
  return Lerp(Color::Hex(Yellow), Color::Hex(0xf8faf0), Line(seam / slope, 0.045f));
}

/// Its tips are at both ends of the x axis, its laces on top.
Color AmericanFootballAt(Vector3 p) {
  const Color leather = Lerp(Color::Hex(Brown), Color::Hex(0x4c2916), std::max(Line(p.y, 0.012f), Line(p.z, 0.012f)));
  float white = Line(std::abs(p.x) - 0.68f, 0.045f);
  if (p.y > 0 && std::abs(p.x) < 0.36f) {
    // Distance to the nearest multiple of 0.09: x = 0.10 gives 0.01, within a stitch, and x =
    // 0.045 lies midway between two. The minimum below keeps each stitch short along z, the
    // maximum joins stitches, lace and stripes.
    const float stitch = std::abs(std::remainder(p.x, 0.09f));
    white = std::max({white, Line(p.z, 0.022f), std::min(Line(p.z, 0.12f), Line(stitch, 0.014f))});
  }
  return Lerp(leather, Color::Hex(0xf4f2ea), white);
}

// Writes four bytes, red, green, blue and full opacity, so the image must have four bytes per
// pixel.
void Put(Image& p_image, int p_x, int p_y, const Color& p_color) {
  std::uint8_t* pixel = p_image.At(p_x, p_y);
  for (const float value : {p_color.r, p_color.g, p_color.b, 1.0f}) {
    *pixel++ = static_cast<std::uint8_t>(RoundToInt(Clamp01(value) * 255.0f));
  }
}

Image Cover(Color (*p_at)(Vector3)) {
  Image image(s_width, s_width / 2);
  for (int y = 0; y < image.height; ++y) {
    // Angles are taken at the pixels' middles. Row 0 lies next to the pole at y = 1, the last row
    // next to the one at y = -1.
    const float down = (static_cast<float>(y) + 0.5f) / static_cast<float>(image.height) * Pi;
    for (int x = 0; x < image.width; ++x) {
      const float around = (static_cast<float>(x) + 0.5f) / static_cast<float>(image.width) * 2 * Pi;
      const float out = std::sin(down);
      Put(image, x, y, p_at({std::cos(around) * out, std::cos(down), std::sin(around) * out}));
    }
  }
  return image;
}

struct Look {
  Color (*at)(Vector3);
  std::uint32_t fromAfar;
};
// In the order of BallCover, whose values serve as indices here and in the textures' array.
constexpr std::array<Look, 4> s_looks{
    {{&FootballAt, White}, {&BasketballAt, Orange}, {&TennisAt, Yellow}, {&AmericanFootballAt, Brown}}};

/// All balls of a kind share it while there is one: painting takes a frame's time.
std::shared_ptr<Texture> TextureOf(BallCover p_cover) {
  // Weak pointers let a texture go with the last material that holds it; the next ball of that
  // kind paints it anew.
  static ProcessWide<std::array<std::weak_ptr<Texture>, s_looks.size()>> s_textures;
  const auto index = static_cast<std::size_t>(p_cover);
  std::shared_ptr<Texture> texture = (*s_textures)[index].lock();
  if (!texture) {
    texture = std::make_shared<Texture>(Cover(s_looks[index].at));
    (*s_textures)[index] = texture;
  }
  return texture;
}

}  // namespace

void ShowBall(MeshRenderer& p_renderer, BallCover p_cover, float p_radius) {
  const auto mesh = Shapes::Sphere(p_radius);
  for (std::size_t i = 0; i < mesh->uvs.size(); ++i) {
    // Height in the texture follows the angle from the top: 1 at the top, 0.5 at the equator, 0
    // below. The clamp matters because a normal a hair longer than 1 would make acos return NaN.
    mesh->uvs[i].y = 1 - std::acos(std::clamp(mesh->normals[i].y, -1.0f, 1.0f)) / Pi;
  }
  p_renderer.mesh = mesh;
  const auto material = Material::Create("Ball");
  material->SetColor("_Color", Color::Hex(s_looks[static_cast<std::size_t>(p_cover)].fromAfar));
  material->SetTexture("_MainTex", TextureOf(p_cover));
  p_renderer.SetMaterial(material);
}

void ShowPuck(MeshRenderer& p_renderer, float p_radius, float p_height) {
  // From the top's middle over the edge to the middle below, as the mesh has it: each takes a fifth.
  constexpr int fifth = 32;
  Image image(64, 5 * fifth);
  for (int y = 0; y < image.height; ++y) {
    // Counts fifths from the nearer end, so the upper and lower halves look alike. Row 21 gives
    // 0.66 and lies in the printed ring; rows 68 to 91 exceed 2.1 and form the grooved side.
    const float out = static_cast<float>(std::min(y, image.height - 1 - y)) / fifth;
    const bool isPrinted = (out > 0.62f && out < 0.70f) || out < 0.34f;
    for (int x = 0; x < image.width; ++x) {
      // The pattern moves by one column every four rows, which makes the grooves slant. It repeats
      // every four columns, and 64 is a multiple of that, so it closes around the puck.
      const bool isGrooved = out > 2.1f && (x + y / 4) % 4 < 2;
      Put(image, x, y, Color::Hex(isPrinted ? 0x9aa3ad : isGrooved ? 0x2a2f37 : 0x101318));
    }
  }
  p_renderer.mesh = Shapes::Cylinder(p_radius, p_height);
  p_renderer.OwnMaterial().SetTexture("_MainTex", std::make_shared<Texture>(std::move(image)));
}

}  // namespace orlax
