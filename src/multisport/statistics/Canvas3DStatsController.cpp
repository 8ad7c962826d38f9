/*
 * Fills the panel with a team and three figures, and moves it in and out. Two animations run
 * independently: `_counting` drives the figures through `SetCounterValues`, `_moving` slides and
 * fades the panel. Each is killed before its successor starts, so new figures can arrive during a
 * slide, and `Show` and `Hide` can interrupt each other.
 */
#include "multisport/statistics/Canvas3DStatsController.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Rectangle.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/statistics/DocumentNumber.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void Canvas3DStatsController::UpdateTeamInfo(const match::Team& p_team) {
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  // Any team other than the home team is taken for the away team.
  const bool isHome = infos.IsHomeTeam(p_team.id);
  Write(*_CountryName, isHome ? infos.HomeTeamName() : infos.AwayTeamName());
  _TeamColor->SetColor((isHome ? infos.Home : infos.Away).team);
  ImageLoaderHelper::CreateClubImage(*_CountryFlag, isHome);
}

void Canvas3DStatsController::UpdateCanvasStats(std::string_view p_titleKey, const Stat& p_right, const Stat& p_center,
                                                const Stat& p_left) {
  Write(*_StatsName, Translate(p_titleKey));
  const auto fill = [](CounterSlot& p_slot, const Stat& p_stat) {
    Write(*p_slot.name, Translate(p_stat.nameKey));
    p_slot.unit = p_stat.unit;
    const std::optional<float> number = DocumentNumber(p_stat.value);
    // Keeps the number within the range of `int`, outside which the conversion would be undefined:
    // 3e9 ends up as 1000000000.
    constexpr float largest = 1e9f;
    // Without this, a value that isn't a number would leave the target of the previous statistics
    // in place instead of showing "-".
    p_slot.targetValue.reset();
    if (number) p_slot.targetValue = static_cast<int>(std::nearbyint(std::clamp(*number, -largest, largest)));
  };
  fill(_Right, p_right);
  fill(_Center, p_center);
  fill(_Left, p_left);

  static const Curve s_easeOut({{0, 0, 0, 2.2f}, {1, 1, 0, 0}});
  _counting.Kill();
  // Writes the starting figures at once, so that the new names don't stand beside the old numbers
  // until the animation takes its first step.
  SetCounterValues(0);
  _counting = Tween::Run(*this, 0, 1, _AnimationDuration, &Canvas3DStatsController::SetCounterValues).With(s_easeOut);
}

void Canvas3DStatsController::SetCounterValues(float p_progress) {
  for (const CounterSlot* slot : {&_Right, &_Center, &_Left}) {
    if (!slot->targetValue) {
      slot->text->SetText("-");
      continue;
    }
    // A target of 12 reads 3 at a progress of 0.25 and 12 at 1. The clamp keeps the figure from
    // going past its target or below 0.
    const float value = static_cast<float>(*slot->targetValue) * std::clamp(p_progress, 0.0f, 1.0f);
    slot->text->SetText(std::to_string(std::lrint(value)) + slot->unit);  // halves go to the even neighbour
  }
}

void Canvas3DStatsController::Show(Callback<> p_done) {
  _isShown = true;
  _moving.Kill();
  SceneObject& panel = _PanelRoot->Object();
  if (!_ShowHideAnim) {
    panel.SetActive(true);
    p_done();
    return;
  }
  // Only a panel that is fully away starts transparent and from below. One caught while hiding is
  // still active, and turns back from where it is without a jump.
  if (!panel.IsActiveSelf()) {
    _PanelRootCanvasGroup->SetAlpha(0);
    _PanelRoot->SetAnchoredPosition({0, -_RiseSlideOffset});
    panel.SetActive(true);
  }
  _moving =
      Sequence()
          .Append(Tween::To(*_PanelRootCanvasGroup, Animated::Alpha, 1, _ShowHideAnimDuration).With(Ease::OutCubic))
          .Join(Tween::To(*_PanelRoot, Animated::AnchoredPosition, {}, _ShowHideAnimDuration).With(Ease::OutCubic))
          .OnDone(std::move(p_done));
}

void Canvas3DStatsController::Hide(Callback<> p_done) {
  _isShown = false;
  _moving.Kill();
  SceneObject& panel = _PanelRoot->Object();
  // An inactive panel has nothing to animate, so it is switched off and `p_done` runs immediately.
  if (!_ShowHideAnim || !panel.IsActive()) {
    panel.SetActive(false);
    p_done();
    return;
  }
  const Vector2 away{0, -_RiseSlideOffset};
  _moving =
      Sequence()
          .Append(Tween::To(*_PanelRootCanvasGroup, Animated::Alpha, 0, _ShowHideAnimDuration).With(Ease::InCubic))
          .Join(Tween::To(*_PanelRoot, Animated::AnchoredPosition, away, _ShowHideAnimDuration).With(Ease::InCubic))
          .OnDone(*this, [this, p_done] {
            // Waits for the end of the slide so that the panel stays visible on its way out. Being
            // inactive is also what makes the next animated `Show` start from below again.
            _PanelRoot->Object().SetActive(false);
            p_done();
          });
}

}  // namespace orlax
