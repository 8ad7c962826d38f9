#include <algorithm>
#include <cmath>

#include "sample_match/teams/TeamBody.h"

namespace orlax::sample {

namespace {

constexpr float s_shaft = 1.37f;     // metres from the leading hand to the blade
constexpr float s_paddle = 0.78f;    // the same for a goalkeeper
constexpr float s_toPuck = 0.17f;    // along the blade,
constexpr float s_besideIt = 0.07f;  // and from its middle to that of the puck

}  // namespace

Vector3 TeamBody::FromNeck(const Pose& p_pose, const Stance& p_stance, Vector3 p_place) const {
  const float size = _player.body.Size();
  const BodyAxes body = BodyAxes::Facing(p_stance.facing, false);
  // Legs may hold the hips lower than the pose wants them.
  const float lower = (Body::HipHeight - p_pose.crouch) * size - p_stance.hipsHeight;
  return (body.ToBody(p_place - p_stance.root) + Vector3{0, lower, 0}) / size - NeckAboveRoot(p_pose);
}

void TeamBody::TakeBall(Pose& p_pose, const Stance& p_stance, double p_time) const {
  const TeamPlay::Hands hands = _play.HandsAt(_index, p_time);
  if (hands.right <= 0 && !hands.isDribbling) return;
  const BodyAxes body = BodyAxes::Facing(p_stance.facing, false);
  const Vector3 ball = _play.Held(_index, p_time);
  const float beside = _play.ballRadius * 0.95f;
  const auto lead = [&](Vector3& p_hand, Vector3 p_place, float p_share) {
    p_hand = LerpUnclamped(p_hand, FromNeck(p_pose, p_stance, p_place), p_share);
  };
  if (hands.isDribbling) {
    constexpr float lowest = 0.80f;
    const Vector3 above{ball.x, std::max(ball.y + _play.ballRadius + 0.02f, lowest), ball.z};
    lead(p_pose.hand, above, 1);
  }
  // A ball in one arm lies on the forearm.
  const Vector3 below = (body.ahead * 0.06f - body.up * 0.08f) * (1 - hands.left);
  lead(p_pose.hand, ball + body.side * (beside * hands.left) + below, hands.right);
  lead(p_pose.offHand, ball - body.side * beside, hands.left);
  p_pose.armSwing *= 1 - std::max(hands.right * 0.75f, hands.left);
}

/// The blade lies on the ice behind the puck, or where the puck would be.
TeamBody::Stick TeamBody::StickAt(double p_time) const {
  const TeamPlay::Moment moment = _play.At(_index, p_time);
  const BodyAxes body = BodyAxes::Facing(moment.facing, false);
  const float size = _player.body.Size(), save = _play.Doing(_index, TeamPlay::Act::Save, p_time);
  const auto at = [&](Vector3 p_place) { return moment.place + body.ToWorld(p_place * size); };
  if (_keepsGoal) {
    const Vector3 heel = at({0.06f, 0.03f, 0.60f});
    Vector3 hand = at({0.36f, 0.72f - 0.10f * save, 0.42f});
    hand = heel + (hand - heel).Normalised() * s_paddle;
    return {hand, heel, -body.side};
  }
  const Vector3 hand = at({-0.06f, 0.98f, 0.26f}), puck = _play.Held(_index, p_time);
  const Vector3 way = Vector3{puck.x - hand.x, 0, puck.z - hand.z}.Normalised();
  Vector3 heel = puck - way * s_toPuck + Vector3{way.z, 0, -way.x} * s_besideIt;
  heel.y = 0.03f;
  const TeamPlay::Action* action = _play.ActionAt(_index, p_time);
  if (action && action->act == TeamPlay::Act::Shoot) {
    const double time = TeamPlay::Within(p_time);
    const auto share = static_cast<float>((time - action->from) / (action->until - action->from));
    // Back, through the puck at half time, and up behind it
    const float swing = std::sin(share * 2 * Pi);
    heel += body.ahead * (swing * -0.55f) + Vector3{0, 0.42f * swing * swing, 0};
  }
  // The hand is as far from the blade as the shaft is long.
  const float up = hand.y - heel.y, across = std::sqrt(std::max(s_shaft * s_shaft - up * up, 0.01f));
  const Vector3 flat = Vector3{heel.x - hand.x, 0, heel.z - hand.z}.Normalised();
  return {heel - flat * across + Vector3{0, up, 0}, heel, flat};
}

void TeamBody::TakeStick(Pose& p_pose, const Stance& p_stance, double p_time) const {
  const Stick stick = StickAt(p_time);
  const float cheer = _play.Doing(_index, TeamPlay::Act::Cheer, p_time);
  if (_keepsGoal) {
    const float save = _play.Doing(_index, TeamPlay::Act::Save, p_time);
    p_pose.hand = FromNeck(p_pose, p_stance, stick.hand);
    p_pose.offHand = {-0.40f, -0.42f + 0.16f * save, 0.34f};
    return;
  }
  // The left hand leads, the right one is farther down.
  const Vector3 along = (stick.heel - stick.hand).Normalised();
  const auto hold = [&](Vector3& p_hand, Vector3 p_place) {
    p_hand = LerpUnclamped(FromNeck(p_pose, p_stance, p_place), p_hand, cheer);
  };
  hold(p_pose.offHand, stick.hand);
  hold(p_pose.hand, stick.hand + along * 0.46f);
}

void TeamBody::AddStick(SampleFrame::Person& p_person, double p_time) const {
  const auto fist = [&](int p_thumb) { return (*p_person.Find(p_thumb) + *p_person.Find(p_thumb + 1)) * 0.5f; };
  const Vector3 hand = fist(_keepsGoal ? 27 : 25);
  const Stick stick = StickAt(p_time);
  const float length = _keepsGoal ? s_paddle : s_shaft;
  const float cheer = _keepsGoal ? 0 : _play.Doing(_index, TeamPlay::Act::Cheer, p_time);
  const Vector3 up = Vector3{0.2f, 1, 0.1f}.Normalised();
  const Vector3 along = LerpUnclamped((stick.heel - hand).Normalised(), up, cheer).Normalised();
  p_person.joints.push_back({200, hand - along * 0.04f});
  p_person.joints.push_back({201, hand + along * (length * 0.6f)});
  p_person.joints.push_back({202, hand + along * length});
  p_person.joints.push_back({204, hand + along * length + stick.blade * 0.25f});
}

}  // namespace orlax::sample
