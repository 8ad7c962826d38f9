/*
 * Checks which views are visible as the manager shows and hides them, including the return to the
 * view before. The views record their calls and finish at once, so the state can be read right
 * after each call without running frames.
 */
#include "app_shell/offered/ViewManager.h"
#include "engine/interface/CanvasGroup.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using ViewManagerTest = TestWorld;

class PageView : public ViewController {
 public:
  bool isShown = false;
  int shows = 0;

  // The member has the same name as its type, so the type needs its namespace here.
  void OnWake() override { CanvasGroup = Object().AddComponent<orlax::CanvasGroup>(); }
  void Show(bool, Callback<> p_done) override {
    isShown = true;
    ++shows;
    p_done();
  }
  void Hide(bool, Callback<> p_done) override {
    isShown = false;
    p_done();
  }
};
// Separate types are needed because Show picks the view by its type.
class Players final : public PageView {};
class Player final : public PageView {};
class Statistics final : public PageView {};

TEST_F(ViewManagerTest, ShowsOneViewAndGoesBackToTheOneBefore) {
  SceneObject& screen = SceneObject::Create("Screen");
  const auto add = [&]<class T>(T*) -> T& { return SceneObject::Create("View", &screen).template AddComponent<T>(); };
  auto& players = add((Players*)nullptr);
  auto& player = add((Player*)nullptr);
  auto& statistics = add((Statistics*)nullptr);
  auto& manager = screen.AddComponent<ViewManager>();
  manager._Views = {players, player, statistics};
  // While Player is shown, Players may stay visible below it. Statistics has no such rule and
  // hides both.
  manager._ConcurrentViewRules = {{player, {players}}};
  Frame();
  const auto shown = [&] { return std::vector{players.isShown, player.isShown, statistics.isShown}; };

  manager.Show<Players>();
  manager.Show<Players>();
  EXPECT_EQ(players.shows, 1);
  manager.Show<Player>();  // over the list, which stays
  EXPECT_EQ(shown(), std::vector({true, true, false}));
  manager.Show<Statistics>();  // nothing stays below this one
  EXPECT_EQ(shown(), std::vector({false, false, true}));
  // Going back brings up Player alone; the list that had been below it does not return.
  manager.Hide(statistics);
  EXPECT_EQ(shown(), std::vector({false, true, false}));
  manager.Hide(player);
  EXPECT_EQ(shown(), std::vector({false, false, false}));
  EXPECT_FALSE(manager.CurrentViewController());

  manager.Show<Players>();
  manager.Show<Player>();
  manager.Hide(player);
  EXPECT_EQ(manager.CurrentViewController(), Ref<ViewController>(players));
  // One show from the first part and one from this part: hiding Player uncovers the list without
  // showing it anew.
  EXPECT_EQ(players.shows, 2);  // it was there all the time
}

}  // namespace
}  // namespace orlax
