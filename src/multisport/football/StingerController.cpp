/*
 * Fills the goal stinger and moves it in and out. SetStingerText has to come first, since
 * ShowStinger only animates what the labels already hold. The sequence calls HideStinger at its
 * end, and a caller may do so earlier. IsShown turns false as soon as the fade out begins, not
 * when it is over.
 */
#include "multisport/football/StingerController.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

constexpr float s_fade = 0.2f;  // seconds

void StingerController::SetStingerText(const std::string& p_playerName, int p_minute, bool p_isOwnGoal,
                                       const Color& p_color) {
  Write(*_StingerPlayerName, p_playerName);
  _StingerTime->SetText(std::to_string(p_minute) + "'");
  _StingerOwnGoal->Object().SetActive(p_isOwnGoal);
  for (const auto& text : {_StingerOwnGoal, _StingerPlayerName, _StingerTime}) text->SetColor(InkOn(p_color));
  _ScorerGround->SetColor(p_color);
  for (const auto& rim : _Rims) rim->SetColor(p_color);
}

void StingerController::ShowStinger() {
  // A fade out that is still running would otherwise switch the root off at its end.
  Tween::KillAllOf(*_Root);
  _Root->Object().SetActive(true);
  IsShown.SetValue(true);
  Tween::To(*_Root, Animated::Alpha, 1, s_fade).From(0);
  _stingerSequence.Kill();
  const auto slide = [&](Rectangle& p_panel, float p_offset) {
    // Each panel crosses the middle, from p_offset to -p_offset. Both take _animDuration, so the
    // one with the larger offset moves faster.
    return Tween::To(p_panel, Animated::AnchoredPosition, {-p_offset, 0}, _animDuration)
        .From({p_offset, 0})
        .With(_CircOutInCurve);
  };
  _stingerSequence = Sequence()
                         .Append(slide(*_PanelBackground, _backgroundOffset))
                         .Join(slide(*_PanelInformation, _informationOffset))
                         .OnDone(*this, &StingerController::HideStinger);
}

void StingerController::HideStinger() {
  _stingerSequence.Kill();
  IsShown.SetValue(false);
  Tween::KillAllOf(*_Root);
  Tween::To(*_Root, Animated::Alpha, 0, s_fade).OnDone(*this, [this] { _Root->Object().SetActive(false); });
}

}  // namespace orlax
