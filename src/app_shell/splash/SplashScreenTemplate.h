#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace orlax {

class AnimatorHelper;

/// The animated logo at the start.
class SplashScreenTemplate final : public Component {
 public:
  // Set by the template
  Ref<SceneObject> Root;  // what is shown and hidden
  Ref<orlax::AnimatorHelper> AnimatorHelper;
  std::string StartAnimName;  // states of the animator; an empty one shows or hides at once
  std::string ExitAnimName;

  void Show(bool p_anim, Callback<> p_onAnimDone = {});
  /// Without an animation it calls back first, and is hidden then.
  void Hide(bool p_anim, Callback<> p_onAnimDone = {});
};

/// The logos that there are, by mode.
struct SplashScreenTemplatesAsset {
  struct SplashScreenInfos {
    std::string Mode;  // "one-logo"
    orlax::Template<SplashScreenTemplate> Template;
  };
  std::vector<SplashScreenInfos> SplashScreensInfoList;
};

}  // namespace orlax
