/*
 * Raises window events by hand on a screen of 1000 by 500 and checks which controls answer, from
 * clicks and drags to scrolling, typing and choosing from lists. The base fixture makes one
 * canvas; Add puts a control at a fixed place on it, and Send, Tap and Drag turn points into
 * events followed by frames. The handlers of a test raise counters or store values, which are
 * compared once the events are through. Points are measured from the lower left corner of the
 * screen, as are the places given to Add. A second fixture builds a scroll view on top of the
 * first.
 */
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/DebugPanel.h"
#include "engine/interface/Dropdown.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Scrollbar.h"
#include "engine/interface/Slider.h"
#include "engine/interface/Toggle.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Layers.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using Kind = WindowEvent::Kind;

class InterfacePointerTest : public TestWorld {
 public:
  InterfacePointerTest() {
    // The tests count on this size: {500, 250} is the middle of the screen, and a point 110 below
    // the top has a y of 390.
    Screen::Current().SetSize(1000, 500);
    canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
  }

  /// A control on a plain picture, placed by its lower left corner.
  template <class T, class... Values>
  T& Add(SceneObject& p_parent, Rect p_place, Values... p_values) {
    // The control joins the picture on the same object, so the picture's rectangle is also the
    // area in which the control is touched.
    auto& picture = CreateElement<Picture>("Element", &p_parent);
    Rectangle& rectangle = picture.GetRectangle();
    // With anchors and pivot in the lower left corner, the anchored position is that corner
    // itself: {100, 0, 200, 100} covers x from 100 to 300 and y from 0 to 100.
    rectangle.SetAnchors({0, 0});
    rectangle.SetPivot({0, 0});
    rectangle.SetSize(p_place.Size());
    rectangle.SetAnchoredPosition(p_place.Min());
    // Asked for a Picture, this returns the one just made instead of adding a second to the same
    // object.
    if constexpr (std::is_same_v<T, Picture>) {
      return picture;
    } else {
      // Further values go to the new component, such as the axis of an upright slider.
      return picture.Object().AddComponent<T>(p_values...);
    }
  }

  // Raises one event and runs a frame, so two calls never share a frame. The finger keeps the same
  // number in all calls, which ties a down, its moves and its up together as one touch.
  void Send(Kind p_kind, Vector2 p_position, Vector2 p_wheel = {}) {
    WindowEvent event;
    event.kind = p_kind;
    event.position = p_position;
    event.wheel = p_wheel;
    event.finger = 7;
    Screen::Current().Received.Raise(event);
    Frame();
  }
  void Tap(Vector2 p_position) {
    Send(Kind::FingerDown, p_position);
    Send(Kind::FingerUp, p_position);
  }
  // The moves are spread evenly and the last one reaches p_to, so the finger is lifted without a
  // further jump. From x 200 to 300 in 2 steps, the moves go to 250 and 300.
  void Drag(Vector2 p_from, Vector2 p_to, int p_steps = 5) {
    Send(Kind::FingerDown, p_from);
    for (int i = 1; i <= p_steps; ++i) {
      Send(Kind::FingerMoved, LerpUnclamped(p_from, p_to, static_cast<float>(i) / static_cast<float>(p_steps)));
    }
    Send(Kind::FingerUp, p_to);
  }

  Ref<SceneObject> canvas;
};

// The two buttons overlap between x 100 and 200. The tap at 50 finds just the first one, and the
// tap at 150 finds both, of which the one added later wins.
TEST_F(InterfacePointerTest, TheFrontControlIsClicked) {
  int back = 0, front = 0;
  Add<Button>(*canvas, {0, 0, 200, 100}).Clicked.Add([&] { ++back; });
  auto& button = Add<Button>(*canvas, {100, 0, 200, 100});
  button.Clicked.Add([&] { ++front; });
  Add<Picture>(*canvas, {0, 0, 1000, 500});  // no control: touches pass
  Tap({50, 50});
  Tap({150, 50});
  EXPECT_EQ(std::pair(back, front), std::pair(1, 1));

  // Down here and up there is no click, nor is it one when something else takes the screen.
  Send(Kind::FingerDown, {50, 50});
  // The first button ends at x 200, so 250 lies on the other one: neither has both the down and
  // the up.
  Send(Kind::FingerUp, {250, 50});
  Send(Kind::FingerDown, {50, 50});
  Send(Kind::Interrupted, {50, 50});
  EXPECT_EQ(std::pair(back, front), std::pair(1, 1));

  button.SetInteractable(false);
  Tap({150, 50});
  EXPECT_EQ(std::pair(back, front), std::pair(1, 1)) << "it can't be used, and still hides what is behind";
  // An inactive object no longer hides anything, unlike a button that merely can't be used, so the
  // same tap now reaches the one behind.
  button.Object().SetActive(false);
  Tap({150, 50});
  EXPECT_EQ(back, 2);

  // This canvas is a root of its own, so the sorting order decides against the fixture's canvas,
  // not the place in the tree.
  auto& above = SceneObject::Create("Above").AddComponent<Canvas>();
  above.SetSortingOrder(1);
  int aboveClicks = 0;
  Add<Button>(above.Object(), {0, 0, 100, 100}).Clicked.Add([&] { ++aboveClicks; });
  Tap({50, 50});
  EXPECT_EQ(std::pair(back, aboveClicks), std::pair(2, 1));

  // Of two canvases with the same order, the later one is drawn on top, also after the other came back.
  int laterClicks = 0;
  auto& later = SceneObject::Create("Later").AddComponent<Canvas>();
  later.SetSortingOrder(1);
  Add<Button>(later.Object(), {0, 0, 100, 100}).Clicked.Add([&] { ++laterClicks; });
  Tap({50, 50});
  // Switching the older canvas off and on must not move it to the top. Both taps go to the later
  // one, which leaves the counts at 1 and 2.
  above.Object().SetActive(false);
  above.Object().SetActive(true);
  Tap({50, 50});
  EXPECT_EQ(std::pair(aboveClicks, laterClicks), std::pair(1, 2));
}

// The button is made without anything to show and gets its picture afterwards. It must find that
// picture by itself, since nobody sets the target graphic here.
TEST_F(InterfacePointerTest, AControlMayComeBeforeItsPicture) {
  auto& button = CreateElement<Button>("Button", canvas.Get());
  auto& picture = button.Object().AddComponent<Picture>();
  int clicks = 0;
  button.Clicked.Add([&] { ++clicks; });
  Frame();
  Tap({500, 250});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(button.TargetGraphic(), Ref<Graphic>(picture));
}

// Two buttons lie in the same place, the front one inside a group. The single tap shows whether
// the group takes the touch, passes it on, or swallows it.
TEST_F(InterfacePointerTest, GroupsDecideWhoIsTouched) {
  int back = 0, front = 0;
  Add<Button>(*canvas, {0, 0, 100, 100}).Clicked.Add([&] { ++back; });
  auto& panel = CreateRectangle("Panel", canvas.Get());
  panel.Fill();
  auto& group = panel.Object().AddComponent<CanvasGroup>();
  Add<Button>(panel.Object(), {0, 0, 100, 100}).Clicked.Add([&] { ++front; });
  // The last two numbers are the clicks expected on the button behind and on the one in the group.
  struct Case {
    const char* name;
    float alpha;
    bool interactable, blocks;
    int back, front;
  };
  // Just an alpha of 0 lets touches through, not 0.01. A group that isn't interactable still
  // blocks, so nobody is clicked; one that doesn't block leaves the click to the button behind.
  const Case cases[] = {
      {"shown", 1, true, true, 0, 1},
      {"nearly gone", 0.01f, true, true, 0, 1},
      {"faded out", 0, true, true, 1, 0},
      {"not interactable", 1, false, true, 0, 0},
      {"lets touches through", 1, true, false, 1, 0},
  };
  for (const Case& item : cases) {
    // One group serves all the cases, so the counters start anew and its three settings are all
    // written each time.
    back = front = 0;
    group.SetAlpha(item.alpha);
    group.SetInteractable(item.interactable);
    group.SetBlocksTouches(item.blocks);
    Tap({50, 50});
    EXPECT_EQ(std::pair(back, front), std::pair(item.back, item.front)) << item.name;
  }
}

// The button reaches from x 50 to 250, but its parent's mask ends at 100. At 150 the tap is on the
// button and outside the mask; at 75 it is within both.
TEST_F(InterfacePointerTest, MasksHideControlsFromTouches) {
  auto& window = Add<Picture>(*canvas, {0, 0, 100, 100});
  window.Object().AddComponent<Mask>();
  int clicks = 0;
  Add<Button>(window.Object(), {50, 0, 200, 100}).Clicked.Add([&] { ++clicks; });
  Tap({150, 50});
  EXPECT_EQ(clicks, 0);
  Tap({75, 50});
  EXPECT_EQ(clicks, 1);
}

TEST_F(InterfacePointerTest, ListsAllTargetsUnderAPoint) {
  auto& back = Add<Button>(*canvas, {0, 0, 200, 100});
  auto& front = Add<Button>(*canvas, {0, 0, 200, 100});
  back.Object().SetLayer(Layers::Swipe);
  // The hits are ordered from front to back, so the button added last comes first. Each hit
  // carries its object's layer, which lets a caller tell them apart without looking at the object.
  const auto hits = Pointers::HitsAt({50, 50});
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].object, Ref(front.Object()));
  EXPECT_EQ(hits[1].layer, Layers::Swipe);
  EXPECT_TRUE(Pointers::HitsAt({500, 50}).empty());
}

TEST_F(InterfacePointerTest, EventsGoToTheNearestHandler) {
  auto& panel = Add<PointerTrigger>(*canvas, {0, 0, 300, 100});
  // A plain picture lets touches pass, so the panel must be made a target for the tap at 250,
  // where no button lies.
  panel.GetComponent<Picture>()->SetTouchTarget(true);
  auto& button = Add<Button>(panel.Object(), {0, 0, 100, 100});
  int clicks = 0, panelClicks = 0, drags = 0, entered = 0, exited = 0;
  button.Clicked.Add([&] { ++clicks; });
  panel.Clicked.Add([&](const PointerEvent&) { ++panelClicks; });
  panel.Entered.Add([&](const PointerEvent&) { ++entered; });
  panel.Exited.Add([&](const PointerEvent&) { ++exited; });
  Tap({50, 50});
  // The button inside answers the click itself, so the panel around it hears nothing of it.
  EXPECT_EQ(std::pair(clicks, panelClicks), std::pair(1, 0));
  Tap({250, 50});
  EXPECT_EQ(std::pair(clicks, panelClicks), std::pair(1, 1));
  // Touching the button counts as entering the panel too, since the button is its child. A lifted
  // finger leaves again, so two taps make two pairs.
  EXPECT_EQ(std::pair(entered, exited), std::pair(2, 2));

  // Who drags the panel doesn't press the button that the finger came down on.
  panel.Dragged.Add([&](const PointerEvent& p_event) {
    ++drags;
    EXPECT_TRUE(p_event.isDragging);
    EXPECT_FALSE(button.IsPressed());
  });
  // Both ends lie on the button, so it is the drag alone that withholds the click. The finger goes
  // about 45 pixels in five moves.
  Drag({50, 50}, {70, 90});
  EXPECT_GT(drags, 2);
  EXPECT_EQ(clicks, 1);
  // This way is little more than 2 pixels long, too short to become a drag, so the button keeps
  // its press.
  Drag({50, 50}, {52, 51});
  EXPECT_EQ(clicks, 2) << "a trembling finger still clicks";
}

TEST_F(InterfacePointerTest, AFailingHandlerHurtsNobody) {
  auto& button = Add<Button>(*canvas, {0, 0, 100, 100});
  int clicks = 0;
  // The throwing handler is added first: the count can rise only if the event goes on to the next
  // handler after the exception.
  button.Clicked.Add([] { throw std::runtime_error("broken"); });
  button.Clicked.Add([&] { ++clicks; });
  Tap({50, 50});
  EXPECT_EQ(clicks, 1);
  // One that ends itself is fine.
  button.Clicked.Add([&] { button.Object().DestroyNow(); });
  Tap({50, 50});
  EXPECT_EQ(clicks, 2);
  // The button is gone by now, so this tap must neither count nor reach a destroyed object.
  Tap({50, 50});
  EXPECT_EQ(clicks, 2);
}

TEST_F(InterfacePointerTest, TogglesAndSliders) {
  auto& toggle = Add<Toggle>(*canvas, {0, 0, 100, 100});
  int changes = 0;
  toggle.Changed.Add([&](bool) { ++changes; });
  // The silent setter changes the state without a notice. The tap then turns the toggle off, and
  // that is the one change counted.
  toggle.SetOnWithoutNotify(true);
  EXPECT_EQ(changes, 0);
  Tap({50, 50});
  EXPECT_FALSE(toggle.IsOn());
  EXPECT_EQ(changes, 1);

  auto& slider = Add<Slider>(*canvas, {200, 0, 400, 40});
  auto& handle = CreateRectangle("Handle", &slider.Object());
  slider.SetHandle(handle);
  slider.SetRange(0, 10);
  std::vector<float> values;
  slider.Changed.Add([&](float p_value) { values.push_back(p_value); });
  // The slider starts at x 200 and is 400 wide, so with a range of 10 the moves to 250 and 300
  // give 1.25 and 2.5. The down at the left end gives 0, which is no change and adds nothing to
  // the list.
  Drag({200, 20}, {300, 20}, 2);
  EXPECT_FLOAT_EQ(slider.Value(), 2.5f);
  // 20 lies beyond the range and is cut to 10. That is why the normalized value is 1 and setting
  // 10 afterwards changes nothing.
  slider.SetValueWithoutNotify(20);
  EXPECT_EQ(values, (std::vector<float>{1.25f, 2.5f}));
  EXPECT_FLOAT_EQ(slider.NormalizedValue(), 1);
  slider.SetValue(10);
  EXPECT_EQ(values.size(), 2u) << "no change, no notice";

  // The place of the finger counts, not the way it went: (250 - 100) / 200 is 0.75, though the
  // drag began at 110.
  auto& upright = Add<Slider>(*canvas, {700, 100, 40, 200}, Axis::Vertical);
  Drag({720, 110}, {720, 250}, 2);
  EXPECT_FLOAT_EQ(upright.Value(), 0.75f);
}

// Shows content 1100 high through a window of 200 by 100, which leaves 1000 to scroll. The
// content's anchored y is 0 at the top and grows to 1000 at the bottom, while the normalized
// position runs from 1 down to 0.
class ScrollViewTest : public InterfacePointerTest {
 public:
  ScrollViewTest() {
    auto& view = Add<Picture>(*canvas, {0, 0, 200, 100});
    // The view's own picture takes the touches, since the content has nothing in it that could be
    // touched.
    view.SetTouchTarget(true);
    view.Object().AddComponent<Mask>();
    scroll = view.Object().AddComponent<ScrollView>();
    content = CreateRectangle("Content", &view.Object());
    // The content hangs from the window's top edge and is as wide as the window, so its size delta
    // adds nothing to the width and gives the whole height.
    content->SetAnchors({0, 1}, {1, 1});
    content->SetPivot({0.5f, 1});
    content->SetSizeDelta({0, 1100});
    content->SetAnchoredPosition({});
    scroll->SetContent(content);
  }
  Ref<ScrollView> scroll;
  Ref<Rectangle> content;
};

TEST_F(ScrollViewTest, FollowsTheFingerAndFliesOn) {
  Frame();
  EXPECT_FLOAT_EQ(scroll->NormalizedPosition().y, 1) << "starts at the top";
  Send(Kind::FingerDown, {50, 10});
  // This move starts the drag and doesn't shift the content yet. The next one goes from 40 to 60,
  // so the content follows by 20, not by the 50 since the finger came down.
  Send(Kind::FingerMoved, {50, 40});
  Send(Kind::FingerMoved, {50, 60});
  EXPECT_NEAR(content->AnchoredPosition().y, 20, 0.01f) << "from where the drag began";
  Send(Kind::FingerMoved, {50, 80});
  Send(Kind::FingerUp, {50, 80});
  Advance(0.2);
  const float after = content->AnchoredPosition().y;
  EXPECT_GT(after, 150) << "a flick";
  // The content is still flying here. Without a stop it would cover far more than 40 in the next
  // 0.2 seconds.
  Send(Kind::FingerDown, {50, 50});
  Send(Kind::FingerUp, {50, 50});
  Advance(0.2);
  EXPECT_NEAR(content->AnchoredPosition().y, after, 40) << "a touch stops it";
}

TEST_F(ScrollViewTest, PullsBackFromItsEnds) {
  Send(Kind::FingerDown, {50, 90});
  Send(Kind::FingerMoved, {50, 80});
  // The content is at its top already, so pulling it down goes past the end. The finger goes 60
  // further, and the content must lag behind that.
  Send(Kind::FingerMoved, {50, 20});
  const float pulled = content->AnchoredPosition().y;
  EXPECT_LT(pulled, -10);
  EXPECT_GT(pulled, -60) << "ever harder to pull";
  Send(Kind::FingerUp, {50, 20});
  Advance(1.5);
  EXPECT_NEAR(content->AnchoredPosition().y, 0, 0.1f);
  // A hundred turns are more than enough to reach the bottom, and the wheel must stop exactly
  // there: 1100 - 100 is 1000.
  for (int i = 0; i < 100; ++i) Send(Kind::Wheel, {50, 50}, {0, -1});
  EXPECT_NEAR(content->AnchoredPosition().y, 1000, 0.1f);
}

TEST_F(ScrollViewTest, AnswersAsItIsShaped) {
  scroll->SetFeel({.movement = ScrollMovement::Clamped, .hasInertia = false});
  // The finger goes up by 70, but the part before the drag began is lost, so the test just asks
  // for more than 40.
  Drag({50, 20}, {50, 90});
  const float dragged = content->AnchoredPosition().y;
  EXPECT_GT(dragged, 40);
  Advance(0.5);
  EXPECT_FLOAT_EQ(content->AnchoredPosition().y, dragged) << "stays where it was left";
  Drag({50, 10}, {50, -500});
  EXPECT_FLOAT_EQ(content->AnchoredPosition().y, 0) << "stops at its end";

  // Content that is added above the window while a finger holds it.
  Send(Kind::FingerDown, {50, 20});
  Send(Kind::FingerMoved, {50, 40});
  // The drag must take over the shift: 5 pixels more lead to 305. A drag that still counted from
  // its old start would throw the content back to 5.
  scroll->Shift({0, 300});
  Send(Kind::FingerMoved, {50, 45});
  EXPECT_FLOAT_EQ(content->AnchoredPosition().y, 305);
}

TEST_F(ScrollViewTest, SetsAndReportsThePosition) {
  auto& scrollbar = Add<Scrollbar>(*canvas, {210, 0, 10, 100});
  auto& handle = CreateRectangle("Handle", &scrollbar.Object());
  scrollbar.SetHandle(handle);
  scroll->SetScrollbar(Axis::Vertical, scrollbar, ScrollbarVisibility::AutoHide);
  Vector2 reported;
  scroll->Changed.Add([&](Vector2 p_position) { reported = p_position; });
  // Position 0.25 means that a quarter of the way is left below: 0.75 * 1000 is 750.
  scroll->SetNormalizedPosition(Axis::Vertical, 0.25f);
  EXPECT_NEAR(content->AnchoredPosition().y, 750, 0.01f);
  Frame();
  EXPECT_NEAR(reported.y, 0.25f, 0.001f);
  EXPECT_NEAR(scrollbar.Value(), 0.25f, 0.001f);
  EXPECT_NEAR(scrollbar.HandleSize(), 100 / 1100.0f, 0.001f);
  // The scrollbar works in the other direction too: its value of 1 takes the content to the top.
  scrollbar.SetValue(1);
  EXPECT_NEAR(content->AnchoredPosition().y, 0, 0.01f);
  // Nothing to scroll, nothing to drag.
  content->SetSizeDelta({0, 50});
  Advance(0.1);
  EXPECT_FALSE(scrollbar.Object().IsActive());
  Drag({50, 20}, {50, 80});
  Advance(1);
  EXPECT_NEAR(content->AnchoredPosition().y, 0, 0.1f);
}

TEST_F(ScrollViewTest, ScrollbarsStandBesideTheViewportWhileTheyAreNeeded) {
  auto& viewport = CreateRectangle("Viewport", &scroll->Object());
  // The viewport keeps its upper left corner when it shrinks, so room comes free at the right and
  // at the bottom, where the bars stand.
  viewport.SetPivot({0, 1});
  content->Object().SetParent(&viewport.Object());
  scroll->SetViewport(viewport);
  scroll->SetAxes(true, true);
  // Puts a bar on the edge of the view itself, not in the viewport, which would shrink along with
  // it. The pivot matches the anchor: upper right for the upright bar, lower left for the level
  // one.
  const auto add = [&](Axis p_axis, Vector2 p_anchor, Vector2 p_size) -> const SceneObject& {
    auto& bar = CreateRectangle("Bar", &scroll->Object());
    bar.SetAnchors(p_anchor);
    bar.SetPivot({p_axis == Axis::Horizontal ? 0.0f : 1.0f, p_axis == Axis::Horizontal ? 0.0f : 1.0f});
    bar.SetSize(p_size);
    auto& scrollbar = bar.Object().AddComponent<Scrollbar>(p_axis);
    scroll->SetScrollbar(p_axis, scrollbar, ScrollbarVisibility::AutoHideAndExpandViewport);
    return bar.Object();
  };
  const SceneObject& upright = add(Axis::Vertical, {1, 1}, {10, 100});
  const SceneObject& level = add(Axis::Horizontal, {0, 0}, {200, 8});
  // The upright bar takes 10 of the width, the level one 8 of the height, and one can bring the
  // other: 300 by 95 is too wide, the level bar leaves 92, and 95 no longer fits. But 195 by 50
  // needs no bar, so its width is measured against 200 and not 190.
  const struct {
    Vector2 content;  // in a window of 200 by 100
    Vector2 viewport;
  } cases[] = {{{150, 50}, {200, 100}},  {{150, 1000}, {190, 100}}, {{300, 50}, {200, 92}},
               {{300, 1000}, {190, 92}}, {{300, 95}, {190, 92}},    {{195, 50}, {200, 100}}};
  // Anchored to a single point, the content keeps the size of its case while the viewport changes
  // its width.
  content->SetAnchors({0, 1});
  for (const auto& one : cases) {
    content->SetSize(one.content);
    Advance(0.1);
    EXPECT_EQ(viewport.Size(), one.viewport) << one.content.x << " by " << one.content.y;
    EXPECT_EQ(upright.IsActive(), one.viewport.x < 200);
    EXPECT_EQ(level.IsActive(), one.viewport.y < 100);
  }
}

TEST_F(InterfacePointerTest, DropdownsChooseFromAList) {
  auto& dropdown = Add<Dropdown>(*canvas, {100, 300, 200, 40});
  auto& caption = CreateElement<Label>("Caption", &dropdown.Object());
  dropdown.SetCaption(caption);
  dropdown.SetOptions({"Singles", "Doubles", "Mixed"});
  int chosen = -1;
  dropdown.Changed.Add([&](int p_value) { chosen = p_value; });
  EXPECT_EQ(caption.Text(), "Singles");
  Tap({150, 320});
  ASSERT_TRUE(dropdown.IsOpen());
  // The list opens below the control, whose lower edge is at 300. This point is 64 below it and
  // lies on the second option, index 1.
  Tap({150, 300 - 4 - 60});
  EXPECT_EQ(chosen, 1);
  EXPECT_EQ(caption.Text(), "Doubles");
  EXPECT_FALSE(dropdown.IsOpen());
  Tap({150, 320});
  Tap({900, 100});
  EXPECT_FALSE(dropdown.IsOpen()) << "a touch beside it closes it";
  EXPECT_EQ(dropdown.Value(), 1);
  // An index past the end becomes the last one, here 2. Without options the caption is emptied.
  dropdown.SetValue(99);
  EXPECT_EQ(dropdown.Value(), 2);
  dropdown.SetOptions({});
  EXPECT_EQ(caption.Text(), "");
}

TEST_F(InterfacePointerTest, InputFieldsTakeWhatIsTyped) {
  auto& field = Add<InputField>(*canvas, {0, 0, 200, 40});
  field.SetLabel(CreateElement<Label>("Text", &field.Object()));
  std::string submitted;
  field.Submitted.Add([&](const std::string& p_text) { submitted = p_text; });
  // Text and keys are separate events: typed text arrives as a whole string, while editing keys
  // come one at a time.
  const auto type = [&](const std::string& p_text) {
    WindowEvent event;
    event.kind = Kind::Text;
    event.text = p_text;
    Screen::Current().Received.Raise(event);
    Frame();
  };
  const auto press = [&](Key p_key) {
    WindowEvent event;
    event.kind = Kind::KeyDown;
    event.key = p_key;
    Screen::Current().Received.Raise(event);
    Frame();
  };
  // Nobody has touched the field yet, so this text goes nowhere.
  type("lost");
  EXPECT_EQ(field.Text(), "");
  Tap({50, 20});
  type("Śwą");
  // Removes a whole character, though it takes two bytes in UTF-8. After the step to the left the
  // mark stands between the first two letters, where the next text goes in.
  press(Key::Backspace);
  press(Key::Left);
  type("i ");
  EXPECT_EQ(field.Text(), "Śi w");
  // What an input method still works on is shown, but isn't yet there.
  const auto& label = *field.GetComponent<Rectangle>()->Object().GetComponentInTree<Label>();
  WindowEvent composition;
  composition.kind = Kind::Composition;
  composition.text = "pin";
  Screen::Current().Received.Raise(composition);
  Frame();
  EXPECT_EQ(field.Text(), "Śi w");
  // The unfinished text stands at the mark, before the last letter. The label shows the space as a
  // no-break space, while the field's own text keeps a plain one.
  EXPECT_EQ(label.Text(), "Śi\u00A0pinw");
  // An empty composition takes the unfinished text away, so Enter submits just what was typed.
  // Enter also ends the input, which is why the "x" is ignored.
  composition.text.clear();
  Screen::Current().Received.Raise(composition);
  press(Key::Enter);
  EXPECT_EQ(submitted, "Śi w");
  type("x");
  EXPECT_EQ(field.Text(), "Śi w");
}

TEST_F(InterfacePointerTest, ALongTextMovesAlongWithItsMark) {
  auto& field = Add<InputField>(*canvas, {100, 0, 200, 40});
  auto& label = CreateElement<Label>("Text", &field.Object());
  // The label keeps 10 free on both sides, so the visible text lies between x 110 and 290. The
  // mark has to stay within these bounds however long the text is.
  label.GetRectangle().Fill(10, 0, 10, 0);
  field.SetLabel(label);
  field.SetText("a name that is much longer than the field has room for");
  Tap({150, 20});
  const auto markAt = [&] { return label.Object().FindChild("Mark")->Position().x; };
  EXPECT_NEAR(markAt(), 290, 1) << "at the end";
  WindowEvent event;
  event.kind = Kind::KeyDown;
  event.key = Key::Home;
  Screen::Current().Received.Raise(event);
  Frame();
  EXPECT_NEAR(markAt(), 110, 1);
  // The field has one line, so the line break is dropped on pasting. The mark is still at the
  // start after Home, which puts the pasted text before the old one.
  Screen::Current().SetClipboard("two\nlines ");
  event.key = static_cast<Key>('V');
  event.control = true;
  Screen::Current().Received.Raise(event);
  Frame();
  EXPECT_TRUE(field.Text().starts_with("twolines a name"));
}

TEST_F(InterfacePointerTest, TheMouseEntersOnceWhateverItsButtonsDo) {
  auto& panel = Add<PointerTrigger>(*canvas, {0, 0, 100, 100});
  panel.GetComponent<Picture>()->SetTouchTarget(true);
  int entered = 0, exited = 0;
  panel.Entered.Add([&](const PointerEvent&) { ++entered; });
  panel.Exited.Add([&](const PointerEvent&) { ++exited; });
  // Unlike Send, this sets the mouse button and no finger.
  const auto send = [&](Kind p_kind, Vector2 p_position, int p_button = 0) {
    WindowEvent event;
    event.kind = p_kind;
    event.position = p_position;
    event.button = p_button;
    Screen::Current().Received.Raise(event);
    Frame();
  };
  send(Kind::MouseMoved, {50, 50});
  // Pressing and releasing another button over the panel is neither a new entry nor an exit, and
  // the press outside at the end changes nothing either.
  send(Kind::MouseDown, {50, 50}, 1);
  send(Kind::MouseUp, {50, 50}, 1);
  send(Kind::MouseMoved, {500, 50});
  send(Kind::MouseDown, {500, 50}, 1);
  EXPECT_EQ(std::pair(entered, exited), std::pair(1, 1));
}

TEST_F(InterfacePointerTest, ADragGoesOnAfterTheMouseLeftTheWindow) {
  auto& panel = Add<PointerTrigger>(*canvas, {0, 0, 1000, 500});
  panel.GetComponent<Picture>()->SetTouchTarget(true);
  Vector2 way;
  panel.Dragged.Add([&](const PointerEvent& p_event) { way += p_event.delta; });
  Send(Kind::MouseDown, {500, 100});
  Send(Kind::MouseMoved, {900, 100});
  Send(Kind::MouseLeft, {});
  // The way is 400 to the right and then 100 back, 300 in all. Had the drag ended when the mouse
  // left, 400 would remain.
  Send(Kind::MouseMoved, {800, 100});
  EXPECT_EQ(way, Vector2(300, 0));
}

TEST_F(InterfacePointerTest, DebugPanelsAreDescribedInEveryFrame) {
  auto& panel = SceneObject::Create("Tool").AddComponent<DebugPanel>();
  int clicks = 0;
  bool isOpen = true;
  float gap = 10;
  // The panel keeps no controls between descriptions: the code names them anew, and a call returns
  // what happened to its control. What isn't named is gone, as the slider's row is once isOpen is
  // false.
  const auto describe = [&] {
    panel.Begin({0, 100});
    panel.Fill({0, 0, 100, 50}, Color::White());
    if (panel.Button("Toggle", 150)) {
      ++clicks;
      isOpen = !isOpen;
    }
    if (isOpen) {
      panel.BeginRow();
      panel.Text("Gap", 100);
      gap = panel.Slider(gap, 0, 100, 200);
      panel.EndRow();
    }
    panel.End();
  };
  // The panel must have been described once before a tap can find anything on it.
  describe();
  const auto tapAndDescribe = [&](Vector2 p_fromTop) {
    // The panel measures from the top and events from the bottom, so y is turned round. The tap is
    // answered by the description that follows it.
    Tap({p_fromTop.x, 500 - p_fromTop.y});
    describe();
  };
  tapAndDescribe({204, 100 + 23 + 10});
  EXPECT_NEAR(gap, 50, 1);
  tapAndDescribe({50, 110});
  EXPECT_EQ(clicks, 1);
  // A click is reported once; describing the panel again without a new tap must not repeat it.
  describe();
  EXPECT_EQ(clicks, 1);
  tapAndDescribe({150, 100 + 23 + 10});
  EXPECT_NEAR(gap, 50, 1) << "the slider is gone";
}

TEST_F(InterfacePointerTest, PanelsInTheSceneAreTouchedThroughTheCamera) {
  auto& eye = SceneObject::Create("Camera");
  eye.SetTag("MainCamera");
  eye.SetPosition({0, 0, -10});
  eye.AddComponent<Camera>();
  auto& board = SceneObject::Create("Board");
  board.AddComponent<Canvas>(CanvasSpace::World);
  // At a hundredth of its size, the board of 200 by 100 is 2 by 1 in the scene, centred where the
  // camera looks.
  board.SetLocalScale({0.01f, 0.01f, 0.01f});
  board.FindComponent<Rectangle>()->SetSize({200, 100});
  int clicks = 0;
  Add<Button>(board, {0, 0, 200, 100}).Clicked.Add([&] { ++clicks; });
  Tap({500, 250});
  EXPECT_EQ(clicks, 1);
  Tap({650, 250});
  EXPECT_EQ(clicks, 1);
  // The board now reaches from x 0.5 to 2.5 in the scene, so a touch right of the middle finds it.
  board.SetPosition({1.5f, 0, 0});
  Tap({565, 250});
  EXPECT_EQ(clicks, 2);
  int front = 0;
  Add<Button>(*canvas, {0, 0, 1000, 500}).Clicked.Add([&] { ++front; });
  Tap({565, 250});
  EXPECT_EQ(std::pair(clicks, front), std::pair(2, 1)) << "the screen lies in front of the scene";
}

TEST_F(InterfacePointerTest, AListOpensInFrontOfItsBoard) {
  auto& eye = SceneObject::Create("Camera");
  eye.SetTag("MainCamera");
  eye.SetPosition({0.3f, 0.2f, -10});
  eye.AddComponent<Camera>();
  auto& board = SceneObject::Create("Board");
  board.AddComponent<Canvas>(CanvasSpace::World);
  board.SetLocalScale({0.01f, 0.01f, 0.01f});
  board.SetLocalEulerAngles({20, 30, 0});
  board.FindComponent<Rectangle>()->SetSize({400, 400});
  int behind = 0;
  // Fifteen buttons fill the board from 0 to 300, just below the dropdown. The open list covers
  // them, so a touch that goes past it would be counted here.
  for (float y = 0; y < 300; y += 20) Add<Button>(board, {0, y, 400, 20}).Clicked.Add([&] { ++behind; });
  auto& dropdown = Add<Dropdown>(board, {0, 300, 400, 40});
  dropdown.SetOptions({"0", "1", "2", "3", "4", "5", "6"});
  // The board turns a little for each option, from 48 degrees down to 30, so the list has to be
  // hit from a different angle each time.
  for (int option = 6; option >= 0; --option) {
    board.SetLocalEulerAngles({20, 30 + static_cast<float>(option) * 3, 0});
    dropdown.Open();
    // Board coordinates start in its middle, so the dropdown's lower edge at 300 has a y of 100.
    // Options are 40 apart and the first is aimed at 24 below the edge: option 2 is at 100 - 80 -
    // 24, which is -4.
    const Vector3 place =
        eye.FindComponent<Camera>()->WorldToScreen(board.ToWorld({0, 100 - 40 * static_cast<float>(option) - 24, 0}));
    Tap({place.x, place.y});
    EXPECT_EQ(dropdown.Value(), option);
  }
  EXPECT_EQ(behind, 0);
}

}  // namespace
}  // namespace orlax
