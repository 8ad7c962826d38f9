/*
 * Follows the hide and show events of the clear mode manager through touches, lifts and waiting,
 * collected in order in one string.
 */
#include "app_shell/views/ClearModeManager.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"

namespace orlax {
namespace {

using ClearModeTest = TestWorld;

TEST_F(ClearModeTest, HidesAfterFiveSecondsAndShowsAtTheNextTouch) {
  std::string told;
  auto& clear = SceneObject::Create("Clear mode").AddComponent<ClearModeManager>();
  clear.ClearModeTrigger.Add([&](bool p_hide) { told += p_hide ? "hide " : "show "; });
  Frame();
  WindowInput fingers;
  fingers.Touch(0, {10, 10});
  Advance(6);
  EXPECT_EQ(told, "hide ") << "though the finger is down";
  fingers.Lift(0);
  // Lifting starts a new wait: nothing after 4 s, a second hide by 6 s.
  Advance(4);
  EXPECT_EQ(told, "hide ");
  Advance(2);
  EXPECT_EQ(told, "hide hide ");

  fingers.Touch(0, {10, 10});
  Advance(7);
  EXPECT_EQ(told, "hide hide show ") << "until the finger is lifted";
  fingers.Lift(0);
  Advance(4);
  fingers.Touch(0, {10, 10});
  fingers.Touch(0, {20, 10});  // puts it off
  // Now 7.5 s have passed since the lift but 3.5 s since the last touch, and the latter counts.
  Advance(3.5);
  EXPECT_EQ(told, "hide hide show ");
  Advance(2);
  EXPECT_EQ(told, "hide hide show hide ");
  fingers.Touch(0, {30, 10});
  Frame();
  EXPECT_EQ(told, "hide hide show hide show ");
}

}  // namespace
}  // namespace orlax
