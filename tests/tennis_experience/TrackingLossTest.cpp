/*
 * Checks when the message about lost tracking and the loading sign appear and go. The fixture's
 * network is cut or slowed, time is played forward, and the alpha of two canvas groups tells what
 * a viewer would see. The order of steps matters, since a cut lasts until a test ends it.
 */
#include "app_shell/config/RemoteConfig.h"
#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/Mode3DFixture.h"
#include "tennis_experience/TrackingErrorController.h"

namespace orlax {
namespace {

class TrackingLossTest : public Mode3DFixture {
 public:
  // A fatal failure here makes GoogleTest skip the test body, so no test runs without an open
  // scene. The popup flag and both groups are in place before Init.
  void SetUp() override {
    ASSERT_TRUE(Open());
    RemoteConfig::Current().Modules.activateTrackingErrorPopup = true;
    SceneObject& object = SceneObject::Create("Loss");
    loss = object.AddComponent<TrackingErrorController>();
    loss->_CanvasGroupRoot = SceneObject::Create("Message", &object).AddComponent<CanvasGroup>();
    loss->_CanvasGroupRoot->SetAlpha(0);
    loss->_LoadingSign = SceneObject::Create("Sign", &object).AddComponent<CanvasGroup>();
    loss->_LoadingSign->SetAlpha(0);
    loss->Init();
    Play(25);
  }
  // Only full alpha counts, so a message still fading in or out is not seen.
  bool IsSeen() const { return loss->_CanvasGroupRoot->Alpha() == 1 && loss->_CanvasGroupRoot->Object().IsActive(); }

  Ref<TrackingErrorController> loss;
};

TEST_F(TrackingLossTest, ComesWhenFramesStayAwayAndGoesWithTheNextOne) {
  EXPECT_FALSE(IsSeen());
  network->isCut = true;
  Play(60);
  EXPECT_TRUE(IsSeen());
  network->isCut = false;
  Play(20);
  EXPECT_FALSE(IsSeen());
}

TEST_F(TrackingLossTest, ASignTurnsUntilThePlayersAreThere) {
  // Unlike IsSeen, a sign that is still fading counts.
  const auto isTurning = [this] { return loss->_LoadingSign->Alpha() > 0; };
  EXPECT_FALSE(isTurning());
  network->answerSeconds = 1;
  UIManager::Instance()->OnPointClicked(Point(2));
  Play(1.2);
  EXPECT_TRUE(isTurning()) << "the point isn't there yet";
  Play(5);
  EXPECT_FALSE(isTurning());
  // Cut before leaving the replay, so no fresh frames can help the way back to the match.
  network->isCut = true;
  UIManager::Instance()->OnBackMainMode();
  Play(1);
  EXPECT_FALSE(isTurning()) << "the match has gone on";
  Play(37);
  // Either sign will do after 38 seconds in all; the test leaves open which of them is showing by
  // then.
  EXPECT_TRUE(isTurning() || IsSeen());
}

TEST_F(TrackingLossTest, DoesNotDisturbAReplayOrAMatchWithoutPlayers) {
  network->isCut = true;
  Play(60);
  ASSERT_TRUE(IsSeen());
  loss->SetActivated(false);
  Play(1);
  EXPECT_FALSE(IsSeen()) << "switched off";
  loss->SetActivated(true);
  Play(11);
  EXPECT_TRUE(IsSeen());
  // The network is still cut here, so only the replay can account for the message going away.
  UIManager::Instance()->OnPointClicked(Point(2));
  Play(30);
  EXPECT_FALSE(IsSeen()) << "a replay";
}

}  // namespace
}  // namespace orlax
