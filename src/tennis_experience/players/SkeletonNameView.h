#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class CanvasGroup;
class Label;
class Picture;
class Rectangle;
struct AngleVirtualCamera;

/// The name at a player's feet. Goes while nobody touches the screen, and makes room for the player whom the camera
/// stands behind.
class SkeletonNameView final : public Component {
 public:
  // Set by the template
  Ref<Label> Name;
  Ref<Picture> Flag;
  Ref<orlax::CanvasGroup> CanvasGroup;
  Ref<Rectangle> BgRt;  // what moves

  /// May come late.
  void SetPlayer(const match::Lineup& p_player);
  /// Without a player there is nothing to see.
  void Enable() { Show(true); }
  void Disable() { Show(false); }

  void OnStart() override;
  void OnLateStep() override;
  void OnDestroy() override;

 private:
  void OnCameraAngleChanged(const AngleVirtualCamera& p_angle);
  void OnClearModeChanged(bool p_hide);

  void Show(bool p_isEnabled);

  bool _hasPlayer = false, _isEnabled = false;
  Tween _moveTween, _fadeTween;
};

}  // namespace orlax
