/*
 * Checks where labels that belong to points on the court end up on the screen: whole within the
 * picture's edges, and undisturbed by labels that are hidden. The fixture sets up the screen and
 * the camera, and AddLabel gives each label a canvas of its own.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "stats3d/CourtLabels.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class CourtLabelsTest : public TestWorld {
 public:
  CourtLabelsTest() {
    Screen::Current().SetSize(800, 400);
    SceneObject& camera = SceneObject::Create("Camera");
    Camera::SetMain(camera.AddComponent<Camera>());
    camera.SetPosition({0, 2, -10});
  }
  /// On a screen of its own, over the court's centre.
  static Picture& AddLabel() {
    SceneObject& screen = SceneObject::Create("Screen");
    screen.AddComponent<Canvas>();
    auto& label = CreateElement<Picture>("Label", &screen);
    label.GetRectangle().SetSize({120, 30});
    screen.AddComponent<CourtLabels>().Add(label.Object(), {});
    return label;
  }
};

TEST_F(CourtLabelsTest, TheEdgeOfThePictureCutsNone) {
  Picture& label = AddLabel();
  auto& labels = *label.Object().Parent()->GetComponent<CourtLabels>();
  int shown = 0, steps = 0;
  for (float x = -20; x < 20; x += 0.5f, ++steps) {
    labels.Move(label.Object(), {x, 2, 0});
    Advance(0.5);  // it glides
    // The position is the label's centre and its width is 120, so it reaches 60 to either side.
    const float left = label.Object().Position().x - 60, right = left + 120;
    if (right <= 0 || left >= 800) continue;  // nothing of it is seen
    ++shown;
    EXPECT_GE(left, 0) << "at " << x;
    EXPECT_LE(right, 800) << "at " << x;
  }
  // Of the 80 steps more than 20 must show the label, or the loop has checked too little; some
  // must not, or it is held in view for good.
  EXPECT_GT(shown, steps / 4);
  EXPECT_LT(shown, steps);
}

TEST_F(CourtLabelsTest, WhatIsNoLongerShownTakesNoRoom) {
  Picture& before = AddLabel();
  Advance(1);
  const Vector3 place = before.Object().Position();
  // The next label belongs to the same point, so it would have to give way if the hidden one still
  // counted.
  before.Object().Parent()->SetActive(false);
  Picture& after = AddLabel();
  Advance(1);
  EXPECT_EQ(after.Object().Position(), place);
}

}  // namespace
}  // namespace orlax
