/*
 * Checks how coroutine tasks start, wait, fail and are cancelled, on a clock that the tests move
 * with Advance. A task runs inside the call that starts it up to its first unfinished wait; later
 * steps run inside Advance, or inside the call that ends what it waits for. The coroutines
 * therefore append to strings, which the tests compare between steps. Tasks begun by a Referable's
 * methods end with that object, and several tests destroy it in mid-wait. Lambdas that capture go
 * through StartTask, while the coroutine lambdas called directly capture nothing and take their
 * state as parameters.
 */
#include <stdexcept>
#include <string>

#include "engine/loop/AskAgain.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using TaskTest = TestWorld;

// The base class ties the tasks of these methods to the worker's life, so they may use steps after
// a wait without checking that the worker is still there.
struct Worker : Referable {
  std::string steps;

  Task<> Work() {
    steps += "a";
    co_await Seconds(1);
    steps += "b";
  }
  Task<int> Answer(double p_after) {
    co_await Seconds(p_after);
    co_return 42;
  }
  Task<> Outer() {
    const int answer = co_await Answer(1);
    steps += std::to_string(answer);
  }
};

// Leaves a mark when a coroutine's locals are destroyed, which shows that its frame was really
// unwound. The string must outlive the frame.
struct Guard {
  std::string& text;
  ~Guard() { text += "!"; }
};

TEST_F(TaskTest, RunsAtOnceUpToItsFirstUnfinishedWait) {
  Worker worker;
  const Task<> task = worker.Work();
  EXPECT_EQ(worker.steps, "a");
  // 0.9 seconds fall short of the one second in Work; the next 0.2 bring the sum to 1.1 and let it
  // go on.
  Advance(0.9);
  EXPECT_EQ(worker.steps, "a");
  Advance(0.2);
  EXPECT_EQ(worker.steps, "ab");
  EXPECT_EQ(task.State(), TaskStatus::Done);
}

TEST_F(TaskTest, AWaitForSomethingThatIsOverDoesNotPause) {
  std::string steps;
  Completion<int> done;
  // Completed before the task starts, so the first co_await finds its value ready. The true
  // condition and the empty list don't pause either: without one Advance, the steps are complete
  // when StartTask returns.
  done.Complete(5);
  const auto task = StartTask([&]() -> Task<> {
    steps += std::to_string(co_await done.Task());
    co_await Until([] { return true; });
    co_await WhenAll(std::vector<Task<>>());
    steps += "end";
  });
  EXPECT_EQ(steps, "5end");
}

TEST_F(TaskTest, AsksUntilThereIsAnAnswerOrNobodyWaits) {
  int asked = 0;
  const auto ask = [&] {
    // This completion ends when the lambda returns. Its task must keep the value, because only a
    // completion that ends without an outcome cancels its task.
    const Completion<int> answer;
    answer.Complete(++asked);
    return answer.Task();
  };
  const auto isFourth = [](int p_answer) { return p_answer == 4; };
  const Task<int> task = AskUntil(isFourth, ask);
  Advance(2.5);
  EXPECT_EQ(asked, 2);
  Advance(5);
  EXPECT_EQ(task.Result(), 4);

  const auto isNever = [](int) { return false; };
  Task<int> given = AskUntil(isNever, ask);
  // AskUntil puts its first question before it returns, so asked is already 5 here. Ten more
  // seconds must not add a sixth.
  given.Cancel();
  Advance(10);
  EXPECT_EQ(asked, 5);
}

TEST_F(TaskTest, CancellingEndsItAtOnceWithAllThatItWaitsFor) {
  std::string steps;
  const auto inner = [](std::string& p_steps) -> Task<> {
    // One mark comes from this frame and one from the outer frame, hence the two in the expected
    // text.
    const Guard guard{p_steps};
    co_await Seconds(1);
    p_steps += "never";
  };
  const auto outer = StartTask([&]() -> Task<> {
    const Guard guard{steps};
    co_await inner(steps);
    steps += "never";
  });
  Advance(0.5);
  // Only the outer task is cancelled by hand. The inner one, which it waits for, has to be unwound
  // too before Cancel returns.
  outer.Cancel();
  EXPECT_EQ(steps, "!!");
  // Goes past the end of the inner wait, so a timer that still resumed the frame would show up in
  // steps.
  Advance(2);
  EXPECT_EQ(steps, "!!");
  EXPECT_EQ(outer.State(), TaskStatus::Cancelled);
}

TEST_F(TaskTest, ATaskThatCancelsItselfEndsAtItsNextWait) {
  std::string steps;
  Task<> task;
  task = StartTask([&]() -> Task<> {
    // The wait lets StartTask return and the assignment to task happen first. Without it the body
    // would cancel the empty task declared above.
    co_await NextFrame();
    task.Cancel();
    steps += "a";
    // A true condition doesn't pause otherwise, but a cancelled task ends at the co_await itself.
    // The code between Cancel and this line still runs.
    co_await Until([] { return true; });
    steps += "never";
  });
  Advance(0.1);
  EXPECT_EQ(steps, "a");
  EXPECT_EQ(task.State(), TaskStatus::Cancelled);
}

TEST_F(TaskTest, EndsWithItsOwnerInTheMiddleOfAWait) {
  auto worker = std::make_unique<Worker>();
  const Task<> task = worker->Outer();
  Advance(0.5);
  // Two frames are suspended here, Outer and the Answer it waits for, and both belong to the
  // worker. Both must end now, as Outer would next append to the worker's steps.
  worker.reset();
  EXPECT_EQ(task.State(), TaskStatus::Cancelled);
  Advance(2);  // would touch freed memory
}

TEST_F(TaskTest, WhoWatchesATaskMayCloseItsOwnerAgain) {
  struct Session : Referable {
    void Dispose() { EndReferences(); }
    Task<> Work() { co_await Seconds(1); }
  } session;
  const Task<> first = session.Work();
  const Task<> second = session.Work();
  const auto watcher = StartTask([&]() -> Task<> {
    // The first task ends inside Dispose and resumes this watcher there, so the Dispose below runs
    // within the outer one. Ending the references must bear being entered again. The watcher isn't
    // owned by the session and so reaches its own end.
    co_await first.Ended();
    session.Dispose();
  });
  session.Dispose();
  EXPECT_EQ(second.State(), TaskStatus::Cancelled);
  EXPECT_EQ(watcher.State(), TaskStatus::Done);
}

TEST_F(TaskTest, AWaiterGetsTheValueTheErrorOrTheCancellation) {
  Worker worker;
  std::string seen;
  // The task is taken by value, so the frame holds its own handle. A cancellation doesn't arrive
  // as an exception: it ends the watcher without passing through the catch.
  const auto watch = [](Task<int> p_task, std::string& p_seen) -> Task<> {
    try {
      p_seen += std::to_string(co_await p_task);
    } catch (const std::exception& failure) {
      p_seen += failure.what();
    }
  };
  Completion<int> good, bad, gone;
  const Task<> a = watch(good.Task(), seen);
  const Task<> b = watch(bad.Task(), seen);
  const Task<> c = watch(gone.Task(), seen);
  good.Complete(1);
  // The first outcome stands: seen gets 1, and the 2 is ignored.
  good.Complete(2);
  bad.Fail(std::make_exception_ptr(std::runtime_error("bad")));
  gone.Cancel();
  EXPECT_EQ(seen, "1bad");
  EXPECT_EQ(c.State(), TaskStatus::Cancelled);
  // The watcher received this failure, so it isn't logged as one that nobody waited for.
  EXPECT_EQ(CountLog("bad"), 0);
}

TEST_F(TaskTest, AFailureThatNobodyWaitsForIsLoggedWithItsOrigin) {
  struct Broken : Referable {
    Task<> Run() {
      co_await NextFrame();
      throw std::runtime_error("no such file");
    }
  } broken;
  // The returned task is dropped at once, yet the work goes on. Its later failure has no waiter
  // and can only go to the log.
  broken.Run();
  Advance(0.1);
  EXPECT_EQ(CountLog("A task of Broken failed: no such file", LogLevel::Error), 1);
}

TEST_F(TaskTest, EndedOnlyWatches) {
  Worker worker;
  const Task<> work = worker.Work();
  std::string seen;
  const auto watcher = StartTask([&]() -> Task<> {
    // Waiting for the task itself would pass the cancellation on and end the watcher here. Ended
    // lets it continue and look at the state.
    co_await work.Ended();
    seen = work.State() == TaskStatus::Cancelled ? "cancelled" : "other";
  });
  work.Cancel();
  EXPECT_EQ(seen, "cancelled");
}

TEST_F(TaskTest, WhenAllStopsTheRestWhenOneFailsOrIsCancelled) {
  for (const TaskStatus end : {TaskStatus::Failed, TaskStatus::Cancelled}) {
    Worker worker;
    Completion<int> bad;
    // After half a second the first task is done and the other three are open. The one that is to
    // fail stands between two running ones, so stopping must work in both directions of the list.
    std::vector<Task<int>> tasks{worker.Answer(0.1), worker.Answer(9), bad.Task(), worker.Answer(9)};
    // These handles let the test look at the tasks after the vector is cleared. Clearing it shows
    // that WhenAll doesn't depend on the caller's list.
    const Task<int> before = tasks[1], after = tasks[3];
    const auto all = WhenAll(tasks);
    tasks.clear();
    Advance(0.5);
    EXPECT_TRUE(all.IsRunning());
    if (end == TaskStatus::Failed) {
      bad.Fail(std::make_exception_ptr(std::runtime_error("x")));
    } else {
      bad.Cancel();
    }
    EXPECT_EQ(all.State(), end);
    EXPECT_EQ(MessageOf(all.Failure()), end == TaskStatus::Failed ? "x" : "no failure");
    EXPECT_EQ(before.State(), TaskStatus::Cancelled);
    EXPECT_EQ(after.State(), TaskStatus::Cancelled);
  }
}

TEST_F(TaskTest, AnUnkeptPromiseCancelsThoseWhoWait) {
  auto completion = std::make_optional<Completion<>>();
  // The lambda keeps the task and not the completion, so the reset below ends the only completion
  // while the waiter is suspended.
  const auto waiter = StartTask([task = completion->Task()]() -> Task<> { co_await task; });
  completion.reset();
  EXPECT_EQ(waiter.State(), TaskStatus::Cancelled);
}

TEST_F(TaskTest, WorkComesBackToTheMainThread) {
  const auto main = std::this_thread::get_id();
  bool elsewhere = false;
  std::thread::id after;
  const auto task = StartTask([&]() -> Task<> {
    elsewhere = co_await OnWorker([main] { return std::this_thread::get_id() != main; });
    after = std::this_thread::get_id();
    // The exception is thrown on the worker thread and comes out at this co_await. Nothing catches
    // it here, so it becomes the failure of the whole task.
    co_await OnWorker([]() -> int { throw std::runtime_error("broken work"); });
  });
  Advance(0.1);
  EXPECT_TRUE(elsewhere);
  EXPECT_TRUE(after == main);
  EXPECT_EQ(MessageOf(task.Failure()), "broken work");
}

TEST_F(TaskTest, ASemaphoreLetsInByOrderOfArrival) {
  Semaphore places(2);
  std::string order;
  const auto visit = [](Semaphore& p_places, std::string& p_order, char p_name, double p_time) -> Task<> {
    // The permit lives in the frame, so it goes back both when a visit ends and when it is
    // cancelled.
    const auto permit = co_await p_places.Acquire();
    p_order += p_name;
    co_await Seconds(p_time);
  };
  const Task<> a = visit(places, order, 'a', 1);
  const Task<> b = visit(places, order, 'b', 2);
  const Task<> c = visit(places, order, 'c', 1);
  const Task<> d = visit(places, order, 'd', 1);
  EXPECT_EQ(order, "ab");
  // c is still queueing. When a leaves after one second its place must go to d, which gives "abd";
  // a cancelled waiter must not use up a permit.
  c.Cancel();
  Advance(1.1);
  EXPECT_EQ(order, "abd");
  b.Cancel();
  Advance(3);
  EXPECT_EQ(places.FreePermits(), 2);
}

TEST_F(TaskTest, NobodyComesInWhileTheOwnerOfAllVisitorsEnds) {
  struct House : Referable {
    // Tasks have to end while places and visitors still exist. Members are destroyed after this
    // body and before the base class, so leaving it to the base would be too late.
    ~House() override { EndReferences(); }
    Task<> Visit() {
      const auto permit = co_await places.Acquire();
      ++visitors;
      co_await Seconds(1);
    }
    Semaphore places{1};
    int& visitors;
    explicit House(int& p_visitors) : visitors(p_visitors) {}
  };
  int visitors = 0;
  auto house = std::make_unique<House>(visitors);
  // The first visitor takes the only place and two queue. When the house ends, the first gives its
  // permit back, and neither of the others may enter on it.
  for (int i = 0; i < 3; ++i) house->Visit();
  house.reset();
  EXPECT_EQ(visitors, 1);
}

TEST_F(TaskTest, WaitsFollowTheirClocks) {
  std::string order;
  // At half speed 1.1 real seconds are 0.55 game seconds, so only the real call is due. At 2.1
  // real seconds the game clock shows 1.05.
  Time::SetScale(0.5f);
  const auto game = CallAfter(1, [&] { order += "game "; });
  const auto real = CallAfterReal(1, [&] { order += "real "; });
  Advance(1.1);
  EXPECT_EQ(order, "real ");
  Advance(1);
  EXPECT_EQ(order, "real game ");
}

TEST_F(TaskTest, AFailingConditionFailsItsTaskOnly) {
  const auto broken = StartTask([]() -> Task<> {
    // The condition is false twice and throws at its third check. The count lives in the lambda,
    // which must therefore be kept between checks and not made anew.
    co_await Until([calls = 0]() mutable { return ++calls < 3 ? false : throw std::runtime_error("condition"); });
  });
  bool other = false;
  const auto fine = CallAfter(0.2, [&] { other = true; });
  Advance(0.5);
  EXPECT_EQ(MessageOf(broken.Failure()), "condition");
  EXPECT_TRUE(other);
}

TEST_F(TaskTest, AConditionMayEndItsOwnTask) {
  std::string steps;
  auto worker = std::make_unique<Worker>();
  const auto wait = StartTask(*worker, [&]() -> Task<> {
    const Guard guard{steps};
    co_await NextFrame();
    co_await Until([&, calls = 0]() mutable {
      // The second check destroys the task's owner, and with it the task, while the condition is
      // still running. The closure must survive until it returns, since the next line reads calls.
      // The true it returns must not resume the task.
      if (++calls == 2) worker.reset();
      return calls == 2;
    });
    steps += "never";
  });
  Advance(0.1);
  EXPECT_EQ(steps, "!");
  EXPECT_EQ(wait.State(), TaskStatus::Cancelled);
}

}  // namespace
}  // namespace orlax
