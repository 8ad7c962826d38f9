/*
 * Provides the template of a view in which runs are drawn as growing lines on the field, each with
 * a dot and a ball at its tip. The outer template builds the view, the parent of the runs and a
 * canvas for the signs. The inner one, kept by the controller, makes a single run: its line
 * belongs to the field, its tip to the canvas.
 */
#include "engine/render/LineRenderer.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/RushingLeaders.h"
#include "multisport/statistics/StatisticsView.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

Template<VisualizationController> RushingLeadersTemplate() {
  return {"RushingLeaders", [](SceneObject& p_root) -> VisualizationController& {
            auto& visu = p_root.AddComponent<VisualizationControllerTeamRushDuo>();
            // All of the field: teams change ends, and the runs lie where they were.
            visu._View = AddView(p_root, {{-40, 72, -104}, {-5, 0, -12}, 30}, {{-80, 110, 0}, {-10, 0, 0}, 17});
            AddPlaceholder(visu);
            visu._RushTransform = SceneObject::Create("Runs", &p_root);
            constexpr int behindPanels = -10;
            const Ref<SceneObject> screen(ScreenOn(SceneObject::Create("Signs", &p_root), behindPanels));
            // Holds the canvas by a Ref of its own, because this lambda is stored and can run
            // after the outer one has returned.
            visu._RushControllerTemplate = {"Run", [screen](SceneObject& p_run, RushController& p_view) {
                                              constexpr float dot = 13;
                                              // Set first, since AddBall reads it below.
                                              p_view._scoringColor = Color::Hex(0x6aff71);
                                              GrowingLine& trail = AddGrowingLine(p_run, 0.5f, 1.5f);
                                              trail._Line->SetFlat(true);
                                              p_view._Trail = trail;
                                              SceneObject& tip = AddTip(trail, *screen, dot);
                                              p_view._Circle = tip.AddComponent<Picture>();
                                              // Half of 13 is 6.5, which makes the square picture
                                              // a circle.
                                              p_view._Circle->SetCornerRadius(dot / 2);
                                              p_view._Circle->SetBorder(2, Color::Hex(0x0a101c));
                                              SceneObject& ball = CreateRectangle("Ball", &tip).Object();
                                              // Larger than the dot of 13 that is its parent, so
                                              // the ball is not confined to it.
                                              ball.FindComponent<Rectangle>()->SetSize(Vector2{24, 24});
                                              AddBall(ball, p_view._scoringColor);
                                              p_view._Ball = ball;
                                            }};
            p_root.SetActive(false);  // until it is shown
            return visu;
          }};
}

}  // namespace orlax
