/*
 * Shows a break's name or the broadcaster's on a moving band, fading between texts. Both kinds of
 * text go through SetText, which either fades the old one out first or brings the band up from
 * nothing. An empty text takes the band away.
 */
#include "tennis_experience/breaks/TimeoutsController.h"

#include "engine/interface/Label.h"
#include "tennis_experience/writing/FieldAnimTextAutoFit.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

constexpr float FADE_DURATION = 0.5f;

std::string DefaultText(BreakStatus p_status) {
  switch (p_status) {
    case BreakStatus::ChangeOver:
      return Translate("Breaktime_Changeover", "CHANGEOVER");
    case BreakStatus::Breaktime:
      return Translate("Breaktime_Breaktime", "IN-MATCH DELAY");
    case BreakStatus::Suspended:
      return Translate("Breaktime_Suspended", "SUSPENDED");
    case BreakStatus::EndOfSet:
      return Translate("Breaktime_EndOfSet", "END OF SET");
    default:
      return "";
  }
}

}  // namespace

void TimeoutsController::Init() {
  Object().SetActive(false);
  _timeoutAnimVisible = false;
}

void TimeoutsController::BreakAnimationHandle(BreakStatus p_status) {
  // ShowBroadcaster leaves this status alone, which is how ShowDefaultText can find its way back
  // to the break's name.
  _currentStatus = p_status;
  SetText(DefaultText(p_status));
}

void TimeoutsController::ShowBroadcaster(const std::string& p_name) {
  SetText(Translate("Breaktime_Broadcast_Base_3D") + " " + p_name);
}

// A visible band takes a second to change: 0.5 s out, the swap while nothing can be seen, 0.5 s
// in. A hidden band given an empty text stays as it is.
void TimeoutsController::SetText(const std::string& p_text) {
  _fade.Kill();
  if (_timeoutAnimVisible) {
    _fade = Tween::To(*_Text, Animated::Alpha, 0, FADE_DURATION).With(Ease::InOutSine).OnDone(*this, [this, p_text] {
      Change(p_text);
      _fade = Tween::To(*_Text, Animated::Alpha, 1, FADE_DURATION).With(Ease::InOutSine);
    });
  } else if (!p_text.empty()) {
    // The text goes in before the fade, and the band counts as visible from here on, even during
    // the 0.2 s wait.
    Change(p_text);
    _fade = Tween::To(*_Text, Animated::Alpha, 1, FADE_DURATION).From(0).With(Ease::InOutSine).After(0.2f);
  }
}

void TimeoutsController::Change(const std::string& p_text) {
  _AnimTxt->SetText(p_text);
  ShowAnim(!p_text.empty());
}

void TimeoutsController::ShowAnim(bool p_show) {
  Object().SetActive(p_show);
  _timeoutAnimVisible = p_show;
  if (!p_show) return;
  // Another width has the reference texts measured again: they may be set in other letters by now.
  _AnimTxt->targetTextWidth += 0.1f;
  _AnimTxt->Apply();
  // Taken back after Apply, or the width would grow by 0.1 with each text shown.
  _AnimTxt->targetTextWidth -= 0.1f;
}

}  // namespace orlax
