#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Callback.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Clock.h"

namespace orlax {

/// Moves one property of an element along a curve, while its own object is active. It is done in the first frame whose
/// curve value is 1; a curve that never gets there goes on until it is stopped. For changes that need neither, tweens
/// are shorter.
///
///   tool.Init(group, Curve::EaseInOut(), 0.3f);
///   tool.StartAnim(0, 1, {*this, &Panel::OnShown});
template <class V>
class AnimationTool : public Component {
 public:
  /// Started anew while it runs, it keeps the first callback and calls both at the end. A time below 0 leaves that of
  /// `Init`.
  void StartAnim(V p_start, V p_end, Callback<> p_callback = {}, float p_totalAnimTime = -1) {
    _start = p_start;
    _end = p_end;
    SetCallbackInBuffer(std::move(p_callback));
    if (p_totalAnimTime >= 0) _totalAnimTime = p_totalAnimTime;
    _timeAnimating = 0;
    _isAnimating = true;
  }
  void SetCallbackInBuffer(Callback<> p_callback) { (_callback ? _callbackBuffer : _callback) = std::move(p_callback); }
  void StopAnimating() { _isAnimating = false; }
  /// Stops and forgets the callbacks.
  void ResetAnim() {
    StopAnimating();
    _callback = _callbackBuffer = {};
  }
  bool IsAnimating() const { return _isAnimating; }

  void OnStep() override {
    if (!_isAnimating) return;
    const float share = _Curve.At(_timeAnimating / std::max(_totalAnimTime, 0.001f));
    _timeAnimating += Time::Delta();
    Animate(_start, _end, share);
    if (share != 1) return;
    // They may start the next animation.
    const Callback<> first = _callback, second = _callbackBuffer;
    ResetAnim();
    first();
    second();
  }

 protected:
  void Init(Curve p_curve, float p_totalAnimTime) {
    _Curve = std::move(p_curve);
    _totalAnimTime = p_totalAnimTime;
  }
  /// The share of the way may lie beyond 0 and 1.
  virtual void Animate(const V& p_start, const V& p_end, float p_share) = 0;

 private:
  Curve _Curve;
  float _totalAnimTime = 0;
  float _timeAnimating = 0;
  bool _isAnimating = false;
  V _start{}, _end{};
  Callback<> _callback;
  Callback<> _callbackBuffer;
};

/// The alpha of a canvas group.
class AlphaAnimationTool final : public AnimationTool<float> {
 public:
  void Init(const Ref<CanvasGroup>& p_group, Curve p_curve, float p_totalAnimTime, bool p_isAnimClamp = true);

 private:
  void Animate(const float& p_start, const float& p_end, float p_share) override;
  Ref<CanvasGroup> _canvasGroupToAnimate;
  bool _isAnimClamp = true;
};

/// The colour of a picture.
class ColorAnimationTool final : public AnimationTool<Color> {
 public:
  void Init(const Ref<Picture>& p_image, Curve p_curve, float p_totalAnimTime, bool p_isAnimClamp = true);

 private:
  void Animate(const Color& p_start, const Color& p_end, float p_share) override;
  Ref<Picture> _imageToAnimate;
  bool _isAnimClamp = true;
};

/// The turn of an object in the plane of the screen, in degrees.
class RotateAnimationTool final : public AnimationTool<float> {
 public:
  void Init(const Ref<SceneObject>& p_object, Curve p_curve, float p_totalAnimTime);

 private:
  void Animate(const float& p_start, const float& p_end, float p_share) override;
  Ref<SceneObject> _rectTransformToAnimate;
};

/// A place or a size of an element.
class Vector2AnimationTool final : public AnimationTool<Vector2> {
 public:
  /// The names with X or Y change only that part: positions in the scene keep the other one as it is at the start, all
  /// others as it is at the end.
  enum class AnimType {
    pos,
    posX,
    posY,
    localPos,
    localPosX,
    localPosY,
    clampedPos,  // x only, and never beyond its end
    anchoredPos,
    anchoredPosX,
    clampedAnchoredPos,  // the same
    anchorMin,
    anchorMax,
    sizeDelta,
    sizeDeltaX,
    sizeDeltaY,
    clampedSizeDelta,  // the same
    localScale
  };
  void Init(const Ref<Rectangle>& p_element, Curve p_curve, float p_totalAnimTime, AnimType p_animType);

 private:
  void Animate(const Vector2& p_start, const Vector2& p_end, float p_share) override;
  Ref<Rectangle> _rectTransformToAnimate;
  AnimType _animType = AnimType::pos;
};

}  // namespace orlax
