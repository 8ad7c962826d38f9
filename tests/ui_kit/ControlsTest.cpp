/*
 * Drives interface controls as a person would: fingers are put on a simulated window of 1000 by
 * 500, frames are stepped by hand, and places, texts and callbacks are compared. One fixture
 * supplies the canvas, the input and the gestures, and the fixtures for the drop-down and the
 * scroll view build their control on top of it from a Template. Input takes effect through frames,
 * so each touch or lift in the gestures is followed by one. Tests that load pictures ask a local
 * server and wait with AdvanceUntil, because the time of an answer isn't fixed.
 */
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Picture.h"
#include "engine/render/Texture.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "support/HttpTestServer.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"
#include "ui_kit/controls/AdaptiveSize.h"
#include "ui_kit/controls/CustomDropdown.h"
#include "ui_kit/controls/DragToHideController.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/controls/MaxValueLayoutGroup.h"
#include "ui_kit/controls/ScrollViewHelper.h"
#include "ui_kit/controls/SlidingObject.h"
#include "ui_kit/controls/UXInput.h"
#include "ui_kit/offered/AnimationTool.h"
#include "ui_kit/offered/SafeAreaController.h"

namespace orlax {
namespace {

class ControlsTest : public TestWorld {
 public:
  ControlsTest() : canvas(SceneObject::Create("Canvas").AddComponent<Canvas>()) {
    Screen::Current().SetSize(1000, 500);
  }

  /// Touchable, and placed from the lower left corner of the screen.
  Picture& Add(const std::string& p_name, Vector2 p_corner, Vector2 p_size) {
    auto& picture = CreateElement<Picture>(p_name, &canvas.Object());
    picture.GetRectangle().SetAnchors({0, 0});
    picture.GetRectangle().SetPivot({0, 0});
    picture.GetRectangle().SetSize(p_size);
    picture.GetRectangle().SetAnchoredPosition(p_corner);
    picture.SetTouchTarget(true);
    return picture;
  }
  void Tap(Vector2 p_place) {
    // Press and release need a frame each; put into the same frame, the finger might never be seen
    // down.
    input.Touch(0, p_place);
    Frame();
    input.Lift(0);
    Frame();
  }
  void Drag(Vector2 p_from, Vector2 p_to, double p_seconds) {
    constexpr int steps = 10;
    // Eleven touches, at 0, 0.1 and so on up to 1 of the way, share the time evenly. A drag of 0.2
    // s therefore takes eleven frames of about 18 ms, and the lift comes in a frame of its own.
    for (int i = 0; i <= steps; ++i) {
      input.Touch(0, LerpUnclamped(p_from, p_to, static_cast<float>(i) / steps));
      Frame(p_seconds / (steps + 1));
    }
    input.Lift(0);
    Frame();
  }

  Canvas& canvas;
  WindowInput input;
};

/// Hangs from the upper edge of its parent.
Rectangle& AddColumn(SceneObject& p_parent) {
  auto& column = CreateRectangle("Content", &p_parent);
  // Anchored along the whole upper edge with the pivot on it, the column is as wide as its parent
  // and grows downwards when rows are added, so the first row stays in place.
  column.SetAnchors({0, 1}, {1, 1});
  column.SetPivot({0.5f, 1});
  column.SetSizeDelta({});
  column.Object().AddComponent<VerticalGroup>().SetStretchesChildren(true, false);
  return column;
}

// --- The drop-down

class DropdownTest : public ControlsTest {
 public:
  DropdownTest() {
    const Template<CustomDropdownItem> row("Item", [](SceneObject& p_root) -> CustomDropdownItem& {
      auto& item = p_root.AddComponent<CustomDropdownItem>();
      p_root.AddComponent<Picture>();
      p_root.AddComponent<LayoutElement>().SetPreferredHeight(30);
      item.Button = p_root.AddComponent<CustomHoverButton>();
      item.Label = CreateElement<Label>("Label", &p_root);
      item.Checkmark = CreateElement<Picture>("Mark", &p_root).Object();
      return item;
    });
    // Fills the screen and is made before the drop-down, so that it lies behind it and receives
    // the taps that miss. It becomes the button that closes the list.
    SceneObject& outside = Add("Outside", {0, 0}, {1000, 500}).Object();
    const Template<CustomDropdown> recipe("Dropdown", [&](SceneObject& p_root) -> CustomDropdown& {
      auto& made = p_root.AddComponent<CustomDropdown>();
      p_root.AddComponent<Picture>();
      made._Trigger = p_root.AddComponent<CustomHoverButton>();
      made._Caption = CreateElement<Label>("Caption", &p_root);
      auto& panel = CreateRectangle("Panel", &p_root);
      // A canvas of its own with a higher order draws the open list above its surroundings. The
      // anchors put it on the lower edge of the drop-down, over its full width.
      panel.Object().AddComponent<Canvas>().SetSortingOrder(5);
      panel.SetAnchors({0, 0}, {1, 0});
      panel.SetSizeDelta({});
      made._Panel = panel.Object();
      made._Content = AddColumn(panel.Object());
      made._Content->Object().AddComponent<CanvasGroup>();
      made._ClickOutsideToCloseBtn = outside.AddComponent<Button>();
      made._ItemTemplate = row;
      return made;
    });
    dropdown = recipe.Make(&canvas.Object());
    auto& place = *dropdown->GetComponent<Rectangle>();
    place.SetAnchors({0, 0});
    place.SetSize({200, 40});
    // With a height of 40 the lower edge is at 420 - 20 = 400. Rows are 30 high, so the middle of
    // row 2 is at 400 - 75 = 325.
    place.SetAnchoredPosition({200, 420});  // its middle; the list begins at a height of 400
    dropdown->onValueChanged.Add([this](int p_value) { chosen.push_back(p_value); });
    dropdown->AddOptions({"All sets", "Set 1", "Set 2"});
  }
  /// The middle of a row of the open list.
  static Vector2 Row(int p_index) { return {200, 400 - 30 * (static_cast<float>(p_index) + 0.5f)}; }

  Ref<CustomDropdown> dropdown;
  std::vector<int> chosen;
};

TEST_F(DropdownTest, ATapOnARowChoosesIt) {
  Tap({200, 420});
  // Gives the list time to open fully; before that the rows need not be where Row() expects them.
  Advance(0.6);
  Tap(Row(2));
  EXPECT_EQ(chosen, std::vector{2});
  EXPECT_EQ(dropdown->_Caption->Text(), "Set 2");
  EXPECT_FALSE(dropdown->IsOpen());
  // Tapped without waiting, this row is still on the screen but must not take the tap, or one
  // opening could give two choices.
  Tap(Row(1));
  EXPECT_EQ(chosen.size(), 1u) << "the list is closing";
  Advance(0.6);

  Tap({200, 420});
  Advance(0.6);
  Tap(Row(2));
  EXPECT_TRUE(dropdown->IsOpen()) << "the present choice can't be chosen again";
  Tap({800, 100});
  EXPECT_FALSE(dropdown->IsOpen()) << "a tap elsewhere closes it";
  EXPECT_EQ(chosen.size(), 1u);
}

TEST_F(DropdownTest, KeepsAValidChoice) {
  // With three options the valid values are 0 to 2: 7 becomes 2 and -1 becomes 0. The second 1
  // changes nothing and so adds no entry to the list of choices.
  const struct { int wanted, value; } cases[] = {{7, 2}, {-1, 0}, {1, 1}, {1, 1}};
  for (const auto& one : cases) {
    dropdown->SetValue(one.wanted);
    EXPECT_EQ(dropdown->Value(), one.value);
  }
  EXPECT_EQ(chosen, (std::vector{2, 0, 1})) << "told only of changes";
  dropdown->SetValueWithoutNotify(2);
  EXPECT_EQ(chosen.size(), 3u);

  dropdown->Show();
  // The options are taken away while the list is open; this empties the caption, and a list
  // without options refuses to open.
  dropdown->ClearOptions();
  EXPECT_EQ(dropdown->_Caption->Text(), "");
  dropdown->Show();
  EXPECT_FALSE(dropdown->IsOpen()) << "there is nothing to choose";
  dropdown->AddOptions({"All sets", "Set 1"});
  dropdown->Show();
  Advance(0.6);
  EXPECT_NEAR(dropdown->_Content->Height(), 60, 0.01f);
  // Two rows of 30 make the height of 60. The third row from the earlier opening still exists and
  // is only switched off, so it must not add to the height.
  EXPECT_EQ(dropdown->GetComponent<CustomDropdown>()->_Content->Object().Child(2).IsActive(), false);
}

// --- Scrolling by itself

class ScrollViewHelperTest : public ControlsTest {
 public:
  /// Ten rows of 100 units, 10 apart, in a window of 300.
  ScrollViewHelperTest() : view(Add("View", {100, 100}, {200, 300})) {
    const Template<ScrollViewHelper> recipe("Scroll", [&](SceneObject& p_root) -> ScrollViewHelper& {
      p_root.AddComponent<Picture>().SetTouchTarget(true);
      auto& content = AddColumn(p_root);
      content.GetComponent<VerticalGroup>()->SetSpacing(10);
      content.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
      // Ten rows of 100 with nine gaps of 10 are 1090 high. In a window of 300 the list can scroll
      // by 790 at most, and row n begins 110 times n below its top.
      for (int i = 0; i < 10; ++i) {
        auto& row = CreateRectangle("Row", &content.Object());
        row.Object().AddComponent<LayoutElement>().SetPreferredHeight(100);
        rows.push_back(&row);
      }
      p_root.AddComponent<ScrollView>().SetContent(content);
      return p_root.AddComponent<ScrollViewHelper>();
    });
    helper = recipe.Make(&view.Object());
    helper->GetComponent<Rectangle>()->Fill();
    Frame();
  }
  /// From the window's upper edge down to the row's.
  float TopOf(int p_row) const { return 400 - rows[static_cast<std::size_t>(p_row)]->WorldCorners()[1].y; }

  Picture& view;
  Ref<ScrollViewHelper> helper;
  std::vector<Rectangle*> rows;
};

TEST_F(ScrollViewHelperTest, BringsARowIntoViewAsFarAsNeeded) {
  const struct {
    int row;
    float top;
    const char* why;
  } cases[] = {{1, 110, "it is there already"},     {4, 190, "comes up from below, with a gap under it"},
               {3, 80, "stands there whole"},       {1, 10, "comes down from above"},
               {9, 200, "the last one has no gap"}, {0, 0, "nor has the first"}};
  // Each case starts where the one before has stopped. Row 4 begins at 440 and must end 10 above
  // the lower edge, so its top goes to 300 - 10 - 100 = 190 and the list stands at 250. Row 3 is
  // then at 330 - 250 = 80 and needs no move. Row 9 stops at 990 - 790 = 200, the end of the list.
  for (const auto& one : cases) {
    helper->CenterScrollViewAnimation(*rows[static_cast<std::size_t>(one.row)]);
    Advance(0.5);
    EXPECT_NEAR(TopOf(one.row), one.top, 0.1f) << "row " << one.row << " " << one.why;
  }
}

TEST_F(ScrollViewHelperTest, TheLatestWishCounts) {
  helper->CenterScrollViewAnimation(*rows[9]);
  Advance(0.1);
  helper->CenterScrollViewAnimationNew(*rows[5], true);
  Advance(0.5);
  // A row of 100 in the middle of a window of 300 leaves 100 above it. The first animation was
  // under way and must not pull the list on to row 9.
  EXPECT_NEAR(TopOf(5), 100, 0.1f) << "in the middle";

  int done = 0;
  helper->MaxScrollAnimation(ScrollViewHelper::ScrollDirection::Down, 0.3f, [&] { ++done; });
  Advance(0.4);
  EXPECT_NEAR(TopOf(9), 200, 0.1f);
  EXPECT_EQ(done, 1);

  // To a place from another one, whatever is shown now.
  helper->DefinedScrollAnimation(0.3f, {0, 220}, {0, 110}, [&] { ++done; });
  // The target comes before the start in the arguments: the list jumps to 110 at once, where row 1
  // begins, and then moves to 220, where row 2 begins.
  EXPECT_NEAR(TopOf(1), 0, 0.1f);
  Advance(0.4);
  EXPECT_NEAR(TopOf(2), 0, 0.1f);
  EXPECT_EQ(done, 2);

  // A finger is stronger than any of them.
  helper->MaxScrollAnimation(ScrollViewHelper::ScrollDirection::Up, 1, [&] { ++done; });
  Advance(0.1);
  int drags = 0;
  helper->OnDragEvent.Add([&] { ++drags; });
  input.Touch(0, {150, 200});
  Frame();
  // The first touch is only a press; moving 40 units turns it into a drag. The finger stays down
  // during the wait that follows.
  input.Touch(0, {150, 240});
  Frame();
  EXPECT_EQ(drags, 1);
  Advance(1.5);
  EXPECT_GT(TopOf(9), -700) << "it stopped on its way";
  // An animation that a finger has stopped doesn't tell its callback, so code that waits for the
  // end must not count on hearing of it.
  EXPECT_EQ(done, 2);
}

TEST_F(ControlsTest, ANudgeBeginsOnItsOwnSide) {
  auto& view = Add("View", {0, 0}, {100, 100});
  auto& content = CreateRectangle("Content", &view.Object());
  content.SetSize({300, 300});
  auto& scroll = view.Object().AddComponent<ScrollView>();
  scroll.SetContent(content);
  auto& helper = view.Object().AddComponent<ScrollViewHelper>();
  using enum ScrollViewHelper::ScrollDirection;
  const struct {
    ScrollViewHelper::ScrollDirection direction;
    Vector2 start;
  } cases[] = {{Up, {0, -2}}, {Down, {0, 2}}, {Left, {-2, 0}}, {Right, {2, 0}}};
  for (const auto& [direction, start] : cases) {
    const bool isLevel = direction == Left || direction == Right;
    // Only the axis of the nudge is free, as in a list that scrolls one way.
    scroll.SetAxes(isLevel, !isLevel);
    helper.LittleScrollAnimation(direction, 0.1f);
    // The content jumps 2 units to one side at once and then slides back to where it was; a nudge
    // never changes the place in the list.
    EXPECT_EQ(content.AnchoredPosition(), start);
    Advance(0.2);
    EXPECT_EQ(content.AnchoredPosition(), Vector2());
  }
}

// --- The safe area

class SafeAreaTest : public ControlsTest {
 public:
  static std::string Corners(const Rectangle& p_element) {
    const auto corners = p_element.WorldCorners();
    std::string text;
    // Left, bottom, right, top, in whole pixels. On a mirrored canvas the first corner may be the
    // right one, so the smaller x is taken as left.
    for (const float value :
         {std::min(corners[0].x, corners[2].x), corners[0].y, std::max(corners[0].x, corners[2].x), corners[2].y}) {
      text += std::to_string(static_cast<int>(std::lround(value))) + " ";
    }
    return text;
  }
};

TEST_F(SafeAreaTest, KeepsAwayFromNotchesOnBothSides) {
  auto& safe = CreateRectangle("Safe", &canvas.Object());
  safe.SetSizeDelta({});
  auto& left = CreateRectangle("Left", &canvas.Object());
  left.SetSizeDelta({});
  // This rectangle is given the strip that the safe area leaves free on the left: 0 to 100 with a
  // notch there, and no width at all without one.
  safe.Object().AddComponent<SafeArea>()._OutsideSafeAreaLeft = left;
  auto& only = CreateRectangle("Bottom only", &canvas.Object());
  only.SetSizeDelta({});
  // The sides not named keep their default, so only the lower margin counts and the result is the
  // same in all four cases.
  only.Object().AddComponent<SafeArea>(SafeSides{.left = false, .right = false, .up = false});
  const struct {
    float left, right;
    bool mirrored;
    const char* safe;
    const char* panel;
  } cases[] = {{0.1f, 0, false, "100 25 1000 500 ", "0 0 100 500 "},
               {0, 0.1f, false, "0 25 900 500 ", "0 0 0 500 "},
               {0.1f, 0, true, "100 25 1000 500 ", "0 0 100 500 "},
               {0, 0.1f, true, "0 25 900 500 ", "0 0 0 500 "}};
  // Margins are fractions of the screen: 0.1 of 1000 is 100 and 0.05 of 500 is 25. Mirroring must
  // not swap the sides, because a notch stays where it is on the device.
  for (const auto& one : cases) {
    canvas.SetMirrored(one.mirrored);
    Screen::Current().SetSafeMargins(one.left, 0.05f, one.right, 0);
    Frame();
    EXPECT_EQ(Corners(safe), one.safe) << one.left << " " << one.mirrored;
    EXPECT_EQ(Corners(left), one.panel) << one.left << " " << one.mirrored;
    EXPECT_EQ(Corners(only), "0 25 1000 500 ");
  }
}

TEST_F(SafeAreaTest, WaitsUntilThePhoneIsTurned) {
  Screen::Current().SetSize(500, 1000);
  Screen::Current().SetSafeMargins(0, 0.1f, 0, 0);
  std::vector<Vector2> told;
  SafeAreaController::OnSafeAreaChanged().OnValueChanged.AddListener(
      canvas, [&](const SafeCorners&, const SafeCorners& p_corners) { told.push_back(p_corners.min); });
  canvas.Object().AddComponent<SafeAreaController>();
  Advance(2.5);
  // Held upright, the screen has a lower margin of 0.1, yet nothing is told however long it lasts.
  EXPECT_TRUE(told.empty());
  Screen::Current().SetSafeMargins(0.1f, 0, 0, 0);
  Screen::Current().SetSize(1000, 500);
  Advance(1.1);
  // Margins and size are changed one after the other, but listeners hear of it once, with the
  // values for the turned screen.
  EXPECT_EQ(told, (std::vector<Vector2>{{0.1f, 0}}));
}

// --- Small things

TEST_F(ControlsTest, AnAnimationMayBeginInTheCallbackOfTheLast) {
  auto& group = canvas.Object().AddComponent<CanvasGroup>();
  auto& tool = canvas.Object().AddComponent<AlphaAnimationTool>();
  tool.Init(group, Curve::Line(), 0.1f);
  std::string done;
  tool.StartAnim(0, 1, [&] {
    done += "shown ";
    // The tool must have finished with the first animation before it calls back. If it cleaned up
    // afterwards, it would end the animation that starts here.
    tool.StartAnim(1, 0.5f, [&] { done += "dimmed "; });
  });
  Frame();
  // The first frame shows the start value itself, so a group that was visible doesn't flash before
  // it fades in.
  EXPECT_EQ(group.Alpha(), 0);
  Advance(0.15);
  EXPECT_EQ(done, "shown ");
  Advance(0.15);
  EXPECT_EQ(done, "shown dimmed ");
  EXPECT_EQ(group.Alpha(), 0.5f);

  // Started twice, it tells both.
  tool.StartAnim(0, 1, [&] { done += "first "; });
  tool.StartAnim(
      0, 1, [&] { done += "second "; }, 0);
  Advance(0.1);
  // The second start replaces the animation but not the waiting callback; both are told, in the
  // order in which they were given.
  EXPECT_EQ(done, "shown dimmed first second ");
}

TEST_F(ControlsTest, APanelDraggedFarEnoughGoes) {
  auto& panel = Add("Panel", {600, 100}, {400, 200});
  auto& drag = panel.Object().AddComponent<DragToHideController>();
  drag._PivotTreshold = -0.3f;
  std::string told;
  drag.KeepEvent.Add([&] { told += "keep "; });
  drag.RemoveEvent.Add([&] { told += "remove "; });
  // The panel reaches from 600 to 1000, the right edge of the screen, so outwards is to the right.
  // A drag to the left leaves it in place and still ends with a keep.
  Drag({700, 200}, {600, 200}, 0.3);
  EXPECT_NEAR(panel.GetRectangle().WorldCorners()[0].x, 600, 0.01f) << "it only goes outwards";
  Drag({700, 200}, {780, 200}, 0.3);
  EXPECT_NEAR(panel.GetRectangle().WorldCorners()[0].x, 680, 0.01f) << "it follows the finger";
  // The 80 units before were not enough for the threshold; this drag of 100 is, and the panel is
  // told to go.
  Drag({750, 200}, {850, 200}, 0.3);
  EXPECT_EQ(told, "keep keep remove ");
}

TEST_F(ControlsTest, TellsTouchesApart) {
  auto& panel = Add("Panel", {0, 0}, {1000, 500}).Object();
  std::string told;
  const auto note = [&](const char* p_what) { return [&told, p_what] { told += p_what; }; };
  auto& swipe = panel.AddComponent<SwipableObject>();
  swipe.SwipeLeftEvent.Add(note("left "));
  swipe.SwipeUpEvent.Add(note("up "));
  auto& input = panel.AddComponent<UXInput>();
  input.doubleClick.Add(note("double "));
  input.tenClick.Add(note("ten "));
  const auto expect = [&](const char* p_expected) {
    // Takes the notes out while comparing, so each gesture is judged alone. The 2 s afterwards
    // keep the next taps from being counted together with these.
    EXPECT_EQ(std::exchange(told, {}), p_expected);
    Advance(2);
  };
  Drag({500, 200}, {300, 210}, 0.2);
  expect("left ");
  Drag({500, 200}, {510, 300}, 0.2);
  expect("up ");
  Drag({500, 200}, {300, 210}, 0.8);
  expect("");  // too slow
  Drag({500, 200}, {300, 400}, 0.2);
  expect("");  // neither way
  // The local input hides the fixture's member of the same name, so the finger needs this. It
  // stays down during the drag to make it a gesture of two.
  this->input.Touch(1, {10, 10});
  Drag({500, 200}, {300, 210}, 0.2);
  expect("");  // with two fingers
  this->input.Lift(1);
  Advance(1);
  Tap({500, 200});
  Advance(0.2);
  Tap({500, 200});
  expect("double ");
  Tap({500, 200});
  // A pause of 0.2 s between two taps makes a double click, one of 0.4 s no longer does.
  Advance(0.4);
  Tap({500, 200});
  expect("");
  for (int i = 0; i < 11; ++i) Tap({500, 200});
  // Each tap belongs to one pair, so ten taps give five doubles and not nine. The tenth completes
  // a pair first and the ten afterwards; the eleventh is left alone and says nothing.
  expect("double double double double double ten ");
}

TEST_F(ControlsTest, ALongTextStaysWithinItsLimits) {
  auto& label = CreateElement<Label>("Label", &canvas.Object());
  label.Object().AddComponent<MaxValueLayoutGroup>(Axis::Horizontal, 200);
  auto& fitter = label.Object().AddComponent<SizeFitter>();
  fitter.SetHorizontalFit(SizeFit::Preferred);
  label.SetText("Short");
  Frame();
  const float width = label.GetRectangle().Width();
  EXPECT_NEAR(width, label.PreferredWidth(), 0.01f);
  label.SetText("A text that needs a good deal more room than there is");
  Frame();
  EXPECT_LE(label.GetRectangle().Width(), 200);
  // The text isn't cut or shrunk at the limit of 200 but broken into more lines.
  EXPECT_GT(label.LineCount(), 2);
  label.SetText("Short");
  Frame();
  EXPECT_NEAR(label.GetRectangle().Width(), width, 0.01f) << "the limit doesn't stay";
}

TEST_F(ControlsTest, ButtonsAndPanelsGrowWhereThereIsRoom) {
  auto& checker = canvas.Object().AddComponent<ResolutionChecker>();
  Screen::Current().SetDensity(100);
  checker.CheckResolution();
  const auto& mainButton = Add("Main", {0, 0}, {1, 1}).GetRectangle();
  mainButton.Object().AddComponent<AdaptiveButtonSize>();
  const auto& wideButton = Add("Wide", {0, 0}, {90, 1}).GetRectangle();
  auto& wide = wideButton.Object().AddComponent<AdaptiveButtonSize>();
  wide.IsMainBtn = false;
  // The width of 90 must survive while the height follows the table. The main button starts at 1
  // by 1 and gets both sides.
  wide.ResizeInHeightOnly = true;
  const SceneObject& panel = Add("Panel", {0, 0}, {1, 1}).Object();
  panel.FindComponent<Rectangle>()->Object().AddComponent<AdaptiveRectScale>();
  Frame();
  const struct {
    int width;  // in pixels, 100 an inch
    float main, secondary, scale;
  } cases[] = {{500, 44, 36, 1}, {1000, 44, 36, 1}, {1500, 48, 40, 1.05f}, {2000, 48, 40, 1.1f}};
  // At 100 pixels an inch the widths are 5, 10, 15 and 20 inches; buttons change once between 10
  // and 15, panels grow on at 20. No frame runs after SetSize, so the new sizes must be there at
  // once.
  for (const auto& item : cases) {
    Screen::Current().SetSize(item.width, 500);
    EXPECT_EQ(mainButton.Size(), Vector2(item.main, item.main)) << item.width;
    EXPECT_EQ(wideButton.Size(), Vector2(90, item.secondary)) << item.width;
    EXPECT_EQ(panel.LocalScale(), Vector3(item.scale, item.scale, 1)) << item.width;
  }
}

TEST_F(ControlsTest, PicturesWaitUntilTheyCanBeSeen) {
  HttpTestServer server;
  TestFolder folder;
  // Gives the test a storage folder of its own, so its files don't mix with those of another run.
  Files::SetPersistentFolder(folder.path);
  canvas.Object().AddComponent<ImageLoader>();
  // The width of 3 serves as a mark: the texture's width later tells which picture is shown.
  const auto png = Image(3, 2).EncodePng();
  server.Answer("/photo", {.body = std::string(png.begin(), png.end())});
  Picture& photo = Add("Photo", {0, 0}, {100, 100});
  photo.Object().SetActive(false);
  std::vector<bool> loaded;
  auto& helper = ImageLoaderHelper::CreateImage(photo, server.Url("/first"));
  helper.OnImageLoaded.Add([&](bool p_isThere) { loaded.push_back(p_isThere); });
  helper.ChangeImage(server.Url("/photo"));
  Frame();
  // While the photo is inactive, neither address is asked for. Once it is active, the replaced
  // first one is never requested.
  EXPECT_TRUE(server.Requests().empty());
  photo.Object().SetActive(true);
  ASSERT_TRUE(AdvanceUntil([&] { return !loaded.empty(); }));
  EXPECT_EQ(photo.GetTexture()->Width(), 3);
  ASSERT_EQ(server.Requests().size(), 1u) << "only the last wish counts";

  helper.ChangePlayerImage("nobody");
  // An unknown player leaves the old picture in place and writes a log line, without raising the
  // event; the list of results grows only with the club below.
  EXPECT_EQ(CountLog("player id not in lineups"), 1);
  EXPECT_EQ(photo.GetTexture()->Width(), 3);
  helper.ChangeClubImage(true);
  ASSERT_TRUE(AdvanceUntil([&] { return loaded.size() == 2; }));
  EXPECT_EQ(loaded, (std::vector{true, false}));
  EXPECT_EQ(photo.GetTexture()->Width(), 128) << "a shape stands in for a club without a picture";

  std::string answered;
  // The same address is loaded twice into the same picture. If the first callback were kept, the
  // second round would add its word again and the final text would differ.
  for (const std::string who : {"first ", "second "}) {
    ImageLoaderHelper::LoadSponsorImage(photo, server.Url("/photo"), [&, who](bool) { answered += who; });
    ASSERT_TRUE(AdvanceUntil([&] { return answered.ends_with(who); }));
  }
  EXPECT_EQ(answered, "first second ") << "each hears of his own picture";
}

TEST_F(ControlsTest, APictureIsAsLargeAsItsPlaceNeedsIt) {
  HttpTestServer server;
  TestFolder folder;
  Files::SetPersistentFolder(folder.path);
  canvas.Object().AddComponent<ImageLoader>();
  for (int size = 1; size <= 3; ++size) {  // is as many pixels wide here
    const auto png = Image(size, 1).EncodePng();
    server.Answer("/" + std::to_string(size), {.body = std::string(png.begin(), png.end())});
  }
  const auto images = [&](std::initializer_list<int> p_sizes) {
    // The type id is 1, the same number that is given to CreateImage below. Each resource has its
    // size as its id and as its address, so the server's picture shows which one was picked.
    match::Image image{.resources = {}, .type = {.id = 1, .name = ""}};
    for (const int size : p_sizes) {
      image.resources.push_back({{.id = size, .name = ""}, server.Url("/" + std::to_string(size))});
    }
    return std::vector{image};
  };
  // Places of 24, 200 and 400 want sizes 1, 2 and 3, whatever the order of the list. Where the
  // wanted size is missing, the nearest one there is stands in: 2 for the small place, and 2 or
  // even 1 for the largest.
  const struct {
    float width;
    std::vector<match::Image> images;
    int shown;
  } cases[] = {{24, images({1, 2, 3}), 1},  {24, images({3, 2, 1}), 1}, {200, images({1, 2, 3}), 2},
               {400, images({1, 2, 3}), 3}, {24, images({3, 2}), 2},    {400, images({1, 2}), 2},
               {400, images({1}), 1}};
  for (const auto& item : cases) {
    Picture& photo = Add("Photo", {0, 0}, {item.width, item.width});
    bool isLoaded = false;
    ImageLoaderHelper::CreateImage(photo, item.images, 1).OnImageLoaded.Add([&](bool) { isLoaded = true; });
    ASSERT_TRUE(AdvanceUntil([&] { return isLoaded; }));
    EXPECT_EQ(photo.GetTexture()->Width(), item.shown) << "in a place of " << item.width;
    photo.Object().Destroy();
  }
}

TEST_F(ControlsTest, ACrestFollowsItsCorrection) {
  // Hands out a model that the test can change from outside, as a correction during a match would.
  struct Match final : ITwoTeamsMatchInfosController {
    const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &infos; }
    match::TwoTeamsMatchInfosModel infos;
  };
  HttpTestServer server;
  TestFolder folder;
  Files::SetPersistentFolder(folder.path);
  canvas.Object().AddComponent<ImageLoader>();
  const auto match = std::make_shared<Match>();
  auto& teams = TwoTeamsStaticMatchInfosController::Current();
  teams.SetChildModelController(match);
  Picture& crest = Add("Crest", {0, 0}, {24, 24});
  for (const int width : {1, 2}) {
    const auto png = Image(width, 1).EncodePng();
    const std::string path = "/" + std::to_string(width);
    server.Answer(path, {.body = std::string(png.begin(), png.end())});
    match->infos.home.images = {{.resources = {{.size = {}, .url = server.Url(path)}}, .type = {}}};
    // The crest is set up only in the first round. In the second, TeamsChanged alone must make it
    // read the new address and load the picture that is 2 wide.
    if (width == 1) ImageLoaderHelper::CreateClubImage(crest, true);
    teams.TeamsChanged.Raise();
    EXPECT_TRUE(AdvanceUntil([&] { return crest.GetTexture()->Width() == width; }));
  }
}

}  // namespace
}  // namespace orlax
