/*
 * Builds the overlay for ice hockey: match breaks, player markers, the face-off spot, the ice
 * tilt, goals and the puck's trails. Parts that come and go get a SoftPart, which starts hidden,
 * and the controllers keep references to these. The marker pool is made first and lends its root
 * as the ground. The ice graphics go in there, and then a new object above them takes over as the
 * pool's root.
 */
#include "screens/sports/HockeyOverlay.h"

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/LineRenderer.h"
#include "engine/text/Font.h"
#include "multisport/SoftPart.h"
#include "multisport/hockey/FaceOffPersistentHockey.h"
#include "multisport/hockey/GoalPersistentHockey.h"
#include "multisport/hockey/IceTiltPersistentHockey.h"
#include "multisport/hockey/PlayerPersistentHockey.h"
#include "multisport/hockey/PlayerPersistentViewHockey.h"
#include "multisport/hockey/VisualizationControllerPersistentHockey.h"
#include "screens/sports/MarkerPool.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/OverlayParts.h"
#include "stats3d/CourtLabels.h"
#include "ui_kit/controls/Accessibility.h"

namespace orlax {

using namespace OverlayParts;

namespace {

const Color s_scorer = Color::Hex(0xffc23c);
const Color s_ice = Color::Hex(0x1f6fe0);  // what is written on the ice

// Adds a SoftPart that starts hidden. The hidden scale is set before Hide, so that Hide already
// finds it; the default of one leaves the size as it is.
SoftPart& Soften(Kit::Element p_element, Vector3 p_hiddenScale = Vector3::One()) {
  auto& part = p_element.Object().AddComponent<SoftPart>();
  part.HiddenScale = p_hiddenScale;
  part.Hide();
  return part;
}

// --- A player's marker. What lies on the ground is in metres

const Template<PlayerPersistentView> s_marker("Marker", [](SceneObject& p_root) -> PlayerPersistentView& {
  auto& view = p_root.AddComponent<PlayerPersistentViewHockey>();
  SceneObject& ground = CreateRectangle("Ground", &p_root).Object();
  view._targetTransform = ground;
  Picture& circle = AddRing(ground, 2.2f);
  view._CirclePlayerImage = circle;
  view._CircleRoot = Soften(circle, {0, 1, 1});  // turns around
  view._GoalerTrail = AddTrail(p_root, s_scorer, 0.5f, 1.2f);

  SceneObject& label = AddLabel(p_root);
  view._label = label;
  constexpr Vector3 flat{1, 0.4f, 1};
  // The goal plate and the name plate share this row but have a SoftPart each, so either can show
  // without the other.
  SceneObject& words = Kit::Row(label, {.gap = 2});
  SceneObject& goal = AddPlate(words);
  view._GoalTextRoot = Soften(goal, flat);
  view._GoalGround = goal.GetComponent<Picture>();
  view._GoalText = AddBoldText(goal, 9, Paint::Night);
  SceneObject& name = AddPlate(words);
  view._PlayerNameRoot = Soften(name, flat);
  view._PlayerNumberText = AddBoldText(name, 11, Paint::Accent);
  view._PlayerNameText = AddBoldText(name);
  Pictogram& arrow = AddArrow(label);
  view._Arrow = arrow;
  view._ArrowRoot = Soften(arrow, flat);
  view._SelectedPlayerColor = Paint::Accent;
  view._ScorerPlayerColor = s_scorer;
  view._AssistColor = Color::White();
  return view;
});

// --- Where the puck is dropped

/// A wave that runs out from the spot while it shows.
class Wave final : public Component {
 public:
  // Grows from 15% to full size while alpha falls from 1 to 0, in a loop. InQuad holds the fade
  // back: after 0.8 of the 1.6 seconds, alpha is still 1 - 0.5² = 0.75. The object needs its
  // CanvasGroup before this runs, so that is added ahead of Wave.
  void OnEnable() override {
    constexpr float seconds = 1.6f;
    Tween::To(*this, Animated::LocalScale, Vector3::One(), seconds).From(Vector3::One() * 0.15f).Loop();
    Tween::To(*Object().FindComponent<CanvasGroup>(), Animated::Alpha, 0, seconds).From(1).With(Ease::InQuad).Loop();
  }
  // Looping tweens don't end by themselves, so they are stopped here, and the next OnEnable starts
  // them afresh.
  void OnDisable() override { Tween::KillAllOf(Object()); }
};

Ref<FaceOffPersistentHockey> AddFaceOff(SceneObject& p_overlay, SceneObject& p_ground) {
  auto& faceOff = p_overlay.AddComponent<FaceOffPersistentHockey>();
  SceneObject& root = CreateRectangle("Face-off", &p_ground).Object();
  root.AddComponent<AccessibilityElement>();
  Kit::Arrange(root, [&root](bool p_isUpright) { root.SetLocalEulerAngles({0, 0, p_isUpright ? -90.0f : 0}); });
  SoftPart& part = Soften(root, Vector3::One() * 0.5f);
  part.Duration = 0.3f;
  faceOff._FaceOffMovingRoot = part;
  const auto addCircle = [&](float p_diameter, float p_alpha, float p_border) -> Picture& {
    auto& circle = CreateElement<Picture>("Circle", &root);
    circle.GetRectangle().SetSize({p_diameter, p_diameter});
    circle.SetCornerRadius(p_diameter / 2);
    circle.SetColor(s_ice.WithAlpha(p_alpha));
    if (p_border > 0) circle.SetBorder(p_border, s_ice);
    return circle;
  };
  addCircle(9, 0.22f, 0.3f);
  addCircle(5, 0.2f, 0);
  // A fill alpha of 0 leaves just the border, so the wave is a ring. Its scale takes it from 9 *
  // 0.15 = 1.35 to 9 across, the size of the outer circle.
  Picture& wave = addCircle(9, 0, 0.22f);
  wave.Object().AddComponent<CanvasGroup>();
  wave.Object().AddComponent<Wave>();
  addCircle(1.2f, 1, 0);
  addCircle(0.5f, 1, 0).SetColor(Color::White());
  Label& words = Kit::Text(root, Type::Plain, "Persistent_Hockey_FaceOff");
  words.SetFont(Fonts::DisplayBlack);
  words.SetFontSize(1.15f);
  words.SetColor(s_ice);
  words.SetAlignment({TextRow::Midline, TextColumn::Centre});
  words.GetRectangle().SetSize({9, 1.4f});
  // Centred 1.75 below the spot and 1.4 high, the words reach from 1.05 to 2.45. That clears the
  // dot's radius of 0.6 and stays within the 2.5 of the middle circle.
  words.GetRectangle().SetAnchoredPosition({0, -1.75f});
  return faceOff;
}

// --- Who pushes

Ref<IceTiltPersistentHockey> AddIceTilt(SceneObject& p_overlay, SceneObject& p_ground) {
  auto& tilt = p_overlay.AddComponent<IceTiltPersistentHockey>();
  SceneObject& root = CreateRectangle("Ice tilt", &p_ground).Object();
  SoftPart& part = Soften(root);
  part.Duration = 0.3f;
  tilt._IceTiltRoot = part;
  auto& area = CreateElement<Picture>("Area", &root);
  // The pivot is on the right edge, where the line below is anchored. When the area's width
  // changes, that edge stays and the other one moves.
  area.GetRectangle().SetPivot({1, 0.5f});
  area.SetColor(s_ice);
  area.SetGradient(Gradient({{Color::White(), 0}}, {{0, 0}, {0.12f, 0.4f}, {0.6f, 1}}));
  auto& line = CreateElement<Picture>("Line", &area.Object());
  line.GetRectangle().SetAnchors({1, 0}, {1, 1});
  line.GetRectangle().SetSizeDelta({0.35f, 0});
  line.SetColor(s_ice);
  tilt._IceTiltImage = area.GetRectangle();
  return tilt;
}

// --- The puck

Ref<BallPersistentHockey> AddPuckTrails(SceneObject& p_overlay) {
  auto& puck = p_overlay.AddComponent<BallPersistentHockey>();
  puck._TrailRendererLocal = AddTrail(p_overlay, s_ice, 0.1f, 0.35f);
  auto& shot = SceneObject::Create("Shot", &p_overlay).AddComponent<TrailRenderer>();
  shot.lifetime = 2.4f;
  shot.startWidth = 0.34f;
  shot.endWidth = 0.14f;
  // Opaque for the first 60%, then fading to nothing.
  shot.gradient = Gradient({{Paint::Accent, 0}}, {{1, 0}, {1, 0.6f}, {0, 1}});
  shot.OwnMaterial().SetFloat("_Rim", 0.35f);
  shot.Object().SetActive(false);
  puck._TrailShotRoot = shot;
  return puck;
}

}  // namespace

const Template<VisualizationController> HockeyOverlay(
    "Ice hockey", [](SceneObject& p_root) -> VisualizationController& {
      auto& overlay = p_root.AddComponent<VisualizationControllerPersistentHockey>();
      overlay._BreakAnimations = AddMatchBreaks(p_root);
      auto& pool = AddMarkerPool(p_root, s_marker);
      overlay._PlayerViewPoolController = pool;
      SceneObject& ground = *pool._PlayerPersistentViewRoot;  // what lies below the markers comes first
      overlay._IceTiltPersistentHockey = AddIceTilt(p_root, ground);
      overlay._FaceOffPersistentHockey = AddFaceOff(p_root, ground);
      // Created after the ice graphics, so that the markers lie over them, and then made the
      // pool's root. The ground has to be read from the pool before that swap.
      SceneObject& markers = CreateRectangle("Players", &ground).Object();
      pool._PlayerPersistentViewRoot = markers;
      auto& players = p_root.AddComponent<PlayerPersistentHockey>();
      // The markers on the ground and their labels hang under different parents, so each gets a
      // SoftPart, and the players' controller can show or hide both.
      for (SceneObject* part : {&markers, &pool._Labels->Object()}) players._Markers.emplace_back(Soften(*part));
      overlay._PlayerPersistent = players;
      overlay._GoalPersistentHockey = p_root.AddComponent<GoalPersistentHockey>();
      overlay._BallPersistent = AddPuckTrails(p_root);
      return overlay;
    });

}  // namespace orlax
