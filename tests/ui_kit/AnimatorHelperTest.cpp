/*
 * Moves a card with an Animator of two short states and checks what AnimatorHelper makes of it:
 * who is called back, how often, and where the card stands. Both states are tweens of 0.2 s along
 * x, Show to 10 and Hide to -10, so the position tells which one ran. Callbacks append words to
 * one string, which makes their order part of each check.
 */
#include "engine/loop/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "support/TestWorld.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/offered/AnimatorCallbackHelper.h"

namespace orlax {
namespace {

class AnimatorHelperTest : public TestWorld {
 public:
  AnimatorHelperTest() : card(SceneObject::Create("Card")) {
    auto& animator = card.AddComponent<Animator>();
    const auto move = [this](float p_place) {
      return [this, p_place] { return Tween::To(card, Animated::LocalPosition, {p_place, 0, 0}, 0.2f); };
    };
    // The event is raised at 0.1 s, in the middle of the 0.2 s tween, and so comes before the
    // callbacks for the end.
    animator.AddState("Show", move(10)).Raise("HalfWay", 0.1f);
    animator.AddState("Hide", move(-10));
    helper = card.AddComponent<AnimatorHelper>();
  }
  Callback<> Note(const char* p_what) {
    return Callback<>([this, p_what] { notes += p_what; });
  }

  SceneObject& card;
  Ref<AnimatorHelper> helper;
  std::string notes;
  std::vector<float> drawn;  // where the card was
};

TEST_F(AnimatorHelperTest, TellsOnceWhenItsStateIsDone) {
  helper->AddAnimEvent("HalfWay", Note("half "));
  helper->CallbackDefaultState("Show", Note("always "));
  helper->Play("Show", false, Note("once "));
  Advance(0.25);
  EXPECT_EQ(notes, "half once always ");
  helper->Play("Show");
  Advance(0.25);
  // The callback given to Play was used up by the first run; the event and the default callback
  // stay and are told again.
  EXPECT_EQ(notes, "half once always half always ");

  // Whoever plays another state gives the callback up.
  notes.clear();
  helper->Play("Show", false, Note("lost "));
  helper->Play("Hide", false, Note("hidden "));
  Advance(0.25);
  EXPECT_EQ(notes, "hidden ");
}

TEST_F(AnimatorHelperTest, AnInactiveOneTakesOnTheEndPoseLaterWhereThatIsAskedFor) {
  card.SetActive(false);
  helper->Play("Show", false, Note("never "));
  // Without the flag, a Play on an inactive card is dropped: the activation doesn't make up for
  // it, and neither place nor callback changes.
  card.SetActive(true);
  Advance(0.3);
  EXPECT_EQ(card.LocalPosition().x, 0);

  card.SetActive(false);
  helper->Play("Show", true, Note("never "));
  EXPECT_EQ(card.LocalPosition().x, 0);
  card.SetActive(true);
  // Looks at the card in the draw phase of the first frame after the activation. A pose taken on
  // later than that would put a 0 into the list, the old place shown for one frame.
  const Callback<> draw(card, [this] { drawn.push_back(card.LocalPosition().x); });
  FrameLoop::Current().During(FramePhase::Draw).Add(draw);
  Frame();
  FrameLoop::Current().During(FramePhase::Draw).Remove(draw);
  EXPECT_EQ(drawn, std::vector{10.0f}) << "nobody sees it as it was";
  Advance(0.3);
  EXPECT_EQ(notes, "");

  // What is played after the activation is the newer wish.
  card.SetActive(false);
  // The pending end pose of Show would put the card at 10; Hide, played after the activation, must
  // win and still tell its callback.
  helper->SetToNewAnimState("Show");
  card.SetActive(true);
  helper->Play("Hide", false, Note("hidden "));
  Advance(0.3);
  EXPECT_EQ(card.LocalPosition().x, -10);
  EXPECT_EQ(notes, "hidden ");
}

TEST_F(AnimatorHelperTest, WhatIsCutOffHasEndedWhenItComesBackWhereThatIsAskedFor) {
  // The card is switched off at 0.1 s of 0.2 s. With the flag it comes back at the end, 10;
  // without it, at 0 and not at the half-way place.
  for (const bool isAskedFor : {false, true}) {
    helper->Play("Show", isAskedFor);
    Advance(0.1);
    card.SetActive(false);
    card.SetActive(true);
    Frame();
    EXPECT_EQ(card.LocalPosition().x, isAskedFor ? 10 : 0);
  }
}

TEST_F(AnimatorHelperTest, StatesGoByWhatIsSetWhenTheyArePlayed) {
  helper->GetAnimator()->AddState("Jump", [this] {
    // The height is read when the state is played, not when it is added, so the same state ends at
    // 2 and then at 5.
    return Tween::To(card, Animated::LocalPosition, {0, helper->GetFloat("Height"), 0}, 0.1f);
  });
  for (const float height : {2.0f, 5.0f}) {
    helper->SetFloat("Height", height);
    helper->SetTrigger("Jump");
    Advance(0.2);
    EXPECT_EQ(card.LocalPosition().y, height);
  }
}

TEST_F(AnimatorHelperTest, TellsOfAMomentOfItsFirstState) {
  const Callback<const std::string&> note([this](const std::string& p_what) { notes += p_what; });
  // Given 0.1, it tells at that time of the state; the next one has no time and tells at the end.
  // Hide, added second, sets off neither.
  card.AddComponent<AnimatorCallbackHelper>("middle ", false, 0.1f).AnimatorEvent.Add(note);
  card.AddComponent<AnimatorCallbackHelper>("end ").AnimatorEvent.Add(note);
  helper->Play("Hide");
  Advance(0.3);
  EXPECT_EQ(notes, "");
  helper->Play("Show");
  Advance(0.15);
  EXPECT_EQ(notes, "middle ");
  Advance(0.15);
  EXPECT_EQ(notes, "middle end ");
}

}  // namespace
}  // namespace orlax
