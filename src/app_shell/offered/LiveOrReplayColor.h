#pragma once

#include <optional>

#include "foundation/Observable.h"
#include "foundation/QuillmarSingleton.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

class Graphic;

/// Whether the screen shows the live match or a replay, for graphics that say so by their colour. Nothing is said
/// before one of the two is set.
class LiveAndReplayController final : public QuillmarSingleton<LiveAndReplayController> {
 public:
  struct LiveReplayState {
    bool IsLive = false;
    orlax::Color Color;
    bool operator==(const LiveReplayState&) const = default;
  };

  // Set by the scene
  Paint _liveColor = Paint::Live;
  Paint _replayColor = Paint::Accent;

  Observable<std::optional<LiveReplayState>> CurrentState;

  void SetToLive() { CurrentState.SetValue(LiveReplayState{true, _liveColor}); }
  void SetToReplay() { CurrentState.SetValue(LiveReplayState{false, _replayColor}); }
};

/// Gives the graphic of its object the colour of the present state, or its own one for that state.
class LiveOrReplayColor final : public Component {
 public:
  std::optional<Color> _overridenLiveColor, _overridenReplayColor;  // set by the scene

  void OnStart() override;
  void OnDestroy() override;

 private:
  using State = std::optional<LiveAndReplayController::LiveReplayState>;
  void SetColor(const State& p_previous, const State& p_new);

  Ref<Graphic> _graphic;
};

}  // namespace orlax
