/*
 * Plays a finger by raising window events on the current screen, so a touch takes the same way as
 * one that the window reports there. Targets goes through the canvases, finds the object that
 * answers each touchable graphic and tests for a place where a touch really hits. Find picks one
 * of these by name or text, and Tap and Drag send the events with frames between them.
 */
#include "engine/interface/Hand.h"

#include <algorithm>
#include <cctype>
#include <optional>

#include "engine/core/Error.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Control.h"
#include "engine/interface/Label.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"

namespace orlax {

namespace {

constexpr std::int64_t s_finger = 0x4a4d;  // the window's name for it; real ones count from 0

/// Whether a component does something when its element is tapped.
bool AnswersTaps(Component& p_component) {
  if (!p_component.IsActiveAndEnabled()) return false;
  // The order of the tests matters: a trigger without listeners, or a control that can't be used,
  // is turned down here even if it also is a click handler.
  if (auto* trigger = dynamic_cast<PointerTrigger*>(&p_component)) {
    return trigger->Clicked.HasListeners() || trigger->Pressed.HasListeners();
  }
  if (auto* control = dynamic_cast<Control*>(&p_component)) return control->CanBeUsed();
  return dynamic_cast<IPointerClickHandler*>(&p_component) != nullptr;
}

/// The object that answers a tap on an element.
Ref<SceneObject> Answering(const Ref<SceneObject>& p_element) {
  // Goes from the element up through its parents, so the nearest one that answers wins, as when a
  // label within a button is touched.
  for (Ref<SceneObject> object = p_element; object; object = object->Parent()) {
    if (std::ranges::any_of(object->Components(), [](Component* p_part) { return AnswersTaps(*p_part); })) {
      return object;
    }
  }
  return {};
}

std::optional<Vector2> OnScreen(Vector3 p_point, const Canvas& p_canvas) {
  // On such a canvas world coordinates are taken as pixels already. Elsewhere the event camera
  // projects the point, and there is no result without a camera or for a point that isn't in front
  // of it.
  if (p_canvas.GetRenderer().onScreen) return Vector2(p_point.x, p_point.y);
  const Ref<Camera> camera = p_canvas.EventCamera();
  if (!camera) return {};
  const Vector3 point = camera->WorldToScreen(p_point);
  return point.z > 0 ? std::optional(Vector2(point.x, point.y)) : std::nullopt;
}

/// A place of an element where a touch reaches it, the middle if possible.
std::optional<Vector2> OpenPlace(const Rectangle& p_element, const Canvas& p_canvas) {
  // Tried as a grid of 25 places, row by row from the middle. On an upright element of 200 x 100
  // pixels, the first is (100, 50) and the next (50, 50), so one that is partly covered can still
  // be found.
  constexpr float shares[] = {0.5f, 0.25f, 0.75f, 0.08f, 0.92f};
  const auto corners = p_element.WorldCorners();
  for (const float up : shares) {
    for (const float right : shares) {
      const Vector3 point = corners[0] + (corners[3] - corners[0]) * right + (corners[1] - corners[0]) * up;
      const auto place = OnScreen(point, p_canvas);
      if (!place || place->x < 0 || place->y < 0 || place->x >= Screen::Current().Width() ||
          place->y >= Screen::Current().Height()) {
        continue;
      }
      const auto hits = Pointers::HitsAt(*place);
      // Only the foremost hit counts, and it must be this very element; anything lying over it
      // sends the search on to the next place.
      if (!hits.empty() && hits.front().object == Ref<SceneObject>(p_element.Object())) return place;
    }
  }
  return {};
}

/// A text without the marks that keep its writing direction, in lower case.
std::string Plain(const std::string& p_text) {
  std::string plain;
  for (std::size_t i = 0; i < p_text.size(); ++i) {
    // Such a mark is three bytes long. The first two are compared as a pair and the third by its
    // range; then i skips two bytes and the loop the last.
    const auto isMark = p_text.compare(i, 2, "\xe2\x81") == 0 && i + 2 < p_text.size() &&
                        static_cast<unsigned char>(p_text[i + 2]) >= 0xa6 &&
                        static_cast<unsigned char>(p_text[i + 2]) <= 0xa9;
    if (isMark) {
      i += 2;
    } else {
      plain += static_cast<char>(std::tolower(static_cast<unsigned char>(p_text[i])));
    }
  }
  return plain;
}

void Send(WindowEvent::Kind p_kind, Vector2 p_place) {
  WindowEvent event;
  event.kind = p_kind;
  event.position = p_place;
  event.finger = s_finger;
  Screen::Current().Received.Raise(event);
}

Vector2 Pixels(Vector2 p_share) {
  const Screen& screen = Screen::Current();
  // Shares count down from the top, pixels up from the bottom. On a screen of 1000 x 500, (0.5,
  // 0.9) becomes (500, 50).
  return {p_share.x * static_cast<float>(screen.Width()), (1 - p_share.y) * static_cast<float>(screen.Height())};
}

Task<> TapAt(Vector2 p_place) {
  Send(WindowEvent::Kind::FingerDown, p_place);
  co_await NextFrame();
  co_await NextFrame();
  Send(WindowEvent::Kind::FingerUp, p_place);
}

}  // namespace

std::vector<Hand::Target> Hand::Targets() {
  std::vector<Target> targets;
  for (const Canvas* canvas : Canvas::All()) {
    const auto& elements = canvas->GetRenderer().Elements();
    // Walked backwards because the element in front comes last in the list.
    for (auto element = elements.rbegin(); element != elements.rend(); ++element) {
      if (!element->graphic->IsTouchTarget() || CanvasGroup::Over(element->graphic->Object()).alpha < 0.05f) continue;
      const Ref<SceneObject> object = Answering(element->graphic->Object());
      // Several graphics can lead to the same object, which is listed once. One whose graphic had
      // no open place isn't in the list yet, so another of its graphics may still provide it.
      if (!object || std::ranges::find(targets, object, &Target::object) != targets.end()) continue;
      const auto place = OpenPlace(*element->rectangle, *canvas);
      if (!place) continue;
      Target& target = targets.emplace_back(Target{object, {}, *place});
      for (const Ref<Label>& label : object->GetComponentsInTree<Label>()) {
        if (!label->Text().empty()) target.texts.push_back(label->Text());
      }
    }
  }
  return targets;
}

Vector2 Hand::Find(const std::string& p_name) {
  const auto targets = Targets();
  const std::string name = Plain(p_name);
  for (const Target& target : targets) {
    // Both sides go through Plain, so "WATCH LIVE" finds "Watch live", but the whole text has to
    // match, not a part. Of several matches the first in the order of Targets is taken.
    const auto hasName = [&](const std::string& p_text) { return Plain(p_text) == name; };
    if (hasName(target.object->Name()) || std::ranges::any_of(target.texts, hasName)) return target.place;
  }
  std::string all;
  for (const Target& target : targets) {
    all += all.empty() ? "" : ", ";
    all += target.texts.empty() ? target.object->Name() : target.object->Name() + " \"" + target.texts.front() + '"';
  }
  throw ArgumentError("nothing named " + p_name + " can be tapped; there is " + (all.empty() ? "nothing" : all));
}

Task<> Hand::Tap(const std::string& p_name) {
  // Not a coroutine itself: Find runs, and may throw, during the call, and the place is fixed
  // before the finger comes down.
  return TapAt(Find(p_name));
}

Task<> Hand::Tap(Vector2 p_share) {
  return TapAt(Pixels(p_share));
}

Task<> Hand::Drag(Vector2 p_from, Vector2 p_to, float p_seconds) {
  const Vector2 from = Pixels(p_from);
  const Vector2 way = Pixels(p_to) - from;
  Send(WindowEvent::Kind::FingerDown, from);
  for (float time = 0; time < p_seconds;) {
    co_await NextFrame();
    time += Time::Delta();
    // The share is capped at 1, so the last move ends exactly at the goal: 0.5 seconds with frames
    // of 0.2 give 0.4, 0.8 and 1. If p_seconds is 0 or less, the loop and its division are
    // skipped, and the finger goes up at the goal without a move.
    Send(WindowEvent::Kind::FingerMoved, from + way * std::min(1.0f, time / p_seconds));
  }
  co_await NextFrame();
  Send(WindowEvent::Kind::FingerUp, from + way);
}

}  // namespace orlax
