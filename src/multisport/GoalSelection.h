#pragma once

#include "engine/core/Ref.h"

namespace orlax {

class SelectionInfo;
class TrackingPlayer;

/// Selects a scorer for as long as his goal is shown. Afterwards whoever was selected before is so again, unless a
/// person has chosen somebody meanwhile, be it the scorer.
class GoalSelection final : public Referable {
 public:
  void Begin(const Ref<TrackingPlayer>& p_scorer);
  void End();

 private:
  void OnSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);

  Ref<TrackingPlayer> _scorer, _before;
};

}  // namespace orlax
