/*
 * Turns the share that the base class reads from its curve into a value between start and end, and
 * sets it on one element. Each Init hands the curve and the time to the base and keeps the target;
 * after StartAnim the base's OnStep calls Animate once a frame. Init must come first, as Animate
 * uses the stored target without asking whether there is one.
 */
#include "ui_kit/offered/AnimationTool.h"

namespace orlax {

void AlphaAnimationTool::Init(const Ref<CanvasGroup>& p_group, Curve p_curve, float p_totalAnimTime,
                              bool p_isAnimClamp) {
  AnimationTool::Init(std::move(p_curve), p_totalAnimTime);
  _canvasGroupToAnimate = p_group;
  _isAnimClamp = p_isAnimClamp;
}

void AlphaAnimationTool::Animate(const float& p_start, const float& p_end, float p_share) {
  // The clamp holds back only the value that is set. The base compares the curve's own share with
  // 1, so a share of 1.2 sets the end value here but doesn't finish the animation.
  _canvasGroupToAnimate->SetAlpha(LerpUnclamped(p_start, p_end, _isAnimClamp ? Clamp01(p_share) : p_share));
}

void ColorAnimationTool::Init(const Ref<Picture>& p_image, Curve p_curve, float p_totalAnimTime, bool p_isAnimClamp) {
  AnimationTool::Init(std::move(p_curve), p_totalAnimTime);
  _imageToAnimate = p_image;
  _isAnimClamp = p_isAnimClamp;
}

void ColorAnimationTool::Animate(const Color& p_start, const Color& p_end, float p_share) {
  _imageToAnimate->SetColor(LerpUnclamped(p_start, p_end, _isAnimClamp ? Clamp01(p_share) : p_share));
}

void RotateAnimationTool::Init(const Ref<SceneObject>& p_object, Curve p_curve, float p_totalAnimTime) {
  AnimationTool::Init(std::move(p_curve), p_totalAnimTime);
  _rectTransformToAnimate = p_object;
}

void RotateAnimationTool::Animate(const float& p_start, const float& p_end, float p_share) {
  // The angles are blended as plain numbers, not the short way round: from 350 to 10, halfway is
  // 180.
  _rectTransformToAnimate->SetLocalEulerAngles({0, 0, Lerp(p_start, p_end, p_share)});
}

void Vector2AnimationTool::Init(const Ref<Rectangle>& p_element, Curve p_curve, float p_totalAnimTime,
                                AnimType p_animType) {
  AnimationTool::Init(std::move(p_curve), p_totalAnimTime);
  _rectTransformToAnimate = p_element;
  _animType = p_animType;
}

void Vector2AnimationTool::Animate(const Vector2& p_start, const Vector2& p_end, float p_share) {
  Rectangle& element = *_rectTransformToAnimate;
  // A curve may overshoot: from x 0 to 100, a share of 1.1 makes both.x 100 and beyond.x 110.
  const Vector2 both = Lerp(p_start, p_end, p_share), beyond = LerpUnclamped(p_start, p_end, p_share);
  const auto flat = [](float p_x, float p_y) { return Vector3(p_x, p_y, 0); };
  switch (_animType) {
    case AnimType::pos:
      return element.Object().SetPosition(flat(both.x, both.y));
    case AnimType::posX:
      return element.Object().SetPosition(flat(beyond.x, p_start.y));
    case AnimType::posY:
      return element.Object().SetPosition(flat(p_start.x, beyond.y));
    case AnimType::localPos:
      return element.Object().SetLocalPosition(flat(both.x, both.y));
    case AnimType::localPosX:
      return element.Object().SetLocalPosition(flat(beyond.x, p_start.y));
    case AnimType::localPosY:
      return element.Object().SetLocalPosition(flat(p_start.x, beyond.y));
    // Unlike posX, this takes y from the end: from (0, 5) to (10, 8), halfway is (5, 8).
    case AnimType::clampedPos:
      return element.Object().SetPosition(flat(both.x, p_end.y));
    case AnimType::anchoredPos:
      return element.SetAnchoredPosition(both);
    case AnimType::anchoredPosX:
      return element.SetAnchoredPosition({beyond.x, p_end.y});
    case AnimType::clampedAnchoredPos:
      return element.SetAnchoredPosition({both.x, p_end.y});
    case AnimType::anchorMin:
      return element.SetAnchorMin(both);
    case AnimType::anchorMax:
      return element.SetAnchorMax(both);
    case AnimType::sizeDelta:
      return element.SetSizeDelta(beyond);
    case AnimType::sizeDeltaX:
      return element.SetSizeDelta({beyond.x, p_end.y});
    // The width is the final one from the first frame on: from (100, 20) to (200, 60), halfway is
    // (200, 40).
    case AnimType::sizeDeltaY:
      return element.SetSizeDelta({p_end.x, beyond.y});
    case AnimType::clampedSizeDelta:
      return element.SetSizeDelta({both.x, p_end.y});
    case AnimType::localScale:
      return element.Object().SetLocalScale(flat(both.x, both.y));
  }
}

}  // namespace orlax
