/*
 * Ties the generic selection controller to tracked players and gives each selection or unselection
 * a method that tells what brought it about.
 */
#pragma once

#include "foundation/SelectionController.h"

namespace orlax {

// Declared only, since the alias below needs no more than the name.
class TrackingPlayer;

enum class SelectionMethod { Tracking, PlayerPov, PlayerPage, GoalReplay };
enum class UnselectionMethod {
  Tracking,
  PlayerOutOfPitch,
  ClosePreview,
  SwipePreview,
  TimelineEventIcon,
  PlayerPage,
  CameraBackToOfftime,
};

struct PlayerSelectionInfo final : SelectionInfo {
  explicit PlayerSelectionInfo(SelectionMethod p_method) : _selectionMethod(p_method) {}
  SelectionMethod _selectionMethod;
};
struct PlayerUnselectionInfo final : UnselectionInfo {
  explicit PlayerUnselectionInfo(UnselectionMethod p_method) : _selectionMethod(p_method) {}
  UnselectionMethod _selectionMethod;
};

using PlayerSelection = SelectionController<Ref<TrackingPlayer>>;

}  // namespace orlax
