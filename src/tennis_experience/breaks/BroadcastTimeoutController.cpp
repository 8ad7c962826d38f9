/*
 * Shows a card for the broadcaster during a break, with logo, colours and a link to the match's
 * page. Two conditions decide whether it is seen: a broadcast is active, set by DisplayBroadcast
 * and EndBroadcast, and the screen shows the match with the timeline closed. Refresh joins both
 * and runs whenever either may have changed. Sliding and fading are separate tweens: a card hidden
 * by the screen only fades, while the end of the broadcast also slides it down.
 */
#include "tennis_experience/breaks/BroadcastTimeoutController.h"

#include <algorithm>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Browser.h"
#include "tennis_experience/UIManager.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {
constexpr float OPEN_ANIM_DURATION = 0.4f;
constexpr float Y_CLOSED_OFFSET = 100;
constexpr float WAVE_ANIM_DURATION = 2.5f;
}  // namespace

// To be called once: it takes the present height as the open place before moving the card down, so
// a second call would take the closed place for the open one.
void BroadcastTimeoutController::Init() {
  _startPositionY = _Rt->AnchoredPosition().y;
  _Rt->SetAnchoredPosition({_Rt->AnchoredPosition().x, _startPositionY - Y_CLOSED_OFFSET});
  _BgCanvasGroup->SetAlpha(0);
  _BgCanvasGroup->SetInteractable(false);
  _Rt->Object().SetActive(false);
  // Only passes the click on; the card closes when the listener calls EndBroadcast.
  _CloseButton->Clicked.Add(*this, [this] { OnCloseButtonClickedEvent.Raise(); });
  _BgButton->Clicked.Add(*this, &BroadcastTimeoutController::OpenPage);
  const auto screen = UIManager::Instance();
  if (!screen) return;
  screen->UIModeChangedEvent.Add(*this, [this](UIMode) { Refresh(); });
  screen->OnTimelineShowHideClickedEvent.Add(*this, [this](bool, bool) { Refresh(); });
}

void BroadcastTimeoutController::OpenPage() {
  if (!_matchLink.empty()) Browser::Open(_matchLink);
}

void BroadcastTimeoutController::SetInfos(const BreakBroadcasterInfos& p_infos) {
  const bool hasLogo = !p_infos.logo.empty();
  _BroadcasterLogo->Object().SetActive(hasLogo);
  if (hasLogo) ImageLoaderHelper::CreateImage(*_BroadcasterLogo, p_infos.logo, _BroadcasterPlaceHolder);

  const Color color = p_infos.GetColor();
  _BackgroundBlur->SetColor(UnderInk(color));
  auto keys = LoopingBarGradient.ColorKeys();
  // Recolours at most the first three keys; further ones and the alpha keys keep what the gradient
  // was set up with.
  for (std::size_t i = 0; i < std::min<std::size_t>(3, keys.size()); ++i) keys[i].color = color;
  _LoopingBar->SetGradient(Gradient(keys, LoopingBarGradient.AlphaKeys()));

  Write(*_Title, hasLogo ? Translate("Breaktime_Broadcast_Base") + " " + p_infos.name
                         : Translate("Breaktime_Broadcast_No_Logo"));
  Write(*_TapToWatchTxt,
        Translate(hasLogo ? "Breaktime_Broadcast_Tap_To_Watch" : "Breaktime_Broadcast_Tap_To_Watch_No_Logo"));
  _matchLink = p_infos.url;
  // Without a link the invitation to tap is hidden, and OpenPage does nothing.
  _TapToWatchTxt->Object().SetActive(!_matchLink.empty());
}

void BroadcastTimeoutController::DisplayBroadcast(const BreakBroadcasterInfos& p_infos) {
  _isBroadcastActive = true;
  SetInfos(p_infos);
  Refresh();
}

void BroadcastTimeoutController::EndBroadcast() {
  if (!_isBroadcastActive) return;
  _isBroadcastActive = false;
  Refresh();
  // Also needed when the screen had hidden the card already: Refresh then changes nothing, and the
  // card would start the next broadcast from its open place.
  Open(false);
}

bool BroadcastTimeoutController::CanOpenBroadcast() {
  const auto screen = UIManager::Instance();
  return screen && screen->CurrentUIMode() == UIMode::Main && !screen->IsTimelineVisible();
}

// Opening the timeline fades the card out but leaves the broadcast active, so closing the timeline
// brings it back.
void BroadcastTimeoutController::Refresh() {
  const bool shows = _isBroadcastActive && CanOpenBroadcast();
  if (shows == _isShown) return;
  if (shows) Open(true);
  Show(shows);
}

void BroadcastTimeoutController::Open(bool p_open) {
  // With an open height of 40, the closed one is 40 - 100 = -60.
  const Vector2 place{_Rt->AnchoredPosition().x, _startPositionY - (p_open ? 0 : Y_CLOSED_OFFSET)};
  _openAnim.Kill();
  _openAnim = Tween::To(*_Rt, Animated::AnchoredPosition, place, OPEN_ANIM_DURATION).With(Ease::InOutSine);
}

void BroadcastTimeoutController::Show(bool p_show) {
  _isShown = p_show;
  if (p_show) {
    _Rt->Object().SetActive(true);
    StartWave();
  }
  _BgCanvasGroup->SetInteractable(p_show);
  _showAnim.Kill();
  _showAnim = Tween::To(*_BgCanvasGroup, Animated::Alpha, p_show ? 1 : 0, OPEN_ANIM_DURATION).With(Ease::InOutSine);
  // The object is switched off only when the fade has ended, or the card would vanish at once.
  if (!p_show) {
    _showAnim.OnDone(*this, [this] {
      _Rt->Object().SetActive(false);
      _waveAnim.Kill();
    });
  }
  OnShowBroacastCardEvent.Raise(p_show);
}

void BroadcastTimeoutController::StartWave() {
  // Half of both widths: with a parent of 300 and a bar of 100 the bar runs from -200 to 200. If
  // it is anchored at the centre, it lies just outside the parent at both ends, where the loop
  // jumps back.
  const float way = (_BarParentRt->Width() + _BarRt->Width()) / 2;
  _waveAnim.Kill();
  _waveAnim = Tween::To(*_BarRt, Animated::AnchoredPosition, {way, _BarRt->AnchoredPosition().y}, WAVE_ANIM_DURATION)
                  .From({-way, _BarRt->AnchoredPosition().y})
                  .With(Ease::Linear)
                  .Loop();
}

}  // namespace orlax
