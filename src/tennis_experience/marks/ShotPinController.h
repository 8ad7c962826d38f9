#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class Label;
class LayoutGroupsHelper;
class Picture;

/// What a pin tells about one shot. Effect and hand are keys of the translations; empty ones aren't shown.
struct ShotPinInfos {
  Vector2 Pos;  // on the court; (0, 0) when the pin has no place of its own
  std::string Speed = "0";
  bool IsFault = false;
  bool IsUnknownServe = false, IsFirstServe = false, IsSecondServe = false;  // none of them for other shots
  std::string ShotEffect, ShotHand;
  bool IsWinner = false, IsAce = false;

  bool IsServe() const { return IsUnknownServe || IsFirstServe || IsSecondServe; }
};

/// The sign of a serve or of a rally's last shot: "1st serve | Slice", "112 mph", "Ace".
class ShotPinController final : public Component {
 public:
  // Set by the template
  Ref<orlax::LayoutGroupsHelper> LayoutGroupsHelper;
  Color RedColor, WhiteColor;
  Ref<SceneObject> PinRoot;              // what stands on the court, for pins with a place
  Ref<SceneObject> Part2, Part3, Part4;  // heading, badge, outcome
  Ref<Label> TextPart2, TextPart3, TextPart4;
  Ref<Picture> ImagePart3;

  void Show(const ShotPinInfos& p_infos);
  void Hide();
  /// The ball has come down or met the net.
  void Land() { Landed.Raise(); }

  /// All is written, and also what becomes of the shot. A template that wants to keep that back does so until the ball
  /// has landed.
  Event<> Shown;
  Event<> Landed;

 private:
  void ShowHeading(const ShotPinInfos& p_infos);
  void ShowBadge(const ShotPinInfos& p_infos);
  void ShowOutcome(const ShotPinInfos& p_infos);
};

}  // namespace orlax
