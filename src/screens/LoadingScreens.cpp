/*
 * Builds the screens shown around the start of a match: the loading view with its error screens,
 * the on-boarding cards, the exit button, the splash logo and the loading screens that can be
 * chosen. Each public function returns templates, or an asset holding them, so the scene objects
 * come into being only when a template's builder runs on a root. Both kinds of loading view go
 * through BuildView, which fills the fields of a LoadingView; BuildOnBoarding then reads those
 * fields and must run second. Arrange callbacks hold the sizes and places that differ between an
 * upright and a wide screen. Animations are Animator states, found by the name that is also stored
 * in the view.
 */
#include "screens/LoadingScreens.h"

#include <utility>
#include <vector>

#include "app_shell/LoadingScreenTemplatesAsset.h"
#include "app_shell/LoadingView.h"
#include "app_shell/OnBoardingScreenLoadingView.h"
#include "app_shell/host/ExitAppButton.h"
#include "app_shell/splash/LogoRing.h"
#include "app_shell/splash/SplashScreenTemplate.h"
#include "court/PitchData.h"
#include "engine/animation/Animated.h"
#include "engine/animation/Animator.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/Material.h"
#include "engine/text/Font.h"
#include "screens/NightGround.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

// --- What goes on

CanvasGroup& Group(Element p_parent, const char* p_name) {
  return CreateElement<CanvasGroup>(p_name, &p_parent.Object());
}

// Each dot gets a CanvasGroup of its own, so that whoever holds the list can fade the dots one by
// one.
std::vector<Ref<CanvasGroup>> Dots(Element p_row) {
  std::vector<Ref<CanvasGroup>> dots;
  for (int i = 0; i < 3; ++i) {
    Picture& dot = CreateElement<Picture>("Dot", &p_row.Object());
    SetSize(dot, 7, 7);
    // Half of the side of 7, which turns the square into a circle.
    dot.SetCornerRadius(3.5f);
    dot.SetColor(Paint::Ink);
    dots.push_back(dot.Object().AddComponent<CanvasGroup>());
  }
  return dots;
}

// Dots and sponsor hang below the court, which is also UsualLoadingScreen, while aura and logo
// hang below the screen itself. A change to the court's object therefore concerns the first two
// and leaves the logo alone.
void BuildLoadingScreen(LoadingView& p_view, Sport p_sport) {
  Rectangle& screen = CreateRectangle("Loading", &p_view.Object());
  Cover(screen);
  p_view.LoadingScreen = screen.Object();
  SceneObject& court = AddNight(screen.Object(), "Court", p_sport, NightGroundOf(p_sport).whole);
  p_view.UsualLoadingScreen = court;

  p_view.AuraGroup = Group(screen, "Aura");
  Picture& aura = p_view.AuraGroup->Object().AddComponent<Picture>();
  aura.GetRectangle().SetSize({420, 170});
  aura.GetRectangle().SetAnchoredPosition({0, 18});
  // The picture itself is invisible and serves only to cast the wide blue shadow. Its corner
  // radius of 85 is half the height of 170, so the glow has round ends.
  aura.SetColor(Color::Clear());
  aura.SetCornerRadius(85);
  aura.SetShadow(150, Color::Hex(0x2f6bff).WithAlpha(0.22f));

  p_view.LogoGroup = Group(screen, "Logo");
  p_view.Logo = p_view.LogoGroup->Object();
  // The same place as the aura, which has to stay behind the logo; BuildOnBoarding moves both
  // together for that reason.
  p_view.LogoGroup->GetComponent<Rectangle>()->SetAnchoredPosition({0, 18});

  p_view.LoadingGroup = Group(court, "Dots");
  RowOn(p_view.LoadingGroup, {.gap = 7});
  PlaceAt(p_view.LoadingGroup, Spot::MiddleCentre);
  // Comes after PlaceAt, which gives the row its spot in the middle; this then moves it down from
  // there, below the logo at 18.
  p_view.LoadingGroup->GetComponent<Rectangle>()->SetAnchoredPosition({0, -78});
  p_view.Dots = Dots(p_view.LoadingGroup);

  p_view.SponsorGroup = Group(court, "Sponsor");
}

// --- What stands in the way

/// A column of text beside the ball.
SceneObject& BuildMessage(SceneObject& p_screen, TextKey p_headline) {
  // The column is returned so that callers can go on below the headline: BuildEnd with a text and
  // a back button, BuildView with the retry button and the error code.
  SceneObject& column = Column(p_screen, {.gap = 8, .width = 330, .align = Spot::MiddleLeft});
  Arrange(column, [&column](bool p_isUpright) {
    PlaceAt(column, Spot::MiddleLeft, p_isUpright ? Vector2{22, -70} : Vector2{64, 0});
  });
  Text(column, Type::Title, p_headline).SetWrap(true);
  return column;
}

/// Stays when all the rest of the view has faded.
void BuildSuccess(LoadingView& p_view, SceneObject& p_room) {
  SceneObject& panel = Row(p_room, {.ground = Ground::Night, .pad = {12, 6}});
  PlaceAt(panel, Spot::UpperCentre);
  auto& group = panel.AddComponent<CanvasGroup>();
  // RootCanvasGroup sits on the root of the view; without this line its fading would take the
  // panel along.
  group.SetIgnoresParentGroups(true);
  // The panel may lie over a running match, so touches have to reach what is beneath it.
  group.SetBlocksTouches(false);
  panel.SetActive(false);
  p_view.SuccessPanel = panel;
  p_view.MatchIdText = Text(panel, Type::Plain);
}

/// One that leads nowhere but back.
SceneObject& BuildEnd(LoadingView& p_view, SceneObject& p_screen, TextKey p_title, TextKey p_text) {
  SceneObject& column = BuildMessage(p_screen, p_title);
  Text(column, Type::Body, p_text, Paint::Soft);
  SceneObject& room = Row(column, {.pad = {0, 8}});
  // Each call adds a button to the list. After BuildView it holds four, in the order of the calls:
  // match not found, blocked, too early, region.
  p_view.BackButtons.push_back(TextButton(room, Press::Main, "Geoblocking_Button", Icons::ChevronLeft));
  // The screen and not the column, so that BuildView can store the result in the view's field for
  // that screen.
  return p_screen;
}

// View has to derive from LoadingView, because the helpers fill its fields through a LoadingView
// reference.
template <class View>
View& BuildView(SceneObject& p_root, Sport p_sport) {
  // One below the 1001 of ExitButton, which keeps the way out in front of the loading view.
  SceneObject& room = ScreenOn(p_root, 1000);
  View& view = p_root.AddComponent<View>();
  view.RootCanvasGroup = p_root.AddComponent<CanvasGroup>();
  BuildSuccess(view, room);
  BuildLoadingScreen(view, p_sport);

  // The ball tells what is wrong.
  const NightGround& ground = NightGroundOf(p_sport);
  const auto add = [&](const char* p_name, const NightView& p_from) -> SceneObject& {
    return AddNight(p_root, p_name, p_sport, p_from);
  };
  // Not made with BuildEnd: this screen offers another try instead of a way back, and so adds
  // nothing to BackButtons.
  view.FailScreen = add("Fail", ground.failed);
  SceneObject& fail = BuildMessage(*view.FailScreen, "Technical_Pb_Desc");
  view.RetryButton = TextButton(Row(fail, {.pad = {0, 8}}), Press::Main, "Retry_Btn", Icons::Replay);
  view.ErrorCode = Text(fail, Type::Small, Paint::Soft);

  view.MatchIdScreen =
      BuildEnd(view, add("Match not found", ground.isOut), "Match_Not_Found_Title", "Match_Not_Found_Desc");
  view.BlockedScreen = BuildEnd(view, add("Blocked", ground.isOut), "Loading_Blocked_Title", "Loading_Blocked_Desc");
  view.TooEarlyScreen =
      BuildEnd(view, add("Too early", ground.isReady), "Loading_Too_Early_Title", "Loading_Too_Early_Desc");
  // BuildEnd returns the screen, so the column is fetched as its first child. Anything put into
  // the screen ahead of BuildMessage would take that place, and the dots would land in it.
  WaitingDots(Row(view.TooEarlyScreen->Child(0), {.pad = {2, 12}, .gap = 7}));
  view.RegionScreen = BuildEnd(view, add("Region", ground.isFarAway), "Geoblocking_Title", "Geoblocking_Description");
  return view;
}

// --- What the match offers

void AddTip(SceneObject& p_screen, int p_place, const IconShape& p_icon, TextKey p_title, TextKey p_text) {
  SceneObject& card = Row(p_screen, {.ground = Ground::Card, .pad = {14, 8}, .gap = 12});
  Icon(card, p_icon, 24, Paint::Accent);
  SceneObject& words = Column(card, {.gap = 2});
  Share(words);
  Label& title = Text(words, Type::Strong, p_title);
  Shrink(title);
  SetSize(title, 0, 17);  // the sentence below gives way
  Label& text = Text(words, Type::Small, p_text, Paint::Soft);
  text.SetWrap(true);
  // A long sentence shrinks from 11 down to 8.6 before it runs out of room in a card that is 72
  // high.
  text.SetAutoSize(8.6f, 11);
  // Upright, the cards are stacked: places 0, 1 and 2 give heights of 60, -20 and -100, which
  // leaves 8 between cards of 72. On a wide screen they stand side by side at -216, 0 and 216,
  // again 8 apart at a width of 208.
  Arrange(card, [&card, p_place](bool p_isUpright) {
    const auto place = static_cast<float>(p_place);
    SetSize(card, p_isUpright ? 320.0f : 208.0f, 72);
    PlaceAt(card, Spot::MiddleCentre, p_isUpright ? Vector2{0, 60 - 80 * place} : Vector2{216 * (place - 1), -14});
  });
}

void BuildOnBoarding(OnBoardingScreenLoadingView& p_view, Sport p_sport) {
  SceneObject& screen = *p_view.LoadingScreen;
  // Takes the place of the 18 set in BuildLoadingScreen, as the cards need the middle. Upright,
  // the top card reaches up to 60 + 36 = 96, and the logo's centre goes to 190.
  Arrange(p_view.LogoGroup, [logo = p_view.LogoGroup, aura = p_view.AuraGroup](bool p_isUpright) {
    for (const auto& group : {logo, aura}) {
      group->GetComponent<Rectangle>()->SetAnchoredPosition({0, p_isUpright ? 190.0f : 98.0f});
    }
  });
  AddTip(screen, 0, Icons::Eye, "OnBoarding_Look_Title", "OnBoarding_Look_Desc");
  // Matches of teams aren't replayed; their words say how players are followed.
  const IconShape& second = p_sport == Sport::Tennis ? Icons::Replay : Icons::User;
  AddTip(screen, 1, second, "OnBoarding_Replay_Title", "OnBoarding_Replay_Desc");
  AddTip(screen, 2, Icons::Statistics, "OnBoarding_Stats_Title", "OnBoarding_Stats_Desc");

  // The dots make room for the button.
  CanvasGroup& waiting = Group(screen, "Dots");
  RowOn(waiting, {.gap = 7});
  WaitingDots(waiting);
  CanvasGroup& start = Group(screen, "Start");
  // Unseen until the "Ready" state fades it in where the dots have been.
  start.SetAlpha(0);
  RowOn(start);
  p_view.StartExperienceButton = TextButton(start, Press::Main, "OnBoarding_Start_Button", Icons::Play);
  for (CanvasGroup* group : {&waiting, &start}) {
    // The pointer is captured by value, since the loop variable is gone after its turn while the
    // callback can still be needed.
    Arrange(*group, [group](bool p_isUpright) {
      PlaceAt(*group, Spot::MiddleCentre, {0, p_isUpright ? -220.0f : -110.0f});
    });
  }
  // Has to be the same name as that of the state added below, or the start animation isn't found.
  p_view.OnBoardingStartAnimationName = "Ready";
  p_view.AnimatorHelper = p_view.Object().AddComponent<AnimatorHelper>();
  // The dots fade within 0.15 s, then the button appears over 0.2 s while it grows from 0.8 to
  // full size over 0.4 s, so all is done after 0.55 s. The groups are captured as Refs because the
  // state is played long after this function has returned.
  p_view.Object().AddComponent<Animator>().AddState("Ready", [waiting = Ref(waiting), start = Ref(start)] {
    return Sequence()
        .Append(Tween::To(*waiting, Animated::Alpha, 0, 0.15f))
        .Append(Tween::To(*start, Animated::Alpha, 1, 0.2f))
        .Join(Tween::To(*start, Animated::LocalScale, Vector3::One(), 0.4f)
                  .From(Vector3::One() * 0.8f)
                  .With(Ease::OutBack));
  });
}

}  // namespace

Template<LoadingView> LoadingScreens(Sport p_sport) {
  return {"Loading",
          [p_sport](SceneObject& p_root) -> LoadingView& { return BuildView<LoadingView>(p_root, p_sport); }};
}

// The builder returns the derived view as a LoadingView, so callers can use this template wherever
// they use the one from LoadingScreens.
Template<LoadingView> OnBoardingScreens(Sport p_sport) {
  return {"Loading", [p_sport](SceneObject& p_root) -> LoadingView& {
            auto& view = BuildView<OnBoardingScreenLoadingView>(p_root, p_sport);
            BuildOnBoarding(view, p_sport);
            return view;
          }};
}

// --- Loading screens to choose from

namespace {

/// As before play begins.
SceneObject& BuildBouncingBall(SceneObject& p_root, Sport p_sport) {
  constexpr float height = 8, back = 3;  // in radii: below the logo
  // A copy, because camera, target, shift and ball are changed for this screen alone.
  NightView view = NightGroundOf(p_sport).isReady;
  // Takes the ball out of the view and leaves an empty one there; from here on the tween below
  // sets it in the material.
  const Vector4 ball = std::exchange(view.ball, {});
  const Vector3 place{ball.x, ball.y, ball.z}, camera{view.camera.x, view.camera.y, view.camera.z};
  // Unclamped, as a factor of 3 goes beyond the camera: it ends up on the same line of sight but
  // three times as far from the ball. With the ball at 0 and the camera at 2, it moves to 6.
  const Vector3 from = LerpUnclamped(place, camera, back);
  view.camera = {from.x, from.y, from.z, view.camera.w};
  // Looks six radii above the resting ball, so that the upper part of the bounce, which ends at a
  // height of eight radii, stays in the picture.
  view.target = place + Vector3::Up() * (ball.w * 6);
  view.shift = {0, -0.23f};
  Cover(p_root);
  SceneObject& ground = AddNight(p_root, "Court", p_sport, view);
  const auto court = ground.GetComponent<Picture>()->GetMaterial();
  // Only the height changes. OutQuad slows the ball towards the top, and the way back mirrors
  // that, so it falls faster and faster as under gravity. Up and down take 0.56 s together.
  Tween::Run(ground, ball.y, ball.w * height, 0.28f,
             [court, ball](float p_height) {
               court->SetVector("_Ball", {ball.x, p_height, ball.z, ball.w});
             })
      .With(Ease::OutQuad)
      .BackAndForth();
  return p_root;
}

}  // namespace

std::shared_ptr<const LoadingScreenTemplatesAsset> OwnLoadingScreens(Sport p_sport) {
  const Template<SceneObject> ball(
      "Bouncing ball", [p_sport](SceneObject& p_root) -> SceneObject& { return BuildBouncingBall(p_root, p_sport); });
  // Only the ground, without cards or button; those come from BuildOnBoarding.
  const Template<SceneObject> behindCards("Court", [p_sport](SceneObject& p_root) -> SceneObject& {
    Cover(p_root);
    NightView view = NightGroundOf(p_sport).whole;
    view.shift.y = -0.1f;  // below the logo
    AddNight(p_root, "Court", p_sport, view);
    return p_root;
  });
  return std::make_shared<LoadingScreenTemplatesAsset>(
      LoadingScreenTemplatesAsset{{{"bouncing-ball", ball}, {"on-boarding", behindCards}}});
}

const Template<ExitAppButton> ExitButton("Exit", [](SceneObject& p_root) -> ExitAppButton& {
  SceneObject& screen = ScreenOn(p_root, 1001);
  auto& exit = p_root.AddComponent<ExitAppButton>();
  // ScreenOn has to run first, as the root must have its Canvas by the time it is looked up here.
  exit.Canvas = p_root.GetComponent<Canvas>();
  exit.CanvasGroup = p_root.AddComponent<CanvasGroup>();
  Button& button = IconButton(screen, Press::Quiet, Icons::Close, "Geoblocking_Button");
  button.Object().SetName("Exit");
  PlaceAt(button, Spot::UpperRight);
  button.Clicked.Add(exit, &ExitAppButton::OnExitClicked);
  return exit;
});

// --- The logo

namespace {

// Both the height of the capital letters and the diameter of the ring, so that the O matches its
// neighbours.
constexpr float s_logoHeight = 62;

/// The ball pops in and draws the ring; the letters follow.
Tween DrawLogo(const Ref<LogoRing>& p_ring, const std::vector<Ref<CanvasGroup>>& p_letters) {
  // The ball takes the first 0.25 s and the ring runs from 0.1 to 1.0 s. The letters start at
  // 0.55, 0.62, 0.69 and 0.76 s, so the last one is complete at 1.01 s.
  Tween::Run(*p_ring, 0, 1, 0.25f, &LogoRing::SetBallSize).From(0).With(Ease::OutBack);
  Tween::Run(*p_ring, 0, 1, 0.9f, &LogoRing::SetProgress).From(0).With(Ease::InOutCubic).After(0.1f);
  float delay = 0.55f;
  for (const Ref<CanvasGroup>& letter : p_letters) {
    Tween::To(*letter, Animated::Alpha, 1, 0.25f).From(0).After(delay);
    delay += 0.07f;
  }
  // The start goes on meanwhile.
  return Sequence().Wait(0.4f);
}

}  // namespace

std::shared_ptr<const SplashScreenTemplatesAsset> SplashLogos() {
  const Template<SplashScreenTemplate> logo("Logo", [](SceneObject& p_root) -> SplashScreenTemplate& {
    auto& splash = p_root.AddComponent<SplashScreenTemplate>();
    splash.Root = p_root;
    Cover(p_root);
    p_root.AddComponent<KeepsSides>();
    const Font& font = *Font::Find(Fonts::DisplayBlack);
    // CapHeight is a share of the font size. If it were 0.7, the size would be 62 / 0.7, about
    // 88.6, and the capitals exactly 62 high.
    const float size = s_logoHeight / font.CapHeight();
    auto& ring = CreateElement<LogoRing>("O", &p_root);
    ring.SetColor(Paint::Ink);
    ring.SetBallColor(Paint::Accent);
    // Without the ring, which appears through its own ball size and progress and not through a
    // fade.
    std::vector<Ref<CanvasGroup>> letters;
    std::vector<std::pair<Rectangle*, float>> widths{{&ring.GetRectangle(), s_logoHeight}};
    for (const char* letter : {"R", "L", "A", "X"}) {
      Label& label = CreateElement<Label>(letter, &p_root);
      label.SetFont(Fonts::DisplayBlack);
      label.SetFontSize(size);
      label.SetText(letter);
      label.SetColor(Paint::Ink);
      letters.push_back(label.Object().AddComponent<CanvasGroup>());
      widths.emplace_back(&label.GetRectangle(), label.PreferredWidth());
    }
    constexpr float gap = 2;
    // Five signs have four gaps, and half of those lie left of the centre. With a ring of 62 and
    // letters of 50 each, the word is 270 wide and starts at -4 - 31 - 100 = -135.
    float left = -gap * 2;
    for (const auto& [letter, width] : widths) left -= width / 2;
    for (const auto& [letter, width] : widths) {
      letter->SetSize({width, letter == &ring.GetRectangle() ? s_logoHeight : size * font.LineHeight()});
      // Capital letters stand above the middle of their line.
      const float lift =
          letter == &ring.GetRectangle() ? 0 : (font.Ascent() - font.Descent() - font.CapHeight()) / 2 * size;
      // Places are those of the centres, hence half the width, while left follows the left edge.
      // The lift brings the middle of the capitals level with the ring's: an ascent of 0.9, a
      // descent of 0.3 and a cap height of 0.7 give -0.05 of the font size, so the letters move
      // down a little.
      letter->SetAnchoredPosition({left + width / 2, lift});
      left += width + gap;
    }
    splash.StartAnimName = "Draw";
    splash.AnimatorHelper = p_root.AddComponent<AnimatorHelper>();
    // The state is played after the builder has returned, so it keeps a Ref to the ring and its
    // own copy of the list of letters.
    p_root.AddComponent<Animator>().AddState("Draw", [ring = Ref(ring), letters] { return DrawLogo(ring, letters); });
    return splash;
  });
  return std::make_shared<SplashScreenTemplatesAsset>(SplashScreenTemplatesAsset{{{"one-logo", logo}}});
}

}  // namespace orlax
