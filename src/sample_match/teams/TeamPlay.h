#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "sample_match/Bodies.h"

namespace orlax::sample {

/// Everything that happens in one minute of a match between teams. Its end goes over into its beginning.
///
/// It is written as the way of the ball and of those who matter; everybody else keeps his place in the formation:
///
///   play.Hold(0, 8);                        // player 8 has it,
///   play.Pass(3.2, 4.1, 9);                 // and 9 gets it at 4.1 seconds
///   play.Run(9, {{5, {20, 10}}, {8, {45, 4}}});
///   play.Strike(8.4, 9.0, {54, 1.2f, 2});   // from wherever 9 is then
///
/// Places are in metres from the middle of the field. The home team attacks toward positive x.
class TeamPlay {
 public:
  static constexpr double Length = 60;  // seconds

  enum class Gait { Run, Skate };
  enum class Carry { Foot, Stick, Dribble, Arm };

  struct Player {
    int side;      // 0 for the home team
    Vector2 post;  // where he stands while the ball is in the middle, seen by a team that attacks toward positive x
    bool isGoalkeeper = false;
    Athlete body = {};
  };
  struct Cue {
    double time;
    Vector2 place;
  };
  /// Something that a body does beside going.
  enum class Act {
    Kick,
    Cheer,
    Throw,   // from a jump, or over the shoulder with a ball that is carried in the arm
    Shoot,   // with the stick
    Save,    // on the knees, as goalkeepers do on ice
    Crouch,  // a hand on the ground, until the ball moves
    Block,   // arms against an opponent
    Fall,    // to the ground and up again
    Dive,    // the same after a ball that passes at one side
  };
  struct Action {
    int player;
    double from, until;
    Act act;
    float side = 1;  // of a dive: 1 to the right, -1 to the left
  };

  // --- The script

  std::vector<Player> players;
  Vector2 field;
  Gait gait = Gait::Run;
  Carry carry = Carry::Foot;
  Vector2 follows{0.5f, 0.25f};  // how much a formation goes with the ball
  float pressing = 1.6f;         // metres between who has the ball and the nearest opponent
  bool marks = false;            // a team without the ball stands by its opponents, each by the one of his number
  float calm = 5.5f;             // metres per second, the most for whom nobody sends anywhere
  float restless = 1;            // metres that somebody strays from his place
  float goalLine = 0;            // metres from the middle
  Vector2 keeps{1.5f, 10};       // how far goalkeepers come out, for a ball close by and for one far away
  float blueLine = 0;            // metres from the middle; nobody crosses it before the ball; 0 when there is none
  float ballRadius = 0.11f;
  float spring = 0.5f;  // the share of its speed that a bouncing ball keeps
  bool restStopsClock = true;
  std::vector<Action> actions;

  void Hold(double p_time, int p_player) { _ball.push_back({p_time, p_time, p_player, {}, 0}); }
  void Pass(double p_time, double p_until, int p_player, float p_rise = 0) {
    _ball.push_back({p_time, p_until, p_player, {}, p_rise});
  }
  /// It stays there until somebody holds it.
  void Strike(double p_time, double p_until, Vector3 p_to, float p_rise = 0) {
    _ball.push_back({p_time, p_until, -1, p_to, p_rise});
  }
  /// Between the first and the last cue he goes where he is told. He sets off some seconds before.
  void Run(int p_player, std::vector<Cue> p_cues) { _runs.push_back({p_player, std::move(p_cues)}); }
  /// Between two times he looks toward a place, wherever he goes.
  void Face(int p_player, double p_from, double p_until, Vector2 p_place) {
    _looks.push_back({p_player, {p_from, p_until}, p_place});
  }
  /// From one time to another nobody plays.
  void Rest(double p_from, double p_until) {
    _rests.push_back({p_from, p_until});
    if (restStopsClock) _clockStops.push_back({p_from, p_until});
  }
  /// Everybody waits in his own half.
  void LineUp(double p_from, double p_until) { _lineUps.push_back({p_from, p_until}); }
  /// From then on the formations stand about this place, wherever the ball is.
  void Spot(double p_time, Vector2 p_place) { _spots.push_back({p_time, p_place}); }
  /// Nobody follows the ball; it may turn up anywhere afterwards.
  void Lose(double p_from, double p_until) { _losses.push_back({p_from, p_until}); }
  /// He isn't on the field.
  void Leave(int p_player, double p_from, double p_until) { _absences.push_back({p_player, {p_from, p_until}}); }

  /// The script ends there: for the rest of the minute everybody waits in his own half.
  void Stop(double p_time);
  /// To be called after the script's last line: everybody finds his way.
  void Finish();

  // --- The minute, at any time

  /// The time within the minute, for one before or after it.
  static double Within(double p_time);
  struct Moment {
    Vector3 place, velocity;
    float facing;  // as in BodyAxes
  };
  Moment At(int p_player, double p_time) const;
  /// Who has the ball, or -1. A pass is still his who gave it.
  int HolderAt(double p_time) const;
  Vector3 BallAt(double p_time) const;
  /// Where somebody has the ball while it is his.
  Vector3 Held(int p_player, double p_time) const;
  /// How much hands go with the ball rather than with the steps, from 0 to 1. They reach for it before it comes.
  struct Hands {
    float right, left;
    bool isDribbling;  // the right one waits above the ball
  };
  Hands HandsAt(int p_player, double p_time) const;
  /// How much somebody stands in an opponent's way, from 0 to 1, where teams mark each other.
  float GuardsAt(int p_player, double p_time) const;
  /// Metres that a jump lifts somebody.
  float JumpAt(int p_player, double p_time) const;
  bool HasBall(double p_time) const { return !IsIn(_losses, p_time); }
  bool IsAlive(double p_time) const { return !IsIn(_rests, p_time); }
  /// How many seconds of the minute have been played until then.
  double PlayedUntil(double p_time) const;
  /// For how many seconds the same team has had the ball.
  double PossessionAt(double p_time) const;
  /// How the ice tilts: where the last seconds were played, as a share of the field from its middle.
  float TiltAt(double p_time) const;
  bool IsOnField(int p_player, double p_time) const;
  /// What a body does at a time and how far it has got, from 0 to 1; none when it only goes.
  const Action* ActionAt(int p_player, double p_time) const;
  /// How much he does it, from 0 to 1: nobody begins or ends at once.
  float Doing(int p_player, Act p_act, double p_time) const;

 private:
  struct Leg {
    double from, until;
    int player;  // who has it from then on; -1: it lies where it was sent
    Vector3 to;
    float rise;  // of a ball in the air, over the straight line
  };
  struct Directed {
    int player;
    std::vector<Cue> cues;
  };
  struct Span {
    double from, until;
  };
  struct Absence {
    int player;
    Span span;
  };
  struct Look {
    int player;
    Span span;
    Vector2 place;
  };
  struct Target {
    Vector2 place, velocity;
    float fastest;
    float haste = 1.1f;  // the share of the way that he wants to make in a second
  };

  static bool IsIn(const std::vector<Span>& p_spans, double p_time);
  /// Whose ball it is, also while it flies.
  int SideWithBall(double p_time) const;
  const Leg& LegAt(double p_time) const;
  const Leg& Before(const Leg& p_leg) const;
  const Leg& After(const Leg& p_leg) const;
  Vector2 GoalkeepersPlace(int p_side, Vector2 p_ball) const;
  Target TargetOf(int p_player, double p_time, const std::vector<Vector2>& p_places, Vector2 p_ball,
                  const std::array<int, 2>& p_nearest) const;
  void Walk();
  void Turn();

  std::vector<Leg> _ball;
  std::vector<Directed> _runs;
  std::vector<Span> _rests, _clockStops, _lineUps, _losses;
  std::vector<Look> _looks;
  std::vector<Absence> _absences;
  std::vector<Cue> _spots;
  std::vector<std::vector<Moment>> _tracks;  // by player, one for each frame
};

}  // namespace orlax::sample
