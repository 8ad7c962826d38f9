/*
 * Builds a scene that sorts the passes of an American football team by depth. Four coloured zones
 * lie across the field, each with a tag for its figures, and a ball flies into each of the three
 * zones ahead of the line. The screen, the tags and the field come first, because the helper that
 * adds a zone reads them from the controller. Targets, heights and flights follow, and the object
 * is left switched off.
 */
#include "engine/render/Renderer.h"
#include "multisport/breaks/TagController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/PassDepth.h"
#include "multisport/statistics/StatisticsView.h"
#include "screens/sports/TeamStatisticsParts.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/kit/Kit.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_yard = 0.9144f;
// The own 25 lies 25 yards before the middle of the field, which makes x = -22.86 in metres.
constexpr float s_line = -25 * s_yard;  // of scrimmage, on the team's own 25

// The name is fixed here, while both figures start without text and are handed to the tag's
// controller. The box stands on its place by the middle of its lower edge.
TagController& AddTag(CourtLabels& p_tags, TextKey p_name, const Color& p_color) {
  SceneObject& box = Column(p_tags, {.ground = Ground::Night, .pad = {10, 5}, .align = Spot::MiddleLeft});
  PlaceAt(box, Spot::LowerCentre);
  box.FindComponent<Picture>()->SetCornerRadius(8);
  box.FindComponent<Picture>()->SetBorder(1.5f, p_color);
  auto& tag = box.AddComponent<TagController>();
  tag._LayoutGroupsHelper = box.AddComponent<LayoutGroupsHelper>();
  box.AddComponent<AccessibilityElement>();
  SceneObject& figures = Row(box, {.gap = 8, .align = Spot::LowerLeft});
  tag._Pct = Text(figures, Type::Score);
  tag._Count = Text(figures, Type::Plain, Paint::Soft);
  Text(box, Type::Small, p_name).SetColor(p_color);
  p_tags.Add(box, {});
  return tag;
}

void AddFlight(SceneObject& p_root, SceneObject& p_screen, VisualizationControllerTeamPassDepth::Class& p_class,
               const Color& p_color) {
  GrowingLine& flight = AddGrowingLine(p_root, 0.25f, 0.6f);
  AddShadow(flight, 0.45f);
  flight.SetColor(p_color);
  // The ball sits on the tip of the line and has its colour.
  AddBall(AddTip(flight, p_screen, 20), p_color);
  p_class.Flight = flight;
}

}  // namespace

Template<VisualizationController> PassDepthTemplate() {
  return {"PassDepth", [](SceneObject& p_root) -> VisualizationController& {
            auto& visu = p_root.AddComponent<VisualizationControllerTeamPassDepth>();
            visu._View = AddView(p_root, {{-38, 25, -46}, {-8, 0, -1}, 31}, {{-60, 40, -4}, {-5, 0, -4}, 18});
            AddPlaceholder(visu);
            constexpr int behindPanels = -10;
            SceneObject& screen = ScreenOn(SceneObject::Create("Signs", &p_root), behindPanels);
            // The tags get a layer of their own on the screen, apart from the tips of the flights.
            SceneObject& tags = CreateRectangle("Tags", &screen).Object();
            Cover(tags);
            visu._Tags = tags.AddComponent<CourtLabels>();
            visu._Field = SceneObject::Create("Field", &p_root);
            // Six yards behind the line, at x = -28.35, and 1.8 metres up.
            visu._AnimStartPoint = {s_line - 6 * s_yard, 1.8f, 0};

            const float width = FieldSizeOf(Sport::USFootball).y;
            const auto add = [&](VisualizationControllerTeamPassDepth::Class& p_class, TextKey p_name, float p_start,
                                 float p_end, float p_tag, const Color& p_color) {
              // Yards from the line become metres from the middle of the field. The zone from 10
              // to 20 yards reaches from -13.716 to -4.572, and its tag stands halfway, at -9.144.
              const float start = s_line + p_start * s_yard, end = s_line + p_end * s_yard;
              AddGround(*visu._Field, start, end, width, p_color.WithAlpha(0.28f), p_color.WithAlpha(0.28f));
              p_class.Tag = AddTag(*visu._Tags, p_name, p_color);
              p_class.TagPlace = {(start + end) / 2, 0, p_tag};
            };
            const Color nearest = Color::Hex(0x7fe3ff), middle = Color::Hex(0x35a8ff), farthest = Color::Hex(0x8f9bff);
            // Each zone begins where the one before it ends, at 0, 10 and 20 yards, so no strip of
            // the field is left out or covered twice.
            add(visu._BehindLos, "3DStats_Pass_Behind", -8, 0, -10.5f, Color::Hex(0xc4d0e4));
            add(visu._Short, "3DStats_Pass_Short", 0, 10, -14.5f, nearest);
            add(visu._Intermediate, "3DStats_Pass_Intermediate", 10, 20, -17.5f, middle);
            add(visu._Deep, "3DStats_Pass_Deep", 20, 38, -17.5f, farthest);
            // From here the ball is played.
            AddGround(*visu._Field, s_line - 0.35f, s_line + 0.35f, width, Paint::Accent, Paint::Accent).order = 0;

            // The targets at 7, 16 and 32 yards lie inside their zones, and the longer a pass is,
            // the higher it flies.
            visu._Short.Target = {s_line + 7 * s_yard, 1, -8};
            visu._Short.Height = 3;
            visu._Intermediate.Target = {s_line + 16 * s_yard, 1, 3};
            visu._Intermediate.Height = 6;
            visu._Deep.Target = {s_line + 32 * s_yard, 1, 13};
            visu._Deep.Height = 10;
            // The zone behind the line has no target and gets no flight, only its ground and its
            // tag.
            AddFlight(p_root, screen, visu._Short, nearest);
            AddFlight(p_root, screen, visu._Intermediate, middle);
            AddFlight(p_root, screen, visu._Deep, farthest);
            p_root.SetActive(false);  // until it is shown
            return visu;
          }};
}

}  // namespace orlax
