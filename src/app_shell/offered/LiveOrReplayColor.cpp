/*
 * Colours a graphic by the live or replay state: OnStart subscribes and applies the state already
 * set, and OnDestroy unsubscribes if the controller still exists.
 */
#include "app_shell/offered/LiveOrReplayColor.h"

#include "engine/interface/Graphic.h"

namespace orlax {

void LiveOrReplayColor::OnStart() {
  _graphic = GetComponent<Graphic>();
  const auto controller = LiveAndReplayController::Instance();
  if (!_graphic || !controller) return;
  controller->CurrentState.OnValueChanged.AddListener(*this, &LiveOrReplayColor::SetColor);
  SetColor({}, controller->CurrentState.Value());
}

void LiveOrReplayColor::OnDestroy() {
  if (const auto controller = LiveAndReplayController::Instance()) {
    controller->CurrentState.OnValueChanged.RemoveListener(*this, &LiveOrReplayColor::SetColor);
  }
}

// Without a state the graphic keeps its colour; an override for the state wins over the colour
// that the state brings.
void LiveOrReplayColor::SetColor(const State&, const State& p_new) {
  if (!p_new) return;
  const auto& own = p_new->IsLive ? _overridenLiveColor : _overridenReplayColor;
  _graphic->SetColor(own.value_or(p_new->Color));
}

}  // namespace orlax
