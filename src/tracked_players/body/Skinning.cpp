/*
 * Decides which bones move each corner of a surface, and how strongly. Skin asks the Weigher for
 * one corner after the other; the answer depends on the place in the original pose, on the build
 * and on the hold, not on the triangles. Places on the left are folded onto the right, where the
 * point is divided among arm, leg and trunk, and Spread then blends between neighbouring bones
 * along a limb. Skin finally renumbers the bones so that a surface lists only those it uses.
 */
#include "tracked_players/body/Skinning.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <utility>

#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Shares.h"

namespace orlax::athlete {

using namespace BoneIndex;

namespace {

/// Bones one after the other along a limb, each with the place where it rules alone.
struct Stop {
  float at;
  int bone;
};

// Stops must rise and there must be at least one. Between two of them the share passes smoothly
// from one bone to the next: with stops at 0.010 and 0.090, a point at 0.050 gives half to each.
// Before the first and after the last, that bone takes the whole share.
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
  // Limb stops are metres along the limb from shoulder or hip, trunk stops are heights. Where two
  // stops in a row name the same bone, it rules alone over the whole stretch between them.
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
      // The toes take over from 22 mm behind their joint to 18 mm ahead of it.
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
    // Tilts the border so that it lies lower in front. A point 5 cm below the head bone with a z
    // of 0.1 comes to 0.005 and follows the skull almost alone; without the tilt it would belong
    // mostly to the neck.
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
    // Half where trunk and arm are equally near, all of it once the arm is nearer by width,
    // nothing once the trunk is.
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
      // In the middle, at x = 0, both legs get half, so corners from the left and the right agree
      // there and the cloth doesn't tear. At width the other leg has no share left.
      const float cloth = alongLeg < _thigh ? 0.5f - 0.5f * SmoothStep(0, 1, p.x / width) : 0.0f;
      Spread(p_shares, _legStops, along, (1 - arm) * leg * (1 - cloth));
      Spread(p_shares, _legStops, along, (1 - arm) * leg * cloth, true);
    }
    // The trunk takes what arm and leg leave, so the three shares add up to 1.
    if (leg < 1) AddTrunk(p_shares, p, (1 - arm) * (1 - leg));
  }

  void AddTrunk(Shares& p_shares, Vector3 p, float p_share) const {
    // Needs both a place 3.5 to 16.5 cm out from the middle and a height from 17 to 3 cm below the
    // shoulder; the product is 0 when either is missing.
    const float clavicle =
        SmoothStep(0, 1, (p.x - 0.035f) / 0.13f) * SmoothStep(0, 1, (p.y - _f.shoulder.y + 0.170f) / 0.140f);
    p_shares.Add(Clavicle, p_share * clavicle);
    Spread(p_shares, _trunkStops, p.y, p_share * (1 - clavicle));
  }

  void AddArm(Shares& p_shares, Vector3 p, float p_alongArm, float p_share) const {
    const Vector3 forearm = (_f.wrist - _f.elbow).Normalised();
    // Near and past the elbow the way is counted round the bend, upper arm plus forearm, as the
    // stops are.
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
    // The nearest finger counts 1, and one that is 5 mm farther counts 0. With a second finger 2.5
    // mm farther the parts are 1 and 0.5, so they get two thirds and one third. The sum is at
    // least 1, so it can be divided by.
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
    // Multiplying by the joint before keeps first, second and third in falling order, so the
    // differences below aren't negative and add up to p_share with the palm's.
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
  // Must stay declared before the stops, which are initialised from these lengths.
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
      // An empty slot gets place 0, which is harmless with no weight, and its bone doesn't enter
      // the list.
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
  // Moved only now, because the loop reads the positions.
  skinned.surface = std::move(p_surface);
  return skinned;
}

}  // namespace orlax::athlete
