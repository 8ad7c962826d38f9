/*
 * Checks which message the text band around a court shows and how often it repeats it. Both tests
 * build a court with AddRibbon, fill the band's fields, and only then activate it, because
 * activation is what turns the fields into the state they read back.
 */
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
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
    // Plain messages win over layers, and a target beyond the last message falls back to 0, as in
    // the first case. With layers, the progress is that of the first one whichever is the target:
    // 0.25 and 0.75 give 0.25 for target 1 and for target 0.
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
    // The legacy fields are still filled by this test, so a second takeover would bring the old
    // message back over this one.
    band->SetPrimaryMessage("New");
    EXPECT_EQ(band->PrimaryMessage, "New");
  }
}

TEST_F(TextAroundPitchTest, LettersKeepTheirShapeHoweverLongTheMessage) {
  SceneObject& court = SceneObject::Create("Court");
  AddRibbon(court, 19, 11);
  const auto band = court.GetComponentInTree<TextAroundPitch>(true);
  const auto expectRepeats = [&](const std::string& p_message) {
    EXPECT_EQ(band->GetActiveMessage(), p_message);
    // A film twice as wide as the narrowest must carry half the tiling, so that letters keep their
    // width; the product may differ by one pixel.
    const auto film = static_cast<float>(band->OrthographicCamera->target->Width());
    const Renderer& mesh = *band->MeshRenderer;
    // As many pixels of the film around the court as of the narrowest one.
    EXPECT_NEAR(band->MeshRenderer->Values().Find("_Tiling")->value.x * film,
                mesh.SharedMaterial()->GetVector("_Tiling").x * static_cast<float>(band->MinRenderTextureWidth), 1);
  };
  band->PrimaryMessage = "WHOEVER HAS MORE TO SAY THAN THE NARROWEST FILM CAN HOLD";
  band->Object().SetActive(true);
  Advance(0.1);
  expectRepeats(band->PrimaryMessage);
  // No time passes before the next check, so the call itself has to adapt film and tiling to the
  // shorter message.
  band->SetActiveMessage("MATCH POINT");
  expectRepeats("MATCH POINT");
}

}  // namespace
}  // namespace orlax
