/*
 * Plays the logo's entrance and exit as animator states and tells the caller when each is over;
 * without an animation both happen within the call.
 */
#include "app_shell/splash/SplashScreenTemplate.h"

#include <utility>

#include "ui_kit/AnimatorHelper.h"

namespace orlax {

void SplashScreenTemplate::Show(bool p_anim, Callback<> p_onAnimDone) {
  Root->SetActive(true);
  if (p_anim && !StartAnimName.empty()) {
    AnimatorHelper->Play(StartAnimName, false, std::move(p_onAnimDone));
  } else {
    p_onAnimDone();
  }
}

void SplashScreenTemplate::Hide(bool p_anim, Callback<> p_onAnimDone) {
  if (p_anim && !ExitAnimName.empty()) {
    // Hidden after the exit state has played, or nobody would see it.
    const Callback<> done(*this, [this, p_onAnimDone] {
      Root->SetActive(false);
      p_onAnimDone();
    });
    AnimatorHelper->Play(ExitAnimName, false, done);
  } else {
    p_onAnimDone();
    Root->SetActive(false);
  }
}

}  // namespace orlax
