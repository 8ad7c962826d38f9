/*
 * Plays fingers, mouse buttons and the wheel into a touch manager and checks which gestures, hits
 * and selections come out. The fixture subscribes to the gestures and writes their beginnings,
 * steps and ends into one string, so a test compares both which gestures were seen and in what
 * order. Movement is spread over frames, since recognition depends on what changes between them.
 * The later tests use the same input to check touches on interface elements, clicks on objects in
 * front of a camera, and a controller that holds one selected thing.
 */
#include <algorithm>
#include <functional>
#include <string>

#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Layers.h"
#include "foundation/SelectionController.h"
#include "foundation/touch/Click.h"
#include "foundation/touch/Drag.h"
#include "foundation/touch/Drag2.h"
#include "foundation/touch/IInteractable.h"
#include "foundation/touch/InteractablesManager.h"
#include "foundation/touch/Pinch.h"
#include "foundation/touch/Rotate.h"
#include "foundation/touch/TouchInputManager.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"

namespace orlax {
namespace {

class TouchTest : public TestWorld {
 public:
  TouchTest() {
    // The limits on finger movement are measured against this size: 1 % of the width is 10 pixels.
    Screen::Current().SetSize(1000, 500);
    Input::Current();
    manager = TouchInputManager::WithAllGestures().Make();
    Note<Click>("click");
    Note<Drag>("drag");
    Note<DragX>("x");
    Note<DragY>("y");
    Note<Drag2>("drag2");
    Note<Pinch>("pinch");
    Note<Rotate>("rotate");
  }

  /// Begin is "+", the first performed step "~", and end "-".
  template <class T>
  void Note(const std::string& p_name) {
    const auto noted = [this, p_name](char p_what) {
      return [this, p_name, p_what](const typename T::Data&) {
        // Looks through the whole of notes, so a gesture that comes twice gets a second "~" only
        // if notes was cleared in between.
        if (p_what == '~' && notes.rfind(p_name + "~") != std::string::npos) return;
        notes += p_name + p_what + " ";
      };
    };
    TouchInputManager::RegisterToGesture<T>(noted('+'), noted('~'), noted('-'));
  }
  /// Moves fingers evenly, in so many frames.
  void Glide(const std::map<int, std::pair<Vector2, Vector2>>& p_ways, int p_frames = 12) {
    // Runs one frame more than p_frames, because share 0 first puts the fingers at their starts.
    // They stay down at the end, so the caller has to lift them.
    for (int i = 0; i <= p_frames; ++i) {
      const float share = static_cast<float>(i) / static_cast<float>(p_frames);
      for (const auto& [finger, way] : p_ways) input.Touch(finger, Lerp(way.first, way.second, share));
      Frame();
    }
  }
  void LiftAll() {
    for (int finger = 0; finger < 3; ++finger) input.Lift(finger);
    Advance(0.05);
  }

  WindowInput input;
  Ref<TouchInputManager> manager;
  std::string notes;
};

TEST_F(TouchTest, ReadsOneKindOfGestureFromWhatHandsDo) {
  struct Case {
    const char* what;
    std::function<void()> act;
    const char* notes;
  };
  const auto glide = [&](std::map<int, std::pair<Vector2, Vector2>> p_ways) {
    return [this, p_ways = std::move(p_ways)] { Glide(p_ways); };
  };
  // The rows run in order on one manager, and the mouse stays where the previous row left it. The
  // kind of two-finger gesture depends on the distance: fingers 50 apart that move together drag,
  // while 350 apart they do nothing. Fingers 300 apart that turn by about 10 degrees rotate, yet
  // 100 apart a turn of about 12 degrees is read as a pinch.
  const Case cases[] = {
      {"tap",
       [&] {
         input.Touch(0, {5, 5}), Advance(0.1);
       },
       "click+ click- "},
      {"tap within a frame",
       [&] {
         // Down and up fall into the same frame, and the end is then reported before the
         // beginning.
         input.Touch(0, {5, 5}), input.Lift(0), Frame();
       },
       "click- click+ "},
      {"long press",
       [&] {
         // Held for 0.3 seconds the touch is too long for a click, so the end is not reported; 0.1
         // seconds above is short enough.
         input.Touch(0, {5, 5}), Advance(0.3);
       },
       "click+ "},
      {"exactly 1 % of the width", glide({{0, {{100, 100}, {110, 100}}}}), "click+ "},
      {"sideways", glide({{0, {{100, 100}, {300, 120}}}}), "click+ drag+ x+ drag~ x~ drag- x- "},
      {"upward", glide({{0, {{100, 100}, {100, 300}}}}), "click+ drag+ y+ drag~ y~ drag- y- "},
      {"two side by side", glide({{0, {{400, 200}, {400, 300}}}, {1, {{450, 200}, {450, 300}}}}),
       "click+ drag2+ drag2~ drag2- "},
      {"two from the right end", glide({{0, {{800, 200}, {800, 300}}}, {1, {{450, 200}, {450, 300}}}}), "click+ "},
      {"two apart", glide({{0, {{450, 250}, {300, 250}}}, {1, {{550, 250}, {700, 250}}}}),
       "click+ pinch+ pinch~ pinch- "},
      {"two that turn a little", glide({{0, {{350, 250}, {355, 225}}}, {1, {{650, 250}, {645, 275}}}}),
       "click+ rotate+ rotate~ rotate- "},
      {"two close together that turn", glide({{0, {{450, 250}, {452, 240}}}, {1, {{550, 250}, {548, 260}}}}),
       "click+ pinch+ pinch~ pinch- "},
      {"a second finger during a drag",
       [&] {
         // The second finger lands 600 pixels away. It ends the running drag, and no two-finger
         // gesture takes its place.
         Glide({{0, {{100, 100}, {100, 300}}}}), input.Touch(1, {700, 100}), Advance(0.1);
       },
       "click+ drag+ y+ drag~ y~ drag- y- "},
      {"mouse click within a frame", [&] { input.Press(), input.Release(), Frame(); }, "click- click+ "},
      {"mouse drag",
       [&] {
         input.Press(), Frame(), input.MoveMouse({600, 0}), Advance(0.3), input.Release();
       },
       "click+ drag+ x+ drag~ x~ drag- x- "},
      {"both buttons",
       [&] {
         // With both buttons down the mouse performs the two-finger drag and the sideways drag
         // together, but not the plain one. Releasing button 1 ends the first, releasing button 0
         // the second.
         input.Press(0), input.Press(1), Frame(), input.MoveMouse({700, 20}), Advance(0.3), input.Release(1), Frame();
         input.Release(0);
       },
       "click+ x+ drag2+ x~ drag2~ drag2- x- "},
      {"wheel", [&] { input.Wheel(1), Frame(), input.Wheel(3), Advance(0.1), input.Wheel(-1), Advance(0.2); },
       "pinch+ pinch~ pinch- "},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.what);
    notes.clear();
    row.act();
    LiftAll();
    EXPECT_EQ(notes, row.notes);
  }
}

TEST_F(TouchTest, AnotherFingerGoesOnWithoutAJump) {
  // Glides move 60 pixels in 12 steps, 5 a frame, so the largest step should lie near 5. Had the
  // drag been carried from the first thumb to the second, it would be about 800.
  float farthest = 0;
  TouchInputManager::RegisterToGesture<Drag>(
      {}, {[&](const DragData& p_drag) { farthest = std::max(farthest, p_drag.DeltaPos.Length()); }}, {});
  TouchInputManager::RegisterToGesture<Drag2>(
      {}, {[&](const Drag2Data& p_drag) { farthest = std::max(farthest, p_drag.DeltaPos.Length()); }}, {});
  Glide({{0, {{100, 100}, {160, 100}}}});
  input.Lift(0);
  input.Touch(1, {900, 400});  // a thumb lifts as the other comes down
  Glide({{1, {{900, 400}, {960, 400}}}});
  Glide({{1, {{900, 100}, {900, 160}}}, {2, {{800, 100}, {800, 160}}}});
  // One finger comes as another goes, so there are two before and after, and the pair's centre
  // must not be taken to have leapt.
  input.Touch(3, {100, 400});
  input.Lift(1);
  Advance(0.1);
  EXPECT_GT(farthest, 4);
  EXPECT_LT(farthest, 10);
}

TEST_F(TouchTest, SwitchedOffItEndsAllGesturesAndFindsThemAgainLater) {
  Glide({{0, {{400, 200}, {400, 300}}}, {1, {{450, 200}, {450, 300}}}});
  // Switching off ends the running gesture at once, without any finger being lifted, and empties
  // the list of fingers.
  manager->Object().SetActive(false);
  EXPECT_TRUE(notes.ends_with("drag2- "));
  EXPECT_TRUE(Input::Current().Fingers().empty());
  LiftAll();
  manager->Object().SetActive(true);
  // Without this the old "drag2~" would keep the new one from being noted.
  notes.clear();
  Glide({{0, {{400, 200}, {400, 300}}}, {1, {{450, 200}, {450, 300}}}});
  EXPECT_EQ(notes, "click+ drag2+ drag2~ ");
}

TEST_F(TouchTest, ATouchBelongsToWhereItCameDown) {
  auto& button = CreateElement<Picture>("Button", &SceneObject::Create("Canvas").AddComponent<Canvas>().Object());
  button.SetTouchTarget(true);
  button.GetRectangle().SetSize({200, 100});  // in the middle of the screen
  Frame();
  // The button covers 400 to 600 across and 200 to 300 up, so this point lies on it and the next
  // one does not.
  const Vector2 onIt{500, 250};
  const Vector2 beside{100, 100};
  for (const bool isMouse : {false, true}) {
    const auto move = [&](Vector2 p_to) { isMouse ? input.MoveMouse(p_to) : input.Touch(0, p_to); };
    for (const Vector2 start : {onIt, beside}) {
      move(start);
      if (isMouse) input.Press();
      Frame();
      EXPECT_EQ(TouchInputManager::IsTouchOfUI(), start == onIt);
      move(start == onIt ? beside : onIt);
      Frame();
      // The first question keeps to where the touch began, the second follows where it is now, so
      // after the move their answers are opposite.
      EXPECT_EQ(TouchInputManager::IsTouchOfUI(), start == onIt);
      EXPECT_EQ(TouchInputManager::IsTouchOverUIObject(0, false, -1, -1), start != onIt);
      isMouse ? input.Release() : input.Lift(0);
      Frame();
    }
  }
  EXPECT_TRUE(TouchInputManager::IsTouchOfUI());  // the mouse is over it
  // On this layer the button is passed over unless the second argument asks for such elements too.
  button.Object().SetLayer(Layers::IgnoreRaycast);
  EXPECT_FALSE(TouchInputManager::IsTouchOverUIObject(0, false, -1, -1));
  EXPECT_TRUE(TouchInputManager::IsTouchOverUIObject(0, true, -1, -1));
}

TEST_F(TouchTest, AClickReachesTheNearestThing) {
  struct Thing final : Component, IInteractable {
    void OnClickAction() override { ++clicks; }
    int clicks = 0;
  };
  SceneObject& eye = SceneObject::Create("Camera");
  Camera::SetMain(eye.AddComponent<Camera>());
  const auto make = [](float p_distance, int p_layer) -> Thing& {
    SceneObject& object = SceneObject::Create("Thing");
    object.SetPosition({0, 0, p_distance});
    object.SetLayer(p_layer);
    object.AddComponent<BoxCollider>();
    return object.AddComponent<Thing>();
  };
  // All three lie on the line through the middle of the screen. The wall is nearest but neither
  // takes the click nor blocks it, and of the other two only the nearer one is reached.
  const Thing& wall = make(5, Layers::Default);
  const Thing& player = make(10, Layers::Players);
  const Thing& behind = make(12, Layers::Interactable);
  InteractablesManager::InitInteractables();
  const auto tap = [&](Vector2 p_at) { input.Touch(0, p_at), Frame(), LiftAll(); };
  // The first tap hits the middle, the second passes beside everything, so together they make one
  // click.
  tap({500, 250});
  tap({900, 250});
  EXPECT_EQ(player.clicks, 1);

  auto& label = CreateElement<Picture>("Label", &SceneObject::Create("Canvas").AddComponent<Canvas>().Object());
  label.SetTouchTarget(true);
  Frame();
  tap({500, 250});
  EXPECT_EQ(player.clicks, 1);
  label.Object().SetLayer(Layers::Players);  // a name above a player doesn't cover him
  tap({500, 250});
  EXPECT_EQ(player.clicks, 2);

  // While the zoom is not at its default, taps reach nothing, even with the way to the player
  // free.
  InteractablesManager::ChangeCurrentZoomValueIsDefault(false);
  tap({500, 250});
  EXPECT_EQ(player.clicks, 2);
  EXPECT_EQ(wall.clicks + behind.clicks, 0);
}

TEST_F(TouchTest, OneThingOfAKindIsSelected) {
  struct How final : SelectionInfo {};
  struct Why final : UnselectionInfo {};
  using Selection = SelectionController<std::string>;
  // Nobody listens yet, so this gives a warning and selects nothing; that is why the first
  // UnSelectObject below leaves no note.
  Selection::SelectObject("lost", How());
  EXPECT_EQ(CountLog("[ORLAX_LOG_SELECTION]", LogLevel::Warning), 1);
  Selection::RegisterToObjectSelectedEvent(
      [&](const std::string& p_what, const SelectionInfo&) { notes += "+" + p_what; });
  Selection::RegisterToObjectUnSelectedEvent(
      [&](const std::string& p_what, const UnselectionInfo&) { notes += "-" + Selection::SelectedObject() + p_what; });
  Selection::UnSelectObject(Why());
  for (const char* what : {"a", "b", "b"}) Selection::SelectObject(what, How());
  Selection::UnSelectObject(Why());
  // Going from "a" to "b" reports no unselection, and selecting "b" again reports nothing. The
  // final "-bb" shows that the controller still holds "b" while the listener runs and drops it
  // afterwards.
  EXPECT_EQ(notes, "+a+b-bb");
  EXPECT_EQ(Selection::SelectedObject(), "");
}

}  // namespace
}  // namespace orlax
