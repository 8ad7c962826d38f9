/*
 * Builds two overlays for lost tracking and hands them to a TrackingErrorController: a small sign
 * with a ring, and a message that fills the screen on a dark ground. Both start transparent and
 * inactive. The controller receives the canvas group of each, through which it can reach and fade
 * them, and both use the caller's screen order.
 */
#include "screens/TrackingLoss.h"

#include "app_shell/splash/LogoRing.h"
#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/TrackingErrorController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

TrackingErrorController& AddTrackingLoss(SceneObject& p_screen, int p_order) {
  // The lambda captures p_order by reference, which holds only because the template is run below,
  // before this function returns. A template that is kept would need a copy.
  const Template<TrackingErrorController> loss(
      "Tracking loss", [&](SceneObject& p_root, TrackingErrorController& p_loss) {
        SceneObject& waiting = ScreenOn(SceneObject::Create("Loading", &p_root), p_order);
        auto& ground = CreateElement<Picture>("Sign", &waiting);
        ground.SetColor(Paint::Night.WithAlpha(0.8f));
        ground.SetCornerRadius(28);
        SetSize(ground, 56, 56);
        PlaceAt(ground, Spot::MiddleCentre);
        auto& ring = CreateElement<LogoRing>("Ring", &ground.Object());
        ring.SetBallColor(Paint::Accent);
        SetSize(ring, 30, 30);
        PlaceAt(ring, Spot::MiddleCentre);
        p_loss._LoadingSign = ground.Object().AddComponent<CanvasGroup>();
        p_loss._LoadingSign->SetAlpha(0);
        ground.Object().SetActive(false);

        SceneObject& screen = SceneObject::Create("Message", &p_root);
        SceneObject& room = ScreenOn(screen, p_order, Paint::Night);
        // Replaces the colour passed to ScreenOn, so that 22% of the court still comes through.
        screen.GetComponent<Picture>()->SetColor(Paint::Night.WithAlpha(0.78f));
        p_loss._CanvasGroupRoot = screen.AddComponent<CanvasGroup>();
        p_loss._CanvasGroupRoot->SetAlpha(0);
        screen.SetActive(false);

        SceneObject& column = Column(room, {.gap = 8, .align = Spot::MiddleCentre});
        PlaceAt(column, Spot::MiddleCentre);
        auto& mark = CreateElement<LogoRing>("Mark", &column);
        mark.SetColor(Paint::Soft);
        mark.SetBallColor(Paint::Accent);
        SetSize(mark, 46, 46);
        Text(column, Type::Title, "Error_Tracking_Title");
        Text(column, Type::Body, "Error_Tracking_Desc", Paint::Soft);
        SceneObject& row = Row(column, {.pad = {0, 8}, .gap = 5, .align = Spot::MiddleCentre});
        Text(row, Type::Plain, "Error_Tracking_Loading");
        WaitingDots(row, 5);
      });
  return loss(p_screen);
}

}  // namespace orlax
