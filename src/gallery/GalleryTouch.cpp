/*
 * Builds four cards for trying touch: a ball to slide, an area to tap, an area to swipe, and texts
 * too long for their place. The first three share a helper that makes a touch area with a line of
 * text below it. Input components on the area or the ball raise events, and the handlers report
 * through that line. The handlers run long after the building functions have returned, so what
 * they capture decides whether they still work.
 */
#include <algorithm>

#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "ui_kit/controls/AutoScrollText.h"
#include "ui_kit/controls/RichTextChildrenFitToWidth.h"
#include "ui_kit/controls/SlidingObject.h"
#include "ui_kit/controls/UXInput.h"

namespace orlax {

using namespace Gallery;

namespace {

constexpr float s_width = 285, s_height = 200;

/// A card with something to touch, and a line that tells what has been understood.
struct Ground {
  // Members are initialised in the order of their declaration, so card has to stay declared before
  // area and told, which are built inside it.
  Ground(SceneObject& p_cards, const char* p_title, const char* p_hint)
      : card(AddCard(p_cards, p_title, s_width)),
        area(AddPanel(card, Paint::Night, 16)),
        told(AddText(card, p_hint, 15, Paint::Soft)) {
    SetSize(area, 0, s_height);
    Share(area);
    area.SetTouchTarget(true);
    told.SetAlignment(TextAlignment::Centre());
  }
  // Const because the handlers keep their copy of the Ground in lambdas that aren't mutable. The
  // label can still change, as it is held by reference.
  void Tell(const char* p_text) const {
    told.SetText(p_text);
    // The line flashes in the accent colour and fades back within 1.2 seconds, so a repeated
    // message is noticed although its text stays the same.
    Tween::To(told, Animated::Color, Color(Paint::Soft), 1.2f).From(Paint::Accent);
  }

  // Copying a Ground copies these references, not the objects, so each copy tells through the same
  // label.
  SceneObject& card;
  Picture& area;
  Label& told;
};

void AddSlide(SceneObject& p_cards) {
  const Ground ground(p_cards, "Slide", "Push the ball along its line");
  Picture& line = AddPanel(ground.area.Object(), Paint::Raised, 3);
  // The line runs from 12 % to 88 % of the area, so it takes 76 % of whatever width the area gets.
  line.GetRectangle().SetAnchors({0.12f, 0.5f}, {0.88f, 0.5f});
  line.GetRectangle().SetSizeDelta({0, 6});
  // A radius of 32 on a size of 64 makes a circle.
  Picture& ball = AddPanel(line.Object(), Color::White(), 32);
  ball.SetGradient(Gradient(Color::Hex(0xa9d32c), Color::Hex(0xe4ff7a)), 60);
  ball.SetShadow(24, Paint::Accent.WithAlpha(0.4f));
  ball.GetRectangle().SetSize({64, 64});
  ball.SetTouchTarget(true);
  auto& slide = ball.Object().AddComponent<SlidingObject>();
  slide._SlideDirection = SlidingObject::left | SlidingObject::right;
  slide.HorizontalMoving.Add(ball, [&ball, &line](float p_way) {
    const float most = line.GetRectangle().Width() / 2;
    ball.GetRectangle().SetAnchoredPosition({std::clamp(p_way, -most, most), 0});
  });
  // The ground is a local object, unlike the ball, so it has to be captured by copy.
  slide.UpTouch.Add(ball, [&ball, ground] {
    ground.Tell("And it rolls back");
    Tween::To(ball.GetRectangle(), Animated::AnchoredPosition, {0, 0}, 0.6f).With(Ease::OutBack);
  });
}

void AddTaps(SceneObject& p_cards) {
  const Ground ground(p_cards, "Tap", "Once, twice, or ten times");
  AddCaption(ground.area, "Tap here", 22);
  auto& taps = ground.area.Object().AddComponent<UXInput>();
  taps.quickClick.Add(ground.area, [ground] { ground.Tell("A short tap"); });
  taps.doubleClick.Add(ground.area, [ground] { ground.Tell("Two in a row"); });
  taps.tenClick.Add(ground.area, [ground] { ground.Tell("Ten! Who counts them?"); });
}

void AddSwipes(SceneObject& p_cards) {
  const Ground ground(p_cards, "Swipe", "In any direction, and let go");
  Label& arrow = AddCaption(ground.area, "↔", 64, Paint::Accent, Fonts::DisplayBold);
  auto& swipe = ground.area.Object().AddComponent<SwipableObject>();
  // This helper may capture everything by reference because it is called only within this
  // function. The handler it adds lives on, so it copies the parameters.
  const auto add = [&](Event<>& p_event, const char* p_arrow, Vector2 p_way, const char* p_text) {
    p_event.Add(arrow, [&arrow, ground, p_arrow, p_way, p_text] {
      arrow.SetText(p_arrow);
      ground.Tell(p_text);
      // Starts 50 units back against the swipe, so the arrow moves the way the finger did: for the
      // left, {-1, 0} * -50 starts it at {50, 0}, and it travels left to the middle.
      Tween::To(arrow.GetRectangle(), Animated::AnchoredPosition, {0, 0}, 0.5f).From(p_way * -50).With(Ease::OutBack);
    });
  };
  add(swipe.SwipeLeftEvent, "←", {-1, 0}, "To the left");
  add(swipe.SwipeRightEvent, "→", {1, 0}, "To the right");
  add(swipe.SwipeUpEvent, "↑", {0, 1}, "Up");
  add(swipe.SwipeDownEvent, "↓", {0, -1}, "Down");
}

void AddLongTexts(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Too long for their place", s_width);
  Picture& window = AddPanel(card, Paint::Night, 12);
  SetSize(window, 0, 48);
  window.Object().AddComponent<Mask>();
  Label& news = AddText(window.Object(), "Thirty-two strokes: the longest rally of the whole final", 17);
  news.SetWrap(false);
  news.SetAlignment({TextRow::Middle, TextColumn::Left});
  // Both anchors lie on the left edge and span the full height, so the height follows the window
  // while the width is exactly what the size delta says.
  news.GetRectangle().SetAnchors({0, 0}, {0, 1});
  news.GetRectangle().SetPivot({0, 0.5f});
  // The extra 32 makes up for the margins of 16 on each side. A text 400 wide gets a label of 432,
  // which leaves it its full 400.
  news.GetRectangle().SetSizeDelta({news.PreferredWidth() + 32, 0});
  news.SetMargins({16, 0, 16, 0});
  auto& scroll = window.Object().AddComponent<ScrollView>();
  scroll.SetAxes(true, false);
  scroll.SetContent(news.GetRectangle());
  window.Object().AddComponent<AutoScrollText>();

  SceneObject& names = Column(card, {.gap = 8});
  for (const char* name : {"Serve", "Second serves won", "Points won behind the second serve"}) {
    Picture& row = AddPanel(names, Paint::Raised, 12);
    SetSize(row, 0, 44);
    Label& label = AddText(row.Object(), name, 20);
    label.GetRectangle().Fill(16, 0, 16, 0);
    label.SetAlignment({TextRow::Middle, TextColumn::Left});
  }
  names.AddComponent<RichTextChildrenFitToWidth>(9.0f);
}

}  // namespace

void BuildTouchPage() {
  SceneObject& cards = AddCards(AddScrollingPage(), true);
  AddSlide(cards);
  AddTaps(cards);
  AddSwipes(cards);
  AddLongTexts(cards);
}

}  // namespace orlax
