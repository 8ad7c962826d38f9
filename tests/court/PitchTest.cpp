/*
 * Checks how a tennis court is built from a template, styled, measured, scaled and darkened. The
 * fixture assembles a small court in code, wraps it in a template and has Builder make the
 * controller under the name "3D". The tests then drive that controller and read the scene objects,
 * shader values and log lines that result. A test that builds a second court destroys the "3D" one
 * first. Timed checks advance the clock by hand, so they depend on the durations of the animations
 * set up in the fixture.
 */
#include "app_shell/debug/DebugOptionsController.h"
#include "court/CourtDebugPage.h"
#include "court/TennisPitch.h"
#include "engine/animation/Tween.h"
#include "engine/interface/Hand.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

static_assert(!IsServiceType<PitchController>(), "players would never find a court that is built there");

class PitchTest : public TestWorld {
 public:
  /// A tennis court whose darkness can be read.
  static PitchData& Build(SceneObject& p_root) {
    auto& data = p_root.AddComponent<TennisPitchData>();
    const auto child = [&](const char* p_name) { return Ref<SceneObject>(SceneObject::Create(p_name, &p_root)); };
    data.PitchRoot = child("Pitch");
    data.TrackingRoot = child("Tracking");
    data.StylesRoot = child("Styles");
    data.Styles = {{Style::StadiumWithDebugLines, child("Lines"), {}}, {Style::Default, child("Plain"), {}}};
    // Equal to the PitchSize in Options, so that an untouched court has a scale of one.
    data.fieldSize = {23.77f, 10.97f};
    data.PitchMeshFilter = Shapes::Plane(1, 1);
    data.PitchMaterialShader = Material::Create("TennisCourt");
    // These sizes differ from the 1 by 1 plane above, so bounds of 30 by 2 by 15 on the mesh can
    // only have come from the shader.
    data.PitchMaterialShader->SetFloat(data.FieldLength, 30);
    data.PitchMaterialShader->SetFloat(data.FieldHeight, 2);
    data.PitchMaterialShader->SetFloat(data.FieldWidth, 15);

    const auto animated = [&](const char* p_name) {
      SceneObject& object = *child(p_name);
      auto& animator = object.AddComponent<Animator>();
      // The animator is given a function that makes the Tween, not a Tween. Its value goes into
      // the object's local y over half a second, which is where Darkness reads it: 0 is light and
      // 1 is dark.
      const auto darken = [&animator](float p_from, float p_to) {
        return [&animator, p_from, p_to]() -> Tween {
          return Tween::Run(animator, p_from, p_to, 0.5f, [&animator](float p_value) {
            animator.Object().SetLocalPosition({0, p_value, 0});
          });
        };
      };
      animator.AddState("On", darken(0, 1));
      animator.AddState("Off", darken(1, 0));
      // The reveal moves nothing and only takes up one second; DarknessWaitsForTheReveal counts on
      // that length.
      animator.AddState("Anim_PropsReveal", []() -> Tween { return Sequence().Wait(1); });
      return Ref<AnimatorHelper>(object.AddComponent<AnimatorHelper>());
    };
    data.CourtDarkAnimator = animated("CourtDark");
    data.PropsDarkAnimator = animated("PropsDark");
    data.CourtDarkAnimationOn = data.PropsDarkAnimationOn = "On";
    data.CourtDarkAnimationOff = data.PropsDarkAnimationOff = "Off";
    auto& graphics = p_root.AddComponent<TennisPitchGraphicsController>();
    graphics.PropsAnim = animated("Props");
    data.TennisPitchGraphicsController = graphics;
    return data;
  }

  static std::shared_ptr<PitchOptions> Options() {
    const auto options = std::make_shared<PitchOptions>();
    const auto templates = std::make_shared<PitchTemplatesAsset>();
    // The one template is for a home court, so options that ask for a stadium find nothing here
    // unless a test brings its own templates.
    templates->Templates = {{Sport::Tennis, PitchType::Home, Template<PitchData>("Court", &Build)}};
    options->Templates = templates;
    options->PitchSize = {23.77f, 10.97f};
    return options;
  }
  static TennisPitchController& Court(const std::shared_ptr<PitchOptions>& p_options = Options()) {
    return *Builder<IPitchController>::Build<TennisPitchController>("3D", p_options);
  }
  static float Darkness(const TennisPitchData& p_data, const char* p_object) {
    return p_data.Object().FindChild(p_object)->LocalPosition().y;
  }
};

TEST_F(PitchTest, IsMadeInItsStyleAndStaysHidden) {
  const auto options = Options();
  // The template has no such style, so the build falls back on Default, which is the object named
  // "Plain".
  options->Style = Style::NoLines;
  options->Root = SceneObject::Create("World");
  TennisPitchController& court = Court(options);
  EXPECT_EQ(court.Root()->Parent(), options->Root.Get());
  EXPECT_FALSE(court.Root()->IsActive());
  const auto isShown = [&](const char* p_style) { return court.Root()->FindChild(p_style)->IsActiveSelf(); };
  EXPECT_EQ(CountLog("Could not find requested style NoLines. Displaying default style instead", LogLevel::Warning), 1);
  EXPECT_TRUE(isShown("Plain") && !isShown("Lines"));
  court.SetStyle(Style::StadiumWithDebugLines);
  EXPECT_TRUE(isShown("Lines") && !isShown("Plain"));

  const TennisPitchData& data = *court.TennisData();
  EXPECT_FLOAT_EQ(data.PitchMaterialShader->GetFloat("_Field_Marking_Length_if_manual_ON"), 23.77f);
  EXPECT_FLOAT_EQ(data.PitchMaterialShader->GetFloat("_Field_Marking_Width_if_manual_ON"), 10.97f);
  EXPECT_EQ(data.PitchMeshFilter->GetBounds().Size(), Vector3(30, 2, 15));

  // Taken before the court is destroyed, since the reference to the controller must not be used
  // afterwards. The Ref turns false once its object is gone.
  const Ref<SceneObject> root = court.Root();
  Builder<IPitchController>::Destroy("3D");
  Frame();
  EXPECT_FALSE(root);
}

TEST_F(PitchTest, TestersDrawLinesInAStadiumAndMoveTheCourt) {
  const auto options = Options();
  const auto templates = std::make_shared<PitchTemplatesAsset>();
  templates->Templates = {{Sport::Tennis, PitchType::Stadium, Template<PitchData>("Court", &Build)}};
  options->Type = PitchType::Stadium;
  options->Templates = templates;
  TennisPitchController& court = Court(options);
  Screen::Current().SetSize(812, 2800);
  auto& tools = SceneObject::Create("Services").AddComponent<DebugOptionsController>();
  AddCourtDebugPage(tools);
  tools.SetRemoteConfigAsReceived(true);
  tools.SetState(DebugMenuState::DebugMenu);
  Frame();
  Hand::Tap("Court");
  Advance(0.1);
  for (const Hand::Target& target : Hand::Targets()) {
    if (target.object->Name() != "Shown") continue;
    const Vector2 size{812, 2800};
    // Places are in pixels, while Tap takes shares of the screen with y counted from the opposite
    // edge: (203, 700) becomes (0.25, 0.75).
    Hand::Tap(Vector2(target.place.x / size.x, 1 - target.place.y / size.y));
    Advance(0.1);
  }
  EXPECT_TRUE(court.Root()->FindChild("Lines")->IsActiveSelf());
  Hand::Tap("Slider");  // the last one's middle
  Advance(0.1);
  EXPECT_NEAR(court.Root()->LocalScale().x, 1.05, 0.01);
}

TEST_F(PitchTest, SceneUnitsForEachMetre) {
  TennisPitchController& court = Court();
  EXPECT_EQ(court.CalculateRatioScalePitch(), Vector3::One());
  // Only x is doubled, and the height takes the mean of the two ground axes: (2 + 1) / 2 = 1.5.
  // The unscaled ratio leaves the root's scale out.
  court.PitchRoot()->SetLocalScale({2, 1, 1});
  EXPECT_EQ(court.CalculateRatioScalePitch(), Vector3(2, 1.5f, 1));
  EXPECT_EQ(court.CalculateRatioScalePitchUnscaled(), Vector3::One());

  // A renderer that shows the field's limits counts until a size is set.
  auto& limits = SceneObject::Create("Limits", court.PitchRoot().Get()).AddComponent<MeshRenderer>();
  // The plane is 10 by 20 under a root stretched twice in x, so it measures 20 by 20 in the scene.
  // Both getters give that measured size.
  limits.mesh = Shapes::Plane(10, 20);
  court.GetPitchData()->fieldLimitsRenderer = limits;
  EXPECT_EQ(court.GetFieldSizeScaled(), Vector2(20, 20));
  EXPECT_EQ(court.GetFieldSizeUnScaled(), Vector2(20, 20));
  // From here the size that was set wins over the renderer: 5 by 6 becomes 10 by 6 with the root's
  // scale.
  court.GetPitchData()->SetFieldSize({5, 6});
  EXPECT_EQ(court.GetFieldSizeScaled(), Vector2(10, 6));
}

TEST_F(PitchTest, WhoeverIsTrackedStandsWhereHeWasWhateverSizeIsTold) {
  constexpr Vector2 metres{9.5f, -3.8f};  // from the middle of the court
  const struct {
    const char* name;
    std::optional<Vector2> told;
    // What the shares are really fractions of. It differs from the told size when the sides are
    // swapped or the unit is not the metre.
    Vector2 sharesOf;  // in metres, along and across the court
    float unit = 1;    // to a metre
  } cases[] = {{"nothing", {}, {23.77f, 10.97f}},
               {"the court", Vector2{23.77f, 10.97f}, {23.77f, 10.97f}},
               {"roughly", Vector2{24, 11}, {24, 11}},
               {"the shorter side first", Vector2{10.97f, 23.77f}, {23.77f, 10.97f}},
               {"the singles court", Vector2{23.77f, 8.23f}, {23.77f, 8.23f}},
               {"with the ground around it", Vector2{36.58f, 18.29f}, {36.58f, 18.29f}},
               {"feet", Vector2{78, 36}, {23.77f, 10.97f}, 3.281f}};
  for (const auto& [name, told, sharesOf, unit] : cases) {
    const auto options = Options();
    TennisPitchController::SetRecordedSize(*options, told);
    const TennisPitchController& court = Court(options);
    // The ball comes as a share of the tracked area. Told 24 by 11, its x is 9.5 / 24 of a field
    // that has to count as 24 long, which gives 9.5 again; with the court's own 23.77 it would be
    // 9.41 and miss the 0.02 allowed.
    const Vector2 field = *court.GetFieldSizeScaled() * court.TrackedShare();
    const Vector2 ball{metres.x / sharesOf.x * field.x, metres.y / sharesOf.y * field.y};
    const Vector3 scale = court.CalculateRatioScalePitch();
    // A body is measured in the recording's own unit: in feet, 9.5 m arrives as about 31.17 and
    // needs a scale of about 1 / 3.281 = 0.305.
    const Vector2 body{metres.x * unit * scale.x, metres.y * unit * scale.z};
    EXPECT_LT(Distance(ball, metres), 0.02f) << name;
    EXPECT_LT(Distance(body, metres), 0.02f) << name;
    EXPECT_NEAR(scale.y * unit, 1, 0.01f) << name;
    // The next case builds under the same name, so this court has to go first.
    Builder<IPitchController>::Destroy("3D");
  }
}

TEST_F(PitchTest, WithoutTemplateOrSizeItSaysSoAndHarmsNobody) {
  const auto options = Options();
  options->Type = PitchType::Stadium;
  TennisPitchController& none = Court(options);
  EXPECT_EQ(CountLog("for sport = Tennis and type = Stadium", LogLevel::Error), 1);
  EXPECT_FALSE(none.PitchRoot() || none.TrackingRoot() || none.VisualizationsRoot());
  none.SetActive(true);
  EXPECT_EQ(none.CalculateRatioScalePitch(), Vector3());
  EXPECT_EQ(CountLog("PitchData is null !", LogLevel::Error), 1);
  Builder<IPitchController>::Destroy("3D");

  const auto unsized = Options();
  unsized->PitchSize.reset();
  TennisPitchController& court = Court(unsized);
  EXPECT_EQ(CountLog("Real pitch size has not been specified !", LogLevel::Error), 1);
  // SetActive was not called here: without a real size the court is shown from the start, unlike
  // in IsMadeInItsStyleAndStaysHidden.
  EXPECT_TRUE(court.Root()->IsActive());
  EXPECT_EQ(court.CalculateRatioScalePitch(), Vector3());
}

TEST_F(PitchTest, DarknessWaitsForTheReveal) {
  TennisPitchController& court = Court();
  court.SetActive(true);
  const TennisPitchData& data = *court.TennisData();
  Frame();
  court.TennisData()->SetToDarkAnimOff(true);
  court.TennisData()->SetToDarkAnimOn(true);  // the last wish counts
  Advance(2);
  // Two seconds would be enough for the half-second animation, so 0 shows that it has not begun.
  EXPECT_EQ(Darkness(data, "CourtDark"), 0);
  data.TennisPitchGraphicsController->LaunchPropsRevealAnim();
  Advance(0.5);
  court.SetActive(false);  // the rest of the reveal comes when it is shown again
  court.SetActive(true);
  // This makes 0.5 + 0.4 = 0.9 of the reveal's one second, so darkness still waits. The next 0.4
  // leads to 1.3, about 0.3 into the darkening, and 0.5 more ends it.
  Advance(0.4);
  EXPECT_EQ(Darkness(data, "CourtDark"), 0);
  Advance(0.4);
  EXPECT_GT(Darkness(data, "CourtDark"), 0);
  EXPECT_LT(Darkness(data, "CourtDark"), 1);
  Advance(0.5);
  for (const char* part : {"CourtDark", "PropsDark"}) EXPECT_EQ(Darkness(data, part), 1) << part;

  // With false the end state is there at once, without a frame in between.
  court.TennisData()->SetToDarkAnimOff(false);
  EXPECT_EQ(Darkness(data, "CourtDark"), 0);
  court.TennisData()->SetToDarkAnimOn(true);
  Advance(0.25);
  // An immediate wish does not cut short the same animation when it is already running, so the
  // value is still below 1.
  court.TennisData()->SetToDarkAnimOn(false);  // on its way already
  EXPECT_LT(Darkness(data, "CourtDark"), 1);
}

TEST_F(PitchTest, AHiddenCourtIsRevealedAndDarkWhenItIsShown) {
  TennisPitchController& court = Court();
  court.SetActive(true);
  Frame();
  court.SetActive(false);
  court.TennisData()->SetToDarkAnimOn(true);
  // Both requests come while the court is hidden. When it is shown, neither the reveal nor the
  // darkening is played through, so one frame is enough for full darkness.
  court.TennisData()->TennisPitchGraphicsController->LaunchPropsRevealAnim();
  court.SetActive(true);
  Frame();
  for (const char* part : {"CourtDark", "PropsDark"}) EXPECT_EQ(Darkness(*court.TennisData(), part), 1) << part;

  court.SetActive(false);
  court.SetActive(true);
  // Long enough to notice a darkening that starts again, which would be only a fifth of the way
  // through its half second.
  Advance(0.1);
  for (const char* part : {"CourtDark", "PropsDark"}) EXPECT_EQ(Darkness(*court.TennisData(), part), 1) << part;
}

}  // namespace
}  // namespace orlax
