#pragma once

#include "engine/scene/Component.h"
#include "foundation/Observable.h"

namespace orlax {

/// Shows how an `Observable` is used: the key G gives it the value of `Test`, and the log tells of each change.
class ObservableExample final : public Component {
 public:
  int Test = 0;  // set by the scene

  void OnStart() override;
  void OnStep() override;

 private:
  void OnValueChanged(const int& p_previous, const int& p_current);

  Observable<int> _truc;
};

}  // namespace orlax
