#include "sample_match/Pictures.h"

#include <png.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Error.h"
#include "engine/maths/Vector.h"
#include "sample_match/SamplePeople.h"

namespace orlax::sample {

namespace {

struct Ink {
  float r = 0, g = 0, b = 0;

  static Ink Of(std::string_view p_html) {
    const auto part = [&](std::size_t p_at) {
      return static_cast<float>(std::stoi(std::string(p_html.substr(p_at, 2)), nullptr, 16)) / 255;
    };
    return {part(1), part(3), part(5)};
  }
  Ink Towards(Ink p_other, float p_share) const {
    return {r + (p_other.r - r) * p_share, g + (p_other.g - g) * p_share, b + (p_other.b - b) * p_share};
  }
  Ink Lighter(float p_share) const { return Towards({1, 1, 1}, p_share); }
  Ink Darker(float p_share) const { return Towards({0, 0, 0}, p_share); }
};

/// Distances to the edges of shapes, below 0 inside.
float Circle(Vector2 p, Vector2 p_center, float p_radius) {
  return (p - p_center).Length() - p_radius;
}
float Ellipse(Vector2 p, Vector2 p_center, Vector2 p_radius) {
  const Vector2 q = p - p_center;
  const Vector2 near{q.x / p_radius.x, q.y / p_radius.y};
  const Vector2 slope{q.x / (p_radius.x * p_radius.x), q.y / (p_radius.y * p_radius.y)};
  const float length = near.Length();
  return length < 1e-4f ? -std::min(p_radius.x, p_radius.y) : length * (length - 1) / std::max(slope.Length(), 1e-4f);
}
float Box(Vector2 p, Vector2 p_center, Vector2 p_half, float p_round = 0) {
  const Vector2 q = p - p_center;
  const Vector2 out{std::abs(q.x) - p_half.x + p_round, std::abs(q.y) - p_half.y + p_round};
  return Vector2{std::max(out.x, 0.0f), std::max(out.y, 0.0f)}.Length() + std::min(std::max(out.x, out.y), 0.0f) -
         p_round;
}
float Line(Vector2 p, Vector2 p_from, Vector2 p_to, float p_thickness) {
  const Vector2 way = p_to - p_from;
  const float share = Clamp01(Dot(p - p_from, way) / way.SquaredLength());
  return (p - p_from - way * share).Length() - p_thickness * 0.5f;
}

/// Paints shapes with soft edges. The picture is 2 high, its middle at (0, 0), y up.
class Canvas {
 public:
  Canvas(int p_width, int p_height, Ink p_ground)
      : _width(p_width), _height(p_height), _pixels(static_cast<std::size_t>(p_width * p_height), p_ground) {}

  template <class Shape>
  void Fill(Ink p_ink, const Shape& p_shape, float p_alpha = 1) {
    const float scale = static_cast<float>(_height) * 0.5f;
    for (int y = 0; y < _height; ++y) {
      for (int x = 0; x < _width; ++x) {
        const Vector2 at{(static_cast<float>(x) + 0.5f - static_cast<float>(_width) * 0.5f) / scale,
                         (static_cast<float>(_height) * 0.5f - static_cast<float>(y) - 0.5f) / scale};
        const float cover = Clamp01(0.5f - p_shape(at) * scale) * p_alpha;
        if (cover <= 0) continue;
        Ink& pixel = _pixels[static_cast<std::size_t>(y * _width + x)];
        pixel = pixel.Towards(p_ink, cover);
      }
    }
  }
  float Right() const { return static_cast<float>(_width) / static_cast<float>(_height); }
  std::string ToPng() const;

 private:
  int _width, _height;
  std::vector<Ink> _pixels;
};

std::string Canvas::ToPng() const {
  std::vector<png_byte> bytes;
  bytes.reserve(_pixels.size() * 3);
  for (const Ink& ink : _pixels)
    for (const float part : {ink.r, ink.g, ink.b})
      bytes.push_back(static_cast<png_byte>(std::lround(Clamp01(part) * 255)));
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(_width);
  image.height = static_cast<png_uint_32>(_height);
  image.format = PNG_FORMAT_RGB;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string png(size, '\0');
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, bytes.data(), 0, nullptr))
    throw Error(std::string("A picture can't be written: ") + image.message);
  png.resize(size);
  return png;
}

/// Head and shoulders, smaller and lower with a scale below 1.
void PaintPerson(Canvas& p_canvas, const Person& p_person, float p_scale, Vector2 p_middle) {
  const Ink skin = Ink::Of(p_person.skinColor), hair = Ink::Of(p_person.hairColor),
            shirt = Ink::Of(p_person.shirtColor);
  const auto fill = [&](Ink p_ink, const auto& p_shape, float p_alpha = 1) {
    p_canvas.Fill(
        p_ink, [&](Vector2 p) { return p_shape((p - p_middle) / p_scale) * p_scale; }, p_alpha);
  };
  const bool isWoman = p_person.isWoman;
  if (isWoman) {
    fill(hair.Darker(0.25f), [](Vector2 p) { return Ellipse(p, {0, -0.02f}, {0.46f, 0.62f}); });
    fill(hair.Darker(0.2f), [](Vector2 p) { return Ellipse(p, {0.30f, -0.42f}, {0.17f, 0.36f}); });
  }
  // Shoulders and a white collar
  fill(shirt, [](Vector2 p) {
    return std::min(Ellipse(p, {0, -1.05f}, {0.78f, 0.50f}), Box(p, {0, -1.6f}, {0.78f, 0.55f}, 0.1f));
  });
  fill(
      shirt.Darker(0.18f),
      [](Vector2 p) {
        return std::max(Ellipse(p, {0, -1.05f}, {0.78f, 0.50f}), 0.42f - p.x);
      },
      0.8f);
  fill({1, 1, 1}, [](Vector2 p) { return std::max(Ellipse(p, {0, -0.56f}, {0.27f, 0.20f}), p.y + 0.47f); });
  // Neck and head
  fill(skin.Darker(0.14f), [](Vector2 p) {
    return std::min(Box(p, {0, -0.42f}, {0.155f, 0.24f}, 0.08f), Ellipse(p, {0, -0.58f}, {0.20f, 0.14f}));
  });
  fill(skin.Darker(0.08f), [](Vector2 p) {
    return std::min(Ellipse(p, {-0.365f, 0.03f}, {0.06f, 0.10f}), Ellipse(p, {0.365f, 0.03f}, {0.06f, 0.10f}));
  });
  fill(skin, [](Vector2 p) {
    return std::min(Ellipse(p, {0, 0.10f}, {0.36f, 0.42f}), Ellipse(p, {0, -0.12f}, {0.27f, 0.32f}));
  });
  fill(
      {0.9f, 0.35f, 0.3f},
      [](Vector2 p) {
        return std::min(Circle(p, {-0.2f, -0.08f}, 0.07f), Circle(p, {0.2f, -0.08f}, 0.07f));
      },
      0.10f);
  // Hair, and a headband
  fill(hair, [&](Vector2 p) {
    const float cap = Ellipse(p, {0, 0.24f}, {0.41f, isWoman ? 0.40f : 0.37f});
    const float brow = 0.24f + 0.10f * std::sin(p.x * 4.5f + (isWoman ? 0.8f : 0.2f));
    const float side = std::abs(p.x) > 0.31f ? 0.02f : brow;
    return std::max(cap, side - p.y);
  });
  fill({1, 1, 1}, [](Vector2 p) {
    return std::max(Ellipse(p, {0, 0.16f}, {0.405f, 0.42f}), std::abs(p.y - 0.30f + 0.25f * p.x * p.x) - 0.045f);
  });
  // Face
  const Ink dark = hair.Darker(0.55f).Towards({0.12f, 0.08f, 0.08f}, 0.5f);
  for (const float side : {-1.0f, 1.0f}) {
    fill({1, 1, 1}, [&](Vector2 p) { return Ellipse(p, {side * 0.14f, 0.045f}, {0.058f, 0.034f}); });
    fill(dark, [&](Vector2 p) { return Circle(p, {side * 0.14f + 0.008f, 0.045f}, 0.03f); });
    fill(hair.Darker(0.35f), [&](Vector2 p) {
      return Line(p, {side * 0.085f, 0.125f}, {side * 0.205f, 0.118f}, 0.028f);
    });
  }
  fill(
      skin.Darker(0.2f),
      [](Vector2 p) {
        return Line(p, {0.015f, 0.01f}, {0.035f, -0.10f}, 0.022f);
      },
      0.8f);
  fill(
      skin.Darker(0.2f),
      [](Vector2 p) {
        return Line(p, {0.035f, -0.10f}, {-0.02f, -0.11f}, 0.02f);
      },
      0.8f);
  fill(isWoman ? Ink{0.75f, 0.28f, 0.32f} : skin.Darker(0.42f), [](Vector2 p) {
    return std::max(std::abs(Circle(p, {0, -0.06f}, 0.17f)) - 0.014f, std::max(p.y + 0.18f, std::abs(p.x) - 0.1f));
  });
}

void PaintRacket(Canvas& p_canvas, Vector2 p_middle, float p_turn) {
  const float c = std::cos(p_turn), s = std::sin(p_turn);
  const auto turned = [&](Vector2 p) {
    const Vector2 q = p - p_middle;
    return Vector2{q.x * c + q.y * s, q.y * c - q.x * s};
  };
  p_canvas.Fill(
      {1, 1, 1},
      [&](Vector2 p) {
        const Vector2 q = turned(p);
        const float head = Ellipse(q, {0, 0}, {0.34f, 0.45f});
        const float grid =
            std::min(std::abs(std::remainder(q.x, 0.075f)), std::abs(std::remainder(q.y, 0.075f))) - 0.004f;
        return std::max(head, grid);
      },
      0.55f);
  p_canvas.Fill({0.98f, 0.98f, 0.98f}, [&](Vector2 p) {
    const Vector2 q = turned(p);
    const float frame = std::abs(Ellipse(q, {0, 0}, {0.36f, 0.47f})) - 0.024f;
    const float throat =
        std::min(Line(q, {-0.16f, -0.43f}, {0, -0.72f}, 0.045f), Line(q, {0.16f, -0.43f}, {0, -0.72f}, 0.045f));
    return std::min({frame, throat, Line(q, {0, -0.7f}, {0, -1.25f}, 0.09f)});
  });
}

std::string DrawPlayer(const Person& p_person, bool p_isHero, int p_size) {
  const Ink ground = Ink::Of(p_person.shirtColor).Lighter(0.55f);
  Canvas canvas(p_isHero ? p_size * 3 / 4 : p_size, p_size, ground);
  canvas.Fill(
      ground.Darker(0.3f), [](Vector2) { return -1.0f; }, 0.0f);
  // Light from above
  for (int ring = 0; ring < 12; ++ring)
    canvas.Fill(
        {1, 1, 1},
        [&](Vector2 p) {
          return Circle(p, {0, 0.5f}, 1.3f - static_cast<float>(ring) * 0.1f);
        },
        0.035f);
  canvas.Fill(
      ground.Darker(0.25f), [&](Vector2 p) { return p.y + 0.55f + p.x * 0.25f; }, 0.25f);
  if (p_isHero) {
    PaintRacket(canvas, {0.30f, 0.36f}, -0.45f);
    PaintPerson(canvas, p_person, 0.72f, {-0.05f, -0.12f});
  } else {
    PaintPerson(canvas, p_person, 1.0f, {0, 0.08f});
  }
  return canvas.ToPng();
}

std::string DrawFlag(std::string_view p_country, int p_height) {
  Canvas canvas(p_height * 3 / 2, p_height, {0.8f, 0.8f, 0.8f});
  const float right = canvas.Right();
  const auto upright = [&](std::initializer_list<const char*> p_stripes) {
    float left = -right;
    const float width = 2 * right / static_cast<float>(p_stripes.size());
    for (const char* color : p_stripes) {
      canvas.Fill(Ink::Of(color), [&](Vector2 p) { return std::max(left - p.x, p.x - left - width); });
      left += width;
    }
  };
  const auto level = [&](std::initializer_list<const char*> p_stripes) {
    float top = 1;
    const float height = 2 / static_cast<float>(p_stripes.size());
    for (const char* color : p_stripes) {
      canvas.Fill(Ink::Of(color), [&](Vector2 p) { return std::max(p.y - top, top - height - p.y); });
      top -= height;
    }
  };
  if (p_country == "SWE") {
    level({"#006AA7"});
    canvas.Fill(Ink::Of("#FECC00"),
                [&](Vector2 p) { return std::min(std::abs(p.y) - 0.2f, std::abs(p.x + right * 0.375f) - 0.2f); });
  } else if (p_country == "ITA") {
    upright({"#009246", "#F4F5F0", "#CE2B37"});
  } else if (p_country == "FRA") {
    upright({"#0055A4", "#FFFFFF", "#EF4135"});
  } else if (p_country == "NED") {
    level({"#AE1C28", "#FFFFFF", "#21468B"});
  } else if (p_country == "JPN") {
    level({"#FFFFFF"});
    canvas.Fill(Ink::Of("#BC002D"), [](Vector2 p) { return Circle(p, {0, 0}, 0.6f); });
  } else if (p_country == "GHA") {
    level({"#CE1126", "#FCD116", "#006B3F"});
    canvas.Fill({0, 0, 0}, [](Vector2 p) {
      // A star of five points: fold the plane into one of them.
      const float angle = std::remainder(std::atan2(p.x, p.y), 2 * Pi / 5);
      const float radius = p.Length();
      const Vector2 q{std::abs(radius * std::sin(angle)), radius * std::cos(angle)};
      constexpr float Outer = 0.33f, Inner = 0.126f;
      const Vector2 tip{0, Outer}, notch{Inner * 0.5878f, Inner * 0.8090f};
      const Vector2 edge = notch - tip;
      return Dot(q - tip, Vector2{-edge.y, edge.x}.Normalised());
    });
  }
  return canvas.ToPng();
}

std::string DrawLogo(std::string_view p_color) {
  Canvas canvas(256, 128, Ink::Of(p_color));
  canvas.Fill(Ink::Of(p_color).Darker(0.25f), [](Vector2 p) { return p.y + p.x * 0.5f; });
  // A tennis ball that leaves a trail
  for (int i = 0; i < 3; ++i) {
    const float y = 0.35f - static_cast<float>(i) * 0.35f;
    canvas.Fill(
        {1, 1, 1},
        [&](Vector2 p) {
          return Line(p, {-1.5f + static_cast<float>(i) * 0.25f, y}, {0.2f, y}, 0.1f);
        },
        0.85f);
  }
  canvas.Fill(Ink::Of("#DDF247"), [](Vector2 p) { return Circle(p, {0.7f, 0}, 0.68f); });
  canvas.Fill({1, 1, 1}, [](Vector2 p) {
    const float seams =
        std::min(std::abs(Circle(p, {-0.12f, 0.3f}, 0.6f)), std::abs(Circle(p, {1.52f, -0.3f}, 0.6f))) - 0.035f;
    return std::max(seams, Circle(p, {0.7f, 0}, 0.68f));
  });
  return canvas.ToPng();
}

}  // namespace

std::optional<std::string> DrawPicture(std::string_view p_name) {
  if (!p_name.ends_with(".png")) return std::nullopt;
  p_name.remove_suffix(4);
  const auto slash = p_name.find('/');
  if (slash == std::string_view::npos) return std::nullopt;
  const std::string_view folder = p_name.substr(0, slash);
  std::string_view name = p_name.substr(slash + 1);
  if (folder == "broadcasters") {
    const Broadcaster* broadcaster = FindBroadcaster(name);
    return broadcaster ? std::optional(DrawLogo(broadcaster->color)) : std::nullopt;
  }

  const auto dash = name.rfind('-');
  if (dash == std::string_view::npos) return std::nullopt;
  const std::string_view size = name.substr(dash + 1);
  const int height = size == "small" ? 64 : size == "medium" ? 256 : size == "big" ? 512 : 0;
  if (height == 0) return std::nullopt;
  name = name.substr(0, dash);
  if (folder == "flags") return DrawFlag(name, height / 2);
  if (folder != "players") return std::nullopt;
  const auto kind = name.rfind('-');
  const Person* person = kind == std::string_view::npos ? nullptr : FindPerson(name.substr(0, kind));
  if (!person) return std::nullopt;
  return DrawPlayer(*person, name.substr(kind + 1) == "hero", height);
}

}  // namespace orlax::sample
