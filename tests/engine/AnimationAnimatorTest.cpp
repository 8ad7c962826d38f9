/*
 * Checks how an animator plays named states, which may be drawn by a tween from a recipe, raise
 * timed events, or do nothing at all. The fixture gives each test a card with the states Show and
 * Hide, and gathers the reported ends and events in one text, in the order they come. Tests start
 * a state, let time pass with Advance or Frame, then compare the card's place and that text.
 */
#include <string>

#include "engine/animation/Animator.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class AnimatorTest : public TestWorld {
 public:
  AnimatorTest() : object(SceneObject::Create("Card")), animator(object.AddComponent<Animator>()) {
    // Show runs from x 2 to 10 in 0.2 s, so after 0.1 s x is 2 + 8 * 0.5 = 6. Hide has no From and
    // sets out from where the card is.
    animator.AddState("Show", [this] {
      return Tween::To(object, Animated::LocalPosition, {10, 0, 0}, 0.2f).From({2, 0, 0}).With(Ease::Linear);
    });
    animator.AddState("Hide", [this] { return Tween::To(object, Animated::LocalPosition, {0, 5, 0}, 0.1f); });
    animator.StateEnded.Add([this](const std::string& p_state) { notes += "ended:" + p_state + " "; });
    animator.EventRaised.Add([this](const std::string& p_event) { notes += p_event + " "; });
  }
  float X() const { return object.LocalPosition().x; }

  // Must stay above animator: members are initialised in this order, and animator is made from
  // object.
  SceneObject& object;
  Animator& animator;
  std::string notes;
};

TEST_F(AnimatorTest, PlaysAStateAndReportsItsEndOnce) {
  animator.Play("Show");
  Advance(0.1);
  EXPECT_NEAR(X(), 6.0f, 1e-3f);
  animator.Play("Show");  // is playing, so it isn't restarted
  Advance(0.1);
  EXPECT_EQ(X(), 10.0f);
  EXPECT_EQ(notes, "ended:Show ");
  Advance(0.5);
  animator.Play("Show");
  Advance(0.1);
  EXPECT_NEAR(X(), 6.0f, 1e-3f);
  // Show is half way here, and PlayFrom does restart it. Without that, x would reach 10 and a
  // second end would be noted.
  animator.PlayFrom("Show", 0);
  Advance(0.1);
  EXPECT_NEAR(X(), 6.0f, 1e-3f);
  EXPECT_EQ(notes, "ended:Show ");
}

TEST_F(AnimatorTest, AnotherPlayReplacesTheFirst) {
  animator.Play("Show");
  Advance(0.1);
  animator.Play("Hide");
  // Long enough for the rest of Show to finish too, had Hide not replaced it.
  Advance(0.3);
  EXPECT_EQ(object.LocalPosition(), Vector3(0, 5, 0));
  EXPECT_EQ(notes, "ended:Hide ");
}

TEST_F(AnimatorTest, StatesWithoutADrawingStillReport) {
  // The state lasts until its latest event at 0.2 s, so "last" comes after "late" although it was
  // added first.
  animator.AddState("Reveal").Raise("middle", 0.1f).RaiseAtEnd("last").Raise("late", 0.2f);
  animator.Play("Reveal");
  Advance(0.15);
  EXPECT_EQ(notes, "middle ");
  Advance(0.1);
  EXPECT_EQ(notes, "middle late last ended:Reveal ");
  notes.clear();
  animator.Play("Nobody made this");
  Frame();
  EXPECT_EQ(notes, "ended:Nobody made this ");
  EXPECT_EQ(CountLog("no state named Nobody made this"), 1);
}

TEST_F(AnimatorTest, ABrokenRecipeStillEnds) {
  // The return type must be written out, as a body that only throws would give void.
  animator.AddState("Broken", []() -> Tween { throw InvalidOperation("nothing to move"); });
  animator.Play("Broken");
  Frame();
  EXPECT_EQ(notes, "ended:Broken ");
  EXPECT_EQ(CountLog("nothing to move"), 1);
}

TEST_F(AnimatorTest, AStateEndsEarlyWhenItsObjectIsGone) {
  Ref<SceneObject> ball(SceneObject::Create("Ball"));
  animator.AddState("Bounce", [ball] { return Tween::To(*ball, Animated::LocalPosition, {0, 1, 0}, 1); });
  animator.Play("Bounce");
  Frame();
  ball->Destroy();
  Advance(0.1);
  EXPECT_EQ(notes, "ended:Bounce ");
}

TEST_F(AnimatorTest, AListenerMayPlayTheNextState) {
  animator.StateEnded.Add([this](const std::string& p_state) {
    if (p_state == "Show") animator.Play("Hide");
  });
  animator.Play("Show");
  Advance(0.4);
  EXPECT_EQ(notes, "ended:Show ended:Hide ");
}

TEST_F(AnimatorTest, StartsAfreshWhenEnabledAgain) {
  animator.AddState("Idle");
  animator.SetDefaultState("Idle");
  animator.Play("Show");
  Advance(0.1);
  object.SetActive(false);
  animator.Play("Hide");  // inactive: nothing plays
  Advance(0.5);
  EXPECT_EQ(notes, "");
  object.SetActive(true);
  // Back at the value from before Show, not at its From of 2.
  EXPECT_EQ(X(), 0.0f);
  Frame();
  EXPECT_EQ(notes, "ended:Idle ");
}

TEST_F(AnimatorTest, KeepsItsStateWhenAsked) {
  animator.SetKeepsStateWhileDisabled(true);
  animator.Play("Show");
  Advance(0.1);
  object.SetActive(false);
  // Inactive time doesn't count: Show still has its last 0.1 s to go.
  Advance(0.5);
  object.SetActive(true);
  EXPECT_NEAR(X(), 6.0f, 1e-3f);
  Advance(0.1);
  EXPECT_EQ(notes, "ended:Show ");
}

TEST_F(AnimatorTest, TakesOnAnEndPoseAlsoWhileInactive) {
  animator.ShowEndOf("Show");
  EXPECT_EQ(X(), 10.0f);
  object.SetActive(false);
  animator.ShowEndOf("Hide");
  object.SetActive(true);
  Advance(0.2);
  EXPECT_EQ(object.LocalPosition(), Vector3(0, 5, 0));
  EXPECT_EQ(notes, "");
}

TEST_F(AnimatorTest, ResettingGivesBackTheFirstValues) {
  object.SetLocalPosition({1, 2, 3});
  animator.AddState("Pulse", [this] {
    return Tween::To(object, Animated::LocalScale, {2, 2, 2}, 0.1f).BackAndForth();
  });
  // Each state is cut off after 0.07 s and several move the card, so the values given back must be
  // those from before the first Play, not those a later state set out from.
  for (const char* state : {"Show", "Hide", "Show", "Pulse"}) {
    animator.Play(state);
    Advance(0.07);
  }
  animator.ResetValues();
  EXPECT_EQ(object.LocalPosition(), Vector3(1, 2, 3));
  EXPECT_EQ(object.LocalScale(), Vector3::One());
  EXPECT_FALSE(animator.IsPlaying());
}

TEST_F(AnimatorTest, SpeedScalesTime) {
  animator.SetSpeed(2);
  animator.Play("Show");
  Advance(0.1);
  EXPECT_EQ(notes, "ended:Show ");
}

}  // namespace
}  // namespace orlax
