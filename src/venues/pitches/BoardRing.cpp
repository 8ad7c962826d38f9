/*
 * Turns the outline of a field into a closed chain of stations, with a place, a direction inwards
 * and the distance run so far, then hangs strips, name pictures and posts on it. Bands go from
 * station to station, while names and posts ask for points in between by distance. What is added
 * goes into the caller's sketch, so one mesh can take several bands. `AddBoards` builds straight
 * boards this way and hands back the ring for further bands.
 */
#include "venues/pitches/BoardRing.h"

#include <algorithm>
#include <cmath>

#include "court/PitchData.h"
#include "venues/ArenaPictures.h"

namespace orlax {

// Begins and ends at the same place, at distances 0 and `Length()`, which closes the ring. With a
// radius of 0 a corner still gets two stations at one place and distance: the first faces in from
// one wall, the second from the next, so both walls stay flat.
BoardRing::BoardRing(Vector2 p_half, float p_radius) {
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
    const float from = 90 - 90 * static_cast<float>(corner);
    const Vector3 way = out(from - 45);
    const Vector3 middle{std::copysign(p_half.x - p_radius, way.x), 0, std::copysign(p_half.y - p_radius, way.z)};
    for (int i = 0; i <= parts; ++i) {
      const Vector3 side = out(from - 90 * static_cast<float>(i) / static_cast<float>(parts));
      add(middle + side * p_radius, side * -1);
    }
  }
  add(start, out(90) * -1);
}

void BoardRing::AddBand(MeshSketch& p_sketch, Place p_low, Place p_high, const Color& p_color, float p_repeat) const {
  // A whole number of pictures has to fit: 394 metres at 15.2 would take 25.9 of them, so it
  // becomes 26 of 15.15 metres.
  const float repeat = p_repeat > 0 ? Length() / std::max(std::round(Length() / p_repeat), 1.0f) : 0;  // without a seam
  const auto corner = [&](const Station& p_station, Place p_place, float p_up) -> MeshSketch::Corner {
    // At right angles to the strip: inwards for an upright one, up for a level one.
    const Vector3 normal = (p_station.in * (p_high.up - p_low.up) + Vector3::Up() * (p_high.out - p_low.out));
    return {p_station.place - p_station.in * p_place.out + Vector3{0, p_place.up, 0}, normal.Normalised(), p_color,
            repeat > 0 ? Vector2{p_station.along / repeat, p_up} : Vector2()};
  };
  for (std::size_t i = 0; i + 1 < _stations.size(); ++i) {
    const Station &a = _stations[i], &b = _stations[i + 1];
    // The two stations of a sharp corner would give a face without width.
    if (a.along == b.along) continue;
    p_sketch.AddFace({corner(a, p_low, 0), corner(b, p_low, 0), corner(b, p_high, 1), corner(a, p_high, 1)});
  }
}

BoardRing::Station BoardRing::At(float p_along) const {
  // Of stations at the same distance the last becomes `a`, so that `a` and `b` lie apart and the
  // share can be worked out. `p_along` must not be negative, as nothing precedes the first
  // station.
  const auto next = std::ranges::upper_bound(_stations, p_along, {}, &Station::along);
  const Station &b = next == _stations.end() ? _stations.back() : *next, &a = *(&b - 1);
  const float share = InverseLerp(a.along, b.along, p_along);
  return {LerpUnclamped(a.place, b.place, share), LerpUnclamped(a.in, b.in, share), p_along};
}

void BoardRing::AddNames(MeshSketch& p_sketch, float p_low, float p_high, float p_space) const {
  // Rounded down, with the rest spread over the gaps: 394 metres at 12 give 32 places, 12.31
  // apart.
  const int count = static_cast<int>(Length() / p_space);
  const float space = Length() / static_cast<float>(count), half = (p_high - p_low) * 4;  // eight times as long as high
  for (int i = 0; i < count; ++i) {
    const float place = space * (static_cast<float>(i) + 0.5f);
    const Station left = At(place - half), right = At(place + half);
    if (Dot(left.in, right.in) < 0.999f) continue;  // not around a corner
    const Vector3 before = left.in * 0.01f, low = before + Vector3{0, p_low, 0}, high = before + Vector3{0, p_high, 0};
    p_sketch.AddPicture(left.place + low, right.place + low, right.place + high, left.place + high, Color::White(),
                        ArenaPictures::NameOnWall(i));
  }
}

void BoardRing::AddPosts(MeshSketch& p_sketch, Place p_low, Place p_high, float p_space, float p_width,
                         const Color& p_color) const {
  // The gap across the seam takes up the rest, so it differs from the others.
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
  constexpr float foot = -0.05f;  // below the surface, or points of what is behind shine through where both meet
  BoardRing ring(p_half, 0);
  MeshSketch boards;
  ring.AddBand(boards, {0, foot}, {0, p_height - BoardRim}, Color::Hex(0x1a4866));
  ring.AddBand(boards, {0, p_height - BoardRim}, {thick, p_height}, Color::Hex(0xb4c2c9));
  ring.AddNames(boards, margin, p_height - margin, p_space);
  auto painted = Painted(0.65f);
  painted->SetTexture("_MainTex", ArenaPictures::Signs());
  AddMesh(*p_data.PitchRoot, "Boards", boards.Finish(), painted);
  return ring;
}

}  // namespace orlax
