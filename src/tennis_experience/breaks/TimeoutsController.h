#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class FieldAnimTextAutoFit;
class Label;

/// The band of moving text on the court that names the break, and who shows the match.
class TimeoutsController final : public Component {
 public:
  // Set by the template
  Ref<Label> _Text;  // fades
  Ref<FieldAnimTextAutoFit> _AnimTxt;

  void Init();
  /// Names the break, or goes away when there is none.
  void BreakAnimationHandle(BreakStatus p_status);
  void ShowBroadcaster(const std::string& p_name);
  /// Back to the name of the break.
  void ShowDefaultText() { BreakAnimationHandle(_currentStatus); }

  bool TimeoutAnimVisible() const { return _timeoutAnimVisible; }

 private:
  void SetText(const std::string& p_text);
  void ShowAnim(bool p_show);
  void Change(const std::string& p_text);

  BreakStatus _currentStatus = BreakStatus::None;
  bool _timeoutAnimVisible = false;
  Tween _fade;
};

}  // namespace orlax
