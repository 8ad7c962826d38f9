/*
 * Fills a single popup from a table of icons and text keys, and fades it in or out. Show and Hide
 * set the current popup and its priority before Fade raises ShownChanged, so a listener that asks
 * Shown() reads the new state.
 */
#include "tennis_experience/PopupController.h"

#include <algorithm>
#include <utility>

#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pictogram.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"

namespace orlax {

void PopupController::OnStart() {
  _GotItBtn->Clicked.Add(*this, &PopupController::OnButtonClicked);
}

void PopupController::Show(AvailablePopup p_id, Callback<> p_action) {
  // An id that isn't in the table is ignored. An equal priority replaces what is shown. With
  // nothing shown the current priority is -1, so a popup of priority 0 gets through.
  const auto infos = std::ranges::find(_AvailableInitInfos, p_id, &InitInfos::Id);
  if (infos == _AvailableInitInfos.end() || infos->Priority < _currentPriority) return;
  _currentPopup = p_id;
  _currentPriority = infos->Priority;
  _callbackButton = std::move(p_action);
  // Only the network can end being offline.
  p_id == AvailablePopup::Offline ? _GotItBtn->DisableButton() : _GotItBtn->EnableButton();
  const auto write = [](const Ref<Label>& p_label, const std::string& p_key) {
    p_label->Object().GetOrAddComponent<MivoLocalizedRichText>().SetTranslationName(p_key);
  };
  write(_Title, infos->Title);
  write(_Description, infos->Description);
  write(_BtnTxt, infos->ButtonText);
  _Icon->SetIcon(infos->Icon);
  Fade(true);
}

void PopupController::Hide(AvailablePopup p_id) {
  if (p_id == AvailablePopup::None || p_id != _currentPopup) return;
  _currentPopup = AvailablePopup::None;
  _currentPriority = -1;
  Fade(false);
}

void PopupController::OnButtonClicked() {
  // The id is kept before the action runs, because the action may show another popup. Hide then
  // finds a different current id and leaves the new one open.
  const AvailablePopup shown = _currentPopup;
  std::exchange(_callbackButton, {})();
  Hide(shown);
}

void PopupController::Fade(bool p_show) {
  constexpr float seconds = 0.3f;
  _fade.Kill();
  _CanvasGroup->SetInteractable(p_show);
  _fade = Tween::To(*_CanvasGroup, Animated::Alpha, p_show ? 1 : 0, seconds);
  ShownChanged.Raise();
}

}  // namespace orlax
