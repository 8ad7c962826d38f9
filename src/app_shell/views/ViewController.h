#pragma once

#include <string>
#include <utility>

#include "engine/animation/Tween.h"
#include "engine/core/Callback.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class CanvasGroup;
class CanvasScaler;
class Rectangle;
struct SafeCorners;

/// What a view is initialised with.
struct IViewOptions {
  virtual ~IViewOptions() = default;
};
struct MainViewOptions final : IViewOptions {
  explicit MainViewOptions(std::string p_instanceId) : InstanceId(std::move(p_instanceId)) {}
  std::string InstanceId;  // of the services that the view shows, "3D"
};

/// A view's artwork: panels at the edges of the screen, which reach on under the notch.
class UIView : public Component {
 public:
  struct Background {
    bool IsUsed = false;
    Ref<Rectangle> Panel;
    float DefaultSize = 0;  // width at the sides, height at the bottom; the panel's own when 0
  };
  Background Left, Right, Bottom;

  virtual void SetShiftBackgroundFromSafeArea(Vector2 p_referenceResolution, const SafeCorners& p_safeArea);

 protected:
  float PixelsAddedToBackground() const { return _pixelsAddedToBackground; }

 private:
  float _pixelsAddedToBackground = 0;
};

/// Base of a panel of the screen, which keeps to the safe area and fades.
class ViewController : public Component {
 public:
  // Set by the scene; all but the group may be missing
  Ref<Rectangle> SafeArea;
  Ref<orlax::CanvasScaler> CanvasScaler;
  Ref<orlax::CanvasGroup> CanvasGroup;
  Ref<UIView> View;

  virtual void Initialize(const IViewOptions& p_options);
  virtual void OnSafeAreaChanged(const SafeCorners& p_safeArea);
  /// Ends what `Initialize` began.
  virtual void DestroyView();
  virtual void Show(bool p_anim, Callback<> p_callbackDone = {});
  virtual void Hide(bool p_anim, Callback<> p_callbackDone = {});
  virtual void Activate() { SetCanvasValue(1); }
  virtual void Deactivate() { SetCanvasValue(0); }
  virtual void SetCanvasValue(float p_alpha);
  virtual void DeactivateWithAnims();
  /// After half a second, when what was there before has gone.
  virtual void ActivateWithAnims();
  virtual bool IsHiddenDuringClearMode() const { return _isHiddenDuringClearMode; }
  void SetIsHiddenDuringClearMode(bool p_isHidden) { _isHiddenDuringClearMode = p_isHidden; }

  bool IsInitialized() const { return _isInitialized; }
  float GetCanvasHeight() const;

 protected:
  virtual void KillOnGoingFadeAnim() { _currentFadeAnim.Kill(); }

 private:
  void FollowScreen();

  Tween _currentFadeAnim;
  bool _isInitialized = false;
  bool _isHiddenDuringClearMode = true;
};

}  // namespace orlax
