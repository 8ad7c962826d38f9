#include "tracked_players/body/Skinning.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <span>
#include <utility>

#include "tracked_players/body/BodyFields.h"

namespace orlax::athlete {

using namespace BoneIndex;

namespace {

/// Shares of bones on one point, before the four largest are taken.
class Shares {
 public:
  explicit Shares(bool p_isLeft) : _isLeft(p_isLeft) {}

  /// Bones are those of the right side; for a point on the left their counterparts are meant.
  void Add(int p_bone, float p_share, bool p_onOtherSide = false) {
    if (p_share <= 0.0f) return;
    if (p_bone >= Clavicle && _isLeft != p_onOtherSide) p_bone += Side;
    for (std::size_t i = 0; i < _count; ++i) {
      if (_bones[i] == p_bone) {
        _shares[i] += p_share;
        return;
      }
    }
    _bones[_count] = p_bone;
    _shares[_count++] = p_share;
  }

  BoneWeights Largest() {
    BoneWeights result;
    float sum = 0;
    for (std::size_t i = 0; i < 4; ++i) {
      const auto best = static_cast<std::size_t>(std::max_element(_shares.begin(), _shares.end()) - _shares.begin());
      result.bones[i] = static_cast<std::uint8_t>(_shares[best] > 0.0f ? _bones[best] : 0);
      result.weights[i] = _shares[best];
      sum += _shares[best];
      _shares[best] = 0.0f;
    }
    for (float& weight : result.weights) weight /= sum;
    return result;
  }

 private:
  bool _isLeft;
  std::array<int, 32> _bones{};
  std::array<float, 32> _shares{};
  std::size_t _count = 0;
};

/// Bones one after the other along a limb, each with the place where it rules alone.
struct Stop {
  float at;
  int bone;
};

void Spread(Shares& p_shares, std::span<const Stop> p_stops, float p_at, float p_share, bool p_onOtherSide = false) {
  std::size_t i = 0;
  while (i + 1 < p_stops.size() && p_stops[i + 1].at < p_at) ++i;
  if (i + 1 == p_stops.size() || p_at <= p_stops[i].at) {
    p_shares.Add(p_stops[i].bone, p_share, p_onOtherSide);
    return;
  }
  const float t = SmoothStep(0, 1, (p_at - p_stops[i].at) / (p_stops[i + 1].at - p_stops[i].at));
  p_shares.Add(p_stops[i].bone, p_share * (1.0f - t), p_onOtherSide);
  p_shares.Add(p_stops[i + 1].bone, p_share * t, p_onOtherSide);
}

/// Finds the bones of any point in or around the body.
class Weigher {
 public:
  explicit Weigher(AthleteBuild p_build)
      : _body(BodyFields::Of(p_build)),
        _f(_body.figure),
        _upperArm(Distance(_f.shoulder, _f.elbow)),
        _arm(_upperArm + Distance(_f.elbow, _f.wrist)),
        _thigh(Distance(_f.hip, _f.knee)),
        _leg(_thigh + Distance(_f.knee, _f.ankle)),
        _trunkStops{{{_f.hips.y + 0.05f, Hips},
                     {_f.midSpine.y + 0.07f, MidSpine},
                     {_f.upperSpine.y + 0.05f, UpperSpine},
                     {_f.neck.y - 0.01f, UpperSpine},
                     {_f.neck.y + 0.045f, Neck}}},
        _armStops{{{0.010f, ShoulderHalf},
                   {0.090f, UpperArmRoll},
                   {_upperArm - 0.060f, UpperArm},
                   {_upperArm, ElbowHalf},
                   {_upperArm + 0.040f, Forearm},
                   {(_upperArm + _arm) * 0.5f - 0.020f, ForearmHalfRoll},
                   {_arm - 0.070f, ForearmRoll},
                   {_arm - 0.030f, ForearmRoll},  // the wrist band stays round
                   {_arm - 0.002f, WristHalf},
                   {_arm + 0.024f, Palm}}},
        _legStops{{{0.020f, HipHalf},
                   {0.110f, ThighRoll},
                   {_thigh - 0.070f, Thigh},
                   {_thigh, KneeHalf},
                   {_thigh + 0.070f, Shin},
                   {_leg - 0.060f, Shin},
                   {_leg - 0.010f, AnkleHalf},
                   {_leg + 0.020f, Foot}}} {}

  BoneWeights At(Vector3 p0, Hold p_hold) const {
    const Vector3 p = BodyFields::Fold(p0);
    Shares shares(p0.x < 0);
    if (p_hold == Hold::Foot && p.y < _f.ankle.y + 0.012f) {
      const Vector3 ahead = Vector3{_f.toe.x - _f.ankle.x, 0, _f.toe.z - _f.ankle.z}.Normalised();
      const float toes = SmoothStep(0, 1, (Dot(p - _f.toe, ahead) + 0.022f) / 0.040f);
      shares.Add(Foot, 1 - toes);
      shares.Add(Toes, toes);
    } else if (p_hold == Hold::Head) {
      AddHead(shares, p);
    } else {
      AddBody(shares, p);
    }
    return shares.Largest();
  }

 private:
  void AddHead(Shares& p_shares, Vector3 p) const {
    // The chin hangs lower than the neck's end, but it is in front, and a ponytail is far behind.
    const float tail = SmoothStep(0, 1, (_f.head.z - 0.108f - p.z) / 0.020f);
    const float height = p.y - _f.head.y + 0.55f * p.z + 0.3f * tail;
    constexpr std::array<float, 3> stops{-0.075f, -0.030f, 0.008f};
    if (height < stops[0]) {
      AddTrunk(p_shares, p, 1);
    } else if (height < stops[1]) {
      const float t = SmoothStep(0, 1, (height - stops[0]) / (stops[1] - stops[0]));
      AddTrunk(p_shares, p, 1 - t);
      p_shares.Add(NeckHalf, t);
    } else {
      const float t = SmoothStep(0, 1, (height - stops[1]) / (stops[2] - stops[1]));
      p_shares.Add(NeckHalf, 1 - t);
      p_shares.Add(Skull, t);
    }
  }

  void AddBody(Shares& p_shares, Vector3 p) const {
    const Vector3 armWay = (_f.elbow - _f.shoulder).Normalised();
    const float alongArm = Dot(p - _f.shoulder, armWay);
    // A sleeve goes with its arm, but below the arm the cloth gives way gradually.
    const Vector3 towardBody = _body.bones[UpperArm].rotation.Forward();
    const float width = LerpUnclamped(0.026f, 0.052f, SmoothStep(0, 1, Dot(p - _f.shoulder, towardBody) / 0.06f));
    float arm = SmoothStep(0, 1, (_body.Trunk(p) - _body.UpperArm(p) + width) / (2 * width));
    arm = std::max(arm, SmoothStep(0, 1, (p.x - _f.shoulder.x - 0.10f) / 0.05f));
    arm *= SmoothStep(0, 1, (alongArm + 0.060f) / 0.060f);
    if (p.x < _f.shoulder.x * 0.55f) arm = 0;
    if (arm > 0) AddArm(p_shares, p, alongArm, arm);
    if (arm >= 1) return;

    const Vector3 legWay = (_f.knee - _f.hip).Normalised();
    // In front a hem lies down on the thigh that comes up, and doesn't get caught in the bend.
    const float front = SmoothStep(0, 1, (p.z - _f.hip.z) / 0.10f);
    const float alongLeg = Dot(p - _f.hip, legWay) + 0.030f * front;
    const float leg = SmoothStep(0, 1, (alongLeg + 0.060f) / 0.150f);
    if (leg > 0) {
      const float along =
          alongLeg < _thigh - 0.02f
              ? alongLeg
              : std::min(alongLeg, _thigh) + std::max(Dot(p - _f.knee, (_f.ankle - _f.knee).Normalised()), 0.0f);
      // Cloth between the legs hangs on both; the looser it is, the more so.
      const float width = std::clamp(2.0f * _body.Thigh(p) - 0.010f, 0.012f, 0.100f);
      const float cloth = alongLeg < _thigh ? 0.5f - 0.5f * SmoothStep(0, 1, p.x / width) : 0.0f;
      Spread(p_shares, _legStops, along, (1 - arm) * leg * (1 - cloth));
      Spread(p_shares, _legStops, along, (1 - arm) * leg * cloth, true);
    }
    if (leg < 1) AddTrunk(p_shares, p, (1 - arm) * (1 - leg));
  }

  void AddTrunk(Shares& p_shares, Vector3 p, float p_share) const {
    const float clavicle =
        SmoothStep(0, 1, (p.x - 0.035f) / 0.13f) * SmoothStep(0, 1, (p.y - _f.shoulder.y + 0.170f) / 0.140f);
    p_shares.Add(Clavicle, p_share * clavicle);
    Spread(p_shares, _trunkStops, p.y, p_share * (1 - clavicle));
  }

  void AddArm(Shares& p_shares, Vector3 p, float p_alongArm, float p_share) const {
    const Vector3 forearm = (_f.wrist - _f.elbow).Normalised();
    const float along = p_alongArm < _upperArm - 0.02f
                            ? p_alongArm
                            : std::min(p_alongArm, _upperArm) + std::max(Dot(p - _f.elbow, forearm), 0.0f);
    if (along < _arm + 0.015f) {
      Spread(p_shares, _armStops, along, p_share);
      return;
    }
    // The nearest finger; the skin between two of them follows both.
    std::array<float, 5> distances;
    for (int finger = 0; finger < 5; ++finger) {
      float& least = distances[static_cast<std::size_t>(finger)] = 1;
      for (int k = 0; k < 3; ++k) {
        const Bone& bone = FingerBone(finger, k);
        const Vector3 end =
            k < 2 ? FingerBone(finger, k + 1).position : bone.position + bone.rotation * bone.along * 0.02f;
        least = std::min(least, Rod(p, bone.position, end, 0));
      }
    }
    const auto nearest = std::min_element(distances.begin(), distances.end());
    constexpr float seam = 0.005f;
    float sum = 0;
    const auto shareOf = [&](float p_distance) { return std::max(1 - (p_distance - *nearest) / seam, 0.0f); };
    for (const float distance : distances) sum += shareOf(distance);
    for (int finger = 0; finger < 5; ++finger) {
      AddFinger(p_shares, p, finger, p_share * shareOf(distances[static_cast<std::size_t>(finger)]) / sum);
    }
  }

  const Bone& FingerBone(int p_finger, int p_phalanx) const {
    return _body.bones[static_cast<std::size_t>(FirstFinger + p_finger * 3 + p_phalanx)];
  }

  void AddFinger(Shares& p_shares, Vector3 p, int p_finger, float p_share) const {
    if (p_share <= 0) return;
    const auto past = [&](int k, float p_before, float p_after) {
      const Bone& bone = FingerBone(p_finger, k);
      const float distance = Dot(p - bone.position, bone.rotation * bone.along);
      return SmoothStep(0, 1, (distance + p_before) / (p_before + p_after));
    };
    const bool isThumb = p_finger == 0;
    const float first = isThumb ? past(0, 0.004f, 0.022f) : past(0, 0.014f, 0.008f);
    const float second = past(1, 0.006f, 0.006f) * first;
    const float third = past(2, 0.005f, 0.005f) * second;
    const int bone = FirstFinger + p_finger * 3;
    p_shares.Add(Palm, p_share * (1 - first));
    p_shares.Add(bone, p_share * (first - second));
    p_shares.Add(bone + 1, p_share * (second - third));
    p_shares.Add(bone + 2, p_share * third);
  }

  const BodyFields& _body;
  const Figure& _f;
  float _upperArm, _arm, _thigh, _leg;
  std::array<Stop, 5> _trunkStops;
  std::array<Stop, 10> _armStops;
  std::array<Stop, 8> _legStops;
};

}  // namespace

SkinnedSurface Skin(Surface p_surface, AthleteBuild p_build, Hold p_hold) {
  SkinnedSurface skinned;
  const Weigher weigher(p_build);
  std::array<int, Count> places;
  places.fill(-1);
  skinned.weights.reserve(p_surface.positions.size());
  for (const Vector3 p : p_surface.positions) {
    BoneWeights weights = weigher.At(p, p_hold);
    for (std::size_t i = 0; i < weights.bones.size(); ++i) {
      if (weights.weights[i] <= 0.0f) {
        weights.bones[i] = 0;
        continue;
      }
      int& place = places[weights.bones[i]];
      if (place < 0) {
        place = static_cast<int>(skinned.bones.size());
        skinned.bones.push_back(weights.bones[i]);
      }
      weights.bones[i] = static_cast<std::uint8_t>(place);
    }
    skinned.weights.push_back(weights);
  }
  skinned.surface = std::move(p_surface);
  return skinned;
}

SkinnedSurface Coarsen(const SkinnedSurface& p_skinned, float p_cell) {
  using Cell = std::array<int, 3>;
  struct Middle {
    Vector3 sum;
    float count = 0;
  };
  struct Corner {
    Cell cell;
    Vector3 normal{};
    Color color = Color::Clear();
    float count = 0;
    Shares shares{false};
  };
  std::map<Cell, Middle> middles;  // shared by all colours, so that no gap opens between them
  std::map<std::pair<Cell, float>, std::uint32_t> places;
  std::vector<Corner> corners;
  std::vector<std::uint32_t> cornerOf;
  SkinnedSurface coarse;
  coarse.bones = p_skinned.bones;
  const Surface& fine = p_skinned.surface;
  for (std::size_t i = 0; i < fine.positions.size(); ++i) {
    const auto in = [&](float p_value) { return static_cast<int>(std::floor(p_value / p_cell)); };
    const Vector3 p = fine.positions[i];
    const Cell cell{in(p.x), in(p.y), in(p.z)};
    Middle& middle = middles[cell];
    middle.sum += p;
    middle.count += 1;
    const auto [place, isNew] = places.try_emplace({cell, fine.uvs[i].x}, static_cast<std::uint32_t>(corners.size()));
    if (isNew) {
      corners.push_back({.cell = cell});
      coarse.surface.uvs.push_back(fine.uvs[i]);
    }
    cornerOf.push_back(place->second);
    Corner& corner = corners[place->second];
    corner.normal += fine.normals[i];
    corner.color = corner.color + fine.colors[i];
    corner.count += 1;
    const BoneWeights& weights = p_skinned.weights[i];
    for (std::size_t k = 0; k < 4; ++k) corner.shares.Add(weights.bones[k], weights.weights[k]);
  }
  for (Corner& corner : corners) {
    const Middle& middle = middles[corner.cell];
    coarse.surface.positions.push_back(middle.sum / middle.count);
    coarse.surface.normals.push_back(corner.normal.Normalised());
    coarse.surface.colors.push_back(corner.color * (1.0f / corner.count));
    coarse.weights.push_back(corner.shares.Largest());
  }
  for (std::size_t i = 0; i < fine.indices.size(); i += 3) {
    const std::uint32_t a = cornerOf[fine.indices[i]], b = cornerOf[fine.indices[i + 1]];
    const std::uint32_t c = cornerOf[fine.indices[i + 2]];
    if (a != b && b != c && c != a) coarse.surface.indices.insert(coarse.surface.indices.end(), {a, b, c});
  }
  return coarse;
}

}  // namespace orlax::athlete
