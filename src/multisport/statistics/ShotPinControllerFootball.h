#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/touch/IInteractable.h"
#include "match_data/models/MatchEventModels.h"

namespace orlax {

class AccessibilityElement;
class CanvasGroup;
class Label;
class Picture;
class Rectangle;
class VirtualCamera;

/// A shot on the pitch: a mark over its place, and a camera behind it.
class ShotPinControllerFootball final : public Component, public IInteractable {
 public:
  // Set by the template
  Ref<VirtualCamera> _VirtualCamera;  // below, and off until the pin is selected
  float _CameraBehindDistance = 10, _CameraHeight = 2.6f;
  Ref<CanvasGroup> _IconGroup;
  Ref<SceneObject> _GoalRoot, _OnTargetBase, _OffTargetBase;
  std::vector<Ref<Picture>> _TeamColored;
  Ref<Rectangle> _EventInfosRoot;
  Ref<CanvasGroup> _EventInfosCanvasGroup;
  Ref<Label> _MinuteText, _PlayerName, _EventTypeName;
  Ref<AccessibilityElement> _Spoken;  // of the mark, beside the player's name
  float _AppearFadeDuration = 0.2f, _IconAnimDuration = 0.3f, _IconScaleMultiplier = 1.3f, _IconLiftDistance = 10;
  float _InfosFadeInDuration = 0.25f, _InfosSlideDistance = 20;

  Event<const match::FootBallMatchEvent&> Clicked;

  const match::FootBallMatchEvent& MatchEvent() const { return _currentMatchEvent; }

  void UpdateValues(const match::FootBallMatchEvent& p_event, const Color& p_team);
  void Show(float p_delay);
  void Hide();
  /// Looks at the goal from behind the shot. What there is to say of it comes after so many seconds, with the picture.
  void Select(Vector3 p_goal, float p_delay);
  void UnSelect();
  /// Another one is selected.
  void SetFaded(bool p_isFaded);
  void OnClickAction() override { Clicked.Raise(_currentMatchEvent); }

  void OnWake() override;

 private:
  void WritePlayer();

  match::FootBallMatchEvent _currentMatchEvent;
  Tween _appearing, _selecting;
};

}  // namespace orlax
