#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/Pointers.h"
#include "engine/render/SpriteRenderer.h"

namespace orlax {

class Button;
class Picture;
class Rectangle;
class Slider;

/// The mute button of a video. It only says what the person wants; whoever plays the video decides, and reports it with
/// `OnMuteStateChanged`.
class VideoSoundbarController : public Component {
 public:
  /// The icon of a range of volumes, ends included.
  struct VolumeIconSetting {
    float low, high;
    Sprite icon;
  };
  Ref<Picture> _VolumeIconImage;
  std::vector<VolumeIconSetting> _VolumeSprites;  // the first that fits is shown
  Ref<Button> _MuteButton;

  Event<> ToggleMuteClicked;

  /// Once, when its parts are set.
  virtual void Init(float p_initialVolume);
  virtual void OnMuteStateChanged(bool p_isMuted) { UpdateVolumeIcon(p_isMuted ? 0.0f : 1.0f); }

 protected:
  void UpdateVolumeIcon(float p_volume);
};

/// The same with a slider that unfolds under the pointer.
class VideoSliderSoundbarController final : public VideoSoundbarController,
                                            public IPointerEnterHandler,
                                            public IPointerExitHandler,
                                            public IPointerDownHandler,
                                            public IPointerUpHandler {
 public:
  Ref<Picture> _BackgroundGraphic;  // of the unfolded bar; holds the slider
  Ref<Slider> _VolumeSlider;        // from 0 to 1
  float _HideDelay = 0.5f;
  float _animDuration = 0.2f;

  // A finger comes to the slider, moves it, and leaves it.
  Event<float> VolumeBeginChangeEvent;
  Event<float> VolumeChangedEvent;
  Event<float> VolumeEndChangeEvent;
  Event<> SoundbarHoverEvent;

  void Init(float p_initialVolume) override;
  void OnMuteStateChanged(bool p_isMuted) override;
  void OnPointerEnter(const PointerEvent& p_event) override;
  void OnPointerExit(const PointerEvent& p_event) override;
  void OnPointerDown(const PointerEvent& p_event) override;
  void OnPointerUp(const PointerEvent& p_event) override;

 private:
  void ShowHideAnim(bool p_show, float p_delay);
  void OnVolumeChanged(float p_volume);

  float _lastVolumeBeforeMute = 1;
  bool _isMuted = false;
  bool _applyUnmuteFromDrag = false;
  Tween _animTween;
};

/// An arrow at the edge that slides in while the video is hidden, and brings it back.
class HiddenArrowController final : public Component {
 public:
  Ref<Rectangle> _ArrowRect;  // stands where it is to be seen; needs a canvas group

  /// Hides it at once.
  void OnStart() override;
  void StartAnim(bool p_show);
  void OnPipHidden(bool p_isHidden) {
    if (p_isHidden) StartAnim(true);
  }

 private:
  float _shownX = 0;
  bool _isArrowVisible = false;
  Tween _animation;
};

}  // namespace orlax
