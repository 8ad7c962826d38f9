/*
 * Checks how reports of a sound recognition reach their listeners from another thread, and how its
 * manager follows the speed of the clock.
 */
#include <thread>

#include "support/TestWorld.h"
#include "tracked_players/offered/ShazamSynchroManager.h"

namespace orlax {
namespace {

using ShazamKitTest = TestWorld;

TEST_F(ShazamKitTest, ADeviceReportsOnAThreadOfItsOwn) {
  ShazamKitCallback callback;
  std::string heard;
  // The listener adds another one while its own report is still being delivered, so delivery must
  // allow for that.
  callback.Add(ShazamKitCallback::Report::Match, [&](const std::string& p_result, const std::string&) {
    heard += "match " + p_result;
    callback.Add(ShazamKitCallback::Report::Error,
                 [&](const std::string& p_url, const std::string& p_error) { heard += ", " + p_url + " " + p_error; });
  });
  std::thread([&] {
    // Nobody listens for errors yet, so this one is lost and not kept for later; the "offline"
    // below is heard.
    callback.onError("catalogue", "too early");
    callback.onMatch("12.5");
    callback.onNoMatch("catalogue", "noise");
    callback.onError("catalogue", "offline");
  }).join();
  EXPECT_EQ(heard, "match 12.5, catalogue offline");
}

TEST_F(ShazamKitTest, ARecognitionKeepsUpWithTheClockOnceItIsReady) {
  const auto clock = Builder<TimestampController>::Build("3D", std::make_shared<TimestampControllerOptions>());
  auto manager = std::make_unique<ShazamSynchroManager>();
  manager->OnTimestampControllerCreated(*clock);
  clock->SetSpeed(2);
  // Until it is ready, the manager keeps its speed of 1 and ignores the 2 of the clock.
  EXPECT_EQ(manager->CurrentSpeed(), 1);
  manager->IsReady = manager->RefreshEventEnabled = true;
  clock->SetSpeed(0);
  EXPECT_EQ(manager->CurrentSpeed(), 0);
  // The clock outlives the manager, so the manager has to stop listening when it is destroyed, or
  // the next change would call into freed memory.
  manager.reset();
  clock->SetSpeed(1);  // which nobody hears any more
}

}  // namespace
}  // namespace orlax
