/*
 * Checks that the loading timeout leaves out time spent without focus.
 */
#include "app_shell/LoadingWatchdog.h"
#include "app_shell/host/AppPauseController.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using LoadingWatchdogTest = TestWorld;

TEST_F(LoadingWatchdogTest, TimeInTheBackgroundIsNoTimeout) {
  SceneObject::Create("Services").AddComponent<AppPauseController>();
  LoadingWatchdog watchdog;
  int timeouts = 0;
  watchdog.Start([&] { ++timeouts; });
  Screen::Current().FocusChanged.Raise(false);
  clock.Advance(100);
  Screen::Current().FocusChanged.Raise(true);
  // The 100 s away would long have ended the wait; in view, nothing happens at 29 s and one
  // timeout by 31 s.
  Advance(29);
  EXPECT_EQ(timeouts, 0);
  Advance(2);
  EXPECT_EQ(timeouts, 1);
}

}  // namespace
}  // namespace orlax
