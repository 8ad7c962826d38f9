/*
 * Supplies the parts that pitches for different sports are put together from: paint on the ground,
 * boards around it, words, goal nets, landmarks and the arena with its two looks. Marks and words
 * gather faces call by call and become a mesh only in their Finish. A board ring instead works out
 * its stations once, as places with an inward direction and a distance along the ring, and then
 * writes bands, names and posts into a sketch of the caller. AddRoots has to come first, since the
 * other helpers for the pitch data attach to its root or read its first style.
 */
#include "scenes/sports/PitchParts.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Light.h"
#include "scenes/Arena.h"
#include "scenes/ArenaCrowd.h"
#include "scenes/ArenaPictures.h"
#include "scenes/NightBoards.h"

namespace orlax {

// --- Paint on the ground

namespace {

/// Corners that stand beside each other on a line: in its middle, and half its width away.
MeshSketch::Corner MarkCorner(const PitchMarks::Spot& p_spot, Vector2 p_aside, float p_side, float p_half,
                              const Color& p_color) {
  // The slots of the corner are used in their own way: the height of the position carries half the
  // width, the normal carries the direction aside with the side's sign as its height, and the
  // texture coordinate carries the edge. The spot {3, 2} with aside {0, 1}, side -1 and half 0.05
  // gives position {3, 0.05, 2} and normal {0, -1, 1}.
  return {{p_spot.metres.x, p_half, p_spot.metres.y}, {p_aside.x, p_side, p_aside.y}, p_color, p_spot.edge};
}

PitchMarks::Spot Moved(const PitchMarks::Spot& p_spot, Vector2 p_way) {
  return {p_spot.metres + p_way, p_spot.edge};
}

}  // namespace

void PitchMarks::AddLine(const Spot& p_from, const Spot& p_to, float p_width, const Color& p_color) {
  // The large factor lets the edges decide the direction before the metres do. From metres 1 at
  // edge -1 to metres -1 at edge 1, the difference in x is -2 + 2 * 1000 = 1998, so the line
  // points to +x; the metres alone would turn it round.
  constexpr float field = 1000;  // what lies at different edges is far apart
  const Vector2 way = (p_to.metres - p_from.metres + (p_to.edge - p_from.edge) * field).Normalised();
  const Vector2 aside{-way.y, way.x};
  const float half = p_width / 2;
  _sketch.AddFace({MarkCorner(p_from, aside, 1, half, p_color), MarkCorner(p_to, aside, 1, half, p_color),
                   MarkCorner(p_to, aside, -1, half, p_color), MarkCorner(p_from, aside, -1, half, p_color)});
}

void PitchMarks::AddBox(const Spot& p_low, const Spot& p_high, float p_width, const Color& p_color) {
  const float half = p_width / 2;
  // The box is given by its outer border, so the lines move inward by half their width. From {0,
  // 0} to {10, 6} with width 0.1, two lines run at z 0.05 and 5.95 over the full length, and two
  // at x 0.05 and 9.95 from z 0.1 to 5.9, so the corners are not painted twice.
  const Spot low = Moved(p_low, {half, half}), high = Moved(p_high, {-half, -half});
  for (const float z : {0.0f, 1.0f}) {
    const Spot& side = z == 0 ? low : high;
    AddLine({{p_low.metres.x, side.metres.y}, {p_low.edge.x, side.edge.y}},
            {{p_high.metres.x, side.metres.y}, {p_high.edge.x, side.edge.y}}, p_width, p_color);
    AddLine({{side.metres.x, p_low.metres.y + p_width}, {side.edge.x, p_low.edge.y}},
            {{side.metres.x, p_high.metres.y - p_width}, {side.edge.x, p_high.edge.y}}, p_width, p_color);
  }
}

void PitchMarks::AddArea(const Spot& p_low, const Spot& p_high, const Color& p_color) {
  // The area is one line as wide as the area is deep: from {0, 0} to {10, 4} it runs along z = 2
  // with width 4. The depth comes from the metres alone and the high spot's edge in y is not read,
  // so both spots must share that edge.
  const float half = (p_high.metres.y - p_low.metres.y) / 2;
  AddLine(Moved(p_low, {0, half}), {{p_high.metres.x, p_low.metres.y + half}, {p_high.edge.x, p_low.edge.y}}, half * 2,
          p_color);
}

void PitchMarks::AddArc(const Spot& p_centre, float p_radius, float p_from, float p_to, float p_width,
                        const Color& p_color) {
  // A full circle gets 96 pieces and a quarter 24. Ten degrees would get 2, so the minimum of 4
  // applies.
  const int parts = std::max(4, static_cast<int>((p_to - p_from) / 360 * 96));
  const auto corner = [&](int p_part, float p_side) {
    const float turn = LerpUnclamped(p_from, p_to, static_cast<float>(p_part) / static_cast<float>(parts));
    const Vector2 out{std::cos(turn * DegreesToRadians), std::sin(turn * DegreesToRadians)};
    // Here the way aside points out from the centre, so the line's width is laid along the radius
    // and neighbouring pieces share their corners.
    return MarkCorner(Moved(p_centre, out * p_radius), out, p_side, p_width / 2, p_color);
  };
  for (int i = 0; i < parts; ++i) _sketch.AddFace({corner(i, -1), corner(i + 1, -1), corner(i + 1, 1), corner(i, 1)});
}

void PitchMarks::AddSector(const Spot& p_centre, float p_radius, float p_from, float p_to, const Color& p_color) {
  const int parts = std::max(4, static_cast<int>((p_to - p_from) / 360 * 96));
  const auto corner = [&](int p_part, float p_side) {
    const float turn = LerpUnclamped(p_from, p_to, static_cast<float>(p_part) / static_cast<float>(parts));
    const Vector2 out{std::cos(turn * DegreesToRadians), std::sin(turn * DegreesToRadians)};
    // The radius takes the place of half the width: side 0 stays at the centre and side 1 lies on
    // the rim, so the face narrows to a triangle.
    return MarkCorner(p_centre, out, p_side, p_radius, p_color);
  };
  for (int i = 0; i < parts; ++i) _sketch.AddFace({corner(i, 0), corner(i + 1, 0), corner(i + 1, 1), corner(i, 1)});
}

MeshRenderer& PitchMarks::Finish(MeshRenderer& p_surface) {
  auto& marks = AddMesh(*p_surface.Object().Parent(), "Marks", _sketch.Finish(), Material::Create("PitchMarks"));
  // The sketch's own bounds would be wrong, because its heights are half widths and its edges are
  // not resolved yet.
  marks.mesh->SetBounds(p_surface.mesh->GetBounds());  // the shader places what lies at the edges
  marks.castsShadow = false;
  Material& paint = *marks.SharedMaterial();
  paint.state.queue = Queue::Ground + 1;
  paint.SetTexture("_Grain", ArenaPictures::Grain());
  return marks;
}

// --- Boards

BoardRing::BoardRing(Vector2 p_half, float p_radius) {
  // Without a radius, the single part still gives two stations at the same place, one for each
  // direction, so that both sides keep their flat normals up to the corner.
  const int parts = p_radius > 0 ? 12 : 1;  // of a corner
  const auto add = [&](Vector3 p_place, Vector3 p_in) {
    const float along = _stations.empty() ? 0 : _stations.back().along + Distance(_stations.back().place, p_place);
    _stations.push_back({p_place, p_in, along});
  };
  const auto out = [](float p_degrees) {
    return Vector3{std::cos(p_degrees * DegreesToRadians), 0, std::sin(p_degrees * DegreesToRadians)};
  };
  // It starts in the middle of a long side, where no corner hides the seam.
  const Vector3 start{0, 0, p_half.y};
  add(start, out(90) * -1);
  for (int corner = 0; corner < 4; ++corner) {
    // The corners are passed at 90, 0, -90 and -180 degrees, which leads from +z over +x and -z to
    // -x.
    const float from = 90 - 90 * static_cast<float>(corner);
    const Vector3 way = out(from - 45);
    // The centre of the corner's arc, its signs taken from the direction of the corner. With
    // p_half = {10, 5} and radius 1 the first is {9, 0, 4}, and its arc runs from {9, 0, 5} to
    // {10, 0, 4}.
    const Vector3 middle{std::copysign(p_half.x - p_radius, way.x), 0, std::copysign(p_half.y - p_radius, way.z)};
    for (int i = 0; i <= parts; ++i) {
      const Vector3 side = out(from - 90 * static_cast<float>(i) / static_cast<float>(parts));
      add(middle + side * p_radius, side * -1);
    }
  }
  // The start is added again to close the ring, so the last station's distance is the whole way
  // round, 60 for {10, 5} without a radius.
  add(start, out(90) * -1);
}

void BoardRing::AddBand(MeshSketch& p_sketch, Place p_low, Place p_high, const Color& p_color, float p_repeat) const {
  // The wish is bent to a whole number of repeats: 60 metres at 7 give 8.57, rounded to 9, so the
  // picture repeats each 6.67 metres. Zero or less means no picture.
  const float repeat = p_repeat > 0 ? Length() / std::max(std::round(Length() / p_repeat), 1.0f) : 0;  // without a seam
  const auto corner = [&](const Station& p_station, Place p_place, float p_up) -> MeshSketch::Corner {
    // Perpendicular to the band's slope: an upright band faces inward, a flat one that grows
    // outward faces up.
    const Vector3 normal = (p_station.in * (p_high.up - p_low.up) + Vector3::Up() * (p_high.out - p_low.out));
    return {p_station.place - p_station.in * p_place.out + Vector3{0, p_place.up, 0}, normal.Normalised(), p_color,
            repeat > 0 ? Vector2{p_station.along / repeat, p_up} : Vector2()};
  };
  for (std::size_t i = 0; i + 1 < _stations.size(); ++i) {
    const Station &a = _stations[i], &b = _stations[i + 1];
    // The two stations of a square corner differ only in direction. The distance added between
    // them is exactly zero, so the comparison holds.
    if (a.along == b.along) continue;
    p_sketch.AddFace({corner(a, p_low, 0), corner(b, p_low, 0), corner(b, p_high, 1), corner(a, p_high, 1)});
  }
}

BoardRing::Station BoardRing::At(float p_along) const {
  // Finds the first station beyond p_along and blends it with the one before. Stations at the same
  // distance are passed together, so the two differ. p_along must not be negative, as there is no
  // station before the first; at the ring's end the last pair is used.
  const auto next = std::ranges::upper_bound(_stations, p_along, {}, &Station::along);
  const Station &b = next == _stations.end() ? _stations.back() : *next, &a = *(&b - 1);
  const float share = InverseLerp(a.along, b.along, p_along);
  return {LerpUnclamped(a.place, b.place, share), LerpUnclamped(a.in, b.in, share), p_along};
}

void BoardRing::AddNames(MeshSketch& p_sketch, float p_low, float p_high, float p_space) const {
  const int count = static_cast<int>(Length() / p_space);
  // Fitting whole names only widens the space: 60 metres at 7 give 8 names, 7.5 apart. p_space
  // must be at least eight times the name's height, or the first name would begin before the ring
  // does.
  const float space = Length() / static_cast<float>(count), half = (p_high - p_low) * 4;  // eight times as long as high
  for (int i = 0; i < count; ++i) {
    const float place = space * (static_cast<float>(i) + 0.5f);
    const Station left = At(place - half), right = At(place + half);
    if (Dot(left.in, right.in) < 0.999f) continue;  // not around a corner
    // One centimetre in front of the board, so that the two do not share a depth.
    const Vector3 before = left.in * 0.01f, low = before + Vector3{0, p_low, 0}, high = before + Vector3{0, p_high, 0};
    p_sketch.AddPicture(left.place + low, right.place + low, right.place + high, left.place + high, Color::White(),
                        ArenaPictures::NameOnWall(i));
  }
}

void BoardRing::AddPosts(MeshSketch& p_sketch, Place p_low, Place p_high, float p_space, float p_width,
                         const Color& p_color) const {
  // The spacing is not fitted to the ring. At 60 metres and a space of 7 the posts stand at 3.5,
  // 10.5 and so on to 59.5, which leaves 4 across the seam. p_space must be positive for the loop
  // to end, and no smaller than p_width.
  for (float along = p_space / 2; along < Length(); along += p_space) {
    const Station left = At(along - p_width / 2), right = At(along + p_width / 2);
    const auto at = [](const Station& p_station, Place p_place) {
      return p_station.place - p_station.in * p_place.out + Vector3{0, p_place.up, 0};
    };
    p_sketch.AddFace(at(left, p_low), at(right, p_low), at(right, p_high), at(left, p_high), p_color);
  }
}

BoardRing AddBoards(PitchData& p_data, Vector2 p_half, float p_height, float p_space) {
  constexpr float thick = 0.12f, margin = 0.2f;
  BoardRing ring(p_half, 0);
  MeshSketch boards;
  ring.AddBand(boards, {0, 0}, {0, p_height}, Color::Hex(0x1a4866));
  ring.AddBand(boards, {0, p_height}, {thick, p_height}, Color::Hex(0xb4c2c9));
  // Names are as high as the board without its margins: at 1.2 they are 0.8 high and 6.4 long, so
  // p_space has to be 6.4 or more.
  ring.AddNames(boards, margin, p_height - margin, p_space);
  auto painted = Painted(0.65f);
  painted->SetTexture("_MainTex", ArenaPictures::Signs());
  AddMesh(*p_data.PitchRoot, "Boards", boards.Finish(), painted);
  return ring;
}

// --- Words

PitchWords::PitchWords(const std::vector<const char*>& p_words)
    : _count(static_cast<int>(p_words.size())), _paint(Painted(0.7f)) {
  _paint->SetTexture("_MainTex", ArenaPictures::Words(p_words));
  _paint->state.blend = Blend::Alpha;
  _paint->state.queue = Queue::Ground + 2;  // over the lines
  _paint->state.depthWrite = false;
  _paint->state.depthOffset = -4;
}

void PitchWords::Add(int p_word, Vector3 p_middle, Vector3 p_right, Vector3 p_up, const Color& p_color) {
  const float height = 1 / static_cast<float>(_count);
  // The words are stacked in one picture with the first on top, while the rectangle counts from
  // below. Of four words, word 0 starts at 0.75 and word 3 at 0.
  const Rect part{0, 1 - height * static_cast<float>(p_word + 1), 1, height};
  // p_right and p_up reach from the middle to the border, so the picture is twice as long and high
  // as they are.
  _sketch.AddPicture(p_middle - p_right - p_up, p_middle + p_right - p_up, p_middle + p_right + p_up,
                     p_middle - p_right + p_up, p_color, part);
}

void PitchWords::Finish(SceneObject& p_parent) {
  AddMesh(p_parent, "Words", _sketch.Finish(), _paint).castsShadow = false;
}

// --- Goals

void AddGoalNet(SceneObject& p_goal, Vector3 p_corner, float p_backAbove, float p_backBelow, float p_square) {
  // Scales metres so that one square of p_square covers 0.045 of the texture: at 0.12 the factor
  // is 0.375.
  const float square = 0.045f / p_square;  // in which the shader's cords run
  const float top = p_corner.y, half = p_corner.z;
  MeshSketch net;
  const auto sheet = [&](Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d) {
    // Measured along two sides only, so on the goal's slanted sides the squares are somewhat
    // stretched.
    const Vector2 size{Distance(p_a, p_b) * square, Distance(p_b, p_c) * square};
    net.AddFace({{{p_a, {}, Color::White(), {0, 0}},
                  {p_b, {}, Color::White(), {size.x, 0}},
                  {p_c, {}, Color::White(), size},
                  {p_d, {}, Color::White(), {0, size.y}}}});
  };
  // The roof, then the back, then both sides. The goal's mouth lies at x = 0 and stays open; the
  // signs of the two depths decide to which side the net hangs.
  sheet({0, top, -half}, {0, top, half}, {p_backAbove, top, half}, {p_backAbove, top, -half});
  sheet({p_backBelow, 0, -half}, {p_backBelow, 0, half}, {p_backAbove, top, half}, {p_backAbove, top, -half});
  for (const float z : {-half, half}) sheet({0, 0, z}, {p_backBelow, 0, z}, {p_backAbove, top, z}, {0, top, z});
  auto cords = Material::Create("TennisNet");
  cords->SetColor("_Color", Color::Hex(0xf2f5f6).WithAlpha(0.9f));
  AddMesh(p_goal, "Net", net.Finish(), cords).castsShadow = false;
}

// --- The arena

void AddRoots(PitchData& p_data) {
  const auto child = [&](const char* p_name, SceneObject& p_parent) {
    return Ref<SceneObject>(SceneObject::Create(p_name, &p_parent));
  };
  p_data.PitchRoot = child("Pitch", p_data.Object());
  p_data.VisualisationsRoot = child("Visualisations", p_data.Object());
  p_data.TrackingRoot = child("Tracking", p_data.Object());
  p_data.StylesRoot = child("Styles", *p_data.PitchRoot);
  // The first style, whose child named Surface AddArena looks up later.
  p_data.Styles.push_back({Style::Default, child("Default", *p_data.StylesRoot), {}});
}

Ref<SceneObject> AddSpot(PitchData& p_data, const char* p_name, Vector3 p_place) {
  SceneObject& spot = SceneObject::Create(p_name, p_data.PitchRoot.Get());
  spot.SetLocalPosition(p_place);
  return spot;
}

void AddLandmarks(TeamPitchData& p_data, Vector2 p_field) {
  const Vector2 half = p_field * 0.5f;
  for (const float z : {-half.y, half.y}) {
    // Takes the full size of the field, not half. For {20, 10} the corners come as {-10, -5}, {10,
    // -5}, {-10, 5}, {10, 5}, and the middle points likewise with the low z first.
    for (const float x : {-half.x, half.x}) p_data._Corners.push_back(AddSpot(p_data, "Corner", {x, 0, z}));
    p_data._MiddlePoints.push_back(AddSpot(p_data, "Middle", {0, 0, z}));
  }
}

void AddTurningRoots(TeamPitchData& p_data) {
  p_data._PitchRootTarget = p_data.PitchRoot;
  // Both fields refer to the same new spot at the origin.
  p_data._Rotate180Root = p_data._Rotate180RootTarget = AddSpot(p_data, "Centre", {});
}

namespace {

void AddGround(SceneObject& p_parent, Vector2 p_half, std::vector<std::shared_ptr<Material>>& p_materials) {
  auto ground = Painted(0.95f);
  ground->SetColor("_Color", Color::Hex(0x101d30));
  ground->state.queue = Queue::Ground;
  // Around the field only: nothing is drawn that the surface hides.
  const float x = p_half.x, z = p_half.y, far = 60;
  const std::pair<Vector2, Vector2> parts[] = {{{-x - far, -z - far}, {x + far, -z}},
                                               {{-x - far, z}, {x + far, z + far}},
                                               {{-x - far, -z}, {-x, z}},
                                               {{x, -z}, {x + far, z}}};
  for (const auto& [from, to] : parts) {
    const Vector2 size = to - from, middle = (from + to) * 0.5f;
    MeshRenderer& part = AddMesh(p_parent, "Ground", Shapes::Plane(size.x, size.y), ground);
    part.castsShadow = false;
    part.Object().SetLocalPosition({middle.x, -0.05f, middle.y});
  }
  // Joins the arena's materials, so that the ground is dimmed with them at night.
  p_materials.push_back(ground);
}

Light& AddSun(SceneObject& p_parent, Vector3 p_turn, const Color& p_color, float p_intensity, Vector2 p_half) {
  SceneObject& object = SceneObject::Create("Sun", &p_parent);
  object.SetLocalEulerAngles(p_turn);
  auto& sun = object.AddComponent<Light>();
  sun.color = p_color;
  sun.intensity = p_intensity;
  // The height reaches from 1.6 - 1.7 = -0.1 to 3.3, enough for what stands on the field.
  sun.shadowArea = {{0, 1.6f, 0}, {p_half.x, 1.7f, p_half.y}};
  return sun;
}

Sky& AddSky(SceneObject& p_parent, unsigned p_top, unsigned p_horizon, unsigned p_ground, float p_intensity) {
  auto& sky = SceneObject::Create("Sky", &p_parent).AddComponent<Sky>();
  sky.top = Color::Hex(p_top);
  sky.horizon = Color::Hex(p_horizon);
  sky.ground = Color::Hex(p_ground);
  sky.intensity = p_intensity;
  return sky;
}

void AddLamps(SceneObject& p_parent, Vector2 p_half, float p_height, float p_intensity) {
  for (const float x : {-1.0f, 1.0f}) {
    for (const float z : {-1.0f, 1.0f}) {
      SceneObject& object = SceneObject::Create("Lamp", &p_parent);
      object.SetLocalPosition({x * p_half.x * 0.5f, p_height, z * p_half.y * 0.6f});
      auto& lamp = object.AddComponent<Light>();
      lamp.kind = Light::Kind::Lamp;
      lamp.color = Color::Hex(0xe6eeff);
      lamp.intensity = p_intensity;
    }
  }
}

}  // namespace

void AddArena(PitchData& p_data, Vector2 p_half, ArenaLight p_light, float p_toLine) {
  SceneObject& root = *p_data.PitchRoot;
  auto materials = BuildArena(root, ArenaCrowd::MakeMaterial(), p_half.x, p_half.y, p_toLine);
  AddGround(root, p_half, materials);

  // Of two suns and skies the first counts, while it is active.
  SceneObject& night = SceneObject::Create("Night", &root);
  AddSun(night, {42, 60, 0}, Color::Hex(0xdfe9ff), 1.3f, p_half);
  AddSky(night, 0x0b1428, 0x171f34, 0x030610, 3);  // the sky itself is dark
  AddLamps(night, p_half, 34, 2.6f);
  AddNightBoards(night, p_half - Vector2{0.2f, 0.2f}, 0.045f * p_half.x);  // to be read from far above
  night.SetActive(false);
  if (p_light == ArenaLight::Day) {
    AddSun(root, {44, 38, 0}, Color::Hex(0xffecd0), 4.6f, p_half).shadowSoftness = 1.3f;
    AddSky(root, 0x5f97cd, 0xf0dfc6, 0x4a5a66, 0.8f);
  } else {
    AddSun(root, {70, 25, 0}, Color::Hex(0xe8f0ff), 1.5f, p_half);
    AddSky(root, 0x0d1424, 0x2c3a55, 0x1a2336, 1.7f);
    AddLamps(root, p_half, 16, 1.25f);
  }

  auto& look = root.AddComponent<PitchNight>();
  const auto surface = p_data.Styles.front().StyleObject->FindChild("Surface")->GetComponent<Renderer>();
  // A surface whose material lacks this property leaves Turf empty, and Show then skips it.
  if (surface->SharedMaterial()->Has("_DarkColor")) look.Turf = surface->SharedMaterial();
  look.Lamps = night;
  // Has to follow AddGround, which adds to the list.
  for (const auto& material : materials) look.Around.emplace_back(material, material->GetColor("_Color"));
}

void PitchNight::Show(bool p_isNight) {
  if (Lamps->IsActiveSelf() == p_isNight) return;
  Lamps->SetActive(p_isNight);
  for (const auto& [material, color] : Around) {
    // The alpha is put back after the scaling, so a material becomes darker at night but not more
    // transparent.
    material->SetColor("_Color", (color * (p_isNight ? 0.5f : 1.0f)).WithAlpha(color.a));
  }
  // Low values would vanish on bright grass.
  if (!Turf) return;
  Turf->SetColor("_Color", Color::Hex(p_isNight ? 0x23705c : 0x537740));
  Turf->SetColor("_DarkColor", Color::Hex(p_isNight ? 0x1f6654 : 0x466737));
}

}  // namespace orlax
