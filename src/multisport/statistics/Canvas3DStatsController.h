#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace orlax {

namespace match {
struct Team;
}
class CanvasGroup;
class Label;
class Picture;
class Rectangle;

/// The panel over a team's statistics: a title, the team, and three figures that count up.
///
///   _panel->UpdateTeamInfo(team);
///   _panel->UpdateCanvasStats("3DStats_LineBreaks", {"12", "3DStats_Around"}, {"7", "3DStats_Through"},
///                             {"5", "3DStats_Over"});
///   _panel->Show();
class Canvas3DStatsController final : public Component {
 public:
  struct Stat {
    std::string_view value;  // a number, rounded for the panel; "-" stands for anything else
    std::string_view nameKey;
    std::string_view unit = {};
  };
  struct CounterSlot {
    Ref<Label> text, name;
    std::string unit = {};
    std::optional<int> targetValue = 0;
  };

  // Set by the template
  bool _ShowHideAnim = true;
  Ref<Rectangle> _PanelRoot;  // covers its parent when it is shown
  Ref<CanvasGroup> _PanelRootCanvasGroup;
  float _ShowHideAnimDuration = 0.4f;
  float _RiseSlideOffset = 500;  // how far below its place it comes from
  Ref<Label> _StatsName, _CountryName;
  Ref<Picture> _CountryFlag;
  Ref<Picture> _TeamColor;
  CounterSlot _Right, _Center, _Left;
  float _AnimationDuration = 1.25f;

  void UpdateTeamInfo(const match::Team& p_team);
  void UpdateCanvasStats(std::string_view p_titleKey, const Stat& p_right, const Stat& p_center, const Stat& p_left);

  // Each ends the other where it is.
  void Show(Callback<> p_done = {});
  void Hide(Callback<> p_done = {});
  /// Not while it goes away.
  bool IsShown() const { return _isShown; }

 private:
  void SetCounterValues(float p_progress);

  Tween _counting, _moving;
  bool _isShown = false;
};

}  // namespace orlax
