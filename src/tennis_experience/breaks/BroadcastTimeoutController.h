#pragma once

#include <memory>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/maths/Gradient.h"
#include "engine/scene/Component.h"
#include "tennis_experience/breaks/BreakBroadcasterInfos.h"

namespace orlax {

class CanvasGroup;
class CustomHoverButton;
class Label;
class Picture;
class Rectangle;
class Texture;

/// The card that leads to the broadcaster during a break. It is seen only beside the live match, and waits meanwhile.
class BroadcastTimeoutController final : public Component {
 public:
  // Set by the template
  Ref<Rectangle> _Rt;  // moves up and down
  Ref<CanvasGroup> _BgCanvasGroup;
  Ref<Label> _Title, _TapToWatchTxt;
  Ref<CustomHoverButton> _BgButton, _CloseButton;  // the whole card; its end
  Ref<Picture> _BroadcasterLogo;
  std::shared_ptr<Texture> _BroadcasterPlaceHolder;
  Ref<Picture> _BackgroundBlur;  // takes the broadcaster's colour
  Ref<Picture> _LoopingBar;
  Gradient LoopingBarGradient;  // three colours or more
  Ref<Rectangle> _BarRt, _BarParentRt;

  Event<> OnCloseButtonClickedEvent;
  Event<bool> OnShowBroacastCardEvent;

  void Init();
  void DisplayBroadcast(const BreakBroadcasterInfos& p_infos);
  /// The break is over, or nobody wants the card.
  void EndBroadcast();
  void SetInfos(const BreakBroadcasterInfos& p_infos);

  bool IsShown() const { return _isShown; }

 private:
  static bool CanOpenBroadcast();
  /// What the present state of the screen asks for.
  void Refresh();
  void Open(bool p_open);
  void Show(bool p_show);
  void StartWave();
  void OpenPage();

  bool _isBroadcastActive = false;
  bool _isShown = false;
  float _startPositionY = 0;
  std::string _matchLink;
  Tween _openAnim, _showAnim, _waveAnim;
};

}  // namespace orlax
