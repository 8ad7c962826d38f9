#pragma once

#include <array>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

class CustomHoverButton;

/// The row of buttons that choose a set: those that have begun.
class TimelineSetSelectorController final : public Component {
 public:
  static constexpr int Sets = 5;

  // Set by the template
  std::array<Ref<CustomHoverButton>, Sets> _Buttons;

  Event<const std::string&> SetSelected;

  void Init();
  /// Marks a set, "1" to "5". Any other text changes nothing.
  void SetSelectedSet(const std::string& p_setId);
  void SetActive(bool p_active) { Object().SetActive(p_active); }

  /// 0 for anything but "1" to "5".
  static int NumberOf(const std::string& p_setId);

 private:
  void OnMatchInfosChanged();
  void OnButtonClicked(int p_number);
};

}  // namespace orlax
