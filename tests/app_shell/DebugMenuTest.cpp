/*
 * Drives the debug menu as a finger would, by tapping named targets and then looking at what can
 * be tapped or read. The menu stays out of reach until the remote configuration has been reported
 * with true. The fixture makes a fresh controller for each test, and pages added beforehand turn
 * up once the tools are opened.
 */
#include <algorithm>

#include "app_shell/debug/DebugControls.h"
#include "app_shell/debug/DebugOptionsController.h"
#include "app_shell/offered/DebugMenuPageMoveObject.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Hand.h"
#include "engine/interface/InputField.h"
#include "engine/render/Screen.h"
#include "foundation/SequenceLogger.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class DebugMenuTest : public TestWorld {
 public:
  DebugMenuTest() {
    // The folder is set before the controller exists, so that files it may keep there stay within
    // the test's own folder.
    Files::SetPersistentFolder(folder.path);
    Screen::Current().SetSize(812, 375);
    menu = SceneObject::Create("Services").AddComponent<DebugOptionsController>();
    Frame();
  }

  void Tap(const std::string& p_name) {
    Hand::Tap(p_name);
    // Gives the menu time to react. It is also short enough for two calls in a row to count as a
    // double tap.
    Advance(0.1);
  }
  static bool CanTap(const std::string& p_name) {
    return std::ranges::any_of(Hand::Targets(),
                               [&](const auto& p_target) { return p_target.object->Name() == p_name; });
  }
  /// Whether some text on the screen holds this one.
  static bool Shows(const std::string& p_text) {
    return std::ranges::any_of(Scenes::Current().FindAll<Label>(), [&](const auto& p_label) {
      return p_label->Object().IsActive() && p_label->Text().find(p_text) != std::string::npos;
    });
  }

  TestFolder folder;
  Ref<DebugOptionsController> menu;
};

TEST_F(DebugMenuTest, OnlyTestDevicesHaveTools) {
  menu->SetRemoteConfigAsReceived(false);
  Frame();
  EXPECT_TRUE(Hand::Targets().empty());

  // Both entries are made before the tools exist and must still be there when the page is opened.
  SequenceLogger::StartSequence("Splash screen : init database");
  menu->AddToScrollView("modules", R"({"hideToggleZorvik": false})");
  menu->SetRemoteConfigAsReceived(true);
  Tap("Debug");
  Tap("Start and configuration");
  EXPECT_TRUE(Shows("init database : Started") && Shows("hideToggleZorvik"));
  menu->SetRemoteConfigAsReceived(true);  // read again, after a failure
  // A repeated report must not throw the user out of the open page.
  EXPECT_EQ(menu->State(), DebugMenuState::AppConfig);
  Tap("Close tools");
  EXPECT_FALSE(Shows("hideToggleZorvik"));

  Tap("Debug");
  Tap("Log");
  Log::Warning("the ball is <lost>");
  Frame();
  EXPECT_TRUE(Shows("the ball is"));
  menu->SetRemoteConfigAsReceived(false);
  // Taking the permission back removes the tools even while the log page is open.
  Frame();
  EXPECT_TRUE(Hand::Targets().empty());
}

TEST_F(DebugMenuTest, TheHiddenButtonAnswersToTwoQuickTaps) {
  menu->SetRemoteConfigAsReceived(true);
  Tap("Debug");
  Tap("Hidden: tap twice");
  Tap("Close tools");
  EXPECT_FALSE(CanTap("Debug"));
  Tap("Hidden debug");
  // With the 0.1 s inside Tap, the second tap comes 1.1 s after the first and is too late. It then
  // serves as the first of the pair that the third tap completes.
  Advance(1);
  Tap("Hidden debug");
  EXPECT_EQ(menu->State(), DebugMenuState::Hidden);
  Tap("Hidden debug");
  EXPECT_EQ(menu->State(), DebugMenuState::MenuOptions);
}

TEST_F(DebugMenuTest, ASceneMayHaveAButtonOfItsOwn) {
  SceneObject& scene = SceneObject::Create("Scene");
  CustomHoverButton& own = AddDebugButton(Kit::ScreenOn(scene, 1), "Own");
  menu->SetHiddenButton(own);
  Frame();
  EXPECT_FALSE(CanTap("Own")) << "not everybody's";
  menu->SetRemoteConfigAsReceived(true);
  Frame();
  // The scene's button takes the place of the shared one; they are not offered side by side.
  EXPECT_FALSE(CanTap("Debug"));
  Tap("Own");
  EXPECT_EQ(menu->State(), DebugMenuState::MenuOptions);
  Tap("Close tools");

  // The button goes with its scene. The shared one is expected back after the next report, not
  // before.
  scene.Destroy();
  Frame();
  menu->SetRemoteConfigAsReceived(true);  // as the next start does
  Frame();
  EXPECT_TRUE(CanTap("Debug"));
}

TEST_F(DebugMenuTest, ShowsOnePageOfTheSettingsAtATime) {
  float height = 0.2f;
  const auto page = [&](SceneObject& p_page) {
    AddDebugSlider(p_page, "height", 0, 2, height, [&](float p_now) { height = p_now; });
  };
  menu->AddMenuItem("Court", page);
  menu->AddMenuItem("Court", page);
  EXPECT_EQ(CountLog("Menu item Court already exists", LogLevel::Warning), 1);
  menu->SetRemoteConfigAsReceived(true);
  Tap("Debug");
  Tap("Settings");
  // Settings opens without a page, so the slider cannot be tapped until Court is chosen.
  EXPECT_FALSE(CanTap("Slider"));
  Tap("Court");
  Tap("Slider");  // in its middle
  // The middle of 0 to 2 is 1, well away from the 0.2 it started with.
  EXPECT_NEAR(height, 1, 0.02);
  menu->AddMenuItem("Later", [](SceneObject&) {});
  Frame();
  EXPECT_TRUE(CanTap("Slider")) << "the page stays";
}

TEST_F(DebugMenuTest, ASlidersValueAndItsEndsCanBeTyped) {
  float height = 0;
  menu->AddMenuItem("Court", [&](SceneObject& p_page) {
    AddDebugSlider(p_page, "height", 0, 2, height, [&](float p_now) { height = p_now; });
  });
  menu->SetRemoteConfigAsReceived(true);
  // The tools are not opened in this test, so the search has to include inactive objects. The
  // fields come as value, lower end, upper end.
  const auto fields = Scenes::Current().FindAll<InputField>(true);
  ASSERT_EQ(fields.size(), 3u);
  const auto type = [&](std::size_t p_field, const char* p_text) {
    fields[p_field]->SetText(p_text);
    fields[p_field]->Submitted.Raise(p_text);
  };
  type(0, "0.125");
  EXPECT_EQ(height, 0.125f);
  // The field shows two decimals, but the value passed on keeps the third.
  EXPECT_EQ(fields[0]->Text(), "0.12");
  type(0, "5");
  EXPECT_EQ(height, 2) << "the end";
  // With the upper end moved from 2 to 10, the same 5 that was cut to 2 before is now accepted.
  type(2, "10");
  type(0, "5");
  EXPECT_EQ(height, 5);
  // Text that is no number leaves the value alone, and the field returns to 5.
  type(0, "high");
  EXPECT_EQ(fields[0]->Text(), "5");
  // Raising the lower end above the value of 5 takes the value along to 7.
  type(1, "7");
  EXPECT_EQ(height, 7) << "the other end";
}

TEST_F(DebugMenuTest, AnObjectCanBeTurnedAboutOneAxisAfterTheOther) {
  SceneObject& board = SceneObject::Create("Board");
  menu->AddMenuItem("Board", [&](SceneObject& p_page) { p_page.AddComponent<DebugMenuPageMoveObject>(); });
  EXPECT_FALSE(menu->GetMenuPage<DebugMenuPageMoveObject>("Board")) << "nobody has opened the tools";
  menu->SetRemoteConfigAsReceived(true);
  const DebugMenuPageMoveObject::Vector3Options turns{
      .UseX = true, .UseY = true, .MinX = -180, .MaxX = 180, .MinY = -180, .MaxY = 180};
  menu->GetMenuPage<DebugMenuPageMoveObject>("Board")->Init({.Target = board, .Rot = turns});
  const auto fields = Scenes::Current().FindAll<InputField>(true);
  // Two axes with three fields each, so field 0 is the angle about x and field 3 the one about y.
  ASSERT_EQ(fields.size(), 6u);
  fields[0]->Submitted.Raise("120");  // upside down, which a rotation can also tell as three other angles
  fields[3]->Submitted.Raise("30");
  // Directions are compared, not angles: 120 about x is the same rotation as (60, 180, 180). A
  // page that read its angles back from the board and then set y to 30 would turn it elsewhere.
  EXPECT_LT(Distance(board.Forward(), Quaternion::Euler(120, 30, 0).Forward()), 0.001f);
}

}  // namespace
}  // namespace orlax
