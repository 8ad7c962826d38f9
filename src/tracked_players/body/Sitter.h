#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Detail.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

enum class BodyPart;
enum class Patch;
struct GrownPart;

enum class Sitting { HandsOnKnees, ArmsCrossed, LeaningForward, HandAtChin, HandsTogether, HandsApart };
/// The first ones; who claps goes from one of the others to the other.
inline constexpr int QuietSittings = 4;

/// Where the bones of somebody who sits point: x to the sitter's right, y up, z ahead.
struct Posture {
  struct Side {
    Vector3 upperArm, forearm, hand, thigh, shin, foot;
  };
  Vector3 trunk, chest, neck;
  Side right, left;
  float gaze = 0;  // degrees that the head is turned to the right

  static Posture Of(Sitting p_sitting, AthleteBuild p_build);
  /// As a tracked person sits, whose joints are given in the sitter's own axes. None when some of them are missing.
  static std::optional<Posture> Of(const std::function<std::optional<Vector3>(int)>& p_jointAt);
};
Posture Lerp(const Posture& p_from, const Posture& p_to, float p_share);

/// Somebody who sits and watches, in a body like the athletes': official or spectator.
///
///     const Sitter judge(look, Color::Hex(0xe8e2d2));
///     const Surface body = judge.Sit(Sitting::HandsOnKnees, Fineness::Far);
class Sitter {
 public:
  /// Lets workers begin with the parts of a look.
  static void Prepare(const AthleteLook& p_look);
  static bool IsReady(const AthleteLook& p_look);

  /// Main thread only; waits for the parts when need be. A man wears trousers, a woman the look's skirt.
  Sitter(const AthleteLook& p_look, const Color& p_trousers);

  /// What is drawn of somebody. Without a head the neck stays; that is for a picture of 60 pixels.
  enum class Shown { All, Headless, Head };
  /// Any thread. The hips are above the origin, the feet on the ground, the face looks along +z. Colours are final.
  Surface Sit(const Posture& p_posture, Fineness p_fineness, Shown p_shown = Shown::All) const;
  Surface Sit(Sitting p_sitting, Fineness p_fineness, Shown p_shown = Shown::All) const {
    return Sit(Posture::Of(p_sitting, _look.build), p_fineness, p_shown);
  }
  /// Where the head turns.
  static Vector3 NeckOf(Sitting p_sitting, AthleteBuild p_build);

  static constexpr float SeatHeight = 0.44f;
  static constexpr float HipHeight = SeatHeight + 0.115f;

 private:
  struct Part {
    BodyPart part;
    const GrownPart* grown;
  };

  Color ColorOf(BodyPart p_part, Patch p_patch, bool p_isLeg) const;

  AthleteLook _look;
  Color _trousers;
  std::vector<Part> _parts;
};

}  // namespace orlax::athlete
