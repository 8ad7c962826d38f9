#pragma once

#include <vector>

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

enum class BodyPart;
struct GrownPart;

enum class Sitting { HandsOnKnees, ArmsCrossed, Clapping, LeaningForward, HandAtChin };
inline constexpr int SittingCount = 5;

/// Somebody who sits and watches, in a body like the athletes': official or spectator.
///
///     const Sitter judge(look, Color::Hex(0xe8e2d2));
///     const Surface body = judge.Sit(Sitting::HandsOnKnees);
class Sitter {
 public:
  /// Lets workers begin with the parts of a look.
  static void Prepare(const AthleteLook& p_look);
  static bool IsReady(const AthleteLook& p_look);

  /// Main thread only; waits for the parts when need be. A man wears trousers, a woman the look's skirt.
  Sitter(const AthleteLook& p_look, const Color& p_trousers);

  /// For looks from close by, from the court, and for a picture of 60 pixels.
  enum class Fineness { Near, Far, Small };
  /// Any thread. The hips are above the origin, the feet on the ground, the face looks along +z. Colours are final.
  Surface Sit(Sitting p_pose, Fineness p_fineness) const;

  static constexpr float SeatHeight = 0.44f;

 private:
  struct Part {
    BodyPart part;
    const GrownPart* grown;
  };

  AthleteLook _look;
  Color _trousers;
  std::vector<Part> _parts;
};

}  // namespace orlax::athlete
