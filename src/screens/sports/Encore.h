#pragma once

#include "engine/core/Ref.h"

namespace orlax {

/// The sample has a minute of each team match. This lets it begin again at its end, for as long as somebody watches.
class Encore final : public Referable {
 public:
  Encore();

 private:
  void OnStep();
};

}  // namespace orlax
