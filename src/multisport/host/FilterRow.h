#pragma once

#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/interface/Label.h"
#include "engine/scene/Component.h"

namespace orlax {

class CustomHoverButton;

/// Words to choose from, in groups of which each has one chosen word, and whom they are about. What isn't told is
/// hidden.
class FilterRow final : public Component {
 public:
  struct Group {
    struct Choice {
      Ref<CustomHoverButton> Button;
      Ref<Label> Text;
    };
    Ref<SceneObject> Root;
    std::vector<Choice> Choices;  // as many as there may be
  };
  struct Offer {
    std::vector<std::string> names;
    int chosen = 0;
  };
  // Set by the scene
  std::vector<Group> Groups;
  Ref<Label> Person;

  /// A person has chosen: the group, and the word in it.
  Event<int, int> Chosen;

  void Show(const std::vector<Offer>& p_offers, const std::string& p_person);
  void OnWake() override;
};

}  // namespace orlax
