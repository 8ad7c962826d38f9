#include "ui_kit/controls/Accessibility.h"

#include <algorithm>
#include <limits>

#include "engine/core/Text.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pointers.h"
#include "engine/interface/Slider.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/text/RichText.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

/// What is read in one go: a control with all its words, usable or not, or a text that stands alone.
struct Item {
  const SceneObject* object;
  std::string words = {};
  const SceneObject* group = nullptr;  // that the last words stand in

  /// A voice pauses between groups: "2nd assist, #88 Quist".
  void Add(const Label& p_label) {
    const SceneObject* parent = p_label.Object().Parent();
    if (!words.empty()) words += group == parent ? " " : ", ";
    words += RichText::Parse(p_label.Text()).text;
    group = parent;
  }
};

bool IsSeen(const Graphic& p_graphic) {
  constexpr float decoration = 0.2f;
  constexpr float gone = 0.3f;  // on its way out, or nothing to be used now
  return p_graphic.IsActiveAndEnabled() && p_graphic.GetColor().a > decoration &&
         CanvasGroup::Over(p_graphic.Object()).alpha > gone;
}

/// At half its height, by default in the middle.
Vector3 PlaceOf(const Graphic& p_graphic, float p_share = 0.5f) {
  const auto* label = dynamic_cast<const Label*>(&p_graphic);
  const Rect area = label ? label->TextBounds() : p_graphic.Object().FindComponent<Rectangle>()->Area();
  return p_graphic.Object().ToWorld({area.x + area.width * p_share, area.y + area.height / 2, 0});
}

/// A screen that takes the touches meant for what is behind it has the person's attention to itself.
bool IsCovered(Vector2 p_pixel, const Canvas* p_canvas) {
  const auto hits = Pointers::HitsAt(p_pixel);
  const Canvas* touched = hits.empty() || !hits.front().object ? nullptr : Canvas::Of(*hits.front().object);
  if (!touched || touched == p_canvas) return false;
  const auto& all = Canvas::All();  // from the front to the back
  return std::ranges::find(all, touched) < std::ranges::find(all, p_canvas);
}

/// Whether a place in the scene is in the picture, with nothing before it that has the person's attention.
bool IsInSight(const Vector3& p_place, const Canvas* p_canvas) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return false;
  const Vector3 pixel = camera->WorldToScreen(p_place);
  const Rect picture{0, 0, static_cast<float>(camera->PixelWidth()), static_cast<float>(camera->PixelHeight())};
  return pixel.z > 0 && picture.Contains({pixel.x, pixel.y}) && !IsCovered({pixel.x, pixel.y}, p_canvas);
}

bool IsInSight(const Graphic& p_graphic, const Canvas& p_canvas) {
  if (p_canvas.GetRenderer().onScreen) {
    const Vector3 pixel = PlaceOf(p_graphic);
    return !IsCovered({pixel.x, pixel.y}, &p_canvas);
  }
  // Large letters can be read between the buttons before them.
  constexpr float parts[] = {0.5f, 0.2f, 0.8f};
  return std::ranges::any_of(parts, [&](float p_part) { return IsInSight(PlaceOf(p_graphic, p_part), &p_canvas); });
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
  const std::string hint = element && !element->_Hint.empty() ? Translate(element->_Hint) : "";
  if (words.find(hint) == std::string::npos) words += (words.empty() ? "" : ", ") + hint;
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
    const bool isOnScreen = canvas->GetRenderer().onScreen;
    for (const auto& element : canvas->GetRenderer().Elements()) {
      if (!IsSeen(*element.graphic)) continue;
      const auto* label = dynamic_cast<const Label*>(element.graphic);
      const SceneObject* owner = OwnerOf(element.graphic->Object());
      if (!owner && (!label || !isOnScreen)) continue;  // advertising
      if (!IsInSight(*element.graphic, *canvas)) continue;
      if (!owner) owner = &label->Object();
      auto item = std::ranges::find(items, owner, &Item::object);
      if (item == items.end()) item = items.insert(items.end(), {owner});
      if (label && !label->Text().empty()) item->Add(*label);
    }
  }
  for (const auto& element : Scenes::Current().FindAll<AccessibilityElement>()) {  // such as a film of letters
    const auto* surface = element->Object().FindComponent<MeshRenderer>();
    if (surface && surface->IsActiveAndEnabled() && IsInSight(surface->WorldBounds().centre, nullptr)) {
      items.push_back({&element->Object()});
    }
  }
  std::ranges::stable_sort(items, {}, &OrderOf);
  std::vector<std::string> lines;
  for (const Item& item : items) {
    std::string line = Spoken(item);
    const bool isRepeated = !item.object->FindComponent<Control>() && std::ranges::find(lines, line) != lines.end();
    if (!line.empty() && !isRepeated) lines.push_back(std::move(line));
  }
  return lines;
}

}  // namespace orlax
