/*
 * Gives the output camera the view of the chosen virtual camera, blending over when the choice
 * changes. Each change adds a move, and every frame the picture is built anew from `_from` through
 * the moves in order, so a blend can be interrupted by another without a jump. Once the last blend
 * is done, the older moves are dropped and `Arrived` is raised. The `_live` flag of a virtual
 * camera is set while a move leads to it.
 */
#include "engine/cameras/CameraBrain.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

namespace {

/// A view by what it looks at: the ground, or what is as far away as one can look.
struct Sight {
  explicit Sight(const CameraState& p_state) : angles(p_state.rotation.EulerAngles()) {
    constexpr float nearest = 1, farthest = 50;
    const Vector3 forward = p_state.rotation.Forward();
    // How far the view goes until it meets height 0: from height 10 with `forward.y` at -0.5 that
    // is 20. A level or upward view from above the ground would have no end and gets 50.
    distance = std::clamp(p_state.position.y / std::max(-forward.y, 0.001f), nearest, farthest);
    point = p_state.position + forward * distance;
  }

  Vector3 angles;
  Vector3 point;
  float distance;
};

/// The shorter way around; half a turn goes by 0, which looks along z.
float Heading(float p_from, float p_to, float p_share) {
  constexpr float nearlyHalf = 175;
  float turn = DeltaAngle(p_from, p_to);
  const float from = DeltaAngle(0, p_from);
  // From 90 by 178 the turn becomes -182, so half way the heading is -1 instead of 179. Both ways
  // end in the same direction.
  if (std::abs(turn) > nearlyHalf && turn * from > 0) turn -= std::copysign(360.0f, turn);
  return from + turn * p_share;
}

CameraState Between(const CameraState& p_from, const CameraState& p_to, float p_share) {
  if (p_share >= 1) return p_to;
  const Sight from(p_from);
  const Sight to(p_to);
  const auto turned = [&](float p_a, float p_b) { return DeltaAngle(0, p_a) + DeltaAngle(p_a, p_b) * p_share; };
  // The values not blended below, such as the near and far planes, are those of the target from
  // the start.
  CameraState state = p_to;
  state.rotation = Quaternion::Euler(turned(from.angles.x, to.angles.x), Heading(from.angles.y, to.angles.y, p_share),
                                     turned(from.angles.z, to.angles.z));
  // Steps back from the blended point along the blended view. Blending the positions directly
  // would let that point drift out of the middle of the picture.
  state.position =
      Lerp(from.point, to.point, p_share) - state.rotation.Forward() * Lerp(from.distance, to.distance, p_share);
  state.fieldOfView = Lerp(p_from.fieldOfView, p_to.fieldOfView, p_share);
  return state;
}

}  // namespace

void CameraBrain::OnEnable() {
  FrameLoop::Current().During(FramePhase::Cameras).Add(*this, &CameraBrain::MoveCamera);
}

void CameraBrain::OnDisable() {
  FrameLoop::Current().During(FramePhase::Cameras).Remove(*this, &CameraBrain::MoveCamera);
  End(_moves.size());
}

bool CameraBrain::IsFree() const {
  const Ref<VirtualCamera> chosen = VirtualCamera::Chosen();
  return !chosen || IsOwn(chosen);
}

void CameraBrain::End(std::size_t p_count) {
  const auto end = _moves.begin() + static_cast<std::ptrdiff_t>(p_count);
  for (auto move = _moves.begin(); move != end; ++move) {
    const bool isStillUsed =
        std::any_of(end, _moves.end(), [&](const Move& p_later) { return p_later.to == move->to; });
    // A camera can be in several moves, as after going from A to B and back to A, and stays live
    // while a later move still leads to it.
    if (move->to && !isStillUsed) move->to->_live = false;
  }
  _moves.erase(_moves.begin(), end);
}

void CameraBrain::Show(const Ref<VirtualCamera>& p_camera) {
  // The free camera takes the picture where it is, and others may have moved it since.
  if (_moves.empty() || IsOwn(p_camera) || IsOwn(Shown())) {
    End(_moves.size());
    _from = _picture;
    _from.position = Object().Position();
    _from.rotation = Object().Rotation();
  }
  // The very first picture has nothing to blend from, so its blend takes no time.
  _moves.push_back({p_camera, {}, _hasPicture ? defaultBlend : CameraBlend{0, Ease::Linear}});
  p_camera->_live = true;
  _arrived = false;
}

void CameraBrain::MoveCamera() {
  const Ref<Camera> camera = OutputCamera();
  const Ref<VirtualCamera> chosen = VirtualCamera::Chosen();
  if (!camera || !chosen) return;
  // Before `Show`, so that a move added in this frame doesn't get the frame's time.
  for (Move& move : _moves) move.time += Time::Delta();
  if (chosen != Shown()) Show(chosen);

  // Only the newest move follows its camera. Earlier ones keep the last state they got while
  // theirs was chosen.
  _moves.back().state = chosen->MakeState(Time::Delta());
  _picture = _from;
  // Each move starts from the result of those before: with shares 0.8 and 0.25, the picture goes
  // 80 % of the way to the first camera, then a quarter of the way from there to the second.
  for (const Move& move : _moves) _picture = Between(_picture, move.state, move.Share());
  _hasPicture = true;
  if (!IsOwn(chosen)) Object().SetPositionAndRotation(_picture.position, _picture.rotation);

  const float aspect = static_cast<float>(camera->PixelWidth()) / static_cast<float>(camera->PixelHeight());
  camera->fieldOfView = _picture.fieldOfView;
  if (aspect < leastAspect) {
    // On a picture narrower than `leastAspect`, the vertical angle grows so that the width seen
    // stays that of `leastAspect`. With 60 degrees, a least aspect of 1.6 and an actual 0.8,
    // tan(30°) doubles to 1.155, which gives about 98 degrees.
    const float height = std::tan(_picture.fieldOfView / 2 * DegreesToRadians) * leastAspect / aspect;
    camera->fieldOfView = 2 * std::atan(height) * RadiansToDegrees;
  }
  camera->nearPlane = _picture.nearPlane;
  camera->farPlane = _picture.farPlane;

  if (IsBlending() || _arrived) return;
  _arrived = true;
  // The last move now covers the others completely, so they go and their cameras stop being live.
  End(_moves.size() - 1);
  // Comes last, when camera and moves are up to date, and once for each `Show` that gets this far.
  Arrived.Raise(chosen);
}

}  // namespace orlax
