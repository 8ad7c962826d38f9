/*
 * Covers the pitch with a dark screen while the next highlight is awaited: two crests, a ball that
 * flies between them, and after a while the reason for waiting. Build creates the parts, gives
 * them to the controller and sets up three animator states that show, hide or reset the screen.
 * The animator sits on the root and the states switch the screen below it, so hiding does not turn
 * off the animator itself. The ball needs no state, as its path follows from the clock alone.
 */
#include "screens/sports/WaitScreen.h"

#include <cmath>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Clock.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_crest = 72, s_apart = 108;  // from the middle to a crest's
constexpr float s_patience = 10;              // seconds until who waits wants to know why

/// Flies from one side to the other, with a tail.
class FlyingBall final : public Component {
 public:
  explicit FlyingBall(SceneObject& p_room) {
    constexpr int count = 14;
    for (int i = count - 1; i >= 0; --i) {  // the ball itself in front
      // Rises from 1/14 for the last dot of the tail to 1 for the ball, so sizes go from about 3.6
      // to 12. Squared, it makes the tail fade quickly.
      const float share = 1 - static_cast<float>(i) / count;
      Picture& dot = Photo(p_room, 12 * (0.25f + 0.75f * share));
      dot.SetColor(Paint::Accent.WithAlpha(i == 0 ? 1 : 0.45f * share * share));
      PlaceAt(dot, Spot::MiddleCentre);
      _dots.emplace_back(dot.GetRectangle());
    }
  }

  void OnLateStep() override {
    constexpr double crossing = 1.1, behind = 0.011;  // seconds
    // 108 - 36 - 14 = 58: the middle of the ball turns back 14 before the inner edge of a crest.
    constexpr float reach = s_apart - s_crest / 2 - 14, height = 34;
    // The first dot lags by 13 * 0.011 = 0.143 s. Each one after it is a step later, and the last,
    // the ball, is at the present time.
    double time = Time::Now() - behind * static_cast<double>(_dots.size() - 1);
    for (const auto& dot : _dots) {
      // Goes from -1 to 1 in 1.1 s and back in as much, slowly at the ends. The height follows as
      // a parabola, 0 at the turns and 34 in the middle.
      const auto along = static_cast<float>(-std::cos(time / crossing * Pi));
      dot->SetAnchoredPosition({along * reach, (1 - along * along) * height});
      time += behind;
    }
  }

 private:
  std::vector<Ref<Rectangle>> _dots;
};

Picture& AddCrest(SceneObject& p_room, float p_side) {
  auto& crest = CreateElement<Picture>("Crest", &p_room);
  SetSize(crest, s_crest, s_crest);
  crest.SetKeepsAspect(true);
  crest.GetRectangle().SetAnchoredPosition({p_side * s_apart, 0});
  return crest;
}

void Build(SceneObject& p_root, HighlightAnimationController& p_view) {
  constexpr int order = -1;  // behind all buttons and panels
  SceneObject& screen = SceneObject::Create("Screen", &p_root);
  SceneObject& room = ScreenOn(screen, order, Paint::Night);
  screen.GetComponent<Picture>()->SetColor(Paint::Night.WithAlpha(0.92f));
  auto& group = screen.AddComponent<CanvasGroup>();

  SceneObject& middle = CreateRectangle("Teams", &room).Object();
  middle.GetComponent<Rectangle>()->SetSize({2 * s_apart + s_crest, s_crest});
  middle.AddComponent<KeepsSides>();  // as in the score
  p_view._TeamLogosRoot = middle;
  p_view._HomeLogo = AddCrest(middle, -1);
  p_view._AwayLogo = AddCrest(middle, 1);
  middle.AddComponent<FlyingBall>(middle);
  Label& text = Text(room, Type::Title);
  PlaceAt(text, Spot::MiddleCentre);
  text.GetRectangle().SetAnchoredPosition({0, -s_crest});
  p_view._NextHighlightText = text;
  p_view._NextHighlightCanvasGroup = text.Object().AddComponent<CanvasGroup>();
  p_view._NextHighlightCanvasGroup->SetAlpha(0);

  SceneObject& reason = Column(room, {.gap = 8, .align = Spot::MiddleCentre});
  PlaceAt(reason, Spot::MiddleCentre, {0, -1.6f * s_crest});
  Text(reason, Type::Title, "Error_Tracking_Title");
  Text(reason, Type::Body, "Error_Tracking_Desc", Paint::Soft);
  auto& told = reason.AddComponent<CanvasGroup>();
  screen.SetActive(false);

  auto& animator = p_root.AddComponent<Animator>();
  // Fades in from whatever alpha there is, so it can also take over from a half-finished hide. The
  // reason is cleared at once, and begins to appear after 0.25 + 10 s.
  animator.AddState(HighlightAnimationController::SHOW_WAIT_SCREEN, [&screen, &group, &told]() -> Tween {
    screen.SetActive(true);
    told.SetAlpha(0);
    return Sequence()
        .Append(Tween::To(group, Animated::Alpha, 1, 0.25f).With(Ease::OutCubic))
        .Wait(s_patience)
        .Append(Tween::To(told, Animated::Alpha, 1, 0.3f));
  });
  animator.AddState(HighlightAnimationController::HIDE_WAIT_SCREEN, [&screen, &group]() -> Tween {
    return Sequence().Append(Tween::To(group, Animated::Alpha, 0, 0.3f).With(Ease::InCubic)).Call(screen, [&screen] {
      // Off once it is invisible; earlier, the fade would be cut short.
      screen.SetActive(false);
    });
  });
  // Sets at once what hiding ends with, and returns an empty tween. As the default state it also
  // provides the alpha of 0 from which the first fade begins.
  animator.AddState(HighlightAnimationController::IDLE_WAIT_SCREEN, [&screen, &group]() -> Tween {
    group.SetAlpha(0);
    screen.SetActive(false);
    return {};
  });
  animator.SetDefaultState(HighlightAnimationController::IDLE_WAIT_SCREEN);  // also when it comes back
  p_view._AnimatorHelper = p_root.AddComponent<AnimatorHelper>();
}

}  // namespace

const Template<HighlightAnimationController> HighlightWaitScreen("Wait screen", &Build);

}  // namespace orlax
