/*
 * Checks that the crowd's pictures arrive once the workers have finished, and that preparing them
 * again doesn't draw them anew.
 */
#include "engine/loop/Workers.h"
#include "support/TestWorld.h"
#include "venues/CrowdPictures.h"

namespace orlax {
namespace {

class CrowdPicturesTest : public TestWorld {};

TEST_F(CrowdPicturesTest, ArriveWhileTheMatchLoadsAndAreDrawnOnce) {
  const auto pictures = CrowdPictures::All();
  const int empty = pictures->Width();
  ASSERT_LT(empty, 10);
  CrowdPictures::Prepare();
  const auto arrive = [&] {
    // The limit of 100 frames makes pictures that never arrive a failed test and not an endless
    // one.
    for (int frame = 0; frame < 100 && pictures->Width() == empty; ++frame) {
      Workers::Finish();
      Frame();
    }
    return pictures->Width() > empty;
  };
  ASSERT_TRUE(arrive());
  const auto version = pictures->Version();
  CrowdPictures::Prepare();  // the application has started over
  for (int frame = 0; frame < 5; ++frame) Frame();
  EXPECT_EQ(pictures->Version(), version);
}

}  // namespace
}  // namespace orlax
