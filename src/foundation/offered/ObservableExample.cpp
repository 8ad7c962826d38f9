/*
 * Listens to its own observable from the start, gives it the value of Test when G goes down, and
 * logs the previous and the current value when it is told of a change.
 */
#include "foundation/offered/ObservableExample.h"

#include <string>

#include "engine/core/Log.h"
#include "engine/input/Input.h"

namespace orlax {

void ObservableExample::OnStart() {
  _truc.OnValueChanged.AddListener(*this, &ObservableExample::OnValueChanged);
}

void ObservableExample::OnStep() {
  if (Input::Current().WentDown(static_cast<Key>('G'))) _truc.SetValue(Test);
}

void ObservableExample::OnValueChanged(const int& p_previous, const int& p_current) {
  Log::Info("Changed from " + std::to_string(p_previous) + " to " + std::to_string(p_current));
}

}  // namespace orlax
