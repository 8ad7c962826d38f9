/*
 * Checks the colour of two pictures below a screen that switches between replay and live, one with
 * a replay colour of its own.
 */
#include "app_shell/offered/LiveOrReplayColor.h"
#include "engine/interface/Picture.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using LiveOrReplayColorTest = TestWorld;

TEST_F(LiveOrReplayColorTest, GraphicsFollowWhatTheScreenShows) {
  auto& screen = SceneObject::Create("Screen").AddComponent<LiveAndReplayController>();
  const auto add = [&](std::optional<Color> p_ownReplay) {
    auto& picture = CreateElement<Picture>("Badge", &screen.Object());
    picture.SetColor(Color::Black());
    picture.Object().AddComponent<LiveOrReplayColor>()._overridenReplayColor = p_ownReplay;
    return Ref(picture);
  };
  const auto plain = add({}), own = add(Color::White());
  Frame();
  // Until the first switch, a picture keeps the colour it was given.
  EXPECT_EQ(plain->GetColor(), Color::Black());  // nobody has said anything
  screen.SetToReplay();
  EXPECT_EQ(plain->GetColor(), Color(Paint::Accent));
  EXPECT_EQ(own->GetColor(), Color::White());
  screen.SetToLive();
  // The own colour replaces the accent in replay and has no say in live, where the common paint
  // applies.
  EXPECT_EQ(own->GetColor(), Color(Paint::Live));
}

}  // namespace
}  // namespace orlax
