/*
 * Draws the folds, seams and prints of a garment into a picture that its material reads. `Draw`
 * lets `SewTop` or `SewBottom` lay strokes on a `Side`, once for the front and once for the back,
 * and `Side::Write` turns the heights into slopes, light and print. Strokes add up in one field of
 * heights, so light and slopes come last. `StartToFold` sets the drawing going, and `AddFolds`
 * fetches the picture, keeps one texture for all who wear the same, and hands it to the material.
 */
#include "tracked_players/body/Folds.h"

#include <array>
#include <cmath>
#include <map>
#include <random>
#include <tuple>
#include <vector>

#include "engine/core/ProcessWide.h"
#include "engine/loop/Ahead.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

// One side covers about 0.88 m by 0.77 m.
constexpr int Width = 512, Height = 448;  // of one side, in pixels
constexpr float Pixel = 0.00172f;         // metres
// Rise over run at which a colour channel is full. Steeper cloth is clipped to it.
constexpr float SteepestSlope = 1.5f;

/// One side of a garment in the original pose: x to the right, y above the ground, the cloth's height in millimetres.
class Side {
 public:
  Side(float p_bottom, unsigned p_seed)
      : _bottom(p_bottom),
        _random(p_seed),
        _heights(static_cast<std::size_t>(Width * Height)),
        _shades(_heights.size(), 1.0f),
        _prints(_heights.size()) {}

  // Keeps the upper 24 of 32 random bits, as many as a float holds exactly. The seed and the order
  // of calls settle all folds of a side, so one more call changes those that come after it.
  float Between(float p_low, float p_high) {
    return p_low + (p_high - p_low) * static_cast<float>(_random() >> 8) / static_cast<float>(1 << 24);
  }

  /// A fold from one point to another that gives way to the side, thin at its ends.
  void Fold(Vector2 p_from, Vector2 p_to, float p_bow) {
    const auto jitter = [&](Vector2 p) { return p + Vector2{Between(-1, 1), Between(-1, 1)} * 0.012f; };
    const Vector2 from = jitter(p_from), to = jitter(p_to);
    const Vector2 way = to - from;
    // The bow is a share of the length, to the left of the way. The curve goes half as far out as
    // this point: a bow of 0.16 on a fold of 10 cm puts the point 16 mm aside and the cloth 8 mm,
    // before chance is added.
    const Vector2 middle = (from + to) * 0.5f + Vector2{-way.y, way.x} * (p_bow + Between(-0.08f, 0.08f));
    const float height = Between(3.0f, 5.6f), width = Between(0.009f, 0.013f);
    // At this reach the bell curve has dropped below a thousandth, so that cutting it off leaves
    // no step.
    Stroke(from, middle, to, width * 1.7f, [&](float p_along, float p_away) {
      // Starts at about a third of the height, is highest near the middle and runs out to nothing,
      // so the order of the two points matters. At the far end the sine may come out just below
      // zero, which the root could not take.
      const float end = std::sin(Pi * std::min(p_along * 0.96f + 0.04f, 1.0f));
      const float across = p_away / (width * 0.62f);
      return height * std::sqrt(std::max(end, 0.0f)) * std::exp(-across * across);
    });
  }

  /// Two pieces of cloth sewn together: a groove, with a ridge at its side.
  void Seam(Vector2 p_from, Vector2 p_to, float p_bow = 0) {
    const Vector2 way = p_to - p_from;
    const Vector2 middle = (p_from + p_to) * 0.5f + Vector2{-way.y, way.x} * p_bow;
    Stroke(p_from, middle, p_to, 0.010f, [](float, float p_away) {
      // The groove is about 1.6 mm deep. As the distance has no sign, ridges of 0.9 mm stand 5 mm
      // away on both sides.
      const float groove = p_away / 0.0022f, ridge = (std::abs(p_away) - 0.005f) / 0.003f;
      return 0.9f * std::exp(-ridge * ridge) - 1.7f * std::exp(-groove * groove);
    });
  }

  // Heights add to the cloth below, while of two prints the stronger one counts, so that a share
  // never exceeds 1.
  void Button(Vector2 p_centre) {
    Each(p_centre, 0.008f, [&](std::size_t p_pixel, Vector2 p) {
      const float away = (p - p_centre).Length();
      _heights[p_pixel] += 1.8f * SmoothStep(0, 1, (0.0065f - away) / 0.0022f);
      _prints[p_pixel] = std::max(_prints[p_pixel], SmoothStep(0, 1, (0.0062f - away) / 0.0015f));
    });
  }

  /// A ring with two strokes that meet at its top.
  void Crest(Vector2 p_centre) {
    Each(p_centre, 0.024f, [&](std::size_t p_pixel, Vector2 p) {
      const Vector2 q = p - p_centre;
      const float ring = std::abs(q.Length() - 0.0185f) - 0.0018f;
      // The strokes fall at 45 degrees from a point 6 mm above the centre and end 10.5 mm to
      // either side. The factor 0.7 turns the upright distance into the one square to the stroke.
      const float chevron = std::max(std::abs(q.y - 0.006f + std::abs(q.x)) * 0.7f - 0.0020f, std::abs(q.x) - 0.0105f);
      // The edge fades over 1.6 mm, about one pixel, so that it does not look jagged.
      const float share = Clamp01(0.5f - std::min(ring, chevron) / 0.0016f);
      _prints[p_pixel] = std::max(_prints[p_pixel], share);
      _heights[p_pixel] += share * 0.7f;
    });
  }

  /// Red and green hold the slope, blue the light, alpha where the trim's colour is printed.
  void Write(Image& p_image, int p_left) {
    // The hollows must be shaded after the last change of height. Crumpling adds to the heights,
    // so a side is to be written once.
    Crumple();
    ShadeHollows();
    for (int y = 0; y < Height; ++y) {
      for (int x = 0; x < Width; ++x) {
        const auto at = [&](int p_x, int p_y) {
          return _heights[Index(std::clamp(p_x, 0, Width - 1), std::clamp(p_y, 0, Height - 1))];
        };
        // From millimetres between the two neighbours to a share of the steepest slope. A
        // difference of 2 mm over 3.44 mm is a slope of 0.58, a share of 0.39, and is stored as
        // 177. Flat cloth gives 128.
        const float perPixel = 0.001f / (2 * Pixel * SteepestSlope);
        const float slopes[] = {(at(x + 1, y) - at(x - 1, y)) * perPixel, (at(x, y + 1) - at(x, y - 1)) * perPixel};
        // Heights count rows from the bottom up, so the lowest row goes into the last one of the
        // image.
        std::uint8_t* pixel = p_image.At(p_left + x, Height - 1 - y);
        for (const float slope : slopes) *pixel++ = Byte(0.5f + 0.5f * slope);
        *pixel++ = Byte(_shades[Index(x, y)]);
        *pixel = Byte(_prints[Index(x, y)]);
      }
    }
  }

 private:
  static std::size_t Index(int p_x, int p_y) { return static_cast<std::size_t>(p_y * Width + p_x); }
  static std::uint8_t Byte(float p_share) { return static_cast<std::uint8_t>(Clamp01(p_share) * 255 + 0.5f); }

  // Calls `p_change` for the pixels of a square, with the place of each pixel's middle in metres.
  // What lies outside the picture is cut off, so strokes may run over its border.
  template <class F>
  void Each(Vector2 p_centre, float p_reach, F p_change) {
    const auto column = [](float p_x) { return static_cast<int>(p_x / Pixel) + Width / 2; };
    const auto row = [&](float p_y) { return static_cast<int>((p_y - _bottom) / Pixel); };
    for (int y = std::max(row(p_centre.y - p_reach), 0); y <= std::min(row(p_centre.y + p_reach), Height - 1); ++y) {
      for (int x = std::max(column(p_centre.x - p_reach), 0); x <= std::min(column(p_centre.x + p_reach), Width - 1);
           ++x) {
        p_change(Index(x, y), Vector2{(static_cast<float>(x) + 0.5f - Width / 2) * Pixel,
                                      _bottom + (static_cast<float>(y) + 0.5f) * Pixel});
      }
    }
  }

  /// Adds a height along a curve: by the share of the way along it, and by the distance to it.
  template <class F>
  void Stroke(Vector2 p_from, Vector2 p_middle, Vector2 p_to, float p_reach, F p_height) {
    constexpr int parts = 14;
    std::array<Vector2, parts + 1> points;
    Vector2 low = p_from, high = p_from;
    for (int i = 0; i <= parts; ++i) {
      const float t = static_cast<float>(i) / parts;
      // A quadratic curve: it starts and ends at the outer points and is merely drawn toward the
      // middle one.
      const Vector2 p = p_from * ((1 - t) * (1 - t)) + p_middle * (2 * t * (1 - t)) + p_to * (t * t);
      points[static_cast<std::size_t>(i)] = p;
      low = {std::min(low.x, p.x), std::min(low.y, p.y)};
      high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    const Vector2 size = high - low;
    Each((low + high) * 0.5f, std::max(size.x, size.y) * 0.5f + p_reach, [&](std::size_t p_pixel, Vector2 p) {
      // `Each` visits a square as wide as the longer side of the stroke. This skips what lies
      // outside its real box before the costly search.
      if (p.x < low.x - p_reach || p.x > high.x + p_reach || p.y < low.y - p_reach || p.y > high.y + p_reach) return;
      // One metre, farther than any reach in use, stands for nothing found yet.
      float nearest = 1, along = 0;
      for (std::size_t i = 0; i < parts; ++i) {
        const Vector2 way = points[i + 1] - points[i], to = p - points[i];
        // The smallest divisor keeps a part without length from dividing by zero.
        const float share = Clamp01((to.x * way.x + to.y * way.y) / std::max(way.SquaredLength(), 1e-9f));
        const float away = (to - way * share).Length();
        if (away >= nearest) continue;
        nearest = away;
        along = (static_cast<float>(i) + share) / parts;
      }
      // The height is added once, for the nearest part. Adding it for each part would leave lumps
      // where two of them meet.
      if (nearest < p_reach) _heights[p_pixel] += p_height(along, nearest);
    });
  }

  void Crumple() {
    const float a = Between(0, 6), b = Between(0, 6);
    // A reach of 1 m from the bottom middle takes in the whole side. The waves are bent by one
    // another so that no regular pattern shows, and together stay below 0.9 mm.
    Each({0, _bottom}, 1, [&](std::size_t p_pixel, Vector2 p) {
      const float x = p.x * 60, y = p.y * 60;
      const float wide =
          std::sin(x + 1.8f * std::sin(y * 0.7f + a)) * std::sin(y * 0.8f + 1.5f * std::sin(x * 0.6f + b));
      const float fine = std::sin(x * 2.9f + y * 1.3f + 2.1f * std::sin(y * 1.7f + b)) *
                         std::sin(y * 2.3f - x + 1.7f * std::sin(x * 1.9f + a));
      _heights[p_pixel] += 0.7f * wide + 0.18f * fine;
    });
  }

  /// Less light reaches what lies lower than the cloth around it.
  void ShadeHollows() {
    // The mean is taken over 19 pixels, about 33 mm.
    constexpr int reach = 9;
    std::vector<float> around = _heights;
    std::vector<float> line(static_cast<std::size_t>(std::max(Width, Height)));
    // Averages one row or column with a running sum, whose cost does not grow with the reach.
    // `p_index` turns a place in the line into a pixel. Beyond the border the last pixel repeats.
    const auto blur = [&](int p_count, auto p_index) {
      float sum = 0;
      for (int i = -reach; i <= reach; ++i) sum += around[p_index(std::clamp(i, 0, p_count - 1))];
      for (int i = 0; i < p_count; ++i) {
        // Results wait in `line`, because the window still has to take old values out of `around`.
        line[static_cast<std::size_t>(i)] = sum / (2 * reach + 1);
        sum += around[p_index(std::min(i + reach + 1, p_count - 1))] - around[p_index(std::max(i - reach, 0))];
      }
      for (int i = 0; i < p_count; ++i) around[p_index(i)] = line[static_cast<std::size_t>(i)];
    };
    // Rows first, then columns over their result: together this is the mean over a square.
    for (int y = 0; y < Height; ++y) blur(Width, [&](int p_x) { return Index(p_x, y); });
    for (int x = 0; x < Width; ++x) blur(Height, [&](int p_y) { return Index(x, p_y); });
    for (std::size_t i = 0; i < _heights.size(); ++i) {
      // Cloth 1.3 mm below the mean gets 0.76 of the light, and from 2.6 mm on it stays at 0.52.
      // What stands higher keeps full light.
      _shades[i] = 1.0f - 0.48f * Clamp01((around[i] - _heights[i]) / 2.6f);
    }
  }

  float _bottom;
  std::mt19937 _random;
  std::vector<float> _heights, _shades, _prints;
};

// The height above the ground where the picture begins. `Draw` and `AddFolds` must both take it
// from here, or the folds would slide up or down on the cloth. Below a hem 6 cm are left.
float BottomOf(AthleteBuild p_build, AthleteOutfit p_outfit, Garment p_garment) {
  return p_garment == Garment::Top ? 0.865f : HemHeight(p_build, p_outfit) - 0.06f;
}

void SewTop(Side& p_side, AthleteBuild p_build, AthleteOutfit p_outfit, bool p_isFront) {
  const Figure& f = Figure::Of(p_build);
  const bool isMan = p_build == AthleteBuild::Man;
  const float armpit = f.shoulder.y - 0.135f, waist = isMan ? 1.13f : 1.08f, half = isMan ? 0.165f : 0.135f;
  const float hem = isMan ? 0.925f : 0.930f;
  for (const float side : {-1.0f, 1.0f}) {
    // Mirrors a point to the other side of the body. Left and right of a way change places in a
    // mirror, so the bows are multiplied by `side` as well.
    const auto at = [&](float x, float y) { return Vector2{side * x, y}; };
    // Drawn from the arms to the middle, gathered at the waist, hanging below.
    p_side.Fold(at(half, armpit + 0.02f), at(0.045f, armpit - 0.06f), side * 0.16f);
    p_side.Fold(at(half + 0.01f, armpit - 0.03f), at(0.06f, armpit - 0.14f), side * 0.14f);
    p_side.Fold(at(half, armpit - 0.09f), at(0.03f, waist + 0.01f), side * 0.12f);
    p_side.Fold(at(half, waist + 0.02f), at(0.02f, waist - 0.05f), side * 0.10f);
    p_side.Fold(at(half, waist - 0.05f), at(0.05f, waist - 0.07f), side * -0.14f);
    p_side.Fold(at(half + 0.01f, waist - 0.10f), at(0.01f, waist - 0.15f), side * -0.12f);
    p_side.Fold(at(0.09f, waist + 0.05f), at(0.12f, hem + 0.02f), side * 0.08f);
    // Across the sleeves
    const Vector2 shoulder{f.shoulder.x, f.shoulder.y}, elbow{f.elbow.x, f.elbow.y};
    // A frame along the arm, so that folds and the cuff seam follow the sleeve whatever the pose
    // and the build.
    const Vector2 arm = (elbow - shoulder).Normalised(), up{-arm.y, arm.x};
    const float sleeve = SleeveLength(p_build, p_outfit);
    const auto onSleeve = [&](float p_along, float p_up) {
      const Vector2 p = shoulder + arm * p_along + up * p_up;
      return Vector2{side * p.x, p.y};
    };
    p_side.Fold(onSleeve(0.01f, -0.05f), onSleeve(sleeve * 0.75f, 0.02f), side * 0.12f);
    p_side.Fold(onSleeve(sleeve * 0.35f, -0.06f), onSleeve(sleeve * 0.95f, -0.02f), side * 0.10f);
    p_side.Seam(onSleeve(sleeve - 0.026f, -0.08f), onSleeve(sleeve - 0.026f, 0.08f));
    p_side.Seam(at(f.shoulder.x - 0.032f, f.shoulder.y + 0.06f), at(f.shoulder.x - 0.022f, armpit + 0.005f),
                side * 0.10f);
  }
  p_side.Seam({-0.24f, hem}, {0.24f, hem});
  // The back gets a seam between the shoulders that sags in the middle, and three folds that
  // spread toward the hem. Buttons and crest are left to the front.
  if (!p_isFront) {
    p_side.Seam({-f.shoulder.x + 0.025f, f.shoulder.y - 0.035f}, {f.shoulder.x - 0.025f, f.shoulder.y - 0.035f},
                -0.04f);
    for (const float x : {-0.07f, 0.01f, 0.075f}) p_side.Fold({x, waist + 0.03f}, {x * 1.5f, hem + 0.03f}, 0.05f);
    return;
  }
  if (isMan && p_outfit == AthleteOutfit::Tennis) {  // a placket with three buttons
    const float top = f.neck.y, end = f.neck.y - 0.165f;
    for (const float x : {-0.016f, 0.016f}) p_side.Seam({x, top}, {x, end});
    p_side.Seam({-0.016f, end}, {0.016f, end});
    for (const float down : {0.068f, 0.103f, 0.138f}) p_side.Button({0, top - down});
  }
  // Not mirrored: it sits on the side where x is positive.
  p_side.Crest({isMan ? 0.092f : 0.072f, f.shoulder.y - (isMan ? 0.105f : 0.075f)});
}

void SewBottom(Side& p_side, AthleteBuild p_build, AthleteOutfit p_outfit, bool p_isFront) {
  const Figure& f = Figure::Of(p_build);
  // The side stays without folds and seams, but `Write` still crumples it.
  if (HasSkirt(p_build, p_outfit)) return;  // it has its pleats
  const float hem = HemHeight(p_build, p_outfit), crotch = f.hip.y - 0.07f;
  for (const float side : {-1.0f, 1.0f}) {
    const auto at = [&](float x, float y) { return Vector2{side * x, y}; };
    p_side.Fold(at(0.015f, crotch + 0.02f), at(0.13f, crotch + 0.06f), side * 0.12f);
    p_side.Fold(at(0.02f, crotch), at(0.15f, crotch - 0.01f), side * 0.14f);
    p_side.Fold(at(0.03f, crotch - 0.03f), at(0.14f, crotch - 0.10f), side * 0.12f);
    p_side.Fold(at(0.07f, crotch - 0.04f), at(0.06f, hem + 0.02f), side * 0.08f);
    p_side.Fold(at(0.12f, crotch - 0.02f), at(0.16f, hem + 0.02f), side * -0.08f);
    p_side.Fold(at(0.10f, f.hip.y + 0.03f), at(0.05f, crotch + 0.03f), side * -0.10f);
    p_side.Seam(at(0.0f, hem + 0.024f), at(0.24f, hem + 0.016f));
    if (p_isFront) p_side.Seam(at(0.105f, f.hip.y + 0.035f), at(0.165f, f.hip.y - 0.085f), side * 0.10f);  // pockets
  }
  p_side.Seam({0, f.hip.y + 0.06f}, {0, crotch});
}

/// Of all who wear the same.
using Sewn = std::tuple<AthleteBuild, AthleteOutfit, Garment>;

// The front fills the left half and the back the right one. Their seeds differ, so that the two do
// not show the same folds. The result depends on nothing but `p_sewn`.
Image Draw(const Sewn& p_sewn) {
  const auto [build, outfit, garment] = p_sewn;
  Image image(Width * 2, Height);
  for (const bool isFront : {true, false}) {
    Side side(BottomOf(build, outfit, garment), isFront ? 4 : 9);
    if (garment == Garment::Top) {
      SewTop(side, build, outfit, isFront);
    } else {
      SewBottom(side, build, outfit, isFront);
    }
    side.Write(image, isFront ? 0 : Width);
  }
  return image;
}

/// Only tennis has buttons and skirts.
Sewn SewnFor(const AthleteLook& p_look, Garment p_garment) {
  const bool isTennis = p_look.outfit == AthleteOutfit::Tennis;
  return {p_look.build, isTennis ? AthleteOutfit::Tennis : AthleteOutfit::Football, p_garment};
}

// Makes an empty entry when first asked. References stay valid when others are added, as a map
// does not move its entries.
Ahead<Image>& ImageOf(const Sewn& p_sewn) {
  static std::map<Sewn, Ahead<Image>> s_images;
  return s_images[p_sewn];
}

}  // namespace

void StartToFold(const AthleteLook& p_look, Garment p_garment) {
  const Sewn sewn = SewnFor(p_look, p_garment);
  // The key is captured by value, so the drawing does not depend on this call's variables.
  ImageOf(sewn).Start([sewn] { return Draw(sewn); });
}

void AddFolds(Material& p_material, const AthleteLook& p_look, Garment p_garment) {
  static ProcessWide<std::map<Sewn, std::shared_ptr<Texture>>> s_textures;
  const Sewn sewn = SewnFor(p_look, p_garment);
  std::shared_ptr<Texture>& texture = (*s_textures)[sewn];
  if (!texture) {
    // `StartToFold` need not have been called before, as this starts the drawing itself.
    StartToFold(p_look, p_garment);
    texture = std::make_shared<Texture>(ImageOf(sewn).Get());
  }
  p_material.SetTexture("_Folds", texture);
  // Left edge, bottom, and one over width and height of a single side, not of the picture with
  // both. A place minus the first two, times the last two, runs from 0 to 1: the body's middle, x
  // = 0, gives 0.44 * 1.136 = 0.5.
  p_material.SetVector("_FoldsArea",
                       {-Width / 2 * Pixel, std::apply(BottomOf, sewn), 1 / (Width * Pixel), 1 / (Height * Pixel)});
}

}  // namespace orlax::athlete
