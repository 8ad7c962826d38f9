/*
 * Begin remembers the current selection and selects the scorer; End restores what was there,
 * provided the scorer is still selected and OnSelected has not let go of him.
 */
#include "multisport/GoalSelection.h"

#include <utility>

#include "multisport/player/PlayerInfos.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayer.h"

namespace orlax {

void GoalSelection::Begin(const Ref<TrackingPlayer>& p_scorer) {
  End();
  const auto selected = PlayerSelection::SelectedObject();
  // He was selected already, so nothing is remembered and End will leave him selected.
  if (selected == p_scorer) return;
  _before = selected;
  _scorer = p_scorer;
  PlayerSelection::SelectObject(p_scorer, PlayerSelectionInfo(SelectionMethod::GoalReplay));
  PlayerSelection::RegisterToObjectSelectedEvent({*this, &GoalSelection::OnSelected});
}

void GoalSelection::End() {
  PlayerSelection::UnregisterToObjectSelectedEvent({*this, &GoalSelection::OnSelected});
  // Emptied before the selection changes, so a second End finds no scorer and leaves the selection
  // alone.
  const auto scorer = std::exchange(_scorer, {}), before = std::exchange(_before, {});
  if (!scorer || PlayerSelection::SelectedObject() != scorer) return;
  // Somebody who has left the pitch meanwhile is not selected again; then nobody is.
  if (before && before->IsOnPitch()) {
    PlayerSelection::SelectObject(before, PlayerSelectionInfo(SelectionMethod::GoalReplay));
  } else {
    PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::Tracking));
  }
}

void GoalSelection::OnSelected(const Ref<TrackingPlayer>&, const SelectionInfo& p_info) {
  if (IsAskedFor(p_info)) _scorer = {};
}

}  // namespace orlax
