/*
 * Checks that the broadcaster card stays within the width of a narrow upright screen, and that a
 * long name stays within its label.
 */
#include "engine/interface/Label.h"
#include "engine/render/Screen.h"
#include "foundation/picture/ImageLoader.h"
#include "screens/CourtBreaks.h"
#include "support/TestWorld.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {
namespace {

using BroadcasterCardTest = TestWorld;

TEST_F(BroadcasterCardTest, HasRoomForALongNameOnAnUprightScreen) {
  Screen::Current().SetSize(390, 844);
  SceneObject::Create("Images").AddComponent<ImageLoader>();
  BroadcastTimeoutController& card = AddBroadcasterCard(Kit::ScreenOn(SceneObject::Create("Screen"), 1));
  card.SetInfos({"#1F5FBF", "http://127.0.0.1:1/logo.png", "Baseline Television International 2", ""});
  Advance(0.1);
  const auto corners = card._Rt->WorldCorners();
  // Corner 0 is on the left and corner 2 on the right, so together they bound the card's width;
  // the height isn't checked.
  EXPECT_GE(corners[0].x, 0);
  EXPECT_LE(corners[2].x, 390);
  EXPECT_LE(card._Title->TextBounds().width, card._Title->GetRectangle().Width() + 0.1f) << "out of the card";
}

}  // namespace
}  // namespace orlax
