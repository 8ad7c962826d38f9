#include "venues/Arena.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>
#include <utility>
#include <vector>

#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraFollower.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "venues/ArenaCrowd.h"
#include "venues/ArenaPictures.h"
#include "venues/CrowdPictures.h"
#include "venues/MeshSketch.h"

namespace orlax {

namespace {

/// A place in the cross-section of the arena: metres behind its front wall, and above the ground.
struct Place {
  float back, up;
};

struct Tier {
  Place front;  // floor of the first row
  float depth, rise;
  int rows;

  Place Floor(int p_row) const {
    return {front.back + depth * static_cast<float>(p_row), front.up + rise * static_cast<float>(p_row)};
  }
};

constexpr Tier s_lower{{0.35f, 1.75f}, 0.84f, 0.40f, 14};
constexpr Tier s_upper{{10.2f, 10.6f}, 0.80f, 0.54f, 12};
constexpr Place s_roof{5.2f, 25.3f};    // its upper edge towards the court
constexpr Place s_roofBack{21, 22.5f};  // its lower edge on the other side
constexpr float s_cornerRadius = 1.2f;  // of the front wall
constexpr float s_toBoards = 0.6f;      // from there
constexpr float s_seatWidth = 0.56f;
constexpr float s_belowFloor = 0.3f;  // of the pictures that stand for seats from afar

Color Shaded(const Color& p_color, float p_share) {
  return (p_color * p_share).WithAlpha(1);
}

/// Draws rows of seats with few triangles while they are small, and seen from about where the court is.
class Seats final : public CameraFollower {
 public:
  Seats(Vector3 p_out, std::shared_ptr<Mesh> p_near, std::shared_ptr<Mesh> p_far)
      : _out(p_out), _near(std::move(p_near)), _far(std::move(p_far)) {}

 private:
  void FollowCamera(const Camera& p_camera) override {
    const Bounds& seats = _near->GetBounds();
    const Vector3 toSeats = seats.centre - Object().ToLocal(p_camera.Object().Position());
    const float ahead = Dot(toSeats, _out) - std::abs(Dot(seats.extents, _out));
    const float pixels = static_cast<float>(p_camera.PixelHeight()) / p_camera.HeightSeenAt(std::max(ahead, 0.01f));
    constexpr float fewest = 80, most = 88;  // for a metre
    _isFar = pixels < (_isFar ? most : fewest) && -toSeats.y < 0.7f * ahead;
    GetComponent<MeshRenderer>()->mesh = _isFar ? _far : _near;
  }

  Vector3 _out;
  std::shared_ptr<Mesh> _near, _far;
  bool _isFar = false;
};

/// One side of the arena, with half of the corner at each of its ends. Its tiers are cut into blocks, because a picture
/// seldom holds all of them.
class Side {
 public:
  Side(Vector3 p_out, float p_distance, float p_halfWidth, unsigned p_seed) : _out(p_out), _random(p_seed) {
    const Vector3 along = Cross(Vector3::Up(), p_out);  // to the right of who looks out
    const float half = p_halfWidth - s_cornerRadius;
    const auto addCorner = [&](float p_end, int p_from, int p_to) {
      constexpr int parts = 4;  // of an eighth of a turn
      const int step = p_from < p_to ? 1 : -1;
      for (int i = p_from; i != p_to; i += step) {
        const float turn = static_cast<float>(i) / parts * Pi / 4;
        const Vector3 out = p_out * std::cos(turn) + along * (p_end * std::sin(turn));
        _stations.push_back(
            {p_out * (p_distance - s_cornerRadius) + along * (p_end * half) + out * s_cornerRadius, out, false});
      }
    };
    addCorner(-1, 4, 0);
    // Stairs at both ends of the straight part and between the blocks of seats.
    const int blocks = std::max(2, static_cast<int>(half * 2 / 9));
    constexpr float stairs = 1.2f;
    const float block = (half * 2 - stairs * static_cast<float>(blocks + 1)) / static_cast<float>(blocks);
    const Vector3 front = p_out * p_distance;
    float place = -half;
    for (int i = 0; i <= blocks; ++i) {
      _stations.push_back({front + along * place, p_out, true});
      _stations.push_back({front + along * (place + stairs), p_out, false});
      place += stairs + block;
    }
    addCorner(1, 1, 5);
    _columns = static_cast<std::size_t>(blocks);
    _blocks.resize(_columns * 2);
  }

  void Build(SceneObject& p_parent, const std::shared_ptr<Material>& p_solid, const std::shared_ptr<Material>& p_signs,
             const std::shared_ptr<Material>& p_crowd, float p_shelf);

 private:
  struct Block {
    MeshSketch solid, signs, seats, seatsFromAfar;
  };
  struct Station {
    Vector3 front;
    Vector3 out;
    bool isStairs;  // from here to the next one
  };

  Vector3 At(const Station& p_station, Place p_place) const {
    return p_station.front + p_station.out * p_place.back + Vector3{0, p_place.up, 0};
  }
  /// The number of the block that something belongs to: from a station on, at that height.
  std::size_t BlockAt(std::size_t p_station, float p_up) const {
    const auto stairs = std::count_if(_stations.begin(), _stations.begin() + static_cast<std::ptrdiff_t>(p_station) + 1,
                                      [](const Station& p_other) { return p_other.isStairs; });
    const std::size_t column =
        std::min(static_cast<std::size_t>(std::max(stairs - 1, std::ptrdiff_t{0})), _columns - 1);
    return column + (p_up < s_upper.front.up ? 0 : _columns);
  }

  enum class Part { All, Stairs, FirstSeats, Seats };  // the first ones have nobody before them
  /// A surface along the side, from one place in the cross-section to another. Who looks from the first to the second
  /// has its front above.
  void AddBand(Place p_from, Place p_to, const Color& p_fromColor, const Color& p_toColor, Part p_part = Part::All) {
    const auto corner = [&](const Station& p_station, Place p_place, const Color& p_color) -> MeshSketch::Corner {
      const Vector3 normal = Vector3::Up() * (p_to.back - p_from.back) - p_station.out * (p_to.up - p_from.up);
      return {At(p_station, p_place), normal.Normalised(), p_color, {}};
    };
    for (std::size_t i = 0; i + 1 < _stations.size(); ++i) {
      const Station &a = _stations[i], &b = _stations[i + 1];
      if (p_part != Part::All && a.isStairs != (p_part == Part::Stairs)) continue;
      Block& block = _blocks[BlockAt(i, p_from.up)];
      (p_part == Part::Seats ? block.seats : block.solid)
          .AddFace({corner(a, p_from, p_fromColor), corner(b, p_from, p_fromColor), corner(b, p_to, p_toColor),
                    corner(a, p_to, p_toColor)});
    }
  }

  void AddPeople(Place p_floor, float p_light, float p_hidden);
  void AddTier(const Tier& p_tier, float p_frontLight, float p_backLight);
  void AddSeatsFromAfar(const Tier& p_tier, float p_frontLight, float p_backLight);
  void AddPictures(Place p_low, Place p_high, float p_width, Rect (*p_picture)(int), float p_light);
  void AddWindows(Place p_low, Place p_high);
  void AddRoof();

  Vector3 _out;
  std::mt19937 _random;
  std::vector<Station> _stations;
  std::size_t _columns;        // of blocks
  std::vector<Block> _blocks;  // of the lower tier, then of the upper one
  ArenaCrowd _crowd;
};

/// Seats or a wall stand before them, as high above their floor as is told last.
void Side::AddPeople(Place p_floor, float p_light, float p_hidden) {
  const Place feet{p_floor.back + 0.36f, p_floor.up};
  for (std::size_t i = 0; i + 1 < _stations.size(); ++i) {
    const Station &a = _stations[i], &b = _stations[i + 1];
    if (a.isStairs) continue;
    const Vector3 from = At(a, feet), to = At(b, feet);
    const int count = static_cast<int>(Distance(from, to) / s_seatWidth + 0.2f);
    for (int person = 0; person < count; ++person) {
      const auto chance = static_cast<float>(_random() % 1024) / 1024;
      if (chance < 0.08f) continue;
      const float share = (static_cast<float>(person) + 0.4f + 0.2f * chance) / static_cast<float>(count);
      const int kind = static_cast<int>(_random() % CrowdPictures::People);
      _crowd.Add(BlockAt(i, p_floor.up), LerpUnclamped(from, to, share), LerpUnclamped(a.out, b.out, share), kind,
                 p_light * (0.88f + 0.24f * chance), p_hidden);
    }
  }
}

void Side::AddTier(const Tier& p_tier, float p_frontLight, float p_backLight) {
  const Color concrete = Color::Hex(0x5d6973), stairs = Color::Hex(0x8d979e);
  const Color shell = Color::Hex(0x2b5070);
  const auto lightAt = [&](int p_row) {
    return LerpUnclamped(p_frontLight, p_backLight, static_cast<float>(p_row) / static_cast<float>(p_tier.rows - 1));
  };
  for (int row = 0; row < p_tier.rows; ++row) {
    const float light = lightAt(row);
    const Part seats = row == 0 ? Part::FirstSeats : Part::Seats;
    const Place floor = p_tier.Floor(row), next = p_tier.Floor(row + 1);
    const Place edge{next.back, floor.up};
    AddBand(floor, edge, Shaded(concrete, light * 0.8f), Shaded(concrete, light * 0.5f), seats);
    AddBand(edge, next, Shaded(concrete, light * 0.35f), Shaded(concrete, light * 0.7f), seats);
    // Two steps for each row.
    const Place middle{(floor.back + next.back) / 2, (floor.up + next.up) / 2};
    for (const auto& [from, to] : {std::pair{floor, middle}, std::pair{middle, next}}) {
      AddBand(from, {to.back, from.up}, Shaded(stairs, light), Shaded(stairs, light * 0.9f), Part::Stairs);
      AddBand({to.back, from.up}, to, Shaded(stairs, light * 0.6f), Shaded(stairs, light * 0.75f), Part::Stairs);
    }
    const Place seat{floor.back + 0.5f, floor.up + 0.42f}, rest{seat.back + 0.1f, seat.up + 0.42f};
    AddBand({seat.back - 0.28f, seat.up}, seat, Shaded(shell, light), Shaded(shell, light * 0.6f), seats);
    AddBand(seat, rest, Shaded(shell, light * 0.7f), Shaded(shell, light), seats);
    AddBand(rest, {rest.back + 0.01f, floor.up}, Shaded(shell, light * 0.8f), Shaded(shell, light * 0.4f), seats);
  }
  AddSeatsFromAfar(p_tier, p_frontLight, p_backLight);
  // Those who cover others come later.
  constexpr float seats = 0.84f, wall = 0.35f;
  for (int row = p_tier.rows - 1; row >= 0; --row) {
    AddPeople(p_tier.Floor(row), lightAt(row), row == 0 ? wall : seats - p_tier.rise);
  }
}

/// All rows of a tier as one picture. It lies below the floor and the stairs, so that nobody sees through between them.
void Side::AddSeatsFromAfar(const Tier& p_tier, float p_frontLight, float p_backLight) {
  const Rect rows = ArenaPictures::SeatRows(p_tier.rows);
  const Place first = p_tier.front, last = p_tier.Floor(p_tier.rows);
  const auto corner = [&](const Station& p_station, bool p_isAtBack, float p_along) -> MeshSketch::Corner {
    const Place place = p_isAtBack ? last : first;
    const Vector3 normal = (Vector3::Up() * 0.25f - p_station.out).Normalised();  // of the seats' backs
    return {At(p_station, {place.back, place.up - s_belowFloor}),
            normal,
            Shaded(Color::White(), p_isAtBack ? p_backLight : p_frontLight),
            {rows.x + rows.width * p_along, rows.y + (p_isAtBack ? rows.height : 0)}};
  };
  for (std::size_t i = 0; i + 1 < _stations.size(); ++i) {
    const Station &a = _stations[i], &b = _stations[i + 1];
    constexpr float dark = 0.1f;  // at both ends of the picture, and below the stairs
    const float left = a.isStairs ? 0 : a.out == b.out ? dark : 0.5f, right = a.isStairs ? 0 : 1 - left;
    _blocks[BlockAt(i, first.up)].seatsFromAfar.AddFace(
        {corner(a, false, left), corner(b, false, right), corner(b, true, right), corner(a, true, left)});
  }
}

/// Pictures side by side on the straight part.
void Side::AddPictures(Place p_low, Place p_high, float p_width, Rect (*p_picture)(int), float p_light) {
  Station first{}, last{};
  for (const Station& station : _stations) {
    if (!station.isStairs) continue;
    if (first.out == Vector3()) first = station;
    last = station;
  }
  const float length = Distance(first.front, last.front);
  const int count = std::max(1, static_cast<int>(length / p_width));
  const Vector3 along = (last.front - first.front) / length, middle = (first.front + last.front) * 0.5f;
  const Vector3 low = _out * p_low.back + Vector3{0, p_low.up, 0}, high = _out * p_high.back + Vector3{0, p_high.up, 0};
  for (int i = 0; i < count; ++i) {
    const float start = (static_cast<float>(i) - static_cast<float>(count) / 2) * p_width;
    const Vector3 left = middle + along * start, right = left + along * p_width;
    const std::size_t column = static_cast<std::size_t>(i) * _columns / static_cast<std::size_t>(count);
    _blocks[column].signs.AddPicture(left + low, right + low, right + high, left + high,
                                     Shaded(Color::White(), p_light), p_picture(i + static_cast<int>(_random() % 4)));
  }
}

void Side::AddWindows(Place p_low, Place p_high) {
  const Rect whole = ArenaPictures::Windows();
  for (std::size_t i = 0; i + 1 < _stations.size(); ++i) {
    const Station &a = _stations[i], &b = _stations[i + 1];
    const Vector3 left = At(a, p_low), right = At(b, p_low);
    Rect part = whole;
    part.width = std::min(Distance(left, right) / 12, 1.0f);  // twelve metres wide
    part.x = (1 - part.width) * static_cast<float>(_random() % 16) / 15;
    _blocks[BlockAt(i, p_low.up)].signs.AddPicture(left, right, At(b, p_high), At(a, p_high),
                                                   Shaded(Color::White(), 1.5f), part);
  }
}

void Side::AddRoof() {
  const Color membrane{1.0f, 0.80f, 0.69f, 1}, steel{0.95f, 0.9f, 0.85f, 1}, rim = Color::Hex(0xf3efe6);
  const Place inner{5.5f, 24.2f};
  AddBand(s_roofBack, inner, Shaded(membrane, 1.1f), Shaded(membrane, 2.2f));
  AddBand(inner, s_roof, Shaded(rim, 0.8f), rim);
  // Girders below the skin, and a line of lamps along the rim.
  for (std::size_t i = 0; i < _stations.size(); ++i) {
    const Station& station = _stations[i];
    if (!station.isStairs && station.out == _out) continue;
    const Vector3 half = Cross(Vector3::Up(), station.out) * 0.14f;
    const Vector3 from = At(station, {s_roofBack.back, s_roofBack.up - 0.1f}),
                  to = At(station, {inner.back, inner.up - 0.1f});
    const auto corner = [&](Vector3 p_position) -> MeshSketch::Corner {
      return {p_position, -Vector3::Up(), steel, {}};
    };
    _blocks[BlockAt(i, from.y)].solid.AddFace(
        {corner(from - half), corner(from + half), corner(to + half), corner(to - half)});
  }
  const Color lamp{3.4f, 2.95f, 2.5f, 1};
  AddBand({inner.back + 0.9f, inner.up - 0.25f}, {inner.back + 0.45f, inner.up - 0.2f}, lamp, lamp);
}

void Side::Build(SceneObject& p_parent, const std::shared_ptr<Material>& p_solid,
                 const std::shared_ptr<Material>& p_signs, const std::shared_ptr<Material>& p_crowd, float p_shelf) {
  const Color wall = Color::Hex(0x234c68), rail = Color::Hex(0xaab8c0);
  AddTier(s_upper, 0.62f, 0.34f);
  AddTier(s_lower, 0.84f, 0.46f);
  // The front wall, with a rail before the first row.
  const Color low = Shaded(wall, LerpUnclamped(0.6f, 1, p_shelf / 2.1f));
  if (p_shelf > 0) AddBand({-s_toBoards, p_shelf}, {0, p_shelf}, Shaded(wall, 0.3f), Shaded(wall, 0.3f));
  constexpr float slope = 0.05f;  // level rails fall apart into dashes from afar
  AddBand({0, p_shelf}, {0, 2.1f - slope}, low, wall);
  AddBand({0, 2.1f - slope}, {0.12f, 2.1f}, rail, rail);
  // Suites above the lower tier, in the shade of the upper one.
  const Place back = s_lower.Floor(s_lower.rows), front = s_upper.front;
  AddBand({back.back, back.up - s_belowFloor}, {back.back, front.up}, Shaded(wall, 0.5f), Shaded(wall, 0.3f));
  AddWindows({back.back - 0.05f, back.up + 0.7f}, {back.back - 0.05f, front.up - 0.7f});
  const float bottom = front.up - 0.7f, top = front.up + 0.5f, edge = front.back - 0.15f;
  AddBand({back.back, bottom}, {edge, bottom}, Shaded(wall, 0.3f), Shaded(wall, 0.5f));
  AddBand({edge, bottom}, {edge, top - slope}, Color::Hex(0x0e2a44), Color::Hex(0x0e2a44));
  AddBand({edge, top - slope}, {edge + 0.12f, top}, rail, rail);
  AddPictures({edge - 0.04f, bottom + 0.12f}, {edge - 0.04f, top - 0.12f}, 7.6f, &ArenaPictures::NameOnRibbon, 1.0f);
  // The wall behind the last row.
  const Place last = s_upper.Floor(s_upper.rows);
  AddBand({last.back, last.up - s_belowFloor}, {last.back, s_roofBack.up}, Shaded(wall, 0.5f), Shaded(wall, 0.9f));
  AddRoof();

  SceneObject& stand = SceneObject::Create("Stand", &p_parent);
  for (Block& block : _blocks) {
    AddMesh(stand, "Block", block.solid.Finish(), p_solid).castsShadow = false;
    AddMesh(stand, "Signs", block.signs.Finish(), p_signs).castsShadow = false;
    MeshRenderer& seats = AddMesh(stand, "Seats", nullptr, p_solid);
    seats.castsShadow = false;
    seats.Object().AddComponent<Seats>(_out, block.seats.Finish(), block.seatsFromAfar.Finish());
  }
  _crowd.Finish(SceneObject::Create("Spectators", &p_parent), p_crowd);
}

/// Dark ground, a little lower than the surface that it surrounds.
class Ground {
 public:
  /// Corners by x and z, around the part.
  void AddPart(const std::array<Vector2, 4>& p_corners) {
    constexpr float height = -0.05f;
    std::array<Vector3, 4> corners;
    std::ranges::transform(p_corners, corners.begin(), [](Vector2 p) { return Vector3{p.x, height, p.y}; });
    if (Cross(corners[2] - corners[0], corners[1] - corners[0]).y < 0) std::ranges::reverse(corners);
    _sketch.AddFace(corners[0], corners[1], corners[2], corners[3], Color::White());
  }
  std::shared_ptr<Mesh> Finish() { return _sketch.Finish(); }

  static std::shared_ptr<Material> MakeMaterial() {
    auto material = Painted(0.95f);
    material->SetColor("_Color", Color::Hex(0x101d30));
    material->state.queue = Queue::Opaque + 1;  // mostly hidden by the others
    return material;
  }

 private:
  MeshSketch _sketch;
};

/// Lowers a side of the arena to its ground plan while it stands between the camera and the court. Draws the ground
/// behind it, but for what it hides.
class SideGivesWay final : public Component {
 public:
  SideGivesWay(SceneObject& p_side, MeshRenderer& p_groundBehind, Vector3 p_out, float p_distance, float p_halfWidth,
               float p_toLine)
      : _side(p_side),
        _groundBehind(p_groundBehind),
        _out(p_out),
        _distance(p_distance),
        _halfWidth(p_halfWidth),
        _toLine(p_toLine) {}

  void OnLateStep() override {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const Vector3 eye = camera->Object().Position();
    const float behind = Dot(eye, _out) - _distance;
    // The way to the nearer line, above all heads. From above the roof it leads through that.
    constexpr float heads = 1.4f;
    const auto passes = [&](Place p_place) {
      return p_place.back > behind || eye.y * (p_place.back + _toLine) / (behind + _toLine) > p_place.up;
    };
    bool isFree = eye.y < s_roof.up || passes(s_roof);
    for (const Tier& tier : {s_lower, s_upper}) {
      for (int row = 0; row < tier.rows; ++row) {
        const Place floor = tier.Floor(row);
        isFree &= passes({floor.back, floor.up + heads});
      }
    }
    const float wanted = isFree ? 1.0f : 0.0f;
    constexpr float seconds = 0.35f;
    const float step = _isFirst ? 1.0f : static_cast<float>(Time::Delta()) / seconds;
    _isFirst = false;
    ShowGround(eye, behind < 0 && eye.y < s_roofBack.up && _share == 1);
    if (_share == wanted) return;
    _share += std::clamp(wanted - _share, -step, step);
    constexpr float plan = 0.012f;
    _side->SetLocalScale({1, LerpUnclamped(plan, 1, SmoothStep(0, 1, _share)), 1});
    _side->FindChild("Spectators")->SetActive(_share > 0.15f);
    // What is left of it lies in the dark, so that its rows don't draw the eye.
    constexpr float dark = 0.3f;
    for (const Ref<Renderer>& block : _side->FindChild("Stand")->GetComponentsInTree<Renderer>()) {
      PropertyValues& values = block->Values();
      values.Clear();
      if (_share < 1) values.SetColor("_Color", (Color::White() * LerpUnclamped(dark, 1, _share)).WithAlpha(1));
    }
  }

 private:
  /// A side that stands leaves to be seen what lies past its ends, from beyond them.
  void ShowGround(Vector3 p_eye, bool p_isHidden) {
    constexpr float beyond = 60;
    const Vector3 right = Cross(Vector3::Up(), _out);
    const float aside = Dot(p_eye, right), ahead = _distance - Dot(p_eye, _out), outer = _halfWidth + beyond;
    std::array<float, 2> seenFrom{0, 0};  // the middle of the far edge, on to the left and right end
    for (const float end : {-1.0f, 1.0f}) {
      if (!p_isHidden) continue;
      const float corner = end * _halfWidth, past = aside * end - _halfWidth;
      const float seen = past > 0 ? aside + (corner - aside) * (ahead + beyond) / ahead : end * outer;
      seenFrom[end > 0] = std::clamp(seen, -outer, outer);
    }
    if (std::exchange(_seenFrom, seenFrom) == seenFrom) return;
    Ground ground;
    const auto at = [&](float p_aside, float p_out) {
      const Vector3 place = right * p_aside + _out * (_distance + p_out);
      return Vector2{place.x, place.z};
    };
    for (const float end : {-1.0f, 1.0f}) {
      const float seen = seenFrom[end > 0];
      if (seen == end * outer) continue;
      const float near = p_isHidden ? end * _halfWidth : 0;
      ground.AddPart({at(near, 0), at(end * _halfWidth, 0), at(end * outer, beyond), at(seen, beyond)});
    }
    _groundBehind->mesh = ground.Finish();
  }

  Ref<SceneObject> _side;
  Ref<MeshRenderer> _groundBehind;
  std::array<float, 2> _seenFrom{-1, 1};
  Vector3 _out;
  float _distance, _halfWidth;  // of its front wall, from the court's centre
  float _toLine;
  float _share = 1;  // of its height
  bool _isFirst = true;
};

}  // namespace

std::vector<std::shared_ptr<Material>> BuildArena(SceneObject& p_parent, const std::shared_ptr<Material>& p_crowd,
                                                  float p_halfLength, float p_halfWidth, float p_toLine,
                                                  float p_shelf) {
  auto solid = Material::Create("Distant"), signs = Material::Create("Distant");
  solid->SetTexture("_MainTex", ArenaPictures::Seats());
  signs->SetTexture("_MainTex", ArenaPictures::Signs());
  auto clouds = Material::Create("Sprite");
  clouds->SetTexture("_MainTex", ArenaPictures::Clouds());
  auto& sky = SceneObject::Create("Clouds", &p_parent).AddComponent<MeshRenderer>();
  sky.mesh = Shapes::Plane(400, 300);
  clouds->state.cull = Cull::Front;  // who is above them sees the ground
  sky.SetMaterial(clouds);
  sky.castsShadow = false;
  sky.order = -200;
  sky.Object().SetLocalPosition({40, 90, 0});

  const float length = p_halfLength + s_toBoards, width = p_halfWidth + s_toBoards;
  const struct {
    Vector3 out;
    float distance, halfWidth;
  } sides[] = {{Vector3::Right(), length, width},
               {-Vector3::Forward(), width, length},
               {-Vector3::Right(), length, width},
               {Vector3::Forward(), width, length}};
  // Before the stands, where the surface reaches a little over its edge.
  constexpr float edge = 0.9f;
  const float innerLength = p_halfLength - edge, innerWidth = p_halfWidth - edge;
  const auto groundMaterial = Ground::MakeMaterial();
  const auto addGround = [&](std::shared_ptr<Mesh> p_mesh) -> MeshRenderer& {
    MeshRenderer& ground = AddMesh(p_parent, "Ground", std::move(p_mesh), groundMaterial);
    ground.castsShadow = false;
    return ground;
  };
  Ground before;
  for (const float side : {-1.0f, 1.0f}) {
    const float x = side * length, innerX = side * innerLength, z = side * width, innerZ = side * innerWidth;
    before.AddPart({{{innerX, -width}, {x, -width}, {x, width}, {innerX, width}}});
    before.AddPart({{{-innerLength, innerZ}, {innerLength, innerZ}, {innerLength, z}, {-innerLength, z}}});
  }
  if (p_shelf == 0) addGround(before.Finish());

  unsigned seed = 7;
  for (const auto& side : sides) {
    SceneObject& object = SceneObject::Create("Side", &p_parent);
    Side(side.out, side.distance, side.halfWidth, seed++).Build(object, solid, signs, p_crowd, p_shelf);
    p_parent.AddComponent<SideGivesWay>(object, addGround(nullptr), side.out, side.distance, side.halfWidth, p_toLine);
  }
  return {solid, signs, clouds, p_crowd, groundMaterial};
}

}  // namespace orlax
