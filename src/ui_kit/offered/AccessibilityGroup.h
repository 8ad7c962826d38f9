#pragma once

#include <string>
#include <vector>

#include "ui_kit/controls/Accessibility.h"

namespace orlax {

class Rectangle;
class ScrollView;

// What a scene can tell a device's own screen reader, beside its elements. Nothing here reads it: that is for the host
// who brings such a reader.

enum class AccessibilityGroupRole { Section, TabList, TabPanel };
ORLAX_ENUM_NAMES(AccessibilityGroupRole, Section, TabList, TabPanel)

/// Elements that belong together.
class AccessibilityGroup final : public Component {
 public:
  std::string _GroupLabel;
  bool _AutoCollectChildren = true;  // all below its object, beside those that are named
  std::vector<Ref<AccessibilityElement>> _ManualElements;
  bool _BlocksClearMode = false;  // while it is read, the screen keeps its buttons
  AccessibilityGroupRole _GroupRole = AccessibilityGroupRole::Section;
};

/// Something that lies over the rest of the screen and is read alone.
class AccessibilityDialog final : public Component {
 public:
  std::string _DialogLabel;
  bool _AutoCollectChildren = true;
  std::vector<Ref<AccessibilityElement>> _ManualElements;
};

/// A list that scrolls to the element that is being read.
class AccessibilityScrollFollower final : public Component {
 public:
  float _padding = 20;  // to the list's ends
  Ref<ScrollView> _homeScrollRect, _scrollRect;
  Ref<Rectangle> _viewport, _content;
};

/// The object to which a device's reader sends its messages.
class AccessibilityBridgeReceiver final : public Component {};

}  // namespace orlax
