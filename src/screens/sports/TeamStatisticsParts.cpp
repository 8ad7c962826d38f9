/*
 * Makes the parts that team statistics are put together from: cameras, a sign for missing data, a
 * panel of figures, coloured ground, growing lines and lanes with arrows. The functions create
 * scene objects below a given parent and, where a controller is involved, fill its fields. Shadow,
 * head and tip need a growing line first, and a ball needs an element that already has its size.
 * Things on the grass lie in thin layers, ground at 0.02, arrows at 0.03 and numbers at 0.05, so
 * that they do not flicker into each other.
 */
#include "screens/sports/TeamStatisticsParts.h"

#include "engine/cameras/VirtualCamera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/LineRenderer.h"
#include "engine/text/Font.h"
#include "multisport/Visualization.h"
#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/PitchLanes.h"
#include "multisport/statistics/ScreenSign.h"
#include "multisport/statistics/StatisticsView.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/Kit.h"
#include "venues/MeshSketch.h"

namespace orlax {

using namespace Kit;

StatisticsView& AddView(SceneObject& p_visualization, float p_lens) {
  SceneObject& place = SceneObject::Create("View", &p_visualization);
  auto& camera = place.AddComponent<VirtualCamera>();
  camera.nearPlane = 1;  // from so far away, marks on the grass need the depth
  camera.priority = 12;
  camera.fieldOfView = p_lens;
  return place.AddComponent<StatisticsView>();
}

StatisticsView& AddView(SceneObject& p_visualization, const Sight& p_lying, const Sight& p_upright) {
  StatisticsView& view = AddView(p_visualization, p_lying.lens);
  auto& camera = *view.GetComponent<VirtualCamera>();
  // Both sights are copied into the callback, because AddPitchView passes temporaries that are
  // gone once it returns, while the callback is needed again when the screen is turned. Camera and
  // view can be held by reference, as they belong to the scene.
  Arrange(view, [&camera, &view, p_lying, p_upright](bool p_isUpright) {
    const Sight& sight = p_isUpright ? p_upright : p_lying;
    view.Stand(sight.from, sight.to);
    camera.fieldOfView = sight.lens;
  });
  return view;
}

// Lying, the camera stands beside the pitch and x runs across the picture. Upright, it stands
// behind one end, at -75, and looks along x, so that the length of the pitch fills the height.
StatisticsView& AddPitchView(SceneObject& p_visualization) {
  return AddView(p_visualization, {{0, 150, -178}, {0, 0, -3}, 17}, {{-75, 190, 0}, {-5, 0, 0}, 14});
}

namespace {

/// Nobody needs to read that there is no data while it is on its way.
class ComesLate final : public Component {
 public:
  void OnEnable() override {
    constexpr float delay = 0.25f, seconds = 0.15f;
    Tween::To(*GetComponent<CanvasGroup>(), Animated::Alpha, 1, seconds).From(0).After(delay);
  }
  // A sign that goes off early takes its running tween along, so that the next fade does not meet
  // an older one on the same alpha.
  void OnDisable() override { Tween::KillAllOf(*GetComponent<CanvasGroup>()); }
};

}  // namespace

void AddPlaceholder(VisualizationControllerTeam& p_visualization) {
  constexpr int behindMenus = -5;
  SceneObject& screen = ScreenOn(SceneObject::Create("Placeholder", &p_visualization.Object()), behindMenus);
  SceneObject& sign = Row(screen, {.ground = Ground::Night, .pad = {16, 8}});
  PlaceAt(sign, Spot::MiddleCentre);
  p_visualization._PlaceholderText = Text(sign, Type::Strong);
  p_visualization._Placeholder = sign;
  // Off before ComesLate joins, whose fade is meant for the moment the sign is switched on. The
  // canvas group comes first, since both hooks of ComesLate fetch it from this object.
  sign.SetActive(false);
  sign.AddComponent<CanvasGroup>();
  sign.AddComponent<ComesLate>();
}

// Nested from outside in: the row is placed and scaled for the screen, the place keeps a fixed 392
// by 52, and the panel covers it. The controller sits on the place while the panel is what gets
// hidden, so hiding the figures does not switch off their controller.
Canvas3DStatsController& AddStatsPanel(SceneObject& p_visualization) {
  constexpr int behindMenus = -4;
  constexpr float width = 392, height = 52;
  SceneObject& screen = ScreenOn(SceneObject::Create("Figures", &p_visualization), behindMenus);
  SceneObject& row = Row(screen);
  Arrange(row, [&row](bool p_isUpright) {
    PlaceAt(row, Spot::UpperCentre, {0, p_isUpright ? 52.0f : 0});  // beside or below the way back
    // 392 * 0.89 is about 349, to fit across a narrow screen.
    row.SetLocalScale(Vector3::One() * (p_isUpright ? 0.89f : 1));
  });
  SceneObject& place = Row(row);
  SetSize(place, width, height);
  SceneObject& panel = Row(place, {.ground = Ground::Night, .pad = {8, 0}, .gap = 6});
  Cover(panel);

  auto& controller = place.AddComponent<Canvas3DStatsController>();
  controller._PanelRoot = panel.GetComponent<Rectangle>();
  controller._PanelRootCanvasGroup = panel.AddComponent<CanvasGroup>();
  auto& crest = CreateElement<Picture>("Crest", &panel);
  crest.SetKeepsAspect(true);
  SetSize(crest, 30, 30);
  controller._CountryFlag = crest;
  SceneObject& names = Column(panel, {.align = Spot::MiddleLeft});
  names.AddComponent<AccessibilityElement>();
  // Gives a text a fixed field, 1.3 times its size in height, and lets the letters shrink to the
  // given least size. A long name then neither widens the panel nor pushes the figures aside.
  const auto fit = [](const Ref<Label>& p_text, float p_least, float p_size, float p_width) {
    p_text->SetFontSize(p_size);
    Shrink(*p_text, p_least);
    SetSize(p_text, p_width, p_size * 1.3f);
  };
  constexpr float nameWidth = 96, figureWidth = 73;
  controller._CountryName = Text(names, Type::Strong);
  fit(controller._CountryName, 9.6f, 14, nameWidth);
  controller._StatsName = Text(names, Type::Small, Paint::Soft);
  fit(controller._StatsName, 8, 11, nameWidth);
  auto& line = CreateElement<Picture>("Line", &panel);
  SetSize(line, 2, 30);
  controller._TeamColor = line;
  for (auto* slot : {&controller._Left, &controller._Center, &controller._Right}) {
    SceneObject& figure = Column(panel, {.align = Spot::MiddleCentre});
    Share(figure);
    figure.AddComponent<AccessibilityElement>();
    slot->text = Text(figure, Type::Score);
    slot->name = Text(figure, Type::Small, Paint::Soft);
    slot->name->SetAlignment(TextAlignment::Centre());
    fit(slot->name, 8, 11, figureWidth);
  }
  panel.SetActive(false);
  return controller;
}

// --- The grass

namespace {

constexpr float s_aboveGrass = 0.03f;

}  // namespace

MeshRenderer& AddGround(SceneObject& p_parent, float p_start, float p_end, float p_width, const Color& p_startColor,
                        const Color& p_endColor) {
  auto& ground = SceneObject::Create("Ground", &p_parent).AddComponent<MeshRenderer>();
  ground.Object().SetLocalPosition({0, s_aboveGrass - 0.01f, 0});
  MeshSketch sketch;
  const float side = p_width / 2;
  const auto corner = [&](float p_x, float p_z) -> MeshSketch::Corner {
    // The colour is chosen by comparing x exactly, which works because the corners are given the
    // very values of p_start and p_end. Colours between the two ends come from blending across the
    // face.
    return {{p_x, 0, p_z}, Vector3::Up(), p_x == p_start ? p_startColor : p_endColor, {}};
  };
  sketch.AddFace({corner(p_start, -side), corner(p_start, side), corner(p_end, side), corner(p_end, -side)});
  ground.mesh = sketch.Finish();
  ground.castsShadow = false;
  ground.SetMaterial(Material::Create("Unlit"));
  DrawState& state = ground.OwnMaterial().state;
  state.queue = Queue::Translucent;
  state.blend = Blend::Alpha;
  state.cull = Cull::None;
  // The field is blended over the grass and writes no depth, so it cannot cut off arrows or digits
  // that are drawn over it.
  state.depthWrite = false;
  ground.order = -1;  // below what else lies there
  return ground;
}

// --- Lines

namespace {

LineRenderer& AddLine(SceneObject& p_parent, const char* p_name) {
  auto& line = SceneObject::Create(p_name, &p_parent).AddComponent<LineRenderer>();
  line.SetInWorld(false);
  line.castsShadow = false;
  return line;
}

}  // namespace

// Line and controller share one object; shadow, head and the scene's part of a tip become children
// of it.
GrowingLine& AddGrowingLine(SceneObject& p_parent, float p_startWidth, float p_endWidth) {
  LineRenderer& renderer = AddLine(p_parent, "Line");
  renderer.SetWidth(p_startWidth, p_endWidth);
  auto& line = renderer.Object().AddComponent<GrowingLine>();
  line._Line = renderer;
  return line;
}

void AddShadow(GrowingLine& p_line, float p_width) {
  LineRenderer& shadow = AddLine(p_line.Object(), "Shadow");
  shadow.SetWidth(p_width);
  shadow.SetFlat(true);
  // The shadow gathers towards the end, from 0.05 to 0.45, and its order puts it below the line
  // itself.
  shadow.SetColors(Color::Black().WithAlpha(0.05f), Color::Black().WithAlpha(0.45f));
  shadow.order = -1;
  p_line._Shadow = shadow;
}

void AddHead(GrowingLine& p_line, float p_width, float p_length) {
  LineRenderer& head = AddLine(p_line.Object(), "Head");
  // Narrowing from the full width to 0 makes a triangle. The length is handed over apart, since
  // the end moves while the line grows.
  head.SetWidth(p_width, 0);
  p_line._Head = head;
  p_line._HeadLength = p_length;
}

// A tip is two objects: one in the scene below the line, which marks the place, and an element on
// the screen canvas, tied to it by the ScreenSign. Both start switched off. The element is
// returned so that the caller can fill it, for instance with AddBall.
SceneObject& AddTip(GrowingLine& p_line, SceneObject& p_screen, float p_size) {
  Rectangle& element = CreateRectangle("Tip", &p_screen);
  element.SetSize(Vector2{p_size, p_size});
  SceneObject& tip = SceneObject::Create("Tip", &p_line.Object());
  tip.SetActive(false);
  element.Object().SetActive(false);
  tip.AddComponent<ScreenSign>()._Element = element.Object();
  p_line._Tip = tip;
  return element.Object();
}

void AddBall(SceneObject& p_element, const Color& p_edge) {
  constexpr IconShape ball{
      "M4.5 19.5C3 11 11 3 19.5 4.5C21 13 13 21 4.5 19.5ZM9 15L15 9M10 11.5L12.5 14M12 9.5L14.5 12"};
  // Read once, so the element needs its final size before; AddTip sets it. For 30, the disc gets a
  // radius of 15 and the ball a size of 19.8.
  const float size = p_element.FindComponent<Rectangle>()->Width();
  auto& disc = CreateElement<Picture>("Ball", &p_element);
  Cover(disc);
  disc.SetCornerRadius(size / 2);
  disc.SetColor(Paint::Night);
  disc.SetBorder(2, p_edge);
  disc.SetShadow(8, p_edge.WithAlpha(0.4f));
  Cover(Icon(disc, ball, size * 0.66f));
}

// --- Lanes

namespace {

/// Runs from 0 to 1 along x; its bounds hold the longest arrow.
std::shared_ptr<Mesh> ArrowMesh() {
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{0, 0, -1}, {0, 0, 1}, {1, 0, 1}, {1, 0, -1}};
  mesh->Indices() = {0, 1, 2, 0, 2, 3};
  // The corners span 1 by 2, but the bounds, a centre and half sizes, run from 0 to 110 along x
  // and 12 to both sides. Bounds taken from the corners would let a long arrow vanish as soon as
  // its first metre is out of the picture.
  mesh->SetBounds({{55, 0, 0}, {55, 0.1f, 12}});
  return mesh;
}

void AddNumber(SceneObject& p_sign, PitchLane& p_lane, float p_height) {
  constexpr float stretched = 1.3f;  // seen flat
  constexpr float capitals = 0.73f;
  auto& canvas = p_sign.AddComponent<Canvas>(CanvasSpace::World);
  canvas.Object().SetLocalScale({1, stretched, 1});
  p_lane.Group = p_sign.AddComponent<CanvasGroup>();
  p_lane.Number = Text(canvas, Type::Plain);
  Cover(p_lane.Number);
  p_lane.Number->SetFont(Fonts::DisplayBlack);
  // For digits of 7.5 this is 7.5 / 0.73 / 1.3, about 7.9, and the stretched canvas brings them
  // back to a height of 7.5. Longer numbers may shrink to half the size.
  const float size = p_height / capitals / stretched;
  p_lane.Number->SetAutoSize(size / 2, size);  // services may count in decimals
  p_lane.Number->SetWrap(false);
  p_lane.Number->SetAlignment(TextAlignment::Centre());
}

}  // namespace

PitchLanes& AddLanes(SceneObject& p_visualization, const LaneShape& p_shape) {
  const auto material = Material::Create("PitchArrow");
  // Widths are halved, as they count from the middle line of the arrow: a shaft of 4.2 becomes 2.1
  // to either side.
  material->SetVector("_Shape", {p_shape.shaft / 2, p_shape.head / 2, p_shape.headLength, p_shape.chevrons});
  const auto mesh = ArrowMesh();
  auto& lanes = SceneObject::Create("Lanes", &p_visualization).AddComponent<PitchLanes>();
  lanes.Spoken = lanes.Object().AddComponent<AccessibilityElement>();
  // The template outlives this call, so it copies the shape, though that came as a reference, and
  // keeps hold of mesh and material. Lanes made from it are all given the same mesh and material.
  lanes.LaneTemplate = Template<PitchLane>("Lane", [=](SceneObject& p_root, PitchLane& p_lane) {
    auto& arrow = SceneObject::Create("Arrow", &p_root).AddComponent<MeshRenderer>();
    arrow.Object().SetLocalPosition({p_shape.arrow, s_aboveGrass, 0});
    arrow.mesh = mesh;
    arrow.castsShadow = false;
    arrow.SetMaterial(material);
    p_lane.Arrow = arrow;
    SceneObject& sign = SceneObject::Create("Number", &p_root);
    sign.SetLocalPosition({p_shape.number, s_aboveGrass + 0.02f, 0});
    p_lane.Sign = sign;
    AddNumber(sign, p_lane, p_shape.letters);
  });
  return lanes;
}

}  // namespace orlax
