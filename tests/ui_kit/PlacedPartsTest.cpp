/*
 * Tests components that hang on scene objects and get their partners through fields: fitted texts,
 * scroll helpers, canvas scaling, fullscreen state, the sound bar and a sliding arrow. The fixture
 * offers a canvas, and Add puts sized rectangles below it. A test assigns the fields by hand, as a
 * scene would, before the first frame. It then causes a change, by scrolling, resizing, touching
 * or a direct call, lets a frame or some time pass where the component needs it, and reads the
 * rectangles and states.
 */
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Slider.h"
#include "engine/render/Screen.h"
#include "engine/scene/Collider.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"
#include "ui_kit/controls/AutoScrollText.h"
#include "ui_kit/controls/RichTextChildrenFitToWidth.h"
#include "ui_kit/offered/BackgroundFillContentSizeWithMaxSize.h"
#include "ui_kit/offered/CanvasRuntimeUpdater.h"
#include "ui_kit/offered/CanvasScalerDPI.h"
#include "ui_kit/offered/HiddenContentHelper.h"
#include "ui_kit/offered/VideoSoundbarController.h"
#include "ui_kit/offered/WebGLFullscreenManager.h"

// Parts that a scene places and nothing else calls.
namespace orlax {
namespace {

class PlacedPartsTest : public TestWorld {
 public:
  PlacedPartsTest() : canvas(SceneObject::Create("Canvas").AddComponent<Canvas>().Object()) {}

  Rectangle& Add(const std::string& p_name, SceneObject& p_parent, Vector2 p_size) {
    Rectangle& element = CreateRectangle(p_name, &p_parent);
    element.SetSize(p_size);
    return element;
  }

  SceneObject& canvas;
};

TEST_F(PlacedPartsTest, LongWordsGetSmallerLettersAndShortOnesStay) {
  const auto add = [&](const char* p_text) -> Label& {
    auto& label = CreateElement<Label>("Label", &canvas);
    label.GetRectangle().SetSize({100, 40});
    label.SetFontSize(20);
    label.SetText(p_text);
    return label;
  };
  // The third text can't fit into 100 units at any readable size; it shows that the letters stop
  // at the 8 given to the component.
  const Label &shorter = add("Ace"), &longer = add("Second serves won"), &endless = add(std::string(300, 'm').c_str());
  canvas.AddComponent<RichTextChildrenFitToWidth>(8.0f);
  Frame();
  EXPECT_EQ(shorter.FontSize(), 20);
  EXPECT_LT(longer.FontSize(), 20);
  EXPECT_LE(longer.TextBounds().width, 100.5f);
  EXPECT_EQ(longer.LineCount(), 1);
  EXPECT_EQ(endless.FontSize(), 8);
}

TEST_F(PlacedPartsTest, WhatIsScrolledAwayCanNotBeTouched) {
  Rectangle& content = Add("Content", Add("Viewport", canvas, {100, 100}).Object(), {100, 400});
  Rectangle& item = Add("Item", content.Object(), {100, 20});
  SceneObject& picture = SceneObject::Create("Picture", &item.Object());
  auto& collider = item.Object().AddComponent<BoxCollider>();
  // The collider sits on the item, which stays active, while the picture is listed to be hidden.
  // Both have to switch together, as isThere checks.
  item.Object().AddComponent<HiddenContentHelper>()._ObjsToHide = {picture};
  const auto isThere = [&](float p_scrolled) {
    content.SetAnchoredPosition({0, p_scrolled});
    Frame();
    EXPECT_EQ(collider.IsEnabled(), picture.IsActive());
    return picture.IsActive();
  };
  EXPECT_TRUE(isThere(0));
  // The viewport ends 50 from its middle. Scrolled by 55 the item covers 45 to 65 and is still
  // partly inside; by 65 it covers 55 to 75 and is gone.
  EXPECT_TRUE(isThere(55)) << "half of it can be seen";
  EXPECT_FALSE(isThere(65));
  EXPECT_FALSE(isThere(-65));
  EXPECT_TRUE(isThere(10));
}

TEST_F(PlacedPartsTest, TheCanvasGoesByTheCentimetresOfTheScreen) {
  auto& checker = SceneObject::Create("Checker").AddComponent<ResolutionChecker>();
  auto& tooSmall = SceneObject::Create("Too small").AddComponent<TooSmallCanvasController>();
  tooSmall._Root = SceneObject::Create("Message");
  Rectangle &content = Add("Content", canvas, {0, 0}), &band = Add("Band", canvas, {100, 30});
  auto& updater = canvas.AddComponent<CanvasRuntimeUpdater>();
  updater._RootCanvasScaler = canvas.AddComponent<CanvasScaler>();
  updater._CanvasRect = content;
  updater._BottomBackgroundRect = band;
  Frame();
  EXPECT_FALSE(tooSmall._Root->IsActive());
  // The order of the cases matters. At 254 pixels an inch, 100 pixels are a centimetre, and 27.1
  // centimetres are Medium when coming from Medium but stay Big when coming from Big. TooSmall
  // keeps the margin of the state before it.
  const struct {
    int width;  // pixels, 254 an inch
    ScreenState state;
    float margin;
  } cases[] = {{2000, ScreenState::Small, 0},    {3000, ScreenState::Medium, 12}, {2710, ScreenState::Medium, 12},
               {5000, ScreenState::Big, 44},     {4250, ScreenState::Big, 44},    {2710, ScreenState::Big, 44},
               {1450, ScreenState::TooSmall, 44}};
  Screen::Current().SetDensity(254);
  checker.CheckResolution();
  for (const auto& item : cases) {
    tooSmall.Show();
    Screen::Current().SetSize(item.width, 1000);
    Frame();
    EXPECT_EQ(checker.CurrentState(), item.state) << item.width;
    EXPECT_EQ(content.AnchoredPosition(), Vector2()) << item.width;
    // The margin is taken off at both sides: 12 makes the size 24 smaller, while the position
    // stays centred.
    EXPECT_EQ(content.SizeDelta(), Vector2(-2, -2) * item.margin) << item.width;
    EXPECT_EQ(band.Height(), 30 + item.margin) << item.width;
  }
  EXPECT_TRUE(tooSmall._Root->IsActive());
}

TEST_F(PlacedPartsTest, WhatIsScaledForItsScreenStillCoversIt) {
  Screen::Current().SetSize(1140, 540);  // half the size and, as nobody tells, the usual density
  const Rectangle& parent = Add("Parent", canvas, {400, 300});
  Rectangle& content = CreateRectangle("Content", &parent.Object());
  content.Object().AddComponent<CanvasScalerDPI>();
  Frame();
  // Twice the parent's size, so the scale has to be one half for the corners to meet.
  EXPECT_EQ(content.Size(), Vector2(800, 600));
  const auto corners = content.WorldCorners(), expected = parent.WorldCorners();
  for (const std::size_t corner : {0u, 2u}) EXPECT_LT(Distance(corners[corner], expected[corner]), 0.01f);
}

TEST_F(PlacedPartsTest, AGroundGrowsWithItsContentUpToALimit) {
  Rectangle &content = Add("Content", canvas, {300, 40}), &ground = Add("Ground", canvas, {0, 50});
  auto& fill = ground.Object().AddComponent<BackgroundFillContentSizeWithMaxSize>();
  fill._Content = content;
  fill._MaxWidth = Add("Limit", canvas, {400, 10});
  Frame();
  // Only the width follows the content; the ground keeps its own height of 50.
  EXPECT_EQ(ground.Size(), Vector2(300, 50));
  content.SetSize({500, 40});
  // 500 is cut to the 400 of the limit, and this holds without another frame.
  EXPECT_EQ(ground.Size(), Vector2(400, 50));
}

TEST_F(PlacedPartsTest, ThePageTellsWhetherItFillsTheScreen) {
  auto& page = SceneObject::Create("Page").AddComponent<FullscreenReceiver>();
  int changes = 0;
  WebGLFullscreenManager::IsFullscreen().OnValueChanged.AddListener(page, [&](const bool&, const bool&) { ++changes; });
  page.JS_OnEnterFullscreen();
  // Entering twice is one change, so the three calls tell the listener twice.
  page.JS_OnEnterFullscreen();
  EXPECT_TRUE(WebGLFullscreenManager::IsFullscreen().Value());
  page.JS_OnExitFullscreen();
  EXPECT_EQ(changes, 2);
}

TEST_F(PlacedPartsTest, APageGivesBackOnlyTheSleepThatItHasTaken) {
  Screen& screen = Screen::Current();
  for (const bool isAllowed : {true, false}) {
    screen.SetSleepAllowed(isAllowed);
    WebGLFullscreenManager::RequestScreenWakeLock();
    EXPECT_FALSE(screen.IsSleepAllowed());
    WebGLFullscreenManager::ReleaseScreenWakeLock();
    // If sleep was already forbidden before the request, releasing must not allow it.
    EXPECT_EQ(screen.IsSleepAllowed(), isAllowed);
  }
}

TEST_F(PlacedPartsTest, ALongTextMovesToAndFro) {
  Rectangle& view = Add("View", canvas, {100, 20});
  auto& scroll = view.Object().AddComponent<ScrollView>();
  scroll.SetAxes(true, false);
  scroll.SetContent(Add("Text", view.Object(), {300, 20}));
  auto& text = view.Object().AddComponent<AutoScrollText>();
  // They start at the opposite ends, so that each has to be brought to its value by the scrolling.
  // Both ends must be reached exactly within 5 seconds.
  float lowest = 1, highest = 0;
  for (int i = 0; i < 50; ++i) {
    Frame(0.1);
    lowest = std::min(lowest, scroll.NormalizedPosition().x);
    highest = std::max(highest, scroll.NormalizedPosition().x);
  }
  EXPECT_EQ(lowest, 0);
  EXPECT_EQ(highest, 1);
  text.Stop();
  const float place = scroll.NormalizedPosition().x;
  Advance(2);
  EXPECT_EQ(scroll.NormalizedPosition().x, place);
}

TEST_F(PlacedPartsTest, TheSoundBarAsksAndItsOwnerDecides) {
  Rectangle& root = Add("Sound bar", canvas, {40, 40});
  auto& bar = root.Object().AddComponent<VideoSliderSoundbarController>();
  auto& icon = CreateElement<Picture>("Icon", &root.Object());
  bar._VolumeIconImage = icon;
  bar._BackgroundGraphic = CreateElement<Picture>("Background", &root.Object());
  auto& slider =
      Add("Slider", bar._BackgroundGraphic->Object(), {20, 200}).Object().AddComponent<Slider>(Axis::Vertical);
  bar._MuteButton = Add("Mute", root.Object(), {40, 40}).Object().AddComponent<Button>();
  bar._VolumeSlider = slider;
  // The textures are empty, so pixelsPerUnit serves as the mark that tells the silent sprite from
  // the loud one.
  bar._VolumeSprites = {{0, 0, {.texture = nullptr, .pixelsPerUnit = 1}},
                        {0.01f, 1, {.texture = nullptr, .pixelsPerUnit = 2}}};
  bool isMuted = false;
  // Plays the owner: the bar only asks for the change, and its slider and icon follow when
  // OnMuteStateChanged reports the answer.
  bar.ToggleMuteClicked.Add([&] { bar.OnMuteStateChanged(isMuted = !isMuted); });
  bar.Init(0.6f);
  const auto saysLoud = [&] { return icon.GetSprite().pixelsPerUnit == 2; };
  EXPECT_TRUE(saysLoud());

  bar._MuteButton->Clicked.Raise();
  EXPECT_EQ(slider.Value(), 0);
  EXPECT_FALSE(saysLoud());
  bar._MuteButton->Clicked.Raise();
  EXPECT_EQ(slider.Value(), 0.6f) << "as it was before";

  slider.SetValue(0);
  EXPECT_TRUE(isMuted) << "dragged down to nothing";
  slider.SetValue(0.3f);
  EXPECT_FALSE(isMuted);
  // Unmuting by dragging keeps the dragged value and doesn't bring back an older one.
  EXPECT_EQ(slider.Value(), 0.3f) << "the finger has chosen";
  slider.SetValue(0);
  bar._MuteButton->Clicked.Raise();
  // Silence was reached by dragging, so there is no volume from before a mute to return to, and
  // the button gives full volume.
  EXPECT_EQ(slider.Value(), 1);

  bar.OnPointerEnter({});
  Advance(0.3);
  EXPECT_EQ(root.Height(), 235);
  EXPECT_TRUE(slider.Object().IsActive());
  std::string told;
  bar.VolumeBeginChangeEvent.Add([&](float) { told += "begin "; });
  // The end has to report the volume that the slider shows at that moment.
  bar.VolumeEndChangeEvent.Add([&](float p_volume) { told += p_volume == slider.Value() ? "end " : "wrong "; });
  slider.Object().AddComponent<Picture>().SetTouchTarget(true);
  WindowInput input;
  const Vector3 middle = slider.Object().Position();
  // The first touch lands on the middle and the second drags it 40 up. Both belong to one gesture,
  // so begin is told once.
  for (const float way : {0.0f, 40.0f}) {
    input.Touch(0, {middle.x, middle.y + way});
    Frame();
  }
  EXPECT_EQ(told, "begin ");
  input.Lift(0);
  Frame();
  EXPECT_EQ(told, "begin end ");
  bar.OnPointerExit({});
  Advance(0.4);
  // Closing is delayed: 0.4 seconds after the pointer has left the bar is still fully open, and
  // after 0.8 it is closed and the slider switched off.
  EXPECT_EQ(root.Height(), 235) << "who comes back soon finds it open";
  Advance(0.4);
  EXPECT_EQ(root.Height(), 40);
  EXPECT_FALSE(slider.Object().IsActive());
}

TEST_F(PlacedPartsTest, AnArrowSlidesInWhileTheVideoIsHidden) {
  Rectangle& arrow = Add("Arrow", canvas, {40, 40});
  arrow.SetAnchoredPosition({-50, 10});
  auto& group = arrow.Object().AddComponent<CanvasGroup>();
  auto& controller = canvas.AddComponent<HiddenArrowController>();
  controller._ArrowRect = arrow;
  Frame();
  // The place given in the scene, x = -50, is where the arrow stands when shown. The first frame
  // moves it to x = 0 and makes it transparent; y stays 10 throughout.
  EXPECT_EQ(arrow.AnchoredPosition(), Vector2(0, 10));
  EXPECT_EQ(group.Alpha(), 0);
  controller.OnPipHidden(true);
  Advance(0.5);
  EXPECT_EQ(arrow.AnchoredPosition(), Vector2(-50, 10));
  EXPECT_EQ(group.Alpha(), 1);
  controller.StartAnim(false);
  Advance(0.5);
  EXPECT_EQ(arrow.AnchoredPosition(), Vector2(0, 10));
}

}  // namespace
}  // namespace orlax
