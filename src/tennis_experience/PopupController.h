#pragma once

#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/text/IconShape.h"
#include "foundation/QuillmarSingleton.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class CanvasGroup;
class CustomHoverButton;
class Label;
class Pictogram;

/// Says what isn't available now, one thing at a time. A request that is less important than what is on the screen is
/// dropped, and what was replaced doesn't come back.
///
///   PopupController::Instance()->Show(AvailablePopup::Suspended);
class PopupController final : public QuillmarSingleton<PopupController> {
 public:
  struct InitInfos {
    AvailablePopup Id = AvailablePopup::None;
    IconShape Icon;
    std::string Title, Description, ButtonText;  // keys of translations
    int Priority = 0;
  };

  // Set by the template
  std::vector<InitInfos> _AvailableInitInfos;
  Ref<CanvasGroup> _CanvasGroup;
  Ref<Pictogram> _Icon;
  Ref<Label> _Title, _Description, _BtnTxt;
  Ref<CustomHoverButton> _GotItBtn;

  /// What is on the screen has changed.
  Event<> ShownChanged;
  AvailablePopup Shown() const { return _currentPopup; }

  /// The action runs when the button is pressed.
  void Show(AvailablePopup p_id, Callback<> p_action = {});
  /// Does nothing when something else is shown.
  void Hide(AvailablePopup p_id);

  void OnStart() override;

 private:
  void OnButtonClicked();
  void Fade(bool p_show);

  AvailablePopup _currentPopup = AvailablePopup::None;
  int _currentPriority = -1;
  Callback<> _callbackButton;
  Tween _fade;
};

}  // namespace orlax
