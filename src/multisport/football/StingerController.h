#pragma once

#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "foundation/Observable.h"

namespace orlax {

class CanvasGroup;
class Label;
class Picture;
class Rectangle;

/// The band that runs through the picture after a goal.
class StingerController final : public Component {
 public:
  // Set by the template
  Ref<CanvasGroup> _Root;
  Ref<Rectangle> _PanelBackground, _PanelInformation;  // slide through the picture, this one a little faster
  Ref<Label> _StingerOwnGoal, _StingerPlayerName, _StingerTime;
  Ref<Picture> _ScorerGround;
  std::vector<Ref<Picture>> _Rims;  // of the band
  Curve _CircOutInCurve;            // fast, slow, fast
  float _backgroundOffset = 800, _informationOffset = 1000;
  float _animDuration = 3;  // seconds

  Observable<bool> IsShown;

  /// The colour is that of the scorer's team.
  void SetStingerText(const std::string& p_playerName, int p_minute, bool p_isOwnGoal, const Color& p_color);
  void ShowStinger();
  void HideStinger();

 private:
  Tween _stingerSequence;
};

}  // namespace orlax
