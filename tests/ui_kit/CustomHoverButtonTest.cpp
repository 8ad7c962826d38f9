/*
 * Drives a CustomHoverButton with simulated mouse input and checks its colours, its bounce and its
 * ripple. The fixture puts one button on a canvas; its helpers move, press or release the pointer
 * and then run a frame, so a test can look at the result straight away. Calls such as
 * SelectManually and DisableButton go to the component itself, and the colours are read after them
 * without another frame.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {
namespace {

// They differ in red alone, so a failed comparison shows which state was drawn instead.
const Color Normal{0.1f, 0, 0, 1}, Highlighted{0.2f, 0, 0, 1}, Pressed{0.3f, 0, 0, 1}, Selected{0.4f, 0, 0, 1},
    SelectedHighlighted{0.5f, 0, 0, 1}, Disabled{0.6f, 0, 0, 1};

class CustomHoverButtonTest : public TestWorld {
 public:
  // The order of the members matters: AddButton uses canvas and assigns button while ground is
  // being initialised, so both must be declared before ground.
  CustomHoverButtonTest() : canvas(SceneObject::Create("Canvas").AddComponent<Canvas>()), ground(AddButton()) {}

  Picture& AddButton() {
    auto& picture = CreateElement<Picture>("Button", &canvas.Object());
    picture.GetRectangle().SetSize({200, 100});
    button = picture.Object().AddComponent<CustomHoverButton>();
    button->entries = {{.targetGraphicToColor = picture, .normalColor = Normal}};
    return picture;
  }
  void Point(Vector2 p_fromMiddle = {}) {
    // 640, 360 is the middle of the window, where the button stands unless a test moves it.
    input.MoveMouse(Vector2{640, 360} + p_fromMiddle);
    Frame();
  }
  void Press(Vector2 p_fromMiddle = {}) {
    Point(p_fromMiddle);
    input.Press();
    Frame();
  }
  void LetGo() {
    input.Release();
    Frame();
  }
  std::array<Vector3, 4> Place() const { return ground.GetRectangle().WorldCorners(); }

  Canvas& canvas;
  Ref<CustomHoverButton> button;
  Picture& ground;
  WindowInput input;
};

TEST_F(CustomHoverButtonTest, ShowsItsStateInAllItsGraphics) {
  auto& icon = CreateElement<Picture>("Icon", &ground.Object());
  // The icon leaves out most colours to test what stands in for them: selected and hovered it
  // shows its selected colour, and for the other missing ones its normal colour.
  button->entries = {{.targetGraphicToColor = ground,
                      .normalColor = Normal,
                      .highlightedColor = Highlighted,
                      .pressedColor = Pressed,
                      .selectedColor = Selected,
                      .selectedHighlightedColor = SelectedHighlighted,
                      .disabledColor = Disabled},
                     {},  // nothing to colour
                     {.targetGraphicToColor = icon, .normalColor = Normal, .selectedColor = Selected}};
  const auto expect = [&](const Color& p_ground, const Color& p_icon, const char* p_state) {
    EXPECT_EQ(ground.GetColor(), p_ground) << p_state;
    EXPECT_EQ(icon.GetColor(), p_icon) << p_state;
  };
  Frame();
  expect(Normal, Normal, "at rest");
  Point();
  expect(Highlighted, Normal, "under the pointer");
  Press();
  expect(Pressed, Normal, "pressed");
  button->SelectManually();
  // The pointer is still down, so selection wins over the press.
  expect(SelectedHighlighted, Selected, "selected and pressed");
  LetGo();
  button->DisableButton();
  expect(Disabled, Normal, "disabled and selected");
  button->EnableButton();
  // The pointer hasn't left the button; this call alone has to end the hover.
  button->DeselectManuallyAndNoHover();
  expect(Normal, Normal, "moved away");

  // Hidden under the finger, it comes back at rest.
  Press();
  ground.Object().SetActive(false);
  ground.Object().SetActive(true);
  expect(Normal, Normal, "shown again");
}

TEST_F(CustomHoverButtonTest, StaysInItsPlaceWhenItIsPressed) {
  const struct {
    const char* name;
    Vector2 min, max, pivot, size;
  } cases[] = {{"centred", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {200, 100}},
               {"by its corner", {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 1}, {200, 100}},
               {"as wide as the screen", {0, 0.5f}, {1, 0.5f}, {0, 0.2f}, {-40, 100}}};
  button->_BounceEffect = true;
  for (const auto& one : cases) {
    ground.GetRectangle().SetAnchors(one.min, one.max);
    ground.GetRectangle().SetPivot(one.pivot);
    ground.GetRectangle().SetSizeDelta(one.size);
    ground.GetRectangle().SetAnchoredPosition({-10, 12});
    const auto before = Place();
    // The press has to hit in each case. With the pivot in the upper left corner the button covers
    // 630 to 830 and 272 to 372, and the pointer goes to 645, 360.
    Press({5, 0});
    Frame(0.08);
    // Scaling about the pivot {0, 1} alone would leave the left edge where it is, so both edges
    // are compared.
    EXPECT_GT(Place()[2].x, before[2].x) << one.name << " grows";
    EXPECT_LT(Place()[0].x, before[0].x) << one.name << " grows to both sides";
    LetGo();
    // A second press comes one frame after the first was let go. If the button took a place in
    // mid-bounce for its place at rest, it would end up beside the old corners.
    Press();
    LetGo();
    Advance(0.5);
    for (std::size_t i = 0; i < 4; ++i) {
      EXPECT_NEAR(Place()[i].x, before[i].x, 0.01f) << one.name;
      EXPECT_NEAR(Place()[i].y, before[i].y, 0.01f) << one.name;
    }
  }
}

TEST_F(CustomHoverButtonTest, ARippleGrowsFromTheTouchAndMovesNothing) {
  ground.Object().AddComponent<Mask>();
  ground.Object().AddComponent<HorizontalGroup>();
  auto& word = CreateElement<Picture>("Word", &ground.Object());
  button->_RippleEffect = true;
  Frame();
  // Taken after a frame, when the HorizontalGroup has laid out the word. A ripple that counted as
  // one more child of the group would push the word aside.
  const Vector3 place = word.Object().Position();
  Press({30, -10});
  const SceneObject& ripple = *ground.Object().FindChild("Ripple");
  EXPECT_NEAR(ripple.Position().x, 670, 0.01f);
  EXPECT_NEAR(ripple.Position().y, 350, 0.01f);
  Advance(0.2);
  EXPECT_EQ(word.Object().Position().x, place.x);
  EXPECT_TRUE(ripple.IsActive());
  Advance(0.3);
  EXPECT_FALSE(ripple.IsActive());

  LetGo();
  button->DisableButton();
  Press();
  // The same ripple object is looked at again, so it is switched off when it has faded and not
  // destroyed.
  EXPECT_FALSE(ripple.IsActive()) << "a button that can't be used doesn't answer";
  LetGo();
  button->EnableButton();
  ground.Object().AddComponent<CanvasGroup>().SetInteractable(false);
  Press();
  EXPECT_FALSE(ripple.IsActive()) << "nor does one in a group that can't be used";
}

}  // namespace
}  // namespace orlax
