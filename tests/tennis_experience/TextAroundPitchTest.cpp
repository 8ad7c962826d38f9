#include "support/TestWorld.h"
#include "tennis_experience/writing/TextAroundPitch.h"
#include "venues/CourtBoards.h"

namespace orlax {
namespace {

class TextAroundPitchTest : public TestWorld {};

TEST_F(TextAroundPitchTest, TakesOverTheMessagesOfOlderScenesOnce) {
  using Layers = std::vector<TextAroundPitch::LegacyTextLayerState>;
  const struct {
    std::vector<std::string> messages;
    Layers layers;
    int target;
    std::string primary, secondary;
    int active;
    float progress;
  } cases[] = {{{"A"}, {{"C"}, {"D"}}, 1, "A", "", 0, 0},
               {{"A", "B", "C"}, {}, 0, "A", "B", 0, 0},
               {{}, {{"A", 0.25f}, {"B", 0.75f}}, 1, "A", "B", 1, 0.25f},
               {{}, {{"A", 0.25f}, {"B", 0.75f}}, 0, "A", "B", 0, 0.25f},
               {{}, {{"A", 0.5f}}, 1, "A", "", 1, 0.5f}};
  for (const auto& given : cases) {
    SceneObject& court = SceneObject::Create("Court");
    AddRibbon(court, 19, 11);
    const auto band = court.GetComponentInTree<TextAroundPitch>(true);
    band->LegacyMessages = given.messages;
    band->LegacyMessageLayers = given.layers;
    band->LegacyTransitionTargetMessageIndex = given.target;
    band->Object().SetActive(true);
    EXPECT_EQ(band->PrimaryMessage, given.primary);
    EXPECT_EQ(band->SecondaryMessage, given.secondary);
    EXPECT_EQ(band->ActiveMessageIndex, given.active);
    EXPECT_EQ(band->TransitionProgress, given.progress);
    band->SetPrimaryMessage("New");
    EXPECT_EQ(band->PrimaryMessage, "New");
  }
}

}  // namespace
}  // namespace orlax
