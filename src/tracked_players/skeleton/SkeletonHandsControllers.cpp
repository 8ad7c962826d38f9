/*
 * Turns the hands, puts a racket into them, and bends arms and fingers to fit. A pose starts with
 * `OnPoseBegins`, which takes back the last changes to the arms. `OnPositionsPacketReceived` then
 * stores the thumb and pinky points as fists, turns the wrists and goes on to the racket: who
 * holds it, how it points, how firmly each hand grips, and last where arms and fingers go. What
 * later packets need is in `_memory`, which is put back after a pose that isn't kept. Rotation
 * packets take a shorter way, placing the racket from one rotation and an offset from one hand.
 */
#include "tracked_players/skeleton/SkeletonHandsControllers.h"

#include <algorithm>
#include <cctype>

#include "tracked_players/skeleton/HandsPositions.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracked_players/skeleton/SkeletonUtils.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

namespace {

// The order has to match the fingers in `HandsPositions`, because the same index picks the bones
// and their angles.
constexpr std::array<std::string_view, 5> FingerNames{"thumb", "index", "middle", "ring", "pinky"};

// Metres on the real court.
constexpr float NearHand = 0.1f;
constexpr float FarFromHand = 0.5f;
constexpr float StickForwardOffset = -0.05f;
constexpr float ClosedHandRotation = 25.0f;  // degrees about the palm's normal
constexpr float HandleEnd = 0.18f;           // from one hand to the other
constexpr float NearestSecondHand = 0.092f;
constexpr float MainHandReach = 0.024f;
constexpr float SecondHandReach = 0.025f;
constexpr int PacketsUntilLost = 31;
constexpr int PacketsBeforeChangingHand = 20;

bool ContainsIgnoringCase(std::string_view p_text, std::string_view p_part) {
  // `toupper` is undefined for negative values, which a plain `char` may hold, hence the casts.
  const auto same = [](char a, char b) {
    return std::toupper(static_cast<unsigned char>(a)) == std::toupper(static_cast<unsigned char>(b));
  };
  return std::ranges::search(p_text, p_part, same).begin() != p_text.end();
}

/// Depth first, each child before the next one.
SceneObject* FindChildWithNameContains(const SceneObject& p_parent, std::string_view p_text) {
  for (int i = 0; i < p_parent.ChildCount(); ++i) {
    SceneObject& child = p_parent.Child(i);
    if (ContainsIgnoringCase(child.Name(), p_text)) return &child;
    if (SceneObject* found = FindChildWithNameContains(child, p_text)) return found;
  }
  return nullptr;
}

}  // namespace

// --- Hands

void DefaultSkeletonHandsController::Init(const ISkeletonPlayerController::BoneMap& p_bones,
                                          GetJointPosMethod p_getJointPosMethod,
                                          std::shared_ptr<const SkeletonHandsControllerInfos> p_options) {
  // Only the address is kept, so the caller's map has to outlive this controller's use of it.
  _bones = &p_bones;
  _getJointPosMethod = std::move(p_getJointPosMethod);
  _options = std::move(p_options);
  GetHandJoints();
}

Ref<SceneObject> DefaultSkeletonHandsController::Bone(int p_joint) const {
  const auto found = _bones->find(p_joint);
  return found == _bones->end() ? Ref<SceneObject>() : found->second.jointTransform;
}

void DefaultSkeletonHandsController::GetHandJoints() {
  _hands = {Bone(Joint::LeftWrist), Bone(Joint::RightWrist)};
  for (const int hand : {Left, Right}) {
    for (std::size_t finger = 0; finger < FingerNames.size(); ++finger) AssignFinger(hand, finger);
  }
}

void DefaultSkeletonHandsController::AssignFinger(int p_hand, std::size_t p_finger) {
  const auto hand = static_cast<std::size_t>(p_hand);
  SceneObject* phalanx = _hands[hand] ? FindChildWithNameContains(*_hands[hand], FingerNames[p_finger]) : nullptr;
  // Follows the first child from one bone to the next. When the chain ends early or no name
  // matches, the remaining places become null, which `SetFingers` skips.
  for (Ref<SceneObject>& bone : _fingersJoints[hand][p_finger]) {
    bone = phalanx;
    phalanx = phalanx && phalanx->ChildCount() > 0 ? &phalanx->Child(0) : nullptr;
  }
}

void DefaultSkeletonHandsController::SetFingers(int p_hand, float p_blend) {
  const auto hand = static_cast<std::size_t>(p_hand);
  // With two poses, a blend of 0 gives pose 0 and a blend of 1 gives pose 1. Angles are written
  // only when the pose changes, so a repeated call costs nothing but also doesn't restore fingers
  // that were moved elsewhere.
  const int pose = RoundToInt((HandsPositions::Count - 1) * p_blend);
  if (pose == _lastPosNb[hand]) return;
  _lastPosNb[hand] = pose;
  const HandsPositions::Hand& angles = HandsPositions::Pose(pose, p_hand);
  for (std::size_t finger = 0; finger < angles.size(); ++finger) {
    for (std::size_t phalanx = 0; phalanx < 3; ++phalanx) {
      const Ref<SceneObject>& bone = _fingersJoints[hand][finger][phalanx];
      if (bone) bone->SetLocalEulerAngles(angles[finger][phalanx]);
    }
  }
}

std::optional<Vector3> DefaultSkeletonHandsController::GripOf(int p_hand) const {
  const auto& finger = _fingersJoints[static_cast<std::size_t>(p_hand)][MiddleFinger];
  if (!finger[0] || !finger[2]) return std::nullopt;
  return SkeletonUtils::CalcultateMiddlePointBetweenObjs(finger[0]->Position(), finger[2]->Position());
}

void DefaultSkeletonHandsController::OnPositionsPacketReceived(const TrackingPacket& p_packet,
                                                               std::optional<Vector3> p_rightWrist,
                                                               std::optional<Vector3> p_leftWrist) {
  // Both fists are overwritten with each packet, even by missing points, so the racket code that
  // runs after this never works with an older fist.
  _fists[Left].thumb = GetJointPos(p_packet, Joint::LeftThumb);
  _fists[Left].pinky = GetJointPos(p_packet, Joint::LeftPinky);
  _fists[Right].thumb = GetJointPos(p_packet, Joint::RightThumb);
  _fists[Right].pinky = GetJointPos(p_packet, Joint::RightPinky);
  const auto rotate = [&](std::size_t p_hand, const std::optional<Vector3>& p_wrist) {
    const Fist& fist = _fists[p_hand];
    if (_hands[p_hand] && fist.IsKnown() && p_wrist) {
      SkeletonUtils::RotateWrist(*_hands[p_hand], *fist.thumb, *fist.pinky, *p_wrist);
    }
  };
  rotate(Right, p_rightWrist);
  rotate(Left, p_leftWrist);
}

// --- Hands with a racket

void DefaultWithObjectSkeletonHandsController::Init(const ISkeletonPlayerController::BoneMap& p_bones,
                                                    GetJointPosMethod p_getJointPosMethod,
                                                    std::shared_ptr<const SkeletonHandsControllerInfos> p_options) {
  DefaultSkeletonHandsController::Init(p_bones, std::move(p_getJointPosMethod), std::move(p_options));
  // Gives the distances usable values until the court's real scale arrives.
  UpdateScale(Vector3::One());
  FixRacketPivot();
}

void DefaultWithObjectSkeletonHandsController::GetHandJoints() {
  DefaultSkeletonHandsController::GetHandJoints();
  _handObject = Bone(Joint::HeldObject);
  for (std::size_t hand = 0; hand < 2; ++hand) {
    const Ref<SceneObject>& finger = _fingersJoints[hand][MiddleFinger][0];
    SceneObject* parent = finger ? finger->Parent() : nullptr;
    if (parent == _hands[hand].Get()) continue;  // no palm that could turn
    _grips[hand] = HandGrip(parent, _fingersJoints[hand], hand == Left ? HandGrip::Side::Left : HandGrip::Side::Right);
  }
}

void DefaultWithObjectSkeletonHandsController::FixRacketPivot() {
  if (_handObject) _handObject->SetLocalPosition({0, 0.01f, 0});
}

void DefaultWithObjectSkeletonHandsController::UpdateScale(Vector3 p_scale) {
  // A zero scale is ignored and the last one stays, since `FromOtherHand` divides by it. A scale
  // of 2 makes the near distance 0.2 and the far one 1.0 scene units.
  if (p_scale.x == 0) return;
  _scale = p_scale;
  _threshold = NearHand * p_scale.x;
  _threshold2 = FarFromHand * p_scale.x;
  _stickForwardOffset = StickForwardOffset * p_scale.x;
}

auto DefaultWithObjectSkeletonHandsController::FindHolders(Vector3 p_handle, Vector3 p_throat, Vector3 p_top)
    -> HandObjectPosition {
  using SkeletonUtils::CalcultateMiddlePointBetweenObjs;
  // Each hand is measured against the end of the handle, the middle of the way to the throat, and
  // a point a quarter of the way from the throat to the top, where only half the near distance
  // counts.
  const Vector3 middle = CalcultateMiddlePointBetweenObjs(p_throat, p_handle);
  const Vector3 aboveThroat =
      CalcultateMiddlePointBetweenObjs(p_throat, CalcultateMiddlePointBetweenObjs(p_throat, p_top));
  std::array<bool, 2> isNear;
  bool allFar = true;
  for (std::size_t hand = 0; hand < 2; ++hand) {
    const Vector3 fist = _fists[hand].Middle();
    const float toHandle = Distance(p_handle, fist), toMiddle = Distance(middle, fist);
    isNear[hand] = toHandle < _threshold || toMiddle < _threshold || Distance(aboveThroat, fist) < _threshold * 0.5f;
    allFar = allFar && toHandle > _threshold2 && toMiddle > _threshold2;
  }
  // A racket near no hand still belongs to its last holders; only the counter tells how long that
  // has lasted. If both hands are beyond the far distance it jumps to 31 at once, otherwise it
  // takes 31 such packets in a row. `None` therefore comes back only while no hand has ever been
  // near.
  if (!isNear[Left] && !isNear[Right]) {
    _memory.countSuccessiveHandObjectPosToNone =
        allFar ? PacketsUntilLost : _memory.countSuccessiveHandObjectPosToNone + 1;
  } else {
    _memory.countSuccessiveHandObjectPosToNone = 0;
    _memory.lastNonNullHandObjectPosition = isNear[Left] && isNear[Right] ? HandObjectPosition::Both
                                            : isNear[Left]                ? HandObjectPosition::Left
                                                                          : HandObjectPosition::Right;
  }
  return _memory.lastNonNullHandObjectPosition;
}

void DefaultWithObjectSkeletonHandsController::HideObject() {
  _handObject->SetActive(false);
}

void DefaultWithObjectSkeletonHandsController::OnPositionsPacketReceived(const TrackingPacket& p_packet,
                                                                         std::optional<Vector3> p_rightWrist,
                                                                         std::optional<Vector3> p_leftWrist) {
  DefaultSkeletonHandsController::OnPositionsPacketReceived(p_packet, p_rightWrist, p_leftWrist);
  // Poses between two packets run the same code, and without this copy they would advance the
  // counters and the eased values too.
  const Memory before = _memory;
  PoseWithObject(p_packet);
  if (!_isKept) _memory = before;
}

void DefaultWithObjectSkeletonHandsController::PoseWithObject(const TrackingPacket& p_packet) {
  // All four points are read before any return, since a smoother expects each joint to be asked
  // for once in each packet.
  const std::optional<Vector3> handle = GetJointPos(p_packet, Joint::HeldObject);
  const std::optional<Vector3> throat = GetJointPos(p_packet, Joint::HeldObjectThroat);
  const std::optional<Vector3> top = GetJointPos(p_packet, Joint::HeldObjectTop);
  const std::optional<Vector3> side = GetJointPos(p_packet, Joint::HeldObjectSide);
  if (!_handObject || !_handObject->Parent() || !_hands[Left] || !_hands[Right]) return;
  if (!handle || !throat || !top || !side || !_fists[Left].IsKnown() || !_fists[Right].IsKnown()) {
    KeepObject();
    return;
  }

  const HandObjectPosition holders = FindHolders(*handle, *throat, *top);
  if (holders == HandObjectPosition::None) {
    HideObject();
    SetFingers(Left, 0);
    SetFingers(Right, 0);
    return;
  }

  const bool leftHolds = holders != HandObjectPosition::Right;
  const bool rightHolds = holders != HandObjectPosition::Left;
  const auto toHandle = [&](int p_hand) {
    return Distance(*handle, _fists[static_cast<std::size_t>(p_hand)].Middle());
  };
  // With two holders, the hand nearer to the end of the handle is the main one: left at 0.05 and
  // right at 0.12 makes it the left. A tie goes to the right.
  const bool isLeftMain = leftHolds && (!rightHolds || toHandle(Right) > toHandle(Left));
  const int mainHand = isLeftMain ? Left : Right;
  const auto thumbSide = [&] { return mainHand == Left ? _hands[Left]->Right() : -_hands[Right]->Right(); };
  // With two holders the direction from before the wrists are bent is used; a single holder's is
  // read again after its bend.
  Vector3 aim = thumbSide();
  if (leftHolds) BendWrist(Left);
  if (rightHolds) BendWrist(Right);
  if (holders != HandObjectPosition::Both) aim = thumbSide();
  SetFingers(Left, leftHolds ? 1.0f : 0.0f);
  SetFingers(Right, rightHolds ? 1.0f : 0.0f);

  _handObject->SetActive(true);
  SceneObject& holder = *_handObject->Parent();
  // Once the racket counts as lost, its tracked points no longer turn it, and it points to the
  // thumb's side of the main hand instead.
  if (_memory.countSuccessiveHandObjectPosToNone >= PacketsUntilLost) {
    holder.SetRotation(Quaternion::LookRotation(aim));
  } else {
    SkeletonUtils::RotateHandObject(holder, *handle, *top, *side);
  }
  ChooseMainHand(mainHand);
  Grip(Left, leftHolds);
  Grip(Right, rightHolds);
  // Has to come after both grips, because `TurnPalm` compares the racket's present direction with
  // the one stored here last time.
  _memory.lastWay = _handObject->Forward();
  BringHandsToHandle();
  // Measured at the very end, when arms and racket are in place, so that `KeepObject` can repeat
  // this hold when points are missing.
  _memory.inHand =
      _hands[static_cast<std::size_t>(_memory.lastIndexMainHand)]->Rotation().Inverse() * holder.Rotation();
}

void DefaultWithObjectSkeletonHandsController::Grip(int p_hand, bool p_holds) {
  float wanted = p_holds ? 1.0f : 0.0f;
  if (p_hand != _memory.lastIndexMainHand) {
    // A second hand far above the handle only steadies the racket, and one beside it comes or goes.
    const Vector2 place = FromOtherHand(p_hand);
    // Full hold up to 0.25 m along the racket from the other fist, half at 0.29 and none from
    // 0.33. Sideways it fades from 0.03 to 0.08 m. At 0.29 along and 0.055 aside, both halves
    // multiply to 0.25.
    wanted *= 1.0f - SmoothStep(0, 1, (place.x - HandleEnd - 0.07f) / 0.08f);
    wanted *= 1.0f - SmoothStep(0, 1, (place.y - 0.03f) / 0.05f);
  }
  float& holds = _memory.holds[static_cast<std::size_t>(p_hand)];
  // Holds change by 30% of what is left per packet: from 0 towards 1 they go 0.3, 0.51, 0.657.
  // That is also why the palm of a hand that has let go is still turned below.
  holds = LerpUnclamped(holds, wanted, 0.3f * _share);
  TurnPalm(p_hand);
}

void DefaultWithObjectSkeletonHandsController::BringHandsToHandle() {
  const int main = _memory.lastIndexMainHand, second = 1 - main;
  // The order matters: the main arm settles first, then the racket is put into its palm, and only
  // then is there a handle for the second hand to reach. Fingers close last, round the racket's
  // final place.
  Reach(main, _fists[static_cast<std::size_t>(main)].Middle(), MainHandReach);
  SetHandObjectPosToHandPos();
  const float above = std::clamp(FromOtherHand(second).x, NearestSecondHand, HandleEnd) * _scale.x;
  // The holder sits 0.05 m behind the main palm, and subtracting the negative offset makes up for
  // it, so `above` counts from that palm. A second fist 0.25 m along is limited to 0.18, which is
  // 0.23 m from the holder.
  Reach(second, _handObject->Parent()->Position() + _handObject->Forward() * (above - _stickForwardOffset),
        SecondHandReach);
  CloseHand(Left);
  CloseHand(Right);
}

void DefaultWithObjectSkeletonHandsController::KeepObject() {
  if (_memory.lastIndexMainHand == -1) {  // no hand has held it yet
    HideObject();
    return;
  }
  const auto hand = static_cast<std::size_t>(_memory.lastIndexMainHand);
  // A holding hand had this bend when `inHand` was measured, so it is bent again before the racket
  // is turned with it.
  if (_fists[hand].IsKnown()) BendWrist(_memory.lastIndexMainHand);
  _handObject->Parent()->SetRotation(_hands[hand]->Rotation() * _memory.inHand);
  SetHandObjectPosToHandPos();
}

void DefaultWithObjectSkeletonHandsController::BendWrist(int p_hand) {
  SceneObject& wrist = *_hands[static_cast<std::size_t>(p_hand)];
  const float degrees = p_hand == Left ? ClosedHandRotation : -ClosedHandRotation;
  // Multiplying on the right turns the wrist about its own z axis, by 25 degrees for the left hand
  // and -25 for the right.
  wrist.SetLocalRotation(wrist.LocalRotation() * Quaternion::AngleAxis(degrees, Vector3::Forward()));
}

Vector2 DefaultWithObjectSkeletonHandsController::FromOtherHand(int p_hand) const {
  const auto hand = static_cast<std::size_t>(p_hand);
  const Vector3 way = _fists[hand].Middle() - _fists[1 - hand].Middle();
  // The result is in metres: x along the racket, y away from its line. With the racket along z, a
  // scale of 1 and fists (0.04, 0, 0.2) apart, it is (0.2, 0.04).
  const float along = Dot(way, _handObject->Forward());
  return Vector2{along, (way - _handObject->Forward() * along).Length()} / _scale.x;
}

/// The data doesn't say how a hand is turned, but the racket that it holds does: the handle lies across the palm in any
/// case, and the hand goes on from the forearm to the tracked fist as far as that lets it.
void DefaultWithObjectSkeletonHandsController::TurnPalm(int p_hand) {
  const auto hand = static_cast<std::size_t>(p_hand);
  if (!_grips[hand].IsComplete()) return;
  const float side = p_hand == Left ? 1.0f : -1.0f;  // where the thumb is on the hand's x axis
  const Vector3 middle = HandGrip::PalmMiddle.Normalised();
  const SceneObject& wrist = *_hands[hand];
  const SceneObject& forearm = *wrist.Parent();
  const Vector3 toFist = (_fists[hand].Middle() - wrist.Position()).Normalised();

  // From the handle to the fingers' side. A racket in line with the arm leaves it open, so the forearm turns back then.
  const Vector3 way = _handObject->Forward();
  const Vector3 wanted = toFist - way * Dot(toFist, way) + Cross(forearm.Forward(), way) * (side * 0.2f);
  Vector3& across = _memory.acrossHandles[hand];
  // A hand that hardly holds has nothing to slide from and takes the wanted direction outright.
  if (_memory.holds[hand] < 0.05f || across == Vector3()) {
    across = wanted.Normalised();
  } else {
    // The hand goes with the racket, and slides round the handle little by little.
    const float fastest = 34 * _share;  // degrees
    across = Quaternion::FromTo(_memory.lastWay, way) * across;
    across = (across - way * Dot(across, way)).Normalised();  // or small errors would add up
    // The signed angle about the racket from the present direction to the wanted one. A short
    // `wanted` is a weak hint and turns the hand less: 40 degrees become 24 in a whole packet when
    // its length is 0.4 or more, but 12 at 0.2. A turn of 90 would be 54 and is cut to 34.
    const float turn = std::atan2(Dot(Cross(across, wanted), way), Dot(across, wanted)) * RadiansToDegrees;
    const float share = 0.6f * _share * SmoothStep(0, 1, wanted.Length() * 2.5f);
    across = Quaternion::AngleAxis(std::clamp(turn * share, -fastest, fastest), way) * across;
  }

  // A handle may run from the heel of the hand to the index finger. Only what is more bends the wrist.
  constexpr float flattest = -4, steepest = 45;  // degrees
  // The clamp keeps rounding errors out of `asin`. A slant of 60 degrees is then limited to 45 and
  // one of -10 to -4, and each packet covers half the way there.
  const float slant = std::asin(std::clamp(Dot(toFist, way) / middle.y, -1.0f, 1.0f)) * RadiansToDegrees;
  _memory.slants[hand] = LerpUnclamped(_memory.slants[hand], std::clamp(slant, flattest, steepest), 0.5f * _share);
  const float angle = _memory.slants[hand] * DegreesToRadians;
  // The handle in the hand's own axes. `holding` turns the hand so that this direction falls on
  // the racket's and the middle of the palm faces `across`; `free` points that middle straight at
  // the tracked fist. The slerp goes from `free` to `holding` as the hold grows.
  const Vector3 handle{side * std::cos(angle), std::sin(angle), 0};
  const Quaternion holding = Quaternion::LookRotation(way, across) * Quaternion::LookRotation(handle, middle).Inverse();
  const Quaternion free =
      Quaternion::FromTo(forearm.Up(), toFist) * forearm.Rotation() * Quaternion::FromTo(middle, Vector3::Up());
  _grips[hand].Palm()->SetRotation(Slerp(free, holding, _memory.holds[hand]).Normalised());
}

/// Moves an arm until the middle of its palm is at a place, or as near as it may go.
void DefaultWithObjectSkeletonHandsController::Reach(int p_hand, Vector3 p_place, float p_farthest) {
  const auto hand = static_cast<std::size_t>(p_hand);
  if (!_grips[hand].IsComplete()) return;
  SceneObject& wrist = *_hands[hand];
  SceneObject* forearm = wrist.Parent();
  SceneObject* upperArm = forearm ? forearm->Parent() : nullptr;
  if (!upperArm) return;

  // A hand that half holds goes half the way. The limit then shortens the step but keeps its
  // direction: 0.1 m with a limit of 0.024 is scaled by 0.24.
  Vector3 way = (p_place - _grips[hand].Middle()) * _memory.holds[hand];
  const float length = way.Length();
  if (length > p_farthest * _scale.x) way *= p_farthest * _scale.x / length;
  // No arm gives way at once. Its own axes swing with it.
  const Quaternion axes = forearm->Rotation();
  _memory.reaches[hand] = LerpUnclamped(_memory.reaches[hand], axes.Inverse() * way, 0.3f * _share);
  way = axes * _memory.reaches[hand];
  const Vector3 shoulder = upperArm->Position();
  const Vector3 elbow = forearm->Position();
  const Vector3 present = wrist.Position();

  // The elbow stays on its side of the line from the shoulder to the hand.
  const float upper = Distance(shoulder, elbow);
  const float lower = Distance(elbow, present);
  const Vector3 line = present + way - shoulder;
  const Vector3 toHand = line.Normalised();
  // An arm that is nearly stretched keeps its length, or its elbow would jump.
  const float stretched = Distance(shoulder, present);
  const float room = upper + lower - stretched;
  // Two bones can only span distances between the difference and the sum of their lengths, so both
  // bounds stay just inside. With bones of 0.3 and 0.25 and the hand 0.54 from the shoulder,
  // `room` is 0.01, and the distance may run from 0.527 to 0.546 at scale 1.
  const float shortest = std::max(stretched - room - 0.003f * _scale.x, std::abs(upper - lower) * 1.02f);
  const float longest = std::min(stretched + room * 0.6f, (upper + lower) * 0.999f);
  const float distance = std::min(std::max(line.Length(), shortest), longest);
  // Law of cosines: how far along the line to the hand the elbow lies. Bones of 3 and 4 with a
  // distance of 5 give 1.8 along, and below 2.4 out from the line.
  const float along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
  const Vector3 toElbow = elbow - shoulder;
  // A stretched arm shows no side, so the bone's own counts as well.
  const Vector3 aside = toElbow + upperArm->Right() * ((p_hand == Left ? -0.06f : 0.06f) * _scale.x);
  const Vector3 out = (aside - toHand * Dot(aside, toHand)).Normalised();
  const Vector3 newElbow = toHand * along + out * std::sqrt(std::max(upper * upper - along * along, 0.0f));

  // Saved before anything turns, and in the order wrist, forearm, upper arm, because
  // `OnPoseBegins` restores them while climbing from the hand through its parents.
  _trackedArms[hand] = {wrist.LocalRotation(), forearm->LocalRotation(), upperArm->LocalRotation()};
  const Quaternion rotation = wrist.Rotation();
  upperArm->SetRotation(Quaternion::FromTo(toElbow, newElbow) * upperArm->Rotation());
  // Turning the upper arm has moved the elbow, so its place is read again before the forearm is
  // aimed. The wrist gets its world rotation back last, or the palm that `TurnPalm` set would
  // swing with the arm.
  const Vector3 reached = forearm->Position();
  const Vector3 goal = shoulder + toHand * distance;
  forearm->SetRotation(Quaternion::FromTo(wrist.Position() - reached, goal - reached) * forearm->Rotation());
  wrist.SetRotation(rotation);
}

/// The next pose begins where the last one was tracked, or limbs would turn a little more each time.
void DefaultWithObjectSkeletonHandsController::OnPoseBegins(float p_share, bool p_isKept) {
  _share = p_share;
  _isKept = p_isKept;
  for (std::size_t hand = 0; hand < 2; ++hand) {
    SceneObject* bone = _hands[hand].Get();
    for (std::optional<Quaternion>& tracked : _trackedArms[hand]) {
      if (tracked && bone) bone->SetLocalRotation(*tracked);
      // Cleared after use, so an arm that `Reach` leaves alone in the coming pose isn't set back
      // to an old rotation later.
      tracked.reset();
      bone = bone ? bone->Parent() : nullptr;
    }
  }
}

void DefaultWithObjectSkeletonHandsController::CloseHand(int p_hand) {
  const auto hand = static_cast<std::size_t>(p_hand);
  if (_grips[hand].IsComplete() && _memory.holds[hand] > 0.01f) {
    _grips[hand].Close(_handObject->Parent()->Position(), _handObject->Forward(), _memory.holds[hand]);
  }
}

void DefaultWithObjectSkeletonHandsController::ChooseMainHand(int p_wanted) {
  // The counter rises only when another hand is wanted, thanks to the short circuit. The main hand
  // changes with the 21st such packet in a row, and a packet that agrees with the present hand
  // sets the count back to 0.
  if (_memory.lastIndexMainHand == -1 || _memory.lastIndexMainHand == p_wanted ||
      ++_memory.countBeforeChangingHand > PacketsBeforeChangingHand) {
    _memory.lastIndexMainHand = p_wanted;
    _memory.countBeforeChangingHand = 0;
  }
}

void DefaultWithObjectSkeletonHandsController::SetHandObjectPosToHandPos() {
  // Callers must have a main hand, as -1 would index outside the array. Without a complete grip
  // the middle finger's bones give the place, and without those the holder stays where it is.
  const HandGrip& hand = _grips[static_cast<std::size_t>(_memory.lastIndexMainHand)];
  if (const auto grip = hand.IsComplete() ? hand.Middle() : GripOf(_memory.lastIndexMainHand)) {
    _handObject->Parent()->SetPosition(*grip + _handObject->Forward() * _stickForwardOffset);
  }
}

void DefaultWithObjectSkeletonHandsController::OnRotationsPacketReceived(const Equipment& p_equipment) {
  if (!_handObject) return;
  // An identity rotation counts as none, and at least one hand offset has to be present.
  if (!p_equipment.rotation || *p_equipment.rotation == Quaternion::Identity() || p_equipment.hand == HeldIn::None ||
      (!p_equipment.hasOffsetLeftHand && !p_equipment.hasOffsetRightHand)) {
    HideObject();
    return;
  }
  _handObject->SetActive(true);
  _handObject->SetLocalRotation(*p_equipment.rotation);
  SetFingers(Left, p_equipment.hand == HeldIn::Right ? 0.0f : 1.0f);
  SetFingers(Right, p_equipment.hand == HeldIn::Left ? 0.0f : 1.0f);

  // When both hands hold it, the left one places the racket only if its offset isn't zero;
  // otherwise the right one does.
  const bool isLeft =
      p_equipment.hand == HeldIn::Left || (p_equipment.hand == HeldIn::Both && p_equipment.offsetLeftHand != 0.0f);
  const float offset = isLeft ? (p_equipment.hasOffsetLeftHand ? p_equipment.offsetLeftHand : 0.0f)
                              : (p_equipment.hasOffsetRightHand ? p_equipment.offsetRightHand : 0.0f);
  if (const std::optional<Vector3> grip = GripOf(isLeft ? Left : Right)) {
    // Here the racket itself moves, not its parent. An offset of 0.1 at scale 1 puts it 0.1 from
    // the grip, against its own up axis.
    _handObject->SetPosition(*grip - _handObject->Up() * (offset * _scale.x));
  }
}

}  // namespace orlax
