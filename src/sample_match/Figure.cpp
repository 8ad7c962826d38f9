/*
 * Turns an athlete, a pose and a stance into the places of the body's joints, and of the racket if
 * there is one. PlaceHips first finds how high the hips can be over the given feet. FigureMaker
 * then bends the legs, raises the trunk, turns the head and bends the arms in its constructor, and
 * this order matters: the head needs the neck, and the swing of the arms needs the ankles. Person
 * only reads the finished places. Legs and arms share Reach, which bends a limb of two bones.
 */
#include "sample_match/Figure.h"

#include <algorithm>

#include "sample_match/SampleJoints.h"

namespace orlax::sample {

namespace {

/// The smaller of two numbers, without an edge where they meet.
float SoftMin(float a, float b, float p_width) {
  // h is 1 where both are equal and 0 once they are p_width apart, so the result is at most a
  // quarter of the width below the smaller one. With a width of 0.08, two heights of 1.0 give
  // 0.98.
  const float h = std::max(p_width - std::abs(a - b), 0.0f) / p_width;
  return std::min(a, b) - h * h * p_width * 0.25f;
}

Vector3 TrunkDirection(const Pose& p_pose) {
  // The tangents are the way to the side and ahead for a height of 1, so both angles must stay
  // below 90 degrees. A lean of 45 with no tilt gives about (0, 0.71, 0.71). Normalising keeps the
  // trunk's length the same however far it leans.
  return Vector3{std::tan(p_pose.tilt * DegreesToRadians), 1, std::tan(p_pose.lean * DegreesToRadians)}.Normalised();
}

/// Who leans brings the hips to the other side, to keep his balance.
Vector3 HipsOffset(const Pose& p_pose) {
  const Vector3 trunk = TrunkDirection(p_pose);
  return {trunk.x * Body::Trunk * -0.3f, Body::HipHeight - p_pose.crouch, trunk.z * Body::Trunk * -0.35f};
}

// Measured from the ball of the foot, for a body of size 1; PlaceFoot scales them.
constexpr float AnkleBack = 0.13f, AnkleUp = 0.075f, HeelBack = 0.19f, BallUp = 0.02f;

struct FootJoints {
  Vector3 ankle, heel, bigToe, smallToe;
};

// Turns the foot around its ball. p_outward is 1 or -1 and decides on which side the small toe
// lies.
FootJoints PlaceFoot(const Foot& p_foot, float p_size, float p_outward) {
  const Vector3 ahead{std::cos(p_foot.yaw * DegreesToRadians), 0, std::sin(p_foot.yaw * DegreesToRadians)};
  const Vector3 out = Vector3{ahead.z, 0, -ahead.x} * p_outward;
  const float c = std::cos(p_foot.heel * DegreesToRadians), s = std::sin(p_foot.heel * DegreesToRadians);
  // A flat foot has its ankle 0.13 behind the ball and 0.075 above it. With the heel raised by 90
  // degrees these change places: the ankle is 0.075 ahead and 0.13 above.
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
  // A little less than the 0.9995 to which Reach stretches a limb, so a standing leg at this limit
  // still reaches its foot.
  const float leg = (Body::Thigh + Body::Shin) * 0.995f * size;
  // Both legs are measured from this height. Otherwise the second one would see hips that the
  // first has already lowered, and would lift its heel too little.
  const float wantedHeight = hips.y;
  for (int i : {0, 1}) {
    Vector3 hip = hips + hipAxes.side * ((i == 0 ? Body::Hip : -Body::Hip) * size);
    hip.y = wantedHeight;
    Foot foot = p_stance.feet[i];
    // Placed once to measure how far the leg has to stretch, and again below with the heel that
    // follows from it.
    feet[i] = PlaceFoot(foot, size, i == 0 ? handed : -handed);
    // A leg that stays behind lifts its heel before it pulls the hips down.
    const Vector3 back = hip - feet[i].ankle;
    const Vector3 toes{std::cos(foot.yaw * DegreesToRadians), 0, std::sin(foot.yaw * DegreesToRadians)};
    // Grows from 0 at 97% of the leg's length to 1 when another 0.12 is lacking.
    const float lacks = SmoothStep(0, 1, (back.Length() - leg * 0.97f) / (0.12f * size));
    // For size 1 this is 0 while the hip is 0.1 or more behind the ankle, seen along the toes, and
    // 1 from 0.15 ahead of it.
    const float behind = SmoothStep(0, 1, Dot(back, toes) / (0.25f * size) + 0.4f);
    // Raises the heel toward 58 degrees, but leaves one that is already higher.
    foot.heel += std::max(58.0f - foot.heel, 0.0f) * lacks * behind;
    feet[i] = PlaceFoot(foot, size, i == 0 ? handed : -handed);
    const Vector3 away{feet[i].ankle.x - hip.x, 0, feet[i].ankle.z - hip.z};
    // Pythagoras: with a leg of 0.9 and a foot 0.54 away on the ground, the hip can be 0.72 above
    // the ankle. The lower bound keeps the root real when the foot is out of reach, and the hip at
    // least 0.2 above the ankle.
    const float highest = feet[i].ankle.y + std::sqrt(std::max(leg * leg - away.SquaredLength(), 0.04f));
    // A foot without weight lets the hips rise up to 0.3 above what its leg allows; a foot with
    // full weight gives nothing.
    const float free = (1 - p_stance.feet[i].weight) * 0.3f;
    hips.y = SoftMin(hips.y, highest + free, 0.08f);
  }
  return {hips, feet};
}

}  // namespace

// Finds the joint between two bones and the place where the second one ends. That end differs from
// p_end when the limb is too short or can't fold so far, so callers must go on with the returned
// one. p_toward must not run along the limb, because only its part across the limb counts.
Bend Reach(Vector3 p_start, Vector3 p_end, float p_first, float p_second, Vector3 p_toward) {
  Vector3 way = p_end - p_start;
  float distance = way.Length();
  // Without a distance there is no direction, so the limb points down.
  const Vector3 ahead = distance > 1e-5f ? way / distance : Vector3{0, -1, 0};
  distance = std::clamp(distance, std::abs(p_first - p_second) + 0.01f, (p_first + p_second) * 0.9995f);
  // From the law of cosines: how far along the line the middle joint lies. Bones of 3 and 4 over a
  // distance of 5 give 1.8 along and 2.4 aside.
  const float along = (p_first * p_first - p_second * p_second + distance * distance) / (2 * distance);
  const float out = std::sqrt(std::max(p_first * p_first - along * along, 0.0f));
  const Vector3 aside = (p_toward - ahead * Dot(p_toward, ahead)).Normalised();
  return {p_start + ahead * along + aside * out, p_start + ahead * distance};
}

Vector3 UsualElbow(const Pose& p_pose, int p_arm) {
  const BodyAxes chest = BodyAxes{Vector3::Right(), Vector3::Up(), Vector3::Forward()}.Turned(p_pose.chestTurn);
  const Vector3 outward = p_arm == 0 ? chest.side : -chest.side;
  // Up to 0.7 the elbow hangs with a height of -1; at 1.0 the lift is 1.05, and the elbow points
  // just above level.
  const float lift = std::max(p_pose.elbowOut - 0.7f, 0.0f) * 3.5f;  // far out is also up
  return Vector3::Up() * (lift - 1.0f) + outward * (p_pose.elbowOut * 1.6f) - chest.ahead * 0.9f;
}

// In the body's own axes and for size 1, as the pose asks for it, without the lowering that
// PlaceHips may add for the legs.
Vector3 NeckAboveRoot(const Pose& p_pose) {
  return HipsOffset(p_pose) + TrunkDirection(p_pose) * Body::Trunk;
}

float HipsHeight(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance) {
  return PlaceHips(p_athlete, p_pose, p_stance).center.y;
}

namespace {

/// Puts a body together from the feet up: what is further up needs the places of what carries it.
class FigureMaker {
 public:
  FigureMaker(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance)
      : _athlete(p_athlete), _pose(p_pose), _stance(p_stance) {
    const Hips placed = PlaceHips(p_athlete, p_pose, p_stance);
    _hips = placed.center;
    // A height above 0 in the stance replaces the one that was found, while the feet stay as
    // placed for the latter. BendLegs evens out what a leg then can't reach.
    if (p_stance.hipsHeight > 0) _hips.y = p_stance.hipsHeight;
    _feet = placed.feet;
    BendLegs();
    RaiseTrunk();
    TurnHead();
    BendArms();
  }

  /// By the numbers of the tracking data.
  SampleFrame::Person Person(bool p_hasRacket) const;

 private:
  void BendLegs();
  void RaiseTrunk();
  void TurnHead();
  void BendArms();
  /// A place of the head, in metres from the neck.
  Vector3 Face(float p_side, float p_up, float p_ahead) const;
  /// From the middle of a fist to its thumb.
  Vector3 Finger(int p_hand) const;

  const Athlete& _athlete;
  const Pose& _pose;
  const Stance& _stance;
  // Members are initialised in the order of their declaration: the axes need the size's neighbours
  // _athlete, _pose and _stance, and the turned axes and _racket need _body. Keep this order.
  const float _size = _athlete.Size();
  const BodyAxes _body = BodyAxes::Facing(_stance.facing, _athlete.isLeftHanded);
  const BodyAxes _hipAxes = _body.Turned(_pose.hipTurn), _chestAxes = _body.Turned(_pose.chestTurn);

  // Of two, the first one is on the side of the racket.
  using Two = std::array<Vector3, 2>;
  std::array<FootJoints, 2> _feet;
  Two _hip, _knee, _ankle, _shoulder, _elbow, _wrist, _palm, _fist;
  Vector3 _hips, _trunk, _neck;
  BodyAxes _headAxes;
  Vector3 _gaze, _crown;
  const Vector3 _racket = _body.ToWorld(_pose.racket).Normalised();
};

void FigureMaker::BendLegs() {
  for (int i : {0, 1}) {
    _hip[i] = _hips + _hipAxes.side * ((i == 0 ? Body::Hip : -Body::Hip) * _size);
    const Foot& foot = _stance.feet[i];
    const Vector3 toes{std::cos(foot.yaw * DegreesToRadians), 0, std::sin(foot.yaw * DegreesToRadians)};
    // The knee points between the toes and the front of the hips, and slightly outward.
    const Vector3 outward = _hipAxes.side * (i == 0 ? 0.15f : -0.15f);
    const Bend bend =
        Reach(_hip[i], _feet[i].ankle, Body::Thigh * _size, Body::Shin * _size, toes + _hipAxes.ahead + outward);
    _knee[i] = bend.middle;
    // From here on _ankle is the place that the leg reaches, while the ankle in _feet stays the
    // one that was asked for.
    _ankle[i] = bend.end;
    // A foot in the air that the leg can't reach comes along.
    const Vector3 pull = bend.end - _feet[i].ankle;
    _feet[i].heel += pull;
    _feet[i].bigToe += pull;
    _feet[i].smallToe += pull;
  }
}

void FigureMaker::RaiseTrunk() {
  _trunk = _body.ToWorld(TrunkDirection(_pose));
  _neck = _hips + _trunk * (Body::Trunk * _size);
  // Takes the trunk's part out of the chest's side, so that the shoulders stay square to a trunk
  // that leans.
  const Vector3 across = (_chestAxes.side - _trunk * Dot(_chestAxes.side, _trunk)).Normalised();
  _shoulder = {_neck + across * (Body::Shoulder * _size) - _trunk * (Body::ShoulderDrop * _size),
               _neck - across * (Body::Shoulder * _size) - _trunk * (Body::ShoulderDrop * _size)};
}

void FigureMaker::TurnHead() {
  // An estimate straight above the neck, since the head's own direction is only found from it.
  const Vector3 eyes = _neck + Vector3::Up() * (0.2f * _size);
  Vector3 look = _chestAxes.ToBody((_stance.lookAt - eyes).Normalised());
  // What is right behind him turns no head, else it would jump from one side to the other.
  const float seen = SmoothStep(0, 1, (std::abs(look.x) + std::max(look.z, 0.0f)) / 0.6f);
  // The lower bound keeps the angle within a quarter turn. A target straight to the side gives
  // about 1.52, which the limit below brings to about 0.97, or 56 degrees, at full gaze.
  const float turn = std::atan2(look.x, std::max(look.z, 0.05f)) * seen;
  const float pitch = std::asin(std::clamp(look.y, -0.7f, 0.75f));
  // A neck turns only so far; tanh brings it there without a stop.
  const float limited = std::tanh(turn / 1.1f) * 1.1f * _pose.gaze, nod = pitch * _pose.gaze - (1 - _pose.gaze) * 0.12f;
  _headAxes = _chestAxes.Turned(limited * RadiansToDegrees);
  // Gaze and crown are turned by the same nod, so they stay at right angles.
  _gaze = _headAxes.ahead * std::cos(nod) + Vector3::Up() * std::sin(nod);
  _crown = Vector3::Up() * std::cos(nod) - _headAxes.ahead * std::sin(nod);
}

Vector3 FigureMaker::Face(float p_side, float p_up, float p_ahead) const {
  constexpr float neckLength = 0.11f;  // a head nods on top of the neck, not at its root
  const float handed = _athlete.isLeftHanded ? -1.0f : 1.0f;
  // Height up to the neck's length follows the trunk, the rest follows the nodding head: the nose
  // at 0.17 goes 0.11 along the trunk and 0.06 along the crown. The side is flipped for a
  // left-hander, whose axes point to the racket on his left, so a positive p_side is his right.
  return _neck +
         (_trunk * neckLength + _headAxes.side * (p_side * handed) + _crown * (p_up - neckLength) + _gaze * p_ahead) *
             _size;
}

void FigureMaker::BendArms() {
  // The hands' places go with the steps when the pose lets them swing.
  _fist = {_neck + _body.ToWorld(_pose.hand * _size), _neck + _body.ToWorld(_pose.offHand * _size)};
  for (int i : {0, 1}) {
    // An arm goes with the opposite leg.
    const float step = Dot(_ankle[1 - i] - _hips, _body.ahead) * 0.45f * _pose.armSwing;
    // The hand rises at both ends of its swing. An ankle 0.4 ahead of the hips at full swing moves
    // the opposite hand 0.18 ahead and about 0.016 up.
    _fist[i] += _body.ahead * step + Vector3::Up() * (step * step * 0.5f);
  }
  const float together = _pose.offOnRacket;
  // Comes after the swing, so that a hand that holds the handle follows the racket and not the
  // step.
  if (together > 0) _fist[1] = LerpUnclamped(_fist[1], _fist[0] + _racket * (_pose.offGrip * _size), together);
  for (int i : {0, 1}) {
    // A zero vector in the pose stands for the usual elbow.
    const Vector3 toElbow = _body.ToWorld(_pose.elbows[i] == Vector3() ? UsualElbow(_pose, i) : _pose.elbows[i]);
    // The hand goes on where the forearm points, and a little to the side of what it holds.
    const Bend straight =
        Reach(_shoulder[i], _fist[i], Body::UpperArm * _size, (Body::Forearm + Body::Palm) * _size, toElbow);
    // The first Reach takes forearm and palm as one bone, only to learn where the forearm points.
    // The second one bends the arm to the wrist, with its elbow toward the first.
    const Vector3 forearm = (_fist[i] - straight.middle).Normalised();
    const float hold = i == 0 ? 0.3f : 0.3f * _pose.offOnRacket;
    _palm[i] = (forearm - _racket * (Dot(forearm, _racket) * hold)).Normalised();
    const Bend bend = Reach(_shoulder[i], _fist[i] - _palm[i] * (Body::Palm * _size), Body::UpperArm * _size,
                            Body::Forearm * _size, straight.middle - _shoulder[i] + toElbow * 0.05f);
    _elbow[i] = bend.middle;
    _wrist[i] = bend.end;
    // Set again from the wrist that was reached, so the hand stays on the arm when its wanted
    // place is too far away.
    _fist[i] = _wrist[i] + _palm[i] * (Body::Palm * _size);
  }
}

Vector3 FigureMaker::Finger(int p_hand) const {
  // The fist lies around the handle, thumb toward the strings.
  const float hold = p_hand == 0 ? 1.0f : _pose.offOnRacket;
  const Vector3 along = LerpUnclamped(Vector3::Up() * 0.4f + _body.ahead, _racket, hold);
  // Square to the palm and as long as half a fist's line, so that adding it gives the thumb and
  // subtracting it the little finger.
  return (along - _palm[p_hand] * Dot(along, _palm[p_hand])).Normalised() * (Body::Fist * _size);
}

SampleFrame::Person FigureMaker::Person(bool p_hasRacket) const {
  SampleFrame::Person person;
  person.id = _athlete.id;
  person.centroid = _hips;
  // The arrays begin with the side of the racket, the tracking data tells right from left.
  const int right = _athlete.isLeftHanded ? 1 : 0, left = 1 - right;
  auto& joints = person.joints;
  // 29 joints of the body and 4 points of the racket.
  joints.reserve(33);
  const auto add = [&](int p_type, Vector3 p_position) { joints.push_back({p_type, p_position}); };
  add(Joints::Nose, Face(0, 0.17f, 0.115f));
  add(Joints::Neck, _neck);
  add(Joints::RightShoulder, _shoulder[right]);
  add(Joints::RightElbow, _elbow[right]);
  add(Joints::RightWrist, _wrist[right]);
  add(Joints::LeftShoulder, _shoulder[left]);
  add(Joints::LeftElbow, _elbow[left]);
  add(Joints::LeftWrist, _wrist[left]);
  add(Joints::Hips, _hips);
  add(Joints::RightHip, _hip[right]);
  add(Joints::RightKnee, _knee[right]);
  add(Joints::RightAnkle, _ankle[right]);
  add(Joints::LeftHip, _hip[left]);
  add(Joints::LeftKnee, _knee[left]);
  add(Joints::LeftAnkle, _ankle[left]);
  add(Joints::RightEye, Face(0.032f, 0.205f, 0.09f));
  add(Joints::LeftEye, Face(-0.032f, 0.205f, 0.09f));
  add(Joints::RightEar, Face(0.075f, 0.19f, 0.0f));
  add(Joints::LeftEar, Face(-0.075f, 0.19f, 0.0f));
  add(Joints::LeftBigToe, _feet[left].bigToe);
  add(Joints::LeftSmallToe, _feet[left].smallToe);
  add(Joints::LeftHeel, _feet[left].heel);
  add(Joints::RightBigToe, _feet[right].bigToe);
  add(Joints::RightSmallToe, _feet[right].smallToe);
  add(Joints::RightHeel, _feet[right].heel);
  add(Joints::LeftThumb, _fist[left] + Finger(left));
  add(Joints::LeftPinky, _fist[left] - Finger(left));
  add(Joints::RightThumb, _fist[right] + Finger(right));
  add(Joints::RightPinky, _fist[right] - Finger(right));
  if (p_hasRacket) {
    const Vector3 grip = _fist[0];
    // Across the handle and within the plane of the strings, as it is square to both the racket's
    // length and its face. The racket's measures aren't scaled by the athlete's size.
    const Vector3 wide = Cross(_racket, _body.ToWorld(_pose.face)).Normalised();
    add(Joints::RacketButt, grip + _racket * Racket::Butt);
    add(Joints::RacketThroat, grip + _racket * Racket::Throat);
    add(Joints::RacketTip, grip + _racket * Racket::Tip);
    add(Joints::RacketSide, grip + _racket * Racket::Sweetspot + wide * Racket::HalfWidth);
  }
  return person;
}

}  // namespace

SampleFrame::Person MakeFigure(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance, bool p_hasRacket) {
  // The maker keeps references to all three arguments, so it lives only within this expression.
  return FigureMaker(p_athlete, p_pose, p_stance).Person(p_hasRacket);
}

}  // namespace orlax::sample
