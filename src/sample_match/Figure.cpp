#include "sample_match/Figure.h"

#include <algorithm>

#include "sample_match/Joints.h"

namespace orlax::sample {

namespace {

/// The smaller of two numbers, without an edge where they meet.
float SoftMin(float a, float b, float p_width) {
  const float h = std::max(p_width - std::abs(a - b), 0.0f) / p_width;
  return std::min(a, b) - h * h * p_width * 0.25f;
}

Vector3 TrunkDirection(const Pose& p_pose) {
  return Vector3{std::tan(p_pose.tilt * DegreesToRadians), 1, std::tan(p_pose.lean * DegreesToRadians)}.Normalised();
}

/// Who leans brings the hips to the other side, to keep his balance.
Vector3 HipsOffset(const Pose& p_pose) {
  const Vector3 trunk = TrunkDirection(p_pose);
  return {trunk.x * Body::Trunk * -0.3f, Body::HipHeight - p_pose.crouch, trunk.z * Body::Trunk * -0.35f};
}

constexpr float AnkleBack = 0.13f, AnkleUp = 0.075f, HeelBack = 0.19f, BallUp = 0.02f;

struct FootJoints {
  Vector3 ankle, heel, bigToe, smallToe;
};

FootJoints PlaceFoot(const Foot& p_foot, float p_size, float p_outward) {
  const Vector3 ahead{std::cos(p_foot.yaw * DegreesToRadians), 0, std::sin(p_foot.yaw * DegreesToRadians)};
  const Vector3 out = Vector3{ahead.z, 0, -ahead.x} * p_outward;
  const float c = std::cos(p_foot.heel * DegreesToRadians), s = std::sin(p_foot.heel * DegreesToRadians);
  const auto behind = [&](float p_back, float p_up) {
    return ahead * (-p_back * c + p_up * s) * p_size + Vector3::Up() * ((p_back * s + p_up * c) * p_size);
  };
  Vector3 ball = p_foot.ball + Vector3::Up() * (BallUp * p_size);
  // Toes that are up rest on the heel.
  if (p_foot.heel < 0) ball.y += -s * HeelBack * p_size;
  return {ball + behind(AnkleBack, AnkleUp), ball + behind(HeelBack, 0), ball - out * (0.035f * p_size),
          ball + out * (0.045f * p_size)};
}

struct Hips {
  Vector3 center;
  std::array<FootJoints, 2> feet;
};

/// The hips, as low as the standing legs need them.
Hips PlaceHips(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance) {
  const float size = p_athlete.Size();
  const BodyAxes body = BodyAxes::Facing(p_stance.facing, p_athlete.isLeftHanded);
  const BodyAxes hipAxes = body.Turned(p_pose.hipTurn);
  const float handed = p_athlete.isLeftHanded ? -1.0f : 1.0f;
  Vector3 hips = p_stance.root + body.ToWorld(HipsOffset(p_pose) * size);
  hips.y += p_stance.rise;
  std::array<FootJoints, 2> feet;
  const float leg = (Body::Thigh + Body::Shin) * 0.995f * size;
  const float wantedHeight = hips.y;
  for (int i : {0, 1}) {
    Vector3 hip = hips + hipAxes.side * ((i == 0 ? Body::Hip : -Body::Hip) * size);
    hip.y = wantedHeight;
    Foot foot = p_stance.feet[i];
    feet[i] = PlaceFoot(foot, size, i == 0 ? handed : -handed);
    // A leg that stays behind lifts its heel before it pulls the hips down.
    const Vector3 back = hip - feet[i].ankle;
    const Vector3 toes{std::cos(foot.yaw * DegreesToRadians), 0, std::sin(foot.yaw * DegreesToRadians)};
    const float lacks = SmoothStep(0, 1, (back.Length() - leg * 0.97f) / (0.12f * size));
    const float behind = SmoothStep(0, 1, Dot(back, toes) / (0.25f * size) + 0.4f);
    foot.heel += std::max(58.0f - foot.heel, 0.0f) * lacks * behind;
    feet[i] = PlaceFoot(foot, size, i == 0 ? handed : -handed);
    const Vector3 away{feet[i].ankle.x - hip.x, 0, feet[i].ankle.z - hip.z};
    const float highest = feet[i].ankle.y + std::sqrt(std::max(leg * leg - away.SquaredLength(), 0.04f));
    const float free = (1 - p_stance.feet[i].weight) * 0.3f;
    hips.y = SoftMin(hips.y, highest + free, 0.08f);
  }
  return {hips, feet};
}

}  // namespace

Bend Reach(Vector3 p_start, Vector3 p_end, float p_first, float p_second, Vector3 p_toward) {
  Vector3 way = p_end - p_start;
  float distance = way.Length();
  const Vector3 ahead = distance > 1e-5f ? way / distance : Vector3{0, -1, 0};
  distance = std::clamp(distance, std::abs(p_first - p_second) + 0.01f, (p_first + p_second) * 0.9995f);
  const float along = (p_first * p_first - p_second * p_second + distance * distance) / (2 * distance);
  const float out = std::sqrt(std::max(p_first * p_first - along * along, 0.0f));
  const Vector3 aside = (p_toward - ahead * Dot(p_toward, ahead)).Normalised();
  return {p_start + ahead * along + aside * out, p_start + ahead * distance};
}

Vector3 UsualElbow(const Pose& p_pose, int p_arm) {
  const BodyAxes chest = BodyAxes{Vector3::Right(), Vector3::Up(), Vector3::Forward()}.Turned(p_pose.chestTurn);
  const Vector3 outward = p_arm == 0 ? chest.side : -chest.side;
  const float lift = std::max(p_pose.elbowOut - 0.7f, 0.0f) * 3.5f;  // far out is also up
  return Vector3::Up() * (lift - 1.0f) + outward * (p_pose.elbowOut * 1.6f) - chest.ahead * 0.9f;
}

Vector3 NeckAboveRoot(const Pose& p_pose) {
  return HipsOffset(p_pose) + TrunkDirection(p_pose) * Body::Trunk;
}

float HipsHeight(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance) {
  return PlaceHips(p_athlete, p_pose, p_stance).center.y;
}

SampleFrame::Person MakeFigure(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance, bool p_hasRacket) {
  const float size = p_athlete.Size();
  const BodyAxes body = BodyAxes::Facing(p_stance.facing, p_athlete.isLeftHanded);
  const BodyAxes hipAxes = body.Turned(p_pose.hipTurn), chestAxes = body.Turned(p_pose.chestTurn);
  const float handed = p_athlete.isLeftHanded ? -1.0f : 1.0f;

  const Hips placed = PlaceHips(p_athlete, p_pose, p_stance);
  Vector3 hips = placed.center;
  if (p_stance.hipsHeight > 0) hips.y = p_stance.hipsHeight;
  std::array<FootJoints, 2> feet = placed.feet;
  std::array<Vector3, 2> hip, knee, ankle;
  for (int i : {0, 1}) {
    hip[i] = hips + hipAxes.side * ((i == 0 ? Body::Hip : -Body::Hip) * size);
    const Foot& foot = p_stance.feet[i];
    const Vector3 toes{std::cos(foot.yaw * DegreesToRadians), 0, std::sin(foot.yaw * DegreesToRadians)};
    const Vector3 outward = hipAxes.side * (i == 0 ? 0.15f : -0.15f);
    const Bend bend =
        Reach(hip[i], feet[i].ankle, Body::Thigh * size, Body::Shin * size, toes + hipAxes.ahead + outward);
    knee[i] = bend.middle;
    ankle[i] = bend.end;
    // A foot in the air that the leg can't reach comes along.
    const Vector3 pull = bend.end - feet[i].ankle;
    feet[i].heel += pull;
    feet[i].bigToe += pull;
    feet[i].smallToe += pull;
  }

  // --- Trunk and head.
  const Vector3 trunk = body.ToWorld(TrunkDirection(p_pose));
  const Vector3 neck = hips + trunk * (Body::Trunk * size);
  const Vector3 across = (chestAxes.side - trunk * Dot(chestAxes.side, trunk)).Normalised();
  const std::array<Vector3, 2> shoulder{neck + across * (Body::Shoulder * size) - trunk * (Body::ShoulderDrop * size),
                                        neck - across * (Body::Shoulder * size) - trunk * (Body::ShoulderDrop * size)};

  const Vector3 eyes = neck + Vector3::Up() * (0.2f * size);
  Vector3 look = chestAxes.ToBody((p_stance.lookAt - eyes).Normalised());
  // What is right behind him turns no head, else it would jump from one side to the other.
  const float seen = SmoothStep(0, 1, (std::abs(look.x) + std::max(look.z, 0.0f)) / 0.6f);
  const float turn = std::atan2(look.x, std::max(look.z, 0.05f)) * seen;
  const float pitch = std::asin(std::clamp(look.y, -0.7f, 0.75f));
  // A neck turns only so far; tanh brings it there without a stop.
  const float limited = std::tanh(turn / 1.1f) * 1.1f * p_pose.gaze,
              nod = pitch * p_pose.gaze - (1 - p_pose.gaze) * 0.12f;
  const BodyAxes headAxes = chestAxes.Turned(limited * RadiansToDegrees);
  const Vector3 gaze = headAxes.ahead * std::cos(nod) + Vector3::Up() * std::sin(nod);
  const Vector3 crown = Vector3::Up() * std::cos(nod) - headAxes.ahead * std::sin(nod);
  // A head nods on top of the neck, not at its root.
  constexpr float neckLength = 0.11f;
  const auto face = [&](float p_side, float p_up, float p_ahead) {
    return neck +
           (trunk * neckLength + headAxes.side * (p_side * handed) + crown * (p_up - neckLength) + gaze * p_ahead) *
               size;
  };

  // --- Arms. The hands' places go with the steps when the pose lets them swing.
  const Vector3 racket = body.ToWorld(p_pose.racket).Normalised();
  const Vector3 strings = body.ToWorld(p_pose.face);
  std::array<Vector3, 2> fist{neck + body.ToWorld(p_pose.hand * size), neck + body.ToWorld(p_pose.offHand * size)};
  for (int i : {0, 1}) {
    // An arm goes with the opposite leg.
    const float step = Dot(ankle[1 - i] - hips, body.ahead) * 0.45f * p_pose.armSwing;
    fist[i] += body.ahead * step + Vector3::Up() * (step * step * 0.5f);
  }
  const float together = p_pose.offOnRacket;
  if (together > 0) fist[1] = LerpUnclamped(fist[1], fist[0] + racket * (p_pose.offGrip * size), together);
  std::array<Vector3, 2> elbow, wrist, palm;
  for (int i : {0, 1}) {
    const Vector3 toElbow = body.ToWorld(p_pose.elbows[i] == Vector3() ? UsualElbow(p_pose, i) : p_pose.elbows[i]);
    // The hand goes on where the forearm points, and a little to the side of what it holds.
    const Bend straight =
        Reach(shoulder[i], fist[i], Body::UpperArm * size, (Body::Forearm + Body::Palm) * size, toElbow);
    const Vector3 forearm = (fist[i] - straight.middle).Normalised();
    const float hold = i == 0 ? 0.3f : 0.3f * p_pose.offOnRacket;
    palm[i] = (forearm - racket * (Dot(forearm, racket) * hold)).Normalised();
    const Bend bend = Reach(shoulder[i], fist[i] - palm[i] * (Body::Palm * size), Body::UpperArm * size,
                            Body::Forearm * size, straight.middle - shoulder[i] + toElbow * 0.05f);
    elbow[i] = bend.middle;
    wrist[i] = bend.end;
    fist[i] = wrist[i] + palm[i] * (Body::Palm * size);
  }

  // --- By the numbers of the tracking data: right first, then left.
  SampleFrame::Person person;
  person.id = p_athlete.id;
  person.centroid = hips;
  const int right = p_athlete.isLeftHanded ? 1 : 0, left = 1 - right;
  auto& joints = person.joints;
  joints.reserve(33);
  const auto add = [&](int p_type, Vector3 p_position) { joints.push_back({p_type, p_position}); };
  add(Joints::Nose, face(0, 0.17f, 0.115f));
  add(Joints::Neck, neck);
  add(Joints::RightShoulder, shoulder[right]);
  add(Joints::RightElbow, elbow[right]);
  add(Joints::RightWrist, wrist[right]);
  add(Joints::LeftShoulder, shoulder[left]);
  add(Joints::LeftElbow, elbow[left]);
  add(Joints::LeftWrist, wrist[left]);
  add(Joints::Hips, hips);
  add(Joints::RightHip, hip[right]);
  add(Joints::RightKnee, knee[right]);
  add(Joints::RightAnkle, ankle[right]);
  add(Joints::LeftHip, hip[left]);
  add(Joints::LeftKnee, knee[left]);
  add(Joints::LeftAnkle, ankle[left]);
  add(Joints::RightEye, face(0.032f, 0.205f, 0.09f));
  add(Joints::LeftEye, face(-0.032f, 0.205f, 0.09f));
  add(Joints::RightEar, face(0.075f, 0.19f, 0.0f));
  add(Joints::LeftEar, face(-0.075f, 0.19f, 0.0f));
  add(Joints::LeftBigToe, feet[left].bigToe);
  add(Joints::LeftSmallToe, feet[left].smallToe);
  add(Joints::LeftHeel, feet[left].heel);
  add(Joints::RightBigToe, feet[right].bigToe);
  add(Joints::RightSmallToe, feet[right].smallToe);
  add(Joints::RightHeel, feet[right].heel);
  const auto finger = [&](int p_hand) {
    // The fist lies around the handle, thumb toward the strings.
    const float hold = p_hand == 0 ? 1.0f : p_pose.offOnRacket;
    const Vector3 along = LerpUnclamped(Vector3::Up() * 0.4f + body.ahead, racket, hold);
    return (along - palm[p_hand] * Dot(along, palm[p_hand])).Normalised() * (Body::Fist * size);
  };
  add(Joints::LeftThumb, fist[left] + finger(left));
  add(Joints::LeftPinky, fist[left] - finger(left));
  add(Joints::RightThumb, fist[right] + finger(right));
  add(Joints::RightPinky, fist[right] - finger(right));
  if (p_hasRacket) {
    const Vector3 grip = fist[0];
    const Vector3 wide = Cross(racket, strings).Normalised();
    add(Joints::RacketButt, grip + racket * Racket::Butt);
    add(Joints::RacketThroat, grip + racket * Racket::Throat);
    add(Joints::RacketTip, grip + racket * Racket::Tip);
    add(Joints::RacketSide, grip + racket * Racket::Sweetspot + wide * Racket::HalfWidth);
  }
  return person;
}

}  // namespace orlax::sample
