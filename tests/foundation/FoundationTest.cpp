/*
 * Checks small building blocks: singletons, services shared by options, observables, work handed
 * to the main thread, barriers, pools and helpers for text, units and battery. The managers that
 * are components are put on scene objects, and Frame or Advance lets their deferred work and the
 * destruction of objects happen. Much of the rest is reached through static functions and thus
 * shared state, so ids and names matter within a test. As elsewhere, callbacks write into strings
 * or counters whose order and number are then compared.
 */
#include <memory>
#include <string>

#include "engine/files/Device.h"
#include "foundation/Builder.h"
#include "foundation/ConditionsUtils.h"
#include "foundation/Extensions.h"
#include "foundation/MetricSystem.h"
#include "foundation/Observable.h"
#include "foundation/ObservableList.h"
#include "foundation/QuillmarSingleton.h"
#include "foundation/RoutineManager.h"
#include "foundation/offered/PoolManager.h"
#include "foundation/offered/ThreadManager.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using FoundationTest = TestWorld;

// --- Singletons

struct Manager : QuillmarSingleton<Manager> {};

TEST_F(FoundationTest, OnlyTheFirstSingletonLives) {
  EXPECT_FALSE(Manager::Instance());
  auto& first = SceneObject::Create("First").AddComponent<Manager>();
  // Held through a Ref because this component is going to be destroyed. A Ref then reads as false,
  // where a plain reference would dangle.
  const Ref<Manager> second(SceneObject::Create("Second").AddComponent<Manager>());
  Frame();
  EXPECT_FALSE(second);
  EXPECT_EQ(CountLog("second instance of singleton class Manager", LogLevel::Error), 1);
  EXPECT_EQ(Manager::Instance(), Ref<Manager>(first));
  first.Destroy();
  Frame();
  // Once the holder is gone the place is free again, and a third instance is not taken for a
  // second one.
  EXPECT_FALSE(Manager::IsInitialized());
  auto& third = SceneObject::Create("Third").AddComponent<Manager>();
  EXPECT_EQ(Manager::Instance(), Ref<Manager>(third));
}

TEST_F(FoundationTest, ASingletonIsFoundBeforeItWakes) {
  struct Reader : Component {
    void OnWake() override { found = Manager::Instance(); }
    Ref<Manager> found;
  };
  Scenes::Current().SetBuildList({{"One",
                                   [] {
                                     // The reader wakes before the manager exists as a woken
                                     // component, so Instance has to search the scene. When the
                                     // manager wakes later it must recognise itself and not report
                                     // a second instance.
                                     SceneObject::Create("Reader").AddComponent<Reader>();
                                     SceneObject::Create("Manager").AddComponent<Manager>();
                                   }},
                                  {"Two", [] { SceneObject::Create("Reader").AddComponent<Reader>(); }}});
  Scenes::Current().Load("One");
  const Ref<Manager> manager = Scenes::Current().Find<Manager>();
  EXPECT_TRUE(manager);
  EXPECT_EQ(Scenes::Current().Find<Reader>()->found, manager);
  EXPECT_EQ(CountLog("second instance"), 0);

  Scenes::Current().Load("Two");
  // The second scene has no manager. The instance found in the first must not be handed out after
  // its scene has gone.
  EXPECT_FALSE(Scenes::Current().Find<Reader>()->found);
}

// --- Builder

struct Port : Options {
  explicit Port(int p_number) : number(p_number) {}
  bool Equals(const Options* p_other) const override {
    // The cast gives null for missing options and for options of another type, so a Port equals
    // neither of these.
    const auto* other = dynamic_cast<const Port*>(p_other);
    return other && other->number == number;
  }
  int number;
};
struct Service : IBuildable {
  void Init(const Options* p_options) override {
    ++inits;
    // Options may be null, for services built without them. The count above is raised before the
    // throw, so failed attempts are included.
    if (p_options && OptionsAs<Port>(p_options).number < 0) throw Error("no such port");
  }
  void OnDestroy() override { ++ends; }
  // Shared by all services, subtypes included, so the fixture sets both back to zero before each
  // test.
  inline static int inits, ends;
};
struct SpecialService : Service {};

class BuilderTest : public TestWorld {
 public:
  BuilderTest() { Service::inits = Service::ends = 0; }
};

TEST_F(BuilderTest, EqualOptionsShareAService) {
  using Services = Builder<Service>;
  const auto a = Services::Build("a", std::make_shared<Port>(1));
  // The id is already in use, so its service is returned and the new options are ignored.
  EXPECT_EQ(Services::Build("a", std::make_shared<Port>(2)), a);
  // A new id with equal options gets the existing service. "c", with no options, gets one of its
  // own: three ids, but only two calls of Init.
  EXPECT_EQ(Services::Build("b", std::make_shared<Port>(1)), a);
  EXPECT_NE(Services::Build("c"), a);
  EXPECT_EQ(Services::GetAllInstances().size(), 3u);
  EXPECT_EQ(Service::inits, 2);

  // The service lives for as long as one id has it.
  Services::Destroy("a");
  EXPECT_FALSE(Services::GetInstance("a"));
  EXPECT_EQ(Services::GetInstance("b"), a);
  EXPECT_EQ(Service::ends, 0);
  // The last id is given up, so OnDestroy runs once and references to the service turn false.
  Services::Destroy("b");
  EXPECT_EQ(Service::ends, 1);
  EXPECT_FALSE(a);
  // An id that nobody has is passed over without an error.
  Services::Destroy("unknown");
}

TEST_F(BuilderTest, SubtypesAreSharedOnlyAmongThemselves) {
  using Services = Builder<Service>;
  const auto plain = Services::Build("plain");
  // Both are built without options and would match by these alone. The type has to match as well,
  // or the caller would get a plain service where it asked for the special one.
  const auto special = Services::Build<SpecialService>("special");
  EXPECT_NE(plain, special);
  EXPECT_EQ(Services::GetInstance<SpecialService>("special"), special);
  EXPECT_THROW(Services::GetInstance<SpecialService>("plain"), TypeMismatch);
  Ref<SpecialService> out;
  EXPECT_FALSE(Services::TryGetInstance("unknown", out));
}

TEST_F(BuilderTest, AFailedServiceLeavesNothingBehind) {
  EXPECT_THROW(Builder<Service>::Build("bad", std::make_shared<Port>(-1)), Error);
  // Init threw, so the id must not lead to a half-made service and can be used again.
  EXPECT_FALSE(Builder<Service>::GetInstance("bad"));
}

/// Writes down when it ends.
struct Mark {
  explicit Mark(const char* p_name) : name(p_name) {}
  // A copy would write the name a second time when it ends and spoil the recorded order.
  Mark(const Mark&) = delete;
  Mark& operator=(const Mark&) = delete;
  ~Mark() { ended += name; }
  const char* name;
  inline static std::string ended;
};
struct MarkedState : Mark {
  MarkedState() : Mark("state ") {}
};
struct MarkedService : IBuildable {
  void Init(const Options*) override {}
  Mark mark{"service "};
};
struct MarkedComponent : Component {
  Mark mark{"component "};
};

TEST_F(BuilderTest, ServicesMayUseStateUpToTheirEndWhicheverWasThereFirst) {
  static ProcessWide<MarkedState> s_state;
  // Touches the builder first, so its own storage exists before the state does. If things simply
  // ended in reverse order of their first use, the state would be gone before the service built
  // later.
  Builder<MarkedService>::GetInstance("early");
  SceneObject::Create("Scene").AddComponent<MarkedComponent>();
  EXPECT_STREQ(s_state->name, "state ");
  Builder<MarkedService>::Build("late");
  // Drops marks left by anything that ended earlier.
  Mark::ended.clear();
  ResetProcessWideState();
  // The scene ends first, then the services, then the state, so each may still use what comes
  // after it here.
  EXPECT_EQ(Mark::ended, "component service state ");
}

// --- Observables

TEST_F(FoundationTest, AnObservableTellsRealChangesOnly) {
  Observable<int> value;
  std::string seen;
  value.OnValueChanged.AddListener(
      [&](int p_from, int p_to) { seen += std::to_string(p_from) + std::to_string(p_to) + " "; });
  // The value starts as 0, so this is no change and is not told. Neither is the second 5, which
  // leaves 0 to 5 and 5 to 7.
  value.SetValue(0);
  value.SetValue(5);
  value.SetValue(5);
  value.SetValue(7);
  EXPECT_EQ(seen, "05 57 ");
  // With true the last change is told at once, and not only to the new listener: the first one
  // writes its "57 " again before "new ".
  value.OnValueChanged.AddListener([&](int, int) { seen += "new "; }, true);
  EXPECT_EQ(seen, "05 57 57 new ");
}

TEST_F(FoundationTest, AnObservableListTellsItsChangesInOrder) {
  ObservableList<std::string> list;
  std::string seen;
  list.ItemAdded.Add([&](const std::string& p_item) { seen += "+" + p_item; });
  list.ItemRemoved.Add([&](const std::string& p_item) { seen += "-" + p_item; });
  list.OnChanged.Add([&] { seen += "; "; });
  list.Add("a");
  list.Insert(0, "b");
  EXPECT_FALSE(list.Remove("x"));
  // Setting an equal item changes nothing and is not told. The "c" below tells the new item before
  // the old one, with a single change for both.
  list.Set(0, "b");
  list.Set(0, "c");
  list.Remove("a");
  list.Clear();
  // Clearing an empty list still tells a change, though no item is removed: that is the lone "; "
  // at the end.
  list.Clear();
  EXPECT_EQ(seen, "+a; +b; +c-b; -a; -c; ; ");
}

// --- Threads, routines, barriers

TEST_F(FoundationTest, PostedActionsRunOnceInOrderInTheNextDrain) {
  // There is no manager yet to run the action, so it is refused instead of being lost unnoticed.
  EXPECT_THROW(ThreadManager::BeginInvoke([] {}), InvalidOperation);
  SceneObject::Create("Threads").AddComponent<ThreadManager>();
  const Ref<ThreadManager> second(SceneObject::Create("Second").AddComponent<ThreadManager>());
  EXPECT_FALSE(second);
  Frame();

  std::string order;
  // Joining the thread makes sure that a, b and c are queued before the frame that runs them.
  std::thread([&] {
    for (const char name : {'a', 'b', 'c'}) {
      ThreadManager::BeginInvoke([&order, name] {
        order += name;
        // Posted while the queue is being worked off, d goes behind c. The first frame runs a and
        // stops at b's failure; the second runs c and d.
        if (name == 'a') ThreadManager::BeginInvoke([&order] { order += 'd'; });
        if (name == 'b') throw std::runtime_error("b fails");
      });
    }
  }).join();
  Frame();
  EXPECT_EQ(order, "ab");  // a failure leaves the rest to the next frame
  Frame();
  EXPECT_EQ(order, "abcd");
}

TEST_F(FoundationTest, OnlyTheOwnerThreadMayDrain) {
  // The thread that makes the dispatcher becomes its owner, here the main one.
  ThreadDispatcher dispatcher;
  std::string message;
  std::thread([&] {
    EXPECT_TRUE(dispatcher.InvokeRequired());
    // The exception is caught within the thread, since one that leaves a thread's function ends
    // the program.
    try {
      dispatcher.Update();
    } catch (const InvalidOperation& failure) {
      message = failure.what();
    }
  }).join();
  EXPECT_EQ(message, "ThreadManager.Update can only be updated on the thread that was designated its owner.");
  dispatcher.Dispose();
  EXPECT_THROW(dispatcher.Invoke([] {}), InvalidOperation);
}

TEST_F(FoundationTest, AFinishedTaskIsHandedOverWhateverItsOutcome) {
  SceneObject::Create("Threads").AddComponent<ThreadManager>();
  std::string seen;
  const auto good = ContinueOnMainThread(ThreadManager::ExecuteOnOtherThread([] { return 6 * 7; }),
                                         [&](const Task<int>& p_task) { seen += std::to_string(p_task.Result()); });
  const auto bad = ContinueOnMainThread(ThreadManager::ExecuteOnOtherThread([]() -> int { throw Error(" failed"); }),
                                        [&](const Task<int>& p_task) { seen += MessageOf(p_task.Failure()); });
  Advance(0.1);
  EXPECT_EQ(seen, "42 failed");
}

TEST_F(FoundationTest, OneDeferredCallPerIdAndFrame) {
  auto& routines = SceneObject::Create("Routines").AddComponent<RoutineManager>();
  std::string calls;
  routines.DelayAFrameOneCallOnly(
      [&] {
        calls += 'a';
        throw Error("fails");
      },
      "id");
  // The id already has a call waiting for the next frame, so this one is dropped: the first wins,
  // not the last.
  routines.DelayAFrameOneCallOnly([&] { calls += 'b'; }, "id");
  EXPECT_EQ(calls, "");
  Frame();
  EXPECT_EQ(calls, "a");
  // The id must be free again although the call before threw. Otherwise c would be dropped as
  // well.
  routines.DelayAFrameOneCallOnly(
      [&] {
        calls += 'c';
        routines.DelayAFrameOneCallOnly([&] { calls += 'd'; }, "id");  // its own call isn't over
      },
      "id");
  Frame();
  Frame();
  EXPECT_EQ(calls, "ac");

  routines.DelayAFrameOneCallOnly([&] { calls += 'e'; }, "id");
  // Switching the object off stops the waiting call, so e doesn't come even after it is switched
  // on again. The id has to be freed with it, or f would be dropped.
  routines.Object().SetActive(false);
  routines.Object().SetActive(true);
  Frame();
  routines.DelayAFrameOneCallOnly([&] { calls += 'f'; }, "id");
  Frame();
  EXPECT_EQ(calls, "acf");
}

TEST_F(FoundationTest, ABarrierOpensOnceAllIsReported) {
  int opened = 0;
  const auto open = [&] {
    // Opening the barrier makes a new one under the same name. The old one must be removed before
    // its callback runs, or the removal would hit the new one.
    if (++opened == 1) ConditionsUtils::Create("Gate", [&] { opened += 10; }, {"again"});
  };
  ConditionsUtils::Create("Gate", open, {"a", "b"});
  ConditionsUtils::SetConditionAsOK("Gate", "a");
  // The same condition reported twice counts once, and an unknown one not at all, so "b" is still
  // awaited.
  ConditionsUtils::SetConditionAsOK("Gate", "a");
  ConditionsUtils::SetConditionAsOK("Gate", "unknown");
  EXPECT_EQ(opened, 0);
  ConditionsUtils::SetConditionAsOK("Gate", "b");
  EXPECT_EQ(opened, 1);
  // The new barrier adds 10 to the 1 from the first opening.
  ConditionsUtils::SetConditionAsOK("Gate", "again");  // made inside its own callback
  EXPECT_EQ(opened, 11);
  // Opening this one would give 12. After Cancel its condition leads nowhere and the count stays
  // at 11.
  ConditionsUtils::Create("Gate", open, {"a"});
  ConditionsUtils::Cancel("Gate");
  ConditionsUtils::SetConditionAsOK("Gate", "a");
  EXPECT_EQ(opened, 11);
}

// --- Pools

TEST_F(FoundationTest, PoolsHandOutFreeItemsBeforeNewOnes) {
  using Pins = AbstactPoolManager<Manager>;
  int made = 0;
  const auto make = [&] {
    ++made;
    return Ref<Manager>(SceneObject::Create("Pin").AddComponent<Manager>());
  };
  Pins::CreateNewPool("pins", 1, make);
  // The pool exists already, so neither its size nor its contents change: one item is made and not
  // six.
  Pins::CreateNewPool("pins", 5, make);
  EXPECT_EQ(made, 1);
  const Ref<Manager> pin = Pins::GetFromPool("pins");
  EXPECT_TRUE(pin->Object().IsActive());
  // Giving an item back switches its object off, and taking it out switches it on. The next
  // request gets the same item, and nothing new is made.
  Pins::BackToPool("pins", pin);
  EXPECT_FALSE(pin->Object().IsActive());
  EXPECT_EQ(Pins::GetFromPool("pins"), pin);
  // This pool was not created beforehand. Asking for it sets it up and makes an item with the
  // function given earlier, which raises the count to 2.
  Pins::GetFromPool("others");
  EXPECT_EQ(made, 2);
  EXPECT_TRUE(Scenes::Current().FindObject("others Pool"));

  pin->Object().Destroy();
  Frame();
  EXPECT_TRUE(Pins::GetFromPool("pins"));  // a new one in place of the one that ended
}

// --- Small helpers

TEST_F(FoundationTest, TextHelpers) {
  // Numbers below ten get a zero in front, whatever their sign: 0 gives "00", 42 stays, and -3
  // becomes "0-3".
  EXPECT_EQ(ToDoubleDigitsFormat(0) + ToDoubleDigitsFormat(42) + ToDoubleDigitsFormat(-3), "00420-3");
  // Too long for two digits, so it is returned as it is, with one warning in the log.
  EXPECT_EQ(ToDoubleDigitsFormat(100), "100");
  EXPECT_EQ(CountLog("Cannot convert to double digits format", LogLevel::Warning), 1);
  // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
  EXPECT_EQ(ToDoubleDigitsFormat(2.5f) + ToDoubleDigitsFormat(3.5f), "0204");
  // The empty part between two separators is kept, and both separators remain.
  EXPECT_EQ(FirstLetterBetweenUnderscoreToUpperCase("a__bc_d", '_'), "A__Bc_D");
  // The first letter takes two bytes in UTF-8, so the change must work on whole characters. Empty
  // text stays empty, and a byte that is no valid UTF-8 is passed through.
  EXPECT_EQ(FirstLetterToUpperCase("école") + FirstLetterToUpperCase("") + FirstLetterToUpperCase("\xFF"), "École\xFF");
  EXPECT_EQ(ChangeSize("x", 12.5f), "<size=12.5>x</size>");
  EXPECT_TRUE(IsColorTooBright(Color::White()));
  EXPECT_FALSE(IsColorTooBright({0.5f, 0.5f, 0.5f}));
}

TEST_F(FoundationTest, UnitsFollowTheCountry) {
  using enum MetricCategory;
  // Britain mixes the systems, so each category has to be decided by itself. The code is compared
  // with its case, which makes "us" metric like an unknown country.
  const struct {
    const char* country;
    bool length, distance, speed, weight;  // imperial
  } cases[] = {{"US", true, true, true, true},
               {"GB", false, true, true, false},
               {"us", false, false, false, false},
               {"", false, false, false, false}};
  for (const auto& expected : cases) {
    // The country must be set before Initialize, which is called again in each round to take it
    // in.
    Device().country = expected.country;
    MetricSystemManager::Initialize();
    const auto imperial = [](MetricCategory p_category) {
      return MetricSystemManager::SystemFor(p_category) == MetricSystem::Imperial;
    };
    EXPECT_EQ(imperial(Length), expected.length) << expected.country;
    EXPECT_EQ(imperial(Distance), expected.distance) << expected.country;
    EXPECT_EQ(imperial(Speed), expected.speed) << expected.country;
    EXPECT_EQ(imperial(Weight), expected.weight) << expected.country;
  }
}

TEST_F(FoundationTest, TellsWhatTheBatteryHasLost) {
  float level = 0.9f;
  // Reads the variable by reference, so later assignments to level are what the device reports.
  Device().battery = [&] { return level; };
  SceneObject::Create("Battery").AddComponent<BatteryInfos>();
  EXPECT_EQ(BatteryInfos::DiffBattery(), 0);
  level = 0.65f;
  // Counted in percentage points since the component began: 0.9 less 0.65 is 0.25, hence 25.
  EXPECT_EQ(BatteryInfos::DiffBattery(), 25);
  level = -1;  // the device no longer tells
  // A negative level is no measurement. Subtracting it from 0.9 would claim a loss of 190.
  EXPECT_EQ(BatteryInfos::DiffBattery(), 0);
}

}  // namespace
}  // namespace orlax
