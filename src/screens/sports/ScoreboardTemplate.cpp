/*
 * Builds the scoreboard of a game between two teams and puts it in the upper left corner of a
 * room. The upper row mirrors the teams around the score: crest, name, score, name, crest. Below
 * it are the timer and a badge for a suspended match. The view gets the references to fill in, and
 * shares its CanvasGroup with the controller.
 */
#include "screens/sports/ScoreboardTemplate.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/text/Font.h"
#include "screens/sports/TeamSignTemplate.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/kit/BadgeView.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_height = 36;

void AddCrest(Element p_row, TwoTeamsScoreboardView::Side& p_side) {
  // 36 - 8 = 28, which leaves 4 above and below, as much as the row's padding at the sides.
  const auto [ground, crest] = AddTeamCrest(p_row, s_height - 8);
  p_side.TeamColor = ground;
  p_side.TeamLogo = crest;
}

Label& AddScore(Element p_row) {
  Label& score = Text(p_row, Type::Score, Paint::OnAccent);
  score.SetFont(Fonts::Bold);
  return score;
}

}  // namespace

TwoTeamsScoreboardController& AddTwoTeamsScoreboard(SceneObject& p_room) {
  // Static, so the template is made at the first call and used again by later ones.
  static const Template<TwoTeamsScoreboardController> board(
      "Scoreboard", [](SceneObject& p_root, TwoTeamsScoreboardController& p_controller) {
        auto& view = p_root.AddComponent<TwoTeamsScoreboardView>();
        p_controller.View = view;
        ColumnOn(p_root, {.gap = 4, .align = Spot::UpperLeft});
        view._ScoreBoardCanvasGroup = p_controller.CanvasGroup = p_root.AddComponent<CanvasGroup>();

        SceneObject& teams =
            Row(p_root, {.ground = Ground::Night, .pad = {4, 0}, .gap = 7, .height = s_height, .keepsSides = true});
        AddCrest(teams, view._Home);
        view._Home.TeamCode = AddTeamName(teams);
        SceneObject& score = Row(teams, {.pad = {9, 0}, .gap = 4, .height = s_height, .align = Spot::MiddleCentre});
        score.AddComponent<Picture>().SetColor(Paint::Accent);
        view._Home.ScoreText = AddScore(score);
        // Made like the two scores, so that the colon has their type, font and colour. It needs no
        // reference, as its text stays.
        AddScore(score).SetText(":");
        view._Away.ScoreText = AddScore(score);
        view._Away.TeamCode = AddTeamName(teams);
        AddCrest(teams, view._Away);
        view._LayoutGroupsHelper = teams.AddComponent<LayoutGroupsHelper>();
        // Not drawn, as its object is inactive: it holds the words that a screen reader gets for
        // the whole row in place of the separate labels.
        Label& spoken = Text(teams, Type::Plain);
        spoken.Object().SetActive(false);
        view._Spoken = spoken;
        teams.AddComponent<AccessibilityElement>()._LabelOverride = spoken;

        SceneObject& below = Row(p_root, {.gap = 6, .height = 24});
        SceneObject& timer = Row(below, {.ground = Ground::Night, .pad = {10, 0}, .height = 24});
        view._TimerText = Text(timer, Type::Plain);
        view._LayoutGroupTimer = timer.AddComponent<LayoutGroupsHelper>();
        BadgeView& suspended = Badge(below);
        suspended.Show("Breaktime_Suspended", Paint::BreakPoint);
        view._SuspendedState = suspended.Object();
      });
  SceneObject& corner = Row(p_room);
  PlaceAt(corner, Spot::UpperLeft);
  TwoTeamsScoreboardController& controller = board(corner);
  constexpr float wayOut = 48;  // the button in the other corner
  // An empty neighbour 48 wide in the same row, which keeps a long board from reaching under that
  // button.
  SetSize(CreateRectangle("Way out", &corner), wayOut, 0);
  return controller;
}

}  // namespace orlax
