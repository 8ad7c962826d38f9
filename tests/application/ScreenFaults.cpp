/*
 * Looks over the current screen and returns a sentence for each fault found, such as words that
 * are cut off, covered or too small, and controls that can't be tapped. Look goes through the
 * canvases and their elements from front to back. LookAt compares each text with _inFront, the
 * list of what was met before, and then adds the element to it. LookForControls needs that list
 * complete, so it comes after the walk, and Listen finally checks what is read aloud.
 */
#include "application/ScreenFaults.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Control.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "engine/render/Screen.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "multisport/football/StingerController.h"
#include "multisport/statistics/PlayerChipController.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/ScreenFrame.h"
#include "ui_kit/kit/TextKey.h"

namespace orlax {

namespace {

/// Something that is seen. Places are in pixels.
struct Seen {
  // The pointers are borrowed from the scene, so a Seen is of use only while the scene stays as it
  // is.
  const Graphic* graphic;
  const Label* label;          // none for pictures
  const SceneObject* control;  // that it belongs to; none for panels and what only informs
  Rect place;                  // within the masks around it
};

// Names an object by its text and up to three objects above it, as in "Play"
// (Screen/Panel/Button/Text). Without a label the quotes stay empty.
std::string Quoted(const SceneObject& p_object) {
  std::string path = p_object.Name();
  const SceneObject* above = p_object.Parent();
  for (int i = 0; above && i < 3; ++i, above = above->Parent()) path = above->Name() + "/" + path;
  const auto* label = p_object.FindComponent<Label>();
  return '"' + (label ? label->Text() : "") + "\" (" + path + ")";
}

// The colour's alpha is multiplied by that of the groups around it: 0.5 in a group at 0.08 gives
// 0.04, which doesn't count as seen by default.
bool IsSeen(const Graphic& p_graphic, float p_leastAlpha = 0.05f) {
  return p_graphic.IsActiveAndEnabled() &&
         p_graphic.GetColor().a * CanvasGroup::Over(p_graphic.Object()).alpha > p_leastAlpha;
}

// Converts two opposite corners and sorts them, so that a mirrored object gets a positive width
// too: corners at 300 and 100 give x 100 and width 200. Two corners are enough only for areas that
// aren't tilted.
Rect OnScreen(const SceneObject& p_object, const Rect& p_area) {
  const Vector3 from = p_object.ToWorld({p_area.x, p_area.y, 0}),
                to = p_object.ToWorld({p_area.Max().x, p_area.Max().y, 0});
  return {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x), std::abs(to.y - from.y)};
}

// Places that don't meet give a negative size: 0 to 10 and 20 to 30 have a width of -10. Callers
// have to ask IsNothing before they use the result.
Rect Common(const Rect& p_a, const Rect& p_b) {
  const Vector2 low{std::max(p_a.x, p_b.x), std::max(p_a.y, p_b.y)};
  return {low.x, low.y, std::min(p_a.Max().x, p_b.Max().x) - low.x, std::min(p_a.Max().y, p_b.Max().y) - low.y};
}

// Good for one look only, as Look gives its faults away and _inFront is not emptied.
class Onlooker {
 public:
  std::vector<std::string> Look() {
    for (Canvas* canvas : Canvas::All()) {  // from the front to the back
      if (!canvas->GetRenderer().onScreen) continue;
      const auto& elements = canvas->GetRenderer().Elements();
      // Elements are stored in the order they are drawn, so going backwards meets the front ones
      // first.
      for (auto element = elements.rbegin(); element != elements.rend(); ++element) {
        if (IsSeen(*element->graphic)) LookAt(*element, canvas->GetRenderer().Clips());
      }
    }
    LookForControls();
    Listen();
    return std::move(_faults);
  }

 private:
  void Report(const SceneObject& p_object, const std::string& p_fault) {
    _faults.push_back(Quoted(p_object) + " " + p_fault);
  }

  /// Whether hardly anything is left of a place, and whether one reaches beyond another.
  bool IsNothing(const Rect& p_place) const { return p_place.width < 2 * _leeway || p_place.height < 2 * _leeway; }
  // With a unit of 2 pixels the leeway is 3: in a room that begins at 100, a place at 98 still
  // fits and one at 96 doesn't.
  bool LeavesLevel(const Rect& p_place, const Rect& p_room) const {
    return p_place.x < p_room.x - _leeway || p_place.Max().x > p_room.Max().x + _leeway;
  }
  bool LeavesUpright(const Rect& p_place, const Rect& p_room) const {
    return p_place.y < p_room.y - _leeway || p_place.Max().y > p_room.Max().y + _leeway;
  }

  // Everything in front of the element is already in _inFront, and the element itself is added
  // last, so it is never taken for its own cover.
  void LookAt(const CanvasRenderer::Element& p_element, const std::vector<CanvasRenderer::Clip>& p_clips) {
    const Graphic& graphic = *p_element.graphic;
    const SceneObject& object = graphic.Object();
    const auto* label = dynamic_cast<const Label*>(&graphic);
    if (label && label->Text().empty()) return;
    if (const auto* scroll = object.FindComponent<ScrollView>()) LookAtStrip(*scroll);
    // Players who stand close together on the pitch, and what slides across the screen or goes on beyond it.
    const bool isLoose = object.GetComponentInParents<PlayerChipController>() ||
                         object.GetComponentInParents<StingerController>() ||
                         (object.Parent() && object.Parent()->GetComponentInParents<MainBreakAnimController>());

    // Words are measured by their letters, not by their rectangle, which may be much larger or
    // smaller.
    const Rect whole = OnScreen(object, label ? label->TextBounds() : p_element.rectangle->Area());
    Rect shown = whole;
    bool isCut = false;
    // Goes from the innermost mask outwards, and each one is compared with what the masks before
    // it have left.
    for (int i = p_element.clip; i >= 0; i = p_clips[static_cast<std::size_t>(i)].parent) {
      const SceneObject& mask = p_clips[static_cast<std::size_t>(i)].mask->Object();
      const Rect window = OnScreen(mask, p_clips[static_cast<std::size_t>(i)].rectangle->Area());
      const auto* scroll = mask.FindComponent<ScrollView>();
      // Being cut in the direction in which a view scrolls is normal, so a view that scrolls
      // vertically counts only cuts at its sides, and one that scrolls sideways only those above
      // and below. Other masks count both.
      isCut |= (!scroll || scroll->ScrollsVertically()) && LeavesLevel(shown, window);
      isCut |= (!scroll || !scroll->ScrollsVertically()) && LeavesUpright(shown, window);
      shown = Common(shown, window);
      // What is scrolled or masked away altogether is no fault and can't cover anything either.
      if (IsNothing(shown)) return;
    }
    const auto control = object.GetComponentInParents<Control>();
    const Seen seen{&graphic, label, control ? &control->Object() : nullptr, shown};
    if (label && !isLoose) {
      if (isCut) Report(object, "is cut off by what holds it");
      // Gets the whole place, not the shown part, as a cut would otherwise make the letters seem
      // smaller than they are.
      LookAtText(*label, whole);
      // Only for text without a mask; for the rest the masks have been checked above.
      if (p_element.clip < 0) LookForEdges(object, whole);
      constexpr float legible = 0.3f;  // fainter words are decoration
      if (IsSeen(*label, legible)) LookForCover(seen);
      // The object's own x axis points left on the screen if it is turned. That has to agree with
      // isMirrored, so a fault is reported in either case of the two differing.
      const bool isTurned = (object.ToWorld({1, 0, 0}) - object.ToWorld({0, 0, 0})).x < 0;
      if (isTurned != p_element.isMirrored) Report(object, "is in mirror writing");
    }
    // Loose things stay out of the list, so nothing is reported as lying behind them.
    if (!isLoose) _inFront.push_back(seen);
  }

  /// One that goes from side to side has no use for more height than its highest part.
  void LookAtStrip(const ScrollView& p_strip) {
    if (p_strip.ScrollsVertically() || !p_strip.Content()) return;
    float highest = 0;
    const SceneObject& content = p_strip.Content()->Object();
    for (int i = 0; i < content.ChildCount(); ++i) {
      const auto* part = content.Child(i).FindComponent<Rectangle>();
      if (part && content.Child(i).IsActive()) highest = std::max(highest, part->Height());
    }
    // If the highest part is 100, a strip of 200 passes and one of 250 is reported. A strip
    // without active parts leaves highest at 0 and is passed over.
    if (highest > 0 && p_strip.GetComponent<Rectangle>()->Height() > 2 * highest) {
      Report(p_strip.Object(), "covers far more than it holds");
    }
  }

  // The text must not be empty, since its first letter is read; LookAt has turned empty labels
  // away.
  void LookAtText(const Label& p_label, const Rect& p_letters) {
    const std::string& text = p_label.Text();
    // A key without an underscore could just as well be an ordinary word, so it passes.
    if (std::ranges::count(TextKey::All(), text) > 0 && text.find('_') != std::string::npos) {
      Report(p_label.Object(), "is a key in place of its text");
    }
    if (text.front() == ' ') Report(p_label.Object(), "lacks its beginning");
    const Rect room = OnScreen(p_label.Object(), p_label.GetRectangle().Area());
    // A single line may be higher than its rectangle; only several lines have to fit in height.
    const bool isTooHigh = p_label.LineCount() > 1 && LeavesUpright(p_letters, room);
    if (isTooHigh || LeavesLevel(p_letters, room)) Report(p_label.Object(), "leaves its place");
    const TextFormat& format = p_label.Format();
    // Brings the preferred width to the size in use: 200 at a largest size of 40 becomes 100 once
    // the text has shrunk to 20.
    const float width =
        p_label.PreferredWidth() * p_label.FontSize() / (format.autoSize ? format.maxSize : format.size);
    constexpr std::size_t longestName = 24;  // in bytes; what is longer may end with an ellipsis
    const bool canEndEarly = format.overflow != TextOverflow::Overflow && !format.wrap && text.size() <= longestName;
    if (canEndEarly && width > p_label.GetRectangle().Width() + 1) {
      Report(p_label.Object(), "ends early");
    }
    constexpr float smallest = 8.5f;  // units
    // Pixels per unit of the label, divided by the pixels of a screen unit. Letters 30 pixels high
    // with bounds of 20 and a _unit of 2 give 0.75, so font size 10 counts as 7.5 and is too
    // small. The lower limit of 0.01 prevents a division by zero.
    const float scale = p_letters.height / std::max(0.01f, p_label.TextBounds().height) / _unit;
    if (p_label.FontSize() * scale < smallest) {
      Report(p_label.Object(), "is too small: " + std::to_string(p_label.FontSize() * scale));
    }
  }

  void LookForEdges(const SceneObject& p_object, const Rect& p_place) {
    const Rect room = Screen::Current().SafeArea();
    if (LeavesLevel(p_place, room) || LeavesUpright(p_place, room)) Report(p_object, "leaves the screen");
  }

  bool Covers(const Seen& p_front, const Rect& p_place) const { return !IsNothing(Common(p_front.place, p_place)); }
  /// Whether a panel covers a place altogether, as one does that takes the touches there: what isn't seen at all
  /// troubles nobody.
  bool Hides(const Seen& p_front, const Rect& p_place) const {
    return p_front.graphic->IsTouchTarget() && !p_front.control && !LeavesLevel(p_place, p_front.place) &&
           !LeavesUpright(p_place, p_front.place);
  }

  void LookForCover(const Seen& p_text) {
    // Has to come first, because a panel that hides the text would also be found as a cover below.
    if (std::ranges::any_of(_inFront, [&](const Seen& p_front) { return Hides(p_front, p_text.place); })) return;
    // The list begins at the front, so this names the foremost cover, and a text is reported
    // behind one thing at most.
    const auto cover =
        std::ranges::find_if(_inFront, [&](const Seen& p_front) { return Covers(p_front, p_text.place); });
    if (cover != _inFront.end()) {
      Report(p_text.graphic->Object(), "lies behind " + Quoted(cover->graphic->Object()));
    }
  }

  // Checks both ways: what the Hand can tap has to be visible and have words, and a usable control
  // that is seen has to be among the Hand's targets.
  void LookForControls() {
    const auto targets = Hand::Targets();
    for (const Hand::Target& target : targets) {
      const auto graphics = target.object->GetComponentsInTree<Graphic>();
      if (std::ranges::none_of(graphics, [](const Ref<Graphic>& p_graphic) { return IsSeen(*p_graphic); })) {
        Report(*target.object, "takes taps and is invisible");
      }
      if (!HasWords(*target.object)) Report(*target.object, "says nothing to who can't see it");
    }
    for (auto seen = _inFront.begin(); seen != _inFront.end(); ++seen) {
      // Keeps only the graphic on the control's own object, so that a button isn't checked again
      // for each of its parts.
      if (!seen->control || &seen->graphic->Object() != seen->control || !seen->graphic->IsTouchTarget()) continue;
      const auto isHidden = [&](const Seen& p_front) { return Hides(p_front, seen->place); };
      if (std::any_of(_inFront.begin(), seen, isHidden)) continue;
      // Searches only what lies in front of the control and returns seen if nothing is found. The
      // control's own parts, such as the label on a button, are allowed to lie over it.
      const auto cover = std::find_if(_inFront.begin(), seen, [&](const Seen& p_front) {
        return Covers(p_front, seen->place) && !IsWithin(p_front.graphic->Object(), *seen->control);
      });
      if (cover != seen) Report(*seen->control, "runs into " + Quoted(cover->graphic->Object()));
      const bool isTapped =
          std::ranges::any_of(targets, [&](const auto& p_target) { return &*p_target.object == seen->control; });
      // Controls that can't be used at the moment are rightly missing from the targets.
      if (seen->control->FindComponent<Control>()->CanBeUsed() && !isTapped) Report(*seen->control, "can't be tapped");
    }
  }

  /// Clocks and scores are known by their colons.
  void Listen() {
    for (const std::string& line : AccessibilityManager::ReadScreen()) {
      // Without ", button" in the line, find returns npos and the whole line is kept.
      const std::string words = line.substr(0, line.find(", button"));
      const auto isFigure = [](char p_letter) { return p_letter >= '0' && p_letter <= '9'; };
      const auto tells = [](char p_letter) { return p_letter == ':' || std::isalpha(p_letter) || p_letter < 0; };
      // A line such as "45" is reported, while "12:30" and "Set 2" pass.
      if (std::ranges::any_of(words, isFigure) && std::ranges::none_of(words, tells)) {
        _faults.push_back("who can't see it hears \"" + line + "\", which means nothing alone");
      }
    }
  }

  // One hint or one text that isn't empty, anywhere in the control's tree, is enough.
  static bool HasWords(const SceneObject& p_control) {
    const auto elements = p_control.GetComponentsInTree<AccessibilityElement>();
    const auto labels = p_control.GetComponentsInTree<Label>();
    return std::ranges::any_of(elements, [](const auto& p_element) { return !p_element->_Hint.empty(); }) ||
           std::ranges::any_of(labels, [](const auto& p_label) { return !p_label->Text().empty(); });
  }

  // An object counts as within itself.
  static bool IsWithin(const SceneObject& p_object, const SceneObject& p_above) {
    for (const SceneObject* object = &p_object; object; object = object->Parent()) {
      if (object == &p_above) return true;
    }
    return false;
  }

  // Has to be declared before _leeway, which is calculated from it, as members are initialised in
  // the order of their declaration.
  const float _unit = ScreenFrame::PixelsOfAUnit();
  const float _leeway = 1.5f * _unit;
  std::vector<Seen> _inFront;  // from the front to the back
  std::vector<std::string> _faults;
};

}  // namespace

std::vector<std::string> ScreenFaults() {
  return Onlooker().Look();
}

}  // namespace orlax
