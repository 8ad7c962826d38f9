/*
 * Drives two camera-angle views through their calls and reads back what their buttons and labels
 * show. The fixture supplies one screen object and kit widgets; each test adds a view to it, fills
 * the view's fields by hand, calls Init and then changes angles.
 */
#include "court/angles/AngleViews.h"
#include "court/angles/PersonCameraAngles.h"
#include "engine/interface/CanvasGroup.h"
#include "support/TestWorld.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {
namespace {

/// A screen on which the buttons stand.
class AngleViewsTest : public TestWorld {
 public:
  AngleViewsTest() : room(Kit::ScreenOn(SceneObject::Create("Screen"), 0)) {}

  Ref<CustomHoverButton> AddButton() {
    return Kit::IconButton(room, Kit::Press::Quiet, Kit::Icons::Camera, "Angle_Broadcast");
  }
  // The group sits on the text's own object, so its alpha can be read as that of the label.
  PassingName AddName() {
    PassingName name;
    name.Text = Kit::Text(room, Type::Strong);
    name.CanvasGroup = name.Text->Object().AddComponent<CanvasGroup>();
    return name;
  }

  SceneObject& room;
};

TEST_F(AngleViewsTest, OneButtonNamesTheNewAngleForAWhileAndGrowsForAPlayer) {
  auto& view = room.AddComponent<SingleButtonMultiAngleView>();
  view._ButtonRoot = CreateRectangle("Buttons", &room);
  view._ButtonRoot->SetSize({40, 50});
  view._MultiAngleButton = AddButton();
  view._PlayerAngleButton = AddButton();
  view._AngleName = AddName();
  view._PlayerName = AddName();
  view._PlayerBackgroundCanvasGroup = SceneObject::Create("Player", &room).AddComponent<CanvasGroup>();
  view.Init();
  const auto alpha = [&] { return view._AngleName.CanvasGroup->Alpha(); };
  EXPECT_EQ(alpha(), 0);

  const AngleVirtualCamera ofPlayer{"1st Person", room.AddComponent<FirstPersonCameraAngle>(), "Angle_FirstPerson"};
  view.ShowAngle(ofPlayer);
  Advance(0.6);
  EXPECT_EQ(alpha(), 1);
  EXPECT_NEAR(view._ButtonRoot->Height(), 100, 0.1);
  Advance(2);
  view.ShowAngle({"Broadcast", room.AddComponent<BaseCameraAngle>(), "Angle_Broadcast"});
  Advance(2);
  // By now 4.6 seconds have passed since the first angle but only 2 since this one. As the last
  // check finds the label gone 4.5 seconds after a call, it still shows here because the second
  // call restarted its time.
  EXPECT_EQ(alpha(), 1);  // its time begins anew
  EXPECT_NEAR(view._ButtonRoot->Height(), 50, 0.1);
  Advance(2.5);
  EXPECT_EQ(alpha(), 0);
}

TEST_F(AngleViewsTest, TheWayBackIsThereOnceTheAngleWasLeft) {
  auto& view = room.AddComponent<SingleButtonResetAngleView>();
  view._ResetAngleButton = AddButton();
  view.Init();
  EXPECT_FALSE(view._ResetAngleButton->CanBeUsed());
  view.CurrentCameraNoLongerUsed();
  EXPECT_TRUE(view._ResetAngleButton->CanBeUsed());
  // An angle with an empty camera is enough to lock the button again.
  view.ShowAngle({"POV1", {}, "Angle_POV1"});
  EXPECT_FALSE(view._ResetAngleButton->CanBeUsed());
}

}  // namespace
}  // namespace orlax
