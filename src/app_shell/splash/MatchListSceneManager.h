#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Takes the first match of the list as the current one and opens the next scene on top of this one.
class MatchListSceneManager final : public Component {
 public:
  /// The list is there, and the next scene is about to open.
  static Event<>& FirstLoadingDoneEvent();
  /// Ends the scene of the match list, if there is one. The scene that it has opened calls this.
  static void UnLoad();

  /// Makes the first match of the list the current one.
  static void ChooseMatch();

  void OnWake() override;
  void OnStart() override;
};

}  // namespace orlax
