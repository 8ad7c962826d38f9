/*
 * Draws seated spectators into one texture on the processor and tells where each person's pictures
 * lie in it. A person's number decides looks, pose and place; Drawn splits the people among
 * workers, which pose each body and let Portrait rasterise it from sixteen views into a shared
 * image. CrowdTexture takes that image when it is finished, and the clapping pictures later as a
 * second half. The state is the process-wide s_crowd: Prepare fills it in the background, while
 * without Prepare the first upload or the first question for applause blocks until the pictures
 * are there.
 */
#include "scenes/CrowdPictures.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <future>
#include <memory>
#include <optional>
#include <random>
#include <vector>

#include "engine/core/ProcessWide.h"
#include "engine/loop/Task.h"
#include "engine/loop/Waits.h"
#include "engine/loop/Workers.h"
#include "engine/render/Drawing.h"
#include "tracked_players/body/Sitter.h"

namespace orlax {

using athlete::Sitter;
using athlete::Sitting;
using athlete::Surface;

namespace {

constexpr int s_views = CrowdPictures::Sides * 2;
constexpr int s_width = 54, s_height = 94;  // pixels of one picture
// With 40 people in two columns the quiet half has 20 rows and the texture 40, so it measures 2 *
// 16 * 54 = 1728 by 40 * 94 = 3760 pixels.
constexpr int s_columns = 2, s_quietRows = CrowdPictures::People / s_columns;
constexpr int s_rows = s_quietRows * 2;  // below, those in the first column clap: hands together and apart
constexpr int s_fine = 2;                // samples along each side of a pixel

constexpr std::array s_clothes{0xe9e6dcu, 0xf0efeau, 0xd9d3c5u, 0xc4bba8u, 0xa9b4bdu, 0x8d9aa6u, 0x6d7f92u,
                               0x44566bu, 0x2f3a49u, 0x8b8f80u, 0xb7a78eu, 0x9c8672u, 0xc4b2a8u, 0x7e6f6du,
                               0xdfe4e6u, 0xb8c4ccu, 0x5c6b62u, 0xe4dccbu, 0x3d4148u, 0x8d766cu};
constexpr std::array s_trousers{0x3a4452u, 0x2b2f37u, 0x8c8474u, 0x5d6772u, 0xa9a18fu, 0x4a4640u};
constexpr std::array s_skins{0xdcae90u, 0xc48f6cu, 0x96694bu, 0xe6c1a4u, 0x6b4a36u, 0xd2a07cu};
constexpr std::array s_hair{0x2a211cu, 0x4a3626u, 0x7a5c3cu, 0xa88a5eu, 0x8f8a84u, 0x1d1b1bu, 0xc9c4bcu};
constexpr std::array s_hats{0xe8e1cfu, 0xf1f0ecu, 0xcdb98fu, 0x39485au};

/// Few heads, so that workers have little to grow; colours and poses make the difference.
constexpr std::array<AthleteLook, 3> Heads() {
  return {{{.build = AthleteBuild::Man, .headwear = AthleteHeadwear::None},
           {.build = AthleteBuild::Woman, .headwear = AthleteHeadwear::None},
           {.build = AthleteBuild::Man, .headwear = AthleteHeadwear::Cap}}};
}

struct Spectator {
  Sitter body;
  Sitting pose;
  float breadth, belly;
};

// The pose changes after three people, the head with each one, so 3, 4 and 5 share a pose but have
// heads 0, 1 and 2.
Sitting PoseOf(int p_person) {
  return static_cast<Sitting>(p_person / 3 % athlete::QuietSittings);
}

// The seed is the person's number alone, so a person gets the same colours and figure in both
// moods. Each call of one takes the next random number; another order of these lines would dress
// everybody differently.
Spectator MakeSpectator(int p_person) {
  std::mt19937 random(static_cast<unsigned>(p_person) + 11);
  const auto one = [&](const auto& p_colors) { return Color::Hex(p_colors[random() % p_colors.size()]); };
  AthleteLook look = Heads()[static_cast<std::size_t>(p_person) % 3];
  look.skin = one(s_skins);
  look.hair = one(s_hair);
  look.headwearColor = one(s_hats);
  look.shirt = one(s_clothes);
  look.trim = (look.shirt * 0.92f).WithAlpha(1);
  look.shorts = one(s_trousers);
  look.shoes = Color::Hex(0x9a9890);
  Sitter body(look, one(s_trousers));
  // From 0 to 0.99. The square below keeps big bellies rare: at 0.5 the breadth is 1.09 but the
  // belly only 0.25.
  const float stout = static_cast<float>(random() % 100) / 100;
  return {std::move(body), PoseOf(p_person), 0.98f + 0.22f * stout, stout * stout};
}

/// Draws triangles into a picture with a depth for each sample, without a graphics chip.
class Portrait {
 public:
  // Projects in parallel, without perspective. p_side turns the eye around the vertical axis,
  // starting straight ahead of the person, and p_above lifts it, both in radians.
  void Draw(const Surface& p_body, float p_side, float p_above) {
    // Only the depths are cleared. Colours of the previous view stay behind, but Write reads a
    // colour only where a depth has been set.
    std::ranges::fill(_depths, 1e9f);
    const Vector3 level{std::sin(p_side), 0, std::cos(p_side)};  // toward the eye
    const Vector3 toEye = level * std::cos(p_above) + Vector3::Up() * std::sin(p_above);
    const Vector3 right = Cross(Vector3::Up(), -level);
    const Vector3 up = Vector3::Up() * std::cos(p_above) - level * std::sin(p_above);
    const Vector3 middle{0, CrowdPictures::MiddleUp, CrowdPictures::MiddleAhead};
    // 108 samples for 0.84 m make about 129 to a metre, and at that scale 188 samples cover the
    // 1.46 m of Height. Change pixels and metres together, or the pictures no longer match the
    // size given in the header.
    constexpr float scale = Wide / CrowdPictures::Width;
    _places.clear();
    for (std::size_t i = 0; i < p_body.positions.size(); ++i) {
      const Vector3 p = p_body.positions[i] - middle, normal = p_body.normals[i];
      const float facing = Dot(normal, toEye);
      const float light = 0.74f + 0.20f * normal.y + 0.12f * std::max(facing, 0.0f);
      _places.push_back({{Dot(p, right) * scale + Wide / 2, High / 2 - Dot(p, up) * scale, -Dot(p, toEye)},
                         (p_body.colors[i] * light).WithAlpha(1),
                         facing});
    }
    for (std::size_t i = 0; i < p_body.indices.size(); i += 3) {
      DrawTriangle(_places[p_body.indices[i]], _places[p_body.indices[i + 1]], _places[p_body.indices[i + 2]]);
    }
  }

  void Write(Image& p_image, int p_left, int p_top) const {
    for (int y = 0; y < s_height; ++y) {
      for (int x = 0; x < s_width; ++x) {
        Color sum{0, 0, 0, 0};
        for (int sample = 0; sample < s_fine * s_fine; ++sample) {
          const auto at =
              static_cast<std::size_t>((y * s_fine + sample / s_fine) * Wide + x * s_fine + sample % s_fine);
          // A drawn sample has alpha 1, so sum.a counts them. The colour is divided by that count
          // and not by four, which keeps the empty background out of it: with three of four
          // samples drawn it is the mean of three, and alpha is 0.75, stored as 191. An untouched
          // pixel ends as four zeros, which SpreadColors looks for.
          if (_depths[at] < 1e8f) sum = sum + _colors[at];
        }
        std::uint8_t* pixel = p_image.At(p_left + x, p_top + y);
        const float cover = std::max(sum.a, 1e-3f);
        for (const float value : {sum.r / cover, sum.g / cover, sum.b / cover, sum.a / (s_fine * s_fine)}) {
          *pixel++ = static_cast<std::uint8_t>(Clamp01(value) * 255 + 0.5f);
        }
      }
    }
  }

 private:
  static constexpr int Wide = s_width * s_fine, High = s_height * s_fine;
  struct Place {
    Vector3 position;  // in samples, and away from the eye
    Color color;
    float facing;  // below 0 it looks away from the eye
  };

  void DrawTriangle(const Place& a, const Place& b, const Place& c) {
    // The margin of 0.1 keeps triangles on the outline that are only just turning away.
    if (std::max({a.facing, b.facing, c.facing}) < -0.1f) return;
    const Vector3 ab = b.position - a.position, ac = c.position - a.position;
    const float area = ab.x * ac.y - ab.y * ac.x;
    if (std::abs(area) < 1e-6f) return;
    const auto [left, right] = std::minmax({a.position.x, b.position.x, c.position.x});
    const auto [top, bottom] = std::minmax({a.position.y, b.position.y, c.position.y});
    for (int y = std::max(static_cast<int>(top), 0); y <= std::min(static_cast<int>(bottom), High - 1); ++y) {
      for (int x = std::max(static_cast<int>(left), 0); x <= std::min(static_cast<int>(right), Wide - 1); ++x) {
        const float dx = static_cast<float>(x) + 0.5f - a.position.x, dy = static_cast<float>(y) + 0.5f - a.position.y;
        // Shares of b and c at the middle of the sample; a gets the rest. Dividing by the signed
        // area makes them positive inside for either winding, and a triangle seen edge-on has
        // already been left out. As the projection is parallel, depth and colour can be mixed
        // linearly.
        const float toB = (dx * ac.y - dy * ac.x) / area, toC = (ab.x * dy - ab.y * dx) / area;
        if (toB < 0 || toC < 0 || toB + toC > 1) continue;
        const float depth = a.position.z + ab.z * toB + ac.z * toC;
        const auto at = static_cast<std::size_t>(y * Wide + x);
        if (depth >= _depths[at]) continue;
        _depths[at] = depth;
        _colors[at] = (a.color * (1 - toB - toC) + b.color * toB + c.color * toC).WithAlpha(1);
      }
    }
  }

  std::vector<float> _depths = std::vector<float>(Wide * High);
  std::vector<Color> _colors = std::vector<Color>(Wide * High);
  std::vector<Place> _places;
};

/// Clear pixels take the colour of those beside them, because they still give it to the edges.
void SpreadColors(Image& p_image, int p_left, int p_top, int p_width) {
  for (int y = p_top; y < p_top + s_height; ++y) {
    // First rightwards, then leftwards for what lies before the first drawn pixel of a row. Only
    // three bytes are copied, so alpha stays 0. A row without a drawn pixel stays as it is.
    for (const int step : {1, -1}) {
      const std::uint8_t* last = nullptr;
      for (int i = 0; i < p_width; ++i) {
        std::uint8_t* pixel = p_image.At(p_left + (step > 0 ? i : p_width - 1 - i), y);
        const bool isEmpty = pixel[0] + pixel[1] + pixel[2] + pixel[3] == 0;
        if (isEmpty && last) std::copy_n(last, 3, pixel);
        if (!isEmpty) last = pixel;
      }
    }
  }
}

Vector2 PlaceOf(int p_person) {
  // Upper left pixel of the person's strip of views: person 5 is in column 1 and row 2, thus at
  // 864, 188.
  return {static_cast<float>(p_person % s_columns * s_views * s_width),
          static_cast<float>(p_person / s_columns * s_height)};
}

enum class Mood { Quiet, Applause };

/// All pictures of one mood. Few workers draw them, so that others stay free for what the start waits for.
class Drawn {
 public:
  explicit Drawn(Mood p_mood) : _mood(p_mood) {}

  void Start() {
    // A second call does nothing, so Take may call this again.
    if (!_parts.empty()) return;
    constexpr int workers = 3;
    for (int worker = 0; worker < workers; ++worker) {
      std::vector<std::pair<Spectator, Vector2>> people;
      for (int place = worker; place < CrowdPictures::People; place += workers) {
        const int column = place % s_columns;
        // For applause both columns show the person of the first one, once with each position of
        // the hands: place 5 repeats person 4.
        people.emplace_back(MakeSpectator(_mood == Mood::Quiet ? place : place - column), PlaceOf(place));
        if (_mood == Mood::Quiet) continue;
        people.back().first.pose = column == 0 ? Sitting::HandsTogether : Sitting::HandsApart;
      }
      // The job shares the image, which therefore lives on even if this object goes first. Strips
      // of different places do not overlap, so the workers write without a lock.
      const auto task = std::make_shared<std::packaged_task<void()>>([image = _image, people = std::move(people)] {
        for (const auto& [spectator, place] : people) Draw(spectator, place, *image);
      });
      _parts.push_back(task->get_future());
      Workers::Run([task] { (*task)(); });
    }
  }

  // Does not block. Parts already fetched count as ready, and so does an empty list, so ask only
  // after Start.
  bool IsReady() const {
    return std::ranges::all_of(_parts, [](const std::future<void>& p_part) {
      return !p_part.valid() || p_part.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
  }

  // Blocks until the parts are done and passes on an exception from them. It moves the image out
  // and uses up the futures, so it works once for each object.
  Image Take() {
    Start();
    for (std::future<void>& part : _parts) part.get();
    return std::move(*_image);
  }

 private:
  static void Draw(const Spectator& p_spectator, Vector2 p_place, Image& p_image) {
    Surface body = p_spectator.body.Sit(p_spectator.pose, Sitter::Fineness::Small);
    for (Vector3& p : body.positions) {
      // Breadth applies up to the neck and fades out within the next 0.1, so heads keep their
      // shape. The belly is a bell curve around the waist: with breadth 1.09 and belly 0.25 a
      // point there moves to 1.145 times its distance from the middle, and 0.0275 forward if it is
      // in front.
      constexpr float neck = 1.08f, waist = 0.76f, reach = 0.2f;
      const float fromWaist = (p.y - waist) / reach;
      const float belly = p_spectator.belly * std::exp(-fromWaist * fromWaist);
      p.x *= LerpUnclamped(p_spectator.breadth, 1, SmoothStep(0, 1, (p.y - neck) / 0.1f)) + 0.22f * belly;
      if (p.z > 0) p.z += 0.11f * belly;
    }
    Portrait portrait;
    const int left = static_cast<int>(p_place.x), top = static_cast<int>(p_place.y);
    for (int view = 0; view < s_views; ++view) {
      const float above = view < CrowdPictures::Sides ? CrowdPictures::LowView : CrowdPictures::HighView;
      portrait.Draw(body, static_cast<float>(view % CrowdPictures::Sides) * 2 * Pi / CrowdPictures::Sides,
                    above * DegreesToRadians);
      portrait.Write(p_image, left + view * s_width, top);
    }
    SpreadColors(p_image, left, top, s_views * s_width);
  }

  // Has to stay before _image, whose size depends on it, because members are initialised in the
  // order of their declaration.
  Mood _mood;
  // The first ones bring the room for the others.
  std::shared_ptr<Image> _image =
      std::make_shared<Image>(s_columns * s_views * s_width, (_mood == Mood::Quiet ? s_rows : s_quietRows) * s_height);
  std::vector<std::future<void>> _parts;
};

/// Empty until it gets its pictures.
class CrowdTexture final : public Texture {
 public:
  explicit CrowdTexture(std::shared_ptr<Drawn> p_drawn) : Texture(Image(1, 1)), _drawn(std::move(p_drawn)) {}

  bool IsEmpty() const { return _drawn != nullptr; }
  void TakePictures() {
    // The exchange lets only the first call through, as Take cannot be repeated.
    if (const auto drawn = std::exchange(_drawn, nullptr)) Update(drawn->Take());
  }
  // The quiet pictures must be in already: their image has the room for this half, which starts at
  // pixel row 1880.
  void TakeApplause(Drawn& p_drawn) {
    AddPart(0, s_quietRows * s_height, p_drawn.Take());
    hasApplause = true;
  }

  bool hasApplause = false;

 private:
  void Upload() override;

  std::shared_ptr<Drawn> _drawn;
};

/// Drawn once; what else would show them shares the texture.
struct Crowd {
  std::shared_ptr<Drawn> drawn = std::make_shared<Drawn>(Mood::Quiet);
  std::shared_ptr<CrowdTexture> texture = std::make_shared<CrowdTexture>(drawn);
  Task<> start;
};
ProcessWide<Crowd> s_crowd;

/// Without `Prepare` it takes its pictures when it is shown for the first time, so that nobody waits who never sees
/// them.
void CrowdTexture::Upload() {
  // While the task runs, the placeholder of one pixel is uploaded and nobody waits.
  if (!s_crowd->start.IsRunning()) TakePictures();
  Texture::Upload();
}

Task<> StartWhenGrown(std::shared_ptr<Drawn> p_drawn) {
  for (const AthleteLook& look : Heads()) {  // one after the other, for the same reason
    Sitter::Prepare(look);
    co_await Until([look] { return Sitter::IsReady(look); });
  }
  p_drawn->Start();
  co_await Until([&] { return p_drawn->IsReady(); });
  s_crowd->texture->TakePictures();

  co_await Seconds(3);  // the match opens first
  const auto applause = std::make_shared<Drawn>(Mood::Applause);
  applause->Start();
  co_await Until([&] { return applause->IsReady(); });
  s_crowd->texture->TakeApplause(*applause);
}

}  // namespace

void CrowdPictures::Prepare() {
  if (s_crowd->start.IsRunning() || !s_crowd->texture->IsEmpty()) return;  // the application has started over
  s_crowd->start = StartWhenGrown(s_crowd->drawn);
}

std::shared_ptr<Texture> CrowdPictures::All() {
  return s_crowd->texture;
}

bool CrowdPictures::CanApplaud() {
  CrowdTexture& texture = *s_crowd->texture;
  // Does not wait while the background task runs or before drawing has started. Otherwise both
  // sets are made here, the quiet ones first because they bring the room.
  if (texture.hasApplause || s_crowd->start.IsRunning() || !Drawing::Current().HasStarted()) return texture.hasApplause;
  texture.TakePictures();
  Drawn applause(Mood::Applause);
  texture.TakeApplause(applause);
  return true;
}

Vector2 CrowdPictures::NeckOf(int p_person) {
  // Pose and head must be chosen as in MakeSpectator, or the neck misses the picture.
  const Vector3 neck = Sitter::NeckOf(PoseOf(p_person), Heads()[static_cast<std::size_t>(p_person) % 3].build);
  return {neck.y, neck.z};
}

Vector2 CrowdPictures::CornerOf(int p_person) {
  const Vector2 place = PlaceOf(p_person);
  // Image rows count from the top, texture coordinates from the bottom. Person 5 ends at row 188 +
  // 94 = 282 of 3760, which gives 0.5, 0.925.
  return {place.x / (s_columns * s_views * s_width), 1 - (place.y + s_height) / (s_rows * s_height)};
}

Vector2 CrowdPictures::Size() {
  return {1.0f / (s_columns * s_views), 1.0f / s_rows};
}

}  // namespace orlax
