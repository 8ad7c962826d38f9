/*
 * Builds a scene with three ways past a line of four defenders: over it, through it and around it.
 * The template's function adds the controller and the statistics panel, then the views and the
 * defenders, and last the three ways. A few places are smoothed into a dense path, and that path
 * is handed to the controller together with its arrow, its sign and the label for the count. The
 * finished object is left switched off.
 */
#include "engine/interface/Canvas.h"
#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/LineBreaks.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_line = 30;                             // where the defenders stand, from the middle of the pitch
constexpr float s_defenders[] = {-15.5f, -5, 5, 15.5f};  // across the pitch

/// Four men and the line that they hold, on the grass.
void AddDefenders(SceneObject& p_root, VisualizationControllerLineBreaks& p_visu) {
  auto& canvas = SceneObject::Create("Defenders", &p_root).AddComponent<Canvas>(CanvasSpace::World);
  canvas.Object().SetLocalPosition({s_line, 0.05f, 0});
  // This lays the canvas flat, so that its x runs along the pitch and its y across it. The places
  // below are given in that order.
  canvas.Object().SetLocalEulerAngles({90, 0, 0});
  const auto add = [&](Vector2 p_place, Vector2 p_size, float p_radius) -> Picture& {
    auto& picture = CreateElement<Picture>("Defender", &canvas.Object());
    picture.GetRectangle().SetSize(p_size);
    picture.GetRectangle().SetAnchoredPosition(p_place);
    picture.SetCornerRadius(p_radius);
    return picture;
  };
  // The line itself is the first entry of the list, ahead of the men. It is 31 long, from -15.5 to
  // 15.5, and so ends at the middles of the outer two.
  p_visu._Defenders.emplace_back(add({}, {0.3f, s_defenders[3] * 2}, 0));
  for (const float across : s_defenders) {
    constexpr float size = 3;
    // This darker disc stays out of the list. The disc added next is 0.7 smaller, which leaves a
    // dark rim of 0.35 around it.
    add({0, across}, {size, size}, size / 2).SetColor(Color::Hex(0x0a101c));
    p_visu._Defenders.emplace_back(add({0, across}, {size - 0.7f, size - 0.7f}, size / 2));
  }
}

VisualizationControllerLineBreaks::Way AddWay(SceneObject& p_root, CourtLabels& p_signs, TextKey p_name,
                                              std::vector<Vector3> p_points) {
  GrowingLine& arrow = AddGrowingLine(p_root, 0.9f, 1.7f);
  AddHead(arrow, 4.2f, 3.6f);
  AddShadow(arrow, 1.4f);
  SceneObject& sign = Column(p_signs, {.ground = Ground::Night, .pad = {14, 4}, .gap = 0, .align = Spot::MiddleCentre});
  PlaceAt(sign, Spot::LowerCentre);
  sign.AddComponent<AccessibilityElement>();
  Label& count = Text(sign, Type::Score);
  Text(sign, Type::Small, p_name, Paint::Soft);
  p_signs.Add(sign, {});
  return {arrow, std::move(p_points), sign, count};
}

/// Smoothly through some places.
std::vector<Vector3> Way(std::initializer_list<Vector3> p_places) {
  std::vector<Vector2> along, up, across;
  for (const Vector3& place : p_places) {
    // The number of a place serves as its time, so four places lie at 0, 1, 2 and 3 on all three
    // curves.
    const auto time = static_cast<float>(along.size());
    along.push_back({time, place.x});
    up.push_back({time, place.y});
    across.push_back({time, place.z});
  }
  const Curve x = Curve::Smooth(along), y = Curve::Smooth(up), z = Curve::Smooth(across);
  constexpr int parts = 32;
  std::vector<Vector3> way;
  for (int i = 0; i <= parts; ++i) {
    // The curves share their times, so the length of x holds for y and z too. Both ends are
    // included, which gives 33 points.
    const float time = x.Length() * static_cast<float>(i) / parts;
    way.push_back({x.At(time), y.At(time), z.At(time)});
  }
  return way;
}

}  // namespace

Template<VisualizationController> LineBreaksTemplate() {
  return {"LineBreaks", [](SceneObject& p_root) -> VisualizationController& {
            auto& visu = p_root.AddComponent<VisualizationControllerLineBreaks>();
            AddPlaceholder(visu);
            visu._CanvasStatsController = AddStatsPanel(p_root);
            visu._CanvasStatsController->_PanelRoot->Object().SetActive(true);  // as long as the arrows are
            SceneObject& root = SceneObject::Create("Breaks", &p_root);
            visu._Root = root;
            AddView(root, {{-16, 25, 0}, {33, 0, 0}, 34}, {{-14, 48, 0}, {25, 0, 0}, 25});
            AddDefenders(root, visu);

            constexpr int behindPanels = -10;
            SceneObject& screen = ScreenOn(SceneObject::Create("Signs", &p_root), behindPanels);
            CourtLabels& signs = screen.AddComponent<CourtLabels>();
            visu._Signs = signs;
            constexpr float low = 0.3f;
            // Rises to 4.8 at x = 27 and is still far above the men when it crosses their line at
            // x = 30.
            visu._Over = AddWay(root, signs, "3DStats_Over",
                                Way({{8, low, 11}, {18, 3.4f, 10.6f}, {27, 4.8f, 10.3f}, {36, 4.6f, 10}}));
            // Stays low at z = 0, in the gap between the men at -5 and 5.
            visu._Through = AddWay(root, signs, "3DStats_Through", Way({{8, low, 0}, {26, low, 0}, {41, low, 0}}));
            // Swings out to z = -22 at x = 31, well outside the last man at -15.5, and then turns
            // back in.
            visu._Around = AddWay(root, signs, "3DStats_Around",
                                  Way({{8, low, -12}, {20, low, -20}, {31, low, -22}, {38, low, -18}, {41, low, -11}}));
            p_root.SetActive(false);  // until it is shown
            return visu;
          }};
}

}  // namespace orlax
