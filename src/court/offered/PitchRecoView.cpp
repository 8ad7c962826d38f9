/*
 * Drives the views that ask for a scan: clicks are passed on as the events of the base class, and
 * the fuller view switches between pages. Changing the page does not make the root visible;
 * ShowStartPRView does both.
 */
#include "court/offered/PitchRecoView.h"

#include "engine/interface/Button.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

void PitchRecoView::OnWake() {
  _ButtonScan->Clicked.Add(*this, &PitchRecoView::OnTakePhotoClicked);
  Hide();
}

void PitchRecoView::Show() {
  _Root->SetActive(true);
}
void PitchRecoView::Hide() {
  _Root->SetActive(false);
}

void TemplatePitchRecoView::OnWake() {
  // Without the base call the first button would stay unconnected and the view would not begin
  // hidden.
  PitchRecoView::OnWake();
  _ButtonScanAgain->Clicked.Add(*this, &TemplatePitchRecoView::OnTakePhotoClicked);
}

void TemplatePitchRecoView::ShowPage(const Ref<SceneObject>& p_page) {
  for (const auto& page : {_ButtonPage, _WaitForResponsePage, _SuccessPage, _FailPage}) page->SetActive(page == p_page);
}

void TemplatePitchRecoView::ShowStartPRView() {
  ShowPage(_ButtonPage);
  Show();
}

void TemplatePitchRecoView::ShowPRSuccessView(Callback<> p_callback) {
  ShowPage(_SuccessPage);
  CallAfter(2, std::move(p_callback));
}

void TemplatePitchRecoView::ShowPRFailedView(FailDescription p_reason) {
  _FailClient->SetActive(p_reason == FailDescription::ErrorClient);
  _FailServer->SetActive(p_reason == FailDescription::ErrorServer);
  // ErrorCPUImage shares the text for Timeout, so each of the four reasons shows exactly one text.
  _FailTimeout->SetActive(p_reason == FailDescription::Timeout || p_reason == FailDescription::ErrorCPUImage);
  ShowPage(_FailPage);
}

}  // namespace orlax
