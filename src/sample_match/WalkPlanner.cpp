/*
 * Plans how both players get from the end of a rally to their places for the next point, by way of
 * the bench or the towel where the break allows it. WalkOn makes a Stroll for each player, which
 * carries his place and time along and writes them as nodes into his Way. The ways and rallyEnd
 * must be filled before, since each walk goes on from the last node. At the end both ways are
 * drawn out to one common length.
 */
#include <algorithm>

#include "sample_match/Court.h"
#include "sample_match/PointPlan.h"
#include "sample_match/Random.h"

namespace orlax::sample {

namespace {

/// Somebody's way between two points: from stop to stop at walking speed.
class Stroll {
 public:
  // Two nodes at one place make him stand until he leaves. WalkOn lets the rest begin 0.01 s after
  // his last node at the earliest; when it is that close, Way::Add drops the old node in favour of
  // this one.
  Stroll(Way& p_way, int p_player, double p_restsFrom, double p_leaves)
      : _way(p_way), _player(p_player), _here(p_way.Last()), _time(p_leaves) {
    _way.Add(p_restsFrom, _here);
    _way.Add(_time, _here);
  }

  double Time() const { return _time; }
  Vector3 Here() const { return _here; }

  /// Corners are taken without a stop.
  void Go(std::vector<Vector3> p_corners) {
    p_corners.insert(p_corners.begin(), _here);
    for (std::size_t i = 1; i < p_corners.size(); ++i) {
      const float distance = Distance(p_corners[i], p_corners[i - 1]);
      // At Pace 2 cm take about 0.015 s, and Way::Add would drop the node before for coming so
      // close.
      if (distance < 0.02f) continue;
      const bool isFirst = i == 1, isLast = i + 1 == p_corners.size();
      // Starting and stopping cost 0.35 s each: 2.7 m in one leg take 2.0 + 0.7 s.
      _time += distance / Pace + (isFirst ? 0.35 : 0) + (isLast ? 0.35 : 0);
      Vector3 speed;
      // At a corner he moves parallel to the line between its neighbours, which rounds the turn.
      if (!isLast) speed = (p_corners[i + 1] - p_corners[i - 1]).Normalised() * Pace;
      _way.Add(_time, p_corners[i], speed);
    }
    _here = p_corners.back();
  }

  /// Past the net when the place lies behind it, one player before the umpire's chair and the other after it. They meet
  /// there.
  void GoAcross(Vector3 p_to) {
    const float aisle = _player == 0 ? Court::NetPost + 0.5f : Court::ChairZ + 0.9f;
    const float from = _here.x < 0 ? -1.0f : 1.0f, to = p_to.x < 0 ? -1.0f : 1.0f;
    if (from == to) {
      Go({p_to});
    } else {
      Go({{from * 1.3f, 0, aisle}, {to * 1.3f, 0, aisle}, p_to});
    }
  }

  void Stand(double p_seconds) {
    _time += p_seconds;
    _way.Add(_time, _here);
  }

  /// From here on a seat behind him.
  void Sit(Vector3 p_seat, double p_seconds, PointPlan& p_plan) {
    // Arriving at 100 s for 48 s, he moves back from 100.6 to 101.6, sits from 100.8 to 148, and
    // moves forward from 147.4 to 148.4. A stay under about 2.2 s would make these nodes push each
    // other out.
    p_plan.sitsFrom[_player] = _time + 0.8;
    _way.Add(_time + 0.6, _here);  // he has turned around
    _way.Add(_time + 1.6, p_seat);
    _time += p_seconds;
    p_plan.sitsUntil[_player] = _time;
    _way.Add(_time - 0.6, p_seat);
    Stand(0.4);
  }

 private:
  static constexpr float Pace = 1.35f;

  Way& _way;
  int _player;
  Vector3 _here;
  double _time;
};

}  // namespace

void WalkOn(PointPlan& p_plan, std::uint64_t p_seed, int p_index, const std::array<Athlete, 2>& p_athletes,
            const Places& p_next, Break p_break) {
  Random random(p_seed, 7'000'000u + static_cast<std::uint64_t>(p_index));
  p_plan.after = p_break;
  double length = 0;
  for (int player : {0, 1}) {
    Way& way = p_plan.ways[player];
    const Vector3 goal = p_next.Of(player, p_athletes);
    const double last = std::max(way.LastTime(), p_plan.rallyEnd);
    Stroll stroll(way, player, last + 0.01, last + 1.2 + random.Between(0, 0.8f));
    p_plan.walksFrom[player] = stroll.Time();

    if (p_break == Break::Changeover || p_break == Break::SetBreak) {
      const float bench = player == 0 ? -1.0f : 1.0f;
      const double pause = p_break == Break::SetBreak ? 70 : 48;
      if (p_next.areAtNet[player]) {  // there is one seat for each side
        stroll.GoAcross({bench * (Court::SeatX + 2), 0, Court::SeatZ - 1});
        stroll.Stand(pause);
      } else {
        const Vector3 seat{bench * Court::SeatX, 0, Court::SeatZ};
        stroll.GoAcross(seat - Vector3{0, 0, 0.6f});
        stroll.Sit(seat, pause, p_plan);
      }
    } else if ((stroll.Here().x < 0) == (goal.x < 0)) {
      // To the towel behind the court, and back.
      const float half = goal.x < 0 ? -1.0f : 1.0f;
      // The towel lies on the side of the goal: a goal at x -12, z -2 gives x -16.2 and z between
      // -5 and -3.
      const Vector3 towel{half * 16.2f, 0, (goal.z > 0 ? 1.0f : -1.0f) * random.Between(3.0f, 5.0f)};
      if (!p_next.areAtNet[player] && random.Happens(0.6f)) {
        stroll.Go({towel});
        stroll.Stand(random.Between(1.5f, 3.0f));
      }
    }
    stroll.GoAcross(goal);
    length = std::max(length, stroll.Time() + 2.2);
  }
  p_plan.length = OnFrame(std::max(length, p_plan.rallyEnd + 12));
  // Whoever arrives first stands still until the other is done, too.
  for (int player : {0, 1}) p_plan.ways[player].Add(p_plan.length, p_plan.ways[player].Last());
}

}  // namespace orlax::sample
