/*
 * Fills the pin of one shot and switches its parts on or off. Show places the pin, then three
 * writers each fill one part from the same infos and set whether it is active. Show reads those
 * switches back to decide whether the layout is refreshed and Shown is raised, so the writers have
 * to run first.
 */
#include "tennis_experience/marks/ShotPinController.h"

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/text/RichText.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/TranslateNumber.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

// "0" is the default of Speed, so it means the same as an empty text: no speed known.
bool HasSpeed(const ShotPinInfos& p_infos) {
  return !p_infos.Speed.empty() && p_infos.Speed != "0";
}

/// With a unit in small letters.
std::string SpeedOf(const ShotPinInfos& p_infos) {
  return p_infos.Speed + "<size=4>" + RichText::Escape(TranslateUnit(" mph")) + "</size>";
}

}  // namespace

void ShotPinController::Show(const ShotPinInfos& p_infos) {
  Object().SetActive(false);  // what moves at its appearance starts again
  Object().SetActive(true);
  // The squared length is compared, so a pin at exactly (0, 0) loses only what stands on the
  // court. A place of (0.001, 0) gives 1e-6 and still counts.
  PinRoot->SetActive(Dot(p_infos.Pos, p_infos.Pos) >= 1e-10f);
  Object().SetLocalPosition({p_infos.Pos.x, 0, p_infos.Pos.y});
  ShowHeading(p_infos);
  ShowBadge(p_infos);
  ShowOutcome(p_infos);
  const bool isAnythingTold = Part2->IsActiveSelf() || Part3->IsActiveSelf() || Part4->IsActiveSelf();
  LayoutGroupsHelper->Object().SetActive(isAnythingTold);
  // With nothing told, Shown isn't raised, though the object itself stays active.
  if (!isAnythingTold) return;
  LayoutGroupsHelper->Refresh();
  Shown.Raise();
}

void ShotPinController::Hide() {
  Object().SetActive(false);
}

void ShotPinController::ShowHeading(const ShotPinInfos& p_infos) {
  if (p_infos.IsServe()) {
    // An unknown serve outranks the other two flags, and a second serve is what remains.
    const char* key = p_infos.IsUnknownServe ? "Shot_Pin_Serve"
                      : p_infos.IsFirstServe ? "Shot_Pin_1st_Serve"
                                             : "Shot_Pin_2nd_Serve";
    std::string heading = Translate(key);
    if (!p_infos.ShotEffect.empty()) heading += " | " + Translate(p_infos.ShotEffect);
    Write(*TextPart2, heading);
  } else {
    // Other shots have their speed up here, because their badge is taken by the hand.
    WriteRich(*TextPart2, HasSpeed(p_infos) ? SpeedOf(p_infos) : "");
  }
  Part2->SetActive(p_infos.IsServe() || HasSpeed(p_infos));
}

void ShotPinController::ShowBadge(const ShotPinInfos& p_infos) {
  // The same label and picture serve one shot after another, so colour and font size are set in
  // both cases.
  TextPart3->SetColor(p_infos.IsFault ? Color::White() : Color::Black());
  ImagePart3->SetColor(p_infos.IsFault ? RedColor : WhiteColor);
  if (p_infos.IsServe()) {
    TextPart3->SetFontSize(7);
    WriteRich(*TextPart3, SpeedOf(p_infos));
    Part3->SetActive(HasSpeed(p_infos));
  } else {
    TextPart3->SetFontSize(5.5f);
    if (!p_infos.ShotHand.empty()) Write(*TextPart3, Translate(p_infos.ShotHand));
    Part3->SetActive(!p_infos.ShotHand.empty());
  }
}

void ShotPinController::ShowOutcome(const ShotPinInfos& p_infos) {
  // An unknown serve is left out here: it can't be told as an ace, but it can be told as a winner.
  // Ace comes before fault, and fault before winner.
  const bool isKnownServe = p_infos.IsFirstServe || p_infos.IsSecondServe;
  const char* outcome = nullptr;
  if (isKnownServe && p_infos.IsAce) {
    outcome = "Shot_Pin_Ace";
  } else if (p_infos.IsFault) {
    outcome = p_infos.IsServe() ? "Shot_Pin_Serve_Fault" : "Shot_Pin_Fault";
  } else if (!isKnownServe && p_infos.IsWinner) {
    outcome = "Shot_Pin_Winner";
  }
  Part4->SetActive(outcome != nullptr);
  if (!outcome) return;
  Write(*TextPart4, Translate(outcome));
  TextPart4->SetColor(p_infos.IsFault ? RedColor : WhiteColor);
}

}  // namespace orlax
