#pragma once

#include <optional>
#include <vector>

#include "sample_match/BodyPlan.h"
#include "sample_match/Footwork.h"

namespace orlax::sample {

/// Seconds before the other one's stroke at which both feet leave the ground, and after it at which they are back.
inline constexpr double SplitLift = 0.14, SplitLand = 0.06;

/// Finds the steps that carry a body along its way: quick during a rally, calm between points.
///
///   const Footwork footwork = StepPlanner(body).Plan();
///
/// It goes through the plan frame by frame. A foot steps when it stands too far from where it is wanted and the other
/// one holds the body meanwhile. Jumps and what a stroke asks of the feet are known before.
class StepPlanner {
 public:
  /// The body must live on until the steps are planned.
  explicit StepPlanner(const BodyPlan& p_body);

  Footwork Plan();

 private:
  /// A step whose time is given.
  struct Forced {
    int foot;
    double lift, land;
    float height;
  };
  struct Times {
    double from, until;
  };
  struct Spot {
    Vector3 place;
    float yaw;
  };
  using Spots = std::array<Spot, 2>;
  /// How somebody steps at a moment.
  struct Pace {
    bool isRally;
    float speed;
    double swing, stands;  // seconds that a foot is in the air, and on the ground
  };

  // --- What is known before
  void ForceStepsOfStrokes();
  void ForceStepsOfTurns();
  /// Who strikes on the brake or turns back plants the outer foot first.
  void PlantBefore(double p_time);

  // --- Where the feet belong
  Spots Wanted(double p_time) const;
  /// A foot comes down where the body will be in the middle of its stand, the last steps to a ball where it strikes.
  Spots WantedAfter(double p_land, double p_standsFor) const;
  Vector3 HipAt(int p_foot, double p_time) const;
  Spot SpotFor(int p_foot, double p_land, double p_standsFor) const;

  // --- The steps
  Pace PaceAt(double p_time) const;
  void Step(int p_foot, double p_lift, double p_land, double p_standsFor, float p_height, float p_heel);
  void StepAsForced(double p_time);
  void StepAsNeeded(double p_time);
  /// The foot that a body on its way moves next; none when both stand well.
  std::optional<int> NextFoot(float p_speed, const std::array<float, 2>& p_miss) const;
  /// Home for the next plan, to the millimetre.
  void StepHome();

  const BodyPlan& _body;
  Times _rally;
  std::vector<Forced> _forced;
  std::size_t _nextForced = 0;
  std::vector<Times> _holds;  // both feet stay, whatever the body does
  Spots _feet;
  std::array<double, 2> _landed{-1, -1};
  int _lastFoot = 0;
  Footwork _footwork;
};

}  // namespace orlax::sample
