/*
 * Feeds window events to the input system as the platform would and checks what a frame makes of
 * them. Touch, Mouse and Press raise events on the screen at once, but the input takes them in
 * during Frame, so a test raises first, runs a frame and then asks. Finger notices are gathered in
 * one string that is compared whole, which checks their order as well as their number.
 */
#include <string>

#include "engine/input/Input.h"
#include "engine/render/Browser.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using Kind = WindowEvent::Kind;

class InputTest : public TestWorld {
 public:
  InputTest() : input(Input::Current()) {
    input.FingerDown.Add([this](const Finger& p_finger) { Note("down", p_finger); });
    input.FingerMoved.Add([this](const Finger& p_finger) { Note("move", p_finger); });
    input.FingerUp.Add([this](const Finger& p_finger) { Note("up", p_finger); });
  }
  // Gives the word, the finger's number and the count of active fingers at that moment: up0/2
  // means that finger 0 still counts while its own last notice goes out.
  void Note(const char* p_what, const Finger& p_finger) {
    notes += std::string(p_what) + std::to_string(p_finger.index) + "/" + std::to_string(input.Fingers().size()) + " ";
  }
  // p_finger is the platform's number, such as 77; notices carry the input's own index, counted
  // from 0.
  static void Touch(Kind p_kind, std::int64_t p_finger, Vector2 p_position = {}) {
    WindowEvent event;
    event.kind = p_kind;
    event.finger = p_finger;
    event.position = p_position;
    Screen::Current().Received.Raise(event);
  }
  static void Mouse(Kind p_kind, Vector2 p_position, int p_button = 0, float p_wheel = 0) {
    WindowEvent event;
    event.kind = p_kind;
    event.position = p_position;
    event.button = p_button;
    event.wheel.y = p_wheel;
    Screen::Current().Received.Raise(event);
  }
  // The letter's character code stands for the key, so tests must ask with the same cast and the
  // same case.
  static void Press(Kind p_kind, char p_letter) {
    WindowEvent event;
    event.kind = p_kind;
    event.key = static_cast<Key>(p_letter);
    Screen::Current().Received.Raise(event);
  }

  Input& input;
  std::string notes;
};

TEST_F(InputTest, AFingerIsActiveFromItsFirstNoticeToItsLast) {
  Touch(Kind::FingerDown, 77, {10, 20});
  EXPECT_EQ(notes, "");  // nothing outside the input phase
  Frame();
  Touch(Kind::FingerDown, 5);
  Touch(Kind::FingerMoved, 77, {11, 22});
  Frame();
  EXPECT_EQ(input.Fingers().front().position, Vector2(11, 22));
  Touch(Kind::FingerUp, 77);
  Frame();
  EXPECT_EQ(notes, "down0/1 down1/2 move0/2 up0/2 ");
  ASSERT_EQ(input.Fingers().size(), 1u);
  EXPECT_EQ(input.Fingers().front().index, 1);
  notes.clear();
  Touch(Kind::FingerDown, 78);  // takes the free number, but stands last
  Frame();
  EXPECT_EQ(notes, "down0/2 ");
  EXPECT_EQ(input.Fingers().back().index, 0);
}

TEST_F(InputTest, ATapWithinAFrameGivesBothNotices) {
  Touch(Kind::FingerDown, 1);
  Touch(Kind::FingerUp, 1);
  // The second up, and the move of a finger that never came down, give no notice.
  Touch(Kind::FingerUp, 1);
  Touch(Kind::FingerMoved, 9);
  Frame();
  EXPECT_EQ(notes, "down0/1 up0/1 ");
  EXPECT_TRUE(input.Fingers().empty());
}

TEST_F(InputTest, NothingIsHeldAfterAnInterruption) {
  Touch(Kind::FingerDown, 1);
  Touch(Kind::FingerDown, 2);
  Mouse(Kind::MouseDown, {5, 6});
  Press(Kind::KeyDown, 'G');
  Frame();
  notes.clear();
  // The finger that came last goes first, and each leaves the list before the next is told, hence
  // up1/2 and then up0/1.
  Touch(Kind::Interrupted, 0);
  Frame();
  EXPECT_EQ(notes, "up1/2 up0/1 ");
  EXPECT_FALSE(input.IsHeld(MouseButton::Left) || input.IsHeld(static_cast<Key>('G')));
  Touch(Kind::FingerDown, 2);
  // A second down for a finger still active ends the old touch first, so downs and ups stay
  // paired.
  Touch(Kind::FingerDown, 2);  // it came up between, and nobody told
  Frame();
  EXPECT_EQ(notes, "up1/2 up0/1 down0/1 up0/1 down0/1 ");
}

TEST_F(InputTest, WithoutTrackingNoFingerIsActive) {
  input.SetFingersTracked(false);
  Touch(Kind::FingerDown, 1, {3, 4});
  Frame();
  EXPECT_EQ(notes, "");
  EXPECT_TRUE(input.Fingers().empty());
  EXPECT_FALSE(input.PointerPosition());
  // The touch was remembered while tracking was off, so its position is there at once, without
  // another frame.
  input.SetFingersTracked(true);
  EXPECT_EQ(input.PointerPosition(), Vector2(3, 4));
}

TEST_F(InputTest, TheMouseIsNoFinger) {
  EXPECT_FALSE(input.HasMouse());
  Mouse(Kind::MouseMoved, {5, 6});
  Mouse(Kind::MouseDown, {5, 6}, 1);
  // Turns of the wheel within a frame add up, 2 + 1 = 3, and the next frame starts from 0 again.
  Mouse(Kind::Wheel, {5, 6}, 0, 2);
  Mouse(Kind::Wheel, {5, 6}, 0, 1);
  Frame();
  EXPECT_TRUE(input.HasMouse());
  EXPECT_TRUE(input.IsHeld(MouseButton::Right) && input.WentDown(MouseButton::Right));
  EXPECT_FALSE(input.IsHeld(MouseButton::Left));
  EXPECT_EQ(input.Wheel(), 3.0f);
  EXPECT_EQ(input.PointerPosition(), Vector2(5, 6));
  Frame();
  EXPECT_TRUE(input.IsHeld(MouseButton::Right));
  EXPECT_FALSE(input.WentDown(MouseButton::Right));
  EXPECT_EQ(input.Wheel(), 0.0f);
  Mouse(Kind::MouseUp, {5, 6}, 1);
  Frame();
  EXPECT_TRUE(input.WentUp(MouseButton::Right));
  EXPECT_FALSE(input.IsHeld(MouseButton::Right));
  EXPECT_EQ(notes, "");
}

TEST_F(InputTest, OnlyWebPagesAreOpened) {
  std::vector<std::string> opened;
  Browser::Opened().Add([&](const std::string& p_address) { opened.push_back(p_address); });
  EXPECT_TRUE(Browser::Open("https://example.com/a?b=c;d"));
  // The whole address is judged, not just its beginning: a space after a good start is refused
  // too. What is refused isn't announced through Opened either.
  for (const char* refused : {"file:///etc/passwd", "--help", "https://example.com/ --x", "javascript:alert(1)", ""}) {
    EXPECT_FALSE(Browser::Open(refused)) << refused;
  }
  EXPECT_EQ(opened, std::vector<std::string>{"https://example.com/a?b=c;d"});
}

TEST_F(InputTest, KeysAreNewForOneFrame) {
  Press(Kind::KeyDown, 'G');
  Frame();
  EXPECT_TRUE(input.IsHeld(static_cast<Key>('G')) && input.WentDown(static_cast<Key>('G')));
  Frame();
  EXPECT_TRUE(input.IsHeld(static_cast<Key>('G')));
  EXPECT_FALSE(input.WentDown(static_cast<Key>('G')));
  Press(Kind::KeyUp, 'G');
  Frame();
  EXPECT_FALSE(input.IsHeld(static_cast<Key>('G')));
}

}  // namespace
}  // namespace orlax
