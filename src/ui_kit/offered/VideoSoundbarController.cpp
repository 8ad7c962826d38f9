/*
 * Runs the sound controls of a video and the arrow that slides in at the edge. Clicks and slider
 * moves go out as events; the mute state comes back through `OnMuteStateChanged`, which sets the
 * slider and the icon to match. The slider bar remembers the volume from before muting, so that
 * unmuting can return to it. Unfolding and sliding run as tweens, and each new one kills the one
 * before it.
 */
#include "ui_kit/offered/VideoSoundbarController.h"

#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Slider.h"
#include "ui_kit/controls/GlassesPlatformManager.h"

namespace orlax {

void VideoSoundbarController::Init(float p_initialVolume) {
  _MuteButton->Clicked.Add(*this, [this] { ToggleMuteClicked.Raise(); });
  UpdateVolumeIcon(p_initialVolume);
}

void VideoSoundbarController::UpdateVolumeIcon(float p_volume) {
  // Ranges may share an end, where the earlier entry wins. A volume that falls into no range
  // leaves the icon as it was.
  const auto icon = std::ranges::find_if(_VolumeSprites, [&](const VolumeIconSetting& p_setting) {
    return p_setting.low <= p_volume && p_volume <= p_setting.high;
  });
  if (icon != _VolumeSprites.end()) _VolumeIconImage->SetSprite(icon->icon);
}

// --- With a slider

void VideoSliderSoundbarController::Init(float p_initialVolume) {
  VideoSoundbarController::Init(p_initialVolume);
  // Set silently and before listening, so the initial volume is not reported as a change made by
  // the person.
  _VolumeSlider->SetValueWithoutNotify(p_initialVolume);
  _VolumeSlider->Changed.Add(*this, &VideoSliderSoundbarController::OnVolumeChanged);
  // The slider takes the fingers that come down on it.
  auto& touches = _VolumeSlider->Object().GetOrAddComponent<PointerTrigger>();
  touches.Pressed.Add(*this, &VideoSliderSoundbarController::OnPointerDown);
  touches.Released.Add(*this, &VideoSliderSoundbarController::OnPointerUp);
  ShowHideAnim(false, 0);
}

void VideoSliderSoundbarController::ShowHideAnim(bool p_show, float p_delay) {
  constexpr float openHeight = 235, closedHeight = 40;
  SceneObject& unfolded = _BackgroundGraphic->Object();
  // Has to be active before it fades in; when folding, it is switched off only once the fade has
  // ended.
  if (p_show) unfolded.SetActive(true);
  // A pointer that comes back during the hide delay stops the pending fold here, before it can
  // close the bar.
  _animTween.Kill();
  _animTween = Sequence()
                   .Wait(p_delay)
                   .Append(Tween::To(*GetComponent<Rectangle>(), Animated::Height, p_show ? openHeight : closedHeight,
                                     _animDuration)
                               .With(Ease::OutQuart))
                   .Join(Tween::To(*_BackgroundGraphic, Animated::Alpha, p_show ? 1.0f : 0.0f, _animDuration)
                             .With(Ease::OutQuart));
  if (!p_show) _animTween.OnDone(unfolded, [&unfolded] { unfolded.SetActive(false); });
}

void VideoSliderSoundbarController::OnPointerEnter(const PointerEvent& p_event) {
  SoundbarHoverEvent.Raise();
  if (const auto glasses = GlassesPlatformManager::Instance()) glasses->Vibrations(p_event.pointer, 0.2f, 0.1f);
  ShowHideAnim(true, 0);
}

void VideoSliderSoundbarController::OnPointerExit(const PointerEvent&) {
  ShowHideAnim(false, _HideDelay);
}

void VideoSliderSoundbarController::OnPointerDown(const PointerEvent&) {
  VolumeBeginChangeEvent.Raise(_VolumeSlider->Value());
}

void VideoSliderSoundbarController::OnPointerUp(const PointerEvent&) {
  VolumeEndChangeEvent.Raise(_VolumeSlider->Value());
}

void VideoSliderSoundbarController::OnVolumeChanged(float p_volume) {
  // Reaching zero counts as a wish to mute and raises no `VolumeChangedEvent`; when already muted
  // there is nothing left to ask for.
  if (p_volume <= 0) {
    if (_isMuted) return;
    ToggleMuteClicked.Raise();
  } else {
    // Tells `OnMuteStateChanged` to keep the slider's value instead of the remembered one. It
    // holds only during the event, so the listener has to report the new state before `Raise`
    // returns.
    _applyUnmuteFromDrag = true;
    if (_isMuted) ToggleMuteClicked.Raise();
    _applyUnmuteFromDrag = false;
    VolumeChangedEvent.Raise(p_volume);
  }
  UpdateVolumeIcon(p_volume);
}

void VideoSliderSoundbarController::OnMuteStateChanged(bool p_isMuted) {
  _isMuted = p_isMuted;
  if (p_isMuted) {
    // Muting at 0.6 stores 0.6 before the slider drops to 0, and unmuting by the button restores
    // it. If the slider already stood at 0, unmuting goes to full volume instead of staying
    // silent.
    _lastVolumeBeforeMute = _VolumeSlider->Value();
  } else if (_applyUnmuteFromDrag) {
    _lastVolumeBeforeMute = _VolumeSlider->Value();  // the finger has chosen
  } else if (_lastVolumeBeforeMute <= 0) {
    _lastVolumeBeforeMute = 1;
  }
  const float volume = p_isMuted ? 0 : _lastVolumeBeforeMute;
  // With a notification, unmuting would come back through `OnVolumeChanged` and raise
  // `VolumeChangedEvent`.
  _VolumeSlider->SetValueWithoutNotify(volume);
  UpdateVolumeIcon(volume);
}

// --- The arrow

void HiddenArrowController::OnStart() {
  // Must be read before the arrow is moved to 0, as it is the place that `StartAnim` later slides
  // it to.
  _shownX = _ArrowRect->AnchoredPosition().x;
  _ArrowRect->SetAnchoredPosition({0, _ArrowRect->AnchoredPosition().y});
  _ArrowRect->GetComponent<CanvasGroup>()->SetAlpha(0);
}

void HiddenArrowController::StartAnim(bool p_show) {
  // Stores the new state and compares it with the old one in a single step; asking for the same
  // state again does not restart the animation.
  if (p_show == std::exchange(_isArrowVisible, p_show)) return;
  constexpr float rollBackAnimationTime = 0.4f;
  const Vector2 place{p_show ? _shownX : 0, _ArrowRect->AnchoredPosition().y};
  CanvasGroup& group = *_ArrowRect->GetComponent<CanvasGroup>();
  _animation.Kill();
  _animation = Sequence()
                   .Append(Tween::To(*_ArrowRect, Animated::AnchoredPosition, place, rollBackAnimationTime))
                   .Join(Tween::To(group, Animated::Alpha, p_show ? 1.0f : 0.0f, rollBackAnimationTime));
}

}  // namespace orlax
