/*
 * Builds the basketball shot map: a camera view, the flights of the shots, and a screen of labels
 * with a sign for each team. The map's controller holds references to the flights, labels and
 * signs, and the root is already inactive while these are added.
 */
#include "engine/interface/Fitters.h"
#include "multisport/basketball/ShotFlights.h"
#include "multisport/basketball/ShotMap.h"
#include "screens/sports/BasketballTemplates.h"
#include "screens/sports/TeamSignTemplate.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

const Template<VisualizationController> BasketballShotMap(
    "ShotMap", [](SceneObject& p_root) -> VisualizationController& {
      auto& map = p_root.AddComponent<VisualizationControllerTeamShotmapBasketball>();
      p_root.SetActive(false);
      AddView(p_root, {{0, 22, -19.5f}, {0, 0, -0.6f}, 36}, {{-12, 32, 0}, {-1, 0, 0}, 23});
      map._ShotpinInfosAsset = {
          .ColorSuccess = Paint::Accent, .ColorMissed = Color::Hex(0xb9c7de), .DistForTrajectory = 6.4f};

      auto& flights = SceneObject::Create("Shots", &p_root).AddComponent<ShotFlights>();
      constexpr float rise = 16.5f, hoop = 3.05f;
      // A parabola given by its end slopes: it leaves at 16.5 and arrives at 2 * 3.05 - 16.5 =
      // -10.4, so the height is 16.5t - 13.45t². It peaks near 5.06 at t = 0.61 and ends at the
      // hoop's 3.05.
      flights.YCurve = Curve({{0, 0, rise, rise}, {1, hoop, 2 * hoop - rise, 0}});  // as balls fly
      flights.XZCurve = Curve::Line();
      flights.Duration = 1.3f;
      flights.Delay = 1.6f;
      flights.TrailTime = 0.6f;
      map._shotPinRoot = flights;

      constexpr int behindPanels = -10;
      SceneObject& labels = ScreenOn(SceneObject::Create("Labels", &p_root), behindPanels);
      map._Labels = labels.AddComponent<CourtLabels>();
      map._HomeSign = TeamSignTemplate(labels);
      map._AwaySign = TeamSignTemplate(labels);
      for (const auto& sign : {map._HomeSign, map._AwaySign}) {
        PlaceAt(sign, Spot::MiddleCentre);
        sign->GetComponent<SizeFitter>()->SetHorizontalFit(SizeFit::Preferred);  // as wide wherever the court takes it
      }
      AddPlaceholder(map);
      return map;
    });

}  // namespace orlax
