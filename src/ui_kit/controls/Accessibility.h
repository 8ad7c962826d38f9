#pragma once

#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/scene/Component.h"

namespace orlax {

class Label;

enum class AccessibilityRole { Auto, Button, Text, Heading, Slider, Section, Img, Dialog, Tab };
ORLAX_ENUM_NAMES(AccessibilityRole, Auto, Button, Text, Heading, Slider, Section, Img, Dialog, Tab)

/// Tells those who can't see an element what it is. Texts, and buttons with words, speak for themselves; a button that
/// only has an icon or a photo needs one. `Kit::IconButton` adds it.
///
///   close.AddComponent<AccessibilityElement>("Close_Btn");
///
/// Texts below one are read in one go: a figure with its unit and its name. What stands in the scene is read only below
/// one, or on a mesh that has one, since most of what is written there is advertising.
class AccessibilityElement final : public Component {
 public:
  AccessibilityElement() = default;
  explicit AccessibilityElement(std::string p_hint) : _Hint(std::move(p_hint)) {}

  AccessibilityRole _Role = AccessibilityRole::Auto;  // by what is on the object
  Ref<Label> _LabelOverride;                          // its text is spoken in place of the element's own
  std::string _Hint;                                  // a translation key, or a name; said unless it is to be seen
  int _TabIndex = -1;                                 // those with one come first, in its order
};

namespace AccessibilityManager {

/// What a screen reader would say of the picture, from the front to the back: "Timeline, button". Nothing speaks it
/// here; a device's own reader needs a bridge to this.
std::vector<std::string> ReadScreen();

}  // namespace AccessibilityManager

}  // namespace orlax
