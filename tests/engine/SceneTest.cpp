/*
 * Checks the life of scene objects and their components: the order of their lifecycle steps,
 * loading and ending scenes, routines, placement and look-ups. Probe writes each of its steps into
 * the string of the running LifecycleTest, and Taken returns and clears that string, so each
 * expectation shows only what happened since the last one. Tests on the plain SceneTest fixture
 * use components that count or change a value instead. Frame drives everything that isn't done at
 * once, such as first steps, asynchronous loads and deferred destruction.
 */
#include <stdexcept>
#include <string>

#include "engine/scene/Template.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using SceneTest = TestWorld;

// Set by the constructor of LifecycleTest, so Probe and the other components that write here may
// be used only in tests on that fixture.
std::string* s_steps = nullptr;

/// Writes down its lifecycle.
struct Probe : Component {
  explicit Probe(std::string p_name = "") : name(std::move(p_name)) {}
  // Puts the name directly before the step, so a probe called "a-" writes "a-wake ".
  void Note(const char* p_step) const { *s_steps += name + p_step + " "; }
  void OnWake() override { Note("wake"); }
  void OnEnable() override { Note("enable"); }
  void OnStart() override { Note("start"); }
  void OnStep() override { Note("step"); }
  void OnLateStep() override { Note("late"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }
  std::string name;
};

class LifecycleTest : public TestWorld {
 public:
  LifecycleTest() { s_steps = &steps; }
  std::string Taken() { return std::exchange(steps, ""); }
  std::string steps;
};

TEST_F(LifecycleTest, StepsComeInTheirOrder) {
  SceneObject& object = SceneObject::Create("Object");
  auto& probe = object.AddComponent<Probe>();
  EXPECT_EQ(Taken(), "wake enable ");
  Frame();
  EXPECT_EQ(Taken(), "start step late ");
  object.SetActive(false);
  // Deactivating an inactive object changes nothing, hence the single "disable " below. The frame
  // without activity adds no step, and after the reactivation "start " doesn't come again.
  object.SetActive(false);
  Frame();
  object.SetActive(true);
  Frame();
  EXPECT_EQ(Taken(), "disable enable step late ");
  // The component is already disabled when the object is destroyed, so it isn't disabled a second
  // time. The destruction itself waits for the next frame.
  probe.SetEnabled(false);
  object.Destroy();
  EXPECT_EQ(Taken(), "disable ");
  Frame();
  EXPECT_EQ(Taken(), "destroy ");
}

TEST_F(LifecycleTest, AnInactiveObjectWakesWithItsFirstActivation) {
  SceneObject& parent = SceneObject::Create("Parent");
  parent.SetActive(false);
  SceneObject& child = SceneObject::Create("Child", &parent);
  child.AddComponent<Probe>();
  // A child of an inactive parent doesn't even wake, although it is active itself; both steps
  // follow as soon as the parent is activated.
  Frame();
  EXPECT_EQ(Taken(), "");
  parent.SetActive(true);
  EXPECT_EQ(Taken(), "wake enable ");
}

TEST_F(LifecycleTest, ATemplateWakesWhenItsWholeTreeStands) {
  // An added component would normally wake at once, but here "built " comes first. Then all parts
  // wake before any is enabled, so a wake step can rely on the whole tree.
  const Template<Probe> pair("Pair", [](SceneObject& p_root) -> Probe& {
    auto& probe = p_root.AddComponent<Probe>("a-");
    SceneObject::Create("Child", &p_root).AddComponent<Probe>("b-");
    *s_steps += "built ";
    return probe;
  });
  const Ref<Probe> made(pair.Make());
  EXPECT_EQ(Taken(), "built a-wake b-wake a-enable b-enable ");
  EXPECT_EQ(made->Object().Name(), "Pair");
}

TEST_F(LifecycleTest, AReplacingLoadEndsAllButWhatIsKept) {
  auto& scenes = Scenes::Current();
  scenes.SetBuildList({{"One", [] { SceneObject::Create("A").AddComponent<Probe>("a-"); }},
                       {"Two", [] { SceneObject::Create("B").AddComponent<Probe>("b-"); }}});
  scenes.Load(0);
  scenes.KeepAlive(SceneObject::Create("Kept"));
  // Drops the steps of the first load, so that the next expectation sees only the replacing one.
  Taken();
  // Nothing happens until the frame. There the old scene still gets its start, step and late step
  // before it ends, and only then does the new one wake.
  const Task<> load = scenes.LoadAsync("Two");
  EXPECT_EQ(Taken(), "");
  Frame();
  EXPECT_EQ(Taken(), "a-start a-step a-late a-disable a-destroy b-wake b-enable ");
  EXPECT_TRUE(scenes.FindObject("Kept"));
  EXPECT_FALSE(scenes.FindObject("A"));
  EXPECT_EQ(scenes.Active().BuildIndex(), 1);

  // An added scene doesn't become the active one; "One" takes over only when "Two" has been
  // unloaded.
  scenes.Load("One", SceneLoad::Add);
  EXPECT_EQ(scenes.Active().Name(), "Two");
  const Task<> first = scenes.UnloadAsync("Two");
  // Asking to unload an unknown scene doesn't throw here, whereas loading one does.
  const Task<> missing = scenes.UnloadAsync("Nowhere");
  Frame();
  EXPECT_EQ(scenes.Active().Name(), "One");
  EXPECT_THROW(scenes.Load("Nowhere"), ArgumentError);
}

TEST_F(LifecycleTest, NoPictureShowsASceneBeforeItsFirstStep) {
  auto& scenes = Scenes::Current();
  scenes.SetBuildList({{"Next", [] { SceneObject::Create("A").AddComponent<Probe>(); }}});
  FrameLoop::Current().During(FramePhase::Draw).Add(Callback<>([] { *s_steps += "picture "; }));
  Task<> load;
  // The load is requested from inside the first frame, as a click would do. That frame still draws
  // without the scene, and the second one starts and steps the scene before drawing it.
  const Task<> click = CallAfter(0, Callback<>([&] { load = scenes.LoadAsync("Next"); }));
  Frame();
  Frame();
  EXPECT_EQ(Taken(), "picture wake enable start step late picture ");
}

TEST_F(LifecycleTest, AWakeStepMaySendTheApplicationElsewhere) {
  struct Gate : Component {
    void OnWake() override { Scenes::Current().Load("First"); }
  };
  auto& scenes = Scenes::Current();
  // The load of "Later" is broken off when Gate wakes. "before-" has woken but was never enabled,
  // so it is destroyed without a disable step; "after-" never woke and therefore leaves no trace
  // at all.
  scenes.SetBuildList({{"First", [] { SceneObject::Create("First").AddComponent<Probe>("first-"); }},
                       {"Later", [] {
                          SceneObject::Create("Before").AddComponent<Probe>("before-");
                          SceneObject::Create("Gate").AddComponent<Gate>();
                          SceneObject::Create("After").AddComponent<Probe>("after-");
                        }}});
  scenes.Load("Later");
  EXPECT_EQ(Taken(), "before-wake before-destroy first-wake first-enable ");
  Frame();
  EXPECT_EQ(Taken(), "first-start first-step first-late ");
  EXPECT_EQ(scenes.Loaded().size(), 1u);
}

TEST_F(LifecycleTest, APartThatIsEndedMeanwhileEndsOnce) {
  struct Mother : Component {
    // Ends the child while the root's own ending is under way, so the child is reached from two
    // sides but may write its last steps only once.
    void OnDisable() override { child->DestroyNow(); }
    Ref<SceneObject> child;
  };
  SceneObject& root = SceneObject::Create("Root");
  auto& mother = root.AddComponent<Mother>();
  mother.child = SceneObject::Create("Child", &root);
  mother.child->AddComponent<Probe>();
  Taken();
  root.DestroyNow();
  EXPECT_EQ(Taken(), "disable destroy ");
  // Lets work that was put off run too, after both objects have been ended directly.
  Frame();
}

TEST_F(LifecycleTest, WhatAnEndingTreeOrSceneGetsEndsWithIt) {
  struct Mother : Component {
    void OnDestroy() override {
      // Objects made during the ending still wake and are enabled, but they end within the same
      // frame. The second frame below shows that none of them is left over.
      SceneObject::Create("Late child", &Object()).AddComponent<Probe>("child-");
      SceneObject::Create("Late root").AddComponent<Probe>("root-");
    }
  };
  auto& scenes = Scenes::Current();
  scenes.SetBuildList({{"One", [] { SceneObject::Create("Mother").AddComponent<Mother>(); }}});
  scenes.Load("One");
  const Task<> unload = scenes.UnloadAsync("One");
  Frame();
  EXPECT_EQ(Taken(),
            "child-wake child-enable root-wake root-enable child-disable child-destroy root-disable root-destroy ");
  Frame();
  EXPECT_EQ(Taken(), "");
}

TEST_F(LifecycleTest, AComponentWakesBeforeAnotherOnesWakeStepEnablesIt) {
  struct Switch : Component {
    // The switch was added first and so wakes first, while the probe hasn't woken yet. Enabling it
    // here must make it wake before it is enabled, and neither step may be repeated when its own
    // turn comes.
    void OnWake() override { other->SetEnabled(true); }
    Ref<Component> other;
  };
  const Template<Switch> pair("Pair", [](SceneObject& p_root) -> Switch& {
    auto& first = p_root.AddComponent<Switch>();
    first.other = p_root.AddComponent<Probe>();
    first.other->SetEnabled(false);
    return first;
  });
  pair.Make();
  EXPECT_EQ(Taken(), "wake enable ");
}

TEST_F(LifecycleTest, AnEndedObjectStaysWhereItIs) {
  SceneObject& parent = SceneObject::Create("Parent");
  SceneObject& object = SceneObject::Create("Object");
  object.DestroyNow();
  // The reference is used only until the next frame. None of these calls may move the ended
  // object, or the parent would have a child that is about to vanish.
  object.SetParent(&parent);
  object.SetSiblingIndex(3);
  Scenes::Current().KeepAlive(object);
  EXPECT_EQ(parent.ChildCount(), 0);
  Frame();
}

struct EarlyProbe : Component {
  // A lower order steps earlier: this component is added last, yet it writes before Probe.
  static constexpr int StepOrder = -1;
  void OnStep() override { *s_steps += "early "; }
};
struct FixedProbe : Component {
  void OnFixedStep() override { *s_steps += "fixed "; }
};

TEST_F(LifecycleTest, AFrameKeepsItsOrder) {
  SceneObject& object = SceneObject::Create("Object");
  object.AddComponent<Probe>();
  object.AddComponent<FixedProbe>();
  object.AddComponent<EarlyProbe>();
  const auto note = [&](FramePhase p_phase, const char* p_name) {
    // The object owns these callbacks, so they fall silent with its destruction; that is why the
    // second frame shows no phases. They are added out of order below because the phase alone must
    // decide.
    FrameLoop::Current().During(p_phase).Add(object, [this, p_name] { steps += p_name; });
  };
  note(FramePhase::Draw, "draw ");
  note(FramePhase::Input, "input ");
  note(FramePhase::Animation, "animation ");
  const auto wait = StartTask([&]() -> Task<> {
    co_await EndOfFrame();
    steps += "end ";
    // Destroyed at the end of the frame, the object still gets its disable and destroy steps in
    // that same frame. The task doesn't belong to the object and goes on in the next one.
    object.Destroy();
    co_await NextFrame();
    steps += "wait ";
    co_await EndOfFrame();
    steps += "end ";
  });
  Taken();
  Frame(0.02);
  EXPECT_EQ(Taken(), "input start fixed early step animation late draw end disable destroy ");
  Frame(0.02);
  EXPECT_EQ(Taken(), "wait end ");
}

TEST_F(SceneTest, GameTimeDoesntBelieveInALongStall) {
  struct Steps : Component {
    void OnFixedStep() override { ++count; }
    int count = 0;
  };
  auto& steps = SceneObject::Create("Object").AddComponent<Steps>();
  // A frame of 60 s moves the game time by LongestFrame only, so there are 16 fixed steps instead
  // of a whole minute of them. The real time counts the full 60 s.
  Frame(60);
  EXPECT_NEAR(Time::Now(), FrameLoop::LongestFrame, 1e-6);
  EXPECT_EQ(steps.count, 16);
  EXPECT_EQ(Time::RealSinceStart(), 60);
}

struct Ender : Component {
  void OnStep() override {
    // Replaces the scene that this component belongs to while its own step is running. References
    // already see it as gone, but its memory must last until the step has returned.
    Scenes::Current().Load("Next");
    EXPECT_EQ(mark, 7);  // its memory is still there
    EXPECT_FALSE(Ref<Ender>(*this));
  }
  int mark = 7;
};

TEST_F(SceneTest, AComponentMayEndItsOwnScene) {
  Scenes::Current().SetBuildList(
      {{"First", [] { SceneObject::Create("Ender").AddComponent<Ender>(); }}, {"Next", [] {}}});
  Scenes::Current().Load(0);
  Advance(0.1);
  EXPECT_EQ(Scenes::Current().Active().Name(), "Next");
}

struct Broken : Component {
  void OnStep() override { throw std::runtime_error("broken step"); }
};
struct Counter : Component {
  void OnStep() override { ++steps; }
  int steps = 0;
};

TEST_F(SceneTest, AnErrorInOneStepHarmsNoOther) {
  SceneObject& object = SceneObject::Create("Object");
  // Added before the counter, so its exception comes where it could stop the counter's step. It is
  // called again in the second frame, which makes two log entries.
  object.AddComponent<Broken>();
  auto& counter = object.AddComponent<Counter>();
  Frame();
  Frame();
  EXPECT_EQ(counter.steps, 2);
  EXPECT_EQ(CountLog("Broken.OnStep: broken step", LogLevel::Error), 2);
}

struct Fader : Component {
  Routine Fade() {
    alpha = 0.5f;
    co_await Seconds(1);
    alpha = 0;
  }
  float alpha = 1;
};

TEST_F(SceneTest, ARoutineEndsWhenItsComponentIsDeactivated) {
  auto& fader = SceneObject::Create("Panel").AddComponent<Fader>();
  const Task<> first = fader.StartRoutine(fader.Fade());
  // The routine runs up to its first co_await inside StartRoutine, so 0.5 is there without any
  // frame.
  EXPECT_EQ(fader.alpha, 0.5f);
  fader.Object().SetActive(false);
  EXPECT_EQ(first.State(), TaskStatus::Cancelled);
  // Back to 1, so that a routine started by mistake would show itself by setting 0.5.
  fader.alpha = 1;
  const Task<> refused = fader.StartRoutine(fader.Fade());
  EXPECT_EQ(fader.alpha, 1);
  EXPECT_EQ(CountLog("was not started", LogLevel::Error), 1);
  fader.Object().SetActive(true);
  const Task<> second = fader.StartRoutine(fader.Fade());
  // The routine waits for 1 s, which 1.1 s surely cover, and then sets 0.
  Advance(1.1);
  EXPECT_EQ(fader.alpha, 0);
}

TEST_F(SceneTest, ARoutineOfAWakeStepEndsWhenThatStepDisablesItsComponent) {
  struct Shy : Fader {
    void OnWake() override {
      // The routine starts during the wake step, before the component has been enabled, and
      // disabling it has to cancel the routine all the same.
      fade = StartRoutine(Fade());
      SetEnabled(false);
    }
    Task<> fade;
  };
  EXPECT_EQ(SceneObject::Create("Panel").AddComponent<Shy>().fade.State(), TaskStatus::Cancelled);
}

TEST_F(SceneTest, AnEndedComponentStartsNoRoutine) {
  struct Leaver : Fader {
    void OnStep() override {
      Object().DestroyNow();
      // The component still runs its step after its object has ended. The routine is refused
      // before its first line, so alpha stays 1 and the task isn't running.
      fade = StartRoutine(Fade());
      EXPECT_FALSE(fade.IsRunning());
      EXPECT_EQ(alpha, 1);
    }
    Task<> fade;
  };
  SceneObject::Create("Panel").AddComponent<Leaver>();
  Frame();
  EXPECT_EQ(CountLog("was not started", LogLevel::Error), 1);
}

TEST_F(SceneTest, PlacesFollowTheirParents) {
  SceneObject& parent = SceneObject::Create("Parent");
  SceneObject& child = SceneObject::Create("Child", &parent);
  parent.SetLocalPosition({10, 0, 0});
  parent.SetLocalEulerAngles({0, 90, 0});
  parent.SetLocalScale({2, 2, 2});
  child.SetLocalPosition({0, 0, 1});
  // The child's (0, 0, 1) is scaled to (0, 0, 2), turned by 90 degrees about y to (2, 0, 0) and
  // moved by (10, 0, 0), which gives (12, 0, 0).
  EXPECT_EQ(child.Position(), Vector3(12, 0, 0));
  EXPECT_EQ(parent.ToLocal({12, 0, 0}), Vector3(0, 0, 1));

  const Vector3 before = child.Position();
  // To stay in place without the parent, the child takes over the parent's scale and turn in its
  // local values.
  child.SetParent(nullptr, KeepPlacement::World);
  EXPECT_EQ(child.Position(), before);
  EXPECT_EQ(child.LocalScale(), Vector3(2, 2, 2));
  EXPECT_EQ(child.Forward(), Vector3(1, 0, 0));
  // Without KeepPlacement::World the local values stay as they are, so the child moves in the
  // world.
  child.SetParent(&parent);
  EXPECT_EQ(child.LocalPosition(), before);
  // A parent can't become the child of its own child, since that would close a circle.
  EXPECT_THROW(parent.SetParent(&child), InvalidOperation);
}

TEST_F(SceneTest, EulerAnglesTurnAboutZThenXThenY) {
  const Vector3 angles{20, 130, 300};
  const Quaternion turn = Quaternion::Euler(angles);
  // The rightmost factor turns first: 300 degrees about z, then 20 about x, then 130 about y.
  EXPECT_EQ(turn, Quaternion::AngleAxis(130, Vector3::Up()) * Quaternion::AngleAxis(20, Vector3::Right()) *
                      Quaternion::AngleAxis(300, Vector3::Forward()));
  EXPECT_LT(Distance(turn.EulerAngles(), angles), 0.001f);
  EXPECT_EQ(Quaternion::Euler(90, 0, 0) * Vector3::Forward(), Vector3(0, -1, 0));  // x tilts down
  EXPECT_EQ(Quaternion::Euler(0, 90, 0) * Vector3::Forward(), Vector3(1, 0, 0));
  // A zero vector has no direction, so the result is the default quaternion.
  EXPECT_EQ(Quaternion::LookRotation({0, 0, 0}), Quaternion());
}

TEST_F(SceneTest, LookUpsFindByTypeInterfaceAndName) {
  SceneObject& root = SceneObject::Create("Root");
  SceneObject& hidden = SceneObject::Create("Hidden", &root);
  hidden.SetActive(false);
  hidden.AddComponent<Counter>();
  SceneObject& shown = SceneObject::Create("Shown", &root);
  auto& counter = shown.AddComponent<Counter>();
  // The component on the inactive object is left out unless true is passed. Asking for the base
  // type Component then finds both counters.
  EXPECT_EQ(root.GetComponentsInTree<Counter>().size(), 1u);
  EXPECT_EQ(root.GetComponentsInTree<Component>(true).size(), 2u);
  EXPECT_EQ(Scenes::Current().Find<Counter>(), Ref<Counter>(counter));
  EXPECT_EQ(shown.GetComponentInParents<Counter>(), Ref<Counter>(counter));
  EXPECT_FALSE(Scenes::Current().FindObject("Hidden"));
  EXPECT_TRUE(Scenes::Current().FindObject("Hidden", true));
  // Moving the second child to place 0 pushes the first one to place 1.
  shown.SetSiblingIndex(0);
  EXPECT_EQ(hidden.SiblingIndex(), 1);
}

}  // namespace
}  // namespace orlax
