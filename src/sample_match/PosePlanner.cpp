#include <algorithm>

#include "sample_match/BodyPlan.h"
#include "sample_match/Swings.h"

namespace orlax::sample {

namespace {

/// Strings the poses of one player together, from the first stroke of a point to his place for the next one.
class PosePlanner {
 public:
  PosePlanner(const PointPlan& p_plan, int p_player, const Athlete& p_athlete, const CalmWay& p_way)
      : _plan(p_plan), _player(p_player), _athlete(p_athlete), _isAtNet(std::abs(p_way.At(0).x) < s_net) {}

  PoseTrack Plan() {
    Hold(0, Poses::Stand());
    for (std::size_t i = 0; i < _plan.strokes.size(); ++i) {
      if (_plan.strokes[i].player == _player) {
        Strike(i);
      } else {
        Await(i);
      }
    }
    ShowFeelings();
    Hold(std::max(_plan.walksFrom[_player] + 0.3, _track.LastTime() + 0.4), Poses::Walk());
    if (_plan.sitsUntil[_player] > 0) Rest(_plan.sitsFrom[_player], _plan.sitsUntil[_player]);
    ComeBack();
    _track.Finish();
    return std::move(_track);
  }

 private:
  static constexpr float s_net = 7;  // metres from it within which volleys are played

  void Hold(double p_time, const Pose& p_pose) { AddPose(_track, p_time, p_pose); }

  void Strike(std::size_t p_index) {
    const PlannedStroke& stroke = _plan.strokes[p_index];
    const Contact contact = MakeContact(stroke.kind, _athlete, stroke.ball.y);
    if (stroke.kind == StrokeKind::Serve) PrepareServe(stroke.time, p_index == 0);
    const double earliest = p_index == 0 ? 0 : _plan.strokes[p_index - 1].time + 0.08;
    AddStroke(_track, stroke.kind, _athlete, stroke.time, contact.pose, std::max(earliest, _free + 0.14));
    _free = _track.LastTime();
    _isAtNet = IsVolley(stroke.kind) || std::abs(stroke.root.x) < s_net;
  }

  /// From the last serve's end back to the line, then the ball's bounces.
  void PrepareServe(double p_time, bool p_isFirst) {
    const double from = p_isFirst ? 0.5 : p_time - 4.6;
    if (!p_isFirst) {
      Hold(_free + 0.35, Poses::Recover());
      Hold(_free + 0.9, Poses::Stand());
      Hold(from, Poses::Stand());
    }
    Hold(from + 0.7, Poses::BounceBall());
    Hold(p_time - 2.75, Poses::BounceBall());
  }

  /// Low and awake when the other one strikes.
  void Await(std::size_t p_index) {
    const PlannedStroke& stroke = _plan.strokes[p_index];
    const bool receives = stroke.kind == StrokeKind::Serve && !_isAtNet;
    const double from = receives ? std::max(stroke.time - 2.6, _free + 0.5) : _free + 0.3;
    Pose ready = receives ? Poses::Receive() : _isAtNet ? Poses::NetReady() : Poses::Ready();
    if (from < stroke.time - 0.25) {
      if (receives && p_index > 0) Hold(std::max(from - 1.2, _free + 0.3), Poses::Stand());
      Hold(from, ready);
      ready.crouch -= 0.03f;
      Hold(stroke.time - 0.16, ready);
    }
    ready.crouch += 0.08f;
    Hold(std::max(stroke.time + 0.07, _free + 0.05), ready);
    _free = std::max(_free, _track.LastTime());
  }

  void ShowFeelings() {
    if (_plan.strokes.back().player == _player) {
      // Back in front of the body the way it went, and not through it.
      Hold(_free + 0.35, Poses::Recover());
      _free = _track.LastTime();
    }
    const double felt = std::max(_plan.rallyEnd + 0.25, _free + 0.25);
    if (felt >= _plan.walksFrom[_player] - 0.5) return;
    const bool won = _plan.winner == _player, isLong = _plan.strokes.size() > 6;
    if (!won || (!isLong && _plan.after == Break::None)) {
      Hold(felt + 0.4, won ? Poses::Stand() : Poses::Disappointed());
      return;
    }
    Hold(felt + 0.1, Poses::FistPump());
    Pose pump = Poses::FistPump();
    pump.offHand.y -= 0.14f;
    pump.crouch += 0.03f;
    Hold(felt + 0.3, pump);
    Hold(felt + 0.5, Poses::FistPump());
  }

  /// On the bench, with a drink now and then.
  void Rest(double p_from, double p_until) {
    Hold(p_from - 0.3, Poses::Stand());
    Hold(p_from + 0.8, Poses::Sit());
    for (double time = p_from + 5; time < p_until - 9; time += 14) {
      Pose drink = Poses::Sit();
      Hold(time, drink);
      drink.offHand = {-0.06f, 0.06f, 0.26f};
      drink.lean = 2;
      Hold(time + 1.0, drink);
      Hold(time + 3.2, drink);
      Hold(time + 4.2, Poses::Sit());
    }
    Hold(p_until - 0.6, Poses::Sit());
    Hold(p_until + 0.5, Poses::Stand());
    Hold(p_until + 1.0, Poses::Walk());
  }

  void ComeBack() {
    const double end = _plan.length;
    Hold(end - 1.6, Poses::Walk());
    Hold(end - 0.8, Poses::Stand());
    Hold(end, Poses::Stand());
    // Both ends of a plan show the racket from the same side, else it would jump there.
    if (Dot(_track.Last().face, Poses::Stand().face) >= 0) return;
    Pose turned = Poses::Stand();
    turned.face = Cross(turned.racket, turned.face);
    _track.Add(end - 0.4, turned);
    _track.Add(end, Poses::Stand());
  }

  const PointPlan& _plan;
  int _player;
  const Athlete& _athlete;
  PoseTrack _track;
  double _free = 0;  // when the last swing is over
  bool _isAtNet;
};

}  // namespace

PoseTrack PlanPoses(const PointPlan& p_plan, int p_player, const Athlete& p_athlete, const CalmWay& p_way) {
  return PosePlanner(p_plan, p_player, p_athlete, p_way).Plan();
}

}  // namespace orlax::sample
