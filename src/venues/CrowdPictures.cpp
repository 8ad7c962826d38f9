/*
 * Spectators are drawn by plain computation into one large picture, which becomes a texture that
 * all callers share. `Drawn` splits the persons among workers; each worker takes a body's surface
 * and has a `Portrait` turn it into pixels and into edges for a second, smaller picture.
 * `CrowdTexture` begins as a small placeholder and takes over what `Drawn` made: the quiet
 * pictures first, since they bring the full size, then the clapping ones as a part beneath them.
 * After `Prepare` a coroutine leads through these steps; otherwise the first upload or
 * `CanApplaud` does them at once and waits.
 */
#include "venues/CrowdPictures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <mutex>
#include <random>
#include <vector>

#include "engine/core/ProcessWide.h"
#include "engine/loop/Ahead.h"
#include "engine/loop/Task.h"
#include "engine/loop/Waits.h"
#include "engine/render/Drawing.h"
#include "tracked_players/body/Sitter.h"

namespace orlax {

using athlete::Fineness;
using athlete::Sitter;
using athlete::Sitting;
using athlete::Surface;

namespace {

constexpr int s_fine = 2;  // samples along each side of a pixel

/// All pictures of a person from one height stand side by side, those from above to the right of them.
struct Format {
  int sides, width, height;  // pixels of one picture
  float metres;              // its width

  // Twice the sides, since the pictures from the higher view follow those from the lower one: 2 *
  // 8 * 54 = 864 pixels for a body and 2 * 24 * 36 = 1728 for a head.
  constexpr int Row() const { return 2 * sides * width; }
  constexpr float PerMetre() const { return static_cast<float>(width) / metres; }
};
constexpr Format s_body{8, 54, 84, 0.84f}, s_head{24, 36, 32, 0.42f};

// From above: quiet bodies in two columns, heads, and bodies that clap, with hands together in the left column.
constexpr int s_columns = 2;
// With 28 persons the bodies take 14 rows of 84 pixels, 1176 in all. The heads add 28 * 32 = 896,
// so the clapping bodies begin at 2072 and the whole is 3248 high.
constexpr int s_bodiesHeight = CrowdPictures::People / s_columns * s_body.height;
constexpr int s_quietHeight = s_bodiesHeight + CrowdPictures::People * s_head.height;
constexpr int s_width = s_columns * s_body.Row(), s_height = s_quietHeight + s_bodiesHeight;
// Two rows of bodies must be exactly as wide as one row of heads, here 1728 pixels, as both share
// the texture's width.
static_assert(s_width == s_head.Row());

// A pixel of the outlines lies on so many pixels of the pictures.
constexpr int s_unitWide = 18, s_unitHigh = 4;
// Without these, the divisions in `WriteOutline` would leave a rest, and one pixel of the outlines
// would lie on two neighbouring pictures. A body covers 3 by 21 of them, a head 2 by 8.
static_assert(s_body.width % s_unitWide == 0 && s_head.width % s_unitWide == 0);
static_assert(s_body.height % s_unitHigh == 0 && s_head.height % s_unitHigh == 0);

struct Pictures {
  Pictures() = default;
  explicit Pictures(int p_height) : all(s_width, p_height), outlines(s_width / s_unitWide, p_height / s_unitHigh) {}

  Image all, outlines;
};

constexpr std::array s_clothes{0xe9e6dcu, 0xf0efeau, 0xd9d3c5u, 0xc4bba8u, 0xa9b4bdu, 0x8d9aa6u, 0x6d7f92u,
                               0x44566bu, 0x2f3a49u, 0x8b8f80u, 0xb7a78eu, 0x9c8672u, 0xc4b2a8u, 0x7e6f6du,
                               0xdfe4e6u, 0xb8c4ccu, 0x5c6b62u, 0xe4dccbu, 0x3d4148u, 0x8d766cu};
constexpr std::array s_trousers{0x3a4452u, 0x2b2f37u, 0x8c8474u, 0x5d6772u, 0xa9a18fu, 0x4a4640u};
constexpr std::array s_skins{0xdcae90u, 0xc48f6cu, 0x96694bu, 0xe6c1a4u, 0x6b4a36u, 0xd2a07cu};
constexpr std::array s_hair{0x2a211cu, 0x4a3626u, 0x7a5c3cu, 0xa88a5eu, 0x8f8a84u, 0x1d1b1bu, 0xc9c4bcu};
constexpr std::array s_hats{0xe8e1cfu, 0xf1f0ecu, 0xcdb98fu, 0x39485au};

/// Few heads, so that workers have little to grow; colours and poses make the difference.
constexpr std::array<AthleteLook, 3> Looks() {
  return {{{.build = AthleteBuild::Man, .headwear = AthleteHeadwear::None},
           {.build = AthleteBuild::Woman, .headwear = AthleteHeadwear::None, .hairstyle = AthleteHair::Bun},
           {.build = AthleteBuild::Man, .headwear = AthleteHeadwear::Cap}}};
}

struct Spectator {
  Sitter body;
  Sitting pose;
  float breadth, belly;
};

// Three persons in a row share a pose while their looks go round by `% 3`, so poses and looks meet
// in varied pairs. `NeckOf` asks here too, so that heads are set on the pose that was drawn.
Sitting PoseOf(int p_person) {
  return static_cast<Sitting>(p_person / 3 % athlete::QuietSittings);
}

Spectator MakeSpectator(int p_person) {
  // The seed depends on the person alone, so the clapping pictures, made later by another call,
  // show the same clothes and build. Each colour takes the next number, so a draw added or moved
  // here changes all that come after it.
  std::mt19937 random(static_cast<unsigned>(p_person) + 11);
  const auto one = [&](const auto& p_colors) { return Color::Hex(p_colors[random() % p_colors.size()]); };
  AthleteLook look = Looks()[static_cast<std::size_t>(p_person) % 3];
  look.skin = one(s_skins);
  look.hair = one(s_hair);
  look.headwearColor = one(s_hats);
  look.shirt = one(s_clothes);
  look.trim = (look.shirt * 0.96f).WithAlpha(1);
  look.shorts = one(s_trousers);
  look.shoes = Color::Hex(0x9a9890);
  Sitter body(look, one(s_trousers));
  // From 0 to 0.99. At 0.5 the breadth is 0.98 + 0.11 = 1.09 and the belly 0.25; the square keeps
  // bellies small for all but the stoutest.
  const float stout = static_cast<float>(random() % 100) / 100;
  return {std::move(body), PoseOf(p_person), 0.98f + 0.22f * stout, stout * stout};
}

/// Draws triangles into a picture with a depth for each sample, without a graphics chip.
class Portrait {
 public:
  /// `p_middle` is in the middle of each picture.
  Portrait(const Format& p_format, Vector3 p_middle)
      : _format(p_format), _middle(p_middle), _wide(p_format.width * s_fine), _high(p_format.height * s_fine) {
    // One depth and one colour for each sample, kept from one side to the next so that `Draw` need
    // not ask for memory again.
    _depths.resize(static_cast<std::size_t>(_wide * _high));
    _colors.resize(_depths.size());
  }

  enum class Halves { Differ, Mirror };
  /// From all sides, on a level and from above.
  void DrawAll(const Surface& p_body, Halves p_halves, Pictures& p_pictures, int p_left, int p_top) {
    const int sides = _format.sides;
    for (const float above : {CrowdPictures::LowView, CrowdPictures::HighView}) {
      for (int side = 0; side < sides; ++side) {
        // Of 24 sides only 0 to 12 are drawn; the rest are their mirror images. That holds only
        // for a surface whose left half matches its right, so bodies, whose arms may differ, use
        // `Differ`.
        if (p_halves == Halves::Mirror && side > sides / 2) continue;
        Draw(p_body, static_cast<float>(side) * 2 * Pi / static_cast<float>(sides), above * DegreesToRadians);
        Write(p_pictures, p_left + side * _format.width, p_top, 1);
        if (p_halves == Halves::Mirror && side > 0) {
          // The mirrored copy starts at the last pixel column of its place and runs leftward. Side
          // 1 of a head goes to place 23, from column 24 * 36 - 1 = 863 of this row on; side 12
          // lands on its own place again.
          Write(p_pictures, p_left + (sides - side + 1) * _format.width - 1, p_top, -1);
        }
      }
      p_left += sides * _format.width;
    }
  }

 private:
  void Draw(const Surface& p_body, float p_side, float p_above) {
    // This depth means that nothing was drawn there, which `Write` tests with 1e8. The colours
    // aren't cleared, so they may be read only where the depth says so.
    std::ranges::fill(_depths, 1e9f);
    const Vector3 level{std::sin(p_side), 0, std::cos(p_side)};  // toward the eye
    const Vector3 toEye = level * std::cos(p_above) + Vector3::Up() * std::sin(p_above);
    const Vector3 right = Cross(Vector3::Up(), -level);
    // Stands at right angles to `toEye`, so the picture tips with the eye instead of being
    // squeezed.
    const Vector3 up = Vector3::Up() * std::cos(p_above) - level * std::sin(p_above);
    const float scale = _format.PerMetre() * s_fine;
    const Vector2 half = Vector2{static_cast<float>(_wide), static_cast<float>(_high)} * 0.5f;
    _places.clear();
    for (std::size_t i = 0; i < p_body.positions.size(); ++i) {
      const Vector3 p = p_body.positions[i] - _middle, normal = p_body.normals[i];
      const float facing = Dot(normal, toEye);
      // With normals of length 1, a level one turned away gets 0.74 and one straight up, seen from
      // 42 degrees, gets 0.74 + 0.20 + 0.08 = 1.02. `Write` clamps what goes beyond 1.
      const float light = 0.74f + 0.20f * std::max(normal.y, -0.2f) + 0.12f * std::max(facing, 0.0f);
      // Rows count downward, hence the minus before the upward part. The third value grows away
      // from the eye, so the smaller depth wins.
      _places.push_back({{half.x + Dot(p, right) * scale, half.y - Dot(p, up) * scale, -Dot(p, toEye)},
                         (p_body.colors[i] * light).WithAlpha(1),
                         facing});
    }
    for (std::size_t i = 0; i < p_body.indices.size(); i += 3) {
      DrawTriangle(_places[p_body.indices[i]], _places[p_body.indices[i + 1]], _places[p_body.indices[i + 2]]);
    }
  }

  /// From that column on, to the right or, mirrored, to the left. The outermost pixels stay clear, for neighbours mix.
  void Write(Pictures& p_pictures, int p_first, int p_top, int p_step) const {
    // Begins inside out, so that the first visible pixel sets all four edges. A picture without
    // any keeps its left edge beyond its right one, and thus an outline that holds nothing.
    int left = _format.width, right = 0, top = _format.height, bottom = 0;
    for (int y = 1; y < _format.height - 1; ++y) {
      for (int x = 1; x < _format.width - 1; ++x) {
        Color sum{0, 0, 0, 0};
        for (int sample = 0; sample < s_fine * s_fine; ++sample) {
          const auto at =
              static_cast<std::size_t>((y * s_fine + sample / s_fine) * _wide + x * s_fine + sample % s_fine);
          // Empty samples add nothing, yet the sum is divided by all four. With two samples of red
          // 0.8 covered, the pixel gets red 0.4 and alpha 0.5, stored as 102 and 128.
          if (_depths[at] < 1e8f) sum = sum + _colors[at];
        }
        std::uint8_t* pixel = p_pictures.all.At(p_first + x * p_step, p_top + y);
        for (const float value : {sum.r, sum.g, sum.b, sum.a}) {
          *pixel++ = static_cast<std::uint8_t>(Clamp01(value / (s_fine * s_fine)) * 255 + 0.5f);
        }
        if (sum.a <= 0) continue;
        left = std::min(left, x);
        right = std::max(right, x + 1);
        top = std::min(top, y);
        bottom = std::max(bottom, y + 1);
      }
    }
    // Mirroring swaps the edges: 10 and 30 in a width of 36 become 6 and 26. The new right edge is
    // worked out before `left` is overwritten.
    if (p_step < 0) left = _format.width - std::exchange(right, _format.width - left);
    // Rows were counted from above, but outlines count from below, so bottom and top change
    // places. For a mirrored picture the first column is turned back into the left edge of its
    // place.
    WriteOutline({left, _format.height - bottom}, {right, _format.height - top}, p_pictures.outlines,
                 p_step < 0 ? p_first + 1 - _format.width : p_first, p_top);
  }

  /// Its corners are given from the picture's lower left one on.
  void WriteOutline(std::array<int, 2> p_low, std::array<int, 2> p_high, Image& p_outlines, int p_left,
                    int p_top) const {
    // Turns pixels into a byte's share of the picture, rounded down. A body's left edge at 10
    // becomes (10 - 2) * 255 / 54 = 37. The clamp keeps edges at least one pixel inside the
    // picture, where the clear border lies.
    const auto share = [](int p_at, int p_size) {
      constexpr int edge = 1;
      return static_cast<std::uint8_t>(std::clamp(p_at, edge, p_size - edge) * 255 / p_size);
    };
    constexpr int room = 2;  // small copies of a picture are softer
    const std::array outline{share(p_low[0] - room, _format.width), share(p_high[0] + room, _format.width),
                             share(p_low[1] - room, _format.height), share(p_high[1] + room, _format.height)};
    // All outline pixels of a picture hold the same four values, so any place within it can be
    // looked up.
    for (int y = 0; y < _format.height / s_unitHigh; ++y) {
      for (int x = 0; x < _format.width / s_unitWide; ++x) {
        std::ranges::copy(outline, p_outlines.At(p_left / s_unitWide + x, p_top / s_unitHigh + y));
      }
    }
  }

  struct Place {
    Vector3 position;  // in samples, and away from the eye
    Color color;
    float facing;  // below 0 it looks away from the eye
  };

  void DrawTriangle(const Place& a, const Place& b, const Place& c) {
    // Dropped only when all three corners look clearly away; the small margin keeps triangles at
    // the rim, where the surface turns from the eye.
    if (std::max({a.facing, b.facing, c.facing}) < -0.1f) return;
    const Vector3 ab = b.position - a.position, ac = c.position - a.position;
    const float area = ab.x * ac.y - ab.y * ac.x;
    // Such a triangle is seen edge-on, and the shares below would be divided by almost nothing.
    if (std::abs(area) < 1e-6f) return;
    const auto [left, right] = std::minmax({a.position.x, b.position.x, c.position.x});
    const auto [top, bottom] = std::minmax({a.position.y, b.position.y, c.position.y});
    for (int y = std::max(static_cast<int>(top), 0); y <= std::min(static_cast<int>(bottom), _high - 1); ++y) {
      for (int x = std::max(static_cast<int>(left), 0); x <= std::min(static_cast<int>(right), _wide - 1); ++x) {
        const float dx = static_cast<float>(x) + 0.5f - a.position.x, dy = static_cast<float>(y) + 0.5f - a.position.y;
        // Shares of the corners b and c; a gets the rest. Dividing by the signed area makes them
        // positive inside for either winding. With a at (0, 0), b at (4, 0) and c at (0, 4),
        // sample (1, 1) gives 0.375 and 0.375, leaving 0.25.
        const float toB = (dx * ac.y - dy * ac.x) / area, toC = (ab.x * dy - ab.y * dx) / area;
        if (toB < 0 || toC < 0 || toB + toC > 1) continue;
        const float depth = a.position.z + ab.z * toB + ac.z * toC;
        const auto at = static_cast<std::size_t>(y * _wide + x);
        // At equal depth the earlier triangle stays, so an edge shared by two isn't drawn twice.
        if (depth >= _depths[at]) continue;
        _depths[at] = depth;
        _colors[at] = (a.color * (1 - toB - toC) + b.color * toB + c.color * toC).WithAlpha(1);
      }
    }
  }

  Format _format;
  Vector3 _middle;
  int _wide, _high;  // in samples
  std::vector<float> _depths;
  std::vector<Color> _colors;
  std::vector<Place> _places;
};

enum class Mood { Quiet, Applause };

/// All pictures of one mood. Few workers draw them, so that others stay free for what the start waits for.
class Drawn {
 public:
  explicit Drawn(Mood p_mood) : _mood(p_mood) {}

  void Start() {
    if (!_parts.empty()) return;
    constexpr int workers = 3;
    for (int worker = 0; worker < workers; ++worker) {
      std::vector<std::pair<Spectator, int>> people;
      // Every third person goes to the same worker: 0, 3, 6 and so on to the first, which gets
      // ten, while the others get nine each.
      for (int person = worker; person < CrowdPictures::People; person += workers) {
        const int column = person % s_columns;
        // For applause the number is a place, and both places of a row show the person with the
        // even number. Place 5 shows person 4 with hands apart, beside the same person with hands
        // together in place 4.
        people.emplace_back(MakeSpectator(_mood == Mood::Quiet ? person : person - column), person);
        if (_mood == Mood::Quiet) continue;
        people.back().first.pose = column == 0 ? Sitting::HandsTogether : Sitting::HandsApart;
      }
      // The work holds its own share of the canvas, so the pixels outlast this object if need be.
      // Workers write to separate places of it and need no lock beyond the one for making it.
      _parts.emplace_back().Start([people = std::move(people), mood = _mood, canvas = _canvas] {
        std::call_once(canvas->isMade, [&] {  // the first ones bring the room for the others
          canvas->pictures = Pictures(mood == Mood::Quiet ? s_height : s_bodiesHeight);
        });
        for (const auto& [spectator, person] : people) {
          DrawBody(spectator, person, canvas->pictures);
          if (mood == Mood::Quiet) DrawHead(spectator, person, canvas->pictures);
        }
      });
    }
  }

  // Also true before `Start`, as there are no parts to ask then, so start first and ask
  // afterwards.
  bool IsReady() const { return std::ranges::all_of(_parts, &Ahead<void>::IsReady); }

  // Starts the work if nobody has, then goes through all parts before moving the pictures out.
  // They are gone afterwards, so call it once.
  Pictures Take() {
    Start();
    for (const Ahead<void>& part : _parts) part.Get();
    return std::move(_canvas->pictures);
  }

 private:
  static void DrawBody(const Spectator& p_spectator, int p_person, Pictures& p_pictures) {
    Surface body = p_spectator.body.Sit(p_spectator.pose, Fineness::Farther, Sitter::Shown::Headless);
    for (Vector3& p : body.positions) {
      constexpr float neck = 1.08f, waist = 0.76f, reach = 0.2f;
      // The belly is full at the waist and falls to 0.37 of itself 0.2 above or below. With a
      // belly of 0.25 and a breadth of 1.09, the waist becomes 1.145 times as wide and its front
      // comes 0.0275 forward.
      const float fromWaist = (p.y - waist) / reach;
      const float belly = p_spectator.belly * std::exp(-fromWaist * fromWaist);
      // The breadth fades to 1 from the neck upward, so that the body still meets the head, which
      // is drawn without it.
      p.x *= LerpUnclamped(p_spectator.breadth, 1, SmoothStep(0, 1, (p.y - neck) / 0.1f)) + 0.22f * belly;
      if (p.z > 0) p.z += 0.11f * belly;
    }
    Portrait(s_body, {0, CrowdPictures::MiddleUp, CrowdPictures::MiddleAhead})
        .DrawAll(body, Portrait::Halves::Differ, p_pictures, p_person % s_columns * s_body.Row(),
                 p_person / s_columns * s_body.height);
  }

  static void DrawHead(const Spectator& p_spectator, int p_person, Pictures& p_pictures) {
    constexpr Sitting pose = Sitting::HandsOnKnees;
    // One pose serves for all, since the picture is centred on the neck of that same pose. The
    // head then lies alike in its picture however the person sits.
    const Surface head = p_spectator.body.Sit(pose, Fineness::Near, Sitter::Shown::Head);
    const AthleteBuild build = Looks()[static_cast<std::size_t>(p_person) % 3].build;
    Portrait(s_head, Sitter::NeckOf(pose, build) + Vector3{0, CrowdPictures::MiddleAboveNeck, 0})
        .DrawAll(head, Portrait::Halves::Mirror, p_pictures, 0, s_bodiesHeight + p_person * s_head.height);
  }

  struct Canvas {
    std::once_flag isMade;
    Pictures pictures;
  };
  Mood _mood;
  std::shared_ptr<Canvas> _canvas = std::make_shared<Canvas>();
  std::vector<Ahead<void>> _parts;
};

/// Empty until it gets its pictures. Its sides are no powers of two, as theirs aren't: some graphics drivers make
/// another program for textures whose sides are.
class CrowdTexture final : public Texture {
 public:
  explicit CrowdTexture(std::shared_ptr<Drawn> p_drawn) : Texture(Image(3, 3)), _drawn(std::move(p_drawn)) {}

  bool IsEmpty() const { return _drawn != nullptr; }
  void TakePictures() {
    // Emptied first, so that a later call returns at once and `IsEmpty` is false from here on.
    const auto drawn = std::exchange(_drawn, nullptr);
    if (!drawn) return;
    Pictures pictures = drawn->Take();
    Update(std::move(pictures.all));
    outlines->Update(std::move(pictures.outlines));
  }
  // `TakePictures` must come before, because only the quiet pictures bring the full height into
  // which these parts are put.
  void TakeApplause(Drawn& p_drawn) {
    const Pictures pictures = p_drawn.Take();
    AddPart(0, s_quietHeight, pictures.all);
    outlines->AddPart(0, s_quietHeight / s_unitHigh, pictures.outlines);
    hasApplause = true;
  }

  // Not smoothed, because a mix of two neighbours' edges would fit neither picture.
  const std::shared_ptr<Texture> outlines =
      std::make_shared<Texture>(Image(3, 3), TextureOptions{.filter = TextureFilter::Point});
  bool hasApplause = false;

 private:
  void Upload() override;

  std::shared_ptr<Drawn> _drawn;
};

/// Drawn once; what else would show them shares the texture.
struct Crowd {
  // Must stand before `texture`, which is built from it.
  std::shared_ptr<Drawn> drawn = std::make_shared<Drawn>(Mood::Quiet);
  std::shared_ptr<CrowdTexture> texture = std::make_shared<CrowdTexture>(drawn);
  Task<> start;
};
ProcessWide<Crowd> s_crowd;

/// Without `Prepare` it takes its pictures when it is shown for the first time, so that nobody waits who never sees
/// them.
void CrowdTexture::Upload() {
  // While the start is under way, the placeholder goes up instead and nobody waits; the coroutine
  // brings the pictures later.
  if (!s_crowd->start.IsRunning()) TakePictures();
  Texture::Upload();
}

Task<> StartWhenGrown(std::shared_ptr<Drawn> p_drawn) {
  for (const AthleteLook& look : Looks()) {  // one after the other, for the same reason
    Sitter::Prepare(look);
    co_await Until([look] { return Sitter::IsReady(look); });
  }
  p_drawn->Start();
  // Asked before the pictures are taken, so that taking them doesn't hold up the frame.
  co_await Until([&] { return p_drawn->IsReady(); });
  s_crowd->texture->TakePictures();

  co_await Seconds(3);  // the match opens first
  const auto applause = std::make_shared<Drawn>(Mood::Applause);
  applause->Start();
  co_await Until([&] { return applause->IsReady(); });
  s_crowd->texture->TakeApplause(*applause);
}

// For bodies this gives 84 / (54 / 0.84) = 1.307 metres of height and 54 / 1728 = 0.03125 of the
// texture's width.
CrowdPictures::Kind KindOf(const Format& p_format) {
  const auto width = static_cast<float>(p_format.width), height = static_cast<float>(p_format.height);
  return {p_format.sides, p_format.metres, height / p_format.PerMetre(), {width / s_width, height / s_height}};
}

/// From pixels, counted from above.
Vector2 CornerOf(int p_left, int p_bottom) {
  return {static_cast<float>(p_left) / s_width, 1 - static_cast<float>(p_bottom) / s_height};
}

}  // namespace

void CrowdPictures::Prepare() {
  if (s_crowd->start.IsRunning() || !s_crowd->texture->IsEmpty()) return;  // the application has started over
  // The same `Drawn` that the texture holds, so that `TakePictures` finds the finished work.
  s_crowd->start = StartWhenGrown(s_crowd->drawn);
}

std::shared_ptr<Texture> CrowdPictures::All() {
  return s_crowd->texture;
}

std::shared_ptr<Texture> CrowdPictures::Outlines() {
  return s_crowd->texture->outlines;
}

bool CrowdPictures::CanApplaud() {
  CrowdTexture& texture = *s_crowd->texture;
  // While the coroutine runs or drawing hasn't started, the answer is no and nothing is drawn, so
  // ask again later.
  if (texture.hasApplause || s_crowd->start.IsRunning() || !Drawing::Current().HasStarted()) return texture.hasApplause;
  // Makes room for the applause; does nothing when the pictures are already there.
  texture.TakePictures();
  Drawn applause(Mood::Applause);
  texture.TakeApplause(applause);
  return true;
}

Vector2 CrowdPictures::NeckOf(int p_person) {
  const Vector3 neck = Sitter::NeckOf(PoseOf(p_person), Looks()[static_cast<std::size_t>(p_person) % 3].build);
  return {neck.y, neck.z};
}

const CrowdPictures::Kind& CrowdPictures::Bodies() {
  static const Kind kind = KindOf(s_body);
  return kind;
}

const CrowdPictures::Kind& CrowdPictures::Heads() {
  static const Kind kind = KindOf(s_head);
  return kind;
}

float CrowdPictures::ApplauseBelow() {
  // 2072 / 3248, about 0.638: the way from a row of quiet bodies down to the same row of clapping
  // ones.
  return static_cast<float>(s_quietHeight) / s_height;
}

Vector2 CrowdPictures::BodyOf(int p_person) {
  // Person 5 sits in the right column of the third row: left 864 gives 0.5, and the lower edge at
  // 252 gives 1 - 252 / 3248 = 0.922.
  return CornerOf(p_person % s_columns * s_body.Row(), (p_person / s_columns + 1) * s_body.height);
}

Vector2 CrowdPictures::HeadOf(int p_person) {
  return CornerOf(0, s_bodiesHeight + (p_person + 1) * s_head.height);
}

}  // namespace orlax
