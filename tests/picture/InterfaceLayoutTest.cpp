/*
 * Checks where interface elements end up and how large they become, in numbers and without looking
 * at pixels. The fixture puts one canvas on a screen of 1000 by 500, Add hangs elements into it,
 * and On reads their place back from the world corners. Anchors, pivots and offsets take effect
 * within the call that sets them, so those tests read at once. Groups and size fitters work in the
 * layout of a frame, so their tests call Frame or Layout::RebuildNow before they read.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Picture.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

namespace orlax {

// GoogleTest finds this through the namespace of its argument, so it must stand in orlax itself;
// within the unnamed namespace below it wouldn't be found when a comparison fails.
static void PrintTo(const Rect& p_rect, std::ostream* p_stream) {
  *p_stream << p_rect.x << ", " << p_rect.y << ", " << p_rect.width << " x " << p_rect.height;
}

namespace {

class InterfaceLayoutTest : public TestWorld {
 public:
  InterfaceLayoutTest() {
    Screen::Current().SetSize(1000, 500);
    canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
  }

  Rectangle& Add(SceneObject& p_parent, Vector2 p_size = {100, 50}) {
    Rectangle& rectangle = CreateRectangle("Element", &p_parent);
    rectangle.SetSize(p_size);
    return rectangle;
  }
  /// Where an element lies, from the lower left corner of the screen.
  static Rect On(const Rectangle& p_rectangle) {
    // Corners 0 and 2 are the lower left and the upper right, so their difference is the size as
    // long as nothing is turned.
    const auto corners = p_rectangle.WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }

  Ref<SceneObject> canvas;
};

TEST_F(InterfaceLayoutTest, AnchorsPivotsAndOffsets) {
  struct Case {
    const char* name;
    Vector2 anchorMin, anchorMax, pivot, position, delta;
    Rect expected;
  };
  // The delta adds to what the anchors span: in the third case 1000 - 40 = 960, centred on 500 and
  // thus starting at 20. In the second the upper right corner lies at (1000 - 10, 500 - 20), and
  // the rectangle starts 100 and 50 before that, at (890, 430).
  const Case cases[] = {
      {"in the middle", {.5f, .5f}, {.5f, .5f}, {.5f, .5f}, {0, 0}, {100, 50}, {450, 225, 100, 50}},
      {"in the upper right corner", {1, 1}, {1, 1}, {1, 1}, {-10, -20}, {100, 50}, {890, 430, 100, 50}},
      {"stretched along the bottom", {0, 0}, {1, 0}, {.5f, 0}, {0, 10}, {-40, 30}, {20, 10, 960, 30}},
      {"covers a quarter", {.5f, .5f}, {1, 1}, {0, 0}, {0, 0}, {0, 0}, {500, 250, 500, 250}},
  };
  Rectangle& element = Add(*canvas);
  for (const Case& item : cases) {
    element.SetAnchors(item.anchorMin, item.anchorMax);
    element.SetPivot(item.pivot);
    element.SetAnchoredPosition(item.position);
    element.SetSizeDelta(item.delta);
    EXPECT_EQ(On(element), item.expected) << item.name;

    // Its own offsets put it where it is.
    const Vector2 low = element.OffsetMin(), high = element.OffsetMax();
    // A wrong size comes first, so that the two offsets have to restore both place and size.
    element.SetSizeDelta({7, 7});
    element.SetOffsetMin(low);
    element.SetOffsetMax(high);
    EXPECT_EQ(On(element), item.expected) << item.name << ", by offsets";
  }
  element.SetSize({60, 40});
  EXPECT_EQ(element.Size(), Vector2(60, 40));
  // Left, top, right and bottom in this order: 1000 - 10 - 30 = 960 wide and 500 - 20 - 40 = 440
  // high, starting 40 above the bottom.
  element.Fill(10, 20, 30, 40);
  EXPECT_EQ(On(element), (Rect{10, 40, 960, 440}));
  element.SetInset(Edge::Right, 5, 80);
  EXPECT_EQ(On(element), (Rect{915, 40, 80, 440}));
}

TEST_F(InterfaceLayoutTest, ChildrenFollowTheirParentAtOnce) {
  Rectangle& panel = Add(*canvas, {400, 200});
  Rectangle& child = Add(panel.Object());
  // Filling keeps the margins of 10 through the later changes of the parent: 300 - 20 = 280, and
  // 100 - 20 = 80 in the other panel.
  child.Fill(10, 10, 10, 10);
  int resized = 0;
  child.Resized.Add([&] { ++resized; });
  panel.SetSize({300, 100});
  EXPECT_EQ(child.Size(), Vector2(280, 80));
  // The pivot stays at (500, 250), so the panel moves until its lower left corner lies there. The
  // child goes along without a new size, hence one notice in all.
  panel.SetPivot({0, 0});
  EXPECT_EQ(On(child), (Rect{510, 260, 280, 80}));
  EXPECT_EQ(resized, 1);
  Screen::Current().SetSize(2000, 1000);
  EXPECT_EQ(On(child), (Rect{1010, 510, 280, 80}));

  // The object's place and the rectangle's are the same thing.
  panel.Object().SetLocalPosition({-100, 0, 0});
  EXPECT_EQ(panel.AnchoredPosition(), Vector2(-100, 0));
  Rectangle& other = Add(*canvas, {100, 100});
  child.Object().SetParent(&other.Object());
  EXPECT_EQ(child.Size(), Vector2(80, 80));
}

struct GroupCase {
  const char* name;
  void (*setUp)(LinearGroup&);
  std::vector<Rect> expected;  // of three children that ask for 100, 50 and 30 units each way
};

TEST_F(InterfaceLayoutTest, LinearGroups) {
  // The panel is 400 by 200 and the wishes add up to 180, which leaves 220: half of it lies before
  // the row in the middle, all of it before the row at the right, and 220 / 3 goes to each child
  // when stretched. Heights count from below, so a child of 100 at the top starts at y = 100, or
  // at 200 - 6 - 100 = 94 with a padding of 6 above.
  const GroupCase cases[] = {
      {"from the upper left corner", [](LinearGroup&) {}, {{0, 100, 100, 100}, {100, 150, 50, 50}, {150, 170, 30, 30}}},
      {"spaced and padded",
       [](LinearGroup& p_group) {
         p_group.SetSpacing(10);
         p_group.SetPadding({5, 6, 7, 8});
       },
       {{5, 94, 100, 100}, {115, 144, 50, 50}, {175, 164, 30, 30}}},
      {"in the middle",
       [](LinearGroup& p_group) { p_group.SetChildAlignment(ChildAlignment::MiddleCentre); },
       {{110, 50, 100, 100}, {210, 75, 50, 50}, {260, 85, 30, 30}}},
      {"in the lower right corner",
       [](LinearGroup& p_group) { p_group.SetChildAlignment(ChildAlignment::LowerRight); },
       {{220, 0, 100, 100}, {320, 0, 50, 50}, {370, 0, 30, 30}}},
      {"stretched",
       [](LinearGroup& p_group) { p_group.SetStretchesChildren(true, true); },
       {{0, 0, 100 + 220 / 3.0f, 200}, {173.3333f, 0, 123.3333f, 200}, {296.6667f, 0, 103.3333f, 200}}},
      {"reversed",
       [](LinearGroup& p_group) { p_group.SetReversed(true); },
       {{80, 100, 100, 100}, {30, 150, 50, 50}, {0, 170, 30, 30}}},
      {"with sizes of their own",
       [](LinearGroup& p_group) { p_group.SetSizesChildren(false, false); },
       {{0, 180, 20, 20}, {20, 180, 20, 20}, {40, 180, 20, 20}}},
  };
  for (const GroupCase& item : cases) {
    Rectangle& panel = Add(*canvas, {400, 200});
    panel.SetAnchors({0, 0});
    panel.SetPivot({0, 0});
    auto& group = panel.Object().AddComponent<HorizontalGroup>();
    item.setUp(group);
    std::vector<Rectangle*> children;
    for (const float size : {100.0f, 50.0f, 30.0f}) {
      // Their own size of 20 differs from each wish, so the last case shows which of the two was
      // used.
      children.push_back(&Add(panel.Object(), {20, 20}));
      auto& wish = children.back()->Object().AddComponent<LayoutElement>();
      wish.SetPreferredWidth(size);
      wish.SetPreferredHeight(size);
    }
    Frame();
    for (std::size_t i = 0; i < children.size(); ++i) {
      const Rect place = On(*children[i]);
      const Rect& expected = item.expected[i];
      EXPECT_NEAR(place.x, expected.x, 0.01f) << item.name << i;
      EXPECT_NEAR(place.y, expected.y, 0.01f) << item.name << i;
      EXPECT_NEAR(place.width, expected.width, 0.01f) << item.name << i;
      EXPECT_NEAR(place.height, expected.height, 0.01f) << item.name << i;
    }
    panel.Object().DestroyNow();
  }
}

TEST_F(InterfaceLayoutTest, GroupsShrinkChildrenTowardTheirMinimum) {
  Rectangle& panel = Add(*canvas, {150, 100});
  panel.Object().AddComponent<HorizontalGroup>();
  Rectangle& first = Add(panel.Object());
  Rectangle& second = Add(panel.Object());
  auto& wish = first.Object().AddComponent<LayoutElement>();
  wish.SetMinWidth(100);
  wish.SetPreferredWidth(100);
  // The two want 200 in 150. The first can't go below its minimum of 100, so the second alone
  // gives up the missing 50.
  second.Object().AddComponent<LayoutElement>().SetPreferredWidth(100);
  Frame();
  EXPECT_FLOAT_EQ(first.Width(), 100);
  EXPECT_FLOAT_EQ(second.Width(), 50);
  wish.SetIgnoresLayout(true);
  Frame();
  EXPECT_FLOAT_EQ(second.Width(), 100);
}

TEST_F(InterfaceLayoutTest, Grids) {
  Rectangle& panel = Add(*canvas, {350, 300});
  panel.SetAnchors({0, 0});
  panel.SetPivot({0, 0});
  auto& grid = panel.Object().AddComponent<GridGroup>();
  grid.SetCellSize({100, 50});
  grid.SetSpacing({10, 20});
  std::vector<Rectangle*> cells;
  for (int i = 0; i < 5; ++i) cells.push_back(&Add(panel.Object()));
  // Three cells and two gaps take 320 of 350, and a fourth would need 430, so cell 3 opens the
  // second line at y = 300 - 50 - 20 - 50 = 180. Two lines need 50 + 20 + 50 = 120.
  Frame();
  EXPECT_EQ(On(*cells[2]), (Rect{220, 250, 100, 50}));
  EXPECT_EQ(On(*cells[3]), (Rect{0, 180, 100, 50}));
  EXPECT_FLOAT_EQ(LayoutSizeOf(panel, Axis::Vertical).preferred, 120);
  // The corner sets where counting begins, not where the block lies: three lines of two still fill
  // the upper left 210 by 190, from y = 110. Cell 0 is their lower right one, and cell 4 begins
  // the third line, 2 x 70 higher at 250.
  grid.SetStartCorner(GridCorner::LowerRight);
  grid.SetCellsPerLine(2);
  Frame();
  EXPECT_EQ(On(*cells[0]), (Rect{110, 110, 100, 50}));
  EXPECT_EQ(On(*cells[4]), (Rect{110, 250, 100, 50}));
}

TEST_F(InterfaceLayoutTest, PanelsGrowWithTheirTexts) {
  Rectangle& panel = Add(*canvas, {10, 10});
  auto& group = panel.Object().AddComponent<VerticalGroup>();
  group.SetPadding(20);
  panel.Object().AddComponent<SizeFitter>().SetHorizontalFit(SizeFit::Preferred);
  panel.GetComponent<SizeFitter>()->SetVerticalFit(SizeFit::Preferred);
  auto& label = CreateElement<Label>("Text", &panel.Object());
  label.SetText("Advantage");
  Frame();
  EXPECT_NEAR(panel.Width(), label.PreferredWidth() + 40, 0.01f);
  EXPECT_NEAR(panel.Height(), label.PreferredHeight() + 40, 0.01f);

  // Within the call, too.
  label.SetText("Advantage receiver");
  Layout::RebuildNow(panel);
  EXPECT_NEAR(panel.Width(), label.PreferredWidth() + 40, 0.01f);

  // Those who aren't there need no room, and hidden panels can be measured.
  auto& second = CreateElement<Label>("Second", &panel.Object());
  second.SetText("Game");
  Frame();
  const float withBoth = panel.Height();
  second.Object().SetActive(false);
  Frame();
  EXPECT_LT(panel.Height(), withBoth);
  panel.Object().SetActive(false);
  // The panel is hidden but its label counts as shown within it, so the rebuild measures both
  // texts.
  second.Object().SetActive(true);
  Layout::RebuildNow(panel);
  EXPECT_FLOAT_EQ(panel.Height(), withBoth);
}

TEST_F(InterfaceLayoutTest, ChangesReachOnlyTheGroupsThatTheyConcern) {
  Rectangle& list = Add(*canvas, {400, 400});
  list.Object().AddComponent<VerticalGroup>();
  std::vector<Label*> labels;
  for (int i = 0; i < 10; ++i) {
    Rectangle& row = Add(list.Object());
    row.Object().AddComponent<HorizontalGroup>();
    labels.push_back(&CreateElement<Label>("Name", &row.Object()));
    labels.back()->SetText("6");
    CreateElement<Label>("After", &row.Object()).SetText("!");
  }
  Frame();
  const Rectangle& after = *labels[3]->Object().Parent()->Child(1).FindComponent<Rectangle>();
  const float before = On(after).x;
  labels[3]->SetText("7");
  Frame();
  EXPECT_FLOAT_EQ(On(after).x, before);
  labels[3]->SetText("a longer name");
  Frame();
  EXPECT_GT(On(after).x, before + 50);
  const float below = On(labels[4]->GetRectangle()).y;
  // A taller row has to pass its new height up to the list, which then places the rows after it.
  labels[3]->SetFontSize(80);
  Frame();
  EXPECT_LT(On(labels[4]->GetRectangle()).y, below - 30) << "the rows below move down";
}

TEST_F(InterfaceLayoutTest, GroupsCloseUpWhenOneIsEmptiedAgain) {
  Rectangle& row = Add(*canvas, {400, 50});
  row.Object().AddComponent<HorizontalGroup>();
  Rectangle& column = Add(row.Object());
  column.Object().AddComponent<VerticalGroup>();
  Rectangle& cell = Add(column.Object());
  cell.Object().AddComponent<LayoutElement>().SetPreferredWidth(24);
  Rectangle& last = Add(row.Object());
  last.Object().AddComponent<LayoutElement>().SetPreferredWidth(10);
  // Two rounds, because an emptied column must give up its 24 units and be able to win them back.
  // It stays active itself; its wish falls to 0 as it has nothing to show.
  for (const bool isShown : {true, false, true, false}) {
    cell.Object().SetActive(isShown);
    Frame();
    EXPECT_EQ(On(last).x - On(row).x, isShown ? 24 : 0);
  }
}

TEST_F(InterfaceLayoutTest, ListenersMayChangeWhatTheLayoutHasLeftBehind) {
  Rectangle& panel = Add(*canvas, {300, 400});
  auto& column = panel.Object().AddComponent<VerticalGroup>();
  column.SetStretchesChildren(true, true);
  Rectangle& extra = Add(panel.Object());
  extra.Object().AddComponent<HorizontalGroup>().SetStretchesChildren(true, true);
  Rectangle& half = Add(extra.Object());
  Add(extra.Object());
  extra.Object().SetActive(false);
  Rectangle& last = Add(panel.Object());
  Frame();
  EXPECT_EQ(last.Size(), Vector2(300, 400));
  // A wider panel has room for more.
  last.Resized.Add([&] { extra.Object().SetActive(last.Width() > 500); });
  panel.SetSize({800, 400});
  Frame();
  EXPECT_EQ(last.Size(), Vector2(800, 200));
  EXPECT_EQ(half.Size(), Vector2(400, 200));
}

TEST_F(InterfaceLayoutTest, LabelsMeasureWithoutBeingShown) {
  Rectangle& panel = Add(*canvas);
  panel.Object().SetActive(false);
  auto& label = CreateElement<Label>("Text", &panel.Object());
  label.SetText("Game, set and match");
  label.SetFontSize(20);
  // Nothing here waits for a frame: each question is answered from the current text, size and
  // wrapping, even below a hidden panel.
  const float width = label.PreferredWidth();
  EXPECT_GT(width, 100);
  EXPECT_EQ(label.PreferredSizeOf("Game, set and match").x, width);
  label.GetRectangle().SetSize({width / 2, 100});
  EXPECT_GT(label.LineCount(), 1);
  EXPECT_FLOAT_EQ(label.PreferredHeight(), label.FirstLineHeight() * static_cast<float>(label.LineCount()));
  label.SetWrap(false);
  EXPECT_EQ(label.LineCount(), 1);
  EXPECT_NEAR(label.TextBounds().width, width, 0.01f);
  label.SetText("");
  EXPECT_EQ(label.LineCount(), 0);
  EXPECT_EQ(label.PreferredHeight(), 0);
}

TEST_F(InterfaceLayoutTest, AspectFitters) {
  struct Case {
    AspectMode mode;
    float ratio;
    Vector2 expected;  // in a parent of 400 x 200
  };
  // The ratio is width by height. For 4, fitting gives 400 x 100 and enveloping 800 x 200, as the
  // height of 200 must be covered too. The last two keep one side of 60 x 50: 60 / 2 = 30, or 50 x
  // 2 = 100.
  const Case cases[] = {
      {AspectMode::FitInParent, 1, {200, 200}},       {AspectMode::FitInParent, 4, {400, 100}},
      {AspectMode::EnvelopeParent, 1, {400, 400}},    {AspectMode::EnvelopeParent, 4, {800, 200}},
      {AspectMode::WidthControlsHeight, 2, {60, 30}}, {AspectMode::HeightControlsWidth, 2, {100, 50}},
  };
  for (const Case& item : cases) {
    Rectangle& panel = Add(*canvas, {400, 200});
    Rectangle& picture = Add(panel.Object(), {60, 50});
    auto& fitter = picture.Object().AddComponent<AspectFitter>();
    // Switched off first, so the fitter doesn't override the anchors and the size that the case
    // starts from.
    fitter.SetMode(AspectMode::None);
    picture.SetAnchors({0.5f, 0.5f});
    picture.SetSize({60, 50});
    fitter.SetRatio(item.ratio);
    fitter.SetMode(item.mode);
    EXPECT_EQ(picture.Size(), item.expected) << NameOf(item.mode);
  }

  // Groups within it go along.
  Rectangle& frame = Add(*canvas, {400, 200});
  Rectangle& card = Add(frame.Object());
  auto& fitter = card.Object().AddComponent<AspectFitter>();
  auto& column = Add(card.Object());
  column.Fill();
  column.Object().AddComponent<VerticalGroup>().SetStretchesChildren(true, true);
  Rectangle& row = Add(column.Object());
  Frame();
  EXPECT_EQ(row.Size(), Vector2(200, 200));
  // The card grows from 200 x 200 to 400 x 200, and the row two levels below must have followed
  // after one frame.
  fitter.SetRatio(2);
  Frame();
  EXPECT_EQ(row.Size(), Vector2(400, 200));
}

TEST_F(InterfaceLayoutTest, ScreensOfAllSizesShowTheSame) {
  auto& scaler = canvas->AddComponent<CanvasScaler>();
  scaler.SetReferenceResolution({1000, 500});
  Rectangle& button = Add(*canvas, {100, 50});
  button.SetAnchors({1, 1});
  button.SetPivot({1, 1});
  button.SetAnchoredPosition({-10, -10});
  for (const float scale : {1.0f, 2.0f, 0.5f}) {
    Screen::Current().SetSize(static_cast<int>(1000 * scale), static_cast<int>(500 * scale));
    // At the reference size the button starts at 1000 - 10 - 100 = 890 and 500 - 10 - 50 = 440;
    // the scale multiplies its margins as well as its size.
    EXPECT_EQ(On(button), (Rect{890 * scale, 440 * scale, 100 * scale, 50 * scale}));
  }
  // With 0 the width alone decides, 2000 / 1000 = 2, although the height of 500 by itself would
  // give 1.
  scaler.SetMatchHeight(0);
  Screen::Current().SetSize(2000, 500);
  EXPECT_FLOAT_EQ(canvas->GetComponent<Canvas>()->ScaleFactor(), 2);
}

}  // namespace
}  // namespace orlax
