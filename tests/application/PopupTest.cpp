/*
 * Checks which popup wins when several are asked for, and that a tap on its button runs the action
 * given with it. The test judges by whether the button is among the Hand's targets, after letting
 * time pass with Advance.
 */
#include "engine/interface/Hand.h"
#include "screens/Popup.h"
#include "support/TestWorld.h"
#include "tennis_experience/PopupController.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {
namespace {

class PopupTest : public TestWorld {
 public:
  void SetUp() override {
    popups = AddPopup(SceneObject::Create("Screen"), 1);
    Advance(0.1);
  }
  /// Whether its button can be pressed.
  static bool CanBePressed() {
    for (const Hand::Target& target : Hand::Targets()) {
      if (target.object == Ref(PopupController::Instance()->_GotItBtn->Object())) return true;
    }
    return false;
  }
  Ref<PopupController> popups;
};

TEST_F(PopupTest, ShowsWhatMattersMostAndRunsItsAction) {
  EXPECT_FALSE(CanBePressed());
  std::string done;
  popups->Show(AvailablePopup::Suspended, [&] { done += "suspended "; });
  // Asked for later and hidden again, so its action must leave no trace in done.
  popups->Show(AvailablePopup::Tracking, [&] { done += "tracking "; });  // matters less
  popups->Hide(AvailablePopup::Tracking);
  Advance(0.5);
  ASSERT_TRUE(CanBePressed());
  Hand::Tap("Popup_Button");
  Advance(0.5);
  EXPECT_EQ(done, "suspended ");
  EXPECT_FALSE(CanBePressed());
  popups->Show(AvailablePopup::Tracking);
  Advance(0.5);
  EXPECT_TRUE(CanBePressed());
  // Tracking is still asked for here, yet its button has to go.
  popups->Show(AvailablePopup::Offline);
  Advance(0.5);
  EXPECT_FALSE(CanBePressed());
}

}  // namespace
}  // namespace orlax
