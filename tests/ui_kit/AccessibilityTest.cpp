#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "support/TestWorld.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/controls/GlassesPlatformManager.h"

namespace orlax {
namespace {

class AccessibilityTest : public TestWorld {
 public:
  AccessibilityTest() : canvas(SceneObject::Create("Canvas").AddComponent<Canvas>()) {}

  SceneObject& AddText(SceneObject& p_parent, const char* p_text) {
    auto& label = CreateElement<Label>("Text", &p_parent);
    label.SetText(p_text);
    return label.Object();
  }
  SceneObject& AddButton() {
    auto& picture = CreateElement<Picture>("Button", &canvas.Object());
    picture.Object().AddComponent<CustomHoverButton>();
    return picture.Object();
  }

  Canvas& canvas;
};

TEST_F(AccessibilityTest, ReadsWhatCanBeSeen) {
  AddText(canvas.Object(), "The final").AddComponent<AccessibilityElement>()._Role = AccessibilityRole::Heading;
  SceneObject& score = AddButton();
  AddText(score, "Set 2");
  AddText(score, "6 : 4");
  SceneObject& lost = AddButton();
  AddText(lost, "30");
  AddText(lost, "0");
  // The texts are still read, but as a plain \"30 0\": what can't be used isn't called a button.
  lost.AddComponent<CanvasGroup>().SetInteractable(false);
  AddButton().AddComponent<AccessibilityElement>("Go back");  // only an icon
  AddButton();                                                // says nothing
  AddText(canvas.Object(), "hidden").SetActive(false);
  // The limit for being read lies between the two alphas: a text at 0.25 is faint but counts, one
  // at 0.13 is left out.
  AddText(canvas.Object(), "who has lost").GetComponent<Label>()->SetAlpha(0.25f);
  AddText(canvas.Object(), "decoration").GetComponent<Label>()->SetAlpha(0.13f);
  // Added last but read first, because a tab index goes before the order in which the others
  // stand.
  AddText(canvas.Object(), "first").AddComponent<AccessibilityElement>()._TabIndex = 0;
  Frame();
  // Several labels inside one button are joined by blanks into one line, the role follows after a
  // comma, and the button with neither label nor name gives no line at all.
  EXPECT_EQ(AccessibilityManager::ReadScreen(),
            (std::vector<std::string>{"first", "The final, heading", "Set 2 6 : 4, button", "30 0", "Go back, button",
                                      "who has lost"}));
}

TEST_F(AccessibilityTest, ReadsNothingBehindAScreenThatCoversIt) {
  AddText(canvas.Object(), "the match");
  auto& cover = SceneObject::Create("Cover").AddComponent<Canvas>();
  cover.SetSortingOrder(5);
  Picture& ground = CreateElement<Picture>("Ground", &cover.Object());
  ground.Object().FindComponent<Rectangle>()->Fill();
  // Being a touch target is what makes the full-size ground hide the canvas below it; the same
  // picture without it lets both texts be read.
  ground.SetTouchTarget(true);
  AddText(cover.Object(), "Not available");
  Frame();
  EXPECT_EQ(AccessibilityManager::ReadScreen(), std::vector<std::string>{"Not available"});
  ground.SetTouchTarget(false);  // glass
  Frame();
  EXPECT_EQ(AccessibilityManager::ReadScreen().size(), 2u);
}

TEST_F(AccessibilityTest, ReadsWhatIsWrittenInTheSceneAndNoAdvertising) {
  SceneObject& eye = SceneObject::Create("Eye");
  eye.SetTag("MainCamera");
  eye.AddComponent<Camera>();
  const auto write = [&](Vector3 p_place, const char* p_text) -> SceneObject& {
    auto& board = SceneObject::Create("Board").AddComponent<Canvas>(CanvasSpace::World);
    board.Object().SetPosition(p_place);
    AddText(board.Object(), p_text);
    return board.Object();
  };
  // This board stands in full view but has no AccessibilityElement, so it counts as advertising.
  // The next two have one and are left out for their place alone.
  write({0, 0, 200}, "ORLAX OPEN");
  write({0, 0, -200}, "behind the person").AddComponent<AccessibilityElement>();
  write({900, 0, 200}, "beside the picture").AddComponent<AccessibilityElement>();
  SceneObject& speed = write({0, 0, 200}, "106");
  speed.AddComponent<AccessibilityElement>("Holmqvist");
  // Texts directly on the board are joined to \"106 mph\"; the one inside the child rectangle
  // follows after a comma, and the element's own name comes last.
  AddText(speed, "mph");
  SceneObject& kind = CreateRectangle("Kind", &speed).Object();
  AddText(kind, "Serve");
  Frame();
  EXPECT_EQ(AccessibilityManager::ReadScreen(), std::vector<std::string>{"106 mph, Serve, Holmqvist"});
}

/// Glasses that write down what they let the hand feel.
struct Glasses final : GlassesPlatformManager {
  void Vibrations(int p_pointer, float p_amplitude, float p_seconds) override {
    felt += std::to_string(p_pointer) + ": " + std::to_string(p_amplitude) + " " + std::to_string(p_seconds) + "; ";
  }
  std::string felt;
};

TEST_F(AccessibilityTest, AButtonIsFeltThroughGlasses) {
  auto& glasses = SceneObject::Create("Glasses").AddComponent<Glasses>();
  SceneObject& button = AddButton();
  PointerEvent event;
  event.pointer = 3;
  button.GetComponent<CustomHoverButton>()->OnPointerEnter(event);
  // std::to_string writes six decimals, hence 0.200000 for the strength and 0.100000 for the
  // seconds. The leading 3 shows that the pointer of the event is passed on.
  EXPECT_EQ(glasses.felt, "3: 0.200000 0.100000; ");
  button.GetComponent<CustomHoverButton>()->SetInteractable(false);
  button.GetComponent<CustomHoverButton>()->OnPointerEnter(event);
  EXPECT_EQ(glasses.felt, "3: 0.200000 0.100000; ") << "it can't be used";
}

}  // namespace
}  // namespace orlax
