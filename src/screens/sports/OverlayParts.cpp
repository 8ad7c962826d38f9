/*
 * Makes the small parts that overlays are put together from: rings, labels, plates, bubbles, tips
 * and trails. The larger ones use the smaller ones, as a tip is a bubble above an arrow and a
 * bubble holds a bold text. Each function hangs its part below the given parent and returns it, so
 * that the caller can go on setting it up.
 */
#include "screens/sports/OverlayParts.h"

#include "engine/interface/Fitters.h"
#include "engine/render/LineRenderer.h"
#include "engine/text/Font.h"
#include "ui_kit/controls/Accessibility.h"

namespace orlax {

using namespace Kit;

Picture& OverlayParts::AddRing(SceneObject& p_ground, float p_diameter) {
  auto& ring = CreateElement<Picture>("Ring", &p_ground);
  ring.GetRectangle().SetSize({p_diameter, p_diameter});
  // A radius of half the side turns the square into a circle.
  ring.SetCornerRadius(p_diameter / 2);
  ring.SetColor(Color(Paint::Night).WithAlpha(0.45f));
  return ring;
}

SceneObject& OverlayParts::AddLabel(SceneObject& p_marker) {
  SceneObject& label = Column(p_marker, {.gap = 2, .align = Spot::LowerCentre});
  PlaceAt(label, Spot::LowerCentre);
  label.FindComponent<SizeFitter>()->SetHorizontalFit(SizeFit::Preferred);  // as wide wherever its player is
  label.AddComponent<AccessibilityElement>();
  return label;
}

SceneObject& OverlayParts::AddPlate(Element p_parent, float p_height) {
  SceneObject& plate = Row(p_parent, {.ground = Ground::Night, .pad = {7, 0}, .gap = 4, .height = p_height});
  plate.FindComponent<Picture>()->SetCornerRadius(5);
  return plate;
}

Label& OverlayParts::AddBoldText(Element p_parent, float p_size, Paint p_paint) {
  Label& label = Text(p_parent, Type::Plain, p_paint);
  label.SetFontSize(p_size);
  label.SetFont(Fonts::Bold);
  return label;
}

Pictogram& OverlayParts::AddArrow(Element p_parent) {
  // A filled triangle with a flat top from 4 to 20 and its point below, at 12.
  constexpr IconShape arrow{"M4 5L20 5L12 18Z", true};
  constexpr float size = 9;
  return Icon(p_parent, arrow, size);
}

SceneObject& OverlayParts::AddBubble(Element p_parent, TextKey p_text) {
  SceneObject& bubble = Row(p_parent, {.ground = Ground::Badge, .pad = {10, 0}, .height = 24});
  auto& ground = *bubble.FindComponent<Picture>();
  ground.SetColor(Color::White());
  ground.SetCornerRadius(8);
  Label& text = AddBoldText(bubble, 11, Paint::Night);
  // AddBoldText takes no key, so the words are set here, before the text is made to shrink.
  Translate(text, p_text);
  Shrink(text);
  return bubble;
}

SceneObject& OverlayParts::AddTip(Element p_parent, TextKey p_text) {
  // No gap is asked for, so the arrow follows directly below the bubble.
  SceneObject& tip = Column(p_parent, {.align = Spot::LowerCentre});
  AddBubble(tip, p_text);
  AddArrow(tip);
  return tip;
}

LocalSpaceTrail& OverlayParts::AddTrail(SceneObject& p_parent, const Color& p_color, float p_width, float p_seconds) {
  SceneObject& trail = SceneObject::Create("Trail", &p_parent);
  // The line has an object of its own, so it can be hidden while the trail's object stays active.
  auto& line = SceneObject::Create("Line", &trail).AddComponent<LineRenderer>();
  // A width of 0.2 starts at 0.06, fully transparent, and reaches its full width and colour at the
  // other end.
  line.SetWidth(p_width * 0.3f, p_width);
  line.SetColors(p_color.WithAlpha(0), p_color);
  line.OwnMaterial().SetFloat("_Rim", 0.3f);
  line.OwnMaterial().SetFloat("_WholeFrom", 7);  // whoever has the ball at his hand or foot looks past it
  line.Object().SetActive(false);
  auto& follows = trail.AddComponent<LocalSpaceTrail>();
  follows._MyLine = line;
  follows._UseWorldSpace = true;
  follows._trailLimitType = LocalSpaceTrail::TrailLimitType::Time;
  follows._TrailLastingTime = p_seconds;
  follows._MinVertexDistance = 0.08f;
  return follows;
}

}  // namespace orlax
