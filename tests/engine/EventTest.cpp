/*
 * Checks how callbacks, events, object references, enumeration names and the console log behave.
 * Listener is the common receiver: it appends each number it hears to a string, which then shows
 * both the order and the number of calls. The event tests add listeners, change the event or a
 * listener's lifetime, raise the event and compare what was heard. All tests run on the TestWorld
 * fixture, whose CountLog tells how often a message was logged.
 */
#include <stdexcept>
#include <string>

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using EventTest = TestWorld;

struct Listener : Referable {
  std::string heard;
  void Hear(int p_value) { heard += std::to_string(p_value); }
};

TEST_F(EventTest, CallbacksAreEqualByObjectAndOperation) {
  Listener a, b;
  EXPECT_EQ(Callback<int>(a, &Listener::Hear), Callback<int>(a, &Listener::Hear));
  EXPECT_NE(Callback<int>(a, &Listener::Hear), Callback<int>(b, &Listener::Hear));
  // A lambda has no object and method to compare, so only copies of the same callback are equal;
  // another lambda with the same empty body is a different one.
  const Callback<int> lambda([](int) {});
  EXPECT_EQ(lambda, Callback<int>(lambda));
  EXPECT_NE(lambda, Callback<int>([](int) {}));
}

TEST_F(EventTest, TwiceAddedIsCalledTwiceAndOneRemovalRemovesOne) {
  Event<int> event;
  Listener listener;
  event.Add(listener, &Listener::Hear);
  event.Add(listener, &Listener::Hear);
  event.Raise(1);
  event.Remove(listener, &Listener::Hear);
  event.Raise(2);
  // The first raise reaches both entries and gives "11"; one removal leaves one entry, which adds
  // the "2".
  EXPECT_EQ(listener.heard, "112");
}

TEST_F(EventTest, ListenersMayRemoveThemselvesAndOthersDuringTheCall) {
  Event<int> event;
  Listener last;
  std::string order;
  Callback<int> first;
  // The lambda captures first by reference because it has to remove the very callback that it is
  // stored in. Its Add during the call takes effect with the next raise only, so "new " is missing
  // after 7 and there after 8.
  first = Callback<int>([&](int) {
    order += "first ";
    event.Remove(first);
    event.Remove(last, &Listener::Hear);
    event.Add(last, [&](int) { order += "new "; });
  });
  event.Add(first);
  event.Add(last, &Listener::Hear);
  event.Raise(7);
  EXPECT_EQ(order, "first ");
  EXPECT_EQ(last.heard, "7");  // it was a listener when the call began
  event.Raise(8);
  EXPECT_EQ(order, "first new ");
  EXPECT_EQ(last.heard, "7");
}

TEST_F(EventTest, AListenerWithoutItsOwnerIsSilentAndAFailingOneHarmsNobody) {
  Event<int> event;
  Listener good;
  auto gone = std::make_unique<Listener>();
  event.Add(*gone, &Listener::Hear);
  event.Add([](int) { throw std::runtime_error("ouch"); });
  event.Add(good, &Listener::Hear);
  gone.reset();
  event.Raise(3);
  EXPECT_EQ(good.heard, "3");
  EXPECT_EQ(CountLog("ouch", LogLevel::Error), 1);
}

TEST_F(EventTest, ACopyKeepsTheListenersOfThatMoment) {
  Event<int> event;
  Listener a, b;
  event.Add(a, &Listener::Hear);
  const Event<int> copy = event;
  event.Add(b, &Listener::Hear);
  copy.Raise(1);
  EXPECT_EQ(a.heard + "/" + b.heard, "1/");
}

TEST_F(EventTest, AReferenceKnowsWhenItsObjectIsGone) {
  auto object = std::make_unique<Listener>();
  const Ref<Listener> ref(*object);
  EXPECT_TRUE(ref);
  EXPECT_EQ(ref, Ref<Referable>(*object));
  object.reset();
  EXPECT_FALSE(ref);
  EXPECT_EQ(ref, nullptr);
  EXPECT_EQ(ref, Ref<Listener>());
  EXPECT_THROW(ref->Hear(1), MissingObject);
}

enum class Phase { First, Second = 5 };
ORLAX_ENUM_NAMES(Phase, First, Second)

TEST_F(EventTest, EnumerationsHaveNamesBothWays) {
  EXPECT_EQ(NameOf(Phase::Second), "Second");
  EXPECT_EQ(NameOf(static_cast<Phase>(9)), "9");
  EXPECT_EQ(EnumFromName<Phase>("First"), Phase::First);
  EXPECT_EQ(EnumFromName<Phase>("5"), Phase::Second);
  EXPECT_EQ(EnumFromName<Phase>("Fifth"), std::nullopt);
}

TEST_F(EventTest, TheConsoleShowsOnceWhatFailsInEveryFrame) {
  testing::internal::CaptureStderr();
  // The first message is printed at once and the 99 repeats are held back until a different
  // message arrives. The log itself still counts all 100.
  for (int frame = 0; frame < 100; ++frame) Log::Error("no picture");
  Log::Error("no sound");
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "error: no picture\n(99 more like it)\nerror: no sound\n");
  EXPECT_EQ(CountLog("no picture"), 100);
}

TEST_F(EventTest, TheConsoleObeysNothingFromOutside) {
  testing::internal::CaptureStderr();
  // The escape character and the carriage return each come out as a question mark, while the
  // printable "[2J" and the accented letter stay.
  Log::Error("no answer from http://caf\u00E9/\x1B[2J\r");
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "error: no answer from http://caf\u00E9/?[2J?\n");
}

}  // namespace
}  // namespace orlax
