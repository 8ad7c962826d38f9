/*
 * Checks tweens from their start to each way they can end: on time, finished, killed, with their
 * object or through an error. A small component with one number serves as the target; tweens reach
 * it through a getter and a setter, and callbacks add words to a shared text, so that order and
 * number of reports can be compared. Time moves only through Advance and Frame. The later tests
 * put tweens together into sequences, which place their parts on one timeline and can themselves
 * loop, finish or be waited for as tweens.
 */
#include <string>

#include "engine/animation/Tween.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

// A target that counts its writes, so a test can tell a tween that has stopped from one that keeps
// writing the same value. Break has the form of a setter but throws on each call.
struct Lamp : Component {
  float Light() const { return light; }
  void SetLight(float p_light) {
    light = p_light;
    ++writes;
  }
  void Break(float) { throw InvalidOperation("broken lamp"); }
  float light = 0;
  int writes = 0;
};
constexpr Property Light{&Lamp::Light, &Lamp::SetLight};

class TweenTest : public TestWorld {
 public:
  Lamp& MakeLamp() { return SceneObject::Create("Lamp").AddComponent<Lamp>(); }
  // The text is captured by value because the callback runs long after this call has returned.
  Callback<> Note(std::string p_text) {
    return [this, p_text] { notes += p_text + " "; };
  }
  std::string notes;
};

TEST_F(TweenTest, ReachesItsEndOnTimeAndReportsItOnce) {
  Lamp& lamp = MakeLamp();
  lamp.light = 1;
  const Tween tween = Tween::To(lamp, Light, 3, 0.3f).With(Ease::Linear).OnDone(Note("done")).OnEnded(Note("ended"));
  Advance(0.15);
  EXPECT_NEAR(lamp.light, 2.0f, 1e-4f);
  EXPECT_TRUE(tween.IsPlaying());
  Advance(0.15);
  EXPECT_EQ(lamp.light, 3.0f);
  EXPECT_EQ(notes, "done ended ");
  EXPECT_TRUE(tween.IsEnded());
  // The value alone wouldn't show further writes, as they could repeat the 3.
  const int writes = lamp.writes;
  Advance(0.1);
  EXPECT_EQ(lamp.writes, writes);
}

TEST_F(TweenTest, RunsOnInactiveObjects) {
  Lamp& lamp = MakeLamp();
  lamp.Object().SetActive(false);
  Tween::To(lamp, Light, 1, 0.1f);
  Advance(0.1);
  EXPECT_EQ(lamp.light, 1.0f);
}

TEST_F(TweenTest, StartsFromTheValueAfterItsDelay) {
  Lamp& lamp = MakeLamp();
  // The start is read when the delay is over, not when the tween is made. It is 1 by then, so half
  // of the remaining 0.2 s gives 1.5; a start of 0 would give 1.
  Tween::To(lamp, Light, 2, 0.2f).With(Ease::Linear).After(0.1f);
  Advance(0.05);
  lamp.light = 1;
  Advance(0.05);
  EXPECT_NEAR(lamp.light, 1.0f, 1e-3f);
  Advance(0.1);
  EXPECT_NEAR(lamp.light, 1.5f, 1e-3f);
}

TEST_F(TweenTest, AGivenStartIsWrittenAtOnce) {
  Lamp& lamp = MakeLamp();
  lamp.light = 5;
  // The target 5 is read before From writes 1. The delay takes 0.1 s of the 0.2 s below, and half
  // the way from 1 to 5 is 3.
  Tween::To(lamp, Light, lamp.light, 0.2f).From(1).With(Ease::Linear).After(0.1f);
  EXPECT_EQ(lamp.light, 1.0f);
  Advance(0.2);
  EXPECT_NEAR(lamp.light, 3.0f, 1e-3f);
}

TEST_F(TweenTest, NoTimeEndsInTheSameFrame) {
  struct Starter : Component {
    void OnStep() override {
      // The exchange clears the pointer, so later steps don't start another tween. This one is
      // made in the middle of a frame and must still write its end and report within it.
      if (lamp) Tween::To(*std::exchange(lamp, nullptr), Light, 4, 0).OnDone(done);
    }
    Lamp* lamp = nullptr;
    Callback<> done;
  };
  Lamp& lamp = MakeLamp();
  auto& starter = lamp.Object().AddComponent<Starter>();
  starter.lamp = &lamp;
  starter.done = Note("done");
  Frame();
  EXPECT_EQ(lamp.light, 4.0f);
  EXPECT_EQ(notes, "done ");
}

TEST_F(TweenTest, KillingLeavesTheValueAndFinishingCompletesIt) {
  Lamp& lamp = MakeLamp();
  const auto make = [&] { return Tween::To(lamp, Light, 1, 0.2f).With(Ease::Linear).OnDone(Note("done")); };
  const Tween killed = make();
  Advance(0.1);
  // A killed tween stays where it is and doesn't report; the second one then sets out from 0.5.
  killed.Kill();
  Advance(0.2);
  EXPECT_NEAR(lamp.light, 0.5f, 1e-3f);
  EXPECT_EQ(notes, "");
  const Tween finished = make();
  finished.Finish();
  // The second call must not report again.
  finished.Finish();
  EXPECT_EQ(lamp.light, 1.0f);
  EXPECT_EQ(notes, "done ");
}

TEST_F(TweenTest, PausesAndGoesOn) {
  Lamp& lamp = MakeLamp();
  const Tween tween = Tween::To(lamp, Light, 1, 0.2f).With(Ease::Linear);
  Advance(0.1);
  tween.Pause();
  EXPECT_FALSE(tween.IsPlaying());
  Advance(1);
  EXPECT_NEAR(lamp.light, 0.5f, 1e-3f);
  tween.Play();
  Advance(0.1);
  EXPECT_EQ(lamp.light, 1.0f);
}

TEST_F(TweenTest, LoopsStartOverOrTurnRound) {
  Lamp& over = MakeLamp();
  Lamp& round = MakeLamp();
  Tween::To(over, Light, 1, 0.2f).With(Ease::Linear).Loop();
  // The count is in single passes: 2 means there and back, which ends after 0.4 s at the value it
  // began with.
  Tween::To(round, Light, 1, 0.2f).With(Ease::Linear).BackAndForth(2).OnDone(Note("done"));
  // Both are 0.05 s into their second pass: one has begun again at 0 and reached 0.25, the other
  // has come back from 1 to 0.75.
  Advance(0.25);
  EXPECT_NEAR(over.light, 0.25f, 1e-3f);
  EXPECT_NEAR(round.light, 0.75f, 1e-3f);
  Advance(0.15);
  EXPECT_NEAR(round.light, 0.0f, 1e-5f);
  EXPECT_EQ(notes, "done ");
  // 1.3 s in all: six whole passes take 1.2 s, and the remaining 0.1 s is half a pass.
  Advance(0.9);
  EXPECT_NEAR(over.light, 0.5f, 1e-2f);
}

TEST_F(TweenTest, EndsSilentlyWithItsObjectOrOwner) {
  Lamp& lamp = MakeLamp();
  Lamp& other = MakeLamp();
  Lamp& owner = MakeLamp();
  Tween::To(lamp, Light, 1, 1).OnDone(Note("lamp"));
  Tween::To(other, Light, 1, 1).OwnedBy(owner).OnDone(Note("other"));
  const Tween part = Tween::To(lamp, Light, 1, 1);
  // The first part loses its lamp but keeps its second on the timeline, so the part after it still
  // begins at 1 s and ends at 1.5 s. The check after 0.9 s would fail if the sequence closed the
  // gap, or if the tween with the destroyed owner went on.
  const Tween sequence = Sequence().Append(part).Append(Tween::To(other, Light, 2, 0.5f));
  Frame();
  lamp.Object().Destroy();
  owner.Object().Destroy();
  Frame();
  Advance(0.9);
  EXPECT_LT(other.light, 0.1f);
  Advance(0.7);
  EXPECT_EQ(notes, "");
  EXPECT_EQ(other.light, 2.0f);
  EXPECT_TRUE(sequence.IsEnded());
}

TEST_F(TweenTest, KillsAllOfAnObjectAlsoWithinSequences) {
  Lamp& lamp = MakeLamp();
  Lamp& other = MakeLamp();
  Tween::To(lamp, Light, 1, 0.2f).OnDone(Note("lamp"));
  // The sequence loses only the part that moves lamp; the joined part goes on to its end.
  Sequence().Append(Tween::To(lamp, Light, 1, 0.2f)).Join(Tween::To(other, Light, 1, 0.2f));
  Tween::KillAllOf(lamp);
  Advance(0.3);
  EXPECT_EQ(lamp.light, 0.0f);
  EXPECT_EQ(other.light, 1.0f);
  EXPECT_EQ(notes, "");
}

TEST_F(TweenTest, RealTimeIgnoresTheTimeScale) {
  Lamp& lamp = MakeLamp();
  Lamp& real = MakeLamp();
  Time::SetScale(0);
  Tween::To(lamp, Light, 1, 0.2f);
  Tween::To(real, Light, 1, 0.2f).InRealTime();
  Advance(0.2);
  EXPECT_EQ(lamp.light, 0.0f);
  EXPECT_EQ(real.light, 1.0f);
}

TEST_F(TweenTest, AFailingSetterEndsOnlyItsOwnTween) {
  Lamp& lamp = MakeLamp();
  // The error is logged once, because the tween ends with it and doesn't call the setter again in
  // later frames.
  Tween::Run(lamp, 0, 1, 1, &Lamp::Break);
  Tween::Run(lamp, 0, 1, 0.2f, &Lamp::SetLight);
  Advance(0.2);
  EXPECT_EQ(lamp.light, 1.0f);
  EXPECT_EQ(CountLog("broken lamp"), 1);
}

TEST_F(TweenTest, CanBeWaitedFor) {
  Lamp& lamp = MakeLamp();
  // The coroutine gets what it needs as parameters, since these are kept in its own frame, while
  // captures would live in the lambda.
  const auto wait = [](TweenTest& p_test, Tween p_tween) -> Task<> {
    co_await p_tween;
    p_test.notes += "waited ";
  };
  const Tween tween = Tween::To(lamp, Light, 1, 0.2f);
  const Task<> first = wait(*this, tween);
  const Task<> cancelled = wait(*this, tween);
  cancelled.Cancel();
  Advance(0.1);
  EXPECT_EQ(notes, "");
  // Waiting is for any end, not just for a completed one, and goes on within the call to Kill. The
  // cancelled task adds nothing.
  tween.Kill();
  EXPECT_EQ(notes, "waited ");
  // The tween has already ended, so this one runs through without a frame passing.
  const Task<> late = wait(*this, tween);
  EXPECT_EQ(notes, "waited waited ");
}

TEST_F(TweenTest, ACallbackMayReplaceItsTween) {
  Lamp& lamp = MakeLamp();
  // The callback overwrites the very handle that Finish was called on. The running tween must
  // survive this, and the variable must refer to the new one afterwards.
  Tween tween = Tween::To(lamp, Light, 1, 0.1f).OnDone([&] { tween = Tween::To(lamp, Light, 0, 0.1f); });
  tween.Finish();
  EXPECT_TRUE(tween.IsPlaying());
  Advance(0.1);
  EXPECT_EQ(lamp.light, 0.0f);
}

TEST_F(TweenTest, ATweenOfSomethingGoneCanStillBeFinished) {
  Lamp& lamp = MakeLamp();
  const Tween tween = Tween::To(lamp, Light, 1, 0.1f).OnDone(Note("done"));
  lamp.Object().Destroy();
  Frame();
  // The lamp is gone, so Finish may neither write to it nor report; it just marks the tween as
  // ended.
  tween.Finish();
  EXPECT_TRUE(tween.IsEnded());
  EXPECT_EQ(notes, "");
}

TEST_F(TweenTest, RotationsTurnTheShortWay) {
  SceneObject& object = SceneObject::Create("Arrow");
  object.SetLocalEulerAngles({0, 350, 0});
  Tween::To(object, Animated::LocalRotation, Quaternion::Euler(0, 20, 0), 0.2f).With(Ease::Linear);
  Advance(0.1);
  // From 350 to 20 is 30 degrees through 0, so half way is 365, or 5. Mixing the plain numbers
  // would give 185.
  EXPECT_NEAR(object.LocalEulerAngles().y, 5.0f, 0.1f);
}

TEST_F(TweenTest, ASequencePlacesItsParts) {
  Lamp& lamp = MakeLamp();
  Lamp& flash = MakeLamp();
  // The timeline: lamp rises from 0.1 to 0.2 s with flash beside it until 0.15, top comes at 0.2,
  // lamp falls until 0.4. Insert counts from the beginning of the sequence, so flash fades from
  // 0.3 to 0.4 s.
  const Tween pulse = Sequence()
                          .Wait(0.1f)
                          .Append(Tween::To(lamp, Light, 1, 0.1f).With(Ease::Linear))
                          .Join(Tween::To(flash, Light, 4, 0.05f).With(Ease::Linear))
                          .Call(Note("top"))
                          .Append(Tween::To(lamp, Light, 0, 0.2f).With(Ease::Linear).OnDone(Note("down")))
                          .Insert(0.3f, Tween::To(flash, Light, 0, 0.1f).With(Ease::Linear))
                          .OnDone(Note("done"));
  Advance(0.15);
  EXPECT_NEAR(lamp.light, 0.5f, 1e-3f);
  EXPECT_NEAR(flash.light, 4.0f, 1e-3f);
  Advance(0.1);
  EXPECT_NEAR(lamp.light, 0.75f, 1e-3f);
  EXPECT_EQ(notes, "top ");
  Advance(0.1);
  EXPECT_NEAR(flash.light, 2.0f, 1e-3f);
  Advance(0.05);
  // A part reports its end before the sequence that holds it.
  EXPECT_EQ(notes, "top down done ");
  EXPECT_EQ(lamp.light, 0.0f);
  EXPECT_TRUE(pulse.IsEnded());
}

TEST_F(TweenTest, ASequenceCanLoop) {
  Lamp& lamp = MakeLamp();
  const auto make = [&] {
    lamp.light = 0;
    return Sequence()
        .Call(Note("start"))
        .Append(Tween::To(lamp, Light, 1, 0.1f).With(Ease::Linear))
        .Append(Tween::To(lamp, Light, 5, 0.1f).With(Ease::Linear))
        .Call(Note("end"));
  };
  Tween over = make().Loop(3);
  // One pass takes 0.2 s, so this is 0.05 s into the second. Its first part runs from 0 to 1
  // again, not from the 5 that the first pass left behind.
  Advance(0.25);
  EXPECT_NEAR(lamp.light, 0.5f, 1e-3f);
  Advance(0.35);
  EXPECT_EQ(lamp.light, 5.0f);
  EXPECT_EQ(notes, "start end start end start end ");
  EXPECT_TRUE(over.IsEnded());
  make().BackAndForth();
  // On the way back the parts run in reverse order: first half way from 5 to 1, which is 3, then
  // half way from 1 to 0.
  Advance(0.25);
  EXPECT_NEAR(lamp.light, 3.0f, 1e-3f);
  Advance(0.1);
  EXPECT_NEAR(lamp.light, 0.5f, 1e-3f);
}

TEST_F(TweenTest, FinishingASequenceCompletesAllItsParts) {
  Lamp& lamp = MakeLamp();
  const Tween pulse = Sequence()
                          .Append(Tween::To(lamp, Light, 1, 0.1f).OnDone(Note("up")))
                          .Append(Tween::To(lamp, Light, 0.5f, 0.1f).OnDone(Note("down")));
  Frame();
  // The second part hasn't begun yet, but it still takes its turn after the first and leaves its
  // own end value.
  pulse.Finish();
  EXPECT_EQ(lamp.light, 0.5f);
  EXPECT_EQ(notes, "up down ");
}

}  // namespace
}  // namespace orlax
