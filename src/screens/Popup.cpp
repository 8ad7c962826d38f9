/*
 * Builds the popup's objects with a local template, hands them to the controller, and then gives
 * the controller its list of messages, one for each reason why something can't be shown. There is
 * a single card for all of them: its icon, title, description and button text are placeholders
 * that an entry of the list replaces.
 */
#include "screens/Popup.h"

#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/PopupController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

PopupController& AddPopup(SceneObject& p_screen, int p_order) {
  // The order is captured by reference, which holds because the template runs below, before this
  // function returns. It must not be kept for later.
  const Template<PopupController> popup("Popup", [&](SceneObject& p_root, PopupController& p_popup) {
    SceneObject& room = ScreenOn(p_root, p_order, Paint::Night);  // takes all touches
    p_popup._CanvasGroup = p_root.AddComponent<CanvasGroup>();
    // Built invisible, so that adding the popup to a screen doesn't darken it at once.
    p_popup._CanvasGroup->SetAlpha(0);
    const auto ground = p_root.GetComponent<Picture>();
    ground->SetColor(Paint::Night.WithAlpha(0.74f));
    ground->SetTouchTarget(true);

    SceneObject& card = Column(room, {.ground = Ground::Card, .pad = 20, .gap = 12, .width = 316});
    PlaceAt(card, Spot::MiddleCentre);
    SceneObject& top = Row(card, {.align = Spot::MiddleCentre});
    SceneObject& disc = Row(top, {.ground = Ground::Raised, .align = Spot::MiddleCentre});
    SetSize(disc, 52, 52);
    // Half of 52, so the square becomes a disc.
    disc.GetComponent<Picture>()->SetCornerRadius(26);
    p_popup._Icon = Icon(disc, Icons::Info, 24, Paint::Accent);
    const auto text = [&](Type p_type, Paint p_paint) {
      Label& label = Text(card, p_type, p_paint);
      label.SetAlignment({TextRow::Middle, TextColumn::Centre});
      return Ref(label);
    };
    p_popup._Title = text(Type::Title, Paint::Ink);
    p_popup._Description = text(Type::Body, Paint::Soft);
    p_popup._GotItBtn = TextButton(card, Press::Main, "Popup_Button");
    // While one is offline it only says what is waited for, which has to be read.
    p_popup._GotItBtn->entries[0].disabledColor = Paint::Raised;
    p_popup._GotItBtn->entries[1].disabledColor = Paint::Soft;
    p_popup._BtnTxt = p_popup._GotItBtn->Object().GetComponentInTree<Label>(true);
  });
  PopupController& made = popup(p_screen);
  const auto add = [&](AvailablePopup p_id, const IconShape& p_icon, int p_priority, const char* p_button) {
    // The text keys come from the enumerator's name: Offline gives "Popup_Offline_Title" and
    // "Popup_Offline_Desc". Renaming an enumerator therefore needs new translation keys too.
    const std::string key = "Popup_" + std::string(NameOf(p_id));
    made._AvailableInitInfos.push_back({p_id, p_icon, key + "_Title", key + "_Desc", p_button, p_priority});
  };
  add(AvailablePopup::ThreeDStat, Icons::Statistics, 0, "Popup_Button");
  add(AvailablePopup::Tracking, Icons::Users, 1, "Popup_Button");
  add(AvailablePopup::TrackingAndTimeline, Icons::Statistics, 2, "Popup_Button");
  add(AvailablePopup::Suspended, Icons::Clock, 3, "Popup_Button");
  add(AvailablePopup::Offline, Icons::Offline, 4, "Popup_Offline_Button");
  return made;
}

}  // namespace orlax
