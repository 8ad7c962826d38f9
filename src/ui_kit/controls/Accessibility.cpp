#include "ui_kit/controls/Accessibility.h"

#include <algorithm>
#include <limits>

#include "engine/core/Text.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pointers.h"
#include "engine/interface/Slider.h"
#include "engine/text/RichText.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

/// What is read in one go: a control with all its words, usable or not, or a text that stands alone.
struct Item {
  const SceneObject* object;
  std::string words;
};

bool IsSeen(const Graphic& p_graphic) {
  constexpr float decoration = 0.2f;  // a loser's name has a little more
  constexpr float gone = 0.3f;        // on its way out, or nothing to be used now
  return p_graphic.IsActiveAndEnabled() && p_graphic.GetColor().a > decoration &&
         CanvasGroup::Over(p_graphic.Object()).alpha > gone;
}

/// A screen that takes the touches meant for what is behind it has the person's attention to itself.
bool IsCovered(const Graphic& p_graphic, const Canvas& p_canvas) {
  const auto* label = dynamic_cast<const Label*>(&p_graphic);
  const Rect area = label ? label->TextBounds() : p_graphic.Object().FindComponent<Rectangle>()->Area();
  const Vector3 middle = p_graphic.Object().ToWorld({area.x + area.width / 2, area.y + area.height / 2, 0});
  const auto hits = Pointers::HitsAt({middle.x, middle.y});
  const Canvas* touched = hits.empty() || !hits.front().object ? nullptr : Canvas::Of(*hits.front().object);
  if (!touched || touched == &p_canvas) return false;
  const auto& all = Canvas::All();  // from the front to the back
  return std::ranges::find(all, touched) < std::ranges::find(all, &p_canvas);
}

/// The nearest element above that is read as a whole.
const SceneObject* OwnerOf(const SceneObject& p_object) {
  for (const SceneObject* object = &p_object; object; object = object->Parent()) {
    if (object->FindComponent<AccessibilityElement>() || object->FindComponent<Control>()) return object;
  }
  return nullptr;
}

AccessibilityRole RoleOf(const SceneObject& p_object, const AccessibilityElement* p_element) {
  if (p_element && p_element->_Role != AccessibilityRole::Auto) return p_element->_Role;
  if (p_object.FindComponent<Slider>()) return AccessibilityRole::Slider;
  const auto* control = p_object.FindComponent<Control>();
  return control && control->CanBeUsed() ? AccessibilityRole::Button : AccessibilityRole::Text;
}

std::string Spoken(const Item& p_item) {
  const auto* element = p_item.object->FindComponent<AccessibilityElement>();
  std::string words = element && element->_LabelOverride ? element->_LabelOverride->Text() : p_item.words;
  if (element && !element->_Hint.empty()) words += (words.empty() ? "" : ", ") + Translate(element->_Hint);
  const AccessibilityRole role = RoleOf(*p_item.object, element);
  if (words.empty() || role == AccessibilityRole::Text) return words;
  std::string name(NameOf(role));
  name.front() = static_cast<char>(name.front() - 'A' + 'a');
  return words + ", " + name;
}

int OrderOf(const Item& p_item) {
  const auto* element = p_item.object->FindComponent<AccessibilityElement>();
  return element && element->_TabIndex >= 0 ? element->_TabIndex : std::numeric_limits<int>::max();
}

}  // namespace

std::vector<std::string> AccessibilityManager::ReadScreen() {
  std::vector<Item> items;
  for (const Canvas* canvas : Canvas::All()) {
    if (!canvas->GetRenderer().onScreen) continue;
    for (const auto& element : canvas->GetRenderer().Elements()) {
      if (!IsSeen(*element.graphic) || IsCovered(*element.graphic, *canvas)) continue;
      const auto* label = dynamic_cast<const Label*>(element.graphic);
      const SceneObject* owner = OwnerOf(element.graphic->Object());
      if (!owner && !label) continue;
      if (!owner) owner = &label->Object();
      auto item = std::ranges::find(items, owner, &Item::object);
      if (item == items.end()) item = items.insert(items.end(), {owner, {}});
      if (label && !label->Text().empty()) {
        item->words += (item->words.empty() ? "" : " ") + RichText::Parse(label->Text()).text;
      }
    }
  }
  std::ranges::stable_sort(items, {}, &OrderOf);
  std::vector<std::string> lines;
  for (const Item& item : items) {
    if (std::string line = Spoken(item); !line.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

}  // namespace orlax
